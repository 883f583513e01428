#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/battle/modes/signal_slot.h"
#include "game/toolkit/helpers/time_task.h"
#include "platform/widgets/tweens.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/manager.h"

namespace tarvex::battle {

class BaseBattleUI;

/// The top strip of a battle: the two lords' heads, which retreat and skip, the stage's countdown with the tasks that
/// wait for it, the chests and the units' lines. It brings the `PanelUnitControl` with it, and takes that away again.
/// Frame thread only.
class PanelBaseBattle final : public ui::WgtExtraPanel<PanelBaseBattle> {
public:
    static constexpr const char* PrefebName = "PanelBaseBattle";

    // From the template.
    engine::Handle<ui::WgtExtraIconButton2> btnOurHero, btnEnemyHero;
    engine::Handle<widgets::ImageBox> texOurPrivilege, texEnemyPrivilege;
    /// Where collected chests fly to.
    engine::Handle<ui::WgtExtraButton> btnTreasure;
    /// Each runs while a unit's head stands in for that lord's, and brings the lord back as it ends.
    engine::Handle<widgets::AlphaTween> tweenAlphaLeftTalk, tweenAlphaRightTalk;

    /// The seconds that the stage has left.
    float battleTimeCD = 90;

    static void Describe();
    /// The panel that is showing, or else a new one. Null when the template is missing.
    static PanelBaseBattle* Show() { return CreateShow(true, PrefebName); }

    const Ref<BaseBattleUI>& getBattleUI() const { return mBattleUI; }
    /// The countdown stands still while it is hidden.
    void setVisible(bool flag);
    /// Whether it has used the key.
    bool OnKeyUp(engine::Key keyNum);

    bool IsCanCoutTime() const { return isBattleStart_ && !isPause_ && battleTimeCD > 0; }
    /// Calls back once, when a stage has run that long. A task that its stage ends before waits on in the next.
    void AddScudTask(int TimeMS, Value data, std::function<void(const Value&)> callback);

    // Where the chest counter is: in the scene at that depth, and among the widgets.
    engine::Vec3 getWorldPosition(float z) const;
    engine::Vec3 getWgtPosition() const;

    void initialize() override;
    void starting() override;
    void terminate() override;

private:
    void OnUpdate() override;
    void OnDisable() override { interruption_ = nullptr; }

    void ListenEvent();
    void UnListenEvent();
    void OnStageStart();
    void OnStagePause(bool isPause);
    void OnStageOver();
    void HoldWhileInterrupted();

    void initCDTime();
    void FreshTimeCD();
    void FreshScudTask(float passTime);
    void FreshTreasure();
    /// Tells loot where to fly.
    void PublishChestCounter() const;
    static void onAddRescueEvent(uint8_t force);

    void OnUnitTalkLineEvent(int templateID, int monsterID, TalkLineType type, uint8_t force);
    void LeftTalkFinish();
    void RightTalkFinish();
    void recoverOurIcon();
    void recoverLordIcon();

    Ref<BaseBattleUI> mBattleUI;
    std::vector<Ref<ui::TimeTask>> mTimeTask;
    float totalTime_ = 0;
    int treasureCount_ = -1;
    /// Holds the battle meanwhile.
    std::shared_ptr<void> interruption_;
    bool isPause_ = true;
    bool isBattleStart_ = false;
};

}  // namespace tarvex::battle
