/*
 * Decides who may be hit, lands the hits, and turns launch and summon orders into spells and
 * units. Area attacks gather units by shape, then walk the list and drop those that were not hit.
 * Both kinds of launch pass one approval step and share the pattern that gives each spell its
 * direction. Launches and summons run under a current cast, which whatever they set off in turn
 * continues. Chance comes from the zone's one generator, so reordering the draws changes how a
 * battle replays.
 */
#include "core/util/cmath.h"
#include "core/util/cutils.h"
#include "zone/model/geometry/math_vector.h"
#include "zone/model/named_template.h"
#include "zone/model/plugin/formula.h"
#include "zone/sim/instance_spell.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/support/spell_cast.h"

namespace tarvex::zone {

namespace {

using enum LaunchSpell::PosType;

// A unit summons into a circle ahead of it. Both are in multiples of its block size.
constexpr float kSummonDistance = 4;
constexpr float kSummonSpread = 2;

/// The direction of spell `i` in a cycle, a fan or a random pattern.
float PatternDirection(const LaunchSpell& launch, float facing, int i, Random& random) {
    const auto index = static_cast<float>(i);
    const auto count = static_cast<float>(launch.Count);
    // Four spells with no start angle leave at 0, 90, 180 and 270 degrees from `facing`.
    if (launch.PType == POS_TYPE_CYCLE) return facing + launch.StartAngle + CMath::PI_MUL_2 / count * index;
    if (launch.PType == POS_TYPE_FAN) {
        // The spells span both edges, hence `count - 1` gaps: facing 90 degrees with an angle of
        // 60 and four spells gives 60, 80, 100 and 120. A single spell has no gap, and the step is
        // then 0.
        return launch.StartAngle + (facing - launch.Angle / 2) + DivideOrZero(launch.Angle, count - 1) * index;
    }
    // Every other type ends here. Only this branch draws, so a cycle or a fan leaves the random
    // sequence untouched.
    return CMath::RandomAngle(random);
}

/// Draws the distance before the angle, unlike `CMath::RandomPosInRound`.
Vector2 Scatter(Vector2 centre, float radius, Random& random) {
    // A named local fixes the order of the draws; as arguments of one call they could be evaluated
    // either way round.
    const auto distance = static_cast<float>(random.NextDouble() * radius);
    return MathVector::vectorAdd(centre, CMath::RandomAngle(random), distance);
}

/// Walks from the last entry to the first.
template <class Keep>
void KeepBackwards(InstanceZone::UnitList& list, Keep keep) {
    // Erasing shifts only entries already visited. If B goes from A, B, C, then C moves to index 1
    // and the walk goes on to A at 0. `keep` runs once for each entry, which matters because
    // `unitAttack` lands its hits in it.
    for (int i = Count(list) - 1; i >= 0; --i) {
        if (!keep(*list[i])) list.erase(list.begin() + i);
    }
}

}  // namespace

bool InstanceZone::IsAttackable(InstanceUnit& src, InstanceUnit& target, CastTarget expectTarget, bool whiplash_dead) {
    if (!(whiplash_dead ? target.IsAttackable() : target.IsActive())) return false;
    // `Alias` and `PetForMaster` are judged alike: the same force, but not `src` itself.
    // `EveryOne` admits `src` too, and a value not listed admits nobody.
    switch (expectTarget) {
        case CastTarget::Enemy: return src.Force() != target.Force();
        case CastTarget::Alias:
        case CastTarget::PetForMaster: return &src != &target && src.Force() == target.Force();
        case CastTarget::Self: return &src == &target;
        case CastTarget::EveryOne: return true;
        default: return false;
    }
}

InstanceZone::UnitList& InstanceZone::getAttackableUnits(InstanceUnit& src, UnitList& list, CastTarget expectTarget) {
    // Edits the caller's list in place and hits nobody; the survivors keep their order.
    KeepBackwards(list, [&](InstanceUnit& unit) { return IsAttackable(src, unit, expectTarget, false); });
    return list;
}

bool InstanceZone::unitAttackSingle(InstanceUnit& src, const Ref<AttackSource>& attack, InstanceUnit& target,
                                    CastTarget expectTarget) {
    if (!IsAttackable(src, target, expectTarget, true)) return false;
    // True means that the hit was delivered, whatever the target made of it.
    target.doHitAttack(src, *attack);
    return true;
}

int InstanceZone::unitAttack(InstanceUnit& src, const Ref<AttackSource>& attack, UnitList& list,
                             CastTarget expectTarget) {
    // Each unit is judged just before its own hit, so what an earlier hit has changed already
    // counts for the later ones.
    KeepBackwards(list, [&](InstanceUnit& unit) { return unitAttackSingle(src, attack, unit, expectTarget); });
    return Count(list);
}

int InstanceZone::unitAttackRound(InstanceUnit& src, const Ref<AttackSource>& attack, float range,
                                  CastTarget expectTarget) {
    // The units are collected before the first hit, so its consequences cannot disturb the walk
    // over the cells. `src` may be among them; `expectTarget` decides whether it stays.
    UnitList list = getObjectsRoundRange<InstanceUnit>(Collider::ObjectHitBodyTouchRound, src.X(), src.Y(), range);
    return unitAttack(src, attack, list, expectTarget);
}

int InstanceZone::unitAttackFan(InstanceUnit& src, const Ref<AttackSource>& attack, float direction, float range,
                                float angle, CastTarget expectTarget) {
    // `angle` is the full width and `direction` its middle: 90 degrees around 0 runs from -45 to
    // 45.
    UnitList list = getObjectsFanRange<InstanceUnit>(Collider::ObjectHitBodyTouchFan, src.X(), src.Y(), range,
                                                     direction - angle / 2, direction + angle / 2);
    return unitAttack(src, attack, list, expectTarget);
}

Ref<SpellCast> InstanceZone::CurrentOrNewCast() const {
    // A launch within a running cast joins it rather than starting afresh, so nested launches are
    // measured against the same limits.
    return cast_ ? cast_ : MakeRef<SpellCast>();
}

Ref<SpellTemplate> InstanceZone::ApproveLaunch(InstanceUnit& launcher, const LaunchSpell& launch) {
    if (!CUtils::RandomPercent(random_, launch.LaunchPercent)) return nullptr;
    Ref<SpellTemplate> spell = NamedTemplate<SpellTemplate>(*templates_, launch.SpellID, *launcher.Info());
    // The formula is asked last, and only about a spell that was found and a positive count.
    return spell && launch.Count > 0 && formula_->TryLaunchSpell(launcher, spell) ? spell : nullptr;
}

void InstanceZone::unitLaunchSpell(InstanceUnit& src, const Ref<LaunchSpell>& launch, float startX, float startY,
                                   int targetUnitID, std::optional<Vector2> targetPos, std::optional<float> facing) {
    const Ref<SpellTemplate> spell = ApproveLaunch(src, *launch);
    if (!spell) return;

    // Must be a named local: it puts the previous cast back when destroyed, and as a temporary
    // would do so before the first spell is added.
    const auto cast = ContinueCast(CurrentOrNewCast());
    const float ahead = facing.value_or(src.Direction());
    const auto add = [&](float direction) {
        AddSpell(spell, launch, src, src, targetUnitID, targetPos, startX, startY, direction, launch->ChainLevel,
                 nullptr);
    };
    const auto type = launch->PType;
    // A fan of one takes the other branch and flies straight ahead, turned by `StartAngle`; the
    // fan formula would put it on the edge, half of `Angle` to the side.
    if (type == POS_TYPE_CYCLE || type == POS_TYPE_RANDOM_DIRECTION || (type == POS_TYPE_FAN && launch->Count > 1)) {
        for (int i = 0; i < launch->Count; ++i) add(PatternDirection(*launch, ahead, i, random_));
    } else {
        add(ahead + launch->StartAngle);
    }
}

void InstanceZone::spellLaunchSpell(InstanceSpell& src, const Ref<LaunchSpell>& launch, float startX, float startY,
                                    int targetUnitID, std::optional<Vector2> targetPos) {
    const Ref<SpellTemplate> spell = ApproveLaunch(*src.Launcher(), *launch);
    if (!spell) return;
    const bool chained = src.Info()->ID == launch->SpellID;
    // Comes after the approval, so a spent chain still takes its roll. Moving this check up would
    // change the sequence of draws.
    if (chained && src.ChainLevel() < 1) return;

    // From level 3 a spell's own kind follows at 2, 1 and 0, and the last launches no more of it.
    // Another kind inherits the level unchanged.
    const int chainLevel = src.ChainLevel() - (chained ? 1 : 0);
    InstanceUnit* ignore = chained ? src.Target() : nullptr;
    const float facing = src.Direction();
    const Vector2 start(startX, startY);
    const auto add = [&](Vector2 from, float direction) {
        AddSpell(spell, launch, src, *src.Launcher(), targetUnitID, targetPos, from.x, from.y, direction, chainLevel,
                 ignore);
    };
    const auto type = launch->PType;
    const bool scattered = type == POS_TYPE_RANDOM_FOR_SPELL;
    if (scattered || type == POS_TYPE_CYCLE || type == POS_TYPE_RANDOM_DIRECTION || type == POS_TYPE_FAN) {
        for (int i = 0; i < launch->Count; ++i) {
            // A scattered spell takes its distance and angle here, before the draw for its
            // direction below.
            const Vector2 from = scattered ? Scatter(start, src.BodyBlockSize(), random_) : start;
            add(from, PatternDirection(*launch, facing, i, random_));
        }
    } else {
        // One spell, whatever `Count` says.
        add(start, facing);
    }
}

void InstanceZone::spellSummonUnit(InstanceSpell& summoner, const SummonUnit& summon) {
    // The units belong to the spell's launcher but appear around the spell.
    Summon(*summoner.Launcher(), summon, summoner.Pos(), summoner.BodyBlockSize());
}

void InstanceZone::unitSummonUnit(InstanceUnit& summoner, const SummonUnit& summon) {
    const float size = summoner.BodyBlockSize();
    // With a block size of 1.5 the centre lies 6 ahead and the radius is 3, so units appear 3 to 9
    // away from the summoner.
    Summon(summoner, summon, MathVector::vectorAdd(summoner.Pos(), summoner.Direction(), kSummonDistance * size),
           kSummonSpread * size);
}

void InstanceZone::Summon(InstanceUnit& owner, const SummonUnit& summon, Vector2 centre, float spread) {
    // Works on a clone, because the type is overwritten below and the shared template must not
    // change.
    Ref<UnitInfo> info = CUtils::TryClone(NamedTemplate<UnitInfo>(*templates_, summon.UnitTemplateID, *owner.Info()));
    if (!info) return;
    info->UType = UnitInfo::UnitType::TYPE_SUMMON;
    std::string name;
    if (!TemplateManager::Formula()->TrySummonUnit(owner, summon, info, name)) return;

    const auto cast = ContinueCast(CurrentOrNewCast());
    for (int i = 0; i < summon.Count; ++i) {
        // Asked anew for each unit, since those just joined may have filled the cast. Units
        // already summoned stay, and nothing is drawn for the refused one.
        if (!cast_->Admits(*info)) return;
        Vector2 pos;
        CMath::RandomPosInRound(random_, centre.x, centre.y, spread, pos.x, pos.y);
        InstanceUnit* unit =
            AddUnit(*info, name, owner.Force(), summon.UnitLevel, pos.x, pos.y, CMath::RandomAngle(random_));
        // Joined only once it is in the zone; a unit that could not be added is skipped and the
        // loop goes on.
        if (unit) unit->Join(cast_);
    }
}

}  // namespace tarvex::zone
