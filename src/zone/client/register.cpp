/*
 * Registers the battle rules first, then describes the mirrored objects for reflection.
 */
#include "zone/client/register.h"

#include "zone/client/mirror/describe_mirror.h"
#include "zone/rules/register.h"

namespace tarvex::zone {

void RegisterZoneClientTypes() {
    battle::RegisterBattleRules();
    DescribeMirror();
}

}  // namespace tarvex::zone
