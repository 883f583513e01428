#include <gmock/gmock.h>

#include "core/util/singleton.h"

namespace {

/// Every test starts from a fresh process state, also when one program runs many.
class SingletonReset : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override { tarvex::ResetSingletons(); }
};

}  // namespace

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new SingletonReset());
    return RUN_ALL_TESTS();
}
