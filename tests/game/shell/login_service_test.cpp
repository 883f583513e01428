/*
 * Checks how the login code reads replies, chooses its address and masks secrets for the log, and
 * how the update screen words a size. The replies are parsed from literal text, while the address
 * tests follow the session's state from one call to the next.
 */
#include "app/app_config.h"
#include "core/io/file.h"
#include "game/shell/boot/state_loading.h"
#include "game/shell/login/login_http_agent.h"
#include "game/shell/register.h"
#include "support/app/app_test.h"

namespace tarvex::game {
namespace {

class LoginService : public test::AppTest {
protected:
    LoginService() {
        RegisterShellTypes();
        PutResource("/lang/data_cn.txt", "data_19=Unnamed");
    }
};

TEST_F(LoginService, ReadsServersWhateverFormTheirValuesHave) {
    // Ids, flags and ports are accepted as text or as bare JSON values, and an entry without an id
    // gets 1.
    const auto reply = LoginResponse::ParseFromJsonMini(
        R"({"errorMsg":"","account":12,"serverList":{"totalList":[{"id":"7","isNew":"TRUE","port":4063},{}]}})");
    EXPECT_EQ(reply.Account, "12");
    EXPECT_FALSE(reply.LastLoginedServers);
    const auto& servers = reply.TotalServerList.value();
    EXPECT_EQ(std::tuple(servers.at(0)->ID, servers[0]->IsNew, servers[0]->Port), std::tuple(7, true, 4063));
    EXPECT_EQ(servers.at(1)->ID, 1);

    EXPECT_EQ(LoginResponse::ParseFromJsonMini(R"({"errorMsg":"Banned","serverList":3})").ErrorMsg, "Banned");
    for (const char* broken : {"[]", "<html>", R"({"errorMsg":3})", R"({"serverList":{"lastLogin":[{"port":"x"}]}})"}) {
        EXPECT_THROW(LoginResponse::ParseFromJsonMini(broken), Exception) << broken;
    }
}

TEST_F(LoginService, TakesOnlyAWebAddressFromTheAddressDocument) {
    // The part between the first two # signs is the tag, and a line break at the end is dropped.
    // One inside the address, as in the third refused text, is not accepted.
    EXPECT_TRUE(LoginHttpAgent::UseAddressDocument("https://a/#tag#more\r\n"));
    for (const char* refused : {"", "file:///etc/#x", "http://b/\r\nHost: c", "<html>"})
        EXPECT_FALSE(LoginHttpAgent::UseAddressDocument(refused)) << refused;
    EXPECT_EQ(LoginHttpAgent::LoginUrl(), "https://a/");
    EXPECT_EQ(LoginSession::Instance().Tag, "tag");
}

TEST_F(LoginService, KeepsTheAddressThatADocumentGaveWhenALaterFetchFails) {
    const std::string document = folder.Path("addr");
    app::AppConfig::Instance().data.Put("LoginUrl", "file://" + document);
    const auto fetch = [&] {
        bool isOver = false;
        // Just the second callback ends the loop below, so every fetch here has to end in it.
        LoginHttpAgent::GetNotices([](const auto&) {}, [&](const std::string&) { isOver = true; });
        while (!isOver) RunFrames();
        return LoginHttpAgent::LoginUrl();
    };
    EXPECT_EQ(fetch(), "file://" + document) << "the configured address, for want of a better one";
    File::WriteAllText(document, "http://127.0.0.1:1/");
    EXPECT_EQ(fetch(), "http://127.0.0.1:1/");
    File::WriteAllText(document, "<html>");
    EXPECT_EQ(fetch(), "http://127.0.0.1:1/");
    std::filesystem::remove(document);
    EXPECT_EQ(fetch(), "http://127.0.0.1:1/");
    log.Clear();  // The wait indicator has no pictures here.
}

TEST_F(LoginService, MasksSecretsEvenInABrokenReply) {
    // Covers an escaped quote inside a value, a bare number, a value cut off before its closing
    // quote, and a query string.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"sessionId" : "a\"b","token":12,"x":1})", R"({"sessionId" : "***","token":***,"x":1})"},
        {R"({"token":"cut sho)", R"({"token":"***)"},
        {"token=abc&y=1", "token=***&y=1"},
        {"no token", "no token"},
    };
    for (const auto& [reply, logged] : cases) EXPECT_EQ(LoginHttpAgent::MaskSecrets(reply), logged);
}

TEST(UpdateScreen, DividesASizeOnlyWhileItIsAbove1024) {
    EXPECT_EQ(StateLoading::FileSizeText(1024), "1024.00B");
    // Dividing once gives exactly 1024, which is not above the limit, so it stays in KB. 5 << 30
    // needs the 64-bit type and is divided three times.
    EXPECT_EQ(StateLoading::FileSizeText(1048576), "1024.00KB");
    EXPECT_EQ(StateLoading::FileSizeText(int64_t{5} << 30), "5.00GB");
}

}  // namespace
}  // namespace tarvex::game
