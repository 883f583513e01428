#include "game/protocol/campaign_records.h"
#include "game/protocol/register.h"
#include "game/protocol/user_exceptions.h"
#include "support/memory_reply.h"

using namespace tarvex;
using namespace tarvex::protocol;

namespace {

template <class Record>
void ReadAs(Ice::BasicStream& reply) {
    reply.readSeq<Record>();
}

void ReadRefusal(Ice::BasicStream& reply) {
    Ice::UserException::ReadFrom(reply);
}

// Between them these hold every kind of field and the deepest nesting.
constexpr void (*kReaders[])(Ice::BasicStream&) = {
    &ReadRefusal,           &ReadAs<RoleView>,    &ReadAs<CopyChallengeResultView>, &ReadAs<FightFormations>,
    &ReadAs<ChapterDetail>, &ReadAs<BigCopyView>, &ReadAs<AuctionHouseView>,        &ReadAs<OwnRank>,
    &ReadAs<ItemView>};

}  // namespace

/// The first byte chooses what the rest is read as.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    [[maybe_unused]] static const bool registered = (RegisterProtocolTypes(), true);
    if (size == 0) return 0;
    try {
        test::MemoryReply reply({data + 1, size - 1});
        kReaders[data[0] % std::size(kReaders)](reply.in);
    } catch (const Exception&) {
    }
    return 0;
}
