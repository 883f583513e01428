#pragma once

#include <string>

#include "core/reflection/value.h"
#include "net/ice/basic_stream.h"

namespace tarvex::rpc {

/// Receives the server's pushes, on the frame thread. One that throws is logged, and gets the next push as usual.
class ServantCallback {
public:
    virtual ~ServantCallback() = default;

    /// Returns 0. The stream stands at the arguments and is good for this call only.
    virtual int dispatcher(const std::string& operation, Ice::BasicStream& stream) = 0;
};

/// Hands every push to a script's function.
class ServantLua final : public ServantCallback {
public:
    explicit ServantLua(Ref<Callable> callback) : callback_(std::move(callback)) {}

    int dispatcher(const std::string& operation, Ice::BasicStream& stream) override;

private:
    Ref<Callable> callback_;
};

/// The servant "game", through which the server ends the session. It ignores all else, "timeSyncronized" included.
class GameSessionCallbackI final : public ServantCallback {
public:
    int dispatcher(const std::string& operation, Ice::BasicStream& stream) override;
};

}  // namespace tarvex::rpc
