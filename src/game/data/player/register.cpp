/*
 * Describes the types of the player's data to reflection in a single call, group by group: the
 * manager with role and heroes, then items, formations and campaigns.
 */
#include "game/data/player/register.h"

#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/campaign/time_pve_stage_data.h"
#include "game/data/formation/formation_data.h"
#include "game/data/formation/formation_detail.h"
#include "game/data/formation/master_skill_config.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"

namespace tarvex::data {

// Nothing is found automatically: a new type in these folders needs its own call here.
void DescribePlayerData() {
    // Also describes `DateTime`, `FriendData` and `GuildCopyInfos`, which therefore have no calls
    // of their own.
    GameDataManager::Describe();
    RoleData::Describe();
    HeroData::Describe();
    // One free function for four small records.
    DescribeHeroRecords();

    ItemData::Describe();
    EquipsItemData::Describe();
    EquipData::Describe();

    MasterSkillConfig::Describe();
    FormationBuffItem::Describe();
    Formation::Describe();
    FormationData::Describe();
    FormationDetail::Describe();

    PvEData::Describe();
    PvESceneConfig::Describe();
    GuildCopySceneConfig::Describe();
    PvESceneData::Describe();
    PvEStageData::Describe();
    DescribeTimedCampaign();
    TarvexUnitDimic::Describe();
}

}  // namespace tarvex::data
