#include "game/features/campaign/common.h"

#include <algorithm>

#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/role_tables.h"
#include "game/navigation/guide_util.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/key_windows.h"

namespace tarvex::game::campaign {

bool AnnounceOccupation(bool& isDue, std::function<void()> onRead) {
    if (!isDue || ui::KeyWindows::Newest<ui::ComfirmPop>()) return false;
    isDue = false;
    const auto close = [onRead = std::move(onRead)](bool) {
        if (onRead) onRead();
    };
    ui::ComfirmPop::Popup(Msg(PVE, "pve_tip_87"), Msg(PVE, "pve_tip_88"), close, /*nocancel=*/true,
                          /*isShowcross=*/false);
    return true;
}

bool IsTutorialStage(const Stage& stage, const std::string& constant) {
    return stage && stage->ID == GuideUtil::GetGuideConstantsInt(constant);
}

bool IsFightStepDue(const Stage& stage) {
    constexpr std::pair<const char*, const char*> kSteps[] = {{"GUIDE_INDEX_PVE_1", "stage_1"},
                                                              {"GUIDE_INDEX_PVE_2", "stage_2"},
                                                              {"GUIDE_INDEX_PVE_3", "stage_3"},
                                                              {"GUIDE_INDEX_PVE_4", "stage_4"},
                                                              {"GUIDE_INDEX_PVE_5", "stage_10"}};
    return std::ranges::any_of(kSteps, [&](const auto& step) {
        return GuideUtil::need_guide(step.first) && IsTutorialStage(stage, step.second);
    });
}

Ref<ui::UEImageBox> MakePicture(const Ref<ui::Image>& image, float x, float y) {
    const auto box = MakeRef<ui::UEImageBox>();
    const ui::Size2D size = ui::SizeOf(image);
    ui::PutImage(box, image);
    box->setSize(size.width, size.height);
    box->SetLocation(x, y);
    return box;
}

}  // namespace tarvex::game::campaign
