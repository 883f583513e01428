/*
 * Draws 3D models inside UI elements and runs timed actions on widgets, checking what comes out in
 * pixels, logs and property values. The first fixture puts a red cube in a bundle and places views
 * at screen points; its tests show a model, let a few frames pass for it to load, and then sample
 * the picture or send touches. The second fixture needs no picture: it steps an action by hand on
 * one canvas and records a property after each step, so that the expected lists can be worked out
 * on paper.
 */
#include "forms_fixture.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/form_base.h"
#include "game/toolkit/helpers/extra_actions.h"
#include "game/toolkit/scene/effect_camera_manager.h"
#include "game/toolkit/scene/views_3d.h"
#include "platform/engine/animation/clip_player.h"
#include "platform/engine/time.h"

namespace tarvex::test {
namespace {

using namespace ui;

class Views3D : public FormsTest {
protected:
    static constexpr const char* kCube = "/res/cube.assetBundles";

    Views3D() {
        PutBundle(kCube, {{"cube.prefab",
                           R"({"components": [{"type": "Engine.MeshRenderer", "Shape": "Cube", "Material": "red"}]})"},
                          {"red.material", R"({"shader": "Unlit", "color": [1, 0, 0]})"}});
        // With an empty mask this camera draws none of the cubes itself, so red can reach the
        // picture only through the views.
        camera->LayerMask = 0;
    }

    /// 200 square, around that point.
    template <class T>
    Ref<T> Place(const Point2D& centre) {
        const auto view = MakeRef<T>();
        view->setSize(200, 200);
        view->SetLocation(centre.x - 100, centre.y - 100);
        UIStage::Instance().UILayerAddChild(view);
        return view;
    }
};

TEST_F(Views3D, CamerasRunOutAndComeBack) {
    auto& pool = EffectCameraManager::Instance();
    std::vector<Ref<UEHero3D>> views;
    for (int i = 0; i < 33; ++i) views.push_back(MakeRef<UEHero3D>());
    // The pool has 32 cameras. Views 0 to 31 take them all, and the 33rd is still built, but has
    // no camera and leaves a line in the log.
    EXPECT_FALSE(views.back()->camera);
    EXPECT_TRUE(log.Contains("Could not alloc camera more than 32"));
    log.Clear();
    views[5]->Dispose();
    // The views took their cameras in order from 0, so disposing of view 5 frees camera 5, and the
    // pool must hand out that gap.
    EXPECT_EQ(pool.NewCamera()->GetEntity().Name(), "VxUIEffectCamera5");
}

TEST_F(Views3D, EachHeroShowsAtItsOwnElementAndTurnsWithADrag) {
    const auto left = Place<UEHero3D>({300, 360}), right = Place<UEHero3D>({900, 360});
    for (const auto& view : {left, right}) view->Show(kCube, -0.1f, 1);
    RunFrames(6);
    // Only the right hero gets events. The drag of 20 pixels to the left therefore has to reach
    // him and not his neighbour.
    right->AppendEvents();
    Press({900, 360});
    MoveTo({880, 360});
    Release();
    EXPECT_NEAR(right->heroObject->LocalAngles().y, 198, 0.01);
    EXPECT_THAT(ColorAt(Frame(), {300, 360}), IsColor(kRed));

    left->SetVisible(false);
    // Both points are read from one frame, which shows that hiding the left hero blanks his
    // element alone.
    const engine::Picture screen = Frame();
    EXPECT_THAT(ColorAt(screen, {300, 360}), IsColor(kBlack));
    EXPECT_THAT(ColorAt(screen, {900, 360}), IsColor(kRed));
}

TEST_F(Views3D, AHeroGrowsAndShrinksWithHisWindow) {
    const auto window = MakeRef<VxUIFormBase>();
    window->LoadFromFile(PutLayout({}), /*center=*/true);
    window->Show(false);
    const auto view = Place<UEHero3D>({900, 360});
    window->root->AddChild(view);
    const auto scaleWindow = [&](float scale) { ScaleEvenly(*Cast<UICompment>(window->root->Parent()), scale); };

    // His model comes while the window grows.
    scaleWindow(0.5f);
    view->Show(kCube, -0.1f, 1);
    RunFrames(6);
    engine::Picture screen = Frame();
    // The scaling is centred on x = 640, so at half size the view's centre moves from 900 to 640 +
    // 260 * 0.5 = 770. The view then covers 720 to 820 and leaves 900 black. At full size it
    // covers 800 to 1000, and 770 is black instead.
    EXPECT_THAT(ColorAt(screen, {770, 360}), IsColor(kRed));
    EXPECT_THAT(ColorAt(screen, {900, 360}), IsColor(kBlack));
    scaleWindow(1);
    screen = Frame();
    EXPECT_THAT(ColorAt(screen, {770, 360}), IsColor(kBlack));
    EXPECT_THAT(ColorAt(screen, {900, 360}), IsColor(kRed));
}

TEST_F(Views3D, ATapPlaysTheNextAttackThatTheHeroHas) {
    constexpr const char* kHero = "/res/hero.assetBundles";
    constexpr const char* kClip = R"({"tracks": [{"property": "scale", "keys": [[0, [1, 1, 1]], [0.5, [1, 1, 1]]]}]})";
    PutBundle(kHero, {{"hero.prefab", R"({"components": [{"type": "Engine.ClipPlayer",
                                                          "Clips": ["f_idle", "f_attack01", "f_win"]}]})"},
                      {"f_idle.clip", kClip},
                      {"f_attack01.clip", kClip},
                      {"f_win.clip", kClip}});
    const auto view = Place<UEHero3D>({300, 360});
    view->Show(kHero, 0, 1);
    RunFrames(6);
    view->AppendEvents();
    auto& player = *view->heroObject->Get<engine::ClipPlayer>();
    // The third tap comes back to the first attack: the hero has just two clips to choose from
    // besides the idle one. Going back to idle before each tap makes sure that IsPlaying is true
    // because of that tap and not the one before.
    for (const char* attack : {"f_attack01", "f_win", "f_attack01"}) {
        player.Play("f_idle");
        Tap(Point2D(300, 360));
        EXPECT_TRUE(player.IsPlaying(attack)) << attack;
    }
    player.Play("f_idle");
    // The last tap played f_attack01, so f_win is what another tap would start. A drag must not
    // count as one.
    Drag({300, 360}, {280, 360}, 2);
    EXPECT_FALSE(player.IsPlaying("f_win"));
}

