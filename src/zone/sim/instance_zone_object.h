#pragma once

#include <atomic>
#include <string>

#include "core/util/multicast.h"
#include "zone/model/geometry/vector2.h"
#include "zone/sim/game_object.h"
#include "zone/sim/space/space_division.h"
#include "zone/sim/support/move_block_result.h"

namespace tarvex {
class Random;
}

namespace tarvex::zone {

class InstanceUnit;
class InstanceZone;
class SpellCast;
class SyncUnitInfo;
class TemplateManager;

/// Anything with a position in a zone: a unit, a spell, an item on the ground. Made by the zone factory as a `Ref`,
/// and kept by the zone until the zone dies, even once removed; so inside a zone plain pointers to it never dangle.
/// Zone thread only.
class InstanceZoneObject : public GameObject {
public:
    ~InstanceZoneObject() override;

    /// In the whole process, in a zone or not.
    static int ActiveObjectCount() { return activeObjectCount_; }

    /// Null unless it is a unit. A cast says the same, but too slowly for each pair of objects in each tick.
    virtual InstanceUnit* AsUnit() { return nullptr; }

    /// 0 until it has entered the zone.
    int ID() const { return id_; }
    InstanceZone& Parent() const { return zone_; }
    Random& RandomN() const;
    TemplateManager& Templates() const;
    /// It has entered the zone; stays true once it is removed.
    bool IsInZone() const { return id_ != 0; }
    /// It has not been removed.
    bool Enable() const { return !removed_; }
    /// Its zone has died.
    bool IsGone() const final { return !life_; }
    /// Expires as it `IsGone` or dies, for whatever keeps a plain pointer to it and may outlive the zone.
    Weak<const void> Life() const { return std::weak_ptr<const void>(life_); }

    const std::string& UnitTag() const { return unitTag_; }
    void SetUnitTag(std::string tag) { unitTag_ = std::move(tag); }
    /// Its own running time, which stands still while it is paused.
    int PassTimeMS() const;

    float X() const { return pos_.x; }
    float Y() const { return pos_.y; }
    Vector2 Pos() const { return pos_; }
    float Z() const { return z_; }
    void SetZ(float z) { z_ = z; }
    virtual float Direction() const { return direction_; }
    /// Ignored unless `Facable`.
    virtual void SetDirection(float direction);
    /// A move shorter than this counts as none in the current tick.
    float MinStep() const { return minStep_; }
    float MinStepSec() const { return minStepSec_; }
    /// None outside the grid and once removed. Follows a move only in the tick's position pass.
    SpaceCellNode* CurrentSpaceCellNode() const { return cellNode_.Cell(); }

    virtual bool IsPaused() const = 0;
    virtual void Pause(bool pause) = 0;
    /// Terrain blocks it.
    virtual bool IntersectMap() const = 0;
    /// It collides with other objects.
    virtual bool IntersectObj() const = 0;
    /// An object that collides and is not moveable is a building.
    virtual bool Moveable() const = 0;
    /// Radius for collisions.
    virtual float BodyBlockSize() const = 0;
    /// Radius for being hit.
    virtual float BodyHitSize() const = 0;
    virtual float BodyHeight() const = 0;
    /// Clients are told about it.
    virtual bool ClientVisible() const = 0;
    /// Clients are told about its moves.
    virtual bool SyncPos() const = 0;
    virtual Ref<SyncUnitInfo> GenSyncInfo() = 0;

    // Moves that ignore collisions.
    void faceTo(float x, float y);
    /// With `touchMap`, a blocked point is refused.
    void setPos(float x, float y, bool touchMap);
    void flyTo(float direction, float speedSEC, int intervalMS);
    /// True on arrival.
    bool flyToTarget(float x, float y, float speedSEC, int intervalMS);
    /// Turns towards the target while it advances.
    void flyToTargetTunning(float x, float y, float speedSEC, float tunningSpeedSEC, int intervalMS);

    // Blocked moves slide along walls and stop at bodies.
    MoveBlockResult moveBlock(float dx, float dy);
    MoveBlockResult moveBlockTo(float x, float y, float speedSEC, int intervalMS);
    MoveBlockResult moveBlockTo(float angle, float speedSEC, int intervalMS);

    // Pushing moves shove moveable bodies aside, and return true when they get nowhere.
    /// Ends within one step of the point.
    bool moveImpactTo(float x, float y, float speedSEC, int intervalMS);
    bool moveImpact(float angle, float speedSEC, int intervalMS);
    bool moveImpactDistance(float angle, float distance);
    /// One link of a chain of pushes, `depth` bodies away from the one that began it.
    virtual bool moveImpactInner(float angle, float distance, int depth);

    // Bypassing moves are blocked moves that step sideways when a body is in the way.
    MoveBlockResult moveBypassTo(float x, float y, float speedSEC, int intervalMS);
    MoveBlockResult moveBypass(float angle, float speedSEC, int intervalMS);

    /// Passes through units. Buildings stop it, unless their heights miss it and `ignore_z` is false.
    void jumpTo(float direction, float speedSEC, int intervalMS, bool ignore_z);

    Multicast<InstanceZoneObject&> OnObjectAdded;
    Multicast<InstanceZoneObject&> OnObjectRemoved;
    bool Facable = true;
    /// Its changes of cell make view triggers nearby look again.
    bool IsAffectNearChange = true;

    static void Describe();

protected:
    explicit InstanceZoneObject(InstanceZone& zone);

    /// Every tick, paused or not; and once more if it was removed earlier in the same tick.
    virtual void onUpdate() = 0;
    virtual void onAdded() = 0;
    virtual void onRemoved() = 0;
    /// Settles the tick's move, and returns whether clients have anything new to hear.
    virtual bool updatePos(InstanceZone& zone);
    virtual void onMoveBlockWithObject(InstanceZoneObject& /*obj*/) {}
    /// The zone is dying, with all its objects still whole: let go of whatever may hold a `Ref` to one of them.
    virtual void Dispose();

    /// Moves along x, then along y, taking back each part that ends in a wall. Gives the TOUCH_MAP bits.
    std::uint8_t SlideAlongMap(float dx, float dy);

private:
    friend class InstanceZone;

    void TakePlace(float x, float y, float direction);
    /// Whatever it does from now on belongs to that cast, by which it was launched or summoned.
    void Join(Ref<SpellCast> cast);
    void Enter();
    void Leave();
    void Step();

    bool PushNeighbours(Vector2 from, int depth);
    /// How deep the two block bodies overlap.
    float OverlapWith(const InstanceZoneObject& other) const;
    float AngleTo(float x, float y) const;
    bool IsWithinStep(float x, float y, float step) const;

    static inline std::atomic<int> activeObjectCount_ = 0;

    InstanceZone& zone_;
    ObjectCellNode cellNode_{*this};
    int id_ = 0;
    bool removed_ = false;
    Ref<SpellCast> cast_;
    std::shared_ptr<const void> life_ = std::make_shared<char>();
    Vector2 pos_;
    float z_ = 0;
    float direction_ = 0;
    // As the last position pass left them.
    Vector2 prevPos_;
    float prevZ_ = 0;
    float prevDirection_ = 0;
    float minStepSec_;
    float minStep_ = 1;
    double passTimeMS_ = 0;
    std::string unitTag_;
};

}  // namespace tarvex::zone
