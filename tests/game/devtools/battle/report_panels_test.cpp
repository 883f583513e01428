/*
 * Fills in the report panels as a user would and checks what they post and what they say
 * afterwards. A local HTTP server plays the service: its handler keeps each body in bodies and
 * replies with answer, or holds the reply back while isSilent is set. Handlers run on the server's
 * threads and share these members through mutex, while the test thread has to keep running frames
 * for the panel to get on.
 */
#include "game/devtools/battle/report_panels.h"

#include <condition_variable>
#include <filesystem>
#include <mutex>

#include "../tools_fixture.h"
#include "core/io/file.h"
#include "game/data/setting_data.h"
#include "platform/engine/services/web_request.h"
#include "support/http/serving.h"
#include "support/temp_folder.h"

namespace tarvex::test {
namespace {

using game::PanelGenerateReport;
using game::PanelReportPressTest;
using testing::ElementsAre;
using testing::HasSubstr;

/// The panels read below the working folder.
class WorkingFolder {
public:
    WorkingFolder() { std::filesystem::current_path(folder_.Path("")); }
    ~WorkingFolder() { std::filesystem::current_path(before_); }

private:
    // Declared first, so it notes the old folder before the constructor's body changes it. The
    // destructor goes back there before folder_ is destroyed, so the process never stands in a
    // folder that is gone.
    const std::filesystem::path before_ = std::filesystem::current_path();
    TempFolder folder_;
};

class ReportPanels : public ToolsTest {
protected:
    ReportPanels() {
        service.Post("/validate", [this](const auto& request, auto& reply) {
            std::unique_lock lock(mutex);
            bodies.push_back(request.body);
            // The wait gives up the mutex, so a second request can still come in and be noted
            // while the first is held.
            released.wait(lock, [this] { return !isSilent; });
            reply.set_content(answer, "application/json");
        });
        serving.emplace(service);
        MakeWidgetRoot();
    }
    // Wakes the handlers that still hold a reply. This runs before the members are destroyed, so a
    // handler can finish while the mutex and the condition still exist.
    ~ReportPanels() override {
        const std::lock_guard lock(mutex);
        isSilent = false;
        released.notify_all();
    }

    void Fill(const char* input, const std::string& text) { Widget(input).Get<ui::WgtExtraInput>()->SetText(text); }
    void Fill(const std::string& url, const std::string& report, const std::string& count) {
        Fill("Address", url);
        Fill("Report", report);
        Fill("Requests", count);
    }
    std::string Report() { return Widget("Report").Get<ui::WgtExtraInput>()->text(); }
    /// Until the panel sums up. Gives all that it says.
    std::string AwaitSummary() {
        // Real time, as the reply comes from another thread and not from the frames. A summary
        // left over from an earlier run would end the wait at once, so a press of Test has to
        // replace that text first.
        const auto deadline = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        while (!Contains(TextOf("Result"), "执行结果")) {
            if (std::chrono::steady_clock::now() > deadline) throw Exception("No summary: " + TextOf("Result"));
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            RunFrames();
        }
        return TextOf("Result");
    }

    WorkingFolder files;
    std::mutex mutex;
    std::condition_variable released;
    std::vector<std::string> bodies;
    std::string answer = R"({"result": "fair", "reason": null})";
    bool isSilent = false;
    httplib::Server service;
    // Declared after service, so it is destroyed before the server it refers to.
    std::optional<Serving> serving;
};

TEST_F(ReportPanels, PostAReportAsOftenAsAskedAndSumUpOnce) {
    // The length is given because the text holds a zero byte: 8 letters, the zero and 0xFF make 10
    // bytes. 10 / 1024 is the 0.00977KB expected below.
    const std::string report("a report\0\xFF", 10);
    File::WriteAllText("battle", report);
    PanelReportPressTest::Show();
    RunFrames();
    for (const bool atOnce : {false, true}) {
        SCOPED_TRACE(atOnce);
        if (atOnce) TapWidget("AtOnce");
        Fill(serving->Url("/validate"), "battle", "3");
        TapWidget("Test");
        EXPECT_THAT(AwaitSummary(), testing::StartsWith("战报大小:0.00977KB\n执行结果:fair,\n总时间:"));
        // Leaves time for a second summary to appear. One summary splits the text into 2 parts,
        // two would make 3.
        RunFrames(20);
        EXPECT_EQ(Split(TextOf("Result"), "执行结果").size(), 2u);
        EXPECT_THAT(std::exchange(bodies, {}), ElementsAre(report, report, report));
    }
    // A reply that is not JSON leaves the result empty, but the run must still sum up.
    answer = "[broken";
    TapWidget("Test");
    EXPECT_THAT(AwaitSummary(), HasSubstr("执行结果:,\n"));
    log.Clear();
}

TEST_F(ReportPanels, EndTheRunWhenTheServiceIsDownOrSilent) {
    File::WriteAllText("battle", "a report");
    PanelReportPressTest::Show();
    RunFrames();
    for (const bool atOnce : {false, true}) {
        SCOPED_TRACE(atOnce);
        if (atOnce) TapWidget("AtOnce");
        // Counts on nothing listening at port 1, so that the connection fails.
        Fill("http://127.0.0.1:1/", "battle", "3");
        TapWidget("Test");
        EXPECT_THAT(AwaitSummary(), HasSubstr("connect"));
    }
    // No request has reached the server in this test yet, so no handler reads the flag at the same
    // time.
    isSilent = true;
    // One second keeps the test short. The value is static and would last into later tests, so it
    // is put back below.
    const auto usual = engine::WebRequest::patienceSeconds.exchange(1);
    Fill(serving->Url("/validate"), "battle", "2");
    TapWidget("Test");
    EXPECT_THAT(AwaitSummary(), HasSubstr("Timeout"));
    engine::WebRequest::patienceSeconds = usual;
    log.Clear();
}

TEST_F(ReportPanels, StepThroughNumberedReportsAndRefuseWhatCannotRun) {
    PanelGenerateReport::Show();
    RunFrames();
    // Reads the result right after the press, without AwaitSummary, as a refused press starts no
    // run.
    const auto refused = [&](const char* report, const char* count, const char* button) {
        Fill(serving->Url("/validate"), report, count);
        TapWidget(button);
        return TextOf("Result");
    };
    // A name without a number steps to number 0. Next also tries the report it arrives at, which
    // does not exist here.
    EXPECT_THAT(refused("battle", "1", "Next"), HasSubstr("reports/battle_0"));
    EXPECT_THAT(refused("battle_7", "1", "Test"), HasSubstr("reports/battle_7"));
    for (const char* next : {"battle_8", "battle_9"}) {
        TapWidget("Next");
        EXPECT_EQ(Report(), next);
    }
    refused("battle_007", "1", "Test");
    // This report exists, so the count alone is left as a reason to refuse.
    File::WriteAllText("reports/battle_00_8", "a report");
    for (const char* count : {"0", "-3", "many", ""}) {
        EXPECT_THAT(refused("battle_00_8", count, "Test"), HasSubstr("at least 1")) << count;
    }
    RunFrames(5);
    EXPECT_TRUE(bodies.empty());
    // A refused count must not be stored as the one to offer next time.
    EXPECT_EQ(data::SettingData::Instance().GetStringKeyValue("inputCount"), "");
    TapWidget("Close");
    EXPECT_FALSE(engine::Entity::Find("PanelGenerateReport"));
    log.Clear();
}

}  // namespace
}  // namespace tarvex::test
