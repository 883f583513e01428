#pragma once

#include <map>

#include "server/rules/game.h"

namespace tarvex::server {

/// A servant for each facet of the role, for testing the client's marshalling against the generated code. Each notes a
/// call as "facet.operation(arguments)" and makes its result up: numbers are 7, texts "text", and sequences have one
/// element. `notes` must outlive them.
std::map<std::string, std::shared_ptr<Ice::Object>> MakeStandIns(const wire::RoleView& player, wire::StringSeq& notes);

}  // namespace tarvex::server
