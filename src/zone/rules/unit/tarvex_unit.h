#pragma once

#include <optional>

#include "zone/rules/battle_basics.h"
#include "zone/rules/records/battle_events.h"
#include "zone/rules/records/validate_property_event.h"
#include "zone/rules/unit/frame_task.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/scene/view_trigger.h"
#include "zone/sim/support/time_task.h"

namespace tarvex::zone {
class AbstractTriggerEvent;
}

namespace tarvex::battle {

class BuffData;
class TVXLuaSkillData;
class TarvexHateSystem;
class TarvexScene;

/// A hero, monster or summon in a battle. It decides what to do and when: it walks through the stages, launches its
/// skills in turn and runs their scripts. What that does to anybody is for its `TarvexVirtualUnit` to say.
///
/// The server checks the order of its records, so the order of steps within a tick is fixed. Scripts may call nearly
/// everything here, at any point. The zone owns it; zone thread only. There is a source file for each section below.
class TarvexUnit : public zone::InstanceUnit, public zone::ViewTrigger::ViewTriggerListener {
public:
    using Units = std::vector<TarvexUnit*>;
    using SkillRef = Ref<zone::SkillTemplate>;
    using LaunchList = std::vector<Ref<zone::LaunchSkill>>;

    // See stage_states.h.
    class StateGuard;
    class StateAttackTarget;
    class StateFormate;
    class StateGotoNext;
    class StateGameOver;
    class StateWait;
    class StateBackEscape;
    class StateSecKill;
    class StateStoryRescueEnter;

    static constexpr float DIRECTION_L2R = 0;
    static constexpr float DIRECTION_R2L = 3.1415927f;
    /// How far from its target's lane a unit may fight.
    static constexpr float Y_DIFF = 2.5f;

    /// Throws for a template without `TarvexUnitProperties`.
    TarvexUnit(zone::InstanceZone& zone, const zone::UnitInfo& info, std::string name, std::uint8_t force, int level);

    /// Whether a unit that joins a running stage starts to fight at once. It does by default.
    static void UseAutoGuard(bool flag);
    /// All units of the process draw from it. Assign a seeded one for a repeatable battle.
    static Random& SharedRandom();
    static void Describe();

    // ---- Life and surroundings

    bool IsOurs() const { return Force() == kOurForce; }
    /// A `TarvexPlayerUnit`.
    virtual bool IsLord() const { return false; }
    /// Throws when its zone is of another kind.
    TarvexScene* TVXScene() const { return &Require(scene_); }
    /// Side, name and id, for logs.
    std::string DesName() const;
    /// The battle state calls this as it is made, when the unit enters the zone.
    void SetVirtual(TarvexVirtualUnit* virtualUnit) { virtual_ = virtualUnit; }
    TarvexVirtualUnit* GetVirtual() const { return virtual_; }
    void SetMustCritNextAction();
    Ref<zone::State> GetUnitCurrentState() const { return CurrentState(); }
    /// On the unit's own time, which stands still while it is paused.
    Ref<zone::TimeTaskMS> AddTimeDelayMS(int delayMS, zone::TickHandler handler);
    bool IsCanRebirth() const { return !isSummon && Info()->RebirthTimeMS > 0; }
    virtual bool isHitAble() const { return true; }

    /// A unit in its close-up does not pause.
    void Pause(bool pause) override;
    bool IntersectMap() const override { return false; }
    bool IntersectObj() const override { return false; }
    bool moveImpactInner(float angle, float distance, int depth) override;

    void onObjectEnterView(zone::ViewTrigger& src, zone::InstanceZoneObject& obj) override;
    void onObjectLeaveView(zone::ViewTrigger& src, zone::InstanceZoneObject& obj) override;
    bool select(zone::ViewTrigger& src, zone::InstanceZoneObject& obj) override;
    /// Notes it as an ally or an enemy.
    void UnitEnterView(TarvexUnit& u);
    void UnitLeaveView(TarvexUnit& u);
    /// As of its last look around.
    bool IsInView(const TarvexUnit& unit) const;
    /// A newcomer waits for this unit's halos until it is inside.
    void PushInWaitList(TarvexUnit& unit);
    void UpdateWaitList();
    /// It has come on to the field from its own side, now or earlier.
    bool isInside();
    /// As `isInside` last found.
    bool HasEnterScene() const { return hasEnterScene_; }
    /// It is off the field on its own side.
    bool isOutside() const;

