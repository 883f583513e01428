/*
 * Works out what is shown of one hero, from the tables and the player's state. ViewOf fills in the
 * plain fields and leaves the numbers to FillProperties, which takes the hero's own properties
 * from OwnProperties and lets Bonuses add up what others give. Bonuses also writes attendants and
 * relations into the same view as it goes. Its steps share the set of worn pieces, so equipment
 * has to be counted before suits and relations.
 */
#include "server/rules/hero_view.h"

#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "server/rules/bag.h"
#include "server/rules/growth.h"
#include "server/rules/properties.h"

namespace tarvex::server {

namespace {

/// Tables give shares in hundredths of a percent.
constexpr int kWhole = 10'000;
constexpr int kPercent = 100;
constexpr int kPowerOfASkillLevel = 10;
// Position 4 gives 4 / 3 = 1, the centre, and positions 9 to 11 give 3, the reserve.
constexpr int kPositionsInARank = 3;
constexpr int kReserveRank = 3;
constexpr const char* kAttendantResetItem = "tally";

/// Where a hero stands.
struct Post {
    const Formation* formation = nullptr;
    int rank = 0;  ///< Front, centre, rear or reserve.
};

// The first formation that holds the hero wins. The pointer leads into `player`, so the post must
// not outlive it; a hero who stands nowhere gets a null formation.
Post PostOf(const Player& player, int hero) {
    for (const Formation& formation : player.formations) {
        for (const auto& [position, id] : formation.heroes) {
            if (id == hero) return {&formation, position / kPositionsInARank};
        }
    }
    return {};
}

/// Null for the empty id.
const Item* FindItem(const Player& player, const std::string& id) {
    const auto item = std::ranges::find(player.items, id, &Item::id);
    return item == player.items.end() ? nullptr : &*item;
}

/// Of health, attack and strategy, for each level.
std::vector<float> GrowthRates(const Game& game, const Hero& hero) {
    std::vector<float> growth;
    for (const std::string& rate : Split(game.HeroRow(hero.id).Text("Star", hero.star), ',')) {
        growth.push_back(Parse<float>(rate));
    }
    return growth;
}

void AddGains(const Game& game, const std::vector<Row>& steps, Properties& sum) {
    for (const Row& step : steps) {
        for (int n = 1; n <= step.Int("PropCount"); ++n)
            sum[CodeOf(game, step.Text("Prop", n))] += step.Int("Value", n);
    }
}

Properties OwnProperties(const Game& game, const Hero& hero) {
    const Row& row = game.HeroRow(hero.id);
    Properties own = {{"hp", row.Int("HP")},
                      {"power", row.Int("Power")},
                      {"magic", row.Int("Magic")},
                      {"armor", row.Int("Armor")},
                      {"resist", row.Int("Resist")},
                      {"crit", row.Int("Crit")},
                      {"crit_res", row.Int("CritRes")},
                      {"hp_rec", row.Int("Hp_rec")},
                      {"brave", static_cast<int>(row.Real("Valor"))},
                      {"calm", static_cast<int>(row.Real("Sober"))}};
    const std::vector<float> growth = GrowthRates(game, hero);
    size_t index = 0;
    for (const char* code : {"hp", "power", "magic"}) {
        // Level 1 has no growth yet: a rate of 12.5 at level 4 adds 12.5 * 3 = 37.5, cut to 37.
        // With fewer than three rates, at() throws.
        own[code] += static_cast<int>(growth.at(index++) * static_cast<float>(hero.level - 1));
    }
    const Tables& tables = *game.tables;
    // Quality 1 is the start and adds nothing; quality 3 adds the rows of both 2 and 3.
    AddGains(game,
             tables.All("select * from jinjiepeizhi where ID = ? and QLevel between 2 and ?", hero.id, hero.quality),
             own);
    AddGains(game, tables.All("select * from break_props where ID = ? and CLevel <= ?", hero.id, hero.breakLevel), own);
    return own;
}

/// Adds up what others give a hero, and notes in the view how that comes about.
class Bonuses {
public:
    Bonuses(const Game& game, const Hero& hero, wire::HeroView& view) : game_(game), hero_(hero), view_(view) {}

