#pragma once

namespace tarvex::zone {

class AbstractSpawnTrigger;
class EditorScene;
class InstanceFlag;
class InstanceUnit;
class ZoneRegion;

/// Lets a script engine attach itself to a scene, and to each thing in it, while the scene is built.
class ISceneScriptFactory {
public:
    virtual ~ISceneScriptFactory() = default;

    /// Nothing is placed yet.
    virtual void BindBegin(EditorScene& zone) = 0;
    /// The scene is complete.
    virtual void BindZone(EditorScene& zone) = 0;
    virtual void BindUnit(InstanceUnit& unit) = 0;
    /// A way point or a decoration.
    virtual void BindFlag(InstanceFlag& flag) = 0;
    virtual void BindRegion(ZoneRegion& region) = 0;
    virtual void BindRegionSpawner(ZoneRegion& region, AbstractSpawnTrigger& spawner) = 0;
};

/// For scenes without scripts.
class DummySceneScriptFactory : public ISceneScriptFactory {
public:
    void BindBegin(EditorScene&) override {}
    void BindZone(EditorScene&) override {}
    void BindUnit(InstanceUnit&) override {}
    void BindFlag(InstanceFlag&) override {}
    void BindRegion(ZoneRegion&) override {}
    void BindRegionSpawner(ZoneRegion&, AbstractSpawnTrigger&) override {}
};

}  // namespace tarvex::zone