    const Units& GetEnemyList() const;
    const Units& GetAllianceList() const;
    void UpdateHateSystemTarget();
    /// Any ally, or itself.
    zone::InstanceUnit* getOneAliace();
    float GetTargetDirection(const zone::InstanceZoneObject& target) const;
    float GetForceDirection() const { return IsOurs() ? DIRECTION_L2R : DIRECTION_R2L; }
    float GetForceBackDirection() const { return IsOurs() ? DIRECTION_R2L : DIRECTION_L2R; }

    /// Its side has an element unit.
    bool CanAddElementItem() const;
    void AddElementItem(int templateID);

    // ---- Records

    void SendSummon();
    void SendRebirth();
    void SendStatisticEvent();
    void SendModifyHPEvent(int hp);
    void SendModifyMPEvent(int mp);
    void SendFlyWordTips(const std::string& tips, TVXFlyWordType type);
    void SendIntoNextEvent();
    void SendSkillSpeed(int newSkillInterval);
    void SendValidateAbsorbHPEvent(int hp, int damage, int AbsorbHP);
    void SendValidateReflectHPEvent(int hp, int damage, int ReboundPhyAtt);
    void SendValidateLockHPEvent(int hp);
    void SendValidateHitHPEvent(const Ref<TVXValidateHitHPEvent>& evt) { queueEvent(evt); }
    void SendValidateMirrorPropEvent(const Ref<TarvexUnitProperties>& mirrorProp);
    void SendValidateUniqueHPChangeEvent(HPChange maskIndex, int changeValue);
    void SendValidateUniqueMPChangeEvent(MPChange maskIndex, int changeValue);
    /// Records the difference now; `TriggerValidatePropertyChange` records the resulting values at the end of the tick.
    void SendValidateUniquePropertyEvent(BaseProperty maskIndex, int changeValue);
    void TriggerValidatePropertyChange();
    void SendValidateSkillInfo(std::vector<Ref<SkillLevelData>> skillInfo);
    void SendValidateSkillActiveQueue(std::vector<int> active, std::vector<int> queue);
    /// Nothing without a current skill.
    void SendValidateSkillLaunch(TVXValidateSkill::Skill kind);
    void QueueTVXEvent(const Ref<zone::Event>& evt);
    // Script commands; see `TVXEvent`. A number of 0 sends nothing.
    void QueueTVXTipsEvent(const std::string& content);
    void QueueTVXFloatingNumberEvent(int number);
    void QueueTVXMPChangeEvent(int value);
    void QueueTVXATKSpeedChange(int value);

    // ---- The skill set

    /// Sorts the skills by kind and fills the queue. Takes out of `list` those that are not active.
    void InitSkillSystem(const Ref<zone::LaunchSkill>& baseSkill, LaunchList& list);
    /// Sorts the skills by kind, and returns the normal and small ones.
    std::vector<int> ParseSkillsList(const Ref<zone::LaunchSkill>& baseSkill, const LaunchList& list);
    void PushSkillIntoSkillList(const zone::LaunchSkill& launchSkill, std::vector<int>& rlt);
    /// For a rebirth, which knows nothing of awakened skills.
    void ResetSkillQueue();
    /// Unless `isQueue`, a skill that was pushed aside comes back first.
    void getNextQueueSkill(bool isQueue);
    /// Uses up the side's selected orbs. Without a skill for them it takes a normal one.
    void GetNextElementSkill();
    // A random one of the kind, if it has any.
    SkillRef getNormalSkill() { return RandomSkillOf(normalSkills_); }
    SkillRef getBigSkill() { return RandomSkillOf(bigSkills_); }
    /// With scripts off, every skill is.
    bool IsNormalSkill(int id) const;
    bool IsBigSkill(int id) const;
    bool IsCurrentBigSkill() const { return currentSkill && IsBigSkill(currentSkill->ID); }
    /// Only makes an active skill the current one.
    void LaunchSkill(int skillID);

    // ---- Launching

    Ref<zone::StateSkill> LaunchSkill(int skillID, int targetUnitID, float x, float y);
    /// The guard state's attack: the current skill's script chooses the target, or else it is the closest enemy.
    void ActiveSkillsTrigger(int id, StateGuard& stateGuard);
    /// Whether its buffs let it use the skill. `target` is set to the unit that it is forced to attack, if any.
    bool CanLaunchSkill(const zone::SkillTemplate& st, zone::InstanceUnit*& target);
    zone::InstanceUnit* ScoffBuffCheck();
    /// It has a target that is not fleeing.
    bool IsCanLaunchSkill();
    bool isBlockedSkill() const;
    bool IsLaunchingSkill() const { return isLaunchingSkill_; }
    bool TryLaunchSkill(const zone::SkillTemplate& /*skill*/) const { return true; }
    /// Breaks off a skill that ends with its target's death.
    void DetectSkillCancel();
    void ChangeLaunchSkillInterval(int interval);

