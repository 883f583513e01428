/*
 * Starts the sample server on a temporary site and fetches its pages as a client would, then
 * interrupts it and expects its router port to close. Failed logins and unknown sessions are
 * answered with a message, while a path that leads out of the site is an error.
 */
#include <gmock/gmock.h>

#include "support/server/local_server.h"
#include "support/temp_folder.h"

namespace tarvex::test {

namespace {

using testing::HasSubstr;

TEST(SampleServer, ServesTheLoginAndTheSiteAndEndsWhenInterrupted) {
    const TempFolder folder;
    folder.Write("site/Android/version.json", "{}");
    // Lies beside the site folder, exactly where "/site/../secret" would lead.
    folder.Write("secret", "no");
    LocalServer server(folder.Path("site"));

    EXPECT_EQ(server.Fetch("/addr") + "addr", server.LoginUrl());
    EXPECT_THAT(server.Fetch("/announce"), HasSubstr("\"title\""));
    EXPECT_THAT(server.Fetch("/login", "sdk=vx"), HasSubstr("errorMsg"));
    EXPECT_THAT(server.Fetch("/login", "userName=a"), HasSubstr(fmt::format("\"port\":{}", server.RouterPort())));
    EXPECT_EQ(server.Fetch("/select", "serverId=1&sessionId=made-up"), R"({"success":false,"token":"timeout"})");
    EXPECT_EQ(server.Fetch("/site/Android/version.json"), "{}");
    EXPECT_THROW(server.Fetch("/site/../secret"), IOException);

    ASSERT_TRUE(server.RouterListens());
    server.Interrupt();
    EXPECT_FALSE(server.RouterListens());
}

}  // namespace

}  // namespace tarvex::test
