/*
 * Builds a campaign stage for battle: its waves, their units, the loot that these carry and the
 * dialogue. `PvEStageData::Load` fetches the scenes and the dialogue row, and `LoadMonsters` turns
 * a scene's line-up text into monster rows and units by position. After that, `allotStageLoots`
 * deals a fight's loot to the scenes, and each scene deals its share to its units. Both steps
 * first clear what an earlier fight left.
 */
#include "game/data/campaign/pve_stage_data.h"

#include <map>

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_members.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/scene_monsters.h"
#include "game/data/data_host.h"
#include "game/data/db/static_database.h"
#include "game/data/lists.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/monster_tables.h"
#include "game/data/texts.h"
#include "game/protocol/role_records.h"

namespace tarvex::data {
namespace {

void ReportBadLineUp(const PvESceneConfig& scene) {
    DataHost::Instance().PopDebugError(Msg(DATA, "data_15") + scene.StageID + Msg(DATA, "data_16") + scene.Monster);
}

std::optional<Array<std::string>> LinesOf(const std::string& text) {
    if (text.empty()) return std::nullopt;
    return Split(text, '\n');
}

}  // namespace

// ---- A scene

void PvESceneData::LoadMonsters() {
    monsters.clear();
    BossUnitDimic = {};
    // Sorts the units, whatever order the text has: "{7,3};{5,1}" gives positions 1 and 3, while
    // `monsters` keeps 7 before 5. If two entries share a position, the later unit replaces the
    // earlier one, but both rows stay in `monsters`.
    std::map<int, Ref<TarvexUnitDimic>> byPosition;
    for (const std::string& text : SplitLineUp(sceneConfig->Monster)) {
        // Each entry is guarded on its own, so a malformed one is reported and the rest of the
        // wave still loads.
        const bool isRead = CatchAndLog("Stage " + sceneConfig->StageID, [&] {
            const auto [id, position] = LineUpEntry::Parse(text);
            if (const auto monster = FindSceneMonster(id)) {
                monsters.push_back(monster);
                byPosition[position] = MakeUnit(monster, position);
            }
        });
        if (!isRead) ReportBadLineUp(*sceneConfig);
    }
    monsterFormateDic.Clear();
    for (const auto& [position, unit] : byPosition) monsterFormateDic.Put(position, unit);
}

Ref<TarvexUnitDimic> PvESceneData::MakeUnit(const Ref<HeroMonsterConfig>& monster, int position) {
    auto unit = MakeSceneUnit(*monster, position, sceneConfig->MaxEnergy);
    // The lord gets its scale even in a scene that is not a boss scene; there `isBoss` is just
    // false. If several entries name the lord, the last one read stays in `BossUnitDimic`.
    if (monster->ID == sceneConfig->LordID) {
        BossUnitDimic = unit;
        unit->isBoss = sceneConfig->IsBoss;
        unit->SetModelScale(sceneConfig->Modelscale);
    }
    return unit;
}

void PvESceneData::allotMonsterLoots() {
    Ref<TarvexUnitDimic> lord;
    // Runs before the check for empty loot, so that units drop their old items even when there is
    // nothing new. Outside boss scenes `lord` stays null, and the lord then carries loot like any
    // other unit.
    for (const auto& [position, unit] : monsterFormateDic) {
        unit->lootList.clear();
        if (sceneConfig->IsBoss && unit->monsterID == sceneConfig->LordID) lord = unit;
    }
    if (lootList.empty()) return;
    Debuger::Log(
        FormatText("allot lootItem scene is Bossscene={0} lootList.Count={1} ", sceneConfig->IsBoss, lootList.size()));

    const auto carriers = AllThat(monsterFormateDic.Values(), [&](const auto& unit) { return unit != lord; });
    if (lord) {
        // With 8 items and other carriers, the lord takes 5 and leaves 3; with 3 items it takes
        // them all, and alone it takes all 8. The share is fixed before the loop because
        // `TakeAnyOf` shrinks `lootList`.
        const int share = carriers.empty() ? Count(lootList) : std::min(Count(lootList), MaxBossLootCount);
        for (int i = 0; i < share; ++i) lord->lootList.push_back(TakeAnyOf(lootList));
    }
    for (const auto& item : lootList) {
        if (const auto carrier = AnyOf(carriers)) carrier->lootList.push_back(item);
    }
}

// Goes by the row's `ID`, unlike `PvEStageData::GetMonsterById`, which compares `MTemID`.
Ref<HeroMonsterConfig> PvESceneData::GetMonsterByID(int templateID) const {
    return FirstWhere(monsters, &HeroMonsterConfig::ID, templateID);
}

// Every row that is tested must have its `Template`, which is read without a check.
Ref<HeroMonsterConfig> PvESceneData::GetMonsterByResource(int resourceID) const {
    return FirstThat(monsters, [&](const auto& monster) { return monster->Template->Resourc == resourceID; });
}

std::vector<int> PvESceneData::GetMonsterIDList() const {
    return UnitTemplatesOf(monsters);
}

void PvESceneData::Describe() {
    using T = PvESceneData;
    TARVEX_WITH_FIELDS(Class<T>("PvESceneData"), T, sceneConfig, monsters, BossUnitDimic, monsterFormateDic, lootList)
    TARVEX_METHODS(T, Load, LoadMonsters, allotMonsterLoots, GetBattleMonsters, GetMonsterByID, GetMonsterByResource,
                   GetMonsterIDList);
}

// ---- A stage

void PvEStageData::Load() {
    Scenes = LoadScenes<PvESceneData>(PvESceneConfig::GetScenesByStage(stageConfig->ID));
    dialogConfig = PvEDialogueManager::Instance().GetDialogueConfig(stageConfig->ID);
}

bool PvEStageData::HasDialog(int index) const {
    return index >= 0 && index < Count(Scenes) && !Scenes[index]->sceneConfig->VSTips.empty();
}

Rows<HeroMonsterConfig> PvEStageData::AllMonsters() const {
    // A monster that appears in several waves is listed once for each, which makes `RandomMonster`
    // more likely to pick it.
    Rows<HeroMonsterConfig> all;
    for (const auto& scene : Scenes) all.insert(all.end(), scene->monsters.begin(), scene->monsters.end());
    return all;
}

Ref<HeroMonsterConfig> PvEStageData::RandomMonster() const {
    return AnyOf(AllMonsters());
}

Ref<HeroMonsterConfig> PvEStageData::GetMonsterById(int id) const {
    return FirstWhere(AllMonsters(), &HeroMonsterConfig::MTemID, id);
}

void PvEStageData::allotStageLoots(PvESceneData::Loot& lootItemList) {
    std::vector<Ref<PvESceneData>> bossScenes;
    std::vector<Ref<PvESceneData>> otherScenes;
    for (const auto& scene : Scenes) {
        scene->lootList.clear();
        (scene->sceneConfig->IsBoss ? bossScenes : otherScenes).push_back(scene);
    }

    // Each item draws its scene anew, so one scene may get several and another none. The caller's
    // list keeps all its items.
    if (bossScenes.empty()) {
        for (const auto& item : lootItemList) {
            if (const auto scene = AnyOf(Scenes)) scene->lootList.push_back(item);
        }
    } else {
        // Only what is left once each boss is sure of an item.
        while (lootItemList.size() > bossScenes.size() && !otherScenes.empty()) {
            // Taking the scene out of `otherScenes` is what limits it to one item. With 5 items, 2
            // boss scenes and 4 others, three of the others get one and 2 items are left for the
            // bosses.
            const auto scene = TakeAnyOf(otherScenes);
            scene->lootList.push_back(TakeAnyOf(lootItemList));
        }
        for (size_t i = 0; i < lootItemList.size(); ++i) {
            // Deals in turn: 7 items over 2 boss scenes make 4 and 3. If there are fewer items
            // than boss scenes, the last ones get none.
            bossScenes[i % bossScenes.size()]->lootList.push_back(lootItemList[i]);
        }
    }
    // Has to come last, as each scene deals out the `lootList` filled above. Scenes without loot
    // are called too, to clear their units.
    for (const auto& scene : Scenes) scene->allotMonsterLoots();
}

void PvEStageData::Describe() {
    using T = PvEStageData;
    TARVEX_WITH_FIELDS(Class<T>("PvEStageData"), T, stageConfig, Scenes, dialogConfig)
    TARVEX_METHODS(T, Load, HasDialog, RandomMonster, GetMonsterById, allotStageLoots)
        .Constructor<Ref<PvEStageConfig>>();
}

// ---- Its dialogue

PvEDialogueManager& PvEDialogueManager::Instance() {
    return Singleton<PvEDialogueManager>::Get();
}

// Works on whole characters rather than bytes. A space survives only between two word characters,
// the last one kept and the next one read, so spaces at either end go and a run between words
// shrinks to one: in "new  game" the first space is followed by another and dropped, the second is
// kept. "第 3 关" becomes "第3关", since each space there touches a Chinese character.
std::string PvEDialogueManager::WithoutPadding(std::string_view line) {
    constexpr char32_t kFirstChinese = 0x2E80;
    const auto isOfWord = [](char32_t c) { return c > U' ' && c < kFirstChinese; };
    const std::u32string padded = ToUtf32(line);
    std::u32string text;
    for (size_t i = 0; i < padded.size(); ++i) {
        const bool partsWords =
            !text.empty() && isOfWord(text.back()) && i + 1 < padded.size() && isOfWord(padded[i + 1]);
        if (padded[i] != U' ' || partsWords) text += padded[i];
    }
    return ToUtf8(text);
}

Ref<DialogConfig> PvEDialogueManager::GetDialogueConfig(int stageID) const {
    auto row = QueryFirst<DialogConfig>("select * from SceneDialog where ID = ?", {stageID});
    if (!row) return {};
    // A text that is empty in the table leaves its parsed field at nullopt, not at a list with one
    // blank line.
    row->DialogueParsed1 = LinesOf(row->Dialogue1);
    row->DialogueParsed2 = LinesOf(row->Dialogue2);
    row->DialogueParsed3 = LinesOf(row->Dialogue3);
    row->WinDialogueParsed = LinesOf(row->WinDialogue);
    row->LoseDialogueParsed1 = LinesOf(row->LoseDialogue1);
    return row;
}

}  // namespace tarvex::data
