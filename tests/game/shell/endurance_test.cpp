// Long sessions. They are at their best under the sanitizers, and draw only now and then to keep that quick.

#include "core/util/numbers.h"
#include "core/util/random.h"
#include "game/navigation/screen_view_mgr.h"
#include "platform/engine/render/screen.h"
#include "support/client/census.h"
#include "support/client/client_test.h"
#include "ui/render/stage/loading.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::test {
namespace {

using engine::Input;
using engine::Key;

void CollectElements(const Ref<ui::DisplayNode>& node, std::vector<Ref<ui::UICompment>>& elements) {
    if (!node->Visible()) return;
    if (const auto element = As<ui::UICompment>(node); element && element->OnTouchClick) elements.push_back(element);
    for (int i = 0; i < node->NumChildren(); ++i) CollectElements(node->GetChildAt(i), elements);
}

class Endurance : public ClientTest {
protected:
    void SetUp() override {
        Start(R"("OpenCustomSplash": 0,)");
        SetDrawing(false);
        ReachLogin();
    }

    void DrawOneFrame() {
        SetDrawing(true);
        RunFrames();
        SetDrawing(false);
    }

    engine::Vec2 AnyPixel() {
        const int x = chance_.Next(engine::Screen::Width());
        return {x, chance_.Next(engine::Screen::Height())};
    }

    /// Blind taps alone would seldom get past a dialog.
    engine::Vec2 PixelOfAnyButton() {
        std::vector<Ref<ui::UICompment>> buttons;
        CollectElements(RefTo(&ui::UIStage::Instance()), buttons);
        return buttons.empty() ? AnyPixel() : PixelOf(*buttons[chance_.Next(Count(buttons))]);
    }

    /// A tap, a drag or a key, with no regard for what the last one has set going.
    void DoAnything() {
        constexpr std::array kKeys = {Key::Escape, Key::Space, Key::Return, Key::Up, Key::Down, Key::Left, Key::Right};
        using Kind = engine::PointerEvent::Kind;
        const int percent = chance_.Next(100);
        if (percent < 35) {
            Input::PostTap(PixelOfAnyButton());
        } else if (percent < 60) {
            Input::PostTap(AnyPixel());
        } else if (percent < 65) {
            for (const Kind kind : {Kind::Down, Kind::Move, Kind::Up})
                Input::Post(engine::PointerEvent{kind, AnyPixel()});
        } else {
            Input::PostKeyStroke(kKeys[chance_.Next(Count(kKeys))]);
        }
        RunFrames(2);
    }

private:
    Random chance_{208};
};

TEST_F(Endurance, NothingPilesUpOverTwentyLogins) {
    constexpr int kRounds = 20;
    /// By then every cache is filled.
    constexpr int kReferenceRound = 2;
    /// Until the mask has faded and the greetings are over.
    constexpr int kFramesToRest = 100;

    Census reference;
    for (int round = 1; round <= kRounds; ++round) {
        EnterCity();
        if (round == kReferenceRound || round == kRounds) RunFrames(kFramesToRest);
        DrawOneFrame();
        if (round == kReferenceRound) reference = TakeCensus();
        if (round == kRounds) break;
        LogOut();
        DrawOneFrame();
    }
    for (const auto& [what, count] : TakeCensus()) {
        EXPECT_LE(count, reference[what]) << what;
    }
}

TEST_F(Endurance, NoneOfFiveThousandRandomTapsAndKeysBarsTheWayIntoTheCity) {
    constexpr int kInputs = 5000, kInputsPerPicture = 100, kInputsPerStretch = 500;
    // The server refuses some of what is asked.
    AllowError("NoteException");
    // An army that has been cleared is refused a fight, with this line.
    AllowError("ourFormation.heroList.Count=0");
    EnterCity();

    std::map<std::string, int> inputsOn;
    for (int input = 1; input <= kInputs; ++input) {
        DoAnything();
        // Inputs spent on the wait indicator would try nothing.
        WaitFor("the server", [] { return !ui::Loading::IsRunning(); });
        ++inputsOn[game::ScreenViewMgr::Instance().currentState()];
        if (input % kInputsPerPicture == 0) DrawOneFrame();
        if (input % kInputsPerStretch != 0) continue;
        Shot("random");
        PlayIntoTheCity();
    }
    EXPECT_GT(inputsOn["StateTavern"], 0) << "The inputs do not get through";
}

}  // namespace
}  // namespace tarvex::test
