#pragma once

#include <functional>
#include <string>

#include "core/util/bytes.h"
#include "core/util/routine.h"
#include "platform/widgets/buttons.h"
#include "ui/widgets/control.h"
#include "ui/widgets/input.h"
#include "ui/widgets/manager.h"

namespace tarvex::game {

/// A load test of the service that validates battle reports: it posts one report many times, all at once or one after
/// another, and times the answers. Frame thread only.
class ReportPanel : public ui::WgtExtraWidget {
public:
    using Input = engine::Handle<ui::WgtExtraInput>;
    using Button = engine::Handle<ui::WgtExtraControl>;
    using Sender = ui::WgtExtraControl*;
    /// Gets the seconds that the request has taken, and the answer.
    using ReplyHandler = std::function<void(float dealTime, const std::string& result)>;

    // From the template.
    /// The whole address of the service.
    Input inputIP;
    /// The report's file, from the panel's own folder.
    Input inputReportName;
    Input inputCount;
    engine::Handle<widgets::Label> labelError;
    Button btnTest, btnTestNext;
    /// On for all at once.
    engine::Handle<widgets::Toggle> toggleSynic;

    static void Describe();

    void starting() override;
    /// Fills the inputs with the saved texts, or else saves theirs. Empty texts change nothing.
    void AutoSaveFillData(bool isFill);

    /// Starts a run, and ends the one before.
    void OnBtnTest(Sender);
    /// The same with the next of the reports that are numbered like "battle_7".
    void OnBtnTestNext(Sender);

    /// One request, for `StartRoutine` of this component.
    Routine ReportValidate(ReplyHandler callback);
    /// Takes the answer to a request of the run: sends the next, or sums up.
    void AsynicDeal(float dealTime, const std::string& result);

protected:
    ReportPanel(const char* folder, bool logsTimes) : folder_(folder), logsTimes_(logsTimes) {}

private:
    void SendNext();
    void SumUp(const std::string& lastResult);
    void ReadPrefix();

    const char* const folder_;
    const bool logsTimes_;

    // The run.
    std::string address_;
    Bytes reportBytes_;
    int count_ = 0;
    int sent_ = 0;
    int replies_ = 0;
    double startTime_ = 0;
    float minDealTime_ = 0;
    float maxDealTime_ = 0;
    float totalTime_ = 0;

    /// The report's name without its number.
    std::string prefix_;
    int64_t index_ = 0;
};

class PanelGenerateReport final : public ReportPanel {
public:
    PanelGenerateReport() : ReportPanel("./reports/", /*logsTimes=*/true) {}
    /// The panel that is showing, or else a new one. Null when the template is missing.
    static PanelGenerateReport* Show();
};

class PanelReportPressTest final : public ReportPanel {
public:
    PanelReportPressTest() : ReportPanel("./", /*logsTimes=*/false) {}
    /// The panel that is showing, or else a new one. Null when the template is missing.
    static PanelReportPressTest* Show();
};

}  // namespace tarvex::game
