/*
 * Opens confirmation dialogs, purchase forms and toasts, works them by touch, key and script, and
 * reads back their answers, texts and places. The dialog tests pass Record() as the handler, which
 * adds a letter for each answer, so one string tells which answers came, in what order and how
 * often. Keys go to the dialogs through KeyWindows or straight to a form, and touches go to a
 * point on the stage. Dialogs scale in and out, so tests that tap one wait kScaleSeconds first,
 * and again before they expect it to be gone.
 */
#include "forms_fixture.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/forms/panel_confirm.h"
#include "game/toolkit/forms/purchase_dialogs.h"
#include "game/toolkit/forms/tip.h"
#include "game/toolkit/forms/toasts.h"
#include "platform/engine/assets/resources.h"
#include "support/sample/sample_file.h"
#include "support/throws.h"

namespace tarvex::test {
namespace {

using namespace ui;
using engine::Key;
using testing::HasSubstr;

class Dialog : public FormsTest {
protected:
    // Letters are added and never replaced, so a dialog that answers twice shows as "YY". The
    // handler holds the fixture's address and must not be called after the test.
    ConfirmDialog::ComfirmAction Record() {
        return [this](bool ok) { answers += ok ? "Y" : "N"; };
    }
    // Reads what is laid out and not the markup, so words from two neighbouring tags can be found
    // as one text.
    static std::string RichText(const Ref<UICompment>& form, const char* name) {
        return form->GetUI<UETextBoxHtml>(name)->RichTextLayer()->GetText()->ToString();
    }

