/*
 * Sizes text boards, places them near the pointer or a given point, and closes them again. setText
 * measures the text and sizes the background; show and showAt then read that size to choose a side
 * and keep the board on the screen, so the text has to be set before the board is placed.
 * Positions are worked out in pixels with y pointing up, and MoveTo turns them into units at the
 * end. Every way of hiding passes through SetBoardVisible, which also hides the one frame that
 * marks the sender.
 */
#include "ui/widgets/tooltip.h"

#include <algorithm>

#include "core/log/engine_log.h"
#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "platform/engine/input/input.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/time.h"

namespace tarvex::ui {
namespace {

using engine::Input;
using engine::Screen;
using Board = WgtExtraTooltip::TooltipBoard;

constexpr double kSecondsUntilClosable = 0.5;
/// Between these screen heights a unit is a pixel.
constexpr float kLowestUnscaled = 640, kHighestUnscaled = 800;
/// Right of this share of the screen a board goes to the left of its point, and below that one above it.
constexpr float kLeftFrom = 0.618f, kAboveUntil = 0.382f;
constexpr float kLiftOfHighBoard = 80;
constexpr float kNarrowestText = 220;
constexpr float kBackgroundInset = 26, kPadding = 20;

// The clamp gives 1 for heights from 640 to 800. A height of 1080 gives 1080 / 800 = 1.35 pixels
// per unit, and 480 gives 480 / 640 = 0.75.
float PixelsPerUnit() {
    const float height = Screen::Size().y;
    return height / std::clamp(height, kLowestUnscaled, kHighestUnscaled);
}

bool IsLow(float y) {
    return y < kAboveUntil * Screen::Size().y;
}

/// The left edge of a board beside `x`, with `room` of it kept on the screen.
float LeftEdge(float x, float width, float gap, float room) {
    // On a screen 1000 wide, with a board of 300, a gap of 10 and room 300, x = 700 lies beyond
    // 618 and gives 390, while x = 100 gives 110. With room 100 the limits become -200 and 900, so
    // the board may hang over an edge as long as 100 of it stays visible.
    if (x > kLeftFrom * Screen::Size().x) return std::max(x - width - gap, room - width);
    return std::min(x + gap, Screen::Size().x - room);
}

float TopEdge(float y, float height) {
    // The result is the top edge, since boards hang down from their origin. On a screen 1000 high
    // a board of 200 at y = 100 gets top 300 and stands above the point; at y = 900 it hangs from
    // 900. The second limit keeps the bottom edge from falling below 0.
    return IsLow(y) ? std::min(y + height, Screen::Size().y) : std::max(y, height);
}

bool IsComplete(const Board& board) {
    return board.cmp && board.labText && board.sprBG;
}

void MoveTo(const Board& board, Vec2 pixels) {
    // Only x and y change; z is kept, so moving a board does not alter its depth.
    Entity& entity = board.cmp->GetEntity();
    entity.SetLocalPosition({pixels / PixelsPerUnit(), entity.LocalPosition().z});
}

}  // namespace

void WgtExtraTooltip::initialize() {
    WgtExtraPanel::initialize();
    // A missing cursor is only logged, and setup goes on.
    if (!cursor) EngineLog::Error("Cursor isn't set.");
    senderFrameTemplate_ = getChildControl<widgets::Sprite>("spr_sender_frame_template", MatchPattern::Include);
}

void WgtExtraTooltip::starting() {
    WgtExtraPanel::starting();
    for (const Board& board : tooltipBoards) {
        if (board.btnClose) {
            // The callback holds a handle and tests it, so a click that comes after the panel has
            // gone does nothing. Any board's button closes all boards, without waiting for
            // closableFrom_.
            board.btnClose->clickCallbacks.Add([self = Handle<WgtExtraTooltip>(this)](WgtExtraControl*) {
                if (self) self->clear();
            });
        }
        if (board.cmp) board.cmp->SetVisible(false);
    }
}

int WgtExtraTooltip::GetBGWidth(int idx) const {
    return ToInt(getTooltipBoard(idx).sprBG->Width);
}

int WgtExtraTooltip::GetBGHeight(int idx) const {
    return ToInt(getTooltipBoard(idx).sprBG->Height);
}

int WgtExtraTooltip::GetTextWidth(int idx) const {
    return ToInt(getTooltipBoard(idx).labText->Width);
}

int WgtExtraTooltip::GetTextHeight(int idx) const {
    return ToInt(getTooltipBoard(idx).labText->Height);
}

void WgtExtraTooltip::setText(const std::string& text, widgets::TextEffect effect, int index) {
    const Board& board = getTooltipBoard(index);
    widgets::Label& label = *board.labText;
    // Escaped line breaks are turned into real ones before wrapping, so that Wrapped sees the
    // final lines.
    label.Text = label.Wrapped(ReplaceAll(text, "\\n", "\n"));
    label.Effect = effect;

    // Measured after the text is assigned. A text printed at 150 by 40 counts as 220 wide, which
    // makes the background 194 by 60.
    const Vec2 size = glm::max(label.PrintedSize(), Vec2(kNarrowestText, 0));
    board.sprBG->Width = std::trunc(size.x) - kBackgroundInset;
    board.sprBG->Height = std::trunc(size.y) + kPadding;
    if (!board.btnClose) return;
    Entity& button = board.btnClose->GetEntity();
    Vec3 position = button.LocalPosition();
    position.x = size.x + kPadding - std::trunc(board.btnClose->sprBackground->Width / 2);
    button.SetLocalPosition(position);
}

void WgtExtraTooltip::show(bool show, bool isAbs, float posX, float posY, int index, float requireWidth) {
    const Board board = getTooltipBoard(index);
    // Board 0 starts a new set: it closes every board first, so boards with other indexes are
    // shown after it. Clearing later would hide the board being shown.
    if (show && index == 0 && board.cmp) clear();
    if (show && IsComplete(board)) {
        const float k = PixelsPerUnit();
        const Vec2 size = Vec2(board.sprBG->Width, board.sprBG->Height) * k;
        const Vec2 point = Input::PointerPosition() + (isAbs ? Vec2(posX, posY) : Vec2(0));
        const Vec2 gap = isAbs ? Vec2(0) : Vec2(posX * k, posY);
        const float left = LeftEdge(point.x, size.x, gap.x, requireWidth == 0 ? size.x : requireWidth * k);
        const float top = TopEdge(point.y, size.y) + (IsLow(point.y) ? gap.y : kLiftOfHighBoard - gap.y);
        MoveTo(board, {left, top});
        closableFrom_ = engine::Time::RealNow() + kSecondsUntilClosable;
    }
    // Also reached by an incomplete board, which then appears where it stands.
    SetBoardVisible(index, show);
}

// Unlike show, this closes no other board and leaves closableFrom_ alone, so a board shown this
// way may close at the very next release.
void WgtExtraTooltip::showAt(bool show, float posX, float posY, int index) {
    const Board& board = getTooltipBoard(index);
    if (show && IsComplete(board)) {
        const Vec2 point = Vec2(posX, posY) * PixelsPerUnit();
        const float width = board.sprBG->Width;
        MoveTo(board, {LeftEdge(point.x, width, 0, width), std::max(TopEdge(point.y, board.sprBG->Height), 0.0f)});
    }
    SetBoardVisible(index, show);
}

void WgtExtraTooltip::SetBoardVisible(int index, bool show) {
    if (const Handle<WgtExtraComponent> board = getTooltipBoard(index).cmp) board->SetVisible(show);
    if (!show) showFrameOfSender(false, nullptr);
}

void WgtExtraTooltip::clear() {
    for (int i = 0; i < Count(tooltipBoards); ++i) SetBoardVisible(i, false);
}

void WgtExtraTooltip::OnUpdate() {
    // A release less than half a second after show is ignored, so letting go of the press that
    // opened a board does not close it.
    if (Input::AnyRelease() && closableFrom_ <= engine::Time::RealNow()) clear();
}

void WgtExtraTooltip::showFrameOfSender(bool show, WgtExtraControl* sender, float xOffset, float yOffset, float xScale,
                                        float yScale, float zOffset) {
    if (!show && senderFrame_) return ShowPart(senderFrame_, false);
    // A null sender ends here too, because dynamic_cast of null gives null. That makes hiding
    // harmless while no frame exists yet.
    if (!dynamic_cast<WgtExtraIconButton2*>(sender)) return;
    if (!senderFrame_) senderFrame_ = senderFrameTemplate_->GetEntity().Clone().Get<widgets::Sprite>();

    Entity& frame = senderFrame_->GetEntity();
    frame.SetParent(&sender->GetEntity(), engine::Keep::Local);
    frame.SetLocalPosition({xOffset, yOffset, sender->GetEntity().LocalPosition().z - 1 + zOffset});
    // Scaled from the template and not from the frame, so repeated calls do not add up: 100 at a
    // scale of 1.5 is 150 every time.
    senderFrame_->Width = std::round(senderFrameTemplate_->Width * xScale);
    senderFrame_->Height = std::round(senderFrameTemplate_->Height * yScale);
    frame.SetActive(show);
}

}  // namespace tarvex::ui
