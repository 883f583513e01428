/*
 * Fills one card of the relations page from the config rows and the hero's own record. The
 * constructor settles the kind, the rules and the row to show, and the steps after it read those
 * members to set the picture, the upgrade state, the bonus lines and the partners. Two rows are in
 * play: relation_ stays the row that was passed in, while shown_ is, for equipment, the row of the
 * level reached. The texts are built once, so a changed record calls for a new card; later calls
 * touch the frame and the button's focus.
 */
#include "game/features/heroes/relations/yuanfen_content.h"

#include "core/text/strings.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/property_compare.h"
#include "game/data/tables/quality_map.h"
#include "game/features/heroes/detail/hero_info_page.h"
#include "game/toolkit/controls/skinning.h"

namespace tarvex::game {
namespace {

using data::GameConfigManager;
using data::YuanfenBuffConfig;

constexpr const char* kPictures = "/yuanfen/";
constexpr const char* kFirstLine = "tbb_yuanfenjiacheng1";
constexpr const char* kSecondLine = "tbb_yuanfenjiacheng2";
constexpr const char* kPlain = "<font size='16' color='ff5f3a31'>{0}</font>";
constexpr const char* kEndingInGreen = "<font size='16' color='ff5f3a31'>{0}<font color='ff24921a'>{1}</font></font>";

constexpr ui::Point2D kLevelUpGlowPlace{153, 77};
constexpr float kLevelUpGlowScale = 1.6f;

/// A percentage is stored in hundredths.
std::string BonusText(const std::string& property, int value, bool isPercent) {
    // 1500 shows as +15%; the integer division drops whatever is below a whole percent.
    return data::PropertyCompareUtil::Instance().GetShowTextWithName(property) + "+" +
           (isPercent ? NumberText(value / 100) + "%" : NumberText(value));
}

// The card's own hero is left out by name rather than by id, so another row with the same name
// goes too. An id that is not a number is looked up as 0, and an id without a row is skipped.
std::string HeroNames(const YuanfenBuffConfig& relation, const std::string& except) {
    std::vector<std::string> names;
    for (const std::string& id : Split(relation.Class(), ',')) {
        const auto row = GameConfigManager::Instance().heroConfig->QueryAllHeroById(TryParse<int>(id).value_or(0));
        if (row && row->Name != except) names.push_back(row->Name);
    }
    return Join(names, ",");
}

std::string EquipmentNames(const YuanfenBuffConfig& relation) {
    std::vector<std::string> names;
    for (const std::string& id : Split(relation.Class(), ',')) {
        if (const auto row = GameConfigManager::Instance().equipConfig->GetEquipById(id)) names.push_back(row->Name);
    }
    return Join(names, ",");
}

}  // namespace

// The members are initialized in the order of their declaration, and shown_ needs kind_, rules_
// and relation_ to be ready. The parameters hero and relation have been moved from by then, so
// everything after reads the members.
YuanfenContent::YuanfenContent(Ref<data::HeroData> hero, Ref<YuanfenBuffConfig> relation, bool isAtlas,
                               const Action& onOpen)
    : FormPanelOn("wujiang/ui_wujiang_yuanfen_wujiang"),
      hero_(std::move(hero)),
      relation_(std::move(relation)),
      kind_(KindOf(*relation_)),
      rules_(*hero_->heroView),
      shown_(kind_ == RelationKind::Equipment ? rules_.CurrentRow(relation_) : relation_) {
    root->SetLocation(0, 0);
    root->SetVisible(true);
    SetText("lbl_tyjy1", relation_->Name);
    ShowKind();
    if (kind_ == RelationKind::Equipment) showUpgradeText(isAtlas);
    ShowBonuses();
    // A relation that needs no partners keeps the description box as the layout has it.
    if (relation_->ClassNum1 >= 1) ShowPartners();

    Get("cav_wujiangkuang1")->SetTouchPassHere(true);
    // On release the frame stays if the card is the selected one.
    OnPress("cav_jieyi1", [this](bool pressed) { SetShown("img_xuanzhong", pressed || selected_); });
    OnTap("cav_jieyi1", [onOpen] {
        PlayTapSound();
        onOpen();
    });
    OnTap(kUpgradeButton, onOpen);
}

void YuanfenContent::SetSelected(bool selected) {
    selected_ = selected;
    SetShown("img_xuanzhong", selected);
}

void YuanfenContent::SetFocused(bool focused) {
    Get<ui::UETextButton>(kUpgradeButton)->setFocus(focused);
    // The frame serves both focus and selection, so losing the focus must not take it from the
    // selected card. Where the button is shown, the button alone carries the highlight.
    if (!IsShown(kUpgradeButton)) SetShown("img_xuanzhong", focused || selected_);
}

void YuanfenContent::ShowKind() {
    constexpr float kVipScale = 0.76f;
    // The kind Other shares the picture of the hero relations.
    SetPicture("cav_wujiangkuang1", kPictures,
               kind_ == RelationKind::Equipment       ? "ui_yuanfen_zhuangbei"
               : kind_ == RelationKind::FormationBuff ? "ui_yuanfen_zhenfa"
                                                      : "ui_yuanfen_wujiang");
    if (relation_->IsVIP <= 0) return;
    SetShown("img_vip1", SetPicture("img_vip1", kPictures, FormatText("ui_yuanfen_vip{0}jh", relation_->IsVIP)));
    ui::ScaleEvenly(*Get("img_vip1"), kVipScale);
}

void YuanfenContent::showUpgradeText(bool isAtlas) {
    // A level can raise the title's colour above the row's own but not lower it: level 3 on a row
    // of colour 2 gives 3, level 1 leaves 2.
    const auto color =
        static_cast<protocol::QualityColor>(std::max(rules_.GetRelationLevel(relation_->ID), relation_->Color));
    SetColor("lbl_tyjy1", data::QualityMapConfigManager::Instance().GetQualityColorRGBA(color));
    // SetFocused and the page's key press both go by whether this button is shown.
    SetShown(kUpgradeButton, true);

    // The hero wears the piece of a level that is active, or of one that the player could switch to.
    bool worn = false, canSwitch = false;
    for (const auto& level : LevelsOf(relation_)) {
        const auto isItsPiece = [&](const Ref<data::EquipsItemData>& piece) {
            return piece && piece->equipsConfig && piece->equipsConfig->ID == level->Class1;
        };
        // A level whose piece the hero does not wear sets neither flag. The flags are independent,
        // so worn pieces of two levels can set both.
        if (std::ranges::none_of(hero_->equips, isItsPiece)) continue;
        (rules_.isActiveRelations(level, level->ClassNum1) ? worn : canSwitch) = true;
    }
    SetShown("img_jihuo", worn);
    SetShown("img_ts", canSwitch && !isAtlas);
    PlaceHidden(Find("img_shengjitx"), kLevelUpGlowPlace, kLevelUpGlowScale);
    if (const auto hint = Find<ui::UELabel>("lbl_ts")) {
        if (canSwitch) hint->SetText(Msg(STATE, "can_switch"));
        hint->SetVisible(false);
    }
}

void YuanfenContent::ShowBonus(const char* line, const std::string& prefix, const std::string& bonus, bool active) {
    // When active, the two parts go in separately so that the bonus alone turns green.
    SetMarkup(line, active ? FormatText(kEndingInGreen, prefix, bonus) : FormatText(kPlain, prefix + bonus));
}

void YuanfenContent::ShowBonuses() {
    const YuanfenBuffConfig& row = *relation_;
    const data::HeroConfig& hero = *hero_->heroConfig;
    const std::string bonus = BonusText(shown_->Prop1, shown_->Value1, row.Prop1.ends_with('%'));
    const bool active = rules_.isActiveRelations(relation_, row.ClassNum1);
    // Other kinds have a single tier, for which tier() gives an empty prefix.
    const bool hasTwoTiers = kind_ == RelationKind::Heroes && row.ClassNum2 > 0;
    const auto tier = [&](int partners) { return hasTwoTiers ? NumberText(partners) + Msg(STATE, "state_516") : ""; };

    // This is 0 for an ordinary relation, so the check below fails. An extra relation that needs
    // break level 3 names that level while the hero is at 2.
    const int breakLevel = needCLevel(row.ID, hero);
    if (hero_->heroView->breakLevel < breakLevel) {
        ShowBonus(kSecondLine, Msg(STATE, "state_515"), hero.GetCLevelName(breakLevel) + hero.Name, false);
    }

    if (kind_ == RelationKind::Heroes && row.ClassNum1 < 2) {
        ShowBonus(kSecondLine, "", bonus, false);
    } else {
        ShowBonus(kFirstLine, tier(row.ClassNum1), bonus, active);
        // Equipment has had this mark set by showUpgradeText, by the pieces worn, and it must not
        // be overwritten here.
        if (kind_ == RelationKind::Heroes) SetShown("img_jihuo", active);
    }

    if (hasTwoTiers) {
        ShowBonus(kSecondLine, tier(row.ClassNum2), BonusText(row.Prop2, row.Value2, row.Prop2.ends_with('%')),
                  rules_.isActiveSecondRelations(row.ID, row.ClassNum2));
    } else if (breakLevel == 0) {
        // A single line stands midway.
        Get(kFirstLine)->SetY((Get(kFirstLine)->Y() + Get(kSecondLine)->Y()) / 2);
    }
}

void YuanfenContent::ShowPartners() {
    std::string text;
    if (kind_ == RelationKind::Heroes) {
        text = Msg(STATE, "state_518") + HeroNames(*shown_, hero_->heroConfig->Name) + Msg(STATE, "state_519");
    } else if (kind_ == RelationKind::Equipment) {
        text = Msg(STATE, "state_475") + EquipmentNames(*shown_);
    } else if (kind_ == RelationKind::FormationBuff) {
        const auto buff = GameConfigManager::Instance().formationConfig->GetFormationBuffByID(shown_->Class());
        if (buff) text = Msg(STATE, "state_521") + buff->Name;
    }
    // The kind Other, or a formation buff without a row, ends here.
    if (text.empty()) return;

    SetMarkup("tbb_yuanfenshuoming", FormatText(kPlain, text));
    // The box has room for two lines, and a single one stands midway.
    const auto box = Get<ui::UETextBoxHtml>("tbb_yuanfenshuoming");
    // The lines can be counted once the markup is set. A box 40 high has lines of 20, so a single
    // one moves down by 10.
    if (box->RichTextLayer()->LineCount() == 1) ui::MoveBy(box, 0, box->Height() / 4);
}

}  // namespace tarvex::game
