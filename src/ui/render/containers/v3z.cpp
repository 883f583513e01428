#include "ui/render/containers/v3z.h"

#include "core/io/byte_order.h"
#include "core/io/io_util.h"
#include "core/io/zlib_stream.h"

namespace tarvex::ui {
namespace {

using enum engine::TextureFormat;

/// More than the largest texture takes, so that a false size cannot have gigabytes inflated.
constexpr int64_t kMaxBlockSize = 256 << 20;
/// Only two are ever used.
constexpr int32_t kMaxTrunks = 64;

Bytes ReadBlock(Stream& stream, int64_t size) {
    if (size < 0 || size > kMaxBlockSize) throw IOException(fmt::format("Invalid V3Z block size {}", size));
    return IOUtil::ReadExpect(stream, static_cast<size_t>(size));
}

/// By reading, since an inflating stream cannot seek.
void Skip(Stream& stream, int64_t size) {
    ReadBlock(stream, size);
}

std::string ReadText(Stream& stream) {
    return std::string(AsText(ReadBlock(stream, LittleEdian::GetU16(stream))));
}

// ---- Payloads. The sizes in their headers are not used: the texture takes the trunk's. ----

Bytes ReadRaw(Stream& stream, int32_t fileSize) {
    return ReadBlock(stream, fileSize);
}

/// The first level of a KTX 1.1 file.
Bytes ReadKtx(Stream& stream, int32_t /*fileSize*/) {
    constexpr int kBeforeKeyValueSize = 60;
    Skip(stream, kBeforeKeyValueSize);
    Skip(stream, LittleEdian::GetU32(stream));
    return ReadBlock(stream, LittleEdian::GetU32(stream));
}

Bytes ReadPkm(Stream& stream, int32_t fileSize) {
    constexpr int64_t kHeaderSize = 16;
    Skip(stream, kHeaderSize);
    return ReadBlock(stream, fileSize - kHeaderSize);
}

/// A PVR file of the old kind. The texels follow the fixed header, whatever length that gives itself.
Bytes ReadPvr(Stream& stream, int32_t /*fileSize*/) {
    constexpr int kBeforeDataLength = 20;
    constexpr int kAfterDataLength = 28;
    Skip(stream, kBeforeDataLength);
    const uint32_t dataLength = LittleEdian::GetU32(stream);
    Skip(stream, kAfterDataLength);
    return ReadBlock(stream, dataLength);
}

struct TrunkKind {
    std::string_view code;
    engine::TextureFormat format;
    Bytes (*readPayload)(Stream& stream, int32_t fileSize) = ReadRaw;
};

constexpr TrunkKind kPlainKind = {"RGBA", Rgba8};
constexpr TrunkKind kKinds[] = {
    {"A8", Alpha8},
    {"ETC1", Etc1, ReadKtx},
    {"ETCA", Etc1, ReadKtx},
    {"PKM1", Etc1, ReadPkm},
    {"PKMA", Etc1, ReadPkm},
    {"PVR1", Pvrtc4, ReadPvr},
    {"PVR4", Pvrtc4, ReadPvr},
    {"PVRA", Pvrtc4, ReadPvr},
    {"PVR2", Pvrtc2, ReadPvr},
    {"DXT1", Dxt1},
    {"DXT3", Dxt5},  // Stored files hold DXT5 under this code too.
    {"DXT5", Dxt5},
    {"ATC3", Atc},
    {"ATCE", Atc},
    {"ATCI", Atc},
};

const TrunkKind& KindOf(uint32_t type) {
    for (const TrunkKind& kind : kKinds) {
        if (TrunkType(kind.code) == type) return kind;
    }
    return kPlainKind;
}

}  // namespace

V3ZTrunk::V3ZTrunk(Stream& stream)
    : type(LittleEdian::GetU32(stream)),
      hasAlpha(LittleEdian::GetBool(stream)),
      pixelW(LittleEdian::GetS32(stream)),
      pixelH(LittleEdian::GetS32(stream)),
      realPixelW(LittleEdian::GetS32(stream)),
      realPixelH(LittleEdian::GetS32(stream)),
      extUTFData(ReadText(stream)),
      fileSize(LittleEdian::GetS32(stream)),
      rawData(KindOf(type).readPayload(stream, fileSize)) {}

engine::TextureFormat V3ZTrunk::GetTextureFormat(uint32_t type) {
    return KindOf(type).format;
}

Ref<engine::Texture> V3ZTrunk::LoadRawTextureData() const {
    return MakeRef<engine::Texture>(pixelW, pixelH, GetTextureFormat(type), rawData);
}

V3ZHeader::V3ZHeader(Stream& stream) {
    if (LittleEdian::GetU32(stream) != V3Z_HEADER) throw IOException("Invalid V3Z data");
    version = LittleEdian::GetU32(stream);
    if (version != kVersion) return;

    srcWidth = LittleEdian::GetS32(stream);
    srcHeight = LittleEdian::GetS32(stream);
    srcHasAlpha = LittleEdian::GetBool(stream);
    extUTFData = ReadText(stream);
    const int32_t trunkCount = LittleEdian::GetS32(stream);
    if (trunkCount < 0 || trunkCount > kMaxTrunks) {
        throw IOException(fmt::format("Invalid V3Z trunk count {}", trunkCount));
    }
    for (int i = 0; i < trunkCount; ++i) trunks.emplace_back(stream);
}

std::unique_ptr<Stream> G3ZStream::ToStream(ByteView data) {
    if (data.size() < kPrefixSize) ThrowEndOfStream();
    return std::make_unique<InflatingStream>(data.subspan(kPrefixSize));
}

}  // namespace tarvex::ui
