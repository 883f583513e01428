#pragma once

#include "core/reflection/object.h"

namespace tarvex::zone {
class BuffTemplate;
}

namespace tarvex::battle {

class TarvexVirtualUnit;

/// A script's request to give a unit a buff some ticks later; see `TarvexUnit::DelayAddBuff`.
class BuffData : public Object {
public:
    Weak<TarvexVirtualUnit> attacker;
    Ref<zone::BuffTemplate> buffTemplate;  ///< Made from the other fields when the request is queued.
    int buffID = 0;
    int lifeTime = 0;  ///< 0 keeps the template's.
    int effectValue = 0;
    int effectTimes = 0;
    bool isDebuff = false;
    bool isSuperPosition = false;
    bool IsDispelable = false;
    bool isHaloBuff = false;
    int delayFrame = 0;
};

}  // namespace tarvex::battle
