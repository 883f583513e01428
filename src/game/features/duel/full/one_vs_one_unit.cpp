/*
 * Turns the actions of one side of the duel into movement, clips, sounds, effects and damage
 * numbers on a general's model. `Init` binds the model to a side once; each duel then runs from
 * `InitState` to `OverState`, and `player_` is set only between the two. `StartAction` sends an
 * action through the four parts, and effects and arrows arrive later through `loads_`. Whatever is
 * spawned is noted in `effects_`, so that `Freeze` can hold it and `OverState` can destroy it.
 * Field positions are written for the left side and mirrored for the right.
 */
#include "game/features/duel/full/one_vs_one_unit.h"

#include "app/assets/object_pool_data.h"
#include "app/sound/music_mgr.h"
#include "app/util/transform_extensions.h"
#include "core/reflection/describe.h"
#include "game/features/duel/rules/player_struct.h"
#include "game/features/duel/scene/duel_loader.h"
#include "platform/tween/tween.h"
#include "ui/widgets/child_search.h"

namespace tarvex::game {
namespace {

using engine::Entity;
using engine::Vec3;
using tween::Ease;

// The left general's places on the field; the right one's mirror them in z. He defies at the first and charges from
// the second, to the arrow that ambushes him or to the clash. A fatal charge goes on from the middle.
constexpr Vec3 initShowLeftPos{-9, 0, -8}, initLeftPos{-9, 0, -13};
constexpr Vec3 leftBeSneakedPos{-9, 0, -6.5f}, leftSprintPos{-9, 0, -1};
constexpr Vec3 leftSeckillSprintPos{-9, 0, 0}, leftSeckillPos{-9, 0, 2};
constexpr Vec3 kClashPos{-7.45f, 2, 0};

constexpr Vec3 leftBattlePos = Scene_Effect::defaultPosBattlePos, rightBattlePos{183, 0, 83};
constexpr float kRideOnDistance = 3;
/// So far back the victor does not hide him.
constexpr float kFallBehindDistance = 4.5f;

/// How far into its action or effect a buff or a stance shows.
constexpr float kTakesHoldShare = 2.0f / 3;

constexpr const char* kFeet = "Foot_Buff";
constexpr float kArrowHeight = 1, kDrawSeconds = 0.8f;
/// An arrow starts and ends this far in front of a rider.
constexpr float kArrowGap = 1.5f;
constexpr float kArrowAside = 0.5f, kArrowAsideInPursuit = 2;

}  // namespace

void OneVsOneUnit::Describe() {
    // Registering the method under its name lets an event of a clip call it.
    Class<OneVsOneUnit, Component>("OneVsOneUnit").Method("PlayEffectMusic", &OneVsOneUnit::PlayEffectMusic);
}

void OneVsOneUnit::Init(POS_TYPE pos, PlayerAni& ani) {
    pos_ = pos;
    clips_.InitAniAction(GetEntity(), ani);
}

void OneVsOneUnit::InitState(PlayerStruct& player, Scene_Effect& cameras) {
    player_ = &player;
    const PlayerInfo& info = player.Info();
    GetEntity().SetName(fmt::format("{}_{}_{}", IsLeft() ? "POS_LEFT" : "POS_RIGHT", info.HeroId(), info.Name()));
    // Takes back the mirroring that `InitBattleState` gives the left model, which would otherwise
    // last into the next duel.
    GetEntity().SetLocalScale(glm::abs(GetEntity().LocalScale()));
    InitSprintPos();
    clips_.HideTail();
    // An earlier duel may have ended while he was frozen, so the clips are let go before the idle
    // one is played.
    clips_.DoResume();
    clips_.DoIdle();
    namePanel_ = OneVsOneNamePanel::Show();
    if (namePanel_) namePanel_->Setup(GetEntity(), cameras);
}

void OneVsOneUnit::OverState() {
    player_ = nullptr;
    // A delayed call such as that of `TakeStance` reads `player_` without testing it, so none may
    // outlive the duel.
    CancelCalls();
    tween::Stop(GetEntity());
    loads_.Restart();
    // The list is emptied before its effects are destroyed. Those whose time ran out have gone
    // already, and their handles test false.
    for (const auto& effect : std::exchange(effects_, {})) {
        if (effect) effect->Destroy();
    }
    if (const auto panel = std::exchange(namePanel_, nullptr)) panel->GetEntity().Destroy();
}

void OneVsOneUnit::OnDestroy() {
    OverState();
}

// ---- Places ----

Vec3 OneVsOneUnit::OnHisSide(Vec3 left) const {
    // Only z changes sign: the left start (-9, 0, -13) becomes (-9, 0, 13) for the right.
    return IsLeft() ? left : Vec3(left.x, left.y, -left.z);
}

void OneVsOneUnit::Place(Vec3 position, float yaw) {
    // A move still under way would carry him off again from the place set here.
    tween::Stop(GetEntity());
    GetEntity().SetPosition(position);
    GetEntity().SetLocalAngles({0, yaw, 0});
}

void OneVsOneUnit::InitSprintPos() {
    // The two stand at opposite ends in z, so the right one is turned by 180 degrees to face the
    // left one.
    Place(OnHisSide(initLeftPos), IsLeft() ? 0 : 180);
}

void OneVsOneUnit::InitBattleState() {
    Place(IsLeft() ? leftBattlePos : rightBattlePos, 0);
    // A model strikes to its right, and the left general has his enemy on the other hand.
    if (IsLeft()) GetEntity().SetLocalScale(glm::abs(GetEntity().LocalScale()) * Vec3(-1, 1, 1));
    clips_.Run();
}

void OneVsOneUnit::RideOn(float seconds) {
    // The gallop is queued and not played, so the blow that felled the enemy is seen to its end.
    clips_.RunNext();
    tween::MoveTo(GetEntity(), GetEntity().Position() + engine::kForward * kRideOnDistance,
                  {.time = seconds, .ease = Ease::OutCirc});
}

void OneVsOneUnit::FallBehind(float seconds) {
    tween::MoveTo(GetEntity(), GetEntity().Position() - engine::kForward * kFallBehindDistance,
                  {.time = seconds, .ease = Ease::InOutQuad});
}

void OneVsOneUnit::RideAway(float seconds) {
    tween::MoveTo(GetEntity(), Scene_Effect::rightEscapeSucPos, {.time = seconds, .ease = Ease::OutCirc});
}

void OneVsOneUnit::Freeze(bool freeze) {
    freeze ? clips_.DoPause() : clips_.DoResume();
    const auto hold = freeze ? &tween::Pause : &tween::Resume;
    hold(GetEntity());
    // Arrows in flight have tweens of their own, which holding the model does not reach.
    for (const auto& effect : effects_) {
        if (effect) hold(*effect);
    }
}

// ---- Actions ----

void OneVsOneUnit::StartAction(const ActionStruct& action) {
    // The move comes first: for `ACTION_P_SHOOT` it stops the model's tweens, and `PlayEffects`
    // may then set the timer for the arrow on that same model.
    Move(action);
    PlayClips(action);
    PlayEffects(action);
    ShowDamage(action);
}

void OneVsOneUnit::EndAction(const ActionStruct& action) {
    // The clash effect comes as the blow ends, and only in the state `STATE_SEC_KILL_RUN`.
    // `PlayEffect` knows it by its name and ignores the bone given here.
    if (player_->pState == PLAYER_STATE::STATE_SEC_KILL_RUN && SoloUtil::isFAttAction(action.Type))
        PlayEffect(SoloUtil::SEC_KILL_ANI_NAME, kFeet);
}

void OneVsOneUnit::Move(const ActionStruct& action) {
    const auto moveTo = [&](Vec3 position, Ease ease) {
        // The move takes the whole time of the action, so he arrives just as it ends.
        tween::MoveTo(GetEntity(), position, {.time = action.actionTime, .ease = ease});
    };
    if (SoloUtil::isShowAction(action.Type)) return GetEntity().SetPosition(OnHisSide(initShowLeftPos));
    switch (action.Type) {
        case ACTION_SPRINT:
            // After an ambush he rides on from where he is. Going back to the start would make him
            // jump.
            if (!player_->SneakedByOpp()) InitSprintPos();
            return moveTo(OnHisSide(leftSprintPos), Ease::InQuad);
        case ACTION_SPRINT_BESNEAKED: InitSprintPos(); return moveTo(OnHisSide(leftBeSneakedPos), Ease::InQuad);
        case ACTION_SPRINT_SECKILL:
            // The start has z = 0, so it is the same for both sides and needs no mirroring.
            GetEntity().SetPosition(leftSeckillSprintPos);
            return moveTo(OnHisSide(leftSeckillPos), Ease::InQuad);
        case ACTION_P_SHOOT: return tween::Stop(GetEntity());
        case ACTION_ESCAPE:
        case ACTION_RUNKILL_ESCAPE:
            // These places are on the track, where the sides are not mirror images, so each has
            // its own constant.
            return moveTo(IsLeft() ? Scene_Effect::leftEscapePos : Scene_Effect::rightEscapePos, Ease::OutCirc);
        default: return;
    }
}

void OneVsOneUnit::PlayClips(const ActionStruct& action) {
    clips_.DoAction(action);
    const float* length = player_->Ani().HeroActionDic.Find(action.ActionName);
    // The trails accompany only `isPAttAction` blows, and only if the clip's length is known, for
    // without it nothing would tell when to hide them.
    if (!length || !SoloUtil::isPAttAction(action.Type)) return;
    clips_.ShowTail();
    CallLater(*length, [this] { clips_.HideTail(); });
}

void OneVsOneUnit::ShowDamage(const ActionStruct& action) {
    if (!action.damage) return;
    if (!action.damage->buff) return showHurtNum(action);
    // A buff's number waits for two thirds of the action, so in one of 1.5 seconds it shows after
    // 1 second. The action is copied, as the call comes after this method has returned.
    CallLater(action.actionTime * kTakesHoldShare, [this, action] { showHurtNum(action); });
}

void OneVsOneUnit::showHurtNum(const ActionStruct& action) {
    if (namePanel_) namePanel_->showHurt(action);
}

// ---- Sounds and effects ----

void OneVsOneUnit::PlayEffects(const ActionStruct& action) {
    const Effect& effect = action.effect;
    for (const auto* sound :
         {&effect.Talk_sound_res_name, &effect.Effect_sound_res_name, &effect.Effect_sound_dead_res_name}) {
        if (!sound->empty()) app::MusicMgr::Instance().PlayEffectMusic(*sound);
    }
    if (effect.Effect_ani_res_name.empty()) return;
    const bool isShot = SoloUtil::isShotAction(action.Type);
    // The effect `P_SHOOT_01_2` goes to the left hand if the action is a shot. Everything else
    // plays at the feet.
    const bool isBow = isShot && effect.Effect_ani_res_name == SoloUtil::P_SHOOT_01_2;
    PlayEffect(effect.Effect_ani_res_name, isBow ? "L_Hand_Buff" : kFeet);
    if (!isShot) return;
    PlayEffect(SoloUtil::P_SHOOT_01_1, kFeet);
    Shoot(action);
}

void OneVsOneUnit::PlayEffectMusic(const std::string& resName) {
    // A clip's event can come while he has no side to play, hence the test of `player_`.
    if (!player_ || resName.empty() || !app::MusicMgr::Instance().IsPlayEffect()) return;
    LoadWithin(loads_, resName, [this](app::ObjectPoolData& entry) {
        app::MusicMgr::Instance().PlayEffectMusic(entry.ResName());
        // The length is known only once the sound is loaded, so the action that is current at that
        // moment is given its time here.
        if (const auto& action = player_->HeroUnit().Action()) action->actionTime = SpokenSeconds(entry);
    });
}

void OneVsOneUnit::PlayEffect(const std::string& resName, const char* bone, std::function<void(float)> onPlaying) {
    // The name and the callback are copied, because the load may finish after the caller's are
    // gone. `bone` stays a plain pointer, so callers must pass a literal or a constant.
    LoadWithin(loads_, resName, [=, this](app::ObjectPoolData& entry) {
        const bool isClash = resName == SoloUtil::SEC_KILL_ANI_NAME;
        // The clash effect hangs on the model's parent, at a fixed place, so it does not ride
        // along with him. Other effects follow a bone.
        Entity* const holder = isClash ? GetEntity().Parent() : ui::getChildBone(GetEntity(), bone);
        Entity* const effect = holder ? InstanceUnder(*holder, entry) : nullptr;
        if (!effect) return;
        effect->SetLocalPosition(isClash ? kClashPos : Vec3(0));
        if (!isClash) effect->SetRotation(GetEntity().Rotation());
        const float seconds = app::TransformExtensions::GetLifeTime(*effect);
        // The effect is to go when its own lifetime is over. The handle noted next is what
        // `OverState` uses if the duel ends sooner.
        effect->Destroy(seconds);
        effects_.emplace_back(effect);
        if (onPlaying) onPlaying(seconds);
    });
}

void OneVsOneUnit::Shoot(const ActionStruct& action) {
    // A model without this bone shoots no arrow, although the arrow's start is worked out from the
    // model's position and not from the bone.
    if (!ui::getChildBone(GetEntity(), "R_Hand_Buff")) return;
    LoadWithin(loads_, SoloUtil::P_SHOOT_01_3, [this, shot = action.Type](app::ObjectPoolData& entry) {
        const Entity& model = GetEntity();
        Entity& arrow = Require(InstanceUnder(Require(model.Parent()), entry));
        const float aside = shot == ACTION_SHOT_ESCAPE ? kArrowAsideInPursuit : kArrowAside;
        arrow.SetLocalRotation(model.LocalRotation());
        arrow.SetLocalScale(model.LocalScale());
        // A left general at (-9, 0, -1) has his arrow start at (-9.5, 1, 0.5). For the right one
        // the 1.5 in z is turned round, and in pursuit the arrow starts 2 to the side.
        arrow.SetLocalPosition(model.LocalPosition() + OnHisSide({-aside, kArrowHeight, kArrowGap}));
        arrow.SetActive(false);
        // The arrow stays hidden for the 0.8 seconds of the draw. The lambda keeps its own copy of
        // the handle, so later growth of `effects_` does not matter to it.
        const auto fly = [this, shot, held = effects_.emplace_back(arrow)] { arrowFly(*held, shot); };
        tween::Timer(GetEntity(), {.time = kDrawSeconds, .onComplete = fly});
    });
}

void OneVsOneUnit::arrowFly(Entity& arrow, ACTION_TYPE shot) {
    const Vec3 inFront{0, kArrowHeight, -kArrowGap};
    // Any shot but the two below flies at the right general's escape place, stopping 1.5 short of
    // it in z.
    Vec3 target = Scene_Effect::rightEscapePos + inFront;
    // The mirrored sprint end is (-9, 0, 1), so the arrow's target is (-9, 1, -0.5). It is not
    // passed through `OnHisSide`, and so is the same whoever shoots.
    if (shot == ACTION_P_SHOOT) target = leftSprintPos * Vec3(1, 1, -1) + inFront;
    // The victim is on the other side: for a left shooter the target is (-9, 1, 5), and for a
    // right one (-9, 1, -5).
    if (shot == ACTION_SNEAK_SHOT) target = OnHisSide(leftBeSneakedPos * Vec3(1, 1, -1) + inFront);
    const auto arriveToDes = [&arrow] { arrow.Destroy(); };
    arrow.SetActive(true);
    // The arrow lands as the shooter's action ends. If that time has already run out, the flight
    // takes 0 seconds, not a negative time.
    tween::MoveTo(arrow, target,
                  {.time = std::max(player_->HeroUnit().GetRemainTime(), 0.0f), .onComplete = arriveToDes});
}

// ---- Stances ----

void OneVsOneUnit::DoSoloSkillEffect(const DuelSkill& stance) {
    // Only the id is kept for later, and `TakeStance` looks the stance up again, so the reference
    // need not outlive this call.
    PlayEffect(SoloUtil::EffectResName(stance.icon), kFeet, [this, id = stance.id](float seconds) {
        CallLater(seconds * kTakesHoldShare, [this, id] { TakeStance(id); });
    });
}

void OneVsOneUnit::TakeStance(int id) {
    const Ref<DuelSkill> stance = SoloUtil::GetSoloSkill(id);
    // He may have died while the effect was playing. `arrowSneakID` has its effect shown, but
    // gives no buff here.
    if (!stance || id == SoloUtil::arrowSneakID || player_->Info().isDead()) return;
    player_->Info().RealGenSoloSkillBuff(*stance);
    if (namePanel_) namePanel_->showSoloSkillHurtNum(stance->desc);
}

}  // namespace tarvex::game
