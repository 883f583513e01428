/*
 * Draws a value from 0 to 1 as a progress skin over the component's own drawing, either as a bar
 * cut off at the fill or as a sector of a dial. Setting the percent, orientation or skin clears
 * the cached fill rectangle, and the next drawing of a bar computes it again through `FilledPart`.
 * The text is a child made by `InitTextField`, which must run before the calls that go through
 * `Field`.
 */
#include "ui/core/components/ui_gauge.h"

#include <utility>

#include "core/text/number_text.h"

namespace tarvex::ui {

using enum UIGauge::GAUGE_ORIENTATION;

void UIGauge::SetPercent(float percent) {
    if (percent < 0 || percent > 1) {
        throw ArgumentException("percent value out of range :[0,1] value  = " + NumberText(percent));
    }
    percent_ = percent;
    filled_.reset();
}

void UIGauge::SetOrientation(GAUGE_ORIENTATION orientation) {
    if (std::exchange(orientation_, orientation) != orientation) filled_.reset();
}

void UIGauge::SetPTLayer(const Ref<UILayout>& skin) {
    if (!skin) throw ArgumentException("ptLayout can not be null!");
    progress_ = skin;
    filled_.reset();
}

void UIGauge::InitTextField(const std::string& text, int fontSize, FontStyle style) {
    field_ = MakeRef<UITextField>(text, fontSize, style);
    AddChild(field_);
}

UITextField& UIGauge::Field() const {
    if (!field_) throw InvalidOperationException("Plz InitTextField befor you use it");
    return *field_;
}

void UIGauge::SetTextAnchor(Anchor anchor) {
    Field().SetAnchor(anchor);
    Field().PlaceIn(Width(), Height());
}

void UIGauge::SetShowText(bool show) {
    if (field_) field_->SetVisible(show);
}

void UIGauge::setSize(float w, float h) {
    UICompment::setSize(w, h);
    if (field_) field_->PlaceIn(w, h);
}

// The two reversed directions also move the origin: at 200 wide and 0.25, right to left gives x =
// 150 and width 50, while left to right gives x = 0 and width 50.
Rectangle2D UIGauge::FilledPart() const {
    const float w = Width();
    const float h = Height();
    switch (orientation_) {
        case eLEFT_2_RIGHT: return {0, 0, w * percent_, h};
        case eRIGHT_2_LEFT: return {w * (1 - percent_), 0, w * percent_, h};
        case eTOP_2_BOTTOM: return {0, 0, w, h * percent_};
        case eBOTTOM_2_TOP: return {0, h * (1 - percent_), w, h * percent_};
    }
    return {};
}

void UIGauge::Draw(Graphics& g) {
    UICompment::Draw(g);
    if (!progress_) return;
    if (type_ == GAUGE_TYPE::eCircle) {
        // At 0.25 the sector ends at 90 degrees, or at -90 for `eRIGHT_2_LEFT`.
        progress_->RenderCircle(g, 0, percent_ * (orientation_ == eRIGHT_2_LEFT ? -360.0f : 360.0f));
        return;
    }
    if (!filled_) filled_ = FilledPart();
    // The progress image keeps its scale and is cut off at the edge of the fill.
    progress_->RenderRegion(g, *filled_, *filled_);
}

void UIGauge::Dispose() {
    if (progress_) std::exchange(progress_, {})->Dispose();
    UICompment::Dispose();
}

}  // namespace tarvex::ui
