/*
 * Covers a text field from the filtering of typed characters to its painted line and its hold on
 * the keyboard. Painted lines carry text, colour, position and size, with a clip where the text is
 * cut. The expected positions rest on glyphs 12 high, with Latin letters and mask stars 6 wide.
 */
#include "support/ui/ui_test.h"
#include "ui/core/components/ui_text_input.h"
#include "ui/core/scroll/ui_scroll_base.h"

namespace tarvex::ui {
namespace {

class TextInput : public UITest {
protected:
    Ref<UITextInput> input = Add<UITextInput>("input", {0, 0, 30, 20});
};

TEST_F(TextInput, FiltersAndCutsTypedText) {
    input->SetMaxLength(3);
    EXPECT_EQ(input->Accept("abcdef"), "abc");
    // The limit counts UTF-16 units. The emoji needs two, which would make four, and it is dropped
    // whole instead of being split.
    EXPECT_EQ(input->Accept("ab😀"), "ab");
    EXPECT_EQ(input->Accept("a😀b"), "a😀");
    input->SetMaxLength(0);
    input->SetInputType(UITextInput::KeyBoardType::NumberPad);
    // A limit of 0 means none, so four characters pass. The number pad keeps other numeric signs
    // too, but not the Chinese numeral.
    EXPECT_EQ(input->Accept("1a-２三Ⅳ½"), "1２Ⅳ½");

    input->OnValidator.Add([](const std::string&, char16_t, char16_t& answer) { answer = u'?'; });
    input->OnValidator.Add([](const std::string& text, char16_t typed, char16_t& answer) {
        // The last handler's answer counts, and 0 rejects the character. Both leading zeros meet
        // an empty text and go; the one after 7 stays.
        answer = text.empty() && typed == u'0' ? 0 : typed;
    });
    EXPECT_EQ(input->Accept("00x70"), "70");
}

TEST_F(TextInput, ShowsTheEndOfALongLineAndMasksPasswords) {
    // A line of 42 in a field of 30 starts at -12 under every anchor. Left comes last because the
    // short text below relies on it to start at 0.
    for (const Anchor across : {Anchor::ANCHOR_RIGHT, Anchor::ANCHOR_HCENTER, Anchor::ANCHOR_LEFT}) {
        input->SetTextAnchor(across | Anchor::ANCHOR_VCENTER);
        input->SetText("abcdefg");
        EXPECT_EQ(Paint(), Lines{"\"abcdefg\" FFFFFFFF -12,4 42x12 clip=0,0 30x20"});
    }
    input->SetText("密码");
    input->SetTextAsPassWord(true);
    EXPECT_EQ(Paint(), Lines{"\"**\" FFFFFFFF 0,4 12x12"});
    EXPECT_EQ(input->Text(), "密码");

    input->SetMutlipleLine(true);
    input->SetExpectSize({12, 0});
    input->SetText("abc");
    EXPECT_EQ(Paint(), (Lines{"\"**\" FFFFFFFF 0,0 12x12", "\"*\" FFFFFFFF 0,12 6x12"}));
}

TEST_F(TextInput, KeepsALongLineWithinThePaneThatItIsHalfScrolledOutOf) {
    const auto pane = Add<UIScrollBase>("pane", {300, 200});
    pane->SetBorderSize(0);
    pane->AddChild(input);
    input->SetText("abcdefg");
    pane->GetmContainer()->SetY(-15);
    // The field spans -15 to 5, so only 5 of its height may show, and the text moves from 4 to
    // -11.
    EXPECT_EQ(Paint(), Lines{"\"abcdefg\" FFFFFFFF -12,-11 42x12 clip=0,0 30x5"});
}

TEST_F(TextInput, BlinksUntilStopped) {
    const Ref<DisplayNode> text = input->GetChildAt(0);
    input->FadeTextField(true);
    Paint(5);
    EXPECT_NEAR(text->Alpha(), 0.8, 1e-5);
    Paint(25);
    EXPECT_NEAR(text->Alpha(), 0.5, 1e-5);
    input->FadeTextField(false);
    Paint(4);
    EXPECT_EQ(text->Alpha(), 1);
}

TEST_F(TextInput, OpensTheKeyboardAndClosesOnlyItsOwn) {
    Tap(5, 5);
    // Disposing a field that does not hold the keyboard must leave it with the one that does.
    Add<UITextInput>("other", {0, 50, 30, 20})->RemoveFromParent(true);
    EXPECT_EQ(driver.keyboardInput.Lock(), input);
    Tap(200, 200);
    EXPECT_FALSE(driver.keyboardInput.Lock());

    Press(5, 5);
    Hold(20, 5);
    Release(20, 5);
    EXPECT_EQ(driver.keyboardInput.Lock(), input) << "although the finger slid";

    Tap(5, 5);
    input->RemoveFromParent(true);
    EXPECT_FALSE(driver.keyboardInput.Lock());
}

}  // namespace
}  // namespace tarvex::ui
