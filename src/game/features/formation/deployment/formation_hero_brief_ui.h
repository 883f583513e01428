#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::game {

/// The popup that sums a hero up on the deployment screens. It hands every action back to its opener; any callback may
/// be empty.
class FormationHeroBriefUI final : public ui::Form {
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
    void UpdateUI();
    void ShowCard();
    void UpdateHeroPro();
    void ShowStars();
    void ShowDueStep();

    Ref<data::HeroData> hero_;
    HeroSelect onSelect_;
    Action onClose_, onDown_;
};

}  // namespace tarvex::game
