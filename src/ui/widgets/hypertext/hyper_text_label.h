#pragma once

#include <string>
#include <vector>

#include "ui/widgets/hypertext/link_control.h"
#include "ui/widgets/hypertext/markup.h"

namespace tarvex::ui {

/// Shows marked-up text (markup.h) as labels and sprites under its entity, whose parent is a panel that it turns into
/// a scrolling viewport. Add link callbacks before setting the text: each link keeps a copy of them.
class HyperTextLabel : public engine::Component, public LinkCallbacks {
public:
    static constexpr int kLayer = 9;
    static constexpr engine::Color kGrey{0.7f, 0.7f, 0.7f, 1};

    Ref<widgets::Atlas> hyperImageAtlas;
    Ref<widgets::Font> font;
    /// The running colour: a colour switch changes it for good, also for later texts.
    engine::Color fontColor = kGrey;
    widgets::TextEffect fontEffect = widgets::TextEffect::None;
    engine::Color effectColor = kGrey;
    float wordSpacing = 0;
    /// Older lines are dropped.
    int maxLineNum = 30;
    /// Of the text, to the right and downwards.
    Vec2 positon{10};
    /// The size of the viewport; a default if either side is 0.
    Vec2 dialogbox{0};
    /// The width of a line.
    float remainingWidth = 400;
    float totalHeight = 0;

    Ref<widgets::Atlas> sliderButtonAtlas;
    std::string sliderButtonName, sliderBackgroundName;
    float sliderWidth = 20, sliderHeight = 20;
    engine::Color sliderButtonColor = kGrey, sliderBackgroundColor = kGrey;

    bool enabledHypertextColorOnHover = false;
    engine::Color hypertextColorOnHover;

    /// Both lay the whole text out anew. Broken markup throws, leaves the label blank and is not kept.
    void setText(const std::string& text);
    void appendText(const std::string& text) { setText(text_ + text); }
    /// Draws the present lines anew.
    void CreateHyperText();
    const std::vector<HyperTextLine>& lineList() const { return lines_; }

    /// Mends a box or line width that the template left unusable.
    void ApplyDefaults();

private:
    // What the two kinds differ in.
    virtual float DefaultLineWidth() const = 0;
    virtual float TextScale() const = 0;
    virtual float HalfTextScale() const = 0;
    virtual float LineGap() const = 0;
    virtual float FirstTop(const HyperTextLine& firstLine) const = 0;
    virtual WgtExtraHyperTextControl& AddControl(Entity& entity) const = 0;

    void OnDestroy() override { ClearCallbacks(); }
    void Clear();
    HyperTextMetrics Metrics() const;
    void DropOldLines();
    Entity& AddObject(const char* kind, int number, const HyperText& part, float top);
    void AddText(const HyperText& part, Entity& entity);
    void AddImage(const HyperText& part, Entity& entity);
    void MakeTouchable(const HyperText& part, Entity& entity, Vec2 size, Vec3 shift);

    std::string text_;
    std::vector<HyperTextLine> lines_;
};

/// Has a text size of its own, and a gap between lines.
class WgtExtraHyperText final : public HyperTextLabel {
public:
    float fontSize = 14;

private:
    void OnCreate() override;
    void OnStart() override { ApplyDefaults(); }

    float DefaultLineWidth() const override { return 380; }
    float TextScale() const override { return fontSize; }
    float HalfTextScale() const override { return fontSize / 2; }
    float LineGap() const override { return 4; }
    float FirstTop(const HyperTextLine& firstLine) const override;
    WgtExtraHyperTextControl& AddControl(Entity& entity) const override {
        return entity.Add<WgtExtraHyperTextControl>();
    }
};

/// For logs: in the size of its font, without gaps. Its description has other names for several of the settings.
class WgtExtraHyperText2 final : public HyperTextLabel {
public:
    WgtExtraHyperText2() { remainingWidth = DefaultLineWidth(); }

private:
    void OnCreate() override;

    float DefaultLineWidth() const override { return 360; }
    float TextScale() const override;
    float HalfTextScale() const override { return std::floor(TextScale() / 2); }
    float LineGap() const override { return 0; }
    float FirstTop(const HyperTextLine&) const override { return -positon.y; }
    WgtExtraHyperTextControl& AddControl(Entity& entity) const override {
        return entity.Add<WgtExtraHyperTextControl2>();
    }
};

}  // namespace tarvex::ui
