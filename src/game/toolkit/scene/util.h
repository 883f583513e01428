#pragma once

#include <string>

#include "core/util/multicast.h"
#include "platform/engine/scene/entity.h"
#include "ui/widgets/child_search.h"

namespace tarvex::engine {
class Camera;
}
namespace tarvex::lua {
class LuaFunction;
}
namespace tarvex::widgets {
class ImageBox;
class Root;
class WidgetCamera;
}  // namespace tarvex::widgets

namespace tarvex::ui {

class Image;

/// How screens and scripts reach the engine's scene: its cameras and named roots, conversions between its spaces, and
/// a few flags that they share. The scene must bring "UI Root" and "UI Root/Camera"; what needs a missing camera or
/// root throws. Frame thread only.
class Util {
public:
    using Vec3 = engine::Vec3;

    /// What screens, battles and scripts leave for each other.
    struct Shared {
        /// For the scripts' own use.
        Vec3 finalPosition{0};
        Vec3 finalWgtPosition{0};
        bool famousVisit = false;
        /// Draws 3D effects over the interface.
        Handle<engine::Camera> uIEffectCamera;
        /// The battle stage that shows, and the one being loaded.
        Handle<Entity> CurrentRoot, NextRoot;
        /// A replayed duel cannot be skipped.
        bool notSkipSoloReport = true;
        Vec3 battleCameraPiosition{15, 32.50971f, -44.34703f};
        /// Called once each, as a duel outside a battle begins and ends.
        Ref<lua::LuaFunction> callbackInvisilbel, callbackVisible;
        /// A zone's y runs against the engine's z, from this far edge.
        int zoneheight = 20;
        /// The battle units that are still loading.
        int LoadingCount = 0;
        /// The role's level has changed, so the city's menus are stale.
        bool needRefreshModule = false;
        /// (isPause, isPauseFrame)
        Multicast<bool, bool> BattlePauseEvent;
    };

    /// The visible width of the battle scene.
    static constexpr float sceneWidth = 16.03996f;

    static void Describe();
    static Shared& State();

    // Widgets and cameras. The first four are null while the scene has none.

    static Entity* WgtRoot();
    static widgets::Root* UIRoot();
    static widgets::WidgetCamera* UICamera();
    /// The one that was set, or else that of the entity "UiEffectCamera".
    static engine::Camera* UIEffectCamera();
    static void SetUIEffectCamera(engine::Camera* camera);
    static void ShowUIEffectCamera(bool show);
    static int GetUIEffectCameraLayer();
    static Vec3 ConvertToUIEffectCameraPos(Vec3 pos);
    static void SetUICameraSize(float size);
    /// Whether a widget is taking text.
    static bool isInputGUI();
    /// Switches the main camera's `BlurBackground`.
    static void EnableBlur(bool enable);

    // Conversions. Widget positions count from the middle of the screen.

    /// The screen point of a widget.
    static Vec3 GetWgtScreen(const Entity& widget) { return GetScrenPos(widget.Position()); }
    static Vec3 GetScrenPos(Vec3 pos);
    static Vec3 GetWgtPositionScale(Vec3 screenPos);
    /// Of a point of the scene.
    static Vec3 GetWgtPosition(Vec3 position);
    static Vec3 GetWgtPosition(const Entity& widget) { return GetWgtPositionScale(GetWgtScreen(widget)); }
    static Vec3 GetScrFromWgtScale(Vec3 posOffset);
    /// Of a screen point whose `y` counts from the top.
    static Vec3 GetWorldPosition(float x, float y, float z);
    static Vec3 GetWorldPositionFromWgt(const Entity& widget, float z);
    static float getCameraFOV(float currentFOV);
    /// Between a zone's positions and the scene's.
    static Vec3 GetK3DPosByUnitCell(float x, float y);
    static engine::Vec2 GetUnitPosByK3DPos(Vec3 V3Pos);

    // The main camera

    /// The field of view of a battle on this screen.
    static float ajustDpi();
    static float battlefieldOfView();
    /// Sets up the view of the formation or else, outside the city, that of a battle.
    static void ChangeCamera(bool isMainCity, bool isFormation);
    /// Only the battle's field of view and position.
    static void SetBattleCamera();

    // Named roots. Those whose names start with "Const" outlast a battle.

    static Entity& GetRoot(const std::string& name);
    static void clearBattle();
    /// Tells the pooled objects in the tree before it destroys it.
    static void ReleaseDestroy(Entity* target);
    static void clearRoot(const std::string& rootName);
    static void AutoColectLootItem();
    static Entity& SpellEffectRoot();
    /// The entity that carries the game's managers; null while the scene has none.
    static Entity* Systems();

    // Trees. A missing entity is logged and changes nothing.

    /// That component of the shallowest entity whose name matches; null, with a warning, when there is none.
    static engine::Component* getChildControl(const Type& type, const std::string& name, Entity* root,
                                              MatchPattern mode);
    /// Puts `clone` where `cloneParent` is, unturned and unscaled; with `isSameParent`, also beside it in the tree.
    static void NormalizeClonePosition(Entity* clone, Entity* cloneParent, bool isSameParent);
    /// Gives `clone` the local rotation and scale of `cloneParent`, and its world position as the local one.
    static void NormalizeClone(Entity* clone, Entity* cloneParent, bool isSameParent);
    static void Normalize(Entity* target, Vec3 position, Vec3 euler, bool isGlobal);
    static void Normalize(Entity* target, Entity* parent, bool isGlobal);
    /// Scales evenly until x is 1 or -1.
    static void NormalizeScale(Entity* target);
    /// Without `isForce` it skips each branch whose top is on that layer already.
    static void setLayer(Entity* target, int layer, bool isForce);

    // The interface's images on widgets and models

    static void SetWgtTextureForString(widgets::ImageBox* widget, const std::string& text, float size,
                                       uint32_t fontcolor, uint32_t borderColor);
    /// Without an image the widget is emptied.
    static void SetWgtTexture(widgets::ImageBox* widget, const Ref<Image>& image);
    static void SetMainTexture(Entity* target, const Ref<Image>& image);

    // Battles

    /// A handler's error is logged, and ends the call.
    static void ExcBattlePauseEvent(bool isPause, bool isPauseFrame);
    /// One unit has been loaded.
    static void isLoadedAll();
    /// Whether that place of a formation fights duels.
    static bool inSoloPos(int index) { return index >= 3 && index <= 5; }

    /// Shows a developer's message in a dialog.
    static void PopDebugError(const std::string& msg);
};

}  // namespace tarvex::ui
