#include "net/download/http/web_client.h"

#include <thread>

#include <fmt/format.h>

#include "core/io/io_util.h"
#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "net/download/http/http_reading.h"

namespace tarvex::net {
namespace {

constexpr std::string_view kGetHead =
    "GET {} HTTP/1.1\r\n"
    "Accept: text/html, application/xhtml+xml, */*\r\n"
    "Referer: {}\r\n"
    "Accept-Language: zh-CN\r\n"
    "User-Agent: Mozilla/5.0 (Windows NT 6.1; WOW64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/39.0.2171.95 "
    "Safari/537.36\r\n"
    "Accept-Encoding: identity\r\n"
    "Host: {}\r\n"
    "Connection: keep-alive\r\n"
    "Cache-Control: no-cache\r\n";

constexpr std::string_view kPostHead =
    "POST {} HTTP/1.1\r\n"
    "Host: {}\r\n"
    "Referer: {}\r\n"
    "Content-Length: {}\r\n"
    "Content-Type: {}\r\n"
    "User-Agent: Mozilla/5.0 (compatible; MSIE 9.0; Windows NT 6.1; WOW64; Trident/5.0)\r\n"
    "Connection: Keep-Alive\r\n"
    "Cache-Control: no-cache\r\n"
    "Pragma: no-cache\r\n"
    "Accept: text/html, image/gif, image/jpeg, *; q=.2, */*; q=.2\r\n";

/// The value of a header line whose name begins with `key`.
std::optional<std::string> TryGetResponseValue(std::string_view line, std::string_view key) {
    if (!StartsWithIgnoreCase(line, key)) return std::nullopt;
    const std::size_t colon = line.find(':');
    if (colon == line.npos) throw FormatException(fmt::format("A header has no value: {}", line));
    return std::string(Trim(line.substr(colon + 1)));
}

void TakeKnownHeader(HttpResponse& response, std::string_view line) {
    if (const auto length = TryGetResponseValue(line, "Content-Length")) {
        response.ContentLength = Parse<std::int32_t>(*length);
        if (response.ContentLength < 0) throw FormatException("Content-Length is negative");
    } else if (const auto type = TryGetResponseValue(line, "Content-Type")) {
        response.ContentType = *type;
    } else if (const auto location = TryGetResponseValue(line, "Location")) {
        response.Location = *location;
    } else if (const auto encoding = TryGetResponseValue(line, "Content-Encoding")) {
        response.IsGzip = Contains(ToLower(*encoding), "gzip");
    } else if (const auto transfer = TryGetResponseValue(line, "Transfer-Encoding")) {
        response.IsChunk = Contains(ToLower(*transfer), "chunked");
    }
}

}  // namespace

HttpResponse HttpResponse::Read(Stream& stream) {
    const auto lines = ReadHeadLines(stream);
    if (!lines) ThrowEndOfStream();
    HttpResponse response;
    for (const std::string& line : *lines) {
        // Later lines that begin alike are headers, such as "Http-Status".
        if (response.Status.empty() && StartsWithIgnoreCase(line, "HTTP")) {
            response.Status = line;
        } else {
            response.Params.ParseLine(line, ":");
            TakeKnownHeader(response, line);
        }
    }
    return response;
}

std::optional<std::string> HttpResponse::FindHeader(std::string_view name) const {
    for (const auto& [spelling, value] : Params) {
        if (EqualsIgnoreCase(spelling, name)) return value;
    }
    return std::nullopt;
}

WebClient::WebClient(Uri url, std::stop_token stop) : url_(std::move(url)), stop_(std::move(stop)) {}

Stream* WebClient::Connect() {
    try {
        Exchange();
        return Response->InputStream;
    } catch (const std::exception& error) {
        log_->Error(error.what());
        Error = std::current_exception();
        Response.reset();
        Dispose();
        return nullptr;
    }
}

void WebClient::ConnectAsync(Ref<WebClient> client, HttpConnectHandler handler) {
    std::thread([client = std::move(client), handler = std::move(handler)] {
        client->Connect();
        if (handler) CatchAndLog("WebClient", [&] { handler(*client); });
    }).detach();
}

void WebClient::Dispose() {
    if (Response) Response->InputStream = nullptr;
    connection_.reset();
}

void WebClient::Exchange() {
    Uri url = url_;
    for (int redirects = 0;; ++redirects) {
        Dispose();
        connection_ = OpenConnection(url, TimeoutMS, Request, stop_);
        log_->Trace("send request : " + url.AbsoluteUri());
        SendRequest(url);
        Response = HttpResponse::Read(*connection_);
        log_->Trace("response : " + Response->Status);
        if (Response->Location.empty()) break;
        log_->Trace(" redirect to : " + Response->Location);
        url = RedirectTarget(url, Response->Location, redirects);
    }
    Response->InputStream = connection_.get();
}

void WebClient::SendRequest(const Uri& url) {
    std::string text;
    std::string_view body;
    if (Request.Method == HttpRequest::METHOD_GET) {
        text = fmt::format(kGetHead, url.PathAndQuery(), Request.Referer, url.Host);
    } else if (Request.Method == HttpRequest::METHOD_POST) {
        body =
            Request.Content ? AsText(*Request.Content) : std::string_view(url.Query).substr(url.Query.empty() ? 0 : 1);
        text = fmt::format(kPostHead, url.Path, url.Host, Request.Referer, body.size(), Request.ContentType);
    } else {
        throw NotSupportedException("Unknown method: " + Request.Method);
    }
    for (const auto& [name, value] : Request.Params) text += fmt::format("{}: {}\r\n", name, value);
    connection_->Write(AsBytes(text.append("\r\n").append(body)));
}

Bytes WebClient::ReadBody() {
    if (!Response) std::rethrow_exception(Error);
    return IOUtil::ReadExpect(*connection_, static_cast<std::size_t>(Response->ContentLength));
}

Ref<WebClient> WebClient::ForGet(const Uri& url, std::stop_token stop) {
    Ref<WebClient> client = MakeRef<WebClient>(url, std::move(stop));
    client->Request.Referer = url.AbsoluteUri();
    return client;
}

Ref<WebClient> WebClient::ForPost(const Uri& url, const std::optional<std::string>& referer) {
    Ref<WebClient> client = MakeRef<WebClient>(url);
    client->Request.Method = HttpRequest::METHOD_POST;
    client->Request.ContentType = HttpRequest::CONTENT_TYPE_WWW_FORM_URLENCODED;
    client->Request.Referer = referer.value_or(url.AbsoluteUri());
    return client;
}

Bytes WebClient::Get(const Uri& url, std::stop_token stop) {
    const Ref<WebClient> client = ForGet(url, std::move(stop));
    client->Connect();
    return client->ReadBody();
}

std::string WebClient::DownloadString(const Uri& url, const std::string& enc, std::stop_token stop) {
    return DecodeText(Get(url, std::move(stop)), enc);
}

std::string WebClient::Post(const Uri& url, const std::optional<std::string>& referer, const std::string& enc) {
    const Ref<WebClient> client = ForPost(url, referer);
    client->Connect();
    return DecodeText(client->ReadBody(), enc);
}

void WebClient::GetAsync(const Uri& url, HttpGetHandler handler) {
    ConnectAsync(ForGet(url), [handler = std::move(handler)](WebClient& client) {
        if (!CatchAndLog("WebClient", [&] { handler(client.ReadBody()); })) handler(std::nullopt);
    });
}

void WebClient::PostAsync(const Uri& url, HttpPostHandler handler, const std::optional<std::string>& referer,
                          const std::string& enc) {
    ConnectAsync(ForPost(url, referer), [handler = std::move(handler), enc](WebClient& client) {
        if (!CatchAndLog("WebClient", [&] { handler(DecodeText(client.ReadBody(), enc)); })) handler(std::nullopt);
    });
}

std::string WebClient::FormatPath(std::string_view path) {
    return ReplaceAll(path, "\\", "/");
}

}  // namespace tarvex::net
