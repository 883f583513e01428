#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/io/externalizable.h"
#include "zone/model/templates/launch_records.h"
#include "zone/model/templates/unit_info.h"

namespace tarvex::zone {

class EditorScene;
class SpawnItemTrigger;
class SpawnUnitTrigger;
class TransportUnitTrigger;

/// Something a scene or one of its markers does, such as spawning units.
class AbilityData : public IExternalizable {
public:
    std::string Name;

    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();

protected:
    AbilityData() = default;
};

/// Makes a region the place where the players of one force start.
class PlayerStartAbilityData : public AbilityData {
public:
    int START_Force = 0;
    int TestActorTemplateID = 1;  ///< The unit that the editor's test run plays.
    int TestActorLevel = 0;

    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// Makes a region spawn units in waves.
class SpawnUnitAbilityData : public AbilityData {
public:
    /// One kind of unit to spawn.
    class SpawnUnit : public IExternalizable {
    public:
        int UnitTemplateID = 0;
        int UnitLevel = 0;
        float Percent = 100;  ///< Chance that its turn yields a unit.

        std::string ToString() const override;
        void WriteExternal(IOutputStream& output) const override;
        void ReadExternal(IInputStream& input) override;
    };

    std::vector<Ref<SpawnUnit>> UnitTemplates;
    std::vector<int> UnitTemplatesID;  ///< Spawned for certain, at `UnitLevel`.
    int UnitLevel = 0;
    int StartTimeDelayMS = 0;
    int IntervalMS = 5000;
    int OnceCount = 5;          ///< Attempts per wave.
    int TotalLimit = 0;         ///< 0: no end.
    int AliveLimit = 0;         ///< 0: any number.
    bool WithoutAlive = false;  ///< A wave waits until the last one is dead.
    std::uint8_t Force = 0;
    std::string UnitTag;
    std::string UnitName;
    std::string StartPointName;  ///< Where the route of spawned guards begins.
    Ref<LaunchEffect> SpawnEffect;

    /// A trigger with these settings, not yet bound to a region.
    Ref<SpawnUnitTrigger> CreateTrigger(EditorScene& scene) const;

    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// Makes a region spawn items in waves; the settings are those of `SpawnUnitAbilityData`.
class SpawnItemAbilityData : public AbilityData {
public:
    /// One kind of item to spawn.
    class SpawnItem : public IExternalizable {
    public:
        int ItemTemplateID = 0;
        float Percent = 100;  ///< Chance that its turn yields an item.

        std::string ToString() const override;
        void WriteExternal(IOutputStream& output) const override;
        void ReadExternal(IInputStream& input) override;
    };

    std::vector<Ref<SpawnItem>> ItemTemplates;
    int StartTimeDelayMS = 0;
    int IntervalMS = 5000;
    int OnceCount = 5;
    int TotalLimit = 0;
    int AliveLimit = 0;
    bool WithoutAlive = false;
    std::uint8_t Force = 0;
    std::string UnitTag;
    std::string UnitName;
    Ref<LaunchEffect> SpawnEffect;

    /// A trigger with these settings, not yet bound to a region.
    Ref<SpawnItemTrigger> CreateTrigger(EditorScene& scene) const;

    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// Makes a region move the units that enter it to another marker.
class UnitTransportAbilityData : public AbilityData {
public:
    std::string NextPosition;
    UnitInfo::UnitType AcceptUnitType = UnitInfo::UnitType::TYPE_PLAYER;
    bool AcceptUnitTypeForAll = false;
    std::uint8_t AcceptForce = 0;
    bool AcceptForceForAll = false;
    Ref<LaunchEffect> TransportEffect;

    /// A trigger with these settings, not yet bound to a region.
    Ref<TransportUnitTrigger> CreateTrigger(EditorScene& scene) const;

    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// A gate to another scene. The zone ignores it: it is for the game above.
class SceneTransportAbilityData : public AbilityData {
public:
    int NextSceneID = 0;
    std::string NextScenePosition;
    Ref<LaunchEffect> TransportEffect;

    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone
