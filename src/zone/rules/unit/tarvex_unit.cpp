// A unit's life in the battle, and what it sees around it.

#include "zone/rules/unit/tarvex_unit.h"

#include <cmath>

#include <fmt/format.h>

#include "core/util/cutils.h"
#include "core/util/singleton.h"
#include "zone/model/plugin/instance_zone_factory.h"
#include "zone/model/template_manager.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_hate_system.h"

namespace tarvex::battle {

using namespace zone;

namespace {

/// Halos wait this long in a unit's first fight, for the passive skills that bring them.
constexpr int kHaloDelayTicks = 2;

// One instance serves the whole process, so a change to the flag or the seed reaches the units of
// every battle in it.
struct SharedByUnits {
    Random random;
    bool autoGuard = true;
};

// The cast gives null for properties of another type. Throwing here stops the constructor before
// anything else reads them.
Ref<TarvexUnitProperties> GamePropertiesOf(const UnitInfo& info) {
    auto properties = As<TarvexUnitProperties>(info.Properties);
    if (!properties) throw ArgumentException(fmt::format("Unit template {} has no battle attributes", info.ID));
    return properties;
}

/// A unit's own template is a clone, and cloning drops what the battle mode has noted in the one that it passed.
void KeepOrders(const TarvexUnitProperties& passed, TarvexUnitProperties& own) {
    own.ExtraData1 = passed.ExtraData1;
    own.ExtraData2 = passed.ExtraData2;
    own.ExtraData3 = passed.ExtraData3;
}

// A lord passes the cast too, since its class derives from TarvexUnit. Turning it away here keeps
// units that see it from listing it as friend or foe, or giving it halos.
TarvexUnit* AsFighter(InstanceZoneObject& obj) {
    auto* unit = dynamic_cast<TarvexUnit*>(&obj);
    return unit && !unit->IsLord() ? unit : nullptr;
}

const char* SideName(const TarvexUnit& unit) {
    return unit.IsOurs() ? "我方" : "敌方";
}

}  // namespace

// Members are initialised in the order of their declaration, so tarvexProp has to stay declared
// ahead of isElement and attackInterval_, which read it. The hate system is created while most of
// the unit is still unset, and its constructor must not rely on the rest. In a zone of another
// kind scene_ is null.
TarvexUnit::TarvexUnit(InstanceZone& zone, const UnitInfo& info, std::string name, std::uint8_t force, int level)
    : InstanceUnit(zone, info, std::move(name), force, level),
      tarvexProp(GamePropertiesOf(*Info())),
      mHateSystem(Cast<TarvexHateSystem>(TemplateManager::Factory()->CreateHateSystem(*this))),
      isSummon(info.LifeTimeMS > 0),
      isElement(tarvexProp->IsElement),
      scene_(dynamic_cast<TarvexScene*>(&zone)),
      view_(zone, info.GuardRange),
      lifeTime_(info.LifeTimeMS),
      attackInterval_(tarvexProp->LaunchSkillInterval) {
    KeepOrders(*GamePropertiesOf(info), *tarvexProp);
    SetDirection(GetForceDirection());
    view_.setListener(this);
    // An interval fires in its first update, which is spent here.
    lifeTime_.Update(std::max(1, zone.UpdateIntervalMS()));
    // This takes the inactive skills out of the list it is given, which is the one in the unit's
    // own template, not the caller's.
    InitSkillSystem(Info()->BaseSkillID, Info()->Skills);
    // Both pointers share one list for now. Later skill changes must put a new list in
    // launchSkillActive rather than edit this one, or the initial set would change with it.
    launchSkillActiveInit = launchSkillActive;
    Subscribe();
    // Last, so that the summoner never lists a unit whose construction has failed.
    if (const auto summoner = tarvexProp->Summoner.Lock()) summoner->AddToSummonList(*this);
}

// The handlers capture this and are registered under it, so each event used here also has to be in
// the list in onRemoved. They call virtual methods, which lets a lord replace the reactions.
void TarvexUnit::Subscribe() {
    OnAttack.Add(this, [this](InstanceUnit&, InstanceUnit& target, int, AttackSource& source) {
        OnAttackHandler(target, source);
    });
    OnActivated.Add(this, [this](InstanceUnit&) { onUnitActivated(); });
    OnDead.Add(this, [this](InstanceUnit&, InstanceUnit&) { OnDeadHandler(); });
    OnRebirth.Add(this, [this](InstanceUnit&) { OnRebirthHandler(); });
    OnSkillChanged.Add(this, [this](InstanceUnit&, SkillState* baseSkill, const std::vector<Ref<SkillState>>& skills) {
        OnSkillChangedHandler(baseSkill, skills);
    });
}

void TarvexUnit::UseAutoGuard(bool flag) {
    Singleton<SharedByUnits>::Get().autoGuard = flag;
}

bool TarvexUnit::IsAutoGuard() {
    return Singleton<SharedByUnits>::Get().autoGuard;
}

Random& TarvexUnit::SharedRandom() {
    return Singleton<SharedByUnits>::Get().random;
}

std::string TarvexUnit::DesName() const {
    return fmt::format("{}{}({})", SideName(*this), Info()->Name, ID());
}

// Require throws while there is no virtual unit, which is the case before SetVirtual and again
// after Dispose.
TarvexUnitProperties& TarvexUnit::Mirror() const {
    return *Virtual().mMirrorProp;
}

void TarvexUnit::SetMustCritNextAction() {
    Virtual().SetMustCritNextAction();
}

// The queue advances only in onUpdate, and Dispose drops whatever is still waiting in it.
Ref<TimeTaskMS> TarvexUnit::AddTimeDelayMS(int delayMS, TickHandler handler) {
    return timeTasks_.AddTimeDelayMS(delayMS, std::move(handler));
}

// Only the request to pause is refused during bullet time; a request to resume goes through at any
// time.
void TarvexUnit::Pause(bool pause) {
    if (!pause || !IsInBulletTime()) InstanceUnit::Pause(pause);
}

// Moves in a straight line without looking for obstacles. With a distance of 2, an angle of 0 adds
// 2 to X and leaves Y alone, while DIRECTION_R2L takes 2 from X.
bool TarvexUnit::moveImpactInner(float angle, float distance, int) {
    const double heading = angle;
    setPos(X() + static_cast<float>(distance * std::cos(heading)),
           Y() + static_cast<float>(distance * std::sin(heading)), false);
    return false;
}

// Life

void TarvexUnit::onAdded() {
    InstanceUnit::onAdded();
    SetDirection(GetForceDirection());
}

void TarvexUnit::onUpdate() {
    // A paused unit skips its timers, tasks and decisions, but the base update and the steps after
    // it still run.
    if (!IsPaused()) {
        CountDownBulletTime();
        timeTasks_.Update(Parent().UpdateIntervalMS());
        frameTasks_.Update();
        OnTarvexUnitUpdate();
        DetectSkillCancel();
    }
    InstanceUnit::onUpdate();
    // Comes after the base update, so that property changes made there are part of this tick's
    // record.
    TriggerValidatePropertyChange();
    DetectSummonTogetherDead();
}

void TarvexUnit::CountDownBulletTime() {
    if (bulletTimeMS_ < 1) return;
    const std::int64_t now = CUtils::CurrentTimeMS();
    // Subtracts the real time since the last call and moves the clock on. With 20 ms left and 33
    // ms gone, the result is -13, which counts as over, and the next call returns at once.
    bulletTimeMS_ -= static_cast<int>(now - std::exchange(bulletClockMS_, now));
}

void TarvexUnit::OnTarvexUnitUpdate() {
    FreshDelayBuff();
    FreshBigSkillLaunch();
    FreshBigSkillFeature();
    // True only in the unit's first unpaused update, which begins the battle and leaves passive
    // skills and fear for later ones.
    if (!std::exchange(hasBegun_, true)) {
        BeginBattle();
    } else {
        // A reinforcement has missed the order that starts the fight.
        if (TVXScene()->IsInGuard() && !hasTriggeredPassives_) PassiveSkillTrigger();
        if (IsInFearState()) FearMove();
    }
    // The test for a summon comes first, so the timer does not advance for other units.
    if (isSummon && lifeTime_.Update(Parent().UpdateIntervalMS())) Kill(false);
    if (TVXScene()->IsInGuard()) {
        // The first two guard ticks raise the counter from 0 to 2, and the third is the first to
        // give out halos. The counter is not reset here, so later fights have no such delay.
        if (guardTicks_ < kHaloDelayTicks) {
            ++guardTicks_;
        } else {
            UpdateWaitList();
        }
    }
    // Follows the waiting list, so a unit first seen now is considered for halos in the next tick
    // at the earliest.
    LookAround();
    Virtual().Update();
}

void TarvexUnit::BeginBattle() {
    if (const float rage = tarvexProp->OpeningRage(); rage > 0) ModifyMP(ToInt(rage));
    SendSummon();
    SendRebirth();
    mHateSystem->InitFirstTarget();
    SendValidateMirrorPropEvent(Virtual().mMirrorProp);
    SendSkillSpeed(Mirror().LaunchSkillInterval);
    if (isElement) TVXScene()->SideOf(Force()).canAddElement = true;
}

// A unit that can be reborn falls through both branches: its summons stay and no statistics are
// sent. That happens only at a death without a rebirth to come.
void TarvexUnit::OnDeadHandler() {
    if (isSummon) {
        AddSummonStatistic();
    } else if (!IsCanRebirth()) {
        KillAllSummonUnit();
        SendStatisticEvent();
    }
}

void TarvexUnit::OnRebirthHandler() {
    ResetSkillQueue();
}

void TarvexUnit::onRemoved() {
    if (virtual_) virtual_->ClearSceneListener();
    // These are the five events of Subscribe. A handler left behind would still point to this
    // unit.
    for (MulticastBase* event :
         std::initializer_list<MulticastBase*>{&OnAttack, &OnActivated, &OnDead, &OnRebirth, &OnSkillChanged}) {
        event->RemoveAll(this);
    }
    InstanceUnit::onRemoved();
}

// The virtual unit is told to drop its scene listener before the pointers to it are cleared. It
// may never have been set, hence the test.
void TarvexUnit::Dispose() {
    if (virtual_) virtual_->ClearSceneListener();
    virtual_ = nullptr;
    tarvexProp->Virtual = nullptr;
    OnRescueEnter.Clear();
    // A volley holds the unit whose list of targets it follows.
    mTVXLuaSkillData = nullptr;
    timeTasks_.Clear();
    InstanceUnit::Dispose();
}

// Surroundings

bool TarvexUnit::select(ViewTrigger&, InstanceZoneObject& obj) {
    const InstanceUnit* unit = obj.AsUnit();
    // Both sides have to be active: an inactive unit neither sees others nor is seen by them.
    return unit && unit != this && unit->IsActive() && IsActive();
}

void TarvexUnit::onObjectEnterView(ViewTrigger&, InstanceZoneObject& obj) {
    if (TarvexUnit* unit = AsFighter(obj)) PushInWaitList(*unit);
}

void TarvexUnit::onObjectLeaveView(ViewTrigger&, InstanceZoneObject& obj) {
    if (TarvexUnit* unit = AsFighter(obj)) UnitLeaveView(*unit);
}

// A unit stays in these lists after it leaves the view, so one that comes back would be entered
// twice without the checks.
void TarvexUnit::UnitEnterView(TarvexUnit& u) {
    if (u.Force() == Force()) {
        if (!mHateSystem->AllianceListContainUnit(&u)) mHateSystem->AddAllianceUnit(u);
    } else if (!mHateSystem->EnemyListContainUnit(&u)) {
        mHateSystem->AddEnemyUnit(u);
    }
}

// The unit may still be waiting, in which case OnHaloBuffEnd gets one whose halos this unit has
// not begun.
void TarvexUnit::UnitLeaveView(TarvexUnit& u) {
    std::erase(waitingForHalos_, &u);
    Virtual().OnHaloBuffEnd(u);
}

bool TarvexUnit::IsInView(const TarvexUnit& unit) const {
    return std::ranges::count(view_.InViewed(), &unit) > 0;
}

// Listeners of OnRescueEnter are called last and find the newcomer already listed as friend or
// foe.
void TarvexUnit::PushInWaitList(TarvexUnit& unit) {
    UnitEnterView(unit);
    waitingForHalos_.push_back(&unit);
    OnRescueEnter(unit);
}

// Runs from the back and limits the index to the current size after each step. If the unit at
// index 3 is taken out and its halo's script leaves one entry, min(3, 1) - 1 gives 0 as the next
// index. Entries added at the end wait for the next pass.
void TarvexUnit::UpdateWaitList() {
    // A halo's script may change the list.
    for (int index = Count(waitingForHalos_) - 1; index >= 0; index = std::min(index, Count(waitingForHalos_)) - 1) {
        TarvexUnit& unit = *waitingForHalos_[index];
        if (!unit.isInside()) continue;
        // Taken out before its halos begin, because the script may change the list and the index
        // would no longer be reliable.
        waitingForHalos_.erase(waitingForHalos_.begin() + index);
        Virtual().OnHaloBuffBegin(unit);
    }
}

// Once true, the answer is kept even if the unit goes back over the line. Without a scene it stays
// false, so such a unit gets no halos from the waiting list.
bool TarvexUnit::isInside() {
    if (scene_ && !hasEnterScene_)
        hasEnterScene_ = IsOurs() ? X() >= scene_->InsideLeftX() : X() <= scene_->InsideRightX();
    return hasEnterScene_;
}

// Worked out afresh on each call, unlike isInside, and false without a scene.
bool TarvexUnit::isOutside() const {
    return scene_ && (IsOurs() ? X() < scene_->OutsideLeftX() : X() > scene_->OutsideRightX());
}

const TarvexUnit::Units& TarvexUnit::GetEnemyList() const {
    return mHateSystem->GetEnemyUnitList();
}

const TarvexUnit::Units& TarvexUnit::GetAllianceList() const {
    return mHateSystem->GetAllianceUnitList();
}

void TarvexUnit::UpdateHateSystemTarget() {
    mHateSystem->setRealTimeFresh(true);
}

InstanceUnit* TarvexUnit::getOneAliace() {
    const Units& allies = GetAllianceList();
    // The bound is one more than the number of allies, to leave room for the unit itself. With
    // three allies, 0 to 2 pick one of them and 3 means this unit. A number is drawn even without
    // allies, which moves the shared sequence on.
    const int index = SharedRandom().Next(Count(allies) + 1);
    return index < Count(allies) ? allies[index] : this;
}

// Only the two horizontal directions are possible, and a target at the same X counts as being to
// the right.
float TarvexUnit::GetTargetDirection(const InstanceZoneObject& target) const {
    return target.X() < X() ? DIRECTION_R2L : DIRECTION_L2R;
}

bool TarvexUnit::CanAddElementItem() const {
    // The flag belongs to the side and is set in the first update of an element unit, so before
    // that update the unit does not count.
    return TVXScene()->SideOf(Force()).canAddElement;
}

void TarvexUnit::AddElementItem(int templateID) {
    if (CanAddElementItem()) {
        TVXScene()->AddElementItem(*this, templateID);
    } else {
        TVXLogger::GetInstance().LogWarning(fmt::format("{}没有元素球武将，无法添加元素球道具", SideName(*this)));
    }
}

}  // namespace tarvex::battle
