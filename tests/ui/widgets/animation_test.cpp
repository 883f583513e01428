/*
 * Steps a simulated clock and checks what animated labels, notice boards and effects show at
 * chosen moments. The label tests build entities from JSON, advance time by seconds, frames or
 * single steps, then read text, tint and scale back. The effect tests run on the plain app
 * fixture, so they register the widget extensions themselves before showing or scripting anything.
 * Expected values depend on elapsed time, so changing a step length means reworking the checks
 * after it.
 */
#include "extension_fixture.h"
#include "platform/lua/lua_state.h"
#include "support/app/app_test.h"
#include "ui/core/components/ui_compment.h"
#include "ui/widgets/animated_labels.h"
#include "ui/widgets/effects.h"

namespace tarvex::ui {
namespace {

using widgets::Label;

class AnimatedLabels : public ExtensionTest {
protected:
    AnimatedLabels() : ExtensionTest(16, 16) {}
};

TEST_F(AnimatedLabels, CountAndFlashQuickChangesAsOneSum) {
    auto& gold = *Add(R"({"components": [{"type": "Widgets.Label", "Text": "100"},
            {"type": "WgtExtraAnimNumLabel", "animLabel": "Change"}],
        "children": [{"name": "Change", "components": [{"type": "Widgets.Label"}]}]})")
                      .Get<WgtExtraAnimNumLabel>();
    // Going from 100 to 150 in one second puts the halfway value at 125; the tolerance covers a
    // frame landing slightly off the half second.
    gold.setAnimTargetValue(150, 1);
    EXPECT_EQ(gold.animLabel->Text, "+50");
    RunSeconds(0.5f);
    EXPECT_NEAR(gold.getAnimSource(), 125, 1.1f);
    // The second change arrives while the first is still counting. The flash shows the sum since
    // the original 100, so 170 gives +70 rather than +45 from the current 125.
    gold.setAnimTargetValue(170, 0);
    EXPECT_EQ(gold.animLabel->Text, "+70");
    RunFrames(3);
    EXPECT_EQ(gold.label->Text, "170");

    // The count waits half a second, then covers 5 at no less than ten a second, ignoring the slow
    // duration of 100. It therefore ends near 1.0 s, and the checks at 0.45 s and 1.05 s fall on
    // either side.
    gold.setDelayAnimTargetValue(165, 0.5f, 100);
    EXPECT_EQ(gold.animLabel->Text, "-5");
    RunSeconds(0.45f);
    EXPECT_EQ(gold.label->Text, "170");
    RunSeconds(0.6f);
    EXPECT_EQ(gold.label->Text, "165") << "never slower than ten a second";
}

TEST_F(AnimatedLabels, TypeWholeCodesPauseAfterBlanksAndEndOnACarriageReturn) {
    auto& label = AddWith<Label>(R"({"type": "Widgets.Label", "Text": "[FF0000]赵 a\r"},
                                    {"type": "WgtExtraTypeWriterEffect", "charsPerSecond": 10})");
    for (int i = 0; i < 9; ++i) {
        loop.Step(0.1f);
        // Skips the eight characters of the colour code. They must all be present from the first
        // step, since substr throws when the text is shorter than its start position.
        heard.push_back(label.Text.substr(8));
    }
    // At ten characters a second each step types one, but the blank is held for three extra steps
    // before the next letter. The effect then removes itself from the entity.
    EXPECT_THAT(heard, ElementsAre("", "赵", "赵 ", "赵 ", "赵 ", "赵 ", "赵 a", "赵 a\r", "赵 a\r"));
    EXPECT_FALSE(label.GetEntity().Get<WgtExtraTypeWriterEffect>());
}

TEST_F(AnimatedLabels, FitABoardToItsMessage) {
    // 300 is the x scale the template already gives the background, so the broadcast board keeps
    // it while the quest board shrinks to its message.
    for (const auto& [type, width] :
         {std::pair("WgtExtraQuestNoticeBoard", 56), {"WgtExtraSystemBroadcastBoard", 300}}) {
        auto& board = *Add(std::string(R"({"components": [{"type": ")") + type + R"("}], "children": [
            {"name": "panel"}, {"name": "lab_text", "components": [{"type": "Widgets.Label"}, {"type": "WgtExtraAnimColor"}]},
            {"name": "background", "children": [
                {"name": "spr_beijing", "scale": [300, 1, 1], "components": [{"type": "Widgets.Sprite"}]}]}]})")
                           .Get<NoticeBoard>();
        board.setup("捷报", {1, 0, 0}, {0, 0, 0, 0});
        RunFrames(3);
        const auto& background = *board.GetEntity().GetInTree<widgets::Sprite>();
        EXPECT_EQ(background.GetEntity().LocalScale().x, width);
        EXPECT_EQ(background.Tint, engine::Color());
        EXPECT_EQ(board.GetEntity().GetInTree<Label>()->Tint.g, width == 300 ? 0 : 1)
            << "only a broadcast holds its colour";
    }
}

