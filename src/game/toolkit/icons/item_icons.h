#pragma once

#include <array>

#include "game/toolkit/icons/quality_box.h"

namespace tarvex::data {
class HeroConfig;
}

// The icons of items, equipment, drops and formation buffs. The numbers in their names are sizes.
namespace tarvex::ui {

/// What the item icons share: a count and a "plus" frame, either of which a kind may lack.
class ItemIcon : public VxUIQualityBox {
public:
    Ref<UELabel> mLblNum;
    /// For the caller's use.
    Ref<data::HeroConfig> Hero;

    virtual void SetNum(int count) { SetNumText(NumberText(count)); }
    std::string NumText() const { return mLblNum ? mLblNum->Text() : ""; }
    /// Also shows the label.
    virtual void SetNumText(const std::string& text);
    void SetNumColor(uint32_t rgba);
    void SetNumFontSize(int size);
    /// Shows the frame of an advancement or break level.
    virtual void SetHeadQualityImg(int qColor, int qualityLevel, int breakLevel);

protected:
    using VxUIQualityBox::VxUIQualityBox;

    /// For kinds that show no count for a single item.
    void SetNumOfSeveral(int count);

    Ref<UEImageBox> plusFrame_;
};

/// An icon with a row of five stars for equipment.
class EquipmentIcon : public ItemIcon {
public:
    using Stars = std::array<Ref<UEImageBox>, 5>;

    /// The mark of what a hero wears, a tick, and a reminder that scripts show.
    Ref<UEImageBox> img_yizhuangbei, img_gou, img_tixing;

    /// Equipment also shows its stars. Any other item leaves the row as it is.
    void SetItem(const Ref<data::Item>& item);
    void ShowStar(bool flag) { starRow_->SetVisible(flag); }
    const Ref<UECanvas>& StarRow() const { return starRow_; }
    const Stars& GetStars() const { return stars_; }

    void setYizhuangbeiShow(bool value);
    bool XuanzhongGouShow() const { return img_gou && img_gou->Visible(); }
    void SetXuanzhongGouShow(bool value);

protected:
    struct StarImages {
        const char *folder, *lit, *dark;
    };

    EquipmentIcon(const Parts& parts, std::string_view starRow, const StarImages& images);

private:
    Ref<UECanvas> starRow_;
    Stars stars_;
    StarImages starImages_;
};

/// The icon of bags and lists. Its count has a background, shown whenever there is a text.
class VxUIIcon88 final : public EquipmentIcon {
public:
    VxUIIcon88();

    /// 0 and 1 hide the label, but not a background that is showing.
    void SetNum(int count) override;
    void SetNumText(const std::string& text) override;
    void SetHeadQualityImg(int qColor, int qualityLevel, int breakLevel) override;
    void HideImgTbia() { plusFrame_->SetVisible(false); }
    void setBaseScale(float size);
    void showName(const std::string& name);

    /// The strengthening level: in the count's place, or on a panel of its own.
    void ShowStrenthLvl(int strengthLevel);
    void ShowStrenthLvlOld(int strengthLevel);
    void HideStrenthLvl() { levelPanel_->SetVisible(false); }
    void SetStrengthIdentify(bool value);

private:
    void UpdateCountBackground();

    Ref<UECanvas> levelPanel_;
};

class VxUIIcon108 final : public EquipmentIcon {
public:
    VxUIIcon108();
};

class VxUIIcon72 final : public EquipmentIcon {
public:
    Ref<UECanvas> cavLevel;

    VxUIIcon72();

    void SetNum(int count) override { SetNumOfSeveral(count); }
    /// Below 1 there is none.
    void SetLevel(int level);
    void SetAllExpectedSize(float width, float height) override;
};

class VxUIIcon58 final : public ItemIcon {
public:
    VxUIIcon58();
};

class VxUIItemNumIcon final : public ItemIcon {
public:
    VxUIItemNumIcon();
};

class VxUIShadowIcon108 final : public ItemIcon {
public:
    VxUIShadowIcon108();
};

class VxUIShadowIcon88 final : public ItemIcon {
public:
    VxUIShadowIcon88();
};

class VxUIShadowIcon64 final : public ItemIcon {
public:
    VxUIShadowIcon64();
};

class VxUIShadowIcon44 final : public ItemIcon {
public:
    VxUIShadowIcon44();

    void SetJiaImage(int color, int qlevel, int breakLevel) { SetHeadQualityImg(color, qlevel, breakLevel); }
};

/// An icon over a line of text.
class VxUITextIcon80 final : public ItemIcon {
public:
    VxUITextIcon80();

    void SetNum(int count) override { SetNumOfSeveral(count); }
    void SetDesc(const std::string& desc, uint32_t color);

private:
    Ref<UELabel> name_;
};

class VxUIScaleIcon88 final : public VxUIClickableQualityBox {
public:
    VxUIScaleIcon88();

    void SetNum(int count);

private:
    Ref<UELabel> count_;
};

void DescribeItemIcons();

}  // namespace tarvex::ui
