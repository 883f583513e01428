/*
 * Handles what a player does with heroes: summoning, stars, advances, equipment, attendants,
 * relations, skills and the chests of recommended line-ups. Most actions follow one pattern: find
 * the owned hero, read the cost from a table row, check the hero's level where the row asks for
 * one, and pay. Skill points grow with time but are not counted by a timer; CountSkillPoints
 * brings them up to date whenever they are shown, spent or bought. HeroI only passes the requests
 * on to the free functions.
 */
#include <services.h>

#include "core/text/number_text.h"
#include "server/game/service.h"
#include "server/rules/bag.h"
#include "server/rules/growth.h"
#include "server/rules/views.h"

namespace tarvex::server {
namespace {

constexpr const char* kAdvancePill = "med3";
constexpr const char* kBreakPill = "tdan";
constexpr int kSecondsPerSkillPoint = 60;
/// So many heroes of a recommended line-up earn its chest.
constexpr int kHeroesForAChest = 5;

void RequireLevel(const Hero& hero, int level) {
    if (hero.level < level) Refuse(fmt::format("The hero must reach level {} first.", level));
}

// ---- Stars and advances

std::string SoulStoneOf(int hero) {
    return fmt::format("s{}", hero);
}

// The cost depends on the hero's colour as well as the star. A missing row is what marks the end
// of the stars.
const Row& StarRow(const Game& game, int hero, int star) {
    return OrRefuse(game.tables->Find("select * from shengxingpeizhi where QColor = ? and Star = ?",
                                      game.HeroRow(hero).Int("QColor"), star),
                    "The hero has all the stars.");
}

/// Takes the soul stones of a first star, and the gold of the star that the hero comes with.
wire::HeroView Summon(Game& game, int id) {
    // The hero is recruited before the payment because the price in gold depends on the star he
    // arrives with.
    const Hero& hero = Recruit(game, id);
    Pay(game, SoulStoneOf(id), StarRow(game, id, 1).Int("StarUp"));
    Pay(game, kGold, StarRow(game, id, hero.star).Int("Spend"));
    return ViewOf(game, hero);
}

void AddStar(Game& game, const std::string& heroId) {
    Hero& hero = game.OwnHero(heroId);
    // The row is that of the star to be reached, so a hero with 2 stars pays for the row with star
    // 3.
    const Row& cost = StarRow(game, hero.id, ++hero.star);
    Pay(game, SoulStoneOf(hero.id), cost.Int("StarUp"));
    Pay(game, kGold, cost.Int("Spend"));
}

void Break(Game& game, Hero& hero) {
    // Like a star, a break is priced by the level it leads to: the first one, from 0, reads the
    // row where CLevel is 1.
    const Row& cost = OrRefuse(game.tables->Find("select * from yuanfen_unlock where CLevel = ?", ++hero.breakLevel),
                               "The hero can go no further.");
    RequireLevel(hero, cost.Int("ReqLevel"));
    Pay(game, kAdvancePill, cost.Int("ReqMed3"));
    Pay(game, kBreakPill, cost.Int("ReqTdan"));
    Pay(game, kGold, cost.Int("Spend"));
}

/// After the last advance come the break levels.
void Advance(Game& game, const std::string& heroId) {
    Hero& hero = game.OwnHero(heroId);
    // While the table has a row for the next quality this is an ordinary advance. When it has
    // none, the same request raises the break level instead.
    const Row* cost = game.tables->Find("select * from jinjiexiaohao where QLevel = ?", hero.quality + 1);
    if (!cost) return Break(game, hero);
    RequireLevel(hero, cost->Int("General_Lv"));
    Pay(game, kAdvancePill, cost->Int("Advanced"));
    Pay(game, kGold, cost->Int("Spend"));
    ++hero.quality;
}

// ---- Equipment, attendants and relations

void Unequip(Game& game, const std::string& heroId, const std::string& pieceId) {
    // TakeOff is told only the piece and not the hero, so whether this hero wears it must be
    // settled here.
    if (std::ranges::count(game.OwnHero(heroId).equips, game.OwnItem(pieceId).id) == 0)
        Refuse("The hero does not wear that.");
    TakeOff(game.player, pieceId);
}

Attendant& OpenPost(const Game& game, Hero& host, size_t slot) {
    if (slot >= host.attendants.size()) Refuse("There is no such post.");
    // Posts count from 0 in requests but from 1 in the settings: slot 0 reads
    // Attendant.Location.No1. The setting holds the level that the host needs.
    const std::string setting = fmt::format("Attendant.Location.No{}", slot + 1);
    RequireLevel(host, game.tables->One("select Par from GlobalConfig where ID = ?", setting).Int("Par"));
    return host.attendants[slot];
}

/// The attendant leaves any formation or other post. The empty id only clears the post.
void SetAttendant(Game& game, const std::string& heroId, size_t slot, const std::string& attendantId) {
    Hero& host = game.OwnHero(heroId);
    Attendant& post = OpenPost(game, host, slot);
    // A zero means that nobody holds the post. It is cleared first, so an empty id has nothing
    // more to do.
    post.hero = 0;
    if (attendantId.empty()) return;
    const Hero& attendant = game.OwnHero(attendantId);
    if (&attendant == &host) Refuse("Heroes cannot attend themselves.");
    // Both sides are checked: the host must not attend another hero, and the newcomer must have no
    // attendants of his own. A post counts as filled when its hero is not 0. This keeps attendance
    // one level deep.
    if (ViewOf(game, host).state == wire::HeroState::Attendant ||
        std::ranges::any_of(attendant.attendants, &Attendant::hero)) {
        Refuse("An attendant cannot have attendants.");
    }
    // This must come before the post is filled, or the hero would be taken off his new post as
    // well.
    Relieve(game.player, attendant.id);
    post.hero = attendant.id;
}

/// Draws another special attendant for the post.
wire::AttendantView ResetAttendant(Game& game, const std::string& heroId, size_t slot) {
    Hero& host = game.OwnHero(heroId);
    Attendant& post = OpenPost(game, host, slot);
    // The price is read from the view, so the player pays what the client shows. It is copied
    // before the post changes.
    const wire::IntString cost = ViewOf(game, host).attendants[slot].costItems.front();
    Pay(game, cost.strValue, cost.intValue);
    // Leaving out the host and the present special attendant ensures that the draw brings someone
    // new who is not the host himself.
    const auto& others = game.tables->All("select ID from hero where ID <> ? and ID <> ?", host.id, post.special);
    post.special = others.at(static_cast<size_t>(game.Draw(static_cast<int>(others.size())))).Int("ID");
    return ViewOf(game, host).attendants[slot];
}

/// The player must have the level's partner. Going down again is free.
void SetRelationLevel(Game& game, const std::string& heroId, int relation, int level) {
    Hero& hero = game.OwnHero(heroId);
    if (std::ranges::count(RelationsOf(game, hero), relation) == 0) Refuse("The hero has no such relation.");
    const Row& row = OrRefuse(RelationRow(game, relation, level), "The relation has no such level.");
    const std::string& partner = row.Text("Class1");
    // The partner may be goods or a hero: the text is tried as a template in the bag, then as a
    // hero's number. Text that is not a number falls back to 0.
    if (CountOf(game, partner) == 0 && !game.player.heroes.contains(TryParse<int>(partner).value_or(0))) {
        Refuse("You do not have what that level calls for.");
    }
    // Levels count from 1 but are stored as levels bought, from 0. With 1 stored, choosing level 3
    // stores 2 and costs the gold of that row, while choosing level 1 stores 0 and costs nothing.
    // Climbing again later is paid again.
    if (level - 1 > std::exchange(hero.relationLevelsBought[relation], level - 1)) Pay(game, kGold, row.Int("Cost"));
}

// ---- Skills

/// Adds the points that time has given since they were last counted.
wire::HeroSkillPointView CountSkillPoints(Game& game) {
    Player& player = game.player;
    const std::int64_t now = game.now.UnixSeconds();
    // If the clock has gone backwards, the elapsed time counts as zero, so no points are taken
    // away.
    const std::int64_t elapsed = std::max<std::int64_t>(0, now - player.skillPointsCountedAt);
    // Bought points may exceed the limit. Then there is no room, and time adds nothing until
    // enough are spent.
    const int room = std::max(0, game.VipRow().Int("SkillLimit") - player.skillPoints);
    // After 150 seconds with room for 10, the player gains 2 points and 30 seconds are left over.
    // The minimum is taken in 64 bits, so a long absence is cut to the room before it becomes an
    // int.
    const auto gained = static_cast<int>(std::min<std::int64_t>(room, elapsed / kSecondsPerSkillPoint));
    // Once the points are full, the leftover time is dropped, so a full player cannot save up time
    // for later.
    const int towardsNext = gained == room ? 0 : static_cast<int>(elapsed % kSecondsPerSkillPoint);
    player.skillPoints += gained;
    // Setting the mark back by the leftover seconds keeps them for the next count. With the mark
    // at the present moment, frequent requests would keep a point from ever being completed.
    player.skillPointsCountedAt = now - towardsNext;
    return {player.skillPoints, kSecondsPerSkillPoint - towardsNext, player.today.skillPointPurchases};
}

void RaiseSkill(Game& game, const std::string& heroId, int skillId, int levels) {
    Hero& hero = game.OwnHero(heroId);
    const std::vector<Skill> skills = SkillsOf(game, hero);
    const auto skill = std::ranges::find(skills, skillId, &Skill::id);
    // A skill at level 0 is listed but not learnt yet, so it cannot be raised.
    if (skill == skills.end() || skill->level == 0) Refuse("The hero has not learnt that skill.");
    if (levels < 1) Refuse("Choose at least one.");
    // Counting first brings the stored points up to date, and the subtraction below relies on
    // that.
    if (levels > CountSkillPoints(game).heroSkillPoint) Refuse("You have too few skill points.");
    // Each level has its own row, requirement and price: raising a skill from 4 by 2 reads the
    // rows for 5 and 6. The skill's place selects the columns.
    for (int level = skill->level + 1; level <= skill->level + levels; ++level) {
        const Row& cost = OrRefuse(game.tables->Find("select * from SkillLevelUp where Lv1 = ?", level),
                                   "The skill can go no higher.");
        RequireLevel(hero, cost.Int("HeroLv", skill->place));
        Pay(game, kGold, cost.Int("Spend", skill->place));
    }
    game.player.skillPoints -= levels;
    // What is stored is the number of levels bought for the skill, not the level it has reached.
    hero.skillLevelsBought[skillId] += levels;
}

void BuySkillPoints(Game& game) {
    // Counting comes first, since the time that has passed may already have filled the points.
    if (CountSkillPoints(game).heroSkillPoint >= game.VipRow().Int("SkillLimit")) Refuse("Your skill points are full.");
    // The raised count is the number of this purchase and picks its row, so the price can differ
    // from one purchase to the next within a day.
    const int purchase = ++game.player.today.skillPointPurchases;
    const Row* offer = game.tables->Find("select * from SkillBuyConfig where time = ?", purchase);
    if (!offer || purchase > game.VipRow().Int("SkillNum")) Refuse("You cannot buy more today.");
    Pay(game, kIngots, offer->Int("Spendingot"));
    // The limit is not applied here: with 9 points of 10, an offer of 10 leaves 19.
    game.player.skillPoints += offer->Int("Getskillnum");
}

// ---- Recommended line-ups, which count from 1

enum ChestState { kLocked, kReady, kOpened };

ChestState ChestOf(const Game& game, const Row& lineUp) {
    // Checked first, so an opened chest stays opened whatever heroes the player has. Number is no
    // column of its own but the rowid, so a query that feeds this function must select it under
    // that name.
    if (game.player.lineUpChests.contains(lineUp.Int("Number"))) return kOpened;
    int owned = 0;
    for (const char* place : {"firstID", "secondID1", "secondID2", "secondID3", "thirdID1", "thirdID2", "thirdID3"}) {
        // Each hero found adds 1. Of the seven places five must be filled from the player's
        // heroes, no matter which.
        owned += game.player.heroes.contains(lineUp.Int(place));
    }
    return owned >= kHeroesForAChest ? kReady : kLocked;
}

wire::IntIntPairSeq LineUpChests(const Game& game) {
    wire::IntIntPairSeq chests;
    for (const Row& lineUp : game.tables->All("select rowid as Number, * from hero_group")) {
        chests.push_back({lineUp.Int("Number"), ChestOf(game, lineUp)});
    }
    return chests;
}

void OpenLineUpChest(Game& game, int number) {
    const Row& lineUp = OrRefuse(game.tables->Find("select rowid as Number, * from hero_group where rowid = ?", number),
                                 "There is no such line-up.");
    if (ChestOf(game, lineUp) == kLocked) Refuse(fmt::format("Gather {} of these heroes first.", kHeroesForAChest));
    // A chest already opened passes the check above, as it is not locked. The insertion then
    // fails, which both detects it and marks a new one before the grant.
    if (!game.player.lineUpChests.insert(number).second) Refuse("You have opened that chest.");
    Grant(game, ParseLoot(game, lineUp.Text("reward")));
}

class HeroI final : public Servant<wire::Hero> {
public:
    using Servant::Servant;