    bool MPCanLaunchBigSkill() const;
    bool BuffCanLaunchBigSkill() const;
    /// Makes a big skill the current one, if rage and buffs allow.
    bool CanLaunchBigSkill();
    /// Rage, buffs and range allow a big skill now.
    bool CanLaunchBigSkill2();
    /// The readiness that the player is shown.
    bool CanLaunchSkill();
    /// The player's request, which cuts off whatever the unit is doing.
    bool LaunchBigSkill();
    void SetAutoLaunchSkill(bool v);
    void CancelBigSkill();
    /// Starts the close-up of the current skill and pays for it.
    void LaunchBigSkillProcess();
    void SetBulletTimeEnable(bool enable) { isBulletTimeEnabled_ = enable; }
    /// In real milliseconds.
    void SetBulletTime(int time);
    bool IsInBulletTime() const { return !IsDead() && bulletTimeMS_ > 0; }
    /// As last reported.
    bool IsBigSkillFeature() const { return reportedFeature_; }
    // Each reports a change.
    void FreshBigSkillLaunch();
    void FreshBigSkillFeature();

    // ---- Scripts. Their failures are logged, and never reach the caller.

    Ref<TVXLuaSkillData> CreateTVXLuaSkillData() const;
    void SetTVXLuaSkillData(Ref<TVXLuaSkillData> data) { mTVXLuaSkillData = std::move(data); }
    /// Carries out, and uses up, what a script has left for the launch.
    void ParseExtraSkill();
    void ParseTVXLuaSkillData(const SkillRef& skill, const Ref<TVXLuaSkillData>& data);
    void UseSpell(const SkillRef& skill, const Ref<TVXLuaSkillData>& data);
    /// Launches a series of spells at the targets in turn.
    bool LaunchTimingSpell(const Ref<TVXLuaSkillData>& skillData);
    /// Has the next hit of that skill or buff call its script.
    void SetAttackCallBackLua(int id) { attackCallID_ = id; }
    void ParseFromAttackCallBack(TarvexVirtualUnit* attacker, TarvexVirtualUnit* hitter, zone::AttackSource& source,
                                 int id);

    // A passive skill without a script ends each of these passes.
    virtual void PassiveSkillTrigger();
    /// Only after a deactivation.
    void ActivePassiveSkill();
    void DeactivePassiveSkill();
    void DelayDeactivePassiveSkill(int delayFrame);
    /// By default it calls "CPST_" + id, with the battle state and the id.
    void ConditionPassiveSkillTrigger(int id, const std::string& funcName = {}, const std::vector<Value>& args = {});
    bool CanFemaleActivePassiveSkill() const;
    void ActiveEnemyFemalePassiveSkill();
    void DeactiveEnemyFemalePassiveSkill();

    // ---- Buffs, triggers and summons. A `lifeTime` of 0 keeps the template's.

    using InstanceUnit::AddBuff;
    bool AddBuff(const Ref<zone::BuffTemplate>& buff, zone::InstanceUnit* sender, bool isLiveForever);
    bool AddUnitBuff(TarvexVirtualUnit* attacker, int buffID, int lifeTime, int effectValue);
    bool AddUnitBuff(TarvexVirtualUnit* attacker, int buffID, int lifeTime, int effectValue, int effectTimes,
                     bool isFromMaster, bool isDebuff, bool isSuperPosition, bool IsDispelable, bool isHaloBuff);
    bool AddUnitDebuff(TarvexVirtualUnit* attacker, int buffID, int lifeTime, int effectValue);
    bool AddDelayUnitBuff(TarvexVirtualUnit* attacker, int buffID, int lifeTime, int effectValue, int delayTime);
    /// A copy of the template, or none.
    Ref<zone::BuffTemplate> CreateBuffByID(int buffID) const;
    void DelayAddBuff(const Ref<BuffData>& buffData);
    void FreshDelayBuff();
    void DelayRemoveBuff(int buffTemplateID, int delayFrame);
    /// Also cancels requests for it that are still waiting.
    void RemoveBuff(int buffTemplateID);
    virtual bool TryAddBuff(zone::InstanceUnit& owner, zone::InstanceUnit* sender, const Ref<zone::BuffTemplate>& buff);