TEST_F(AnimatedLabels, ReportTheFrameRateAndTheLiveObjects) {
    auto& rate = AddWith<Label>(R"({"type": "Widgets.Label"}, {"type": "WgtExtraFPSLabel"})");
    auto& objects = AddWith<Label>(R"({"type": "Widgets.Label"}, {"type": "WgtExtraDetectLeaksLabel"})");
    // One frame of 0.04 s reads as 1 / 0.04 = 25 frames a second.
    loop.Step(0.04f);
    EXPECT_THAT(rate.Text, testing::StartsWith("Fps:25.0\nSys Mem: "));
    EXPECT_EQ(rate.Tint, (engine::Color{1, 1, 0}));
    EXPECT_THAT(objects.Text, testing::StartsWith("Engine.Entity: 4\nWidgets.Label: 2\n"));

    Entity& holder = Add(R"({"components": [{"type": "Widgets.Sprite", "Sheet": "skin"}]})");
    RunSeconds(1.1f);
    EXPECT_THAT(objects.Text, testing::HasSubstr("Widgets.Atlas: 1\n"));
    // The atlas must go with the sprite that used it. Its line then vanishes instead of showing a
    // zero; 1.1 s leaves time for the list to refresh.
    holder.Destroy();
    RunSeconds(1.1f);
    EXPECT_THAT(objects.Text, testing::Not(testing::HasSubstr("Widgets.Atlas")));
}

using Effects = AppTest;

TEST_F(Effects, LastAsLongAsTheirParticlesOrClips) {
    RegisterWidgetExtensions();
    PutBundle("/res/tarvex/effect/spark.assetBundles",
              {{"spark.prefab", R"({"components": [{"type": "Engine.Particles", "Duration": 0.5}]})"}});
    PutBundle("/res/tarvex/effect/banner.assetBundles",
              {{"banner.prefab", R"({"components": [{"type": "Engine.ClipPlayer", "Clips": ["wave"]}]})"},
               {"wave.clip", R"({"length": 0.5})"}});
    for (const char* effect : {"spark", "banner"}) {
        UIEffectMono::show(effect, {1, 2, 0});
        // Both effects last 0.5 s, one by particle duration and one by clip length, so they still
        // exist here and are gone 0.2 s later.
        RunSeconds(0.5f);
        Entity& root = *Entity::Find("/ConstMaster");
        ASSERT_EQ(root.ChildCount(), 1) << effect;
        ASSERT_EQ(root.Child(0).ChildCount(), 1);
        EXPECT_EQ(root.Child(0).Child(0).Layer(), 8);
        EXPECT_THAT(root.Child(0).Child(0).Position(), IsNear(1, 2, 0));
        RunSeconds(0.2f);
        EXPECT_EQ(root.ChildCount(), 0) << effect;
    }
}

TEST_F(Effects, ZoomAComponentAroundItsCentreAndPutItBack) {
    const auto form = MakeRef<UICompment>(), star = MakeRef<UICompment>();
    form->AddChild(star);
    // A second child makes the order visible: the star must return to index 0, not to the end.
    form->AddChild(MakeRef<UICompment>());
    star->SetLocation(100, 50);
    star->setSize(20, 10);
    RegisterWidgetExtensions();
    lua::LuaState lua;
    lua.BindClasses();
    lua.Set("star", star);
    lua.DoString("UIEffects.ZoomInOut(star); UIEffects.ZoomInOut(star)");  // An impatient player taps twice.
    form->OnUpdate(0.2f);
    EXPECT_EQ(star->Parent()->ScaleX(), 3);
    // The scaling sits on a temporary parent. The star's centre stays at 100 + 20 / 2 = 110 while
    // three times as large, and the repeated call adds no further scale.
    EXPECT_EQ(star->Parent()->LocalToParent(Point2D{10, 5}).x, 110);
    form->OnUpdate(0.2f);
    EXPECT_EQ(form->NumChildren(), 2);
    EXPECT_EQ(form->GetChildIndex(star), 0);
    EXPECT_TRUE(star->X() == 100 && !star->IsDispose());
}

}  // namespace
}  // namespace tarvex::ui
