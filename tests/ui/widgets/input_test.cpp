/*
 * Types into one text field and checks both what it stores and what its label shows. The two are
 * compared separately because a placeholder, a caret, a password or a long line makes them differ.
 * Characters count only while the field is selected, by a tap or by SetSelected, so that step
 * comes before the typing. Validators, limits and callbacks then act on each character as it
 * arrives.
 */
#include "ui/widgets/input.h"

#include "core/util/scope_exit.h"
#include "extension_fixture.h"
#include "platform/lua/lua_state.h"

namespace tarvex::ui {
namespace {

using Validation = WgtExtraInputValidator::Validation;

class Inputs : public ExtensionTest {
protected:
    // The base class has registered the widget types and the members below are set up before this
    // body runs. The listener reads the text through current(), so the field must still be the
    // current one while it submits.
    Inputs() {
        input.submitCallbacks.Add([this](auto*) { heard.push_back("submit " + WgtExtraInput::current()->text()); });
        RunFrames();
    }

    Entity& field = Add(R"({"components": [
            {"type": "Widgets.Sprite", "Sheet": "skin", "SpriteName": "blue", "Width": 140, "Height": 40},
            {"type": "Widgets.HitArea"}, {"type": "WgtExtraInput"}, {"type": "WgtExtraInputValidator"}],
        "children": [{"position": [-60, 0, 0], "components": [
            {"type": "Widgets.Label", "Text": "Name", "Tint": "#808080", "Pivot": "Left", "Width": 120, "Depth": 1}]}]})");
    // Declared after field because members are initialised in order, and each of these references
    // is reached through an earlier one.
    WgtExtraInput& input = *field.Get<WgtExtraInput>();
    widgets::Label& label = *input.label;
    Validation& logic = field.Get<WgtExtraInputValidator>()->logic;
};

TEST_F(Inputs, KeepOnlyWhatTheirValidatorAccepts) {
    // Characters are judged one by one against what has been kept so far. Of "'o'' Ne'il7", only
    // the apostrophe right after the "o" stays; the space and the digit go too, and the "o" is
    // raised, which leaves "O'Neil". In the first case the backspace removes the character before
    // it.
    const std::tuple<Validation, const char*, const char*> cases[] = {
        {Validation::None, "赵\t云\b!", "赵!"},         {Validation::Integer, "-12a-.", "-12"},
        {Validation::Float, "1.5.-2", "1.52"},          {Validation::Alphanumeric, "a B_3赵", "aB3"},
        {Validation::Username, "AB_1", "ab1"},          {Validation::Name, "'o'' Ne'il7", "O'Neil"},
        {Validation::Name, "jOHN  sMITH", "John Smith"}};
    Tap({0, 0});
    for (const auto& [rule, typed, kept] : cases) {
        logic = rule;
        input.SetText("");
        Type(typed);
        EXPECT_EQ(input.text(), kept);
    }
    EXPECT_NEAR(BoundsOf(Frame(), IsColor(kWhite, 60)).width, 110, 10) << "the name and the caret are drawn";
}

TEST_F(Inputs, ShowPlaceholderCaretAndEndOfALongLineAndSubmitOnReturn) {
    int changes = 0;
    input.inputChangeCallbacks.Add([&](auto*) { ++changes; });
    input.maxChars = 8;
    // The field has not been tapped yet, so this must not reach it.
    Type("unheard");
    EXPECT_EQ(label.Text, "Name");
    Tap({0, 0});
    Type("\b一二三四五六七");
    // Backspace in an empty field is no change, so only the seven characters count.
    EXPECT_EQ(changes, 7);
    EXPECT_EQ(label.Text, "三四五六七|");
    // A line too long for the label loses its start and hangs from the right edge: the label
    // begins at -60 and is 120 wide, hence 60.
    EXPECT_EQ(label.Pivot, widgets::Align::Right);
    EXPECT_EQ(label.GetEntity().LocalPosition().x, 60);

    // The eighth character fills maxChars and the ninth is dropped. The return submits and
    // deselects, so the last character goes nowhere.
    Type("八九\n十");
    EXPECT_THAT(heard, ElementsAre("submit 一二三四五六七八"));
    EXPECT_FALSE(input.selected() || WgtExtraInput::current());
    EXPECT_EQ(label.GetEntity().LocalPosition().x, -60);
    input.SetText("");
    EXPECT_EQ(label.Text, "Name");
    EXPECT_NEAR(label.Tint.r, 0.5f, 0.01f);
}

TEST_F(Inputs, TakeAValidatorFromAScript) {
    lua::LuaState lua;
    lua.Set("input", &input);
    // Returning nothing drops the character, and a returned string is stored in its place.
    lua.DoString(R"(input.validator = function(text, next) if next ~= "曹" then return next:upper() end end)");
    Tap({0, 0});
    Type("a曹蜀");
    EXPECT_EQ(input.text(), "A蜀");
}

TEST_F(Inputs, ShowWhatTheInputMethodIsPuttingTogether) {
    Tap({0, 0});
    EXPECT_NEAR(engine::Input::CompositionPoint().value().x, 40, 0.01f);
    engine::Input::Post(engine::CompositionEvent{"shu"});
    RunFrames();
    // Joining label and text in one comparison shows that the unfinished input is visible but not
    // yet stored.
    EXPECT_EQ(label.Text + input.text(), "shu|");
    Type("蜀");
    EXPECT_EQ(label.Text, "蜀|");
    Tap({0, 90});
    EXPECT_FALSE(engine::Input::CompositionPoint());
}

TEST_F(Inputs, NeverShowAPassword) {
    input.isPassword = true;
    Tap({0, 0});
    Type("密a");
    // One star stands for each character, not for each byte: the first one takes three bytes in
    // UTF-8.
    EXPECT_EQ(label.Text, "**|");
    Tap({0, 90});
    EXPECT_EQ(label.Text, "**");
    input.SetText("abc");
    EXPECT_EQ(label.Text, "***");
    EXPECT_EQ(input.text(), "abc");
}

TEST_F(Inputs, LimitTheirLinesAndSurviveBeingDestroyedWhileTyping) {
    input.multiline = true;
    input.maxLines = 2;
    input.SetSelected(true);
    // A return adds a line here instead of submitting. The second one would make a third line, so
    // it is dropped and "c" joins "b".
    Type("a\nb\nc");
    EXPECT_EQ(input.text(), "a\nbc");
    // The first character destroys the field from within its own callback while the second is
    // still to come. The input reference dangles from then on, so only the root is examined.
    input.inputChangeCallbacks.Add([&](auto*) { field.DestroyNow(); });
    Type("de");
    EXPECT_EQ(root->ChildCount(), 1);
}

TEST_F(Inputs, FilterTheOnScreenKeyboardToo) {
    WgtExtraInput::usesScreenKeyboard = true;
    // The flag is static and would carry over into other tests, so it is put back however this one
    // ends.
    const ScopeExit restore([] { WgtExtraInput::usesScreenKeyboard = false; });
    logic = Validation::Username;
    input.onSubmit = [&](const std::string& text) { heard.push_back("done " + text); };
    Tap({0, 0});
    Type("A_b");
    EXPECT_EQ(label.Text, "ab|");
    Type("\n");
    // The fixture's listener adds no "submit" entry here; onSubmit alone is heard.
    EXPECT_THAT(heard, ElementsAre("done ab"));
    EXPECT_FALSE(input.selected());
}

}  // namespace
}  // namespace tarvex::ui
