// What scripts see of the scene.

#include "core/reflection/describe.h"
#include "zone/rules/records/battle_events.h"
#include "zone/rules/records/validate_events.h"
#include "zone/rules/scene/battle_objects.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_player_unit.h"

namespace tarvex::battle {

using namespace zone;

namespace {

using T = TarvexScene;
using SceneClass = Class<T, EditorScene>;

// The flag and the side are template arguments, so neither lambda needs a capture and each
// instantiation is bound to one switch of one side. `DescribeSwitch<&T::Side::canAddElement,
// kEnemyForce>`, for instance, reads and writes `enemy_.canAddElement`.
template <bool T::Side::* flag, int force>
void DescribeSwitch(SceneClass& scene, const char* name) {
    scene.Property(
        name, [](T& self) { return self.SideOf(force).*flag; },
        [](T& self, bool on) { self.SideOf(force).*flag = on; });
}

void DescribeSides(SceneClass& scene) {
    // Scripts look these names up as text, so their spelling is part of the interface, including
    // the capital K in "SKill".
    DescribeSwitch<&T::Side::canFemalePassiveSkill, kOurForce>(scene, "CanOurFemalePassiveSKill");
    DescribeSwitch<&T::Side::canFemalePassiveSkill, kEnemyForce>(scene, "CanEnemyFemalePassiveSKill");
    DescribeSwitch<&T::Side::canAddElement, kOurForce>(scene, "ourCanAddElement");
    DescribeSwitch<&T::Side::canAddElement, kEnemyForce>(scene, "enemyCanAddElement");
    DescribeSwitch<&T::Side::autoSelectElement, kOurForce>(scene, "ourAutoSelectElement");
    // The scene's constructor turns this one on. A script that clears it stops the enemy's orbs
    // from being selected on the following ticks, while those already selected stay so.
    DescribeSwitch<&T::Side::autoSelectElement, kEnemyForce>(scene, "enemyAutoSelectElement");
    // The getters return addresses, so a script works on the scene's own lists and sees orbs come
    // and go. A copy would go stale at the next tick. There is no setter, so the list as a whole
    // cannot be replaced this way.
    scene.Property("ourElementList", [](T& self) { return &self.SideOf(kOurForce).elements; })
        .Property("enemyElementList", [](T& self) { return &self.SideOf(kEnemyForce).elements; })
        .Property("ourSelectedElementList", [](T& self) { return &self.SideOf(kOurForce).selectedElements; })
        .Property("enemySelectedElementList", [](T& self) { return &self.SideOf(kEnemyForce).selectedElements; })
        .Method("AddElementItem", &T::AddElementItem)
        .Method("GetElementJoinType", &T::GetElementJoinType)
        .Method("GetEnemyElementJoinType", &T::GetEnemyElementJoinType)
        .Method("SelectElement", &T::SelectElement)
        .Method("GetElementItem", &T::GetElementItem);
}

void DescribeField(SceneClass& scene) {
    using Properties = const Ref<TarvexUnitProperties>&;
    // The two fields can be written at any time, and the next call sees the new value, because the
    // edges are worked out on each call. The edges themselves have getters only; their half widths
    // change through `InitData`. `AddTarvexUnit` needs `Overload` because its bare address would
    // be ambiguous, and C++ default arguments are not part of the function type named there.
    scene.Method("InitData", &T::InitData)
        .Field("offsetX", &T::offsetX)
        .Field("insideOffsetY", &T::insideOffsetY)
        .Property("InsideTopY", &T::InsideTopY)
        .Property("InsideBottomY", &T::InsideBottomY)
        .Property("InsideLeftX", &T::InsideLeftX)
        .Property("InsideRightX", &T::InsideRightX)
        .Property("BorderLeftX", &T::BorderLeftX)
        .Property("BorderRightX", &T::BorderRightX)
        .Property("OutsideLeftX", &T::OutsideLeftX)
        .Property("OutsideRightX", &T::OutsideRightX)
        .Method("GetFormatePosition", &T::GetFormatePosition)
        .Method("GetRescuePosition", &T::GetRescuePosition)
        .Method("GetLurkRescuePosition", &T::GetLurkRescuePosition)
        .Method("getRescueTargetPosition", &T::getRescueTargetPosition)
        .Method("AddMasterUnit", &T::AddMasterUnit)
        .Method("GetXUnitByID", &T::GetXUnitByID)
        .Method("RemoveTarvexObject", [](T&, int /*id*/) {})
        .Method("IsAttackable", &T::IsAttackable)
        .Method("AddTarvexUnit",
                Overload<int, int, std::uint8_t, int, Properties, bool, std::optional<Vector2>>(&T::AddTarvexUnit))
        .Method("AddTarvexUnit", Overload<const UnitInfo&, const std::string&, std::uint8_t, int, float, float, float>(
                                     &T::AddTarvexUnit));
}

void DescribeStages(SceneClass& scene) {
    using enum StageState;
    // The texts are the names that scripts use for the stages. A new stage has to be added here as
    // well as to the enum and, if it has work to do on each tick, to the switch in `Update`.
    Enum<StageState>("TarvexCommon.Zone.StageState", {{"DEFAULT", DEFAULT},
                                                      {"FORMATE", FORMATE},
                                                      {"WAIT", WAIT},
                                                      {"GUARD", GUARD},
                                                      {"GOTO_NEXT", GOTO_NEXT},
                                                      {"GAME_OVER", GAME_OVER}});
    // Writing `state` directly changes the stage and nothing else. The methods do more:
    // `ChangeToGuardState` also gives the order to the units, and `BeginFormate` stops the
    // clamping and makes a first pass at once. `IsInGuard` is a method in C++ but a property for
    // scripts, read without a call.
    scene.Field("state", &T::state)
        .Field("OnFormateReady", &T::OnFormateReady)
        .Field("OnIntoNext", &T::OnIntoNext)
        .Property("IsInGuard", &T::IsInGuard)
        .Method("BeginFormate", &T::BeginFormate)
        .Method("ChangeToWaitState", &T::ChangeToWaitState)
        .Method("ChangeToGuardState", &T::ChangeToGuardState)
        .Method("SetSceneFightStart", &T::SetSceneFightStart)
        .Method("BeginEscape", &T::BeginEscape)
        .Method("ChangeToSecKillState", &T::ChangeToSecKillState)
        .Method("BeginGotoNext", &T::BeginGotoNext)
        .Method("ChangeToGameOverState", &T::ChangeToGameOverState)
        .Method("KillAllSummonUnit", &T::KillAllSummonUnit)
        .Method("FeatureStart", &T::FeatureStart)
        .Method("FeatureOver", &T::FeatureOver);
}

void DescribeRecords(SceneClass& scene) {
    // The formation and solo records arrive ready-made from the script, and null ones are dropped;
    // the others are built by the scene from the plain values passed in.
    scene.Method("SendReportFormationEvent", &T::SendReportFormationEvent)
        .Method("SendReportSoloEvent", &T::SendReportSoloEvent)
        .Method("SendReportBeginEvent", &T::SendReportBeginEvent)
        .Method("SendReportOverEvent", &T::SendReportOverEvent)
        .Method("SendAspectRatio", &T::SendAspectRatio)
        .Method("SendValidateFormationEvent", &T::SendValidateFormationEvent)
        .Method("SendValidateResultEvent", &T::SendValidateResultEvent)
        .Method("SendValidateSoloEvent", &T::SendValidateSoloEvent);
}

}  // namespace

void TarvexScene::Describe() {
    // The four helpers add to this one description, so a new member belongs in the helper for its
    // topic. `Fighters`, `SettleHalos` and `NearestPlace` are not registered here, although they
    // are public in C++.
    SceneClass scene("TarvexCommon.Zone.TarvexScene");
    DescribeSides(scene);
    DescribeField(scene);
    DescribeStages(scene);
    DescribeRecords(scene);
}

}  // namespace tarvex::battle
