#pragma once

#include <functional>
#include <vector>

#include "ui/widgets/manager.h"

namespace tarvex::protocol {
struct CopyChallengeResultView;
struct SceneDuelView;
}  // namespace tarvex::protocol

namespace tarvex::battle {

/// Marks a duel inside a battle: the duellists' stars under a versus effect, for a second. A panel that is hidden
/// before then never reports back. Frame thread only.
class PanelSingleTips final : public ui::WgtExtraPanel<PanelSingleTips> {
public:
    /// Mark i stands for i + 1 stars.
    std::vector<engine::Handle<engine::Entity>> ourStar, enemyStar;
    engine::Handle<engine::Entity> vsEffect;

    static void Describe();
    /// The panel that is showing, or else a new one. Null when the template is missing.
    static PanelSingleTips* Show() { return CreateShow(true, "PanelSingleTips"); }

    /// Locks the battle's controls until the step is over. With a choice of duellists that is at once.
    void setup(Ref<protocol::SceneDuelView> singleReportV, bool showChoiceH,
               Ref<protocol::CopyChallengeResultView> itemsV, bool inPlayRec, bool inRecordRec);
    void initStar(bool isOur, int starCount);
    /// At the effect's end the panel is destroyed and `onOver` is called.
    void showVsEffect(std::function<void()> onOver);

private:
    static Routine EndAfterEffect(std::function<void()> onOver);
};

}  // namespace tarvex::battle
