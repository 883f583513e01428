#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::protocol {
struct HeroView;
struct ItemView;
}  // namespace tarvex::protocol

namespace tarvex::game {

class HeroInfoUI;

/// The popup that advances a hero by one quality level: what that gives, and what it takes. The request goes out
/// unchecked. After a success it shows any items that came with it, and closes once the player has seen those.
class JinJieContent final : public ui::Form {
public:
    JinJieContent(Ref<data::HeroData> hero, HeroInfoUI& form);

    /// Shows the next level; at the highest it leaves all as it is.
    void update();
    /// Lets the gains of the level just reached rise over the form, which is covered until `FinishTipShow`.
    void FinishItemShow();
    void FinishTipShow() const;

    /// Plays the effect of an advance, as the popup closes after one.
    std::function<void(const Ref<protocol::HeroView>&)> delegateshoweffect;

private:
    void OnInit() override;
    void OnShow() override;
    void OnClosed() override;

    void ShowGains();
    void ShowRequirements();
    void ShowBeforeAndAfter();
    void OpenWaysToGetItems();
    void Advance();
    void ShowRewards(const std::vector<Ref<protocol::ItemView>>& items);
    void OnHeroChange();
    void CloseChestUI();
    void ShowJinjieEffect();

    Ref<data::HeroData> hero_;
    Weak<HeroInfoUI> form_;
    int gainsShown_ = 0;
    /// The effect waits for both: the hero's new figures, and the end of the window with the rewards.
    bool hasRefresh_ = false, hasCloseChestUI_ = false;
};

/// Opens the scripts' screen that feeds pills to a hero. It may call `owner:update()` after each.
Value OpenPillScreen(const Ref<data::HeroData>& hero, const Ref<ui::DisplayNode>& owner);

}  // namespace tarvex::game
