/*
 * Gives widgets and models the textures of KilnImages. Text is first rendered to such an image and
 * then takes the same way as a picture, after which the widget's region and size are fitted to it.
 * A missing target or image is logged, and the call returns.
 */
#include "game/toolkit/scene/widget_pictures.h"

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "platform/engine/render/material.h"
#include "platform/engine/scene/entity.h"
#include "platform/widgets/sprite.h"
#include "ui/render/graphics/kiln_text_layer.h"

namespace tarvex::ui {

void WidgetPictures::SetWgtTextureForString(widgets::ImageBox* widget, const std::string& text, float size,
                                            uint32_t fontcolor, uint32_t borderColor) {
    KilnTextLayer layer(text, FontStyle::STYLE_BOLD, size);
    layer.SetFontColor(fontcolor);
    layer.SetBorderColor(borderColor);
    layer.Refresh();
    const Ref<KilnImage> image = layer.Rendered();
    if (!widget || !image) return Debuger::Log("SetWgtTextureForString has no widget or no text");
    // Has to come before the lines below: it sets the region of an ordinary picture, whose y they
    // then replace.
    SetWgtTexture(widget, image);
    // Rendered text lies at the bottom of its texture.
    widget->Region.y = 0;
    widget->Width = static_cast<float>(image->Width());
    widget->Height = static_cast<float>(image->Height());
}

void WidgetPictures::SetWgtTexture(widgets::ImageBox* widget, const Ref<Image>& image) {
    if (!widget) return Debuger::Log("SetWgtTexture has no widget");
    const Ref<KilnImage> picture = As<KilnImage>(image);
    // Both textures are assigned before the return for a missing picture, so an earlier one does
    // not stay on the widget. The region is then left as it was.
    widget->Image = picture ? picture->Texture() : nullptr;
    widget->Mask = picture ? picture->TextureMask() : nullptr;
    if (!picture) return Debuger::Log("image is null .");
    // With MaxU 0.75 and MaxV 0.5 the region is x 0, y 0.5, width 0.75 and height 0.5: the part
    // that touches the texture's top left corner.
    widget->Region = {0, 1 - picture->MaxV(), picture->MaxU(), picture->MaxV()};
}

void WidgetPictures::SetMainTexture(engine::Entity* target, const Ref<Image>& image) {
    auto* renderer = target ? target->Get<engine::Renderer>() : nullptr;
    const Ref<KilnImage> picture = As<KilnImage>(image);
    if (!renderer || !picture)
        return EngineLog::Error("SetWgtTexture target is null, target.renderer is null or Image is null .");
    renderer->OwnMaterial()->SetMainTexture(picture->Texture());
}

}  // namespace tarvex::ui
