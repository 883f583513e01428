/*
 * Types into the developer consoles, logs to them and checks what they show, then reads named
 * values from the command line. Most input goes the way a user's would, through taps and keys, and
 * needs a few frames before its effect can be seen. Where a test has to choose the stack trace or
 * the exact number of lines, it calls the console's log handler directly. The device's arguments
 * are global, so the command line test sets them anew before each reading.
 */
#include <thread>

#include "core/util/numbers.h"
#include "game/devtools/consoles/command_line.h"
#include "game/devtools/consoles/console.h"
#include "game/devtools/consoles/debug_console.h"
#include "game/devtools/consoles/debug_panel.h"
#include "platform/device/device.h"
#include "platform/engine/input/input_focus.h"
#include "platform/widgets/text_controls.h"
#include "tools_fixture.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::test {
namespace {

using engine::Entity;
using engine::Input;
using engine::InputFocus;
using engine::Key;
using game::DebugConsole;
using game::DebugPanel;
using game::LogCell;
using game::LogType;
using game::CmdEditor::CommandLineReader;
using game::CmdEditor::Console;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class Consoles : public ToolsTest {
protected:
    // The cells come in the order of their lines, the oldest first. The default search includes
    // cells that are switched off for being out of view.
    static std::vector<LogCell*> Lines(engine::Search search = engine::Search::All) {
        return Widget("Content").GetAllInTree<LogCell>(search);
    }
};

TEST_F(Consoles, OneRunsLuaAndShowsWhatIsLogged) {
    Widget("DevTools").FindChild("DebugConsole")->SetActive(true);
    RunFrames();
    TapWidget("Chunk");
    EXPECT_TRUE(InputFocus::IsTyping());
    Type("=1+2\n");
    RunFrames(2);
    EXPECT_EQ(Lines().back()->message, "3");

    // The text stays in the field after it has run, so four backspaces remove the four characters
    // of \"=1+2\".
    for (int i = 0; i < 4; ++i) Type("\b");
    // The square brackets must come through as text and not be taken for markup.
    Type("error('no [army]')\n");
    RunFrames(2);
    EXPECT_THAT(Lines().back()->message, HasSubstr("no [army]"));
    EXPECT_EQ(Lines().back()->text->Tint, engine::Color(1, 0, 0));
    EXPECT_TRUE(InputFocus::IsTyping());
    log.Clear();

    EngineLog::Warning("The gate is open\nstack traceback:\n\t[string \"script/city\"]:12: in main");
    RunFrames(2);
    TapWidget(Lines().back()->GetEntity());
    // The detail view puts a ruled line where the message had its \"stack traceback:\" line.
    EXPECT_EQ(TextOf("DetailText"),
              "The gate is open\n------------------------\n\t[string \"script/city\"]:12: in main");
    TapWidget("CloseDetail");
    EXPECT_FALSE(Entity::Find("Detail"));

    TapWidget("Clear");
    EXPECT_THAT(Lines(), IsEmpty());
    TapWidget("CloseConsole");
    // Logged while the console is closed. The list was cleared before, so a line found after
    // opening could only be this one.
    EngineLog::Info("unseen");
    Widget("DevTools").FindChild("DebugConsole")->SetActive(true);
    RunFrames(2);
    EXPECT_THAT(Lines(), IsEmpty());
}

TEST_F(Consoles, HoldTheNewestLinesOfAFlood) {
    MakeWidgetRoot();
    Widget("DevTools").FindChild("DebugConsole")->SetActive(true);
    auto& console = Require(Widget("DebugConsole").Get<DebugConsole>());
    // Calls the handler directly, so the count is exact and no other log line gets in between.
    for (int i = 1; i <= 201; ++i) console.OnHandleLog(std::to_string(i), "", LogType::Log);
    RunFrames();
    EXPECT_EQ(Count(Lines()), 201);
    console.OnHandleLog("202", "", LogType::Log);
    RunFrames();
    EXPECT_EQ(Count(Lines()), 102);
    EXPECT_EQ(Lines().front()->message, "101");
    EXPECT_TRUE(Lines().back()->GetEntity().IsActive()) << "the end stays in view";
    EXPECT_FALSE(Lines().front()->GetEntity().IsActive());

    // The panel and the window join in, so three consoles take 100,000 lines from four threads
    // while this thread runs frames.
    DebugPanel::Show();
    auto& window = Entity::Create("Window").Add<Console>();
    std::vector<std::thread> writers;
    for (int writer = 0; writer < 4; ++writer) {
        writers.emplace_back([&window] {
            for (int i = 0; i < 25'000; ++i) EngineLog::Info("line " + std::to_string(i));
            window.Log("done");
        });
    }
    for (int frame = 0; frame < 20; ++frame) RunFrames();
    // All writers must be done before the last two frames, or lines could still arrive after the
    // check. A thread must also be joined before it is destroyed.
    for (std::thread& writer : writers) writer.join();
    RunFrames(2);
    EXPECT_LE(Count(Lines()), 201);
    // The last line logged is the final one of some writer, whichever was slowest, so its number
    // is certain although the order of the threads is not. \"done\" goes to the window alone.
    EXPECT_EQ(Lines().back()->message, "line 24999");
    log.Clear();
}

TEST_F(Consoles, ThePanelNumbersItsLinesAndRemembersWhatWasTyped) {
    MakeWidgetRoot();
    DebugPanel& panel = Require(DebugPanel::Show());
    // Showing the panel again gives the one that is open and does not make a second.
    EXPECT_EQ(DebugPanel::Show(), &panel);
    Input::PostKeyStroke(Key::BackQuote);
    // The sheet slides, so it is given half a second to arrive before anything on it is tapped.
    RunSeconds(0.5f);

    TapWidget("Command");
    for (const char* command : {"march\n", "halt\n", "halt\n"}) {
        Type(command);
        TapWidget("Command");
    }
    EXPECT_EQ(TextOf("Log"),
              "[00ff00]1 - [-][ffffff]march[-]\n[00ff00]2 - [-][ffffff]halt[-]\n[00ff00]3 - [-][ffffff]halt[-]");
    std::string shown;
    // The second halt is not remembered twice. Down finds nothing newer and leaves the field
    // empty, Up gives halt, then march, then march again as the oldest, and Down returns to halt.
    for (const Key key : {Key::Down, Key::Up, Key::Up, Key::Up, Key::Down}) {
        Input::PostKeyStroke(key);
        RunFrames(3);
        shown += panel.inputCmd->Text() + " ";
    }
    EXPECT_EQ(shown, " halt march march halt ");
    for (int i = 0; i < 50; ++i) {
        panel.inputCmd->SetText(std::to_string(i));
        panel.OnSubmit();
    }
    TapWidget("Command");
    // Sixty steps back are more than the fifty commands held. Had march and halt not been pushed
    // out, the walk would end at march and not at 0.
    for (int i = 0; i < 60; ++i) {
        Input::PostKeyStroke(Key::Up);
        RunFrames(2);
    }
    EXPECT_EQ(panel.inputCmd->Text(), "0") << "the oldest of fifty";

    // While a command is typed the key is a character like any other.
    const Entity& sheet = Widget("Sheet");
    const float height = sheet.LocalPosition().y;
    Input::PostKeyStroke(Key::BackQuote);
    RunSeconds(0.5f);
    EXPECT_EQ(sheet.LocalPosition().y, height);
    // Takes the focus from the field, so the same key moves the sheet again.
    widgets::WidgetCamera::Select(nullptr);
    Input::PostKeyStroke(Key::BackQuote);
    RunSeconds(0.5f);
    EXPECT_GT(sheet.LocalPosition().y, height);
}

TEST_F(Consoles, ThePanelShortensStackTraces) {
    MakeWidgetRoot();
    DebugPanel& panel = Require(DebugPanel::Show());
    panel.ToggleConsole();
    RunSeconds(0.5f);
    // Of each place the file name and line are kept and the folders cut. The empty line and \"in
    // C\" name no place and are left out.
    const std::string stack = "in main (at script/city/gate.lua:12)\n\nin C\nin open (at script/door.lua:3)\n";
    panel.logCB("jammed", stack, LogType::Exception);
    panel.logCB("creaks", "", LogType::Warning);
    RunFrames();
    EXPECT_EQ(TextOf("Log"),
              "[00ff00]1 - [-][ff0000]jammed\n => gate.lua:12 <- door.lua:3 <- [-]\n"
              "[00ff00]2 - [-][ffff00]creaks\n[666666] => [-][-]");
}

TEST_F(Consoles, TheWindowShieldsTheGameWhileItIsOpen) {
    auto& console = Entity::Create("Window").Add<Console>();
    const auto isShielded = [] { return !ui::VxUISystem::CanTouchPass(); };
    // Takes y from the top, as the window lays itself out, while input counts from the bottom of a
    // screen 720 high: (25, 15) is posted as (25, 705).
    const auto tapAt = [this](float x, float y) {
        Input::PostTap({x, 720 - y});
        RunFrames(3);
    };
    RunFrames();
    tapAt(25, 15);
    EXPECT_TRUE(console.IsShown() && isShielded());
    for (const char* message : {"a", "a", "b", "a"}) console.Log(message);
    // The input field, and the button to its right.
    tapAt(600, 675);
    // There is no line break at the end, so the script runs by the button and not by the key.
    Type("print('from the script') local function f() error('deep') end f()");
    EXPECT_TRUE(InputFocus::IsTyping());
    tapAt(1220, 675);
    EXPECT_TRUE(log.Contains("from the script"));
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("deep")));
    log.Clear();

