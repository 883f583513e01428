/*
 * Writes a log while an engine runs, and reads the file once after the listener is destroyed and
 * once after the engine has ended.
 */
#include "platform/engine/services/file_log_listen.h"

#include <gmock/gmock.h>

#include "core/log/file_log.h"
#include "core/util/clock.h"
#include "core/util/scope_exit.h"
#include "platform/engine/engine.h"
#include "platform/engine/scene/entity.h"
#include "support/temp_folder.h"

namespace tarvex::engine {
namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

TEST(FileLogListen, FlushesWhenDestroyedComesBackAndClosesTheLogAtQuit) {
    const char* file = "Log/2020-01-01/LOG(00-00).html";
    const test::TempFolder folder;
    const ManualClock clock;
    FileLog::IsOn = true;
    // IsOn is static and would otherwise stay on for later tests in the same program.
    const ScopeExit switchOff([] { FileLog::IsOn = false; });
    FileLog::SetCacheFolder(folder.Path());
    FileLogListen::Install();
    {
        Engine loop;
        FileLog::Log("first scene");
        Require(Entity::Find("FileLogListen")).DestroyNow();
        // The text is on disk but the closing tag is not, so the log can still take the second
        // line.
        EXPECT_THAT(folder.Read(file), AllOf(HasSubstr("first scene"), Not(HasSubstr("</html>"))));
        FileLog::Log("second scene");
    }
    EXPECT_THAT(folder.Read(file), AllOf(HasSubstr("second scene"), HasSubstr("</html>")));
}

}  // namespace
}  // namespace tarvex::engine
