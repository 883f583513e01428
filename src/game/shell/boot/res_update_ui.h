#pragma once

#include "game/toolkit/forms/panel_confirm.h"
#include "platform/widgets/label.h"
#include "platform/widgets/slider.h"

namespace tarvex::game {

/// The update screen's view. It is made of widgets and lies in the first scene, because it shows before any package is
/// mounted.
class ResUpdateUI final : public ui::WgtExtraPanel<ResUpdateUI> {
public:
    static constexpr const char* kEntityName = "ui_loading";

    // Set by the scene.
    engine::Handle<engine::Entity> logo_container, widget_progress;
    /// The spark at the bar's head, and its x at either end.
    engine::Handle<engine::Entity> sprite_fire;
    float fireStartX = 0, fireEndX = 0;
    engine::Handle<widgets::Slider> slider_progress;
    engine::Handle<widgets::Label> label_status, label_progress, label_percent, label_tips;

    /// While the packaged assets are being copied.
    bool needCopyAssets = false;

    static void Describe();
    static ResUpdateUI* Show() { return CreateShow(true, kEntityName); }
    /// Activates the view that lies below the UI root. Null when there is none.
    static engine::Entity* Activate();

    float targetProgress() const { return slider_progress->Value(); }
    void SetProgress(float progress);
    void SetStatus(const std::string& text) { label_status->Text = text; }
    void SetTips(const std::string& text) { label_tips->Text = text; }
    void SetDownloadProgress(const std::string& text) { label_progress->Text = text; }
    void SetProgressVisible(bool visible) { widget_progress->SetActive(visible); }
    void playMusic();

    /// Puts a question over the view.
    void Ask(const std::string& title, const std::string& text, ui::PanelConfirm::DelegateConfirm onAnswer);
    /// Hands the key to the open question, if any.
    void OnKeyUp(engine::Key key);

    // The exporter's messages. Sizes are bytes.
    void copyAllSize(const std::string& total);
    void copyProgress(const std::string& copied);
    void copyOver(const std::string& message);

    void initialize() override;

private:
    engine::Handle<ui::PanelConfirm> confirm_;
    int64_t allsize_ = 0;
};

}  // namespace tarvex::game
