/*
 * Keeps the scheduled notifications in one shared list, in the order in which they were added.
 * Scheduling removes an entry with the same id before it appends, so an id occurs at most once and
 * a replaced entry moves to the end.
 */
#include "platform/device/notifications.h"

#include "core/util/singleton.h"

namespace tarvex::device {
namespace {

std::vector<ScheduledNotification>& Schedule() {
    return Singleton<std::vector<ScheduledNotification>>::Get();
}

}  // namespace

bool Notifications::scheduleNotification(std::string id, std::string title, std::string message, int64_t delaySeconds,
                                         int64_t repeatSeconds, std::string userInfo) {
    if (delaySeconds < 0 || repeatSeconds < 0) return false;
    cancelNotification(id);
    Schedule().push_back(
        {std::move(id), std::move(title), std::move(message), delaySeconds, repeatSeconds, std::move(userInfo)});
    return true;
}

bool Notifications::cancelNotification(const std::string& id) {
    // The id is captured by copy, since the caller's reference may point into an entry that the
    // erasing moves.
    return std::erase_if(Schedule(), [id](const ScheduledNotification& each) { return each.id == id; }) > 0;
}

const std::vector<ScheduledNotification>& Notifications::Scheduled() {
    return Schedule();
}

}  // namespace tarvex::device
