#pragma once

#include <optional>

#include "game/toolkit/icons/quality_box.h"

namespace tarvex::data {
class HeroConfig;
class HeroData;
}  // namespace tarvex::data

namespace tarvex::ui {

class VxUIStars;

/// The name of the hero's head image, which changes once it has awakened.
const std::string& HeadImageOf(const data::HeroData& hero);
/// A row of small lit stars, not yet shown.
Ref<VxUIStars> MakeHeadStars(int count);

/// What the hero icons share: the head, and a row of lit stars that each kind places in its own way.
template <class Box>
class HeroHead : public Box {
public:
    const Ref<data::HeroData>& Hero() const { return hero_; }
    void SetHeroImageName(const std::string& name);
    /// Replaces the row; below 1 there is none.
    void SetStarNum(int count);
    void SetStarOffsetX(float dx);
    void SetStarOffsetY(float dy);
    /// Draws the head grey.
    void SetInactive(bool inactive);
    /// Always a `VxUIHeroIcon`, with only the head and the frame.
    Ref<DisplayNode> Clone() override;

protected:
    using Box::Box;

    /// Stores the hero, and shows its head, frame and stars. False when it has no record to show.
    bool ShowHero(const Ref<data::HeroData>& hero);
    /// Makes the row, and places it and the canvas, which has the icon's size.
    virtual Ref<VxUIStars> MakeStars(int count, UECanvas& canvas) = 0;

    Ref<data::HeroData> hero_;

private:
    std::string imageName_;
    Ref<UECanvas> starCanvas_;
    Ref<VxUIStars> stars_;
};

extern template class HeroHead<VxUIQualityBox>;
extern template class HeroHead<VxUIClickableQualityBox>;

/// A head that takes touches, and may wear a boss's badge.
class ClickableHeroIcon : public HeroHead<VxUIClickableQualityBox> {
public:
    void SetIsShowBossIcon(bool show);
    /// These two also hold for later badges.
    void SetBossIconSize(float width, float height);
    void SetBossIconPosition(float x, float y);
    /// Unlike the box's, it places the container rather than moving it.
    void SetOffset(float x, float y);

protected:
    using HeroHead::HeroHead;

private:
    Ref<UEImageBox> badge_;
    std::optional<Size2D> badgeSize_;
    std::optional<Point2D> badgePosition_;
};

/// The head of hero lists, formation slots and battle results.
class VxUIHeroIcon final : public ClickableHeroIcon {
public:
    Ref<UEImageBox> mImagePlus;
    /// For the caller's use.
    Ref<data::HeroConfig> HeroConfig;

    /// The hero is only stored: `SetHero` shows one.
    explicit VxUIHeroIcon(Ref<data::HeroData> hero = {});

    void SetHero(const Ref<data::HeroData>& hero);
    /// Unlike the box's, it also colours the "plus" frame and the label's background.
    void SetQuality(int quality);
    void SetHeadQualityImg(int qColor, int qualityLevel, int breakLevel);
    void SetNumText(const std::string& text);
    void SetIsRecommended(bool recommended);
    /// One of the frames that players choose for their own heads.
    void SetHeadFrame(const std::string& headFrame);
    void setBaseScale(float size);
    void setIconOffset(int x, int y);
    /// Also nudges the label, at every call.
    void SetExpectedScale(float wRatio, float hRatio) override;

private:
    Ref<VxUIStars> MakeStars(int count, UECanvas& canvas) override;

    Ref<UELabel> label_;
    Ref<UEImageBox> labelBackground_, headFrame_;
};

class VxUIHeroIcon108 final : public ClickableHeroIcon {
public:
    /// The hero is only stored.
    explicit VxUIHeroIcon108(Ref<data::HeroData> hero = {});

private:
    Ref<VxUIStars> MakeStars(int count, UECanvas& canvas) override;
};

/// The head of an owned hero, with its level. It is only for looking at.
class OwnedHeroIcon : public HeroHead<VxUIQualityBox> {
public:
    void SetHero(const Ref<data::HeroData>& hero);
    void setLevel(int level);
    void refreshLevel();

protected:
    OwnedHeroIcon(const Parts& parts, std::string_view level, std::string_view mark);

    virtual void ShowPlusFrame(const Ref<Image>& image) = 0;

private:
    Ref<VxUIStars> MakeStars(int count, UECanvas& canvas) override;

    Ref<UELabel> level_;
    Ref<UEImageBox> mark_;
};

class VxUIMyHeroIcon final : public OwnedHeroIcon {
public:
    VxUIMyHeroIcon();

    void SetHeadQualityImg(int qColor, int qualityLevel, int breakLevel);

private:
    void ShowPlusFrame(const Ref<Image>& image) override;

    Ref<UEImageBox> plusFrame_;
};

class VxUIMyHeroIcon108 final : public OwnedHeroIcon {
public:
    VxUIMyHeroIcon108();

private:
    void ShowPlusFrame(const Ref<Image>& image) override;
};

void DescribeHeroIcons();

}  // namespace tarvex::ui
