#pragma once

#include <array>
#include <span>

#include "app/lang_files.h"
#include "core/text/format.h"
#include "platform/engine/scene/component.h"

namespace tarvex::app {

/// Looks up every text that the game shows, by group and key. The group INTERNAL ships inside the application, for the
/// time before any package is mounted; the others are read from resources when first used. Frame thread only.
class LangManager final : public engine::Component {
public:
    static void Describe();
    static LangManager& Instance();

    /// Empty for a missing text.
    static std::string GetMsg(LangMsgType type, const std::string& key);
    /// With its placeholders filled. Throws for a missing text, or placeholders that do not fit.
    template <class... Args>
    static std::string GetMsg(LangMsgType type, const std::string& key, const Args&... param) {
        return FormatMsg(type, key, std::array{FormatArg(param)...});
    }
    static std::string FormatMsg(LangMsgType type, const std::string& key, std::span<const FormatArg> param);
    static std::string Get(const std::string& key) { return Instance().GetMessage(key); }

    /// A built-in text. A missing one is logged and empty.
    std::string GetMessage(const std::string& key) const;
    std::optional<std::string> GetMessage(LangMsgType type, const std::string& key);
    /// Of the built-in texts.
    std::vector<std::string> Keys() const { return internalLang_.Keys(); }
    /// The user agreement, which is one text rather than a table.
    std::string GetProcotol() const { return LangFileSystem::GetProtocol(Language, basePath_); }

    void SetBasePath(std::string path) { basePath_ = std::move(path); }
    /// Reads again every table in use. Unless `clear`, keys keep the texts that they have.
    void Reload(bool clear);
    /// Adds a file to the table that is kept for the group INTERNAL; lookups do not consult it.
    LangManager& Load(const std::string& filename);

    /// Tables already read keep their language until `Reload(true)`.
    LanguageType Language = LanguageType::CN;
    /// For the scripts' own use.
    std::array<std::string, static_cast<size_t>(LanguageType::MAXCOUNT)> buildInLang;

private:
    void OnCreate() override { Reload(false); }

    PropertyFileEntry internalLang_;
    LangFileSystem files_;
    std::string basePath_ = "lang/";
};

}  // namespace tarvex::app
