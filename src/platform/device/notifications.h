#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace tarvex::device {

struct ScheduledNotification {
    std::string id;
    std::string title;
    std::string message;
    int64_t delaySeconds = 0;
    int64_t repeatSeconds = 0;
    std::string userInfo;
};

/// Stands in for the phone's notification service: it keeps the schedule, and shows nothing. Frame thread only.
class Notifications {
public:
    /// Replaces one with the same id. False for a negative time.
    static bool scheduleNotification(std::string id, std::string title, std::string message, int64_t delaySeconds,
                                     int64_t repeatSeconds, std::string userInfo);
    /// False if there is none with that id.
    static bool cancelNotification(const std::string& id);

    /// Oldest first.
    static const std::vector<ScheduledNotification>& Scheduled();
};

}  // namespace tarvex::device
