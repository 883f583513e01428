#pragma once

#include "game/features/formation/hero_brief_form.h"

namespace tarvex::game {

/// The popup that sums a hero up on the deployment screens. It hands every action back to its opener; any callback may
/// be empty.
class FormationHeroBriefUI final : public HeroBriefForm {
public:
    using HeroSelect = std::function<void(const Ref<data::HeroData>& hero)>;

    explicit FormationHeroBriefUI(Ref<data::HeroData> hero);

    /// The details button closes the popup and calls `selectCallback`. The button that takes the hero off the field
    /// only calls `downCallback`.
    void ShowUI(HeroSelect selectCallback, Action closeCallback, Action downCallback);
    /// Without that second button; the first only closes.
    void ShowUIDetail(Action closeCallback);

private:
    void OnInit() override;
    void OnClose() override;
    /// The details button, for when it leads nowhere. A game without that text keeps its caption.
    void CaptionAsClosing() const;
    void ShowDueStep();

    HeroSelect onSelect_;
    Action onClose_, onDown_;
};

}  // namespace tarvex::game
