#include "platform/widgets/sprite.h"

#include <array>
#include <set>

#include "core/log/engine_log.h"
#include "core/util/numbers.h"
#include "core/util/singleton.h"
#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/shader.h"
#include "platform/engine/render/texture.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/time.h"
#include "platform/widgets/shapes.h"

namespace tarvex::widgets {
namespace {

constexpr std::string_view kMaskShader = "iPhone/VxUI_ImageMask";
constexpr std::string_view kMaskProperty = "_MaskTex";

/// The corners of the three columns and rows into which two borders cut a rectangle.
std::array<Vec2, 4> Cuts(const Rect& rect, Vec2 low, Vec2 high) {
    const Vec2 from(rect.x, rect.y);
    const Vec2 to = from + Vec2(rect.width, rect.height);
    return {from, from + low, to - high, to};
}

Rect Cell(const std::array<Vec2, 4>& cuts, int column, int row) {
    return {cuts[column].x, cuts[row].y, cuts[column + 1].x - cuts[column].x, cuts[row + 1].y - cuts[row].y};
}

/// Once for each picture, since the sprite is drawn in every frame.
void ReportUnknown(const Sprite& sprite) {
    if (!sprite.Sheet || sprite.SpriteName.empty()) return;
    const std::string problem =
        fmt::format("The atlas {} has no sprite \"{}\"", sprite.Sheet->Name(), sprite.SpriteName);
    if (Singleton<std::set<std::string>>::Get().insert(problem).second) EngineLog::Warning(problem);
}

}  // namespace

Vec2 Sprite::ContentSize() const {
    return Shown() ? Shown()->size : Element::ContentSize();
}

void Sprite::AddShapes(Shapes& shapes, const PixelGrid&) const {
    const Atlas::Entry* entry = Shown();
    if (!entry) return ReportUnknown(*this);
    // Borders keep their size in the parent's units, so a sprite may as well be stretched by its entity's scale.
    const Vec2 scale = glm::max(glm::abs(Vec2(GetEntity().LocalScale())), Vec2(1));
    const Vec2 borders = glm::max(entry->borderLow + entry->borderHigh, Vec2(1));
    const Vec2 unitsPerPixel = glm::min(1.0f / scale, Vec2(Width, Height) / borders);
    const Vec2 uvPerPixel = Vec2(entry->uv.width, entry->uv.height) / entry->size;
    const auto areas = Cuts(Box(), entry->borderLow * unitsPerPixel, entry->borderHigh * unitsPerPixel);

    // Half a pixel in from the edge, so that stretching picks up nothing of the neighbours.
    auto uvs = Cuts(entry->uv, entry->borderLow * uvPerPixel, entry->borderHigh * uvPerPixel);
    const Vec2 lowest = uvs.front() + uvPerPixel / 2.0f;
    const Vec2 highest = uvs.back() - uvPerPixel / 2.0f;
    for (Vec2& uv : uvs) uv = glm::clamp(uv, lowest, highest);

    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            shapes.AddQuad(entry->texture, Cell(areas, column, row), Cell(uvs, column, row), SolidTint());
        }
    }
}

void Flipbook::SetPrefix(std::string prefix) {
    if (prefix != prefix_) framesPlayed_ = 0;
    prefix_ = std::move(prefix);
}

void Flipbook::OnUpdate() {
    Sprite* sprite = GetEntity().Get<Sprite>();
    if (!sprite || !sprite->Sheet || prefix_.empty()) return;
    const std::vector<std::string> names = sprite->Sheet->NamesStartingWith(prefix_);
    if (names.empty()) return;
    framesPlayed_ += engine::Time::Delta() * std::max(0.0f, FramesPerSecond);
    const auto frame = ToInt<size_t>(framesPlayed_);
    sprite->SpriteName = names[Loops ? frame % names.size() : std::min(frame, names.size() - 1)];
}

Ref<engine::Texture> ImageBox::Shown() const {
    const Ref<engine::Texture> texture = Image ? Image : SharedMaterial()->MainTexture();
    return texture && !texture->IsGone() ? texture : nullptr;
}

Vec2 ImageBox::ContentSize() const {
    const Ref<engine::Texture> texture = Shown();
    if (!texture) return Element::ContentSize();
    return Vec2(texture->Width(), texture->Height()) * Vec2(Region.width, Region.height);
}

void ImageBox::AddShapes(Shapes& shapes, const PixelGrid&) const {
    if (const Ref<engine::Texture> texture = Shown()) shapes.AddQuad(texture, Box(), Region, SolidTint());
}

void ImageBox::AdjustShading(engine::Shading& shading) const {
    if (!Mask) return;
    // A material may have a shader of its own for masks, such as the grey one.
    if (shading.shader->Name() == engine::shaders::kOverlay) shading.shader = &engine::Shader::Named(kMaskShader);
    shading.Set(kMaskProperty).texture = Mask;
}

}  // namespace tarvex::widgets
