/*
 * Taps, drags and types on widgets built from JSON, then checks messages, state and drawn pixels.
 * Pointer positions count from the middle of the screen, while pixel rectangles count from its
 * lower left corner, so (0, 0) is pixel (100, 100). Listeners write what they hear to the log, and
 * reading it clears it, so each expectation covers what happened since the last one. Scripts and
 * C++ handlers are attached to the same controls.
 */
#include "core/reflection/describe.h"
#include "platform/lua/lua_state.h"
#include "platform/widgets/buttons.h"
#include "platform/widgets/slider.h"
#include "platform/widgets/text_controls.h"
#include "platform/widgets/tweens.h"
#include "platform/widgets/widget_camera.h"
#include "platform/widgets/window_parts.h"
#include "support/widgets/widget_fixture.h"

namespace tarvex::widgets {
namespace {

using namespace test;
using enum engine::PointerEvent::Kind;

/// Logs the messages that it gets.
struct Listener : engine::Component {
    void Note(const std::string& what) { EngineLog::Info(GetEntity().Name() + " " + what); }
};

class WidgetControls : public WidgetTest {
protected:
    // The listener has one Note method; these lambdas give it the message names that the widgets
    // send and turn the arguments into words.
    WidgetControls() {
        Class<Listener, engine::Component>("Test.Listener")
            .Method("OnHover", [](Listener& self, bool on) { self.Note(on ? "enter" : "leave"); })
            .Method("OnPress", [](Listener& self, bool on) { self.Note(on ? "down" : "up"); })
            .Method("OnSelect", [](Listener& self, bool on) { self.Note(on ? "select" : "deselect"); })
            .Method("OnTooltip", [](Listener& self, bool on) { self.Note(on ? "tip" : "untip"); })
            .Method("OnClick", [](Listener& self) { self.Note("click"); })
            .Method("OnDoubleClick", [](Listener& self) { self.Note("double"); })
            .Method("OnDrag", [](Listener& self, Vec2 by) { self.Note(fmt::format("drag {}", by.x)); })
            .Method("OnDrop", [](Listener& self, Entity& other) { self.Note("drop " + other.Name()); });
    }

    // A box is 100 wide by default, so boxes at -30 and 30 overlap from -20 to 20, where the
    // greater depth is in front. Doubled braces are how fmt writes a single one.
    Entity& AddListener(const std::string& name, int x, int depth) {
        return Add(fmt::format(R"({{"name": "{}", "position": [{}, 0, 0], "components": [{{"type": "Test.Listener"}},
            {{"type": "Widgets.ColorBox", "Depth": {}}}, {{"type": "Widgets.HitArea"}}]}})",
                               name, x, depth));
    }

    std::string Heard() {
        const std::string heard = Join(log.Lines(LogSeverity::Info), ", ");
        EXPECT_THAT(log.Errors(), testing::IsEmpty());
        log.Clear();
        return heard;
    }
};

TEST_F(WidgetControls, HearThePointerInOrder) {
    AddListener("a", -30, 0);
    Entity& b = AddListener("b", 30, 1);
    Tap({0, 0});
    Tap({0, 0});
    EXPECT_EQ(Heard(), "b enter, b select, b down, b up, b click, b down, b up, b click, b double");

    // A move of 2 is too short to count as a drag. Once the pointer has gone further, the whole
    // way from the press is reported, -60, and the release over another widget gives a drop
    // instead of a click.
    Point(Down, {0, 0});
    Point(Move, {-2, 0});
    Point(Up, {-60, 0});
    RunSeconds(1.1f);
    EXPECT_EQ(Heard(), "b down, b leave, a enter, b drag -60, b up, a drop b, a tip");

    auto& window = root->Add<Panel>();
    window.Clips = true;
    // The region reaches from x -50 to 10, so a point at x 60 is cut off although b lies there.
    // With its own panel at alpha 0, b also lets the pointer through to a.
    window.Region = {-50, -50, 60, 100};
    EXPECT_EQ(WidgetCamera::EntityAt({160, 100}), nullptr);
    b.Add<Panel>().Alpha = 0;
    EXPECT_EQ(WidgetCamera::EntityAt({100, 100})->Name(), "a");
}

