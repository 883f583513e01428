/*
 * Shows a story tip, lets simulated seconds pass and checks the text typed so far against the
 * number of times the tip has reported its end.
 */
#include "game/battle/hud/story_tip_ui.h"

#include "support/screen/screen_test.h"

namespace tarvex::test {
namespace {

using battle::StoryTipUI;

class StoryTips : public ScreenTest {
protected:
    /// A small window is quicker to draw.
    StoryTips() : ScreenTest(160, 90) {}

    void Tell(const std::string& story, const std::string& voice = {}) {
        tip = MakeRef<StoryTipUI>(story, voice, [this](const Ref<StoryTipUI>&) { ++stops; });
        tip->Show();
    }
    std::string Typed() const { return tip->GetUI<ui::UITextBox>("tbx_story")->Text(); }

    Ref<StoryTipUI> tip;
    int stops = 0;
};

TEST_F(StoryTips, WholeCharactersAreTypedOverTenSecondsAndThenFade) {
    Tell("三国演义!");
    // Five characters over ten seconds come two seconds apart, so 4.2 seconds show two.
    RunSeconds(4.2f);
    EXPECT_EQ(Typed(), "三国");
    RunSeconds(9.5f);
    EXPECT_EQ(Typed(), "三国演义!");
    EXPECT_EQ(stops, 0);
    RunSeconds(0.6f);
    EXPECT_EQ(stops, 1);
}

TEST_F(StoryTips, ATapEndsItAtOnceAndOnlyOnce) {
    Tell("Farewell");
    RunSeconds(11.5f);

    // The text is complete by now, and the further 3 seconds reach 14.5, past the moment when the
    // tip would have ended by itself.
    Tap({30, 700});
    EXPECT_EQ(stops, 1);
    RunSeconds(3);
    EXPECT_EQ(stops, 1);
}

TEST_F(StoryTips, TheArrowWaitsBelowTheLastLineToCome) {
    Tell("One\nTwo\nThree\nFour");
    EXPECT_EQ(Typed(), "");
    EXPECT_GT(tip->GetUI("tbx_story")->Parent()->GetChildAt(1)->Y(), 4 * 26);
}

TEST_F(StoryTips, ItMayBeDisposedWhileItTypes) {
    Tell("Gone");
    RunSeconds(3);
    tip->RemoveFromParent(true);
    RunSeconds(3);
    EXPECT_EQ(stops, 0);
}

}  // namespace
}  // namespace tarvex::test