TEST_F(Views3D, AnEffectEndsOnTimeAndALateOneIsDropped) {
    int finished = 0;
    const auto view = Place<UEImageBox3dEffect>({200, 150}), gone = Place<UEImageBox3dEffect>({900, 500});
    view->playFinishCallback = [&] { ++finished; };
    view->playEffect(kCube, 0.3f);
    gone->playEffectLoop(kCube, 1);
    // This view leaves the stage before any frame has run, so its effect arrives during the six
    // frames below and finds no camera to show it.
    gone->RemoveFromParent(true);
    RunFrames(6);
    EXPECT_THAT(ColorAt(Frame(), {200, 150}), IsColor(kRed));
    EXPECT_TRUE(log.Contains(" camera is null !"));
    log.Clear();

    // The effect lasts 0.3 seconds, so 0.4 more are enough for it to end, report once and let go
    // of its object.
    RunSeconds(0.4f);
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(view->effectObject);
}

class ExtraActions : public FormsTest {
protected:
    template <class T>
    Ref<T> Lasting(float seconds) {
        const auto action = MakeRef<T>();
        action->SetDuration(seconds);
        return action;
    }

    /// What `read` gives after each step, until the action ends or there have been `most`.
    template <class Read>
    std::vector<float> Trace(const Ref<ActionBase>& action, float step, size_t most, Read read) {
        std::vector<float> values;
        // Reading comes after the step and before the next check, so the value at which the action
        // ends is still recorded. `most` bounds actions that never end; such an action stays on
        // the node afterwards.
        for (node->AddAction(action); node->HasAction(action) && values.size() < most; values.push_back(read()))
            node->UpdateAction(step);
        return values;
    }

    using Values = std::vector<float>;
    Ref<UECanvasEx> node = MakeRef<UECanvasEx>();
};

