#include "platform/device/device.h"

#include <gmock/gmock.h>

#include "core/reflection/describe.h"
#include "core/util/clock.h"
#include "platform/device/channel_sdk.h"
#include "platform/device/crash_reporter.h"
#include "platform/device/debug_tools.h"
#include "platform/device/notifications.h"
#include "platform/device/register.h"
#include "platform/device/voice.h"
#include "platform/engine/input/input.h"
#include "platform/engine/scene/entity.h"
#include "platform/lua/lua_state.h"
#include "support/engine/engine_test.h"
#include "support/temp_folder.h"

namespace tarvex::device {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr const char* kMessages[] = {"OnCopyBytes",         "FileExported",        "OnError",
                                     "CheckUpdateComplete", "OnLoginSuc",          "OnUserLogout",
                                     "OnVoiceTips",         "OnVoicePlayComplete", "OnUserSwitchAccount"};

struct Listener : engine::Component {
    template <size_t... I>
    static void Describe(std::index_sequence<I...>) {
        Class<Listener, Component> description("Test.DeviceListener");
        (description.Method(kMessages[I], &Listener::Hear<I>), ...);
    }

    template <size_t I>
    void Hear(const std::string& text) {
        heard.push_back(std::string(kMessages[I]) + " " + text);
    }

    std::vector<std::string> heard;
};

class DeviceTest : public test::EngineTest {
protected:
    DeviceTest() {
        Listener::Describe(std::make_index_sequence<std::size(kMessages)>());
        Device::Configure({.dataFolder = disk.Path("data"),
                           .assetsFolder = disk.Path("assets"),
                           .configFile = disk.Write("app.json", R"({"Device": {"Account": "刘备", "Channel": 7}})")});
    }

    std::vector<std::string> HeardInNextFrame() {
        EXPECT_THAT(listener.heard, IsEmpty()) << "answers never come at once";
        RunFrames();
        return std::exchange(listener.heard, {});
    }

    test::TempFolder disk;
    Listener& listener = engine::Entity::Create("(singleton)").Add<Listener>();
};

TEST_F(DeviceTest, CopiesAssetsOntoTheStorageCardAndAnswersOnce) {
    disk.Write("assets/mpq/a.mpq", "12345");
    Device::CopyAsset("/sdcard/game", "mpq/a.mpq", "(singleton)");
    EXPECT_THAT(HeardInNextFrame(), ElementsAre("OnCopyBytes 5", "FileExported mpq/a.mpq"));
    EXPECT_THAT(HeardInNextFrame(), IsEmpty());
    EXPECT_EQ(disk.Read("data/sdcard/game/mpq/a.mpq"), "12345");
    EXPECT_EQ(Device::LocalPath("/sdcards/x"), "/sdcards/x");

    for (const char* path : {"missing.txt", "../app.json", "mpq/../../app.json"}) {
        Device::CopyAsset("/sdcard/game", path, "(singleton)");
        EXPECT_THAT(HeardInNextFrame(), ElementsAre(testing::AllOf(testing::StartsWith("OnError "), HasSubstr(path))));
        EXPECT_THROW(Device::AssetBytes(path), IOException);
    }
}

TEST_F(DeviceTest, SignsInWithTheConfiguredAccountAndOffersNoPayment) {
    const ManualClock clock(DateTime(1970, 1, 2));
    ChannelSdk::init();
    ChannelSdk::login();
    ChannelSdk::logout();
    EXPECT_THAT(
        HeardInNextFrame(),
        ElementsAre(
            HasSubstr("CheckUpdateComplete"),
            R"(OnLoginSuc {"logintype":0,"username":"刘备","channel_username":"刘备","sign":"","time":"86400"})",
            "OnUserLogout "));
    ChannelSdk::switchAccount();
    ChannelSdk::switchAccount();
    EXPECT_THAT(HeardInNextFrame(), ElementsAre("OnUserSwitchAccount ", HasSubstr("OnLoginSuc")));
    EXPECT_EQ(ChannelSdk::getChannel(), 7);
    EXPECT_THROW(ChannelSdk::showPayUI("{}"), NotSupportedException);

    disk.Write("app.json", R"({"Device": {"Channel": "seven"}})");
    EXPECT_THROW(ChannelSdk::getChannel(), FormatException);
}

TEST_F(DeviceTest, TapsAtAPointCountedFromTheTop) {
    ChannelSdk::TouchPosition("100", "20", "False");
    RunFrames();
    EXPECT_TRUE(engine::Input::PointerWentDown());
    EXPECT_EQ(engine::Input::PointerPosition(), engine::Vec2(100, 700));
    RunFrames();
    EXPECT_TRUE(engine::Input::PointerWentUp());
}

TEST_F(DeviceTest, EndsEveryVoiceRequestThatTheGameWaitsFor) {
    Voice::startRecording("World");
    Voice::stopRecording(false);
    Voice::stopRecording(true);
    Voice::startPlayVoice("hello.amr");
    Voice::startRecording("World");
    Voice::stopRecording(true);
    EXPECT_THAT(HeardInNextFrame(), ElementsAre("OnVoicePlayComplete hello.amr", HasSubstr("OnVoiceTips")));
}

TEST_F(DeviceTest, ServesScripts) {
    RegisterDeviceTypes();
    lua::LuaState lua;
    lua.BindClasses();
    lua.DoString(R"(Device.System.ClipboardText = "蜀"
        Device.Notifications.scheduleNotification("feast", "Noon", "Come and eat", 60, 0, nil))");
    EXPECT_EQ(Device::ClipboardText(), "蜀");
    EXPECT_EQ(Notifications::Scheduled().at(0).delaySeconds, 60);
    EXPECT_THROW(lua.DoString("Device.ChannelSdk.showPayUI('{}')"), lua::LuaException);
}

TEST_F(DeviceTest, KeepsOneNotificationForEachId) {
    Notifications::scheduleNotification("1", "Lunch", "", 60, 0, "");
    Notifications::scheduleNotification("2", "Arena", "", 60, 0, "");
    Notifications::scheduleNotification("1", "Dinner", "", 90, 86400, "");
    EXPECT_TRUE(Notifications::cancelNotification("2"));
    EXPECT_FALSE(Notifications::cancelNotification("2"));
    EXPECT_THAT(Notifications::Scheduled(), ElementsAre(testing::Field(&ScheduledNotification::title, "Dinner")));
}

TEST_F(DeviceTest, AppendsErrorReportsWithTheirCircumstances) {
    CrashReporter::SetUserId("liu");
    CrashReporter::ReportException("timed out", "a.mpq");
    CrashReporter::SetSceneValue("State", "StateLogin");
    CrashReporter::ReportException("refused", "b.mpq");
    EXPECT_EQ(File::ReadAllText(CrashReporter::ReportFile()),
              "a.mpq: timed out [user=liu]\nb.mpq: refused [user=liu State=StateLogin]\n");
}

TEST_F(DeviceTest, ReportsStorageMemoryAndTheClipboard) {
    EXPECT_GT(Device::FreeBytes("/sdcard/not/there/yet"), 0);
    EXPECT_EQ(Device::TotalBytes("/sdcard/not/there/yet"), std::filesystem::space(disk.Path()).capacity);

    const MemoryInfo memory = DebugTools::GetMemoryInfo();
    EXPECT_GT(memory.currAppMemory, 1000);
    EXPECT_LT(memory.usedMemory, memory.totalMemory);

    Device::SetClipboardText("兑换码");
    EXPECT_EQ(Device::ClipboardText(), "兑换码");
}

}  // namespace
}  // namespace tarvex::device
