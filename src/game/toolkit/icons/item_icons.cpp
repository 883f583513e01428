/*
 * Builds the item icons, which differ mostly in their layout and in the names of its parts. Each
 * constructor names the basic parts to the box and then fills shared members such as `mLblNum` and
 * `plusFrame_`, through which the common setters work; a kind may leave some of them unset.
 * Equipment icons add a row of stars, which `SetItem` lights from the item's record. The last part
 * registers the classes for scripts, the two shared bases ahead of the kinds built on them.
 */
#include "game/toolkit/icons/item_icons.h"

#include "app/assets/loader_utils.h"
#include "core/reflection/describe.h"
#include "core/reflection/lifetimes.h"
#include "core/util/numbers.h"
#include "game/data/items/equips_item_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/helpers/vx_ui_ext.h"

namespace tarvex::ui {
namespace {

std::string LevelText(int level) {
    // Level 5 gives "Lv.5".
    return "Lv." + NumberText(level);
}

}  // namespace

// ---- ItemIcon ----

void ItemIcon::SetNumText(const std::string& text) {
    PutText(mLblNum, text);
    // The label is shown even for an empty text.
    ShowPart(mLblNum, true);
}

void ItemIcon::SetNumOfSeveral(int count) {
    SetNumText(NumberText(count));
    // This must follow `SetNumText`, which always shows the label. A count of 1 or less is thus
    // written but stays hidden.
    ShowPart(mLblNum, count > 1);
}

void ItemIcon::SetNumColor(uint32_t rgba) {
    // Some kinds, `VxUIShadowIcon108` for one, set no count label in their constructor, hence the
    // check.
    if (mLblNum) mLblNum->SetTextColor(rgba);
}

void ItemIcon::SetNumFontSize(int size) {
    if (mLblNum) mLblNum->SetFontSize(size);
}

void ItemIcon::SetHeadQualityImg(int qColor, int qualityLevel, int breakLevel) {
    // `PlusImage` chooses the picture from all three values. Kinds whose constructor sets no
    // `plusFrame_`, such as `VxUITextIcon80`, have no frame of their own to put it in.
    ShowImage(plusFrame_, PlusImage(qColor, qualityLevel, breakLevel));
}

// ---- EquipmentIcon ----

EquipmentIcon::EquipmentIcon(const Parts& parts, std::string_view starRow, const StarImages& images)
    : ItemIcon(parts), starRow_(RequireUI<UECanvas>(*Root(), starRow)), starImages_(images) {
    // Neither the row nor the stars in it should react to touches.
    starRow_->SetEnable(false);
    starRow_->SetEnableChildren(false);
    // Index 0 is "img_xing001". The fixed "00" suits indexes up to 8, as a tenth star would be
    // sought as "img_xing0010". A star that the layout lacks stays null, and `SetItem` skips it.
    for (int i = 0; i < Count(stars_); ++i) stars_[i] = Part<UEImageBox>("img_xing00" + NumberText(i + 1));
    img_yizhuangbei = Part<UEImageBox>("img_yizhuangbei");
    img_gou = Part<UEImageBox>("img_xuanzhong");
    img_tixing = Part<UEImageBox>("img_tixing");
}

void EquipmentIcon::SetItem(const Ref<data::Item>& item) {
    // The base comes first and handles every item; what follows concerns only equipment.
    ItemIcon::SetItem(item);
    const auto piece = As<data::EquipsItemData>(item);
    // An item of another type, or equipment without a record, gets no star update here.
    if (!piece || !piece->equipView) return;
    ShowStar(true);
    // Both images are loaded once, before the loop, and shared by all the stars.
    const Ref<Image> lit = app::LoaderUtils::LoadImage(starImages_.folder, starImages_.lit);
    const Ref<Image> dark = app::LoaderUtils::LoadImage(starImages_.folder, starImages_.dark);
    for (int i = 0; i < Count(stars_); ++i) {
        if (!stars_[i]) continue;
        // With 3 stars, indexes 0 to 2 are lit and the rest are dark. A value of 0 leaves all
        // dark, and one beyond the row's length lights them all.
        stars_[i]->Layout()->SetImage(i < piece->equipView->star ? lit : dark, SkinStyle::IMAGE_STYLE_BACK_4,
                                      kIconClip);
    }
}

void EquipmentIcon::setYizhuangbeiShow(bool value) {
    ShowPart(img_yizhuangbei, value);
}

void EquipmentIcon::SetXuanzhongGouShow(bool value) {
    ShowPart(img_gou, value);
}

// ---- VxUIIcon88 ----

VxUIIcon88::VxUIIcon88()
    : EquipmentIcon({.layout = "common/ui_common_tubiao8888",
                     .container = "cav_tubiao8888",
                     .picture = "img_tb8888",
                     .frame = "img_tb8888kuang",
                     .marker = "img_tb8888suipian",
                     .highlight = "img_tb8888zhong"},
                    "cav_tb8888xing", {"/commontv/", "ui_common_xingxing", "ui_common_xingxing01"}),
      levelPanel_(RequireUI<UECanvas>(*Root(), "cav_tb8888di")) {
    baseY = 4;
    // `UpdateCountBackground` reads this label, so it has to be in place before any count or
    // quality is set.
    mLblNum = EmptiedLabel("lbl_tb8888shu");
    img_numback = Part<UEImageBox>("img_tb8888shudi");
    // Both names stand for the same image box, so a change made through one shows in the other.
    mImgQualityKuang = plusFrame_ = HiddenImage("img_tb8888jia");
    levelPanel_->SetEnableChildren(false);
    levelPanel_->SetTouchPassHere(true);
}

void VxUIIcon88::SetNum(int count) {
    // Every count but 0 and 1 takes this way, negative ones included. Those two are still written
    // to the label, which is then hidden.
    if (count != 0 && count != 1) return SetNumText(NumberText(count));
    PutText(mLblNum, NumberText(count));
    ShowPart(mLblNum, false);
}

void VxUIIcon88::SetNumText(const std::string& text) {
    ItemIcon::SetNumText(text);
    // The background follows the label's visibility, so it is updated only after the base has
    // shown the label.
    UpdateCountBackground();
}

void VxUIIcon88::UpdateCountBackground() {
    // The background needs a label that is both visible and filled. After `SetNumText` with an
    // empty text the label is visible, yet the background is hidden.
    ShowPart(img_numback, !NumText().empty() && mLblNum->Visible());
}

void VxUIIcon88::SetHeadQualityImg(int qColor, int qualityLevel, int breakLevel) {
    ItemIcon::SetHeadQualityImg(qColor, qualityLevel, breakLevel);
    // The count's background takes its colour from the quality, so it changes here together with
    // the "plus" frame; whether it shows still depends on the label.
    PutImage(img_numback, CountBackground(qColor));
    UpdateCountBackground();
}

void VxUIIcon88::setBaseScale(float size) {
    ScaleEvenly(*Root(), size);
}

void VxUIIcon88::showName(const std::string& name) {
    // The panel and its label are looked up at each call, as names are not part of what the
    // constructor prepares.
    ShowPart(GetUI("cav_tb8888name"), true);
    PutText(Part<UELabel>("lbl_name"), name);
}

void VxUIIcon88::ShowStrenthLvl(int strengthLevel) {
    // The level goes into the count's label, so it replaces a count, and a later count replaces
    // it.
    SetNumText(LevelText(strengthLevel));
}

void VxUIIcon88::ShowStrenthLvlOld(int strengthLevel) {
    // Here the level has a panel and a label of its own, so it can stand beside a count, unlike
    // with `ShowStrenthLvl`.
    levelPanel_->SetVisible(true);
    PutText(Part<UELabel>("lbl_tb8888dj02"), LevelText(strengthLevel));
}

void VxUIIcon88::SetStrengthIdentify(bool value) {
    ShowPart(GetUI("img_tb8888tx"), value);
}

// ---- The other kinds ----

VxUIIcon108::VxUIIcon108()
    : EquipmentIcon({.layout = "common/ui_common_tubiao108108",
                     .container = "cav_touying108108",
                     .shadow = "img_ty108108di",
                     .picture = "img_ty108108",
                     .frame = "img_ty108108kuang",
                     .marker = "img_ty108108suipian"},
                    "cav_tb108108xing", {"/common/", "ui_common_zhuangliangxing", "ui_common_zhuanganxing"}) {
    // Parts are sought within the icon's own layout, so kinds can reuse names: `VxUIShadowIcon108`
    // also has a "cav_touying108108", but in another layout.
    mLblNum = EmptiedLabel("lbl_shuliang");
    plusFrame_ = HiddenImage("img_ty108108jia");
}

VxUIIcon72::VxUIIcon72()
    : EquipmentIcon({.layout = "common/ui_common_tubiao7272",
                     .container = "cav_tubiao7272",
                     .shadow = "img_tb7272di",
                     .picture = "img_tb7272",
                     .frame = "img_tb7272kuang",
                     .marker = "img_tb7272suipian",
                     .highlight = "img_tb7272zhong"},
                    "cav_tb7272xing", {"/common/", "ui_common_zhuangliangxing", "ui_common_zhuanganxing"}),
      cavLevel(Part<UECanvas>("cav_dengji")) {
    mLblNum = EmptiedLabel("lbl_tb7272shu");
    plusFrame_ = HiddenImage("img_tb7272jia");
}

void VxUIIcon72::SetLevel(int level) {
    // A level of 0 or less hides the panel and leaves the old text in it, which the next positive
    // level overwrites.
    ShowPart(cavLevel, level > 0);
    if (level > 0) PutText(Part<UELabel>("lbl_dengji"), NumberText(level));
}

void VxUIIcon72::SetAllExpectedSize(float width, float height) {
    // The ratios are taken before the base resizes the icon. The "plus" frame is not among the
    // parts named to the box, so it is stretched separately with them.
    const Point2D ratios = RatiosFor(width, height);
    EquipmentIcon::SetAllExpectedSize(width, height);
    Stretch(plusFrame_, ratios.x, ratios.y);
}

VxUIIcon58::VxUIIcon58()
    : ItemIcon({.layout = "common/ui_common_tubiao5858",
                .container = "cav_tubiao5858",
                .picture = "img_tb5858",
                .frame = "img_tb5858kuang",
                .marker = "img_suipian",
                .highlight = "img_tbzhong"}) {
    // This size derives from `ItemIcon` directly, so it has no star row, and equipment shown on it
    // gets no stars.
    mLblNum = EmptiedLabel("lbl_tbshu");
    plusFrame_ = HiddenImage("img_tb5858jia");
}

VxUIItemNumIcon::VxUIItemNumIcon()
    : ItemIcon({.layout = "lueduo/ui_lueduo_lueduo_hecheng005",
                .container = "cav_tubiao8888",
                .picture = "img_tb8888",
                .frame = "img_tb8888kuang",
                .marker = "img_tb8888suipian",
                .highlight = "img_tb8888zhong"}) {
    // Most part names match those of `VxUIIcon88`, but the layout is another one, and there the
    // count's label is called "lbl_shuliang".
    mLblNum = EmptiedLabel("lbl_shuliang");
    plusFrame_ = HiddenImage("img_tb8888jia");
}

VxUIShadowIcon108::VxUIShadowIcon108()
    : ItemIcon({.layout = "common/ui_common_touying108108",
                .container = "cav_touying108108",
                .shadow = "img_ty108108di",
                .picture = "img_ty108108",
                .frame = "img_ty108108kuang",
                .marker = "img_ty108108suipian"}) {}

VxUIShadowIcon88::VxUIShadowIcon88()
    : ItemIcon({.layout = "common/ui_common_touying8888",
                .container = "cav_touying8888",
                .shadow = "img_ty8888di",
                .picture = "img_ty8888",
                .frame = "img_ty8888kuang",
                .marker = "img_ty8888suipian"}) {
    // There is a count but no "plus" frame in this kind, while the two smaller shadow icons have
    // the frame and no count label.
    mLblNum = EmptiedLabel("lbl_tb8888shu");
}

VxUIShadowIcon64::VxUIShadowIcon64()
    : ItemIcon({.layout = "common/ui_common_touying6464",
                .container = "cav_touying6464",
                .shadow = "img_ty6464di",
                .picture = "img_ty6464",
                .frame = "img_ty6464kuang",
                .marker = "img_ty6464suipian"}) {
    // Taken with `Part` rather than `HiddenImage`, so until an image is set the frame is as
    // visible as the layout makes it.
    plusFrame_ = Part<UEImageBox>("img_ty6464jia");
}

VxUIShadowIcon44::VxUIShadowIcon44()
    : ItemIcon({.layout = "common/ui_common_touying4444",
                .container = "cav_touying4444",
                .shadow = "img_ty4444di",
                .picture = "img_ty44444",
                .frame = "img_ty4444kuang",
                .marker = "img_ty4444suipian"}) {
    plusFrame_ = Part<UEImageBox>("img_ty4444jia");
}

VxUITextIcon80::VxUITextIcon80()
    : ItemIcon({.layout = "chongzhi/ui_chongzhi_neirong002",
                .container = "cav_tubiao7272",
                .shadow = "img_tb7272di",
                .picture = "img_tb7272",
                .frame = "img_tb7272kuang",
                .marker = "img_tb7272suipian"}),
      name_(EmptiedLabel("lbl_daojuming")) {
    // `mLblNum` belongs to `ItemIcon`, and a constructor's initialiser list can name only the
    // class's own members and its bases, so it is assigned here, unlike `name_`.
    mLblNum = EmptiedLabel("lbl_tb7272shu");
}

void VxUITextIcon80::SetDesc(const std::string& desc, uint32_t color) {
    name_->SetText(desc);
    // The colour is set along with each text, so none carries over from the description before.
    name_->SetTextColor(color);
}

VxUIScaleIcon88::VxUIScaleIcon88()
    : VxUIClickableQualityBox({.layout = "common/ui_common_suofang8888",
                               .container = "cav_sf8888",
                               .shadow = "img_sf8888di",
                               .picture = "img_sf8888",
                               .frame = "img_sf8888kuang",
                               .marker = "img_sf8888suipian"},
                              "cav_suofang"),
      count_(EmptiedLabel("lbl_tb8888shu")) {}

void VxUIScaleIcon88::SetNum(int count) {
    // Unlike `VxUIIcon88`, this icon shows every count, 0 and 1 as well.
    count_->SetText(NumberText(count));
    count_->SetVisible(true);
}

// ---- Scripts ----

namespace {

void DescribeBases() {
    // What is listed here reaches every kind whose description names `ItemIcon` or `EquipmentIcon`
    // as its base, so the kinds add only what is their own.
    Class<ItemIcon, VxUIQualityBox>("ItemIcon")
        .Field("mLblNum", &ItemIcon::mLblNum)
        .Field("Hero", &ItemIcon::Hero)
        .Property("NumText", &ItemIcon::NumText, &ItemIcon::SetNumText)
        .WriteOnly("Num", &ItemIcon::SetNum)
        .WriteOnly("NumColor", &ItemIcon::SetNumColor)
        .WriteOnly("NumFontSize", &ItemIcon::SetNumFontSize)
        .Method("SetHeadQualityImg", &ItemIcon::SetHeadQualityImg)
        // Scripts call these two on kinds that have no shadow.
        .Method("HideShadow", [](ItemIcon&) {})
        .Method("hideYinying", [](ItemIcon&) {});

    using T = EquipmentIcon;
    Class<T, ItemIcon>("EquipmentIcon")
        .Field("img_yizhuangbei", &T::img_yizhuangbei)
        .Field("img_gou", &T::img_gou)
        .Field("img_tixing", &T::img_tixing)
        .Property("XuanzhongGouShow", &T::XuanzhongGouShow, &T::SetXuanzhongGouShow)
        .Method("SetItem", &T::SetItem)
        .Method("ShowStar", &T::ShowStar)
        .Method("GetStars", [](T& self) { return Live(self.GetStars()); })
        .Method("setYizhuangbeiShow", &T::setYizhuangbeiShow);
}

}  // namespace

void DescribeItemIcons() {
    // The bases come first, since the classes below refer to them.
    DescribeBases();
    Class<VxUIIcon88, EquipmentIcon>("VxUIIcon88")
        .Method("setBaseScale", &VxUIIcon88::setBaseScale)
        .Method("showName", &VxUIIcon88::showName)
        .Method("ShowStrenthLvl", &VxUIIcon88::ShowStrenthLvl)
        .Method("ShowStrenthLvlOld", &VxUIIcon88::ShowStrenthLvlOld)
        .Method("HideStrenthLvl", &VxUIIcon88::HideStrenthLvl)
        .Method("SetStrengthIdentify", &VxUIIcon88::SetStrengthIdentify)
        .Method("HideImgTbia", &VxUIIcon88::HideImgTbia);
    // The star row has only a getter, so scripts can work with the row but cannot put another in
    // its place.
    Class<VxUIIcon72, EquipmentIcon>("VxUIIcon72")
        .Field("cavLevel", &VxUIIcon72::cavLevel)
        .Property("cav_tb7272xing", &VxUIIcon72::StarRow)
        .WriteOnly("Level", &VxUIIcon72::SetLevel);
    // A kind that adds no members still needs its entry, which ties its name to the base's members
    // for scripts.
    Class<VxUIIcon108, EquipmentIcon>("VxUIIcon108");
    Class<VxUIIcon58, ItemIcon>("VxUIIcon58");
    Class<VxUIItemNumIcon, ItemIcon>("VxUIItemNumIcon");
    Class<VxUIShadowIcon108, ItemIcon>("VxUIShadowIcon108");
    Class<VxUIShadowIcon88, ItemIcon>("VxUIShadowIcon88");
    Class<VxUIShadowIcon64, ItemIcon>("VxUIShadowIcon64");
    Class<VxUIShadowIcon44, ItemIcon>("VxUIShadowIcon44").Method("SetJiaImage", &VxUIShadowIcon44::SetJiaImage);
    Class<VxUITextIcon80, ItemIcon>("VxUITextIcon80").Method("SetDesc", &VxUITextIcon80::SetDesc);
    // This one is not an `ItemIcon`, so it inherits no `Num` and has to list its own.
    Class<VxUIScaleIcon88, VxUIClickableQualityBox>("VxUIScaleIcon88").WriteOnly("Num", &VxUIScaleIcon88::SetNum);
}

}  // namespace tarvex::ui
