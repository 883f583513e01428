#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::protocol {
struct LoadingRankList;
}

namespace tarvex::game {

/// The form that shows while the player's data loads: a bar, a tip, and the top of a ranking if the server sends one.
class LoadingUI final : public ui::Form {
public:
    static void Describe();

    LoadingUI() : Form("main/ui_main_loading", kCentred) {}

    void Update(float deltaTime) override;

    /// The bar glides forward to it, and jumps back.
    void setProgress(float progress);
    /// Markup.
    void SetTips(const std::string& text);
    /// Does nothing with fewer than three entries.
    void showRankInfo(const Ref<protocol::LoadingRankList>& list);

private:
    void OnInit() override;
    void OnClose() override;
    void ShowRankTitles(int type);

    float currentProgress_ = 0, targetProgress_ = 0;
    /// Per second.
    float speedMove_ = 0;
};

}  // namespace tarvex::game
