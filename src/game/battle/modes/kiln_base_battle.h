#pragma once

#include <functional>
#include <optional>

#include "core/reflection/array.h"
#include "core/reflection/value.h"
#include "core/util/routine.h"
#include "game/battle/modes/battle_recordings.h"
#include "game/battle/modes/battle_resources.h"
#include "game/battle/modes/battle_side.h"
#include "game/battle/modes/kiln_local_battle.h"
#include "game/toolkit/helpers/lifetime.h"

namespace tarvex {
class Stream;
}
namespace tarvex::protocol {
struct CopyChallengeResultView;
struct DuelReportView;
struct DuelUnitView;
struct ItemView;
struct SceneDuelView;
}  // namespace tarvex::protocol
namespace tarvex::ui {
class WgtExtraControl;
}
namespace tarvex::zone {
class BattleReplay;
class SceneData;
}  // namespace tarvex::zone

namespace tarvex::battle {

class StoryScript;
class TarvexScene;
class TarvexUnitProperties;

/// All that the kinds of battle share. A kind fills the two sides and calls `OnEnter`; then each stage goes
///
///     OnInitPoolFinish -> OnLoadAllUnitEvent -> (the march in) -> OnFormateReady -> BattleContinue -> (the fight)
///
/// and ends with `OnBattleStageWinEvent` and `OnIntoNext`, or with `ShowResult` and `OnBattleGameOverEvent`.
/// Each group of members below has a file `base_battle_<topic>.cpp`. The `BattleMgr` holds the battle, and may let go
/// of it inside any of its handlers. Frame thread only.
class KilnBaseBattle : public KilnLocalBattle {
public:
    using Duel = Ref<protocol::SceneDuelView>;
    using Image = Ref<ui::Image>;
    using Loot = std::vector<Ref<protocol::ItemView>>;
    /// What a story script is told of a unit: its hero or monster row, and its record. Either may be null. There is
    /// none in a kind without stories.
    using Cast = std::optional<Array<Value>>;

    /// How the end of the countdown was decided. The numbers go to the server.
    enum WinType { kNotByCountDown, kByUnitCount, kByDamage };
    /// How a duel ended.
    enum DuelResult { kInstantKill, kFoughtOut, kEscaped };

    static void Describe();
    KilnBaseBattle();
    ~KilnBaseBattle() override;

    // ---- Life

    void Dispose() override;
    /// Empties the sides' tables. It is `BattleMgr::BattleExit` that ends a battle.
    void BattleExit();
    virtual void OnExit() {}

    /// That of the current stage. Null between stages and in a replay.
    TarvexScene* Scene() const { return scene_; }
    BattleSide& SideOf(int force) { return force == 0 ? ourSide : enemySide; }
    const BattleSide& SideOf(int force) const { return force == 0 ? ourSide : enemySide; }
    /// A developer's test battle or runtime replay, which needs no player and no tables.
    virtual bool IsRunTime() const { return false; }
    /// A report replay.
    virtual bool IsBattleReplay() const { return false; }
    /// A fight for a rank, rather than a friendly or scripted one.
    virtual bool IsPVP() const { return false; }

    // ---- Loading

    void PreloadIconImage();
    /// For a story script that will bring this monster on.
    void PreLoadStroyMonsterRes(int monsterID);
    ResNames GetUnitTemResList(int templateID, const std::vector<int>& activeSkillList, bool isOnlyModel) const;
    /// Chosen once, unless the kind has set `CurBattleMusic`.
    const std::string& GetRandomMusic();
    void SetBgMusic();

    // ---- Units. Lookups search the field, in order of position, and give none when nothing matches.

    /// Null, and logged, when the unit cannot be made.
    TarvexUnit* AddXUnit(int templateID, int level, uint8_t force, int index, const Ref<TarvexUnitProperties>& prop,
                         bool isRescue);
    bool AddXUnit(const UnitDimic& unit, bool isRescue);

