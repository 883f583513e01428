/*
 * Shows a tutorial hint that points at a control, with an optional text bubble, and reports its
 * step as done when it closes. `Show` first takes a hold on the battle or the duel if the hint is
 * forced, and then places the pointer and the bubble around the target. `HitTest` watches the
 * touches and decides which one closes the hint. `OnClose` completes the step, and `Dispose` gives
 * up the hold so that the fight goes on.
 */
#include "game/battle/hud/guide_release_skill.h"

#include "app/lua/tarvex_lua_engine.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/features/duel/duel.h"
#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "game/toolkit/scene/widget_layer.h"
#include "platform/engine/render/screen.h"
#include "platform/lua/lua_state.h"
#include "ui/core/cell/cpj_resource.h"
#include "ui/core/editor/elements.h"
#include "ui/render/stage/tarvex_ui_editor.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::battle {
namespace {

using ui::Point2D;

/// Half the side of the square that answers a forced hint.
constexpr float kReach = 44;
// From the control.
constexpr Point2D kPointerOffset{-97, -115}, kTipOnTheLeft{-560, -125}, kTipOnTheRight{43, -120};
/// From the picture that it replaces.
constexpr Point2D kGlowOffset{28, 25};
constexpr float kGlowScale = 1.25f;

// Without a battle there is nothing to hold, and the hint is shown all the same.
std::shared_ptr<void> HoldBattle() {
    const auto battle = BattleMgr::Instance().clientBattle;
    return battle ? battle->Hold() : nullptr;
}

std::shared_ptr<void> HoldDuel() {
    using game::DuelCues;
    DuelCues::ExcBattlePauseEvent(true, true);
    // The pointer owns no object: it exists for its deleter, which sends the event that resumes
    // the duel when the last copy goes. The singleton's address just gives it something to carry.
    return {&DuelCues::Instance(), [](DuelCues*) { DuelCues::ExcBattlePauseEvent(false, false); }};
}

void Place(ui::UICompment& element, const Point2D& origin, const Point2D& offset) {
    element.SetLocation(origin.x + offset.x, origin.y + offset.y);
}

}  // namespace

Ref<GuideReleaseSkill> GuideReleaseSkill::ShowAt(const engine::Entity& widget, const char* guideKey, bool force,
                                                 std::string tip) {
    const engine::Vec3 pixel = ui::WidgetLayer::GetWgtScreen(widget);
    const auto hint = MakeRef<GuideReleaseSkill>(game::GuideUtil::GetGuideConstantsInt(guideKey), pixel.x,
                                                 engine::Screen::Size().y - pixel.y, force, false, std::move(tip));
    hint->Show();
    return hint;
}

std::string GuideReleaseSkill::TipOf(int word) {
    // A `word` of 12 gives the chunk `return DataManager.role:GetGuideWordById(12)`, whose result
    // becomes the text of the tip.
    const std::string chunk = fmt::format("return DataManager.role:GetGuideWordById({})", word);
    return app::TarvexLuaEngine::Lua()->DoString(chunk).ToString();
}

void GuideReleaseSkill::CloseAndForget(Weak<GuideReleaseSkill>& hint) {
    // Empties the caller's reference before closing, so code that runs during `Close` no longer
    // finds the hint there.
    const auto open = std::exchange(hint, {}).Lock();
    if (open && !open->IsDispose()) open->Close();
}

void GuideReleaseSkill::OnInit() {
    SetTouchPassHere(true);
    // The pointer lies on the control, and the bubble may lie on others.
    root->SetEnable(false);
    SetShown("cav_hua", false);
    SetShown("cav_pos", false);
}

void GuideReleaseSkill::Show() {
    // A forced hint of a duel always holds the duel. A forced hint of a battle holds it too,
    // except at the steps of `PointsAtSwitch`, where the battle runs on. Hints that are not forced
    // hold nothing.
    if (force_ && (onevsone_ || !PointsAtSwitch())) hold_ = onevsone_ ? HoldDuel() : HoldBattle();
    Form::Show();
    if (PointsAtSwitch()) ShowGlow();

    // `target_` stays in global coordinates because `HitTest` compares touches with it; only the
    // placing uses the local point.
    const Point2D at = root->GlobalToLocal(target_).value_or(target_);
    Place(*Get("cav_dianji"), at, kPointerOffset);
    if (!tip_.empty()) ShowTip(at);
}

