/*
 * Paints system-font text into textures, copies pixel blocks between textures, reads storage sizes
 * and ties the device keyboard to a UI text input. Opening the keyboard goes through a persistent
 * component, while closing and querying look that component up and do nothing if there is none.
 * While a keyboard is open, the component's frame update keeps three texts in step: the input's,
 * the keyboard's and the one remembered from the last frame. A close by the UI and a keyboard that
 * closes by itself end in the same finishing step.
 */
#include "ui/render/driver/kiln_platform.h"

#include "app/kiln_singleton.h"
#include "core/log/engine_log.h"
#include "core/util/numbers.h"
#include "platform/device/device.h"
#include "platform/device/text_block.h"
#include "platform/engine/input/input.h"
#include "platform/engine/input/text_entry.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/render/texture.h"
#include "ui/core/components/ui_text_input.h"

namespace tarvex::ui {
namespace {

using engine::Input;

constexpr int kBlankSide = 8;

// ---- Text ----

device::TextStyle ToDeviceStyle(const SysFontStyle& font) {
    using enum FontStyle;
    // Each flag below names the styles that contain it: bold italic, for instance, sets bold and
    // italic but leaves underline off.
    const auto isOneOf = [&](auto... styles) { return ((font.style == styles) || ...); };
    const bool all = font.style == STYLE_BOLD_ITALIC_UNDERLINED;
    return {.typeface = {.size = font.fontSize,
                         .bold = all || isOneOf(STYLE_BOLD, STYLE_BOLD_UNDERLINED, STYLE_BOLD_ITALIC),
                         .italic = all || isOneOf(STYLE_ITALIC, STYLE_ITALIC_UNDERLINED, STYLE_BOLD_ITALIC)},
            .underline = all || isOneOf(STYLE_UNDERLINED, STYLE_BOLD_UNDERLINED, STYLE_ITALIC_UNDERLINED),
            .outlinePasses = font.borderTime};
}

// ---- Pixels ----

/// The part of a run of pixels that lies inside a side of a texture.
struct Run {
    // The end is added in 64 bits, so a large length cannot overflow, and is clamped to no less
    // than the start, so the count is never negative. With from 6, length 10 and side 8, the end
    // 16 is cut to 8 and the count is 2.
    Run(int from, int length, int side)
        : start(std::clamp(from, 0, side)),
          count(static_cast<int>(std::clamp<int64_t>(int64_t{from} + length, start, side)) - start) {}

    // Must stay declared before `count`, whose initializer reads it.
    int start;
    int count;
};

// ---- The keyboard ----

engine::TextEntry::Kind ConvertKeyBoardType(UITextInput::KeyBoardType type) {
    switch (type) {
        case UITextInput::KeyBoardType::NumberPad: return engine::TextEntry::Kind::Number;
        case UITextInput::KeyBoardType::PhonePad: return engine::TextEntry::Kind::Phone;
        default: return engine::TextEntry::Kind::Any;
    }
}

/// Carries what is typed on the keyboard into one input at a time.
class KilnPlatformAndroidTextInput final : public engine::Component {
public:
    /// Null until the keyboard has been opened.
    static KilnPlatformAndroidTextInput* Find() {
        return Singleton<engine::Handle<KilnPlatformAndroidTextInput>>::Get().Get();
    }

    /// An input that was still being edited is not finished.
    void Open(const Ref<UITextInput>& input) {
        if (input->IsDispose()) return;
        // The frame update refreshes the current input alone, so the earlier one would keep
        // showing its unfinished composition.
        if (const Ref<UITextInput> earlier = LiveInput()) earlier->SetComposition({});
        input_ = input;
        // Starts equal to the input's text, so the next update does not mistake the old text for a
        // change.
        text_ = input->Text();
        input->FadeTextField(true);
        keyboard_ = engine::TextEntry::Open(text_, ConvertKeyBoardType(input->InputType()), input->MutlipleLine());
    }

    // Compares identity, not content. Once the input is destroyed or `Finish` has run, the weak
    // reference yields null and nothing matches.
    bool IsEditing(const UITextInput& input) const { return input_.Lock().get() == &input; }

    void Finish() {
        // Everything is let go of first, because the input's callback may open the keyboard again.
        const Ref<UITextInput> input = LiveInput();
        input_.reset();
        if (keyboard_) {
            // `keyboard_` is already null while the entry closes, and a second `Finish` finds
            // nothing left to close.
            std::exchange(keyboard_, nullptr)->Close();
            Input::SetCompositionPoint(std::nullopt);
        }
        // The keyboard is closed even if its input is gone or disposed, but then nobody is told of
        // the finish.
        if (!input) return;
        input->SetComposition({});
        input->FadeTextField(false);
        input->SetInputFinish(input->Text());
    }

private:
    void OnUpdate() override {
        // Keeps the entry alive through this update, as the calls into the input below may replace
        // or clear `keyboard_`.
        const Ref<engine::TextEntry> keyboard = keyboard_;
        if (!keyboard) return;
        const Ref<UITextInput> input = LiveInput();
        // What a form has suggested meanwhile is edited in place of what was typed.
        if (input && input->Text() != text_) return Open(input);
        // If "ab" was remembered, the keyboard holds "ab#" and the input accepts just "ab", then
        // all three texts end up as "ab".
        if (input && keyboard->Text() != text_) {
            text_ = input->Accept(keyboard->Text());
            // Or the player would have to delete refused characters that were never shown.
            keyboard->SetText(text_);
            if (!input->IsDispose()) input->SetText(text_);
        }
        // If the input's reaction closed or reopened the keyboard, the rest would act on a session
        // that is over.
        if (keyboard != keyboard_) return;
        // Comes after the text was carried over, so what was typed just before the keyboard closed
        // still reaches the input.
        if (!input || !keyboard->IsOpen()) return Finish();
        input->SetComposition(Input::Composition());
        PlaceInputMethod(*input);
    }