    /// A unit that is in neither table, such as a summon, gets a new record.
    UnitDimic getUnitDimicByID(int id) const;
    TarvexUnit* GetXUnitByID(int id) const;
    /// One of ours.
    virtual UnitDimic GetTarvexUnit(int id) const { return ourSide.FieldUnitByID(id); }
    UnitDimic getXUnitDimicByOriTemplateID(int templateID, int force) const;
    /// By the template that it fights with, which for an awakened hero is another.
    TarvexUnit* getUnitDimicByTemplateID(int templateID, int force) const;
    UnitDimic getUnitDimicByMonsterID(int monsterID, int force) const;
    /// Our waiting reinforcement, counted from 0.
    virtual UnitDimic GetRescueUnitDimic(int index) const;
    virtual UnitDimics GetRescueList() const { return UnitsOf(ourSide.rescueUnitDic); }
    virtual UnitDimics GetFormateUnitDimicList() const { return GetForceUnit(0); }
    UnitDimics GetForceUnit(int force) const { return UnitsOf(SideOf(force).formteUnitDic); }
    /// Everyone who has entered this stage, the enemy first.
    UnitDimics getAllUnits() const;
    const UnitDimics& OurUnitDimicList() const { return ourSide.unitDimicList; }
    const UnitDimics& EnermyUnitDimicList() const { return enemySide.unitDimicList; }

    /// On the field.
    int GetRemainUnitCount(int force) const { return static_cast<int>(SideOf(force).formteUnitDic.size()); }
    // With the reinforcements that wait.
    virtual int GetOurRemainUnitCount() const { return ourSide.RemainCount(); }
    int GetEnemyRemainUnitCount() const { return enemySide.RemainCount(); }
    /// The same for the player's own heroes, without the helpers that a story has brought.
    int getRemainUnitCount() const;
    /// An enemy still stands.
    bool IsCanTriggerGuide() const;

    // For story scripts: a unit at random, or by the id of its row.
    virtual Cast GetOneHero() const { return {}; }
    virtual Cast GetHeroById(int /*templateId*/) const { return {}; }
    virtual Cast GetOneEnemy() const { return {}; }
    virtual Cast GetEnemyById(int /*templateId*/) const { return {}; }
    /// Monster ids between commas; an empty text means every enemy.
    void EnermyBackEscape(const std::string& escapeMonsterID);
    /// `attacker` is "M-id" or "M-id_delayMS", and `target` a monster id.
    void SecKillUnit(const std::string& attacker, const std::string& target);
    /// Those of the server's prizes that monsters drop: all but the experience and the gold.
    static Loot ChestLootOf(const Loot& prizes);
    /// For a dying enemy that carries no loot. Most kinds have none.
    virtual std::optional<Loot> GetLootList() { return {}; }

    // ---- Reinforcements

    void AddRescueUnit(const UnitDimic& unit);
    /// The player has tapped its head.
    void ManualAddRescueUnit(const UnitDimic& unit);
    /// Tells ours whether there is room for them.
    void FreshManualFormateOurRescue();
    /// Sets the timers of those that enter by themselves.
    void AddScudTask();
    /// Monsters that join our side: "M-id,M-id".
    void AddStoryRescueUnit(const std::string& rescueUnitID);
    /// A free slot of the field, at random; 1 when it is full.
    int GetRescueFormateIndex(bool isOur) const;
    static UnitDimic GetLastUnitDimic(const UnitDimicTable& table);

    // ---- What the HUD shows

    virtual std::string GetStageName() const { return {}; }
    /// The head of that side's lord.
    virtual HeadLook LordLook(int force) const;
    /// The frames of a unit's head, and those of a monster's.
    virtual HeadLook UnitFrames(int force, int templateID) const;
    HeadLook MonsterFrames(int monsterID) const;
    Image GetTemplateImage(int templateId) const;

