/*
 * Stubs for the auction house, the trader's challenge, composing and the activity facet. Each
 * InitSession takes a facet from the role proxy and keeps it in a field of the session, which the
 * calls then name, so it must run before they are sent. Reads are Repeatable, while calls that
 * trade, compose or begin a challenge are not, as a resend could do the thing twice. Ending a
 * challenge has a rule of its own, Once.
 */
#include "game/session/services/trade_sessions.h"

#include "core/reflection/describe.h"
#include "game/session/services/service_call.h"

namespace tarvex::rpc {

using namespace protocol;

bool AuctionSession::InitSession(GameSession& gameSession) {
    gameSession.auction = gameSession.role->ice_facet("auctionHouse");
    return true;
}

void AuctionSession::getAuctionHouseItems(int startIndex, int count, int type, const std::string& key, int quality,
                                          Callback_AuctionHouse_getAuctionHouseItems successCallback) {
    // Only a read, so it can be sent again. ReportingAllFailures gets no step here, so on failure
    // the session is told and successCallback is not called.
    ServiceCall(&GameSession::auction, "getAuctionHouseItems", startIndex, count, type, key, quality)
        .Repeatable()
        .ReportingAllFailures()
        .Send(successCallback);
}

void AuctionSession::getMyBidItems(int startIndex, int count, int type, const std::string& key, int quality,
                                   Callback_AuctionHouse_getMyBidItems successCallback) {
    ServiceCall(&GameSession::auction, "getMyBidItems", startIndex, count, type, key, quality)
        .Repeatable()
        .ReportingAllFailures()
        .Send(successCallback);
}

void AuctionSession::getMySellItems(int startIndex, int count, int type, const std::string& key, int quality,
                                    Callback_AuctionHouse_getMySellItems successCallback) {
    ServiceCall(&GameSession::auction, "getMySellItems", startIndex, count, type, key, quality)
        .Repeatable()
        .ReportingAllFailures()
        .Send(successCallback);
}

void AuctionSession::exchange(int64_t price, Callback_AuctionHouse_exchange successCallback) {
    ServiceCall(&GameSession::auction, "exchange", price).ReportingAllFailures().Send(successCallback);
}

// ServiceCall keeps the arguments with the types declared here, and those are what it writes.
// Making a price an int would change the request.
void AuctionSession::sell(const std::string& id, int num, int64_t price, int64_t fixedPrice,
                          Callback_AuctionHouse_sell successCallback) {
    ServiceCall(&GameSession::auction, "sell", id, num, price, fixedPrice).Send(successCallback);
}

void AuctionSession::buy(const std::string& id, int type, Callback_AuctionHouse_buy successCallback) {
    ServiceCall(&GameSession::auction, "buy", id, type).Send(successCallback);
}

void AuctionSession::cancelAuction(const std::string& id, Callback_AuctionHouse_cancelAuction successCallback) {
    ServiceCall(&GameSession::auction, "cancelAuction", id).Send(successCallback);
}

void AuctionSession::Describe() {
    using T = AuctionSession;
    Class<T>("AuctionSession")
        .Abstract()
        .StaticMethod("InitSession", &T::InitSession)
        .StaticMethod("getAuctionHouseItems", &T::getAuctionHouseItems)
        .StaticMethod("getMyBidItems", &T::getMyBidItems)
        .StaticMethod("getMySellItems", &T::getMySellItems)
        .StaticMethod("exchange", &T::exchange)
        .StaticMethod("sell", &T::sell)
        .StaticMethod("buy", &T::buy)
        .StaticMethod("cancelAuction", &T::cancelAuction);
}

void ShopSession::Describe() {
    Class<ShopSession>("ShopSession").Abstract().StaticMethod("challenge", &ShopSession::challenge);
}

bool ShopSession::InitSession(GameSession& gameSession) {
    gameSession.trader = gameSession.role->ice_facet("trader");
    return true;
}

void ShopSession::challenge(const std::string& heroId, Callback_Trader_beginChallenge successCallback) {
    ServiceCall(&GameSession::trader, "beginChallenge", heroId).Send(successCallback);
}

void ShopSession::endchallenge(DuelResult result, Callback_Trader_endChallenge successCallback,
                               Ice::ExceptionCallback expCallback) {
    ServiceCall call(&GameSession::trader, "endChallenge", result);
    // If the result arrives but its answer is lost, it is sent again and refused. The refusal then
    // runs successCallback, as the first answer would have.
    call.Once(successCallback);
    // Without a step of the caller's, failures take the usual way to the session.
    if (expCallback) call.ReportingAllFailures(expCallback);
    call.Send(successCallback);
}

bool PillageSession::InitSession(GameSession& gameSession) {
    gameSession.pillage = gameSession.role->ice_facet("chip");
    return true;
}

// The session hears nothing of a failure, so onFail must be given; it is called unchecked. A lost
// answer ends there too, so onFail does not prove that nothing was composed.
void PillageSession::Compose(const std::string& propId, TextCallback onSuc, std::function<void()> onFail) {
    ServiceCall(&GameSession::pillage, "compoundChip", propId)
        .OnFailure([onFail](const Ref<Ice::Exception>&) { onFail(); })
        .Send(onSuc);
}

void PillageSession::Describe() {
    using T = PillageSession;
    Class<T>("PillageSession")
        .Abstract()
        .StaticMethod("InitSession", &T::InitSession)
        .StaticMethod("Compose", &T::Compose);
}

bool EventsSession::InitSession(GameSession& gameSession) {
    gameSession.events = gameSession.role->ice_facet("activity");
    return true;
}

// The handler's parameter decides how the reply is read: without its const and reference it is a
// Ref<LevelWealView>, and that is what Reading takes from the stream.
void EventsSession::levelWealInfo(std::function<void(const Ref<LevelWealView>&)> callback) {
    ServiceCall(&GameSession::events, "levelWealInfo").Repeatable().Send(callback);
}

}  // namespace tarvex::rpc
