/*
 * Describes the root classes of the binary stream format to reflection, each base before the class
 * that names it, and joins a getter and setter into the MessageID property.
 */
#include "core/io/externalizable.h"

#include "core/io/net_message.h"
#include "core/io/object_stream.h"
#include "core/reflection/describe.h"

namespace tarvex {

void RegisterStreamTypes() {
    Class<IExternalizable>("CommonLang.IO.IExternalizable")
        .Method("WriteExternal", &IExternalizable::WriteExternal)
        .Method("ReadExternal", &IExternalizable::ReadExternal);
    Class<IMessage, IExternalizable>("CommonLang.Protocol.IMessage")
        .Property("MessageID", &IMessage::MessageID, &IMessage::SetMessageID);
    Class<NetMessage, IMessage>("CommonLang.Protocol.NetMessage");
}

}  // namespace tarvex
