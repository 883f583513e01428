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

class Digest {
public:
    Digest() { Check(context_ && EVP_DigestInit_ex(context_.get(), EVP_md5(), nullptr)); }

    void Add(ByteView data) { Check(EVP_DigestUpdate(context_.get(), data.data(), data.size())); }

    std::string Finish() {
        std::array<std::uint8_t, kDigestSize> digest{};
        Check(EVP_DigestFinal_ex(context_.get(), digest.data(), nullptr));
        return CUtils::ToHexString(digest);
    }

private:
    static void Check(bool succeeded) {
        if (!succeeded) throw NotSupportedException("MD5 is not available");
    }

    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context_{EVP_MD_CTX_new(), &EVP_MD_CTX_free};
};

}  // namespace

std::string CalculateMD5(ByteView data) {
    Digest digest;
    digest.Add(data);
    return digest.Finish();
}

std::string CalculateMD5(Stream& stream) {
    Digest digest;
    Bytes chunk(kChunkSize);
    while (const std::size_t count = stream.Read(chunk)) digest.Add({chunk.data(), count});
    return digest.Finish();
}

std::string CalculateFileMD5(const std::filesystem::path& file) {
    FileStream stream(file.string(), FileMode::Read);
    return CalculateMD5(stream);
}

}  // namespace tarvex::CMD5
