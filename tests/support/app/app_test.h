#pragma once

#include <string>

#include "core/io/resource.h"
#include "core/reflection/convert.h"
#include "support/engine/engine_test.h"
#include "support/temp_folder.h"

namespace tarvex::test {

class TestResources;

/// An engine test with the application services: a device whose folders are temporary, and resources that the test
/// supplies. A resource is found by its key, with or without "mpq://" in front.
class AppTest : public EngineTest {
protected:
    AppTest();
    ~AppTest() override;

    void PutResource(const std::string& key, std::string_view content);
    /// Enciphers it; `module` is a dotted name.
    void PutScript(const std::string& module, std::string_view text);
    /// A bundle that the pool finds under `resName`, of paths and their contents.
    void PutBundle(const std::string& resName, std::initializer_list<std::pair<std::string, std::string>> files);
    /// Resources that have been put win over those of packages.
    void Mount(const std::string& package);
    /// What has not been put comes from this loader, in place of the packages.
    void LoadTheRestFrom(IResourceLoader& loader);

    /// Makes the game's Lua state, and takes the line that its first module logs out of the way.
    void StartLua();
    /// Runs a chunk in it and gives the first result.
    Value Lua(const std::string& chunk);

    /// The data folder. Its "config.json" is the app configuration.
    TempFolder folder;

private:
    Ref<TestResources> resources_;
};

}  // namespace tarvex::test
