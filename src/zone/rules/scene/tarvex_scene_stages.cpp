// The scene's tick: the stages of a battle, close-ups and element orbs.

#include <fmt/format.h>

#include "core/reflection/convert.h"
#include "zone/model/template_manager.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/scene/battle_objects.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {

using namespace zone;

namespace {

/// Forming up ends early when the two fronts are this close.
constexpr float kContactGap = 4;
// Where the fronts are taken to be until a unit is found nearer.
constexpr float kOurRearmostFront = 0;
// Both are absolute x values, not offsets from the centre. They also stand in for a side without
// fighters: with no enemy, our front has to reach 16 before the gap is down to 4.
constexpr float kEnemyRearmostFront = 20;

// Filling a selection, naming it and using it up share this number, so a selection can be named
// exactly when it can be used up.
constexpr std::size_t kOrbsPerSkill = 3;

using Orbs = std::vector<TVXElementItem*>;

void SortOrbs(Orbs& orbs, int (*compare)(const TVXElementItem&, const TVXElementItem&)) {
    // Turns a three-way comparison into the less-than that the sort wants. Being stable, it leaves
    // orbs that compare equal in their present order.
    std::ranges::stable_sort(orbs, [&](const auto* x, const auto* y) { return compare(*x, *y) < 0; });
}

void AutoSelectElements(TarvexScene::Side& side) {
    if (!side.autoSelectElement) return;
    // Lower IDs go first, whatever order the list was left in.
    SortOrbs(side.elements, &TVXElementItem::SortByID);
    // Tops the selection up to three and leaves the rest waiting. With one orb selected and 11, 12
    // and 13 waiting, 11 and 12 move over and 13 stays.
    while (side.selectedElements.size() < kOrbsPerSkill && !side.elements.empty()) {
        side.selectedElements.emplace_back(side.elements.front())->Select();
        side.elements.erase(side.elements.begin());
    }
}

// Sorting first makes the name independent of the order of selection: two Ice and one Fire give
// the same name however they came. The sort works on the caller's list and leaves it reordered.
std::string CombinationOf(Orbs& selected) {
    std::string name;
    if (selected.size() < kOrbsPerSkill) return name;
    SortOrbs(selected, &TVXElementItem::SortByType);
    for (const TVXElementItem* orb : selected) {
        const auto* element = TypeOf<ElementType>().FindEnumerator(static_cast<std::int64_t>(orb->elementType));
        // A type without an enumerator adds nothing, so the name then has fewer than three parts.
        if (element) name += element->name;
    }
    return name;
}

}  // namespace

// The base tick goes first, so the stage checks see the positions of this tick. Halos and property
// changes come last, to pick up what the stage orders have altered.
void TarvexScene::Update(int intervalMS) {
    EditorScene::Update(intervalMS);
    FreshEscape();
    // The exchange returns the old flag and flips it, so the clamp runs on every second tick of a
    // fight: false clamps and sets true, true skips and sets false. Outside a fight the flag is
    // not touched.
    if (isFighting_ && !std::exchange(skipsNextClamp_, !skipsNextClamp_)) KeepFightersInside();
    switch (state) {
        case StageState::FORMATE: FreshFormate(); break;
        case StageState::GUARD: FreshFeatureOver(); break;
        case StageState::GOTO_NEXT: FreshGotoNext(); break;
        case StageState::GAME_OVER: FreshGameOver(); break;
        default: break;
    }
    AutoSelectElements(ours_);
    AutoSelectElements(enemy_);
    for (TarvexUnit* unit : GameUnits()) {
        unit->GetVirtual()->SettleHalos();
        // For what changed on a unit after its own turn.
        unit->TriggerValidatePropertyChange();
    }
}

Vector2 TarvexScene::NearestPlace(const TarvexUnit& unit, Vector2 wanted) const {
    if (!isFighting_ || unit.IsLord()) return wanted;
    // Taking the minimum of a maximum stays defined even if the edges cross, where `std::clamp`
    // would not. With edges at 6 and 24, a wish for 3 gives 6.
    return {std::min(std::max(wanted.x, InsideLeftX()), InsideRightX()),
            std::min(std::max(wanted.y, InsideTopY()), InsideBottomY())};
}

void TarvexScene::KeepFightersInside() {
    for (TarvexUnit* unit : Fighters()) {
        const Vector2 inside = NearestPlace(*unit, unit->Pos());
        if (inside != unit->Pos()) unit->setPos(inside.x, inside.y, false);
    }
}

void TarvexScene::BeginFormate() {
    // Clamping has to be off, or units marching in from outside would be moved to the edge at
    // once.
    isFighting_ = false;
    state = StageState::FORMATE;
    // This first pass can already succeed, so `OnFormateReady` may fire before the call returns.
    // Handlers must be attached beforehand.
    FreshFormate();
}

void TarvexScene::FreshFormate() {
    bool areAllInside = true;
    float ourFront = kOurRearmostFront;
    float enemyFront = kEnemyRearmostFront;
    for (TarvexUnit* unit : Fighters()) {
        // Repeated on each pass, so a unit added while the others are forming up gets the order
        // too.
        unit->ChangeToFormate();
        // Both comparisons are strict: a unit standing exactly on the edge is not inside yet.
        areAllInside &= InsideLeftX() < unit->X() && unit->X() < InsideRightX();
        if (unit->IsOurs()) {
            ourFront = std::max(ourFront, unit->X());
        } else {
            enemyFront = std::min(enemyFront, unit->X());
        }
    }
    // Either condition is enough. With fronts at 9 and 13 the gap is 4 and forming up ends, even
    // with a unit still outside. Without any fighters it ends at once.
    if (!areAllInside && enemyFront - ourFront > kContactGap) return;
    // The stage is left before the event fires. A handler may call `ChangeToGuardState`, and
    // resetting the stage afterwards would undo that.
    state = StageState::DEFAULT;
    isFighting_ = true;
    OnFormateReady();
}

