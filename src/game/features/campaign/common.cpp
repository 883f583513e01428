/*
 * Small helpers for the campaign's forms: a dialog that is due once, two tests of a stage against
 * the tutorial, and a box sized to its picture.
 */
#include "game/features/campaign/common.h"

#include <algorithm>

#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/key_windows.h"

namespace tarvex::game::campaign {

bool AnnounceOccupation(bool& isDue, std::function<void()> onRead) {
    if (!isDue || ui::KeyWindows::Newest<ui::ComfirmPop>()) return false;
    // Cleared only after the test for an open dialog, so an announcement that has to wait is not
    // lost.
    isDue = false;
    const auto announcement = ui::ComfirmPop::Popup(Msg(PVE, "pve_tip_87"), Msg(PVE, "pve_tip_88"), nullptr,
                                                    /*nocancel=*/true, /*isShowcross=*/false);
    if (!onRead) return true;
    // The dialog keeps this handler, so the handler holds the dialog weakly; otherwise each would
    // keep the other alive.
    announcement->comfirmHandler = [weak = WeakTo(announcement.get()), onRead = std::move(onRead)](bool) {
        // It would shrink away over the window that comes next.
        if (const auto closing = weak.Lock()) closing->Dispose();
        onRead();
    };
    return true;
}

bool IsTutorialStage(const Stage& stage, const std::string& constant) {
    // No stage at all counts as no match, which lets IsFightStepDue pass on a null one.
    return stage && game::IsTutorialStage(stage->ID, constant);
}

bool IsFightStepDue(const Stage& stage) {
    return std::ranges::any_of(
        kFightSteps, [&](const auto& step) { return IsStepDue(step.first) && IsTutorialStage(stage, step.second); });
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
