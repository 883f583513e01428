/*
 * Builds the table through which rules read members by name, once, on first use. It holds one map
 * for each pair of owner class and result type, and lookups then just read it.
 */
#include "zone/triggers/game_fields.h"

#include "zone/model/templates/item_template.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/scene/editor_scene.h"

namespace tarvex::zone {

namespace {

FieldManager CollectFields() {
    // Member types that also count as an int, besides int itself; `int64_t` is not among them.
    const std::vector s32_types = {&TypeOf<int8_t>(), &TypeOf<int16_t>(), &TypeOf<uint8_t>(), &TypeOf<uint16_t>(),
                                   &TypeOf<uint32_t>()};
    const std::vector f32_types = {&TypeOf<double>()};

    FieldManager manager;
    for (const Type* owner : {&TypeOf<InstanceUnit>(), &TypeOf<UnitInfo>(), &TypeOf<InstanceItem>(),
                              &TypeOf<ItemTemplate>(), &TypeOf<EditorScene>()}) {
        // Four maps for each of the five owners, 20 in all.
        manager.AddFieldsMap({*owner, TypeOf<int>(), s32_types});
        manager.AddFieldsMap({*owner, TypeOf<float>(), f32_types});
        manager.AddFieldsMap({*owner, TypeOf<std::string>()});
        manager.AddFieldsMap({*owner, TypeOf<bool>()});
    }
    return manager;
}

}  // namespace

const FieldManager& GameFields::Manager() {
    // The language runs this once even if several threads arrive together, and the table is const
    // from then on.
    static const FieldManager manager = CollectFields();
    return manager;
}

}  // namespace tarvex::zone
