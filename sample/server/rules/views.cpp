/*
 * Turns the game state into the wire views that the client reads. RoleViewOf fills in the lord's
 * own fields first, then adds heroes, items and formations. The heroes must come before the
 * formations, because a formation's view finds its heroes in the list already built. Details such
 * as a piece's properties or the earned heads and frames travel as text in the scripts' syntax.
 * The functions take the game as const, so showing a player changes nothing.
 */
#include "server/rules/views.h"

#include "core/text/strings.h"
#include "server/login/tokens.h"
#include "server/rules/bag.h"
#include "server/rules/growth.h"
#include "server/rules/properties.h"

namespace tarvex::server {

namespace {

/// Shown by the client, but used for nothing in the sample.
constexpr int kVitality = 60;

// The doubled braces are fmt's escape for one literal brace: a main property with code x, value 5
// and grow 2 comes out as {code='x',value=5,grow=2}.
std::string PieceLiteral(const Game& game, const Item& piece, const Row& row) {
    const PieceProperties properties = PropertiesOf(game, piece);
    std::vector<std::string> main, second;
    for (const auto& [code, value, grow] : properties.main) {
        main.push_back(fmt::format("{{code='{}',value={},grow={}}}", code, value, grow));
    }
    for (const auto& [code, value] : properties.second)
        second.push_back(fmt::format("{{code='{}',value={}}}", code, value));
    // The power is that of the piece alone, since its properties are added to a fresh sum and not
    // to a hero's.
    Properties sum;
    properties.AddTo(sum);
    // The type goes out one lower than EquipID, so a row with EquipID 1 is sent as type 0.
    return fmt::format(
        "{{type={},level={},star=1,starExp=0,battlePower={},growableProperties={{{}}},properties={{{}}}}}",
        row.Int("EquipID") - 1, piece.level, PowerOf(sum), Join(main, ","), Join(second, ","));
}

wire::FormationView ViewOf(size_t index, const Formation& formation, const wire::HeroViewSeq& heroes) {
    wire::FormationView view{FormationId(index), static_cast<Ice::Byte>(index), formation.buff, {}, 0, {}, {}, 0};
    for (const auto& [position, id] : formation.heroes) {
        // A formation keeps template ids while the client wants the ids of hero views, so each
        // hero is looked up by template. The same view supplies his share of the formation's
        // power.
        const auto hero = std::ranges::find(heroes, id, &wire::HeroView::templateId);
        if (hero == heroes.end()) Refuse("An army has a hero who does not serve you.");
        view.postions.push_back({static_cast<Ice::Byte>(position), hero->id});
        view.battlePower += hero->compositeCombat;
    }
    for (const auto& [slot, skill] : formation.skills) view.skills.push_back({slot, skill});
    return view;
}

wire::ActivityAnnounceViewSeq Notices(const Game& game) {
    wire::ActivityAnnounceViewSeq notices;
    for (const Row& row : game.tables->All("select * from Notice order by ID")) {
        notices.push_back({row.Int("ID"), row.Int("Type"), game.player.readNotices.contains(row.Int("ID")),
                           row.Text("Title"), row.Text("Heading"), row.Text("Content")});
    }
    return notices;
}

// A row with stage 0 is open to everyone. For other rows an entry in the player's stars is enough,
// however many stars it holds.
std::vector<std::string> Earned(const Game& game, const char* statement) {
    std::vector<std::string> images;
    for (const Row& row : game.tables->All(statement)) {
        const int stage = row.Int("StageID");
        if (stage == 0 || game.player.stars.contains(stage)) images.push_back(row.Text("Image"));
    }
    return images;
}

void FillLord(const Game& game, wire::RoleView& role) {
    const Player& player = game.player;
    role.supportId = kAccount;
    // A lord who starts over gets a new one: by it the client remembers whom it has told which story.
    role.id = fmt::format("{}-{}", kAccount, player.openedAt);
    role.name = player.name;
    role.sex = player.sex;
    // The frame follows the head after a tilde: head h1 with frame f2 is sent as h1~f2, and
    // without a frame as h1.
    role.headImg = player.frame.empty() ? player.head : player.head + "~" + player.frame;
    role.level = static_cast<short>(player.level);
    role.levelupExp = LordExpBar(game);
    // When no more experience is needed, the bar is shown full by sending its own length as the
    // experience.
    role.exp = LordExpNeeded(game) == 0 ? role.levelupExp : player.exp;
    role.vip = player.vip;
    role.topupYuanbao = game.VipRow().Int("BuyYB");
    role.rank = static_cast<short>(player.rank);
    role.remainSalaryTimes = player.today.isSalaryPaid ? 0 : 1;
    role.yuanbao = player.ingots;
    role.jinbi = player.gold;
    role.vit = kVitality;
    role.completedGuides.assign(player.completedGuides.begin(), player.completedGuides.end());
    role.activities = Notices(game);
    role.extend = fmt::format("{{isCharge=false,auctionMoney=0,extraHeadImage={},extraHeadBorder={}}}",
                              ListLiteral(EarnedHeads(game)), ListLiteral(EarnedFrames(game)));
}

}  // namespace

wire::RoleView RoleViewOf(const Game& game) {
    wire::RoleView role{};
    FillLord(game, role);
    for (const auto& [id, hero] : game.player.heroes) role.heroList.push_back(ViewOf(game, hero));
    for (const Item& item : game.player.items) role.items.push_back(ViewOf(game, item));
    for (const Formation& formation : game.player.formations) {
        // The size is read before the new view is appended, so it is this formation's index: 0 for
        // the first, 1 for the second.
        role.formations.push_back(ViewOf(role.formations.size(), formation, role.heroList));
    }
    // The lord's power is that of the first formation, so the player must have at least one.
    role.compositeCombat = role.formations.front().battlePower;
    return role;
}

// Equipment and formation buffs carry a literal with their details. Other types keep the empty
// text.
wire::ItemView ViewOf(const Game& game, const Item& item) {
    const Design design = DesignOf(game, item.templateId);
    wire::ItemView view{item.id, design.type, item.templateId, item.count, ""};
    if (design.type == wire::ItemType::EquipItemType) {
        view.extendsProperty = PieceLiteral(game, item, design.row);
    } else if (design.type == wire::ItemType::FormationBuffItemType) {
        view.extendsProperty =
            fmt::format("{{level={},exp={},provideExp={}}}", item.level, item.exp, ProvidedExp(game, item));
    }
    return view;
}

wire::ItemViewSeq ViewOf(const Game& game, const Loot& loot) {
    wire::ItemViewSeq items;
    // The temporary item has only a template and a count. Its other fields keep their defaults, so
    // a piece in the loot is described as a new one.
    for (const Goods& goods : loot) items.push_back(ViewOf(game, Item{"", goods.templateId, goods.count}));
    return items;
}

wire::DuelSkillTemplateView DuelSkillOf(const Row& row) {
    return {row.Int("ID"),   row.Text("Target"),   row.Text("Prop"), row.Int("Value"),
            row.Int("Time"), row.Text("BuffName"), row.Text("Icon")};
}

std::vector<std::string> EarnedHeads(const Game& game) {
    // Heads and frames share one reward table. The subquery picks the kind by the image table in
    // which the name occurs.
    return Earned(game, "select * from HeadReward where Image in (select Headicon from head_img)");
}

std::vector<std::string> EarnedFrames(const Game& game) {
    return Earned(game, "select * from HeadReward where Image in (select HeadBorder from headframe_img)");
}

// Names a and b give {'a','b'}. The empty list needs its own case, as the joined form would give
// {''}, a list with one empty name.
std::string ListLiteral(const std::vector<std::string>& names) {
    return names.empty() ? "{}" : "{'" + Join(names, "','") + "'}";
}

}  // namespace tarvex::server
