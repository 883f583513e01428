#pragma once

#include "game/session/services/service_types.h"

namespace tarvex::rpc {

/// What other players show in the chat, and sparring with them.
class ChatSession {
public:
    static void Describe();
    static bool InitSession(GameSession& gameSession);

    static void viewEquip(const std::string& id, protocol::Callback_Chat_viewEquip successCallback);
    static void viewItem(const std::string& id, protocol::Callback_Chat_viewItem successCallback);
    static void viewHero(const std::string& id, std::function<void(const Ref<protocol::HeroView>&)> callback);
    static void beginChallenge(const std::string& formationID, const std::string& roleID, const std::string& roleName,
                               const std::string& roleHead, int vip, int sex, int level, LineUpCallback callback);
    /// Only the low byte of `remainHero` is sent.
    static void endChallenge(const std::string& targetID, int resFlag, int remainHero, TextCallback callback);
};

/// The guild's dungeon and battles. `expCallback` is optional, and hears of a failure after the session.
class FactionSession {
public:
    static void Describe();
    static bool InitSession(GameSession& gameSession);

    static void StartChallenge(protocol::Callback_Faction_beginChallenge callback, Ice::ExceptionCallback expCallback);
    /// With the monsters that survived, and the HP that all of them lost.
    static void EndChallenge(const Array<Ref<protocol::MonsterView>>& monsterViews, bool isKill, bool isHurtBlood,
                             int dropBlood, protocol::Callback_Faction_endChallenge callback,
                             Ice::ExceptionCallback expCallback);
    static void GetRivalFormation(const std::string& roleID, LineUpCallback callback);
    /// The server knows which: neither `id` nor `index` is sent.
    static void getBattleMovie(int id, int index, bool win, bool isCompress, ReplayCallback callback);
};

/// The attack on the castles of the north.
class NorthBattleSession {
public:
    using DefendersCallback =
        std::function<void(const Ref<data::FormationDetail>& defenders, const std::string& movieId)>;

    static void Describe();
    static bool InitSession(GameSession& gameSession);

    /// The callback is optional. A failure is only logged.
    static void beginChallenge(int stageID, const std::string& roleID, const std::string& roleName,
                               const std::string& roleHead, int vip, int sex, int level, DefendersCallback callback);
    /// The player has retreated.
    static void FailChallenge(int stageID);
};

/// The monthly ladder. The session hears of no failure: the optional `callbackExe` gets a text for the player.
class MonthBattleSession {
public:
    static void Describe();
    static bool InitSession(GameSession& gameSession);

    static void beginFight(const std::string& formationID, LineUpCallback callback, TextCallback callbackExe);
    /// The server plays the fight with a formation of its own choice.
    static void beginFightFromServer(const std::string& formationID, bool isCompress, ReplayCallback callback,
                                     TextCallback callbackExe);
};

}  // namespace tarvex::rpc
