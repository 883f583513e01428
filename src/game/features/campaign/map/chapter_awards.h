#pragma once

#include "game/features/campaign/map/chapters.h"
#include "game/toolkit/lists/grids.h"

namespace tarvex::game {

class PvEUI;

/// The popup of a chapter's story and its three chests, one to a tab.
class VxUIPvEChapterCompleteAwards final : public ui::Form {
public:
    static void Describe();

    VxUIPvEChapterCompleteAwards(const Ref<PvEUI>& parentUI, campaign::Chapter chapter);

    /// Shows it with the story of the chapter's end. `onClose`, which may be empty, is called once the window has gone,
    /// since it would lie over what comes next.
    void ShowWhenChapterOver(Action onClose);
    /// Tab 0 has the first chest.
    void ShowTab(int tabIndex);
    /// Types the text into the story's box, and only then lets a tap close the form.
    Routine ShowStoryOneByOne(std::string txt);

    /// For the script that claims a chest.
    void OnAwardSuc();
    /// For the map, when it has claimed one itself. That may be another chapter's.
    void ShowClaimed(int chapterID, int level);

private:
    void OnInit() override;
    void OnShow() override;
    void OnFadeoutEnd() override;
    bool OnKey(Key key) override;

    campaign::Chest ChestOf(int tab) const { return {chapter_, rewardData_, tab + 1}; }
    void ShowStory(const std::string& text);
    void AskForClaims();
    void TakeView(const Ref<protocol::ChapterRewardView>& view);
    void UpdateRewardState();
    void ReqAward();

    Weak<PvEUI> parentUI_;
    campaign::Chapter chapter_;
    Ref<protocol::ChapterRewardView> rewardData_;
    ui::TabBar tabs_;
    Ref<ui::VxUIVScrollGrid<Ref<data::DropItemInfo>>> grid_;
    Action onWindowClose_;
    /// The tab that the keys have chosen, which taps do not change.
    int currentSelect_ = 0;
    /// The tab whose chest the scripts are claiming.
    std::optional<int> claimedTab_;
    bool closesOnTap_ = true;
};

}  // namespace tarvex::game
