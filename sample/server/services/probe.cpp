/*
 * Lets a remote caller steer the running server: set up the player's state, raise chosen
 * exceptions and send chosen messages to the client. Lasting changes to the player go through
 * `world_.Change`, while the pushes send values that the game itself does not hold. Other calls
 * only leave settings on the shared `World`, which the role service reads when the client logs in.
 * The notes are kept in the servant itself, and decide which calls go unanswered.
 */
#include <probe.h>
#include <services.h>

#include "core/util/error.h"
#include "server/game/service.h"
#include "server/game/stand_ins.h"
#include "server/rules/bag.h"
#include "server/rules/growth.h"
#include "server/rules/views.h"

namespace tarvex::server {

namespace {

class ProbeI final : public wire::Probe {
public:
    explicit ProbeI(World& world) : world_(world) {}

    std::string echo(std::string text, const Ice::Current&) override { return text; }

    // A text that starts with "hold" gets no answer the first time, neither a result nor an
    // exception, but is still noted. The same text sent again is answered, as it is then among the
    // notes.
    void noteAsync(std::string text, std::function<void(const std::string&)> answer,
                   std::function<void(std::exception_ptr)>, const Ice::Current&) override {
        // Counted before the text is added below; the other way round, the count would never be 0
        // and nothing would be held.
        const bool hold = text.starts_with("hold") && std::ranges::count(notes_, text) == 0;
        notes_.push_back(text);
        if (!hold) answer(text);
    }

    wire::StringSeq notes(const Ice::Current&) override { return notes_; }

    void raise(std::string name, const Ice::Current&) override {
        if (name == "NoteException") throw wire::NoteException("不行");
        if (name == "NotEnoughMoneyException") throw wire::NotEnoughMoneyException(100);
        if (name == "NotEnoughYuanBaoException") throw wire::NotEnoughYuanBaoException(10);
        if (name == "NotEnoughException") throw wire::NotEnoughException(wire::CurrencyType::MilitaryOrder);
        if (name == "NoFactionException") throw wire::NoFactionException();
        if (name == "NoGroupException") throw wire::NoGroupException();
        if (name == "StrangeException") throw wire::StrangeException();
        // Reached by every name not listed above, so this call never ends normally. The name
        // travels as the exception's text.
        throw Ice::UnknownException(__FILE__, __LINE__, name);
    }

    void pushTips(std::string facet, std::string text, const Ice::Current&) override {
        // Not by `Push`, but as most servers reach a facet: they first ask the client whether it has that.
        Require(Ice::checkedCast<wire::RoleCallbackPrx>(world_.roleCallback, facet).get()).showTips(text);
    }

    // The client hangs up on this, so there is no answer to wait for.
    void kick(std::string reason, const Ice::Current&) override {
        Require(world_.gameCallback.get()).closeAsync(reason);
    }

    void grant(std::string templateId, int count, const Ice::Current&) override {
        world_.Change([&](Game& game) {
            // A negative count takes away instead: -5 pays 5 of the item.
            if (count < 0) return Pay(game, templateId, -count);
            Grant(game, {{templateId, count}});
        });
    }

    void setLevel(int level, const Ice::Current&) override {
        // Sets the level alone; the experience stays as it was.
        world_.Change([&](Game& game) { game.player.level = level; });
    }

    void setHero(int templateId, int level, int star, int quality, const Ice::Current&) override {
        world_.Change([&](Game& game) {
            // Both branches give a reference to the hero in the game, so the lines below change
            // him and not a copy. He is recruited only if the player lacks him.
            Hero& hero =
                game.player.heroes.contains(templateId) ? game.player.heroes.at(templateId) : Recruit(game, templateId);
            hero.level = level;
            hero.star = star;
            hero.quality = quality;
        });
    }

    void winStages(int lastStageId, int stars, const Ice::Current&) override {
        world_.Change([&](Game& game) {
            // Cleared first, so stages after the last one count as not won. With stages 1 to 5 and
            // a last stage of 3, only 1, 2 and 3 have stars afterwards.
            game.player.stars.clear();
            for (const Row& stage : game.tables->All("select ID from Stage where ID <= ?", lastStageId)) {
                game.player.stars[stage.Int("ID")] = stars;
            }
        });
    }

    void beginDay(const Ice::Current&) override {
        // Resets what is counted by the day, such as arena wins, dungeon attacks, the salary and
        // the trader's wager. The rest of timed stages is stored outside `today` and goes on.
        world_.Change([](Game& game) { game.player.today = {}; });
    }

    void pushProperty(std::string code, int value, const Ice::Current&) override { world_.PushProperty(code, value); }

    void pushItem(wire::ItemView item, const Ice::Current&) override {
        world_.Push([&](auto& client) { client.itemChange(item); });
    }

    void pushHero(short level, const Ice::Current&) override {
        // A copy from the view, so the client is told a level that the game does not have. The
        // player needs at least one hero, as `front` must not be called on an empty list.
        wire::HeroView hero = RoleViewOf(world_.Current()).heroList.front();
        hero.level = level;
        world_.Push([&](auto& client) { client.heroChange(hero); });
    }

    void pushFormation(Ice::Byte position, const Ice::Current&) override {
        // Also a copy. There must be a formation, and it must have at least one position.
        wire::FormationView formation = RoleViewOf(world_.Current()).formations.front();
        formation.postions.front().index = position;
        world_.PushFormation(formation);
    }

    void pushTheRest(const Ice::Current&) override {
        // Fixed samples, sent in this order; none of the values come from the player's state.
        world_.Push([](wire::RoleCallbackPrx& client) {
            client.pushMsgs("Hear ye");
            client.showRenameUI();
            client.strPropertyChange("headimage", "{'2'}");
            client.showRedPointOnMajorUI({{wire::MajorMenu::MailMenu, true}});
            client.showTips("The guild calls");
            client.factionCopyState("Cao Cao", "male002", 4);
            client.loginRankList({wire::LoadingRankType::LoadingLadder, {{"r9", "Cao Cao", "male002", 4, "First"}}});
            client.showAchieves({3, 5});
        });
    }

    void setLoginTexts(std::string extend, std::string time, const Ice::Current&) override {
        // Both stay in force until set again. While one is empty, the role service sends the real
        // value.
        world_.falseExtend = std::move(extend);
        world_.falseTime = std::move(time);
    }

    void pushDuringLogins(const Ice::Current& call) override {
        // Only stored here; `openCeremony` runs it each time it is called. `call` is captured by
        // copy, because the reference ends with this request, and `this` must still exist when the
        // function runs.
        world_.duringLogin = [this, call] {
            pushProperty("gold", 77, call);
            pushHero(11, call);
            pushFormation(2, call);
        };
    }

    // From now on `getRoleViewList` answers with an empty list and skips the login. No call in
    // this class shows the role again.
    void hideRole(const Ice::Current&) override { world_.isRoleHidden = true; }

    void challenge(std::string roleId, const Ice::Current&) override { throw wire::NoteException(roleId); }

    void rehearse(const Ice::Current&) override {
        world_.standIns = MakeStandIns(RoleViewOf(world_.Current()), notes_);
    }

private:
    // Not owned, so the world must outlive this servant.
    World& world_;
    // In order of arrival, with repeats kept. Nothing removes them, so a held text is held only
    // once in the servant's life.
    wire::StringSeq notes_;
};

const Service<ProbeI> kProbe("probe");

}  // namespace

}  // namespace tarvex::server
