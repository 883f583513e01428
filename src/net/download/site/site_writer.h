#pragma once

#include <functional>
#include <stop_token>
#include <string>

#include "net/download/site/file_list.h"

namespace tarvex::net {

/// Adds or replaces an entry for every folder and file below `folder`, hashing each file. It passes over hidden names,
/// compressed downloads and the updater's own lists. What cannot be read is reported, and the rest goes on. Requesting
/// `stop` ends it at once.
void DirWalk(const std::string& folder, FileDict& result, const std::function<void(const std::exception&)>& onError,
             const std::stop_token& stop = {});

struct SiteSettings {
    /// If empty, the MD5 of the file list, which changes whenever the content does.
    std::string version{};
    std::string minAppVersion = "0.0";
};

/// Publishes the files below `content` in the folder `site`, compressed where that pays. Each is served under a name
/// that holds its MD5 and older ones stay, so that neither a cache nor a client in mid-update mixes two versions.
/// Throws when there are no files, when an address cannot name one, and while another process publishes there.
void WriteSite(const std::string& site, const std::string& content, const SiteSettings& settings);

}  // namespace tarvex::net
