// What a row of the list of equipment shows.

#include <algorithm>

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/items/equipment/equip_genghuan_list.h"
#include "game/toolkit/controls/counters.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/icons/tip_cards.h"

namespace tarvex::game {
namespace {

using ui::Controls;

constexpr float kIconScale = 0.82f;
constexpr int kCardClip = 30;
constexpr int kStateFontSize = 20, kLackingFontSize = 18;
constexpr uint32_t kStateColor = 0x5F3A31FF;
/// Up to this quality a preview's name does not count fragments.
constexpr int kPlainQuality = 1;
/// Where the secondary properties move when there is only one main property.
constexpr float kSecondLineY = 21, kThirdLineY = 43;

/// `needed` is "id*count". Only pieces that nobody wears count.
bool HasSparePieces(const std::string& needed) {
    // An empty text asks for nothing and passes, while a text without '*' fails. "7*2" passes when
    // at least two pieces of template 7 have heroID 0.
    const auto parts = Split(needed, '*');
    if (parts.size() < 2) return needed.empty();
    const auto spare =
        std::ranges::count(data::CurrentEquips().GetItemByTemplateId(parts[0]), 0, &data::EquipsItemData::heroID);
    // A count that cannot be read is taken as one.
    return spare >= TryParse<int>(parts[1]).value_or(1);
}

bool HasExtraMaterials(const data::EquipConfig& row) {
    // Below the compound quality fragments alone are enough, so there is nothing more to check.
    if (row.qColorId < kCompoundQuality) return true;
    // From that quality on, the row must have ReqExdItem set to 1 and both materials must be at
    // hand; an empty Item1 or Item2 counts as met.
    return row.ReqExdItem == 1 && HasSparePieces(row.Item1) && HasSparePieces(row.Item2);
}

void showFightNum(const Controls& row, int power) {
    constexpr float kScale = 0.5f, kCentreX = 36;
    const auto digits = row.Get("cav_zhahndouli03");
    // A row can be drawn again after a change in the store, so the old digits are taken out before
    // new ones are added.
    digits->RemoveAllChildren(true);
    row.SetShown("lbl_zhandouli02", power == 0);
    // A power of 0 means that the score is unknown, and a text takes the place of the digits.
    if (power == 0) return row.SetText("lbl_zhandouli02", Msg(EQUIP, "equip_score_unkown"));
    ui::ScaleEvenly(*digits, kScale);
    // Centres the digits on kCentreX. Show returns the unscaled width, so it is scaled before it
    // is halved: a width of 100 gives 36 - 100 * 0.5 / 2 = 11.
    digits->SetX(kCentreX - ui::VxUIImageNum().Show(digits, power, "/numtv/", "ui_common_").width * kScale / 2);
}

/// Fills the boxes "<stem>01" and "<stem>02".
void ShowPropertyLines(const Controls& row, const std::string& stem, const auto& properties) {
    for (const int i : {0, 1}) {
        const std::string box = stem + "0" + NumberText(i + 1);
        // Past the end of the list this is null, and the box is hidden; properties after the
        // second are not shown.
        const auto property = data::ElementOr(properties, i, {});
        row.SetShown(box, property != nullptr);
        if (!property) continue;
        row.SetMarkup(box,
                      Msg(EQUIP, "equip_propery", NameOfProperty(*property), ValueOfProperty(*property), "FF24921A"));
    }
}

void ShowProperties(const Controls& row, const data::EquipsItemData& piece) {
    ShowPropertyLines(row, "tbh_zhushuxing", piece.MainProperty());
    ShowPropertyLines(row, "tbh_fushuxing", piece.SecondProperty());
    // With one main property its second box is hidden, so the secondary lines are moved to close
    // the gap. With any other number they stay where they are.
    if (piece.MainProperty().size() != 1) return;
    row.Get("tbh_fushuxing01")->SetY(kSecondLineY);
    row.Get("tbh_fushuxing02")->SetY(kThirdLineY);
}

}  // namespace

int EquipGengHuanList::FragmentsHeld(const data::EquipConfig& row) {
    // Fragments are found by the piece they make: their property value is the piece's ID.
    const auto stacks = data::CurrentItems().GetItemByPropValue(row.ID);
    return stacks.empty() ? 0 : stacks.front()->itemView->num;
}

bool EquipGengHuanList::HasFragments(const data::EquipConfig& row) {
    // Without the first test, a piece that has no fragments would pass with 0 held of 0 needed.
    // With a count of 10, 9 held fails and 10 passes.
    return row.pieceCount > 0 && FragmentsHeld(row) >= row.pieceCount;
}

// Runs both for a new node and for one whose piece has changed, so each part has to set its state
// afresh and not rely on the layout's defaults.
void EquipGengHuanList::UpdateUEItem(const Ref<ui::UICompment>& mRoot, const Piece& equip) {
    const Controls row(mRoot);
    const data::EquipConfig& config = *RequireWhole(equip)->equipsConfig;
    std::string name = config.Name;
    if (equip->equipView->level > 1) name += "(" + NumberText(equip->equipView->level) + ")";
    // A level 5 piece reads "Name(5)"; a preview with 3 of 10 fragments reads "Name(3/10)". Plain
    // pieces and those without fragments get no count.
    if (IsPreview(equip) && config.qColorId > kPlainQuality && config.pieceCount > 0) {
        name += "(" + NumberText(FragmentsHeld(config)) + "/" + NumberText(config.pieceCount) + ")";
    }
    row.SetText("lbl_wujiangming", name, ui::QualityTextColor(config.qColorId));
    // The mark is for pieces the player has whose template is in the fate tab, and it shows under
    // the other tabs as well.
    row.SetShown("img_yfzb", !IsPreview(equip) && IsRelationEquip(config.ID));

    const auto icon = row.Put("cav_zhuangbei", MakeRef<ui::VxUIIcon88>());
    icon->SetItem(equip);
    ui::ScaleEvenly(*icon, kIconScale);
    showFightNum(row, equip->equipView->battlePower);
    ShowState(row, equip);
    ShowProperties(row, *equip);

    const auto button = row.Get("btn_dianji");
    // The handler is kept by the button, so it holds the button weakly; a strong reference would
    // keep it alive in a cycle. It captures the piece, so a row given another piece must come
    // through here again.
    OnTap(button, WhileOpen([this, equip, sender = Weak<DisplayNode>(button)] { OnRowClick(equip, sender.Lock()); }));
    // Cleared before OnPress binds the glow, so that redrawing a row does not pile up handlers.
    for (auto* press : {&button->OnTouchBegin, &button->OnTouchEnd, &button->OnTouchOut}) press->Clear();
    row.OnPress("btn_dianji", [glow = row.Get("img_xuanzhong")](bool pressed) { glow->SetVisible(pressed); });
}

/// Who wears the piece or, for a preview, whether it can be composed.
void EquipGengHuanList::ShowState(const Controls& row, const Piece& equip) {
    const auto wearer = data::CurrentRole().GetHeroByTemplateId(equip->heroID);
    row.SetPicture("cav_wujiang001", "/common/",
                   wearer ? "ui_common_zhenfaxuanzhong" : "ui_common_zhenfaweixuanzhong001",
                   ui::SkinStyle::IMAGE_STYLE_ALL_9, kCardClip);
    // Set either way, since a redrawn row may have had a wearer before.
    row.SetShown("lbl_zhuangbeiyu02", wearer != nullptr);
    if (wearer) row.SetText("lbl_zhuangbeiyu02", wearer->heroConfig->Name, ui::QualityTextColor(wearer->Color()));

    const auto show = [&row](const char* text, uint32_t color, int fontSize) {
        row.Get<ui::UELabel>("lbl_zhuangbeiyu01")->SetFontSize(fontSize);
        row.SetText("lbl_zhuangbeiyu01", Msg(EQUIP, text), color);
    };
    const data::EquipConfig& config = *equip->equipsConfig;
    // Pieces the player has are settled here, so the checks below concern previews only.
    if (!IsPreview(equip)) return show(wearer ? "equip_equiped" : "equip_unequiped", kStateColor, kStateFontSize);
    // Agrees with OnRowClick below the compound quality, where enough fragments lead to composing.
    // From that quality on a tap opens the compound screen whatever this text says.
    if (HasFragments(config) && HasExtraMaterials(config))
        return show("equip_can_composite", kGainColor, kStateFontSize);
    show("equip_not_got", kLackingColor, kLackingFontSize);
}

}  // namespace tarvex::game
