/*
 * Drives text and toggle buttons with touches and compares what they paint and which events they
 * send. A sound manager that writes to the same log as the touch events is installed for each
 * test, so the order of sounds and events can be checked in one list. Buttons get plain 2x2 images
 * as skins, and the painted lines tell by image name which skin is showing.
 */
#include "support/ui/ui_test.h"
#include "ui/core/components/ui_toggle_button.h"
#include "ui/core/sound/sound_manager.h"

namespace tarvex::ui {
namespace {

struct LoggedSounds : SoundManager {
    std::function<void()> onPlay;
    void PlaySound(const std::string&) override { onPlay(); }
    std::string GetDefaultBtnSound() const override { return "drum"; }
};

class Buttons : public UITest {
protected:
    Buttons() {
        // The callback is filled in before the manager is installed, because calling an empty
        // std::function throws.
        const auto sounds = MakeRef<LoggedSounds>();
        sounds->onPlay = Note("sound");
        SoundManager::Install(sounds);
    }

    static Ref<UILayout> Skin(const std::string& name, SkinStyle style = SkinStyle::IMAGE_STYLE_BACK_4) {
        const auto skin = MakeRef<UILayout>();
        skin->InitFromImage(style, MakeRef<FakeImage>(name, 2, 2), 0);
        return skin;
    }

