#pragma once

#include <vector>

#include "platform/widgets/label.h"
#include "ui/widgets/manager.h"

namespace tarvex::battle {

/// The pool of the numbers that float over units' heads. It is kept from one battle to the next. A label comes back by
/// itself when its second position tween ends. Frame thread only.
class PanelHeadTips final : public ui::WgtExtraPanel<PanelHeadTips> {
public:
    using Label = engine::Handle<widgets::Label>;

    /// Hidden; every number is a copy of it.
    Label labTemplate;
    /// How many are made in advance.
    int maxCount = 10;

    static void Describe();
    /// The one panel, made on first use. Null when the template is missing.
    static PanelHeadTips* Show() { return CreateShow(true, "PanelHeadTips"); }

    /// Whether a label in flight covers this place in the world, or is about to.
    bool IsTaken(engine::Vec3 place) const { return !LabelsAt(place).empty(); }
    /// Takes such labels back at once.
    void Vacate(engine::Vec3 place);
    /// A label in flight, in front of the earlier ones. The caller gives it its text and place.
    widgets::Label& ApplyLabel();
    void Release(const Label& labTips);
    /// Destroys the labels in flight, and brings the pool back to `maxCount`.
    void Clear();

    void starting() override;
    void terminate() override;

private:
    int PoolSize() const;
    Label MakeLabel();
    std::vector<Label> LabelsAt(engine::Vec3 place) const;
    void BattlePauseEvent(bool isPause);

    std::vector<Label> avaliableList_, unAvaliableList_;
    /// Only these go on after a pause: a tween that has ended is disabled too.
    std::vector<engine::Handle<engine::Component>> pausedTweens_;
    int depth_ = 0;
    int index_ = 0;
};

}  // namespace tarvex::battle
