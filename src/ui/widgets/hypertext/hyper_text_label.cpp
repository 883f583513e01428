/*
 * Turns marked-up text into engine objects: the text is parsed and laid out in lines, and the
 * texts and images of those lines become child entities with a label or a sprite. setText runs the
 * whole path, while CreateHyperText repeats only its last step from the stored lines. Both count
 * on Clear to reset totalHeight, which grows as lines are drawn and is then read by the viewport.
 * The two concrete kinds supply sizes and gaps, and put their viewport component on the parent
 * entity, which must exist.
 */
#include "ui/widgets/hypertext/hyper_text_label.h"

#include <fmt/format.h>

#include "core/util/numbers.h"
#include "ui/widgets/hypertext/panel_control.h"

namespace tarvex::ui {
namespace {

using Link = WgtExtraHyperTextControl;

constexpr Vec2 kDefaultBox{420, 300};
constexpr float kNarrowestLine = 16;
/// A first line that is taller than this is moved down.
constexpr float kTallFirstLine = 20;
constexpr Vec3 kImageColliderShift{0.1f, -0.1f, -1};

/// Text is one unit high; its entity's scale gives it its size.
void SetTypeface(widgets::Label& label, const Ref<widgets::Font>& font) {
    label.Typeface = font;
    label.FontSize = 1;
    label.Markup = false;
}

}  // namespace

void HyperTextLabel::ApplyDefaults() {
    const bool unset = dialogbox.x == 0 || dialogbox.y == 0;
    // One side at 0 replaces both: 300 by 0 becomes 420 by 300, while 300.4 by 200.6 is rounded to
    // 300 by 201.
    dialogbox = unset ? kDefaultBox : Vec2(RoundToInt(dialogbox.x), RoundToInt(dialogbox.y));
    if (remainingWidth < kNarrowestLine) remainingWidth = DefaultLineWidth();
}

void HyperTextLabel::setText(const std::string& text) {
    Clear();
    lines_.clear();
    lines_ = partitionTextParts(analyzeText(text), Metrics());
    text_ = text;
    CreateHyperText();
}

void HyperTextLabel::Clear() {
    for (Entity* child : GetEntity().ChildList()) child->Destroy();
    totalHeight = 0;
}

HyperTextMetrics HyperTextLabel::Metrics() const {
    const auto ruler = MakeRef<widgets::Label>();
    SetTypeface(*ruler, font);
    // The ruler's text is one unit high, so its measures times the text scale are in the label's
    // units. The image function uses the label itself, so the metrics must not outlive it.
    return {remainingWidth, wordSpacing,
            [ruler, scale = TextScale()](std::string_view text) { return ruler->Measure(text) * scale; },
            [this](std::string_view spriteName) { return hyperImageAtlas->Get(spriteName).size; }};
}

void HyperTextLabel::DropOldLines() {
    // With 32 lines and a limit of 30 the first 2 go; a limit below 0 counts as 0 and drops them
    // all. Colours found in the dropped lines are carried into fontColor before the lines are
    // erased.
    const auto kept = lines_.end() - std::clamp(maxLineNum, 0, Count(lines_));
    for (auto line = lines_.begin(); line != kept; ++line) {
        for (const HyperText& part : line->textParts) {
            if (part.HasColor()) fontColor = part.fontColor;
        }
    }
    lines_.erase(lines_.begin(), kept);
}

void HyperTextLabel::CreateHyperText() {
    Clear();
    DropOldLines();
    if (lines_.empty()) return;
    const float firstTop = FirstTop(lines_.front());
    int made = 0;
    for (const HyperTextLine& line : lines_) {
        // A line lies below the one before by its own height, so that its images have room to rise.
        if (&line != &lines_.front()) totalHeight += line.maxHeight + LineGap();
        for (const HyperText& part : line.textParts) {
            if (part.normalImage) {
                AddImage(part, AddObject("image", made++, part, firstTop - totalHeight));
            } else if (part.displayText.empty() && part.HasColor()) {
                fontColor = part.fontColor;
            } else {
                AddText(part, AddObject("label", made++, part, firstTop - totalHeight));
            }
        }
    }
    totalHeight += lines_.front().maxHeight;
}

Entity& HyperTextLabel::AddObject(const char* kind, int number, const HyperText& part, float top) {
    Entity& entity = Entity::Create(fmt::format("{}{} {}", kind, number, part.lineIndex), &GetEntity());
    entity.SetLayer(kLayer);
    entity.SetLocalPosition({part.x + positon.x, top, 0});
    return entity;
}

void HyperTextLabel::AddText(const HyperText& part, Entity& entity) {
    entity.SetLocalScale({TextScale(), TextScale(), 0});
    auto& label = entity.Add<widgets::Label>();
    SetTypeface(label, font);
    label.Text = part.displayText;
    label.Tint = part.HasColor() ? part.fontColor : fontColor;
    label.Effect = fontEffect;
    label.EffectColor = effectColor;
    label.Pivot = widgets::Align::TopLeft;
    if (part.link) MakeTouchable(part, entity, label.PrintedSize(), Vec3(0));
}

void HyperTextLabel::AddImage(const HyperText& part, Entity& entity) {
    // A low image is centred on the text; a high one rises above the line.
    const float excess = part.height - TextScale();
    // For text 14 high, an image of 10 moves down by 2, and one of 30 moves up by 23, so that its
    // lower edge lies halfway down the text.
    entity.SetLocalPosition(entity.LocalPosition() +
                            engine::kUp * (excess < 0 ? excess / 2 : excess + HalfTextScale()));
    auto& sprite = entity.Add<widgets::Sprite>();
    sprite.Sheet = hyperImageAtlas;
    sprite.SpriteName = *part.normalImage;
    sprite.Pivot = widgets::Align::TopLeft;
    sprite.FitContent();
    Entity::Create(std::string(Link::kHoverPrefix) + part.hoverImage, &entity);
    Entity::Create(std::string(Link::kActivePrefix) + part.activeImage, &entity);
    MakeTouchable(part, entity, {sprite.Width, sprite.Height}, kImageColliderShift);
}

void HyperTextLabel::MakeTouchable(const HyperText& part, Entity& entity, Vec2 size, Vec3 shift) {
    // The box hangs down from the entity's origin, because labels and sprites here have their
    // pivot at the top left.
    AddBoxCollider(entity, {0, -size.y, size.x, size.y}).Center += shift;
    AddControl(entity).CopyCallbacks(*this);
    // The control looks for this child in its OnStart, so it has to be there by then.
    if (part.link) widgets::AddChild(entity, std::string(Link::kLinkPrefix) + *part.link);
}

void WgtExtraHyperText::OnCreate() {
    Require(GetEntity().Parent()).GetOrAdd<WgtExtraPanelControl>();
}

float WgtExtraHyperText::FirstTop(const HyperTextLine& firstLine) const {
    return firstLine.maxHeight > kTallFirstLine ? positon.y - firstLine.maxHeight : -positon.y;
}

void WgtExtraHyperText2::OnCreate() {
    ApplyDefaults();
    Require(GetEntity().Parent()).GetOrAdd<WgtExtraPanelControl2>();
}

float WgtExtraHyperText2::TextScale() const {
    return static_cast<float>((font ? font : widgets::Font::Default())->DefaultSize());
}

}  // namespace tarvex::ui