    // The same piece by piece, as scripts ask for it
    std::string GetOurQuality() const { return LordLook(kOurForce).quality; }
    std::string GetOurQualityAdvance() const { return LordLook(kOurForce).advance; }
    Image GetOurImage() const { return LordLook(kOurForce).picture; }
    Image GetOurImageFrame() const { return ourSide.headFrame.Image(); }
    std::string GetEnemyQuality() const { return LordLook(kEnemyForce).quality; }
    std::string GetEnemyQualityAdvance() const { return LordLook(kEnemyForce).advance; }
    Image GetEnemyImage() const { return LordLook(kEnemyForce).picture; }
    Image GetEnemyImageFrame() const { return enemySide.headFrame.Image(); }
    std::string GetOurHeroQuality(int templateId) const { return UnitFrames(kOurForce, templateId).quality; }
    std::string GetOurHeroQualityAdvance(int templateId) const { return UnitFrames(kOurForce, templateId).advance; }
    std::string GetEnemyHeroQuality(int templateId) const { return UnitFrames(kEnemyForce, templateId).quality; }
    std::string GetEnemyHeroQualityAdvance(int templateId) const { return UnitFrames(kEnemyForce, templateId).advance; }
    std::string GetMonsterQuality(int monsterID) const { return MonsterFrames(monsterID).quality; }
    std::string GetMonsterQualityAdvanceSpriteName(int monsterID) const { return MonsterFrames(monsterID).advance; }

    // ---- Stages and the result

    int StageIndex() const { return stageIndex; }
    /// The countdown of each stage, in seconds; 0 for none.
    float BattleCD() const { return battleCD; }
    bool IsOver() const { return isOver; }
    /// It stands still while somebody holds it, and also while it loads, waits for a duel or is over.
    bool IsPause() const override { return isPause || !hold_.expired(); }
    /// Holds the battle, and all that shows it, until nobody keeps what this gives.
    std::shared_ptr<void> Hold();
    /// Starts the fight.
    virtual void BattleContinue();
    /// Time has run out, which loses the battle.
    virtual void CountDownOver();
    /// Time has run out, and the side with more units wins, or else the one that has dealt more damage.
    void CountDownOverDetail();
    /// The damage that we have dealt so far, less the enemy's.
    int64_t GetPKDamage() const;
    /// The only way in which a battle ends. It acts once.
    void ShowResult(bool won);
    /// To the server's log of client errors.
    void SendServerErrorMsg(const std::string& text) const;

    // ---- Controls

    // How the switches stand
    bool IsAuto() const;
    bool IsAddSpeed() const;
    // What the scripts allow
    bool IsCanBattleAuto() const;
    bool IsCanBattleSkip() const;
    bool IsCanBattleAddSpeed() const;
    bool IsServerReportAuto() const;
    bool IsServerReportSkip() const;

    // The sender may be null.
    virtual void OnBtnAutoClicked(ui::WgtExtraControl* sender);
    void OnBtnAddSpeedClicked(ui::WgtExtraControl* sender);
    virtual void OnBtnSkipClicked(ui::WgtExtraControl* sender);
    virtual void OnBtnRetreatClicked(ui::WgtExtraControl* sender);
    virtual void OnBtnPauseClicked(ui::WgtExtraControl* sender);
    /// Pauses or goes on, and says whether the player has paused the battle now.
    bool TryPause();
    /// The close-up of that unit's big skill, for which the others freeze.
    void FeatureStart(int unitID);
    void FeatureOver();

    // ---- Duels

    /// The duel of this stage if it has one, or else the fight.
    virtual void TryLoadOneVsOne();
    virtual void LoadBattleSingle(const Duel& /*duel*/, bool /*isStory*/) {}
    virtual std::optional<Array<Duel>> GetPvESingleReports() const { return {}; }
    /// Pauses and hides the battle.
    virtual void OnOneVsOneStart();
    /// Brings it back. `duel` is empty when none was fought; `resultType` is a `DuelResult`.
    virtual void OnOneVsOneOver(const Duel& duel, int resultType, bool isOurWin);
    void SendValidateSolo(const Duel& duel, bool isSoloOver);
    /// A factor from that function of the battle script; 0 without the script.
    float LuaSoloPercent(const std::string& functionName) const;

