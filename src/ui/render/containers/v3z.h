#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "core/io/stream.h"
#include "platform/engine/render/texture.h"

// Texture containers hold a picture as texels that the GPU takes without decoding. A V3Z container is a header and its
// trunks: the first is the colour texture, and a second the alpha mask of a format that has no alpha. A G3Z container
// is a compressed V3Z one. Numbers are little-endian. Data that is wrong or cut short is an IOException.
namespace tarvex::ui {

/// A type code of up to four characters, as the number that its bytes make.
constexpr uint32_t TrunkType(std::string_view code) {
    uint32_t type = 0;
    for (size_t i = 0; i < code.size(); ++i) type |= static_cast<uint32_t>(code[i]) << (8 * i);
    return type;
}

/// One texture of a container.
struct V3ZTrunk {
    /// Reads the trunk and its payload. The next trunk starts where the payload's own header says that it ends,
    /// whatever `fileSize` says.
    explicit V3ZTrunk(Stream& stream);

    /// An unknown type is plain RGBA.
    static engine::TextureFormat GetTextureFormat(uint32_t type);
    /// Throws when the texels do not fit the size and format, or the GPU lacks the format.
    Ref<engine::Texture> LoadRawTextureData() const;

    // In file order.
    uint32_t type;
    bool hasAlpha;
    int32_t pixelW;
    int32_t pixelH;
    int32_t realPixelW;
    int32_t realPixelH;
    std::string extUTFData;
    int32_t fileSize;
    /// The texels, bottom row first, without the KTX, PKM or PVR header around them.
    Bytes rawData;
};

struct V3ZHeader {
    static constexpr uint32_t V3Z_HEADER = TrunkType("Vx3Z");
    static constexpr uint32_t kVersion = 256;

    /// Reads the whole container. One of another version is not read further, and so has no trunks.
    explicit V3ZHeader(Stream& stream);

    uint32_t version = 0;
    /// The size of the picture, which lies in the top-left corner of the textures.
    int32_t srcWidth = 0;
    int32_t srcHeight = 0;
    bool srcHasAlpha = false;
    std::string extUTFData;
    std::vector<V3ZTrunk> trunks;
};

struct G3ZStream {
    /// Two words that a reader does not need: one unused, and a hint for the size of its buffer.
    static constexpr size_t kPrefixSize = 8;

    /// The V3Z container inside, inflated as it is read. `data` must outlive the stream.
    static std::unique_ptr<Stream> ToStream(ByteView data);
};

}  // namespace tarvex::ui
