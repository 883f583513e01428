#pragma once

#include <string>
#include <string_view>

namespace tarvex::device {

/// Stands in for a crash-reporting service. Nothing leaves the machine: each report is a line of a file in the data
/// folder, with the user and the scene values of that moment. Any thread may call it.
class CrashReporter {
public:
    static void SetUserId(std::string id);
    static void SetSceneValue(const std::string& key, std::string value);
    /// A report that cannot be written is logged and dropped.
    static void ReportException(std::string_view error, std::string_view message);

    static std::string ReportFile();
};

}  // namespace tarvex::device