    /// In every frame, as the input may be on its way into view.
    static void PlaceInputMethod(const UITextInput& input) {
        // The input's bottom-left corner. The UI counts y from the top and the composition point
        // from the bottom: on a screen 1080 high, 300 becomes 780.
        const auto below = input.LocalToGlobal(Point2D(0, input.Height()));
        if (below) Input::SetCompositionPoint(engine::Vec2(below->x, engine::Screen::Size().y - below->y));
    }

    Ref<UITextInput> LiveInput() const {
        const Ref<UITextInput> input = input_.Lock();
        return input && !input->IsDispose() ? input : nullptr;
    }

    // Weak, so that an open keyboard does not keep a removed input alive.
    Weak<UITextInput> input_;
    /// What it and the keyboard held after the last frame.
    std::string text_;
    Ref<engine::TextEntry> keyboard_;
};

}  // namespace

RenderedText DummyKilnPlatform::BlankText() {
    return {MakeRef<engine::Texture>(engine::Picture(kBlankSide, kBlankSide)), kBlankSide, kBlankSide};
}

bool DummyKilnPlatform::TestTextLineBreak(const std::string&, const SysFontStyle&, float, Size2D& real) {
    // The same size that `BlankText` reports, so measuring and rendering agree.
    real = {kBlankSide, kBlankSide};
    return false;
}

RenderedText KilnPlatformAndroid::SysFontTexture(const std::string& text, const SysFontStyle& style,
                                                 const std::optional<Size2D>& expectSize) {
    try {
        const device::TextBlock block(text, ToDeviceStyle(style), expectSize ? ToInt(expectSize->width) : 0);
        // A text without width still gets a texture one pixel wide, and that raised width is also
        // the one reported.
        const int width = std::max(block.Width(), 1);
        const int height = block.Height();
        return {MakeRef<engine::Texture>(block.Paint(style.fontColor, style.borderColor, width, height)), width,
                height};
    } catch (const Exception&) {
        EngineLog::Error(">>>KilnPlatformAndroid.SysFontTexture Failed<<< " + text);
        return DummyKilnPlatform::BlankText();
    }
}

bool KilnPlatformAndroid::TestTextLineBreak(const std::string& text, const SysFontStyle& style, float testWidth,
                                            Size2D& real) {
    const device::TextBlock unwrapped(text, ToDeviceStyle(style));
    real = {static_cast<float>(unwrapped.Width()), static_cast<float>(unwrapped.Height())};
    if (real.width <= testWidth) return false;
    // Laid out a second time because wrapped lines may end short of the limit. A text exactly as
    // wide as `testWidth` has already returned as fitting.
    real.width = static_cast<float>(device::TextBlock(text, ToDeviceStyle(style), ToInt(testWidth)).Width());
    return true;
}

void KilnPlatformAndroid::CopyPixels(engine::Texture& src, int sx, int sy, int sw, int sh, engine::Texture& dst, int dx,
                                     int dy) {
    const Run fromX(sx, sw, src.Width()), fromY(sy, sh, src.Height());
    const Run toX(dx, sw, dst.Width()), toY(dy, sh, dst.Height());
    // The tighter side decides: 10 columns pasted at x 60 of a texture 64 wide are cut to 4.
    const engine::PixelRect block{fromX.start, fromY.start, std::min(fromX.count, toX.count),
                                  std::min(fromY.count, toY.count)};
    if (block.width == 0 || block.height == 0) return;
    CatchAndLog("CopyPixels", [&] { dst.Paste(src.Read(), block, toX.start, toY.start); });
}

void KilnPlatformAndroid::OpenIME(const Ref<UITextInput>& input) {
    app::PersistentComponent<KilnPlatformAndroidTextInput>("Keyboard").Open(input);
}

void KilnPlatformAndroid::CloseIME() {
    if (auto* keyboard = KilnPlatformAndroidTextInput::Find()) keyboard->Finish();
}

bool KilnPlatformAndroid::IsIMEOpenFor(const UITextInput& input) const {
    const auto* keyboard = KilnPlatformAndroidTextInput::Find();
    return keyboard && keyboard->IsEditing(input);
}

int64_t KilnPlatformAndroid::GetAvaliableSpace(const std::string& path) {
    return device::Device::FreeBytes(path);
}

int64_t KilnPlatformAndroid::GetTotalSpace(const std::string& path) {
    return device::Device::TotalBytes(path);
}

}  // namespace tarvex::ui
