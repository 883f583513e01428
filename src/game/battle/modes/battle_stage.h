#pragma once

#include "core/util/singleton.h"
#include "platform/engine/scene/entity.h"
#include "zone/rules/battle_basics.h"

namespace tarvex::battle {

/// The running battle's stage in the engine's scene: what it is loading, and where things lie on it. Scripts find all
/// this in `Util`. Frame thread only.
struct BattleStage {
    using Vec3 = engine::Vec3;

    /// The width that is in view.
    static constexpr float sceneWidth = kFieldWidth;

    static BattleStage& Instance() { return Singleton<BattleStage>::Get(); }

    /// Of the stage that shows, and of the one being loaded.
    engine::Handle<engine::Entity> CurrentRoot, NextRoot;
    /// The units that are still loading.
    int LoadingCount = 0;
    /// A zone's y runs against the engine's z, from this far edge.
    int zoneheight = kZoneHeight;
    /// The counter to which collected chests fly, in the scene and on the HUD.
    Vec3 finalPosition{0}, finalWgtPosition{0};

    /// Shows or hides the stage and the HUD over it.
    static void Show(bool show);
    /// One unit has been loaded.
    static void isLoadedAll();
    /// Lets every chest that lies on the stage fly home.
    static void AutoColectLootItem();

    // Between a zone's positions and the scene's.
    static Vec3 GetK3DPosByUnitCell(float x, float y);
    static engine::Vec2 GetUnitPosByK3DPos(Vec3 V3Pos);
};

}  // namespace tarvex::battle
