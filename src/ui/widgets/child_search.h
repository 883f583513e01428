#pragma once

#include <functional>
#include <string_view>

#include "platform/engine/scene/entity.h"

namespace tarvex::ui {

using engine::Entity;
using engine::Handle;

/// How a name is compared. A `Path` is whole names between slashes, each found at any depth below the one before.
enum class MatchPattern { Include, Prefix, Suffix, Whole, Path };

/// Visits `top` and its descendants, active or not, level by level. `visit` says whether to go on below an entity.
void WalkByLevel(Entity& top, const std::function<bool(Entity&)>& visit);

/// The shallowest entity whose name matches, `parent` included; null if there is none.
Entity* getChildBone(Entity& parent, std::string_view name, MatchPattern mode = MatchPattern::Whole);

/// Activates or deactivates the entity of a part that a template may lack.
template <class Part>
void ShowPart(const Handle<Part>& part, bool show) {
    if (part) part->GetEntity().SetActive(show);
}

}  // namespace tarvex::ui
