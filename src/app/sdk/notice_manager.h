#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/text/json_value.h"
#include "core/util/date_time.h"

namespace tarvex::app {

/// How often a notification comes again; `Zero` for never.
enum class NoticeIntervalUnit : int32_t { Zero, Day, Week };

/// A message that the device shows, at one or more local times, while the game is not in front.
struct Notification {
    /// With `isNew`, "time" counts seconds from now. Throws for a missing key or a bad time.
    static Notification ParseJson(const Value& jsmap, bool isNew);
    static Notification Parse(std::string_view js, bool isNew);

    Value ToJson() const;
    std::string ToString() const;

    std::string id;
    std::optional<std::string> title;
    std::optional<std::string> message;
    std::vector<DateTime> time;
    NoticeIntervalUnit interval = NoticeIntervalUnit::Zero;
    std::optional<std::string> userinfo;
};

/// By id.
using NoticeMap = HashMap<std::string, Notification>;

/// Whatever shows notifications while the game is away.
class INoticeImp {
public:
    virtual ~INoticeImp() = default;

    /// `time` counts seconds from now.
    virtual void schedule(const std::string& id, const std::string& title, const std::string& message, int64_t time,
                          NoticeIntervalUnit interval, const std::string& userinfo) = 0;
    /// Takes back every time of each of these.
    virtual void cancelAll(const NoticeMap& notices) = 0;
};

/// The device's notification service.
class NoticeImpAndroid final : public INoticeImp {
public:
    void schedule(const std::string& id, const std::string& title, const std::string& message, int64_t time,
                  NoticeIntervalUnit interval, const std::string& userinfo) override;
    void cancelAll(const NoticeMap& notices) override;
};

/// Only logs what would be shown.
class NoticeImpDummy final : public INoticeImp {
public:
    void schedule(const std::string& id, const std::string& title, const std::string& message, int64_t time,
                  NoticeIntervalUnit interval, const std::string& userinfo) override;
    void cancelAll(const NoticeMap& /*notices*/) override {}
};

/// Keeps the game's local notifications. They are handed to the device, and saved, only when the application goes to
/// the background, and are taken back when it returns. Frame thread only.
class NoticeManager {
public:
    static NoticeManager& Instance();
    static int64_t intervalUnit2Second(NoticeIntervalUnit intervalUnit);

    explicit NoticeManager(std::unique_ptr<INoticeImp> imp = std::make_unique<NoticeImpAndroid>());

    /// Replaces one with the same id.
    void add(const std::string& id, std::string title, std::string message, std::vector<DateTime> time,
             NoticeIntervalUnit interval, std::string userinfo = {});
    void add(const std::string& id, std::string title, std::string message, DateTime time, NoticeIntervalUnit interval,
             std::string userinfo = {});
    void update(const std::string& id, std::string title, std::string message);
    void remove(const std::string& id) { notifications.Remove(id); }
    /// Removes those listed, but none of the server's.
    void clearLocalNotification(const std::vector<std::string>& removeKeys);
    /// Replaces the server's notifications, whose ids begin with "remote_", by those of a JSON array.
    void scheduleRemoteNotification(std::string_view msgs);

    void onPause(bool pause);

    NoticeMap notifications;

private:
    void Load();
    void Save() const;
    void schedule(const Notification& notification) const;

    std::unique_ptr<INoticeImp> imp_;
};

}  // namespace tarvex::app
