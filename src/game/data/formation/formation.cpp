/*
 * Keeps an army's positions and lord skills in step with the server's records and answers
 * questions about them. `Load` or `LoadLayout` fills `PosInfo`, keyed by position number, and
 * nearly all the queries are derived from that map on each call. Positions hold only hero ids; the
 * heroes are looked up in the current role, so the role must be loaded before heroes are asked
 * for. Counts are of positions, whereas hero lists leave out heroes that the player lacks, so the
 * two can differ.
 */
#include "game/data/formation/formation.h"

#include "app/util/string_utils.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_members.h"
#include "core/text/number_text.h"
#include "game/data/formation/formation_buff_item.h"
#include "game/data/formation/master_skill_config.h"
#include "game/data/formation/put_last.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/formation_break_config.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/hero_tables.h"
#include "game/protocol/ice_convert_helper.h"

namespace tarvex::data {
namespace {

// The result keeps the order of `positions` but has no gaps, so an index in it is not a position
// number.
Formation::Heroes OwnedHeroesAt(const std::vector<Formation::Position>& positions) {
    Formation::Heroes heroes;
    for (const auto& position : positions) {
        if (auto hero = CurrentRole().GetHeroByID(position->heroId)) heroes.push_back(std::move(hero));
    }
    return heroes;
}

// Positions 0 to 8 are the field, 9 to 11 the reinforcements.
bool IsOnField(const Formation::Position& position) {
    return position->index < Formation::kFieldPositions;
}

}  // namespace

// Field positions are open whatever the level, and the role is not consulted for them. For the
// others, reaching the needed level exactly is enough.
bool Formation::IsPosOpened(int pos) {
    return pos < kFieldPositions || CurrentRole().roleView->level >= FormationConfigManager::Instance().GetPosNeedLevel(
                                                                         static_cast<Constants::HeroPositionType>(pos));
}

// `PosInfo` is cleared first, so a position that the record no longer names becomes vacant. The
// break row comes from the type and level in `view`, not from `BreakLevels`, which stays untouched
// here.
void Formation::LoadLayout(const protocol::FormationView& view) {
    id = view.id;
    index = view.index;
    formationBreak =
        FormationBreakConfig::GetDataStatic(view.buffAdvancedType, view.GetBuffAdvancedLevel(view.buffAdvancedType));
    PosInfo.Clear();
    for (const auto& position : view.postions) PosInfo.Put(position->index, position);
}

void Formation::Load(const protocol::FormationView& view) {
    BreakLevels = protocol::IceConvertHelper::ConvertIntIntPairs(view.buffAdvanced);
    currBreakType = view.buffAdvancedType;
    CompositeCombat = view.battlePower;
    LoadLayout(view);
    for (const auto& slot : view.skills) {
        if (const auto skill = FormationConfigManager::Instance().GetMasterSkill(slot->second)) {
            // `UpdateMasterSkill` reads the slot from the skill itself, so `Pos` must be set
            // before the call.
            skill->Pos = slot->first;
            UpdateMasterSkill(skill);
        } else {
            EngineLog::Error("The master skill is not exists. skill id:" + NumberText(slot->second));
        }
    }
}

// ---- Room

int Formation::GetHeroPosNum() const {
    // Counts occupied positions, whether or not the player owns the hero there.
    return Count(FieldPositions());
}

// Five field heroes plus one for each open reinforcement position: with two of the three open this
// gives 7. The range is 5 to 8.
int Formation::ValidPosNum() const {
    int places = kFieldHeroes;
    for (int pos = kFieldPositions; pos < kPositions; ++pos) places += IsPosOpened(pos);
    return places;
}

// With 7 places, 6 heroes placed and 6 owned, the first test passes but the second fails, because
// nobody is left to add.
bool Formation::IsPosValid() const {
    return TotalHeroNum() < ValidPosNum() && TotalHeroNum() < Count(CurrentRole().heroList);
}

// The one position may name a hero that the player does not own. The list is then empty, which is
// why it is tested before `front`.
bool Formation::IsSoloHero() const {
    const Heroes heroes = GetFormationHeroList();
    return IsSoloFormation() && !heroes.empty() && heroes.front()->CanDuel();
}

// ---- Positions

std::vector<Formation::Position> Formation::FieldPositions() const {
    return AllThat(PosInfo.Values(), IsOnField);
}

Formation::Position Formation::GetFormationPosByHeroID(const std::string& heroID) const {
    return FirstWhere(PosInfo.Values(), &protocol::FormationPosView::heroId, heroID);
}

// `PosInfo` yields its values in the order of filling, so they are sorted by index here.
std::vector<Formation::Position> Formation::GetFormationPosList() const {
    std::vector<Position> positions = PosInfo.Values();
    std::ranges::stable_sort(positions, {}, [](const auto& position) { return position->index; });
    return positions;
}

Formation::Heroes Formation::GetFormationHeroList() const {
    return OwnedHeroesAt(GetFormationPosList());
}

// Not sorted, unlike `GetFormationHeroList`: the heroes come in the order in which their positions
// were filled.
Formation::Heroes Formation::GetHelpHeros() const {
    return OwnedHeroesAt(AllThat(PosInfo.Values(), std::not_fn(IsOnField)));
}

// Empty when no owned hero is on the field; `min_element` would then return the end, which must
// not be dereferenced. Of equally weak heroes the one placed first is returned.
Ref<HeroData> Formation::GetLastFightHero() const {
    const Heroes heroes = OwnedHeroesAt(FieldPositions());
    if (heroes.empty()) return {};
    return *std::ranges::min_element(heroes, {}, [](const auto& hero) { return hero->heroView->compositeCombat; });
}

Formation::Position Formation::GetRandomHeroPos() const {
    return AnyOf(FieldPositions());
}

// Only the hero at each index is compared. Swapping the heroes at 3 and 4 keeps the size but
// counts as a change. The size test is needed too, since the loop sees only pushed positions and
// would miss one that was removed.
bool Formation::IsPosChange(const Ref<protocol::FormationView>& view) const {
    return PosInfo.size() != view->postions.size() || std::ranges::any_of(view->postions, [&](const auto& pushed) {
               const auto known = GetFormationPos(pushed->index);
               return !known || known->heroId != pushed->heroId;
           });
}

// Covers reinforcements as well as the field. Clearing first drops heroes recorded for an earlier
// fight who have since left the army.
void Formation::RecordHeroInfo() {
    HerosBeforeFight.Clear();
    for (const auto& hero : OwnedHeroesAt(PosInfo.Values())) {
        const protocol::HeroView& view = *hero->heroView;
        HerosBeforeFight.Put(
            view.id, MakeRef<HeroSimpleInfo>(view.id, hero->heroConfig->ID, view.level, view.exp, view.levelupExp));
    }
}

// ---- Lord skills

void Formation::UpdateMasterSkill(const Ref<MasterSkillConfig>& config) {
    // Our own reference: the argument may well lie in one of the slots.
    const Ref<MasterSkillConfig> skill = config;
    // Slots run from 0 to 3; a skill with any other `Pos` changes nothing.
    if (!skill || skill->Pos < MASTER_SKILL_POS_1 || skill->Pos > MASTER_SKILL_POS_4) return;
    // A skill may hold only one slot, so its old one is emptied before the new one is filled; the
    // other way round, the loop would remove the new entry. A skill in slot 0 whose `Pos` is now 2
    // leaves slot 0 vacant and replaces what slot 2 held. The loop goes over the keys because it
    // removes entries on the way.
    for (const int slot : MasterSkillConfigs.Keys()) {
        const auto held = MasterSkillConfigs.Get(slot);
        if (held && held->ID == skill->ID) MasterSkillConfigs.Remove(slot);
    }
    PutLast(MasterSkillConfigs, skill->Pos, skill);
}

// The ids follow the order in which skills were put in, not the slots, and vacant slots leave no
// mark, so a slot cannot be read from a place in the text.
std::string Formation::FormateMasterSkillIDs() const {
    std::vector<int> ids;
    for (const auto& [slot, skill] : MasterSkillConfigs) ids.push_back(skill->ID);
    return app::StringUtils::FormatIntArray(ids);
}

// Same order as `FormateMasterSkillIDs`, but with template ids in place of the skills' own.
std::vector<int> Formation::MasterSkillTemplateIDList() const {
    std::vector<int> ids;
    for (const auto& [slot, skill] : MasterSkillConfigs) ids.push_back(skill->TemplateID());
    return ids;
}

// Members are found by the names listed here, so renaming one also changes the name that its users
// must ask for. `Load`, `LoadLayout`, `FieldPositions` and the static position tests are not in
// the lists.
void Formation::Describe() {
    using T = Formation;
    TARVEX_WITH_FIELDS(Class<T>("Formation"), T, id, index, CompositeCombat, BreakLevels, currBreakType, formationBreak,
                       PosInfo, MasterSkillConfigs, CurrMaxHeroNum, currFormationBuff, HerosBeforeFight)
    TARVEX_GETTERS(T, TotalHeroNum, ValidPosNum, MasterSkillList, FormateMasterSkillIDs, MasterSkillTemplateIDList)
    TARVEX_METHODS(T, GetHeroPosNum, IsFullHeros, IsNoneHeros, IsPosValid, IsSoloFormation, IsSoloHero, GetFormationPos,
                   RemoveFormationPos, GetFormationPosByHeroID, GetFormationPosList, GetFormationHeroList, GetHelpHeros,
                   GetLastFightHero, GetRandomHeroPos, IsPosChange, GetMasterSkillByPos, UpdateMasterSkill,
                   GetBreakLevel, RecordHeroInfo)
        .Constant("ARMY_TYPE_1", ARMY_TYPE_1)
        .Constant("ARMY_TYPE_2", ARMY_TYPE_2)
        .Constant("ARMY_TYPE_3", ARMY_TYPE_3)
        .Constant("MASTER_SKILL_POS_1", MASTER_SKILL_POS_1)
        .Constant("MASTER_SKILL_POS_2", MASTER_SKILL_POS_2)
        .Constant("MASTER_SKILL_POS_3", MASTER_SKILL_POS_3)
        .Constant("MASTER_SKILL_POS_4", MASTER_SKILL_POS_4);
}

}  // namespace tarvex::data
