#pragma once

#include <string>

#include "support/app/app_test.h"

namespace tarvex::test {

/// Changes a database file, which the game itself can only read.
void RunSql(const std::string& path, const std::string& statements);

/// Leaves out what authors have added behind the third stage of a chapter, for a test that names what comes next.
void KeepThreeStagesAChapter(const std::string& path);

/// An app test with a copy of its own of the sample's "config.db".
class TablesTest : public AppTest {
protected:
    TablesTest();

    /// Changes the copy. Managers keep what they have read already.
    void Sql(const std::string& statements) { RunSql(folder.Path("config.db"), statements); }
    void KeepThreeStagesAChapter() { test::KeepThreeStagesAChapter(folder.Path("config.db")); }
};

}  // namespace tarvex::test
