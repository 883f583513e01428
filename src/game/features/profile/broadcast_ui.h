#pragma once

#include <functional>
#include <vector>

#include "game/toolkit/forms/form.h"

namespace tarvex::protocol {
struct ActivityAnnounceView;
}

namespace tarvex::ui {
class CellPool;
class ChatRichTextLabel;
}  // namespace tarvex::ui

namespace tarvex::game {

class ActivityTitleCell;

/// The board of announcements: their titles on one side, and the text of the chosen one on the other. It does not dim
/// what lies behind it: the profile, from which it opens, has done so.
class BroadcastUI final : public ui::Form {
public:
    /// For the opener, who passes the keys on from then.
    std::function<void(const Ref<BroadcastUI>&)> onShown;

    static void Describe();

    BroadcastUI();

    using Form::Show;
    /// Asks the server first. The board never comes up if the player has gone to another screen by its answer.
    void Show() override;

private:
    void OnInit() override;
    void OnShow() override;
    void OnDispose() override;
    bool OnKey(Key key) override;

    Ref<ui::DisplayNode> OnEnterTitleCell(int index);
    /// Empty unless it is in view.
    Ref<ActivityTitleCell> CellAt(int index) const;
    void RedrawTitle(int index);
    void UpdateScrollArrow();
    void SelectTitle(int index);

    void ShowActivityContent(int index);
    void ReportRead(int index);
    void ShowText(const std::string& markup);
    void FollowLink();

    std::vector<Ref<protocol::ActivityAnnounceView>> activities_;
    Ref<ui::UICompment> titleTemplate_;
    Ref<ui::CellPool> cellPool_;
    Ref<ui::ChatRichTextLabel> text_;
    int selectedIndex_ = 0;
    /// Where the keys have come to; a tap does not move it.
    int currentSelect_ = 0;
};

}  // namespace tarvex::game
