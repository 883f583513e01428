/*
 * Turns touches on the city into presses on its buildings and shows each building as normal,
 * selected or locked. RegionUIForm casts a ray when a touch begins and holds the building it hits;
 * moving too far, pinching or leaving lets go of it, and a touch that ends with it still held is a
 * click. The click then either shows why the feature is locked or raises onClick. The same touches
 * go on to LookCity for the camera. After config changes, refreshModuleConfig must be called for
 * the titles to follow.
 */
#include "game/shell/city/building_menu.h"

#include "app/lang_manager.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "game/data/tables/role_tables.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/shell/city/look_city.h"
#include "game/toolkit/forms/tip.h"
#include "game/toolkit/player/red_dot_manager.h"
#include "platform/engine/input/input.h"
#include "platform/engine/input/input_focus.h"
#include "platform/skeleton/skeleton.h"
#include "platform/tween/tween.h"
#include "ui/core/sound/sound_manager.h"

namespace tarvex::game {
namespace {

using engine::Entity;

/// That of "citynew_", which is cut off whatever the prefix is.
constexpr size_t kPrefixLength = 8;
constexpr float kPressSeconds = 0.3f;
constexpr float kPressedScale = 1.1f;
/// A finger that moves further drags, and no longer presses.
constexpr float kPressSlack = 10;

constexpr const char* kIdleClip = "animation";
// Played once on selection; kSelectedClip is queued behind it and loops.
constexpr const char* kSelectClip = "xuanzhong";
constexpr const char* kSelectedClip = "xuanzhongzhong";

void Show(const engine::Handle<Entity>& part, bool show) {
    if (part) part->SetActive(show);
}

BuildingMenu* BuildingUnderPointer() {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera) return nullptr;
    const auto hit = engine::Raycast(camera->RayThrough(engine::Input::PointerPosition()), camera->Far);
    // Only the entity that was hit is asked, so a collider on a building's child gives no
    // building.
    return hit ? hit->entity->Get<BuildingMenu>() : nullptr;
}

}  // namespace

void BuildingMenu::Describe() {
    using T = BuildingMenu;
    Class<T, Component>("BuildingMenu")
        .Field("onClick", &T::onClick)
        .Field("title_n", &T::title_n)
        .Field("menuName", &T::menuName)
        .Field("config", &T::config)
        .Method("playSelect", &T::playSelect)
        .Method("RegisterRedDot", &T::RegisterRedDot)
        .Method("OnTouchBegin", &T::OnTouchBegin)
        .Method("OnTouchEnd", &T::OnTouchEnd)
        .Method("OnTouchClick", &T::OnTouchClick)
        .Method("getMenuTips", &T::getMenuTips)
        .Method("refreshModuleConfig", &T::refreshModuleConfig)
        .Method("OpenModuleState", &T::OpenModuleState)
        // Scripts may call it, but titles move with their buildings.
        .Method("OnCameraMove", [](T&, const Value&) {});
    Class<RegionUIForm, ui::DisplayNode>("RegionUIForm").Field("lookcity", &RegionUIForm::lookcity);
}

void BuildingMenu::OnCreate() {
    const Entity& self = GetEntity();
    defaultScale_ = self.LocalScale();
    selectLight_ = self.FindChild("select_jiuguan");
    reddot_ = self.FindChild("reddot");
    Show(reddot_, false);
    // A name no longer than the prefix has no x to look for; the titles and the figure then stay
    // empty.
    if (self.Name().size() <= kPrefixLength) return;

    // "citynew_shop" gives "shop", and so the children "shop", "shop_d", "shop_p" and
    // "build_shop".
    const std::string name = self.Name().substr(kPrefixLength);
    title_n = self.FindChild(name);
    title_d_ = self.FindChild(name + "_d");
    title_p_ = self.FindChild(name + "_p");
    if (const Entity* build = self.FindChild("build_" + name)) figure_ = build->Get<skeleton::Skeleton>();
    Animate(kIdleClip, true);
}

void BuildingMenu::Animate(const std::string& clip, bool loop) {
    if (figure_ && figure_->HasClip(clip)) figure_->Play(clip, loop);
}

