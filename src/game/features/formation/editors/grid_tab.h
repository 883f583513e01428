#pragma once

#include "game/features/formation/editors/hero_grid.h"
#include "game/toolkit/controls/drop_manager.h"
#include "game/toolkit/forms/form_panel.h"

namespace tarvex::game {

class FormationHeroBriefUI;
class ZhenfaUI;

/// A deployment tab whose heroes wait in a scrolling row below the 3D formation. Its two kinds differ in the row's
/// order and in their lessons. The window itself uses `TabUIBuzhen4`; whoever makes one of these closes it before the
/// window.
class GridTab : public ui::FormPanel, public ui::VxUIIDrop {
public:
    /// Also makes it the only listener to the store's changes and the scene's edits.
    virtual void Show(const Ref<DisplayNode>& parent);
    using FormPanelOn::Close;
    /// Without `dispose` it can be shown again.
    virtual void Close(bool dispose);
    void Dispose() override;

    Ref<DisplayNode> GetStage() override { return root; }
    std::vector<Ref<DisplayNode>> GetGridList() override { return {Get("cav_buzhen")}; }
    ui::Rectangle2D GetBounds() override { return *Bounds(); }
    void ChildDrop(const Ref<DisplayNode>& target, const std::optional<ui::Point2D>& mousePos) override;

protected:
    using Hero = const Ref<data::HeroData>&;

    /// Where the hints of a lesson in dragging lie, and what the guide says.
    struct HintPlan {
        ui::Point2D dragHint, dialogue, heroRing, hand;
        const char *pointer, *words;
        std::optional<ui::Point2D> targetRing;
    };

    GridTab(ZhenfaUI& window, HeroGrid::Order order);

    virtual void OnDropped(bool accepted) = 0;

    /// Those on the row show first, and those on the field during a drag.
    void AddHints(const HintPlan& plan);
    void ShowDragHints(bool dragging);
    void DisposeGuide();
    /// Has the scripts point at the model of the tutorial's hero. False when there is none.
    bool PointAtGuideHero() const;
    void PointAt(const ui::Point2D& model) const;

    ZhenfaUI& window_;
    HeroGrid grid_;

private:
    void Listen();
    void ShowNumbers();
    void RefillGrid();
    void OnDropHeroHead(const Ref<DisplayNode>& cell, Hero hero);
    Ref<FormationHeroBriefUI> NewBrief(Hero hero);
    void ShowHeroBriefUI(int pos, Hero hero);

    ui::Lifetime shown_{this};
    ui::ChildWindow brief_;
    /// Present during a drag.
    Ref<data::HeroData> dragged_;
    std::vector<Ref<ui::UICompment>> pressHints_, dragHints_;
};

/// The strongest hero comes first, and the lesson is to fill the field.
class TabUIBuzhen2 final : public GridTab {
public:
    explicit TabUIBuzhen2(ZhenfaUI& window);

    void Show(const Ref<DisplayNode>& parent) override;

private:
    void OnDropped(bool accepted) override;
};

/// The strongest hero comes last, closed positions are marked, and the lesson is the first team.
class TabUIBuzhen3 final : public GridTab {
public:
    explicit TabUIBuzhen3(ZhenfaUI& window) : GridTab(window, HeroGrid::Order::StrongestLast) {}

    void Show(const Ref<DisplayNode>& parent) override;
    using GridTab::Close;
    void Close(bool dispose) override;

    void UpdateHelpPosFlag();
    /// Moves a mark onto a position of the scene, and leaves a copy of it on the HUD layer until the tab closes.
    void ShowHelpFlag(const Ref<ui::UECanvas>& flagNode, int pos);

private:
    void InitGuide();
    void OnDropped(bool accepted) override;

    std::vector<Ref<DisplayNode>> flags_;
};

}  // namespace tarvex::game
