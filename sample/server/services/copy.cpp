#include <services.h>

#include "server/game/service.h"

namespace tarvex::server {
namespace {

constexpr const char* kMilitaryOrder = "med1";
constexpr int kOrdersPerPurchase = 60;
constexpr int kMostPurchases = 3;
/// Each purchase costs so many more ingots than the one before.
constexpr int kPriceStep = 20;

class CopyI final : public wire::CopyBasics {
public:
    explicit CopyI(World& world) : world_(world) {}

    wire::BigCopyView getBigCopyView(const Ice::Current&) override { return SampleProgress(); }

    wire::BuyMilitaryOrderView getBuyMilitaryOrderView(const Ice::Current&) override {
        return {purchases_, kMostPurchases, Price(), kOrdersPerPurchase};
    }

    void buyMilitaryOrder(const Ice::Current&) override {
        if (purchases_ == kMostPurchases) throw wire::NoteException("You cannot buy more today.");
        world_.ChargeIngots(Price());
        ++purchases_;
        wire::ItemView& orders = *std::ranges::find(world_.player.items, kMilitaryOrder, &wire::ItemView::templateId);
        orders.num += kOrdersPerPurchase;
        world_.Push([&](auto& client) { client.itemChange(orders); });
    }

private:
    int Price() const { return kPriceStep * (purchases_ + 1); }

    World& world_;
    int purchases_ = 0;
};

const Service<CopyI> kCopy("copy");

}  // namespace
}  // namespace tarvex::server
