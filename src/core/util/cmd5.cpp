/*
 * Wraps an OpenSSL digest context: construction starts it, each Add feeds it more bytes, and
 * Finish closes it and turns the 16 raw bytes into hex. The free functions run that sequence once
 * over a buffer, a stream or a file. A failing OpenSSL call becomes a NotSupportedException.
 */
#include "core/util/cmd5.h"

#include <array>
#include <memory>

#include <openssl/evp.h>

#include "core/io/file.h"
#include "core/util/cutils.h"

namespace tarvex::CMD5 {
namespace {

constexpr std::size_t kDigestSize = 16;
constexpr std::size_t kChunkSize = 64 * 1024;

void Check(bool succeeded) {
    if (!succeeded) throw NotSupportedException("MD5 is not available");
}

}  // namespace

Digest::Digest() : context_(EVP_MD_CTX_new(), &EVP_MD_CTX_free) {
    Check(context_ && EVP_DigestInit_ex(context_.get(), EVP_md5(), nullptr));
}

void Digest::Add(ByteView data) {
    Check(EVP_DigestUpdate(context_.get(), data.data(), data.size()));
}

void Digest::Add(Stream& stream) {
    // The one buffer is reused, so memory use stays at 64 KiB however long the stream is. A read
    // of 0 bytes ends the loop.
    Bytes chunk(kChunkSize);
    while (const std::size_t count = stream.Read(chunk)) Add({chunk.data(), count});
}

std::string Digest::Finish() {
    std::array<std::uint8_t, kDigestSize> digest{};
    Check(EVP_DigestFinal_ex(context_.get(), digest.data(), nullptr));
    return CUtils::ToHexString(digest);
}

std::string CalculateMD5(ByteView data) {
    Digest digest;
    digest.Add(data);
    return digest.Finish();
}

std::string CalculateMD5(Stream& stream) {
    Digest digest;
    digest.Add(stream);
    return digest.Finish();
}

std::string CalculateFileMD5(const std::filesystem::path& file) {
    FileStream stream(file.string(), FileMode::Read);
    return CalculateMD5(stream);
}

}  // namespace tarvex::CMD5