    BattleSide ourSide, enemySide;
    bool isStageOver = false;
    /// Whether the HUD's buttons act.
    bool isCanControlUI = true;
    bool isShowTimeCD = true;
    bool isShowTreasure = true;
    bool isShowAddSpeed = true;
    bool isShowAuto = true;
    bool IsServerReport = false;
    /// Seconds from the end of the fight to the result.
    float delayShowResult = 1;
    std::string CurBattleMusic;
    std::function<void()> OnAutoChange, OnAddSpeedTimesChange;

protected:
    /// After the last blow the winners cheer, and the chests fly in.
    static constexpr float kCheerSeconds = 2.6f;
    static constexpr const char* kClickSound = "/res/tarvex/sound/common/ui_anniu.assetBundles";

    // ---- Life

    // These end when the battle is disposed. They keep it alive while they run, and abandon it if they fail.
    template <class Handler>
    auto WhileRunning(Handler handler) {
        return life_.Guard([this, handler](auto&... args) { RunOrAbandon([&] { handler(args...); }); });
    }
    void RunLater(float seconds, std::function<void()> action) { life_.After(seconds, WhileRunning(action)); }
    void StartRoutine(Routine routine) { life_.Run(RunOrAbandon(std::move(routine))); }
    void RunOrAbandon(const std::function<void()>& step);

    bool IsDisposed() const { return life_.HasEnded(); }
    /// Ends a battle that cannot go on, and leaves the player on a screen that works.
    void Abandon();
    /// By default for the screen from which the battle was started.
    virtual void LeaveScreen();

    /// Binds a host that simulates this scene.
    void InitEditorInit(const Ref<zone::SceneData>& scene);
    /// Binds a host that plays this recording.
    virtual void InitReportReplay(const Ref<Stream>& stream);
    /// The place to send the record that heads a replay.
    virtual void InitReplayReportFormation() {}
    void ListenEvent() override;
    void UnListenEvent() override;
    void ClearCurrentStage() override;
    static void ClearStageEffects();
    /// So many ticks out of turn.
    void Step(int ticks);
    bool IsUndecided() const override { return !isOver; }

    // ---- Loading

    virtual void OnEnter();
    virtual void InitHeadFrame();
    virtual void OnInitPoolFinish();
    void OnLayerInit(zone::ZoneLayer& layer) override;
    /// Shows the stage. A kind then opens its screen and starts the march.
    virtual void OnLoadAllUnitEvent();
    /// Makes the hidden root of that number the parent of the scenery and the units to come.
    void PrepareStageRoot(int number) const;

    virtual void InitOurResList();
    virtual void InitEnemyResList(bool /*isAll*/) {}
    virtual ResNames GetStageEnemyResName(int /*stage*/, bool /*isOnlyModel*/) { return {}; }
    /// For a kind with stages: the enemy's resources are those of the current one, or of all.
    void ListStageEnemyRes(bool isAll);
    virtual void PreloadSkillsLua(const std::string& activeSkills);
    virtual void PreLoadStageModelRes();
    UnitDimics GetUnitDimicList(bool isIncludeOur) const;
    ResNames GetUnitDimicRes(const UnitDimics& units, bool isOnlyModel);
    /// With the music, and until that is chosen also with the sounds and effects of every battle.
    ResNames GetSceneRes(int id);
    /// Loads behind the scripts' progress screen.
    void InitObjPoolRes(const ResNames& names, std::function<void()> onLoaded);
    void DelayPoolFinish();

    // ---- Units and reinforcements

    void OnZoneUnitEnter(zone::ZoneUnit& zoneUnit) override;
    void OnZoneUnitLeave(zone::ZoneUnit& zoneUnit) override;
    void OnZoneUnitRebirth(zone::ZoneUnit& zoneUnit) override;
    virtual void OnUnitUnloadedEvent(zone::ZoneUnit& zoneUnit);
    /// Gives the record the view of that mirrored unit, and loads its model.
    void ShowUnit(const UnitDimic& unit, zone::ZoneUnit& zoneUnit);
    static Cast CastOf(const Ref<Object>& row, const UnitDimic& unit);
    // The lookups of a kind in which the player's own heroes fight
    Cast OwnHeroAtRandom() const;
    Cast OwnHeroById(int templateId) const;
    /// A unit of that side has fallen: sends the next one, unless that is left to the player.
    virtual void AddRescueUnit(int force);

    // ---- Stages and the result

