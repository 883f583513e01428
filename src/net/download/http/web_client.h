#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <stop_token>
#include <string>

#include "core/log/logger.h"
#include "core/text/properties.h"
#include "core/util/ref.h"
#include "net/download/http/connection.h"

namespace tarvex::net {

struct HttpRequest : TlsSettings {
    static constexpr const char* METHOD_GET = "GET";
    static constexpr const char* METHOD_POST = "POST";
    static constexpr const char* CONTENT_TYPE_OCTET_STREAM = "application/octet-stream";
    static constexpr const char* CONTENT_TYPE_WWW_FORM_URLENCODED = "application/x-www-form-urlencoded";
    static constexpr const char* CONTENT_TYPE_TEXT_XML = "text/xml";

    /// One of the two above.
    std::string Method = METHOD_GET;
    std::string ContentType = CONTENT_TYPE_OCTET_STREAM;
    std::string Referer;
    /// Further header lines.
    Properties Params;
    /// The body of a POST. Without it, the address's query is sent.
    std::optional<Bytes> Content;
};

struct HttpResponse {
    /// Reads a head, and leaves the stream at the body.
    static HttpResponse Read(Stream& stream);

    /// Looks in `Params`, ignoring case.
    std::optional<std::string> FindHeader(std::string_view name) const;

    /// Every header, by its name as the server spelt it.
    Properties Params;
    /// The whole status line.
    std::string Status;
    std::string ContentType;
    /// 0 when the server gives none.
    std::int32_t ContentLength = 0;
    std::string Location;
    /// The body as it arrives, neither unchunked nor unzipped. Valid until the client is disposed.
    Stream* InputStream = nullptr;
    bool IsGzip = false;
    bool IsChunk = false;
};

/// One HTTP/1.1 exchange with one address, over a connection of its own. It follows any reply that has a "Location",
/// whatever its status. An exchange blocks, so the frame thread never runs one. For one thread at a time.
class WebClient final {
public:
    using HttpConnectHandler = std::function<void(WebClient&)>;
    using HttpGetHandler = std::function<void(std::optional<Bytes>)>;
    using HttpPostHandler = std::function<void(std::optional<std::string>)>;

    static constexpr int kDefaultTimeoutMS = 30'000;

    /// Requesting `stop`, from any thread, makes the exchange and the reading of its body fail at once.
    explicit WebClient(Uri url, std::stop_token stop = {});

    /// The body; or null after a failure, which is logged and left in `Error`.
    Stream* Connect();
    /// Connects on a new thread, which keeps the client alive and then calls the handler.
    static void ConnectAsync(Ref<WebClient> client, HttpConnectHandler handler);
    void Dispose();

    // Whole exchanges, which read as many bytes as "Content-Length" says, and throw on failure. `enc` names a charset;
    // empty means UTF-8.
    static Bytes Get(const Uri& url, std::stop_token stop = {});
    static std::string DownloadString(const Uri& url, const std::string& enc = {}, std::stop_token stop = {});
    /// Sends the address's query as a form.
    static std::string Post(const Uri& url, const std::optional<std::string>& referer = {},
                            const std::string& enc = {});

    // The same on a new thread, on which the handler then runs. It gets nothing after a failure, even its own.
    static void GetAsync(const Uri& url, HttpGetHandler handler);
    static void PostAsync(const Uri& url, HttpPostHandler handler, const std::optional<std::string>& referer = {},
                          const std::string& enc = {});

    static std::string FormatPath(std::string_view path);

    HttpRequest Request;
    /// None before the exchange and after a failed one.
    std::optional<HttpResponse> Response;
    std::exception_ptr Error;
    int TimeoutMS = kDefaultTimeoutMS;

private:
    static Ref<WebClient> ForGet(const Uri& url, std::stop_token stop = {});
    static Ref<WebClient> ForPost(const Uri& url, const std::optional<std::string>& referer);

    void Exchange();
    void SendRequest(const Uri& url);
    Bytes ReadBody();

    const Uri url_;
    const std::stop_token stop_;
    const std::unique_ptr<Logger> log_ = LoggerFactory::GetLogger("WebClient");
    std::unique_ptr<Stream> connection_;
};

}  // namespace tarvex::net
