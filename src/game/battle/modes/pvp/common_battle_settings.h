#pragma once

#include <string>

#include "core/reflection/value.h"

namespace tarvex::battle {

/// All that a script decides about a `BattlePVPCommon`, in the order in which it passes them.
struct CommonBattleSettings {
    /// Gets the result, as from every `KilnPVPBattle`.
    Ref<Callable> luaCallback;
    std::string stageName;
    int sceneID = 0;
    bool isValidateRecorder = false;
    bool isReplayRecorder = false;
    bool inPlayRec = false;
    bool inRecordRec = false;
    /// The player may switch the automatic fight.
    bool isOurControl = false;
    /// The player may ask to leave. `luaBackCallback` then gets the battle, and is to end it.
    bool isCanBack = false;
    Ref<Callable> luaBackCallback;
};

}  // namespace tarvex::battle
