#pragma once

#include "ui/core/graphics/text_layer.h"
#include "ui/render/graphics/kiln_image.h"

namespace tarvex::ui {

/// A text that the platform's system font renders into a texture of its own, again only after it has changed.
class KilnTextLayer final : public TextLayer {
public:
    KilnTextLayer(std::string text, FontStyle style, float size);

    /// Renders the text if it has changed. An empty one gives up its texture and keeps the last size.
    void Refresh();
    Ref<Image> GetBuffer() override;
    /// The last rendering, or nothing. Unlike an image's, its pixels lie in the texture's bottom-left corner.
    const Ref<KilnImage>& Rendered() const { return buffer_; }
    void Dispose() override;

private:
    Ref<KilnImage> buffer_;
};

}  // namespace tarvex::ui
