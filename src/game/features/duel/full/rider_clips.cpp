/*
 * Drives the clip player of a general's model and switches the trails of his weapon.
 * `InitAniAction` must come first, since it finds the player and the trails that the other methods
 * use. Actions then name their clips, which are played at once or queued behind the current one.
 */
#include "game/features/duel/full/rider_clips.h"

#include "core/log/engine_log.h"
#include "game/features/duel/rules/action_struct.h"
#include "game/features/duel/rules/player_ani.h"
#include "platform/engine/animation/clip_player.h"

namespace tarvex::game {

using engine::Entity;

void RiderClips::InitAniAction(Entity& model, PlayerAni& ani) {
    player_ = model.GetInTree<engine::ClipPlayer>(engine::Search::All);
    player_->AutoPlay = false;
    for (const Ref<engine::Clip>& clip : player_->Clips()) ani.HeroActionDic.Put(clip->Name(), clip->Length());
    // The gallop must loop, for `Play` rewinds only clips that play once.
    if (engine::ClipState* run = player_->State(kRun)) run->WrapMode = engine::Wrap::Loop;

    model.Walk(engine::Search::All, [&](Entity& part) {
        // Parts with this name are kept, to be shown and hidden with the blows. Those named
        // `tuowei` are switched off for good here.
        if (part.Name() == "p_tuowei") tailList_.emplace_back(part);
        if (part.Name() == "tuowei") part.SetActive(false);
    });
    HideTail();
}

void RiderClips::Play(const std::string& clip) {
    engine::ClipState* const state = player_->State(clip);
    if (!state) return EngineLog::Error(player_->GetEntity().Name() + " has no clip " + clip);
    // The same blow twice in a row starts afresh, while a gallop goes on.
    if (state->WrapMode == engine::Wrap::Once) state->Time = 0;
    player_->Play(clip);
}

void RiderClips::DoAction(const ActionStruct& action) {
    if (!action.ActionName.empty()) Play(action.ActionName);
    if (!action.ActionQueName.empty()) player_->Queue(action.ActionQueName);
}

void RiderClips::RunNext() {
    player_->Queue(kRun);
}

void RiderClips::DoPause() {
    // Disabling the player leaves the current clip and its time alone, so `DoResume` goes on from
    // the same pose.
    player_->SetEnabled(false);
}

void RiderClips::DoResume() {
    player_->SetEnabled(true);
}

void RiderClips::SetTails(bool show) {
    for (const auto& tail : tailList_) tail->SetActive(show);
}

}  // namespace tarvex::game
