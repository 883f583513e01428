#pragma once

#include "zone/sim/instance_zone.h"
#include "zone/sim/support/environment_var.h"

namespace tarvex::zone {

class DecorationData;
class EventTriggerAdapter;
class IEditorValueAdapter;
class ISceneScriptFactory;
class ItemData;
class PointData;
class RegionData;
class SceneData;
class SceneObjectData;
class UnitData;
class ZoneRegion;
class ZoneVar;

/// A zone filled from a scene file: the designer's flags, items, units, spawners, variables and rules.
class EditorScene : public InstanceZone {
public:
    /// Constructs a scene of class `T`, then builds it, which calls its overrides. Throws for a faulty scene file.
    template <class T = EditorScene, class... Args>
    static Ref<T> Create(Args&&... args) {
        Ref<T> scene = MakeRef<T>(std::forward<Args>(args)...);
        static_cast<EditorScene&>(*scene).Build();
        return scene;
    }

    /// Leaves the scene empty: use `Create`. Building changes `data`, so pass a private copy. `script` may be none.
    EditorScene(Ref<TemplateManager> templates, InstanceZoneListener& listener, Ref<SceneData> data,
                Ref<ISceneScriptFactory> script, int spaceDiv);
    ~EditorScene() override;

    const Ref<SceneData>& Data() const { return data_; }
    int SpaceDIV() const { return SpaceSplitSize(); }

    /// Runs one tick.
    virtual void Update(int intervalMS) { update(intervalMS); }

    InstanceUnit* GetEditUnit(const std::string& name) const { return getUnitByName(name); }
    InstanceFlag* GetEditFlag(const std::string& name) const { return getFlag(name); }
    EventTriggerAdapter* GetEditEvent(const std::string& name) const { return events_.Get(name).get(); }
    ZoneRegion* GetEditStartRegion(int force) const { return startRegions_.Get(force); }
    UnitList GetForceUnits(std::uint8_t force) const;
    UnitList GetAllUnits() const;
    int GetForceUnitsCount(std::uint8_t force) const;
    /// Counts spells and items too; scene files rely on that.
    int GetAllUnitsCount() const { return allObjsCount(); }

    // Each queues an event for the host.
    void DoClientScript(const std::string& filename);
    bool SendScriptCommand(const std::string& reason);
    bool GameOver(std::uint8_t force, const std::string& reason);

    // Variables; see `EnvironmentVarMap`.
    void AddEnvironmentVar(const std::string& key, const Value& value, bool syncToClient);
    void SetEnvironmentVar(const std::string& key, const Value& value);
    template <class T>
    T GetEnvironmentVarAs(const std::string& key) const {
        return vars_.GetAs<T>(key);
    }
    std::vector<ClientStruct::ZoneEnvironmentVar> GetCurrentZoneVars() const;

    // For scene scripts and rules. `Describe` lists the short names that merely repeat an operation above.
    InstanceUnit* add_unit(int templateID, const std::string& name, std::uint8_t force, int level, float x, float y,
                           float direction);
    /// Faces it in a random direction. None for an unknown template.
    InstanceItem* add_item(int templateID, const std::string& name, std::uint8_t force, float x, float y);
    void event_active(const std::string& name) { SetEventActive(name, true); }
    void event_deactive(const std::string& name) { SetEventActive(name, false); }

    static void Describe();

protected:
    // The steps of building, in order.
    virtual void AddEditRegion(const RegionData& data);
    virtual void AddEditPoint(const PointData& data);
    virtual void AddEditDecoration(const DecorationData& data);
    virtual void AddEditItem(const ItemData& data);
    virtual void AddEditUnit(const UnitData& data);
    virtual void LinkEditPoint(const PointData& data);
    virtual void BindEditRegionTrigger(const RegionData& data);

private:
    void Build();
    template <class Flag, class... Args>
    Flag& PlaceFlag(const SceneObjectData& data, Args... args);
    void BindZoneVars();
    void BindZoneVar(const ZoneVar& var, IEditorValueAdapter& context);
    void StartEvents();
    void SetEventActive(const std::string& name, bool active);

    Ref<SceneData> data_;
    Ref<ISceneScriptFactory> script_;
    HashMap<int, ZoneRegion*> startRegions_;
    EnvironmentVarMap vars_;
    HashMap<std::string, Ref<EventTriggerAdapter>> events_;
};

}  // namespace tarvex::zone