    Input::PostKeyStroke(Key::BackQuote);
    RunFrames(2);
    EXPECT_FALSE(console.IsShown() || isShielded());
    tapAt(25, 15);
    // Disabling an open window must also lift the shield, or the game would stay untouchable with
    // no window to close.
    console.SetEnabled(false);
    EXPECT_FALSE(console.IsShown() || isShielded());
    console.SetEnabled(true);
    tapAt(25, 15);
    SaveScreenIfAsked();
    // 3725.9 seconds are 3600 + 2 * 60 + 5.9. The fraction is cut, so 5 is shown and not 6.
    EXPECT_EQ(Console::FormatTime(3725.9f), "[ 01 : 02 : 05 ] \t");
}

TEST_F(Consoles, TheCommandLineHandsOverNamedValues) {
    // A pair with two equals signs and the empty piece behind a last semicolon are each reported
    // and skipped, and Language is still found. The complaints are compared as a complete list, so
    // nothing else may be logged.
    const struct {
        std::vector<std::string> arguments;
        std::string language;
        std::vector<std::string> complaints;
    } cases[] = {
        {{"tarvex", "-CustomArgs:Language=zh;Version=1.2"}, "zh", {}},
        {{"tarvex", "-CustomArgs:a=b=c;Language=zh;"},
         "zh",
         {"CommandLineReader - GetCustomArguments() - The custom argument [a=b=c] seem to be malformed.",
          "CommandLineReader - GetCustomArguments() - The custom argument [] seem to be malformed."}},
        {{"tarvex", "-CustomArgs:Version=1"},
         "",
         {"CommandLineReader - GetCustomArgument() - Can't retrieve any custom argument named [Language] in the "
          "command "
          "line [tarvex -CustomArgs:Version=1]."}},
    };
    for (const auto& each : cases) {
        device::Device::Configure({.arguments = each.arguments});
        log.Clear();
        EXPECT_EQ(CommandLineReader::GetCustomArgument("Language"), each.language);
        EXPECT_EQ(log.Lines(), each.complaints);
    }
    // No arguments, the program's name alone, and the option given twice: each gives an empty set
    // and the same complaint.
    for (const std::vector<std::string>& arguments :
         {std::vector<std::string>{}, {"tarvex"}, {"tarvex", "-CustomArgs:a=1", "-CustomArgs:b=2"}}) {
        device::Device::Configure({.arguments = arguments});
        EXPECT_EQ(CommandLineReader::GetCustomArguments().Count(), 0);
        EXPECT_TRUE(log.Contains("Can't retrieve any custom arguments in the command line"));
        log.Clear();
    }
    device::Device::Configure({.arguments = {"tarvex", "-CustomArgs:a=1;a=2"}});
    // A name given twice throws, unlike a malformed pair, which is just reported.
    EXPECT_THROW(CommandLineReader::GetCustomArguments(), ArgumentException);

    device::Device::Configure({.arguments = {"tarvex", "-CustomArgs:Language=en;Version=2"}});
    Lua(R"(Engine.Entity("Window"):Add("CmdEditor.Console") Engine.Entity("Receiver"):Add("CmdEditor.CmdRecv"))");
    RunFrames(2);
    // Both components are added, yet the command line is logged once.
    EXPECT_EQ(log.Count("tarvex -CustomArgs:Language=en;Version=2"), 1);
    Lua("CmdEditor.Main.EntryPoint()");
    EXPECT_TRUE(log.Contains("Language ->en") && log.Contains("Version ->2"));
}

}  // namespace
}  // namespace tarvex::test
