/*
 * Drives entities, components and tweens from Lua, then checks from C++ what the script brought
 * about. The Lua globals outlive the entities they refer to, so the second half can show that
 * using a destroyed entity raises a LuaException.
 */
#include "platform/lua/lua_state.h"
#include "platform/tween/tween.h"
#include "support/engine/engine_test.h"
#include "support/throws.h"

namespace tarvex::tween {
namespace {

using testing::HasSubstr;

class ScriptedScene : public test::EngineTest {
protected:
    ScriptedScene() {
        RegisterTweenTypes();
        // Binding comes after the registration so that the tween types are there to be bound.
        lua.BindClasses();
    }

    lua::LuaState lua;
};

TEST_F(ScriptedScene, BuildsAndTweensEntitiesAndCannotUseDestroyedOnes) {
    lua.DoString(R"(
        chest = Engine.Entity("chest")
        chest:Add("Engine.SphereCollider").Radius = 2
        copy = chest:Clone()
        copy:SetParent(chest)
        Engine.Tween.MoveTo(chest, Engine.Vec3(1, 2, 3) * 2,
                            {time = 1, ease = "easeInQuad", onComplete = function() chest:Destroy() end})
        Engine.Tween.ColorTo(copy, Engine.Color(), Engine.Color(1, 1, 1, 0), {time = 0.25}, function(c) alpha = c.a end)
    )");
    // At half time easeInQuad has covered 0.5 * 0.5 = 0.25 of the way to (2, 4, 6), and the copy
    // follows as a child of the chest, to (0.5, 1, 1.5).
    RunSeconds(0.5f);
    EXPECT_THAT(lua.DoString("return copy.Position").As<Vec3>(), test::IsNear(0.5f, 1, 1.5f));
    EXPECT_EQ(lua.DoString("return copy:Get('Engine.Collider').Radius .. ' ' .. alpha").ToString(), "2 0");
    EXPECT_THAT(test::ErrorOf([&] { lua.DoString("Engine.Tween.Timer(chest, {tme = 1})"); }), HasSubstr("tme"));

    // Now the move completes and its callback destroys the chest, and the copy with it.
    RunSeconds(0.5f);
    EXPECT_TRUE(lua.DoString("return Native.IsGone(copy)").Boolean());
    for (const char* misuse : {"copy.Name = 'x'", "Engine.Tween.Timer(chest, {})", "Engine.Tween.Stop(nil)",
                               "Engine.Entity('e'):SetParent(chest)", "Engine.Entity('e'):Child(0)"}) {
        EXPECT_THROW(lua.DoString(misuse), lua::LuaException) << misuse;
    }
}

}  // namespace
}  // namespace tarvex::tween
