#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "core/util/bytes.h"

struct evp_md_ctx_st;

namespace tarvex {
class Stream;
}

/// MD5 digests as 32 lower-case hexadecimal digits. Hash a text as `CalculateMD5(AsBytes(text))`.
namespace tarvex::CMD5 {

/// The digest of data that comes in pieces.
class Digest {
public:
    Digest();

    void Add(ByteView data);
    /// From the stream's position to its end.
    void Add(Stream& stream);
    /// Call it once.
    std::string Finish();

private:
    std::unique_ptr<evp_md_ctx_st, void (*)(evp_md_ctx_st*)> context_;
};

std::string CalculateMD5(ByteView data);
/// From the stream's position to its end.
std::string CalculateMD5(Stream& stream);
std::string CalculateFileMD5(const std::filesystem::path& file);

}  // namespace tarvex::CMD5
