/*
 * Shows a picture in a frame coloured by quality, with optional marker, highlight, shadow and
 * count background, and exposes all this to scripts. The constructor looks the parts up by name,
 * and later calls skip those that the layout lacks. SetItem finds out the kind of item and passes
 * its icon and quality on to SetImage and SetQuality, which may also be called directly. Sizing
 * works with ratios to the picture's present size, so its calls accumulate. The clickable variant
 * adds a press handler that shares a switch with the box.
 */
#include "game/toolkit/icons/quality_box.h"

#include "app/assets/loader_utils.h"
#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "core/reflection/describe.h"
#include "core/util/numbers.h"
#include "game/data/constants.h"
#include "game/data/formation/formation_buff_item.h"
#include "game/data/items/equips_item_data.h"
#include "game/data/items/item_data.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/props_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "ui/core/actions/timed_actions.h"
#include "ui/core/graphics/image.h"

namespace tarvex::ui {
namespace {

using app::LoaderUtils;
using data::Constants;
using data::QualityMapConfigManager;

constexpr int kFrameClip = 20;
constexpr Point2D kPulseScale{1.05f, 1.05f};
constexpr float kPressedScale = 0.9f;

}  // namespace

// The container and shadow are looked up in root_, so root_ must stay declared before them. An
// element of another type than the one asked for counts as lacking. Parts has no names for
// mImgQualityKuang and img_numback; they stay empty until a kind of icon assigns them.
VxUIQualityBox::VxUIQualityBox(const Parts& parts)
    : root_(LoadRoot("/ui_edit/xml/tarvex/" + std::string(parts.layout) + ".gui.xml")),
      container_(Part<UECanvas>(parts.container)),
      shadow_(Part<UEImageBox>(parts.shadow)) {
    root_->SetLocation(0, 0);
    mImgDisplay = Part<UEImageBox>(parts.picture);
    mImgQuality = Part<UEImageBox>(parts.frame);
    mImgFlag = Part<UEImageBox>(parts.marker);
    img_xuanzhong = Part<UEImageBox>(parts.highlight);
    AddChild(root_);
}

// Hidden whatever the layout says, so the image appears only once something shows it.
Ref<UEImageBox> VxUIQualityBox::HiddenImage(std::string_view name) const {
    const auto image = RequireUI<UEImageBox>(*root_, name);
    image->SetVisible(false);
    return image;
}

// Clears any text that the layout came with.
Ref<UELabel> VxUIQualityBox::EmptiedLabel(std::string_view name) const {
    const auto label = RequireUI<UELabel>(*root_, name);
    label->SetText("");
    return label;
}

// ---- What it shows ----

Ref<Image> VxUIQualityBox::PlusImage(int quality, int qualityLevel, int breakLevel) {
    return QualityMapConfigManager::Instance().GetPlusImage(quality, qualityLevel, breakLevel);
}

Ref<Image> VxUIQualityBox::CountBackground(int quality) {
    // Only the quality matters here, so both levels are passed as 0.
    return QualityMapConfigManager::Instance().GetItemNumImage(quality, 0, 0);
}

// The number is kept for derived kinds, which read it through Quality(). The checks on the
// optional parts also spare looking up an image that nothing would show.
void VxUIQualityBox::SetQuality(int quality) {
    quality_ = quality;
    SetQualityImage(
        QualityMapConfigManager::Instance().GetImageByQuality(static_cast<protocol::QualityColor>(quality)));
    if (mImgQualityKuang) ShowImage(mImgQualityKuang, PlusImage(quality, 0, 0));
    if (img_numback) PutImage(img_numback, CountBackground(quality));
}

// Takes an image that is already loaded, where SetImage loads one by folder and name.
void VxUIQualityBox::SetDisplayImage(const Ref<Image>& image) {
    if (mImgDisplay) mImgDisplay->Layout()->SetImage(image, SkinStyle::IMAGE_STYLE_BACK_4, kIconClip);
}

void VxUIQualityBox::SetQualityImage(const Ref<Image>& image) {
    if (mImgQuality) mImgQuality->Layout()->SetImage(image, SkinStyle::IMAGE_STYLE_BACK_4, kFrameClip);
}

void VxUIQualityBox::SetImage(const std::string& path, const std::string& name) {
    PutImage(mImgDisplay, LoaderUtils::LoadImage(path, name));
}

void VxUIQualityBox::ShowItem(const std::string& icon, int quality) {
    SetImage(Constants::PATH_ICON_ITEM, icon);
    SetQuality(quality);
}

// Tries one kind after another. An item whose config is missing matches no branch for its kind,
// and if no other fits, the box keeps its former look; a null item is logged and changes nothing
// either. This is not virtual: EquipmentIcon has a SetItem of its own, which a call through a
// reference to this class does not reach.
void VxUIQualityBox::SetItem(const Ref<data::Item>& item) {
    if (!item) return EngineLog::Error(WithScriptLine("The Item is Not exits . "));
    if (const auto props = As<data::PropsItemData>(item); props && props->propsConfig) {
        ShowItem(props->propsConfig->Icon, props->propsConfig->ColorId);
        UpdateFlag(props->propsConfig->ItemTypeID);
    } else if (const auto piece = As<data::EquipsItemData>(item); piece && piece->equipsConfig) {
        ShowItem(piece->equipsConfig->Icon, piece->equipsConfig->qColorId);
    } else if (const auto buff = As<data::FormationBuffItem>(item); buff && buff->config) {
        ShowItem(buff->config->icon, buff->config->QualityTypeInt());
    } else if (const auto drop = As<data::DropItemInfo>(item)) {
        ShowItem(drop->icon, drop->quality);
        // Only a drop of the default type has its props type looked at. For other drops, as for
        // equipment and buffs, the marker stays as it was, so whoever reuses a box for them has to
        // update it separately.
        if (drop->ItemType == protocol::ItemType::DefaultItemType) UpdateFlag(drop->PropsType);
    }
}

void VxUIQualityBox::UpdateFlag(const Ref<UEImageBox>& marker, int propsTypeInt) {
    using enum data::PropsType;
    const auto type = static_cast<data::PropsType>(propsTypeInt);
    // Hiding comes first, so the marker also stays hidden when the fragment image cannot be
    // loaded.
    ShowPart(marker, false);
    if (type == PROPS_TYPE_FRAGMENT || type == PROPS_TYPE_SOUL) {
        ShowImage(marker, LoaderUtils::LoadImage(Constants::PATH_COMMON, Constants::PATH_FRAGMENT));
    }
}

// The highlight's visibility doubles as the sign that the pulse is running. A repeated call with
// true therefore starts no second pulse, and the check has to come before SetVisible.
void VxUIQualityBox::setFocus(bool select) {
    if (!img_xuanzhong) return;
    if (!select) {
        // The pulse may be stopped at any point, for instance at a scale of 1.04, so scale and
        // place are put back by hand. A kind whose highlight does not rest at 0, 0 must set baseX
        // and baseY.
        img_xuanzhong->RemoveAction(ScaleAction::ACTIONTYPE, false);
        ScaleEvenly(*img_xuanzhong, 1);
        img_xuanzhong->SetLocation(baseX, baseY);
    } else if (!img_xuanzhong->Visible()) {
        StartPulse(*img_xuanzhong, kPulseScale);
    }
    img_xuanzhong->SetVisible(select);
}

void VxUIQualityBox::setSelectImgTexture(const std::string& texName, SkinStyle imgStyle, int size) {
    PutImage(img_xuanzhong, LoaderUtils::LoadImage(Constants::PATH_COMMON_TV, texName), imgStyle, size);
}

// The container is also the ClickableNode, so this hides the node that carries the screens'
// handlers.
void VxUIQualityBox::ChangeBaseVisible(bool flag) {
    ShowPart(container_, flag);
}

void VxUIQualityBox::SetShowShadow(bool show) {
    ShowPart(shadow_, show);
}

// The setting applies to single nodes, so the container, the root and the box each need it for a
// touch to get through.
void VxUIQualityBox::SetTouchPass(bool pass) {
    if (container_) container_->SetTouchPassHere(pass);
    root_->SetTouchPassHere(pass);
    SetTouchPassHere(pass);
}

// ---- Size and place ----

void VxUIQualityBox::SetOffset(float x, float y) {
    if (!container_) return;
    // A container of 100 by 100 with an offset of 10, 5 moves by that much, and the root becomes
    // 110 by 105, which just covers a container that started at 0, 0.
    MoveBy(container_, x, y);
    root_->setSize(container_->Width() + x, container_->Height() + y);
}

// Measured against the present size: a picture 88 wide that should become 44 gives 0.5, and asking
// for 44 again gives 1. Without a picture the ratios are 1, so nothing changes size. A picture of
// zero width gives 0 instead of a division by zero.
Point2D VxUIQualityBox::RatiosFor(float width, float height) const {
    if (!mImgDisplay) return {1, 1};
    return {DivideOrZero(width, mImgDisplay->Width()), DivideOrZero(height, mImgDisplay->Height())};
}

void VxUIQualityBox::SetExpectedSize(float width, float height) {
    const Point2D ratios = RatiosFor(width, height);
    SetExpectedScale(ratios.x, ratios.y);
}

void VxUIQualityBox::SetAllExpectedSize(float width, float height) {
    // Taken before anything is stretched, because stretching changes the size that they are
    // measured from.
    const Point2D ratios = RatiosFor(width, height);
    Stretch(root_, ratios.x, ratios.y);
    // Virtual, so a kind that scales further parts has them included here and in SetExpectedSize.
    SetExpectedScale(ratios.x, ratios.y);
}

// The root is left out, which is why SetAllExpectedSize stretches it separately. The marker and
// the highlight are not scaled here either.
void VxUIQualityBox::SetExpectedScale(float wRatio, float hRatio) {
    for (const auto& part : std::initializer_list<Ref<UICompment>>{mImgDisplay, mImgQuality, shadow_, container_}) {
        Stretch(part, wRatio, hRatio);
    }
}

// ---- VxUIClickableQualityBox ----

VxUIClickableQualityBox::VxUIClickableQualityBox(const Parts& parts, std::string_view pressNode)
    : VxUIQualityBox(parts), pressNode_(Part<UECanvas>(pressNode)) {
    // Here the container is required, though the base class can do without one. The handler
    // captures the shared switch and a weak node rather than the box itself, so it never reaches
    // into a destroyed box, and SetIsClickScale takes effect without attaching it again. If no
    // press node was named, the lock yields null and nothing shrinks.
    WatchPress(*RequireUI<UECanvas>(*Root(), parts.container),
               [shrinks = shrinks_, weak = Weak<UECanvas>(pressNode_)](bool pressed) {
                   const Ref<UECanvas> node = weak.Lock();
                   if (node && *shrinks) ScaleEvenly(*node, pressed ? kPressedScale : 1);
               });
}

// Works whether or not shrinking is switched on, while the handler leaves the scale alone when it
// is off.
void VxUIClickableQualityBox::ResetScale() {
    if (pressNode_) ScaleEvenly(*pressNode_, 1);
}

// The strings are the names that scripts use, so renaming a C++ member must not change them.
// SetQuality goes by two names, and UpdateFlag is registered both for a box and as a static
// function, with Overload choosing between them by parameters. OffsetX and OffsetY add to the
// position: assigning 5 twice moves the root by 10.
void VxUIQualityBox::Describe() {
    using T = VxUIQualityBox;
    Class<T, UICompment>("VxUIQualityBox")
        .Field("baseX", &T::baseX)
        .Field("baseY", &T::baseY)
        .Field("img_numback", &T::img_numback)
        .Field("img_xuanzhong", &T::img_xuanzhong)
        .Field("mImgDisplay", &T::mImgDisplay)
        .Field("mImgFlag", &T::mImgFlag)
        .Field("mImgQuality", &T::mImgQuality)
        .Field("mImgQualityKuang", &T::mImgQualityKuang)
        .Property("ClickableNode", &T::ClickableNode)
        .WriteOnly("TouchPass", &T::SetTouchPass)
        .WriteOnly("OffsetX", &T::SetOffsetX)
        .WriteOnly("OffsetY", &T::SetOffsetY)
        .WriteOnly("ShowShadow", &T::SetShowShadow)
        .Method("SetQuality", &T::SetQuality)
        .Method("SetQualityInt", &T::SetQuality)
        .Method("SetDisplayImage", &T::SetDisplayImage)
        .Method("SetQualityImage", &T::SetQualityImage)
        .Method("SetImage", &T::SetImage)
        .Method("SetItem", &T::SetItem)
        .Method("UpdateFlag", Overload<int>(&T::UpdateFlag))
        .StaticMethod("UpdateFlag", Overload<const Ref<UEImageBox>&, int>(&T::UpdateFlag))
        .Method("setFocus", &T::setFocus)
        .Method("setSelectImgTexture", &T::setSelectImgTexture)
        .Method("ChangeBaseVisible", &T::ChangeBaseVisible)
        .Method("GetUI", &T::GetUI)
        .Method("SetExpectedSize", &T::SetExpectedSize)
        .Method("SetAllExpectedSize", &T::SetAllExpectedSize)
        .Method("SetExpectedScale", &T::SetExpectedScale)
        .Method("SetOffset", &T::SetOffset);
    // Naming T as the base ties this class to the members registered above, so only its own two
    // are listed.
    Class<VxUIClickableQualityBox, T>("VxUIClickableQualityBox")
        .WriteOnly("IsClickScale", &VxUIClickableQualityBox::SetIsClickScale)
        .Method("ResetScale", &VxUIClickableQualityBox::ResetScale);
}

}  // namespace tarvex::ui
