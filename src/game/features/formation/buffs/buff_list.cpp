/*
 * Keeps a row number within a list and lays a pulsing frame over that row, scrolling the pane so
 * that the row is in view. Move changes the number alone, so a caller follows it with Show.
 */
#include "game/features/formation/buffs/buff_list.h"

#include "app/sound/music_mgr.h"
#include "game/toolkit/controls/skinning.h"

namespace tarvex::game {
namespace {

constexpr const char* kFrame = "img_select";
constexpr int kRowsInView = 4, kRowHeight = 100;
constexpr ui::Point2D kPulse{1.02f, 1.05f};

}  // namespace

bool RowCursor::Move(int by, int rows) {
    // The outer max wins when there are no rows: the upper bound is then -1, and the row becomes
    // 0. A `by` of 0 pulls the row back into a list that has shrunk.
    const int next = std::max(0, std::min(row + by, rows - 1));
    return std::exchange(row, next) != next;
}

void RowCursor::Show(int rows) {
    Hide();
    if (rows == 0) return;
    // The top row stops where the last four rows fill the view. For row 5 of 7, top is 3, and the
    // frame lies (5 - 3) * 100 = 200 below the origin.
    const int top = std::max(0, std::min(row, rows - kRowsInView));
    panel_.Get<ui::UEScrollPan>("scl_zhenfaliebiao")->ShowAt(0, top, true);
    const auto frame = panel_.Get(kFrame);
    frame->SetLocation(origin_.x, origin_.y + static_cast<float>((row - top) * kRowHeight));
    // Hide may have stopped the last pulse halfway, so the scale is set back before a new one
    // starts.
    ui::ScaleEvenly(*frame, 1);
    ui::StartPulse(*frame, kPulse);
    frame->SetVisible(true);
}

void RowCursor::Hide() {
    panel_.Get(kFrame)->RemoveAllAction(false);
    panel_.SetShown(kFrame, false);
}

void PlayRowSound() {
    app::MusicMgr::Instance().PlayUIEffectMusic("ui_anniu", app::ObjectPoolType::CONSTANT);
}

}  // namespace tarvex::game
