/*
 * Plays the part of the device towards the SDK layer and the notice manager and checks what the
 * game gets to hear. Platform answers arrive as named text messages sent to one receiver entity,
 * which parses them and passes them on to native callbacks, screen components or Lua tables. The
 * notice tests run on a manual clock, so delays can be compared exactly. Between them lies a small
 * test of how versions are read and ordered.
 */
#include "app/sdk/notice_manager.h"
#include "app/sdk/sdk_callbacks.h"
#include "app/sdk/vx_sdk_wrapper.h"
#include "core/reflection/describe.h"
#include "core/util/clock.h"
#include "platform/device/notifications.h"
#include "platform/engine/services/preferences.h"
#include "support/app/app_test.h"

namespace tarvex::app {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;

// Writes down each message it gets as text, so that one list shows both the order and the
// arguments.
struct Screens : engine::Component {
    std::vector<std::string> heard;
};

class Sdk : public test::AppTest {
protected:
    // Registers the recorder's methods by name, because messages find their target through
    // reflection. The members below are initialized before this body runs, so the SDK callback
    // object already exists when the voice callback is created.
    Sdk() {
        Class<Screens, engine::Component>("Test.Screens")
            .Method("onKeyDownDeal", [](Screens& self, int key) { self.heard.push_back(std::to_string(key)); })
            .Method("errorShow", [](Screens& self, std::string name) { self.heard.push_back("?" + name); })
            .Method("OnUserLogout", [](Screens& self) { self.heard.push_back("logout"); })
            .Method("OnUserSwitchAccountSuc",
                    [](Screens& self, LoginResultBrief* login) { self.heard.push_back(login->username); });
        VoiceCallBack::GetInstance();
    }