    bool AddUnitTrigger(int id) { return addTrigger(id); }
    Ref<zone::UnitTriggerTemplate> CreateTriggerByID(int templateID) const;
    Ref<zone::AbstractTriggerEvent> GetPropIndex(const zone::UnitTriggerTemplate& trigger, int index) const;
    bool AddTrigger(int templateID) { return AddTrigger(CreateTriggerByID(templateID)); }
    bool AddTrigger(const Ref<zone::UnitTriggerTemplate>& trigger) { return trigger && addTrigger(trigger); }

    /// Puts the template that a script has chosen in the place of `summonUnit`.
    virtual bool TrySummonUnit(zone::InstanceUnit* owner, const zone::SummonUnit& summon,
                               Ref<zone::UnitInfo>& summonUnit, std::string& name);
    virtual void AddToSummonList(TarvexUnit& unit) { summons_.push_back(&unit); }
    virtual const Units& GetSummonList() const { return summons_; }
    void KillAllSummonUnit();
    void DetectSummonTogetherDead();
    /// Credits its summoner, once.
    void AddSummonStatistic();

    // ---- Fear, HP and duels

    /// It runs about, backwards, with steps of at most `fearMaxX` by `fearMaxY`.
    void ChangeToFear(int fearMSTime, float fearMaxX, float fearMaxY, float fearMinDistance);
    void StopFear() { fear_.timeMS = 0; }
    bool IsInFearState() const { return fear_.timeMS > 0; }
    bool IsCanFearMove() const;
    void FearMove();
    void RandomTarget();

    void ModifyHP(int hp);
    void ModifyMP(int mp);
    // The rewards for a stage won.
    void AddStageHP();
    void AddStageMP();
    /// A death that is nobody's doing. `isFlyWords` shows the HP lost.
    void Kill(bool isFlyWords);
    void OnSoloOver(int remainHP);
    void OnSoloAddMaxHP(int HP);
    void OnSoloReduceHP(int HP);

    // ---- Stage orders. All but the first interrupt a skill or a stun.

    /// Ignored once it flees.
    virtual void ChangeToGuardState();
    void ChangeToWaitState();
    void ChangeToFormate();
    void ChangeToGotoNext();
    void ChangeToGameOver();
    void ChangeToBackEscapeState();
    void ChangeToAttackTarget(TarvexUnit* targetUnit, float speed);
    void ChangeToSecKill(TarvexUnit* targetUnit, int delayKillMSTime);
    void ChangeToStoryRescueEnter(zone::Vector2 targetPos);
    /// Sends it marching, and tells whether it has left the field.
    bool DetectIntoNext();
    bool CheckOutsdieWindow() const;
    bool IsInStateAttackTarget() const;
    bool IsInStateFormate() const;
    bool IsInStateGotoNext() const;
    bool IsInStateGameOver() const;
    bool IsInStateBackEscape() const;

    /// Its attributes before any buff.
    const Ref<TarvexUnitProperties> tarvexProp;
    const Ref<TarvexHateSystem> mHateSystem;
    bool isSummon;  ///< It dies when its template's life time is over.
    bool isElement;
    bool isAwaken = false;  ///< Free for scripts.
    float CustomBodyScale = 1.5f;
    // Added to its speed in those states.
    float speedFormateOffset = 0;
    float speedGotoNextOffset = 0;
    float speedBackEscapeOffset = 0;

    SkillRef currentSkill;                        ///< The next to be launched.
    std::vector<int> launchSkillQueue;            ///< Turns round for ever; the first is next.
    Ref<std::vector<int>> launchSkillActive;      ///< Never null. A new list each time the skills change.
    Ref<std::vector<int>> launchSkillActiveInit;  ///< The first of these lists, before any transformation.
    HashMap<std::string, int> elementSkillDic;
    HashMap<int, int> awakeReplaceSkillDic;
    Ref<TVXLuaSkillData> mTVXLuaSkillData;
    std::vector<Ref<BuffData>> delayBuffDataList;
    BitSet64 LastMaskProperty;  ///< What the last `TriggerValidatePropertyChange` found changed.
    /// With each unit that comes into view.
    Multicast<TarvexUnit&> OnRescueEnter;

protected:
    void onAdded() override;
    void onUpdate() override;
    void onRemoved() override;
    void onStateChanged(zone::State* oldState, zone::State& state) override;
    void Dispose() override;

