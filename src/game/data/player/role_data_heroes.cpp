// The role's heroes, and the pushes that change them.

#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "game/data/constants.h"
#include "game/data/formation/formation_data.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"

namespace tarvex::data {
namespace {

using enum protocol::HeroState;
using States = std::vector<protocol::HeroState>;

// Reads each hero's present record and returns a new list, which does not follow later pushes.
RoleData::Heroes InStates(const RoleData::Heroes& heroes, const States& states) {
    return AllThat(heroes, [&](const auto& hero) { return Holds(states, hero->heroView->state); });
}

// The complement of `InStates`: for the same states, each hero is in exactly one of the two
// results.
RoleData::Heroes NotInStates(const RoleData::Heroes& heroes, const States& states) {
    return AllThat(heroes, [&](const auto& hero) { return !Holds(states, hero->heroView->state); });
}

/// On the row itself, which is where screens take the icon from.
void ShowAwakenedIcon(const HeroData& hero) {
    hero.heroConfig->icon = hero.heroConfig->HeadIcon(hero.IsAwaken());
}

// Dresses the hero again only if the pieces differ. The order does not count: a, b against b, a is
// no change. It compares with the hero's old record, so it has to run before `SetView`.
void Reseat(HeroData& hero, const protocol::HeroView& view) {
    // While the login is still loading there is no store, which will then seat the pieces by itself.
    const auto store = GameDataManager::Instance().equipData;
    if (store && !std::ranges::is_permutation(hero.heroView->equips, view.equips)) store->Dress(hero, view.equips);
}

}  // namespace

// Heroes already known get the new record on the same object, so references held elsewhere stay
// good; the others are enlisted. A hero without a table row is skipped and the rest still load.
void RoleData::LoadHeroes() {
    const auto tables = GameConfigManager::Instance().heroConfig;
    for (const auto& view : roleView->heroList) {
        if (!view) continue;
        if (const auto known = GetHeroByID(view->id)) {
            // After a reconnection: what changed meanwhile was never pushed.
            known->SetView(view);
            ShowAwakenedIcon(*known);
        } else {
            Enlist(tables->QueryHeroFromDB(view->templateId), view);
        }
    }
    // Set before the replay, or `heroAdd` would put the waiting heroes back in the queue.
    hasLoadedHeroes_ = true;
    // The queue is emptied first and its old content replayed. It goes through `heroChange`, so a
    // hero that is both in the record and in the queue is updated and not listed twice.
    for (const auto& view : std::exchange(pendingHeroChange, {})) heroChange(view);
}

// Puts the same object in the list and in the index, which must stay in step. It does not look for
// the id first, so the id should be new. Without a row neither is touched.
Ref<HeroData> RoleData::Enlist(Ref<HeroConfig> row, const Ref<protocol::HeroView>& view) {
    if (!row) {
        EngineLog::Error("The hero table has no row " + NumberText(view->templateId) + " for the hero " + view->id);
        return {};
    }
    auto hero = MakeRef<HeroData>(std::move(row), view);
    ShowAwakenedIcon(*hero);
    heroList.push_back(hero);
    heroIndexMap.Put(view->id, hero);
    return hero;
}

// Before the heroes are loaded the record is only queued, and `LoadHeroes` replays it.
void RoleData::heroAdd(const Ref<protocol::HeroView>& view) {
    if (!hasLoadedHeroes_) return pendingHeroChange.push_back(view);
    // The server may well grant a hero that is not open yet.
    const auto hero = Enlist(GameConfigManager::Instance().heroConfig->QueryAllHeroById(view->templateId), view);
    if (!hero) return;
    const GameDataManager& game = GameDataManager::Instance();
    // Either store may be absent while the login is loading. Souls are kept by the hero's table
    // id, not by the id of this one hero.
    if (game.itemData) hero->soul = game.itemData->souls.Get(hero->heroConfig->ID);
    if (game.equipData) game.equipData->Dress(*hero, view->equips);
    // Raised last, so listeners find the hero listed, with its soul and equipment.
    OnHeroAdd();
}

// An unknown hero is passed to `heroAdd`, which also covers pushes that arrive before loading. For
// a known one the order matters: equipment and the front event need the old record, and the later
// events the new one.
void RoleData::heroChange(const Ref<protocol::HeroView>& view) {
    const auto hero = GetHeroByID(view->id);
    if (!hero) return heroAdd(view);

    Reseat(*hero, *view);
    OnCurrentHeroChangeFront(view);
    hero->SetView(view);
    OnHeroChange();
    OnEquipeChange(view);
    OnCurrentHeroChange(view);
    // Scripts get a bare pointer; the local reference keeps the hero alive during the call.
    LuaOnHeroChange->Raise({Value(hero.get())});
    ShowAwakenedIcon(*hero);
}

Ref<HeroData> RoleData::GetHeroByID(const std::string& id) const {
    return id.empty() ? nullptr : heroIndexMap.Get(id);
}

// Several heroes may share a template; the first match is taken.
Ref<HeroData> RoleData::GetHeroByTemplateId(int templateId) const {
    return FirstThat(heroList, [&](const auto& hero) { return hero->heroView->templateId == templateId; });
}

bool RoleData::HasHeroIsWaking() const {
    return std::ranges::any_of(
        heroList, [](const auto& hero) { return hero->heroView->awakenState == Constants::CONST_AWAKESTATE_ING; });
}

Ref<HeroData> RoleData::RandomHero() const {
    return AnyOf(heroList);
}

// With no store, formation or position it falls back to any hero. A position whose hero is not in
// the index gives nothing, without the fallback.
Ref<HeroData> RoleData::RandomHeroInFormation() const {
    const auto store = GameDataManager::Instance().formationData;
    const auto formation = store ? store->GetDefaultFormation() : nullptr;
    const auto position = formation ? formation->GetRandomHeroPos() : nullptr;
    return position ? GetHeroByID(position->heroId) : RandomHero();
}

// Owning no heroes gives no list, while owning five that are all placed gives an empty one, so
// callers can tell the two apart.
std::optional<RoleData::Heroes> RoleData::GetFormatableHeros() const {
    if (heroList.empty()) return std::nullopt;
    return NotInStates(heroList, {InTheFormation, InTheSupport});
}

// Stricter than `GetFormatableHeros`: an attendant or a partner can still be placed in a formation
// but is not free.
RoleData::Heroes RoleData::getFreeHeroList() const {
    return NotInStates(heroList, {InTheFormation, InTheSupport, Attendant, PartnerShip});
}

RoleData::Heroes RoleData::getOnlyFormationHeroList() const {
    return InStates(heroList, {InTheFormation});
}

RoleData::Heroes RoleData::getOnlySupportHeroList() const {
    return InStates(heroList, {InTheSupport});
}

RoleData::Heroes RoleData::getFormationHeroList() const {
    return InStates(heroList, {InTheFormation, InTheSupport});
}

}  // namespace tarvex::data
