/*
 * Tests reflection over the classes of support/army.h: finding types, creating objects, reading
 * and writing members, calling methods and working with containers, callbacks and events. Describe
 * has to run before any lookup, so the suite does it once, and each test gets a fresh hero. The
 * hero is reached both directly and through a Value, so a change made on one side can be checked
 * on the other.
 */
#include <gmock/gmock.h>

#include "core/reflection/containers.h"
#include "core/reflection/reflection_util.h"
#include "support/army.h"

namespace tarvex::army {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

class Reflection : public testing::Test {
protected:
    static void SetUpTestSuite() { Describe(); }

    Ref<Hero> hero = MakeRef<Hero>("Guan", 3);
    // Wrapped as the base class on purpose: the Value has to find out by itself that it holds a
    // Hero.
    Value value = Ref<Unit>(hero);
};

struct Doubler : Callable {
    // Uses the last argument only, so arguments before it do no harm. The result is the running
    // total, not just this call's share.
    Value Invoke(Arguments arguments) override { return total += 2 * arguments.back().As<int>(); }
    int total = 0;
};

TEST_F(Reflection, FindsTypesByNameInAnyLetterCase) {
    const struct {
        const char* name;
        const Type* type;
    } cases[] = {{"army.HERO+archer", &TypeOf<Archer>()},
                 {"System.Int32", &TypeOf<int>()},
                 {"system.int32[,]", &TypeOf<Array2D<int>>()},
                 {"", nullptr},
                 {"Army.Nobody", nullptr},
                 {"Army.Nobody[]", nullptr}};
    // "+" leads to a nested class and "[,]" to a two-dimensional array. An array of an unknown
    // type is unknown as well and gives null.
    for (const auto& c : cases) EXPECT_EQ(ReflectionUtil::GetType(c.name), c.type) << c.name;
    EXPECT_EQ(TypeOf<Archer>().Name(), "Archer");
}

TEST_F(Reflection, CreatesByTheConstructorThatFits) {
    EXPECT_EQ(ReflectionUtil::CreateInterface<Named>("Army.Hero")->Title(), "Lord ");
    EXPECT_EQ(ReflectionUtil::CreateInstance(TypeOf<Hero>(), {"Fei"}).Get("level"), Value(7));
    // The failures differ: a type that cannot be created, one that is not a Unit, and a name that
    // is not known.
    EXPECT_THROW(ReflectionUtil::CreateInterface<Unit>("Army.Unit"), InvalidOperationException);
    EXPECT_THROW(ReflectionUtil::CreateInterface<Unit>("Army.Skill"), InvalidCastException);
    EXPECT_THROW(ReflectionUtil::CreateInterface<Unit>("Army.Nobody"), ArgumentException);

    const Type& grid = TypeOf<Array2D<int>>();
    EXPECT_EQ(ReflectionUtil::CreateInstance(grid, {2, 3}).As<Array2D<int>>(), Array2D<int>(2, 3));
    // The product is 10000000000, beyond 32 bits. For -1 and -1 the product is a harmless 1, so
    // each size must be checked by itself.
    EXPECT_THROW(ReflectionUtil::CreateInstance(grid, {100000, 100000}), ArgumentException);
    EXPECT_THROW(ReflectionUtil::CreateInstance(grid, {-1, -1}), ArgumentException);
}

TEST_F(Reflection, ListsOwnFieldsBeforeInheritedOnesHoweverOftenDescribed) {
    // A second description must not add the fields again.
    Describe();
    std::string names;
    for (const Member* field : TypeOf<Archer>().Fields()) names += field->Name() + " ";
    EXPECT_EQ(names, "name motto rank gold position skills drops slots spares grid flags target star level speed ");
}

TEST_F(Reflection, SeesAnObjectAsItsMostDerivedDescribedClass) {
    // Secret is not described, so its objects appear as Archer, the nearest described base.
    struct Secret : Archer {};
    Secret secret;
    EXPECT_EQ(&value.GetType(), &TypeOf<Hero>());
    EXPECT_EQ(&ToValue(static_cast<Named*>(&secret)).GetType(), &TypeOf<Archer>());
    // A pointer to another base may hold a different address, yet it must compare equal as the
    // same object.
    EXPECT_EQ(ToValue(static_cast<Named*>(hero.get())), value);
    EXPECT_EQ(value.Get("Title").Text(), "Lord Guan");
}

TEST_F(Reflection, WritesAndReadsEveryKindOfMember) {
    // Numbers are converted to the type of the member, and 4.9 is cut to 4, not rounded.
    value.Set("star", 4.9);
    value.Set("rank", 200);
    // The value does not fit 32 bits, so it must pass through without being narrowed.
    value.Set("gold", int64_t{1} << 60);
    value.Set("Hp", 5);
    value.Set("Caption", "Yu");
    value.Set("Count", 9);
    value.Set("target", value);
    value.Set("drops", ToValue(Array<float>{1, 2}));
    EXPECT_EQ(hero->star, 4);
    EXPECT_EQ(value.Get("rank").ToString(), "Elite");
    EXPECT_EQ(value.Get("gold").Integer(), int64_t{1} << 60);
    EXPECT_EQ(hero->hp, 5);
    EXPECT_EQ(hero->name, "Yu");
    EXPECT_EQ(Hero::count, 9);
    EXPECT_EQ(hero->target, hero.get());
    EXPECT_THAT(hero->drops.value(), ElementsAre(1, 2));
    EXPECT_TRUE(value.Get("motto").IsNull());
    EXPECT_EQ(value.Get("MaxLevel"), Value(60));

    // The message names the class that declares the member, here Unit, not the class of the
    // object.
    EXPECT_THAT([&] { value.Set("level", "high"); },
                ThrowsMessage<InvalidCastException>("Army.Unit.level: Cannot convert System.String to System.Int32"));
    EXPECT_THROW(value.Set("level", nullptr), InvalidCastException);
    // MaxLevel can only be read and Caption only be written; the wrong direction is an error, not
    // a silent skip.
    EXPECT_THROW(value.Set("MaxLevel", 1), InvalidOperationException);
    EXPECT_THROW(value.Get("Caption"), InvalidOperationException);
    EXPECT_THROW(TypeOf<Hero>().GetMember("name").Get(NewSkill(1)), InvalidCastException);
}

TEST_F(Reflection, ChoosesOverloadsAndFillsInDefaults) {
    const struct {
        Value argument;
        const char* chosen;
    } cases[] = {{2.0, "int"}, {2.5, "float"}, {2.0f, "float"}, {"x", "text"}, {MakeRef<Archer>(), "hero"}};
    // A double with a whole value selects the int overload, but 2.0f stays a float because its own
    // type fits exactly. An Archer is accepted where a hero is expected.
    for (const auto& c : cases) EXPECT_EQ(value.Call("Hit", {c.argument}).Text(), c.chosen);
    EXPECT_EQ(value.Call("Hit", {1, 2}).Text(), "pair");
    EXPECT_THAT([&] { value.Call("Hit", {true}); }, ThrowsMessage<ArgumentException>(HasSubstr("(System.Boolean)")));

    // The results fit a running sum, so the order of the calls matters: 1 by default, 1 + 10 = 11,
    // then 11 + 20 = 31 with the flag set.
    EXPECT_EQ(value.Call("Heal"), Value(1));
    EXPECT_EQ(value.Call("Heal", {10}), Value(11));
    EXPECT_EQ(value.Call("Heal", {10, true}), Value(31));
    EXPECT_THROW(value.Call("Heal", {1, true, 3}), ArgumentException);
    // Join takes any number of further arguments and writes each as text.
    EXPECT_EQ(value.Call("Join", {"a", 1, true}).Text(), "a1True");
}

TEST_F(Reflection, SharesContainersAndCopiesPlainRecords) {
    // A plain record is handed out as a copy, so setting x here does not reach the hero.
    value.Get("position").Set("x", 5);
    EXPECT_EQ(hero->position.x, 0);

    // Containers are shared instead: the list goes from false, false to false, true, false, and
    // then to true, false. The failed Add leaves it unchanged.
    const SequenceView flags(value.Get("flags"));
    flags.Add(false);
    flags.Add(false);
    flags.Insert(1, true);
    flags.RemoveAt(0);
    EXPECT_THROW(flags.Add("no"), InvalidCastException);
    EXPECT_THROW(flags.At(2), OutOfRangeException);
    EXPECT_THAT(hero->flags, ElementsAre(true, false));

    const MapView slots(value.Get("slots"));
    // The key 3.0 is converted to the key type of the map, so the hero finds it under 3.
    slots.Set(3.0, NewSkill(30));
    EXPECT_EQ(hero->slots.At(3)->id, 30);

    // Drops both outside references, so only the view still holds the hero.
    hero = nullptr;
    value = nullptr;
    EXPECT_EQ(slots.At(3).Get("id"), Value(30)) << "a container keeps its owner alive";
}

TEST_F(Reflection, NoticesThatAnObjectItDoesNotOwnHasDied) {
    auto owned = std::make_unique<Hero>();
    // A Value made from a raw pointer only watches the object. It cannot be turned into a Ref,
    // since it has no share in the ownership.
    const Value watched = ToValue(owned.get());
    const Value skills = watched.Get("skills");
    EXPECT_FALSE(watched.IsGone());
    EXPECT_THROW(watched.As<Ref<Hero>>(), InvalidCastException);

    owned.reset();
    EXPECT_TRUE(watched.IsGone());
    EXPECT_THAT([&] { watched.Get("level"); }, ThrowsMessage<Exception>("This Army.Hero no longer exists"));
    // The list belonged to the hero, so a view of it must notice the end too.
    EXPECT_THROW(SequenceView(skills).Count(), InvalidOperationException);
}

TEST_F(Reflection, TurnsCallablesIntoCallbacksAndHandlers) {
    const auto doubler = MakeRef<Doubler>();
    value.Set("bonus", doubler);
    // The first call makes the total 0 + 8 = 8, which the event below continues.
    EXPECT_EQ(hero->bonus(4), 8);
    EXPECT_EQ(value.Get("bonus"), Value(doubler));

    const EventView onHurt(value.Get("onHurt"));
    onHurt.Add(doubler);
    value.Call("Hurt", {1});
    onHurt.Remove(*doubler);
    value.Call("Hurt", {100});
    // Only the first Hurt arrives: 8 + 2 * 1 = 10. After Remove, the call with 100 changes
    // nothing.
    EXPECT_EQ(doubler->total, 10);

    // A plain C++ function can be called through reflection as well, and 3.0 is converted to its
    // int parameter.
    hero->bonus = [](int x) { return -x; };
    const Value arguments[] = {3.0};
    EXPECT_EQ(CallFunction(value.Get("bonus"), arguments), Value(-3));
    value.Set("bonus", nullptr);
    EXPECT_FALSE(hero->bonus);
}

}  // namespace
}  // namespace tarvex::army
