/*
 * Builds a zone, tears it down and drives its tick. Each tick takes in queued tasks and actions,
 * refreshes the object table, steps the objects, settles their positions, updates the flags, and
 * only then sends events and runs timers. Each stage works on what the earlier ones left, so their
 * order is part of the zone's behaviour.
 */
#include "zone/sim/instance_zone.h"

#include "core/log/engine_log.h"
#include "core/log/logger.h"
#include "core/util/scope_exit.h"
#include "zone/model/plugin/instance_zone_factory.h"
#include "zone/model/scene/zone_info.h"
#include "zone/model/template_manager.h"
#include "zone/sim/quest_adapter.h"
#include "zone/sim/scene/instance_flag.h"

namespace tarvex::zone {

namespace {

SpaceDivision DivideSpace(const ZoneInfo& info, int cellSize) {
    // A cell size equal to the terrain's passes: with terrain cells of 8 by 8, 8 is accepted and 7
    // throws.
    if (info.GridCellH() > cellSize || info.GridCellW() > cellSize) {
        throw ArgumentException("SpaceDivSize must large than map grid width or height !");
    }
    return {info.TotalWidth(), info.TotalHeight(), cellSize};
}

}  // namespace

// Members are built in the order of their declaration in the class, not of this list. `info_` must
// stay declared ahead of `space_` and `terrain_`, which read it, and `questAdapter_` last, since
// it is handed the zone itself.
InstanceZone::InstanceZone(Ref<TemplateManager> templates, InstanceZoneListener& listener, Ref<ZoneInfo> info,
                           int spaceDivSize)
    : templates_(std::move(templates)),
      formula_(TemplateManager::Formula()),
      info_(std::move(info)),
      listener_(listener),
      log_(LoggerFactory::GetLogger("InstanceZone")),
      space_(DivideSpace(*info_, spaceDivSize)),
      terrain_(*info_),
      questAdapter_(TemplateManager::Factory()->CreateQuestAdapter(*this)) {}

InstanceZone::~InstanceZone() {
    // A script's handle may keep an object in memory beyond this point; `IsGone` then tells it so.
    for (const auto& object : everyObject_) object->Dispose();
    // A second loop, so that no `life_` is reset while other objects are still to be disposed.
    for (const auto& object : everyObject_) object->life_.reset();
}

const Config& InstanceZone::CFG() const {
    return *templates_->CFG();
}

void InstanceZone::Trace(const std::string& text) const {
    log_->Info(text);
}

void InstanceZone::update(int intervalMS) {
    inTick_ = true;
    // Clears the mark even when an exception cuts the tick short; otherwise `IsInTick` would stay
    // true for good.
    const ScopeExit leave([this] { inTick_ = false; });
    intervalMS_ = intervalMS;
    // The mark is set before the hook runs, so a hook that throws is not run again.
    if (!std::exchange(isInitialised_, true)) OnInit(*this);
    tasks_.ProcessMessages([this](const Task& task) { task(*this); });
    actions_.ProcessMessages([this](const Ref<Action>& action) { HandleAction(*action); });

    // What tasks and actions added steps in this same tick; what a step adds waits for a later
    // refresh.
    objects_.Refresh();
    for (InstanceZoneObject* object : allObjs()) {
        if (!CatchAndLog("A step in the zone", [object] { object->Step(); })) ++errorCount_;
    }
    UpdatePositions();
    for (const auto& [name, flag] : flags_) flag->update();
    OnUpdate(*this);

    updateEvents();
    timeTasks_.Update(intervalMS);
    // Advanced last, so a timer handler in the first tick still reads a time and a tick of 0.
    passTimeMS_ += intervalMS;
    ++tick_;
}

void InstanceZone::UpdatePositions() {
    // Cleared before the loop, not after it, so that marks made while positions are updated last
    // until the next pass.
    space_.clearSpaceNearChanges();
    movedObjects_.clear();
    for (InstanceZoneObject* object : allObjs()) {
        const bool moved = object->updatePos(*this);
        object->cellNode_.MarkPosDirty(moved);
        if (!moved || !object->ClientVisible() || !object->SyncPos()) continue;
        OnObjectPosChanged(*this, *object);
        if (syncPos_) movedObjects_.push_back(object);
    }
}

Ref<TimeTaskMS> InstanceZone::AddTimeTask(int intervalMS, int delayMS, int repeat, TickHandler handler) {
    return timeTasks_.AddTimeTask(intervalMS, delayMS, repeat, std::move(handler));
}

Ref<TimeTaskMS> InstanceZone::AddTimeDelayMS(int delayMS, TickHandler handler) {
    return timeTasks_.AddTimeDelayMS(delayMS, std::move(handler));
}

Ref<TimeTaskMS> InstanceZone::AddTimePeriodicMS(int intervalMS, TickHandler handler) {
    return timeTasks_.AddTimePeriodicMS(intervalMS, std::move(handler));
}

bool InstanceZone::addFlag(std::unique_ptr<InstanceFlag> flag) {
    const std::string name = flag->Name();
    if (flags_.ContainsKey(name)) return false;
    // Stored first, so `onAdded` can already find the flag by name.
    flags_.Put(name, std::move(flag))->onAdded();
    return true;
}

InstanceFlag* InstanceZone::getFlag(const std::string& name) const {
    const auto* flag = flags_.Find(name);
    return flag ? flag->get() : nullptr;
}

bool InstanceZone::setFlag(const std::string& name, bool enable) {
    InstanceFlag* flag = getFlag(name);
    if (flag) flag->SetEnable(enable);
    return flag != nullptr;
}

}  // namespace tarvex::zone
