/*
 * Drives forms through scripts and checks what the player and the script would notice. A Lua chunk
 * builds a form whose listener writes each of its calls into one global list; the test then taps,
 * sends a key or lets time pass, and compares the list with the exact order it expects. Reading
 * the list empties it, so an expectation covers only what happened since the last reading. Form
 * manager, key windows and stage are singletons, so the tests ask these directly what is open.
 * Later tests cover layouts on wider and narrower screens and a list's highlight.
 */
#include "app/lua/tarvex_lua_engine.h"
#include "core/text/format.h"
#include "forms_fixture.h"
#include "game/toolkit/forms/form_base.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/forms/level_up.h"
#include "game/toolkit/forms/script_windows.h"
#include "game/toolkit/lists/row_highlight.h"
#include "ui/core/editor/elements.h"

namespace tarvex::test {
namespace {

using namespace ui;
using engine::Key;

// Gives scripts two builders. NewForm makes a real form with a recording listener, and puts its
// name before each entry, so "a." yields "a.OnShow" and an empty name yields "OnShow". NewWindow
// makes a plain table with uiOpen, OnKeyUp and Close, which is what the key windows deal with; its
// OnKeyUp marks it as no longer open.
class ScriptedForm : public FormsTest {
protected:
    // Lua has to be started before the chunk can define its globals. Note looks up calls anew each
    // time it runs, which lets Calls() or a chunk put a fresh table there without cutting off
    // listeners made earlier.
    explicit ScriptedForm(int width = 1280) : FormsTest(width) {
        StartLua();
        Lua(R"(
            calls = {}
            function Note(text) calls[#calls + 1] = text end
            function NewForm(name, layer)
                local form, listener = VxUIFormBase(), {}
                for _, hook in ipairs{'OnInit', 'OnShow', 'OnResume', 'OnPause', 'OnClose', 'OnDispose'} do
                    listener[hook] = function() Note(name .. hook) end
                end
                function listener:Init() Note(name .. 'Init') form:LoadFromFile('/ui_edit/xml/tarvex/gallery/note.gui.xml', true) end
                function listener:OnKeyUp(key) Note(name .. key) end
                form.layer = layer
                form:SetLuaListener(listener)
                return form, listener
            end
            function NewWindow(name)
                return {uiOpen = true, OnKeyUp = function(self) Note(name) self.uiOpen = false end,
                        Close = function() Note(name .. '.Close') end}
            end)");
    }

    // The chunk must return the form itself. The Ref then holds it for the test, also when the
    // script kept it only in a local.
    Ref<VxUIFormBase> Form(const std::string& chunk) { return Lua(chunk).As<Ref<VxUIFormBase>>(); }
    /// Those since it was last asked.
    std::string Calls() { return Lua("local text = table.concat(calls, ' ') calls = {} return text").Text(); }
};

// Follows one form from opening to disposal. Its name is empty, so the entries are the bare names
// of the hooks.
TEST_F(ScriptedForm, OpensTakesKeysAndClosesOnAClickOutside) {
    const auto form = Form(R"(
        local form = NewForm('', 2)
        form.IsClickClose = true
        form:AddOpacity()
        form.ShowCompleteEvents:Add(function() Note('complete') end)
        form.eventClose = function() Note('event') end
        form:Show()
        return form)");
    // The entry "complete" is still missing here: ShowCompleteEvents waits for the scaling in,
    // while the hooks have run within Show.
    EXPECT_EQ(Calls(), "Init OnInit OnShow");
    RunSeconds(kScaleSeconds);
    EXPECT_EQ(CentreOf(form->root), Point2D(640, 360));
    // The key arrives in Lua as its number, 27 for Escape. The listener merely notes it, so the
    // form stays open.
    form->OnKeyUpLua(Key::Escape);
    EXPECT_EQ(Calls(), "complete 27");
    EXPECT_TRUE(VxUIFormManager::Instance().HasUIOpened());

    // The point lies outside the centred form, which IsClickClose turns into a close. The hooks
    // run at once and the manager no longer counts the form as open, yet its node stays in the
    // layer while it scales out.
    Tap(Point2D(20, 20));
    EXPECT_EQ(Calls(), "OnPause event OnClose");
    EXPECT_FALSE(VxUIFormManager::Instance().HasUIOpened());
    EXPECT_EQ(AlertLayer()->NumChildren(), 1);
    RunSeconds(kScaleSeconds);
    // Checks both the end of the scaling and this explicit call: together they may give only one
    // OnDispose.
    form->Dispose();
    EXPECT_EQ(Calls(), "OnDispose");
    EXPECT_EQ(AlertLayer()->NumChildren(), 0);
}

// Two quick taps on one spot count as a double tap, whose second half must not hit what the first
// half uncovered or opened. Taps on different spots, or on a page that stays, count one by one.
TEST_F(ScriptedForm, ADoubleTapOpensAWindowOrClosesItAndOtherQuickTapsAllCount) {
    Lua(R"(page = NewForm('', 0)
           VxUIEvents.OnTouchClick.Add(page, function()
               Note('page')
               if opens then Open() end
           end)
           function Open()
               local window = NewForm('', 1)
               window.IsClickClose = true
               window:Show()
           end
           page:Show())");
    const Point2D here(20, 20), beside(100, 20);
    // The cases build on one another. The first leaves its window open, and the second closes just
    // that window. The flag opens stays false from the second case on, so the page no longer opens
    // anything when it is tapped in the later ones.
    const struct {
        const char* first;
        std::vector<Point2D> taps;
        int onPage;
        bool leavesWindow;
    } cases[] = {
        {"opens = true", {here, here}, 1, true},      // A double tap opens a window,
        {"opens = false", {here, here}, 0, false},    // and closes it.
        {"Open()", {here, beside}, 1, false},         // A quick player closes it and goes on elsewhere,
        {"Open() Open()", {here, beside}, 0, false},  // closes two windows,
        {"", {here, here, here, beside}, 4, false},   // and presses what stays again and again.
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.first);
        Lua(c.first);
        // Lets windows finish scaling in and keeps these taps apart from those of the case before.
        RunSeconds(kScaleSeconds);
        // The forms' hooks also go through Note, so it is replaced by a version that counts the
        // page's clicks alone, starting from zero in each case.
        Lua("pages = 0 function Note(text) if text == 'page' then pages = pages + 1 end end");
        for (const Point2D& at : c.taps) Tap(at);
        EXPECT_EQ(Lua("return pages").Integer(), c.onPage);
        EXPECT_EQ(VxUIFormManager::Instance().HasUIOpened(), c.leavesWindow);
    }
}

// The hint goes away while the stage is still asking what lies under the finger. The search has to
// survive that change and go on to the page behind.
TEST_F(ScriptedForm, ATouchThatClosesAHintOnItsWayReachesWhatLiesBehind) {
    struct Hint final : VxUIFormBase {
        // Closes the form in the middle of the search and reports no hit, so the touch is not the
        // hint's.
        Ref<DisplayNode> HitTest(const Point2D&) override {
            Close(false);
            return {};
        }
    };
    Lua("page = NewForm('', 0) VxUIEvents.OnTouchClick.Add(page, function() Note('page') end) page:Show()");
    const auto hint = MakeRef<Hint>();
    // No layout is loaded for this form, so it gets its root by hand.
    hint->root = MakeRef<UICompment>();
    hint->layer = VxUIFormBase::kPopupLayer;
    hint->Show();
    RunSeconds(kScaleSeconds);
    // Drops the entries from the page's opening, so that only the tap's result is compared.
    Calls();
    Tap(Point2D(20, 20));
    EXPECT_EQ(Calls(), "page");
}

// However many open forms ask for a shade, the screen is darkened once, by the darkest of them.
TEST_F(ScriptedForm, WindowsOverWindowsDimTheScreenOnce) {
    // White under a black shade of alpha 200 of 255 leaves 255 - 200 = 55, which is 0x37. Two such
    // shades on top of each other would leave 55 * 55 / 255, about 12, so the tests can tell one
    // from two.
    constexpr uint32_t kDimmedWhite = 0x373737FF;
    // Reads a corner that the centred forms don't cover, from a newly drawn frame.
    const auto colour = [this] { return ColorAt(Frame(), {20, 20}); };
    const auto white = MakeRef<UECanvas>();
    white->setSize(1280, 720);
    white->Layout()->SetStyle(SkinStyle::COLOR);
    white->Layout()->SetColor(0xFFFFFFFF);
    UIStage::Instance().GetHUDLayer()->AddChild(white);

    Lua("popup, dialog = NewForm('', 1), NewForm('', 2) dialog:AddOpacity() dialog:Show()");
    EXPECT_THAT(colour(), IsColor(kDimmedWhite));
    // The popup is on a lower layer than the dialog and has a shade of its own. It stays open to
    // the end of the test, and from here on it is what keeps the screen dim when the dialog goes.
    Lua("popup:AddOpacity() popup:Show()");
    EXPECT_THAT(colour(), IsColor(kDimmedWhite));
    Lua("dialog:Close()");
    EXPECT_THAT(colour(), IsColor(kDimmedWhite)) << "also while it shrinks away";
    RunSeconds(kScaleSeconds);
    EXPECT_THAT(colour(), IsColor(kDimmedWhite));

    Lua("curtain, dialog = NewForm('', 1), NewForm('', 2) curtain:AddOpacity(255) dialog:AddOpacity()"
        "curtain:Show() dialog:Show()");
    EXPECT_THAT(colour(), IsColor(0x000000FF)) << "A darker shade holds under a lighter one";

    // The shade of 255 has to be gone in the next frame. Then top loses its mask to the script,
    // while popup and dialog are still open, so the dimming must come from one of them.
    Lua("curtain:Close(false) top = NewForm('', 2) top:AddOpacity() top:Show() top.maskLayer:RemoveFromParent(true)");
    EXPECT_THAT(colour(), IsColor(kDimmedWhite)) << "The others still dim it for a form whose script removes its own";
}

// Pages of layer 0 form a stack. Showing one covers the page below, which is told to pause and
// close but remains on the stack to come back later.
TEST_F(ScriptedForm, OnlyTheTopPageShows) {
    const auto a = Form("a, b, c = NewForm('a.', 0), NewForm('b.', 0), NewForm('c.', 0) a:Show() return a");
    Calls();
    // The new page is loaded before the old one is covered, and shown only afterwards. Covering
    // runs eventClose twice, before OnPause and before OnClose, whereas a real close at the end of
    // this test runs it once.
    Lua("a.eventClose = function() Note('event') end b:Show()");
    EXPECT_EQ(Calls(), "b.Init b.OnInit event a.OnPause event a.OnClose b.OnShow");
    EXPECT_FALSE(a->Visible());
    EXPECT_EQ(Lua("c:Show() calls = {} return #VxUIFormManager.Instance.mHUDStack").Integer(), 3);

    // The middle page is already covered and has had its OnPause and OnClose, so only OnDispose is
    // left. The page below it must not appear, because c is still on top.
    Lua("b:Close()");
    EXPECT_EQ(Calls(), "b.OnDispose");
    // Closing the top page brings back the next one first: a.OnShow comes before the hooks of c.
    Lua("c:Close()");
    EXPECT_EQ(Calls(), "a.OnShow c.OnPause c.OnClose c.OnDispose");
    EXPECT_TRUE(a->Visible());

    VxUIFormManager::Instance().Dispose(false);
    EXPECT_EQ(Calls(), "a.OnPause event a.OnClose a.OnDispose");
    EXPECT_EQ(UIStage::Instance().GetHUDLayer()->NumChildren(), 0);
}

// Page a closes b from its own OnClose, which runs while b is just being shown over it. The
// outcome must be a visible a and a stack of one, not an entry for a page that is gone.
TEST_F(ScriptedForm, APageThatTheOneBelowClosesIsNotLeftOnTheStack) {
    const auto a = Form(R"(a, listener = NewForm('a.', 0)
        b = NewForm('b.', 0)
        function listener:OnClose() b:Close() end
        a:SetLuaListener(listener) a:Show() b:Show()
        return a)");
    EXPECT_TRUE(a->Visible());
    EXPECT_EQ(Lua("return #VxUIFormManager.Instance.mHUDStack").Integer(), 1);

    // Checks that a script gets the stack itself. The variable copy starts empty, because others
    // was empty, and is put in place before the form is added through it. Had the assignment taken
    // a snapshot, the size would be 0.
    Lua(R"(local manager = VxUIFormManager.Instance
           local own, others = manager.mHUDStack, {}
           manager.mHUDStack = others
           local copy = manager.mHUDStack
           manager.mHUDStack = own
           manager.mHUDStack = copy
           copy:Add(a))");
    EXPECT_EQ(VxUIFormManager::Instance().mHUDStack->size(), 1u) << "the list itself";
}

// Page b closes itself as c covers it. That must not count as closing the top page, or a would
// appear under c; only when c closes does a return.
TEST_F(ScriptedForm, APageThatClosesWhenItIsCoveredDoesNotBringBackTheOneBelowIt) {
    const auto a = Form(R"(a, c = NewForm('a.', 0), NewForm('c.', 0)
        b, listener = NewForm('b.', 0)
        function listener:OnClose() b:Close() end
        b:SetLuaListener(listener) a:Show() b:Show() c:Show()
        return a)");
    EXPECT_FALSE(a->Visible());
    Lua("c:Close()");
    EXPECT_TRUE(a->Visible());
}

// Tries ten combinations: five hooks, each ending its own form by Close or by Dispose. Some
// re-enter the very call that ran them, such as Close within OnClose, and the script still calls
// Close on a form that may have ended already. The count of display nodes must return to its
// starting value each time.
TEST_F(ScriptedForm, MayEndItselfInAnyHookAndLeavesNothingBehind) {
    const int nodes = DisplayNode::GetDisplayNodeReferenceCount();
    for (const char* hook : {"OnInit", "OnShow", "OnPause", "OnClose", "OnDispose"}) {
        for (const char* end : {"Close", "Dispose"}) {
            SCOPED_TRACE(FormatText("{0} in {1}", end, hook));
            Lua(
                FormatText("local form, listener = NewForm('', 1) listener.{0} = function() form:{1}() end "
                           "form:SetLuaListener(listener) form:Show() form:Close()",
                           hook, end));
            RunSeconds(kScaleSeconds);
            EXPECT_FALSE(VxUIFormManager::Instance().HasUIOpened());
            EXPECT_EQ(DisplayNode::GetDisplayNodeReferenceCount(), nodes);
        }
    }
}

// Close has begun to scale the form out when it is shown again after 15 frames. The end of that
// scaling must no longer close it, and the half-shrunk scale must be back at 1.
TEST_F(ScriptedForm, ShownAgainWhileScalingOutStaysOpen) {
    const auto form = Form("form = NewForm('', 1) form:Show() form:Close() return form");
    RunFrames(15);
    form->Show(false);
    RunSeconds(kScaleSeconds);
    EXPECT_TRUE(form->Parent() && form->Enable() && VxUIFormManager::Instance().HasUIOpened());
    EXPECT_EQ(form->root->Parent()->ScaleX(), 1);
}

TEST_F(ScriptedForm, ShownAgainByItsClosingHookStaysOpen) {
    // The global again lets the hook reopen the form once, so a later close would be final.
    const auto form = Form(R"(local form, listener = NewForm('', 1)
        function listener:OnClose() if not again then again = true form:Show() end end
        form:SetLuaListener(listener) form:Show() form:Close() return form)");
    RunSeconds(kScaleSeconds);
    EXPECT_EQ(form->formState(), VxUIFormBase::State::FORM_STATE_RUNNING);
    EXPECT_TRUE(form->Parent() && VxUIFormManager::Instance().HasUIOpened());
}

// The form is held from C++ and has hooks, a click handler and two registered windows that all
// live in Lua.
TEST_F(ScriptedForm, OutlivesItsLuaState) {
    const auto form = Form(R"(
        function Shutdown() end
        local form = NewForm('', 1)
        form:Show()
        VxUIEvents.OnTouchClick.Add(form, function() Note('click') end)
        form:setGlobalUITarget(NewWindow('w'), 'w')
        form:setMainUITarget({}, 'main')
        return form)");
    // Starting the engine again takes the old Lua state away. The registered windows must be
    // forgotten, and a tap and a close must still work with no script behind them.
    app::TarvexLuaEngine::Instance().Init();

    EXPECT_FALSE(KeyWindows::IsGlobalOpen());
    EXPECT_FALSE(MainForm("main"));
    Tap(Point2D(20, 20));
    form->Close();
    RunSeconds(kScaleSeconds);
    EXPECT_TRUE(form->IsDispose());
}

// Setting a target again makes it the newest, so a comes before b although it was set first. c is
// skipped because it isn't open, and the third key finds nobody.
TEST_F(ScriptedForm, TheBackKeyReachesTheNewestWindowThatIsOpen) {
    // The metatable makes reading a field that a doesn't have an error, so asking a window for
    // optional fields must not let that error out.
    Lua(R"(form, a, b, c = VxUIFormBase(), NewWindow('a'), NewWindow('b'), NewWindow('c')
           for _, key in ipairs{'a', 'b', 'c', 'a'} do form:setGlobalUITarget(_G[key], key) end
           c.uiOpen = false
           setmetatable(a, {__index = function(_, field) error('no field ' .. field) end}))");
    for (const bool taken : {true, true, false}) EXPECT_EQ(KeyWindows::SendToGlobal(Key::Escape), taken);
    EXPECT_EQ(Calls(), "a b");

    // Closing by name calls Close even on a window that isn't open, and forgets it, so the second
    // call does nothing.
    Lua(R"(local d = NewWindow('d') form:setGlobalUITarget(d, 'd') d.uiOpen = false
           form:closeGlobalUITarget('d') form:closeGlobalUITarget('d'))");
    EXPECT_EQ(Calls(), "d.Close");
    EXPECT_FALSE(KeyWindows::IsGlobalOpen());
}

// A level gained while the guide is open updates that guide instead of showing another. Its key
// then leads on to the popup, which gets the latest levels.
TEST_F(ScriptedForm, ALevelUpGoesFromGuideToPopup) {
    PutScript("script.common.RoleLevelUpGuide", R"(return {Show = function(old, new)
        Note('guide' .. old .. new)
        local guide, popup = NewWindow('guide'), NewWindow('popup')
        guide.showSelf = true
        function guide:UpdataUI(old, new) Note('update' .. old .. new) end
        function guide:ShowLevelUp() return popup end
        function popup:ShowUpdate(old, new) Note('popup' .. old .. new) end
        return guide
    end})");
    LevelUp::ShowGuide(1, 2);
    LevelUp::ShowGuide(2, 3);
    // The first key goes to the guide, whose ShowLevelUp hands over the popup; the popup is filled
    // with 2 and 3 before the guide is closed. The second key goes to the popup, and the third
    // finds nothing open.
    for (const bool taken : {true, true, false}) EXPECT_EQ(KeyWindows::SendToGlobal(Key::Escape), taken);
    EXPECT_EQ(Calls(), "guide12 update23 guide popup23 guide.Close popup");
}

// This guide has no ShowLevelUp, so after its key there is nothing to go on to, and it must be
// closed rather than stay registered.
TEST_F(ScriptedForm, ALevelUpsGuideThatGivesNoPopupIsClosedAfterItsKey) {
    PutScript("script.common.RoleLevelUpGuide", R"(return {Show = function()
        local guide = NewWindow('guide')
        guide.showSelf = true
        return guide
    end})");
    LevelUp::ShowGuide(1, 2);
    EXPECT_TRUE(KeyWindows::SendToGlobal(Key::Escape));
    EXPECT_EQ(Calls(), "guide guide.Close");
    EXPECT_FALSE(LevelUp::IsOpen());
}

