#pragma once

#include <string>

#include "net/download/site/file_list.h"
#include "platform/engine/scene/component.h"

namespace tarvex::net {

/// Copies the assets that ship with the application into the download root, replacing what is there. It begins when it
/// starts, and tells the entity "ui_loading" by messages with one text each: "copyAllSize" and "copyProgress" in bytes,
/// and at the end one "copyOver", which is empty or the error. The device answers to the name of this component's
/// entity, so no other may have it. Frame thread only.
class AssetsExporter final : public engine::Component {
public:
    static void Describe();

    /// Sets `*result` when the packaged assets are not those that were last exported.
    static Routine checkNeedExport(Ref<bool> result);
    /// The version of the last complete export, as far as `checkNeedExport` has found; empty for none.
    static const std::string& exportedAssetsVersion();

    static std::string streamingAssetUrl(const std::string& path);
    /// Deletes what the folder holds, and gives up quietly at the first error.
    static void CleanDir(const std::string& dir);

    // The device's messages.
    void FileExported(const std::string& path);
    void OnCopyBytes(const std::string& count);
    void OnError(const std::string& message);

private:
    void OnStart() override { StartRoutine(DoExport()); }

    Routine DoExport();
    void BeginExport(const std::string& listText);
    void ExportAssetsNext();
    void ExportFile(const std::string& path);
    void OnFinish();

    std::string exportDir_;
    FileList fileList_;
    /// -1 while "version.json" is copied.
    int exportIndex_ = -1;
    std::int64_t exportedSize_ = 0;
    std::int64_t currentProgress_ = 0;
};

}  // namespace tarvex::net
