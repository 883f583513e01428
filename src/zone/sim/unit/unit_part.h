#pragma once

#include "core/reflection/object.h"

namespace tarvex::zone {

class InstanceUnit;

/// Something that belongs to one unit and points back to it. A script's handle can keep it in memory after the unit's
/// zone has died, so describe it with the mark `UnsafeWhenGone`.
class UnitPart : public Object {
public:
    bool IsGone() const final { return unitLife_.expired(); }

protected:
    explicit UnitPart(const InstanceUnit& unit);

private:
    Weak<const void> unitLife_;
};

}  // namespace tarvex::zone