// With showSelf false the guide is passed over and the popup opens directly. The popup table still
// says uiOpen after its form has closed, so the form behind base has to be asked too.
TEST_F(ScriptedForm, ALevelUpsPopupThatAChangeOfScreensHasClosedTakesNoKey) {
    PutScript("script.common.RoleLevelUpGuide", R"(return {Show = function()
        return {showSelf = false, ShowLevelUp = function()
            popup = NewWindow('popup')
            popup.base = NewForm('', 1)
            popup.base:Show()
            return popup
        end}
    end})");
    LevelUp::ShowGuide(1, 2);
    EXPECT_TRUE(LevelUp::IsOpen());
    Lua("popup.base:Close()");
    EXPECT_FALSE(KeyWindows::SendToGlobal(Key::Escape));
}

// Add returns a handle that belongs to its event. Removing it from another event, or removing
// something that is no handler, changes nothing, so the function added twice still runs twice.
TEST_F(ScriptedForm, SubscribesThroughWrappersThatKnowTheirEvent) {
    Form(R"(form = NewForm('', 0) form:Show() calls = {}
            function click(sender) Note(tostring(sender == form)) end
            first, second = VxUIEvents.OnTouchClick.Add(form, click), VxUIEvents.OnTouchClick.Add(form, click)
            VxUIEvents.OnTouchEnd.Remove(form, second)
            VxUIEvents.OnTouchClick.Remove(form, 'nonsense'))");
    RunSeconds(kScaleSeconds);
    Tap(Point2D(20, 20));
    EXPECT_EQ(Calls(), "true true");
    Lua("VxUIEvents.OnTouchClick.Remove(form, first)");
    Tap(Point2D(20, 20));
    EXPECT_EQ(Calls(), "true");
    // The plain function works as well as the handle, and takes away the subscription that is
    // left.
    Lua("VxUIEvents.OnTouchClick.Remove(form, click)");
    Tap(Point2D(20, 20));
    EXPECT_EQ(Calls(), "");

    // The validator may answer with a text to put in, with 0 to drop the character, or with the
    // code to keep it: a becomes 甲, b vanishes and c stays.
    const auto input = Lua(R"(local input = CommonUI.Editor.UI.UETextInput()
        VxUIEvents.OnInputValidator.Add(input, function(_, code) return code == 97 and '甲' or code == 98 and 0 or code end)
        return input)")
                           .As<Ref<UETextInput>>();
    EXPECT_EQ(input->Accept("abc"), "甲c");

    // Both rows of 50 fit into the pane's 100, so both are asked for. Row 0 gets a number back
    // instead of a node and stays empty.
    const auto pane = Lua(R"(local pane = CommonUI.Editor.UI.UEScrollPan()
        VxUIEvents.OnChildEnterBounds.Add(pane, function(_, row) return row == 1 and CommonUI.Editor.UI.UECanvas() or row end)
        return pane)")
                          .As<Ref<UEScrollPan>>();
    pane->setSize(100, 100);
    pane->SetBorderSize(0);
    pane->Initialize(100, 50, 2, 1);
    EXPECT_FALSE(pane->GetGridAt(0, 0));
    EXPECT_TRUE(pane->GetGridAt(1, 0));
}

