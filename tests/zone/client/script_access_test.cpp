// What scripts can do with the mirror of a zone, which they reach through the view of a unit.

#include "mirror_fixture.h"
#include "support/run_script.h"
#include "zone/client/register.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/unit_actions.h"

namespace tarvex::zone {
namespace {

// Gives scripts two units to work with: the actor, unit 1, and an enemy 2 to its right. As a
// member of the derived class, lua_ is destroyed before the fixture's layer, so what scripts still
// hold is let go first.
class MirrorScripts : public MirrorTest {
protected:
    MirrorScripts() {
        // Registration comes before BindClasses, so that the types are known when they are bound.
        RegisterZoneClientTypes();
        lua_.BindClasses();
        // The content is filled before the first Deliver, which creates the layer from it. After
        // that, layer can be used directly.
        content.Unit(1, /*baseSkill=*/10).InventorySize = 2;
        content.Action(10, /*frameMS=*/0, /*totalMS=*/300);
        Deliver(Lock(1, 20, 20));
        AddUnit(2, 22, 20, /*force=*/1);
        lua_.Set("actor", layer->Actor());
        lua_.Set("foe", layer->GetUnit(2));
    }

    std::string Lua(const std::string& chunk) { return test::RunScript(lua_, chunk); }

    lua::LuaState lua_;
};

TEST_F(MirrorScripts, ReadAUnitAndWhatItsLayerKnows) {
    layer->FillTerrain(0, 0, 1, 1, /*value=*/7);
    // Values are joined into one string: "100112nil" is 100 HP, force 1, template 1, two item
    // slots and no pick event. A returned boolean reads "True", while Lua's own tostring gives
    // "true". The cases share one zone, so a change such as the new direction stays for those that
    // follow.
    const std::pair<const char*, const char*> cases[] = {
        {"return foe.HP .. foe.Force .. foe.SyncInfo.TemplateID .. #foe:GetItemSlots() .. tostring(foe.PickEvent)",
         "100112nil"},
        {"local skill = foe:GetSkillState(foe.BaseSkillID); return skill.Data.ID .. tostring(skill.IsCD)", "10false"},
        {"return tostring(foe:GetSkillState(11)) .. tostring(foe:GetBuff(1)) .. tostring(foe:GetCoolDownItem(1))",
         "nilnilnil"},
        {"foe.Direction = 1; foe:SetDirection(2, false); return foe.Direction", "2"},
        {"return foe:StartFly(3, 0).TotalTimeMS > 0 and foe:StartFly(0, 0) == nil", "True"},
        {"layer = foe.Parent; return layer.Actor == actor and layer:GetNearTarget(actor) == foe", "True"},
        {"return layer.Terrain.mTerrainMatrix:GetCell(0, 0)", "7"},
        {"local touches, dx, dy = layer:TouchAny(actor, 2, 0); return tostring(touches) .. dx .. dy", "true20"},
        {"return #layer.Objects .. layer:GetSkillAttackableUnits(actor, actor.Templates:getSkill(10))[0].ObjectID",
         "22"},
    };
    for (const auto& [script, result] : cases) EXPECT_EQ(Lua(script), result) << script;
}

TEST_F(MirrorScripts, HearWhatHappensToAUnit) {
    // The first listener passes over events without a true isCritical, so the later messages add
    // nothing through it. kept is a global, so the skill state remains after the callback has
    // returned.
    Lua(R"(heard = ""
        local function hear(...) heard = table.concat({heard, ...}, " ") end
        foe.OnDoEvent:Add(function(e) if e.isCritical then hear(e.ObjectID, e.hp, tostring(e.HasFly)) end end)
        foe.OnHPChanged:Add(function(unit, old, new) hear(old, new, unit.HP) end)
        foe.OnLaunchSkill:Add(function(_, skill, e) hear(skill.Data.ID, e.action_speed) kept = skill end))");
    const auto hit = MakeRef<UnitHitEvent>(2);
    hit->SetisCritical(true);
    hit->hp = 30;
    Deliver(hit);
    const auto wound = MakeRef<UnitFieldChangedEvent>(2, UnitFieldChangedEvent::MASK_HP);
    wound->currentHP = 70;
    Deliver(wound);
    Deliver<UnitLaunchSkillEvent>(2, 1.5f, 0, content.Skill(10));
    // The hit gives "2 30 false" and leaves the HP alone. The field change gives "100 70 100",
    // where the last number is the unit's own HP: listeners are called before the new value is
    // stored. The launch adds "10 1.5".
    EXPECT_EQ(Lua("return heard"), " 2 30 false 100 70 100 10 1.5");

    // The skill state held by the script must stay readable after the fixture has let go of the
    // layer.
    layer = nullptr;
    EXPECT_EQ(Lua("return kept.Data.ID"), "10");
}

TEST_F(MirrorScripts, SteerTheActorAsThePlayerDoes) {
    // Drops whatever entering the zone has sent, so that the first case starts from nothing.
    sent.clear();
    // Each script names the actions it should cause, in order, and the various argument lists make
    // sure that every form of a call is reachable from Lua. The axis calls send nothing by
    // themselves, because the joystick's state goes out when the layer steps. A nil launch is
    // ignored.
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {"actor:SendUnitAxis(0); actor:SendUnitAxis(0, 1)", {}},
        {"actor:SendUnitStopMove()", {"UnitStopMoveAction"}},
        {"actor:SendUnitFaceTo(1); actor:SendUnitFaceTo(1, 2)", {"UnitFaceToAction", "UnitFaceToAction"}},
        {"actor:SendUnitSlip(3, 4)", {"UnitSlipAction"}},
        {"actor:SendUnitLaunchSkill(10); actor:SendUnitLaunchSkill(10, 30, 20)",
         {"UnitLaunchSkillAction", "UnitLaunchSkillAction"}},
        {"actor:SendUnitLaunchSkill(VizireVA.Zone.UnitLaunchSkillAction(1, 10, true, 2, nil))",
         {"UnitLaunchSkillAction"}},
        {"actor:SendUnitLaunchSkill(nil)", {}},
        {"actor:SendUnitLaunchNormalAttack(3, 3)", {"UnitLaunchSkillAction"}},
        {"actor:SendUnitUseItem(0, 1); actor:SendUnitPickObject(4)", {"UnitUseItemAction", "UnitPickObjectAction"}},
        {"actor:SendUnitGuard(true); actor:SendUnitFocuseTarget(2); actor:SendUnitMove(1, 1)",
         {"UnitGuardAction", "UnitFocuseTargetAction", "UnitMoveAction"}},
    };
    for (const auto& [script, actions] : cases) {
        Lua(script);
        std::vector<std::string> names;
        // The exchange also leaves sent empty for the next case.
        for (const auto& action : std::exchange(sent, {})) names.push_back(action->GetType().Name());
        EXPECT_EQ(names, actions) << script;
    }
    // The move takes 5 * 0.1 = 0.5 off an x of 20, and the jump in direction 0 adds 10 * 0.1 = 1,
    // which gives 20.5. The target's ID, 2, and the need to turn follow without a gap.
    EXPECT_EQ(Lua("actor:PreFaceTo(20, 30); actor:PreMoveTo(10, 20, 5, 100); actor:PreJumpTo(0, 10, 100);"
                  "local target, mustTurn = actor:PreGetSkillAttackableFirstTarget(actor.Templates:getSkill(10));"
                  "return actor.X .. target.ObjectID .. tostring(mustTurn)"),
              "20.52true");
}

}  // namespace
}  // namespace tarvex::zone
