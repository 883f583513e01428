/*
 * Runs tutorial steps over a sample screen and checks who hears each touch. The fixture shows the
 * screen, registers a Journal as listener and begins tutorial 7; a test then passes orders to
 * InputTutoialOrder and taps, presses or drags. The listener's calls and the clicks on the buttons
 * go into one list of lines, so their order can be checked as well. The tutorial is a single
 * shared object, and a test that needs another run must begin it again.
 */
#include "support/screen/screen_test.h"
#include "support/throws.h"
#include "ui/render/stage/vx_ui_system.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::ui {
namespace {

using test::IsColor;
using testing::ElementsAre;
using enum DisplayStage::TouchType;

// Its lines also take the clicks noted by NoteClicks, which shows whether the tutorial or the
// button was told first.
struct Journal final : ITutoialCommunicateInterface {
    void OnTutoialBegin(uint32_t id) override { lines.push_back("begin " + std::to_string(id)); }
    void OnTutoialEnd() override { lines.push_back("end"); }
    void OnStepFinish() override { lines.push_back("step"); }
    void OnTutoialClick() override { lines.push_back("other touch"); }

    std::vector<std::string> lines;
};

/// Half the design size, with 60 pixels of margin above and below.
class Tutorial : public test::ScreenTest {
protected:
    Tutorial() : ScreenTest(640, 480) {
        // The members below are initialised before this body, so the screen is already shown. The
        // listener must be set before BeginTutoial, or "begin 7" would be missed.
        for (const char* name : {"confirm", "cancel"}) NoteClicks(*screen->GetUI(name), name);
        tutorial.SetCommunicateInterface(journal);
        tutorial.BeginTutoial(screen, screen, 7, true);
    }

    // The name is copied into the handler, which outlives this call.
    void NoteClicks(DisplayNode& node, std::string name) {
        node.OnTouchClick.Add([=, this](const auto&) { journal->lines.push_back(name); });
    }

    // Builds a step that waits for a click on the named node. The element is the ring drawn at the
    // target, and a name that does not exist makes the order fail.
    static Ref<TutoialData> Order(std::string target, std::string element = "cav_dianji") {
        const auto order = MakeRef<TutoialData>();
        order->targetName = std::move(target);
        order->tutoialCompmentName = std::move(element);
        order->touchType = eTouchClick;
        return order;
    }

