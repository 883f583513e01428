/*
 * Fixes what a caller gets back from an operation of a service, as one std::function alias named
 * by service and operation. Records and lists arrive by const reference, and so do strings, while
 * numbers and flags arrive by value; an operation with nothing to hand over has an empty parameter
 * list. A reference is good only while the callback runs, so a handler that needs the result later
 * must copy the Ref, Array or string, not keep its address. The aliases make no new types:
 * Callback_AuctionHouse_sell and Callback_Item_sale are both std::function<void()>, so the
 * compiler accepts one for the other and overloads cannot tell them apart.
 */
#pragma once

#include <functional>

#include "game/protocol/campaign_records.h"

namespace tarvex::data {
// Callback_Equip_starUp hands over this class, the one result here that lives in tarvex::data and
// not among the protocol records. Naming it inside a const Ref<...>& parameter needs no more than
// a declaration, so this header does without the one that defines it; a handler that reads the
// members must include that itself. The declaration has to stand in its own namespace block, ahead
// of the protocol one. Written inside tarvex::protocol it would declare a second, unrelated class,
// tarvex::protocol::data::EquipView, and a handler that takes the real one would no longer match
// the alias.
class EquipView;
}

// How a service stub hands over the result of each operation. A script may pass a function for any of them.

namespace tarvex::protocol {

using Callback_AuctionHouse_buy = std::function<void(const Ref<AuctionBuyResView>&)>;
using Callback_AuctionHouse_cancelAuction = std::function<void()>;
using Callback_AuctionHouse_exchange = std::function<void(int64_t)>;
using Callback_AuctionHouse_getAuctionHouseItems = std::function<void(const Ref<AuctionHouseView>&)>;
using Callback_AuctionHouse_getMyBidItems = std::function<void(const Ref<AuctionHouseView>&)>;
using Callback_AuctionHouse_getMySellItems = std::function<void(const Ref<AuctionHouseView>&)>;
using Callback_AuctionHouse_sell = std::function<void()>;

using Callback_Chat_viewEquip = std::function<void(const Ref<ItemView>&)>;
using Callback_Chat_viewItem = std::function<void(const Ref<ItemView>&)>;

using Callback_Copy_beginChallenge = std::function<void(const Ref<CopyChallengeResultView>&)>;
using Callback_Copy_buyChallengeChance = std::function<void()>;
using Callback_Copy_buyChapterChallengeChance = std::function<void(const Array<Ref<IntIntPair>>&)>;
using Callback_Copy_buyMilitaryOrder = std::function<void()>;
using Callback_Copy_buySuccess = std::function<void()>;
using Callback_Copy_calculateStar = std::function<void(int32_t)>;
using Callback_Copy_endChallenge = std::function<void(const Ref<EndChallengeResultView>&)>;
using Callback_Copy_getBuyMilitaryOrderView = std::function<void(const Ref<BuyMilitaryOrderView>&)>;
using Callback_Copy_getChapterDetail = std::function<void(const Ref<ChapterDetail>&)>;
using Callback_Copy_getChapterRewardView = std::function<void(const Ref<ChapterRewardView>&)>;
using Callback_Copy_getCopyChallengeInfo = std::function<void(const std::string&)>;
using Callback_Copy_getSmallCopyView = std::function<void(const Ref<SmallCopyViewWithWarmup>&)>;
using Callback_Copy_getYuanbaoPrice = std::function<void(int32_t)>;

using Callback_Equip_levelup = std::function<void(const Ref<ItemView>&)>;
using Callback_Equip_levelupAll = std::function<void(const Array<Ref<EquipLevelEntity>>&)>;
using Callback_Equip_levelupAuto = std::function<void(const Ref<ItemView>&)>;
using Callback_Equip_rebuild = std::function<void(const Ref<ItemView>&)>;
using Callback_Equip_smelt = std::function<void(const Array<Ref<ItemView>>&)>;
using Callback_Equip_starUp = std::function<void(const Ref<data::EquipView>&)>;

using Callback_Faction_beginChallenge = std::function<void(const Ref<FactionCopyResultView>&)>;
using Callback_Faction_endChallenge = std::function<void()>;

using Callback_Formation_clearFormation = std::function<void()>;
using Callback_Formation_setFormationBuff = std::function<void()>;
using Callback_Formation_setFormationPosition = std::function<void()>;
using Callback_Formation_setFormationSkill = std::function<void()>;

using Callback_Hero_buyHeroSkillPoint = std::function<void()>;
using Callback_Hero_getHeroSkillView = std::function<void(const Ref<HeroSkillPointView>&)>;
using Callback_Hero_getSkillPointInterval = std::function<void(int32_t)>;
using Callback_Hero_group = std::function<void(const Array<Ref<IntIntPair>>&)>;
using Callback_Hero_group_getAward = std::function<void()>;
using Callback_Hero_heroColorUp = std::function<void(const Array<Ref<ItemView>>&)>;
using Callback_Hero_heroRelationLevelUp = std::function<void()>;
using Callback_Hero_heroSkillLevelUp = std::function<void()>;
using Callback_Hero_heroStarUp = std::function<void()>;
using Callback_Hero_removeHeroEquip = std::function<void()>;
using Callback_Hero_resetAttendant = std::function<void(const Ref<AttendantView>&)>;
using Callback_Hero_setHeroAttendant = std::function<void()>;
using Callback_Hero_setHeroEquip = std::function<void()>;
using Callback_Hero_summonHero = std::function<void(const Ref<HeroView>&)>;

using Callback_Item_levelUpFormationBuff = std::function<void(const Ref<ItemView>&)>;
using Callback_Item_sale = std::function<void()>;
using Callback_Item_useChestItem = std::function<void(const Array<Ref<ItemView>>&)>;
using Callback_Item_useItem = std::function<void()>;

using Callback_Role_completeGuide = std::function<void()>;
using Callback_Role_getActivityAnnounce = std::function<void(const Array<Ref<ActivityAnnounceView>>&)>;
using Callback_Role_getDuelStrategyConfig = std::function<void(const Array<Ref<DuelSkillTemplateView>>&)>;
using Callback_Role_getRoleHeros = std::function<void(const Ref<OtherRoleView>&)>;
using Callback_Role_levelUp = std::function<void()>;
using Callback_Role_randomName = std::function<void(const Ref<Property>&)>;
using Callback_Role_readActivityAnnounce = std::function<void(bool)>;
using Callback_Role_rename = std::function<void()>;
using Callback_Role_salary = std::function<void()>;
using Callback_Role_setHeadImage = std::function<void()>;
using Callback_Role_setSexAndName = std::function<void(const std::string&)>;

using Callback_Trader_beginChallenge = std::function<void(const Ref<DuelReportView>&)>;
using Callback_Trader_endChallenge = std::function<void()>;

}  // namespace tarvex::protocol
