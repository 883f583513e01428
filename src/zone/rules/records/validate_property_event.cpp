/*
 * Fills, transfers and describes the attribute record by expanding one table of attributes for
 * each task, so a new row reaches all of them. `SetMaskValue` adds one attribute and stores a
 * difference, while `SetChangeProperty` takes a whole mask and copies current values.
 * `IsValidateChange` tells the two apart, and the mask decides which fields the body holds.
 */
#include "zone/rules/records/validate_property_event.h"

#include <bit>

#include "core/reflection/describe.h"
#include "zone/model/messages/message_body.h"

namespace tarvex::battle {
namespace {

// Being a template lets `if constexpr` drop the assignment for the `std::string` field, where the
// cast from a number would not compile.
template <class Field, class Source>
void Store(Field& field, const Source& value) {
    // The one text among the attributes is always written empty: the server expects that.
    if constexpr (std::is_arithmetic_v<Field>) field = static_cast<Field>(value);
}

}  // namespace

TARVEX_CONDITIONAL_BODY(TVXValidatePropertyEvent) {
    fields(m.object_id, m.mask, m.IsValidateChange);
#define TRANSFER(code, field, type, initial) \
    if (m.Has(BaseProperty::code)) fields(m.field);
    TARVEX_VALIDATED_PROPERTIES(TRANSFER)
}

void TVXValidatePropertyEvent::SetMaskValue(BaseProperty maskIndex, int changeValue) {
    mask.Set(static_cast<int>(maskIndex), true);
    IsValidateChange = false;
    // `std::countr_zero` accepts only unsigned types, hence the cast. On a fresh record `HitRate`
    // sets bit 10, so the lowest code is `HitRate` itself.
    const auto lowest = static_cast<BaseProperty>(std::countr_zero(static_cast<std::uint64_t>(mask.Mask())));
#define STORE_CHANGE(code, field, type, initial) \
    if (lowest == BaseProperty::code) Store(field, changeValue);
    TARVEX_VALIDATED_PROPERTIES(STORE_CHANGE)
}

void TVXValidatePropertyEvent::SetChangeProperty(std::int64_t changed, const TarvexUnitProperties& prop) {
    mask.SetMask(changed);
    IsValidateChange = true;
#define STORE_VALUE(code, field, type, initial) \
    if (Has(BaseProperty::code)) Store(field, prop.field);
    TARVEX_VALIDATED_PROPERTIES(STORE_VALUE)
}

void TVXValidatePropertyEvent::Describe() {
    using T = TVXValidatePropertyEvent;
#define ENUMERATOR(code, field, type, initial) {#code, BaseProperty::code},
    Enum<BaseProperty>("TarvexCommon.Plugin.TVXValidatePropertyEvent+BaseProperty",
                       {TARVEX_VALIDATED_PROPERTIES(ENUMERATOR)});

// The row of `HurtPoro` gives the field "hurtPoro" and the property "IsMASK_HurtPoro".
#define MEMBERS(code, field, type, initial) \
    .Field(#field, &T::field).Property("IsMASK_" #code, [](T& self) { return self.Has(BaseProperty::code); })
    Class<T, zone::ObjectEvent>("TarvexCommon.Plugin.TVXValidatePropertyEvent")
        .TypeId(0xB1007)
        .Property(
            "mask", [](T& self) { return self.mask.Mask(); },
            [](T& self, std::int64_t bits) { self.mask.SetMask(bits); })
        .Field("IsValidateChange", &T::IsValidateChange)
        .Method("SetMaskValue", &T::SetMaskValue)
        .Method("SetChangeProperty", &T::SetChangeProperty) TARVEX_VALIDATED_PROPERTIES(MEMBERS);
}

}  // namespace tarvex::battle
