/*
 * Sets up a test with a writable copy of the sample's database, and changes such copies through
 * SQLite directly. Both helpers of the fixture end in the one function that runs SQL.
 */
#include "support/data/tables_test.h"

#include <sqlite3.h>

#include "game/data/register.h"
#include "support/sample/sample_file.h"

namespace tarvex::test {

TablesTest::TablesTest() {
    data::RegisterDataTypes();
    folder.Write("config.db", File::ReadAllBytes(SampleFile("download/config.db")));
    PutResource("/lang/config_cn.txt", "config_117=Not loaded\nconfig_118=No level:\nconfig_119=Wearing \n");
}

void RunSql(const std::string& path, const std::string& statements) {
    sqlite3* database = nullptr;
    sqlite3_open(path.c_str(), &database);
    // Speed matters here, not whether the file would survive a power cut.
    const std::string unsynced = "PRAGMA synchronous = OFF;" + statements;
    EXPECT_EQ(sqlite3_exec(database, unsynced.c_str(), nullptr, nullptr, nullptr), SQLITE_OK)
        << sqlite3_errmsg(database);
    sqlite3_close(database);
}

void KeepThreeStagesAChapter(const std::string& path) {
    // Stage 104 goes and 103 stays; its successor becomes 103 + 98 = 201, the next chapter's
    // first. Stages 203 and 403 get 0 instead.
    RunSql(path,
           "delete from Stage where ID % 100 > 3;"
           "update Stage set NextID = iif(ID in (203, 403), 0, ID + 98) where ID % 100 = 3;"
           "update Chapter set AwardStar1 = 10");
}

}  // namespace tarvex::test
