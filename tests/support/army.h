/*
 * Offers a small family of units and describes it to the reflection layer, so that tests can reach
 * fields, properties, overloads and operators by name. The structs know nothing of this: Describe
 * registers them under names that begin with "Army.". Hero has the bulk of the members, and the
 * other types give it a derived class, an abstract base, an interface, an element type and a plain
 * value.
 */
#pragma once

#include "core/reflection/describe.h"

/// A few described classes that use every kind of member.
namespace tarvex::army {

// 200 fits an unsigned byte but would turn into -56 in a signed one, so a conversion that mistakes
// the sign shows.
enum class Rank : uint8_t { Common, Elite = 200 };

struct Point {
    float x = 0;
    float y = 0;
};

// An empty tag, which Describe hangs on the skill's id as a mark.
struct SkillId {};

struct Skill : Object {
    int id = 0;
    std::string name;
};

// Does not derive from Object, unlike Unit.
struct Named {
    virtual ~Named() = default;
    virtual std::string Title() const = 0;
};

struct Unit : Object {
    int level = 1;
    int16_t star = 0;
    float speed = 0;
    virtual int Power() const = 0;
};

// The interface comes first, so that no base class lies at the address of the whole object.
struct Hero : Named, Unit {
    Hero() = default;
    // The level belongs to Unit, so it cannot stand in the initialiser list and is assigned in the
    // body.
    Hero(std::string heroName, int heroLevel) : name(std::move(heroName)) { level = heroLevel; }

    std::string Title() const override { return "Lord " + name; }
    int Power() const override { return level * 10; }
    int Hp() const { return hp; }
    // The throw comes before the assignment, so a refused value changes nothing: with hp at 5,
    // SetHp(-1) throws and hp stays 5.
    void SetHp(int value) { hp = value < 0 ? throw ArgumentException("negative") : value; }
    // Returns the new total: from 10, Heal(5, true) adds 10 and gives 20. There is no upper limit.
    int Heal(int amount, bool twice) { return hp += twice ? 2 * amount : amount; }
    // Each overload answers with a word of its own, which tells the caller which one was chosen.
    std::string Hit(int) { return "int"; }
    std::string Hit(float) { return "float"; }
    std::string Hit(const std::string&) { return "text"; }
    std::string Hit(Unit*) { return "unit"; }
    std::string Hit(Hero*) { return "hero"; }
    std::string Hit(int, int) const { return "pair"; }

    std::string name;
    std::optional<std::string> motto;
    Rank rank = Rank::Common;
    int64_t gold = 0;
    Point position;
    std::vector<Ref<Skill>> skills;
    std::optional<std::vector<int>> drops;
    HashMap<int, Ref<Skill>> slots;
    Array<Ref<Skill>> spares;
    Array2D<int> grid;
    std::vector<bool> flags;
    // Not owned, so the unit must outlive its use here.
    Unit* target = nullptr;
    std::function<int(int)> bonus;
    Multicast<Hero*, int> onHurt;
    int hp = 0;
    // Shared by all heroes, so a value that one test sets is still there for the next in the same
    // process.
    static inline int count = 0;
};

struct Archer : Hero {};

inline void Describe() {
    // Derived classes first: the order must not matter.
    Class<Archer, Hero>("Army.Hero+Archer");
    using T = Hero;
    // Desc, Defaults and Mark belong to the entry just before them, so moving a line attaches them
    // elsewhere. Defaults(7) is for the constructor's heroLevel, and Defaults(1, false) for both
    // arguments of Heal.
    Class<T, Unit, Named>("Army.Hero")
        .Desc("A hero", "People")
        .Constructor<std::string, int>()
        .Defaults(7)
        .Field("name", &T::name)
        .Desc("What he is called")
        .Field("motto", &T::motto)
        .Field("rank", &T::rank)
        .Field("gold", &T::gold)
        .Field("position", &T::position)
        .Field("skills", &T::skills)
        .Mark(ListAttribute({&TypeOf<Unit>(), &TypeOf<Skill>(), &TypeOf<Hero>()}))
        .Field("drops", &T::drops)
        .Field("slots", &T::slots)
        .Field("spares", &T::spares)
        .Field("grid", &T::grid)
        .Field("flags", &T::flags)
        .Field("target", &T::target)
        .Field("bonus", &T::bonus)
        .Field("onHurt", &T::onHurt)
        .Property("Hp", &T::Hp, &T::SetHp)
        .WriteOnly("Caption", [](T& self, const std::string& text) { self.name = text; })
        .Method("Heal", &T::Heal)
        .Defaults(1, false)
        .Method("Hit", Overload<float>(&T::Hit))
        .Method("Hit", Overload<int>(&T::Hit))
        .Method("Hit", Overload<const std::string&>(&T::Hit))
        .Method("Hit", Overload<Unit*>(&T::Hit))
        .Method("Hit", Overload<Hero*>(&T::Hit))
        .Method("Hit", Overload<int, int>(&T::Hit))
        .Method("Hurt", [](T& self, int amount) { self.onHurt(&self, amount); })
        .StaticField("Count", &T::count)
        .Constant("MaxLevel", 60)
        .StaticMethod("Join", [](std::string text, Arguments rest) {
            // No separator is added: "a" with "b" and "c" gives "abc".
            for (const Value& each : rest) text += each.ToString();
            return text;
        });
    Class<Unit>("Army.Unit")
        .Field("star", &Unit::star)
        .Field("level", &Unit::level)
        .Field("speed", &Unit::speed)
        .Method("Power", &Unit::Power);
    // With a getter alone, the title can be read but not set.
    Class<Named>("Army.Named").Property("Title", &Named::Title);
    Class<Skill>("Army.Skill").Field("id", &Skill::id).Mark(SkillId{}).Field("name", &Skill::name);
    // The minus takes one point and negates it. The product wants the number on the left: 2 * (1,
    // 3) gives (2, 6).
    Class<Point>("Army.Point")
        .Constructor<float, float>()
        .Field("x", &Point::x)
        .Field("y", &Point::y)
        .Operator("+", [](Point a, Point b) { return Point{a.x + b.x, a.y + b.y}; })
        .Operator("-", [](Point a) { return Point{-a.x, -a.y}; })
        .Operator("*", [](float k, Point a) { return Point{k * a.x, k * a.y}; })
        .Operator("==", [](Point a, Point b) { return a.x == b.x && a.y == b.y; });
    Enum<Rank>("Army.Rank", {{"Common", Rank::Common}, {"Elite", Rank::Elite}});
}

// Sets the id only, and the name stays empty.
inline Ref<Skill> NewSkill(int id) {
    auto skill = MakeRef<Skill>();
    skill->id = id;
    return skill;
}

}  // namespace tarvex::army
