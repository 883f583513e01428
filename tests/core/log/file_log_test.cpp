/*
 * Drives the HTML log file through its life: entries are buffered, written to a file in a folder
 * per day, split by size and date, and cleaned up by age. The log is a singleton with static
 * settings, so the fixture switches it on and points it to a temporary folder before first use,
 * then resets it afterwards. A manual clock decides the names of files and folders.
 */
#include "core/log/file_log.h"

#include <gmock/gmock.h>

#include "core/util/clock.h"
#include "core/util/singleton.h"
#include "support/log_capture.h"
#include "support/temp_folder.h"

namespace tarvex {
namespace {

using namespace std::chrono_literals;
using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;

class FileLogTest : public testing::Test {
protected:
    static constexpr const char* kFile = "Log/2026-12-18/LOG(14-05).html";

    FileLogTest() {
        FileLog::IsOn = true;
        FileLog::SetCacheFolder(folder.Path());
    }
    ~FileLogTest() override {
        // Runs while the clock and the folder still exist, since members are destroyed only after
        // this body. The next test then starts with a new log.
        ResetSingletons();
        FileLog::IsOn = false;
    }

    bool Exists(const char* name) const { return std::filesystem::exists(folder.Path(name)); }

    test::TempFolder folder;
    // 06:05:09 with an offset of 8 hours gives 14:05:09 local time, hence LOG(14-05) in kFile.
    ManualClock clock{DateTime(2026, 12, 18, 6, 5, 9) + 123456us, 8h};
};

TEST_F(FileLogTest, WritesAnEscapedDocumentWhenItEnds) {
    int checks = 0;
    FileLog::SetListenCheck([&] { ++checks; });
    FileLog::Log("LOG", FileLog::Level::E, "<t>", "a & <script>", "f<int>");
    FileLog::Log("plain");
    // Short entries stay in memory, so there is no file until End writes it.
    EXPECT_FALSE(Exists(kFile));
    FileLog::FLog().End();
    FileLog::Log("too late");

    const std::string html = folder.Read(kFile);
    EXPECT_THAT(html, StartsWith("\r\n<html>\r\n"));
    EXPECT_THAT(
        html, HasSubstr("<div class='item'>\r\n<div class='time'>14:05:09:1234</div>\r\n<div class='level'>E</div>\r\n"
                        "<div class='tag'>&lt;t&gt;</div>\r\n<div class='content'>a &amp; &lt;script&gt;</div>\r\n"
                        "<div class='from'>f&lt;int&gt;</div>\r\n</div>\r\n"));
    EXPECT_THAT(
        html,
        HasSubstr(
            "NOTAG</div>\r\n<div class='content'>plain</div>\r\n<div class='from'>[FILE:file_log_test.cpp][METHOD:"));
    EXPECT_THAT(html, EndsWith("</html>\r\n    "));
    // The check runs once per accepted entry. The one after End is dropped and does not count.
    EXPECT_EQ(checks, 2);
}

TEST_F(FileLogTest, StaysOffWhenItWasOffAtFirstUse) {
    FileLog::IsOn = false;
    FileLog::Log("first");
    // The switch is read once, when the log is first used. The long entry would otherwise be
    // written at once, so a missing folder shows that the log stayed off.
    FileLog::IsOn = true;
    FileLog::Log(std::string(10'000, 'x'));
    EXPECT_FALSE(Exists("Log"));
}

TEST_F(FileLogTest, StartsANewFileAtTwentyKiBAndANewFolderAtMidnight) {
    const std::string longEntry(10'000, 'x');
    // Asks for the name at 14:05. The entry a minute later still goes to that file.
    FileLog::FLog().LogName();
    clock.Advance(1min);
    // 20479 is one byte below 20 KiB, so the next entry is still appended and takes the file past
    // the limit. Only the entry after that opens a new file.
    folder.Write(kFile, std::string(20'479, ' '));
    FileLog::Log(longEntry);
    EXPECT_GT(folder.Read(kFile).size(), 30'000u);

    FileLog::Log(longEntry);
    EXPECT_THAT(folder.Read("Log/2026-12-18/LOG(14-06).html"), StartsWith("\r\n<html>"));

    // Local time is now 02:06 on the next day. The folder changes, but the file keeps the name
    // LOG(14-06).
    clock.Advance(12h);
    FileLog::Log(longEntry);
    EXPECT_TRUE(Exists("Log/2026-12-19/LOG(14-06).html"));
}

TEST_F(FileLogTest, KeepsOnlyTodayAndYesterday) {
    // The last of these has the same day of the month as today, so it would survive if only day
    // numbers were compared.
    for (const char* day : {"2026-12-17", "2026-12-16", "2026-11-18"})
        folder.Write(std::string("Log/") + day + "/old.html", "");
    // First use alone triggers the cleaning; no entry is needed.
    FileLog::FLog();
    EXPECT_TRUE(Exists("Log/2026-12-17"));
    EXPECT_FALSE(Exists("Log/2026-12-16") || Exists("Log/2026-11-18"));
}

TEST_F(FileLogTest, KeepsEntriesThatItCouldNotWrite) {
    const test::LogCapture log;
    // A folder in place of the file makes the write fail. The entry must stay in the buffer until
    // the folder is gone and a later write succeeds.
    std::filesystem::create_directories(folder.Path(kFile));
    FileLog::Log("precious");
    FileLog::FLog().Write("LOG");
    EXPECT_TRUE(log.Contains("WriteLog:"));

    std::filesystem::remove(folder.Path(kFile));
    FileLog::FLog().WriteBuffer();
    EXPECT_THAT(folder.Read(kFile), HasSubstr("precious"));
}

}  // namespace
}  // namespace tarvex
