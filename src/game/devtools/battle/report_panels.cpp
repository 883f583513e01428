#include "game/devtools/battle/report_panels.h"

#include <filesystem>

#include "app/util/string_utils.h"
#include "core/io/file.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_members.h"
#include "core/text/dict_param.h"
#include "core/text/number_text.h"
#include "game/data/setting_data.h"
#include "platform/engine/services/web_request.h"
#include "platform/engine/time.h"
#include "platform/engine/waits.h"

namespace tarvex::game {
namespace {

using app::StringExtensions;
using data::SettingData;
using engine::Time;

/// Each has a thread and a copy of the report.
constexpr int kMostAtOnce = 64;

template <class T>
void DescribePanel(const char* name) {
    Class<T, ReportPanel>(name).StaticMethod("Show", &T::Show);
}

}  // namespace

PanelGenerateReport* PanelGenerateReport::Show() {
    return ui::WgtExtraPanel<PanelGenerateReport>::CreateShow(true, "PanelGenerateReport");
}

PanelReportPressTest* PanelReportPressTest::Show() {
    return ui::WgtExtraPanel<PanelReportPressTest>::CreateShow(true, "PanelReportPressTest");
}

void ReportPanel::Describe() {
    using T = ReportPanel;
    Class<T, WgtExtraWidget> panel("ReportPanel");
    panel.Abstract();
    TARVEX_WITH_FIELDS(panel, T, inputIP, inputReportName, inputCount, labelError, btnTest, btnTestNext, toggleSynic);
    panel TARVEX_METHODS(T, AutoSaveFillData, OnBtnTest, OnBtnTestNext, AsynicDeal)
        .Method("ReportValidate",
                [](T& self, ReplyHandler callback) { self.StartRoutine(self.ReportValidate(std::move(callback))); });
    DescribePanel<PanelGenerateReport>("PanelGenerateReport");
    DescribePanel<PanelReportPressTest>("PanelReportPressTest");
}

void ReportPanel::starting() {
    WgtExtraWidget::starting();
    AutoSaveFillData(/*isFill=*/true);
    btnTest->clickCallbacks.Add([this](Sender sender) {
        OnBtnTest(sender);
        ReadPrefix();
    });
    btnTestNext->clickCallbacks.Add([this](Sender sender) { OnBtnTestNext(sender); });
}

void ReportPanel::AutoSaveFillData(bool isFill) {
    SettingData& settings = SettingData::Instance();
    for (const auto& [key, input] :
         {std::pair("inputIP", inputIP), {"inputReportName", inputReportName}, {"inputCount", inputCount}}) {
        const std::string text = isFill ? settings.GetStringKeyValue(key) : input->text();
        if (text.empty()) continue;
        isFill ? input->SetText(text) : settings.SetStringKeyValue(key, text);
    }
}

// ---- A run

void ReportPanel::OnBtnTest(Sender) try {
    StopRoutines();
    startTime_ = Time::RealNow();
    sent_ = replies_ = 0;
    address_ = inputIP->text();
    reportBytes_ = File::ReadAllBytes(std::filesystem::absolute(folder_ + inputReportName->text()));
    labelError->Text = "战报大小:" + StringExtensions::ToKB(static_cast<int64_t>(reportBytes_.size()));
    EngineLog::Error(labelError->Text);
    count_ = StringExtensions::ParseToInt(inputCount->text());
    if (count_ < 1) throw ArgumentException("The number of requests must be at least 1");
    AutoSaveFillData(/*isFill=*/false);
    const int atOnce = toggleSynic->IsOn() ? std::min(count_, kMostAtOnce) : 1;
    while (sent_ < atOnce) SendNext();
} catch (const std::exception& error) {
    labelError->Text = error.what();
    EngineLog::Error(labelError->Text);
}

void ReportPanel::SendNext() {
    ++sent_;
    StartRoutine(ReportValidate([this](float dealTime, const std::string& result) { AsynicDeal(dealTime, result); }));
}

Routine ReportPanel::ReportValidate(ReplyHandler callback) {
    const double start = Time::RealNow();
    Ref<engine::WebRequest> request = engine::WebRequest::Post(address_, reportBytes_);
    co_await engine::WaitFor(request);

    const auto error = request->Error();
    const std::string result = request->Text();
    request = nullptr;
    EngineLog::Error(result);
    if (error) EngineLog::Error(labelError->Text = *error);
    const auto dealTime = static_cast<float>(Time::RealNow() - start);
    if (logsTimes_) EngineLog::Error(ToText(dealTime));
    callback(dealTime, result);
}

void ReportPanel::AsynicDeal(float dealTime, const std::string& result) {
    const bool isFirst = replies_++ == 0;
    totalTime_ = isFirst ? dealTime : totalTime_ + dealTime;
    minDealTime_ = isFirst ? dealTime : std::min(minDealTime_, dealTime);
    maxDealTime_ = isFirst ? dealTime : std::max(maxDealTime_, dealTime);
    if (sent_ < count_) SendNext();
    if (replies_ == count_) SumUp(result);
}

void ReportPanel::SumUp(const std::string& lastResult) {
    const auto dealAllTime = static_cast<float>(Time::RealNow() - startTime_);
    const auto count = static_cast<float>(count_);
    const DictParam reply(lastResult);
    labelError->Text += FormatText(
        "\n执行结果:{5}\n总时间:{0}秒\n平均时间:{1}秒\n最小处理时间:{2}秒\n最大处理时间:{3}秒\n平均处理时间;{4}秒 ",
        dealAllTime, dealAllTime / count, minDealTime_, maxDealTime_, totalTime_ / count,
        reply.GetString("result") + "," + reply.GetString("reason"));
    if (!toggleSynic->IsOn()) EngineLog::Error(ToText(dealAllTime));
}

// ---- Numbered reports

void ReportPanel::ReadPrefix() {
    prefix_ = inputReportName->text();
    int32_t number = 0;
    if (StringExtensions::TryGetSurfixNum(prefix_, number)) prefix_.resize(prefix_.size() - NumberText(number).size());
    index_ = number;
    if (!prefix_.ends_with('_')) prefix_ += '_';
}

void ReportPanel::OnBtnTestNext(Sender sender) {
    prefix_.empty() ? ReadPrefix() : void(++index_);
    inputReportName->SetText(prefix_ + NumberText(index_));
    OnBtnTest(sender);
}

}  // namespace tarvex::game