    Properties Sum(const Properties& own) {
        // Fills `worn_`, which AddSuit and IsPresent read, so it comes first.
        AddEquipment();
        for (const Row& suit : game_.tables->All("select * from equipsuite")) {
            Add("suit " + suit.Text("ID"), [&] { AddSuit(suit); });
        }
        for (const int relation : RelationsOf(game_, hero_)) {
            Add(fmt::format("relation {}", relation), [&] { AddRelation(relation); });
        }
        AddAttendants();
        // The buff works on `own`, not on the sum so far, so other bonuses do not enlarge it.
        if (const Item* buff = Buff()) Add("buff " + buff->templateId, [&] { AddFormationBuff(*buff, own); });
        return sum_;
    }

private:
    /// What names something unknown in the tables is named in the log, and the hero goes without it.
    template <class Bonus>
    void Add(const std::string& name, Bonus bonus) {
        CatchAndLog(fmt::format("Hero {} goes without {}", hero_.id, name), bonus);
    }

    void AddEquipment() {
        for (const std::string& id : hero_.equips) {
            if (const Item* piece = FindItem(game_.player, id)) {
                PropertiesOf(game_, *piece).AddTo(sum_);
                worn_.insert(piece->templateId);
            }
        }
    }

    /// Each number of pieces, from two on, has bonuses of its own: as many as that number at most.
    void AddSuit(const Row& suit) {
        constexpr std::array kTiers = {"Two", "Three", "Four", "Five", "Six"};
        int worn = 0;
        // `worn_` is a set of template ids, so a second piece of the same template does not raise
        // the count.
        for (int n = 1; n <= std::ssize(hero_.equips); ++n) worn += worn_.contains(suit.Text("EquipId_p", n));
        int pieces = 1;
        for (const std::string tier : kTiers) {
            // Counts up before it compares: with three pieces worn, the tiers "Two" and "Three"
            // both add their bonuses and "Four" ends the loop.
            if (++pieces > worn) return;
            for (int n = 1; n <= pieces; ++n) {
                const std::string& name = suit.Text(tier + "_part_code", n);
                if (name.empty()) continue;
                sum_[CodeOf(game_, name)] += static_cast<int>(suit.Real(fmt::format("{}_part_value{}", tier, n)));
            }
        }
    }

    /// A partner is a piece that the hero wears, a hero of the same formation, or that formation's buff.
    bool IsPresent(const std::string& partner) const {
        if (worn_.contains(partner)) return true;
        // Needed before the comparison below: a partner who stands nowhere would otherwise match a
        // hero who stands nowhere, null with null.
        if (!post_.formation) return false;
        if (const Item* buff = Buff(); buff && buff->templateId == partner) return true;
        const auto hero = TryParse<int>(partner);
        return hero && PostOf(game_.player, *hero).formation == post_.formation;
    }

    void AddRelation(int relation) {
        const auto& levels = hero_.relationLevelsBought;
        const int bought = levels.contains(relation) ? levels.at(relation) : 0;
        // The id is that of the first level, so two levels bought lead to the row of level 3.
        const Row& row = OrRefuse(RelationRow(game_, relation, 1 + bought), "There is no such relation.");
        if (bought > 0) view_.levelupRelations.push_back({relation, bought});
        const auto partners = Split(row.Text("Class"), ',');
        const auto present = std::ranges::count_if(partners, [this](const auto& each) { return IsPresent(each); });
        for (const int tier : {1, 2}) {
            const int needed = row.Int("ClassNum", tier);
            // Both tiers can hold at once. With 2 and 4 needed and three present, only the first
            // counts; a need of 0 marks a tier that the relation does not have.
            if (needed == 0 || present < needed) continue;
            sum_[CodeOf(game_, row.Text("Prop", tier))] += row.Int("Value", tier);
            view_.activeRelations.push_back({row.Int("ID"), needed});
        }
    }

    /// An attendant passes on a share of one of their own properties.
    void AddAttendants() {
        // Not wrapped in Add: a hero without this row gets no view at all.
        const Row& row = game_.tables->One("select * from suicong where HeroId = ?", hero_.id);
        int number = 0;
        for (const Attendant& post : hero_.attendants) {
            // Counts empty posts too, so that the second post reads "Prop2" and "Value2" even when
            // the first is empty.
            ++number;
            wire::AttendantView& shown = view_.attendants.emplace_back(
                wire::AttendantView{"", 0, post.hero == post.special, {{1, kAttendantResetItem}}, post.special});
            if (post.hero == 0) continue;
            shown.attendantId = HeroId(post.hero);
            Add(fmt::format("the gift of attendant {}", post.hero), [&] {
                const std::string code = CodeOf(game_, row.Text("Prop", number));
                const int share = row.Int("Value", number) + (shown.special ? row.Int("ParValue", number) : 0);
                // Takes the attendant's own properties without his bonuses, so heroes who serve
                // each other cause no endless recursion. A share of 1500, with 500 more for the
                // special hero, makes 2000: of 640 power, 128 pass on.
                shown.value = OwnProperties(game_, game_.player.heroes.at(post.hero))[code] * share / kWhole;
                sum_[code] += shown.value;
            });
        }
    }

