#pragma once

#include <algorithm>
#include <vector>

#include "core/util/ref.h"

namespace tarvex::zone {

/// Hands out each key frame of an action, spell or buff once, when its time (`FrameMS`) has come.
template <class K>
class PopupKeyFrames {
public:
    PopupKeyFrames() = default;

    /// `frames` is any range of `Ref<K>`; missing entries are left out.
    template <class Frames>
    explicit PopupKeyFrames(const Frames& frames) {
        for (const Ref<K>& frame : frames) {
            if (frame) list.push_back(frame);
        }
        std::ranges::stable_sort(list, {}, [](const Ref<K>& frame) { return frame->FrameMS; });
        std::ranges::reverse(list);
    }

    /// The frames that are due and not handed out yet: earliest first, equal times in their original order.
    std::vector<Ref<K>> PopKeyFrames(int passTimeMS) {
        std::vector<Ref<K>> due;
        while (!list.empty() && list.back()->FrameMS <= passTimeMS) {
            due.push_back(std::move(list.back()));
            list.pop_back();
        }
        return due;
    }

private:
    std::vector<Ref<K>> list;  // latest first
};

}  // namespace tarvex::zone
