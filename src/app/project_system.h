#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace tarvex::app {

/// Where the game's resources and files lie, and the switchable log that scripts write to. In developer mode, resources
/// come from a folder on the storage card instead of the packages. Frame thread only.
class ProjectSystem {
public:
    enum LogType { kLogInfo, kLogWarning, kLogError };
    using Redirection = std::function<std::string(const std::string& resource)>;

    struct Settings {
        /// Developer mode.
        bool useTestRes = false;
        /// The scheme of resource paths, and below it the root of the UI resources and the battle scripts' folder.
        std::string PREFIX = "mpq://";
        std::string LOADPATH = "/ui_edit/res";
        std::string BATTLELOADPATH = "/script/Battle/";
        /// Whether `ShowLog` writes anything.
        bool DebugFlag = true;
        /// The battle editor's folder and the data root in it; the battle manager sets both.
        std::string PathGamEdiRoot;
        std::string PathGamEdiXML;
    };

    static constexpr std::string_view UPDATE_FILE_NAME = "updates_etc/update_version.txt";

    static Settings& Current();

    /// Enters developer mode if its folder exists.
    static void SetTestPath();

    /// The root of the UI resources, with its scheme.
    static std::string GetRootPath();
    static std::string GetBattleLuaPath();
    /// Where the game writes. Chosen on first use.
    static const std::string& StorageDir();
    /// Where updates are downloaded to.
    static std::string AssetsRoot() { return StorageDir() + "/http_assets"; }
    /// The "file:///" address of the bundles that are not read from packages.
    static const std::string& PathGamAssetsBundle();
    static void SetPathGamAssetsBundle(const std::string& folder);

    /// Gives the name under which an image is really stored.
    static Redirection RedirectImage();
    /// "a/b.png" becomes "a/b.etc.g3z". Throws for a name without a point.
    static std::string RedirectImageV3Z(const std::string& resource);

    /// A type that is no `LogType` writes nothing.
    static void ShowLog(std::string_view msg, int type = kLogInfo);
    /// `context` names the object that the message is about.
    static void ShowLog(std::string_view msg, std::string_view context, int type);
    static void ShowLogError(std::string_view msg) { ShowLog(msg, kLogError); }
};

}  // namespace tarvex::app
