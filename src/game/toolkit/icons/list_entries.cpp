/*
 * Builds the entries of the formation and lord-skill lists, and the popup of a skill, by filling
 * the named elements of a layout from game data. A LayoutEntry loads its layout once and takes
 * over its size. The hero icon is filled in its constructor, while the buff and skill entries stay
 * as the layout has them until their setters run. The skill entry and its popup share one routine,
 * so both layouts need the elements that it requires. Press handlers are attached while an entry
 * is built and need no calls afterwards.
 */
#include "game/toolkit/icons/list_entries.h"

#include "app/assets/loader_utils.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/toolkit/controls/counters.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "game/toolkit/icons/hero_icons.h"
#include "game/toolkit/icons/item_icons.h"

namespace tarvex::ui {
namespace {

using app::LoaderUtils;
using data::Constants;
using data::QualityMapConfigManager;
using protocol::QualityColor;

// Both elements must exist, or RequireUI throws. The handler holds the shrunk node weakly and
// locks it at each press, so it neither keeps the node alive nor touches one that is gone.
void ShrinkWhilePressed(const UICompment& root, std::string_view touched, std::string_view shrunk, float scale) {
    WatchPress(*RequireUI(root, touched), [weak = Weak<UICompment>(RequireUI(root, shrunk)), scale](bool pressed) {
        if (const Ref<UICompment> node = weak.Lock()) ScaleEvenly(*node, pressed ? scale : 1);
    });
}

void PutName(UELabel& label, const std::string& name, QualityColor quality) {
    label.SetText(name);
    label.SetTextColor(QualityMapConfigManager::Instance().GetQualityColorRGBA(quality));
}

/// What a skill's entry and its popup have in common.
void ShowSkill(const UICompment& root, const data::MasterSkillConfig& skill, std::string_view nameLabel) {
    RequireUI<UELabel>(root, nameLabel)->SetText(skill.Name);
    RequireUI<UELabel>(root, "lbl_xingshu")->SetText(NumberText(skill.Star));
    PutImage(root.GetUI("img_jineng"), LoaderUtils::LoadImage(Constants::PATH_ICON_MASTER_SKILL, skill.Icon));
    // Set in both directions, so an entry that showed a locked skill becomes usable again when it
    // is given an open one.
    RequireUI(root, "cav_jineng")->SetDisable(!skill.Open);
}

}  // namespace

// The size is read once, after loading. Code that resizes the root later must set the bounds
// again.
LayoutEntry::LayoutEntry(const std::string& path) : root_(LoadRoot(path)) {
    AddChild(root_);
    SetBounds(MakeRef<Rectangle2D>(root_->Width(), root_->Height()));
}

// ---- VxUIFormationBuffItem ----

VxUIFormationBuffItem::VxUIFormationBuffItem()
    : LayoutEntry("/ui_edit/xml/tarvex/buzhen/ui_buzhen_zhenfaxiangqing_zhenfa001.gui.xml"),
      iconHolder_(RequireUI<UECanvas>(*root_, "cav_zhenfayong1")) {
    iconHolder_->SetEnable(false);
}

// An early return leaves what the entry showed before. A buff that has its config must have its
// info too, since the level and id are read from there.
void VxUIFormationBuffItem::SetFormationBuff(const Ref<data::FormationBuffItem>& buff) {
    if (!buff || !buff->config) return;
    const data::FormationBuffConfig& row = *buff->config;
    ShowIcon(row.icon, row.QualityTypeInt());
    PutName(*RequireUI<UELabel>(*root_, "lbl_yongzhenming01"), row.Name, row.QualityType);
    PutText(FindUI<UELabel>(*root_, "lbl_yongzhendengji02"), NumberText(buff->info->level));
    const Ref<data::FormationData> formations = data::GameDataManager::Instance().formationData;
    // Without formation data the buff counts as unused, and the mark is hidden.
    ShowPart(GetUI("img_budui"), formations && formations->GetFormationByBuff(buff->info->id));
}

// Builds a new icon on each call, so nothing of the previous buff's icon can remain. At a scale of
// 0.7 the icon of size 88 takes up about 62.
void VxUIFormationBuffItem::ShowIcon(const std::string& picture, int quality) {
    constexpr float kScale = 0.7f;
    const auto icon = MakeRef<VxUIIcon88>();
    icon->SetQuality(quality);
    icon->SetImage(Constants::PATH_ICON_ITEM, picture);
    icon->SetHeadQualityImg(quality, 0, 0);
    ScaleEvenly(*icon, kScale);
    icon->SetY(-2);
    // The exchange stores the new icon and hands over the old one in a single step. On the first
    // call the old one is null.
    iconHolder_->RemoveChild(std::exchange(icon_, icon), true);
    iconHolder_->AddChild(icon);
}

void VxUIFormationBuffItem::SetBackground(const std::string& name) {
    constexpr int kClip = 15;
    PutImage(GetUI("img_shiyongdi01"), LoaderUtils::LoadImage(Constants::PATH_COMMON_TV, name),
             SkinStyle::IMAGE_STYLE_ALL_9, kClip);
}

// ---- VxUIFormationPosHeroIcon ----

VxUIFormationPosHeroIcon::VxUIFormationPosHeroIcon(Ref<data::HeroData> hero)
    : LayoutEntry("/ui_edit/xml/tarvex/buzhen/ui_buzhen_wujiang001.gui.xml"), hero_(std::move(hero)) {
    // Clone runs this constructor again with the same hero, so whatever a copy should show has to
    // come from hero_. UserData and a hidden name are not carried over. The parameter has been
    // moved from by now, hence hero_ throughout.
    constexpr float kPressedScale = 0.9f;
    const auto quality = static_cast<QualityColor>(hero_->Color());
    const auto name = RequireUI<UELabel>(*root_, "lbl_wujiangming");
    root_->SetLocation(0, 0);
    MoveBy(ClickableNode(), 0, -2);
    AddStars(name->Height());
    PutImage(GetUI("img_wujiang"), LoaderUtils::LoadImage(Constants::PATH_ICON_ITEM, HeadImageOf(*hero_)));
    PutImage(GetUI("img_kuang"), QualityMapConfigManager::Instance().GetImageByQuality(quality));
    PutName(*name, hero_->heroView->name, quality);
    ShrinkWhilePressed(*root_, "cav_wujiang01", "cav_shangzhen", kPressedScale);
}

// A hero without stars gets no canvas at all. The canvas hangs on the root, apart from the name's
// node, so HideName leaves the stars showing.
void VxUIFormationPosHeroIcon::AddStars(float nameHeight) {
    constexpr Point2D kInset{3, 10};
    if (hero_->heroView->star == 0) return;
    const Ref<VxUIStars> stars = MakeHeadStars(hero_->heroView->star);
    const auto canvas = MakeRef<UECanvas>();
    canvas->setSize(root_->Width(), root_->Height());
    // Leaves room for the name, half the stars' height and the inset. With a root 100 high, a name
    // of 20 and stars of 16, this gives 100 - 20 - 8 - 10 = 62.
    canvas->SetY(root_->Height() - nameHeight - stars->Height() / 2 - kInset.y);
    canvas->SetEnable(false);  // It lies over the clickable node.
    root_->AddChild(canvas);
    // Centred, then 3 to the left: stars 60 wide on a canvas of 100 start at 17.
    stars->SetX((canvas->Width() - stars->Width()) / 2 - kInset.x);
    stars->ShowAll(canvas);
}

void VxUIFormationPosHeroIcon::HideName() {
    ShowPart(GetUI("cav_mingzi"), false);
}

// Restores full size at once, without waiting for the press handler to report a release.
void VxUIFormationPosHeroIcon::ResetScale() {
    ScaleEvenly(*RequireUI(*root_, "cav_shangzhen"), 1);
}

// ---- A lord's skills ----

VxUIMainHeroSkillItem::VxUIMainHeroSkillItem()
    : LayoutEntry("/ui_edit/xml/tarvex/buzhen/ui_buzhen_zhugongji002.gui.xml") {
    constexpr float kPressedScale = 0.95f;
    // Lets touches through this node, so that it does not keep a press from the one that is
    // watched.
    RequireUI(*root_, "cav_jineng")->SetTouchPassHere(true);
    ShrinkWhilePressed(*root_, "cav_zhugongji01", "cav_zhugongji", kPressedScale);
}

// The skill must not be null; unlike SetFormationBuff, this does not check.
void VxUIMainHeroSkillItem::SetSkill(const Ref<data::MasterSkillConfig>& skill) {
    ShowSkill(*root_, *skill, "lbl_jinengming");
}

VxUIMainHeroSkillDetail::VxUIMainHeroSkillDetail(Ref<data::MasterSkillConfig> item)
    : Form("buzhen/ui_buzhen_zhugongji004", kPopup | kDimmed | kClosesOnOutsideTap), skill_(std::move(item)) {}

void VxUIMainHeroSkillDetail::OnInit() {
    // A tap on the window itself closes it, too.
    for (const auto& area : {root, Get("cav_jineng")}) area->SetTouchPassHere(true);
    OnTap("btn_queding", [this] { Close(); });
    ShowSkill(*root, *skill_, "lbl_jiming");
    SetMarkup("tbh_shuoming", Msg(HERO, "hero_format_0", skill_->Desc1 + "\n", skill_->Desc2));
    SetText("lbl_tixing", skill_->Open ? Msg(FORMATION, "f_master_skill_1") : "");
}

}  // namespace tarvex::ui