TEST_F(WidgetControls, ShadeClickAndToggleAlsoForScripts) {
    Add(R"({"name": "Ok", "children": [{"name": "Tick"}], "components": [{"type": "Widgets.ColorBox"},
        {"type": "Widgets.HitArea"}, {"type": "Widgets.Button"}, {"type": "Widgets.Toggle", "Mark": "Tick"}]})");
    lua::LuaState lua;
    lua.BindClasses();
    // The toggle on the same entity keeps working while the button is not interactive, so the tap
    // shows the tick without running the handler. Later the handler destroys the button during its
    // own click, and the screen is black at once.
    lua.DoString(R"(ok = Engine.Entity.Find("Ok"); button = ok:Get("Widgets.Button"); button.Interactive = false
                    button.Clicked:Add(function() ok:DestroyNow() end))");
    EXPECT_FALSE(Entity::Find("Tick"));
    Tap({0, 0});
    EXPECT_TRUE(Entity::Find("Tick"));
    EXPECT_THAT(PixelAt(0, 0), IsColor(0x808080FF));

    lua.DoString("button.Interactive = true");
    Point(Down, {0, 0});
    EXPECT_THAT(PixelAt(0, 0), IsColor(0xB8B8B8FF));
    Point(Up, {0, 0});
    EXPECT_EQ(PixelAt(0, 0), kBlack);
}

TEST_F(WidgetControls, HearADoubleTapTwiceUnlessAnotherControlHasTakenTheirPlace) {
    const auto add = [&]() -> Button& {
        return AddWith<Button>(
            R"({"type": "Widgets.ColorBox"}, {"type": "Widgets.HitArea"}, {"type": "Widgets.Button"})");
    };
    Button& first = add();
    Button& second = add();
    int clicks = 0;
    // Each click hides one button and shows the other in the same place, so the second tap of a
    // quick pair meets a button that the user has not seen yet.
    const auto swap = [&] {
        ++clicks;
        for (Button* button : {&first, &second}) button->GetEntity().SetActive(!button->GetEntity().ActiveSelf());
    };
    first.Clicked.Add(swap);
    second.Clicked.Add(swap);
    second.GetEntity().SetActive(false);
    const auto clicksOf = [&](int taps) {
        // The pause keeps the taps of the step before from counting as part of this series.
        RunSeconds(1);
        clicks = 0;
        for (int i = 0; i < taps; ++i) Tap({0, 0});
        return clicks;
    };
    EXPECT_EQ(clicksOf(2), 1);

    RunSeconds(1);
    clicks = 0;
    // Seven frames now last 1.4 seconds, but the three taps are posted together. They must be
    // judged by when they were made, not by when a slow frame gets round to them.
    engine::Time::SetFrameRate(5);
    for (int i = 0; i < 3; ++i) engine::Input::PostTap(engine::Screen::Size() / 2.0f);
    RunFrames(7);
    EXPECT_EQ(clicks, 1) << "although the third tap is heard a second later";
    engine::Time::SetFrameRate(60);

    // The second button now counts as another face of the first, so taps that alternate between
    // them are all accepted.
    second.GetEntity().Add<OtherFace>().Of = first.GetEntity();
    EXPECT_EQ(clicksOf(3), 3);

    RunSeconds(1);
    clicks = 0;
    // The press lies outside the button, so its release over the button is no tap and must not
    // make the next one look like a repeat.
    Point(engine::PointerEvent::Kind::Down, {90, 90});
    Point(engine::PointerEvent::Kind::Up, {0, 0});
    Tap({0, 0});
    EXPECT_EQ(clicks, 1) << "after a drag that ended there";
}

TEST_F(WidgetControls, SlideByTheirThumbAndStayInRange) {
    auto& bar = *Add(R"({"components": [{"type": "Widgets.ColorBox"},
            {"type": "Widgets.ScrollBar", "Background": "", "Thumb": "Thumb", "Direction": "Downward"}],
        "children": [{"name": "Thumb", "components": [
            {"type": "Widgets.ColorBox", "Tint": "#FF0000", "Depth": 1}, {"type": "Widgets.HitArea"}]}]})")
                     .Get<Slider>();
    // The thumb is 20 high in a bar of 100, which leaves 80 to travel. Dragging from 40 to -20
    // covers 60 of them, 0.75; dragging on to -90 would give more than 1 and is held there.
    EXPECT_EQ(BoundsOf(Frame(), kRed), (engine::PixelRect{50, 130, 100, 20}));
    Point(Down, {0, 40});
    Point(Move, {0, -20});
    EXPECT_NEAR(bar.Value(), 0.75f, 1e-4f);
    Point(Move, {0, -90});
    EXPECT_EQ(bar.Value(), 1);
    EXPECT_EQ(BoundsOf(Frame(), kRed), (engine::PixelRect{50, 50, 100, 20}));
}