    virtual void OnTarvexUnitUpdate();
    virtual void onUnitActivated();
    virtual void OnDeadHandler();
    virtual void OnRebirthHandler();
    virtual void OnAttackHandler(zone::InstanceUnit& target, zone::AttackSource& source);

    void LookAround() { view_.onLookUpdate(Parent(), X(), Y()); }

private:
    /// The summons that one script order brings.
    struct SummonSeries {
        int remaining = 0;
        bool dieTogether = false;
    };

    struct Fear {
        int timeMS = 0;
        float maxX = 2;
        float maxY = 1;
        float minDistance = 0.1f;
        zone::Vector2 goal;
    };

    static constexpr int kNoAttackCall = -1;

    static bool IsAutoGuard();
    TarvexVirtualUnit& Virtual() const { return Require(virtual_); }
    /// Its attributes as they are now.
    TarvexUnitProperties& Mirror() const;

    void Subscribe();
    void CountDownBulletTime();
    void BeginBattle();
    void QueueScriptCommand(int kind, const std::string& value);

    void OnSkillChangedHandler(zone::SkillState* baseSkill, const std::vector<Ref<zone::SkillState>>& skills);
    void ActivateAllSkills(const Ref<zone::LaunchSkill>& baseSkill, const LaunchList& list);
    void ActivateListedSkills(const LaunchList& list);
    void IndexElementSkills();
    void FillSkillQueue();
    bool HasOwnSkillOrder() const { return !tarvexProp->LaunchSkillQueue.empty() && !isAvatar_; }
    /// The active ones among the ids of the text; all active skills for an empty text.
    std::vector<int> ActiveSkillsIn(const std::string& order) const;
    SkillRef RandomSkillOf(const std::vector<int>& ids);
    void PushAsideFor(SkillRef skill, TVXValidateSkill::Skill reason);
    void SkillStateStopHandler(zone::State& state);
    SkillRef DrawUsableBigSkill();
    bool IsInReach(const zone::SkillTemplate& skill, const zone::InstanceUnit& target) const;

    void RunLaunchScript(int id, StateGuard& stateGuard);
    void LaunchSpellAt(const TVXLuaSkillData& data, zone::InstanceUnit& target);
    void RunPassiveScripts(const char* prefix, const char* verb);

    Ref<zone::BuffTemplate> PrepareBuff(int buffID, int lifeTime, int effectValue) const;
    void JoinSummonSeries(zone::InstanceUnit& owner, const TVXLuaSkillData& order);

    void guard();
    void BlockSkillState(Ref<zone::State> newState);
    void LeaveIdleness();

    TarvexScene* const scene_;
    TarvexVirtualUnit* virtual_ = nullptr;
    zone::ViewTriggerRoundCenter view_;
    Units waitingForHalos_;
    int guardTicks_ = 0;  // stops counting once halos are given out
    zone::TimeTaskQueue timeTasks_;
    FrameTaskQueue frameTasks_;
    zone::TimeInterval<> lifeTime_;
    BitSet64 changedProperties_;
    bool hasBegun_ = false;
    bool hasEnterScene_ = false;
    bool isFleeing_ = false;
    bool isIntoNext_ = false;

    std::vector<int> passiveSkills_;
    std::vector<int> normalSkills_;
    std::vector<int> bigSkills_;
    SkillRef edgeOutSkill_;  // pushed aside by a normal or a big skill
    zone::TimeInterval<> attackInterval_;
    int skillTargetID_ = 0;
    int attackCallID_ = kNoAttackCall;
    bool isAvatar_ = false;
    bool isLaunchingSkill_ = false;
    bool hasLaunchedSkill_ = false;
    bool wasReadyWhenStaggered_ = false;
    bool hasTriggeredPassives_ = false;
    bool arePassivesOff_ = false;

    bool isBigSkillRequested_ = false;
    bool isBigSkillAutomatic_ = false;
    bool isBulletTimeEnabled_ = false;
    int bulletTimeMS_ = 0;
    std::int64_t bulletClockMS_ = 0;  // when `bulletTimeMS_` was last brought up to date
    bool reportedBigSkillReady_ = false;
    bool reportedFeature_ = false;

    Units summons_;
    SummonSeries series_;
    bool hasCreditedSummoner_ = false;
    Fear fear_;
};

}  // namespace tarvex::battle
