/*
 * Shows the progress of preparing the game's assets and stops the game when storage does not
 * suffice. The copying reports in text through the methods that `Describe` registers by name:
 * `copyAllSize` has to come first, since it stores the total by which `copyProgress` divides, and
 * `copyOver` clears `needCopyAssets`. `Ask` remembers the latest dialog in `confirm_`, where
 * `OnKeyUp` finds it.
 */
#include "game/shell/boot/res_update_ui.h"

#include "app/app_config.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_fields.h"
#include "game/shell/boot/tips.h"
#include "game/toolkit/scene/widget_layer.h"
#include "net/download/assets_updater.h"
#include "platform/engine/audio/sound.h"
#include "platform/engine/engine.h"
#include "ui/widgets/child_search.h"

namespace tarvex::game {
namespace {

/// What must stay free beyond the copy.
constexpr int64_t kSpareBytes = 2 * 1024 * 1024;

}  // namespace

void ResUpdateUI::Describe() {
    using T = ResUpdateUI;
    TARVEX_WITH_FIELDS((Class<T, WgtExtraWidget>("ResUpdateUI")), T, logo_container, widget_progress, sprite_fire,
                       fireStartX, fireEndX, slider_progress, label_status, label_progress, label_percent, label_tips)
        .Method("copyAllSize", &T::copyAllSize)
        .Method("copyProgress", &T::copyProgress)
        .Method("copyOver", &T::copyOver);
}

engine::Entity* ResUpdateUI::Activate() {
    engine::Entity* root = ui::WidgetLayer::WgtRoot();
    engine::Entity* view = root ? ui::getChildBone(*root, kEntityName) : nullptr;
    if (view) view->SetActive(true);
    return view;
}

void ResUpdateUI::initialize() {
    WgtExtraPanel::initialize();
    SetDownloadProgress("");
    SetStatus("");
    SetTips("");

    app::AppConfig& config = app::AppConfig::Instance();
    // Without the setting, the logo's state in the scene becomes the setting, so the next line
    // changes nothing and later readers of the configuration get the same answer.
    if (!config.HasKey("showLogo")) config.data.Put("showLogo", logo_container->ActiveSelf());
    logo_container->SetActive(config.GetBool("showLogo"));
}

void ResUpdateUI::SetProgress(float progress) {
    label_percent->Text = PercentText(progress);
    slider_progress->SetValue(progress);
    engine::Vec3 spark = sprite_fire->LocalPosition();
    // The spark follows the value that the slider holds, not the argument, so the two cannot drift
    // apart. With ends at -200 and 200, a value of 0.25 puts it at -100; y and z stay as they are.
    spark.x = std::lerp(fireStartX, fireEndX, slider_progress->Value());
    sprite_fire->SetLocalPosition(spark);
}

void ResUpdateUI::playMusic() {
    if (auto* music = GetEntity().GetInTree<engine::SoundSource>()) music->Play();
}

void ResUpdateUI::Ask(const std::string& title, const std::string& text, ui::PanelConfirm::DelegateConfirm onAnswer) {
    confirm_ = ui::PanelConfirm::Show();
    confirm_->setup(title, text);
    confirm_->ConfirmAction = std::move(onAnswer);
}

void ResUpdateUI::OnKeyUp(engine::Key key) {
    if (confirm_) confirm_->OnKeyUp(key);
}

// Checks the space before the copy. A total of 10485760 bytes needs 12582912 with the spare; if
// 11534336 are free, the dialog reports 1024K missing. Exactly enough space passes without a
// question.
void ResUpdateUI::copyAllSize(const std::string& total) {
    allsize_ = Parse<int64_t>(total);
    const int64_t needed = allsize_ + kSpareBytes;
    const int64_t available = net::AssetsUpdater::GetAvailableStorageSpace();
    Debuger::Log(fmt::format("need size = {};availableSd size = {}", needed, available));

    // Ignores the answer: confirming and cancelling both end the game.
    const auto quit = [](bool) { engine::Engine::Current().Quit(); };
    // A setting of -1 selects the card error before the sizes are compared, so the player is not
    // told of a shortage instead.
    if (app::AppConfig::Instance().GetInt64("availableSd") == -1) {
        Ask("sd卡异常", "主公，请检查sd后重试", quit);
    } else if (needed > available) {
        Ask("sd卡空间不足", fmt::format("主公，请清理手机sd卡后，重新运行.还需约{}K空间", (needed - available) / 1024),
            quit);
    }
}

void ResUpdateUI::copyProgress(const std::string& copied) {
    // Until a total above zero is known the bar stays at 0, which also avoids a division by zero.
    // Afterwards 5242880 of 10485760 bytes gives 0.5.
    SetProgress(allsize_ > 0 ? static_cast<float>(Parse<int64_t>(copied)) / static_cast<float>(allsize_) : 0);
}

void ResUpdateUI::copyOver(const std::string& message) {
    EngineLog::Warning(message);
    // Cleared whatever the message says; its text goes only to the log.
    needCopyAssets = false;
}

}  // namespace tarvex::game
