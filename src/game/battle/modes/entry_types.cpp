/*
 * Registers the methods with which scripts start battles and replays on the BattleMgr. Most are
 * bound directly, while lambdas and the CommonInit template adapt those whose C++ signature
 * doesn't suit a script's call. Names that are registered several times differ in their parameter
 * types.
 */
#include "game/battle/modes/entry_types.h"

#include "app/lua/lua_support.h"
#include "core/reflection/describe_members.h"
#include "game/battle/modes/battle_side.h"
#include "game/battle/modes/pvp/common_battle_settings.h"
#include "game/battle/modes/replay/recording_streams.h"
#include "game/battle/modes/story_pve_data.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/pve_scene_config.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/campaign/time_pve_stage_data.h"
#include "game/data/formation/formation_detail.h"
#include "game/data/player/hero_data.h"
#include "game/protocol/campaign_records.h"

namespace tarvex::battle {
namespace {

using T = BattleMgr;
using Text = const std::string&;

// Scripts pass the settings as loose arguments, and this gathers them into the one struct that
// BattlePVPCommonInit takes. Each enemy type gets its own instance.
template <class Enemy>
void CommonInit(T& self, T::LineUp our, const Enemy& enemy, T::LuaCallback callback, Text stageName, int sceneID,
                bool isValidateRecorder, bool isReplayRecorder, bool inPlayRec, bool inRecordRec, bool isOurControl,
                bool isCanBack, T::LuaCallback backCallback) {
    // The values are matched by position, and six of them in a row are bools. Swapping two would
    // still compile and quietly change the battle, so keep this order equal to that of the
    // struct's fields.
    const CommonBattleSettings settings{callback,  stageName,   sceneID,      isValidateRecorder, isReplayRecorder,
                                        inPlayRec, inRecordRec, isOurControl, isCanBack,          backCallback};
    if constexpr (std::is_same_v<Enemy, UnitDimic>) {
        // A single enemy is wrapped into a list of one. The other types go to BattlePVPCommonInit
        // as they are.
        self.BattlePVPCommonInit(our, UnitDimics{enemy}, settings);
    } else {
        self.BattlePVPCommonInit(our, enemy, settings);
    }
}

}  // namespace

void DescribeEntries(Class<T, engine::Component>& manager) {
    DescribeRecordingStreams();
    using Duels = Array<Ref<protocol::SceneDuelView>>;
    // The registered names are what scripts call, odd spellings included, so renaming a method
    // here means changing its callers too. Where a C++ method is itself overloaded, as
    // BattleReportReplayInit is, Overload names the exact parameters, since its bare address would
    // be ambiguous.
    manager TARVEX_METHODS(T, TroopsPVEInit, StoryPvEInit, StoryEnter, GuildCopyInit, TimePvEEnter, TimePvEInit,
                           MonthBattlePvPInit, ChatQiecuoInit, PvEPKBattleInit, FuckOtherPvPInit, PillagePvPInit,
                           NorthBattleInit, InitRuntime, ShowRunTimeUI)
        .Method("StoryEnterForReplay", [](T& self) { return MakeRef<app::NativeRoutine>(self.StoryEnterForReplay()); })
        .Method("PVPInit", &T::PVPInit)
        .Defaults(std::string())
        .Method("BattlePVPCommonInit", &CommonInit<Ref<data::FormationDetail>>)
        .Method("BattlePVPCommonInit", &CommonInit<UnitDimics>)
        .Method("BattlePVPCommonInit", &CommonInit<Array<UnitDimic>>)
        .Method("BattlePVPCommonInit", &CommonInit<UnitDimic>)
        .Method("BattleReportReplayInit", Overload<Text, bool, T::LuaCallback>(&T::BattleReportReplayInit))
        .Method("BattleReportReplayInit",
                Overload<const Bytes&, const Duels&, bool, bool, bool, bool, T::LuaCallback, const Array<Value>&>(
                    &T::BattleReportReplayInit))
        .Method("BattleRuntimeReplay", [](T& self, const MemoryStream& stream, bool isValidate) {
            // The script's stream arrives as a const reference, but the replay takes a counted
            // one. It therefore gets a copy of its own, apart from the script's object.
            self.BattleRuntimeReplay(MakeRef<MemoryStream>(stream), isValidate);
        });
}

}  // namespace tarvex::battle
