#pragma once

#include <vector>

#include "game/battle/hud/unit_control.h"
#include "ui/widgets/manager.h"

namespace tarvex::protocol {
struct CopyChallengeResultView;
struct DuelUnitView;
struct SceneDuelView;
}  // namespace tarvex::protocol

namespace tarvex::battle {

/// Marks a duel inside a battle: it shows the two duellists for a second, and then hands the battle back. No duel is
/// fought. A panel that is hidden before then never reports back. Frame thread only.
class PanelSingleTips final : public ui::WgtExtraPanel<PanelSingleTips> {
public:
    using Head = engine::Handle<ui::WgtExtraIconButton2>;
    using Part = engine::Handle<engine::Entity>;

    // From the template.
    Head btnOurHead, btnEnemyHead;
    /// Mark i stands for i + 1 stars.
    std::vector<Part> ourStar, enemyStar;
    Part vsEffect;
    // The view in which a duellist is chosen: the challenger, and buttons that lie over the heads of our formation.
    Part choiceUi, selectObj, selectRect;
    Head enemyHead;
    std::vector<engine::Handle<UnitControl>> formateUnits;

    // For the caller's use.
    bool PlayRec = false;
    bool RecordRec = false;

    static void Describe();
    /// The panel that is showing, or else a new one. Null when the template is missing.
    static PanelSingleTips* Show() { return CreateShow(true, "PanelSingleTips"); }

    /// Locks the battle's controls until the step is over. With a choice of duellists that is at once.
    void setup(Ref<protocol::SceneDuelView> singleReportV, bool showChoiceH,
               Ref<protocol::CopyChallengeResultView> itemsV, bool inPlayRec, bool inRecordRec);
    /// Shows the challenger, and then lets the player tap the hero who is to meet him.
    void showChoiceUi();

private:
    void showVsEffect();
    static void oncomplete();
    void LogMissingCandidates() const;
    void initHeadIcon(const Head& btn, const protocol::DuelUnitView& unitView);
    void initStar(bool isOur, int starCount);
    void showSelect();
    void onBtnHeadClicked(int index);

    Ref<protocol::SceneDuelView> singleReport_;
    Ref<protocol::CopyChallengeResultView> items_;
};

}  // namespace tarvex::battle
