/*
 * Serialises a picture into a V3Z container in memory, then wraps that as G3Z: a tag, the
 * container's length and its deflated bytes. Values go out one after another in little-endian
 * order with no field names, so the order of the calls is the format itself.
 */
#include "texture_container.h"

#include "core/io/byte_order.h"
#include "core/io/memory_stream.h"
#include "core/io/zlib_stream.h"
#include "core/util/numbers.h"
#include "ui/render/containers/v3z.h"

namespace tarvex::pack {
namespace {

constexpr bool kHasAlpha = true;
constexpr uint16_t kNoText = 0;

void PutSize(Stream& out, const engine::Picture& picture) {
    LittleEdian::PutS32(out, picture.Width());
    LittleEdian::PutS32(out, picture.Height());
}

void PutHeader(Stream& out, const engine::Picture& picture, int trunkCount) {
    LittleEdian::PutU32(out, ui::V3ZHeader::V3Z_HEADER);
    LittleEdian::PutU32(out, ui::V3ZHeader::kVersion);
    PutSize(out, picture);
    LittleEdian::PutBool(out, kHasAlpha);
    LittleEdian::PutU16(out, kNoText);
    LittleEdian::PutS32(out, trunkCount);
}

// The pixel count must come straight before the pixels, as it tells how much follows.
void PutTrunk(Stream& out, const engine::Picture& picture) {
    LittleEdian::PutU32(out, ui::TrunkType("RGBA"));
    LittleEdian::PutBool(out, kHasAlpha);
    PutSize(out, picture);  // The texture's,
    PutSize(out, picture);  // and that of its used part.
    LittleEdian::PutU16(out, kNoText);
    LittleEdian::PutS32(out, Count(picture.Pixels()));
    out.Write(picture.Pixels());
}

}  // namespace

Bytes MakeG3Z(const engine::Picture& picture) {
    MemoryStream v3z;
    PutHeader(v3z, picture, 1);
    PutTrunk(v3z, picture);

    MemoryStream g3z;
    g3z.Write(AsBytes("Gx3Z"));
    // Counted before Deflate, so this is the unpacked length and not that of the bytes below.
    LittleEdian::PutS32(g3z, Count(v3z.View()));
    g3z.Write(Deflate(v3z.View()));
    return g3z.ToArray();
}

}  // namespace tarvex::pack
