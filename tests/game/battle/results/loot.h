/*
 * Builds item records by hand for the result tests; Piece is Drop with the equipment kind, and
 * Drop alone leaves the kind value-initialized.
 */
#pragma once

#include "game/protocol/role_records.h"

namespace tarvex::test {

inline Ref<protocol::ItemView> Drop(const char* templateId, int count, protocol::ItemType kind = {}) {
    const auto item = MakeRef<protocol::ItemView>();
    item->templateId = templateId;
    item->num = count;
    item->iType = kind;
    return item;
}

inline Ref<protocol::ItemView> Piece(const char* templateId, int count) {
    return Drop(templateId, count, protocol::ItemType::EquipItemType);
}

}  // namespace tarvex::test