TEST_F(ExtraActions, AMoveFollowsTheTimeScaleToItsEnd) {
    const auto move = [&] {
        node->SetX(0);
        const auto action = Lasting<MoveActionEx>(1);
        action->SetTargetX(100);
        return action;
    };
    engine::Time::SetScale(2);
    RunFrames();
    // The duration is stretched by the time scale: at scale 2 one second takes 2 units of step, so
    // each 0.5 moves a quarter of the way, 25 of 100.
    EXPECT_EQ(Trace(move(), 0.5f, 9, [&] { return node->X(); }), (Values{25, 50, 75, 100}));

    const auto slowed = move();
    node->AddAction(slowed);
    // At scale 2 this is 1.5 of 2, so the move is not over. Back at scale 1 the total of 1.6
    // exceeds the duration of 1, and the move must end on its target, not beyond it.
    node->UpdateAction(1.5f);
    engine::Time::SetScale(1);
    RunFrames();
    node->UpdateAction(0.1f);
    EXPECT_TRUE(slowed->IsEnd());
    EXPECT_EQ(node->X(), 100);
}

TEST_F(ExtraActions, TurnsShakesAndRoundTripsRepeat) {
    const auto angle = [&] { return node->GetRotate(); };
    const auto turn = Lasting<RotateAction>(1);
    turn->Rotate = 360;
    turn->RepeatTimes = 2;
    // Two steps make one round. The first round ends on 0, as the next one starts over, while the
    // last stays on 360.
    EXPECT_EQ(Trace(turn, 0.5f, 9, angle), (Values{180, 0, 180, 360}));

    const auto shake = Lasting<ShakeAction>(1);
    shake->StartRotate = -8;
    shake->TargetRotate = 8;
    shake->DelayTime = 0.75f;
    shake->CurrentCycle = 1;
    // Fourteen steps of 0.25 make 3.5 seconds, and the limit of 20 is not reached, so the shake
    // ends by itself. It stops on TargetRotate, 8, though its swing was at -4 one step before.
    EXPECT_EQ(Trace(shake, 0.25f, 20, angle), (Values{-4, -4, 4, 0, -4, 0, -4, 0, 4, 8, 4, 0, -4, 8}));

    const auto trip = Lasting<MoveRoundAction>(1);
    trip->TargetX = 100;
    // A round trip has no end of its own, so here the limit of 5 stops the trace.
    EXPECT_EQ(Trace(trip, 0.5f, 5, [&] { return node->X(); }), (Values{50, 100, 50, 0, 50}));
}

TEST_F(ExtraActions, ScaleAndProgressDriveTheirOwnWidgets) {
    const auto zoom = Lasting<ScaleActionEx>(1);
    zoom->ScaleX = 3;
    EXPECT_EQ(Trace(zoom, 0.5f, 9, [&] { return node->GetScaleX(); }), (Values{2, 3}));
    // The zoom changes the canvas's own scale and must leave the one that it inherits from
    // DisplayNode alone.
    EXPECT_EQ(node->DisplayNode::ScaleX(), 1);

    const auto gauge = Show("gallery/gallery")->GetUI<UEGauge>("morale");
    const auto fill = Lasting<ProgressAction>(1);
    fill->TargetPercent = 1.2f;
    gauge->AddAction(fill);
    gauge->UpdateAction(1);
    // A target of 1.2 is more than a full gauge, and the text must stop at 100%.
    EXPECT_EQ(gauge->Text(), "100%");

    const auto withoutText = MakeRef<UEGauge>();
    const auto half = Lasting<ProgressAction>(1);
    half->TargetPercent = 0.5f;
    withoutText->AddAction(half);
    withoutText->UpdateAction(1);
    EXPECT_EQ(withoutText->Percent(), 0.5f);

    node->AddAction(Lasting<ProgressAction>(1));
    node->UpdateAction(0.5f);
    EXPECT_FALSE(node->HasAction("ProgressAction")) << "no gauge";
    EXPECT_THAT(log.Errors(), testing::ElementsAre(testing::HasSubstr("only on a gauge")));
    log.Clear();
}

TEST_F(ExtraActions, WhatCannotTurnIsNamed) {
    const auto plain = MakeRef<UEImageBox>();
    plain->SetEditName("img_star");
    plain->AddAction(Lasting<ShakeAction>(1));
    plain->AddAction(Lasting<RotateAction>(1));
    // Both messages come from AddAction, without a single update. The first is matched by its
    // action and the second by the edit name of the widget.
    EXPECT_THAT(log.Errors(), testing::ElementsAre(testing::HasSubstr("ShakeAction does nothing to the"),
                                                   testing::HasSubstr("\"img_star\"")));
    log.Clear();
}

}  // namespace
}  // namespace tarvex::test