void TarvexScene::ChangeToWaitState() {
    state = StageState::WAIT;
    for (TarvexUnit* unit : GameUnits()) unit->ChangeToWaitState();
}

void TarvexScene::ChangeToGuardState() {
    // This is also the stage whose tick keeps trying to end a close-up; see `FreshFeatureOver`.
    state = StageState::GUARD;
    for (TarvexUnit* unit : GameUnits()) unit->ChangeToGuardState();
}

void TarvexScene::BeginEscape(std::vector<TarvexUnit*> escapeXUnitList) {
    // The clamp would hold fleeing units inside the field. A new list replaces the old one, so
    // units left over from an earlier order are no longer reminded.
    isFighting_ = false;
    escaping_ = std::move(escapeXUnitList);
}

/// A unit may refuse the order, so it is repeated until it has taken effect.
void TarvexScene::FreshEscape() {
    std::erase_if(escaping_,
                  [](const TarvexUnit* unit) { return !unit || !unit->Enable() || unit->IsInStateBackEscape(); });
    // Goes through a copy, so an order that ends up changing `escaping_` cannot upset the loop.
    for (TarvexUnit* unit : std::vector(escaping_)) unit->ChangeToBackEscapeState();
}

void TarvexScene::ChangeToSecKillState(TarvexUnit& attackerUnit, TarvexUnit* targetUnit, int delayKillMSTime) {
    attackerUnit.ChangeToSecKill(targetUnit, delayKillMSTime);
}

void TarvexScene::BeginGotoNext() {
    isFighting_ = false;
    KillAllSummonUnit();
    state = StageState::GOTO_NEXT;
    FreshGotoNext();
}

void TarvexScene::FreshGotoNext() {
    bool haveAllLeft = true;
    for (TarvexUnit* unit : Fighters()) {
        // `&=` does not short-circuit, so `DetectIntoNext()` runs for each of our units on every
        // pass. With `&&` the first one still on the field would keep the later ones from being
        // asked.
        if (unit->IsOurs()) haveAllLeft &= unit->DetectIntoNext();
    }
    if (!haveAllLeft) return;
    state = StageState::DEFAULT;
    OnIntoNext();
}

void TarvexScene::ChangeToGameOverState() {
    isFighting_ = false;
    KillAllSummonUnit();
    state = StageState::GAME_OVER;
    // Orders the units at once instead of waiting for the tick, which then repeats the order for
    // those not yet in that state.
    FreshGameOver();
}

void TarvexScene::FreshGameOver() {
    for (TarvexUnit* unit : Fighters()) {
        if (!unit->IsInStateGameOver()) unit->ChangeToGameOver();
    }
}

void TarvexScene::KillAllSummonUnit() {
    for (TarvexUnit* unit : Fighters()) {
        if (unit->isSummon) unit->Kill(false);
    }
}

// Close-ups

void TarvexScene::FeatureStart(int featureID) {
    // Cancels a resume that is still pending, or the next GUARD tick would release the objects
    // paused here.
    isResuming_ = false;
    for (TarvexUnit* unit : Fighters()) unit->Pause(true);
    for (InstanceZoneObject* object : allObjs()) {
        // Spells get the ID and decide for themselves whether to stand still; fighters are paused
        // without exception.
        if (auto* spell = dynamic_cast<TarvexSpell*>(object)) spell->FeatureStart(featureID);
    }
}

void TarvexScene::FeatureOver() {
    isResuming_ = true;
    FreshFeatureOver();
}

void TarvexScene::FreshFeatureOver() {
    // Takes the request and clears it in one step. It is raised again below if some object is
    // still paused after its release, and the next GUARD tick tries once more.
    if (!std::exchange(isResuming_, false)) return;
    for (InstanceZoneObject* object : allObjs()) {
        if (object->IsPaused()) object->Pause(false);
        isResuming_ |= object->IsPaused();
    }
}

// Element orbs

void TarvexScene::AddElementItem(InstanceUnit& creater, int templateID) {
    const Ref<ItemTemplate> data = Templates().getItem(templateID);
    InstanceItem* item =
        data ? AddItem(data, data->Name, creater.X(), creater.Y(), 0, creater.Force(), &creater) : nullptr;
    const char* side = creater.Force() == kOurForce ? "我方" : "敌方";
    // An unknown template, a failed add and an item of another class all give null here, and are
    // logged as one failure.
    if (auto* orb = dynamic_cast<TVXElementItem*>(item)) {
        SideOf(creater.Force()).elements.push_back(orb);
        TVXLogger::GetInstance().Log(fmt::format("{}添加元素球成功!!!", side));
    } else {
        TVXLogger::GetInstance().LogError(fmt::format("{}添加元素球失败!!!", side));
    }
}

std::string TarvexScene::GetElementJoinType(int force) {
    Orbs& selected = SideOf(force).selectedElements;
    std::string name = CombinationOf(selected);
    // Cleared after the name is built. Fewer than three orbs stay selected, to be completed later.
    if (selected.size() >= kOrbsPerSkill) selected.clear();
    return name;
}

std::string TarvexScene::GetEnemyElementJoinType() {
    // The orbs stay selected, though their list is left sorted by type.
    return CombinationOf(enemy_.selectedElements);
}

TVXElementItem* TarvexScene::GetElementItem(int ID) const {
    return dynamic_cast<TVXElementItem*>(getObject(ID));
}

}  // namespace tarvex::battle
