#pragma once

#include <string>
#include <string_view>

#include "platform/engine/assets/bundle.h"

namespace tarvex::engine {
class WebRequest;
}

namespace tarvex::app {

/// The name of the object that a bundle is for: "a/b.assetBundles" holds "b". Empty when the name is too short.
std::string BundleObjectName(std::string_view resName);

/// The creation of one bundle, whichever way its bytes arrive. It never throws: a failure becomes its error.
class BundleRequest final : public engine::Request {
public:
    enum class Fault { None, Missing, Unreachable, Broken };

    /// From a resource path: at once, or with `async` in a later frame.
    static Ref<BundleRequest> FromResource(const std::string& path, bool async);
    static Ref<BundleRequest> FromUrl(const std::string& url);

    bool IsDone() override;
    /// Empty until it is done, and after a failure.
    const Ref<engine::Bundle>& Result() const { return bundle_; }
    Fault GetFault() const { return fault_; }

private:
    void Finish();
    void FailWith(Fault fault, std::string error);

    Ref<engine::WebRequest> download_;
    Ref<engine::Deferred<engine::Bundle>> creation_;
    Ref<engine::Bundle> bundle_;
    Fault fault_ = Fault::None;
};

}  // namespace tarvex::app
