/*
 * Puts the stack of screens through pushes, replacements, pops and jumps, and compares what the
 * screens heard with an exact list in order. Probe stands for every C++ screen here: it notes its
 * calls in the one shared Script, and can be given an action to run as it is entered. The fixture
 * registers the screens by name, and Calls() runs a few frames before it takes the notes. Frames
 * run only when a test asks for them, so requests made between two such calls fall into the same
 * frame. The last test registers screens from Lua instead.
 */
#include <gmock/gmock.h>

#include "app/lua/tarvex_lua_engine.h"
#include "core/util/singleton.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/navigation/screen_view_proxy.h"
#include "game/shell/register.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/key_windows.h"
#include "platform/lua/lua_state.h"
#include "support/screen/screen_test.h"
#include "ui/render/stage/loading.h"

namespace tarvex::game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

/// What the screens were told, and what they are to do.
struct Script {
    // Each entry is the screen's name and what it heard, such as "B exit", in the order of the
    // calls.
    std::vector<std::string> calls;
    // Runs within the next OnEnter of whichever Probe comes first, and only once.
    std::function<void()> onEnter;
    // Kept from doLoading, so that a test decides when the slow screen gets on. It stays after the
    // screen has loaded, which lets tests report once too often.
    ScreenView::DelegateLoadProgress reportProgress;
};

Script& TheScript() {
    return Singleton<Script>::Get();
}

/// The one named "Slow" has to load.
class Probe final : public ScreenView {
public:
    bool needLoad() override { return name() == "Slow"; }
    void doLoading(DelegateLoadProgress callback) override { TheScript().reportProgress = std::move(callback); }
    void OnEnter() override {
        Note("enter");
        // The action is taken out before it runs. One that throws or opens another Probe is
        // therefore not run a second time when the next screen is entered.
        if (const auto action = std::exchange(TheScript().onEnter, nullptr)) action();
    }
    void OnExit() override { Note("exit"); }
    void OnDispose() override { Note("dispose"); }
    void OnKeyUp(engine::Key key) override { Note(fmt::format("key {}", static_cast<int>(key))); }

private:
    void Note(const std::string& call) { TheScript().calls.push_back(name() + " " + call); }
};

class ScreenStack : public test::ScreenTest {
protected:
    ScreenStack() {
        RegisterShellTypes();
        for (const char* name : {"A", "B", "C", "Slow"}) ScreenViewMgr::RegViews(MakeRef<ScreenViewProxy<Probe>>(name));
    }

    /// Those since it was last asked, after some frames.
    std::vector<std::string> Calls() {
        RunFrames(3);
        return std::exchange(TheScript().calls, {});
    }

    // Gives each screen its own frames, so that it is entered before the next one covers it, and
    // drops the notes so that the test starts with none.
    void Open(std::initializer_list<const char*> names) {
        for (const char* name : names) {
            stack.Push(name);
            Calls();
        }
    }

    void StartLoadingSlow() {
        stack.Push("Slow");
        // Progress can be reported only after the stack has called doLoading, some frames after
        // the push. The limit ends the wait if that never happens.
        for (int frame = 0; frame < 200 && !TheScript().reportProgress; ++frame) RunFrames();
        Calls();
    }

    ScreenViewMgr& stack = ScreenViewMgr::Instance();
};

// B was exited when C covered it, so now it is only disposed, while C, on top, is exited first. A
// was never disposed and is entered again with the new arguments.
TEST_F(ScreenStack, GoesBackToAScreenThatIsInTheStack) {
    Open({"A", "B", "C"});
    stack.NavToWithArgs("A", {7});
    EXPECT_THAT(Calls(), ElementsAre("B dispose", "C exit", "C dispose", "A enter"));
    EXPECT_THAT(stack.currentView()->args, ElementsAre(Value(7)));

    // A is the only screen now. Popping it and going to where one already is must both do nothing.
    stack.Pop();
    stack.NavTo("A");
    EXPECT_THAT(Calls(), IsEmpty());
    stack.Push("Unknown");
    EXPECT_THAT(Calls(), IsEmpty());
    EXPECT_THAT(log.Errors(), ElementsAre("There is no screen Unknown"));
    log.Clear();
}

TEST_F(ScreenStack, ReplacesEveryScreen) {
    Open({"A", "B"});
    stack.Replace("C");
    EXPECT_THAT(Calls(), ElementsAre("A dispose", "B exit", "B dispose", "C enter"));
    EXPECT_EQ(stack.GetEntity().ChildCount(), 1);
}

TEST_F(ScreenStack, KeepsANavigationMadeAsALoadedScreenIsEntered) {
    StartLoadingSlow();
    TheScript().reportProgress(0.5f);
    EXPECT_THAT(Calls(), IsEmpty());

    // The push comes from inside Slow's own OnEnter, while the stack is still finishing the load.
    // B must not get lost, and the second report of 1 must not enter Slow again.
    TheScript().onEnter = [&] { stack.Push("B"); };
    TheScript().reportProgress(1);
    TheScript().reportProgress(1);
    EXPECT_THAT(Calls(), ElementsAre("Slow enter", "Slow exit", "B enter"));
}

TEST_F(ScreenStack, EndsAScreenOnceThatIsReplacedWhileItLoads) {
    StartLoadingSlow();
    // Slow is exited and disposed although it was never entered. Its callback outlives it, so
    // reports that come afterwards must change nothing.
    stack.Replace("A");
    TheScript().reportProgress(1);
    EXPECT_THAT(Calls(), ElementsAre("Slow exit", "Slow dispose", "A enter"));
    TheScript().reportProgress(1);
    EXPECT_THAT(Calls(), IsEmpty());
}

