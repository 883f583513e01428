#include "game/features/heroes/return_context.h"

#include "core/text/number_text.h"
#include "core/util/singleton.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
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
    const HeroInfoContext detail = std::exchange(HeroInfoContext::Instance(), {});
    HeroInfoContext::Instance().herodataRecord = detail.herodataRecord;
}

}  // namespace tarvex::game