    VxSDKWrapper& sdk = VxSDKWrapper::Instance();
    engine::Entity& receiver = VxSDKCallBack::GetInstance().GetEntity();
};

// Two sign-ins succeed: the device's own, taken from the config, and one sent by the platform. The
// two bad answers that follow must change nothing.
TEST_F(Sdk, SignsInThroughTheDevice) {
    folder.Write("config.json", R"({"Device": {"Account": "liu", "Sign": "s", "Channel": 5017}})");
    std::vector<std::string> logins;
    sdk.onLoginSuccess = [&](auto& name, auto& sign, auto&) { logins.push_back(name + "/" + sign); };
    sdk.init();
    sdk.Login();
    // The answer to Login arrives while frames run, not inside the call. Messages sent to the
    // receiver further down take effect at once.
    RunFrames(2);
    EXPECT_TRUE(sdk.checkAppUpdateResult);
    EXPECT_TRUE(sdk.IsNeedOrderID());

    // The JSON kinds are deliberately mixed. A quoted logintype becomes the number 1 and a numeric
    // sign becomes the text "7".
    receiver.Send("OnVxPlatformLoginSuc", R"({"logintype": "1", "username": "cao", "sign": 7, "time": 0})");
    // Text that is not JSON is passed over without an error, whereas the JSON object below, which
    // lacks sign and time, is logged as one. Neither reaches onLoginSuccess, and LoginType stays
    // 1.
    receiver.Send("OnLoginSuc", "not json");
    EXPECT_THAT(log.Errors(), ElementsAre());
    receiver.Send("OnLoginSuc", R"({"logintype": 2, "username": "sun"})");
    EXPECT_EQ(log.Errors().size(), 1u);
    EXPECT_THAT(logins, ElementsAre("liu/s", "cao/7"));
    EXPECT_EQ(sdk.LoginType, 1);
    EXPECT_EQ(sdk.channelUsername, "liu");
    log.Clear();
}

// The screens are reached through an entity named ScreenViewMgr, so that name is part of the
// contract. The back key arrives as the number 27, while a key without a mapping goes to errorShow
// under its own name.
TEST_F(Sdk, PassesKeysAndAccountChangesToTheScreens) {
    const Screens& screens = engine::Entity::Create("ScreenViewMgr").Add<Screens>();
    receiver.Send("OnKeyDownAndroid", "KEYCODE_BACK");
    receiver.Send("OnKeyDownAndroid", "KEYCODE_MENU");
    receiver.Send("OnUserSwitchAccount", "");
    receiver.Send("OnUserSwitchAccountSuc", R"({"logintype": 0, "username": "sun", "sign": "", "time": ""})");
    EXPECT_THAT(screens.heard, ElementsAre("27", "?KEYCODE_MENU", "logout", "sun"));
}

// Extras from data come before the fixed fields, whose order is fixed as well. Unset texts are
// written as null and unset numbers as 0. The user id set on the wrapper wins over the one in the
// request, so "other" gives way to "u1".
TEST_F(Sdk, WritesRequestsWithTheirExtrasFirst) {
    StartLua();
    EXPECT_EQ(Lua(R"(VxSDKWrapper.Instance.SDKUserID = "u1"
                     pay = PayParams()
                     pay.data:Put("note", "x")
                     pay.productId, pay.price, pay.sdkUserID = "p", 6, "other"
                     return pay:toJsonString())")
                  .Text(),
              R"({"note":"x","productId":"p","productName":null,"productFullName":null,"sdkUserID":"u1","price":6,)"
              R"("buyNum":0,"coinNum":0,"serverId":null,"serverName":null,"roleId":null,"roleName":null,)"
              R"("roleLevel":0,"vip":null,"extension":null})");
    // Neither call may raise an error into the script. Both the missing payment service and the
    // nil request end up in the log.
    Lua("VxSDKWrapper.Instance:Pay(pay)  VxSDKWrapper.Instance:Pay(nil)");
    EXPECT_THAT(log.Errors(),
                ElementsAre("Payment is not available on this device", "The pay params is null. pay failed."));
    log.Clear();

    // An extra under the key roleID makes writing fail with an exception, so no text with a
    // doubtful key leaves the game.
    UserExtraData report;
    report.data.Put("roleID", 1);
    EXPECT_THROW(report.toJsonString(), ArgumentException);
}

TEST_F(Sdk, HandsReceiptsAndRecordingsToScripts) {
    StartLua();
    // The recorder takes plain arguments without self. table.concat accepts only strings and
    // numbers, so a table passed in front would raise an error.
    Lua(R"(local function note(...) heard = table.concat({...}, " ") end
           VipSession = {validateReceipt = note}
           ChatSession = {speakTo = note})");
    // The receipt reaches the script in the order product, transaction, receipt, device, which is
    // not the order of the JSON. The numeric transaction id is accepted too.
    receiver.Send("OnPayPay",
                  R"({"devId": "d", "productId": "p", "transactionIdentifier": 5, "transactionReceipt": "r"})");
    // Three parts are one too few, as the receiver's name is missing, so speakTo is not called and
    // heard still holds the receipt.
    receiver.Send("OnVoiceUploadSuc", "url|3|Private");
    EXPECT_EQ(Lua("return heard").Text(), "p 5 r d");
    log.Clear();
    // With all four parts the last one becomes the first argument, the first two stay joined by
    // the bar as content, and the third becomes the channel. The quote in the text must come out
    // escaped, or the JSON would break.
    receiver.Send("OnVoiceUploadSuc", "a\"b|3|Private|guan");
    EXPECT_EQ(Lua("return heard").Text(),
              R"(guan {"attachs":[{"id":0,"content":[1]}],"type":4,"content":"a\"b|3","channel":"Private"})");
}

// Fields compare as numbers, so 9 is below 10, and a missing field ranks below a 0 that is written
// out. Leading zeros are lost when a version is printed. A single field, five fields, a sign or a
// letter is refused.
TEST(Version, ComparesFieldByField) {
    EXPECT_LT(Version::Parse("1.9.5"), Version::Parse("1.10"));
    EXPECT_LT(Version::Parse("1.4"), Version::Parse("1.4.0"));
    EXPECT_EQ(Version::Parse("1.04.2").ToString(), "1.4.2");
    for (const char* text : {"", "1", "1.x", "1.-2", "1.2.3.4.5"}) EXPECT_THROW(Version::Parse(text), FormatException);
}

