#pragma once

#include "game/features/formation/deployment/deployment_guide.h"
#include "game/features/formation/deployment/hero_strip.h"
#include "game/toolkit/controls/drop_manager.h"
#include "game/toolkit/forms/form_panel.h"

namespace tarvex::data {
class Formation;
}

namespace tarvex::game {

class FormationHeroBriefUI;
class ZhenfaUI;

/// The deployment tab: what lies over the 3D formation. It shows the default army's power, numbers, morale and buff,
/// and the strip from which a hero is dragged onto the field. The formation window makes one, and shows it each time
/// its tab is chosen.
class TabUIBuzhen4 final : public ui::FormPanel, public ui::VxUIIDrop {
public:
    using Hero = const Ref<data::HeroData>&;

    static void Describe();

    /// With `saveFormationCallback`, the button that clears the army saves it instead.
    TabUIBuzhen4(ZhenfaUI& window, Action saveFormationCallback);

    void Show(const Ref<DisplayNode>& parent);
    /// Makes it the only listener to the store's changes and the scene's edits.
    void OnShow();
    void OnClose();
    using FormPanelOn::Close;
    /// Without `dispose` it can be shown again.
    void Close(bool dispose);

    /// The keys have come to this tab, or have left it.
    void setBtnSelect(bool flag);
    bool isGuiding() const { return guide_.isGuiding(); }
    void changeToHeroGuiding() { guide_.changeToHeroGuiding(); }

    void UpdateZhenfa();
    void UpdateHeroNum();
    void UpdateHelpPosFlag();
    void UpdateMorale();
    /// Says in a toast what the morale means.
    void OnMoraleClick();
    /// Asks first.
    void ClearFormation();
    /// To the buff tab, from which the back button leads here again.
    void showZhenfaUI();
    /// For a hero on the field, who can be taken off it, and for one of the strip.
    void ShowHeroBriefUI(int pos, Hero hero);
    void ShowHeroBriefUI(Hero hero);
    /// For a player who has come back to the army, and had left it from a hero's page.
    void ReopenDetails();
    /// Those without a model in the scene who stand in no other army.
    static HeroStrip::Heroes GetFormatableHeros();

    Ref<DisplayNode> GetStage() override { return root; }
    ui::Rectangle2D GetBounds() override { return {root->Width(), root->Height()}; }
    std::vector<Ref<DisplayNode>> GetGridList() override { return {Get("cav_buzhen")}; }
    /// The scene finds the place under the pointer by itself.
    void ChildDrop(const Ref<DisplayNode>& target, const std::optional<ui::Point2D>& mousePos) override;

private:
    using FormPanelOn::OnShow;

    bool OnKey(Key key) override;
    void OnKeyOnBuffButton(Key key);
    void OnKeyOnStrip(Key key);
    void dealWithHeroChange();

    void BindMorale();
    void ShowMoraleTip();
    void RemoveMoraleTip();
    void ShowPower();
    void OnFormationChanged(const Ref<data::Formation>& changed, bool heroChange);
    void OnHeroesChanged();
    void OnDropHeroHead(const Ref<DisplayNode>& cell, Hero hero);
    void EndDrag();
    void TakeOff(int pos);
    Ref<FormationHeroBriefUI> NewBrief(Hero hero);

    Weak<ZhenfaUI> window_;
    HeroStrip strip_;
    DeploymentGuide guide_;
    /// From `OnShow` to `Close`.
    ui::Lifetime shown_{this};
    ui::ChildWindow brief_;
    Ref<DisplayNode> moraleTip_;
    /// Present during a drag from the strip.
    Ref<data::HeroData> dragged_;
};

}  // namespace tarvex::game
