#include "platform/engine/services/web_request.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <httplib.h>

#include "core/util/scope_exit.h"
#include "support/http/serving.h"
#include "support/temp_folder.h"

namespace tarvex::engine {
namespace {

using test::Serving;
using testing::HasSubstr;

Ref<WebRequest> Finished(Ref<WebRequest> request) {
    while (!request->IsDone()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return request;
}

TEST(WebRequest, GetsPostsAndReportsFailures) {
    const test::TempFolder folder;
    const std::string fileUrl = "file://" + folder.Write("版 本.json", "\xEF\xBB\xBF{}");
    httplib::Server server;
    server.Get("/old", [](auto&, auto& reply) { reply.set_redirect("/new"); });
    server.Get("/new", [](auto&, auto& reply) { reply.set_content("hello", "text/plain"); });
    server.Get("/trap", [&](auto&, auto& reply) { reply.set_redirect("file:///etc/hostname"); });
    server.Post("/echo", [](auto& request, auto& reply) { reply.set_content(request.body, "text/plain"); });
    const Serving serving(server);

    const auto page = Finished(WebRequest::Get(serving.Url("/old")));
    EXPECT_EQ(page->Error(), std::nullopt);
    EXPECT_EQ(page->Text(), "hello");
    EXPECT_THAT(page->Headers(), testing::Contains(testing::Pair("Content-Type", "text/plain")));
    EXPECT_EQ(Finished(WebRequest::PostForm(serving.Url("/echo"), {{"z", "a&b= 蜀"}, {"a", ""}}))->Text(),
              "z=a%26b%3D%20%E8%9C%80&a=");
    EXPECT_EQ(Finished(WebRequest::Post(serving.Url("/echo"), {1, 0, 2}))->Body(), (Bytes{1, 0, 2}));
    EXPECT_EQ(Finished(WebRequest::Get(fileUrl))->Text(), "{}");

    for (const std::string& url : {serving.Url("/missing"), serving.Url("/trap"), fileUrl + "x", std::string()}) {
        EXPECT_TRUE(Finished(WebRequest::Get(url))->Error()) << url;
    }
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
    asked.wait(false);
    EXPECT_FALSE(request->IsDone());
    request.reset();
    released = true;
    released.notify_one();
}

TEST(WebRequest, RefusesACertificateThatNobodyVouchesFor) {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    ScopeExit release([&] { X509_free(certificate), EVP_PKEY_free(key); });
    X509_gmtime_adj(X509_getm_notBefore(certificate), 0);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, AsBytes("127.0.0.1").data(), -1, -1, 0);
    X509_set_issuer_name(certificate, name);
    X509_set_pubkey(certificate, key);
    X509_sign(certificate, key, EVP_sha256());

    httplib::SSLServer server(certificate, key);
    const Serving serving(server);
    EXPECT_THAT(Finished(WebRequest::Get(serving.Url("/", "https")))->Error().value_or(""), HasSubstr("certificate"));
}

}  // namespace
}  // namespace tarvex::engine
