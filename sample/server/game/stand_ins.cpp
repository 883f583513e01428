/*
 * Provides servants that do no real work: a call is written down as text and answered with an
 * invented result. The OPERATION macro overrides a generated operation and forwards it to
 * StandIn::Answer, which has Printer turn the arguments into a note and Inventor fill a result of
 * the operation's return type. MakeStandIns creates one servant per facet and hands them the same
 * notes and one shared copy of the player. Both pointers are null until then, so no call may
 * arrive earlier.
 */
#include "server/game/stand_ins.h"

#include <fmt/format.h>
#include <services.h>

namespace tarvex::server {

namespace {

constexpr int kMadeUpNumber = 7;
constexpr const char* kMadeUpText = "text";

/// Writes values as the notes show them: `a, 1, {b, 2}, [c, d]`.
struct Printer {
    // Calls Text for the values, which calls List again for the fields of a struct, so nesting of
    // any depth comes out in braces. Without values the result is empty, and a note ends in "()".
    template <class... Values>
    static std::string List(const Values&... values) {
        const std::vector<std::string> texts = {Text(values)...};
        return fmt::format("{}", fmt::join(texts, ", "));
    }

    // The order of the branches matters, because the first that fits the type wins. A string, for
    // instance, is also a sequence: if it reached the last branch, "ab" would be printed as "[a,
    // b]".
    template <class T>
    static std::string Text(const T& value) {
        if constexpr (requires { value.ice_tuple(); }) {
            return "{" + std::apply([](const auto&... fields) { return List(fields...); }, value.ice_tuple()) + "}";
        } else if constexpr (requires { value->ice_toString(); }) {
            // The condition looks at the type alone, so a null proxy gives the same word.
            return "proxy";
        } else if constexpr (std::is_enum_v<T>) {
            return std::to_string(static_cast<int>(value));
        } else if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>) {
            // A bool comes out as "true" or "false" here, not as a number.
            return fmt::format("{}", value);
        } else {
            // Whatever is left must be a sequence. The numbers 3 and 4 give "[3, 4]", and an empty
            // one gives "[]".
            std::string items;
            for (const auto& item : value) items += (items.empty() ? "" : ", ") + Text(item);
            return "[" + items + "]";
        }
    }
};

/// Makes results up. Records that the client looks up in its tables are the player's own.
struct Inventor {
    // These overloads win over the template below for their exact types, also when such a value is
    // a field or an element deep inside a result.
    void Fill(std::string& text) { text = kMadeUpText; }
    // The first number differs from offer to offer: 0, then 1, and so on. The count belongs to the
    // servant and goes on from one call to the next.
    void Fill(wire::BuyMilitaryOrderView& offer) { offer = {vitalityOffers++, 1, kMadeUpNumber, kMadeUpNumber}; }
    // Needs a player with at least one hero. The next two overloads need at least one formation in
    // the same way.
    void Fill(wire::HeroView& hero) { hero = player->heroList.front(); }
    void Fill(wire::FormationView& formation) { formation = player->formations.front(); }
    void Fill(wire::PvpOpponentFormationView& side) { side = {player->formations.front(), player->heroList}; }
    void Fill(wire::ItemView& item) {
        // The player must have an item of this type, since the iterator is dereferenced without a
        // look at the end.
        item = *std::ranges::find(player->items, wire::ItemType::EquipItemType, &wire::ItemView::iType);
    }

    // Walks through a result by its type: a struct field by field, a sequence by way of one new
    // element. A result that holds a map or a proxy does not compile, because neither has
    // emplace_back.
    template <class T>
    void Fill(T& value) {
        if constexpr (requires { value.ice_tuple(); }) {
            // The tuple refers to the fields as const. Casting that away is allowed, because
            // `value` itself is not const.
            std::apply(
                [this](const auto&... field) { (Fill(const_cast<std::remove_cvref_t<decltype(field)>&>(field)), ...); },
                value.ice_tuple());
        } else if constexpr (std::is_arithmetic_v<T>) {
            // A bool becomes true by this cast.
            value = static_cast<T>(kMadeUpNumber);
        } else if constexpr (!std::is_enum_v<T>) {
            // An enum never gets here and keeps the value it was created with, as the made-up
            // number might not be one of its own.
            Fill(value.emplace_back());
        }
    }

