#pragma once

#include <functional>
#include <memory>
#include <stop_token>
#include <string>
#include <vector>

#include "core/io/stream.h"
#include "core/util/error.h"
#include "net/download/http/uri.h"

namespace tarvex::net {

/// A socket call failed or ran out of time.
class SocketException : public IOException {
public:
    explicit SocketException(int errorCode);

    int ErrorCode() const { return errorCode_; }
    /// The system's name for the code, such as "ETIMEDOUT".
    std::string ErrorName() const;

private:
    int errorCode_;
};

/// What a server has shown to prove who it is.
struct RemoteCertificate {
    /// As PEM texts, the server's own first.
    std::vector<std::string> chain;
    /// Why the standard validation would refuse it; empty when it would not.
    std::string policyErrors;
};

/// The oldest version of TLS to agree to.
enum class SslProtocols { Default, Tls12, Tls13 };

struct TlsSettings {
    SslProtocols SslProtocol = SslProtocols::Default;
    /// PEM files, each with a client certificate and its key.
    std::vector<std::string> Certificates;
    /// Replaces the standard validation, which wants a chain to a trusted root and the right host name.
    std::function<bool(const RemoteCertificate&)> OnRemoteCertificateValidation;
    /// Chooses among `Certificates` for a host. Without it the first is offered.
    std::function<std::string(const std::string& host, const std::vector<std::string>& certificates)>
        OnLocalCertificateValidation;
};

/// Connects to an http or https address. Connecting, and each read and write, waits at most `timeoutMS` (for ever
/// unless that is positive) and fails at once when `stop` is requested, from whichever thread.
std::unique_ptr<Stream> OpenConnection(const Uri& url, int timeoutMS, const TlsSettings& tls, std::stop_token stop);

/// Shakes hands as a client over `transport`, and throws unless the certificate is accepted.
std::unique_ptr<Stream> StartTls(std::unique_ptr<Stream> transport, const std::string& host, const TlsSettings& tls);

}  // namespace tarvex::net
