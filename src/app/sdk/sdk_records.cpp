/*
 * Turns the records for the channel into JSON, and reads and writes version numbers. A record's
 * JSON is drawn from its description: EntriesAndFields copies the map, then asks the reflection
 * for the fields of the record's class and adds their values under the described names.
 * DescribeSdkRecords is therefore not only for the scripts: the names given there are the keys
 * that the channel receives, and renaming one changes the message.
 */
#include "app/sdk/sdk_records.h"

#include "app/app_config.h"
#include "app/sdk/vx_sdk_wrapper.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"

namespace tarvex::app {
namespace {

/// The record's map, followed by the fields that its own class describes.
template <class T>
JsonMap EntriesAndFields(const T& record) {
    // The fields can only be listed once the class is described, so this is made up for if it has
    // not happened yet.
    if (!TypeOf<T>().IsDescribed()) DescribeSdkRecords();
    // A copy, so the record keeps its map as it was and can be turned into text again.
    JsonMap entries = record.data;
    const Value self(&record);
    for (const Member* field : TypeOf<T>().Fields()) {
        const std::string name(field->Name());
        // Members that DictParam has too are passed over, which leaves those of the record's own
        // class. Add refuses a name already in the map, so a field never silently replaces an
        // entry.
        if (!TypeOf<DictParam>().FindMember(name)) entries.Add(name, self.Get(name));
    }
    return entries;
}

}  // namespace

std::string UserExtraData::toJsonString() const {
    return ToJson(ToValue(EntriesAndFields(*this)));
}

std::string PayParams::toJsonString() const {
    JsonMap entries = EntriesAndFields(*this);
    // The record's own "sdkUserID" is in the map by now, so this must be Put, which replaces it,
    // where Add would throw.
    entries.Put("sdkUserID", ToValue(VxSDKWrapper::Instance().SDKUserID));
    return ToJson(ToValue(std::move(entries)));
}

// For example, 1.4.2 gives {1, 4, 2, -1} and 1.4 gives {1, 4, -1, -1}, as the defaults stay where
// no piece is read. "1" fails on its number of pieces before any is read, and "1.x" on its second
// piece.
Version Version::Parse(std::string_view text) {
    Version version;
    const std::vector<std::string> pieces = Split(text, '.');
    bool sound = pieces.size() >= 2 && pieces.size() <= version.fields.size();
    for (size_t i = 0; sound && i < pieces.size(); ++i) {
        // A piece that is not a number becomes -1, and so fails the same test as a negative one.
        version.fields[i] = TryParse<int32_t>(pieces[i]).value_or(-1);
        sound = version.fields[i] >= 0;
    }
    if (!sound) throw FormatException(fmt::format("\"{}\" is not a version number", text));
    return version;
}

std::string Version::ToString() const {
    // Ends before the first field that is left out: {1, 4, -1, -1} gives 1.4 again.
    return fmt::format("{}", fmt::join(fields.begin(), std::ranges::find(fields, -1), "."));
}

// Looked up in the configuration at each call. AppVersion parses this text, and so throws if it is
// not a version number.
std::string VersionInfo::version() {
    return AppConfig::Instance().GetString("Version");
}

void DescribeSdkRecords() {
    using L = LoginResultBrief;
    using U = UserExtraData;
    using P = PayParams;
    DictParam::Describe();
    Class<L>("LoginResultBrief")
        .Constructor<std::string, std::string, std::string>()
        .Field("username", &L::username)
        .ReadOnly()
        .Field("sign", &L::sign)
        .ReadOnly()
        .Field("time", &L::time)
        .ReadOnly();
    // The order of the fields is that of the JSON forms.
    Class<U, DictParam>("UserExtraData")
        .Constant("TYPE_CREATE_ROLE", U::TYPE_CREATE_ROLE)
        .Constant("TYPE_ENTER_GAME", U::TYPE_ENTER_GAME)
        .Constant("TYPE_LEVEL_UP", U::TYPE_LEVEL_UP)
        .Constant("TYPE_EXIT_GAME", U::TYPE_EXIT_GAME)
        .Field("dataType", &U::dataType)
        .Field("roleID", &U::roleID)
        .Field("roleName", &U::roleName)
        .Field("roleLevel", &U::roleLevel)
        .Field("serverID", &U::serverID)
        .Field("serverName", &U::serverName)
        .Field("roleCreateTime", &U::roleCreateTime)
        .Field("roleLevelUpTime", &U::roleLevelUpTime)
        .Method("toJsonString", &U::toJsonString);
    Class<P, DictParam>("PayParams")
        .Field("productId", &P::productId)
        .Field("productName", &P::productName)
        .Field("productFullName", &P::productFullName)
        .Field("sdkUserID", &P::sdkUserID)
        .Field("price", &P::price)
        .Field("buyNum", &P::buyNum)
        .Field("coinNum", &P::coinNum)
        .Field("serverId", &P::serverId)
        .Field("serverName", &P::serverName)
        .Field("roleId", &P::roleId)
        .Field("roleName", &P::roleName)
        .Field("roleLevel", &P::roleLevel)
        .Field("vip", &P::vip)
        .Field("extension", &P::extension)
        .Method("toJsonString", &P::toJsonString);
    // Build and Revision are -1 where the text left them out. Lua makes its other comparisons from
    // the three operators here.
    Class<Version>("Version")
        .StaticMethod("Parse", &Version::Parse)
        .Property("Major", [](Version& self) { return self.fields[0]; })
        .Property("Minor", [](Version& self) { return self.fields[1]; })
        .Property("Build", [](Version& self) { return self.fields[2]; })
        .Property("Revision", [](Version& self) { return self.fields[3]; })
        .Method("ToString", &Version::ToString)
        .Operator("==", [](const Version& a, const Version& b) { return a == b; })
        .Operator("<", [](const Version& a, const Version& b) { return a < b; })
        .Operator("<=", [](const Version& a, const Version& b) { return a <= b; });
    Class<VersionInfo>("VersionInfo")
        .Abstract()
        .StaticProperty("version", &VersionInfo::version)
        .StaticMethod("AppVersion", &VersionInfo::AppVersion);
}

}  // namespace tarvex::app
