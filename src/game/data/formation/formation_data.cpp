/*
 * Keeps the player's formations and buffs in step with the server. LoadConfig rebuilds both lists
 * from the role's record but reuses objects it already had, matched by id, so references held
 * elsewhere go on showing current data. Later pushes arrive through UpdateFormation and
 * FormationChange, which change the store and raise events for game code and scripts. A formation
 * points at a buff from the list, so the buff has to be listed before the formation is stored. The
 * methods that move or remove positions raise nothing.
 */
#include "game/data/formation/formation_data.h"

#include "core/log/engine_log.h"
#include "core/reflection/describe_events.h"
#include "core/reflection/describe_members.h"
#include "game/data/formation/formation_detail.h"
#include "game/data/formation/put_last.h"
#include "game/data/items/item_data.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/formation_tables.h"

namespace tarvex::data {

void FormationData::LoadConfig() {
    const auto role = CurrentRole().roleView;
    // Both lists start empty, so whatever the role no longer has drops out. The old entries are
    // set aside only to be matched by id.
    const Buffs knownBuffs = std::exchange(FormationBuffList, {});
    const auto knownFormations = std::exchange(FormationList, {}).Values();
    for (const auto& item : role->items) {
        if (!item || item->iType != protocol::ItemType::FormationBuffItemType) continue;
        CatchAndLog("Formation buff " + item->id, [&] {
            // Parsing may throw, and does so before the list is touched, so a bad record leaves no
            // half-made entry behind.
            const auto view = MakeRef<FormationBuffView>(*item);
            // The experience sum counts from level 1, so a record that says 0 is taken as level 1.
            if (view->level == 0) view->level = 1;
            const auto buff = FirstThat(knownBuffs, [&](const auto& known) { return known->info->id == view->id; });
            FormationBuffList.push_back(buff ? buff : MakeRef<FormationBuffItem>(view));
            // A known buff keeps its object and its row and gets the new view. For a new buff this
            // sets the same view again.
            FormationBuffList.back()->info = view;
        });
    }
    // Comes after the buffs, because Store looks up each formation's buff in the list filled
    // above.
    for (const auto& view : role->formations) {
        CatchAndLog("Formation", [&] {
            const auto formation = FirstWhere(knownFormations, &Formation::id, view->id);
            Store(formation ? formation : MakeRef<Formation>(), *view);
        });
    }
    // Needs the formations in place, since it reads the default one.
    FormationFight = DefaultFightValue();

    FormationConfigManager& tables = FormationConfigManager::Instance();
    tables.LoadPosLevelConfigs();
    tables.LoadFormationBuffconfigs();
}

// Clears the two lists only. The combat power, the indexes and the update time keep their last
// values.
void FormationData::Dispose() {
    FormationBuffList.clear();
    FormationList.Clear();
}

// ---- Formations

void FormationData::Store(const Ref<Formation>& formation, const protocol::FormationView& view) {
    // Load goes first, as the index that the formation is listed under is read from it afterwards.
    formation->Load(view);
    // An empty or unknown id gives null, which also clears a buff that the formation had before.
    formation->currFormationBuff = GetFormationBuff(view.buffItemId);
    FormationList.Put(formation->index, formation);
}

void FormationData::UpdateFormation(const Ref<protocol::FormationView>& view) {
    auto formation = GetFormationByID(view->id);
    if (!formation) formation = MakeRef<Formation>();
    // Must be asked before Store, which overwrites the old positions that the comparison needs. A
    // formation not known yet is compared while still blank.
    const bool isPosChange = formation->IsPosChange(view);
    Store(formation, *view);
    OnFormationChange(formation, isPosChange);
    LuaOnRoleFormationChange->Raise({formation});
}

Ref<Formation> FormationData::GetFormationByID(const std::string& id) const {
    return FirstWhere(FormationList.Values(), &Formation::id, id);
}

Ref<Formation> FormationData::GetFormationByBuff(const std::string& formationBuffID) const {
    // An empty id means no buff. Without this check it could match a buff whose own id is empty.
    if (formationBuffID.empty()) return {};
    return FirstThat(FormationList.Values(), [&](const auto& formation) {
        return formation->currFormationBuff && formation->currFormationBuff->info->id == formationBuffID;
    });
}

Ref<Formation> FormationData::FormationWithHero(const std::string& heroId) const {
    // An empty id names no hero, so it finds nothing, whatever the positions hold.
    if (heroId.empty()) return {};
    return FirstThat(FormationList.Values(),
                     [&](const auto& formation) { return formation->GetFormationPosByHeroID(heroId) != nullptr; });
}

Formation::Position FormationData::GetFormationPosByHero(const std::string& heroId) const {
    const auto formation = FormationWithHero(heroId);
    return formation ? formation->GetFormationPosByHeroID(heroId) : nullptr;
}

Formation::Position FormationData::RemoveFormationPosByHero(const std::string& heroId) {
    const auto formation = FormationWithHero(heroId);
    if (!formation) return {};
    // Fetched before the removal, so the caller still gets the entry and can tell where the hero
    // stood.
    auto position = formation->GetFormationPosByHeroID(heroId);
    formation->RemoveFormationPos(position->index);
    return position;
}

void FormationData::RemoveFormationPos(int pos) {
    for (const auto& [index, formation] : FormationList) {
        // Stops at the first formation that had something at this position, so at most one entry
        // goes.
        if (formation->PosInfo.Remove(pos)) return;
    }
}

void FormationData::UpdateHeroPos(const Ref<Formation>& formation, const std::string& heroId, int pos) {
    // Made first: `heroId` may lie in one of the entries that go.
    auto position = MakeRef<protocol::FormationPosView>();
    position->index = static_cast<uint8_t>(pos);
    position->heroId = heroId;
    formation->RemoveFormationPos(pos);
    // Uses the copied id, because the removal above may have destroyed the string behind `heroId`.
    // The search covers all formations, so a hero can also come from another one. Moving a hero
    // from 2 to 5, where someone else stands, drops the entry at 5, then the one at 2, and adds
    // the new 5 at the end.
    RemoveFormationPosByHero(position->heroId);
    PutLast(formation->PosInfo, pos, position);
}

int FormationData::DefaultFightValue() const {
    const auto formation = GetDefaultFormation();
    return formation ? formation->CompositeCombat : 0;
}

int FormationData::GetMaxFormationFightValue() const {
    // Starting from 0 makes 0 the answer when there are no formations.
    int highest = 0;
    for (const auto& [index, formation] : FormationList) highest = std::max(highest, formation->CompositeCombat);
    return highest;
}

Ref<FormationDetail> FormationData::GetMyFormationDetail(const Ref<Formation>& currSelectedFormation) const {
    auto detail = FormationDetail::LedByPlayer(currSelectedFormation, DefaultFightValue());
    // Put lets a hero that is listed twice simply replace itself, so unlike GenerateMyDetailInfo
    // this does not throw on a repeat.
    for (const auto& hero : currSelectedFormation->GetFormationHeroList()) detail->heros.Put(hero->heroView->id, hero);
    return detail;
}

// ---- Buffs

void FormationData::FormationChange(const Ref<FormationBuffView>& buffView) {
    // The pushed `num` is the total now owned, not a difference. Above 0 it updates or adds the
    // buff, otherwise it removes it.
    auto buff = GetFormationBuff(buffView->id);
    if (buffView->num > 0 && buff) {
        // Worked out before the view is replaced below, since the old count is lost then. Going
        // from 3 to 5 reports a gain of 2, while a fall or an equal count reports none.
        if (const int gain = buffView->num - buff->info->num; gain > 0) LuaOnFormationGot->Raise({buffView, gain});
        buff->info = buffView;
        OnFormationBuffChanged(buff);
    } else if (buffView->num > 0) {
        buff = FormationBuffList.emplace_back(MakeRef<FormationBuffItem>(buffView));
        OnFormationBuffAdd(buff);
        LuaOnFormationGot->Raise({buffView, buffView->num});
    } else if (buff) {
        // `buff` is a reference of its own, so the object outlives its place in the list and the
        // handlers below can still read it.
        std::erase(FormationBuffList, buff);
        OnFormationBuffRemoved(buff);
    }
    // Raised for every push. The buff is null when the push removes one that was not listed.
    LuaOnFormationChange->Raise({buff});
}

void FormationData::RemoveFormationBuffs(const Buffs& buffs) {
    // Not in place: `buffs` may be the list itself.
    FormationBuffList = AllThat(FormationBuffList, [&](const auto& buff) { return !Holds(buffs, buff); });
}

Ref<FormationBuffItem> FormationData::GetFormationBuff(const std::string& id) const {
    if (id.empty()) return {};
    return FirstThat(FormationBuffList, [&](const auto& buff) { return buff->info->id == id; });
}

FormationData::Buffs FormationData::GetFormationBuffsByTemplateID(const std::string& id) const {
    // A buff whose template has no row has a null `config` and is never matched.
    return AllThat(FormationBuffList, [&](const auto& buff) { return buff->config && buff->config->Code == id; });
}

FormationData::Buffs FormationData::GetFormationBuffList(const std::vector<std::string>& exclusiveIDs) const {
    return AllThat(FormationBuffList, [&](const auto& buff) { return !Holds(exclusiveIDs, buff->info->id); });
}

FormationData::Buffs FormationData::GetFormationBuffNotUsed(const std::vector<std::string>& exclusiveIDs) const {
    // Each remaining buff is looked for in the formations anew, so the answer follows the current
    // line-ups.
    return AllThat(GetFormationBuffList(exclusiveIDs),
                   [&](const auto& buff) { return !GetFormationByBuff(buff->info->id); });
}

FormationData::Buffs FormationData::FormationLevelableList() const {
    return AllThat(FormationBuffList, [](const auto& buff) {
        return buff->config && buff->config->QualityType != protocol::QualityColor::Orange;
    });
}

std::optional<std::vector<Ref<FormationBuffConfig>>> FormationData::GetFormationBuffsInFragment() const {
    const ItemData& bag = CurrentItems();
    const auto byCode = FormationConfigManager::Instance().GetFormationBuffMapByIDs(bag.PropValues());
    // No value means that the table lookup gave none, which callers can tell apart from an empty
    // list.
    if (!byCode) return std::nullopt;
    auto rows = byCode->Values();
    std::ranges::stable_sort(rows, std::greater(), [](const auto& row) { return row->qColorId; });
    // Stable, so the quality order from the sort survives within both groups. With qualities 5, 4
    // and 3, of which only 4 and 3 can be composed, the result is 4, 3, 5.
    std::ranges::stable_partition(
        rows, [&](const auto& row) { return bag.CanCompose(row->Code, row->pieceCtNo, row->pieceCount); });
    return rows;
}

void FormationData::Describe() {
    using T = FormationData;
    TARVEX_WITH_FIELDS(Class<T>("FormationData"), T, FormationList, FormationBuffList, FormationFight,
                       CurrFormationIndex, CurrTabIndex, LastFightUpdateTime, LuaOnFormationGot, LuaOnFormationChange,
                       LuaOnRoleFormationChange)
    TARVEX_SHARED_EVENTS(T, OnFormationBuffChanged, OnFormationBuffAdd, OnFormationBuffRemoved, OnFormationChange)
    TARVEX_METHODS(T, LoadConfig, Dispose, GetDefaultFormation, GetFormationByIndex, GetFormationByID,
                   GetFormationByBuff, GetFormationPosByHero, RemoveFormationPosByHero, RemoveFormationPos,
                   UpdateHeroPos, GetMaxFormationFightValue, GetMyFormationDetail, FormationChange,
                   RemoveFormationBuffs, GetFormationBuff, GetFormationBuffsByTemplateID, GetFormationBuffNotUsed,
                   GetFormationBuffsInFragment)
        .Property("FormationLevelableList", &T::FormationLevelableList)
        .Method("GetFormationBuffList", [](T& store, const std::vector<std::string>& exclusiveIDs) {
            // Goes through the reflected field, so the script shares the stored list. With ids to
            // exclude it gets a filtered list made for that call.
            if (exclusiveIDs.empty()) return Value(&store).Get("FormationBuffList");
            return ToValue(store.GetFormationBuffList(exclusiveIDs));
        });
}

}  // namespace tarvex::data
