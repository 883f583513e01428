#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::game {

/// What the popups that sum a hero up have in common: his card, name, stars, description and eight attributes.
class HeroBriefForm : public ui::Form {
protected:
    HeroBriefForm(std::string_view layout, Ref<data::HeroData> hero);

    /// The card is smaller than its place by `cardMargin`.
    void UpdateUI(float cardMargin = 0);
    Ref<data::HeroData> hero_;

private:
    /// With the number of his advances, until a break gives him another name.
    std::string HeroName() const;
    void UpdateHeroPro();
    void ShowStars();
};

}  // namespace tarvex::game
