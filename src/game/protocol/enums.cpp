/*
 * Registers the protocol enumerations with reflection, giving the names as strings and deriving
 * the numbers from their position. Nothing ties these lists to the declarations in enums.h, so
 * both must hold the same names in the same order.
 */
#include "game/protocol/enums.h"

#include "core/reflection/describe.h"

namespace tarvex::protocol {

namespace {

/// All of these count up from 0.
template <class E>
void DescribeCounted(const std::string& name, std::initializer_list<const char*> enumerators) {
    // The registered name is the common prefix and the bare type name, as in
    // "com.Tarvex.Protocol.ItemType".
    detail::ClassBuilder builder(TypeOf<E>(), "com.Tarvex.Protocol." + name);
    int64_t value = 0;
    // Hit, Dodge and Block get 0, 1 and 2. Were Dodge left out, Block would be registered as 1
    // while the C++ value stayed 2, and no error would tell.
    for (const char* enumerator : enumerators) builder.AddEnumerator(enumerator, value++);
}

}  // namespace

void DescribeEnums() {
    DescribeCounted<ItemType>("ItemType", {"DefaultItemType", "FormationBuffItemType", "EquipItemType"});
    DescribeCounted<EquipType>("EquipType", {"EquipTypeHead", "EquipTypeWeapon", "EquipTypeClothes", "EquipTypeShoe",
                                             "EquipTypeDecoration", "EquipTypeTreasure", "EquipTypeHorse"});
    DescribeCounted<QualityColor>("QualityColor", {"Silver", "Green", "Blue", "Violet", "Orange"});
    DescribeCounted<HeroState>("HeroState", {"InTheFormation", "InTheSupport", "Default", "Attendant", "PartnerShip"});
    // Counts along the rows, four to a row: TaskMenu is 1, ArenaRankMenu opens the second row with
    // 4, and BigSumConsumeMenu ends the list with 31. A new name goes at the end, since one put in
    // between renumbers all that follow.
    DescribeCounted<MajorMenu>("MajorMenu",
                               {"HeroCardMarketMenu", "TaskMenu",          "ItemChipMenu",     "MailMenu",
                                "ArenaRankMenu",      "SignMenu",          "SnsMenu",          "Activity",
                                "ShopMenu",           "FactionReqMenu",    "AnswerMenu",       "LadderMenu",
                                "HeroAdmireMenu",     "SumChargeMenu",     "SumConsumeMenu",   "CollectHeroSoulMenu",
                                "TimeBattleMenu",     "InviteFriendMenu",  "SeckillMenu",      "DayChargeMenu",
                                "DayConsumeMenu",     "FundMenu",          "LevelRewardMenu",  "PowerRewardMenu",
                                "VipGiftPacksMenu",   "FirstJiaMenu",      "LeijiLogin",       "SendJunLing",
                                "BigDayChargeMenu",   "BigDayConsumeMenu", "BigSumChargeMenu", "BigSumConsumeMenu"});
    DescribeCounted<AdditionType>("AdditionType", {"NONE", "WEIGUO", "SHUGUO", "WUGUO", "OTHER"});
    DescribeCounted<DuelResult>("DuelResult", {"DuelResultWin", "DuelResultFail", "DuelResultNoWinNoFail"});
    DescribeCounted<DuelTemplateType>("DuelTemplateType", {"DuelTemplateTypeHero", "DuelTemplateTypeMonster"});
    DescribeCounted<AttackResult>("AttackResult", {"Hit", "Dodge", "Block"});
    // The strings repeat the spelling of the enumerators, LoadingRankArean included; a lookup by
    // name has to use the same.
    DescribeCounted<LoadingRankType>("LoadingRankType", {"LoadingRankArean", "LoadingLadder", "LoadingRankworship",
                                                         "LoadingRankFame", "LoadingRankCombat", "LoadingRankFaction"});
    DescribeCounted<CurrencyType>("CurrencyType", {"VipLevel", "Jinbi", "Yuanbao", "BindYuanbao", "UnbindYuanbao",
                                                   "FactionToken", "AuctionMoney", "MilitaryOrder"});
}

}  // namespace tarvex::protocol
