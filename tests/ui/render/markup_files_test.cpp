/*
 * Checks that pictures named in markup load from the packages, while paths on the local disk are
 * refused.
 */
#include <sys/stat.h>

#include "support/screen/screen_test.h"
#include "ui/core/text/text_drawable.h"

namespace tarvex::ui {
namespace {

class MarkupPictures : public test::ScreenTest {};

TEST_F(MarkupPictures, ComeFromThePackagesAndNeverFromTheMachine) {
    TextDrawableFactory factory;
    EXPECT_TRUE(factory.CreateTextDrawable("image", "mpq:///ui_edit/res/tarvex/common/badge.png"));

    // Reading it would block for ever.
    const std::string pipe = folder.Path("pipe");
    // Without the pipe, the calls below could throw merely because the file is missing, and would
    // prove nothing.
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    for (const std::string scheme : {"", "file://"})
        EXPECT_THROW(factory.CreateTextDrawable("sprite", scheme + pipe + ",walk,0"), Exception) << scheme;
    factory.Dispose();
}

}  // namespace
}  // namespace tarvex::ui
