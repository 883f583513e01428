#pragma once

#include "game/features/duel/scene/name_panels.h"
#include "game/toolkit/helpers/lifetime.h"

namespace tarvex::game {

/// What the short duel knows of one fighter.
struct OVOPlayerUnit {
    /// Of the unit template.
    int tempID = 0;
    /// The model.
    std::string resName;
    int maxHP = 500, hp = 500;
    bool isEnemy = false;
    float attackRange = 5;
    /// The clip of his attack, and what then flies, if anything.
    std::string skillName, skillAttachResName;
};

/// A fighter of the short duel, on his flat figure: he walks up to his enemy and strikes once. Frame thread only.
class OneVsOneUnit2 final : public engine::Component {
public:
    /// (attacker, struck, hurt)
    using OneVsOneOnHit = std::function<void(const OVOPlayerUnit&, const OVOPlayerUnit&, int)>;

    /// Puts him at his end of the field.
    void Init(OVOPlayerUnit player);
    /// Starts the fight.
    void setEnemy(OneVsOneUnit2& enemy, Scene_Effect& cameras);
    void OnHit(int hurt);
    bool IsStruck() const { return state_ == State::Struck; }

    OneVsOneOnHit OnHurt;

private:
    enum class State { Placed, Walking, InRange, Attacking, Struck };

    void OnUpdate() override;
    void OnDestroy() override;
    void initPosition();
    void loadSkillRes();
    void move();
    void OnMoveComplete();
    void attack();
    void PlayerAttack();
    void OnAttackComplete();
    /// Along z: 1 for the left fighter and -1 for the right.
    float Direction() const { return player_.isEnemy ? -1.0f : 1.0f; }

    OVOPlayerUnit player_;
    State state_ = State::Placed;
    bool hasAttacked_ = false;
    engine::Handle<OneVsOneUnit2> enemy_;
    engine::Handle<engine::Entity> skillGameObject_;
    engine::Handle<OneVsOneNamePanel2> namePanel_;
    ui::Lifetime life_{this};
};

}  // namespace tarvex::game
