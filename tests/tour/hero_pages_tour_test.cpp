// The pages on which a hero learns skills, keeps relations and takes attendants.

#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/session/services/hero_session.h"
#include "support/client/client_campaign_test.h"

namespace tarvex::test {
namespace {

constexpr int kGuanYu = 1001;

using HeroPagesTour = ClientCampaignTest;

TEST_F(HeroPagesTour, ShowsEachPage) {
    EnterGame();
    // Gives Guan Yu an attendant in slot 0 before the form is made, so that the attendants' page
    // has someone to show. The callback is empty because nothing here depends on the answer.
    rpc::HeroSession::setHeroAttendant("h1001", 0, "h1004", [] {});
    const auto form =
        MakeRef<game::HeroInfoUI>(data::CurrentRole().GetHeroByTemplateId(kGuanYu), game::HeroInfoUI::TAB_HEROVALUE);
    form->PageThroughOwnHeroes();
    form->Show();

    // The first entry is spelled out as a pair to give the list its element type; the plain braces
    // after it are then converted to the same type.
    for (const auto& [tab, picture] : {std::pair("tbn_jineng", "hero-skills"),
                                       {"tbn_yuanfen", "hero-relations"},
                                       {"tbn_suicong", "hero-attendants"},
                                       {"tbn_xiulian", "hero-practice"}}) {
        Tap(tab);
        Rest();
        Shot(picture);
    }
}

}  // namespace
}  // namespace tarvex::test
