/*
 * Builds and refreshes the card of one hero from its layout file, the hero's table row and its
 * current view data. The constructor fills the card through UpdateUI and then builds the portrait,
 * a 3D model or else a flat picture; later calls of Update repeat only the filling. A new star
 * runs as a chain: an effect over the star row, then flying texts with the gains while the page is
 * covered, then FinishTipShow to uncover it. The chain holds the page weakly, so that closing it
 * midway does no harm. Scripts reach all this through Describe.
 */
#include "game/toolkit/icons/hero_card.h"

#include "app/assets/loader_utils.h"
#include "app/lang_manager.h"
#include "app/lua/lua_support.h"
#include "app/sound/music_mgr.h"
#include "core/log/debuger.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "core/util/restart.h"
#include "game/data/constants.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/skill_tables.h"
#include "game/toolkit/controls/counters.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/form_base.h"
#include "game/toolkit/forms/toasts.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "game/toolkit/scene/views_3d.h"
#include "game/toolkit/toolkit_events.h"
#include "ui/core/cell/cpj_resource.h"
#include "ui/render/stage/tarvex_ui_editor.h"

namespace tarvex::ui {
namespace {

using app::LangManager;
using app::LangMsgType;
using app::LoaderUtils;
using data::Constants;

// Quality 2 with "ui_common_wjbiankuang" loads "ui_common_wjbiankuang_blue"; 3 loads the bare
// prefix, and 0 and 1 share the green one. A quality outside the table gets the one fallback
// image, whatever the prefix.
Ref<Image> FrameImage(const std::string& prefix, int quality) {
    constexpr std::array kSuffixes = {"_green", "_green", "_blue", "", "orange"};
    const bool known = quality >= 0 && quality < Count(kSuffixes);
    return LoaderUtils::LoadImage(Constants::PATH_COMMON_TV, known ? prefix + kSuffixes[quality] : "ui_common_tuhui");
}

}  // namespace

Ref<DisplayNode> HeroCardSkillAdapter::CreateItem() {
    return LoadRoot("/ui_edit/xml/tarvex/common/ui_common_tubiao6060.gui.xml");
}

void HeroCardSkillAdapter::ParseData(const Ref<DisplayNode>& item, const Ref<data::SkillConfig>& data,
                                     int /*dataIndex*/) {
    PutImage(Cast<UICompment>(item)->GetUI("img_tb6060"),
             LoaderUtils::LoadImage(Constants::PATH_ICON_SKILL, data->Icon));
}

// The detail view itself is written in Lua, so the module and method names here have to match the
// script's.
void VxUIHeroCardDetail::Show(const Ref<data::HeroData>& hero) {
    app::LuaSupport::CallLuaModuleMethod("HeroCardDetailModule", "ShowHeroCard", {hero});
}

// ---- Building ----

VxUIHeroCard::VxUIHeroCard(Ref<data::HeroData> hero, float sizeFactor, engine::Vec2 modelOffset)
    : scaleSize(sizeFactor * hero->heroConfig->CardScale / kUsualSize),
      hero_(std::move(hero)),
      root_(LoadRoot("/ui_edit/xml/tarvex/wujiang/ui_wujiang_xinxi_wujiang.gui.xml")),
      portraitPlace_(RequireUI(*root_, "img_tujian")),
      clickArea_(RequireUI(*root_, "cav_tujiandianji")) {
    constexpr float kSkillGap = 4;
    root_->SetLocation(0, 0);
    skills_->ItemPaddingX = kSkillGap;
    UpdateUI();
    ShowPortrait(modelOffset);
    AddChild(root_);
    // Clearing first leaves this card's handler as the only one on the area.
    clickArea_->OnTouchClick.Clear();
    // hero_ is read at the time of the click, so the details are those of the hero last given to
    // Update. The owner passed to Add is the key by which the destructor removes the handler.
    clickArea_->OnTouchClick.Add(this, [this](const Ref<DisplayNode>&) { VxUIHeroCardDetail::Show(hero_); });
}

VxUIHeroCard::~VxUIHeroCard() {
    // The handler holds a bare pointer to this card, and another reference could keep the click
    // area alive for longer.
    clickArea_->OnTouchClick.RemoveAll(this);
}

void VxUIHeroCard::Dispose() {
    if (heroImg3D) heroImg3D->Dispose();
    DisplayNode::Dispose();
}

// Only whole segments named hero or monster are changed: "unit/monster/x.assetbundles" gives
// "unit/card/x_cardshow.assetbundles", and "hero/x.assetbundles" gives
// "/card/x_cardshow.assetbundles", with a leading slash. Without the suffix there is no card
// model, and ShowPortrait falls back to a picture.
std::optional<std::string> VxUIHeroCard::getCardName(const std::string& unitFile) {
    std::vector<std::string> segments = Split(unitFile, '/');
    for (std::string& segment : segments) {
        if (segment == "hero" || segment == "monster") segment = &segment == &segments.front() ? "/card" : "card";
    }
    const std::string path = Join(segments, "/");
    // The lower-case copy serves only for the search. The cut is made in the original path, so the
    // rest of the name keeps its case.
    const size_t suffix = ToLower(path).find(".assetbundles");
    if (suffix == std::string::npos) return std::nullopt;
    return path.substr(0, suffix) + "_cardshow.assetbundles";
}

void VxUIHeroCard::ShowPortrait(engine::Vec2 modelOffset) {
    constexpr float kModelDepth = 100;
    const data::HeroConfig& row = *hero_->heroConfig;
    // portraitPlace_ still refers to the old element, now hidden and renamed. It goes on serving
    // as the measure for SetExpectedSize and as the place for the flat picture.
    heroImg3D = VxUIExt::CustomReplaceUI<UEHero3D>(portraitPlace_);
    heroImg3D->SetVisible(true);

    std::string unitFile;
    // The file name comes back through the reference. If it stays empty, getCardName finds no
    // suffix and the picture is shown.
    ToolkitEvents::Instance().FindUnitFile(row.ID, unitFile);
    Debuger::Log("unit file name:" + unitFile);
    if (const std::optional<std::string> model = getCardName(unitFile)) {
        // The caller's offset is added to the one in the hero's row and does not replace it.
        const engine::Vec2 offset = engine::Vec2(row.CardOffsetX, row.CardOffsetY) + modelOffset;
        heroImg3D->ShowCustom(*model, 0, scaleSize, engine::Vec3(offset, kModelDepth));
    } else {
        portraitPlace_->SetLayout({});  // The model's element has taken the skin.
        ShowImage(portraitPlace_, LoaderUtils::LoadImage(Constants::PATH_HERO_IMAGE, row.img));
    }
}

// ---- Filling ----

void VxUIHeroCard::Update(const Ref<data::HeroData>& hero) {
    // The portrait is not rebuilt here. It remains the one made in the constructor, so a different
    // hero would change the names and frames but not the figure.
    hero_ = hero;
    UpdateUI();
}

void VxUIHeroCard::UpdateUI() {
    const data::HeroConfig& row = *hero_->heroConfig;
    // An awakened hero uses its own name picture only if its row has one; otherwise the usual name
    // serves.
    const std::string& name = hero_->IsAwaken() && !row.AwakenImg.empty() ? row.AwakenImg : row.img;
    PutImage(root_->GetUI("cav_wujiangming"), LoaderUtils::LoadImage(Constants::PATH_HERO_NAME, name));
    PutImage(root_->GetUI("img_leixing"),
             data::GameConfigManager::Instance().heroConfig->GetHeroTypeImage(row.ProfType));
    ShowFrames();
    ShowFightPower();
    ShowStars();
    ShowSkills();
    ShowCountry();
}

// All three frames take their colour from the hero's quality through FrameImage, and a layout
// lacking one of them is an error. The last uses another skin style and a wider clip of its own.
void VxUIHeroCard::ShowFrames() {
    constexpr struct {
        const char *element, *image;
        SkinStyle style;
        int clip;
    } kFrames[] = {{"img_newkuang_t", "ui_common_wjbiankuang", SkinStyle::IMAGE_STYLE_BACK_4, kIconClip},
                   {"img_newkuang_d", "ui_common_wjwzdikuang", SkinStyle::IMAGE_STYLE_BACK_4, kIconClip},
                   {"img_newwaikuang", "ui_common_wjdikuang", SkinStyle::IMAGE_STYLE_ALL_9, 52}};
    for (const auto& frame : kFrames) {
        const Ref<UICompment> element = RequireUI(*root_, frame.element);
        PutImage(element, FrameImage(frame.image, hero_->Color()), frame.style, frame.clip);
        element->SetVisible(true);
    }
    ShowPart(root_->GetUI("img_juexingwaikuang"), false);
}

// The power is shown twice: as text in a label that the layout may lack, and as drawn digits in an
// element that it must have.
void VxUIHeroCard::ShowFightPower() {
    constexpr float kDigitScale = 0.7f;
    const int power = hero_->heroView->compositeCombat;
    PutText(FindUI<UELabel>(*root_, "lbl_fight"), NumberText(power));
    DrawPower(RequireUI(*root_, "cav_fight"), power, kDigitScale);
}

void VxUIHeroCard::ShowStars() {
    constexpr int kPadding = -5;
    const int count = hero_->heroView->star;
    const Ref<Image> star = LoaderUtils::LoadImage(Constants::PATH_COMMON_TV, "ui_common_xingxing");
    // The row is built anew on each refresh, so the former one has to go first or the two would
    // lie on top of each other.
    if (stars_) stars_->RemoveFromParent(true);
    stars_ = MakeRef<VxUIStars>(count, count, 1.0f, kPadding, VxUIStars::DIRECTION_VERTICAL);
    stars_->SetStarImages(star, star);
    // Kept for showStatUpEffect, which places its effect from the end of the row.
    starsEnd_ = stars_->ShowAll(RequireUI(*root_, "cav_xingxing"));
}

void VxUIHeroCard::ShowSkills() {
    const auto& skills = hero_->heroConfig->SkillParsed;
    const Ref<UICompment> row = RequireUI(*root_, "cav_jineng");
    skills_->Init(skills, MakeRef<HeroCardSkillAdapter>(), row);
    // Up to SKILL_NUM skills the row keeps its full scale, and beyond that it shrinks in
    // proportion: twice as many give 0.5. The casts keep the division from being one of integers.
    ScaleEvenly(*row, static_cast<float>(SKILL_NUM) / static_cast<float>(std::max(Count(skills), SKILL_NUM)));
}

// The hero's country is looked up in a comma-separated message, and its position picks the frame,
// so the message must list the countries in the order of kFrames. The third one, index 2, gets the
// frame ending in "_wu".
void VxUIHeroCard::ShowCountry() {
    constexpr std::array kFrames = {"ui_common_wujiangbiankuang_shu", "ui_common_wujiangbiankuang_wei",
                                    "ui_common_wujiangbiankuang_wu", "ui_common_wujiangbiankuang_qun"};
    const std::vector<std::string> countries = Split(LangManager::GetMsg(LangMsgType::EQUIP, "equip_country"), ',');
    const auto index = std::ranges::find(countries, hero_->heroConfig->Country) - countries.begin();
    // A country that is not in the list gives an index equal to the list's size, which ends here
    // too. The frame is then left as it was.
    if (index >= std::min(Count(countries), Count(kFrames))) return;
    PutImage(root_->GetUI("img_guojia"), LoaderUtils::LoadImage(Constants::PATH_COMMON_TV, kFrames[index]));
}

void VxUIHeroCard::setFightVisible(bool flag) {
    ShowPart(root_->GetUI("cav_fight_back"), flag);
}

// True hides the parts. The power's background is among them, so this and setFightVisible override
// each other and the later call counts.
void VxUIHeroCard::hideForHeroInfo(bool flag) {
    for (const char* name : {"img_leixing", "cav_wujiangming", "cav_fight_back"}) ShowPart(root_->GetUI(name), !flag);
}

// ---- A new star ----

void VxUIHeroCard::showStatUpEffect(const Ref<StarUpPage>& page) {
    app::MusicMgr::Instance().PlayUIEffectMusic("ui_wujiangshengxing");
    const auto effect = RequireUI<UEImageBox>(*root_, "img_shengxingtx");
    // Asked for each time, since a change of screens may have released it.
    const Ref<CPJResource> project = TarvexUIEditor::Instance().CreateAtlas(
        "tarvex/effect/ui_wujiang_shengxing01/output/ui_wujiang_shengxing01.xml");
    effect->Layout()->InitFromSprite(SkinStyle::SPRITE, project->GetSpriteMeta("ui_wujiang_shengxing01"), 0);
    // Starts the effect one animStarWidth before the end of the row, hence ShowStars must have
    // run.
    effect->SetX(starsEnd_ - animStarWidth);
    effect->SetVisible(true);
    // The card or the page may be gone by the time the animation ends, so both are held weakly.
    // The effect is hidden in any case, but the gains are shown only if both are still there.
    effect->PlayAnimate(0, 1, [weakCard = WeakTo(this), weakPage = Weak<StarUpPage>(page)](const Ref<UIImageBox>& box) {
        box->SetVisible(false);
        const Ref<VxUIHeroCard> card = weakCard.Lock();
        if (const Ref<StarUpPage> alive = weakPage.Lock(); alive && card) card->ShowGains(alive);
    });
}

void VxUIHeroCard::ShowGains(const Ref<StarUpPage>& page) {
    constexpr std::array kLabels = {"common_33", "common_34", "common_35"};
    constexpr Point2D kOrigin{500, 400};
    // Stored before the texts start, as FinishTipShow needs it to lift the cover raised below.
    page_ = page;
    // The first gain decides for all three: if it is not above zero, no text flies and no cover is
    // raised. The page is updated either way.
    if (const std::array<int, 3> gains = page->TakeGains(); gains[0] > 0) {
        std::vector<std::string> texts;
        for (size_t i = 0; i < gains.size(); ++i) {
            texts.push_back(LangManager::GetMsg(LangMsgType::COMMON, kLabels[i]) + NumberText(gains[i]));
        }
        page->ShowCover(true);
        ShowFlyTxt(texts, kOrigin);
    }
    page->update();
}

void VxUIHeroCard::ShowFlyTxt(const std::vector<std::string>& tips, const Point2D& point) {
    // The qualifier is needed, since the bare name would find this method instead of the free
    // function.
    ui::ShowFlyTxt(tips, point, Self());
}

void VxUIHeroCard::FinishTipShow() {
    if (const Ref<StarUpPage> page = page_.Lock()) page->ShowCover(false);
}

// ---- Size ----

void VxUIHeroCard::SetExpectedSize(float width, float height) {
    // The ratios are taken from the portrait's place, not from the whole card: a place 200 wide
    // and a wanted width of 100 give 0.5, which SetExpectedScale then applies to the portrait, its
    // surroundings and the root.
    SetExpectedScale(DivideOrZero(width, portraitPlace_->Width()), DivideOrZero(height, portraitPlace_->Height()));
}

void VxUIHeroCard::SetExpectedScale(float wRatio, float hRatio) {
    Stretch(portraitPlace_, wRatio, hRatio);
    Stretch(root_->GetUI("cav_tujian"), wRatio, hRatio);
    Stretch(root_, wRatio, hRatio);
}

void VxUIHeroCard::SetAllExpectedSize(float w, float h) {
    // Here the wanted size is that of the whole card, so the root's own size is the divisor and
    // only the root is scaled.
    root_->SetScaleX(DivideOrZero(w, root_->Width()));
    root_->SetScaleY(DivideOrZero(h, root_->Height()));
}

// Moves the present row of stars. ShowStars makes a new row on each Update, so the offset has to
// be given again afterwards.
void VxUIHeroCard::SetStarOffsetX(float dx) {
    MoveBy(stars_, dx, 0);
}

void VxUIHeroCard::SetStarOffsetY(float dy) {
    MoveBy(stars_, 0, dy);
}

void VxUIHeroCard::Describe() {
    using T = VxUIHeroCard;
    using Hero = const Ref<data::HeroData>&;
    using Form = const Ref<VxUIFormBase>&;
    // The position counts only when custom is set, and its depth is dropped, as ShowPortrait uses
    // a fixed one.
    static constexpr auto kMake = [](Hero hero, bool custom, engine::Vec3 position, float size) {
        return MakeRef<T>(hero, size, custom ? engine::Vec2(position) : engine::Vec2(0));
    };
    // Scripts can write this static field, so it is registered for a reset and a restart does not
    // inherit their value.
    ResetAtRestart<animStarWidth>();
    Class<T, DisplayNode>("VxUIHeroCard")
        .Constructor<Ref<data::HeroData>>()
        .Constructor<Ref<data::HeroData>, float>()
        .Factory(kMake)
        .Defaults(kUsualSize)
        .Factory([](Hero hero, Form /*parent*/, float size) { return MakeRef<T>(hero, size); })
        .Defaults(kUsualSize)
        .Constant("SKILL_NUM", SKILL_NUM)
        .StaticField("animStarWidth", &T::animStarWidth)
        .Field("heroImg3D", &T::heroImg3D)
        .Field("scaleSize", &T::scaleSize)
        .WriteOnly("ScaleX", [](T& self, float scale) { self.root_->SetScaleX(scale); })
        .WriteOnly("ScaleY", [](T& self, float scale) { self.root_->SetScaleY(scale); })
        .WriteOnly("StarOffsetX", &T::SetStarOffsetX)
        .WriteOnly("StarOffsetY", &T::SetStarOffsetY)
        .Method("Update", [](T& self, Hero hero) { self.Update(hero); })
        .Method("setFightVisible", &T::setFightVisible)
        .Method("hideForHeroInfo", &T::hideForHeroInfo)
        .Method("showStatUpEffect",
                [](T& self, const Ref<DisplayNode>& page) { self.showStatUpEffect(As<StarUpPage>(page)); })
        .Method("FinishTipShow", &T::FinishTipShow)
        .Method("ShowFlyTxt", [](T& self, const std::vector<std::string>& tips, const Point2D& point,
                                 int /*currIndex*/) { self.ShowFlyTxt(tips, point); })
        .Method("SetExpectedSize", &T::SetExpectedSize)
        .Method("SetExpectedScale", &T::SetExpectedScale)
        .Method("SetAllExpectedSize", &T::SetAllExpectedSize);
}

}  // namespace tarvex::ui
