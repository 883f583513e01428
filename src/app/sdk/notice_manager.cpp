/*
 * Holds notifications in a map by id and passes them to a platform implementation when the
 * application pauses. Adding, updating and removing change only the map; onPause(true) schedules
 * each future time and saves the list as JSON in the preferences, and onPause(false) cancels them.
 * The constructor loads the saved list, dropping what is over. Notifications from the server share
 * the map and are told apart by an id prefix. PlatformId ties scheduling and cancelling together,
 * since both must arrive at the same ids.
 */
#include "app/sdk/notice_manager.h"

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/convert.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/clock.h"
#include "core/util/singleton.h"
#include "platform/device/notifications.h"
#include "platform/engine/services/preferences.h"

namespace tarvex::app {
namespace {

using std::chrono::seconds;

// Save and Load must use the same key, or the stored list is not found again.
constexpr const char* kPreferenceKey = "LocalNotification";
constexpr const char* kRemotePrefix = "remote_";
/// Each further time of a notification has an id that is higher by this.
constexpr int64_t kIdStep = 100;

// One notification can have several times, and each needs an id of its own. Id "7" gives "7",
// "107", "207"; id "remote_7" is no number and gives "remote_7", "remote_7#1", "remote_7#2".
std::string PlatformId(const std::string& id, size_t nthTime) {
    if (const std::optional<int32_t> number = TryParse<int32_t>(id)) {
        return NumberText(*number + kIdStep * static_cast<int64_t>(nthTime));
    }
    return nthTime == 0 ? id : fmt::format("{}#{}", id, nthTime);
}

/// The reverse of `DateTime::ToString`.
DateTime ParseTime(const Value& text) {
    std::vector<int> fields;
    for (const std::string& piece : SplitAny(text.ToString(), "-/ :")) fields.push_back(Parse<int>(piece));
    // Year, month, day, hour, minute and second are all required; a date alone has three fields
    // and throws.
    if (fields.size() != 6) throw FormatException("\"" + text.ToString() + "\" is not a date and time");
    return {fields[0], fields[1], fields[2], fields[3], fields[4], fields[5]};
}

std::vector<DateTime> ParseTimes(const Value& time, bool isNew) {
    // A new notification carries one number: 3600 means an hour from now. Otherwise the value is a
    // date text or a list of them, and a single text is treated as a list of one.
    if (isNew) return {Clock::Now() + seconds(time.As<int32_t>())};
    const JsonList* list = time.To<JsonList>();
    std::vector<DateTime> times;
    for (const Value& text : list ? *list : JsonList{time}) times.push_back(ParseTime(text));
    return times;
}

std::optional<std::string> TextOrNone(const Value& value) {
    // A value of another type, such as a number, counts as none and is not converted.
    if (value.IsNull() || value.GetType().Kind() != TypeKind::Text) return std::nullopt;
    return value.Text();
}

/// The elements of a JSON array that can be read. The others are logged.
std::vector<Notification> ParseList(std::string_view json, bool isNew) {
    std::vector<Notification> readable;
    // Text that is not JSON, or is not an array, ends up as an empty list without an error.
    const Value parsed = ParseJson(json).value_or(Value());
    const JsonList* elements = parsed.To<JsonList>();
    for (const Value& element : elements ? *elements : JsonList()) {
        try {
            readable.push_back(Notification::ParseJson(element, isNew));
        } catch (const Exception& error) {
            EngineLog::Error(error.what());
        }
    }
    return readable;
}

bool IsOver(const Notification& notification) {
    // A repeating notification is not over however old its time is, since DelayUntil can still
    // find its next turn.
    return notification.interval == NoticeIntervalUnit::Zero &&
           (notification.time.empty() || notification.time.front() < Clock::Now());
}

/// The seconds until it next comes round; none when it never does.
std::optional<int64_t> DelayUntil(DateTime time, int64_t period) {
    const int64_t delay = std::chrono::duration_cast<seconds>(time - Clock::Now()).count();
    if (delay >= 0) return delay;
    if (period == 0) return std::nullopt;
    // With a daily period of 86400, a time 90000 s ago leaves a remainder of 3600, so the next
    // turn is in 82800 s. The outer remainder matters for exact multiples: 86400 s ago gives 0,
    // due now, and not a whole day later.
    return (period - -delay % period) % period;
}

/// "02:03:04", or "1.02:03:04" with days.
std::string SpanText(int64_t totalSeconds) {
    const auto days = std::chrono::duration_cast<std::chrono::days>(seconds(totalSeconds));
    // What is left after the days is under 24 hours, so it can be formatted as a time of day
    // counted from the epoch's midnight.
    const std::string rest = (DateTime::UnixEpoch() + (seconds(totalSeconds) - days)).ToString("HH:mm:ss");
    return days.count() == 0 ? rest : fmt::format("{}.{}", days.count(), rest);
}

std::string IntervalName(NoticeIntervalUnit interval) {
    switch (interval) {
        case NoticeIntervalUnit::Zero: return "Zero";
        case NoticeIntervalUnit::Day: return "Day";
        case NoticeIntervalUnit::Week: return "Week";
    }
    // ParseJson casts whatever integer the JSON holds, so values outside the enum can get here.
    return NumberText(static_cast<int32_t>(interval));
}

}  // namespace

Notification Notification::ParseJson(const Value& jsmap, bool isNew) {
    const JsonMap* map = jsmap.To<JsonMap>();
    if (!map) throw FormatException("A notification must be a JSON object");
    // The key "interval" must be there, but may be null, which means Zero. Only "userinfo" is read
    // with Get, as it may be left out.
    const Value& interval = map->At("interval");
    return {.id = map->At("id").ToString(),
            .title = TextOrNone(map->At("title")),
            .message = TextOrNone(map->At("message")),
            .time = ParseTimes(map->At("time"), isNew),
            .interval = static_cast<NoticeIntervalUnit>(interval.IsNull() ? 0 : interval.As<int32_t>()),
            .userinfo = TextOrNone(map->Get("userinfo"))};
}

Notification Notification::Parse(std::string_view js, bool isNew) {
    // The qualifier is needed because the member of the same name hides the free function. Text
    // that is not JSON becomes a null value, which the member rejects as no object.
    return ParseJson(tarvex::ParseJson(js).value_or(Value()), isNew);
}

Value Notification::ToJson() const {
    JsonList times;
    // Times are written as absolute dates, so this output must be read back with isNew false.
    for (const DateTime& each : time) times.emplace_back(each.ToString());
    return ToValue(JsonMap{{"id", id},
                           {"title", ToValue(title)},
                           {"message", ToValue(message)},
                           {"time", ToValue(std::move(times))},
                           {"interval", static_cast<int32_t>(interval)},
                           {"userinfo", ToValue(userinfo)}});
}

std::string Notification::ToString() const {
    return tarvex::ToJson(ToJson());
}

void NoticeImpAndroid::schedule(const std::string& id, const std::string& title, const std::string& message,
                                int64_t time, NoticeIntervalUnit interval, const std::string& userinfo) {
    const int64_t period = NoticeManager::intervalUnit2Second(interval);
    device::Notifications::scheduleNotification(id, title, message, time, period, userinfo);
}

void NoticeImpAndroid::cancelAll(const NoticeMap& notices) {
    for (const auto& [id, notification] : notices) {
        // Goes through as many ids as there are times. schedule may have used fewer, having
        // skipped past times, but it numbers them from 0 without gaps, so each one it used is
        // covered.
        for (size_t i = 0; i < notification.time.size(); ++i) {
            device::Notifications::cancelNotification(PlatformId(id, i));
        }
    }
}

void NoticeImpDummy::schedule(const std::string& id, const std::string& title, const std::string& message, int64_t time,
                              NoticeIntervalUnit interval, const std::string& /*userinfo*/) {
    Debuger::Log(fmt::format("Notice id:{} title:{} message:{} time:{} interval:{}", id, title, message, SpanText(time),
                             IntervalName(interval)));
}

NoticeManager::NoticeManager(std::unique_ptr<INoticeImp> imp) : imp_(std::move(imp)) {
    Load();
}

NoticeManager& NoticeManager::Instance() {
    return Singleton<NoticeManager>::Get();
}

int64_t NoticeManager::intervalUnit2Second(NoticeIntervalUnit intervalUnit) {
    switch (intervalUnit) {
        case NoticeIntervalUnit::Day: return seconds(std::chrono::days(1)).count();
        case NoticeIntervalUnit::Week: return seconds(std::chrono::weeks(1)).count();
        default: return 0;
    }
}

void NoticeManager::add(const std::string& id, std::string title, std::string message, std::vector<DateTime> time,
                        NoticeIntervalUnit interval, std::string userinfo) {
    // The key and the id inside must be equal: cancelAll builds platform ids from the key,
    // schedule from the field.
    notifications.Put(id, {id, std::move(title), std::move(message), std::move(time), interval, std::move(userinfo)});
}

void NoticeManager::add(const std::string& id, std::string title, std::string message, DateTime time,
                        NoticeIntervalUnit interval, std::string userinfo) {
    add(id, std::move(title), std::move(message), std::vector{time}, interval, std::move(userinfo));
}

void NoticeManager::update(const std::string& id, std::string title, std::string message) {
    // An unknown id is ignored; times and interval stay as they were.
    if (Notification* notification = notifications.Find(id)) {
        notification->title = std::move(title);
        notification->message = std::move(message);
    }
}

void NoticeManager::clearLocalNotification(const std::vector<std::string>& removeKeys) {
    for (const std::string& id : removeKeys) {
        if (!id.starts_with(kRemotePrefix)) remove(id);
    }
}

void NoticeManager::scheduleRemoteNotification(std::string_view msgs) {
    // The old ones go first, so a message that cannot be read leaves no server notifications at
    // all.
    for (const std::string& id : notifications.Keys()) {
        if (id.starts_with(kRemotePrefix)) remove(id);
    }
    for (Notification& notification : ParseList(msgs, true)) {
        // The prefix is added before Put, so that key and field agree: "5" is stored as
        // "remote_5".
        notification.id.insert(0, kRemotePrefix);
        notifications.Put(notification.id, notification);
    }
}

void NoticeManager::onPause(bool pause) {
    if (!pause) return imp_->cancelAll(notifications);
    for (const auto& [id, notification] : notifications) schedule(notification);
    Save();
}

void NoticeManager::Load() {
    for (const Notification& notification : ParseList(engine::Preferences::GetString(kPreferenceKey), false)) {
        // For a repeated id the first saved entry wins, unlike add, where the last one does.
        if (!IsOver(notification) && !notifications.ContainsKey(notification.id)) {
            notifications.Put(notification.id, notification);
        }
    }
}

void NoticeManager::Save() const {
    JsonList saved;
    for (const auto& [id, notification] : notifications) {
        if (!IsOver(notification)) saved.push_back(notification.ToJson());
    }
    engine::Preferences::SetString(kPreferenceKey, ToJson(ToValue(std::move(saved))));
}

void NoticeManager::schedule(const Notification& notification) const {
    const int64_t period = intervalUnit2Second(notification.interval);
    size_t scheduled = 0;
    for (const DateTime time : notification.time) {
        const std::optional<int64_t> delay = DelayUntil(time, period);
        // A past time that does not repeat is skipped before the counter moves. For id "7" with
        // one past and two future times, the ids used are "7" and "107".
        if (!delay) continue;
        imp_->schedule(PlatformId(notification.id, scheduled++), notification.title.value_or(""),
                       notification.message.value_or(""), *delay, notification.interval,
                       notification.userinfo.value_or(""));
    }
}

}  // namespace tarvex::app
