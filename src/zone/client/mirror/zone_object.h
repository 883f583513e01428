#pragma once

#include <cstdint>
#include <string>

#include "core/reflection/value.h"
#include "core/util/hash_map.h"
#include "core/util/multicast.h"
#include "zone/model/geometry/vector2.h"

namespace tarvex::zone {

class DecorationData;
class ItemTemplate;
class ObjectEvent;
class TemplateManager;
class ZoneLayer;

/// Anything that a `ZoneLayer` mirrors. Nodes live in `Ref`s, and may be kept after their removal and after the layer:
/// they then hold their last state. Frame thread only.
class ZoneNode : public Object {
public:
    /// Throws once the layer is gone.
    ZoneLayer& Parent() const;
    const TemplateManager& Templates() const { return *templates_; }

    /// Where it is shown.
    virtual float X() const { return pos_.x; }
    virtual float Y() const { return pos_.y; }
    virtual float Z() const { return z_; }
    void SetZ(float z) { z_ = z; }
    Vector2 Position() const { return {X(), Y()}; }

    /// Free for the presentation. An absent key gives none.
    void SetAttribute(const std::string& key, Value value) { attributes_.Put(key, std::move(value)); }
    Value GetAttribute(const std::string& key) const { return attributes_.Get(key); }

protected:
    ZoneNode(ZoneLayer& parent, Vector2 position);

    Vector2 pos_;  ///< Where the zone last said it is.

private:
    ZoneLayer* const parent_;
    const Weak<ZoneLayer> parentAlive_;
    const Ref<TemplateManager> templates_;
    float z_ = 0;
    HashMap<std::string, Value> attributes_;
};

/// The mirror of one unit, spell or item of the zone.
class ZoneObject : public ZoneNode {
public:
    int ObjectID() const { return objectID_; }
    virtual std::string Name() const { return {}; }
    virtual std::string DisplayName() const = 0;
    /// Whether it collides with units.
    virtual bool TouchObj() const { return false; }
    /// Whether it collides with the terrain.
    virtual bool TouchMap() const { return false; }

    float Direction() const { return direction_; }
    virtual void SetDirection(float direction) { direction_ = direction; }

    // The layer calls these.

    /// Moves it ahead of the zone, before the zone's tick.
    virtual void UpdateAI(int /*intervalMS*/) {}
    virtual void DoEvent(const ObjectEvent&) {}
    virtual void Update(int /*intervalMS*/) {}
    /// `state` is a `UnitActionStatus`, unchecked.
    virtual void SyncPos(std::uint8_t state, float x, float y, float z, float direction);
    /// Takes the zone's position. Where the zone moves everything, it is shown there at once.
    virtual void Place(Vector2 position, float direction);

    /// After the object has applied the event itself.
    Multicast<const Ref<ObjectEvent>&> OnDoEvent;

protected:
    ZoneObject(int objectID, ZoneLayer& parent, Vector2 position) : ZoneNode(parent, position), objectID_(objectID) {}

    float direction_ = 0;

private:
    const int objectID_;
};

/// An item that lies in the zone.
class ZoneItem final : public ZoneObject {
public:
    ZoneItem(Ref<ItemTemplate> info, int objectID, ZoneLayer& parent, std::uint8_t force)
        : ZoneObject(objectID, parent, {}), Info(std::move(info)), force_(force) {}

    /// Who may pick it up, unless it drops for all.
    std::uint8_t Force() const { return force_; }
    std::string DisplayName() const override;

    const Ref<ItemTemplate> Info;

private:
    const std::uint8_t force_;
};

/// A prop of the scene. A blockable one blocks the cells beneath it while it is enabled.
class ZoneEditorDecoration final : public ZoneNode {
public:
    ZoneEditorDecoration(Ref<DecorationData> flag, ZoneLayer& parent);

    /// Applies `Enable` to the layer's terrain.
    void DecorationChanged();

    const Ref<DecorationData> Data;
    const std::string Name;
    bool Enable;
    const float W;
    const float H;
};

}  // namespace tarvex::zone
