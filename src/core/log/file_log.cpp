/*
 * Gathers log entries as HTML in memory, one buffer per prefix, and appends them to files in a
 * folder named after the day. Add formats an entry and hands the buffer to Write once it is long;
 * Write goes through AppendToFile, which picks the file and starts it with the page head.
 * WriteBuffer and End empty all the buffers. The switch and the cache folder must be set before
 * the instance is made, since the constructor decides from them whether it accepts entries. File
 * work runs inside Attempt, so its failures become engine log lines.
 */
#include "core/log/file_log.h"

#include <filesystem>

#include <fmt/core.h>

#include "core/io/file.h"
#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "core/util/cfiles.h"
#include "core/util/clock.h"
#include "core/util/singleton.h"

namespace tarvex {
namespace {

namespace fs = std::filesystem;

constexpr std::size_t kLongestBuffer = 9999;
// Indexed by Level, so the letters must keep the order of that enum: W is 1 and gives 'W'.
constexpr std::string_view kLevelNames = "IWEVD";

constexpr std::string_view kHtmlHead = R"(
<html>
    <head>
        <title>日志</title>
        <style type='text/css'>
            html,body { height: 100%; margin: 0 auto; padding: 0; font-family:tahoma; }
            .item,.time,.tag,.level,.content,.from { float:left; }
            .item { width:100%; background-color: #EFF7FF; border-bottom:20px solid #F7F7FF; }
            .item:hover { background-color: #F8B3D0; }
            .time { width:8%; }
            .tag { width:10%; }
            .level { width:2%; text-align:center ; }
            .content { width:60%; }
            .from { width:20%; }
        </style>
        <meta http-equiv='content-type' content='text/html; charset=UTF-8' />
    </head>
    <body>
    )";
constexpr std::string_view kHtmlEnd = "\r\n            </body>\r\n        </html>\r\n    ";

// Kept apart from FileLog so that the settings can be made without creating the log, whose
// constructor already reads the folder.
struct FileLogHost {
    std::string cacheFolder;
    std::function<void()> listenCheck;
};

/// As `CatchAndLog`, but the message follows the label directly.
bool Attempt(std::string_view label, const std::function<void()>& action) {
    try {
        action();
        return true;
    } catch (const std::exception& failure) {
        EngineLog::Error(fmt::format("{}{}", label, failure.what()));
        return false;
    }
}

/// A day folder says in its name when it was made; for any other the file system has to tell.
DateTime CreationDay(const fs::path& folder) {
    // "2024-03-09" splits into three numbers and gives that day. A name with other parts falls
    // through to the time of the last write.
    const std::vector<std::string> date = Split(folder.filename().string(), '-');
    if (date.size() == 3) {
        const auto year = TryParse<int>(date[0]), month = TryParse<int>(date[1]), day = TryParse<int>(date[2]);
        if (year && month && day) return DateTime(*year, *month, *day);
    }
    const auto written = std::chrono::file_clock::to_sys(fs::last_write_time(folder));
    return Clock::ToLocal(DateTime::UnixEpoch() + std::chrono::floor<Ticks>(written.time_since_epoch()));
}

}  // namespace

void FileLog::SetCacheFolder(std::string folder) {
    Singleton<FileLogHost>::Get().cacheFolder = std::move(folder);
}

void FileLog::SetListenCheck(std::function<void()> check) {
    Singleton<FileLogHost>::Get().listenCheck = std::move(check);
}

FileLog& FileLog::FLog() {
    return Singleton<FileLog>::Get();
}

std::string FileLog::FromInfo(Site site) {
    return fmt::format("[FILE:{}][METHOD:{}][LINE:{}]", fs::path(site.file_name()).filename().string(),
                       site.function_name(), site.line());
}

std::string FileLog::Format(Level level, Text from, Text tag, Text log) {
    // Tag, text and origin come from callers and are escaped, so that a "<" in a message shows as
    // text and does not break the page.
    return fmt::format(
        "<div class='item'>\r\n"
        "<div class='time'>{}</div>\r\n"
        "<div class='level'>{}</div>\r\n"
        "<div class='tag'>{}</div>\r\n"
        "<div class='content'>{}</div>\r\n"
        "<div class='from'>{}</div>\r\n"
        "</div>\r\n",
        Clock::Now().ToString("HH:mm:ss:ffff"), At(kLevelNames, static_cast<int>(level)), EscapeMarkup(tag),
        EscapeMarkup(log), EscapeMarkup(from));
}

FileLog::FileLog() {
    const std::string& cacheFolder = Singleton<FileLogHost>::Get().cacheFolder;
    // canWrite_ stays false here, so Add drops every entry for the life of the instance.
    if (!IsOn || cacheFolder.empty()) return;
    basePath_ = cacheFolder + "/Log/";
    CreateLogFile();
    if (canWrite_) DeleteOldLog();
}

void FileLog::CreateLogFile() {
    canWrite_ = Attempt("CreateLogFolder:", [&] { CFiles::createDir(LogPath()); });
}

void FileLog::DeleteOldLog() const {
    // One Attempt spans the whole loop: the first folder that fails ends the clean-up, and the log
    // itself goes on.
    Attempt("DeleteOldLog:", [&] {
        const DateTime now = Clock::Now();
        for (const fs::path& folder : CFiles::List(basePath_).folders) {
            const DateTime created = CreationDay(folder);
            if (created.Month() != now.Month() || now.Day() - created.Day() > SaveDay) fs::remove_all(folder);
        }
    });
}

void FileLog::Add(Text prefix, Level level, Text from, Text tag, Text log) {
    if (!canWrite_) return;
    if (const auto& check = Singleton<FileLogHost>::Get().listenCheck) check();
    const std::string key(prefix);
    const std::string& entries = buffer_[key] += Format(level, from, tag, log);
    // The limit is in UTF-16 units. UTF-8 never takes fewer bytes than that, so the cheap size
    // test spares most counts: 4000 Chinese characters are about 12000 bytes but only 4000 units,
    // and keep waiting.
    if (entries.size() > kLongestBuffer && Utf16Length(entries) > kLongestBuffer) Write(key);
}

void FileLog::Write(const std::string& prefix) {
    if (!buffer_.ContainsKey(prefix)) return;
    // Cleared only on success, so a failed block is tried again with the next. The key stays with
    // an empty string, so WriteBuffer still reaches this prefix.
    if (Attempt("WriteLog:", [&] { AppendToFile(prefix, buffer_.At(prefix)); })) buffer_[prefix].clear();
}

void FileLog::AppendToFile(const std::string& prefix, Text entries) {
    // Worked out anew on each use, because clearing logName_ below changes the result.
    const auto path = [&] { return LogPath() + prefix + LogName(); };
    const bool isNew = !fs::exists(path());
    // Whole KiB: with MaxSize 20, a file of 20479 bytes counts as 19 and takes another block,
    // while 20480 is full. The block to come is not counted, so files can end up larger than the
    // limit.
    const bool isFull = !isNew && std::cmp_greater_equal(fs::file_size(path()) / 1024, MaxSize);
    // The name is shared by all prefixes, so one full file moves the others to new files too.
    if (isFull) logName_.clear();

    CFiles::createFile(path());  // A new day may have begun.
    FileStream file(path(), FileMode::Append);
    // The head's line ends are made to match the "\r\n" of the entries.
    if (isNew || isFull) file.Write(AsBytes(ReplaceAll(kHtmlHead, "\n", "\r\n")));
    file.Write(AsBytes(entries));
    file.Flush();
}

void FileLog::WriteBuffer(Text str) {
    for (const std::string& prefix : buffer_.Keys()) {
        buffer_[prefix] += str;
        Write(prefix);
    }
    // Forgets the prefixes, so a second call does not append str to their files again.
    buffer_.Clear();
}

void FileLog::End() {
    // Set first, so nothing is added after the closing markup. The destructor calls this again and
    // then finds no buffers.
    canWrite_ = false;
    WriteBuffer(kHtmlEnd);
}

std::string FileLog::LogPath() const {
    return basePath_ + Clock::Now().ToString("yyyy-MM-dd") + "/";
}

const std::string& FileLog::LogName() {
    // Kept until a file is full, even past midnight, so a file in a new day's folder can bear a
    // time from the day before.
    if (logName_.empty()) logName_ = Clock::Now().ToString("(HH-mm)") + ".html";
    return logName_;
}

}  // namespace tarvex
