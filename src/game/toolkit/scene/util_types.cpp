/*
 * Registers the scene toolkit with reflection under the class name "Util", so that code which goes
 * by name can reach it. Describe makes one builder and passes it by reference to a helper for each
 * topic, so they all add to the same description. The fields of the one Shared object appear as
 * separate static properties that go through State() at each access. Lambdas stand in where the
 * registered form takes other types than the C++ function, or adds a step of its own.
 */
#include "app/util/scene_roots.h"
#include "app/util/transform_extensions.h"
#include "core/reflection/describe.h"
#include "core/reflection/reflection_util.h"
#include "game/toolkit/scene/light_maps.h"
#include "game/toolkit/scene/script_choices.h"
#include "game/toolkit/scene/util.h"
#include "game/toolkit/toolkit_events.h"
#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/material.h"
#include "platform/lua/lua_values.h"
#include "platform/widgets/sprite.h"
#include "platform/widgets/widget_camera.h"
#include "ui/core/graphics/image.h"
#include "ui/widgets/manager.h"
#include "zone/model/geometry/vector2.h"

namespace tarvex::ui {
namespace {

using T = Util;
using Name = const std::string&;

/// Shows a field of the shared state as a static one.
template <auto Field>
void Share(Class<T>& util, const char* name) {
    using FieldType = std::remove_reference_t<decltype(T::State().*Field)>;
    // The getter returns a copy and the setter replaces the whole field. Whoever changes only x of
    // a position that was read this way must assign the vector back.
    util.StaticProperty(
        name, [] { return T::State().*Field; }, [](FieldType value) { T::State().*Field = std::move(value); });
}

/// The component of "Systems", which is added if need be. It goes by name, since its class lies above the toolkit.
engine::Component* SystemOfClass(const char* name) {
    const Type* type = ReflectionUtil::GetType(name);
    // An unknown class name or a scene without "Systems" gives null, so the properties built on
    // this can read as null.
    if (!type || !T::Systems()) return nullptr;
    engine::Component* system = T::Systems()->Get(*type);
    // The first read adds the component and later ones find it, so merely reading such a property
    // can change the scene.
    return system ? system : &T::Systems()->Add(*type);
}

/// `maskShader` names what draws an image that has a mask, such as the grey one. By default it shows as it is.
void SetTextureAndMaskShader(widgets::ImageBox* widget, const Ref<Image>& image, Name maskShader) {
    T::SetWgtTexture(widget, image);
    if (!widget) return;
    const bool isChosen = widget->Mask && !maskShader.empty();
    // Set on every call, so a widget that showed a masked image in grey goes back to the overlay
    // shader when its next image has no mask or no shader is named.
    widget->OwnMaterial()->SetShaderName(isChosen ? maskShader : std::string(engine::shaders::kOverlay));
}

void DescribeState(Class<T>& util) {
    // The lookup sits inside the lambda and so runs at each read, not at registration, when the
    // scene may not have its "Systems" yet.
    util.StaticProperty("BattleMgr", [] { return SystemOfClass("BattleMgr"); }).StaticProperty("OneVsOneLocal", [] {
        return SystemOfClass("OneVsOneLocal");
    });
    util.StaticProperty("OneVsOneLocal2", [] {
        // Reading this property also switches the effect camera on. It tests the stored handle and
        // not UIEffectCamera(), so a camera that nobody has set is not searched for here.
        if (T::State().uIEffectCamera) T::ShowUIEffectCamera(true);
        return SystemOfClass("OneVsOneLocal2");
    });
    using S = T::Shared;
    Share<&S::finalPosition>(util, "finalPosition");
    Share<&S::finalWgtPosition>(util, "finalWgtPosition");
    Share<&S::famousVisit>(util, "famousVisit");
    // Assigning this property writes the handle directly and does not pass through
    // SetUIEffectCamera, unlike the property "UIEffectCamera".
    Share<&S::uIEffectCamera>(util, "uIEffectCamera");
    Share<&S::CurrentRoot>(util, "CurrentRoot");
    Share<&S::NextRoot>(util, "NextRoot");
    Share<&S::notSkipSoloReport>(util, "notSkipSoloReport");
    Share<&S::battleCameraPiosition>(util, "battleCameraPiosition");
    Share<&S::callbackInvisilbel>(util, "callbackInvisilbel");
    Share<&S::callbackVisible>(util, "callbackVisible");
    Share<&S::zoneheight>(util, "zoneheight");
    Share<&S::LoadingCount>(util, "LoadingCount");
    // BattlePauseEvent is the one field of Shared that is not offered as a property; scripts raise
    // it through ExcBattlePauseEvent.
    Share<&S::needRefreshModule>(util, "needRefreshModule");
}

void DescribeLightMaps(Class<T>& util) {
    // Defaults follows the method whose last arguments it fills, so keep the two together when
    // adding entries between them.
    util.StaticProperty("isHasManCityLightMap", &LightMaps::isHasManCityLightMap)
        .StaticMethod("SetMainCityLightMap", &LightMaps::SetMainCityLightMap)
        .Defaults(nullptr)
        .StaticMethod("ClearMainCityLightMap", &LightMaps::ClearMainCityLightMap)
        .StaticProperty("isHasSoloLightMap", &LightMaps::isHasSoloLightMap)
        .StaticMethod("SetSoloCityLightMap", &LightMaps::SetSoloCityLightMap)
        .Defaults(nullptr)
        .StaticMethod("ClearSoloCityLightMap", &LightMaps::ClearSoloCityLightMap)
        .StaticMethod("SetLightMap", &LightMaps::SetLightMap)
        .StaticMethod("ClearLightMap", &LightMaps::ClearLightMap);
}

void DescribeCameras(Class<T>& util) {
    // "UICamera" can only be read, while "uiCamera" has the same getter and stores what is
    // assigned in ScriptChoices. The setter of "battlefieldOfView" drops its value, so an
    // assignment is accepted but the next read still calls the function.
    util.StaticProperty("WgtRoot", &T::WgtRoot)
        .StaticProperty("UIRoot", &T::UIRoot)
        .StaticProperty("UICamera", &T::UICamera)
        .StaticProperty("uiCamera", &T::UICamera,
                        [](widgets::WidgetCamera* camera) { ScriptChoices::Instance().uiCamera = camera; })
        .StaticProperty("UIEffectCamera", &T::UIEffectCamera, &T::SetUIEffectCamera)
        .StaticProperty("WgtExtraMan", &WgtExtraMan::Instance)
        .StaticProperty("battlefieldOfView", &T::battlefieldOfView, [](float /*theScreenDecides*/) {})
        .Constant("sceneWidth", T::sceneWidth)
        .StaticMethod("ShowUIEffectCamera", &T::ShowUIEffectCamera)
        .StaticMethod("GetUIEffectCameraLayer", &T::GetUIEffectCameraLayer)
        .StaticMethod("SetUICameraSize", &T::SetUICameraSize)
        .StaticMethod("isInputGUI", &T::isInputGUI)
        .StaticMethod("EnableBlur", &T::EnableBlur)
        .StaticMethod("ajustDpi", &T::ajustDpi)
        .StaticMethod("ChangeCamera", &T::ChangeCamera)
        .StaticMethod("SetBattleCamera", &T::SetBattleCamera);
}

void DescribeConversions(Class<T>& util) {
    // Some names are registered twice with different parameters: GetScrenPos takes a widget, by
    // way of GetWgtScreen, or a point, and GetK3DPosByUnitCell takes two numbers or a cell.
    // Overload picks one C++ function where the bare name would be ambiguous.
    util.StaticMethod("ConvertToUIEffectCameraPos", &T::ConvertToUIEffectCameraPos)
        .StaticMethod("GetWgtScreen", &T::GetWgtScreen)
        .StaticMethod("GetScrenPos", &T::GetWgtScreen)
        .StaticMethod("GetScrenPos", &T::GetScrenPos)
        .StaticMethod("GetWgtPositionScale", &T::GetWgtPositionScale)
        .StaticMethod("GetWgtPosition", Overload<Vec3>(&T::GetWgtPosition))
        .StaticMethod("GetWgtPosition", Overload<const Entity&>(&T::GetWgtPosition))
        .StaticMethod("GetScrFromWgtScale", &T::GetScrFromWgtScale)
        .StaticMethod("GetWorldPosition", &T::GetWorldPosition)
        .StaticMethod("GetWorldPositionFromWgt", &T::GetWorldPositionFromWgt)
        .StaticMethod("getCameraFOV", &T::getCameraFOV)
        .StaticMethod("GetK3DPosByUnitCell", &T::GetK3DPosByUnitCell)
        .StaticMethod("GetK3DPosByUnitCell",
                      [](const zone::Vector2& cell) { return T::GetK3DPosByUnitCell(cell.x, cell.y); })
        .StaticMethod("GetUnitPosByK3DPos", [](Vec3 position) {
            // Handed out as zone::Vector2, the type that the second GetK3DPosByUnitCell takes, so
            // a script can pass the result straight back.
            const Vec2 cell = T::GetUnitPosByK3DPos(position);
            return zone::Vector2(cell.x, cell.y);
        });
}

void DescribeTrees(Class<T>& util) {
    util.StaticProperty("RootDic", &app::SceneRoots::RootDic)
        .StaticProperty("SpellEffectRoot", &T::SpellEffectRoot)
        .StaticMethod("GetRoot", &T::GetRoot)
        .StaticMethod("clearBattle", &T::clearBattle)
        .StaticMethod("ReleaseDestroy", &T::ReleaseDestroy)
        .StaticMethod("clearRoot", &T::clearRoot)
        .StaticMethod("AutoColectLootItem", &T::AutoColectLootItem)
        .StaticMethod("getChildBone",
                      [](Entity* parent, Name name, MatchPattern mode) {
                          // The search takes a reference, so a missing parent must be caught here;
                          // it gives null, as if nothing had been found.
                          return parent ? getChildBone(*parent, name, mode) : nullptr;
                      })
        .Defaults(MatchPattern::Whole)
        .StaticMethod("getChildControl", &T::getChildControl)
        .StaticMethod("NormalizeClonePosition", &T::NormalizeClonePosition)
        .StaticMethod("NormalizeClone", &T::NormalizeClone)
        .StaticMethod("Normalize", Overload<Entity*, Vec3, Vec3, bool>(&T::Normalize))
        .StaticMethod("Normalize", Overload<Entity*, Entity*, bool>(&T::Normalize))
        .StaticMethod("NormalizeScale", &T::NormalizeScale)
        .StaticMethod("setLayer", &T::setLayer)
        .StaticMethod("GetLifeTime", &app::TransformExtensions::GetLifeTime);
}

}  // namespace

void Util::Describe() {
    Class<T> util("Util");
    DescribeState(util);
    DescribeCameras(util);
    DescribeLightMaps(util);
    DescribeConversions(util);
    DescribeTrees(util);
    // "SetMainMaterial" is a second name for SetMainTexture. "_" returns its text unchanged, and
    // "showGuideTouchEffect" accepts a call and does nothing.
    util.StaticMethod("SetWgtTexture", &SetTextureAndMaskShader)
        .Defaults("")
        // Scripts pass an entity after the message, which is not needed.
        .StaticMethod("PopDebugError", [](Name msg, Arguments) { PopDebugError(msg); })
        .StaticMethod("SetWgtTextureForString", &T::SetWgtTextureForString)
        .StaticMethod("SetMainTexture", &T::SetMainTexture)
        .StaticMethod("SetMainMaterial", &T::SetMainTexture)
        .StaticMethod("ExcBattlePauseEvent", &T::ExcBattlePauseEvent)
        .StaticMethod("isLoadedAll", &T::isLoadedAll)
        .StaticMethod("inSoloPos", &T::inSoloPos)
        .StaticMethod("_", [](Name text) { return text; })
        .StaticMethod("showGuide", [](Name nameKey) { ToolkitEvents::Instance().GuideToBuilding(nameKey); })
        .StaticMethod("showGuideTouchEffect", [](Name) {})
        .StaticMethod("showGuildCopyInfo", [](Arguments values) {
            std::vector<std::string> texts;
            // A null keeps its place as an empty text, so three arguments with a null in the
            // middle still give three texts and the later ones do not move up.
            for (const Value& value : values) texts.push_back(value.IsNull() ? "" : value.ToString());
            ToolkitEvents::Instance().ShowGuildCopyInfo(texts);
        });
}

}  // namespace tarvex::ui
