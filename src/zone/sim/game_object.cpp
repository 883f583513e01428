/*
 * Registers the attribute methods for reflection under both spellings, so that callers of either
 * one reach the same bag of values.
 */
#include "zone/sim/game_object.h"

#include "core/reflection/describe.h"

namespace tarvex::zone {

void GameObject::Describe() {
    using T = GameObject;
    Class<T>("VizireVA.Zone.Instance.GameObject")
        .Method("IsAttribute", &T::IsAttribute)
        .Method("SetAttribute", &T::SetAttribute)
        .Method("GetAttribute", &T::GetAttribute)
        .Method("is_attribute", &T::is_attribute)
        .Method("set_attribute", &T::set_attribute)
        .Method("get_attribute", &T::get_attribute);
}

}  // namespace tarvex::zone
