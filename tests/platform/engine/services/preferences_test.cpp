/*
 * Exercises a key-value store by writing through it, then reading either the file itself or the
 * store after it is opened again. Values go to disk at the end of a frame or on an explicit Save.
 */
#include "platform/engine/services/preferences.h"

#include "support/engine/engine_test.h"
#include "support/temp_folder.h"

namespace tarvex::engine {
namespace {

class StoredPreferences : public test::EngineTest {
protected:
    test::TempFolder folder;
    const std::string path = folder.Path("settings/preferences.json");
};

TEST_F(StoredPreferences, AreOnDiskAfterTheFrameAndKeepTheirKind) {
    Preferences::Open(path);
    Preferences::SetInt("bgsound", 1);
    Preferences::SetFloat("volume", 1);
    Preferences::SetString("name", "关羽");
    Preferences::SetInt("dropped", 1);
    Preferences::Remove("dropped");
    RunFrames();

    // Opening the path again makes the reads below depend on the file.
    Preferences::Open(path);
    EXPECT_EQ(Preferences::GetInt("bgsound"), 1);
    EXPECT_EQ(Preferences::GetFloat("volume"), 1);
    EXPECT_EQ(Preferences::GetString("name"), "关羽");
    // A value keeps its kind: "volume" was set as a float, so an int read gives the fallback -1.
    EXPECT_EQ(Preferences::GetInt("volume", -1), -1);
    EXPECT_FALSE(Preferences::Has("dropped"));
}

TEST_F(StoredPreferences, AFailedSaveLeavesTheOldFileWholeAndIsMadeUpFor) {
    folder.Write("settings/preferences.json", R"({"level": 1})");
    // Linux lets /dev/full be opened but fails each write to it as if the disk were full.
    std::filesystem::create_symlink("/dev/full", path + ".new");
    Preferences::Open(path);
    Preferences::SetInt("level", 2);
    EXPECT_THROW(Preferences::Save(), IOException);
    EXPECT_EQ(folder.Read("settings/preferences.json"), R"({"level": 1})");

    // The failed change is still pending, so Save needs no second SetInt.
    std::filesystem::remove(path + ".new");
    Preferences::Save();
    EXPECT_THAT(folder.Read("settings/preferences.json"), testing::HasSubstr(R"("level": 2)"));
}

TEST_F(StoredPreferences, ABrokenFileCountsAsEmpty) {
    Preferences::Open(folder.Write("broken.json", R"({"level": )"));
    EXPECT_EQ(Preferences::GetInt("level", 7), 7);
    EXPECT_TRUE(log.Contains("broken.json"));
}

}  // namespace
}  // namespace tarvex::engine
