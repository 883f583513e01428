#pragma once

#include "game/toolkit/forms/controls.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::ui {

class VxUIHeroIcon;

/// A hero's small card in a strip: head, level, name, profession, and a mark for attendants and partners.
class HeroDragItemUI final : public DisplayNode {
public:
    HeroDragItemUI();

    const Ref<data::HeroData>& Hero() const { return hero_; }
    /// The hero must have a record.
    void Show(const Ref<data::HeroData>& hero);
    /// Raises the card and then gives it the look of the keys' focus, or the reverse.
    void runRootAction(bool isUp);
    /// A copy of only the head, which is what follows the finger in a drag.
    Ref<DisplayNode> Clone() override;

    Ref<UETextButton> ClickableNode() const { return card_.Find<UETextButton>("btn_wujiang"); }
    float Width() const { return card_.Root()->Width(); }
    float Height() const { return card_.Root()->Height(); }
    /// For callers that dim the card, or shift it.
    Ref<UECanvas> cav_zhezhao() const { return card_.Find<UECanvas>("cav_zhezhao"); }
    Ref<UECanvas> cav_wujiang() const { return card_.Find<UECanvas>("cav_wujiang"); }

private:
    void ShowHead();
    void ShowDutyMark();

    Controls card_;
    Ref<data::HeroData> hero_;
    Ref<VxUIHeroIcon> head_;
};

}  // namespace tarvex::ui
