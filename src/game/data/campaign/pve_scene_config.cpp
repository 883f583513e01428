/*
 * Reads the waves of campaign stages and of the guild dungeon from the static tables. The lists
 * come back sorted by StageNum, while the guild lookups for one wave each run their own query
 * through `GuildScene`. `GetSceneConfigByStageNum` also writes the caller's values for the fight
 * into the row it has found. The `Describe` functions register the members by name and mark which
 * of them are columns.
 */
#include "game/data/campaign/pve_scene_config.h"

#include "app/util/string_utils.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"

namespace tarvex::data {
namespace {

// Null when no row matches both values; the three callers test for that before they touch a field.
Ref<GuildCopySceneConfig> GuildScene(int stageID, int stageNum) {
    return QueryFirst<GuildCopySceneConfig>("select * from copyScene where StageID = ? and StageNum = ?",
                                            {stageID, stageNum});
}

}  // namespace

Rows<PvESceneConfig> PvESceneConfig::GetScenesByStage(int stageID) {
    return QueryRows<PvESceneConfig>("select * from Scene where StageID = ? order by StageNum", {stageID});
}

Rows<GuildCopySceneConfig> GuildCopySceneConfig::GetScenesByStage(int stageID) {
    return QueryRows<GuildCopySceneConfig>("select * from copyScene where StageID = ? order by StageNum", {stageID});
}

Ref<GuildCopySceneConfig> GuildCopySceneConfig::GetSceneConfigByStageNum(int stageID, int stageNum,
                                                                         const std::string& titleName,
                                                                         const std::string& fightTime, float goldRate,
                                                                         float goldMax) {
    auto scene = GuildScene(stageID, stageNum);
    if (!scene) return {};
    scene->titleName = titleName;
    // A text that is no number throws here, so the caller gets no scene at all even though its row
    // was found.
    scene->battleTime = Parse<float>(fightTime);
    scene->goldRate = goldRate;
    scene->goldMax = goldMax;
    return scene;
}

std::optional<Array<int>> GuildCopySceneConfig::GetSceneMonsterByStageNum(int stageID, int stageNum) {
    const auto scene = GuildScene(stageID, stageNum);
    return scene ? app::StringUtils::ParseIntArrayFirst(scene->Monster) : std::nullopt;
}

std::optional<Array<std::string>> GuildCopySceneConfig::GetSceneItemShowsByStageNum(int stageID, int stageNum) {
    const auto scene = GuildScene(stageID, stageNum);
    // An empty column gives the same nullopt as an unknown scene. A text such as "a,b" gives two
    // entries.
    if (!scene || scene->ItemShow.empty()) return std::nullopt;
    return Split(scene->ItemShow, ',');
}

std::optional<Array<int>> GuildCopySceneConfig::getBossTarget() const {
    return app::StringUtils::ParseIntArray(Add);
}

void PvESceneConfig::Describe() {
    TARVEX_ROW(PvESceneConfig, StageID, StageNum, NextNum, ResID, Monster, IsBoss, LordID, IsPK, VSTips, Pose1, Pose2,
               MaxEnergy, Modelscale);
}

void GuildCopySceneConfig::Describe() {
    using T = GuildCopySceneConfig;
    // `PvESceneConfig` is named as the base, so its columns are not listed again. Just `Add` and
    // `ItemShow` are marked as columns; the four fields after them are filled by
    // `GetSceneConfigByStageNum`.
    Class<T, PvESceneConfig>("GuildCopySceneConfig")
        .Field("Add", &T::Add)
        .Mark(Column(&T::Add))
        .Field("ItemShow", &T::ItemShow)
        .Mark(Column(&T::ItemShow))
        .Field("titleName", &T::titleName)
        .Field("battleTime", &T::battleTime)
        .Field("goldRate", &T::goldRate)
        .Field("goldMax", &T::goldMax)
        .Method("getBossTarget", &T::getBossTarget)
        .StaticMethod("GetSceneConfigByStageNum", &T::GetSceneConfigByStageNum);
}

}  // namespace tarvex::data
