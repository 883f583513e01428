/*
 * Builds a fixed player and his stage progress as the records that go over the wire. Small helpers
 * make one kind of record each, and SamplePlayer puts the results together. The parts refer to
 * each other by id: heroes name the items they wear, and a formation names its heroes and its buff
 * item, so a change in one list has to be carried into the others. The heroes have to come before
 * the formations, since the first formation shows the combat power summed from them.
 */
#include "server/game/sample_player.h"

#include <fmt/format.h>

#include "server/login/tokens.h"

namespace tarvex::server {

namespace {

constexpr short kLevel = 10;
constexpr int kNamingGuide = 1;
constexpr size_t kEquipSlots = 6;

struct Attributes {
    int hp, power, magic, armor, resist;
};

wire::HeroView Hero(int templateId, const char* name, short level, Ice::Byte star, Attributes attributes,
                    wire::StringSeq equips = {}) {
    wire::HeroView hero{};
    hero.id = fmt::format("h{}", templateId);
    hero.templateId = templateId;
    hero.name = name;
    hero.level = level;
    hero.star = star;
    hero.qualityLevel = 1;
    hero.qColor = 1;
    hero.levelupExp = 30 * level;
    // Guan Yu, with 1980 hp, 235 power and 85 magic, comes to 198 + 235 + 85 = 518. The division
    // drops the remainder, and armor and resist do not count.
    hero.compositeCombat = attributes.hp / 10 + attributes.power + attributes.magic;
    hero.properties = {{"hp", attributes.hp, 0},
                       {"power", attributes.power, 0},
                       {"magic", attributes.magic, 0},
                       {"armor", attributes.armor, 0},
                       {"resist", attributes.resist, 0},
                       {"crit", 200, 0},
                       {"hp_rec", 100, 0}};
    hero.equips = std::move(equips);
    // Fills up with empty ids, so that Zhang Fei's three entries become six. The place in the list
    // is the slot: the helm e2 is at 0, the mail e3 at 2 and the sword e1 at 4. Entries beyond the
    // sixth would be cut off.
    hero.equips.resize(kEquipSlots);
    hero.state = wire::HeroState::InTheFormation;
    // The big skill comes first.
    hero.skills = {{100 * templateId + 3, 1}, {100 * templateId + 2, 1}, {100 * templateId + 4, 1}};
    return hero;
}

/// Zhao Yun is not among them: the bag has his soul stones.
wire::HeroViewSeq Heroes() {
    wire::HeroViewSeq heroes = {Hero(1001, "Guan Yu", 10, 3, {1980, 235, 85, 30, 20}, {"e2", "", "", "", "e1"}),
                                Hero(1002, "Zhang Fei", 9, 2, {2040, 154, 62, 70, 20}, {"", "", "e3"}),
                                Hero(1003, "Huang Zhong", 8, 2, {1285, 198, 58, 15, 15}),
                                Hero(1004, "Hua Tuo", 7, 1, {1090, 74, 148, 12, 30}),
                                Hero(1005, "Zhuge Liang", 1, 3, {880, 40, 170, 12, 35})};
    // Hero puts everyone into the formation, so the last one is taken out again here. He must stay
    // last, or another hero loses his place.
    heroes.back().state = wire::HeroState::Default;
    return heroes;
}

wire::ItemView Stack(const char* id, const char* templateId, int count) {
    return {id, wire::ItemType::DefaultItemType, templateId, count, ""};
}

wire::ItemView Piece(const char* id, const char* templateId, wire::EquipType type, const char* property, int value) {
    // The details travel as a table in text form. Doubled braces are fmt's way to write single
    // ones, so for e1 the text ends in
    // growableProperties={{code='power',value=20,grow=2}},properties={}}. The value also serves as
    // the battle power.
    return {id, wire::ItemType::EquipItemType, templateId, 1,
            fmt::format("{{type={},level=1,star=0,starExp=0,battlePower={},"
                        "growableProperties={{{{code='{}',value={},grow=2}}}},properties={{}}}}",
                        static_cast<int>(type), value, property, value)};
}

wire::ItemView Buff(const char* id, const char* templateId) {
    return {id, wire::ItemType::FormationBuffItemType, templateId, 1, "{level=1,exp=0,provideExp=0}"};
}

wire::ItemViewSeq Items() {
    using enum wire::EquipType;
    return {Stack("i1", "med1", 5),
            Stack("i2", "exp1", 12),
            Stack("i3", "iron", 8),
            Stack("i4", "chest1", 1),
            Stack("i5", "blade_edge", 1),
            Stack("i6", "s1001", 14),
            Stack("i7", "s1006", 20),
            Piece("e1", "iron_sword", EquipTypeWeapon, "power", 20),
            Piece("e2", "tiger_helm", EquipTypeHead, "hp", 150),
            Piece("e3", "tiger_mail", EquipTypeClothes, "armor", 25),
            Piece("e4", "feather_fan", EquipTypeWeapon, "magic", 35),
            Buff("b1", "wedge"),
            Buff("b2", "crane_wing")};
}

wire::FormationViewSeq Formations(int combatPower) {
    // These are the ids that Hero makes from "h" and the template id. The four heroes here are the
    // ones whose state is InTheFormation, and the two must agree, since the combat power is summed
    // by state.
    const wire::FormationPosViewSeq positions = {{1, "h1002"}, {4, "h1001"}, {6, "h1004"}, {7, "h1003"}};
    return {{"f0", 0, "b1", {}, 0, positions, {{0, 1}}, combatPower},
            {"f1", 1, "", {}, 0, {}, {}, 0},
            {"f2", 2, "", {}, 0, {}, {}, 0}};
}

wire::CopyDetail WonStage(int id, int stars) {
    wire::CopyDetail stage{id, stars, {}};
    stage.smallView.maxTime = 10;
    stage.smallView.needMilitaryOrder = 6;
    return stage;
}

}  // namespace

wire::RoleView SamplePlayer(bool newRole) {
    // The braces set the numbers to zero, and the sum of the combat power below starts from that.
    wire::RoleView player{};
    player.id = player.supportId = kAccount;
    if (!newRole) {
        player.name = "Liu Bei";
        player.completedGuides = {kNamingGuide};
    }
    player.sex = 1;
    player.headImg = "male001";
    player.level = kLevel;
    player.exp = 120;
    // At level 10 this is 50 * 10 = 500, so the 120 set above stays below it.
    player.levelupExp = ExpToLevelUp(kLevel);
    player.vip = 1;
    player.topupYuanbao = 100;
    player.rank = 1;
    player.remainSalaryTimes = 1;
    player.yuanbao = 300;
    player.jinbi = 25000;
    player.vit = 60;
    player.extend = "{isCharge=false,auctionMoney=0}";
    player.activities = {{1, 0, false, "Welcome", "The Han needs you", "Gather your heroes and march on the rebels."}};

    player.heroList = Heroes();
    // Adds 518, 420, 384 and 331 for the four in the formation, which makes 1653. Zhuge Liang's
    // 298 stays out.
    for (const wire::HeroView& hero : player.heroList) {
        if (hero.state == wire::HeroState::InTheFormation) player.compositeCombat += hero.compositeCombat;
    }
    player.items = Items();
    player.formations = Formations(player.compositeCombat);
    return player;
}

wire::BigCopyView SampleProgress() {
    return {{WonStage(101, 3), WonStage(102, 2)}, {}, {}, 0};
}

}  // namespace tarvex::server
