#pragma once

#include "core/reflection/object.h"

namespace tarvex::data {

/// Base of every inventory entry and display item. Icon widgets take one and look at its class.
class Item : public Object {
protected:
    Item() = default;
};

}  // namespace tarvex::data
