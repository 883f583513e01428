#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

#include "core/util/multicast.h"
#include "core/util/random.h"
#include "core/util/scope_exit.h"
#include "core/util/sync_message_queue.h"
#include "zone/model/paths/astar_manhattan.h"
#include "zone/model/templates/skill_template.h"
#include "zone/sim/instance_zone_object.h"
#include "zone/sim/space/collider.h"
#include "zone/sim/space/zone_terrain_data.h"
#include "zone/sim/support/staged_map.h"
#include "zone/sim/support/time_task.h"

namespace tarvex {
class Logger;
}

namespace tarvex::zone {

class Action;
class ActorRequest;
class ActorResponse;
class AddUnit;
class AddUnitEvent;
class AttackSource;
class BuffState;
class BuffTemplate;
class Config;
class Event;
class GameOverEvent;
class IFormula;
class IQuestAdapter;
class InstanceFlag;
class InstanceItem;
class InstancePlayer;
class InstanceSpell;
class InstanceUnit;
class InstanceZoneListener;
class ItemTemplate;
class LaunchSpell;
class ObjectAction;
class ObjectEvent;
class SpellCast;
class SpellTemplate;
class SummonUnit;
class SyncPosEvent;
class SyncUnitsEvent;
class UnitInfo;

/// One simulated battle field: its objects, ground, flags and timers. A host pushes actions in and calls `update` once
/// a frame; events come out to the listener at the end of each tick. The same input gives the same output.
///
/// The zone keeps every object and flag, removed ones too, until it dies. An exception in the step of a unit or a spell
/// ends that step, and is logged and counted. Any other ends the tick where it stands. Only `pushAction`, `queueTask`,
/// the `AddTime` and the `gs_` operations may be called from another thread.
class InstanceZone : public GameObject {
public:
    using CastTarget = SkillTemplate::CastTarget;
    using Task = std::function<void(InstanceZone&)>;
    using UnitList = std::vector<InstanceUnit*>;

    /// `spaceDivSize` is the edge of a space cell. Throws if that is less than a terrain cell's.
    InstanceZone(Ref<TemplateManager> templates, InstanceZoneListener& listener, Ref<ZoneInfo> info, int spaceDivSize);
    ~InstanceZone() override;

    TemplateManager& Templates() const { return *templates_; }
    const Config& CFG() const;
    IQuestAdapter& QuestAdapter() const { return *questAdapter_; }
    /// The source of all chance in the zone. Battles replay only while the order of draws stays the same.
    Random& RandomN() { return random_; }
    void Trace(const std::string& text) const;

    // Time

    /// Runs one tick.
    void update(int intervalMS);
    /// A tick is running, so no other may begin.
    bool IsInTick() const { return inTick_; }
    /// The steps of units and spells that have failed.
    int ErrorCount() const { return errorCount_; }
    /// Ticks completed.
    int Tick() const { return tick_; }
    int UpdateIntervalMS() const { return intervalMS_; }
    /// During a tick, the time at its start.
    std::int64_t PassTimeMS() const { return passTimeMS_; }
    int PassTimeSEC() const { return static_cast<int>(passTimeMS_ / 1000); }

    /// Runs at the start of the next tick.
    void queueTask(Task task) { tasks_.Enqueue(std::move(task)); }
    // Timers run at the very end of a tick, so their events go out with the next one.
    Ref<TimeTaskMS> AddTimeTask(int intervalMS, int delayMS, int repeat, TickHandler handler);
    Ref<TimeTaskMS> AddTimeDelayMS(int delayMS, TickHandler handler);
    Ref<TimeTaskMS> AddTimePeriodicMS(int intervalMS, TickHandler handler);

    // Messages

    void pushAction(Ref<Action> act) { actions_.Enqueue(std::move(act)); }
    void queueEvent(Ref<Event> evt) { events_.push_back(std::move(evt)); }
    /// Stamps the event with the object. Dropped if that has never been in the zone.
    void queueObjectEvent(InstanceZoneObject& obj, const Ref<ObjectEvent>& evt);
    /// Goes straight to the listener.
    void sendActorResponse(InstanceZoneObject& obj, const ActorRequest& req, const Ref<ActorResponse>& rsp);

