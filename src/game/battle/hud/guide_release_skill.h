#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::engine {
class Entity;
}

namespace tarvex::battle {

/// The tutorial's hint in a battle, which points at one control. Touches go through it. Any touch closes it, and so
/// completes its step; a forced one wants a touch on the control, and holds the battle until then.
class GuideReleaseSkill final : public ui::Form {
public:
    /// The point is the control's, on the stage.
    GuideReleaseSkill(int guideIndex, float effectX, float effectY, bool force, bool onevsone, std::string tip = {})
        : Form("yindao/ui_yindao_hua", kNotModal),
          guideIndex_(guideIndex),
          target_(effectX, effectY),
          force_(force),
          onevsone_(onevsone),
          tip_(std::move(tip)) {}

    /// Shows the hint of a step, by its name among the tutorial's constants, at a widget of the HUD.
    static Ref<GuideReleaseSkill> ShowAt(const engine::Entity& widget, const char* guideKey, bool force,
                                         std::string tip = {});
    /// One of the role's guide words, by its id.
    static std::string TipOf(int word);
    /// Does nothing to one that is gone.
    static void CloseAndForget(Weak<GuideReleaseSkill>& hint);

    const ui::Point2D& Target() const { return target_; }

    using Form::Show;
    void Show() override;
    void Dispose() override;
    Ref<ui::DisplayNode> HitTest(const ui::Point2D& globalPoint) override;

private:
    void OnInit() override;
    void OnShow() override {}
    void OnClose() override;

    bool IsStep(const char* guideKey) const;
    /// The buttons for automatic fighting and for speed.
    bool PointsAtSwitch() const;
    void ShowGlow();
    void ShowTip(const ui::Point2D& at);

    int guideIndex_;
    ui::Point2D target_;
    bool force_;
    bool onevsone_;
    std::string tip_;
    /// Of the battle or the duel.
    std::shared_ptr<void> hold_;
};

}  // namespace tarvex::battle
