/*
 * Runs the HTTP client code against a real httplib server on this machine, over plain HTTP and
 * over TLS. The fixture sets up the routes, and the tests compare what WebClient and HttpWebSocket
 * make of the replies. WebClient hands over raw bodies and reports chunking and gzip as flags,
 * while HttpWebSocket decodes them, carries cookies and returns failures as text. Certificates and
 * the chunk format are tested outside the fixture.
 */
#include <future>

#include <gmock/gmock.h>

#include "core/io/io_util.h"
#include "net/download/http/http_reading.h"
#include "net/download/http/http_web_socket.h"
#include "net/download/http/web_client.h"
#include "support/http/identity.h"
#include "support/http/serving.h"
#include "support/log_capture.h"
#include "support/temp_folder.h"
#include "support/throws.h"

namespace tarvex::net {
namespace {

using test::ErrorOf;
using test::Identity;
using test::Trusted;
using testing::HasSubstr;

std::string Rest(Stream& stream) {
    MemoryStream all;
    IOUtil::ReadToEnd(stream, all);
    return std::string(AsText(all.View()));
}

/// With more patience than its default, which a busy machine can use up.
std::string FetchWhole(const std::string& url, const std::string& form = {}) {
    HttpWebSocket fetcher;
    fetcher.TimeOut = 60;
    return fetcher.GetHtmlUseSocket(url, form);
}

// Gives the message of the exception kept in Error. A client whose Connect fails but which still
// has a Response counts as not failed.
std::string FailureOf(WebClient& client) {
    if (client.Connect() || client.Response) return "no error";
    return ErrorOf([&] { std::rethrow_exception(client.Error); });
}

class Http : public testing::TestWithParam<std::string> {
protected:
    Http() {
        const Identity& identity = Trusted();
        server = GetParam() == "https" ? std::make_unique<httplib::SSLServer>(identity.certificate, identity.key)
                                       : std::make_unique<httplib::Server>();
        server->Get("/long", [this](auto&, auto& reply) { reply.set_content(longText, "text/plain"); });
        server->Get("/chunks", [](auto&, auto& reply) {
            reply.set_chunked_content_provider("image/x", [](size_t, httplib::DataSink& sink) {
                sink.write("peach ", 6), sink.write("garden oath", 11), sink.done();
                return true;
            });
        });
        // The odd letter case checks that the header is matched without regard to case. An image
        // type keeps httplib from compressing the body a second time.
        server->Get("/zipped", [](auto&, auto& reply) {
            reply.set_header("content-encoding", "GZIP");
            reply.set_content(std::string(AsText(*IOUtil::Zip(AsBytes("\xCA\xF1")))), "image/x; charset=gbk");
        });
        // Sets Location but no redirect status, so a client has to follow the header alone. A
        // request that brings a cookie gets id=2 without a Path, one without gets id=1 for the
        // whole site.
        const auto go = [](auto& request, auto& reply) {
            reply.set_header("Set-Cookie", request.has_header("Cookie") ? "id=2" : "id=1; Path=/");
            reply.set_header("Location", request.get_param_value("to"));
        };
        server->Get("/go", go).Post("/go", go);
        server->Get("/loop", [this](auto&, auto& reply) { reply.set_redirect(Url("/loop")); });
        const auto echo = [](const httplib::Request& request, auto& reply) {
            reply.set_content(
                fmt::format("{} {} {} [{}] [{}]", request.method, request.target, request.get_header_value("Host"),
                            request.get_header_value("Cookie"), request.body),
                "image/x");
        };
        server->Get(R"(/echo[\s\S]*)", echo).Post("/echo", echo);
        serving.emplace(*server);
    }

    std::string Url(std::string_view path) const {
        return ReplaceAll(serving->Url(path, GetParam()), "127.0.0.1", "localhost");
    }
    Uri At(std::string_view path) const { return Uri::Parse(Url(path)); }