    /// Every tick ends with a `SyncPosEvent`.
    bool SyncPos() const { return syncPos_; }
    void SetSyncPos(bool sync) { syncPos_ = sync; }
    /// Positions travel packed. Stays false in a zone too large for that.
    bool IsHalfSync() const { return halfSync_; }
    void SetIsHalfSync(bool half);
    bool IsSyncZ() const { return syncZ_; }
    void SetIsSyncZ(bool sync) { syncZ_ = sync; }

    /// All that a joining client must know. Refreshes the object table.
    Ref<SyncUnitsEvent> GetSyncUnitsEvent(const InstanceUnit* exclude);
    /// What moved in the last tick in the cells around a point; none if nothing did.
    Ref<SyncPosEvent> GetNearSyncPosEvent(float x, float y, float range) const;

    // Objects. The live table changes only near the start of a tick: until then a new object is found by id alone,
    // and a removed one is still listed. Every look-up gives none when it finds nothing.

    InstanceZoneObject* getObject(int obj_id) const { return objects_.GetObject(obj_id); }
    InstanceUnit* getUnit(int obj_id) const;
    InstanceUnit* getUnitByName(const std::string& name) const;
    InstanceItem* getItemByName(const std::string& name) const;
    InstancePlayer* getPlayerByUUID(const std::string& playerUUID) const;
    /// A range of `InstanceZoneObject*`, in the order in which they act.
    auto allObjs() const { return objects_.Values(); }
    int allObjsCount() const { return objects_.Count(); }
    int GetTotalForceDead(std::uint8_t force) const { return forceTotalDead_.Get(force); }

    /// Asks the installed factory, and falls back on the engine's own kinds.
    virtual Ref<InstanceUnit> CreateUnit(const UnitInfo& info, const std::string& name, std::uint8_t force, int level);
    InstanceUnit* AddUnit(const zone::AddUnit& ua);
    InstanceUnit* AddUnit(int unitTemplateID, const std::string& name, std::uint8_t force, int level, float x, float y,
                          float direction);
    InstanceUnit* AddUnit(const UnitInfo& info, const std::string& name, std::uint8_t force, int level, float x,
                          float y, float direction, InstanceUnit* summoner = nullptr);
    /// `add` receives the unit's event, queued or not.
    InstanceUnit* AddUnit(const UnitInfo& info, const std::string& name, std::uint8_t force, int level, float x,
                          float y, float direction, Ref<AddUnitEvent>& add, InstanceUnit* summoner);
    /// None for a spell whose motion needs a target unit and has none, and for one of a cast that has grown too large.
    InstanceSpell* AddSpell(const Ref<SpellTemplate>& data, const Ref<LaunchSpell>& launch, InstanceZoneObject& sender,
                            InstanceUnit& launcher, int target_obj_id, std::optional<Vector2> targetPos, float startX,
                            float startY, float direction, int chainLevel, InstanceUnit* ignore);
    InstanceItem* AddItem(const Ref<ItemTemplate>& data, const std::string& name, float x, float y, float direction,
                          std::uint8_t force, InstanceUnit* creater);
    /// Removing an object a second time does nothing.
    InstanceZoneObject* removeObject(int obj_ID);

    // Flags

    InstanceFlag* getFlag(const std::string& name) const;
    /// False for an unknown name.
    bool setFlag(const std::string& name, bool enable);

    // Ground

    const ZoneInfo& Terrain() const { return *info_; }
    int TotalWidth() const;
    int TotalHeight() const;
    int GridCellW() const;
    int GridCellH() const;
    int XCount() const { return terrain_.XCount(); }
    int YCount() const { return terrain_.YCount(); }

