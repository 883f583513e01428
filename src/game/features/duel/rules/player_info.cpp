/*
 * Keeps a fighter's numbers and turns them into hits, buffs and decisions to flee or to pursue. A
 * hit starts as plain damage, goes through either the big skill or the dodge and block rolls, and
 * ends in Land, which settles critical hits, HP and anger for both sides. Rates are parts of
 * kWhole, and integer division drops the fractions. In a playback the formulas still run, but
 * reduceHp takes nothing and the report says which hits are critical.
 */
#include "game/features/duel/rules/player_info.h"

#include "core/log/engine_log.h"
#include "core/util/numbers.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/duel/rules/duel.h"
#include "platform/engine/services/chance.h"

namespace tarvex::game {
namespace {

using protocol::AttackResult;

constexpr int kWhole = SoloUtil::Ten_Thousand;
constexpr float kNormalBlockRevise = 0.8f, kBigSkillBlockRevise = 1;
/// What one point of a roll's `fixRate`, or of the arrow's `fixDamage`, is worth.
constexpr int kRatePerFix = 10, kDamagePerFix = 20;
/// He thinks of fleeing once he is down to this part of his HP.
constexpr int kFlightHpDivisor = 4;
// Even a forced flight needs a scratch first: with 100 HP at most, 99 left gives 1.0101 and is
// enough, while full HP gives 1 and is not.
constexpr float kForcedFlightHpRatio = 1.01f;

// The properties that the server's skills name.
constexpr std::string_view kPower = "武力%", kDamageReduction = "免伤%", kDodge = "闪避%", kCritical = "暴击%";

// The 0 for any other property, damage reduction among them, tells RealGenSoloSkillBuff that there
// is no stance to take.
int StanceOf(const std::string& property) {
    if (property == kPower) return SoloUtil::attID;
    if (property == kDodge) return SoloUtil::defID;
    return property == kCritical ? SoloUtil::trickID : 0;
}

float Share(int part, int whole) {
    return std::min(DivideOrZero(static_cast<float>(part), static_cast<float>(whole)), 1.0f);
}

// With a resistance of a quarter of kWhole, 1000 becomes 750. The part taken off is rounded down,
// so 3 stays 3.
int Reduced(int damage, const PlayerInfo& target) {
    return damage - damage * target.GetDamageRes() / kWhole;
}

// Rounds down: 15 becomes 22, and 1 stays 1.
int HalfAgain(int value) {
    return value + value / 2;
}

}  // namespace

void AbsDuelBuff::expire(PlayerInfo& buffTarget) const {
    if (int* value = buffTarget.ValueOfBuff(duelSkillT->effectProperty)) *value -= duelSkillT->effectValue;
}

// A count of 2 survives the first call and expires at the second. The caller has to remove the
// expired buff from the map, or it would count on below zero.
bool AbsDuelBuff::decreaseAndCheckExpire(PlayerInfo& buffTarget) {
    if (--expireTime != 0) return false;
    expire(buffTarget);
    return true;
}

PlayerInfo::PlayerInfo(Duel& duel, POS_TYPE pos, const protocol::DuelUnitView& view, int heroId)
    : duel_(duel),
      pos_(pos),
      name_(view.name),
      identity_(view.identity),
      heroId_(data::BaseHeroOf(heroId)),
      skillT_(view.skill),
      maxHp_(view.maxHp),
      hp_(view.hp),
      power_(view.power),
      brave_(view.brave),
      calm_(view.calm),
      dodge_(view.dodge),
      critRate_(view.critRate),
      critResRate_(view.critResRate),
      damageRes_(view.damageRes) {}

bool PlayerInfo::BigSkillTargetsSelf() const {
    return skillT_ && skillT_->target == "self";
}

// The sum is clamped when it is read and not when it is stored, so that an expiring buff can
// subtract exactly what it added.
int PlayerInfo::GetDamageRes() const {
    return std::clamp(damageRes_ + damageResBuff_, 0, SoloUtil::Max_Damage_Res);
}

int PlayerInfo::getDodge() const {
    return std::max(dodge_ + dodgeBuff_, 0);
}

// ---- HP and anger ----

float PlayerInfo::HpScale() const {
    return Share(hp_, maxHp_);
}

void PlayerInfo::reduceHp(int damage) {
    if (!duel_.IsPlayback()) RecHpChange(damage);
}

void PlayerInfo::RecHpChange(int damage) {
    hp_ = std::max(0, hp_ - damage);
}

Damage PlayerInfo::TakeAllHp() {
    // The HP is copied first, because reduceHp may leave nothing to report.
    const Damage all{.damage = hp_};
    reduceHp(all.damage);
    return all;
}

float PlayerInfo::SpScale() const {
    return Share(sp_, SoloUtil::MaxSp);
}

// Anger above the maximum is lost. The duel hears of each call for the left side, even if the
// value stays the same.
void PlayerInfo::setSp(int sp) {
    sp_ = std::min(sp, SoloUtil::MaxSp);
    if (pos_ == POS_LEFT) duel_.OnPlayerAngerSet(isSpFull());
}

// ---- Attacks ----

void PlayerInfo::SetDoBigSkill() {
    doBigSkill_ = true;
    // Nothing here checks that the anger is full, and a playback orders whatever was recorded,
    // hence the floor at 0.
    sp_ = std::max(0, sp_ - SoloUtil::MaxSp);
}

// The player's anger was already taken when he gave the order, so his branch only uses up the
// order. The opponent pays here, through UseFullAnger.
bool PlayerInfo::ChooseBigSkill() {
    if (pos_ != POS_LEFT) return UseFullAnger();
    if (!std::exchange(doBigSkill_, false)) return false;
    doBigSkillAction_ = true;
    return true;
}

bool PlayerInfo::UseFullAnger() {
    if (!isSpFull()) return false;
    doBigSkillAction_ = true;
    setSp(0);
    return true;
}

// A big skill skips the dodge roll and rolls its block in ApplyBigSkill. Any other hit rolls dodge
// first, and block only if that fails.
Damage PlayerInfo::GenDamage(PlayerInfo& target) {
    Damage hit = PlainDamage(target);
    if (doBigSkillAction_) {
        ApplyBigSkill(hit, target);
        Land(hit, target, 0);
        return hit;
    }
    // A dodge replaces the whole hit, so its damage is 0, yet Land still gives both sides their
    // anger.
    if (SoloUtil::calculateDodge(target))
        hit = {.attackResult = AttackResult::Dodge};
    else if (SoloUtil::calculateBlock(*this, target, kNormalBlockRevise))
        hit.attackResult = AttackResult::Block;
    Land(hit, target, SoloUtil::Sp_After_Attack);
    return hit;
}

Damage PlayerInfo::GenShowDamage(PlayerInfo& target) {
    Damage hit = PlainDamage(target);
    ApplyBigSkill(hit, target);
    Land(hit, target, 0);
    return hit;
}

Damage PlayerInfo::PlainDamage(const PlayerInfo& target) const {
    return {.damage = Reduced(GetPower(), target)};
}

void PlayerInfo::ApplyBigSkill(Damage& hit, PlayerInfo& target) {
    // Both flags are cleared even if he has no skill, so that one order cannot colour a later
    // attack.
    doBigSkillAction_ = doBigSkill_ = false;
    if (!skillT_) return;
    hit.skillId = skillT_->id;
    // A time shorter than SoloUtil::Thousand divides to 0 and means an instant skill, so no buff
    // starts with a count of 0.
    if (skillT_->time / SoloUtil::Thousand != 0) return AddTimedBuff(hit, target);
    // The effect comes on top of the plain damage: with half of kWhole, 100 becomes 150.
    hit.damage += hit.damage * skillT_->effectValue / kWhole;
    if (SoloUtil::calculateBlock(*this, target, kBigSkillBlockRevise)) hit.attackResult = AttackResult::Block;
}

void PlayerInfo::AddTimedBuff(Damage& hit, PlayerInfo& target) {
    hit.damage = 0;
    hit.redbg = BigSkillTargetsSelf();
    PlayerInfo& bearer = hit.redbg ? *this : target;
    // The earlier buff of the same skill is taken back first, so using the skill again renews the
    // count and does not stack the value.
    if (bearer.buffMap_.ContainsKey(skillT_->id)) bearer.buffMap_.RemoveByKey(skillT_->id).expire(bearer);
    hit.buff = MakeRef<protocol::DuelBuffView>(bearer.identity_, skillT_->desc, skillT_->icon);
    // A skill with an unknown property still shows its icon through hit.buff, but changes no value
    // and is not counted down.
    if (int* value = bearer.ValueOfBuff(skillT_->effectProperty)) {
        *value += skillT_->effectValue;
        bearer.buffMap_.Put(skillT_->id, {skillT_, bearer.identity_, skillT_->time / SoloUtil::Thousand});
    }
}

// `target` may be this fighter himself.
void PlayerInfo::Land(Damage& hit, PlayerInfo& target, int angerGain) {
    // Block comes before the critical bonus, and each step rounds down: 101 is halved to 50, and a
    // critical hit makes that 75.
    if (hit.attackResult == AttackResult::Block) hit.damage /= 2;
    // The target gains no anger from a buff that the attacker has put on himself.
    int targetsAngerGain = hit.buff && hit.buff->targetId == identity_ ? 0 : SoloUtil::Sp_By_Damage;
    // A playback makes no roll here, and a dodged hit rolls none either.
    const bool isCritical = duel_.IsPlayback()
                                ? duel_.soloReport.IsNextHitCritical()
                                : hit.attackResult != AttackResult::Dodge && SoloUtil::calculateCrit(*this, target);
    if (isCritical) {
        hit.crit = true;
        hit.damage = HalfAgain(hit.damage);
        angerGain = HalfAgain(angerGain);
        targetsAngerGain = HalfAgain(targetsAngerGain);
    }
    target.reduceHp(hit.damage);
    setSp(sp_ + angerGain);
    // The anger is read again after the line above has stored the attacker's gain, so both gains
    // count when the two are one fighter.
    target.setSp(target.sp_ + targetsAngerGain);
}

Damage PlayerInfo::tryArrow(PlayerInfo& target, int fixDamage) {
    const Ref<DuelSkill> arrow = SoloUtil::GetSoloSkill(SoloUtil::arrowSneakID);
    if (!arrow) EngineLog::Error("The duel's skills lack the ambush arrow");
    // With a power of 1000 and an effect of half of kWhole the force is 500. A resistance of a
    // quarter leaves 375, and a fixDamage of 3 adds 60. Without the skill only the fixed part
    // remains.
    const int force = GetPower() * (arrow ? arrow->effectValue : 0) / kWhole;
    const Damage hit{.damage = Reduced(force, target) + fixDamage * kDamagePerFix};
    target.reduceHp(hit.damage);
    return hit;
}

bool PlayerInfo::TriggerSeckill(const PlayerInfo& target, int fixRate) const {
    // A power of 600 against 400 gives a lead of a fifth of kWhole. The weaker side's lead is
    // negative.
    const int lead = DivideOrZero((GetPower() - target.GetPower()) * kWhole, GetPower() + target.GetPower());
    // The roll is made whatever the switches say, so they do not shift the rolls that follow.
    return SoloUtil::isHit(lead + fixRate * kRatePerFix) ? !duel_.switches.mustNotSec : duel_.switches.mustSec;
}

// ---- Buffs and stances ----

int* PlayerInfo::ValueOfBuff(const std::string& property) {
    // Critical rate is missing here, so a big skill that names it changes no value.
    if (property == kPower) return &powerBuff_;
    if (property == kDamageReduction) return &damageResBuff_;
    return property == kDodge ? &dodgeBuff_ : nullptr;
}

// Any id but the first two lands on the critical rate, so callers must pass a real stance. That
// one changes the base value, as there is no separate buff for it.
int& PlayerInfo::ValueOfStance(int stance) {
    if (stance == SoloUtil::attID) return powerBuff_;
    return stance == SoloUtil::defID ? dodgeBuff_ : critRate_;
}

void PlayerInfo::CountBuffsDown() {
    for (const int skillId : buffMap_.Keys()) {
        if (buffMap_.At(skillId).decreaseAndCheckExpire(*this)) buffMap_.Remove(skillId);
    }
}

Ref<DuelSkill> PlayerInfo::getSoloSkill() const {
    for (const int stance : {SoloUtil::attID, SoloUtil::defID, SoloUtil::trickID}) {
        if (buffMap_.ContainsKey(stance)) return {};
    }
    // The draw relies on trickID being the lowest and attID the highest of the three ids, with no
    // gap between them.
    return SoloUtil::GetSoloSkill(engine::Chance::Range(SoloUtil::trickID, SoloUtil::attID + 1));
}

void PlayerInfo::RealGenSoloSkillBuff(const DuelSkill& skillT) {
    // Taking the same stance again changes nothing, so its value cannot be added twice.
    if (const int stance = StanceOf(skillT.effectProperty); stance != 0 && stance != stance_) {
        if (const auto earlier = SoloUtil::GetSoloSkill(stance_)) ValueOfStance(stance_) -= earlier->effectValue;
        stance_ = stance;
        ValueOfStance(stance) += skillT.effectValue;
    }
    duel_.Stage().RefreshPower();
}

// ---- Flight ----

bool PlayerInfo::isEscape() {
    if (duel_.switches.mustNotEsc) return false;
    if (duel_.switches.mustEsc && (hp_ == 0 || static_cast<float>(maxHp_) / hp_ >= kForcedFlightHpRatio)) return true;
    // Whole division decides: of 100 HP, 25 left gives 4 and he may flee, 26 gives 3 and he fights
    // on.
    if (DivideOrZero(maxHp_, hp_) < kFlightHpDivisor) return false;
    if (hp_ >= duel_.GetOppPlayer(pos_).Info().Hp()) return false;
    // Set only when he gets as far as the roll, so a fighter who was still too healthy is asked
    // again at a later exchange.
    alreadyCheckEscape_ = true;
    // A hit on this roll means that he stays.
    return !SoloUtil::isHit(brave_, 100);
}

bool PlayerInfo::handleEscape(const PlayerInfo& target, int fixRate) const {
    if (duel_.switches.mustNotRun) return false;
    if (duel_.switches.mustRun) return true;
    // A calm of 300 against 100 gives three quarters of kWhole, and a fixRate of 5 adds 50 to
    // that.
    return SoloUtil::isHit(DivideOrZero(calm_ * kWhole, calm_ + target.calm_) + fixRate * kRatePerFix);
}

ACTION_TYPE PlayerInfo::handleKillEscape(const PlayerInfo& target) const {
    if (duel_.switches.runType != ACTION_ERROR) return ACTION_TYPE(duel_.switches.runType);
    // Equal calm means that he is run down.
    return calm_ > target.calm_ ? ACTION_SHOT_ESCAPE : ACTION_RUNKILL_ESCAPE;
}

}  // namespace tarvex::game
