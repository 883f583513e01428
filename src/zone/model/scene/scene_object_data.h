#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/io/externalizable.h"
#include "core/reflection/array.h"
#include "zone/model/scene/ability_data.h"

namespace tarvex::zone {

/// The outline of a region or decoration, `W` by `H` around its centre.
enum class RegionType : std::int32_t { RECTANGLE, ROUND };

/// Anything the designer placed on the map.
class SceneObjectData : public IExternalizable {
public:
    std::string Name;  ///< Unique among the markers of a scene.
    std::string Alias;
    float X = 0;  ///< Of the centre.
    float Y = 0;
    std::string SavePath;  ///< Only the editor uses this, `Color` and `Script`.
    int Color = 0x7FFF0000;
    std::vector<Ref<AbilityData>> Abilities;
    Array<std::string> Attributes;  ///< "key=value" lines for the zone object.
    bool Enable = true;
    std::string Script;

    /// The first ability of class `T`, or null.
    template <class T>
    Ref<T> GetAbilityOf() const {
        for (const auto& ability : Abilities) {
            if (auto found = As<T>(ability)) return found;
        }
        return nullptr;
    }

    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();

protected:
    SceneObjectData() = default;
};

/// A unit present from the start.
class UnitData : public SceneObjectData {
public:
    int UnitTemplateID = 0;
    int UnitLevel = 0;
    std::uint8_t Force = 0;
    float Direction = 0;
    float Scale = 1;
    std::string UnitTag;
    std::string StartPointName;  ///< Where a guard's route begins.

    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// An item present from the start.
class ItemData : public SceneObjectData {
public:
    int ItemTemplateID = 0;
    std::uint8_t Force = 0;
    float Direction = 0;

    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// A way point.
class PointData : public SceneObjectData {
public:
    std::vector<std::string> NextNames;  ///< The way points it leads to.

    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// An area that notices who enters and leaves it.
class RegionData : public SceneObjectData {
public:
    zone::RegionType RegionType = zone::RegionType::ROUND;
    float W = 10;
    float H = 10;

    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

/// A prop, such as a gate, that can be switched on and off.
class DecorationData : public SceneObjectData {
public:
    zone::RegionType RegionType = zone::RegionType::ROUND;
    float W = 10;
    float H = 10;
    float Height = 0;
    bool Blockable = false;  ///< While enabled, it writes `BlockValue` into the terrain beneath.
    int BlockValue = 0x7FFF0000;
    float GridSizeW = 0;
    float GridSizeH = 0;
    std::string ResourceID;
    std::string ResourceID_Enabled;
    std::string ResourceID_Disabled;
    std::string AnimName;
    float Direction = 0;
    float Scale = 0;
    std::string SoundAmbient;

    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone
