/*
 * Keeps one shared count of the requests for the mask and shows the panel while it is above zero,
 * so whoever adds a request has to take it back.
 */
#include "game/shell/hud/mask_camera.h"

#include <fmt/format.h>

#include "core/log/debuger.h"
#include "core/reflection/describe.h"
#include "core/util/singleton.h"
#include "game/battle/battle.h"

namespace tarvex::game {
namespace {

struct Requests {
    int showCount = 0;
};

}  // namespace

int& MaskCamera::showCount() {
    return Singleton<Requests>::Get().showCount;
}

void MaskCamera::Describe() {
    Class<MaskCamera, ui::WgtExtraWidget>("MaskCamera")
        .StaticMethod("Show", &MaskCamera::Show)
        .Method("Fresh", &MaskCamera::Fresh);
}

void MaskCamera::Fresh(int num) {
    showCount() += num;
    if (battle::BattleMgr::Instance().isShowLog) {
        Debuger::Log(fmt::format("MaskCamera num={}", num));
        Debuger::Log(fmt::format("MaskCamera showCount={}", showCount()));
    }
    // With two requests standing, Fresh(-1) leaves one and the mask stays; a second Fresh(-1)
    // hides it.
    SetVisible(showCount() > 0);
}

}  // namespace tarvex::game