    template <class T>
    Ref<T> AddButton() {
        // Covers x from 0 to 99 and y from 0 to 39. It gets skins for up and down alone, so tests
        // about other looks must add their own.
        const auto button = Add<T>("b", {0, 0, 100, 40});
        button->SetButtonLayout(Skin("up"), Skin("down"), {}, {});
        Watch(button);
        return button;
    }
};

TEST_F(Buttons, TakeATouchOnceThoughTheirFacePopsItUp) {
    const auto button = AddButton<UITextButton>();
    // Popping up moves the face among its siblings in the middle of a touch. The log must still
    // show one begin, one end and one click.
    button->GetBaseButton()->SetPopUp(true);
    Tap(5, 5);
    EXPECT_EQ(TakeLog(), (Lines{"b.begin", "b.end", "sound", "b.click"}));
}

TEST_F(Buttons, ShrinkWhilePressedAndSoundOnTheClick) {
    const auto button = AddButton<UITextButton>();
    button->SetTouchScale(0.5f);
    button->SetButtonText("Go");
    // The empty text leaves "Go" in place, as the painted lines show.
    button->SetButtonText("");
    button->SetTextOffsetY(-2);
    button->SetButtonTextAnchor(Anchor::ANCHOR_HCENTER | Anchor::ANCHOR_VCENTER);
    // The 12x12 text is centred at 44,14 and the offset lifts it to 12.
    const Lines released = {"up[0,0 2x2] 0,0 100x40", "\"Go\" FFFFFFFF 44,12 12x12"};
    EXPECT_EQ(Paint(), released);

    Press(99, 39);
    // At half scale the button shrinks about its centre to 50x20 at 25,10. The text is centred
    // anew, at 10 + 7, and the offset of -2 stays whole, which gives 15.
    EXPECT_EQ(Paint(), (Lines{"down[0,0 2x2] 25,10 50x20", "\"Go\" FFFFFFFF 47,15 6x6"}));
    Release(99, 39);
    EXPECT_EQ(Paint(), released);
    EXPECT_EQ(TakeLog(), (Lines{"b.begin", "b.end", "sound", "b.click"}));

    Press(99, 39);
    // One pixel beyond the last column: the touch ends outside, so neither a sound nor a click
    // follows.
    Release(100, 39);
    EXPECT_EQ(Paint(), released);
    EXPECT_EQ(TakeLog(), (Lines{"b.begin", "b.out"}));
}

TEST_F(Buttons, TurnGreyWhenDisabledUnlessTheyHaveASkinForIt) {
    const auto button = AddButton<UITextButton>();
    button->SetDisable(true);
    EXPECT_EQ(Paint(), Lines{"up[0,0 2x2] 0,0 100x40 gray"});

    button->SetDisable(false);
    button->SetButtonLayout({}, {}, {}, Skin("word", SkinStyle::IMAGE_STYLE_BACK_4_CENTER));
    button->SetImageOffsetX(3);
    button->SetDisableLayout(Skin("off"));
    button->SetDisable(true);
    // With a skin of its own the disabled button is not greyed. The 2x2 word is centred at 49,19
    // and the offset moves it to 52.
    EXPECT_EQ(Paint(), (Lines{"off[0,0 2x2] 0,0 100x40", "word[0,0 2x2] 52,19 2x2"}));
    // Disabling changes the look; the click still arrives.
    Tap(5, 5);
    EXPECT_THAT(TakeLog(), testing::Contains("b.click"));
}

TEST_F(Buttons, PulseTheirHighlightByTheSamePixelsBothWays) {
    UITextButton::SetImageLoader(
        [](const std::string& folder, const std::string& name) { return MakeRef<FakeImage>(folder + name, 40, 40); });
    const auto button = AddButton<UITextButton>();
    const auto highlight = button->GetChildAt(1);
    driver.frameTime = 0.8f;
    // The growth in pixels is given across the width and must be the same down the height. For
    // 100x50 it is 5: the scale is 1.05 across, and y moves up by 2.5 to keep the highlight
    // centred.
    const std::pair<Size2D, float> growths[] = {{{100, 50}, 5}, {{300, 200}, 8}, {{20, 60}, 2}};
    for (const auto& [size, pixels] : growths) {
        button->setSize(size.width, size.height);
        button->updateSelectImg(true);
        EXPECT_THAT(Paint().at(1), testing::StartsWith("/commontv/ui_common_xuanzhongkuang[0,0 15x15]"));
        EXPECT_NEAR((highlight->ScaleX() - 1) * size.width, pixels, 1e-3);
        EXPECT_NEAR(highlight->Y(), -pixels / 2, 1e-3);
        button->updateSelectImg(false);
        EXPECT_EQ(Paint().size(), 1u);
        EXPECT_EQ(highlight->ScaleX(), 1);
    }
}

TEST_F(Buttons, ToggleAsATouchBeginsUnlessLocked) {
    const auto toggle = AddButton<UIToggleButton>();
    toggle->SetButtonText("On");
    toggle->initFontColor(0x111111FF, 0x222222FF);
    toggle->SetBtnLockState(UIToggleButton::LockState::eLockSelect);
    Tap(5, 5);
    Tap(5, 5);
    // The first tap selects, with the sound ahead of the event. The second finds the toggle locked
    // in that state and leaves no trace. The first font colour is the selected one.
    EXPECT_EQ(TakeLog(), (Lines{"sound", "b.begin"}));
    EXPECT_EQ(Paint(), (Lines{"down[0,0 2x2] 0,0 100x40", "\"On\" 111111FF 0,0 12x12"}));

    toggle->SetBtnLockState(UIToggleButton::LockState::eNone);
    Tap(5, 5);
    EXPECT_EQ(Paint(), (Lines{"up[0,0 2x2] 0,0 100x40", "\"On\" 222222FF 0,0 12x12"}));
}

TEST_F(Buttons, MayBeDisposedByTheirOwnHandlers) {
    const auto dispose = [](const Ref<DisplayNode>& node) { node->RemoveFromParent(true); };
    const int before = DisplayNode::GetDisplayNodeReferenceCount();
    const auto button = AddButton<UITextButton>();
    button->SetButtonText("Close");
    button->OnTouchEnd.Add(dispose);
    const auto toggle = AddButton<UIToggleButton>();
    toggle->OnTouchBegin.Add(dispose);
    // The toggle lies on top, so the first tap disposes it as the touch begins. The second reaches
    // the button below, which goes as its touch ends.
    Tap(5, 5);
    Tap(5, 5);
    // A call on the disposed toggle must do no harm, and the count below shows that the inner
    // nodes of both buttons went with them.
    toggle->SetIsSelect(true);
    EXPECT_EQ(DisplayNode::GetDisplayNodeReferenceCount(), before);
}

}  // namespace
}  // namespace tarvex::ui
