/*
 * Keeps a user id and a set of key-value pairs in one shared record, and appends them with each
 * reported error as one line of a log file in the data folder. The setters only change the record;
 * a report reads it as it stands at that moment. One mutex guards both the record and the writing,
 * so lines from different threads do not mix.
 */
#include "platform/device/crash_reporter.h"

#include <filesystem>
#include <map>
#include <mutex>

#include <fmt/format.h>

#include "core/io/file.h"
#include "core/log/engine_log.h"
#include "core/util/singleton.h"
#include "platform/device/device.h"

namespace tarvex::device {
namespace {

struct Circumstances {
    std::string userId;
    std::map<std::string, std::string> sceneValues;
};

std::mutex mutex;

}  // namespace

void CrashReporter::SetUserId(std::string id) {
    const std::scoped_lock lock(mutex);
    Singleton<Circumstances>::Get().userId = std::move(id);
}

void CrashReporter::SetSceneValue(const std::string& key, std::string value) {
    const std::scoped_lock lock(mutex);
    Singleton<Circumstances>::Get().sceneValues[key] = std::move(value);
}

void CrashReporter::ReportException(std::string_view error, std::string_view message) {
    CatchAndLog("CrashReporter", [&] {
        const std::scoped_lock lock(mutex);
        const Circumstances& now = Singleton<Circumstances>::Get();
        std::string line = fmt::format("{}: {} [user={}", message, error, now.userId);
        // The map is ordered, so pairs come out sorted by key: "Boom: E [user=7 area=2 level=3"
        // before the bracket is closed.
        for (const auto& [key, value] : now.sceneValues) line += fmt::format(" {}={}", key, value);

        std::filesystem::create_directories(Device::DataFolder());
        FileStream file(ReportFile(), FileMode::Append);
        file.Write(AsBytes(line + "]\n"));
        file.Flush();
    });
}

std::string CrashReporter::ReportFile() {
    return Device::DataFolder() + "/error_reports.log";
}

}  // namespace tarvex::device
