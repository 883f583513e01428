/*
 * Turns bytes from a resource or a download into a bundle. A request passes through two members,
 * download_ and then creation_, and is done once both are empty. Polling IsDone is what moves it
 * on.
 */
#include "app/assets/bundle_request.h"

#include "core/io/resource.h"
#include "platform/engine/services/web_request.h"

namespace tarvex::app {
namespace {

constexpr size_t kBundleSuffixLength = std::string_view(".assetBundles").size();

}  // namespace

std::string BundleObjectName(std::string_view resName) {
    // Without a slash, npos + 1 wraps to 0 and the whole name is kept. The suffix is then cut by
    // length alone: "b.assetBundles" has 14 characters, and 14 - 13 leaves "b".
    const std::string_view file = resName.substr(resName.rfind('/') + 1);
    return std::string(file.substr(0, file.size() - std::min(file.size(), kBundleSuffixLength)));
}

Ref<BundleRequest> BundleRequest::FromResource(const std::string& path, bool async) {
    const Ref<BundleRequest> request = MakeRef<BundleRequest>();
    try {
        std::optional<Bytes> bytes = Resource::LoadData(path);
        if (!bytes) throw IOException("There is no " + path);
        request->creation_ = engine::Bundle::FromMemoryLater(std::move(*bytes), path);
        // Asks for the result right away, so that the caller gets a request that is already done.
        if (!async) request->Finish();
    } catch (const Exception& error) {
        request->FailWith(Fault::Missing, error.what());
    }
    return request;
}

Ref<BundleRequest> BundleRequest::FromUrl(const std::string& url) {
    const Ref<BundleRequest> request = MakeRef<BundleRequest>();
    request->download_ = engine::WebRequest::Get(url);
    return request;
}

bool BundleRequest::IsDone() {
    if (download_ && download_->IsDone()) {
        // Taken out first, so that a finished download is handled once. Without an error the
        // bundle is made within this same call.
        const Ref<engine::WebRequest> download = std::exchange(download_, nullptr);
        if (download->Error()) {
            FailWith(Fault::Unreachable, *download->Error());
        } else {
            creation_ = engine::Bundle::FromMemoryLater(download->Body(), download->Url());
            Finish();
        }
    }
    if (creation_ && creation_->IsDone()) Finish();
    return !download_ && !creation_;
}

void BundleRequest::Finish() {
    const Ref<engine::Deferred<engine::Bundle>> creation = std::exchange(creation_, nullptr);
    bundle_ = creation->Result();
    if (creation->Error()) FailWith(Fault::Broken, *creation->Error());
}

void BundleRequest::FailWith(Fault fault, std::string error) {
    fault_ = fault;
    Fail(std::move(error));
}

}  // namespace tarvex::app