    std::string answers;
};

TEST_F(Dialog, AnswersOnceByTouch) {
    for (const char* button : {"btn_queding", "btn_quxiao", "btn_guanbi"}) {
        const auto dialog = ComfirmPop::Popup("Retreat", "Leave the field?", Record());
        RunSeconds(kScaleSeconds);
        // Taken before the first tap, since that one already starts to close the dialog. The
        // second tap lands on the same point and must not count: three dialogs give three letters.
        const Point2D at = CentreOf(dialog->GetUI(button));
        Tap(at);
        Tap(at);
        RunSeconds(kScaleSeconds);
        EXPECT_TRUE(dialog->IsDispose());
    }
    EXPECT_EQ(answers, "YNN");
}

TEST_F(Dialog, AnswersByKey) {
    const struct {
        bool nocancel;
        std::vector<Key> keys;
        // Space takes the chosen button, which is the confirming one at first. Right moves to the
        // other and a second Left does not wrap round. Without a cancel button Right changes
        // nothing, yet Escape still answers no. Up is not an answer, so that dialog stays open.
        const char* answer;
    } cases[] = {{false, {Key::Space, Key::Space}, "Y"},
                 {false, {Key::Right, Key::Space}, "N"},
                 {false, {Key::Left, Key::Left, Key::Space}, "Y"},
                 {false, {Key::Escape}, "N"},
                 {true, {Key::Right, Key::Space}, "Y"},
                 {true, {Key::Escape}, "N"},
                 {false, {Key::Up}, ""}};
    for (const auto& c : cases) {
        answers.clear();
        ComfirmPop::Popup("Sure?", Record(), c.nocancel);
        for (const Key key : c.keys) KeyWindows::SendToGlobal(key);
        EXPECT_EQ(answers, c.answer);
    }
}

TEST_F(Dialog, KeysReachOnlyADialogThatIsOpen) {
    const auto first = ComfirmPop::Popup("First", Record());
    const auto second = ComfirmPop::Popup("Second", Record());
    // Closing the lower dialog must leave the upper one as the newest. Neither this nor the
    // disposal below counts as an answer.
    first->Close();
    EXPECT_EQ(KeyWindows::Newest<ComfirmPop>(), second);

    VxUIFormManager::Instance().Dispose(true);
    EXPECT_FALSE(KeyWindows::SendToGlobal(Key::Escape));
    EXPECT_EQ(answers, "");
}

TEST_F(Dialog, AHandlerMayAskTheNextQuestion) {
    StartLua();
    // Each Escape answers one dialog, whose handler opens the next. ComfirmPop is already closed
    // when its handler runs, hence "false", while ComfirmPopSpecial still counts as open, hence
    // "true", and must nevertheless be able to show another of its kind.
    Lua(R"(seen = ''
           ComfirmPop.PopupLua('A', 'a', function(ok)
               seen = seen .. tostring(ComfirmPop.isSelfOpening())
               ComfirmPopSpecial.PopupLua('B', 'b', function()
                   seen = seen .. tostring(ComfirmPopSpecial.isSelfOpening())
                   ComfirmPopSpecial.Popup('c', function() seen = seen .. 'c' end)
               end)
           end, false))");
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(KeyWindows::SendToGlobal(Key::Escape));
    EXPECT_EQ(Lua("return seen").Text(), "falsetruec");
}

// Seventeen Chinese characters are centred and eighteen start at the left, while thirty Latin ones
// are still centred, so the number of characters alone does not decide. The box moves up as lines
// are added: 134 for one, 119 for two, 104 for three and 84 for four.
TEST_F(Dialog, PlacesItsMessageByLength) {
    const struct {
        const char* message;
        RichTextAnchor anchor;
        float y;
    } cases[] = {{"一二三四五六七八九十一二三四五六七", RichTextAnchor::taCENTER, 134},
                 {"一二三四五六七八九十一二三四五六七八", RichTextAnchor::taLEFT, 134},
                 {"Take every hero off the field?", RichTextAnchor::taCENTER, 134},
                 {"a<br/>b<br/>c", RichTextAnchor::taCENTER, 104},
                 {"a<br/>b<br/>c<br/>d", RichTextAnchor::taLEFT, 84},
                 {"<b color='ffb8352a'>Cao Cao</b> <b>has crossed the river.</b><br/>Break camp and march tonight?",
                  RichTextAnchor::taLEFT, 119}};
    for (const auto& c : cases) {
        // Leaves one dialog at a time, so that after the loop the newest is the last case's.
        VxUIFormManager::Instance().Dispose(true);
        const auto box = ComfirmPop::Popup("Scouts report", c.message, nullptr)->GetUI<UETextBoxHtml>("tbx_wenben");
        EXPECT_EQ(box->RichTextLayer()->Anchor(), c.anchor) << c.message;
        EXPECT_EQ(box->Y(), c.y) << c.message;
    }
    EXPECT_THAT(RichText(KeyWindows::Newest<ComfirmPop>(), "tbx_wenben"), HasSubstr("Cao Cao has"));
    RunSeconds(kScaleSeconds);
}

// This layout has no btn_quxiao. Besides naming it, the failed dialog must leave neither a node on
// the alert layer nor a window that waits for keys.
TEST_F(Dialog, NamesTheElementThatItsLayoutLacks) {
    PutLayout({{"UETextBoxHtml", "tbx_wenben"}, {"UEButton", "btn_queding"}},
              "/ui_edit/xml/tarvex/tanchuang/ui_tanchuang_duoxuan.gui.xml");
    EXPECT_THAT(ErrorOf([] { ComfirmPop::Popup("Sure?", nullptr); }), HasSubstr("\"btn_quxiao\""));
    EXPECT_EQ(AlertLayer()->NumChildren(), 0);
    EXPECT_FALSE(KeyWindows::IsGlobalOpen());
}

TEST_F(Dialog, PurchasesShowTheirPriceAndCount) {
    const auto sweep = MakeRef<ClearConfirmUI>(30, 10, 4, std::nullopt, std::nullopt, "No");
    sweep->comfirmHandler = Record();
    sweep->Show();
    EXPECT_EQ(RichText(sweep, "tbh_ky002"), "10/4");
    EXPECT_EQ(sweep->GetUI<UETextButton>("btn_quxiao")->ButtonText(), "No");
    // Space is no answer on this form, so the single "N" comes from the tap.
    sweep->OnKeyUp(Key::Space);
    Tap(sweep->GetUI("btn_quxiao"));
    EXPECT_EQ(answers, "N");

    // Given 3 and 5, the form shows the count as 2/5 and not as 3/5.
    const auto stamina = MakeRef<VitConfirmUI>(120, 50, 3, 5);
    stamina->Show();
    EXPECT_EQ(stamina->Parent(), UIStage::Instance().GetUILayer());
    EXPECT_EQ(RichText(stamina, "tbx_wenben"), "Buy 120 military orders for 50 ingots?");
    EXPECT_EQ(RichText(stamina, "tbh_ky002"), "2/5");
    RunSeconds(kScaleSeconds);
}

TEST_F(Dialog, TheWidgetPanelAnswersByKeyAndByTouch) {
    engine::Resources::Instance().SetFolder(SampleFile("app/resources"));
    // The panel is made of widgets and needs a root with a camera. The mask 512 is 1 shifted left
    // by 9, so this camera draws layer 9 alone, on which the root lies.
    PrefabOf(
        R"({"name": "UI Root", "layer": 9, "components": [{"type": "Widgets.Root"}, {"type": "UIRootExtend"}], "children": [
        {"name": "Camera", "layer": 9, "components": [{"type": "Engine.Camera", "Order": 1, "Clear": "Depth", "LayerMask": 512,
         "Orthographic": true, "OrthographicSize": 1, "Near": -10, "Far": 10}, {"type": "Widgets.WidgetCamera"}]}]})")
        ->Instantiate();
    EXPECT_EQ(Entity::Find("UI Root")->Get<widgets::Root>()->DesignHeight(), 576);
    const auto ask = [&] {
        PanelConfirm& panel = Require(PanelConfirm::Show());
        panel.setup("Update failed", "The update server did not answer. Check the connection and try again.");
        panel.ConfirmAction = Record();
        RunFrames(2);
    };
    // Right and Space choose the refusing button, as in the other dialogs. The panel must be gone
    // before it is asked for again, and the tap then hits the confirming button.
    ask();
    PanelConfirm::Get()->OnKeyUp(Key::Right);
    PanelConfirm::Get()->OnKeyUp(Key::Space);
    EXPECT_FALSE(PanelConfirm::IsInstance());
    ask();
    Tap(Point2D(510, 475));
    EXPECT_EQ(answers, "NY");
    // This panel is still open when the test ends, so the fixture has to clear away one that
    // nobody answered.
    ask();
}

