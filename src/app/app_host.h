#pragma once

#include <functional>
#include <string>

#include "core/util/bytes.h"
#include "core/util/singleton.h"

namespace tarvex::ui {
class Image;
}

namespace tarvex::app {

/// Where bundles come from: a request to the bundle folder's address, or the resource packages.
enum class LoaderSourceType { AB_WWW, MPQ };

/// Whether the loader waits a frame, first for creating the bundle and second for taking the object out of it.
enum class LoaderAsyncType { ASYNC_ASYNC, ASYNC_SYNC, SYNC_ASYNC, SYNC_SYNC };

/// A question with two buttons and a close cross, which counts as the cancel button.
struct Question {
    std::string title;
    std::string tips;
    std::string confirmLabel;
    std::string cancelLabel;
    std::function<void(bool confirmed)> onAnswer;
};

/// What the application services ask of the floors above them. The shell installs the real one; the defaults here are
/// those of a game without a user interface or an update server. Frame thread only.
class AppHost {
public:
    virtual ~AppHost() = default;

    static AppHost& Instance() { return Singleton<AppHost>::Get(); }
    static void Install(Ref<AppHost> host) { Singleton<AppHost>::Set(std::move(host)); }

    // The battle manager's settings
    virtual bool IsShowLog() const { return false; }
    virtual LoaderSourceType BundleSource() const { return LoaderSourceType::MPQ; }
    virtual LoaderAsyncType BundleTiming() const { return LoaderAsyncType::ASYNC_ASYNC; }

    // The UI driver
    /// The folder that resources with a plain path are looked for in first.
    virtual void SetTestDataPath(const std::string& /*folder*/) {}
    /// The path's extension tells the format.
    virtual Ref<ui::Image> DecodeImage(ByteView /*file*/, const std::string& /*path*/) { return {}; }

    // The UI toolkit
    /// An image of the layout manager's cache, by its path below the UI resource root. Empty when there is none.
    virtual Ref<ui::Image> CachedImage(const std::string& /*relativePath*/) { return {}; }
    virtual void Ask(Question /*question*/) {}

    // The resource updater
    /// The address of a file on the update server; empty while that is unknown.
    virtual std::string RemoteFileUrl(const std::string& /*path*/) const { return {}; }
};

}  // namespace tarvex::app
