#pragma once

#include "core/util/hash_map.h"
#include "game/features/duel/rules/solo_util.h"

namespace tarvex::game {

class Duel;

/// The outcome of one hit.
struct Damage {
    /// The hit has put a timed buff on the one who dealt it.
    bool redbg = false;
    int damage = 0;
    bool crit = false;
    protocol::AttackResult attackResult = protocol::AttackResult::Hit;
    /// Of the big skill; 0 for any other hit.
    int skillId = 0;
    Ref<protocol::DuelBuffView> buff;
};

/// A big skill that lasts for some exchanges.
struct AbsDuelBuff {
    /// Takes its value back.
    void expire(PlayerInfo& buffTarget) const;
    /// Counts one exchange, and says whether it has expired with that. One that began below zero never does.
    bool decreaseAndCheckExpire(PlayerInfo& buffTarget);

    Ref<DuelSkill> duelSkillT;
    int targetId = 0;
    int expireTime = 0;
};

/// The numbers of one fighter of the full duel, and the formulas that work on them. Products wrap in 32 bits, and the
/// order of the rolls is part of the rules.
class PlayerInfo {
public:
    /// `heroId` may be that of an awakened hero.
    PlayerInfo(Duel& duel, POS_TYPE pos, const protocol::DuelUnitView& view, int heroId);

    const std::string& Name() const { return name_; }
    int getIdentity() const { return identity_; }
    /// That of the unawakened hero.
    int HeroId() const { return heroId_; }
    /// The big skill; null for none.
    const Ref<DuelSkill>& SkillT() const { return skillT_; }
    bool BigSkillTargetsSelf() const;

    /// Without buffs and stance.
    int Power() const { return power_; }
    int GetPower() const { return power_ * powerBuff_ / SoloUtil::Ten_Thousand; }
    int GetDamageRes() const;
    int getDodge() const;
    int getCalm() const { return calm_; }
    int getCritRate() const { return critRate_; }
    int getCritResRate() const { return critResRate_; }

    // ---- HP and anger ----

    int Hp() const { return hp_; }
    int MaxHp() const { return maxHp_; }
    float HpScale() const;
    bool isDead() const { return hp_ < 1; }
    /// Does nothing in a playback, which takes the recorded damage with `RecHpChange`.
    void reduceHp(int damage);
    void RecHpChange(int damage);
    /// Takes all the HP that is left, as `reduceHp` does.
    Damage TakeAllHp();

    int Sp() const { return sp_; }
    float SpScale() const;
    bool isSpFull() const { return sp_ >= SoloUtil::MaxSp; }
    void setSp(int sp);

    // ---- Attacks ----

    /// The player orders the big skill, and pays for it.
    void SetDoBigSkill();
    bool IsBigSkillOrdered() const { return doBigSkill_; }
    /// Whether the next attack of a shown duel is the big skill: the player orders it, the opponent uses it when he
    /// can.
    bool ChooseBigSkill();
    /// The same where nobody is asked: both sides use it when they can.
    bool UseFullAnger();

    /// Deals one hit: rolls it, takes the HP and gives both sides their anger.
    Damage GenDamage(PlayerInfo& target);
    /// The big skill against a fighter who is too busy to answer it. The attacker gains no anger.
    Damage GenShowDamage(PlayerInfo& target);
    /// The ambush arrow, which needs no roll.
    Damage tryArrow(PlayerInfo& target, int fixDamage = 0);
    bool TriggerSeckill(const PlayerInfo& target, int fixRate = 0) const;

    // ---- Buffs and stances ----

    const HashMap<int, AbsDuelBuff>& BuffMap() const { return buffMap_; }
    void CountBuffsDown();
    /// A stance drawn at random.
    Ref<DuelSkill> getSoloSkill() const;
    /// Takes that stance in place of any other.
    void RealGenSoloSkillBuff(const DuelSkill& skillT);

    // ---- Flight ----

    /// Whether he flees. Only one who is badly hurt, and worse than his opponent, thinks of it.
    bool isEscape();
    /// He has thought of it once.
    bool AlreadyCheckEscape() const { return alreadyCheckEscape_; }
    /// Whether he catches the runaway.
    bool handleEscape(const PlayerInfo& target, int fixRate = 0) const;
    /// How he dies, having been caught by `target`.
    ACTION_TYPE handleKillEscape(const PlayerInfo& target) const;

private:
    friend struct AbsDuelBuff;

    Damage PlainDamage(const PlayerInfo& target) const;
    void ApplyBigSkill(Damage& hit, PlayerInfo& target);
    void AddTimedBuff(Damage& hit, PlayerInfo& target);
    void Land(Damage& hit, PlayerInfo& target, int angerGain);
    /// What a big skill's property raises; null for an unknown one.
    int* ValueOfBuff(const std::string& property);
    int& ValueOfStance(int stance);

    Duel& duel_;
    POS_TYPE pos_;
    std::string name_;
    int identity_, heroId_;
    Ref<DuelSkill> skillT_;
    int maxHp_, hp_, sp_ = 0;
    int power_, brave_, calm_, dodge_, critRate_, critResRate_, damageRes_;
    int powerBuff_ = SoloUtil::Ten_Thousand, dodgeBuff_ = 0, damageResBuff_ = 0;
    /// By skill id.
    HashMap<int, AbsDuelBuff> buffMap_;
    /// The id of its skill; 0 for none.
    int stance_ = 0;

    bool doBigSkill_ = false;
    /// His next damage is the big skill's.
    bool doBigSkillAction_ = false;
    bool alreadyCheckEscape_ = false;
};

}  // namespace tarvex::game