TEST_F(ScreenStack, GivesTheRunningScreenOnlyEscape) {
    Open({"A", "B"});
    // B, on top, hears 27 but not 32, while A beneath it hears both.
    stack.GetEntity().Broadcast("onKeyUpDeal", 32);
    stack.GetEntity().Broadcast("onKeyUpDeal", 27);
    EXPECT_THAT(Calls(), ElementsAre("A key 32", "A key 27", "B key 27"));
    stack.GetEntity().Broadcast("onKeyUpDeal", 278);
    EXPECT_TRUE(loop.WantsToQuit());
}

TEST_F(ScreenStack, HearsNoEscapeBehindTheWaitIndicatorButADialogAboveItDoes) {
    Open({"A"});
    const auto pressEscape = [&] {
        for (const char* message : {"onKeyDownDeal", "onKeyUpDeal"}) stack.GetEntity().Broadcast(message, 27);
        return Calls();
    };
    // Both dialogs set this one flag, so it has to be reset before it can tell whether the lower
    // one was answered too.
    bool isAnswered = false;
    const auto ask = [&] { ui::ComfirmPop::Popup("Quit?", [&](bool) { isAnswered = true; }); };
    ask();
    const auto wait = ui::Loading::StartLoading();
    EXPECT_THAT(pressEscape(), IsEmpty());
    EXPECT_FALSE(isAnswered);
    ask();
    EXPECT_THAT(pressEscape(), IsEmpty());
    EXPECT_TRUE(std::exchange(isAnswered, false));
    // The upper dialog has had its answer, yet the lower one still hears nothing, since the wait
    // indicator is above it until Stop().
    RunSeconds(1);
    EXPECT_THAT(pressEscape(), IsEmpty());
    EXPECT_FALSE(isAnswered);
    wait->Stop();
    pressEscape();
    EXPECT_TRUE(isAnswered);
    EXPECT_THAT(pressEscape(), ElementsAre("A key 27"));
}

TEST_F(ScreenStack, LeadsBackFromAScreenThatFailsToBeEntered) {
    // The exception ends up in the log and in a dialog instead of leaving Push or the frame. The
    // stack leads back once that dialog is confirmed.
    const auto failToOpen = [&](const char* name) {
        TheScript().onEnter = [] { throw Exception("Its script has a mistake"); };
        stack.Push(name);
        Calls();
        EXPECT_THAT(log.Errors(), ElementsAre(testing::HasSubstr("Its script has a mistake")));
        log.Clear();
        RunSeconds(1);
        Tap(Require(ui::KeyWindows::Newest<ui::ComfirmPop>().get()).GetUI("btn_queding"));
    };
    // With no screen below the failed one, the stack goes to StateLogin. After that StateLogin is
    // itself the screen below B.
    ScreenViewMgr::RegViews(MakeRef<ScreenViewProxy<Probe>>("StateLogin"));
    failToOpen("A");
    EXPECT_THAT(Calls(), ElementsAre("A exit", "A dispose", "StateLogin enter")) << "there is none below";
    failToOpen("B");
    EXPECT_THAT(Calls(), ElementsAre("B exit", "B dispose", "StateLogin enter"));
}

TEST_F(ScreenStack, LeadsToTheLoginWhateverElseOpensInThatFrame) {
    ScreenViewMgr::RegViews(MakeRef<ScreenViewProxy<Probe>>("StateLogin"));
    Open({"A"});
    // Once the login is asked for, the two requests after it in the same frame are dropped. In a
    // later frame NavTo works again.
    stack.Replace("StateLogin");
    stack.NavTo("B");
    stack.Replace("C");
    EXPECT_THAT(Calls(), ElementsAre("A exit", "A dispose", "StateLogin enter"));
    stack.NavTo("B");
    EXPECT_THAT(Calls(), ElementsAre("StateLogin exit", "B enter"));
}

TEST_F(ScreenStack, LetsANewLuaStateRegisterItsScreensAgain) {
    constexpr const char* kScreen = R"(
        function Shutdown() end
        local class = {new = function() return {OnInit = function(self) entered = self.base.name end} end}
        local isNew = ScreenViewLayer.RegViews(ScreenViewLuaProxy("Scripted", class))
        return isNew)";
    app::TarvexLuaEngine& scripts = app::TarvexLuaEngine::Instance();
    for (int state = 0; state < 2; ++state) {
        scripts.Init();
        EXPECT_TRUE(scripts.Lua()->DoString(kScreen).Boolean());
        EXPECT_FALSE(scripts.Lua()->DoString(kScreen, "screens").Boolean());
    }
    // The second time soon after the first is only counted.
    EXPECT_THAT(log.Errors(), ElementsAre("screens:4: RegViews: there is a screen Scripted already, which stays"));
    log.Clear();
    Open({"Scripted"});
    EXPECT_EQ(scripts.Lua()->Get("entered"), Value("Scripted"));
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
    scripts.Lua()->DoString(R"(ScreenViewLayer.RegViews(ScreenViewLuaProxy("Typo", {new = function()
        return {OnEntr = function() end}
    end})))");
    Open({"Typo"});
    EXPECT_THAT(log.Errors(), ElementsAre("The screen Typo shows nothing, since its class has no OnEnter"));
    log.Clear();
    stack.NavBack();

    // Here new returns nothing, so Replace fails while the script is running. The error reaches
    // the caller, and Scripted has to remain the current and only screen.
    EXPECT_ANY_THROW(scripts.Lua()->DoString(R"(
        ScreenViewLayer.RegViews(ScreenViewLuaProxy("Broken", {new = function() end}))
        ScreenViewMgr.Instance:Replace("Broken"))"));
    Calls();
    EXPECT_EQ(stack.currentState(), "Scripted");
    EXPECT_EQ(stack.GetEntity().ChildCount(), 1);
}

}  // namespace
}  // namespace tarvex::game
