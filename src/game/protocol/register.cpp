/*
 * Gathers the description steps of the streams, proxies, exceptions and records behind one call.
 */
#include "game/protocol/register.h"

#include "game/protocol/campaign_records.h"
#include "game/protocol/user_exceptions.h"
#include "net/ice/basic_stream.h"
#include "net/ice/object_prx.h"
#include "net/ice/output_stream.h"

namespace tarvex::protocol {

void RegisterProtocolTypes() {
    Ice::BasicStream::Describe();
    Ice::OutputStream::Describe();
    Ice::ObjectPrx::Describe();
    Ice::DescribeExceptions();

    // A new group of records needs its own call here, since each function covers just its own
    // list.
    DescribeEnums();
    DescribeUserExceptions();
    DescribeRoleRecords();
    DescribeDuelRecords();
    DescribePvpRecords();
    DescribeCampaignRecords();
}

}  // namespace tarvex::protocol
