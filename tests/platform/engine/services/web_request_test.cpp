/*
 * Runs web requests against small servers inside the test process, so that redirects, proxies,
 * stalls, size limits and TLS are exercised without a network. A request starts when it is created
 * and finishes in the background; the tests poll it until it is done and then read either its
 * error or its reply. Limits and proxy variables are shared by the whole process, so the tests
 * that change them set them again before they end.
 */
#include "platform/engine/services/web_request.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <httplib.h>

#include "core/text/strings.h"
#include "platform/engine/register.h"
#include "platform/lua/lua_state.h"
#include "support/http/identity.h"
#include "support/http/serving.h"
#include "support/temp_folder.h"

namespace tarvex::engine {
namespace {

using test::Serving;
using testing::HasSubstr;

// Polls with no deadline of its own, so a request that never finishes hangs the test. Returning
// the request lets a caller read the result in the same expression.
Ref<WebRequest> Finished(Ref<WebRequest> request) {
    while (!request->IsDone()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return request;
}

TEST(WebRequest, GetsPostsAndReportsFailures) {
    const test::TempFolder folder;
    // The path has a space and a non-ASCII letter, and the content starts with a UTF-8 byte order
    // mark, which Text() must drop: the result is "{}".
    const std::string fileUrl = "file://" + folder.Write("版 本.json", "\xEF\xBB\xBF{}");
    httplib::Server server;
    server.Get("/old", [](auto&, auto& reply) { reply.set_redirect("/new"); });
    server.Get("/new", [](auto&, auto& reply) { reply.set_content("hello", "text/plain"); });
    // A file URL is readable when asked for directly, but a server must not be able to redirect a
    // request to one.
    server.Get("/trap", [&](auto&, auto& reply) { reply.set_redirect("file:///etc/hostname"); });
    server.Post("/echo", [](auto& request, auto& reply) { reply.set_content(request.body, "text/plain"); });
    const Serving serving(server);

    const auto page = Finished(WebRequest::Get(serving.Url("/old")));
    EXPECT_EQ(page->Error(), std::nullopt);
    EXPECT_EQ(page->Text(), "hello");
    EXPECT_THAT(page->Headers(), testing::Contains(testing::Pair("Content-Type", "text/plain")));
    // Pairs keep their given order, z before a. A space becomes %20 rather than a plus, 蜀 becomes
    // its three UTF-8 bytes, and an empty value keeps its equals sign.
    EXPECT_EQ(Finished(WebRequest::PostForm(serving.Url("/echo"), {{"z", "a&b= 蜀"}, {"a", ""}}))->Text(),
              "z=a%26b%3D%20%E8%9C%80&a=");
    // The zero in the middle shows that bodies are sent and received by length, not as C strings.
    EXPECT_EQ(Finished(WebRequest::Post(serving.Url("/echo"), {1, 0, 2}))->Body(), (Bytes{1, 0, 2}));
    EXPECT_EQ(Finished(WebRequest::Get(fileUrl))->Text(), "{}");

    // In turn: a path without a handler, the redirect to a file, a file that does not exist, and
    // an empty URL.
    for (const std::string& url : {serving.Url("/missing"), serving.Url("/trap"), fileUrl + "x", std::string()}) {
        EXPECT_TRUE(Finished(WebRequest::Get(url))->Error()) << url;
    }
}

TEST(WebRequest, ReachesThisMachineWithoutAProxy) {
    httplib::Server proxy;
    // A client sends a proxy the full URL as the target, but sends a server only the path. Echoing
    // the target therefore shows which way a request came.
    proxy.set_pre_routing_handler([](auto& request, auto& reply) {
        reply.set_content(request.target, "text/plain");
        return httplib::Server::HandlerResponse::Handled;
    });
    const Serving serving(proxy);
    setenv("http_proxy", serving.Url("").c_str(), true);
    setenv("no_proxy", "", true);  // As good as none.
    setenv("NO_PROXY", "near.invalid", true);
    EXPECT_EQ(Finished(WebRequest::Get("http://far.invalid/x"))->Text(), "http://far.invalid/x");
    // NO_PROXY still counts although no_proxy is set but empty. The request goes direct and fails,
    // because names under .invalid never resolve.
    EXPECT_TRUE(Finished(WebRequest::Get("http://near.invalid/x"))->Error());
    // Neither loopback name is listed in NO_PROXY, yet the bare "/x" proves a direct connection.
    for (const char* host : {"127.0.0.1", "localhost"}) {
        EXPECT_EQ(Finished(WebRequest::Get(ReplaceAll(serving.Url("/x"), "127.0.0.1", host)))->Text(), "/x") << host;
    }
    unsetenv("http_proxy");
    unsetenv("NO_PROXY");
    // Requests made later in this process bypass any proxy.
    setenv("no_proxy", "*", true);
}

TEST(WebRequest, FailsWhenTheServerFallsSilent) {
    const auto usual = WebRequest::patienceSeconds.exchange(1);
    std::atomic<bool> released = false;
    httplib::Server server;
    server.Get("/stall", [&](auto&, auto&) { released.wait(false); });
    const Serving serving(server);
    EXPECT_TRUE(Finished(WebRequest::Get(serving.Url("/stall")))->Error());
    // The handler is still blocked on this flag. Its thread cannot finish until the flag is set
    // and notified.
    released = true;
    released.notify_one();
    WebRequest::patienceSeconds = usual;
}

TEST(WebRequest, TakesNoEndlessReply) {
    // The limit is inclusive: five bytes pass and the sixth makes the request fail.
    const auto usual = WebRequest::mostBytes.exchange(5);
    httplib::Server server;
    server.Get("/short", [](auto&, auto& reply) { reply.set_content("12345", "text/plain"); });
    server.Get("/long", [](auto&, auto& reply) { reply.set_content("123456", "text/plain"); });
    const Serving serving(server);
    EXPECT_EQ(Finished(WebRequest::Get(serving.Url("/short")))->Text(), "12345");
    EXPECT_TRUE(Finished(WebRequest::Get(serving.Url("/long")))->Error());
    WebRequest::mostBytes = usual;
}

TEST(WebRequest, LettingGoDoesNotWaitForTheServer) {
    std::atomic<bool> asked = false, released = false;
    httplib::Server server;
    server.Get("/stall", [&](auto&, auto&) {
        asked = true;
        asked.notify_one();
        released.wait(false);
    });
    const Serving serving(server);
    Ref<WebRequest> request = WebRequest::Get(serving.Url("/stall"));
    // Waits until the handler is running, so the request is certainly in flight when it is
    // dropped.
    asked.wait(false);
    EXPECT_FALSE(request->IsDone());
    // The handler is released only after this line, so a reset that waited for the reply would
    // hang here.
    request.reset();
    released = true;
    released.notify_one();
}

std::string SecureUrl(const Serving& serving, std::string_view path, std::string_view host = "localhost") {
    return ReplaceAll(serving.Url(path, "https"), "127.0.0.1", host);
}

// Success gives an empty string, which fails any check for a part of a message.
std::string FailureOf(std::string url) {
    return Finished(WebRequest::Get(std::move(url)))->Error().value_or("");
}

TEST(WebRequest, RefusesACertificateThatNobodyVouchesForOrThatNamesAnotherHost) {
    const test::Identity stranger("localhost");
    // The first certificate names the right host but has no trusted issuer. The second is trusted
    // but is reached under an address that it does not name.
    const std::pair<const test::Identity*, const char*> cases[] = {{&stranger, "localhost"},
                                                                   {&test::Trusted(), "127.0.0.1"}};
    for (const auto& [identity, host] : cases) {
        httplib::SSLServer server(identity->certificate, identity->key);
        const Serving serving(server);
        EXPECT_THAT(FailureOf(SecureUrl(serving, "/", host)), HasSubstr("certificate")) << host;
    }
}

TEST(WebRequest, FollowsARedirectIntoTlsButNoneOutOfIt) {
    const test::Identity& identity = test::Trusted();
    std::atomic<bool> askedInTheClear = false;
    std::string plainUrl, secureUrl;
    httplib::Server plain;
    httplib::SSLServer secure(identity.certificate, identity.key);
    // The URLs are captured by reference because they are known only once both servers are
    // running. They must be filled in before the first request.
    plain.Get("/up/(.*)", [&](auto& request, auto& reply) { reply.set_redirect(secureUrl + request.matches.str(1)); });
    plain.Get("/clear", [&](auto&, auto&) { askedInTheClear = true; });
    secure.Get("/page", [](auto&, auto& reply) { reply.set_content("sealed", "text/plain"); });
    secure.Get("/down", [&](auto&, auto& reply) { reply.set_redirect(plainUrl + "clear"); });
    const Serving servingPlain(plain), servingSecure(secure);
    plainUrl = servingPlain.Url("/");
    secureUrl = SecureUrl(servingSecure, "/");

    EXPECT_EQ(Finished(WebRequest::Get(plainUrl + "up/page"))->Text(), "sealed");
    EXPECT_THAT(FailureOf(secureUrl + "down"), HasSubstr("from https to http"));
    // This goes from http to https and back to http, so the rule must look at each hop and not
    // just at the first URL.
    EXPECT_THAT(FailureOf(plainUrl + "up/down"), HasSubstr("from https to http"));
    // The refusal has to come before the plain server is asked, not after its reply.
    EXPECT_FALSE(askedInTheClear);
}

TEST(WebRequest, PostsAScriptsTable) {
    httplib::Server server;
    server.Post("/echo", [](auto& request, auto& reply) { reply.set_content(request.body, "text/plain"); });
    const Serving serving(server);
    RegisterEngine();
    lua::LuaState lua;
    lua.BindClasses();
    lua.Set("url", serving.Url("/echo"));
    // The expected body has serverId before user, unlike the table as written, and sends the
    // number as 7. The header is looked up in lower case.
    const Value answer = lua.DoString(R"(
        local request = Engine.WebRequest.PostForm(url, {user = "a b", serverId = 7})
        repeat until request.IsDone
        return request.Error or request:Header("content-type") .. " " .. request.Text)");
    EXPECT_EQ(answer.Text(), "text/plain serverId=7&user=a%20b");
}

}  // namespace
}  // namespace tarvex::engine
