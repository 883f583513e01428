// A hero grows.

#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/features/heroes/heroes.h"
#include "support/client/client_test.h"

namespace tarvex::test {
namespace {

constexpr int kGuanYu = 1001;
constexpr int kIntoAnEffectFrames = 8;

using HeroDetailTour = ClientTest;

TEST_F(HeroDetailTour, LeadsThroughAnAdvanceAndAStar) {
    Start();
    // Nothing is drawn on the way to the city, which no picture shows; drawing comes back before
    // the first one.
    SetDrawing(false);
    ReachLogin();
    EnterCity();
    // Granted before the page opens, to pay for the advance and the star below.
    Grant("s1001", 120);
    SetDrawing(true);
    game::OpenHeroDetail(data::CurrentRole().GetHeroByTemplateId(kGuanYu));
    Settle();
    Shot("hero-attributes");

    Tap("btn_jinjiezi");
    Settle();
    Shot("hero-advance");
    Tap("btn_quedingshengxing");
    WaitForElement("img_jinjietx_effect");
    RunFrames(kIntoAnEffectFrames);
    Shot("hero-advanced");
    // The effect has to be gone before the next button is tapped, or it would lie over the
    // following pictures. The star below is handled in the same way.
    WaitFor("the effect to end", [] { return !Find("img_jinjietx_effect"); });

    Tap("btn_shengxingzi");
    Settle();
    Shot("hero-star-up");
    Tap("btn_quedingshengxing");
    WaitForElement("img_zhe");
    Shot("hero-new-star");
    WaitFor("the gains to have flown", [] { return !Find("img_zhe"); });

    Tap("btn_yijianqiang");
    Settle();
    Shot("hero-strengthen");
}

}  // namespace
}  // namespace tarvex::test
