// What scripts see of a battle.

#include "core/reflection/describe_members.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/protocol/duel_records.h"
#include "game/protocol/role_records.h"
#include "ui/core/graphics/image.h"
#include "ui/widgets/control.h"
#include "zone/rules/properties/unit_properties.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

using T = KilnBaseBattle;
using BattleClass = Class<T, KilnLocalBattle>;

// The side is a template argument and not a parameter, so the lambdas can name it without
// capturing anything. DescribeHud instantiates this once for each side, with the script names that
// belong to it. The privilege flag gets a getter and a setter, the two images a getter alone.
template <BattleSide T::* side>
void DescribeSide(BattleClass& battle, const char* privilege, const char* head, const char* headFrame) {
    battle
        .Property(
            privilege, [](T& self) { return (self.*side).isPrivilege; },
            [](T& self, bool on) { (self.*side).isPrivilege = on; })
        .Property(head, [](T& self) { return (self.*side).head.Image(); })
        .Property(headFrame, [](T& self) { return (self.*side).headFrame.Image(); });
}

// AddXUnit is offered twice under one name, and Overload picks the signature. The form with
// separate figures just puts a fighter into the scene; the form with a unit record also enters it
// in its side's list and binds the two. AddRescueUnit takes a second argument that it ignores, and
// the default lets scripts leave it out.
void DescribeUnits(BattleClass& battle) {
    // Both list getters return a reference to the side's own list, not a copy made for the call.
    battle.Property("OurUnitDimicList", [](T& self) -> UnitDimics& { return self.ourSide.unitDimicList; })
        .Property("EnermyUnitDimicList", [](T& self) -> UnitDimics& { return self.enemySide.unitDimicList; })
        .Property("IsCanTriggerGuide", &T::IsCanTriggerGuide)
        .Method("AddXUnit", Overload<int, int, uint8_t, int, const Ref<TarvexUnitProperties>&, bool>(&T::AddXUnit))
        .Method("AddXUnit", Overload<const UnitDimic&, bool>(&T::AddXUnit))
        .Method("GetUnitDimicByID", &T::getUnitDimicByID)
        .Method("AddRescueUnit", [](T& self, const UnitDimic& unit, bool /*unused*/) { self.AddRescueUnit(unit); })
        .Defaults(false)
        .Method("GetLastUnitDimic", [](T&, const HashMap<int, UnitDimic>& units) {
            // Scripts hand over a HashMap while the C++ method takes a UnitDimicTable, so the
            // entries are copied across under the same positions. The battle itself plays no part,
            // as the method is static.
            UnitDimicTable table;
            for (const auto& [position, unit] : units) table[position] = unit;
            return T::GetLastUnitDimic(table);
        });
    // getUnitDimicByID is listed here although it is already bound above as GetUnitDimicByID, so
    // scripts may use either spelling.
    battle TARVEX_METHODS(T, getUnitDimicByID, GetXUnitByID, GetTarvexUnit, getXUnitDimicByOriTemplateID,
                          getUnitDimicByTemplateID, GetRescueUnitDimic, GetRescueList, GetFormateUnitDimicList,
                          GetForceUnit, getAllUnits, GetRemainUnitCount, GetOurRemainUnitCount, GetEnemyRemainUnitCount,
                          GetOneHero, GetHeroById, GetOneEnemy, GetEnemyById, EnermyBackEscape, SecKillUnit,
                          GetLootList, ManualAddRescueUnit, FreshManualFormateOurRescue, AddScudTask,
                          AddStoryRescueUnit, GetRescueFormateIndex);
}

void DescribeHud(BattleClass& battle) {
    DescribeSide<&T::ourSide>(battle, "isOurPrivilege", "OurHeadImage", "OurHeadFrameImage");
    DescribeSide<&T::enemySide>(battle, "isEnemyPrivilege", "EnemyHeadImage", "EnemyHeadFrameImage");
    TARVEX_WITH_FIELDS(battle, T, isShowTimeCD, isShowTreasure, isShowAddSpeed, isShowAuto, isCanControlUI,
                       OnAutoChange, OnAddSpeedTimesChange)
        .Property("IsAuto", &T::IsAuto)
        .Property("IsAddSpeed", &T::IsAddSpeed)
        .Property("IsCanBattleAuto", &T::IsCanBattleAuto)
        .Property("IsCanBattleAddSpeed", &T::IsCanBattleAddSpeed)
        .Property("IsServerReportAuto", &T::IsServerReportAuto)
        .Property("IsServerReportSkip", &T::IsServerReportSkip);
    // ShowResult sets isCanControlUI to false, so the HUD can read from that field when the
    // player's control has ended.
    battle TARVEX_METHODS(T, GetStageName, GetOurQuality, GetOurQualityAdvance, GetOurImage, GetOurImageFrame,
                          GetEnemyQuality, GetEnemyQualityAdvance, GetEnemyImage, GetEnemyImageFrame, GetOurHeroQuality,
                          GetOurHeroQualityAdvance, GetEnemyHeroQuality, GetEnemyHeroQualityAdvance, GetMonsterQuality,
                          GetMonsterQualityAdvanceSpriteName, GetTemplateImage, OnBtnAutoClicked, OnBtnAddSpeedClicked,
                          OnBtnSkipClicked, OnBtnRetreatClicked, OnBtnPauseClicked, TryPause, FeatureStart,
                          FeatureOver);
}

// CurBattleMusic matters beyond display: GetRandomMusic keeps a value that is already there, and
// GetSceneRes then leaves out the common resources.
void DescribeCourse(BattleClass& battle) {
    TARVEX_WITH_FIELDS(battle, T, isStageOver, CurBattleMusic, IsServerReport)
        .Field("DelayShowResult", &T::delayShowResult)
        .Property("TarvexScene", &T::Scene)
        .Property("StageIndex", &T::StageIndex)
        .Property("BattleCD", &T::BattleCD)
        .Property("IsBattleReplay", &T::IsBattleReplay);
    // A call to ShowResult or CountDownOverDetail may not have taken effect when it returns.
    // During a tick both put themselves off with RunLater, and ShowResult also waits while there
    // is no client, so a script shouldn't expect the battle to be over on its next line.
    battle TARVEX_METHODS(T, BattleExit, OnExit, PreloadIconImage, PreLoadStroyMonsterRes, GetUnitTemResList,
                          GetRandomMusic, SetBgMusic, BattleContinue, CountDownOver, CountDownOverDetail, GetPKDamage,
                          ShowResult, SendServerErrorMsg, TryLoadOneVsOne, LoadBattleSingle, GetPvESingleReports,
                          OnOneVsOneStart, OnOneVsOneOver, SendValidateSolo, LuaSoloPercent);
}

}  // namespace

void KilnBaseBattle::Describe() {
    // KilnLocalBattle is the base named in BattleClass, and its own members are described before
    // those added here. The three helpers then fill the same class object, which they take by
    // reference.
    KilnLocalBattle::Describe();
    BattleClass battle("KilnBaseBattle");
    battle.Abstract();
    DescribeUnits(battle);
    DescribeHud(battle);
    DescribeCourse(battle);
}

}  // namespace tarvex::battle
