/*
 * Counts what is alive in a running client by asking in turn the Lua state, the counters of the
 * UI's classes, the graphics driver and the entity trees of the current scene. Lua is collected
 * first, so that what only its garbage still held is missing from the counts taken after it.
 */
#include "support/client/census.h"

#include <GLES3/gl3.h>

#include "app/lua/tarvex_lua_engine.h"
#include "core/util/numbers.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/scene.h"
#include "ui/core/display/display_node.h"
#include "ui/core/graphics/image.h"
#include "ui/core/live_instances.h"

namespace tarvex::test {
namespace {

/// Asks the driver, so that an object counts whoever holds it.
int CountInDriver(GLboolean (*exists)(GLuint)) {
    // The driver lists no names, so each is tried from 1 up; objects with a name above this bound
    // are not counted.
    constexpr GLuint kHighestName = 20000;
    int count = 0;
    for (GLuint name = 1; name <= kHighestName; ++name) count += exists(name);
    return count;
}

int CountLuaReferences() {
    const Ref<lua::LuaState> lua = app::TarvexLuaEngine::Lua();
    // What one side lets go of frees more on the other.
    for (int round = 0; round < 3; ++round) lua->DoString("collectgarbage()");
    return lua->ReferenceCount();
}

}  // namespace

Census TakeCensus() {
    Census census = {{"Lua references", CountLuaReferences()},
                     {"display nodes", ui::DisplayNode::GetDisplayNodeReferenceCount()},
                     {"images", ui::LiveInstances<ui::Image>::Count()},
                     {"textures", CountInDriver(glIsTexture)},
                     {"buffers", CountInDriver(glIsBuffer)}};
    for (const Ref<engine::Entity>& top : engine::Scene::Current().TopEntities()) {
        // Top entities of the same name share an entry: two with 3 and 4 components give 7.
        census["components in " + top->Name()] += Count(top->GetAllInTree<engine::Component>(engine::Search::All));
        top->Walk(engine::Search::All, [&](engine::Entity&) { ++census["entities in " + top->Name()]; });
    }
    return census;
}

}  // namespace tarvex::test
