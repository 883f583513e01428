#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "app/app_host.h"
#include "core/reflection/array.h"
#include "core/reflection/value.h"
#include "core/util/bytes.h"
#include "core/util/multicast.h"
#include "game/data/tables/battle_tables.h"
#include "platform/engine/input/key.h"
#include "platform/engine/scene/component.h"

namespace tarvex {
class MemoryStream;
}
namespace tarvex::data {
class Formation;
class FormationDetail;
class GuildCopySceneConfig;
class HeroData;
class PvEStageData;
class TarvexUnitDimic;
class TimePvEStageData;
}  // namespace tarvex::data
namespace tarvex::protocol {
struct BattleChallengeResultView;
struct CopyChallengeResultView;
struct FactionCopyResultView;
struct FightMovieView;
struct ItemView;
struct SceneDuelView;
}  // namespace tarvex::protocol
namespace tarvex::zone {
class EditorTemplates;
class TemplateManager;
}  // namespace tarvex::zone

namespace tarvex::battle {

class KilnBaseBattle;
class StoryPvEData;
struct CommonBattleSettings;

/// What a battle loads before it begins: the models of its first stage, all that its first two stages need, or
/// everything.
enum class LoaderMode { STAGE_CURRENT_QUEUE, STAGE_CURRENT_ALL, STAGE_ALL };
enum class LoaderType { VX_KILN_LOAD, AB_LOADER, RESOURCE_MAN };

/// Starts battles, holds and steps the one that is running, and ends it. It also has what battles need before any
/// begins: the switches, the editor's templates and the battle scripts. It lives on the persistent entity "Systems",
/// whose scene may store other values for the switches. Frame thread only.
class BattleMgr final : public engine::Component {
public:
    using StoryStopHandler = std::function<void(const Ref<StoryPvEData>&)>;
    using TimedStopHandler =
        std::function<void(int, const std::string&, const std::optional<std::vector<Ref<protocol::ItemView>>>&,
                           const Ref<data::TimePvEStageData>&)>;
    using LineUp = const Ref<data::FormationDetail>&;
    using Units = const std::vector<Ref<data::TarvexUnitDimic>>&;
    /// May be empty.
    using LuaCallback = const Ref<Callable>&;

    static void Describe();
    /// That of the scene, or else a new one.
    static BattleMgr& Instance();

    // ---- Entering. While a battle is entered these do nothing; but they take the place of one that still waits for
    // its story. A failure is logged, and leaves no battle behind.
    // The battle loads over the next frames, and then opens its own screen.

    /// A stage of the campaign. `items` is the server's reply to the challenge, and `stage` has been loaded afresh.
    void TroopsPVEInit(const Ref<protocol::CopyChallengeResultView>& items, const Ref<data::Formation>& formation,
                       const Ref<data::PvEStageData>& stage, int buff);
    void StoryPvEInit(const Ref<StoryPvEData>& data, StoryStopHandler onStop);
    /// The prologue, which ends in the city.
    void StoryEnter();
    /// The same after a moment, behind the wait indicator.
    Routine StoryEnterForReplay();

    void GuildCopyInit(const Ref<protocol::FactionCopyResultView>& items,
                       const Ref<data::GuildCopySceneConfig>& config);
    /// A timed stage, from the server's reply. The callback gets what a `TimePvEBattle`'s stop handler does.
    void TimePvEEnter(int stageID, const Ref<data::Formation>& formation, const Ref<data::HeroData>& soloHero,
                      const Ref<protocol::BattleChallengeResultView>& battleResult, LuaCallback luaCallback);
    void TimePvEInit(const Ref<data::TimePvEStageData>& data, TimedStopHandler onStop);

    // Fights between lords, whose result goes to the callback (see `KilnPVPBattle`). When a side has no heroes, these
    // show a toast,
    void PVPInit(LineUp our, LineUp enemy, LuaCallback callback, const std::string& stageName = {});
    void MonthBattlePvPInit(LineUp our, LineUp enemy, LuaCallback callback);
    void BattlePVPCommonInit(LineUp our, LineUp enemy, const CommonBattleSettings& settings);
    void BattlePVPCommonInit(LineUp our, Units monsters, const CommonBattleSettings& settings);
    // and these call the callback with true.
    void ChatQiecuoInit(LineUp our, LineUp enemy, LuaCallback callback);
    void PvEPKBattleInit(LineUp our, LineUp enemy, const std::string& stageName, LuaCallback callback);
    void FuckOtherPvPInit(LineUp our, LineUp enemy, LuaCallback callback);
    void PillagePvPInit(LineUp our, LineUp enemy, LuaCallback callback);
    void NorthBattleInit(LineUp our, LineUp enemy, LuaCallback callback, int scene, const std::string& sceneName,
                         int stageID);

    // Replays. One that cannot begin shows a toast. As it is left the callback gets nil, 0, a 1 after a retreat or else
    // 0, the result, and in the second form `arg`.
    void BattleReportReplayInit(const std::string& reportID, bool isShowStartDialog, LuaCallback callback);
    void BattleReportReplayInit(const Bytes& fightMovie, const Array<Ref<protocol::SceneDuelView>>& soloMovies,
                                bool isWin, bool isShowStartDialog, bool isCompress, bool isServerReport,
                                LuaCallback callback, const Array<Value>& arg);

