#include <array>

#include <openssl/err.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>

#include "net/download/http/connection.h"

namespace tarvex::net {
namespace {

constexpr std::size_t kRecordSize = 16 * 1024;

[[noreturn]] void ThrowTlsError() {
    const char* reason = ERR_reason_error_string(ERR_get_error());
    throw IOException(std::string("TLS: ") + (reason ? reason : "the connection was closed"));
}

void Check(bool succeeded) {
    if (!succeeded) ThrowTlsError();
}

/// One for the process, since reading the trusted roots takes longer than a handshake.
SSL_CTX* SharedContext() {
    static SSL_CTX* const context = [] {
        SSL_CTX* made = SSL_CTX_new(TLS_client_method());
        Check(made && SSL_CTX_set_default_verify_paths(made));
        return made;
    }();
    return context;
}

std::string PemOf(X509* certificate) {
    const std::unique_ptr<BIO, decltype(&BIO_free)> memory(BIO_new(BIO_s_mem()), &BIO_free);
    Check(memory && PEM_write_bio_X509(memory.get(), certificate));
    char* text = nullptr;
    const long size = BIO_get_mem_data(memory.get(), &text);
    return {text, static_cast<std::size_t>(size)};
}

/// The TLS library only sees memory, so time-outs, stopping and errors are those of the transport.
class TlsStream final : public Stream {
public:
    TlsStream(std::unique_ptr<Stream> transport, const std::string& host, const TlsSettings& settings)
        : transport_(std::move(transport)) {
        Check(ssl_ != nullptr);
        SSL_set_bio(ssl_.get(), BIO_new(BIO_s_mem()), BIO_new(BIO_s_mem()));
        ExpectHost(host);
        Apply(settings, host);
        Check(Drive([&] { return SSL_connect(ssl_.get()); }));
        Validate(settings);
    }

    std::size_t Read(std::span<std::uint8_t> buffer) override {
        std::size_t count = 0;
        Drive([&] { return SSL_read_ex(ssl_.get(), buffer.data(), buffer.size(), &count); });
        return count;
    }

    void Write(ByteView bytes) override {
        std::size_t count = 0;
        if (!bytes.empty()) Check(Drive([&] { return SSL_write_ex(ssl_.get(), bytes.data(), bytes.size(), &count); }));
    }

private:
    void ExpectHost(const std::string& host) {
        if (X509_VERIFY_PARAM_set1_ip_asc(SSL_get0_param(ssl_.get()), host.c_str())) return;
        Check(SSL_set1_host(ssl_.get(), host.c_str()) && SSL_set_tlsext_host_name(ssl_.get(), host.c_str()));
    }

    void Apply(const TlsSettings& settings, const std::string& host) {
        if (settings.SslProtocol != SslProtocols::Default) {
            const int oldest = settings.SslProtocol == SslProtocols::Tls13 ? TLS1_3_VERSION : TLS1_2_VERSION;
            Check(SSL_set_min_proto_version(ssl_.get(), oldest));
        }
        if (settings.Certificates.empty()) return;
        const auto& choose = settings.OnLocalCertificateValidation;
        const std::string file = choose ? choose(host, settings.Certificates) : settings.Certificates.front();
        Check(SSL_use_certificate_chain_file(ssl_.get(), file.c_str()) == 1 &&
              SSL_use_PrivateKey_file(ssl_.get(), file.c_str(), SSL_FILETYPE_PEM) == 1);
    }

    /// The handshake only records its verdict, so that a callback can overrule it. Nothing has been sent yet.
    void Validate(const TlsSettings& settings) const {
        STACK_OF(X509)* chain = SSL_get_peer_cert_chain(ssl_.get());
        if (sk_X509_num(chain) < 1) throw IOException("The server has no certificate");
        RemoteCertificate shown;
        for (int i = 0; i < sk_X509_num(chain); ++i) shown.chain.push_back(PemOf(sk_X509_value(chain, i)));
        if (const long verdict = SSL_get_verify_result(ssl_.get()); verdict != X509_V_OK) {
            shown.policyErrors = X509_verify_cert_error_string(verdict);
        }
        const auto& accepts = settings.OnRemoteCertificateValidation;
        if (accepts ? accepts(shown) : shown.policyErrors.empty()) return;
        throw IOException("The server's certificate is refused: " + shown.policyErrors);
    }

    /// Repeats a call of the library, moving bytes for it, until it succeeds. False when the peer has closed.
    template <class Call>
    bool Drive(Call call) {
        while (true) {
            ERR_clear_error();
            const int outcome = SSL_get_error(ssl_.get(), call());
            if (outcome == SSL_ERROR_ZERO_RETURN) return false;
            Check(outcome == SSL_ERROR_NONE || outcome == SSL_ERROR_WANT_READ);
            SendPending();
            if (outcome == SSL_ERROR_NONE) return true;
            const int count = static_cast<int>(transport_->Read(record_));
            if (count == 0) return false;
            Check(BIO_write(SSL_get_rbio(ssl_.get()), record_.data(), count) == count);
        }
    }

    void SendPending() {
        std::size_t count = 0;
        while (BIO_read_ex(SSL_get_wbio(ssl_.get()), record_.data(), record_.size(), &count)) {
            transport_->Write(ByteView(record_).first(count));
        }
    }

    const std::unique_ptr<Stream> transport_;
    const std::unique_ptr<SSL, decltype(&SSL_free)> ssl_{SSL_new(SharedContext()), &SSL_free};
    std::array<std::uint8_t, kRecordSize> record_;
};

}  // namespace

std::unique_ptr<Stream> StartTls(std::unique_ptr<Stream> transport, const std::string& host, const TlsSettings& tls) {
    return std::make_unique<TlsStream>(std::move(transport), host, tls);
}

}  // namespace tarvex::net
