#include <gmock/gmock.h>

#include "core/util/singleton.h"

namespace {

/// Every test starts from a fresh process state, also when one program runs many.
class SingletonReset : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override { tarvex::ResetSingletons(); }
};

}  // namespace

// The sanitizer of g++ 12 misjudges the thread-local blocks of libraries that are loaded late, such as the GL driver,
// when they lie at certain addresses, and its leak check then crashes. Without this guess it still finds those blocks.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new SingletonReset());
    return RUN_ALL_TESTS();
}
