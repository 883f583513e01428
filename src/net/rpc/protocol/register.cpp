/*
 * Makes the protocol known to reflection by running the describe functions in a fixed order:
 * streams, proxy and Ice exceptions first, then the protocol's own enums, user exceptions and
 * records.
 */
#include "net/rpc/protocol/register.h"

#include "net/rpc/ice/basic_stream.h"
#include "net/rpc/ice/object_prx.h"
#include "net/rpc/ice/output_stream.h"
#include "net/rpc/protocol/campaign_records.h"
#include "net/rpc/protocol/user_exceptions.h"

namespace tarvex::protocol {

void RegisterProtocolTypes() {
    Ice::BasicStream::Describe();
    Ice::OutputStream::Describe();
    Ice::ObjectPrx::Describe();
    Ice::DescribeExceptions();

    DescribeEnums();
    DescribeUserExceptions();
    DescribeRoleRecords();
    DescribeDuelRecords();
    DescribePvpRecords();
    DescribeCampaignRecords();
}

}  // namespace tarvex::protocol