    // Members are destroyed in reverse order: serving goes before the server it was made from, and
    // longText, which a handler reads, goes last.
    const std::string longText = std::string(100'000, 'a') + "the end";
    test::LogCapture log;
    std::unique_ptr<httplib::Server> server;
    std::optional<test::Serving> serving;
};

INSTANTIATE_TEST_SUITE_P(Over, Http, testing::Values("http", "https"));

TEST_P(Http, GetsAndPosts) {
    EXPECT_EQ(WebClient::DownloadString(At("/long")), longText);
    // Space, line breaks and 蜀 are percent-encoded, %41 stays as written, and the fragment is not
    // sent.
    EXPECT_EQ(WebClient::DownloadString(At("/echo/a b\r\n%41?q=蜀#x")),
              "GET /echo/a%20b%0D%0A%41?q=%E8%9C%80 localhost [] []");
    EXPECT_EQ(WebClient::Post(At("/echo?a=1&b=2")), "POST /echo localhost [] [a=1&b=2]");

    const auto reply = std::make_shared<std::promise<std::optional<std::string>>>();
    auto posted = reply->get_future();
    WebClient::PostAsync(At("/echo?c=3"), [reply](std::optional<std::string> text) { reply->set_value(text); });
    EXPECT_EQ(posted.get(), "POST /echo localhost [] [c=3]");
}

TEST_P(Http, KeepsTheRangeThroughARedirectOfAnyStatus) {
    WebClient client(At("/go?to=" + Url("/long")));
    // The text has 100000 + 7 bytes, so the range covers 100000 to 100006, exactly "the end".
    client.Request.Params.Put("Range", "bytes=100000-");
    ASSERT_TRUE(client.Connect());
    EXPECT_EQ(client.Response->Status, "HTTP/1.1 206 Partial Content");
    EXPECT_EQ(client.Response->Params.Get("Content-Range"), "bytes 100000-100006/100007");
    EXPECT_EQ(AsText(IOUtil::ReadExpect(*client.Response->InputStream, client.Response->ContentLength)), "the end");
}

TEST_P(Http, ReportsChunksAndGzipAndLeavesThemToTheCaller) {
    WebClient chunks(At("/chunks"));
    ChunkedStream body(Require(chunks.Connect()));
    EXPECT_TRUE(chunks.Response->IsChunk);
    EXPECT_EQ(Rest(body), "peach garden oath");

    WebClient zipped(At("/zipped"));
    ASSERT_TRUE(zipped.Connect());
    EXPECT_TRUE(zipped.Response->IsGzip);
    // Get returns the body still zipped, and unzipping gives the GBK bytes, not UTF-8.
    EXPECT_EQ(IOUtil::Unzip(WebClient::Get(At("/zipped"))), ToBytes("\xCA\xF1"));
}

TEST_P(Http, RefusesRedirectsThatLeadNowhereOrGiveUpTls) {
    // A relative Location is refused as no URI. The last target fails differently by scheme: from
    // https it is refused as a downgrade, from http it is tried and nothing listens on port 1.
    const std::pair<std::string, const char*> cases[] = {
        {"/loop", "Too many redirects"},
        {"/go?to=/long", "Invalid URI"},
        {"/go?to=ftp://localhost/", "url must start with HTTP or HTTPS."},
        {"/go?to=http://127.0.0.1:1/", GetParam() == "https" ? "from https to http" : "Connection refused"}};
    for (const auto& [path, error] : cases) {
        WebClient client(At(path));
        EXPECT_THAT(FailureOf(client), HasSubstr(error));
        EXPECT_THAT(FetchWhole(Url(path)), testing::AllOf(HasSubstr(";;"), HasSubstr(error)));
    }
}

TEST_P(Http, AHandlerThatFailsIsCalledAgainWithNothing) {
    const auto second = std::make_shared<std::promise<std::string>>();
    std::future<std::string> called = second->get_future();
    // The second call can report the first body only if the handler keeps its state between the
    // calls.
    WebClient::GetAsync(At("/echo"), [second, first = std::string()](std::optional<Bytes> body) mutable {
        if (!body) return second->set_value(first);
        first = AsText(*body);
        throw Exception("not now");
    });
    EXPECT_EQ(called.get(), "GET /echo localhost [] []");
    EXPECT_TRUE(log.Contains("not now"));
}

TEST_P(Http, TheWholeFetcherDecodesBodiesAndCarriesCookies) {
    EXPECT_EQ(FetchWhole(Url("/long")), longText);  // The server gzips text.
    EXPECT_EQ(FetchWhole(Url("/chunks")), "peach garden oath");
    EXPECT_EQ(FetchWhole(Url("/zipped")), "蜀");
    EXPECT_EQ(FetchWhole(Url("/echo"), "a=1"), "POST /echo localhost [] [a=1]");
    // The inner ? and = are escaped, so that the first hop leads to a second /go. The POST arrives
    // as a GET with no body, and id=1 is still sent although the second hop answered id=2.
    const std::string twice = Url("/go?to=" + Url("/go%3Fto%3D") + Url("/echo"));
    EXPECT_EQ(FetchWhole(twice, "a=1"), "GET /echo localhost [id=1] []");
    EXPECT_EQ(HttpWebSocket::GetTextUseSocket("http://127.0.0.1:1"), ";;111;;ECONNREFUSED;;Connection refused");
}

TEST(Tls, RefusesAStrangerAndTheWrongNameUnlessTheCallerAccepts) {
    const test::LogCapture log;
    const Identity stranger("localhost");
    const std::pair<const Identity*, const char*> cases[] = {
        {&stranger, "localhost"}, {&Trusted(), "127.0.0.1"}, {&Trusted(/*elsewhere=*/true), "localhost"}};
    for (const auto& [identity, host] : cases) {
        httplib::SSLServer server(identity->certificate, identity->key);
        const test::Serving serving(server);
        WebClient client(Uri::Parse(ReplaceAll(serving.Url("/", "https"), "127.0.0.1", host)));
        EXPECT_THAT(FailureOf(client), HasSubstr("certificate is refused"));
        // Set only after the first refusal, so the same client must be able to connect again. The
        // callback sees a chain of one certificate together with the reasons for refusing it.
        client.Request.OnRemoteCertificateValidation = [](const RemoteCertificate& shown) {
            return shown.chain.size() == 1 && !shown.policyErrors.empty();
        };
        EXPECT_TRUE(client.Connect());
    }
}

TEST(ChunkedStream, EndsWithItsSourceAndRefusesExtensions) {
    const auto decoded = [](std::string_view text) {
        MemoryStream source(AsBytes(text));
        ChunkedStream chunks(source);
        return Rest(chunks);
    };
    // Size A is 10: 4 digits, a line break of 2 bytes and 4 more digits, so a line break inside
    // the data does not end the chunk. The trailer after the 0 chunk is not part of the body.
    EXPECT_EQ(decoded("A\r\n0123\r\n6789\r\n1\r\nx\r\n0\r\nTrailer: 1\r\n\r\n"), "0123\r\n6789x");
    EXPECT_EQ(decoded("5\nabcde\r\n1\r\nf\r\n0\n\r\n"), "abcdef");
    // Five bytes are announced and two arrive; the stream just ends, without an error.
    EXPECT_EQ(decoded("5\r\nab"), "ab");
    EXPECT_EQ(ErrorOf([&] { decoded("1;x=y\r\na\r\n"); }), "Maybe exists 'chunk-ext' field.");
}

}  // namespace
}  // namespace tarvex::net
