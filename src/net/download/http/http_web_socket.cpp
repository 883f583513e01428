#include "net/download/http/http_web_socket.h"

#include <algorithm>
#include <array>
#include <limits>

#include <fmt/format.h>

#include "core/io/io_util.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "net/download/http/connection.h"
#include "net/download/http/http_reading.h"

namespace tarvex::net {
namespace {

constexpr std::int64_t kBufferSize = 10240;
constexpr std::int64_t kUnlimited = std::numeric_limits<std::int64_t>::max();
constexpr std::string_view kCharsetParameter = "charset=";

constexpr std::string_view kHead =
    "{} {} HTTP/1.1\r\n"
    "Accept: text/html, application/xhtml+xml, */*\r\n"
    "Referer: {}\r\n"
    "Accept-Language: zh-CN\r\n"
    "User-Agent: Mozilla/5.0 (compatible; MSIE 9.0; Windows NT 6.1; WOW64; Trident/5.0)\r\n"
    "Accept-Encoding: gzip, deflate\r\n"
    "Host: {}\r\n"
    "Connection: Keep-Alive\r\n"
    "Cache-Control: no-cache\r\n";
constexpr std::string_view kForm = "Content-Type: application/x-www-form-urlencoded\r\nContent-Length: {}\r\n\r\n{}";

Bytes GetBodyData(Stream& reader, std::int64_t limit) {
    Bytes body;
    std::array<std::uint8_t, kBufferSize> buffer;
    while (std::ssize(body) < limit) {
        const std::size_t count = reader.Read(std::span(buffer).first(std::min(kBufferSize, limit - std::ssize(body))));
        if (count == 0) break;
        body.insert(body.end(), buffer.begin(), buffer.begin() + count);
    }
    return body;
}

std::string_view Before(char separator, std::string_view text) {
    return text.substr(0, text.find(separator));
}

}  // namespace

std::string HttpWebSocket::GetHtmlUseSocket(const std::string& url, const std::string& referer,
                                            const std::string& postData) {
    std::vector<std::string> failure;
    try {
        const Bytes body = GetSocketResult(url, referer, postData);
        return DecodeText(body, HttpHeaders.Charset);
    } catch (const SocketException& error) {
        failure = {NumberText(error.ErrorCode()), error.ErrorName(), error.what()};
    } catch (const std::exception& error) {
        failure = {error.what()};
    }
    return HttpHeaders.ResponseStatusCode + ErrorMessageSeparate + Join(failure, ErrorMessageSeparate);
}

Bytes HttpWebSocket::GetSocketResult(const std::string& url, std::string referer, std::string postData) {
    if (url.empty()) throw FormatException("'Url' cannot be empty.");
    Uri uri = Uri::Parse(url);
    for (int redirects = 0;; ++redirects) {
        const std::unique_ptr<Stream> connection = OpenConnection(uri, TimeOut * 1000, {}, {});
        connection->Write(AsBytes(GetSendHeaders(uri, referer, postData)));
        Bytes body = ProcessData(*connection);
        if (HttpHeaders.Location.empty()) return unGzip(std::move(body));
        referer = uri.AbsoluteUri();
        postData.clear();
        uri = RedirectTarget(uri, HttpHeaders.Location, redirects);
    }
}

std::string HttpWebSocket::GetSendHeaders(const Uri& uri, const std::string& referer,
                                          const std::string& postData) const {
    std::string text = fmt::format(kHead, postData.empty() ? "GET" : "POST", uri.PathAndQuery(),
                                   referer.empty() ? uri.AbsoluteUri() : referer, uri.Host);
    if (!Cookies.empty()) text += fmt::format("Cookie: {}\r\n", Join(Cookies, "; "));
    if (!postData.empty()) text += fmt::format(kForm, postData.size(), postData);
    return text + "\r\n";
}

Bytes HttpWebSocket::ProcessData(Stream& reader) {
    const auto lines = ReadHeadLines(reader);
    HttpHeaders = {};
    if (!lines) return {};
    if (lines->empty()) throw FormatException("'WithHeadersText' param format error.");
    for (const std::string& line : *lines) TakeHeader(line);
    if (!HttpHeaders.IsChunk) return GetBodyData(reader, HttpHeaders.ContentLength.value_or(kUnlimited));
    ChunkedStream chunks(reader);
    return GetBodyData(chunks, kUnlimited);
}

Bytes HttpWebSocket::unGzip(Bytes body) const {
    if (!HttpHeaders.IsGzip || body.empty()) return body;
    MemoryStream packed(std::move(body));
    MemoryStream unpacked;
    IOUtil::Unzip(packed, unpacked);
    return unpacked.ToArray();
}

void HttpWebSocket::TakeHeader(std::string_view line) {
    const std::string name = ToLower(Before(':', line));
    const std::string_view value = Trim(line.substr(std::min(line.size(), name.size() + 1)));
    if (name.starts_with("http/")) {
        if (const auto words = Split(line, ' '); words.size() >= 2) HttpHeaders.ResponseStatusCode = words[1];
    } else if (name == "set-cookie") {
        TakeCookie(value);
    } else if (name == "location") {
        HttpHeaders.Location = value;
    } else if (name == "content-encoding") {
        HttpHeaders.IsGzip = Contains(ToLower(value), "gzip");
    } else if (name == "content-type") {
        TakeContentType(value);
    } else if (name == "content-length") {
        HttpHeaders.ContentLength = Parse<std::int64_t>(value);
    } else if (name == "transfer-encoding") {
        HttpHeaders.IsChunk = EndsWithIgnoreCase(value, "chunked");
    }
}

void HttpWebSocket::TakeCookie(std::string_view setting) {
    const std::string_view cookie = Trim(Before(';', setting));
    const auto hasSameName = [&](const std::string& held) { return Before('=', held) == Before('=', cookie); };
    if (std::ranges::none_of(Cookies, hasSameName)) Cookies.emplace_back(cookie);
}

void HttpWebSocket::TakeContentType(std::string_view value) {
    for (const std::string& piece : Split(value, ';')) {
        const std::string_view text = Trim(piece);
        if (StartsWithIgnoreCase(text, kCharsetParameter)) {
            HttpHeaders.Charset = ReplaceAll(text.substr(kCharsetParameter.size()), "\"", "");
        } else if (Contains(text, "/")) {
            HttpHeaders.ContentType = text;
        }
    }
}

}  // namespace tarvex::net
