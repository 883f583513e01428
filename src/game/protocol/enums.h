/*
 * Declares the enumerations of the protocol and, for those that have one, the limit told to the
 * stream. The enumerators take their values from their position, and enums.cpp counts its names
 * the same way, so inserting or moving one changes both the numbers on the wire and the match with
 * that list.
 */
#pragma once

#include <cstdint>

namespace tarvex::protocol {

enum class ItemType : int32_t { DefaultItemType, FormationBuffItemType, EquipItemType };

enum class EquipType : int32_t {
    EquipTypeHead,
    EquipTypeWeapon,
    EquipTypeClothes,
    EquipTypeShoe,
    EquipTypeDecoration,
    EquipTypeTreasure,
    EquipTypeHorse
};

enum class QualityColor : int32_t { Silver, Green, Blue, Violet, Orange };

enum class HeroState : int32_t { InTheFormation, InTheSupport, Default, Attendant, PartnerShip };

enum class MajorMenu : int32_t {
    HeroCardMarketMenu,
    TaskMenu,
    ItemChipMenu,
    MailMenu,
    ArenaRankMenu,
    SignMenu,
    SnsMenu,
    Activity,
    ShopMenu,
    FactionReqMenu,
    AnswerMenu,
    LadderMenu,
    HeroAdmireMenu,
    SumChargeMenu,
    SumConsumeMenu,
    CollectHeroSoulMenu,
    TimeBattleMenu,
    InviteFriendMenu,
    SeckillMenu,
    DayChargeMenu,
    DayConsumeMenu,
    FundMenu,
    LevelRewardMenu,
    PowerRewardMenu,
    VipGiftPacksMenu,
    FirstJiaMenu,
    LeijiLogin,
    SendJunLing,
    BigDayChargeMenu,
    BigDayConsumeMenu,
    BigSumChargeMenu,
    BigSumConsumeMenu
};

// NONE is 0, so a record whose addType is still value-initialised grants no kingdom a bonus.
enum class AdditionType : int32_t { NONE, WEIGUO, SHUGUO, WUGUO, OTHER };

// A win is 0, which is also what a new DuelReportView holds before its result is set.
enum class DuelResult : int32_t { DuelResultWin, DuelResultFail, DuelResultNoWinNoFail };

enum class DuelTemplateType : int32_t { DuelTemplateTypeHero, DuelTemplateTypeMonster };

enum class AttackResult : int32_t { Hit, Dodge, Block };

enum class LoadingRankType : int32_t {
    LoadingRankArean,
    LoadingLadder,
    LoadingRankworship,
    LoadingRankFame,
    LoadingRankCombat,
    LoadingRankFaction
};

enum class CurrencyType : int32_t {
    VipLevel,
    Jinbi,
    Yuanbao,
    BindYuanbao,
    UnbindYuanbao,
    FactionToken,
    AuctionMoney,
    MilitaryOrder
};

// What each enumeration that travels tells the stream is its largest value. Some have outgrown that, which does no
// harm: larger values come through all the same.
constexpr int32_t WireLimit(ItemType) {
    // The argument only selects the overload by its type; its value is ignored. EquipType,
    // QualityColor and CurrencyType have no overload, so asking for their limit does not compile.
    return 2;
}
constexpr int32_t WireLimit(HeroState) {
    // PartnerShip is 4 and so lies above this.
    return 3;
}
constexpr int32_t WireLimit(MajorMenu) {
    // This is VipGiftPacksMenu; the seven menus from FirstJiaMenu, 25, to BigSumConsumeMenu, 31,
    // lie above it.
    return 24;
}
constexpr int32_t WireLimit(AdditionType) {
    return 4;
}
constexpr int32_t WireLimit(DuelResult) {
    return 2;
}
constexpr int32_t WireLimit(DuelTemplateType) {
    return 1;
}
constexpr int32_t WireLimit(AttackResult) {
    return 2;
}
constexpr int32_t WireLimit(LoadingRankType) {
    return 6;
}

void DescribeEnums();

}  // namespace tarvex::protocol
