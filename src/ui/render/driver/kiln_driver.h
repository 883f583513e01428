#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/io/resource.h"
#include "ui/core/graphics/driver.h"

namespace tarvex {
class MPQFileSystem;
class Stream;
}  // namespace tarvex
namespace tarvex::engine {
class Bundle;
template <class T>
class Deferred;
}  // namespace tarvex::engine

namespace tarvex::ui {

class IKilnPlatform;
class KilnGraphics;

/// The UI's driver on the engine, and from its first use on the process's resource loader.
///
/// A path is "mpq://" and a package key, "file://" and a file, or "res://" and a built-in resource. A plain path is
/// looked for in the test folder, the packages, the disk and the built-in resources, in that order.
/// Frame thread only; other threads may load from packages and files.
class KilnDriver final : public Driver, public IResourceLoader {
public:
    static constexpr std::string_view PREFIX_MPQ = "mpq://";
    static constexpr std::string_view PREFIX_FILE = "file://";
    static constexpr std::string_view PREFIX_RES = "res://";

    using RedirectImagePath = std::function<std::string(const std::string& path)>;
    using GetDefaultImg = std::function<Ref<Image>(const std::string& path)>;

    /// Log every load, and every plain path that is missing.
    static inline bool IsDebug = false;

    /// Gives the path under which an image is tried first.
    RedirectImagePath RedirectImage;
    /// Gives the stand-in for an image that cannot be loaded.
    GetDefaultImg OnGetDefaultImg;

    static KilnDriver& KilnInstance();
    KilnDriver();
    ~KilnDriver() override;

    // The platform

    static IKilnPlatform& Platform();
    /// Chooses the platform of this device.
    static void SetDirver();
    static void SetDirver(Ref<IKilnPlatform> platform);

    // The frame

    /// Runs the queued tasks, and hands this frame's press, drag and release of the pointer to the canvas.
    void Update();
    /// The steps of that. Each is false unless the pointer did so in this frame and the canvas took it.
    bool OnFingerDown();
    bool OnFingerMove();
    bool OnFingerUp();
    /// Has `task` run in the next `Update`. Any thread may call it.
    static void QueueTask(std::function<void()> task);
    /// Paints the canvas; for a camera's post-render step.
    void OnPostRender();

    // Resources

    /// Replaces the packages; until the first call there are none.
    static void AddFileSystem(Ref<MPQFileSystem> packages);
    static void SetTestDataPath(std::string folder);
    /// Only a missing "file://" path throws.
    std::optional<Bytes> LoadData(const std::string& path) override;
    /// Does not know of the built-in resources.
    bool ExistData(const std::string& path) override;
    /// Both are empty when the path is missing. A broken bundle is reported here, or is the request's error.
    Ref<engine::Bundle> LoadAssetBundleImmediate(const std::string& path);
    Ref<engine::Deferred<engine::Bundle>> LoadAssetBundle(const std::string& path);
    /// `size` becomes the number of bytes that were loaded.
    Ref<engine::Deferred<engine::Bundle>> LoadAssetBundle(const std::string& path, int& size);

    // Driver

    using Driver::createRGBImage;

    Point2D ScaleData() const override { return scale_; }
    void SetScaleData(const Point2D& scale) override { scale_ = scale; }
    float DeltaTimeSEC() const override;
    float TotalTimeSEC() const override;
    int ScreenWidth() const override;
    int ScreenHeight() const override;
    void BindCanvas(const Ref<Canvas>& canvas) override { canvas_ = canvas; }
    /// Tries the redirected path, then the path itself.
    Ref<Image> createImage(const std::string& resource) override;
    Ref<Image> createImage(ByteView imageData) override;
    /// Decodes the rest of the stream.
    Ref<Image> createImage(Stream& stream);
    Ref<Image> createRGBImage(std::span<const uint32_t> rgba, int width, int height) override;
    Ref<TextLayer> createTextLayer(const std::string& text, float size, FontStyle style) override;
    bool testTextLineBreak(const std::string& text, float size, FontStyle style, int borderTime, float testWidth,
                           float& realWidth, float& realHeight) override;
    std::unique_ptr<VertexBuffer> createVertexBuffer(int capacity) override;
    void Assert(bool condition, const std::string& message) override;
    void OpenIME(const Ref<UITextInput>& input) override;
    void CloseIME() override;
    bool IsIMEOpenFor(const UITextInput& input) const override;

private:
    bool HandOn(bool (Canvas::*phase)(float x, float y));

    std::unique_ptr<KilnGraphics> graphics_;
    Ref<Canvas> canvas_;
    Point2D scale_{1, 1};
    /// A press was handed on, and its release was not yet.
    bool pointerIsDown_ = false;
};

}  // namespace tarvex::ui
