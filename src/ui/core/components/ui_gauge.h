#pragma once

#include <optional>
#include <string>

#include "ui/core/components/ui_compment.h"
#include "ui/core/components/ui_text_field.h"

namespace tarvex::ui {

/// A progress bar or dial: a second skin drawn in part over the background, and an optional text. It takes no
/// touches. The filled part is worked out again only when the percent, orientation or progress skin is set.
class UIGauge : public UICompment {
public:
    enum class GAUGE_TYPE { eRectange, eCircle };
    enum class GAUGE_ORIENTATION { eLEFT_2_RIGHT, eRIGHT_2_LEFT, eTOP_2_BOTTOM, eBOTTOM_2_TOP };

    UIGauge() { IgnoreTouches(); }

    /// From 0 to 1; anything else throws.
    float Percent() const { return percent_; }
    void SetPercent(float percent);
    GAUGE_TYPE GaugeType() const { return type_; }
    void SetGaugeType(GAUGE_TYPE type) { type_ = type; }
    /// A dial runs anticlockwise for `eRIGHT_2_LEFT` and clockwise otherwise.
    GAUGE_ORIENTATION Orientation() const { return orientation_; }
    void SetOrientation(GAUGE_ORIENTATION orientation);
    /// The progress skin.
    void SetPTLayer(const Ref<UILayout>& skin);
    /// Only stored, for the game's use.
    bool ShowPercent() const { return showPercent_; }
    void SetShowPercent(bool show) { showPercent_ = show; }

    /// Gives the gauge its text. The operations from `Text` to `SetBorderTimes` throw before that.
    void InitTextField(const std::string& text, int fontSize, FontStyle style);
    bool HasTextField() const { return static_cast<bool>(field_); }
    std::string Text() const { return Field().Text(); }
    void SetText(const std::string& text) { Field().SetText(text); }
    void SetTextAnchor(Anchor anchor);
    void SetFontSize(int size) { Field().SetFontSize(size); }
    void SetTextColor(uint32_t rgba) { Field().SetFontColor(rgba); }
    void SetBorderColor(uint32_t rgba) { Field().SetBorderColor(rgba); }
    void SetBorderTimes(int passes) { Field().SetBorderTimes(passes); }
    bool ShowText() const { return field_ && field_->Visible(); }
    void SetShowText(bool show);

    void setSize(float w, float h) override;
    void Draw(Graphics& g) override;
    void Dispose() override;

private:
    UITextField& Field() const;
    Rectangle2D FilledPart() const;

    GAUGE_TYPE type_ = GAUGE_TYPE::eRectange;
    GAUGE_ORIENTATION orientation_ = GAUGE_ORIENTATION::eLEFT_2_RIGHT;
    float percent_ = 0.5f;
    bool showPercent_ = false;
    Ref<UILayout> progress_;
    std::optional<Rectangle2D> filled_;  ///< None until the next drawing works it out.
    Ref<UITextField> field_;
};

}  // namespace tarvex::ui
