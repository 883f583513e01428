#include "game/battle/hud/panel_single_tips.h"

#include "app/sound/music_mgr.h"
#include "core/reflection/describe_fields.h"
#include "platform/engine/waits.h"

namespace tarvex::battle {
namespace {

constexpr float kEffectSeconds = 1;

}  // namespace

void PanelSingleTips::Describe() {
    using T = PanelSingleTips;
    TARVEX_WITH_FIELDS((Class<T, WgtExtraWidget>("PanelSingleTips")), T, ourStar, enemyStar, vsEffect);
}

void PanelSingleTips::initStar(bool isOur, int starCount) {
    int stars = 0;
    for (const auto& mark : isOur ? ourStar : enemyStar) mark->SetActive(++stars == starCount);
}

void PanelSingleTips::showVsEffect(std::function<void()> onOver) {
    app::MusicMgr::Instance().PlayFightEffectMusic("pvp_start");
    vsEffect->SetActive(true);
    StartRoutine(EndAfterEffect(std::move(onOver)));
}

Routine PanelSingleTips::EndAfterEffect(std::function<void()> onOver) {
    co_await engine::WaitSeconds(kEffectSeconds);
    Hide();
    onOver();
}

}  // namespace tarvex::battle
