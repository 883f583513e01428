/*
 * Registers the extension widgets before a test body runs, so that scenes can name them, and
 * offers one list for callbacks to write to.
 */
#pragma once

#include "support/widgets/widget_fixture.h"
#include "ui/widgets/register.h"

namespace tarvex::ui {

using namespace test;
using testing::ElementsAre;

class ExtensionTest : public WidgetTest {
protected:
    explicit ExtensionTest(int width = 200, int height = 200) : WidgetTest(width, height) {
        RegisterWidgetExtensions();
    }

    /// What the test's callbacks have heard.
    std::vector<std::string> heard;
};

}  // namespace tarvex::ui
