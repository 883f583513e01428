#pragma once

#include "game/features/duel/full/rider_clips.h"
#include "game/features/duel/rules/solo_util.h"
#include "game/features/duel/scene/name_panels.h"
#include "game/toolkit/helpers/lifetime.h"

namespace tarvex::game {

/// Makes a general's model act out what his side does in the full duel: it moves him, and plays his clips, sounds and
/// effects. It can serve one duel after another. Frame thread only.
class OneVsOneUnit final : public engine::Component {
public:
    static void Describe();

    /// Notes the lengths of the model's clips in `ani`.
    void Init(POS_TYPE pos, PlayerAni& ani);
    /// He plays that side until `OverState`, which must come before the side is gone.
    void InitState(PlayerStruct& player, Scene_Effect& cameras);
    void OverState();

    /// To his end of the field.
    void InitSprintPos();
    /// To his lane of the track, at a gallop.
    void InitBattleState();

    void StartAction(const ActionStruct& action);
    void EndAction(const ActionStruct& action);
    /// Rides on past the one whom he has felled.
    void RideOn(float seconds);
    /// Drops back as he falls on the track, where both were at a gallop. On the field he lies where he was felled.
    void FallBehind(float seconds);
    void RideAway(float seconds);

    /// Holds him and his arrow in mid-move, or lets them go on.
    void Freeze(bool freeze);

    /// Plays the stance's effect, in the course of which the stance is taken.
    void DoSoloSkillEffect(const DuelSkill& stance);
    void showHurtNum(const ActionStruct& action);
    /// For an event of a clip: plays a sound, and makes the current action last as long.
    void PlayEffectMusic(const std::string& resName);

    RiderClips& Clips() { return clips_; }

private:
    void OnDestroy() override;
    bool IsLeft() const { return pos_ == POS_LEFT; }
    /// Where he stands in place of the left general, who would stand at `left`, on the field.
    engine::Vec3 OnHisSide(engine::Vec3 left) const;
    void Place(engine::Vec3 position, float yaw);

    void Move(const ActionStruct& action);
    void PlayClips(const ActionStruct& action);
    void PlayEffects(const ActionStruct& action);
    void ShowDamage(const ActionStruct& action);

    /// `onPlaying` gets the seconds that the effect lasts.
    void PlayEffect(const std::string& resName, const char* bone, std::function<void(float)> onPlaying = {});
    void Shoot(const ActionStruct& action);
    void arrowFly(engine::Entity& arrow, ACTION_TYPE shot);
    void TakeStance(int id);

    POS_TYPE pos_ = POS_NONE;
    PlayerStruct* player_ = nullptr;
    RiderClips clips_;
    engine::Handle<OneVsOneNamePanel> namePanel_;
    /// The effects and arrows of this duel, some of which have gone.
    std::vector<engine::Handle<engine::Entity>> effects_;
    ui::Lifetime loads_{this};
};

}  // namespace tarvex::game
