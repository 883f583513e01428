#pragma once

#include <array>
#include <compare>
#include <optional>
#include <string>

#include "core/text/dict_param.h"

namespace tarvex::app {

/// A text that reaches the SDK as null until it is set.
using SdkText = std::optional<std::string>;

/// What a sign-in gave.
struct LoginResultBrief final : Object {
    LoginResultBrief() = default;
    LoginResultBrief(std::string username, std::string sign, std::string time)
        : username(std::move(username)), sign(std::move(sign)), time(std::move(time)) {}

    std::string username;
    std::string sign;
    std::string time;
};

/// A report about the role for the channel, with any further entries in the map.
struct UserExtraData final : DictParam {
    static constexpr int32_t TYPE_CREATE_ROLE = 1;
    static constexpr int32_t TYPE_ENTER_GAME = 2;
    static constexpr int32_t TYPE_LEVEL_UP = 3;
    static constexpr int32_t TYPE_EXIT_GAME = 4;

    /// The map's entries, then the fields. Throws when an entry has the name of a field.
    std::string toJsonString() const;

    int32_t dataType = 0;
    SdkText roleID;
    SdkText roleName;
    int32_t roleLevel = 0;
    int32_t serverID = 0;
    SdkText serverName;
    SdkText roleCreateTime;
    SdkText roleLevelUpTime;
};

/// A request for payment, with any further entries in the map.
struct PayParams final : DictParam {
    /// As that of `UserExtraData`, but "sdkUserID" is the `VxSDKWrapper`'s.
    std::string toJsonString() const;

    SdkText productId;
    SdkText productName;
    SdkText productFullName;
    SdkText sdkUserID;
    int32_t price = 0;
    int32_t buyNum = 0;
    int32_t coinNum = 0;
    SdkText serverId;
    SdkText serverName;
    SdkText roleId;
    SdkText roleName;
    int32_t roleLevel = 0;
    SdkText vip;
    SdkText extension;
};

/// A number such as 1.4.2, compared field by field. A field that is left out is -1, so 1.4 comes before 1.4.0.
struct Version {
    /// Throws `FormatException` unless it is two to four numbers with points between them.
    static Version Parse(std::string_view text);

    std::string ToString() const;
    auto operator<=>(const Version&) const = default;

    /// Major, minor, build and revision.
    std::array<int32_t, 4> fields{0, 0, -1, -1};
};

/// The application's own version, from the app configuration.
class VersionInfo {
public:
    static std::string version();
    static Version AppVersion() { return Version::Parse(version()); }
};

void DescribeSdkRecords();

}  // namespace tarvex::app
