#pragma once

#include <string>

namespace tarvex::engine {

/// Small values that outlast the process. A key holds one kind of value; asked for as another kind, it gives the
/// fallback. The engine saves changes at the end of each frame, by replacing the whole file in one step, so a kill
/// leaves either the old or the new one. Frame thread only.
class Preferences {
public:
    /// Reads the file; a missing one counts as empty, and a broken one too, with a warning. Until this is called,
    /// values are only kept in memory.
    static void Open(const std::string& path);
    /// Does nothing unless there are changes. After a failure, the next change tries again.
    static void Save();

    static int GetInt(const std::string& key, int fallback = 0);
    static float GetFloat(const std::string& key, float fallback = 0);
    static std::string GetString(const std::string& key, const std::string& fallback = "");
    static void SetInt(const std::string& key, int value);
    static void SetFloat(const std::string& key, float value);
    static void SetString(const std::string& key, const std::string& value);

    static bool Has(const std::string& key);
    static void Remove(const std::string& key);
    static void Clear();
};

}  // namespace tarvex::engine
