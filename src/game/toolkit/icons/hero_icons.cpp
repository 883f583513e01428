/*
 * Draws hero heads in several layouts, each with a picture, a quality frame and a row of stars,
 * and some with a level, a "plus" frame or a badge. The shared template keeps the hero, the
 * image's name and the star row, and leaves only the row's placing to the concrete icon through
 * `MakeStars`. Each `SetHero` goes through `ShowHero` first and stops if that finds no record, so
 * the code after it may read `heroView` freely. The last part gives scripts three of the icons.
 */
#include "game/toolkit/icons/hero_icons.h"

#include "app/assets/loader_utils.h"
#include "core/reflection/describe.h"
#include "game/data/constants.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/toolkit/controls/counters.h"
#include "game/toolkit/controls/skinning.h"

namespace tarvex::ui {
namespace {

using app::LoaderUtils;
using data::Constants;

/// Neighbouring stars overlap.
constexpr int kStarPadding = -5;

}  // namespace

const std::string& HeadImageOf(const data::HeroData& hero) {
    return hero.heroConfig->HeadIcon(hero.IsAwaken());
}

Ref<VxUIStars> MakeHeadStars(int count) {
    // The count is passed twice and the second image stays empty, since the row consists of lit
    // stars alone.
    const auto stars = MakeRef<VxUIStars>(count, count, 1.0f, kStarPadding, VxUIStars::DIRECTION_HORIZONTAL);
    stars->SetStarImages(LoaderUtils::LoadImage(Constants::PATH_COMMON, "ui_guanka_touxiangxing"), {});
    return stars;
}

// ---- HeroHead ----

template <class Box>
bool HeroHead<Box>::ShowHero(const Ref<data::HeroData>& hero) {
    // The hero is stored even when it is null or has no record. `Hero()` then returns it, while
    // the head, frame and stars of the one before stay on display.
    hero_ = hero;
    if (!hero || !hero->heroView) return false;
    SetStarNum(hero->heroView->star);
    SetHeroImageName(HeadImageOf(*hero));
    this->SetQuality(hero->Color());
    return true;
}

template <class Box>
void HeroHead<Box>::SetHeroImageName(const std::string& name) {
    imageName_ = name;
    // `this->` is needed because `Box` is a template parameter: the compiler does not look for a
    // plain name in such a base.
    this->SetImage(Constants::PATH_ICON_ITEM, name);
}

template <class Box>
void HeroHead<Box>::SetStarNum(int count) {
    // The old row goes before the count is looked at, so a count of 0 simply clears the stars, and
    // repeated calls never stack rows.
    if (const auto earlier = std::exchange(starCanvas_, {})) earlier->RemoveFromParent(true);
    stars_ = {};
    if (count <= 0) return;
    starCanvas_ = MakeRef<UECanvas>();
    // The size must be set before `MakeStars` runs, because the icons work out the row's place
    // from the canvas's width and height.
    starCanvas_->setSize(this->Bounds()->width, this->Bounds()->height);
    starCanvas_->SetEnable(false);  // It lies over the clickable node.
    this->Root()->AddChild(starCanvas_);
    stars_ = MakeStars(count, *starCanvas_);
    stars_->ShowAll(starCanvas_);
}

template <class Box>
void HeroHead<Box>::SetStarOffsetX(float dx) {
    // The shift is relative, so two calls with 5 move the row by 10. It is not remembered: the
    // next `SetStarNum` builds a row at its usual place.
    MoveBy(stars_, dx, 0);
}

template <class Box>
void HeroHead<Box>::SetStarOffsetY(float dy) {
    MoveBy(stars_, 0, dy);
}

template <class Box>
void HeroHead<Box>::SetInactive(bool inactive) {
    if (this->mImgDisplay) this->mImgDisplay->SetDisable(inactive);
}

template <class Box>
Ref<DisplayNode> HeroHead<Box>::Clone() {
    // The constructor only stores the hero, so quality and picture are copied from what this icon
    // shows now, not read from the record. A head that was set by image name alone can thus be
    // cloned too. No stars are made, as `SetStarNum` is not called.
    const auto copy = MakeRef<VxUIHeroIcon>(hero_);
    copy->SetQuality(this->Quality());
    copy->SetHeroImageName(imageName_);
    return copy;
}

// The template's members are defined in this source file, so each box type needs a line here and
// its `extern` twin in the header; without them, other sources that use it would not link.
template class HeroHead<VxUIQualityBox>;
template class HeroHead<VxUIClickableQualityBox>;

// ---- ClickableHeroIcon ----

void ClickableHeroIcon::SetIsShowBossIcon(bool show) {
    // The badge is built anew at each call, so showing it twice still leaves one.
    if (const auto earlier = std::exchange(badge_, {})) earlier->RemoveFromParent(true);
    if (!show) return;
    const Ref<Image> image = LoaderUtils::LoadImage(Constants::PATH_COMMON, "ui_guanka_boss");
    const Size2D size = badgeSize_.value_or(SizeOf(image));
    // Without a position of its own, the badge goes half the node's size to the left and up: for a
    // node of 80 by 80, to (-40, -40).
    const Point2D at = badgePosition_.value_or(Point2D(-ClickableNode()->Width() / 2, -ClickableNode()->Height() / 2));
    badge_ = MakeRef<UEImageBox>();
    PutImage(badge_, image);
    badge_->setSize(size.width, size.height);
    badge_->SetLocation(at.x, at.y);
    Root()->AddChild(badge_);
}

void ClickableHeroIcon::SetBossIconSize(float width, float height) {
    // The size is kept for badges made later, and a badge already on show changes at once.
    badgeSize_ = {width, height};
    if (badge_) badge_->setSize(width, height);
}

void ClickableHeroIcon::SetBossIconPosition(float x, float y) {
    badgePosition_ = {x, y};
    if (badge_) badge_->SetLocation(x, y);
}

void ClickableHeroIcon::SetOffset(float x, float y) {
    // This drops what `setIconOffset` has set, so that only the container's offset remains.
    ClickableNode()->SetLocation(0, 0);
    VxUIQualityBox::SetOffset(x, y);
}

// ---- VxUIHeroIcon ----

VxUIHeroIcon::VxUIHeroIcon(Ref<data::HeroData> hero)
    : ClickableHeroIcon({.layout = "common/ui_common_suofang8888",
                         .container = "cav_sf8888",
                         .shadow = "img_sf8888di",
                         .picture = "img_sf8888",
                         .frame = "img_sf8888kuang",
                         .marker = "img_sf8888suipian",
                         .highlight = "img_sf8888zhong"},
                        "cav_suofang"),
      mImagePlus(HiddenImage("img_sf8888jia")),
      label_(Part<UELabel>("lbl_wj8888dj")),
      labelBackground_(Part<UEImageBox>("img_wj8888djdi")),
      headFrame_(HiddenImage("img_touxiangkuang")) {
    constexpr float kUsualScale = 0.72f;
    // No head, frame or stars are drawn here. `HeroHead::Clone` counts on that, since it sets the
    // quality and the picture itself.
    hero_ = std::move(hero);
    baseX = -1;
    baseY = 5;
    setBaseScale(kUsualScale);
}

void VxUIHeroIcon::SetHero(const Ref<data::HeroData>& hero) {
    if (!ShowHero(hero)) return;
    const protocol::HeroView& view = *hero->heroView;
    // Hides the "plus" frame of the hero before, ahead of choosing the new one.
    ShowPart(mImagePlus, false);
    SetHeadQualityImg(view.qColor, view.qualityLevel, view.breakLevel);
}

void VxUIHeroIcon::SetQuality(int quality) {
    VxUIQualityBox::SetQuality(quality);
    // A bare quality brings no levels with it, so both count as 0; `SetHero` passes the real ones
    // from the record.
    SetHeadQualityImg(quality, 0, 0);
}

void VxUIHeroIcon::SetHeadQualityImg(int qColor, int qualityLevel, int breakLevel) {
    // The "plus" frame depends on all three values, the label's background on the colour alone.
    ShowImage(mImagePlus, PlusImage(qColor, qualityLevel, breakLevel));
    PutImage(labelBackground_, CountBackground(qColor));
}

void VxUIHeroIcon::SetNumText(const std::string& text) {
    PutText(label_, text);
    // Both parts are shown whatever the text is, even an empty one.
    ShowPart(label_, true);
    ShowPart(labelBackground_, true);
}

void VxUIHeroIcon::SetIsRecommended(bool recommended) {
    ShowPart(GetUI("img_tuijian"), recommended);
}

void VxUIHeroIcon::SetHeadFrame(const std::string& headFrame) {
    ShowImage(headFrame_, LoaderUtils::LoadImage(Constants::PATH_SYS_HEAD, headFrame));
}

void VxUIHeroIcon::setBaseScale(float size) {
    ScaleEvenly(*Root(), size);
}

void VxUIHeroIcon::setIconOffset(int x, int y) {
    // The position is absolute within the container, so repeated calls do not add up.
    ClickableNode()->SetLocation(static_cast<float>(x), static_cast<float>(y));
}

void VxUIHeroIcon::SetExpectedScale(float wRatio, float hRatio) {
    ClickableHeroIcon::SetExpectedScale(wRatio, hRatio);
    // The "plus" frame is not among the parts named to the box in the constructor, so it has to be
    // stretched here.
    Stretch(mImagePlus, wRatio, hRatio);
    if (!label_) return;
    MoveBy(label_, 1, 13);
    MoveBy(labelBackground_, 5, 13);
}

Ref<VxUIStars> VxUIHeroIcon::MakeStars(int count, UECanvas& canvas) {
    constexpr float kStarScale = 0.7f;
    const auto stars = MakeRef<VxUIStars>(count, count, kStarScale, kStarPadding, VxUIStars::DIRECTION_HORIZONTAL);
    stars->SetStarImages(LoaderUtils::LoadImage(Constants::PATH_COMMON_TV, "ui_common_xingxing"), {});
    // Centres the row: on a canvas 88 wide, a row of 48 starts at 20. The canvas itself then moves
    // 2 to the left, and the stars with it.
    stars->SetX((canvas.Width() - stars->Width()) / 2);
    canvas.SetLocation(-2, 0);
    return stars;
}

// ---- VxUIHeroIcon108 ----

VxUIHeroIcon108::VxUIHeroIcon108(Ref<data::HeroData> hero)
    : ClickableHeroIcon({.layout = "common/ui_common_wujiang108108",
                         .container = "cav_wujiang108108",
                         .shadow = "img_wj108108di",
                         .picture = "img_wj108108",
                         .frame = "img_wj108108kuang"},
                        {}) {
    hero_ = std::move(hero);
    // The layout is the one `VxUIMyHeroIcon108` uses for its level and mark. This icon shows
    // neither, so those parts are hidden.
    HiddenImage("img_wj108108djdi");
    HiddenImage("img_wj108108gu");
    EmptiedLabel("lbl_wj108108dj")->SetVisible(false);
}

Ref<VxUIStars> VxUIHeroIcon108::MakeStars(int count, UECanvas& canvas) {
    const Ref<VxUIStars> stars = MakeHeadStars(count);
    // The canvas moves down by its height less half a row, so the stars straddle the icon's lower
    // edge: with a height of 108 and a row of 20, it goes to 98.
    canvas.SetLocation(3, canvas.Height() - stars->Height() / 2);
    return stars;
}

// ---- The icons of owned heroes ----

OwnedHeroIcon::OwnedHeroIcon(const Parts& parts, std::string_view level, std::string_view mark)
    : HeroHead(parts), level_(Part<UELabel>(level)), mark_(Part<UEImageBox>(mark)) {}

void OwnedHeroIcon::SetHero(const Ref<data::HeroData>& hero) {
    if (!ShowHero(hero)) return;
    const protocol::HeroView& view = *hero->heroView;
    // Reads the record through `hero_`, which is sure to have one only after `ShowHero` has
    // returned true.
    refreshLevel();
    ShowPart(mark_, false);
    ShowPlusFrame(PlusImage(view.qColor, view.qualityLevel, view.breakLevel));
}

void OwnedHeroIcon::setLevel(int level) {
    // Only the label changes, not the record, so a later `refreshLevel` brings the record's level
    // back.
    PutText(level_, NumberText(level));
}

void OwnedHeroIcon::refreshLevel() {
    // Needs a stored hero that has a record, so call it only after `SetHero` has shown one.
    setLevel(hero_->heroView->level);
}

Ref<VxUIStars> OwnedHeroIcon::MakeStars(int count, UECanvas& canvas) {
    constexpr float kInset = 4;
    const Ref<VxUIStars> stars = MakeHeadStars(count);
    // The row is centred and then moved 4 to the left: a row 40 wide on a canvas of 88 starts at
    // 24 - 4 = 20. The canvas moves down in the same manner, ending 4 higher than the lower edge
    // would give.
    stars->SetX((canvas.Width() - stars->Width()) / 2 - kInset);
    canvas.SetLocation(0, canvas.Height() - stars->Height() / 2 - kInset);
    return stars;
}

VxUIMyHeroIcon::VxUIMyHeroIcon()
    : OwnedHeroIcon({.layout = "common/ui_common_wujiang8888",
                     .shadow = "img_wj8888di",
                     .picture = "img_wj8888",
                     .frame = "img_wj8888kuang",
                     .highlight = "img_wj8888zhong"},
                    "lbl_wj8888dj", "img_wj8888gu"),
      plusFrame_(HiddenImage("img_wj8888jia")) {
    HiddenImage("img_wj8888gu");
}

void VxUIMyHeroIcon::SetHeadQualityImg(int qColor, int qualityLevel, int breakLevel) {
    ShowPlusFrame(PlusImage(qColor, qualityLevel, breakLevel));
}

void VxUIMyHeroIcon::ShowPlusFrame(const Ref<Image>& image) {
    ShowImage(plusFrame_, image);
}

VxUIMyHeroIcon108::VxUIMyHeroIcon108()
    : OwnedHeroIcon({.layout = "common/ui_common_wujiang108108",
                     .shadow = "img_wj108108di",
                     .picture = "img_wj108108",
                     .frame = "img_wj108108kuang"},
                    "lbl_wj108108dj", "img_wj108108gu") {}

void VxUIMyHeroIcon108::ShowPlusFrame(const Ref<Image>& image) {
    const auto frame = Part<UEImageBox>("img_wj108108jia");
    // The frame is looked up at each call, and hidden first so that the one of the hero before
    // does not linger.
    ShowPart(frame, false);
    ShowImage(frame, image, SkinStyle::IMAGE_STYLE_BACK_4_CENTER);
}

// ---- Scripts ----

namespace {

template <class T, class Base>
Class<T, Base>& DescribeHead(Class<T, Base>&& icon) {
    // `&T::SetHero` and `&T::SetQuality` take the version that `T` itself declares, so scripts
    // reach the one of `VxUIHeroIcon` that also colours the label's background. The result refers
    // to the caller's temporary, so the chain must end within the same statement.
    return icon.Property("Hero", &T::Hero, &T::SetHero)
        .WriteOnly("HeroImageName", &T::SetHeroImageName)
        .WriteOnly("Quality", &T::SetQuality)
        .WriteOnly("QualityInt", &T::SetQuality)
        .WriteOnly("StarNum", &T::SetStarNum)
        .WriteOnly("StarOffsetX", &T::SetStarOffsetX)
        .WriteOnly("StarOffsetY", &T::SetStarOffsetY)
        .Method("SetInactive", &T::SetInactive);
}

}  // namespace

void DescribeHeroIcons() {
    using T = VxUIHeroIcon;
    // The base named here is the box, as `HeroHead` and `ClickableHeroIcon` are not described
    // themselves. Their members, such as those for the badge, must therefore be listed for this
    // class.
    DescribeHead(Class<T, VxUIClickableQualityBox>("VxUIHeroIcon"))
        .Constructor<Ref<data::HeroData>>()
        .Field("mImagePlus", &T::mImagePlus)
        .Field("HeroConfig", &T::HeroConfig)
        .WriteOnly("NumText", &T::SetNumText)
        .WriteOnly("IsShowBossIcon", &T::SetIsShowBossIcon)
        .WriteOnly("IsRecommended", &T::SetIsRecommended)
        .Method("SetHeadQualityImg", &T::SetHeadQualityImg)
        .Method("SetBossIconSize", &T::SetBossIconSize)
        .Method("SetBossIconPosition", &T::SetBossIconPosition)
        .Method("SetHeadFrame", &T::SetHeadFrame)
        .Method("setBaseScale", &T::setBaseScale)
        .Method("setIconOffset", &T::setIconOffset)
        .Method("SetOffset", &T::SetOffset);
    DescribeHead(Class<VxUIMyHeroIcon, VxUIQualityBox>("VxUIMyHeroIcon"))
        .Method("SetHeadQualityImg", &VxUIMyHeroIcon::SetHeadQualityImg)
        .Method("setLevel", &VxUIMyHeroIcon::setLevel);
    DescribeHead(Class<VxUIMyHeroIcon108, VxUIQualityBox>("VxUIMyHeroIcon108"))
        .Method("setLevel", &VxUIMyHeroIcon108::setLevel)
        .Method("refreshLevel", &VxUIMyHeroIcon108::refreshLevel);
}

}  // namespace tarvex::ui