void BuildingMenu::playSelect(bool value) {
    if (!title_p_) return EngineLog::Error("missing pressed menu:" + menuName);
    // Comes before the test for the lock, so the light follows the selection even on a locked
    // building, whose titles and figure stay as they are.
    Show(selectLight_, value);
    if (title_d_ && title_d_->ActiveSelf()) return;

    Animate(value ? kSelectClip : kIdleClip, !value);
    if (value && figure_ && figure_->HasClip(kSelectedClip)) figure_->Queue(kSelectedClip, true);
    Show(title_p_, value);
    Show(title_n, !value);
}

void BuildingMenu::refreshModuleConfig() {
    if (!title_d_) return EngineLog::Warning("missing disable menu:" + menuName);
    const bool locked = !config || config->notShowName();
    // There is no field for the selection: the pressed title, which playSelect shows, serves as
    // its record.
    const bool isSelected = title_p_ && title_p_->ActiveSelf();
    Show(title_d_, locked);
    Show(title_n, !locked && !isSelected);
}

void BuildingMenu::RegisterRedDot(int dottype) {
    if (reddot_) ui::RedDotManager::Instance().RegisteRedDot(dottype, ToValue(reddot_.Get()));
}

void BuildingMenu::ScaleBy(float factor) {
    // Measured from the scale saved in OnCreate, not the present one, so quick repeated presses do
    // not add up: 2 goes to 2.2 and back to 2.
    tween::ScaleTo(GetEntity(), defaultScale_ * factor, {.time = kPressSeconds});
}

void BuildingMenu::OnTouchBegin() {
    ScaleBy(kPressedScale);
}

void BuildingMenu::OnTouchEnd() {
    ScaleBy(1);
}

void BuildingMenu::OnTouchClick() {
    // RegionUIForm has ended the press already, but a script may call this method directly.
    OnTouchEnd();
    ui::SoundManager& sounds = ui::SoundManager::GetInstance();
    sounds.PlaySound(sounds.GetDefaultBtnSound());
    if (const auto tips = getMenuTips()) return ui::Tip::Toast(*tips);
    onClick(this);
}

std::optional<std::string> BuildingMenu::getMenuTips() const {
    using app::LangManager;
    constexpr auto kRole = app::LangMsgType::ROLE;
    if (!config) return std::nullopt;
    if (!config->isOpen) return LangManager::GetMsg(kRole, "menu_not_open");
    if (config->notShowName()) return LangManager::GetMsg(kRole, "menu_not_open_level", config->needLevel);
    return std::nullopt;
}

void BuildingMenu::OpenModuleState() const {
    // The lock is not tested here, so a caller that cares has to ask getMenuTips itself.
    if (config && !config->stateName.empty()) ScreenViewMgr::Instance().NavTo(config->stateName);
}

// ---- RegionUIForm ----

void RegionUIForm::TouchBegin(const ui::VxTouch& touch) {
    ReleaseBuilding();
    pressDownPosition_ = {touch.GlobalX, touch.GlobalY};
    hitBuildingMenu_ = BuildingUnderPointer();
    if (hitBuildingMenu_) hitBuildingMenu_->OnTouchBegin();
    if (lookcity) lookcity->OnDragBegin();
}

void RegionUIForm::TouchMove(const ui::VxTouch& touch) {
    const float distance = glm::distance(pressDownPosition_, {touch.GlobalX, touch.GlobalY});
    // Measured from where the finger came down: 6 across and 8 down is 10 and still presses, 6 and
    // 9 is about 10.8 and lets go. Moving back does not bring the press back.
    if (distance > kPressSlack || engine::InputFocus::IsPinch()) ReleaseBuilding();
    if (lookcity) lookcity->OnDragMove();
}

void RegionUIForm::TouchEnd(const ui::VxTouch& /*touch*/) {
    // A building let go of during the touch is null here, so a drag does not end in a click.
    if (BuildingMenu* building = ReleaseBuilding()) building->OnTouchClick();
    if (lookcity) lookcity->OnDragEnd();
}

void RegionUIForm::TouchOut(const ui::VxTouch& /*touch*/) {
    ReleaseBuilding();
    if (lookcity) lookcity->OnDragEnd();
}

BuildingMenu* RegionUIForm::ReleaseBuilding() {
    BuildingMenu* building = std::exchange(hitBuildingMenu_, nullptr).Get();
    if (building) building->OnTouchEnd();
    return building;
}

}  // namespace tarvex::game
