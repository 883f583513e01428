#pragma once

#include <cstdint>
#include <functional>
#include <source_location>
#include <string>
#include <string_view>

#include "core/util/hash_map.h"

namespace tarvex {

/// The HTML log on disk: a folder for each day, and in it a file for each prefix and start time. Entries gather in
/// memory and are written in blocks. Disk failures go to the engine log, never to the caller. Frame thread only.
class FileLog {
public:
    enum class Level : std::int32_t { I, W, E, V, D };
    using Text = std::string_view;
    using Site = std::source_location;

    // Both are read once, when the instance is made. Without a cache folder nothing is written.
    static inline bool IsOn = false;
    static void SetCacheFolder(std::string folder);
    /// `check` runs before each entry, to make sure that something will flush the log when a scene or the game ends.
    static void SetListenCheck(std::function<void()> check);

    static FileLog& FLog();

    static void Log(Text log, Site site = Site::current()) { Log(kNoTag, log, site); }
    static void Log(Text tag, Text log, Site site = Site::current()) { Log(Level::I, tag, log, site); }
    static void Log(Level level, Text log, Site site = Site::current()) { Log(level, kNoTag, log, site); }
    static void Log(Level level, Text tag, Text log, Site site = Site::current()) {
        LogI(kPrefix, level, tag, log, site);
    }
    static void Log(Text prefix, Level level, Text log, Site site = Site::current()) {
        LogI(prefix, level, kNoTag, log, site);
    }
    static void Log(Text prefix, Text tag, Text log, Site site = Site::current()) {
        LogI(prefix, Level::I, tag, log, site);
    }
    static void Log(Text prefix, Level level, Text log, Text from) { Log(prefix, level, kNoTag, log, from); }
    static void Log(Text prefix, Level level, Text tag, Text log, Text from) {
        FLog().Add(prefix, level, from, tag, log);
    }
    static void LogI(Text prefix, Level level, Text tag, Text log, Site site = Site::current()) {
        Log(prefix, level, tag, log, FromInfo(site));
    }

    /// "[FILE:…][METHOD:…][LINE:…]"
    static std::string FromInfo(Site site = Site::current());
    /// One entry as HTML, stamped with the present time.
    static std::string Format(Level level, Text from, Text tag, Text log);

    FileLog();
    ~FileLog() { End(); }
    FileLog(const FileLog&) = delete;
    FileLog& operator=(const FileLog&) = delete;

    void Add(Text prefix, Level level, Text from, Text tag, Text log);
    /// Moves what has gathered for a prefix into its file. After a failure it stays for the next try.
    void Write(const std::string& prefix);
    /// Writes what has gathered for every prefix, each followed by `str`.
    void WriteBuffer(Text str = {});
    /// Closes the documents that have entries waiting, and accepts no more.
    void End();

    const std::string& BasePath() const { return basePath_; }
    /// Today's folder.
    std::string LogPath() const;
    /// What follows the prefix in a file's name: the time of its first use, as "(14-05).html".
    const std::string& LogName();

    /// How many days back folders are kept.
    const int SaveDay = 1;
    /// The size in KiB at which a new file is started.
    const int MaxSize = 20;

private:
    static constexpr Text kPrefix = "LOG";
    static constexpr Text kNoTag = "NOTAG";

    void CreateLogFile();
    void DeleteOldLog() const;
    void AppendToFile(const std::string& prefix, Text entries);

    bool canWrite_ = false;
    std::string basePath_;
    std::string logName_;
    HashMap<std::string, std::string> buffer_;
};

}  // namespace tarvex