TEST_F(WidgetControls, TakeTypingOnlyWhileSelected) {
    auto& field = AddWith<TextField>(R"({"type": "Widgets.Label"}, {"type": "Widgets.HitArea"},
        {"type": "Widgets.TextField", "Display": "", "Placeholder": "Name", "MaxLength": 3})");
    int submitted = 0;
    field.Submitted.Add([&] { ++submitted; });
    // Nothing is selected yet, so the letter is dropped and the placeholder stays.
    Type("x");
    EXPECT_EQ(field.Display->Text, "Name");
    Tap({0, 0});
    // The limit counts characters, not bytes: the backspace takes away the whole of 赵, and a, 云
    // and b fill the three places, so c is dropped. The bar at the end is the caret.
    Type("a赵\b云bc");
    EXPECT_EQ(field.Display->Text, "a云b|");
    // The newline submits and ends the selection, so the caret goes and the z is ignored.
    Type("\b\nz");
    EXPECT_EQ(field.Display->Text, "a云");
    EXPECT_EQ(submitted, 1);
}

TEST_F(WidgetControls, PopUpAListThatClosesOnAChoiceOrElsewhere) {
    auto& popup = AddWith<PopupList>(R"({"type": "Widgets.Label", "Height": 20}, {"type": "Widgets.HitArea"},
        {"type": "Widgets.PopupList", "Caption": "", "Items": ["Wei", "Shu"]})");
    Tap({0, 0});
    // This tap lands on the second item, and choosing it also removes the list from the scene.
    Tap({0, -55});
    EXPECT_EQ(popup.Caption->Text, "Shu");
    EXPECT_FALSE(Entity::Find(PopupList::kListName));
    Tap({0, 0});
    EXPECT_TRUE(popup.IsOpen());
    Tap({90, 90});
    EXPECT_FALSE(popup.IsOpen());
}

TEST_F(WidgetControls, ChainSeveralTweensOnAClonePauseAndReplayThem) {
    Entity& entity = Add(R"({"active": false, "components": [{"type": "Widgets.ColorBox"},
        {"type": "Widgets.PositionTween", "To": [10, 0, 0]},
        {"type": "Widgets.PositionTween", "From": [10, 0, 0], "To": [10, 20, 0], "Delay": 1},
        {"type": "Widgets.AlphaTween", "To": 0, "Repeats": "BackAndForth"}]})")
                         .Clone(root);
    // The tweens are taken from the clone, which is still inactive; their clocks start when it is
    // activated.
    Tween& second = *entity.GetAll<Tween>()[1];
    int finished = 0;
    second.Finished.Add([&] { ++finished; });
    entity.SetActive(true);
    RunSeconds(0.5f);
    EXPECT_THAT(entity.LocalPosition(), IsNear(5, 0, 0));
    // At 1.25 seconds the alpha has fallen to 0 and is a quarter of the way back. The second
    // position tween, after its delay of 1, is also a quarter along, at y 5.
    RunSeconds(0.75f);
    EXPECT_NEAR(entity.Get<Element>()->Alpha(), 0.25f, 1e-3f);

    // Disabling holds the tween at y 5 for a second instead of letting it run on unseen; enabled
    // again, it needs the remaining 0.75 seconds.
    second.SetEnabled(false);
    RunSeconds(1);
    EXPECT_THAT(entity.LocalPosition(), IsNear(10, 5, 0));
    second.SetEnabled(true);
    RunSeconds(1);
    EXPECT_THAT(entity.LocalPosition(), IsNear(10, 20, 0));
    // Runs the tween backwards to its start, and that counts as a second finish.
    second.Toggle();
    RunSeconds(2.1f);
    EXPECT_THAT(entity.LocalPosition(), IsNear(10, 0, 0));
    EXPECT_EQ(finished, 2);

    // While the second tween waits out its delay it must leave the position to the first one,
    // which is halfway again at x 5.
    Tween::RestartAll(entity);
    RunSeconds(0.5f);
    EXPECT_THAT(entity.LocalPosition(), IsNear(5, 0, 0));
}

}  // namespace
}  // namespace tarvex::widgets
