#pragma once

#include "core/reflection/value.h"

namespace tarvex::zone {

class InstanceZone;

/// A value that a zone, or something in it, keeps for scripts. A zone among them is only watched, or it would hold
/// itself in memory for ever; once it has died, the value is null.
class KeptValue {
public:
    KeptValue() = default;
    KeptValue(Value value);

    Value Get() const;

private:
    Value value_;
    Weak<InstanceZone> zone_;
};

}  // namespace tarvex::zone
