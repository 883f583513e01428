// The field, who stands on it, and the records that frame a battle.

#include "zone/rules/scene/tarvex_scene.h"

#include "zone/model/template_manager.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_player_unit.h"

namespace tarvex::battle {

using namespace zone;

namespace {

/// One cell covers any field.
constexpr int kSpaceDivision = 1024;

// Around the middle of a formation. The small offsets keep any two units from standing exactly level.
constexpr Vector2 kOurSlots[] = {{2.1f, -5},     {2, 0},          {1.9f, 5},    {0.1f, -5.05f}, {0, 0.05f},
                                 {-0.1f, 5.05f}, {-1.9f, -4.95f}, {-2, -0.05f}, {-2.1f, 4.95f}};
// The enemy's columns run the other way, so both front columns face the middle. With the default
// centre at x 15 and `offsetX` 10, our slot 0 stands at 15 - 10 + 2.1 = 7.1 and the enemy's at 15
// + 10 - 2.1 = 22.9.
constexpr Vector2 kEnemySlots[] = {{-2.1f, -5},   {-2, 0},        {-1.9f, 5},  {-0.1f, -5.05f}, {0, 0.05f},
                                   {0.1f, 4.95f}, {1.9f, -4.95f}, {2, -0.05f}, {2.1f, 5.05f}};

// Reinforcements arrive this far within the inside edge, so they already count as inside when they
// appear.
constexpr float kRescueInset = 0.5f;
// Offsets from the centre's y. The index wraps around these four rows, so reinforcement 4 comes in
// on the row of reinforcement 0.
constexpr float kRescueRows[] = {-3.6f, -1.8f, 1.8f, 3.6f};
/// A reinforcement whose side's front is this close to the left edge walks on by `kRescueAdvance`.
constexpr float kRescueEdgeZone = 2;
constexpr float kRescueAdvance = 4;

}  // namespace

TarvexScene::TarvexScene(InstanceZoneListener& listener, Ref<SceneData> data, Ref<TemplateManager> templates)
    : EditorScene(std::move(templates), listener, std::move(data), nullptr, kSpaceDivision) {
    // Our side keeps the default of false, so its orbs wait in `elements` until a script turns
    // selecting on.
    enemy_.autoSelectElement = true;
}

// The tests run from the target's condition to its side. Being a fighter on the field comes first,
// so even `EveryOne` cannot reach a lord or a unit that has not entered yet.
bool TarvexScene::IsAttackable(InstanceUnit& src, InstanceUnit& target, CastTarget expectTarget, bool whiplash_dead) {
    const auto* attacker = dynamic_cast<TarvexUnit*>(&src);
    const auto* victim = dynamic_cast<TarvexUnit*>(&target);
    if (!attacker || !victim || victim->IsLord() || !victim->HasEnterScene()) return false;
    // `whiplash_dead` swaps the test of the target's state: `IsAttackable()` stands in for
    // `IsActive()`.
    if (!(whiplash_dead ? victim->IsAttackable() : victim->IsActive())) return false;
    if (expectTarget == CastTarget::EveryOne) return true;

    const bool isAlly = src.Force() == target.Force();
    // For an attacker under this buff, a search for enemies turns on its own side, and searches
    // for allies or for itself find nothing. Comparing template IDs instead of addresses rules out
    // the attacker and also its allies made from the same template.
    if (Require(attacker->GetVirtual()).hasNOCONTROLBuff) {
        return expectTarget == CastTarget::Enemy && isAlly && src.Info()->ID != target.Info()->ID;
    }
    switch (expectTarget) {
        case CastTarget::Enemy: return !isAlly;
        case CastTarget::Alias:
        // Both cases accept the attacker itself too, since it shares its own force.
        case CastTarget::PetForMaster: return isAlly;
        case CastTarget::Self: return &src == &target;
        default: return false;
    }
}

// The field

void TarvexScene::InitData(std::optional<Vector2> battleCenter, float sceneWidth, float exchangeRate,
                           float maxBodyWidth) {
    // Without a centre, the present one stays. For a width of 20, a rate of 0.9 and a body width
    // of 2, the half widths become 9 for the border, 10 + 4 = 14 for the outside and 18 / 2 = 9
    // for the inside.
    center_ = battleCenter.value_or(center_);
    // Only what is shown follows the exchange rate.
    borderOffsetX_ = sceneWidth * exchangeRate * 0.5f;
    // Two body widths beyond half the scene, so a unit's whole body is past the edge before it
    // counts as gone.
    outsideOffsetX_ = sceneWidth * 0.5f + 2 * maxBodyWidth;
    insideOffsetX_ = (sceneWidth - maxBodyWidth) * 0.5f;
}

Vector2 TarvexScene::GetFormatePosition(int force, int index) const {
    // The slots are plain arrays without a check of their own, and both hold nine entries, so one
    // test against `kOurSlots` covers either side.
    if (index < 0 || index >= std::ssize(kOurSlots)) throw OutOfRangeException("九宫格布阵数组越界");
    return force == kOurForce ? Vector2(center_.x - offsetX, center_.y) + kOurSlots[index]
                              : Vector2(center_.x + offsetX, center_.y) + kEnemySlots[index];
}

// With inside edges at 6 and 24, the right edge gives x 23.5 and the left 6.5. Index 5 wraps to
// row 1, which is 1.8 above the centre's y in value terms: `center_.y` - 1.8.
Vector2 TarvexScene::EdgePosition(bool isRightEdge, int index) const {
    return {isRightEdge ? InsideRightX() - kRescueInset : InsideLeftX() + kRescueInset,
            center_.y + At(kRescueRows, index % std::ssize(kRescueRows))};
}

Vector2 TarvexScene::GetRescuePosition(int force, int index) const {
    // Ours enter on the left and the enemy on the right. The lurking variant below flips this test
    // and shares the rest.
    return EdgePosition(force != kOurForce, index);
}

Vector2 TarvexScene::GetLurkRescuePosition(int force, int index) const {
    return EdgePosition(force == kOurForce, index);
}

Vector2 TarvexScene::getRescueTargetPosition(const TarvexUnit& rescueUnit) const {
    const auto furtherOn = [&](float a, float b) { return rescueUnit.IsOurs() ? std::max(a, b) : std::min(a, b); };
    float front = furtherOn(rescueUnit.IsOurs() ? InsideLeftX() : InsideRightX(), rescueUnit.X());
    for (const TarvexUnit* unit : Fighters()) {
        if (unit->Force() == rescueUnit.Force()) front = furtherOn(front, unit->X());
    }
    return {front < InsideLeftX() + kRescueEdgeZone ? front + kRescueAdvance : front, rescueUnit.Y()};
}

// Units

Ref<InstanceUnit> TarvexScene::CreateUnit(const UnitInfo& info, const std::string& name, std::uint8_t force,
                                          int level) {
    try {
        return EditorScene::CreateUnit(info, name, force, level);
    } catch (const Exception& error) {
        // Only `Exception` and its subclasses end here. Anything else thrown while the unit is
        // made passes on to the caller.
        TVXLogger::GetInstance().LogError(std::string("TarvexUnit单位初始化错误!") + error.what());
        return nullptr;
    }
}

Ref<UnitInfo> TarvexScene::UnitInfoWith(int templateID, const Ref<TarvexUnitProperties>& properties) const {
    Ref<UnitInfo> info = Templates().getUnit(templateID);
    if (info && properties) {
        // The given properties go on a clone, so the object that the template manager handed out
        // keeps its own. Without properties that object is returned as it is.
        info = info->Clone();
        info->Properties = properties;
    }
    return info;
}

TarvexUnit* TarvexScene::AddTarvexUnit(int templateID, int level, std::uint8_t force, int index,
                                       const Ref<TarvexUnitProperties>& properties, bool isRescue,
                                       std::optional<Vector2> targetPos) {
    const Ref<UnitInfo> info = UnitInfoWith(templateID, properties);
    if (!info) return nullptr;
    // `index` means a formation slot for a normal unit and throws outside 0 to 8; for a
    // reinforcement it picks a row and wraps.
    const Vector2 at = !isRescue                               ? GetFormatePosition(force, index)
                       : properties && properties->IsLurking() ? GetLurkRescuePosition(force, index)
                                                               : GetRescuePosition(force, index);
    const float direction = force == kOurForce ? TarvexUnit::DIRECTION_L2R : TarvexUnit::DIRECTION_R2L;
    TarvexUnit* unit = AddTarvexUnit(*info, "", force, level, at.x, at.y, direction);
    // The walk-in is ordered only at the WAIT stage. At other stages the reinforcement stays at
    // its edge for now, and `targetPos` has no effect.
    if (unit && isRescue && state == StageState::WAIT) {
        unit->ChangeToStoryRescueEnter(targetPos ? *targetPos : getRescueTargetPosition(*unit));
    }
    return unit;
}

TarvexUnit* TarvexScene::AddTarvexUnit(const UnitInfo& info, const std::string& name, std::uint8_t force, int level,
                                       float x, float y, float direction) {
    // The cast gives null both when no unit was made and when it is of another class.
    return dynamic_cast<TarvexUnit*>(AddUnit(info, name, force, level, x, y, direction));
}

TarvexPlayerUnit* TarvexScene::AddMasterUnit(int templateID, const Ref<TarvexUnitProperties>& properties,
                                             std::uint8_t force) {
    const Ref<UnitInfo> info = UnitInfoWith(templateID, properties);
    return info ? dynamic_cast<TarvexPlayerUnit*>(AddUnit(*info, "", force, 1, center_.x, center_.y, 0)) : nullptr;
}

TarvexUnit* TarvexScene::GetXUnitByID(int ID) const {
    // Orbs and spells share the ID lookup with units, so the ID of one of those gives null here.
    return dynamic_cast<TarvexUnit*>(getObject(ID));
}

std::vector<TarvexUnit*> TarvexScene::GameUnits() const {
    // Lords included, unlike `Fighters()`. The result is a list of its own, so a loop over it is
    // not disturbed when objects come or go, but it does not own the units.
    return selectObjs<TarvexUnit>([](const TarvexUnit*) { return true; });
}

std::vector<TarvexUnit*> TarvexScene::Fighters() const {
    return selectObjs<TarvexUnit>([](const TarvexUnit* unit) { return !unit->IsLord(); });
}

void TarvexScene::SettleHalos() {
    // Lords are left out here; the tick settles theirs along with the fighters'.
    for (const TarvexUnit* unit : Fighters()) Require(unit->GetVirtual()).SettleHalos();
}

// Records

void TarvexScene::SendReportFormationEvent(const Ref<TVXReportFormationEvent>& evt) {
    if (evt) queueEvent(evt);
}

void TarvexScene::SendReportSoloEvent() {
    // The event is queued without any data: its type alone marks the moment.
    queueEvent(MakeRef<TVXReportSoloEvent>());
}

void TarvexScene::SendReportBeginEvent() {
    queueEvent(MakeRef<TVXReportBeginEvent>());
}

void TarvexScene::SendReportOverEvent(bool isWin) {
    queueEvent(EventWith(&TVXReportOverEvent::IsWin, isWin));
}

void TarvexScene::SendAspectRatio(float aspectRatio) {
    queueEvent(EventWith(&TVXAspectRatioEvent::aspectRatio, aspectRatio));
}

void TarvexScene::SendValidateFormationEvent(const Ref<TVXValidateFormationEvent>& evt) {
    if (evt) queueEvent(evt);
}

void TarvexScene::SendValidateResultEvent(bool isWin) {
    queueEvent(EventWith(&TVXValidateResultEvent::isWin, isWin));
}

void TarvexScene::SendValidateSoloEvent(const Ref<TVXValidateSoloEvent>& evt) {
    if (evt) queueEvent(evt);
}

}  // namespace tarvex::battle
