/*
 * Builds the static class that scripts know as "Util", which gathers functions and state from many
 * native modules under one name. Describe creates the table and hands it to the Describe helpers
 * in turn, and each adds the members of one subject. Many entries point straight at native
 * functions; Share turns fields of single instances into properties, and small functions here
 * adapt what scripts cannot call directly. State with no native owner lives in ScriptState. The
 * strings are the names scripts look up, odd spellings included, so changing one breaks its
 * callers.
 */
#include "game/shell/script_util.h"

#include "app/util/scene_roots.h"
#include "app/util/transform_extensions.h"
#include "core/reflection/reflection_util.h"
#include "game/battle/battle.h"
#include "game/data/data_host.h"
#include "game/features/campaign/campaign.h"
#include "game/features/duel/duel.h"
#include "game/shell/city/state_main_menu.h"
#include "game/toolkit/scene/light_maps.h"
#include "game/toolkit/scene/scene_cameras.h"
#include "game/toolkit/scene/scene_tree.h"
#include "game/toolkit/scene/widget_layer.h"
#include "game/toolkit/scene/widget_pictures.h"
#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/material.h"
#include "platform/widgets/sprite.h"
#include "platform/widgets/widget_camera.h"
#include "ui/core/graphics/image.h"
#include "ui/widgets/manager.h"
#include "zone/model/geometry/vector2.h"

namespace tarvex::game {
namespace {

using app::SceneRoots;
using battle::BattleStage;
using engine::Entity;
using engine::Vec3;
using ui::LightMaps;
using ui::SceneCameras;
using ui::SceneTree;
using ui::WidgetLayer;
using ui::WidgetPictures;
using Table = Class<ScriptUtil>;
using Name = const std::string&;

/// What only scripts use.
struct ScriptState {
    static ScriptState& Instance() { return Singleton<ScriptState>::Get(); }

