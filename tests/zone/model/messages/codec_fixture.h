#pragma once

#include <gtest/gtest.h>

#include "support/hex.h"
#include "zone/model/messages/battle_codec.h"
#include "zone/model/plugin/simple_plugin.h"
#include "zone/model/template_manager.h"

namespace tarvex::zone {

/// A codec over an empty data root, with every class registered.
class CodecFixture : public testing::Test {
protected:
    CodecFixture() { TemplateManager::setFactory(MakeRef<SimpleInstanceZoneFactory>()); }

    Bytes Encode(const Ref<Object>& message) {
        Bytes bytes;
        EXPECT_TRUE(codec.doEncodeBin(bytes, message));
        return bytes;
    }

    template <class T = Object>
    Ref<T> Decode(ByteView bytes) {
        MemoryStream stream(bytes);
        Ref<Object> message;
        EXPECT_TRUE(codec.doDecode(stream, message));
        EXPECT_EQ(stream.Position(), bytes.size()) << "bytes are left over";
        return Cast<T>(message);
    }

    /// Expects the message to encode as `hex`, and `hex` to decode into a message that encodes the same; returns that.
    template <class T>
    Ref<T> ExpectWire(const Ref<T>& message, std::string_view hex) {
        SCOPED_TRACE(message->ToString());
        const Bytes expected = test::FromHex(hex);
        EXPECT_EQ(test::ToHex(Encode(message)), test::ToHex(expected));
        const Ref<T> decoded = Decode<T>(expected);
        EXPECT_EQ(test::ToHex(Encode(decoded)), test::ToHex(expected));
        return decoded;
    }

    /// A new message with some of its fields filled in.
    template <class T, class Fill>
    static Ref<T> With(Fill fill) {
        auto message = MakeRef<T>();
        fill(*message);
        return message;
    }

    TemplateManager templates;
    SynchronizedBattleCodec codec{templates};
};

}  // namespace tarvex::zone