struct WideForm : ScriptedForm {
    WideForm() : ScriptedForm(1600) {}
};

// The layout is 1280 wide and centred on 1600, which leaves 160 on each side. The title moves to
// -160, the close button to 1160 + 160 = 1320, and the background image is stretched by 1600 /
// 1280 = 1.25. The second background is a canvas rather than an image, and stays at 0.
TEST_F(WideForm, StretchesItsMarkedElementsAndWiresItsHelp) {
    PutScript("script.common.HelpInfoUINew",
              "return {new = NewWindow, Show = function(self, res) Note(res) return self end}");
    const auto form = MakeRef<VxUIFormBase>();
    form->LoadFromFile(PutLayout({{"UECanvas", "cav_title_fix"},
                                  {"UECanvas", "cav_close_fix"},
                                  {"UEImageBox", "img_bg_fix"},
                                  {"UECanvas", "img_bg2_fix"},
                                  {"UEButton", "btn_bangzhu"}}),
                       false);
    form->Show();
    EXPECT_EQ(form->GetUI("cav_title_fix")->X(), -160);
    EXPECT_EQ(form->GetUI("cav_close_fix")->X(), 1320);
    EXPECT_EQ(form->GetUI("img_bg_fix")->ScaleX(), 1.25f);
    EXPECT_EQ(form->GetUI("img_bg2_fix")->X(), 0);

    // The help script is given the path of the form's layout, and its window then counts among the
    // key windows.
    Tap(form->GetUI("btn_bangzhu"));
    EXPECT_EQ(Calls(), "/test.gui.xml");
    EXPECT_TRUE(KeyWindows::IsGlobalOpen());
}

