#pragma once

#include <vector>

#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/handle.h"

namespace tarvex::engine {
class ClipPlayer;
}

namespace tarvex::game {

struct ActionStruct;
struct PlayerAni;

/// Plays the clips of one general's model, and shows its weapon's trails. A clip that it lacks is logged, and changes
/// nothing.
class RiderClips {
public:
    /// Notes the lengths of the clips in `ani`, for the rules. The model must have a clip player.
    void InitAniAction(engine::Entity& model, PlayerAni& ani);

    /// The action's clip, and then the one that follows it.
    void DoAction(const ActionStruct& action);
    void DoIdle() { Play("f_idle"); }
    void Run() { Play(kRun); }
    void RunNext();

    void DoPause();
    void DoResume();
    void ShowTail() { SetTails(true); }
    void HideTail() { SetTails(false); }

private:
    static constexpr const char* kRun = "f_run";

    void Play(const std::string& clip);
    void SetTails(bool show);

    engine::Handle<engine::ClipPlayer> player_;
    std::vector<engine::Handle<engine::Entity>> tailList_;
};

}  // namespace tarvex::game