    // A handle rather than a pointer, so that SpellEffectRoot can notice when the entity has been
    // destroyed.
    engine::Handle<Entity> spellEffectRoot;
    bool famousVisit = false;
};

/// Shows a field of a single instance as a static one.
template <auto Field, class Owner, class Type>
void Share(Table& util, const char* name, Type Owner::*) {
    // The unnamed last parameter serves only to deduce Owner and Type. The instance is looked up
    // on each access. The getter returns a copy, so a script that changes one part of a vector,
    // say, must assign the whole value back.
    util.StaticProperty(
        name, [] { return Owner::Instance().*Field; }, [](Type value) { Owner::Instance().*Field = std::move(value); });
}
template <auto Field>
void Share(Table& util, const char* name) {
    // Passes Field once more as an ordinary argument, from which the overload above deduces its
    // types; callers then need to write only the member pointer.
    Share<Field>(util, name, Field);
}

/// The component of "Systems", which is added if need be; null while the scene has no such entity.
engine::Component* SystemOfClass(const char* name) {
    // The type is found by its reflected name at the time of the call, so a name that is not
    // registered gives null as well.
    const Type* type = ReflectionUtil::GetType(name);
    Entity* systems = Entity::Find("Systems");
    if (!type || !systems) return nullptr;
    engine::Component* system = systems->Get(*type);
    return system ? system : &systems->Add(*type);
}

Entity& SpellEffectRoot() {
    engine::Handle<Entity>& root = ScriptState::Instance().spellEffectRoot;
    // The handle is empty on first use and again after the entity has been destroyed; either way a
    // new root is made here, so the reference returned is valid at that moment.
    if (!root) root = Entity::Create("spellEffect");
    return *root;
}

/// `maskShader` names what draws an image that has a mask, such as the grey one. By default it shows as it is.
void SetWgtTexture(widgets::ImageBox* widget, const Ref<ui::Image>& image, Name maskShader) {
    WidgetPictures::SetWgtTexture(widget, image);
    if (!widget) return;
    // A mask and a shader name are both needed for the special shader. An image without a mask, or
    // an empty name, gets kOverlay. The shader is set in either case, so one chosen by an earlier
    // call does not linger on the widget.
    const bool isChosen = widget->Mask && !maskShader.empty();
    widget->OwnMaterial()->SetShaderName(isChosen ? maskShader : std::string(engine::shaders::kOverlay));
}

/// The city's light goes with it.
void ClearRoot(Name rootName) {
    // clearRoot runs for every name. The light map goes only if that call returned true and the
    // name contains kCityRoot anywhere, so a longer name that includes it counts too.
    if (SceneRoots::clearRoot(rootName) && rootName.find(StateMainMenu::kCityRoot) != rootName.npos)
        LightMaps::ClearMainCityLightMap();
}

void DescribeBattles(Table& util) {
    Share<&BattleStage::CurrentRoot>(util, "CurrentRoot");
    Share<&BattleStage::NextRoot>(util, "NextRoot");
    Share<&BattleStage::LoadingCount>(util, "LoadingCount");
    Share<&BattleStage::zoneheight>(util, "zoneheight");
    Share<&BattleStage::finalPosition>(util, "finalPosition");
    Share<&BattleStage::finalWgtPosition>(util, "finalWgtPosition");
    // The BattleMgr property has no setter. Its lookup runs on every read, so it follows a change
    // of scene, and a mere read may add the component to "Systems".
    util.Constant("sceneWidth", BattleStage::sceneWidth)
        .StaticProperty("BattleMgr", [] { return SystemOfClass("BattleMgr"); })
        .StaticMethod("isLoadedAll", &BattleStage::isLoadedAll)
        .StaticMethod("AutoColectLootItem", &BattleStage::AutoColectLootItem)
        .StaticMethod("GetK3DPosByUnitCell", &BattleStage::GetK3DPosByUnitCell)
        .StaticMethod("GetK3DPosByUnitCell",
                      [](const zone::Vector2& cell) { return BattleStage::GetK3DPosByUnitCell(cell.x, cell.y); })
        .StaticMethod("GetUnitPosByK3DPos", [](Vec3 position) {
            // Converted to zone::Vector2 so that a script can pass the result straight back to the
            // second GetK3DPosByUnitCell overload.
            const engine::Vec2 cell = BattleStage::GetUnitPosByK3DPos(position);
            return zone::Vector2(cell.x, cell.y);
        });
}

void DescribeDuels(Table& util) {
    Share<&DuelCues::callbackInvisilbel>(util, "callbackInvisilbel");
    Share<&DuelCues::callbackVisible>(util, "callbackVisible");
    Share<&DuelCues::notSkipSoloReport>(util, "notSkipSoloReport");
    // Both OneVsOne properties work like BattleMgr: looked up on each read, and null without a
    // "Systems" entity. For inSoloPos, places 3, 4 and 5 give true, while 2 and 6 give false.
    util.StaticProperty("OneVsOneLocal", [] { return SystemOfClass("OneVsOneLocal"); })
        .StaticProperty("OneVsOneLocal2", [] { return SystemOfClass("OneVsOneLocal2"); })
        .StaticMethod("ExcBattlePauseEvent", &DuelCues::ExcBattlePauseEvent)
        // Whether that place of a formation fights duels.
        .StaticMethod("inSoloPos", [](int index) { return index >= 3 && index <= 5; });
}

void DescribeCity(Table& util) {
    Share<&CityCues::needRefreshModule>(util, "needRefreshModule");
    // The lambda is needed because GuideToBuilding belongs to an instance, while scripts call a
    // static function with only the key.
    util.StaticMethod("showGuide", [](Name nameKey) { CityCues::Instance().GuideToBuilding(nameKey); });
}

void DescribeCameras(Table& util) {
    // Differs from the property UIEffectCamera below only in the case of its first letter. This
    // one reads and writes the field directly; the other goes through its getter and setter
    // functions.
    Share<&SceneCameras::uIEffectCamera>(util, "uIEffectCamera");
    Share<&SceneCameras::battleCameraPiosition>(util, "battleCameraPiosition");
    // The setter of battlefieldOfView discards its value: a script may assign to the property, but
    // the next read still gives what SceneCameras returns.
    util.StaticProperty("UIEffectCamera", &SceneCameras::UIEffectCamera, &SceneCameras::SetUIEffectCamera)
        .StaticProperty("battlefieldOfView", &SceneCameras::battlefieldOfView, [](float /*theScreenDecides*/) {})
        .StaticMethod("ShowUIEffectCamera", &SceneCameras::ShowUIEffectCamera)
        .StaticMethod("GetUIEffectCameraLayer", &SceneCameras::GetUIEffectCameraLayer)
        .StaticMethod("ConvertToUIEffectCameraPos", &SceneCameras::ConvertToUIEffectCameraPos)
        .StaticMethod("GetWorldPosition", &SceneCameras::GetWorldPosition)
        .StaticMethod("EnableBlur", &SceneCameras::EnableBlur)
        .StaticMethod("ajustDpi", &SceneCameras::ajustDpi)
        .StaticMethod("ChangeCamera", &SceneCameras::ChangeCamera)
        .StaticMethod("SetBattleCamera", &SceneCameras::SetBattleCamera);
}

void DescribeLightMaps(Table& util) {
    // Each Defaults call applies to the StaticMethod just before it, so the pair must stay
    // together. Here it lets scripts leave out the last argument of the two Set methods, which is
    // then null.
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

void DescribeWidgets(Table& util) {
    // Some natives appear under two names, so changing one affects both. UICamera and uiCamera
    // share a getter, but only the second can be assigned. GetScrenPos also leads to GetWgtScreen,
    // beside the function of its own name, and SetMainMaterial is SetMainTexture again.
    util.StaticProperty("WgtRoot", &WidgetLayer::WgtRoot)
        .StaticProperty("UIRoot", &WidgetLayer::UIRoot)
        .StaticProperty("UICamera", &WidgetLayer::UICamera)
        .StaticProperty("uiCamera", &WidgetLayer::UICamera, &WidgetLayer::SetUICamera)
        .StaticProperty("WgtExtraMan", &ui::WgtExtraMan::Instance)
        .StaticMethod("SetUICameraSize", &WidgetLayer::SetUICameraSize)
        .StaticMethod("isInputGUI", &WidgetLayer::isInputGUI)
        .StaticMethod("GetWgtScreen", &WidgetLayer::GetWgtScreen)
        .StaticMethod("GetScrenPos", &WidgetLayer::GetWgtScreen)
        .StaticMethod("GetScrenPos", &WidgetLayer::GetScrenPos)
        .StaticMethod("GetWgtPositionScale", &WidgetLayer::GetWgtPositionScale)
        .StaticMethod("GetWgtPosition", Overload<Vec3>(&WidgetLayer::GetWgtPosition))
        .StaticMethod("GetWgtPosition", Overload<const Entity&>(&WidgetLayer::GetWgtPosition))
        .StaticMethod("GetScrFromWgtScale", &WidgetLayer::GetScrFromWgtScale)
        .StaticMethod("GetWorldPositionFromWgt", &WidgetLayer::GetWorldPositionFromWgt)
        .StaticMethod("getCameraFOV", &WidgetLayer::getCameraFOV)
        .StaticMethod("SetWgtTexture", &SetWgtTexture)
        .Defaults("")
        .StaticMethod("SetWgtTextureForString", &WidgetPictures::SetWgtTextureForString)
        .StaticMethod("SetMainTexture", &WidgetPictures::SetMainTexture)
        .StaticMethod("SetMainMaterial", &WidgetPictures::SetMainTexture);
}

void DescribeTrees(Table& util) {
    // Reading SpellEffectRoot creates the entity if there is none. clearRoot is bound to the local
    // ClearRoot, not to SceneRoots, so that the city's light map goes as well. The Overload
    // wrappers name the parameter types because Normalize alone would be ambiguous.
    util.StaticProperty("RootDic", &SceneRoots::RootDic)
        .StaticProperty("SpellEffectRoot", &SpellEffectRoot)
        .StaticMethod("GetRoot", &SceneRoots::GetRoot)
        .StaticMethod("clearBattle", &SceneRoots::clearBattle)
        .StaticMethod("ReleaseDestroy", &SceneRoots::ReleaseDestroy)
        .StaticMethod("clearRoot", &ClearRoot)
        .StaticMethod("getChildBone",
                      [](Entity* parent, Name name, ui::MatchPattern mode) {
                          // The native function takes a reference, so a null parent has to be
                          // answered here, with null.
                          return parent ? ui::getChildBone(*parent, name, mode) : nullptr;
                      })
        .Defaults(ui::MatchPattern::Whole)
        .StaticMethod("getChildControl", &SceneTree::getChildControl)
        .StaticMethod("NormalizeClonePosition", &SceneTree::NormalizeClonePosition)
        .StaticMethod("NormalizeClone", &SceneTree::NormalizeClone)
        .StaticMethod("Normalize", Overload<Entity*, Vec3, Vec3, bool>(&SceneTree::Normalize))
        .StaticMethod("Normalize", Overload<Entity*, Entity*, bool>(&SceneTree::Normalize))
        .StaticMethod("NormalizeScale", &SceneTree::NormalizeScale)
        .StaticMethod("setLayer", &SceneTree::setLayer)
        .StaticMethod("GetLifeTime", &app::TransformExtensions::GetLifeTime);
}

void DescribeRest(Table& util) {
    Share<&ScriptState::famousVisit>(util, "famousVisit");
    // "_" hands its text back unchanged, and showGuideTouchEffect accepts its argument and does
    // nothing, so script calls to either still go through.
    util.StaticMethod("_", [](Name text) { return text; })
        .StaticMethod("showGuideTouchEffect", [](Name) {})
        // Scripts pass an entity after the message, which is not needed.
        .StaticMethod("PopDebugError", [](Name msg, Arguments) { data::DataHost::Instance().PopDebugError(msg); })
        .StaticMethod("showGuildCopyInfo", [](Arguments values) {
            // A null becomes an empty text instead of being skipped, which keeps the later values
            // in their places: "a", null, "b" arrives as "a", "", "b".
            std::vector<std::string> texts;
            for (const Value& value : values) texts.push_back(value.IsNull() ? "" : value.ToString());
            ShowGuildCopyInfo(texts);
        });
}

}  // namespace

void ScriptUtil::Describe() {
    // The helpers all take this one table by reference and add to it; a new subject needs its own
    // helper and a call here.
    Table util("Util");
    DescribeBattles(util);
    DescribeDuels(util);
    DescribeCity(util);
    DescribeCameras(util);
    DescribeLightMaps(util);
    DescribeWidgets(util);
    DescribeTrees(util);
    DescribeRest(util);
}

}  // namespace tarvex::game
