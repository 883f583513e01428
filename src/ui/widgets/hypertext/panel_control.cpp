/*
 * Makes the panel around a hyper-text label a clipped viewport with slider bars. OnStart finds the
 * label and takes the visible size; on each fixed update AlignmentTable places the panel and makes
 * the bars it needs, and MoveText turns the slider values into the text's position. The wheel
 * changes the vertical slider's value rather than the text itself. The first kind moves the text
 * at every fixed update, the second only when scrollUpdated_ is set.
 */
#include "ui/widgets/hypertext/panel_control.h"

#include "ui/widgets/hypertext/hyper_text_label.h"
#include "ui/widgets/lists.h"

namespace tarvex::ui {
namespace {

using engine::Rect;
using widgets::Align;
using widgets::Slider;

constexpr int kTrackDepth = 1, kThumbDepth = 2;
// A stretched sprite is one unit in its own space and hangs from its top left corner, so its
// collider has to match that.
constexpr Rect kUnitBelowPivot{0, -1, 1, 1};

/// A sprite of one unit that its entity's scale stretches.
widgets::Sprite& AddSliderSprite(Entity& slider, const char* name, Vec2 topLeft, Vec2 size, int depth) {
    Entity& entity = widgets::AddChild(slider, name);
    entity.SetLocalPosition({topLeft, 0});
    entity.SetLocalScale({size, 1});
    auto& sprite = entity.Add<widgets::Sprite>();
    sprite.Width = sprite.Height = 1;
    sprite.Pivot = Align::TopLeft;
    sprite.Depth = depth;
    return sprite;
}

}  // namespace

engine::BoxCollider& AddBoxCollider(Entity& entity, const Rect& area) {
    auto& collider = entity.GetOrAdd<engine::BoxCollider>();
    // x and y are the lower left corner: an area of {0, -40, 100, 40} has its centre at 50, -20.
    collider.Center = {area.x + area.width / 2, area.y + area.height / 2, 0};
    collider.Size = {area.width, area.height, 1};
    return collider;
}

const HyperTextLabel& HyperTextViewport::Text() const {
    return *text_;
}

Vec2 HyperTextViewport::ContentSize() const {
    return {text_->remainingWidth, text_->totalHeight + text_->sliderHeight};
}

void HyperTextViewport::OnStart() {
    // A label must be in the tree by now, since its settings are read at once.
    text_ = GetEntity().GetInTree<HyperTextLabel>(engine::Search::All);
    // The label may start later than this.
    text_->ApplyDefaults();
    size_ = text_->dialogbox + Vec2(text_->sliderWidth, text_->sliderHeight);
    auto& panel = GetEntity().GetOrAdd<widgets::Panel>();
    panel.Clips = true;
    panel.Region = {0, -size_.y, size_.x, size_.y};
    AddBoxCollider(GetEntity(), panel.Region);
}

void HyperTextViewport::AlignmentTable() {
    if (!text_) return;
    const Entity* parent = GetEntity().Parent();
    const auto* anchor = parent ? parent->GetInParents<widgets::Anchor>() : nullptr;
    const Align side = anchor ? anchor->Side : Align::TopLeft;
    // Comes before the bars, which take over the panel's position when they are made.
    if (anchor) PlaceAt(side);
    if (text_->dialogbox.x < ContentSize().x) Rebuild(horizontal_, side, &HyperTextViewport::CreateHorizontalSlider);
    if (text_->dialogbox.y < ContentSize().y) Rebuild(vertical_, side, &HyperTextViewport::CreateVerticalSlider);
}

void HyperTextViewport::Rebuild(Bar& bar, Align side, Slider& (HyperTextViewport::*create)(Vec3)) {
    // A bar stays where it was made until the side changes.
    if (bar.slider && bar.builtFor == side) return;
    if (bar.slider) bar.slider->GetEntity().Destroy();
    bar = {(this->*create)(GetEntity().LocalPosition()), side};
}

Slider& HyperTextViewport::CreateHorizontalSlider(Vec3 position) {
    // The track lies right below the panel: with a panel of 440 by 320 and a bar height of 20 it
    // reaches from -320 down to -340.
    return CreateSlider("horizonthalSlider", position,
                        {0, -size_.y - text_->sliderHeight, size_.x, text_->sliderHeight});
}

Slider& HyperTextViewport::CreateVerticalSlider(Vec3 position) {
    Slider& slider = CreateSlider("verticalSlider", position, {size_.x, -size_.y, text_->sliderWidth, size_.y});
    slider.Direction = widgets::Fill::Downward;
    slider.SetValue(FirstVerticalValue());
    slider.GetEntity().Add<WgtExtraSliderScrollControl>();
    return slider;
}

Slider& HyperTextViewport::CreateSlider(const char* name, Vec3 position, const Rect& track) {
    // The bar is a sibling of the panel, so the panel's local position serves for it unchanged.
    Entity& entity = Entity::Create(name, GetEntity().Parent());
    entity.SetLayer(HyperTextLabel::kLayer);
    entity.SetLocalPosition({position.x, position.y, 0});
    AddBoxCollider(entity, track);
    widgets::AddChild(entity, "foreground");

    const Vec2 topLeft(track.x, track.y + track.height);
    auto& background = AddSliderSprite(entity, "background", topLeft, {track.width, track.height}, kTrackDepth);
    auto& thumb = AddSliderSprite(entity, "thumb", topLeft, {text_->sliderWidth, text_->sliderHeight}, kThumbDepth);
    background.Sheet = thumb.Sheet = text_->sliderButtonAtlas;
    background.SpriteName = text_->sliderBackgroundName;
    background.Tint = text_->sliderBackgroundColor;
    thumb.SpriteName = text_->sliderButtonName;
    thumb.Tint = text_->sliderButtonColor;
    AddBoxCollider(thumb.GetEntity(), kUnitBelowPivot).Center.z = -1;

    auto& slider = entity.Add<Slider>();
    slider.Thumb = thumb;
    return slider;
}

void HyperTextViewport::OnScroll(float delta) {
    Slider* slider = sliderV();
    if (!slider || !text_ || !GetEntity().IsActive() || text_->totalHeight <= size_.y) return;
    slider->SetValue(slider->Value() - scrollWheelFactor * delta);
    OnScrolled();
}

void HyperTextViewport::MoveText() {
    if (!text_ || (!sliderH() && !sliderV())) return;
    const Vec2 values(sliderH() ? -sliderH()->Value() : 0, sliderV() ? sliderV()->Value() : 0);
    Entity& text = text_->GetEntity();
    // With a totalHeight of 500, a box height of 300 and a slider height of 20, the vertical range
    // is 520 - 320 = 200, so a value of 0.5 raises the text by 100. The position is worked out
    // afresh each time, so repeated calls do not add up.
    text.SetLocalPosition({values * (ContentSize() - size_), text.LocalPosition().z});
}

void WgtExtraPanelControl::OnFixedUpdate() {
    AlignmentTable();
    MoveText();
}

void WgtExtraPanelControl::PlaceAt(Align side) {
    const Vec2 shares = widgets::SharesOf(side);
    const Vec2 box = Text().dialogbox;
    const float roomForSlider = shares.x == 1 ? 2 * Text().sliderWidth : 0;
    // For shares of 1 and 0, a box of 420 by 300 and sliders of 20, the panel goes to -460, 340;
    // shares of 0 and 1 leave it at 0, 0.
    GetEntity().SetLocalPosition(
        {-shares.x * box.x - roomForSlider, (1 - shares.y) * (box.y + 2 * Text().sliderHeight), 0});
}

void WgtExtraPanelControl2::OnFixedUpdate() {
    AlignmentTable();
    if (std::exchange(scrollUpdated_, false)) MoveText();
}

}  // namespace tarvex::ui