    /// Blocked, or outside the map.
    bool intersectMap(float x, float y) const;
    bool intersectMap(const InstanceZoneObject& a) const { return intersectMap(a.X(), a.Y()); }
    /// False when an end lies outside the map.
    bool intersectLineMap(float sx, float sy, float dx, float dy) const;
    Ref<AstarManhattan::MWayPoint> findPath(float sx, float sy, float dx, float dy) {
        return pathFinder_.findPath(sx, sy, dx, dy);
    }
    void FillTerrain(float sx, float sy, float w, float h, int value);
    /// Restores the scene's own values.
    void ResetTerrain(float sx, float sy, float w, float h);

    // Space. "Near" means in the cells around, at any distance.

    int SpaceXCount() const { return space_.SpaceXCount(); }
    int SpaceYCount() const { return space_.SpaceYCount(); }
    int SpaceSplitSize() const { return space_.SpaceCellSize(); }
    SpaceCellNode* GetSpaceCellNode(float x, float y) { return space_.getSpaceCellNode(x, y); }

    /// Since the last position pass began, something was removed or activated, and a cell here is marked.
    bool IsNearChanged(float x, float y) const { return space_.IsNearChanged(space_.Around(x, y)); }
    bool IsNearChanged(float x, float y, float r) const { return space_.IsNearChanged(space_.Around(x, y, r)); }
    bool IsNearChanged(float x, float y, float w, float h) const;

    /// Each calls `indexer(InstanceZoneObject&, bool& cancel)` until it cancels, and returns whether it did.
    template <class UnitForEachAction>
    bool ForEachNearObjects(float x, float y, UnitForEachAction indexer) const {
        return space_.ForEach(space_.Around(x, y), indexer);
    }
    template <class UnitForEachAction>
    bool ForEachNearObjects(float x, float y, float r, UnitForEachAction indexer) const {
        return space_.ForEach(space_.Around(x, y, r), indexer);
    }
    template <class UnitForEachAction>
    bool ForEachNearObjectsRect(float x1, float y1, float x2, float y2, UnitForEachAction indexer) const {
        return space_.ForEach(space_.Over(x1, y1, x2, y2), indexer);
    }

    int getNearObjectsCapacity(float x, float y) const;
    std::vector<InstanceZoneObject*> getNearObjects(float x, float y) const;
    std::vector<InstanceZoneObject*> getNearObjects(float x, float y, float r) const;
    std::vector<InstanceZoneObject*> getNearObjectsRect(float x1, float y1, float x2, float y2) const;

    /// Two different objects whose block bodies touch.
    static bool intersectObject2(const InstanceZoneObject& s, const InstanceZoneObject& d);
    /// The first colliding object that `a` touches.
    InstanceZoneObject* intersectNearUnit(const InstanceZoneObject& a) const;
    InstanceZoneObject* intersectNearBuilding(const InstanceZoneObject& a) const;
    /// Their heights must meet too.
    InstanceZoneObject* intersectNearBuildingZ(const InstanceZoneObject& a) const;

    // Range queries: the near objects of class `T` that pass `func`, a `Collider` test or anything callable like one.

    template <class T, class Test>
    std::vector<T*> getObjectsRoundRange(Test func, float x, float y, float r) const {
        return Collect<T>(space_.Around(x, y, r), func, x, y, r);
    }
    template <class T, class Test>
    std::vector<T*> getObjectsFanRange(Test func, float x, float y, float distance, float startAngle,
                                       float endAngle) const {
        return Collect<T>(space_.Around(x, y, distance), func, x, y, distance, startAngle, endAngle);
    }
    template <class T, class Test>
    std::vector<T*> getObjectsRectRange(Test func, float x1, float y1, float x2, float y2) const {
        return Collect<T>(space_.Over(x1, y1, x2, y2), func, x1, y1, x2, y2);
    }
    template <class T, class Test>
    std::vector<T*> getObjectsLineRange(Test func, float x1, float y1, float x2, float y2) const {
        return getObjectsRectRange<T>(func, x1, y1, x2, y2);
    }
    template <class T, class Test>
    int getObjectsCountRoundRange(Test func, float x, float y, float r) const {
        return CountOf<T>(space_.Around(x, y, r), func, x, y, r);
    }
    template <class T, class Test>
    int getObjectsCountFanRange(Test func, float x, float y, float distance, float startAngle, float endAngle) const {
        return CountOf<T>(space_.Around(x, y, distance), func, x, y, distance, startAngle, endAngle);
    }
    template <class T, class Test>
    int getObjectsCountRectRange(Test func, float x1, float y1, float x2, float y2) const {
        return CountOf<T>(space_.Over(x1, y1, x2, y2), func, x1, y1, x2, y2);
    }
    template <class T, class Test>
    int getObjectsCountLineRange(Test func, float x1, float y1, float x2, float y2) const {
        return getObjectsCountRectRange<T>(func, x1, y1, x2, y2);
    }

