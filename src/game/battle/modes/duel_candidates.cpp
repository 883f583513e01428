/*
 * Builds the list of duellists to choose from, one unit for each solo hero of the line-up.
 */
#include "game/battle/modes/duel_candidates.h"

#include "game/data/formation/formation_detail.h"
#include "game/protocol/campaign_records.h"

namespace tarvex::battle {

Ref<protocol::CopyChallengeResultView> DuelCandidatesOf(const data::FormationDetail& ours) {
    const auto view = MakeRef<protocol::CopyChallengeResultView>();
    for (const int id : ours.GetSoloHeroIDs()) {
        // Each candidate is made as our side's duellist, number 1 in the report.
        view->duelCandidate.push_back(ours.GetOneSoloHeroUnit(kOurDuellist, ours.GetSoloHeroByID(id)));
    }
    return view;
}

}  // namespace tarvex::battle
