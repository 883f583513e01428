/*
 * Pins the small types that the rest of the code builds on: checked references, conversions and
 * divisions that cannot overflow or trap, and singletons with a common reset. The tests on the
 * reset alter process-wide state, so each checks that the original values have come back.
 */
#include <gmock/gmock.h>

#include "core/util/numbers.h"
#include "core/util/ref.h"
#include "core/util/restart.h"
#include "core/util/singleton.h"

namespace tarvex {
namespace {

struct Animal : std::enable_shared_from_this<Animal> {
    // Makes the type polymorphic, which a checked cast from Animal to Horse needs at run time.
    virtual ~Animal() = default;
    int legs = 4;
};
struct Horse : Animal {};
struct Settings {
    static inline std::string colour = "red";
};

TEST(Ref, ThrowsWhereAPointerWouldCrash) {
    // The only owner is a temporary, so the object is gone after this line and Lock yields an
    // empty reference.
    Weak<Animal> weak = MakeRef<Horse>();
    EXPECT_THROW(weak.Lock()->legs = 2, NullReferenceException);
    EXPECT_THROW(Cast<Horse>(MakeRef<Animal>()), InvalidCastException);

    const Ref<Animal> horse = MakeRef<Horse>();
    // Finds the existing owner through enable_shared_from_this instead of creating a second one,
    // which would delete the horse twice.
    EXPECT_EQ(RefTo(Cast<Horse>(horse).get()), horse);
}

TEST(Numbers, SaturateInsteadOfOverflowing) {
    EXPECT_EQ(ToInt(-2.9f), -2);
    EXPECT_EQ(ToInt(2147483648.0f), INT32_MAX);
    EXPECT_EQ(ToInt(-1e30), INT32_MIN);
    EXPECT_EQ(ToInt<std::uint8_t>(-3.0), 0);
    EXPECT_EQ(ToInt(NAN), 0);
    // Halves go to the even neighbour: 2.5 to 2 but 3.5 to 4.
    EXPECT_EQ(RoundToInt(2.5), 2);
    EXPECT_EQ(RoundToInt(3.5f), 4);
}

TEST(Numbers, DivisionNeverTraps) {
    EXPECT_EQ(DivideOrZero(7, 0), 0);
    EXPECT_EQ(DivideOrZero(7.0f, 0.0f), 0.0f);
    EXPECT_EQ(DivideOrZero(-7, 2), -3);
    EXPECT_EQ(DivideOrZero(INT32_MIN, -1), INT32_MIN);
    EXPECT_EQ(RemainderOrZero(7, 0), 0);
    EXPECT_EQ(RemainderOrZero(INT32_MIN, -1), 0);
}

TEST(Singleton, ResetAlsoDropsWhatADestructorRevives) {
    struct Reviver {
        // Creates the Animal anew if it has already been dropped, so a single pass over the
        // singletons would not be enough.
        ~Reviver() { Singleton<Animal>::Get().legs = 1; }
    };
    Singleton<Reviver>::Get();
    Singleton<Animal>::Get().legs = 2;

    ResetSingletons();

    // Peek does not create an instance, unlike Get, which returns a fresh one with 4 legs.
    EXPECT_EQ(Singleton<Animal>::Peek(), nullptr);
    EXPECT_EQ(Singleton<Animal>::Get().legs, 4);
}

TEST(ResetAtRestart, GivesAStaticVariableItsFirstValueBackEachTime) {
    for (int start = 0; start < 2; ++start) {
        // Called while the variable still holds "red", which is the value to return to. The second
        // round shows that this works again after a reset.
        ResetAtRestart<Settings::colour>();
        Settings::colour = "green";
        ResetSingletons();
        EXPECT_EQ(Settings::colour, "red");
    }
}

}  // namespace
}  // namespace tarvex