    /// A buff raises another property in each rank, by whole percents of the hero's own.
    void AddFormationBuff(const Item& buff, Properties own) {
        const Row& row = RowOf(game_, buff, wire::ItemType::FormationBuffItemType);
        // Columns count ranks from 1. A value of 1500 becomes 15 percent; a buff of level 3 with 2
        // per level adds 4, which makes 19, and 500 of a property then yield 95.
        const int percent = row.Int("Value", post_.rank + 1) * kPercent / kWhole +
                            (buff.level - 1) * BuffLevels(game_, buff).Int("PropUpPerLvl");
        const std::string code = CodeOf(game_, row.Text("Prop", post_.rank + 1));
        // `own` is a copy, so a property that the hero lacks can be entered here as 0.
        sum_[code] += own[code] * percent / kPercent;
    }

    const Item* Buff() const { return post_.formation ? FindItem(game_.player, post_.formation->buff) : nullptr; }

    const Game& game_;
    const Hero& hero_;
    wire::HeroView& view_;
    // Members are initialised in order of declaration, so this has to stay below `game_` and
    // `hero_`.
    const Post post_ = PostOf(game_.player, hero_.id);
    std::set<std::string> worn_;
    Properties sum_;
};

void FillProperties(const Game& game, const Hero& hero, wire::HeroView& view) {
    Properties own = OwnProperties(game, hero);
    Properties bonus = Bonuses(game, hero, view).Sum(own);
    // Enters properties that come from bonuses alone, so that the next loop lists them too, with 0
    // as the hero's own.
    for (const auto& [code, value] : bonus) own.try_emplace(code, 0);
    for (const auto& [code, value] : own) view.properties.push_back({code, value, static_cast<float>(bonus[code])});
    // Each part is cut to whole points by itself: 15 and 15 tenths count 1 + 1, not 3.
    view.compositeCombat = PowerOf(own) + PowerOf(bonus);
    for (const Skill& skill : SkillsOf(game, hero)) {
        view.skills.push_back({skill.id, skill.level});
        view.compositeCombat += kPowerOfASkillLevel * skill.level;
    }
}

}  // namespace

wire::HeroState StateOf(const Player& player, int hero) {
    using enum wire::HeroState;
    // A place in a formation takes precedence over a post as attendant.
    if (const Post post = PostOf(player, hero); post.formation) {
        return post.rank == kReserveRank ? InTheSupport : InTheFormation;
    }
    const auto isServed = [&](const auto& host) {
        // `server::` is needed because the enumerator Attendant hides the struct of that name
        // here.
        return std::ranges::count(host.second.attendants, hero, &server::Attendant::hero) > 0;
    };
    return std::ranges::any_of(player.heroes, isServed) ? Attendant : Default;
}

// Throws when the tables lack the hero's row, his quality or a growth rate; ViewAlone in
// left_out.cpp counts on that.
wire::HeroView ViewOf(const Game& game, const Hero& hero) {
    wire::HeroView view{};
    view.id = HeroId(hero.id);
    view.templateId = hero.id;
    view.name = game.HeroRow(hero.id).Text("Name");
    view.level = static_cast<short>(hero.level);
    view.exp = hero.exp;
    view.levelupExp = HeroExpNeeded(game, hero);
    view.star = static_cast<Ice::Byte>(hero.star);
    view.qualityLevel = hero.quality;
    view.qColor = game.tables->One("select * from jinjiexiaohao where QLevel = ?", hero.quality).Int("QColor");
    view.breakLevel = static_cast<Ice::Byte>(hero.breakLevel);
    const std::vector<float> growth = GrowthRates(game, hero);
    view.hpGrow = growth.at(0);
    view.powerGrow = growth.at(1);
    view.intelGrow = growth.at(2);
    view.equips.assign(hero.equips.begin(), hero.equips.end());
    view.state = StateOf(game.player, hero.id);
    FillProperties(game, hero, view);
    return view;
}

}  // namespace tarvex::server
