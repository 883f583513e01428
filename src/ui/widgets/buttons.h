#pragma once

#include <string>
#include <vector>

#include "platform/widgets/buttons.h"
#include "platform/widgets/slider.h"
#include "platform/widgets/sprite.h"
#include "ui/widgets/control.h"

namespace tarvex::ui {

using widgets::Atlas;

/// A button of optional parts, which its template sets; an operation on a missing one does nothing. A part that is
/// asked to show while the button is hidden stays hidden.
class WgtExtraButton : public WgtExtraControl {
public:
    Handle<widgets::Label> labText;
    Handle<widgets::Sprite> sprBackground, sprFrame, sprSelect, sprQuality;
    Handle<widgets::Button> uiButton;
    /// These two are for callers to drive.
    Handle<widgets::ImageBox> texIcon;
    Handle<widgets::Slider> sliPercent;
    /// The background while it is disabled, if both are set.
    Ref<Atlas> disableAtlas;
    std::string disableSpriteName;

    void initialize() override;

    /// As if the player had clicked.
    void Click() { OnClick(); }

    void showText(bool show) { ShowPart(labText, show && isVisible); }
    void setText(const std::string& text);
    void showBackground(bool show) { ShowPart(sprBackground, show && isVisible); }
    void setBackground(const Ref<Atlas>& atlas, const std::string& spriteName);
    void showFrame(bool show) { ShowPart(sprFrame, show && isVisible); }
    void showFrame(bool show, engine::Color color);
    /// Without an atlas the frame keeps its own.
    void SetFrame(const std::string& spriteName, const Ref<Atlas>& atlas = {});
    void showSelect(bool show) { ShowPart(sprSelect, show && isVisible); }
    /// Also plays the icon's alpha tween.
    void showTexture(bool show);
    void setQualifyColor(engine::Color color);
    void showQuality(bool show) { ShowPart(sprQuality, show && isVisible); }
    void showQuality(const std::string& spriteName, bool show);

protected:
    void onEnable(bool enable) override;

private:
    void StoreBackground();

    Ref<Atlas> disableStoredAtlas_;
    std::string disableStoredSpriteName_;
};

/// The icon of an item or hero, with animated frame and overlay and a counter. It finds its parts by the names of its
/// children, and brings back those that are meant to be shown whenever it becomes visible.
class WgtExtraIconButton final : public WgtExtraButton {
public:
    Handle<widgets::Label> labPassive, labCount;
    Handle<Entity> countPoint;
    Handle<widgets::Sprite> countBG, countBGFX, sprOver, sprIcon, sprEquipmentTag, sprBG, sprBGFX;
    Handle<widgets::Flipbook> sprAniFrame, sprAniOver;

    void initialize() override;
    void onVisible(bool visible) override;

    bool isCountBackgroundShow() const { return isCountBGShow_; }
    bool IsIconShow() const { return isIconShow_; }
    widgets::Sprite* getIconSprite() const { return sprIcon.Get(); }
    widgets::Sprite* getBGSprite() const { return sprBG.Get(); }
    widgets::Sprite* getOverSprite() const { return sprOver.Get(); }
    widgets::Sprite* getFrameSprite() const { return sprFrame.Get(); }
    widgets::Label* getCountLabel() const { return labCount.Get(); }

    // Here the text is the counter, which keeps its size on a scaled button.
    void setCount(int count) { setText(std::to_string(count)); }
    void setText(const std::string& text);
    void showText(bool show);

    void setTextColor(engine::Color color);
    void setFrameColor(engine::Color color);
    void setOverColor(engine::Color color);
    void setBGColor(engine::Color color);

    void showPassive(bool show);
    void showEquipmentTag(bool show);
    /// Hides the icon unless both are given.
    void setIcon(const Ref<Atlas>& atlas, const std::string& spriteName);

    // An empty atlas or name leaves that as it is. The name is the prefix of the animation's sprites.
    using WgtExtraButton::showFrame;
    void showFrame(bool show, const Ref<Atlas>& atlas, const std::string& spriteName, int framesPerSecond);
    void showOver(bool show, const Ref<Atlas>& atlas, const std::string& spriteName, int framesPerSecond);

    // The picture changes only when both atlas and name are given.
    using WgtExtraButton::showBackground;
    void showBackground(bool show, const Ref<Atlas>& atlas, const std::string& spriteName);
    void showBackgroundFX(bool show, const Ref<Atlas>& atlas, const std::string& spriteName);
    void showCountBackground(bool show, const Ref<Atlas>& atlas, const std::string& spriteName);
    void showCountBackgroundFX(bool show, const Ref<Atlas>& atlas, const std::string& spriteName);

private:
    void ApplyFlags();

    bool isPassiveShow_ = false, isCountShow_ = false, isCountBGShow_ = false, isCountBGFXShow_ = false;
    bool isFrameShow_ = false, isOverShow_ = false, isIconShow_ = false, isEquipmentTagShow_ = false;
    bool isBGShow_ = false, isBGFXShow_ = false;
};

/// A head or item with numbered layers of overlays and texts. An index without a layer is ignored.
class WgtExtraIconButton2 final : public WgtExtraButton {
public:
    struct OverLayer {
        Handle<widgets::Sprite> spr;
        Handle<widgets::Flipbook> anim;
        bool isVisible = true;
    };

    struct TextLayer {
        Handle<widgets::Label> lab;
        bool isVisible = true;
    };

    /// The content, in either form.
    Handle<widgets::ImageBox> texContent;
    Handle<widgets::Sprite> sprContent;
    /// The decoration of a selected button.
    Handle<widgets::Sprite> sprDiWen;
    Handle<widgets::Sprite> sprQualityAdvance;
    Handle<widgets::ImageBox> headFrame;
    std::vector<OverLayer> overLayers;
    std::vector<TextLayer> txtLayers;

    void initialize() override;
    void starting() override;

    void showTextureContent(bool show);
    void showOverlayer(int index, bool show);
    void showTextlayer(int index, bool show);
    void showQualityAdvance(bool isShow) { ShowPart(sprQualityAdvance, isShow && isVisible); }
    void showQualityAdvance(const std::string& spriteName, bool show);
    void Selected(bool selected) { ShowPart(sprDiWen, selected); }

private:
    bool isContentVisible_ = true;
};

}  // namespace tarvex::ui
