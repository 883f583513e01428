#pragma once

#include <optional>
#include <string>

#include "core/util/multicast.h"
#include "platform/engine/scene/entity.h"
#include "ui/core/display/display_node.h"

namespace tarvex::data {
class ModuleConfig;
}

namespace tarvex::skeleton {
class Skeleton;
}

namespace tarvex::game {

class LookCity;

/// Makes a building of the city the way into a feature. For an entity "citynew_x" it drives these children, each of
/// which may be missing: the titles "x", "x_d" (locked) and "x_p" (selected), the light "select_jiuguan", the badge
/// "reddot" and the figure "build_x". Frame thread only.
class BuildingMenu final : public engine::Component {
public:
    /// Not raised while the feature is locked.
    Multicast<BuildingMenu*> onClick;
    engine::Handle<engine::Entity> title_n;
    std::string menuName;
    /// Without one, the building looks locked but can be clicked.
    Ref<data::ModuleConfig> config;

    static void Describe();

    void playSelect(bool value);
    /// Shows the normal or the locked title.
    void refreshModuleConfig();
    void RegisterRedDot(int dottype);

    void OnTouchBegin();
    void OnTouchEnd();
    void OnTouchClick();
    /// Why the feature is locked, if it is.
    std::optional<std::string> getMenuTips() const;
    void OpenModuleState() const;

private:
    void OnCreate() override;
    void OnDestroy() override { onClick.Clear(); }
    void ScaleBy(float factor);
    void Animate(const std::string& clip, bool loop);

    engine::Handle<engine::Entity> title_d_, title_p_, selectLight_, reddot_;
    engine::Handle<skeleton::Skeleton> figure_;
    engine::Vec3 defaultScale_{1};
};

/// Takes the touches that fall through the interface, as the stage's HUD filter, and turns them into presses on
/// buildings and drags of the camera.
class RegionUIForm final : public ui::DisplayNode {
public:
    engine::Handle<LookCity> lookcity;

    void TouchBegin(const ui::VxTouch& touch) override;
    void TouchMove(const ui::VxTouch& touch) override;
    void TouchEnd(const ui::VxTouch& touch) override;
    void TouchOut(const ui::VxTouch& touch) override;

private:
    /// Gives the building that was pressed, if any.
    BuildingMenu* ReleaseBuilding();

    engine::Handle<BuildingMenu> hitBuildingMenu_;
    engine::Vec2 pressDownPosition_{0};
};

}  // namespace tarvex::game
