#include "core/reflection/describe.h"

#include "platform/engine/register.h"
#include "platform/engine/services/chance.h"
#include "platform/engine/services/network.h"
#include "platform/engine/services/preferences.h"

namespace tarvex::engine {

void DescribeServices() {
    using P = Preferences;
    Class<P>("Engine.Preferences")
        .StaticMethod("GetInt", &P::GetInt)
        .Defaults(0)
        .StaticMethod("GetFloat", &P::GetFloat)
        .Defaults(0.0f)
        .StaticMethod("GetString", &P::GetString)
        .Defaults("")
        .StaticMethod("SetInt", &P::SetInt)
        .StaticMethod("SetFloat", &P::SetFloat)
        .StaticMethod("SetString", &P::SetString)
        .StaticMethod("Has", &P::Has)
        .StaticMethod("Remove", &P::Remove)
        .StaticMethod("Save", &P::Save);
    Class<Network>("Engine.Network").StaticProperty("IsReachable", &Network::IsReachable);
    // Two names, because a script's numbers do not tell which is meant.
    Class<Chance>("Engine.Chance")
        .StaticMethod("Integer", Overload<int, int>(&Chance::Range))
        .StaticMethod("Real", Overload<float, float>(&Chance::Range));
}

}  // namespace tarvex::engine
