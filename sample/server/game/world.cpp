/*
 * Holds the one game, with the view of it that the client was last given. A change works on a
 * draft, which Commit saves first, then makes the current game, and finally compares with the
 * former view to push the differences. If the save fails, game and view stay as they were.
 */
#include "server/game/world.h"

#include <filesystem>

#include <services.h>

#include "core/io/file.h"
#include "core/util/error.h"
#include "server/game/save_file.h"
#include "server/rules/bag.h"
#include "server/rules/growth.h"
#include "server/rules/sample_player.h"
#include "server/rules/views.h"

namespace tarvex::server {

namespace {

// Compares whole views, so an entry with a single changed field counts as missing and is pushed.
template <class View>
bool IsAmong(const View& view, const std::vector<View>& views) {
    return std::ranges::find(views, view) != views.end();
}

}  // namespace

// Members are initialized in the order of their declaration: Open reads the tables and the path,
// and the last two read the game. Keep that order in the class.
World::World(Tokens& tokens, const Settings& settings)
    : tokens(tokens),
      tables_(settings.tables),
      saveFile_(settings.saveFile),
      game_(Open(settings.newRole)),
      leftOut_(game_),
      view_(RoleViewOf(game_)) {}

Game World::Open(bool newRole) const {
    const bool isSaved = !saveFile_.empty() && std::filesystem::exists(saveFile_);
    if (isSaved && !newRole) {
        // Not in the try: a file that cannot be read may still be whole.
        const std::string save = File::ReadAllText(saveFile_);
        try {
            return {.tables = &tables_, .now = Clock::Now(), .player = ParsePlayer(save)};
        } catch (const std::exception&) {
            throw IOException(fmt::format("The save file {} is damaged. Move it away to start afresh.", saveFile_));
        }
    }
    Game game = SampleGame(tables_, Clock::Now(), newRole);
    if (isSaved) {
        // Only copies. The save file itself keeps the former player until the first Commit writes
        // over it.
        std::filesystem::copy_file(saveFile_, saveFile_ + ".old", std::filesystem::copy_options::overwrite_existing);
    } else if (!saveFile_.empty()) {
        WritePlayer(saveFile_, game.player);  // The next start must know when the server opened.
    }
    return game;
}

Game World::Draft() const {
    Game draft = game_;
    draft.now = Clock::Now();
    BeginDay(draft);
    return draft;
}

// Nothing is saved here; a day begun by the draft reaches the file with the next Commit. The view
// must change along with the game, or that Commit would compare with an outdated one.
wire::RoleView World::LogIn() {
    game_ = Draft();
    return view_ = RoleViewOf(game_);
}

void World::Commit(Game draft) {
    // Made before anything is replaced, so an exception here leaves the game untouched.
    wire::RoleView view = RoleViewOf(draft);
    if (!saveFile_.empty() && !CatchAndLog("Saving", [&] { WritePlayer(saveFile_, leftOut_.Restore(draft.player)); })) {
        // The client gives up a won battle whose end is refused, but offers to try again if the server itself fails.
        const bool endsFight = game_.fight && (!draft.fight || draft.fight->stars > 0);
        if (endsFight) throw Ice::UnknownException(__FILE__, __LINE__, "The game could not be saved");
        Refuse("The game could not be saved.");
    }
    // Taken out of the draft, so that it holds for this commit and is not carried into the next.
    const std::optional<size_t> editedFormation = std::exchange(draft.editedFormation, std::nullopt);
    game_ = std::move(draft);
    const wire::RoleView before = std::exchange(view_, std::move(view));
    PushPossessions(before, editedFormation);
    PushLord(before);
}

// In an order in which no view names what the client does not have.
void World::PushPossessions(const wire::RoleView& before, std::optional<size_t> editedFormation) const {
    for (const wire::ItemView& item : view_.items) {
        if (!IsAmong(item, before.items)) Push([&](auto& client) { client.itemChange(item); });
    }
    for (const wire::HeroView& hero : view_.heroList) {
        if (!IsAmong(hero, before.heroList)) Push([&](auto& client) { client.heroChange(hero); });
    }
    for (const wire::FormationView& formation : view_.formations) {
        // The edited formation is pushed even if it came out the same.
        if (editedFormation == formation.index || !IsAmong(formation, before.formations)) PushFormation(formation);
    }
    for (wire::ItemView item : before.items) {
        // An item that still exists under its id was dealt with above. One that is gone is sent
        // once more with the number 0.
        if (std::ranges::count(view_.items, item.id, &wire::ItemView::id) > 0) continue;
        item.num = 0;
        Push([&](auto& client) { client.itemChange(item); });
    }
}

void World::PushLord(const wire::RoleView& before) const {
    const auto pushIfChanged = [&](const char* code, auto field) {
        if (view_.*field == before.*field) return;
        // The client takes an int, so 3,000,000,000 is sent as 2,147,483,647.
        PushProperty(code, static_cast<int>(std::min<std::int64_t>(view_.*field, std::numeric_limits<int>::max())));
    };
    pushIfChanged(kGold, &wire::RoleView::jinbi);
    pushIfChanged(kIngots, &wire::RoleView::yuanbao);
    pushIfChanged(kLordExp, &wire::RoleView::exp);
    pushIfChanged("role_lv", &wire::RoleView::level);
    pushIfChanged("combatPower", &wire::RoleView::compositeCombat);
    if (view_.extend == before.extend) return;
    Push([&](auto& client) {
        client.strPropertyChange("headimage", ListLiteral(EarnedHeads(game_)));
        client.strPropertyChange("headborder", ListLiteral(EarnedFrames(game_)));
    });
}

void World::PushProperty(const std::string& code, int value) const {
    Push([&](auto& client) { client.rolePropertyChange({code, value}); });
}

void World::PushFormation(const wire::FormationView& formation) const {
    // The formation callbacks are a facet with an interface of their own, hence the other proxy
    // type.
    Push<wire::FormationCallbackPrx>([&](auto& client) { client.formationChange(formation); }, "formationCallback");
}

}  // namespace tarvex::server