class Notices : public test::AppTest {
protected:
    // Turns what the device currently holds into short lines, with delay and repetition in
    // seconds.
    static std::vector<std::string> Scheduled() {
        std::vector<std::string> lines;
        for (const auto& each : device::Notifications::Scheduled()) {
            lines.push_back(fmt::format("{} in {} every {}", each.id, each.delaySeconds, each.repeatSeconds));
        }
        return lines;
    }

    // Must stay above now and manager. Members are initialized in this order, and now has to be
    // read from the manual clock.
    ManualClock clock;
    const DateTime now = Clock::Now();
    NoticeManager manager;
};

// Notices are handed to the device on pause and withdrawn on return. A repeating notice whose time
// has passed moves to its next turn: 86400 - 100 = 86300 seconds for the daily one, and 0 for the
// weekly one that is due right now. A past notice without repetition is dropped.
TEST_F(Notices, AreWithTheDeviceOnlyWhileTheGameIsAway) {
    manager.add("1", "", "", now - 100s, NoticeIntervalUnit::Day);
    manager.add("2", "", "", now - 24h * 7, NoticeIntervalUnit::Week);
    manager.add("3", "", "", now - 1s, NoticeIntervalUnit::Zero);
    // The time already past is skipped. The first one left keeps the id 12 and the next goes out
    // as 112, since the device needs a separate id for each.
    manager.add("12", "", "", {now - 5s, now + 5s, now + 9s}, NoticeIntervalUnit::Zero);
    manager.scheduleRemoteNotification(R"([{"id": 7, "title": "", "message": "", "interval": null, "time": 30}])");
    manager.add("5", "", "", now + 1s, NoticeIntervalUnit::Zero);
    // Clearing removes notice 5 but leaves remote_7 alone, although it is named here.
    manager.clearLocalNotification({"5", "remote_7"});
    manager.onPause(true);
    EXPECT_THAT(Scheduled(), ElementsAre("1 in 86300 every 86400", "2 in 0 every 604800", "12 in 5 every 0",
                                         "112 in 9 every 0", "remote_7 in 30 every 0"));
    manager.onPause(false);
    EXPECT_THAT(Scheduled(), ElementsAre());
}

// With the dummy the notice is only written to the log. The time shown is the span from now, so 26
// hours and 3 seconds read as 1 day, 02:00:03.
TEST_F(Notices, GoOnlyToTheLogWithoutADevice) {
    NoticeManager logging(std::make_unique<NoticeImpDummy>());
    logging.add("4", "Feast", "Come", now + 26h + 3s, NoticeIntervalUnit::Week);
    logging.onPause(true);
    EXPECT_TRUE(log.Contains("Notice id:4 title:Feast message:Come time:1.02:00:03 interval:Week"));
    EXPECT_THAT(Scheduled(), ElementsAre());
}

TEST_F(Notices, AreReadBackWholeEvenAfterAnUnreadableOne) {
    manager.add("1", "over", "", now + 1s, NoticeIntervalUnit::Zero);
    manager.add("2", "午餐", "eat", {now + 1h, now + 2h}, NoticeIntervalUnit::Day, "info");
    manager.onPause(true);
    const std::string saved = engine::Preferences::GetString("LocalNotification");
    // Puts two bad entries, an object without most of its fields and a bare number, in front of
    // the saved ones. substr(1) drops the opening bracket, which the new text supplies.
    engine::Preferences::SetString("LocalNotification", R"([{"id": 9}, 4,)" + saved.substr(1));
    // Ten seconds later notice 1 has passed and does not repeat, so only notice 2 is expected
    // back. Its times read 01:00 and 02:00 because the clock starts at midnight.
    clock.Advance(10s);

    const NoticeManager restarted;
    ASSERT_THAT(restarted.notifications.Keys(), ElementsAre("2"));
    EXPECT_EQ(restarted.notifications.At("2").ToString(),
              R"({"id":"2","title":"午餐","message":"eat","time":["2020-01-01 01:00:00","2020-01-01 02:00:00"],)"
              R"("interval":1,"userinfo":"info"})");
    log.Clear();
}

}  // namespace
}  // namespace tarvex::app
