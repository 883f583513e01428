/*
 * Checks how entities turn, move, are found and are cloned, with places worked out by hand. Angles
 * are in degrees and forward is +z. A child's place in the world comes from its local one, scaled,
 * turned and then shifted by the parent.
 */
#include "core/reflection/describe.h"
#include "platform/engine/input/collider.h"
#include "support/engine/engine_test.h"

namespace tarvex::engine {
namespace {

using test::IsNear;
using Entities = test::EngineTest;

TEST(Angles, TurnAboutZThenXThenY) {
    EXPECT_THAT(FromEuler({0, 90, 0}) * kForward, IsNear(1, 0, 0));
    EXPECT_THAT(FromEuler({90, 0, 0}) * kForward, IsNear(0, -1, 0));
    // Right turns to up about z, up to forward about x, and forward to right about y.
    EXPECT_THAT(FromEuler({90, 90, 90}) * kRight, IsNear(1, 0, 0));
    EXPECT_THAT(ToEuler(FromEuler({-20, 190, 45})), IsNear(340, 190, 45));
    // Looking straight down, y and z turn about the same axis, so 50 - 20 = 30 goes to y and z
    // becomes 0.
    EXPECT_THAT(ToEuler(FromEuler({90, 50, 20})), IsNear(90, 30, 0));
    for (const Vec3 way : {Vec3(0, 1, 0), Vec3(0, 0, -1), Vec3(0.6f, 0.8f, 0)}) {
        EXPECT_THAT(LookRotation(way) * kForward, IsNear(way.x, way.y, way.z));
    }
}

TEST_F(Entities, FollowAMirroredParentAndKeepTheirPlaceWhenMoved) {
    Entity& parent = Entity::Create("parent");
    Entity& child = Entity::Create("child", &parent);
    child.SetLocalPosition({1, 2, 3});
    child.SetLocalAngles({0, 0, 30});
    EXPECT_THAT(child.Position(), IsNear(1, 2, 3));

    parent.SetLocalPosition({10, 0, 0});
    parent.SetLocalAngles({0, 90, 0});
    parent.SetLocalScale({-2, 2, 2});
    // (1, 2, 3) scales to (-2, 4, 6), turns to (6, 4, 2) and shifts by 10. The mirror reverses the
    // turn of 30, which makes it 330.
    EXPECT_THAT(child.Position(), IsNear(16, 4, 2));
    EXPECT_THAT(child.Angles(), IsNear(0, 90, 330));

    const Vec3 corner = child.LocalToWorld({1, 1, 1});
    child.SetParent(nullptr);
    EXPECT_THAT(child.LocalScale(), IsNear(-2, 2, 2));
    EXPECT_THAT(child.WorldToLocal(corner), IsNear(1, 1, 1));
    child.SetParent(&parent);
    EXPECT_THAT(child.LocalPosition(), IsNear(1, 2, 3));
    EXPECT_THAT(child.LocalAngles(), IsNear(0, 0, 30));

    parent.SetLocalScale(Vec3(0));
    child.SetPosition({5, 5, 5});
    // A parent of size zero squeezes its children onto its own position, so no local position
    // could reach (5, 5, 5).
    EXPECT_THAT(child.Position(), IsNear(10, 0, 0));
    EXPECT_THROW(parent.SetParent(&child), ArgumentException);
}

TEST_F(Entities, AreFoundByNameOrPath) {
    Entity::Create("a");
    Entity& a = Entity::Create("a");
    Entity& b = Entity::Create("b", &a);
    Entity& deep = Entity::Create("c", &b);
    Entity& near = Entity::Create("c", &a);
    Entity& hidden = Entity::Create("hidden", &a);
    hidden.SetActive(false);

    // The first a has no children, so a path must go on to the second. Find gives deep for c
    // because what is below b comes before b's next sibling. A leading slash starts only at the
    // top.
    const std::pair<const char*, Entity*> cases[] = {{"c", &deep},      {"a/c", &near},  {"b/c", &deep},
                                                     {"/a/b/c", &deep}, {"/b", nullptr}, {"hidden", nullptr},
                                                     {"ab", nullptr},   {"", nullptr}};
    for (const auto& [path, expected] : cases) EXPECT_EQ(Entity::Find(path), expected) << path;
    EXPECT_EQ(a.FindChild("hidden"), &hidden);
    EXPECT_EQ(a.FindDescendant("c"), &near);

    hidden.SetSiblingIndex(0);
    EXPECT_THAT(a.ChildList(), testing::ElementsAre(&hidden, &b, &near));
    Collider& onHidden = hidden.Add<BoxCollider>();
    Collider& onB = b.Add<SphereCollider>();
    EXPECT_EQ(a.GetInTree<Collider>(), &onB);
    EXPECT_EQ(a.GetInTree<Collider>(Search::All), &onHidden);
    EXPECT_EQ(deep.GetInParents<Collider>(), &onB);
}

struct Links : Component {
    // Keeps what inside held during creation, which shows that a clone's handles already point to
    // its own parts by then.
    void OnCreate() override { insideAtCreate = inside; }

    Handle<Entity> inside, outside, insideAtCreate;
    std::vector<Handle<Collider>> colliders;
};

TEST_F(Entities, AClonePointsToItsOwnParts) {
    Class<Links, Component>("Test.Links")
        .Field("inside", &Links::inside)
        .Field("outside", &Links::outside)
        .Field("colliders", &Links::colliders);
    Entity& original = Entity::Create("original");
    Entity& part = Entity::Create("part", &original);
    part.SetActive(false);
    SphereCollider& sphere = part.Add<SphereCollider>();
    sphere.Radius = 3;
    sphere.SetEnabled(false);
    Links& links = original.Add<Links>();
    links.inside = part;
    links.outside = Entity::Create("elsewhere");
    links.colliders = {sphere, nullptr};

    Entity& clone = original.Clone();
    const Links& copy = *clone.Get<Links>();
    auto* copiedSphere = clone.Child(0).Get<SphereCollider>();
    EXPECT_EQ(copy.insideAtCreate.Get(), &clone.Child(0));
    // Handles to parts of the original turn to the clone's parts; those to outside entities and
    // empty ones stay as they are.
    EXPECT_EQ(copy.outside, links.outside);
    EXPECT_THAT(copy.colliders, testing::ElementsAre(copiedSphere, nullptr));
    EXPECT_EQ(links.colliders[0].Get(), &sphere);
    EXPECT_EQ(copiedSphere->Radius, 3);
    EXPECT_FALSE(copiedSphere->Enabled() || clone.Child(0).ActiveSelf());
}

}  // namespace
}  // namespace tarvex::engine