    // Selections walk the whole live table for objects of class `T` that `select(T*)` accepts.

    template <class T, class Select>
    std::vector<T*> selectObjs(Select select) const {
        std::vector<T*> found;
        for (InstanceZoneObject* object : allObjs()) {
            if (T* typed = CastTo<T>(*object); typed && select(typed)) found.push_back(typed);
        }
        return found;
    }
    template <class T, class Select>
    T* selectObj(Select select) const {
        for (InstanceZoneObject* object : allObjs()) {
            if (T* typed = CastTo<T>(*object); typed && select(typed)) return typed;
        }
        return nullptr;
    }
    /// One draw, unless nothing matches.
    template <class T, class Select>
    T* selectRandomObj(Select select) {
        const std::vector<T*> found = selectObjs<T>(select);
        return found.empty() ? nullptr : found[random_.Next(static_cast<int>(found.size()))];
    }

    // Attacks

    /// Choosing a target passes false for `whiplash_dead`; landing a hit passes true, which admits the dead.
    virtual bool IsAttackable(InstanceUnit& src, InstanceUnit& target, CastTarget expectTarget, bool whiplash_dead);
    /// Takes out of the list whoever cannot be chosen.
    UnitList& getAttackableUnits(InstanceUnit& src, UnitList& list, CastTarget expectTarget);
    bool unitAttackSingle(InstanceUnit& src, const Ref<AttackSource>& attack, InstanceUnit& target,
                          CastTarget expectTarget);
    /// Hits from the last entry to the first, and leaves in the list those it hit. These three return their number.
    int unitAttack(InstanceUnit& src, const Ref<AttackSource>& attack, UnitList& list, CastTarget expectTarget);
    int unitAttackRound(InstanceUnit& src, const Ref<AttackSource>& attack, float range, CastTarget expectTarget);
    int unitAttackFan(InstanceUnit& src, const Ref<AttackSource>& attack, float direction, float range, float angle,
                      CastTarget expectTarget);

    /// `facing` is the direction in which the unit is taken to face; by default its own.
    void unitLaunchSpell(InstanceUnit& src, const Ref<LaunchSpell>& launch, float startX, float startY,
                         int targetUnitID = 0, std::optional<Vector2> targetPos = {}, std::optional<float> facing = {});
    /// A spell that launches its own kind uses up one chain level.
    void spellLaunchSpell(InstanceSpell& src, const Ref<LaunchSpell>& launch, float startX, float startY,
                          int targetUnitID = 0, std::optional<Vector2> targetPos = {});
    void spellSummonUnit(InstanceSpell& summoner, const SummonUnit& summon);
    void unitSummonUnit(InstanceUnit& summoner, const SummonUnit& summon);

    /// The cast from which stems what is happening now. A unit that was not summoned does things of its own accord, and
    /// then there is none.
    const Ref<SpellCast>& CurrentCast() const { return cast_; }
    /// Makes that `cast` for as long as the result lives. None changes nothing.
    auto ContinueCast(Ref<SpellCast> cast) {
        if (!cast) cast = cast_;
        return ScopeExit([this, previous = std::exchange(cast_, std::move(cast))] { cast_ = previous; });
    }

    // What units and items report. Each notes the `Last` context, then fires the unit's event and then the zone's.

