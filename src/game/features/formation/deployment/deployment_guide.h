#pragma once

#include "game/toolkit/forms/controls.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::game {

/// One of the tutorial's moving hints, by the name of its project.
Ref<ui::UICompment> LoopingSprite(const std::string& name);

/// The five steps of the tutorial that teach the player to drag a hero from the strip onto the field: the first team,
/// a full field, and each of the three reinforcements. It lays its hints over the formation window, first on the strip
/// and, during a drag, on the place that the hero should take. The deployment tab owns it.
class DeploymentGuide {
public:
    /// `tab` is the layout of the deployment tab.
    DeploymentGuide(const Ref<ui::DisplayNode>& window, const Ref<ui::UICompment>& windowRoot, ui::Controls tab)
        : window_(window), windowRoot_(windowRoot), tab_(std::move(tab)) {}

    /// Builds the hints, if a step is due. Call it only while there is a hero to deploy.
    void InitGuide();
    void OnDragBegun(const data::HeroData& hero);
    void OnDropped(bool accepted);
    /// Removes the hints and tells the scripts that the step is done.
    void finishGuide();
    /// Removes the hints, and all that holds the player here.
    void DisposeGuide();

    /// Whether the ring on the target shows.
    bool isGuiding() const { return hints_.targetRing && hints_.targetRing->Visible(); }
    /// Moves that ring onto the strip, for a player who uses the keys.
    void changeToHeroGuiding();

private:
    using Node = Ref<ui::UICompment>;

    /// Any of them may be missing.
    struct Hints {
        Node dialogue, figure, heroRing, hand, dragHint, targetRing;
    };

    void showSrcGuide();
    void ShowDragHints(bool dragging);
    void AddDialogue();
    Node AddHint(const Node& hint, const ui::Point2D& at);
    void Confine();
    void LiftConfinement();
    void ReportStep();

    Weak<ui::DisplayNode> window_;
    Weak<ui::UICompment> windowRoot_;
    ui::Controls tab_;
    Hints hints_;
    /// During the first team's step: the cover over the window's top, and the arrow.
    Node blocker_, arrow_;
};

}  // namespace tarvex::game
