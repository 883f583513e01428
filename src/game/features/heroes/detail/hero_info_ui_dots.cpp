// The red dots on the tabs of the hero detail form.

#include "core/util/numbers.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/detail/relation_summary.h"
#include "game/features/heroes/detail/tab_ui_hero_value.h"
#include "game/features/heroes/relations/relation_rules.h"
#include "game/navigation/guide_util.h"
#include "game/toolkit/player/player_utils.h"

namespace tarvex::game {

using data::HeroData;
using protocol::HeroState;

namespace {

// With eight heroes in the list the dot stays off, even if one of them would fit.
constexpr size_t kHeroesForAttendants = 9;
// The key at a place gives the hero level from which the slot at the same place is open.
constexpr std::array kSlotLevelKeys = {"Attendant.Location.No1", "Attendant.Location.No2"};

bool IsFreeSlot(const Ref<protocol::AttendantView>& slot) {
    // An empty reference is no free slot; only a slot that exists and names no attendant is.
    return slot && slot->attendantId.empty();
}

bool CanTakeAttendant(const protocol::HeroView& view) {
    const auto& slots = view.attendants;
    // More slots than the maximum rule the hero out. Fewer count as room at once, and at exactly
    // the maximum one of them has to be free.
    if (view.state == HeroState::Attendant || Count(slots) > TabUIHeroValue::maxAttendant) return false;
    return Count(slots) < TabUIHeroValue::maxAttendant || std::ranges::any_of(slots, IsFreeSlot);
}

/// It has no duty, and no attendants of its own.
bool IsIdle(const protocol::HeroView& view) {
    return view.state == HeroState::Default &&
           std::ranges::all_of(view.attendants, [](const auto& slot) { return !slot || IsFreeSlot(slot); });
}

bool Wears(const HeroData& hero, const std::string& equipmentId) {
    return std::ranges::any_of(hero.equips, [&](const auto& piece) {
        return piece && piece->equipsConfig && piece->equipsConfig->ID == equipmentId;
    });
}

/// The hero wears the piece of one of the relation's levels, but that level is not active.
bool WaitsToBeActivated(const Ref<HeroData>& hero, const Ref<data::YuanfenBuffConfig>& relation) {
    return std::ranges::any_of(LevelsOf(relation), [&](const auto& level) {
        return Wears(*hero, level->Class1) && !ui::PlayerUtils::isActiveRelations(hero, level, level->ClassNum1);
    });
}

}  // namespace

void HeroInfoUI::CheckAttendantRedDot(const Ref<HeroData>& currentHero) const {
    // In this mode the mark is left as it is, neither shown nor hidden.
    if (isAtlas_) return;
    // The search through the list comes last, so it runs only when the cheaper tests have passed.
    SetShown("img_sctixing", CanTakeAttendant(*Require(currentHero.get()).heroView) &&
                                 heroList.size() >= kHeroesForAttendants && isAvailableAttendant());
}

bool HeroInfoUI::isAvailableAttendant() const {
    const protocol::HeroView& view = *Require(hero.get()).heroView;
    const auto& settings = data::GameConfigManager::Instance().GlobalConfigs;
    // Bounded by both lists, so a slot without a level key is never looked at, nor a key without a
    // slot.
    for (size_t i = 0; i < std::min(kSlotLevelKeys.size(), view.attendants.size()); ++i) {
        const auto& slot = view.attendants[i];
        if (!IsFreeSlot(slot) || view.level < Parse<int>(settings.Get(kSlotLevelKeys[i]))) continue;
        const auto fits = [&](const Ref<HeroData>& other) {
            // Compares templates, so any copy of the special attendant will do, as long as it is
            // idle.
            return other && other->heroView && other->heroView->templateId == slot->specialAttendantId &&
                   IsIdle(*other->heroView);
        };
        // The candidates come from `heroList`, the same list that paging uses. If the opener left
        // it empty, no slot finds anyone and the answer is false.
        if (std::ranges::any_of(heroList, fits)) return true;
    }
    return false;
}

void HeroInfoUI::updateYuanfenRedDot() const {
    const int roleLevel = data::CurrentRole().roleView->level;
    // Below the level from the guide constants the mark also stays as it was.
    if (isAtlas_ || roleLevel < GuideUtil::GetGuideConstantsInt("relation_active_red_tip_level")) return;

    // One equipment relation with a worn but inactive level is enough; relations of other kinds
    // are passed over.
    SetShown("img_yftixing", std::ranges::any_of(RelationsOf(Require(hero.get())), [&](const auto& relation) {
                 return KindOf(*relation) == RelationKind::Equipment && WaitsToBeActivated(hero, relation);
             }));
}

}  // namespace tarvex::game
