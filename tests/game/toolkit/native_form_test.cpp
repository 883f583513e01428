/*
 * Runs native forms, sliding panels, adopted script windows, key handling and the small text
 * helpers through real frames, and checks what a player or handler would notice. Handlers leave
 * words in one string through Note, and a test reads and empties it with Notes, so a single
 * comparison proves which callbacks ran, how often and in what order. TestForm and TestPanel keep
 * their own record of how they ended, apart from that string. Anything timed needs RunSeconds or
 * RunFrames before its effect can be checked.
 */
#include "forms_fixture.h"
#include "game/data/items/item_data.h"
#include "game/data/login_scope.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/toolkit/forms/form.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/forms/form_panel.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/forms/resting_button.h"
#include "game/toolkit/toolkit_events.h"
#include "platform/engine/time.h"
#include "ui/render/stage/tarvex_ui_editor.h"

namespace tarvex::test {
namespace {

using namespace ui;
using data::GameDataManager;
using data::ItemData;
using engine::Key;

constexpr const char* kLayout = "/test.gui.xml";

// OnShow runs the base first and the hook after it, so what the hook subscribes is begun while the
// form is being shown. The endings gather in order: a page that is covered and later closed reads
// "covered closed ".
struct TestForm final : Form {
    explicit TestForm(unsigned style = kPopup) : Form(kLayout, style) {}

    void OnShow() override {
        Form::OnShow();
        if (onShow) onShow();
    }
    void OnCovered() override { endings += "covered "; }
    void OnClosed() override { endings += "closed "; }

    std::function<void()> onShow;
    std::string endings;
};

// The words are appended without a space, so comparing closings with "slid" also proves that the
// panel was told of its end just once.
struct TestPanel final : SlidingPanel {
    explicit TestPanel(std::optional<float> restX = 30) : SlidingPanel(kLayout, restX) {}

    void OnClosed(bool slid) override { closings += slid ? "slid" : "jumped"; }

    std::string closings;
};

class NativeForm : public FormsTest {
protected:
    NativeForm() {
        PutLayout({{"UELabel", "label"},
                   {"UEButton", "a"},
                   {"UEButton", "b"},
                   {"UEButton", "c"},
                   {"UEToggleButton", "tab0"},
                   {"UEToggleButton", "tab1"}});
    }

    // Tests that keep only the raw pointer, or drop the result, rely on the toolkit holding a
    // shown form.
    static Ref<TestForm> Shown(unsigned style = Form::kPopup) {
        const auto form = MakeRef<TestForm>(style);
        form->Show();
        return form;
    }

    // The returned handler only appends when it is called, so Note("x") alone records nothing and
    // Note("x")() records at once.
    std::function<void()> Note(const std::string& text) {
        return [this, text] { notes_ += text; };
    }
    /// Those since it was last asked.
    std::string Notes() { return std::exchange(notes_, {}); }

