#pragma once

#include "core/util/hash_map.h"
#include "core/util/multicast.h"
#include "core/util/singleton.h"
#include "game/navigation/screen_view.h"
#include "game/session/screen_names.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::app {
class ObjectPoolData;
}

namespace tarvex::lua {
class LuaTable;
}

namespace tarvex::ui {
class ComfirmPop;
class UICompment;
class UILabel;
}  // namespace tarvex::ui

namespace tarvex::game {

class BuildingMenu;
class LookCity;
class MainUI;
class RegionUIForm;

/// What others ask of the city, whether it is there or not. Scripts do so through `Util`. Frame thread only.
struct CityCues {
    static CityCues& Instance() { return Singleton<CityCues>::Get(); }

    /// The role's level has changed, so the buildings' menus are stale.
    bool needRefreshModule = false;
    /// The tutorial wants the camera moved to the building of that name.
    Multicast<const std::string&> GuideToBuilding;
};

/// The screen "StateMainMenu": the 3D city with the HUD over it. It loads the city once for each login and keeps it,
/// hidden, while other screens lie on top. What a building opens is up to the scripts' global table `StateMain`, all
/// of whose functions are optional. Frame thread only.
class StateMainMenu final : public SignedInScreen {
public:
    static constexpr const char* kName = kCityScreen;
    /// The named root under which the city lies.
    static constexpr const char* kCityRoot = "ConstMainCity";

    static void Describe();
    /// Drops the loaded city, with its light.
    static void ClearScene();

    bool needLoad() override { return !citynew_; }
    /// If the city cannot be loaded, this goes back to the login screen instead of reporting progress.
    void doLoading(DelegateLoadProgress callback) override;
    ui::Backdrop GetBackdrop() const override { return {.scene = ui::Backdrop::City, .blurred = false}; }
    void OnEnter() override;
    void OnExit() override;
    void OnDispose() override;
    void OnAppPause(bool pause) override { CallLua("OnAppPause", {pause}); }
    void OnKeyDown(engine::Key key) override;
    void OnKeyUp(engine::Key key) override;

    const Ref<RegionUIForm>& getRegionUIForm() const { return regionUIForm_; }
    /// Makes a building of each child of "Models" that has a collider and is named "citynew_x" or "menu_x".
    void initBuildings(engine::Entity* maincity);
    /// Null for an unknown name.
    BuildingMenu* GetBuildingMenu(const std::string& menuname) const;
    /// Selects the building and glides there. An unknown name changes nothing.
    void MoveTo(const std::string& menuname);
    void OnBuildingMenuClick(BuildingMenu* menu);
    void refreshModuleConfig();

    void SetEffectEnable(bool value);
    void SetRandomTips(ui::UILabel& label);
    /// Fits the main camera's field of view to the screen.
    void ajustDpi();
    /// Gives null when the scripts have no such function, or it fails.
    Value CallLua(const std::string& func, const std::vector<Value>& arguments = {});

private:
    /// What the arrow keys move through, from the top of the screen.
    enum class Row { UpperMenu = 1, BackBuildings, FrontBuildings, LowerMenu };
    static constexpr int kMiddleColumn = 3;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

    // Loading
    Routine Load(DelegateLoadProgress callback);
    void ShowLoadingView();
    /// False when there was none.
    bool RemoveLoadingView();
    void PlaceCity(engine::Entity* root, app::ObjectPoolData* bundle);
    void SetUpCity();
    /// Another screen has come in between. The next visit begins anew.
    void StopLoading();
    void AbandonLoading();
    void AddBuilding(engine::Entity& model, std::string menuName);
    void Mark(BuildingMenu& menu);
    /// Marks what the keys have chosen, if they are on the buildings, and else nothing.
    void MarkChosen();
    void ShowCity();
    void HideCity();

    // Keys
    void ChangeRow(Row row);
    void SelectColumn(int column);
    void clearMenuSelect();
    void buildControl(engine::Key key);
    bool IsOnBuildings() const { return row_ == Row::BackBuildings || row_ == Row::FrontBuildings; }
    const char* BuildingAt(int column) const;
    void showConfirmDialog();
    /// False when it was not open.
    bool CloseConfirmDialog();

    Ref<lua::LuaTable> luaTable_;
    Ref<ui::UICompment> loadUI_;
    Ref<MainUI> mainUI_;
    Ref<ui::ComfirmPop> confirmUI_;
    Ref<RegionUIForm> regionUIForm_;
    /// Whether the tutorial was held back already when the question of quitting came up.
    bool hadAlertUI_ = false;

    engine::Handle<engine::Entity> citynew_;
    engine::Handle<engine::Entity> selectShow_;
    engine::Handle<LookCity> mainCityMove_;
    HashMap<std::string, engine::Handle<BuildingMenu>> buildingMenus_;
    engine::Handle<BuildingMenu> currentMenu_;
    Row row_ = Row::BackBuildings;
    int column_ = kMiddleColumn;
};

}  // namespace tarvex::game