    Ref<UICompment> screen = Show("gallery/gallery");
    Ref<Journal> journal = MakeRef<Journal>();
    UETutoialSystem& tutorial = UETutoialSystem::GetInstance();
};

TEST_F(Tutorial, DimsAllButTheTargetAndShowsTheTip) {
    // A white background makes the dimming visible in the margins too: white comes out as 0x7F,
    // and parchment 0xEFE2C2 as 0x777161, half of each channel.
    camera->Background = {1, 1, 1, 1};
    StartLua();
    Lua(R"(local order = TutoialData()
           order.targetName, order.tutoialCompmentName, order.offsetX, order.offsetY = 'confirm', 'cav_dianji', 69, -89
           order.tipsContent, order.tipLocation, order.direction = '点击出征。', {360, 420}, CompmentDirection.eBottom
           UETutoialSystem.GetInstance():InputTutoialOrder({order})
           UETutoialSystem.GetInstance():ShowTutoialAnimate('confirm', 'img_figure_l', 0, 210, 2, 4, 3, {690, 430}))");
    const engine::Picture picture = Frame();
    EXPECT_THAT(ColorAt(picture, {645, 300}), IsColor(0x777161FF)) << "dimmed parchment";
    EXPECT_THAT(ColorAt(picture, {0, -119}), IsColor(0x7F7F7FFF)) << "the margin";
    EXPECT_THAT(ColorAt(picture, {440, 598}), IsColor(0xB8352AFF, 8)) << "the target";
    // The target's corner is at (420, 572), the offset is (69, -89), and the dot lies (97, 115)
    // inside the ring: 420 + 69 + 97 = 586 and 572 - 89 + 115 = 598.
    EXPECT_THAT(ColorAt(picture, {586, 598}), IsColor(0xB8352AFF, 8)) << "the ring's dot";
    EXPECT_THAT(ColorAt(picture, {520, 500}), IsColor(0xEFE2C2FF)) << "the bubble";
    EXPECT_THAT(ColorAt(picture, {520, 533}), IsColor(0xEFE2C2FF)) << "its pointer";
    EXPECT_THAT(ColorAt(picture, {520, 415}), testing::Not(IsColor(0xEFE2C2FF))) << "and no other";
}

TEST_F(Tutorial, DrawsTheTargetAgainAsItShowsAndOnlyWhereItIsDimmed) {
    constexpr uint32_t kGreen = 0x00FF00FF, kBlue = 0x0000FFFF;
    const auto add = [](const Ref<DisplayNode>& parent, const char* name, float size, uint32_t color) {
        const auto plate = MakeRef<UICanvas>();
        plate->SetEditName(name);
        plate->setSize(size, size);
        plate->Layout()->SetStyle(SkinStyle::COLOR);
        plate->Layout()->SetColor(color);
        parent->AddChild(plate);
        return plate;
    };
    // The holder has colour 0 and half scale, so the button covers 50 units of the screen and the
    // icon 10. The point (70, 70) would be green if the second drawing lost the scale.
    const Ref<UICompment> holder = add(screen, "holder", 100, 0);
    holder->SetScaleX(0.5f);
    holder->SetScaleY(0.5f);
    add(holder, "button", 100, kGreen);
    add(holder, "icon", 20, kBlue);

    for (const bool dims : {true, false}) {
        tutorial.CleanTutoial();
        tutorial.BeginTutoial(screen, screen, 8, dims);
        const Ref<TutoialData> order = Order("button");
        // Moves the ring away from the points that are sampled.
        order->offsetX = 1000;
        tutorial.InputTutoialOrder({order});
        const engine::Picture picture = Frame();
        EXPECT_THAT(ColorAt(picture, {40, 40}), IsColor(kGreen)) << dims;
        EXPECT_THAT(ColorAt(picture, {70, 70}), testing::Not(IsColor(kGreen))) << dims;
        // The target is drawn again above the dimming, so it covers the icon, its sibling. Without
        // dimming there is no second drawing and the icon stays in front.
        EXPECT_THAT(ColorAt(picture, {5, 5}), IsColor(dims ? kGreen : kBlue));
    }
}

TEST_F(Tutorial, OnlyTheTargetsClickCompletesAnInterceptingStep) {
    const int nodes = DisplayNode::GetDisplayNodeReferenceCount();
    tutorial.InputTutoialOrder({Order("confirm")});
    Tap(screen->GetUI("cancel"));
    Tap(screen->GetUI("confirm"));
    // The refused tap on "cancel" leaves no line. Both "other touch" lines come from the tap on
    // "confirm", whose earlier touches are not the click that the step waits for. The step ends
    // before the button's own handler hears the click.
    EXPECT_THAT(journal->lines, ElementsAre("begin 7", "other touch", "other touch", "end", "confirm"));
    EXPECT_FALSE(tutorial.isGuideStatus());

    tutorial.BeginTutoial(screen, screen, 8, true);
    // Counted with one tutorial begun, so an equal count now means that the earlier one left no
    // nodes behind.
    EXPECT_EQ(DisplayNode::GetDisplayNodeReferenceCount(), nodes) << "the first overlay is gone";
    EXPECT_EQ(journal->lines.back(), "confirm") << "and so is the listener";
}

TEST_F(Tutorial, TouchesPassInFrontOfItUnderAnAlertAndOnceItsScreenIsGone) {
    tutorial.InputTutoialOrder({Order("confirm")});
    const auto addPlate = [&](void (*add)(const Ref<DisplayNode>&), const char* name, float size) {
        const auto plate = MakeRef<UICompment>();
        plate->setSize(size, size);
        NoteClicks(*plate, name);
        add(plate);
    };
    addPlate(VxUISystem::AddToAlertLayer, "dialog", 100);
    addPlate(VxUISystem::AddToHUDLayer, "below", 200);
    // The dialog lies in front of the tutorial and gets its touch although a step is waiting.
    Tap({50, 50});
    tutorial.HasAlertUI = true;
    Tap(screen->GetUI("cancel"));
    tutorial.HasAlertUI = false;
    for (const bool isCovered : {true, false}) {
        screen->SetVisible(!isCovered);
        EXPECT_NE(tutorial.IsOnScreen(), isCovered);
        // This point is outside the dialog and inside the plate below. With the screen hidden the
        // plate hears the tap, and with it shown again the step swallows it. The second "below"
        // comes from the last tap, after the screen is removed.
        Tap({150, 150});
    }
    bool isForgotten = false;
    tutorial.OnForgotten = [&] { isForgotten = true; };
    // Set again to show that removing the screen also resets it.
    tutorial.HasAlertUI = true;
    screen->RemoveFromParent(true);
    EXPECT_TRUE(isForgotten && !tutorial.isBegin() && !tutorial.HasAlertUI);
    Tap({150, 150});
    EXPECT_THAT(journal->lines, ElementsAre("begin 7", "dialog", "cancel", "below", "below"));
}

TEST_F(Tutorial, AStepWhoseTargetIsOutOfSightHoldsNobodyUntilItIsBack) {
    // Taps a button that is not the target: no line in the journal means that the step took the
    // touch. It also checks that IsOnScreen agrees, and it empties the journal first, so earlier
    // lines are lost.
    const auto isHeld = [&] {
        journal->lines.clear();
        Tap(screen->GetUI("cancel"));
        EXPECT_EQ(tutorial.IsOnScreen(), journal->lines.empty());
        return journal->lines.empty();
    };
    const Ref<UICompment> rows = screen->GetUI("rows");
    const Ref<TutoialData> order = Order("row1");
    order->offsetX = order->offsetY = -50;
    tutorial.InputTutoialOrder({order});
    EXPECT_TRUE(isHeld());

    for (const bool isVisible : {false, true}) {
        rows->SetVisible(isVisible);
        EXPECT_EQ(isHeld(), isVisible) << "hidden, and shown again";
    }
    // The first drag goes from y 410 up to 190 and scrolls the row away, and the second goes from
    // 190 to 410 and brings it back. The frames let the list come to rest.
    for (const float y : {190, 410}) {
        Drag({400, 600 - y}, {400, y});
        RunFrames(60);
        EXPECT_EQ(isHeld(), y == 410) << "scrolled away by the player, and back";
    }
    // The target is destroyed here. The step is not over, but it must let touches through until a
    // node of the same name appears.
    rows->RemoveAllChildren(true);
    EXPECT_FALSE(isHeld());
    const auto anew = MakeRef<UICanvas>();
    anew->SetEditName("row1");
    anew->SetLocation(200, 20);
    anew->setSize(100, 60);
    NoteClicks(*anew, "row1");
    rows->AddChild(anew);
    EXPECT_TRUE(isHeld()) << "the list was filled again";
    // The corner of the list, the place of the new row, the step's offset and the dot inside the
    // ring, added up: (457, 263).
    EXPECT_THAT(ColorAt(Frame(), {210 + 200 - 50 + 97, 178 + 20 - 50 + 115}), IsColor(0xB8352AFF, 8)) << "the ring";
    tutorial.TouchCurrentGuide();
    // The touch is played over several frames, so its result is not there at once.
    RunFrames(4);
    EXPECT_THAT(journal->lines, ElementsAre("other touch", "other touch", "end", "row1"));
}

TEST_F(Tutorial, AStepThatIsShownAsTheLastOneEndsIsHeardOfToo) {
    struct Teacher final : ITutoialCommunicateInterface {
        void OnTutoialBegin(uint32_t) override {}
        void OnTutoialEnd() override { next(); }
        void OnStepFinish() override {}
        void OnTutoialClick() override {}
        std::function<void()> next;
    };
    const auto teacher = MakeRef<Teacher>();
    // Runs inside the call that reports the end of the first step. It changes the listener and
    // begins a new tutorial before that call returns, so the cleaning up of the old step must not
    // touch the new one.
    teacher->next = [&] {
        tutorial.SetCommunicateInterface(journal);
        tutorial.BeginTutoial(screen, screen, 8, true);
        tutorial.InputTutoialOrder({Order("cancel")});
    };
    tutorial.SetCommunicateInterface(teacher);
    tutorial.InputTutoialOrder({Order("confirm")});
    for (const char* target : {"confirm", "cancel"}) Tap(screen->GetUI(target));
    // "begin 8" stands before "confirm" because the next tutorial starts before the button hears
    // its click.
    EXPECT_THAT(journal->lines,
                ElementsAre("begin 7", "begin 8", "confirm", "other touch", "other touch", "end", "cancel"));
}

TEST_F(Tutorial, AFailingListenerCostsTheTargetNoTouch) {
    struct Failing final : ITutoialCommunicateInterface {
        void OnTutoialBegin(uint32_t) override {}
        void OnTutoialEnd() override { throw Exception("misspelt at the end"); }
        void OnStepFinish() override {}
        void OnTutoialClick() override { throw Exception("misspelt at a touch"); }
    };
    tutorial.SetCommunicateInterface(MakeRef<Failing>());
    tutorial.InputTutoialOrder({Order("confirm")});
    Tap(screen->GetUI("confirm"));
    // Both exceptions are caught and logged, so the click still reaches the button.
    EXPECT_THAT(journal->lines, ElementsAre("begin 7", "confirm"));
    for (const char* error : {"misspelt at a touch", "misspelt at the end"}) EXPECT_TRUE(log.Contains(error));
    log.Clear();
}

TEST_F(Tutorial, LetsGoOfWhatIsHeldAsAStepBegins) {
    const Ref<UICompment> button = screen->GetUI("cancel");
    bool isHeld = false;
    button->OnTouchBegin.Add([&](const auto&) { isHeld = true; });
    // Either event counts as letting go. A button that heard neither would stay pressed once the
    // step takes over the touch.
    for (auto* release : {&button->OnTouchEnd, &button->OnTouchOut}) {
        release->Add([&](const auto&) { isHeld = false; });
    }
    for (const float slide : {0, 7}) {
        tutorial.BeginTutoial(screen, screen, 8, true);
        Press(CentreOf(button));
        EXPECT_TRUE(isHeld);
        tutorial.InputTutoialOrder({Order("confirm")});
        // With slide 0 the finger stays where it is, and the first condition keeps the loop from
        // running for ever. With 7 it moves up in small steps until it is past y 400.
        for (Point2D at = CentreOf(button); slide != 0 && at.y > 400; at.y -= slide) MoveTo(at);
        Release();
        EXPECT_FALSE(isHeld) << slide;
        tutorial.EndTutoial();
    }
}

TEST_F(Tutorial, SettlesAsATouchBeginsWhetherItIsHeardToTheEnd) {
    // Presses the named node, changes something while the finger is down, releases, and returns
    // how many clicks the node heard.
    const auto clicksOfPress = [&](const char* name, const std::function<void()>& meanwhile) {
        journal->lines.clear();
        Press(CentreOf(screen->GetUI(name)));
        meanwhile();
        Release();
        return std::ranges::count(journal->lines, name);
    };
    // The press began before the step, so the button keeps its touch to the end. In the next line
    // the press began under the step and was refused, so ending the tutorial does not bring the
    // click back.
    EXPECT_EQ(clicksOfPress("cancel", [&] { tutorial.InputTutoialOrder({Order("confirm")}); }), 1);
    EXPECT_EQ(clicksOfPress("cancel", [&] { tutorial.EndTutoial(); }), 0);

    tutorial.BeginTutoial(screen, screen, 8, true);
    tutorial.InputTutoialOrder({Order("confirm")});
    // The order fails while the target is pressed. The click is still delivered, but it no longer
    // completes the step.
    EXPECT_EQ(clicksOfPress("confirm", [&] { EXPECT_ANY_THROW(tutorial.InputTutoialOrder({Order("nobody")})); }), 1);
    EXPECT_TRUE(tutorial.isBegin()) << "the step has lost its target";
}

TEST_F(Tutorial, AListLetsGoOfADragThatAStepRefuses) {
    tutorial.InputTutoialOrder({Order("row1")});
    Press({400, 380});
    // The drag begins on the list and ends over a button that the step guards. If the list still
    // believed itself dragged, the tap on its row below would not count.
    for (const Point2D& at : {Point2D(400, 420), CentreOf(screen->GetUI("cancel"))}) MoveTo(at);
    Release();
    Tap(screen->GetUI("row1"));
    EXPECT_FALSE(tutorial.isBegin());
}

TEST_F(Tutorial, ATouchCompletesOnlyTheStepThatItBeganWith) {
    const Ref<TutoialData> first = Order("confirm"), second = Order("cancel");
    // This step is over as soon as the finger goes down, which leaves a release for the next step
    // to meet.
    first->touchType = eTouchBegin;
    second->interceptTouchEvent = false;
    tutorial.InputTutoialOrder({first});
    Press(CentreOf(screen->GetUI("confirm")));
    EXPECT_FALSE(tutorial.isBegin());
    tutorial.BeginTutoial(screen, screen, 8, true);
    tutorial.InputTutoialOrder({second});
    // The second step would end with any click, but this touch began before it and must not count.
    // The full tap that follows does.
    Release();
    EXPECT_TRUE(tutorial.isBegin());
    Tap(screen->GetUI("confirm"));
    EXPECT_FALSE(tutorial.isBegin());
}

TEST_F(Tutorial, ATabsTapCompletesItsStepAlsoWhereTheWaitForItsPageTakesTheRelease) {
    const Ref<UICompment> tab = screen->GetUI("tab_items");
    tutorial.InputTutoialOrder({Order("tab_items")});
    Press(CentreOf(screen->GetUI("cancel")));
    // The finger comes from another button, crosses the target and leaves it again, so no click on
    // the target results.
    for (const auto& at : {CentreOf(tab), CentreOf(screen->GetUI("confirm"))}) MoveTo(at);
    Release();
    EXPECT_TRUE(tutorial.isBegin()) << "the finger only passed it";
    // A node over the whole screen appears during the press and receives the release in place of
    // the tab. The step must still complete, and not before the release.
    tab->OnTouchBegin.Add([](const auto&) {
        const auto indicator = MakeRef<UICompment>();
        indicator->setSize(1280, 720);
        VxUISystem::AddToAlertLayer(indicator);
    });
    Press(CentreOf(tab));
    EXPECT_TRUE(tutorial.isBegin());
    Release();
    EXPECT_FALSE(tutorial.isBegin());
}

TEST_F(Tutorial, NamesWhateverTakesTheTouchesOfItsTarget) {
    const Ref<UICompment> button = screen->GetUI("confirm");
    const auto box = MakeRef<UICanvas>();
    box->SetEditName("box");
    box->setSize(200, 100);
    screen->AddChild(box);
    // The button fills part of the box and takes the touches there, so a step that waits for the
    // box never hears them. The log names both nodes, while a tap elsewhere logs nothing.
    box->AddChild(button);
    button->SetLocation(0, 0);
    tutorial.InputTutoialOrder({Order("box")});
    Tap(screen->GetUI("cancel"));
    EXPECT_FALSE(log.Contains("The tutorial waits"));
    Tap(button);
    EXPECT_TRUE(log.Contains("The tutorial waits for a touch on \"box\", where \"confirm\" takes it"));
    EXPECT_TRUE(tutorial.isBegin());

    const auto picture = MakeRef<UICompment>();
    picture->SetEditName("picture");
    picture->setSize(50, 50);
    picture->SetLocation(600, 400);
    // A disabled target takes no touch itself. The expected text ends before the name of the node
    // that does, which is not checked.
    picture->SetEnable(false);
    screen->AddChild(picture);
    tutorial.EndTutoial();
    tutorial.BeginTutoial(screen, screen, 0, true);
    tutorial.InputTutoialOrder({Order("picture")});
    Tap(picture);
    EXPECT_TRUE(log.Contains("The tutorial waits for a touch on \"picture\", where "));
}

TEST_F(Tutorial, ARectangleStepIsCompletedInsideItAlsoByTheBackKey) {
    const Ref<TutoialData> order = Order("");
    order->mDataType = TutoialData::DataType::eRect;
    // The rectangle is in window pixels and includes the margin: (210, 346) is (420, 572) in
    // design units, since 210 * 2 = 420 and (346 - 60) * 2 = 572.
    order->golbalRect = Rectangle2D(210, 346, 100, 26);
    tutorial.InputTutoialOrder({order});
    Tap(screen->GetUI("cancel"));
    tutorial.TouchCurrentGuide();
    RunFrames(4);
    EXPECT_THAT(journal->lines, ElementsAre("begin 7", "other touch", "end", "confirm"));
}

TEST_F(Tutorial, ARectangleStepIsNotCompletedByAFingerThatHasLeftIt) {
    const Ref<TutoialData> order = Order("");
    order->mDataType = TutoialData::DataType::eRect;
    // Ends at x 520 in design units.
    order->golbalRect = Rectangle2D(210, 346, 50, 26);  // The left half of "confirm".
    tutorial.InputTutoialOrder({order});
    const Point2D inside(470, 598);
    // The finger first slides from 470 to 570, outside the rectangle, and the step must stay. The
    // second round needs that same step and completes it without moving.
    for (const float way : {100, 0}) {
        Press(inside);
        MoveTo({inside.x + way, inside.y});
        Release();
        EXPECT_EQ(tutorial.isBegin(), way != 0);
    }
}

TEST_F(Tutorial, AStepThatDoesNotInterceptEndsWithAnyClick) {
    const Ref<TutoialData> order = Order("confirm");
    order->interceptTouchEvent = false;
    tutorial.InputTutoialOrder({order});
    Tap(screen->GetUI("cancel"));
    EXPECT_THAT(journal->lines, ElementsAre("begin 7", "end", "cancel"));
}

TEST_F(Tutorial, AStepWithAMisspeltRingLeavesTheScreenToThePlayer) {
    // With a named target the error reaches the caller. With a rectangle, below, it is only
    // logged, once, and the player's touches must pass all the same.
    EXPECT_EQ(test::ErrorOf([&] { tutorial.InputTutoialOrder({Order("confirm", "cav_none")}); }),
              "can not find compment, compmentName = cav_none");
    const Ref<TutoialData> byRectangle = Order("", "cav_none");
    byRectangle->mDataType = TutoialData::DataType::eRect;
    byRectangle->golbalRect = Rectangle2D(210, 346, 100, 26);
    tutorial.InputTutoialOrder({byRectangle});
    EXPECT_EQ(log.Errors().size(), 1u);
    log.Clear();
    Tap(screen->GetUI("cancel"));
    EXPECT_THAT(journal->lines, ElementsAre("begin 7", "cancel"));
}

TEST_F(Tutorial, RefusesBadOrdersAndKeepsTheEarlierOnes) {
    const Ref<TutoialData> byObject = Order("confirm");
    byObject->mDataType = TutoialData::DataType::eObject;
    const std::pair<std::vector<Ref<TutoialData>>, const char*> cases[] = {
        {{}, "TutoialOrderList can not be null"},
        {{byObject}, "TutoialOrder wrong format"},
        {{Order("")}, "TutoiaSystem : TutoiaData.targetname can not be null"},
        {{Order("nobody")}, "nobodycan not find compment"},
        {{Order("cancel", "cav_none")}, "can not find compment, compmentName = cav_none"},
        {{Order("confirm"), nullptr}, "TutoialOrder can not be null"},
    };
    // Each order is refused with its own message, compared letter for letter.
    for (const auto& c : cases) EXPECT_EQ(test::ErrorOf([&] { tutorial.InputTutoialOrder(c.first); }), c.second);
    // "confirm" is ordered only in the last row, ahead of the null entry. Completing it shows that
    // a bad entry does not discard those accepted before it.
    Tap(screen->GetUI("confirm"));
    EXPECT_FALSE(tutorial.isBegin());
}

}  // namespace
}  // namespace tarvex::ui
