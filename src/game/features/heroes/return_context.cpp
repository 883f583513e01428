#include "game/features/heroes/return_context.h"

#include "core/text/number_text.h"
#include "core/util/singleton.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/navigation/screen_view_mgr.h"
#include "platform/lua/lua_values.h"

namespace tarvex::game {

HeroSoulAcquireContext& HeroSoulAcquireContext::Instance() {
    return Singleton<HeroSoulAcquireContext>::Get();
}

void HeroSoulAcquireContext::ForgetEquipment() {
    uiFromRelationEquip = uiFromOrangeCompound = false;
    uiFromGenghuanRelationEquip = uiFromGenghuanOrangeCompound = false;
}

HeroInfoContext& HeroInfoContext::Instance() {
    return Singleton<HeroInfoContext>::Get();
}

bool IsLeftToReturn() {
    return ScreenViewMgr::Instance().IsLeadingOn();
}

void NoteLeftPage(LeftHeroPage page) {
    ScreenViewMgr::Instance().currentView()->wayBack = std::move(page);
}

std::optional<LeftHeroPage> TakeLeftPage() {
    ScreenView* screen = ScreenViewMgr::Instance().currentView();
    const std::any note = screen ? std::exchange(screen->wayBack, {}) : std::any();
    const auto* page = std::any_cast<LeftHeroPage>(&note);
    return page ? std::optional(*page) : std::nullopt;
}

bool IsBoundForAttendants() {
    // Scripts may store it as a text.
    const Value flag = data::CurrentRole().ExtendData()->Get("intoAttendant");
    return !flag.IsNull() && TryParse<bool>(flag.ToString()).value_or(false);
}

void ClearReturnContext() {
    const HeroSoulAcquireContext errand = std::exchange(HeroSoulAcquireContext::Instance(), {});
    HeroSoulAcquireContext& kept = HeroSoulAcquireContext::Instance();
    kept.originBuffConfig = errand.originBuffConfig;
    kept.activeLevel = errand.activeLevel;
    kept.needClose = errand.needClose;
    kept.junlinItemName = errand.junlinItemName;
    const HeroInfoContext detail = std::exchange(HeroInfoContext::Instance(), {});
    HeroInfoContext::Instance().herodataRecord = detail.herodataRecord;
}

}  // namespace tarvex::game