    wire::HeroView summonHero(int templateId, Call) override { return world_.Change(Summon, templateId); }
    void heroStarUp(std::string heroId, Call) override { world_.Change(AddStar, heroId); }

    wire::ItemViewSeq heroColorUp(std::string heroId, Call) override {
        world_.Change(Advance, heroId);
        return {};
    }

    void setHeroEquip(std::string heroId, std::string pieceId, Call) override {
        world_.Change([&](Game& game) { Wear(game, game.OwnHero(heroId), pieceId); });
    }

    void removeHeroEquip(std::string heroId, std::string pieceId, Call) override {
        world_.Change(Unequip, heroId, pieceId);
    }

    void setHeroAttendant(std::string heroId, Ice::Byte slot, std::string attendantId, Call) override {
        world_.Change(SetAttendant, heroId, slot, attendantId);
    }

    wire::AttendantView resetAttendant(std::string heroId, Ice::Byte slot, Call) override {
        return world_.Change(ResetAttendant, heroId, slot);
    }

    void activeHeroRelation(std::string heroId, int relation, int level, Call) override {
        world_.Change(SetRelationLevel, heroId, relation, level);
    }

    int getSkillPointInterval(Call) override { return kSecondsPerSkillPoint; }
    // A change and not a mere reading, because counting stores the new points and the time of the
    // count.
    wire::HeroSkillPointView getHeroSkillView(Call) override { return world_.Change(CountSkillPoints); }
    void buyHeroSkillPoint(Call) override { world_.Change(BuySkillPoints); }

    void heroSkillLevelUp(std::string heroId, int skillId, int levels, Call) override {
        world_.Change(RaiseSkill, heroId, skillId, levels);
    }

    wire::IntIntPairSeq getRecommendFormations(Call) override { return LineUpChests(world_.Current()); }
    void awardRecommendFormationAward(int number, Call) override { world_.Change(OpenLineUpChest, number); }
};

const Service<HeroI> kHero("hero");

}  // namespace
}  // namespace tarvex::server
