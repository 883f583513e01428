#pragma once

#include <string>

#include "support/app/app_test.h"

namespace tarvex::test {

/// An app test with a copy of its own of the sample's "config.db".
class TablesTest : public AppTest {
protected:
    TablesTest();

    /// Changes the copy. Managers keep what they have read already.
    void Sql(const std::string& statements);
};

}  // namespace tarvex::test