struct TallForm : ScriptedForm {
    TallForm() : ScriptedForm(960) {}
};

// On a screen narrower than 16 to 9 the elements get the places they have at 1280. Taking the
// negative margin of (960 - 1280) / 2 = -160 would push the title inwards to 160.
TEST_F(TallForm, HasItsMarkedElementsAt16To9) {
    const auto form = MakeRef<VxUIFormBase>();
    form->LoadFromFile(
        PutLayout({{"UECanvas", "cav_title_fix"}, {"UECanvas", "cav_close_fix"}, {"UEImageBox", "img_bg_fix"}}), false);
    form->Show();
    EXPECT_EQ(form->GetUI("cav_title_fix")->X(), 0);
    EXPECT_EQ(form->GetUI("cav_close_fix")->X(), 1160);
    EXPECT_EQ(form->GetUI("img_bg_fix")->ScaleX(), 1);
}

// The list shows 4 of 10 rows of 100, so it scrolls by 600 at most. Row 5 scrolls it to 400 and
// rests at 500 - 400 + 7 = 107, in the second place. Row 8 would need 700, gets 600, and rests at
// 207.
TEST_F(FormsTest, AListsHighlightRestsInTheSecondRowButAtTheEndsAndGoesWithItsRow) {
    const auto highlight = MakeRef<UEImageBox>();
    highlight->setSize(100, 100);
    const auto list = MakeRef<UEScrollPan>();
    list->setSize(100, 400);
    list->SetBorderSize(0);
    list->Initialize(100, 100, 10, 1);
    list->SetEnableScrollV(true);
    AlertLayer()->AddChild(list);
    AlertLayer()->AddChild(highlight);
    for (const auto& [selected, y] : {std::pair{0, 7}, {5, 107}, {7, 107}, {8, 207}, {9, 307}}) {
        HighlightRow(*highlight, list, {3, 7}, 100, selected);
        RunSeconds(1.2f);
        EXPECT_NEAR(highlight->Y(), y, 3) << selected;
    }
    // Row 9 is still selected. At 550 it sticks out below the view, so the highlight follows it to
    // 900 - 550 + 7 = 357 but is transparent; at 600 the row fits and the highlight is back.
    for (const auto& [scrolledTo, y, alpha] : {std::tuple{550, 357, 0}, {600, 307, 1}}) {
        list->ShowTo({0, static_cast<float>(scrolledTo)}, false);
        RunFrames(1);
        EXPECT_NEAR(highlight->Y(), y, 3);
        EXPECT_EQ(highlight->Alpha(), alpha);
    }
    HideHighlight(*highlight);
    EXPECT_FALSE(highlight->Visible() || highlight->HasAction("ScaleAction"));
}

}  // namespace
}  // namespace tarvex::test
