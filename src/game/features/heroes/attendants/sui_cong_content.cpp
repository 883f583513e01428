/*
 * Draws the attendant slots of a host hero: who fills each one, which share of a property the host
 * gains, and what another special attendant costs. The constructor binds the buttons and
 * subscribes to changes; a hero change redraws everything through update(), an item change only
 * the costs. No slot is stored: each pass builds fresh AttendantSlot values from the host's server
 * view, so edits to that view show on the next pass. A control's name is a prefix plus the slot's
 * number, counted from 1.
 */
#include "game/features/heroes/attendants/sui_cong_content.h"

#include "core/util/numbers.h"
#include "game/data/items/item_data.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/property_compare.h"
#include "game/data/tables/props_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/features/heroes/detail/colour_tiers.h"
#include "game/features/heroes/detail/hero_info_page.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/icons/hero_icons.h"

namespace tarvex::game {
namespace {

// These are RGBA, while the markup below wants AARRGGBB: 0x80451EFF and ff80451e are the same
// opaque brown.
constexpr uint32_t kBrown = 0x80451EFF, kGreen = 0x24921AFF;
constexpr const char* kAllBrown = "<font size='24' color='ff80451e'>{0}</font>";
constexpr const char* kMiddleGreen =
    "<font size='24' color='ff80451e'>{0}<font color='ff24921a'>{1}</font><font color='ff80451e'>{2}</font></font>";

/// A slot's columns of the host's row. The shares are in hundredths of a percent.
struct Bonus {
    std::string property;
    // The id from the table serves the atlas only; for a hero whom the player owns, ShowBonus
    // takes the id from the server's view.
    int share, specialId;
    std::string specialName;
    int specialShare;
};

// Every index but 0 reads the second set of columns, which is enough while a host has two slots.
Bonus BonusOf(const data::SuiCongBuffConfig& row, int index) {
    if (index == 0) return {row.Prop1, row.Value1, row.ParID1, row.ParName1, row.ParValue1};
    return {row.Prop2, row.Value2, row.ParID2, row.ParName2, row.ParValue2};
}

// Divides as a float to keep the fraction: 1250 is passed on as 12.5. The percent sign is left to
// the caller.
std::string Percent(int hundredths) {
    return NumberText(static_cast<float>(hundredths) / 100);
}

/// The share that is in effect is green.
std::string Description(const Bonus& bonus, const std::string& property, bool occupied, bool special) {
    // Three cases: with the special attendant in place the bracketed special share is green, with
    // another attendant the plain share is, and in a free slot nothing is. `special` is tested
    // first because it implies `occupied`.
    const std::string lead = Msg(STATE, "state_502"), share = Percent(bonus.share) + "%";
    const std::string extra = "(" + Percent(bonus.specialShare);
    if (special) return FormatText(kMiddleGreen, lead + share, extra + "%)", Msg(STATE, "state_503") + property);
    const std::string rest = extra + Msg(STATE, "state_505") + property;
    return occupied ? FormatText(kMiddleGreen, lead, share, rest) : FormatText(kAllBrown, lead + share + rest);
}

// Needs an attendant that has its view, as both are dereferenced unchecked; ShowAttendant returns
// before this for a free slot.
Ref<ui::VxUIHeroIcon> IconOf(const Ref<data::HeroData>& attendant) {
    const auto icon = MakeRef<ui::VxUIHeroIcon>();
    icon->setBaseScale(1);
    icon->SetHero(attendant);
    icon->SetNumText("Lv." + NumberText(int{attendant->heroView->level}));
    icon->SetQuality(attendant->Color());
    return icon;
}

}  // namespace

// The buff row is looked up through `hero_`, so `hero_` must stay declared before
// `suiCongBuffConfig_`: members are initialised in the order of declaration.
SuiCongContent::SuiCongContent(HeroInfoPage& page, std::vector<Ref<data::HeroData>> heroList, Action onUpdate)
    : FormPanelOn("wujiang/ui_wujiang_yuanfen_suicong"),
      page_(page),
      hero_(page.hero),
      heroList_(std::move(heroList)),
      suiCongBuffConfig_(
          data::SuiCongConfigManager::Instance().GetSuiCongBySuiCongID(NumberText(hero_->heroConfig->ID))),
      onUpdate_(std::move(onUpdate)) {
    // Goes over both slots and not over Slots(), because the canvas of a slot that the server has
    // not told of must be hidden too. With one attendant view, slot 0 shows and slot 1 does not.
    for (int index = 0; index < AttendantSlot::kCount; ++index) {
        const AttendantSlot slot(*hero_, index);
        SetShown(slot.Control("cav_haoyoubutoudi"), index < Count(hero_->heroView->attendants));
        ui::PutText(Find<ui::UELabel>(slot.Control("lbl_kaiqishuoming")), "");
        SetShown(slot.Control("tbh_chongzhixiaohao"), true);
        BindSlot(slot);
    }
    Watch(&data::RoleData::OnHeroChange, [this] { update(); });
    // New items can alter only what the player holds, so this skips the attendants, the bonuses
    // and `onUpdate_`.
    Follow(&data::ItemData::itemChanged, [this] { updateResetTBH(); });
}

std::vector<AttendantSlot> SuiCongContent::Slots() const {
    std::vector<AttendantSlot> slots;
    // The form has controls for two slots, so further views are ignored. With no views the result
    // is empty and the loops over it do nothing.
    const int count = std::min(Count(hero_->heroView->attendants), AttendantSlot::kCount);
    for (int index = 0; index < count; ++index) slots.emplace_back(*hero_, index);
    return slots;
}

std::vector<std::vector<std::string>> SuiCongContent::ButtonsBySlot() const {
    std::vector<std::vector<std::string>> buttons;
    for (const AttendantSlot& slot : Slots()) {
        // The order is part of the result: the slot first, then cancel, then reset. For slot 0 the
        // names are btn_wujiang1, btn_chexiaosuicong1 and btn_an01. Erasing the hidden ones keeps
        // that order; a free slot loses its cancel button here, since ShowAttendant hides it.
        buttons.push_back({slot.Control(kSlotButton), slot.Control(kCancelButton), slot.Control(kResetButton)});
        std::erase_if(buttons.back(), [this](const std::string& name) { return !IsShown(name); });
    }
    return buttons;
}

// `onUpdate_` comes last because ShowAttendant shows or hides the cancel buttons, and a listener
// that asks for ButtonsBySlot must see the new state. A hero without a buff row keeps its bonus
// labels untouched.
void SuiCongContent::update() {
    for (const AttendantSlot& slot : Slots()) {
        ShowAttendant(slot);
        if (suiCongBuffConfig_) ShowBonus(slot);
    }
    updateResetTBH();
    onUpdate_();
}

void SuiCongContent::ShowAttendant(const AttendantSlot& slot) {
    const Ref<data::HeroData>& attendant = slot.attendant;
    for (const char* part : {"lbl_zhandoulishuzi", kCancelButton, "img_pinzhikuang", "lbl_zhandou"}) {
        SetShown(slot.Control(part), attendant != nullptr);
    }
    // A slot whose attendant the player lacks looks the same as a free one. A closed slot names
    // the level that opens it.
    if (!attendant) {
        const std::string text =
            slot.isOpen ? Msg(STATE, "state_506") : NumberText(slot.openLevel) + Msg(STATE, "state_288");
        return SetText(slot.Control("lbl_suicongm"), text, kBrown);
    }
    // A slot that falls free only hides its frame, so the icon of an earlier refresh may still be
    // in it. Without the clearing, icons would pile up with every refresh.
    Get(slot.Control("img_pinzhikuang"))->RemoveAllChildren(true);
    Put(slot.Control("img_pinzhikuang"), IconOf(attendant));
    SetText(slot.Control("lbl_zhandoulishuzi"), attendant->heroView->compositeCombat);
    SetText(slot.Control("lbl_suicongm"), attendant->heroView->name, GetColorByLevel(attendant->Color()));
}

void SuiCongContent::ShowBonus(const AttendantSlot& slot) {
    const Bonus bonus = BonusOf(*suiCongBuffConfig_, slot.index);
    const std::string property = data::PropertyCompareUtil::Instance().GetShowTextWithName(bonus.property);

    const std::string hostName = slot.Control("lbl_guanyufangyu"), gain = slot.Control("lbl_jiacheng");
    const auto quality = static_cast<protocol::QualityColor>(hero_->Color());
    SetText(hostName, hero_->heroView->name, data::QualityMapConfigManager::Instance().GetQualityColorRGBA(quality));
    // A free slot counts as 0 and reads "+0" after the property. A negative value skips the block,
    // so the label keeps its former text.
    if (const int value = slot.attendant ? slot.view->value : 0; value >= 0) {
        SetText(gain, property + "+" + NumberText(value));
        if (slot.attendant) SetShown(gain, true);
    }
    ui::VxUIExt::AjustLabelPos(*Get<ui::UELabel>(hostName), *Get(gain));

    // The server draws the special attendant of a hero whom the player owns.
    const auto& heroes = data::GameConfigManager::Instance().heroConfig;
    // On the atlas both id and name come from the row, so the name shows even if the lookup finds
    // nothing. Otherwise an unknown id leaves the name empty and `inPlace` false.
    const auto special = heroes->QueryHeroById(page_.isAtlas ? bonus.specialId : slot.view->specialAttendantId);
    const std::string specialName = page_.isAtlas ? bonus.specialName : special ? special->Name : "";
    // Compares ids of the hero table, not the ids of the player's own heroes that `attendantId`
    // holds.
    const bool inPlace = slot.attendant && special && slot.attendant->heroConfig->ID == special->ID;
    SetText(slot.Control("lbl_teshusuicong"), inPlace ? Msg(STATE, "state_501") : Msg(STATE, "state_504") + specialName,
            inPlace ? kGreen : kBrown);
    SetMarkup(slot.Control("tbh_shuoming"), Description(bonus, property, slot.attendant != nullptr, inPlace));
}

void SuiCongContent::updateResetTBH() {
    for (const AttendantSlot& slot : Slots()) {
        const AttendantSlot::Cost cost = slot.ResetCost();
        // A reset needs an open slot, an item that the tables know and a hero outside the atlas.
        // AskReset checks only the item again, so the other two conditions rest on this line.
        SetUsable(slot.Control(kResetButton), slot.isOpen && cost.item && !page_.isAtlas);

        // Empty markup is the default so that a slot with nothing to say loses the text of an
        // earlier refresh.
        std::string text = "<font/>";
        if (!slot.isOpen) {
            text = Msg(HERO, "reset_open_tip_tbh", slot.openLevel);
        } else if (cost.item && !page_.isAtlas) {
            const int held = cost.getHasNum();
            // For a cost of 3 with 5 held, the message gets the name with "*3" in the colour of
            // the item's quality, then ":5". With none held, the number is a red 0.
            text = Msg(HERO, "attendant_reset_cost", cost.InItsColour(cost.item->name + "*" + NumberText(cost.count)),
                       ":" + (held < 1 ? "<font color='ffd34141'>0</font>" : NumberText(held)));
        }
        SetMarkup(slot.Control("tbh_chongzhixiaohao"), text, ui::RichTextAnchor::taLEFT);
    }
}

}  // namespace tarvex::game
