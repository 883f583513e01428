#pragma once

#include <game_session.h>

#include "core/log/engine_log.h"
#include "core/util/clock.h"
#include "server/login/tokens.h"
#include "server/rules/left_out.h"

namespace tarvex::server {

/// All that the services share: the one game, and the way to its player's client. Only one operation runs at a time.
class World {
public:
    struct Settings {
        std::string tables;
        /// Empty to keep the player in memory only.
        std::string saveFile;
        /// Starts over with a player who has no name. A copy of the save file, ending in ".old", keeps the former one.
        bool newRole = false;
    };

    /// Throws when the save file is damaged, or the tables lack what no player can do without.
    World(Tokens& tokens, const Settings& settings);

    const Game& Current() const { return game_; }

    /// Runs `rule(game, arguments...)` on a copy of the game, and gives its result. Unless it throws, the copy is saved
    /// and becomes the game, and whatever differs is pushed to the client.
    template <class Rule, class... Arguments>
    auto Change(Rule rule, const Arguments&... arguments) {
        Game draft = Draft();
        if constexpr (std::is_void_v<decltype(rule(draft, arguments...))>) {
            rule(draft, arguments...);
            Commit(std::move(draft));
        } else {
            auto result = rule(draft, arguments...);
            Commit(std::move(draft));
            return result;
        }
    }

    /// The player, for a client that has nothing yet and so gets no pushes.
    wire::RoleView LogIn();
    /// A new one each time.
    std::string NextMovieId() { return fmt::format("m{}", ++movies_); }

    /// Hands `send` the client's servant "role", or a facet of it, and waits until the client has the push:
    /// `world.Push([&](auto& client) { client.heroChange(hero); })`. A client that has gone is only logged.
    template <class Callback = wire::RoleCallbackPrx, class Send>
    void Push(Send send, const std::string& facet = {}) const {
        if (roleCallback) CatchAndLog("Pushing", [&] { send(*Ice::uncheckedCast<Callback>(roleCallback, facet)); });
    }

    void PushProperty(const std::string& code, int value) const;
    void PushFormation(const wire::FormationView& formation) const;

    Tokens& tokens;

    // For tests: what to say instead of the time or the role, what to do before a login's last reply, and who serves a
    // facet instead of its service.
    std::string falseTime;
    std::string falseExtend;
    bool isRoleHidden = false;
    std::function<void()> duringLogin = [] {};
    std::map<std::string, std::shared_ptr<Ice::Object>> standIns;

    // Of the client that logged in last.
    std::shared_ptr<wire::GameSessionCallbackPrx> gameCallback;
    std::shared_ptr<wire::RoleCallbackPrx> roleCallback;

private:
    /// The saved player, or a new one.
    Game Open(bool newRole) const;
    /// A copy of the game as of now. It begins a new day if that has come.
    Game Draft() const;
    void Commit(Game draft);
    void PushPossessions(const wire::RoleView& before, std::optional<size_t> editedFormation) const;
    void PushLord(const wire::RoleView& before) const;

    const Tables tables_;
    const std::string saveFile_;
    Game game_;
    LeftOut leftOut_;
    /// Always that of `game_`.
    wire::RoleView view_;
    int movies_ = 0;
};

}  // namespace tarvex::server
