/*
 * Finds entities in a tree by name, nearest level first. `WalkByLevel` keeps a queue of entities
 * and lets its callback cut off a branch; `getChildBone` uses it to stop at the first match, and
 * resolves a path by calling itself for each name.
 */
#include "ui/widgets/child_search.h"

#include <deque>

#include "core/text/strings.h"

namespace tarvex::ui {
namespace {

bool Matches(std::string_view name, std::string_view wanted, MatchPattern mode) {
    switch (mode) {
        case MatchPattern::Include: return Contains(name, wanted);
        case MatchPattern::Prefix: return name.starts_with(wanted);
        case MatchPattern::Suffix: return name.ends_with(wanted);
        default: return name == wanted;
    }
}

}  // namespace

void WalkByLevel(Entity& top, const std::function<bool(Entity&)>& visit) {
    for (std::deque<Entity*> queue{&top}; !queue.empty(); queue.pop_front()) {
        Entity& entity = *queue.front();
        // An entity that is gone is skipped together with everything below it.
        if (entity.IsGone() || !visit(entity)) continue;
        for (const Ref<Entity>& child : entity.Children()) queue.push_back(child.get());
    }
}

Entity* getChildBone(Entity& parent, std::string_view name, MatchPattern mode) {
    if (mode == MatchPattern::Path && !name.starts_with('/')) {
        Entity* reached = &parent;
        // Once a name is not found, the remaining steps keep the result null.
        for (const std::string& step : Split(name, '/')) reached = reached ? getChildBone(*reached, step) : nullptr;
        return reached;
    }
    Entity* found = nullptr;
    WalkByLevel(parent, [&](Entity& entity) {
        // Returning false only stops new children from being queued. Entities already waiting are
        // still visited, so `!found` is needed to keep the first match.
        if (!found && Matches(entity.Name(), name, mode)) found = &entity;
        return !found;
    });
    return found;
}

}  // namespace tarvex::ui