void GuideReleaseSkill::ShowGlow() {
    const auto project =
        ui::TarvexUIEditor::Instance().CreateAtlas("tarvex/effect/ui_zhandou_dazhao/output/ui_zhandou_dazhao.xml");
    const auto still = Get("img_tx");
    const auto glow = MakeRef<ui::UEImageBox>();
    glow->Layout()->InitFromSprite(ui::SkinStyle::SPRITE, project->GetSpriteMeta("ui_zhandou_dazhao"), 0);
    Place(*glow, {still->X(), still->Y()}, kGlowOffset);
    glow->SetScaleX(kGlowScale);
    glow->SetScaleY(kGlowScale);
    glow->PlayAnimate(0, -1);
    Get("cav_dianji")->AddChild(glow);
    // Hidden only now, after its position has served to place the glow.
    still->SetVisible(false);
}

void GuideReleaseSkill::ShowTip(const Point2D& at) {
    Get<ui::UITextBox>("tbx_hua")->SetText(tip_);
    const auto bubble = Get("cav_hua");
    const bool belongsLeft = IsStep("GUIDE_INDEX_SOTRY_SKILL") || IsStep("GUIDE_INDEX_SOTRY_FROMATE");
    const bool belongsRight = IsStep("GUIDE_INDEX_STROY_ONEVSONE_1") || IsStep("GUIDE_INDEX_STROY_ONEVSONE_4");
    // At any other step the bubble stays where the layout has it, and neither side picture is
    // switched on.
    if (belongsLeft || belongsRight) {
        // It takes the other side of a control that stands too near the screen's edge.
        const bool fitsLeft = at.x + kTipOnTheLeft.x >= 0;
        const bool fitsRight = at.x + kTipOnTheRight.x + bubble->Width() <= ui::UIStage::SCREEN_WIDTH;
        // A left tip needs 560 units of room: a control at x 600 puts the bubble at 40, while one
        // at 500 would put it at -60, so it goes right. A right tip goes left only when its own
        // width would run past the stage.
        const bool isLeft = belongsLeft ? fitsLeft : !fitsRight;
        SetShown(isLeft ? "img_you" : "img_zuo", true);
        Place(*bubble, at, isLeft ? kTipOnTheLeft : kTipOnTheRight);
    }
    bubble->SetVisible(true);
}

Ref<ui::DisplayNode> GuideReleaseSkill::HitTest(const Point2D& globalPoint) {
    // The range includes its lower end and not its upper: around 100 it takes 56 up to just under
    // 144.
    const auto isNear = [](float touch, float centre) { return touch >= centre - kReach && touch < centre + kReach; };
    // `Close` may drop the last other reference to this hint, and `Form::HitTest` still runs on it
    // afterwards.
    const Ref<DisplayNode> keepAlive = Self();
    // A hint that is not forced closes at whatever point is tested, and a forced one only within
    // reach of its target on both axes.
    if (!force_ || (isNear(globalPoint.x, target_.x) && isNear(globalPoint.y, target_.y))) Close();
    return Form::HitTest(globalPoint);
}

void GuideReleaseSkill::OnClose() {
    Form::OnClose();
    // Runs for every way of closing, so a hint closed through `CloseAndForget` completes its step
    // as well.
    game::CompleteStep(guideIndex_);
}

void GuideReleaseSkill::Dispose() {
    Form::Dispose();
    // Let go here and not in the destructor, so a reference that someone still keeps to the hint
    // cannot hold up the fight.
    hold_ = nullptr;
}

bool GuideReleaseSkill::IsStep(const char* guideKey) const {
    return guideIndex_ == game::GuideUtil::GetGuideConstantsInt(guideKey);
}

bool GuideReleaseSkill::PointsAtSwitch() const {
    return IsStep("GUIDE_INDEX_AUTO_FIGHT") || IsStep("GUIDE_INDEX_SPEED_UP");
}

}  // namespace tarvex::battle
