/*
 * Runs panels from a Painter's gui callback, or a script's, and checks clicks, typing, dragging,
 * scrolling and errors. The callback describes its panels anew as frames are drawn: it passes in
 * its own area, flags and text and takes the results back. Point and Tap post input and run
 * frames, so the callback has seen the input when they return.
 */
#include "platform/engine/panels/panels.h"

#include "platform/engine/input/input.h"
#include "platform/engine/input/input_focus.h"
#include "platform/lua/lua_state.h"
#include "scene_parts.h"

namespace tarvex::engine {
namespace {

class DeveloperPanels : public DrawingTest {
protected:
    DeveloperPanels() : DrawingTest(400, 300) {}

    /// Takes a point from the top left corner, as panels do.
    void Point(PointerEvent::Kind kind, float x, float y) {
        // Input counts y from the bottom of the 300 pixel window.
        Input::Post(PointerEvent{kind, {x, 300 - y}});
        Frame();
    }
    void Tap(float x, float y) {
        Input::PostTap({x, 300 - y});
        for (int i = 0; i < 3; ++i) Frame();
    }

    Painter& painter = Entity::Create("Tool").Add<Painter>();
};

TEST_F(DeveloperPanels, AnswerTapsAndTypingInAWindowThatCanBeDragged) {
    PanelArea area{20, 20, 250, 200};
    int clicks[2] = {};
    bool folded = false;
    std::string command, entered;
    painter.gui = [&] {
        area = Panels::Window("日志", area, [&] {
            Panels::PlaceAt({10, 30});
            // Both buttons have the same caption, so only their place tells them apart. The first
            // spans x from 20 + 10 = 30 to 90, so a tap at 120 must count for the second alone.
            for (int& count : clicks) {
                count += Panels::Button("Clear", {60, 24});
                Panels::SameRow();
            }
            folded = Panels::Toggle("折叠", folded);
            Panels::PlaceAt({10, 60});
            if (Panels::TextField("command", command)) entered = command;
            Panels::ScrollView("lines", 0, [] {
                for (int i = 0; i < 30; ++i) Panels::Label("错误 100%s", i == 29 ? Color{1, 0, 0} : Color{});
                Panels::ScrollToEnd();
            });
        });
    };
    Frame();

    Tap(120, 60);
    EXPECT_THAT(clicks, testing::ElementsAre(0, 1));
    Tap(175, 60);
    EXPECT_TRUE(folded);
    Tap(100, 90);
    Input::Post(TextEvent{"go 蜀"});
    Frame();
    EXPECT_TRUE(InputFocus::IsTyping());
    // As the window posts it. The field also pastes by itself.
    Window::SetClipboardText("!");
    Input::Post(KeyEvent{Key::LeftControl});
    Input::Post(KeyEvent{Key{'v'}});
    // The paste arrives twice, as a key stroke and as text, but may add only one "!".
    Input::Post(TextEvent{"!"});
    for (const Key key : {Key{'v'}, Key::LeftControl}) Input::Post(KeyEvent{key, false});
    for (int i = 0; i < 2; ++i) Frame();
    Input::PostKeyStroke(Key::Return);
    Tap(390, 290);
    EXPECT_EQ(entered, "go 蜀!");
    EXPECT_FALSE(InputFocus::IsTyping());

    // A press that starts outside the window does not belong to it, even if let go over the title
    // bar. The next press starts there and drags by (30, 40), from (20, 20) to (50, 60).
    Point(PointerEvent::Kind::Down, 390, 290);
    EXPECT_FALSE(InputFocus::IsOnTool());
    Point(PointerEvent::Kind::Up, 200, 28);
    Point(PointerEvent::Kind::Down, 200, 28);
    EXPECT_TRUE(InputFocus::IsOnTool());
    Point(PointerEvent::Kind::Move, 230, 68);
    Point(PointerEvent::Kind::Up, 230, 68);
    // The window's lower edge is now 60 + 200 = 260 from the top, or 40 from the bottom, and the
    // last line sits just above it.
    const PixelRect lastLine = BoundsOf(Frame(), IsColor(kRed, 60));
    EXPECT_EQ(Vec2(area.x, area.y), Vec2(50, 60));
    EXPECT_NEAR(lastLine.y, 50, 8) << "at the foot of the window";
}

TEST_F(DeveloperPanels, CanBeDescribedByAScript) {
    lua::LuaState lua;
    lua.BindClasses();
    lua.DoString(R"(
        local Panels = Engine.Panels
        Engine.Entity("Console"):Add("Engine.PanelHost").Gui = function()
            Panels.Panel("console", Engine.PanelArea(0, 0, 200, 100), function()
                if Panels.Button("Rename", Engine.Vec2(60, 30)) then entry = Engine.TextEntry.Open("关") end
                Panels.Label(Panels.TextField("name", "Guan"))
            end)
        end)");
    Frame();
    Tap(20, 10);
    // The tap on Rename has opened the entry by now, so this text is added to its first character.
    Input::Post(TextEvent{"羽"});
    Frame();
    EXPECT_EQ(lua.DoString("return entry.Text").Text(), "关羽");
}

TEST_F(DeveloperPanels, ShowMoreTextThanOneDrawCallHolds) {
    painter.gui = [] {
        Panels::Panel("log", {0, 0, 400, 300}, [] {
            Panels::SetTextSize(1);
            Panels::Label(std::string(30'000, 'x'));
            Panels::SetTextSize(14);
            // Comes after the long text, so it must still be drawn once one draw call is full.
            Panels::Button("End", {400, 200});
        });
    };
    Frame();
    EXPECT_NE(Frame().At(2, 150), kBlack);
}

TEST_F(DeveloperPanels, OutliveAFailureInTheirContentsAndRefuseMisuse) {
    painter.gui = [] {
        Panels::Panel("corner", {}, [] {
            Panels::Button("Debug", {50, 20});
            Panels::ScrollView("inner", 0, [] { throw Exception("no such log"); });
        });
    };
    Frame();
    EXPECT_NE(Frame().At(2, 297), kBlack);
    // Two frames have run the failing callback, yet the log holds the message once.
    EXPECT_EQ(log.Count("no such log"), 1);
    EXPECT_THROW(Panels::Button("Stray"), InvalidOperationException);
    EXPECT_THROW(Panels::Panel("late", {}, [] {}), InvalidOperationException);
    log.Clear();
}

}  // namespace
}  // namespace tarvex::engine