    // ---- For developers

    /// A test battle in the scene `sceneID`.
    void InitRuntime(Units ourFormate, Units ourRescue, Units enemyFormate, Units enemyRescue, bool isReplayRecorder,
                     bool isValidateRecorder);
    /// Plays an unpacked recording: a replay from the stream's position, or else one for validation.
    void BattleRuntimeReplay(const Ref<MemoryStream>& stream, bool isValidate);
    /// The panel that sets up a test battle, over the scenery of `sceneID`.
    void ShowRunTimeUI(bool isShow);

    // ---- The running battle

    /// Empty when there is none. Only the entries and `BattleExit` change it.
    Ref<KilnBaseBattle> clientBattle;
    /// Empty unless it is a `Kind`.
    template <class Kind>
    Ref<Kind> BattleAs() const {
        return As<Kind>(clientBattle);
    }
    bool IsInBattle() const { return clientBattle != nullptr; }
    /// It may never begin.
    bool IsWaitingForStory() const { return clientBattle && !isEnter; }
    bool isRunTimeBattle() const;
    bool isBattleReportReplay() const;
    bool isPVP() const;
    bool isTroopsPVEBattle() const;
    bool isStoryPvEBattle() const;
    bool isTroopsPVEBattleStorySingle() const;

    /// One frame of it.
    void ClientUpdate();
    /// To the topmost form, such as the result, or else to the HUD. Escape also leaves a battle that is over if no
    /// result has come up.
    void OnKeyUp(engine::Key key);
    void LoadBattleSingle(const Ref<protocol::SceneDuelView>& singleReport, bool isStory);
    /// Harmless when there is no battle, and from within the battle's own handlers.
    void BattleExit();

    // ---- The settings of the current kind of battle

    /// Empty when the table has none.
    Ref<data::BattleHpConfig> ConfigRow() const;
    bool GetIsCanAddSpeed() const;
    /// Whether a duel changes the duellists' HP by the scripts' factors, rather than to what it left them.
    bool GetIsNewSoloResultDeal() const;
    bool GetIsServerReport() const { return GetIsServerReport(static_cast<int>(battleConfig)); }
    bool GetIsServerReport(int battleID) const;

    // ---- Templates and scripts

    void InitPath();
    /// Tries once; a failure is only logged.
    void LoadTemplates();
    const Ref<zone::EditorTemplates>& Templates();
    const Ref<zone::TemplateManager>& TemplatesMgr();
    void InitTVXBattleLua();
    /// A new battle Lua state, with the scripts that all battles share.
    static void LoadBaseLua();

    /// Starts with the panel for test battles, and the battle scripts, without waiting for the update screen.
    bool isAuto = true;
    bool isEnableLog = true;
    /// Extra diagnostic lines.
    bool isShowLog = false;
    /// Whether skills and buffs run their scripts.
    bool isUseLuaFunction = true;
    /// Whether resource lists cover the units' skills.
    bool isIncludeSkill = true;
    /// Keeps the recordings of each battle as files.
    bool isSaveReport = false;
    // What is drawn
    bool isShowUI = true;
    bool isShowSkip = true;
    bool isShowFPS = true;
    bool isShowEffect = true;
    bool isShowHeadTips = true;
    bool isShowTalk = true;
    bool isShowKill = true;
    bool isDrawBody = false;
    bool isDrawAttack = false;
    app::LoaderAsyncType loaderAsyncType = app::LoaderAsyncType::ASYNC_ASYNC;
    app::LoaderSourceType LOADER_SOURCE_TYPE = app::LoaderSourceType::AB_WWW;
    LoaderMode loaderMode = LoaderMode::STAGE_CURRENT_QUEUE;
    /// The scene of the developers' test battle.
    int sceneID = 0;
    // For the scripts' own use
    LoaderType loaderType = LoaderType::VX_KILN_LOAD;
    std::string Path;
    int PlatformConnect = 0;
    int loadSyncCount = 5;
    float networkReconnectDelay = 5;

    bool isInitPath = false;

    // What a battle leaves behind, until `BattleExit`.
    /// False while the held battle waits for its story.
    bool isEnter = false;
    data::BattleConfigType battleConfig = data::BattleConfigType::Defalut;
    bool isEnermyFirstDead = false;

protected:
    void OnStart() override;
    void OnLateUpdate() override;
    void OnDestroy() override;

private:
    /// The steps that all entries share. `setUp` gets the new `Kind`, which is the held battle by then.
    /// False when it has not been entered.
    template <class Kind, class SetUp>
    bool Enter(data::BattleConfigType config, SetUp setUp);
    template <class Kind>
    void EnterPvP(data::BattleConfigType config, LineUp our, LineUp enemy, LuaCallback callback,
                  const std::string& stageName = {});
    /// The callback gets `more` after the outcome.
    void EnterReplay(const protocol::FightMovieView& movie, bool isCompress, bool isShowStartDialog,
                     bool isServerReport, LuaCallback callback, const std::vector<Value>& more);
    void DropBattle();
    void freshPressUp() const;

    Ref<zone::EditorTemplates> templates_;
};

}  // namespace tarvex::battle
