#include "core/reflection/object.h"

#include "core/reflection/registry.h"

namespace tarvex {

Object::~Object() {
    if (alive_) *alive_ = false;
}

const Type& Object::GetType() const {
    return detail::Registry::Instance().MostDerived(*this);
}

std::string Object::ToString() const {
    return GetType().FullName();
}

}  // namespace tarvex
