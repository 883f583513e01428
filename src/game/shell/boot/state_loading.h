#pragma once

#include "game/navigation/screen_view.h"
#include "net/download/assets_updater.h"
#include "platform/engine/scene/handle.h"

namespace tarvex {
class MPQFileSystem;
}

namespace tarvex::game {

class ResUpdateUI;

/// The update screen. It brings the resources up to date, mounts them, starts Lua and gives way to the login screen.
/// The updater's state drives it.
class StateLoading final : public ScreenView {
public:
    /// The mounted packages, which outlive the screen.
    static Ref<MPQFileSystem>& filesystem();
    /// Such as "1.50KB".
    static std::string FileSizeText(int64_t size);
    /// Without trailing zeros: "1.5KB".
    static std::string FileSizeText2(int64_t size);
    /// Shows the picture behind the update and login screens. Null, with an error logged, when the scene has none.
    static engine::Entity* ShowLoginBg();
    static void HideLoginBg();
    /// Has the next check of the update site look at every installed file, and fetch what is damaged or missing.
    static void DistrustInstalledFiles();

    ui::Backdrop GetBackdrop() const override { return {.blurred = false}; }
    void OnKeyUp(engine::Key key) override;
    void OnExit() override;

private:
    using Phase = net::AssetsUpdater::State;

    void OnStart() override { StartRoutine(Start()); }
    void OnUpdate() override;
    void OnDestroy() override;

    Routine Start();
    Routine FindView();
    void initLoginBg();
    Routine LoadTips(std::string assetsRoot);
    Routine CheckAppVersion();
    Routine FinishUpdate();
    void MountPackages();
    void OfferToRepair();

    void AssetsUpdaterStateChange(Phase oldState);
    void StartUpdateOrAsk();
    void AskAboutFailure(Phase failedPhase);
    void SetStatus(const char* key);

    engine::Handle<ResUpdateUI> loadingUI_;
    engine::Handle<net::AssetsUpdater> assetsUpdater_;
    /// The player has agreed to download over a carrier's network.
    bool confirmedUpdate_ = false;
    /// The bar shows `progressBase_ + progress_ * progressStep_`.
    float progress_ = 0, progressBase_ = 0, progressStep_ = 1;
};

}  // namespace tarvex::game
