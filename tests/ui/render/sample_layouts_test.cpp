/*
 * Creates each packaged layout whose key ends in .gui.xml, disposes of it and expects an empty
 * error log. Errors are cleared per layout, so that a failure names its own key.
 */
#include "core/io/package/mpq_file_system.h"
#include "core/log/debuger.h"
#include "core/util/scope_exit.h"
#include "support/sample/sample_file.h"
#include "support/screen/screen_test.h"
#include "ui/render/stage/tarvex_ui_editor.h"

namespace tarvex::ui {
namespace {

using SampleLayouts = test::ScreenTest;

TEST_F(SampleLayouts, AllLoadWithTheirPicturesAndEmbeddedFiles) {
    // A missing embedded file is only logged, and only when this is on.
    const bool wasLogging = Debuger::EnableLog.exchange(true);
    // The switch is global, so it is put back even if the test leaves early.
    const ScopeExit restore([&] { Debuger::EnableLog = wasLogging; });
    MPQFileSystem packages;
    packages.init(test::SampleFile("download/mpq"));

    int layouts = 0;
    for (const auto& entry : packages.listEntrys()) {
        const std::string key(entry->Key());
        if (!key.ends_with(".gui.xml")) continue;
        ++layouts;
        CatchAndLog(key, [&] { TarvexUIEditor::Instance().CreateFromFile(key)->Dispose(); });
        EXPECT_THAT(log.Errors(), testing::IsEmpty()) << key;
        log.Clear();
    }
    // Without this, an empty package listing would pass.
    EXPECT_GT(layouts, 0);
}

}  // namespace
}  // namespace tarvex::ui
