/*
 * Sets up the game's interface for a benchmark that needs real content: one object brings up the
 * engine, the window, the sample's packages and database, the UI system and the Lua engine. The
 * caller then steps the public loop.
 */
#pragma once

#include "app/lua/tarvex_lua_engine.h"
#include "core/io/package/mpq_file_system.h"
#include "core/log/engine_log.h"
#include "game/data/db/static_database.h"
#include "game/toolkit/register.h"
#include "platform/engine/engine.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/window/window.h"
#include "support/sample/sample_file.h"
#include "ui/render/driver/kiln_driver.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::bench {

/// The game's interface with the sample's content and an empty Lua state, in a small hidden window.
class SampleScreen {
public:
    // The members are built before this body runs, so the engine and window already exist when the
    // camera is created and the UI starts.
    SampleScreen() {
        EngineLog::SetEcho(false);
        ui::RegisterUIToolkitTypes();
        app::AppHost::Install(MakeRef<ui::UIAppHost>());
        data::StaticDatabase::dbpath() = test::SampleFile("download/config.db");
        const auto packages = MakeRef<MPQFileSystem>();
        packages->init(test::SampleFile("download/mpq"));
        ui::KilnDriver::AddFileSystem(packages);
        ui::VxUISystem::Start(engine::Entity::Create("UI camera").Add<engine::Camera>().GetEntity());
        app::TarvexLuaEngine::Instance().Init();
    }

    engine::Engine loop;

private:
    // Stays below the loop, which it is constructed with and must be destroyed before.
    engine::Window window_{loop, {.width = 320, .height = 180, .offscreen = true}};
};

}  // namespace tarvex::bench
