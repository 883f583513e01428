#pragma once

#include "core/util/ref.h"

namespace tarvex::data {
class FormationDetail;
}
namespace tarvex::protocol {
struct CopyChallengeResultView;
}

namespace tarvex::battle {

// Who is who in a duel's report.
inline constexpr int kOurDuellist = 1, kEnemyDuellist = 2;

/// The heroes among whom the player may choose a duellist, in the record that the duel's panel takes.
Ref<protocol::CopyChallengeResultView> DuelCandidatesOf(const data::FormationDetail& ours);

}  // namespace tarvex::battle
