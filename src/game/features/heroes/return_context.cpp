#include "game/features/heroes/return_context.h"

#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "core/util/singleton.h"
#include "game/data/items/equips_item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "platform/lua/lua_values.h"

namespace tarvex::game {
namespace {

/// Offers a field of the single instance as a static.
template <auto Field, class T>
void Share(Class<T>& type, const char* name) {
    using FieldType = std::remove_reference_t<decltype(T::Instance().*Field)>;
    type.StaticProperty(
        name, [] { return T::Instance().*Field; }, [](FieldType value) { T::Instance().*Field = std::move(value); });
}

void DescribeSoulAcquire() {
    using T = HeroSoulAcquireContext;
    Class<T> type("HeroSoulAcquire");
    Share<&T::uiFromHeroSoulAcquire>(type, "uiFromHeroSoulAcquire");
    Share<&T::uiFromPillage>(type, "uiFromPillage");
    Share<&T::uiFromRelationEquip>(type, "uiFromRelationEquip");
    Share<&T::uiFromOrangeCompound>(type, "uiFromOrangeCompound");
    Share<&T::uiFromGenghuanRelationEquip>(type, "uiFromGenghuanRelationEquip");
    Share<&T::uiFromGenghuanOrangeCompound>(type, "uiFromGenghuanOrangeCompound");
    Share<&T::uiFromRelationActive>(type, "uiFromRelationActive");
    Share<&T::uiFromRelationListActive>(type, "uiFromRelationListActive");
    Share<&T::herodata>(type, "herodata");
    Share<&T::equip>(type, "equip");
    Share<&T::equipOrange>(type, "equipOrange");
}

}  // namespace

HeroSoulAcquireContext& HeroSoulAcquireContext::Instance() {
    return Singleton<HeroSoulAcquireContext>::Get();
}

HeroInfoContext& HeroInfoContext::Instance() {
    return Singleton<HeroInfoContext>::Get();
}

void DescribeReturnContext() {
    DescribeSoulAcquire();
}

bool IsBoundForAttendants() {
    // Scripts may store it as a text.
    const Value flag = data::CurrentRole().ExtendData()->Get("intoAttendant");
    return !flag.IsNull() && TryParse<bool>(flag.ToString()).value_or(false);
}

void ClearReturnContext() {
    HeroSoulAcquireContext::Instance() = {};
    HeroInfoContext::Instance() = {};
}

}  // namespace tarvex::game
