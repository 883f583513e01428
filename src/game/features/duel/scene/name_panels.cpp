/*
 * Floats damage figures and words over a duellist, and in the full duel shows his HP bar for a
 * moment. Setup comes first: it finds the bone to follow, keeps the cameras and hides the label
 * patterns. Each call that shows something then moves the whole panel to the head and clones a
 * pattern, and the clone removes itself when its tweens are done. Between those calls the code
 * here does not move the panel, so it doesn't follow a running rider.
 */
#include "game/features/duel/scene/name_panels.h"

#include "core/reflection/describe_fields.h"
#include "game/features/duel/rules/player_struct.h"
#include "game/toolkit/scene/widget_layer.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/time.h"
#include "platform/widgets/label.h"
#include "platform/widgets/slider.h"
#include "platform/widgets/tweens.h"
#include "platform/widgets/widget_camera.h"
#include "ui/widgets/manager.h"

namespace tarvex::game {
namespace {

using engine::Entity;
using engine::Vec3;

constexpr float kNumberSize = 30;
constexpr float kHitScale = 1.5f, kCriticalScale = 2;
/// Of the HP bar, in real seconds.
constexpr float showTime = 1;

// Null also when the widget exists but carries another class than Panel, since the cast then
// fails.
template <class Panel>
Panel* ShowPanel(const char* name) {
    return dynamic_cast<Panel*>(ui::WgtExtraMan::Instance().showWidget(name, {}, false, /*isUI=*/true));
}

}  // namespace

void DuelNamePanel::Describe() {
    using T = DuelNamePanel;
    TARVEX_WITH_FIELDS((Class<T, WgtExtraWidget>("DuelNamePanel")), T, labHP, sldHP, labTemplate, labTemplateParry,
                       hurtFont, uiFont, buffDown, buffUp, numberHeightOffset);
    Class<OneVsOneNamePanel, T>("OneVsOneNamePanel");
    Class<OneVsOneNamePanel2, T>("OneVsOneNamePanel2");
}

// A model without the bone is followed by its own origin, so the anchor is set either way. The
// patterns stay hidden for good; Float switches on only their copies.
void DuelNamePanel::Setup(Entity& model, Scene_Effect& cameras) {
    Entity* const head = ui::getChildBone(model, "Head_Buff");
    anchorPoint_ = head ? head : &model;
    cameras_ = cameras;
    for (const auto& label : {labTemplate, labTemplateParry, labHP}) ui::ShowPart(label, false);
    ui::ShowPart(sldHP, false);
}

void DuelNamePanel::resetHpPos() {
    if (!anchorPoint_ || !cameras_) return;
    GetEntity().SetPosition(GetWgtPosByTrasPos(anchorPoint_->Position() + engine::kUp * numberHeightOffset));
}

// Goes through pixels: the duel's camera turns the place into a screen point, and the interface's
// camera turns that back into a place of its own world. The depth is dropped on the way. cameras_
// must be set, which resetHpPos checks first.
Vec3 DuelNamePanel::GetWgtPosByTrasPos(Vec3 position) const {
    const Vec3 pixel = cameras_->ScreenPointOf(position);
    const auto& camera = Require(Require(ui::WidgetLayer::UICamera()).GetEntity().Get<engine::Camera>());
    return camera.ScreenToWorld({pixel.x, pixel.y, 0});
}

widgets::Label* DuelNamePanel::Float(const engine::Handle<widgets::Label>& pattern, const Font& font,
                                     const std::string& text) {
    if (!pattern) return nullptr;
    Entity& copy = pattern->GetEntity().Clone(pattern->GetEntity().Parent());
    auto& label = Require(copy.Get<widgets::Label>());
    label.Typeface = font;
    label.Text = text;
    copy.SetActive(true);
    At(copy.GetAll<widgets::PositionTween>(), 1)->Finished.Add([&copy] { copy.Destroy(); });
    return &label;
}

// A critical hit differs only in how far the copy grows: 120 becomes "-120" in size 30 either way,
// swelling to 1.5 or, if critical, to 2.
void DuelNamePanel::FloatNumber(int hurt, bool isCritical) {
    widgets::Label* const label = Float(labTemplate, hurtFont, fmt::format("-{}", hurt));
    if (!label) return;
    const float scale = isCritical ? kCriticalScale : kHitScale;
    label->FontSize = kNumberSize;
    // The pictures of the figures bring their own outline.
    label->Effect = widgets::TextEffect::None;
    Require(label->GetEntity().Get<widgets::ScaleTween>()).To = {scale, scale, 1};
}

void DuelNamePanel::showSoloSkillHurtNum(const std::string& desc) {
    resetHpPos();
    Float(labTemplate, buffUp, desc);
}

// ---- The short duel's ----

OneVsOneNamePanel2* OneVsOneNamePanel2::Show() {
    return ShowPanel<OneVsOneNamePanel2>("onevsone_panel_name2");
}

void OneVsOneNamePanel2::showHurt(int hurt) {
    resetHpPos();
    FloatNumber(hurt, /*isCritical=*/false);
}

// ---- The full duel's ----

OneVsOneNamePanel* OneVsOneNamePanel::Show() {
    return ShowPanel<OneVsOneNamePanel>("onevsone_panel_name");
}

void OneVsOneNamePanel::showHurt(const ActionStruct& action) {
    resetHpPos();
    showHitHpNum(action);
    freshHP(action.Player->Info());
}

// A buff's text takes precedence over any figure. A parry that lets 30 through shows both "-30"
// and its word, while one with no damage shows nothing. The dodge word needs a damage of 0.
void OneVsOneNamePanel::showHitHpNum(const ActionStruct& action) {
    const Damage& hit = *action.damage;
    if (hit.buff) {
        Float(labTemplate, hit.redbg ? buffUp : buffDown, hit.buff->desc);
    } else if (hit.damage != 0) {
        if (hit.damage > 0) FloatNumber(hit.damage, hit.crit);
        if (action.Type == ACTION_P_PARRY) Float(labTemplateParry, uiFont, "格挡");
    } else if (action.Type == ACTION_P_DODGE) {
        Float(labTemplate, uiFont, "闪避");
    }
}

void OneVsOneNamePanel::freshHP(const PlayerInfo& info) {
    // A blow may take more than was left, so -15 of 200 reads "0/200".
    if (labHP) labHP->Text = fmt::format("{}/{}", std::max(info.Hp(), 0), info.MaxHp());
    if (sldHP) sldHP->SetValue(info.HpScale());
    ui::ShowPart(sldHP, true);
    isShow_ = true;
    // Each further hit pushes the deadline back, so the bar stays until a full second has passed
    // without one.
    disVisiableTime_ = engine::Time::RealNow() + showTime;
}

void OneVsOneNamePanel::OnUpdate() {
    if (!isShow_ || engine::Time::RealNow() <= disVisiableTime_) return;
    isShow_ = false;
    ui::ShowPart(sldHP, false);
}

}  // namespace tarvex::game
