/*
 * Turns touches into drag and zoom reports for a listener set from outside, and describes both
 * components for use by name. Each frame the number of touches picks the gesture: one finger
 * drags, two or more zoom by the first two. State is carried between frames in the start position
 * and the last distance.
 */
#include "game/battle/view/script_components.h"

#include "core/reflection/describe.h"
#include "platform/engine/input/input_focus.h"
#include "platform/engine/time.h"

namespace tarvex::battle {

using engine::Input;
using engine::Touch;
using engine::TouchPhase;

void DescribeScriptComponents() {
    Class<SpriteFillUpdate, engine::Component>("SpriteFillUpdate")
        .Field("sprFill", &SpriteFillUpdate::sprFill)
        .Method("FillUpdate", &SpriteFillUpdate::FillUpdate);

    using T = StateCrossBattleMono;
    Class<T, engine::Component>("StateCrossBattleMono")
        .Field("mousePush", &T::mousePush)
        .Field("s", &T::s)
        .Method("GetTest", [](T&) { return std::string("asdfasdfadsf"); });
}

void StateCrossBattleMono::OnUpdate() {
    if (!engine::InputFocus::IsOnScene()) return;
    if (Input::TouchCount() == 1) FollowOne(Input::TouchAt(0));
    if (Input::TouchCount() > 1) FollowTwo(Input::TouchAt(0), Input::TouchAt(1));
}

// The start position is set only when the finger comes down, so a drag reports the whole way so
// far. From (100, 100) to (130, 90) it gives (30, -10), and at (140, 90) then (40, -10).
void StateCrossBattleMono::FollowOne(const Touch& touch) {
    if (touch.phase == TouchPhase::Began) {
        mousePush = true;
        oldPosition_ = Input::PointerPosition();
    } else if (!touch.IsTouching()) {
        mousePush = false;
    } else if (mousePush && touch.phase == TouchPhase::Moved) {
        Report(kDrag, Input::PointerPosition() - oldPosition_);
    }
}

void StateCrossBattleMono::FollowTwo(const Touch& first, const Touch& second) {
    if (first.phase != TouchPhase::Moved && second.phase != TouchPhase::Moved) return;
    const float distance = glm::distance(first.position, second.position);
    // The exchange stores the new distance while comparing with the last one. Going from 180 to
    // 200 in a frame of 0.02 seconds reports 0.02; an unchanged distance counts as closing and
    // reports -0.02.
    const bool isEnlarge = distance > std::exchange(oldDistance_, distance);
    Report(kZoom, {isEnlarge ? engine::Time::Delta() : -engine::Time::Delta(), 0});
}

void StateCrossBattleMono::Report(Gesture gesture, engine::Vec2 values) const {
    // A copy, so that the listener may replace itself.
    if (const auto listener = s) listener(gesture, values.x, values.y);
}

}  // namespace tarvex::battle