    // Has no end of its own: it notes a word at each step after the first wait, so a routine that
    // outlived its form would show up in the next Notes.
    Routine Counting() {
        for (;;) {
            co_await NextStep();
            notes_ += "routine";
        }
    }

private:
    std::string notes_;
};

TEST_F(NativeForm, HearsNoReplyPushOrTimerOnceClosedAndLeavesNothingBehind) {
    const std::function<void(TestForm&)> endings[] = {[](TestForm& form) { form.Close(); },
                                                      [](TestForm& form) { form.Dispose(); }};
    const auto items = GameDataManager::Instance().itemData = MakeRef<ItemData>();
    for (const auto& end : endings) {
        // Counted before the form is made, so that the same number at the end of the round proves
        // that no node of it is left.
        const int nodes = DisplayNode::GetDisplayNodeReferenceCount();
        const auto captured = MakeRef<int>();
        Multicast<int> push;
        auto form = Shown();
        // The form is captured as a raw pointer on purpose. A strong reference inside its own
        // handlers would keep it alive and the weak reference below could never run out.
        const auto touch = [this, captured, raw = form.get()] {
            raw->SetText("label", 1);
            Note("touched ")();
        };
        // The first callback hears the reply in any case, the second only while the form is open.
        // So reply(1) gives "1 touched " now, and reply(2) after the end gives just "2 ".
        std::function<void(int)> reply = form->OnReply([this](int gain) { Note(ToText(gain) + " ")(); }, touch);
        form->Follow(push, touch);
        form->Follow(&ItemData::itemChanged, touch);
        form->After(0.1f, touch);
        form->Every(0.1f, touch);
        form->Run(Counting());
        reply(1);
        push(1);
        // No frame has run since the subscriptions, so neither the timers nor the routine have
        // added anything yet.
        EXPECT_EQ(Notes(), "1 touched touched ");

        end(*form);
        const Weak<TestForm> weak = std::exchange(form, nullptr);
        // First while it may still be scaling out, then when it is gone.
        for (int round = 0; round < 2; ++round) {
            reply(2);
            push(2);
            items->itemChanged(nullptr);
            RunSeconds(kScaleSeconds);
            EXPECT_EQ(Notes(), "2 ");
        }
        // The reply may still hold a copy of touch, which would raise the count of captured
        // checked below.
        reply = {};
        VxUIFormManager::Instance().Dispose(false);  // It forgets a disposed form only when it next looks.
        EXPECT_FALSE(weak.Lock());
        // One reference is the local itself and the other is the copy inside touch. Each handler
        // kept anywhere would add one more.
        EXPECT_EQ(captured.use_count(), 2);
        // PlayerLoaded belongs in the sum because following a member of ItemData also means
        // listening for a new store. Counts can't be negative, so a sum of 0 means that all three
        // are empty.
        EXPECT_EQ(push.Count() + items->itemChanged.Count() + data::PlayerLoaded().Count(), 0);
        EXPECT_EQ(DisplayNode::GetDisplayNodeReferenceCount(), nodes);
    }
}

// The handler destroys the Multicast that is calling it and closes the form that subscribed it,
// then goes on using its captures. The call therefore has to keep the handler alive until it
// returns.
TEST_F(NativeForm, AHandlerMayEndTheFormAndTheEventThatCalledIt) {
    auto event = std::make_unique<Multicast<>>();
    TestForm* form = Shown().get();
    form->Follow(*event, [&] {
        event.reset();
        form->Close(false);
        Note(form->IsOpen() ? "open" : "closed")();
    });
    (*event)();
    EXPECT_EQ(Notes(), "closed");
}

TEST_F(NativeForm, FollowsTheNewStoreAfterAReconnection) {
    // A reference to the manager's own field, so the later assignment to items swaps the store
    // that the game uses, while old keeps the first one alive.
    Ref<ItemData>& items = GameDataManager::Instance().itemData;
    const auto old = items = MakeRef<ItemData>();
    const auto form = Shown();
    form->Watch(&ItemData::itemChanged, Note("refresh "));
    form->Follow(&ItemData::eventGotItem, [&](const auto&, int count) { Note(ToText(count))(); });
    items = MakeRef<ItemData>();
    // The new store must be in place before this is raised, since the form moves its subscriptions
    // at this signal. Watch runs its handler once when it is set up and once here, which makes two
    // refreshes; Follow runs nothing by itself.
    data::PlayerLoaded()();
    EXPECT_EQ(Notes(), "refresh refresh ");

    // Both stores raise the same events, but only the new one may be heard. A subscription left on
    // the old store would give "refresh 3refresh 3".
    for (const auto& store : {old, items}) {
        store->itemChanged(nullptr);
        store->eventGotItem(nullptr, 3);
    }
    EXPECT_EQ(Notes(), "refresh 3");
}

// What is subscribed inside OnShow ends when the page is covered and is made afresh when it shows
// again, whereas what is subscribed outside lasts until the page closes. Hence "open " alone while
// covered, and "open shown" afterwards: one of each, with the renewed one behind.
TEST_F(NativeForm, WhatOnShowBeginsRestsWhileThePageIsCovered) {
    Multicast<> event;
    const auto page = MakeRef<TestForm>(Form::kPage);
    page->onShow = [&] { page->Follow(event, Note("shown")); };
    page->Show();
    page->Follow(event, Note("open "));
    const auto cover = Shown(Form::kPage);
    event();
    EXPECT_EQ(Notes(), "open ");
    EXPECT_TRUE(page->IsOpen());
    cover->Close();
    event();
    EXPECT_EQ(Notes(), "open shown");
}

// Closing the upper page shows the lower one again, whose hook now throws. The exception must end
// up in the log instead of leaving Close, or the upper page would be stuck half closed.
TEST_F(NativeForm, APageThatFailsToShowAgainLetsTheOneAboveCloseAndIsToldOfItsOwnEnd) {
    const auto below = Shown(Form::kPage), above = Shown(Form::kPage);
    below->onShow = [] { throw Exception("no rows"); };
    above->Close();
    EXPECT_EQ(above->endings, "closed ");
    EXPECT_FALSE(above->IsOpen());
    EXPECT_TRUE(below->Visible());
    EXPECT_THAT(log.Errors(), testing::ElementsAre(testing::HasSubstr("no rows")));
    log.Clear();

    below->Close();
    EXPECT_EQ(below->endings, "covered closed ");
}

TEST_F(NativeForm, KnowsWhetherItIsCoveredOrClosed) {
    const auto page = Shown(Form::kPage);
    Shown(Form::kPage)->Close();
    EXPECT_EQ(page->endings, "covered ");
    page->Close();
    EXPECT_EQ(page->endings, "covered closed ");

    const auto under = Shown(Form::kPage), over = Shown(Form::kPage);
    // The lower page goes first while it is still covered. It reads "covered closed " and the
    // upper one only "closed ", for nothing ever covered that.
    under->Dispose();
    over->Dispose();
    EXPECT_EQ(under->endings + over->endings, "covered closed closed ");
}

// A scene is reported only when the outcome changes. Showing forms without a wish adds nothing,
// nor does closing them beneath the battle page. Disposing that page brings the drill ground back,
// and closing the last page with a wish gives None.
TEST_F(NativeForm, TheTopmostWishDecidesWhatLiesBehind) {
    std::vector<Backdrop::Scene> scenes;
    ToolkitEvents::Instance().SceneChosen.Add([&](Backdrop::Scene scene) { scenes.push_back(scene); });
    const auto ground = Shown(Form::kPage);
    ground->SetBackdrop({.scene = Backdrop::DrillGround, .blurred = false});
    const auto indifferent = Shown(Form::kPage), popup = Shown();
    const auto battle = Shown(Form::kPage);
    battle->SetBackdrop({.scene = Backdrop::Battle, .blurred = false});
    indifferent->Close();
    popup->Close();
    battle->Dispose();
    ground->Close();
    EXPECT_THAT(scenes,
                testing::ElementsAre(Backdrop::DrillGround, Backdrop::Battle, Backdrop::DrillGround, Backdrop::None));
}

TEST_F(NativeForm, ScriptsWindowsGetTheKeysAlsoIfTheyComeUpLater) {
    StartLua();
    const auto form = Shown();
    // A double tap asks the server twice.
    for (const char* name : {"first ", "second "}) {
        // The Lua global outlives each call, so the two taps put two separate tables into windows.
        // Neither has uiOpen yet, so neither counts as open when it is adopted.
        form->Adopt(Lua(R"(windows = windows or {}
                           windows[#windows + 1] = {OnKeyUp = function(self) self.uiOpen = false end}
                           return windows[#windows])"),
                    Note(name));
    }
    RunSeconds(0.1f);
    EXPECT_EQ(Notes(), "first second ") << "They may never come up";
    Lua("for _, window in ipairs(windows) do window.uiOpen = true end");
    RunSeconds(0.1f);
    // Each pass checks what the key before it closed. Nothing has closed at first, the first
    // Escape closes the second window, the next one the first window, and the third finds no open
    // child and closes the form itself.
    for (const char* closed : {"", "second ", "first "}) {
        EXPECT_EQ(Notes(), closed);
        EXPECT_TRUE(form->IsOpen());
        form->OnKeyUp(Key::Escape);
    }
    EXPECT_FALSE(form->IsOpen());
}

TEST_F(NativeForm, TheNewestOpenChildGetsTheKeys) {
    StartLua();
    const auto form = Shown();
    const auto native = Shown();
    form->Adopt(native, Note("native "));
    form->Adopt(Lua("window = {uiOpen = true, OnKeyUp = function(self, key) self.key = key end} return window"),
                Note("script "));
    // A script may return nothing. Adopting nil must neither fail nor stand in the way of the
    // older children when a key comes.
    form->Adopt(Lua("return nil"));
    form->OnKeyUp(Key::Escape);
    EXPECT_EQ(Lua("return window.key").ToString(), "27");

    Lua("window.uiOpen = false");
    // The script closes its window by merely changing a field, which nobody is told of, so time
    // has to pass before the form notices and runs the callback.
    RunSeconds(0.1f);
    EXPECT_EQ(Notes(), "script ");
    form->OnKeyUp(Key::Escape);
    EXPECT_EQ(Notes(), "native ");
    EXPECT_FALSE(native->uiOpen);
    EXPECT_TRUE(form->uiOpen);

    const Value scriptForm = Lua(R"(
        local form = VxUIFormBase()
        form:LoadFromFile("/test.gui.xml", true)
        form:Show()
        return form)");
    const ChildWindow child = form->Adopt(scriptForm);
    EXPECT_TRUE(form->HasOpenChild());
    child.Close();
    form->OnKeyUp(Key::Escape);
    EXPECT_FALSE(form->IsOpen());
}

// The closing order is not the showing order. The global question was shown first but closes
// first, as SendToGlobal is asked before SendToForms, and the page shown last closes only after
// both popups. The loop stops when neither takes the key, which leaves the bottom page open.
TEST_F(NativeForm, TheBackKeyClosesTheWindowsFromTheTopDownToTheScreensPage) {
    const auto page = Shown(Form::kPage);
    const std::pair<const char*, unsigned> windows[] = {{"question ", Form::kAlert | Form::kGlobal},
                                                        {"popup ", Form::kPopup},
                                                        {"newer popup ", Form::kPopup},
                                                        {"page ", Form::kPage}};
    for (const auto& [name, style] : windows)
        Shown(style)->eventClose.Add([note = Note(name)](const auto&) { note(); });
    const auto touched = Shown();
    touched->Close();
    while (KeyWindows::SendToGlobal(Key::Escape) || KeyWindows::SendToForms(Key::Escape)) {
    }
    EXPECT_EQ(Notes(), "question newer popup popup page ");
    EXPECT_TRUE(page->IsOpen());

    const auto covered = Shown(Form::kPage);
    const auto script = MakeRef<VxUIFormBase>();
    script->LoadFromFile(kLayout, false);
    script->Show();
    EXPECT_FALSE(KeyWindows::SendToForms(Key::Escape)) << "a script registers its page itself";
    EXPECT_TRUE(covered->IsOpen());
}

TEST_F(NativeForm, TheFocusPassesOverHiddenControlsAndPressesNoGreyOne) {
    const auto form = Shown();
    for (const char* name : {"a", "b", "c"}) form->OnTap(name, Note(name));
    TabBar tabs;
    tabs.Bind(*form, {"tab0", "tab1"}, [&](int index) { Note(ToText(index))(); });
    // The row and the column meet in c, so Down leads to tab1 only from there. In the first run
    // Left and Down find no neighbour of a, Space presses a, Right and Space press b, and Left
    // returns to a.
    form->Focus().Row({"a", "b", "c"}).Column({"c", "tab1"}).MoveTo("a");
    const auto press = [&](std::initializer_list<Key> keys) {
        for (const Key key : keys) form->OnKeyUp(key);
        return Notes();
    };
    EXPECT_EQ(press({Key::Left, Key::Down, Key::Space, Key::Right, Key::Space, Key::Left}), "ab");
    form->SetShown("b", false);
    form->SetUsable("a", false);
    // The focus still rests on a, which is now grey, so the first Space does nothing. Right passes
    // over the hidden b to c, and the second Space presses that.
    EXPECT_EQ(press({Key::Space, Key::Right, Key::Space}), "c");
    EXPECT_TRUE(form->Get<UETextButton>("c")->isFocus());
    EXPECT_FALSE(form->Get<UETextButton>("a")->isFocus());

    // The second Space on the tab already chosen reports nothing. Stepping wraps at both ends:
    // from 1 forward to 0, back to 1, and forward to 0 again.
    EXPECT_EQ(press({Key::Down, Key::Space, Key::Space}), "1");
    for (const int by : {1, -1, 1}) tabs.Step(by);
    EXPECT_EQ(Notes(), "010");
    EXPECT_FALSE(form->Get<UIToggleButton>("tab1")->IsSelect());
}

TEST_F(NativeForm, APanelStopsListeningAsItBeginsToSlideAway) {
    const auto form = Shown();
    const auto panel = MakeRef<TestPanel>();
    form->AddChild(panel);
    form->Adopt(panel);
    panel->Show(true);
    EXPECT_EQ(panel->root->X(), -1280);
    RunSeconds(2 * kPanelSlideSeconds);
    EXPECT_EQ(panel->root->X(), 30);

    // The wrapper goes silent as soon as the closing begins, not when the node is disposed. That
    // is why it is called between the Escape and the end of the slide, while the panel still
    // exists.
    const auto reply = panel->WhileOpen(Note("late"));
    form->OnKeyUp(Key::Escape);
    reply();
    EXPECT_FALSE(panel->IsDispose());
    RunSeconds(2 * kPanelSlideSeconds);
    EXPECT_TRUE(panel->IsDispose());
    EXPECT_EQ(panel->closings + Notes(), "slid");
    EXPECT_TRUE(form->IsOpen());
}

TEST_F(NativeForm, AButtonRestsForAllQuickTapsHoweverSlowTheFramesAre) {
    PutLayout({{"UEButton", "a"}});
    const auto form = Shown();
    RunSeconds(kScaleSeconds);
    form->OnTap("a", [&] {
        Note("done ")();
        LetRest(form->Get("a"));
    });
    // At 5 frames a second the 7 frames below last 1.4 seconds, so the queued taps are handled
    // much later than they were made, and still only the first may count.
    engine::Time::SetFrameRate(5);
    for (int i = 0; i < 3; ++i) engine::Input::PostTap({50, 700});
    RunFrames(7);
    EXPECT_EQ(Notes(), "done ");
    RunSeconds(1);
    form->Press("a");
    EXPECT_EQ(Notes(), "done ") << "for a key, with no touch since then";
}

TEST_F(NativeForm, ADoubleTapOpensAPanelOrClosesIt) {
    PutLayout({{"UEButton", "a"}});
    TarvexUIEditor::Instance().CleanXMLCache();
    const auto form = Shown();
    const auto openSliding = [&]() -> Ref<DisplayNode> {
        const auto panel = MakeRef<TestPanel>();
        panel->root->SetEnable(false);
        // A Ref captured here would make the panel own a handler that owns the panel, and it would
        // never be freed.
        panel->OnTouchClick.Add([panel = panel.get()](const auto&) { panel->Close(); });
        form->AddChild(panel);
        panel->Show(true);
        return panel;
    };
    // As a script's, of which nothing is known but whether it is open.
    const auto openPlain = [&]() -> Ref<DisplayNode> {
        const auto panel = MakeRef<DisplayNode>();
        panel->uiOpen = true;
        panel->OnTouchClick.Add([panel = panel.get()](const auto&) { panel->RemoveFromParent(true); });
        form->AddChild(panel);
        form->Adopt(panel);
        return panel;
    };
    for (const std::function<Ref<DisplayNode>()>& open : {std::function(openSliding), std::function(openPlain)}) {
        Ref<DisplayNode> panel;
        // Set replaces the handler of the previous kind of panel. With Add, the second kind's taps
        // would open one of each.
        form->Get("a")->OnTouchClick.Set([&](const auto&) {
            Note("opened ")();
            panel = open();
            panel->SetTouchStopHere(true);
        });
        // In the first round the double tap opens the panel, and its second tap may neither close
        // it nor open another. In the second round it closes the panel, and its second tap may not
        // reach the button beneath. So "opened " is noted once for both rounds.
        for (const bool isOpen : {true, false}) {
            RunSeconds(2 * kPanelSlideSeconds);
            for (int tap = 0; tap < 2; ++tap) Tap(form->Get("a"));
            EXPECT_EQ(ChildWindow(panel).IsOpen(), isOpen);
            EXPECT_EQ(ChildWindow(panel).HasClosed(), !isOpen);
        }
        EXPECT_EQ(Notes(), "opened ");
    }
}

TEST_F(NativeForm, APanelWithoutAPlaceOfItsOwnRestsWhereItsLayoutHasIt) {
    PutLayout({}, kLayout, 70);
    TarvexUIEditor::Instance().CleanXMLCache();
    const auto panel = MakeRef<TestPanel>(std::nullopt);
    Shown()->AddChild(panel);
    panel->Show(true);
    RunSeconds(2 * kPanelSlideSeconds);
    EXPECT_EQ(panel->root->X(), 70);
}

TEST_F(NativeForm, ARichTextBoxShowsAPlainTextAsItIs) {
    const Controls layout = Controls::Load(PutLayout({{"UETextBoxHtml", "box"}}));
    // A rich text box reads markup, in which < and & have a meaning, so SetText has to escape them
    // for the text to come out unchanged.
    layout.SetText("box", "3 < 4 & 5");
    EXPECT_EQ(layout.Get<UETextBoxHtml>("box")->RichTextLayer()->GetText()->ToString(), "3 < 4 & 5");
}

TEST_F(NativeForm, APriceIsRedWhileThePlayerHasLess) {
    data::RoleData& role = *(GameDataManager::Instance().roleData = MakeRef<data::RoleData>());
    role.roleView = MakeRef<protocol::RoleView>();
    const auto form = Shown(Form::kPage);
    // Reads one line of 100 pixels across the label, so a change of colour shows as a different
    // row while the text stays the same.
    const auto look = [&] {
        const engine::Picture screen = Frame();
        std::vector<uint32_t> row;
        for (float x = 0; x < 100; ++x) row.push_back(ColorAt(screen, {x, 25}));
        return row;
    };
    form->SetText("label", 50);
    const auto plain = look();
    // The second price must replace the first along with its listening. If 900 were still watched,
    // holding 50 would turn the label red, though 50 is enough for the price now shown.
    form->SetPrice("label", 900, Currency::Ingots);
    form->SetPrice("label", 50, Currency::Ingots);
    for (const int held : {49, 50, 0}) {
        role.roleView->yuanbao = held;
        role.OnRmbyChange();
        EXPECT_EQ(look() == plain, held == 50) << held;
    }
}

TEST_F(NativeForm, ScriptsGetTheFormAndPlainValuesAsArguments) {
    StartLua();
    // The object made by new has only kind and Own, while Show and ShowAll stand in the module.
    // CallOnNew must find them there yet pass the new object as self, or kind would be nil. The
    // form's layer 1, "x" and 7 then give "new1x7".
    Lua(R"(package.loaded.pills = {
        new = function() return {kind = 'new', Own = function(self) return self.kind end} end,
        Show = function(self, form, text, count) return self.kind .. form.layer .. text .. count end,
        ShowAll = function(self, list) return self.kind .. list[1] end})");
    const auto form = Shown();
    const Script pills = Script::Module("pills");
    EXPECT_EQ(pills.CallOnNew("Show", form.get(), "x", int16_t{7}).ToString(), "new1x7");
    EXPECT_EQ(pills.CallOnNewWithList("ShowAll", form, std::string("y")).ToString(), "newy");
    EXPECT_EQ(pills.CallOnNew("Own").ToString(), "new");
    // A function missing from a module is passed over with a null result, whereas a missing global
    // throws.
    EXPECT_TRUE(pills.Notify("Missing").IsNull());
    EXPECT_THROW(Script::Global("Missing"), lua::LuaException);
}

}  // namespace
}  // namespace tarvex::test
