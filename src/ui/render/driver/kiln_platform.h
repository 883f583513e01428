#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "core/util/ref.h"
#include "ui/core/graphics/color.h"
#include "ui/core/graphics/draw_types.h"

namespace tarvex::engine {
class Texture;
}

namespace tarvex::ui {

class UITextInput;

struct SysFontStyle {
    FontStyle style = FontStyle::STYLE_PLAIN;
    int fontSize = 1;
    uint32_t fontColor = Color::COLOR_WHITE;
    /// Outline passes.
    int borderTime = 0;
    uint32_t borderColor = Color::COLOR_NULL;
};

/// A text in the bottom-left corner of a texture.
struct RenderedText {
    Ref<engine::Texture> texture;
    int boundW = 0;
    int boundH = 0;
};

/// What the UI driver asks of the device that it runs on. Frame thread only.
class IKilnPlatform {
public:
    virtual ~IKilnPlatform() = default;

    /// Lines break at the expected width, if there is one.
    virtual RenderedText SysFontTexture(const std::string& text, const SysFontStyle& style,
                                        const std::optional<Size2D>& expectSize) = 0;
    /// True when the text is wider than `testWidth`. `real` is then its wrapped width, but still its unwrapped height.
    virtual bool TestTextLineBreak(const std::string& text, const SysFontStyle& style, float testWidth,
                                   Size2D& real) = 0;
    /// Copies as much of the block as lies in both textures. Rows count from the bottom. A failure is only logged.
    virtual void CopyPixels(engine::Texture& src, int sx, int sy, int sw, int sh, engine::Texture& dst, int dx,
                            int dy) = 0;

    virtual void OpenIME(const Ref<UITextInput>& input) = 0;
    virtual void CloseIME() = 0;
    virtual bool IsIMEOpenFor(const UITextInput& input) const = 0;

    /// In bytes, of the volume that holds the path.
    virtual int64_t GetAvaliableSpace(const std::string& path) = 0;
    virtual int64_t GetTotalSpace(const std::string& path) = 0;
};

/// In force until a real platform is chosen: every text is a small blank, and storage never runs out.
class DummyKilnPlatform final : public IKilnPlatform {
public:
    static RenderedText BlankText();

    RenderedText SysFontTexture(const std::string&, const SysFontStyle&, const std::optional<Size2D>&) override {
        return BlankText();
    }
    bool TestTextLineBreak(const std::string&, const SysFontStyle&, float, Size2D& real) override;
    void CopyPixels(engine::Texture&, int, int, int, int, engine::Texture&, int, int) override {}
    void OpenIME(const Ref<UITextInput>&) override {}
    void CloseIME() override {}
    bool IsIMEOpenFor(const UITextInput&) const override { return false; }
    int64_t GetAvaliableSpace(const std::string&) override { return INT64_MAX; }
    int64_t GetTotalSpace(const std::string&) override { return INT64_MAX; }
};

/// The phone, as `platform/device` and the engine's text entry stand in for it.
class KilnPlatformAndroid final : public IKilnPlatform {
public:
    /// A text that is too large for a texture is logged and becomes a small blank.
    RenderedText SysFontTexture(const std::string& text, const SysFontStyle& style,
                                const std::optional<Size2D>& expectSize) override;
    bool TestTextLineBreak(const std::string& text, const SysFontStyle& style, float testWidth, Size2D& real) override;
    void CopyPixels(engine::Texture& src, int sx, int sy, int sw, int sh, engine::Texture& dst, int dx,
                    int dy) override;
    void OpenIME(const Ref<UITextInput>& input) override;
    void CloseIME() override;
    bool IsIMEOpenFor(const UITextInput& input) const override;
    int64_t GetAvaliableSpace(const std::string& path) override;
    int64_t GetTotalSpace(const std::string& path) override;
};

}  // namespace tarvex::ui
