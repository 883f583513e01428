#pragma once

#include <map>

#include "game/features/heroes/heroes.h"
#include "game/toolkit/controls/drop_manager.h"
#include "game/toolkit/forms/form_panel.h"

namespace tarvex::data {
class Formation;
class HeroData;
}  // namespace tarvex::data
namespace tarvex::ui {
class VxUIFormationPosHeroIcon;
}

namespace tarvex::game {

class ZhenfaUI;

/// Edits any of the three armies on a flat board: an empty position is filled from the hero list, and a head is dragged
/// to another. The window does not use it; whoever makes one adds it to a container, and closes it before the window.
class TabUIFormation final : public ui::FormPanel, public ui::VxUIIDrop {
public:
    using Hero = const Ref<data::HeroData>&;
    /// Lets the player choose among the heroes that `isLeftOut` does not exclude.
    using HeroPicker = std::function<void(std::function<void(Hero)> onPicked, std::function<bool(Hero)> isLeftOut)>;

    TabUIFormation(ZhenfaUI& window, HeroPicker pickHero = OpenHeroPicker);

    /// Shows the army that the window showed last.
    void UpdateUI();
    using FormPanelOn::Close;
    void Close(bool dispose) { dispose ? Close() : RemoveFromParent(false); }

    Ref<DisplayNode> GetStage() override { return root; }
    std::vector<Ref<DisplayNode>> GetGridList() override;
    ui::Rectangle2D GetBounds() override { return *Bounds(); }
    void ChildDrop(const Ref<DisplayNode>& target, const std::optional<ui::Point2D>& mousePos) override;

private:
    using Head = Ref<ui::VxUIFormationPosHeroIcon>;

    void InitHeroPosArea();
    void OpenTab();
    void ShowTab(int tabIndex);
    void Redraw();
    void UpdateHeroHeads();
    void UpdateHeroPosContainer();
    void UpdateHeroPos(Hero hero, int pos);
    Ref<ui::UECanvas> ContainerOf(int pos) const;

    void ShowHeroUI(int pos);
    void ShowHeroBriefUI(int pos, Hero hero);
    void ReqSetHeroPos(int pos, Hero hero);
    void Request(int pos, Hero hero, Action onReply);
    /// Only in the store and on the board.
    void Record(int pos, Hero hero);
    void OnDropHeroHead(int pos);
    void ReqClearFormation();

    // The tutorial; see tab_ui_formation_guide.cpp.
    void ShowDueHint();
    void FinishFullSteps(int field, int reserves) const;
    void FinishPickingStep() const;

    ZhenfaUI& window_;
    HeroPicker pickHero_;
    ui::TabBar tabs_;
    Ref<data::Formation> army_;
    std::map<int, Head> heads_;
    /// Where the head that is being dragged stands.
    std::optional<int> draggedPos_;
    ui::ChildWindow brief_;
    /// From a confirmed clearing to the store's next change.
    ui::Lifetime awaitingClear_{this};
};

}  // namespace tarvex::game
