#include "game/features/duel/short/one_vs_one_unit2.h"

#include "core/log/debuger.h"
#include "game/features/duel/scene/duel_loader.h"
#include "game/toolkit/figures/model_animation.h"
#include "platform/skeleton/skeleton.h"
#include "platform/tween/tween.h"

namespace tarvex::game {
namespace {

using engine::Entity;
using engine::Vec3;

constexpr Vec3 initLeftPos{-9, 0.5f, -13}, initRightPos{-9, 0.5f, 13};
/// Turns a flat figure towards the camera, and its face towards +z.
constexpr float kFacingYaw = 90;
constexpr float kWalkSpeed = 3, flySpeed = 10;

// How long before the end of the attack's clip the projectile leaves or the blow lands, and how soon at the earliest.
constexpr float kLaunchLead = 0.25f, kBlowLead = 0.1f, kShortestAttack = 0.1f;
// A projectile starts and ends this far in front of a fighter, and rises by the other twice over.
constexpr float kProjectileGap = 0.1f, kProjectileRise = 0.3f;
constexpr int kProjectileHurt = 100;

/// Gives the clip's length, which is 0 if the figure lacks it. "idle" follows one that does not loop.
float playAnimation(Entity& model, const std::string& clipName, bool loop) {
    auto* const figure = model.GetInTree<skeleton::Skeleton>();
    if (!figure || clipName.empty() || !ui::PlayClip(*figure, clipName, loop)) return 0;
    if (!loop && figure->HasClip("idle")) figure->Queue("idle", true);
    return figure->ClipLength(clipName);
}

void LuanchSkill(Entity& projectile, engine::Handle<OneVsOneUnit2> target, Vec3 targetPos) {
    const auto OnFlySkillComplete = [&projectile, target] {
        if (target) target->OnHit(kProjectileHurt);
        projectile.Destroy();
    };
    projectile.SetActive(true);
    playAnimation(projectile, "animation", true);
    tween::MoveTo(projectile, targetPos, {.speed = flySpeed, .onComplete = OnFlySkillComplete});
}

}  // namespace

void OneVsOneUnit2::Init(OVOPlayerUnit player) {
    player_ = std::move(player);
    initPosition();
    loadSkillRes();
}

void OneVsOneUnit2::initPosition() {
    GetEntity().SetPosition(player_.isEnemy ? initRightPos : initLeftPos);
    GetEntity().SetLocalAngles({0, kFacingYaw * Direction(), 0});
}

void OneVsOneUnit2::loadSkillRes() {
    if (player_.skillAttachResName.empty()) return;
    LoadWithin(life_, player_.skillAttachResName, [this](app::ObjectPoolData& entry) {
        skillGameObject_ = InstanceUnder(Require(GetEntity().Parent()), entry);
        if (skillGameObject_) skillGameObject_->SetActive(false);
    });
}

void OneVsOneUnit2::setEnemy(OneVsOneUnit2& enemy, Scene_Effect& cameras) {
    enemy_ = enemy;
    namePanel_ = OneVsOneNamePanel2::Show();
    if (namePanel_) namePanel_->Setup(GetEntity(), cameras);
}

void OneVsOneUnit2::OnDestroy() {
    life_.End();
    if (namePanel_) namePanel_->GetEntity().Destroy();
}

void OneVsOneUnit2::OnUpdate() {
    if (!enemy_) return;
    if (state_ == State::Placed) return move();
    // The duel ends only when both have been struck, so even one who is struck first has his blow.
    if ((state_ == State::InRange || state_ == State::Struck) && !std::exchange(hasAttacked_, true)) attack();
}

void OneVsOneUnit2::move() {
    state_ = State::Walking;
    // From where both began: the enemy may have taken his first step already.
    const float way = (initRightPos.z - initLeftPos.z - player_.attackRange) / 2;
    if (!(way > 0)) return OnMoveComplete();
    playAnimation(GetEntity(), "run", true);
    tween::MoveTo(GetEntity(), GetEntity().Position() + engine::kForward * way * Direction(),
                  {.speed = kWalkSpeed, .onComplete = [this] { OnMoveComplete(); }});
}

void OneVsOneUnit2::OnMoveComplete() {
    if (IsStruck()) return;
    state_ = State::InRange;
    playAnimation(GetEntity(), "idle", true);
}

void OneVsOneUnit2::attack() {
    if (!IsStruck()) state_ = State::Attacking;
    const float length = playAnimation(GetEntity(), player_.skillName, false);
    if (skillGameObject_) {
        CallLater(length > kLaunchLead ? length - kLaunchLead : kShortestAttack, [this] { PlayerAttack(); });
    } else {
        CallLater(std::max(length - kBlowLead, kShortestAttack), [this] { OnAttackComplete(); });
    }
}

void OneVsOneUnit2::PlayerAttack() {
    if (!enemy_ || !skillGameObject_) return;
    const float gap = kProjectileGap * Direction();
    const Vec3 start = GetEntity().Position() + Vec3(0, kProjectileRise, gap);
    skillGameObject_->SetPosition(start);
    skillGameObject_->SetLocalAngles({0, kFacingYaw * Direction(), 0});
    LuanchSkill(*skillGameObject_, enemy_,
                {start.x, start.y + kProjectileRise, enemy_->GetEntity().Position().z - gap});
}

void OneVsOneUnit2::OnAttackComplete() {
    if (enemy_) enemy_->OnHit(enemy_->player_.maxHP - enemy_->player_.hp);
}

void OneVsOneUnit2::OnHit(int hurt) {
    playAnimation(GetEntity(), "hurt", false);
    state_ = State::Struck;
    Debuger::Log(fmt::format("hurt num:{}", hurt));
    if (hurt > 0 && namePanel_) namePanel_->showHurt(hurt);
    if (OnHurt && enemy_) OnHurt(enemy_->player_, player_, hurt);
}

}  // namespace tarvex::game