    virtual void OnFormateReady() { BattleContinue(); }
    /// The units stand still, and once they have come to rest `beginStory` is called.
    void HoldForStory(std::function<void()> beginStory);
    virtual void OnBattleStageWinEvent();
    virtual void SetGotoNextSpeed();
    /// Our side has marched off. A kind with several stages sets up the next one, and then calls this.
    virtual void OnIntoNext();
    virtual void OnBattleGameOverEvent(bool won);
    void DefaultGameOver(bool won);
    void UnitStageStart();
    void clearUnitEffect();

    // ---- Controls and duels

    virtual void SetManualContol() { isCanManualControlAuto = true; }
    /// Applies the saved switches.
    virtual void SetPrefs();
    /// Its speed is the player's setting.
    virtual bool HasSavedSpeed() const { return true; }
    void ManualAutoChangge();
    void SetOurAutoFight();
    void SetNextSpeed();
    /// Opens the pause dialog.
    void AskToRetreat(std::function<void()> onRetreat);

    bool isCanEnterSingle(const Duel& duel, bool needChoice) const;
    /// Holds the units and shows the duel step. With `candidates` the player is to choose the duellist.
    void ShowDuelStep(const Duel& duel, const Ref<protocol::CopyChallengeResultView>& candidates);
    /// Hands over to the story if it wants that, and otherwise starts the fight.
    void ContinueAfterDuel(const Ref<StoryScript>& story);
    /// Undoes `OnOneVsOneStart`, but for the pause.
    void ShowBattleAgain();

    std::string preStageName = "Battle_";
    int stageIndex = 0;
    int stageCount = 1;
    int sceneID = 0;
    float battleCD = 90;
    bool isOver = false;
    bool isWin = false;
    WinType winType = kNotByCountDown;
    bool isCanManualControlAuto = false;
    bool isCanManualControlAddSpeed = false;
    /// Told to the battle script when a reinforcement enters.
    bool isRescueInvincible = false;
    Duel curStageNormalReport;
    BattleRecordings recordings;
    /// The host of the current stage.
    Ref<zone::TVXBattleLocalPlay> battleLocalPlay;
    /// That of a replay.
    Ref<zone::BattleReplay> battleReplay;

private:
    void BindScene(TarvexScene& scene);
    void DropScene();
    Routine RunOrAbandon(Routine routine);

    void PreloadResName(ResNames names, std::function<void()> onLoaded);
    ResNames GetAllStageResName();
    ResNames GetCurrentStageResName();
    ResNames GetNextStageResName();
    Routine AsyncPreloadIconImage();
    Routine AsyncLoadSceneUnit();
    void AddFieldUnits(BattleSide& side);

    void RemoveUnit(const zone::ZoneUnit& zoneUnit);
    void TriggerResult(int fallenForce);
    bool HasRoomOnOurField() const { return GetRemainUnitCount(0) < ourFormateCount_; }
    Routine AsyncIntoNext();
    int64_t DamageDealtBy(const BattleSide& side) const;
    void FreshStatistic();
    void EndSimulation(TarvexScene& scene, bool won);
    void InitValidateReportFormation();

    void SetSpeed(float times);
    void SetOurAuto(bool on);
    TarvexUnit* FindSoloUnit(const protocol::DuelUnitView& duellist, int force) const;
    // The two rules by which a duel's outcome reaches the units
    void KeepDuelWounds(const protocol::DuelReportView& report, int resultType, bool isOurWin) const;
    void RewardDuelWinner(const protocol::DuelReportView& report, int resultType, bool isOurWin) const;

    ui::Lifetime life_{this};
    std::string cameFrom_;
    TarvexScene* scene_ = nullptr;
    /// The views of the last stage still show it while the next one loads.
    Ref<zone::AbstractBattle> previousHost_;
    /// Every record that has been bound to a unit or a view.
    UnitDimics boundUnits_;
    /// How many of ours were on the field at the start.
    int ourFormateCount_ = 0;
    bool isStatistic_ = false;
    std::weak_ptr<void> hold_;
    /// Set while the pause button is down.
    std::shared_ptr<void> playersHold_;
};

}  // namespace tarvex::battle
