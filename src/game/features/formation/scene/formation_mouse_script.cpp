/*
 * Passes pointer events on a scene anchor to the `Formation3DManager`, together with the anchor's
 * number. The number is parsed from the entity's name at each event, so `AnchorName` and
 * `NumberOf` have to agree on one format.
 */
#include "game/features/formation/scene/formation_mouse_script.h"

#include <charconv>

#include "core/text/format.h"
#include "game/features/formation/scene/formation_3d_manager.h"

namespace tarvex::game {
namespace {

constexpr std::string_view kAnchorPrefix = "plan";

}  // namespace

std::string FormationMouseScript::AnchorName(int sceneNumber) {
    return std::string(kAnchorPrefix) + FormatText("{0:00}", sceneNumber);
}

int FormationMouseScript::NumberOf(const engine::Entity& anchor) {
    const std::string& name = anchor.Name();
    int number = 0;
    // `from_chars` leaves `number` untouched when no digit follows the prefix, so "plan" gives 0
    // like a foreign name. "plan07" gives 7, as leading zeros do no harm.
    if (name.starts_with(kAnchorPrefix))
        std::from_chars(name.data() + kAnchorPrefix.size(), name.data() + name.size(), number);
    return number;
}

void FormationMouseScript::OnPointerDown() {
    Formation3DManager::Instance().OnFormationPosMouseDown(getIndex());
}

void FormationMouseScript::OnPointerDrag() {
    Formation3DManager::Instance().OnFormationPosMouseDrag(getIndex());
}

void FormationMouseScript::OnPointerUp() {
    Formation3DManager::Instance().OnFormationPosMouseUp(getIndex());
}

}  // namespace tarvex::game