    void unitDamageCallBack(InstanceUnit& target, InstanceUnit* attacker, int reduceHP, AttackSource& source);
    /// Also drops the unit's items and pays its killer, who is the unit itself without an `attacker`.
    void unitDeadCallBack(InstanceUnit& obj, InstanceUnit* attacker);
    void unitActivatedCallBack(InstanceUnit& obj);
    void unitRebirthCallBack(InstanceUnit& obj);
    void unitGotInventoryItemCallBack(InstanceUnit& obj, const Ref<ItemTemplate>& item, int count);
    void unitLostInventoryItemCallBack(InstanceUnit& obj, const Ref<ItemTemplate>& item, int count);
    void unitGotInstanceItemCallBack(InstanceUnit& obj, InstanceItem& item);
    void unitUseItemCallBack(InstanceUnit& obj, const Ref<ItemTemplate>& item, InstanceUnit* item_creater);
    void unitGotBuffCallBack(InstanceUnit& obj, BuffState& buff);
    void unitGotMoneyCallBack(InstanceUnit& obj, int add_money);
    bool unitTryPickItem(InstanceUnit& unit, InstanceItem& item);

    // The context that scene rules read. Each is none until it first happens.

    InstanceUnit* LastAddedUnit() const { return lastAddedUnit_; }
    InstanceUnit* LastActivatedUnit() const { return lastActivatedUnit_; }
    InstanceUnit* LastRebirthUnit() const { return lastRebirthUnit_; }
    InstanceUnit* LastHittedUnit() const { return lastHittedUnit_; }
    InstanceUnit* LastAttackUnit() const { return lastAttackUnit_; }
    InstanceUnit* LastKilledUnit() const { return lastKilledUnit_; }
    InstanceUnit* LastRemovedUnit() const { return lastRemovedUnit_; }
    InstanceUnit* LastPickingItemUnit() const { return lastPickingItemUnit_; }
    InstanceItem* LastCreatedInstanceItem() const { return lastCreatedInstanceItem_; }
    InstanceItem* LastUnitGotInstanceItem() const { return lastUnitGotInstanceItem_; }
    InstanceItem* LastPickingItem() const { return lastPickingItem_; }
    const Ref<ItemTemplate>& LastUnitGotInventoryItem() const { return lastUnitGotItem_; }
    const Ref<ItemTemplate>& LastUnitLostInventoryItem() const { return lastUnitLostItem_; }
    const Ref<ItemTemplate>& LastUnitUseItem() const { return lastUnitUseItem_; }
    const Ref<BuffTemplate>& LastUnitGotBuff() const { return lastUnitGotBuff_; }

    // Quests: requests to the adapter, and its answers, which take effect at the start of the next tick.

    void doAcceptQuest(InstancePlayer& player, const std::string& quest, const std::string& args);
    void doCommitQuest(InstancePlayer& player, const std::string& quest, const std::string& args);
    void doDropQuest(InstancePlayer& player, const std::string& quest, const std::string& args);
    void doUpdateQuestStatus(InstancePlayer& player, const std::string& quest, const std::string& key,
                             const std::string& value);
    void gs_OnQuestAccepted(const std::string& playerUUID, const std::string& quest);
    void gs_OnQuestCommitted(const std::string& playerUUID, const std::string& quest);
    void gs_OnQuestDropped(const std::string& playerUUID, const std::string& quest);
    void gs_OnQuestStatusChanged(const std::string& playerUUID, const std::string& quest, const std::string& key,
                                 const std::string& value);

    // Hooks

    /// Once, at the start of the first tick.
    Multicast<InstanceZone&> OnInit;
    /// Every tick, just before its events go out.
    Multicast<InstanceZone&> OnUpdate;
    Multicast<InstanceZone&, InstanceZoneObject&> OnObjectPosChanged;
    /// With the old cell and the new one.
    Multicast<InstanceZone&, InstanceZoneObject&, SpaceCellNode*, SpaceCellNode*> OnObjectSpaceChanged;
    /// The listener has had the event.
    Multicast<InstanceZone&, Event&> OnPostEvent;
    Multicast<InstanceZone&, GameOverEvent&> OnGameOver;
    Multicast<InstanceZone&, Action&> OnHandleAction;
    Multicast<InstanceZoneObject&, ObjectAction&> OnHandleObjectAction;

