/*
 * Fills the cells of the hero list from a hero's data and its table row. The base class holds the
 * control tree and the head icon, and the two derived cells add what an owned or a missing hero
 * has to show. SetData calls ShowIdentity early, because that stores the hero which the other Show
 * methods read. Clone builds a new cell from a copy of the present tree and leaves the hero to a
 * later SetData.
 */
#include "game/features/heroes/list/hero_cells.h"

#include "core/reflection/describe.h"
#include "game/data/constants.h"
#include "game/data/items/equip_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/data/texts.h"
#include "game/features/heroes/list/hero_rules.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/toolkit/controls/counters.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/icons/hero_icons.h"
#include "game/toolkit/lists/row_highlight.h"

namespace tarvex::game {
namespace {

using data::Constants;
using data::QualityMapConfigManager;
using protocol::HeroState;

constexpr int kSlots = data::kEquipSlots;

/// Slots count from 0, and their controls from 1.
std::string SlotPart(const char* stem, int slot) {
    // Slot 0 with the stem "cav_daoju" gives "cav_daoju01".
    return FormatText("{0}0{1}", stem, slot + 1);
}

/// Scripts may hand over nil.
Ref<ui::UICompment> CopyOf(const Ref<ui::UICompment>& tree) {
    // The cell gets a tree of its own, so that the texts and pictures it sets do not show up in
    // the tree it was made from.
    if (!tree) throw ArgumentException("A hero's cell needs a tree to copy");
    return ui::VxUIExt::CloneUICompment(tree);
}

/// Empty for a hero without one.
std::string DutyBadge(HeroState state) {
    switch (state) {
        case HeroState::InTheFormation: return "ui_common_shangzhen";
        case HeroState::InTheSupport: return "ui_common_yuanjun";
        case HeroState::Attendant: return "ui_common_suicong";
        case HeroState::PartnerShip: return "ui_common_huoban";
        default: return {};
    }
}

/// In the last slot a duellist takes a horse, and any other hero a treasure.
bool HasFreePieceFor(const data::HeroConfig& hero, data::EquipPositionUI slot) {
    constexpr int kHorse = 7;
    const auto& store = data::GameDataManager::Instance().equipData;
    return store && std::ranges::any_of(store->items, [&](const Ref<data::EquipsItemData>& piece) {
               // A piece with a hero's ID is taken, and one without a table row cannot be judged,
               // so neither counts as free.
               if (piece->heroID != 0 || !piece->equipsConfig || piece->position() != slot) return false;
               return slot != data::EquipPositionUI::EquipPositionTreasureOrHorse ||
                      (piece->equipsConfig->EquipID == kHorse) == (hero.IsSolo == 1);
           });
}

}  // namespace

// ---- HeroBaseCell ----

HeroBaseCell::HeroBaseCell(Ref<ui::UICompment> tree) : parts_(std::move(tree)) {
    AddChild(parts_.Root());
    heroIcon_ = parts_.Put("cav_touxiang", MakeRef<ui::VxUIHeroIcon>());
    heroIcon_->setBaseScale(1);
    // The head is disabled so that it does not catch the taps that are meant for kBody.
    parts_.Get("cav_touxiang")->SetEnable(false);
}

void HeroBaseCell::OnSelected(ui::UICompment& selectImg, const Ref<ui::UEScrollPan>& grid, int index) const {
    constexpr ui::Point2D kGrid{187, 43}, kPulse{1.015f, 1.085f};
    // Cells fill the grid row by row: with two columns, index 5 is column 1 of row 2, so the frame
    // goes one cell width to the right and two cell heights down.
    const ui::Point2D cell{static_cast<float>(index % kHeroColumns) * parts_.Root()->Width(),
                           static_cast<float>(index / kHeroColumns) * grid->CellSize().height};
    ui::HighlightCell(selectImg, grid, kGrid, cell, kPulse);
}

void HeroBaseCell::ShowIdentity(const Ref<data::HeroData>& hero, const std::string& name, int quality) {
    // ShowLevel, and the derived cells' own Show methods, read data_, so it has to be set before
    // they are called.
    data_ = hero;
    parts_.SetText("lbl_wujiangming", name,
                   QualityMapConfigManager::Instance().GetQualityColorRGBA(protocol::QualityColor(quality)));
    ui::PutImage(parts_.Get("img_leixing"),
                 data::GameConfigManager::Instance().heroConfig->GetHeroTypeImage(hero->heroConfig->ProfType));
}

void HeroBaseCell::ShowLevel() const {
    // A hero without a view, or at level 0, gets no number text from here.
    if (const auto& view = data_->heroView; view && view->level > 0)
        heroIcon_->SetNumText(FormatText("Lv.{0}", int{view->level}));
}

// ---- HeroViewCell ----

void HeroViewCell::Describe() {
    using T = HeroViewCell;
    Class<T, DisplayNode>("HeroViewCell")
        .Constructor<Ref<ui::UICompment>>()
        .Property("Height", [](T& self) { return self.Height(); })
        .Method("SetData", &T::SetData)
        .StaticMethod("getStrByProType", &T::getStrByProType);
}

std::string HeroViewCell::getStrByProType(int profession) {
    constexpr int kProfessions = 7;
    // Professions 1 to 7 have texts of their own: 3 reads "hero_type_3", while 0 or 8 falls back
    // to "hero_type_other".
    const bool known = profession >= 1 && profession <= kProfessions;
    return Msg(HERO, known ? FormatText("hero_type_{0}", profession) : "hero_type_other");
}

HeroViewCell::HeroViewCell() : HeroBaseCell(ui::Controls::Load("wujiang/ui_wujiang_xuanze_wujiang002").Root()) {
    Init();
}

HeroViewCell::HeroViewCell(const Ref<ui::UICompment>& root) : HeroBaseCell(CopyOf(root)) {
    Init();
}

void HeroViewCell::Init() {
    constexpr float kReminderScaleX = 1.58f, kReminderScaleY = 1.6f, kReminderDX = -5, kReminderDY = -29;
    const Ref<ui::UICompment> reminder = parts_.Get("img_jxtixing");
    reminder->SetScaleX(kReminderScaleX);
    reminder->SetScaleY(kReminderScaleY);
    ui::MoveBy(reminder, kReminderDX, kReminderDY);
    // The equipment boxes are for display, and are disabled so that a tap on them counts as a tap
    // on the cell.
    for (int slot = 0; slot < kSlots; ++slot) parts_.Get(SlotPart("cav_daoju", slot))->SetEnable(false);
}

Ref<ui::DisplayNode> HeroViewCell::Clone() {
    return MakeRef<HeroViewCell>(parts_.Root());
}

void HeroViewCell::SetData(const Ref<data::HeroData>& hero) {
    // The view and the table row are both checked before the first control changes, so a hero that
    // lacks one of them throws and leaves the cell as it was.
    const protocol::HeroView& view = Require(Require(hero.get()).heroView.get());
    parts_.SetText("lbl_leixing", getStrByProType(Require(hero->heroConfig.get()).ProfType));
    ShowIdentity(hero, view.name, view.qColor);
    ShowPower();
    ShowDuty();
    ShowLevel();
    for (int slot = 0; slot < kSlots; ++slot) ShowSlot(slot);
    heroIcon_->SetHero(hero);
}

void HeroViewCell::ShowPower() const {
    constexpr float kDigitScale = 0.6f;
    const int power = data_->heroView->compositeCombat;
    parts_.SetText("lbl_zhandouli02", power);
    ui::DrawPower(parts_.Get("cav_zhandouli02"), power, kDigitScale);
}

void HeroViewCell::ShowDuty() const {
    const std::string badge = DutyBadge(data_->heroView->state);
    // The test for an empty badge comes first, so no picture is looked up for a hero without a
    // duty. The corner stays hidden too if the picture cannot be set.
    parts_.SetShown("img_jiaobiao", !badge.empty() && parts_.SetPicture("img_jiaobiao", Constants::PATH_COMMON, badge));
}

void HeroViewCell::ShowSlot(int slot) const {
    const ui::Controls box = parts_.Within(SlotPart("cav_daoju", slot));
    const std::string picture = SlotPart("img_daoju", slot), frame = SlotPart("img_kuang", slot),
                      plusFrame = SlotPart("img_kuang_out", slot), marker = SlotPart("img_chuan", slot);
    // A cell may be filled again with another hero, so the former piece's pictures are hidden
    // first. The early returns below rely on this.
    box.SetShown({picture, frame, plusFrame}, false);

    const Ref<data::EquipsItemData>& piece = data_->equips[slot];
    if (!piece) {
        // The search goes through the player's whole store for an empty slot. On the shop's screen
        // it is skipped, and the marker is left as it stands.
        if (ScreenViewMgr::Instance().currentState() != "StateShop")
            box.SetShown(marker, HasFreePieceFor(*data_->heroConfig, data::EquipPositionUI(slot)));
        return;
    }
    box.SetShown(marker, false);
    if (!piece->equipsConfig) return;
    box.SetShown(picture, box.SetPicture(picture, Constants::PATH_ICON_ITEM, piece->equipsConfig->Icon));
    const QualityMapConfigManager& qualities = QualityMapConfigManager::Instance();
    // Without an image for the quality both frames stay hidden, and the piece shows its icon
    // alone.
    if (const auto image = qualities.GetImageByQuality(protocol::QualityColor(piece->qualityColor()))) {
        ui::ShowImage(box.Get(frame), image);
        ui::ShowImage(box.Get(plusFrame), qualities.GetPlusImage(piece->qualityColor(), 0, 0));
    }
}

// ---- HeroViewCellInactive ----

HeroViewCellInactive::HeroViewCellInactive()
    : HeroBaseCell(ui::Controls::Load("wujiang/ui_wujiang_xuanze_wujiang001").Root()) {}

HeroViewCellInactive::HeroViewCellInactive(const Ref<ui::UICompment>& root) : HeroBaseCell(CopyOf(root)) {}

Ref<ui::DisplayNode> HeroViewCellInactive::Clone() {
    return MakeRef<HeroViewCellInactive>(parts_.Root());
}

void HeroViewCellInactive::SetData(const Ref<data::HeroData>& hero) {
    const data::HeroConfig& row = *hero->heroConfig;
    // An owned hero can be shown in this cell as well. Its quality and head then come from the
    // hero itself, while the name and the stars still come from the table.
    const int quality = hero->heroView ? hero->Color() : row.QColor;
    ShowIdentity(hero, row.Name, quality);
    // SetHero goes first, so that the picture, stars, quality and inactive look set after it have
    // the last word.
    heroIcon_->SetHero(hero);
    heroIcon_->SetHeroImageName(hero->heroView ? ui::HeadImageOf(*hero) : row.icon);
    heroIcon_->SetStarNum(row.Star);
    heroIcon_->SetQuality(quality);
    heroIcon_->SetInactive(true);
    ShowLevel();
    ShowSouls();
}

void HeroViewCellInactive::ShowSouls() const {
    constexpr uint32_t kTooFewColor = 0x01DEFFFF, kEnoughColor = 0xF601FFFF, kNoneColor = 0xA3A3A3FF;
    constexpr const char* kVerdict = "lbl_jijiangzhaohuan";

    // The gauge counts stones, and is empty for a hero whose soul item the player lacks, since
    // SoulsHeld gives 0 then. The verdict is chosen from the worst case to the best, and just the
    // best one goes on to show the hint and its picture.
    parts_.SetGauge("gag_jianghun", SoulsHeld(*data_), data_->getNeedSoulNum());
    if (!data_->soul) return parts_.SetText(kVerdict, Msg(HERO, "hero_soul_not_owned"), kNoneColor);
    if (!data_->isEnoughSoul()) return parts_.SetText(kVerdict, Msg(HERO, "hero_soul_not_enough"), kTooFewColor);
    parts_.SetText(kVerdict, Msg(HERO, "hero_soul_enough"), kEnoughColor);
    parts_.SetText("lbl_tishi", Msg(STATE, "state_479"));
    parts_.SetShown("img_kzhtx", true);
}

}  // namespace tarvex::game
