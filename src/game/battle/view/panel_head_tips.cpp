/*
 * Lends labels to the panels over the units and takes them back. A label moves from the free list
 * to the lent one in `ApplyLabel`, and returns through `Release` when its rise finishes or
 * `Vacate` needs its place. Lent labels hang on other panels and can be destroyed with them, so
 * the lists may hold empty handles, which have to be dropped or skipped before use. `Clear` brings
 * the pool back to its set size.
 */
#include "game/battle/view/panel_head_tips.h"

#include <fmt/format.h>

#include "core/reflection/describe.h"
#include "game/battle/modes/signal_slot.h"
#include "platform/widgets/tweens.h"

namespace tarvex::battle {
namespace {

using engine::Entity;
using widgets::Tween;

constexpr int kFirstDepth = 7;
constexpr int kLargestPool = 1000;
/// The room that a number takes.
constexpr engine::Vec2 kRoom{80, 27};

}  // namespace

void PanelHeadTips::Describe() {
    using T = PanelHeadTips;
    Class<T, WgtExtraWidget>("PanelHeadTips").Field("labTemplate", &T::labTemplate).Field("maxCount", &T::maxCount);
}

void PanelHeadTips::starting() {
    WgtExtraPanel::starting();
    // Done before the copies are made, so that they start out inactive too.
    labTemplate->GetEntity().SetActive(false);
    while (index_ < PoolSize()) avaliableList_.push_back(MakeLabel());
    SignalSlot::Instance().BattlePauseEvent.Add(this, [this](bool isPause, bool) { BattlePauseEvent(isPause); });
}

void PanelHeadTips::terminate() {
    SignalSlot::Instance().BattlePauseEvent.RemoveAll(this);
    WgtExtraPanel::terminate();
}

int PanelHeadTips::PoolSize() const {
    // A `maxCount` of -5 gives 0, and 5000 gives 1000. This is the resting size, not a limit on
    // how many can be lent.
    return std::clamp(maxCount, 0, kLargestPool);
}

PanelHeadTips::Label PanelHeadTips::MakeLabel() {
    const Entity& model = labTemplate->GetEntity();
    Entity& copy = model.Clone(model.Parent());
    // The index goes up with each label made and is not reset by `Clear`, so names don't repeat.
    copy.SetName(fmt::format("tips_{:03}", index_++));
    const Label label = copy.Get<widgets::Label>();
    const auto moves = copy.GetAll<widgets::PositionTween>();
    // Position tween 1 is the rise that `NamePanel` sets up. The handle, rather than a bare
    // `this`, covers a tween that outlives the panel.
    At(moves, 1)->Finished.Add([panel = engine::Handle<PanelHeadTips>(this), label] {
        if (panel) panel->Release(label);
    });
    return label;
}

std::vector<PanelHeadTips::Label> PanelHeadTips::LabelsAt(engine::Vec3 place) const {
    const engine::Vec3 centre = GetEntity().WorldToLocal(place);
    std::vector<Label> found;
    std::ranges::copy_if(unAvaliableList_, std::back_inserter(found), [&](const Label& label) {
        if (!label) return false;
        // A positive y means that the label is above the place. One 28 above is clear of it, while
        // one 28 below is in the way; the range runs from -54 to 27.
        const engine::Vec3 gap = GetEntity().WorldToLocal(label->GetEntity().Position()) - centre;
        // One that waits just below would rise into it.
        return std::abs(gap.x) < kRoom.x && gap.y < kRoom.y && gap.y > -2 * kRoom.y;
    });
    return found;
}

void PanelHeadTips::Vacate(engine::Vec3 place) {
    // `LabelsAt` returns a list of its own, so `Release` may shorten the lent one during the loop.
    for (const Label& label : LabelsAt(place)) Release(label);
}

widgets::Label& PanelHeadTips::ApplyLabel() {
    // One that was hung on a unit may have gone with it.
    std::erase(avaliableList_, Label());
    // An empty pool grows instead of refusing.
    if (avaliableList_.empty()) avaliableList_.push_back(MakeLabel());
    // A copy of the handle, as the next line removes the element it came from.
    const Label label = avaliableList_.front();
    avaliableList_.erase(avaliableList_.begin());
    unAvaliableList_.push_back(label);

    Entity& entity = label->GetEntity();
    entity.SetActive(true);
    // Undoes the scale of the last use, such as a critical hit's 2.
    Require(entity.Get<widgets::ScaleTween>()).To = engine::Vec3(1);
    Tween::RestartAll(entity);
    label->Depth = kFirstDepth + depth_++;
    return *label;
}

void PanelHeadTips::Release(const Label& labTips) {
    // Labels that aren't lent are ignored, so a second release can't put one into the free list
    // twice.
    if (std::erase(unAvaliableList_, labTips) == 0 || !labTips) return;
    const Entity& model = labTemplate->GetEntity();
    Entity& entity = labTips->GetEntity();
    // Back under the pool's own parent, where it no longer goes down with the panel that borrowed
    // it.
    entity.SetParent(model.Parent());
    entity.SetLocalPosition(model.LocalPosition());
    entity.SetActive(false);
    avaliableList_.push_back(labTips);
}

void PanelHeadTips::Clear() {
    depth_ = 0;
    pausedTweens_.clear();
    // The list is emptied before the labels go, so a `Release` during their destruction would find
    // nothing to return.
    for (const Label& label : std::exchange(unAvaliableList_, {})) {
        if (label) label->GetEntity().Destroy();
    }
    // A skipped battle wants hundreds at once, which the next one need not inherit.
    std::erase(avaliableList_, Label());
    for (; std::ssize(avaliableList_) > PoolSize(); avaliableList_.pop_back())
        avaliableList_.back()->GetEntity().Destroy();
    while (std::ssize(avaliableList_) < PoolSize()) avaliableList_.push_back(MakeLabel());
}

void PanelHeadTips::BattlePauseEvent(bool isPause) {
    if (!isPause) {
        for (const auto& tween : std::exchange(pausedTweens_, {})) {
            if (tween) tween->SetEnabled(true);
        }
        return;
    }
    // The loop below follows each handle without checking it.
    std::erase(unAvaliableList_, Label());
    for (const Label& label : unAvaliableList_) {
        for (Tween* tween : label->GetEntity().GetAll<Tween>()) {
            // Only running tweens are noted, so the resume doesn't wake those that were already
            // off. A second pause in a row adds none of them again.
            if (tween->Enabled()) pausedTweens_.push_back(tween);
            tween->SetEnabled(false);
        }
    }
}

}  // namespace tarvex::battle