    std::shared_ptr<const wire::RoleView> player;
    /// Only the first is still to be had.
    int vitalityOffers = 0;
};

// The alias lets the macros below name the generated base in the same way in whichever struct they
// are used.
template <class Generated>
struct StandIn : Generated {
    using Interface = Generated;

    template <class Result, class... Values>
    Result Answer(const Ice::Current& call, const Values&... arguments) {
        // The role itself has an empty facet, so its notes begin with the dot, as in
        // ".getServerOpenTime()". Elsewhere they look like "copy.getMyOccupy()".
        notes->push_back(fmt::format("{}.{}({})", call.facet, call.operation, Printer::List(arguments...)));
        if constexpr (!std::is_void_v<Result>) {
            // The braces matter: Fill skips enums, which would otherwise be returned
            // uninitialized.
            Result result{};
            inventor.Fill(result);
            return result;
        }
    }

    Inventor inventor;
    // Not owned. Answer uses it unchecked.
    wire::StringSeq* notes = nullptr;
};

template <class Operation>
struct Signature;

// Takes the type of a pointer to a member function apart. `Parameters` includes the Ice::Current
// at the end, so an operation with two arguments of its own has them at 0 and 1, and the call at
// 2.
template <class R, class Generated, class... Parameters>
struct Signature<R (Generated::*)(Parameters...)> {
    using Result = R;
    template <size_t kIndex>
    using Parameter = std::tuple_element_t<kIndex, std::tuple<Parameters...>>;
};

// Overrides a generated operation, given its name and how many parameters it has.
#define SIGNATURE(name) Signature<decltype(&Interface::name)>
// Each list builds on the one before and ends in a comma, because the Ice::Current always follows.
// With none, nothing stands before it.
#define PARAMETERS_0(name)
#define PARAMETERS_1(name) SIGNATURE(name)::Parameter<0> a,
#define PARAMETERS_2(name) PARAMETERS_1(name) SIGNATURE(name)::Parameter<1> b,
#define PARAMETERS_3(name) PARAMETERS_2(name) SIGNATURE(name)::Parameter<2> c,
#define PARAMETERS_4(name) PARAMETERS_3(name) SIGNATURE(name)::Parameter<3> d,
#define PARAMETERS_5(name) PARAMETERS_4(name) SIGNATURE(name)::Parameter<4> e,
// The call comes first here, though last in the operation, because Answer takes it ahead of its
// variable arguments.
#define ARGUMENTS_0 call
#define ARGUMENTS_1 call, a
#define ARGUMENTS_2 call, a, b
#define ARGUMENTS_3 call, a, b, c
#define ARGUMENTS_4 call, a, b, c, d
#define ARGUMENTS_5 call, a, b, c, d, e
// A wrong count does not compile: the function then overrides nothing, or asks for a parameter
// that does not exist. `&Interface::name` must also be unambiguous, so an overloaded operation
// cannot be given this way.
#define OPERATION(name, count)                                                                 \
    SIGNATURE(name)::Result name(PARAMETERS_##count(name) const Ice::Current& call) override { \
        return Answer<SIGNATURE(name)::Result>(ARGUMENTS_##count);                             \
    }

// Ice declares the operations of a servant as pure virtual, so one that is added to the interface
// must get a line here before the struct can be created again.
struct RoleStandIn final : StandIn<wire::Role> {
    OPERATION(setRoleCallback, 1);
    OPERATION(getServerOpenTime, 0);
    OPERATION(getRoleViewList, 0);
    OPERATION(openCeremony, 1);
    OPERATION(setSexAndName, 3);
    OPERATION(rename, 1);
    OPERATION(randomName, 1);
    OPERATION(levelUp, 0);
    OPERATION(salary, 0);
    OPERATION(setHeadImage, 1);
    OPERATION(setHeadBorder, 1);
    OPERATION(getActivityAnnounce, 0);
    OPERATION(readActivityAnnounce, 1);
    OPERATION(completeGuide, 1);
    OPERATION(getDuelStrategyConfig, 0);
    OPERATION(getRoleHeros, 1);
};

// Counts belong to the interface, not the name: beginChallenge takes two arguments here, one for
// the trader and none for the faction.
struct CopyStandIn final : StandIn<wire::Copy> {
    OPERATION(getBigCopyView, 0);
    OPERATION(getChapterDetail, 1);
    OPERATION(getSmallCopyViewWithWarmup, 1);
    OPERATION(levyCopy, 1);
    OPERATION(getMyOccupy, 0);
    OPERATION(getChapterRewardView, 1);
    OPERATION(getCopyChallengeInfo, 1);
    OPERATION(beginChallenge, 2);
    OPERATION(calculateStar, 4);
    OPERATION(endChallenge, 0);
    OPERATION(failChallenge, 0);
    OPERATION(autoChallengeTa, 1);
    OPERATION(beginChallengeTa, 1);
    OPERATION(endChallengeTa, 1);
    OPERATION(getYuanbaoPrice, 1);
    OPERATION(buySuccess, 1);
    OPERATION(buyChallengeChance, 1);
    OPERATION(buyChapterChallengeChance, 1);
    OPERATION(getBuyMilitaryOrderView, 0);
    OPERATION(buyMilitaryOrder, 0);
    OPERATION(receiveChapterReward, 2);
    OPERATION(sweep, 2);
};

struct TimeBattleStandIn final : StandIn<wire::TimeBattle> {
    OPERATION(beginChallenge, 2);
    OPERATION(endChallenge, 1);
    OPERATION(failChallenge, 0);
};

struct ArenaRankStandIn final : StandIn<wire::ArenaRank> {
    OPERATION(uploadFightMovie, 2);
    OPERATION(getFightMovie, 1);
    OPERATION(getCrossMovie, 1);
    OPERATION(beginChallenge, 2);
    OPERATION(endChallenge, 3);
    OPERATION(beginRevenge, 2);
    OPERATION(endRevenge, 3);
    OPERATION(getLastFight, 0);
    OPERATION(challenge, 2);
    OPERATION(revenge, 2);
    OPERATION(crossFight, 1);
    OPERATION(crossRevenge, 1);
};

struct TournamentStandIn final : StandIn<wire::Tournament> {
    OPERATION(fightWith, 1);
    OPERATION(beginFightWith, 1);
    OPERATION(endFightWith, 4);
    OPERATION(getKnockOutMovie, 2);
};

struct ClientLogStandIn final : StandIn<wire::ClientLog> {
    OPERATION(report, 3);
};

struct LadderStandIn final : StandIn<wire::Ladder> {
    OPERATION(beginFight, 1);
    OPERATION(autoFight, 0);
};

struct AttackCastleStandIn final : StandIn<wire::AttackCastle> {
    OPERATION(beginAttackCastle, 1);
    OPERATION(endAttackCastle, 2);
    OPERATION(exitAttackCastle, 1);
};

struct FactionStandIn final : StandIn<wire::Faction> {
    OPERATION(getDungeon, 0);
    OPERATION(beginChallenge, 0);
    OPERATION(endChallenge, 4);
    OPERATION(getRivalFormation, 1);
    OPERATION(lookFactionBattleMovieView, 0);
};

struct ChatStandIn final : StandIn<wire::Chat> {
    OPERATION(viewEquip, 1);
    OPERATION(viewItem, 1);
    OPERATION(viewHero, 1);
    OPERATION(beginChallenge, 2);
    OPERATION(endChallenge, 3);
};

struct ItemStandIn final : StandIn<wire::Item> {
    OPERATION(useItem, 3);
    OPERATION(useChestItem, 2);
    OPERATION(sale, 2);
    OPERATION(levelUpFormationBuff, 2);
};

struct ChipStandIn final : StandIn<wire::Chip> {
    OPERATION(compoundChip, 1);
};

struct EquipStandIn final : StandIn<wire::Equip> {
    OPERATION(levelup, 1);
    OPERATION(levelupAuto, 1);
    OPERATION(levelupAll, 1);
    OPERATION(starUp, 2);
    OPERATION(rebuild, 1);
    OPERATION(smelt, 1);
};

struct HeroStandIn final : StandIn<wire::Hero> {
    OPERATION(summonHero, 1);
    OPERATION(setHeroEquip, 2);
    OPERATION(removeHeroEquip, 2);
    OPERATION(heroStarUp, 1);
    OPERATION(heroColorUp, 1);
    OPERATION(setHeroAttendant, 3);
    OPERATION(resetAttendant, 2);
    OPERATION(activeHeroRelation, 3);
    OPERATION(getSkillPointInterval, 0);
    OPERATION(getHeroSkillView, 0);
    OPERATION(heroSkillLevelUp, 3);
    OPERATION(buyHeroSkillPoint, 0);
    OPERATION(getRecommendFormations, 0);
    OPERATION(awardRecommendFormationAward, 1);
};

struct FormationStandIn final : StandIn<wire::Formation> {
    OPERATION(getFormationList, 0);
    OPERATION(setFormationBuff, 2);
    OPERATION(setFormationPosition, 3);
    OPERATION(setFormationSkill, 3);
    OPERATION(clearFormation, 1);
};

struct AuctionHouseStandIn final : StandIn<wire::AuctionHouse> {
    // Five is the most the macros offer. An operation with more needs a further pair of
    // PARAMETERS_ and ARGUMENTS_ macros.
    OPERATION(getAuctionHouseItems, 5);
    OPERATION(getMyBidItems, 5);
    OPERATION(getMySellItems, 5);
    OPERATION(exchange, 1);
    OPERATION(sell, 4);
    OPERATION(buy, 2);
    OPERATION(cancelAuction, 1);
};

struct TraderStandIn final : StandIn<wire::Trader> {
    OPERATION(beginChallenge, 1);
    OPERATION(endChallenge, 1);
};

struct EventsStandIn final : StandIn<wire::Events> {
    OPERATION(levelWealInfo, 0);
};

}  // namespace

std::map<std::string, std::shared_ptr<Ice::Object>> MakeStandIns(const wire::RoleView& player, wire::StringSeq& notes) {
    std::map<std::string, std::shared_ptr<Ice::Object>> standIns;
    // The servants keep this copy, so the caller's player may change or go away without affecting
    // what they answer.
    const auto shared = std::make_shared<const wire::RoleView>(player);
    // Takes the pointer in its concrete type, because `inventor` and `notes` are members of
    // StandIn, out of reach through Ice::Object. Adding a facet twice would replace the first
    // servant.
    const auto add = [&](const char* facet, const auto& standIn) {
        standIn->inventor.player = shared;
        standIn->notes = &notes;
        standIns[facet] = standIn;
    };
    add("", std::make_shared<RoleStandIn>());
    add("copy", std::make_shared<CopyStandIn>());
    add("timeBattle", std::make_shared<TimeBattleStandIn>());
    add("arenaRank", std::make_shared<ArenaRankStandIn>());
    add("tournament", std::make_shared<TournamentStandIn>());
    add("clientLog", std::make_shared<ClientLogStandIn>());
    add("ladder", std::make_shared<LadderStandIn>());
    add("attackCastle", std::make_shared<AttackCastleStandIn>());
    add("faction", std::make_shared<FactionStandIn>());
    add("chat", std::make_shared<ChatStandIn>());
    add("item", std::make_shared<ItemStandIn>());
    add("chip", std::make_shared<ChipStandIn>());
    add("equip", std::make_shared<EquipStandIn>());
    add("hero", std::make_shared<HeroStandIn>());
    add("formation", std::make_shared<FormationStandIn>());
    add("auctionHouse", std::make_shared<AuctionHouseStandIn>());
    add("trader", std::make_shared<TraderStandIn>());
    // The facet is not named after the struct in this case; the client finds the servant by the
    // string.
    add("activity", std::make_shared<EventsStandIn>());
    return standIns;
}

}  // namespace tarvex::server
