#pragma once

#include <optional>
#include <string>

#include "platform/widgets/label.h"
#include "platform/widgets/sprite.h"
#include "ui/widgets/component.h"

namespace tarvex::ui {

/// A number that counts towards a new value, while a second label flashes the change. Changes that follow each other
/// within two seconds flash as their sum.
class WgtExtraAnimNumLabel final : public WgtExtraComponent {
public:
    /// Unless set, the one beside it. Its text in the template is the first value.
    Handle<widgets::Label> label;
    Handle<widgets::Label> animLabel;
    /// One unit square, and scaled to lie behind the change.
    Handle<widgets::Sprite> sprGoldAnimBackground;
    std::string formatString = "{0:0}";
    /// Whether `label` follows the counting.
    bool isFixedUpdateLabel = true;

    void initialize() override;
    void starting() override;

    float getAnimSource() const { return source_; }
    float getAnimTarget() const { return target_; }
    float getTargetValue() const { return target_; }

    /// Without counting.
    void setValue(float value);
    // Counting takes `animTime` seconds, or less for a small change.
    void setAnimSourceValue(float value, float animTime);
    void setAnimTargetValue(float value, float animTime);
    void setDelayAnimTargetValue(float value, float inDelayStartAnimTime, float animTime);
    void showBackgroundOnAnimLabelTrigger();

private:
    void OnFixedUpdate() override;
    void ChooseSpeed(float animTime);
    void FlashChange(float shownChange);
    void ShowValue();

    float source_ = 0;
    float target_ = 0;
    float speed_ = 0;
    float delay_ = 0;
    /// The value before the present burst of changes, and the real time of the last of them.
    float sourceBackup_ = 0;
    double lastChangeTime_ = 0;
};

/// Holds the element beside it at a colour, which a clip may animate.
class WgtExtraAnimColor final : public engine::Component {
public:
    engine::Color color;

private:
    void OnFixedUpdate() override;
};

/// Reveals a label's text one character at a time, by scaled time, and then removes itself. Unless set up otherwise it
/// takes the label beside it, with the text that this has.
class WgtExtraTypeWriterEffect final : public engine::Component {
public:
    int charsPerSecond = 40;

    /// Without a text, the label's own. It goes on from the same position.
    void setup(widgets::Label* lab, const std::optional<std::string>& text = std::nullopt);

private:
    void OnUpdate() override;
    /// Moves past the next character, or a whole code in brackets, and says whether a longer pause follows.
    bool Advance();

    Handle<widgets::Label> label_;
    std::u32string text_;
    size_t offset_ = 0;
    double nextCharTime_ = 0;
};

/// A message on a background that grows with it. The template has children whose names hold "panel", "lab_text" and,
/// below "background", "spr_beijing", a sprite of one unit square. Transparent black leaves a colour as it is.
class NoticeBoard : public WgtExtraSubWidget {
public:
    void initialize() override;
    void starting() override;

    Entity* PanelTr() const { return panel_.Get(); }
    /// The message is shown when the board starts.
    void setup(std::string msg, engine::Color textColor, engine::Color backgroundColor);
    const std::string& getText() const { return msg_; }
    void setText(std::string text);
    void setTextColor(engine::Color textColor) { Paint(text_.Get(), textColor); }
    void setBackgroundColor(engine::Color backgroundColor) { Paint(background_.Get(), backgroundColor); }

protected:
    /// Given the width that the background has in the template.
    virtual float LeastWidth(float /*designedWidth*/) const { return 0; }
    virtual void OnPainted(widgets::Element& /*element*/) {}

private:
    void Paint(widgets::Element* element, engine::Color color);

    Handle<Entity> panel_;
    Handle<widgets::Label> text_;
    Handle<widgets::Sprite> background_;
    float designedWidth_ = 0;
    std::string msg_;
};

class WgtExtraQuestNoticeBoard final : public NoticeBoard {};

/// Never narrower than it was designed. Its colours also go to the parts' `WgtExtraAnimColor`, which would undo them.
class WgtExtraSystemBroadcastBoard final : public NoticeBoard {
    float LeastWidth(float designedWidth) const override { return designedWidth; }
    void OnPainted(widgets::Element& element) override;
};

}  // namespace tarvex::ui
