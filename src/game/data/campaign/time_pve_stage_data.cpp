/*
 * Prepares a timed fight from its stage row, the granted loot and the duel reports.
 * TimePvEStageData::Load builds the waves first, then spreads the loot, either shuffled into one
 * list for a solo stage or over the waves and their monsters, and last gives each wave its report.
 * A wave makes its units when they are first asked for and hands them their loot at that moment,
 * so the loot must be allotted before MonsterDimicDic is called.
 */
#include "game/data/campaign/time_pve_stage_data.h"

#include "core/log/engine_log.h"
#include "core/reflection/describe_members.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/scene_monsters.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "game/data/formation/formation_detail.h"
#include "game/data/lists.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/monster_tables.h"

namespace tarvex::data {

Ref<TimePvEStage> TimePvEStage::QueryTimePvEStageConfig(int id) {
    return QueryFirst<TimePvEStage>("select * from TimePvEStage where ID = ?", {id});
}

Rows<TimePvEScene> TimePvEScene::GetScenesByStage(int stageID) {
    // The order matters beyond display: LoadScenes stops after the first row whose NextNum is
    // below 1, so sorting by StageNum decides which scenes are loaded at all.
    return QueryRows<TimePvEScene>("select * from TimePvEScene where StageID = ? order by StageNum", {stageID});
}

// ---- A scene

void TimePvESceneData::LoadMonsters() {
    Monsters.Clear();
    HelpMonsters.clear();
    // The units were made from the old monsters; emptying them makes MonsterDimicDic build new
    // ones.
    units_.Clear();
    const std::string where = "Timed stage " + Scene->StageID;
    for (const std::string& text : SplitLineUp(Scene->Monster)) {
        CatchAndLog(where, [&] {
            const auto [id, position] = LineUpEntry::Parse(text);
            if (const auto monster = FindSceneMonster(id)) Monsters.Put(position, monster);
        });
    }
    for (const std::string& id : Split(Scene->MonsterYuanjun, ',', EmptyPieces::Drop)) {
        CatchAndLog(where, [&] {
            if (const auto monster = FindSceneMonster(Parse<int>(id))) HelpMonsters.push_back(monster);
        });
    }
}

void TimePvESceneData::allotItems(const Loot& items) {
    // The lord gets at least one item, and fewer than this.
    constexpr int kLordShareLimit = 5;
    const auto monsters = Monsters.Values();
    if (items.empty() || monsters.empty()) return;
    // The number drawn is the lord's share, cut from the end of the list. With 10 items and a draw
    // of 3, others is 7: items 7 to 9 go to the lord and items 0 to 6 go round.
    const int others = Count(items) - engine::Chance::Range(1, std::min(Count(items), kLordShareLimit));
    // This comes before the round because the lord is also one of the monsters in it, and the loop
    // then appends to the list stored here.
    if (GetMonsterById(Scene->LordID)) MonsterDropItems.Put(Scene->LordID, {items.begin() + others, items.end()});
    for (int i = 0; i < others; ++i) MonsterDropItems[monsters[i % monsters.size()]->ID].push_back(items[i]);
}

HashMap<int, Ref<TarvexUnitDimic>>& TimePvESceneData::MonsterDimicDic() {
    // An empty map means not yet built. Once it holds a unit, later calls return the same units,
    // with whatever a battle has changed in them.
    if (!units_.empty()) return units_;
    for (const auto& [position, monster] : Monsters) {
        // Only positions from 0 to kFieldPositions - 1 exist on the field; monsters placed
        // elsewhere get no unit.
        if (position < 0 || position >= Formation::kFieldPositions) continue;
        const auto unit = units_.Put(position, MakeSceneUnit(*monster, position, Scene->MaxEnergy));
        unit->isBoss = Scene->IsBoss && monster->ID == Scene->LordID;
        // In a wave with reinforcements the units carry no loot, whatever allotItems has stored
        // for their ids.
        if (!IsNeverEndRescue()) unit->lootList = GetMonsterDropItems(monster->ID);
    }
    return units_;
}

Ref<HeroMonsterConfig> TimePvESceneData::GetMonsterById(int templateId) const {
    return FirstWhere(Monsters.Values(), &HeroMonsterConfig::ID, templateId);
}

std::vector<Ref<TarvexUnitDimic>> TimePvESceneData::GetNeverEndRescue() const {
    std::vector<Ref<TarvexUnitDimic>> units;
    for (const auto& monster : HelpMonsters) units.push_back(monster->GetUnitDimic());
    return units;
}

std::vector<int> TimePvESceneData::GetMonsterIDList() const {
    return UnitTemplatesOf(Monsters.Values());
}

// ---- A fight

TimePvEStageData::TimePvEStageData(Ref<TimePvEStage> stage, Loot items, Array<Ref<protocol::SceneDuelView>> reports,
                                   const Ref<Formation>& myFormation, Ref<HeroData> soloHero, std::string movieId)
    : Stage(std::move(stage)),
      MyFormation(myFormation ? FormationDetail::GenerateMyDetailInfo(myFormation) : nullptr),
      SoloHero(std::move(soloHero)),
      Reports(std::move(reports)),
      movieId(std::move(movieId)),
      items_(std::move(items)) {}

void TimePvEStageData::Load() {
    // The scenes must come first, with their monsters loaded: the steps below walk this list, and
    // sharing loot within a wave needs its monsters.
    Scenes = LoadScenes<TimePvESceneData>(TimePvEScene::GetScenesByStage(Stage->ID));
    if (IsSolo()) {
        allotItemsSolo();
    } else {
        allotItems();
    }
    allotReports();
}

TimePvEStageData::Loot TimePvEStageData::SingleItems() const {
    Loot singles;
    for (const auto& stack : items_) {
        // A stack of 3 becomes three pieces with num 1, and a stack of 0 becomes none, so that
        // pieces can be dealt out separately.
        for (int i = 0; i < stack->num; ++i) {
            auto& single = singles.emplace_back(MakeRef<protocol::ItemView>());
            single->id = stack->id;
            single->iType = stack->iType;
            single->templateId = stack->templateId;
            single->num = 1;
        }
    }
    return singles;
}

void TimePvEStageData::allotItems() {
    const Loot singles = SingleItems();
    const int sceneCount = Count(Scenes);
    const int share = DivideOrZero(Count(singles), sceneCount);
    for (int k = 0; k < sceneCount; ++k) {
        Loot loot(singles.begin() + k * share, singles.begin() + (k + 1) * share);
        // The remainder is dealt from the last scene backwards. With 11 pieces and 3 scenes the
        // share is 3: scene 2 computes 9 and takes piece 9, scene 1 takes piece 10, and scene 0
        // computes 11, which is past the end.
        const int leftOver = sceneCount * share + (sceneCount - 1 - k);
        if (leftOver < Count(singles)) loot.push_back(singles[leftOver]);
        Scenes[k]->allotItems(loot);
    }
}

void TimePvEStageData::allotItemsSolo() {
    SoloItems.clear();
    if (Scenes.empty()) return;
    for (const auto& single : SingleItems()) {
        SoloItems.insert(SoloItems.begin() + engine::Chance::Range(0, Count(SoloItems)), single);
    }
}

void TimePvEStageData::allotReports() {
    for (const auto& scene : Scenes) {
        // A report belongs to the scene whose StageNum equals its sceneSeq, so the order of the
        // reports does not matter.
        scene->SoloReport = FirstWhere(Reports, &protocol::SceneDuelView::sceneSeq, scene->Scene->StageNum);
    }
}

void DescribeTimedCampaign() {
    TARVEX_ROW(TimePvEStage, ID, Name, Diff, ReqLvl, IsSolo, StageID, ItemShow, CD)
        .Others()
        .StaticMethod("QueryTimePvEStageConfig", &TimePvEStage::QueryTimePvEStageConfig);
    TARVEX_ROW(TimePvEScene, StageID, StageNum, NextNum, ResID, Monster, MonsterYuanjun, IsBoss, LordID, IsPK, VSTips,
               MaxEnergy)
        .Others()
        .StaticMethod("GetScenesByStage", &TimePvEScene::GetScenesByStage);

    using Wave = TimePvESceneData;
    TARVEX_WITH_FIELDS(Class<Wave>("TimePvESceneData"), Wave, Scene, Monsters, HelpMonsters, MonsterDropItems,
                       SoloReport)
    TARVEX_METHODS(Wave, Load, LoadMonsters, allotItems, GetMonsterById, GetNeverEndRescue, GetMonsterIDList)
    TARVEX_GETTERS(Wave, MonsterDimicDic, IsNeverEndRescue)
        .Method("GetMonsterDropItems",
                [](Wave& self, int monsterID) {
                    const Wave::Loot* loot = self.MonsterDropItems.Find(monsterID);
                    // Scripts can thus tell a monster with no entry from one whose list is empty.
                    return loot ? std::optional(*loot) : std::nullopt;
                })
        .Constructor<Ref<TimePvEScene>>();

    // Scripts get the fight back when it is over, to upload it.
    using Fight = TimePvEStageData;
    TARVEX_WITH_FIELDS(Class<Fight>("TimePvEStageData"), Fight, Stage, Scenes, MyFormation, SoloHero, Reports,
                       SoloItems, movieId, validateMovie)
    TARVEX_METHODS(Fight, Load, allotItems, allotItemsSolo, allotReports)
        .Property("IsSolo", &Fight::IsSolo)
        .Constructor<Ref<TimePvEStage>, Fight::Loot, Array<Ref<protocol::SceneDuelView>>, Ref<Formation>, Ref<HeroData>,
                     std::string>();
}

}  // namespace tarvex::data
