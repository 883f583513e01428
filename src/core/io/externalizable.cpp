#include "core/io/externalizable.h"

#include "core/io/net_message.h"
#include "core/reflection/describe.h"

namespace tarvex {

void RegisterStreamTypes() {
    Class<IExternalizable>("CommonLang.IO.IExternalizable");
    Class<IMessage, IExternalizable>("CommonLang.Protocol.IMessage")
        .Property("MessageID", &IMessage::MessageID, &IMessage::SetMessageID);
    Class<NetMessage, IMessage>("CommonLang.Protocol.NetMessage");
}

}  // namespace tarvex
