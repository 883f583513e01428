#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/io/stream.h"
#include "net/download/http/uri.h"

namespace tarvex::net {

/// What an `HttpWebSocket` keeps of a reply's head.
struct HttpHeader {
    std::string ResponseStatusCode;
    std::string Location;
    bool IsGzip = false;
    std::string ContentType;
    std::string Charset;
    /// Without one, the body lasts until the server closes.
    std::optional<std::int64_t> ContentLength;
    bool IsChunk = false;
};

/// Fetches an address whole. Unlike `WebClient` it undoes chunking and gzip, and carries cookies through redirects.
/// A request with form data is a POST. It blocks the calling thread; separate fetchers share nothing.
class HttpWebSocket {
public:
    static constexpr const char* ErrorMessageSeparate = ";;";

    static std::string GetTextUseSocket(const std::string& url) { return HttpWebSocket().GetHtmlUseSocket(url); }
    static Bytes GetImageUseSocket(const std::string& url, const std::string& referer, const std::string& postData) {
        return HttpWebSocket().GetSocketResult(url, referer, postData);
    }

    /// The body as text. A failure gives "status;;message", or "status;;code;;name;;message" when it is a socket's.
    std::string GetHtmlUseSocket(const std::string& url, const std::string& referer, const std::string& postData);
    std::string GetHtmlUseSocket(const std::string& url, const std::string& postData = {}) {
        return GetHtmlUseSocket(url, {}, postData);
    }
    /// The body. Throws on failure.
    Bytes GetSocketResult(const std::string& url, std::string referer, std::string postData);

    std::string GetSendHeaders(const Uri& uri, const std::string& referer, const std::string& postData) const;
    /// Reads one reply: its head into `HttpHeaders` and `Cookies`, and its body, which is not yet unzipped.
    Bytes ProcessData(Stream& reader);
    Bytes unGzip(Bytes body) const;

    /// In seconds.
    int TimeOut = 3;
    /// Each is "name=value". The first value of a name stays.
    std::vector<std::string> Cookies;
    HttpHeader HttpHeaders;

private:
    void TakeHeader(std::string_view line);
    void TakeCookie(std::string_view setting);
    void TakeContentType(std::string_view value);
};

}  // namespace tarvex::net
