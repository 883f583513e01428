#pragma once

#include "zone/rules/buffs/tvx_buff_base.h"
#include "zone/rules/properties/template_properties.h"

// Each family makes the kinds that it knows, and gives null for any other. To add a kind, add it to its family's file.

namespace tarvex::battle {

/// Those that change an attribute while they last.
Ref<TVXBuffBase> MakeAttributeBuff(TarvexBuffType type);
/// Controls and immunities, most of which other rules only look for.
Ref<TVXBuffBase> MakeStatusBuff(TarvexBuffType type);
/// Those that deal, heal or ward off damage.
Ref<TVXBuffBase> MakeDamageBuff(TarvexBuffType type);

}  // namespace tarvex::battle
