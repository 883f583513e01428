#pragma once

namespace tarvex::game {

/// The scripts' table `Util`, which gathers what lies on many floors. Native code uses the classes behind it.
struct ScriptUtil {
    static void Describe();
};

}  // namespace tarvex::game
