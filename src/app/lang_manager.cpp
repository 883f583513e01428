/*
 * Answers text lookups by group and key, and adapts them to what scripts pass in. The group
 * INTERNAL is served from `internalLang_`, and every other group from a table that `files_`
 * supplies for the current `Language` and `basePath_`. Calls from scripts enter through
 * `GetMsgForScript`, which chooses between a plain lookup that logs a missing text and a formatted
 * one that throws. `Reload` refreshes both stores.
 */
#include "app/lang_manager.h"

#include "app/kiln_singleton.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"

namespace tarvex::app {
namespace {

FormatArg ToFormatArg(const Value& value) {
    // Integers and reals keep their type, so that number formats in a pattern can apply to them.
    // Everything else is formatted as its string form, and a null becomes an empty argument.
    if (value.IsNull()) return {};
    switch (value.GetType().Kind()) {
        case TypeKind::Integer: return value.Integer();
        case TypeKind::Real: return value.Real();
        default: return value.ToString();
    }
}

/// For a text that is to be shown. `GetMessage` also serves those who only ask whether there is one.
std::optional<std::string> GetShownText(LangMsgType type, const std::string& key) {
    std::optional<std::string> text = LangManager::Instance().GetMessage(type, key);
    if (!text) EngineLog::Warning(fmt::format("There is no text \"{}\" in the group {}", key, NameOf(type)));
    return text;
}

std::optional<std::string> GetMsgForScript(LangMsgType type, const std::string& key, Arguments param) {
    // One null argument counts as none, and the text comes back unformatted with its placeholders
    // still in it. A null among several, such as (null, 5), does go on to formatting.
    if (param.empty() || (param.size() == 1 && param[0].IsNull())) return GetShownText(type, key);
    std::vector<FormatArg> args;
    for (const Value& value : param) args.push_back(ToFormatArg(value));
    return LangManager::FormatMsg(type, key, args);
}

}  // namespace

void LangManager::Describe() {
    using T = LangManager;
    LangFileSystem::DescribeEnums();
    Class<T, Component>("LangManager")
        .StaticProperty("Instance", &T::Instance)
        .StaticMethod("GetMsg", &GetMsgForScript)
        .StaticMethod("Get", &T::Get)
        .Field("Language", &T::Language)
        .Field("buildInLang", &T::buildInLang)
        .Method("GetMessage", Overload<const std::string&>(&T::GetMessage))
        .Method("GetMessage", Overload<LangMsgType, const std::string&>(&T::GetMessage))
        .Method("Keys", &T::Keys)
        .Method("GetProcotol", &T::GetProcotol)
        .Method("SetBasePath", &T::SetBasePath)
        .Method("Reload", &T::Reload)
        .Method("Load", &T::Load)
        .Method("OnCreate", &T::OnCreate);
}

LangManager& LangManager::Instance() {
    return PersistentComponent<LangManager>("LangManager");
}

std::string LangManager::GetMsg(LangMsgType type, const std::string& key) {
    return GetShownText(type, key).value_or("");
}

std::string LangManager::FormatMsg(LangMsgType type, const std::string& key, std::span<const FormatArg> param) {
    const std::optional<std::string> pattern = Instance().GetMessage(type, key);
    // Throws where `GetShownText` would only warn, because there is no pattern to put the
    // arguments into.
    if (!pattern) throw ArgumentException(fmt::format("There is no text \"{}\" in the group {}", key, NameOf(type)));
    return FormatTextWith(*pattern, param);
}

std::string LangManager::GetMessage(const std::string& key) const {
    std::string text = internalLang_.Get(key).value_or("");
    // A key whose stored text is empty is reported just like a key that is absent.
    if (text.empty()) EngineLog::Error(fmt::format("Cannot get message \"{}\" for language {}", key, NameOf(Language)));
    return text;
}

std::optional<std::string> LangManager::GetMessage(LangMsgType type, const std::string& key) {
    // This overload gives a plain string, so the result for INTERNAL holds a value even when the
    // key is missing. The null checks in `GetShownText` and `FormatMsg` therefore concern the
    // other groups only.
    if (type == LangMsgType::INTERNAL) return GetMessage(key);
    return files_.GetLangFile(type, Language, basePath_)->Get(key);
}

void LangManager::Reload(bool clear) {
    // Must come before the load, since keys that are still present keep their texts. After a
    // change of `Language` without `clear`, built-in texts already loaded stay in the former
    // language.
    if (clear) internalLang_.Clear();
    internalLang_.LoadInternal(Language);
    files_.ReloadAll(Language, basePath_, clear);
}

LangManager& LangManager::Load(const std::string& filename) {
    files_.GetLangFile(LangMsgType::INTERNAL, Language, basePath_)->Read(filename);
    return *this;
}

}  // namespace tarvex::app