    Multicast<InstanceZone&, InstanceUnit&> OnUnitAdded;
    Multicast<InstanceZone&, InstanceUnit&> OnUnitActivated;
    Multicast<InstanceZone&, InstanceUnit&> OnUnitRebirth;
    Multicast<InstanceZone&, InstanceUnit&> OnUnitRemoved;
    /// The unit and its killer.
    Multicast<InstanceZone&, InstanceUnit&, InstanceUnit&> OnUnitDead;
    /// The unit, its attacker and the HP lost.
    Multicast<InstanceZone&, InstanceUnit&, InstanceUnit*, int, AttackSource&> OnUnitDamage;
    Multicast<InstanceZone&, InstanceUnit&, InstanceItem&> OnUnitGotInstanceItem;
    Multicast<InstanceZone&, InstanceUnit&, const Ref<ItemTemplate>&, int> OnUnitGotInventoryItem;
    Multicast<InstanceZone&, InstanceUnit&, const Ref<ItemTemplate>&, int> OnUnitLostInventoryItem;
    /// Last comes the item's creator.
    Multicast<InstanceZone&, InstanceUnit&, const Ref<ItemTemplate>&, InstanceUnit*> OnUnitUseItem;
    Multicast<InstanceZone&, InstanceUnit&, BuffState&> OnUnitGotBuff;
    Multicast<InstanceUnit&, int> OnUnitGotMoney;
    /// A handler refuses by setting its last argument to false. All are asked, and one refusal is enough.
    Multicast<InstanceZone&, InstanceUnit&, InstanceItem&, bool&> OnTryPickItem;

    Multicast<InstancePlayer&, const std::string&> OnQuestAccepted;
    Multicast<InstancePlayer&, const std::string&> OnQuestCommitted;
    Multicast<InstancePlayer&, const std::string&> OnQuestDropped;
    /// The quest, a key and its value.
    Multicast<InstancePlayer&, const std::string&, const std::string&, const std::string&> OnQuestStatusChanged;

    static void Describe();

protected:
    /// Gets the actions that are a `SystemMessage`, and answers a `Ping`.
    virtual void processSystemMessage(Action& msg);
    Logger& Log() const { return *log_; }
    /// Lets additions and removals take effect now.
    void refreshUnits() { objects_.Refresh(); }
    /// False, and the flag is gone, if its name is taken.
    bool addFlag(std::unique_ptr<InstanceFlag> flag);

private:
    friend class InstanceZoneObject;

    int genObjectID() { return ++lastObjectID_; }
    /// Puts an object into the grid and the table. False for none, and for one that has been in the zone before.
    bool Place(const Ref<InstanceZoneObject>& object, float x, float y, float direction);
    void swapSpace(InstanceZoneObject& obj, bool nearchange);
    void clearSpace(InstanceZoneObject& obj);
    void nearChange(InstanceZoneObject& obj);

    void HandleAction(Action& action);
    void HandleObjectAction(ObjectAction& action);
    void UpdatePositions();
    void updateEvents();
    Ref<SyncPosEvent> PositionsOf(const std::vector<InstanceZoneObject*>& objects) const;

    bool IsInMap(float x, float y) const;
    void ChangeTerrain(float sx, float sy, float w, float h, const std::function<int(int bx, int by)>& valueAt);

    Ref<SpellCast> CurrentOrNewCast() const;
    /// Rolls the chance and asks the rules. None: nothing is launched.
    Ref<SpellTemplate> ApproveLaunch(InstanceUnit& launcher, const LaunchSpell& launch);
    void Summon(InstanceUnit& owner, const SummonUnit& summon, Vector2 centre, float spread);
    void queuePlayerTask(const std::string& playerUUID, std::function<void(InstancePlayer&)> task);

