/*
 * Decides at the start of each touch who owns it and remembers that until the finger is gone.
 * `FollowTouches` reads this frame's touches from `Input`, asks `CoverAt` what lies in front and
 * fills `presses_`, from which the static questions are answered. It also remembers the last tap,
 * to hold back a second one whose target has changed in between.
 */
#include "platform/engine/input/input_focus.h"

#include <algorithm>

#include "core/util/singleton.h"
#include "platform/engine/input/input.h"
#include "platform/engine/input/text_entry.h"
#include "platform/engine/panels/panel_canvas.h"
#include "platform/engine/time.h"

namespace tarvex::engine {
namespace {

constexpr double kDoubleTapSeconds = 0.3;
constexpr float kFingersWidth = 50;

// Compares ownership, which works even after the objects have died. Two empty pointers are the
// same.
bool IsSame(const Weak<const Object>& a, const Weak<const Object>& b) {
    return !a.owner_before(b) && !b.owner_before(a);
}

}  // namespace

InputFocus& InputFocus::Instance() {
    return Singleton<InputFocus>::Get();
}

void InputFocus::Cover::Add(Owner itsOwner, const Object& itsPart) {
    // Relies on the order of `Owner`. Within one layer the part added later wins.
    if (itsOwner < owner) return;
    owner = itsOwner;
    part = itsPart.weak_from_this();
}

bool InputFocus::IsTyping() {
    bool typing = TextEntry::IsAnyOpen() || PanelCanvas::Instance().TakesKeys();
    Instance().TakesKeys(typing);
    return typing;
}

InputFocus::Owner InputFocus::OwnerOf(int finger) {
    const auto& presses = Instance().presses_;
    const auto press = presses.find(finger);
    return press == presses.end() ? Owner::Nobody : press->second.owner;
}

InputFocus::Owner InputFocus::FirstOwner() {
    const auto touches = Input::Touches();
    return touches.empty() ? Owner::Nobody : OwnerOf(touches.front().finger);
}

bool InputFocus::IsOnBareScene() {
    // `at` cannot fail: `IsOnScene` is true only if the first touch has an entry.
    return IsOnScene() && IsSame(Instance().presses_.at(Input::Touches().front().finger).part, {});
}

bool InputFocus::IsPinch() {
    const auto touches = Input::Touches();
    return !touches.empty() && std::ranges::any_of(touches.subspan(1), &Touch::HasStrayed);
}

InputFocus::Cover InputFocus::CoverAt(Vec2 point) const {
    Cover cover;
    // Set before the others are asked, so that only another tool can replace it.
    if (PanelCanvas::Instance().Covers(point)) cover.owner = Owner::Tool;
    FindCover(point, cover);
    return cover;
}

bool InputFocus::IsMeantForLast(Vec2 point) const {
    if (!lastTap_ || glm::distance(point, lastTap_->point) >= kFingersWidth) return false;
    // Uses when the tap can have been made, not when it shows. After a release at 1.0, a tap
    // posted during a slow frame and shown at 1.5 still counts as made at 1.0, within the 0.3
    // seconds.
    if (Input::MadeAt() >= lastTap_->time + kDoubleTapSeconds) return false;
    // Looks again at the old point: if the same thing still lies there, the second tap is an
    // ordinary one.
    const Cover now = CoverAt(lastTap_->point);
    return now.owner != lastTap_->cover.owner || !IsSame(now.part, lastTap_->cover.part);
}

void InputFocus::FollowTouches() {
    const auto touches = Input::Touches();
    // Lifted fingers are still listed in the frame of their release, so their owner can be asked
    // until then.
    std::erase_if(presses_,
                  [&](const auto& press) { return !std::ranges::count(touches, press.first, &Touch::finger); });
    for (const Touch& touch : touches) {
        Cover& cover = presses_[touch.finger];
        if (touch.phase == TouchPhase::Began) {
            cover = CoverAt(touch.position);
            if (cover.owner == Owner::Tool) {
                TextEntry::CloseOpen();  // What is typed next is for the tool.
            } else if (IsMeantForLast(touch.position)) {
                cover.owner = Owner::Nobody;
            }
        } else if (touch.phase == TouchPhase::Ended && cover.owner != Owner::Nobody) {
            // A drag is no half of a double tap, and may have scrolled something else to where it began.
            lastTap_.reset();
            // Keeps the cover from the press, not what lies there now, since the tap itself may
            // have opened or closed something.
            if (glm::distance(touch.position, touch.start) < kFingersWidth)
                lastTap_ = {cover, touch.start, Time::UnscaledNow()};
        }
    }
}

}  // namespace tarvex::engine
