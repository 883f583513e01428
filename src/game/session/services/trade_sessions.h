#pragma once

#include "game/session/services/service_types.h"

namespace tarvex::rpc {

/// The auction house. Each list gives one page of the lots that pass its filters.
class AuctionSession {
public:
    static void Describe();
    static bool InitSession(GameSession& gameSession);

    static void getAuctionHouseItems(int startIndex, int count, int type, const std::string& key, int quality,
                                     protocol::Callback_AuctionHouse_getAuctionHouseItems successCallback);
    static void getMyBidItems(int startIndex, int count, int type, const std::string& key, int quality,
                              protocol::Callback_AuctionHouse_getMyBidItems successCallback);
    static void getMySellItems(int startIndex, int count, int type, const std::string& key, int quality,
                               protocol::Callback_AuctionHouse_getMySellItems successCallback);
    /// Buys the house's own currency.
    static void exchange(int64_t price, protocol::Callback_AuctionHouse_exchange successCallback);
    static void sell(const std::string& id, int num, int64_t price, int64_t fixedPrice,
                     protocol::Callback_AuctionHouse_sell successCallback);
    static void buy(const std::string& id, int type, protocol::Callback_AuctionHouse_buy successCallback);
    static void cancelAuction(const std::string& id, protocol::Callback_AuctionHouse_cancelAuction successCallback);
};

/// The duel with the trader.
class ShopSession {
public:
    /// Scripts can only begin a challenge, to start the full duel with its report. The duel ends it.
    static void Describe();
    static bool InitSession(GameSession& gameSession);

    static void challenge(const std::string& heroId, protocol::Callback_Trader_beginChallenge successCallback);
    /// `expCallback` runs after the session has dealt with a failure.
    static void endchallenge(protocol::DuelResult result, protocol::Callback_Trader_endChallenge successCallback,
                             Ice::ExceptionCallback expCallback = {});
};

/// Puts items together from their pieces.
class PillageSession {
public:
    static void Describe();
    static bool InitSession(GameSession& gameSession);

    /// The session hears of no failure, so the player sees only what `onFail` shows.
    static void Compose(const std::string& propId, TextCallback onSuc, std::function<void()> onFail);
};

/// What the running activities give the player.
class EventsSession {
public:
    static bool InitSession(GameSession& gameSession);

    static void levelWealInfo(std::function<void(const Ref<protocol::LevelWealView>&)> callback);
};

}  // namespace tarvex::rpc