    template <class T>
    static T* CastTo(InstanceZoneObject& object) {
        if constexpr (std::is_same_v<T, InstanceUnit>) {
            return object.AsUnit();
        } else {
            // These two settle most cases, and much more quickly than a cast.
            if (std::is_base_of_v<InstanceUnit, T> && !object.AsUnit()) return nullptr;
            if (typeid(object) == typeid(T)) return static_cast<T*>(&object);
            return dynamic_cast<T*>(&object);
        }
    }
    /// Calls `visit(T&)` for each object of that class.
    template <class T, class Visit>
    void VisitNear(const SpaceDivision::Block& block, Visit visit) const {
        auto cast = [&](InstanceZoneObject& object, bool&) {
            if (T* typed = CastTo<T>(object)) visit(*typed);
        };
        if constexpr (std::is_base_of_v<InstanceUnit, T>) {
            space_.ForEachUnit(block, cast);
        } else {
            space_.ForEach(block, cast);
        }
    }
    template <class T, class Test, class... Shape>
    std::vector<T*> Collect(const SpaceDivision::Block& block, Test& test, Shape... shape) const {
        std::vector<T*> found;
        VisitNear<T>(block, [&](T& object) {
            if (test(object, shape...)) found.push_back(&object);
        });
        return found;
    }
    template <class T, class Test, class... Shape>
    int CountOf(const SpaceDivision::Block& block, Test& test, Shape... shape) const {
        int count = 0;
        VisitNear<T>(block, [&](T& object) {
            if (test(object, shape...)) ++count;
        });
        return count;
    }

    static constexpr int kRandomSeed = 1;

    Ref<TemplateManager> templates_;
    Ref<IFormula> formula_;
    Ref<ZoneInfo> info_;
    InstanceZoneListener& listener_;
    std::unique_ptr<Logger> log_;
    Random random_{kRandomSeed};

    SpaceDivision space_;
    ZoneTerrainData terrain_;
    AstarManhattan pathFinder_{terrain_};

    std::vector<Ref<InstanceZoneObject>> everyObject_;
    StagedMap<InstanceZoneObject*> objects_;
    int lastObjectID_ = 0;
    int pushesOfThisMove_ = 0;
    Ref<SpellCast> cast_;
    HashMap<std::string, std::unique_ptr<InstanceFlag>> flags_;
    HashMap<std::uint8_t, int> forceTotalDead_;

    bool isInitialised_ = false;
    bool inTick_ = false;
    int errorCount_ = 0;
    int tick_ = 0;
    int intervalMS_ = 0;
    std::int64_t passTimeMS_ = 0;
    SyncMessageQueue<Task> tasks_;
    TimeTaskQueue timeTasks_;

    SyncMessageQueue<Ref<Action>> actions_;
    std::deque<Ref<Event>> events_;
    std::vector<InstanceZoneObject*> movedObjects_;
    bool syncPos_ = true;
    bool halfSync_ = false;
    bool syncZ_ = false;

    InstanceUnit* lastAddedUnit_ = nullptr;
    InstanceUnit* lastActivatedUnit_ = nullptr;
    InstanceUnit* lastRebirthUnit_ = nullptr;
    InstanceUnit* lastHittedUnit_ = nullptr;
    InstanceUnit* lastAttackUnit_ = nullptr;
    InstanceUnit* lastKilledUnit_ = nullptr;
    InstanceUnit* lastRemovedUnit_ = nullptr;
    InstanceUnit* lastPickingItemUnit_ = nullptr;
    InstanceItem* lastCreatedInstanceItem_ = nullptr;
    InstanceItem* lastUnitGotInstanceItem_ = nullptr;
    InstanceItem* lastPickingItem_ = nullptr;
    Ref<ItemTemplate> lastUnitGotItem_;
    Ref<ItemTemplate> lastUnitLostItem_;
    Ref<ItemTemplate> lastUnitUseItem_;
    Ref<BuffTemplate> lastUnitGotBuff_;

    std::unique_ptr<IQuestAdapter> questAdapter_;
};

}  // namespace tarvex::zone