class Toast : public FormsTest {
protected:
    /// The texts on the alert layer.
    static std::string Shown() {
        // Joins the texts of all toasts, so one that should have gone shows up as extra letters.
        std::string text;
        for (const auto& node : AlertLayer()->GetChildren())
            text += Cast<UICompment>(node)->GetUI<UELabel>("lbl_tishiwenzi")->Text();
        return text;
    }
};

TEST_F(Toast, ReplacesTheLastAndLetsTouchesThrough) {
    const auto gallery = Show("gallery/gallery");
    int clicks = 0;
    gallery->GetUI("panel")->OnTouchClick.Add([&](const auto&) { ++clicks; });
    Tip::Toast("First");
    Tip::Toast("Second");
    Tip::Toast("");
    RunFrames(6);
    EXPECT_EQ(Shown(), "Second");
    // The point lies in the middle of the stage, where the toast is, and the click must still
    // reach the panel below.
    Tap(Point2D(640, 360));
    EXPECT_EQ(clicks, 1);
}

TEST_F(Toast, KeepsOnlyTheNewestWaitingAndStaysLongerForALongText) {
    const auto toast = MakeRef<VxUICacheToast>();
    AlertLayer()->AddChild(toast);
    // A is shown at once and B waits, until the third text takes B's place. B is therefore never
    // seen.
    for (const char* text : {"A", "B", "Fifteen letters"}) toast->Show(text, 0.2f, 0, 0);
    EXPECT_EQ(toast->X(), 490);
    EXPECT_EQ(Shown(), "A");
    // Far longer than the 0.2 seconds that each text was given, yet the long one is still there.
    // It goes within the next 0.3.
    RunSeconds(0.9f);
    EXPECT_EQ(Shown(), "Fifteen letters");
    RunSeconds(0.3f);
    EXPECT_EQ(Shown(), "");
}

TEST_F(Toast, EndsAlsoWhenItsTimeIsUpDuringTheFadeIn) {
    // Both are given 0.02 seconds, which are over before they have faded in. They must still be
    // removed, the callback must run, and the flying text must end at its full height of 40.
    Tip::Toast("Brief", 0.02f);
    bool stopped = false;
    const auto fly = MakeRef<VxUIFlyText>("+10", 40, 0.02f);
    fly->Show(AlertLayer(), [&] { stopped = true; });
    RunFrames(10);
    EXPECT_EQ(AlertLayer()->NumChildren(), 0);
    EXPECT_TRUE(stopped);
    EXPECT_EQ(fly->Y(), -40);
}

}  // namespace
}  // namespace tarvex::test
