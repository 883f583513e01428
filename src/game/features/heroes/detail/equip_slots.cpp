/*
 * Answers questions about a hero's equipment, such as what type a slot takes, whether a suit is
 * complete and what strengthening costs, and draws pieces into icons. The functions keep no state;
 * they read the hero's `equips`, the current role's data and the shared tables. The suit and
 * strengthening tables must be loaded before they are read, so CompletesSuit and StrengtheningCost
 * begin with that call.
 */
#include "game/features/heroes/detail/equip_slots.h"

#include "core/util/numbers.h"
#include "game/data/items/equip_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/role_tables.h"
#include "game/toolkit/icons/item_icons.h"
#include "ui/core/cell/cpj_resource.h"
#include "ui/render/stage/tarvex_ui_editor.h"

namespace tarvex::game {

using data::HeroData;
using enum protocol::EquipType;

namespace {

constexpr float kIconSize = 88;

data::EquipConfigManager& Tables() {
    return *data::GameConfigManager::Instance().equipConfig;
}

bool Wears(const HeroData& hero, const std::string& templateId) {
    return std::ranges::any_of(hero.equips,
                               [&](const auto& piece) { return piece && piece->equipView->templateId == templateId; });
}

// Relies on StrengtheningCost to have loaded the table. A level without a row, or a quality
// outside 0 to 4, costs nothing.
int LevelCost(int level, int quality) {
    const auto row = Tables().strengthenMoneyMap.Get(level);
    if (!row) return 0;
    const std::array byQuality = {row->Money0PerLvl, row->Money1PerLvl, row->Money2PerLvl, row->Money3PerLvl,
                                  row->Money4PerLvl};
    return quality >= 0 && quality < Count(byQuality) ? byQuality[quality] : 0;
}

}  // namespace

bool Rides(const HeroData& hero) {
    return hero.heroConfig->IsSoloType == 1;
}

protocol::EquipType getETByPos(const HeroData& hero, int slot) {
    // The order must match the numbering of `HeroData::equips`: slot 2 is clothes, slot 4 the
    // weapon. The last slot is missing here because its type depends on the hero.
    constexpr std::array kTypes = {EquipTypeHead, EquipTypeDecoration, EquipTypeClothes, EquipTypeShoe,
                                   EquipTypeWeapon};
    if (slot == kLastSlot) return Rides(hero) ? EquipTypeHorse : EquipTypeTreasure;
    return slot >= 0 && slot < kLastSlot ? kTypes[slot] : EquipTypeHead;
}

bool HasFreePieceFor(const HeroData& hero, int slot) {
    const int kind = data::EquipData::EquipType2EquipID(static_cast<int>(getETByPos(hero, slot)));
    return std::ranges::any_of(data::CurrentEquips().items, [&](const auto& piece) {
        // A `heroID` of 0 marks a piece that nobody wears. Pieces without a table row are passed
        // over.
        return piece->heroID == 0 && piece->equipsConfig && piece->equipsConfig->EquipID == kind;
    });
}

bool CompletesSuit(const HeroData& hero, const data::EquipsItemData& piece) {
    Tables().LoadSuiteConfig();
    return std::ranges::any_of(Tables().suiteConfig, [&](const auto& suit) {
        // A suit may have fewer than six pieces; its unused columns are empty and count as worn.
        // The piece itself must be a member, so another suit that happens to be complete does not
        // count.
        const std::array members = {suit->EquipId_p1, suit->EquipId_p2, suit->EquipId_p3,
                                    suit->EquipId_p4, suit->EquipId_p5, suit->EquipId_p6};
        return std::ranges::count(members, piece.equipView->templateId) > 0 &&
               std::ranges::all_of(members, [&](const std::string& id) { return id.empty() || Wears(hero, id); });
    });
}

int StrengthCap() {
    const data::RoleData& role = data::CurrentRole();
    const auto row = role.GetRoleLevelUpConfig(role.roleView->level);
    // Without a row for the role's level the cap is 0, and then StrengtheningCost finds nothing to
    // add.
    return row ? row->StrengMax : 0;
}

int64_t StrengtheningCost(const HeroData& hero, int cap) {
    Tables().LoadStrengthenMoneyConfig();
    int64_t gold = 0;
    for (const auto& piece : hero.equips) {
        if (!piece || !piece->equipsConfig) continue;
        // Each row holds the price of reaching its level, so the sum runs from the cap down to one
        // above the present level: a piece at 3 with a cap of 5 adds rows 5 and 4. A piece at or
        // over the cap adds nothing, and a negative level counts as 0.
        for (int level = cap; level > std::max(piece->equipView->level, 0); --level) {
            gold += LevelCost(level, piece->equipsConfig->qColorId);
        }
    }
    return gold;
}

// The piece must not be null and needs its `equipView`.
void ShowPiece(ui::VxUIIcon88& icon, const Ref<data::EquipsItemData>& piece, const ui::UICompment& slot) {
    icon.SetItem(piece);
    // Scales by width alone: a slot 66 wide gives 66 / 88 = 0.75.
    icon.setBaseScale(slot.Width() / kIconSize);
    icon.ShowStrenthLvl(piece->equipView->level);
    icon.SetStrengthIdentify(piece->equipView->level < StrengthCap());
}

void LoadSprite(ui::UIImageBox& image, const std::string& name) {
    const auto project =
        ui::TarvexUIEditor::Instance().CreateAtlas(FormatText("tarvex/effect/{0}/output/{0}.xml", name));
    image.Layout()->InitFromSprite(ui::SkinStyle::SPRITE, project->GetSpriteMeta(name), 0);
}

}  // namespace tarvex::game
