/*
 * Draws a whole battle from one random sequence. The constructor fills nine templates of each
 * kind, adds the unit that spells summon and lays out the scene; NextTickMS and Meddle then go on
 * drawing from the same sequence. The order of the draws is therefore part of the result: adding,
 * removing or moving one changes whatever is drawn after it for the same seed. Templates refer to
 * each other by id, so one may name another that is filled later, or none at all.
 */
#include "support/zone/battle_generator.h"

#include "zone/model/messages/unit_actions.h"
#include "zone/model/scene/ability_data.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/kinds/instance_manual.h"
#include "zone/sim/kinds/instance_pet.h"

namespace tarvex::test {

using namespace zone;

namespace {

/// Of each kind of template, with ids from 1. It is also the number of unit types.
constexpr int kTemplates = 9;
/// The one unit, and its skill, that spells summon. It casts none itself, or summons would breed without end.
constexpr int kFamiliar = 100;
// The map is square, 12 cells of 4 units, so 48 units a side.
constexpr int kCells = 12;
constexpr int kCellSize = 4;
constexpr int kUnits = 16;

}  // namespace

BattleGenerator::BattleGenerator(ZoneContent& content, int seed) : random_(seed) {
    content.Config().AI_MOVE_ON_BLOCK_BYPASS = Chance(70);
    // The templates with the same id are filled together, kind by kind. Swapping two of these
    // calls keeps the battle valid but gives each seed a different one.
    for (int id = 1; id <= kTemplates; ++id) {
        FillSkill(content.Skill(id));
        FillSpell(content.Spell(id));
        FillBuff(content.Buff(id));
        FillItem(content.Item(id));
        FillTrigger(content.Trigger(id));
        FillUnit(content.Unit(id));
    }
    content.Strike(kFamiliar, /*attack=*/10);
    // This unit bypasses FillUnit, which would take its type from its id and give it random skills
    // and triggers.
    content.Unit(kFamiliar, kFamiliar, UnitInfo::UnitType::TYPE_SUMMON).LifeTimeMS = Between(0, 3000);
    FillScene(content);
}

int BattleGenerator::NextTickMS() {
    static constexpr int kUsual[] = {1, 16, 33, 100, 100, 250, 1600};
    // Mostly a pick from the list, where 100 stands twice and so comes up in two of seven picks.
    // The other 15 percent cover odd lengths in between.
    return Chance(15) ? Between(1, 1600) : kUsual[random_.Next(std::size(kUsual))];
}

int BattleGenerator::AnyID() {
    // Gives 1 to 10, while templates end at 9, so about one reference in ten points to nothing and
    // the zone has to cope with it.
    return Between(1, kTemplates + 1);  // the last names no template
}

float BattleGenerator::AnyCoordinate() {
    // From 1 to 47 on a map of 48, which keeps points a unit away from the outer edge. The cell
    // there may still be a wall.
    return Real(1, kCells * kCellSize - 1);
}

Ref<StartMove> BattleGenerator::MakeMove() {
    const auto move = MakeRef<StartMove>();
    move->SpeedSEC = Real(0, 15);
    move->SpeedAcc = Real(-50, 20);
    // In 60 percent of the moves there is no vertical speed, so they stay level unless something
    // else lifts the unit.
    move->ZSpeedSEC = Chance(40) ? Real(1, 6) : 0;
    move->ZLimit = Real(0, 2);
    move->RotateSpeedSEC = Real(0, 3);
    move->KeepTimeMS = Between(0, 500);
    move->ArgsFactor = Real(0, 30);
    return move;
}

Ref<LaunchSpell> BattleGenerator::MakeLaunch(int firstSpell) {
    const auto launch = MakeRef<LaunchSpell>();
    // Nine ids are possible from firstSpell on. With 1 that is every spell template; with 5 it is
    // 5 to 13, of which 10 to 13 name none. A firstSpell above kTemplates thus never reaches a
    // template.
    launch->SpellID = firstSpell + Between(0, kTemplates - 1);
    launch->PType = static_cast<LaunchSpell::PosType>(Between(0, 4));
    launch->Count = Between(1, 2);
    launch->Angle = Real(0, 3);
    return launch;
}

Ref<AttackProp> BattleGenerator::MakeAttack(int firstSpell) {
    const auto attack = MakeRef<AttackProp>();
    // The range takes in zero and negative damage, so blows that take no health are tried as well.
    attack->Attack = Between(-5, 40);
    attack->MaskDamage = Chance(50);
    attack->MaskHitFly = Chance(20);
    attack->MaskKnockDown = Chance(20);
    attack->Weight = Between(0, 3);
    attack->CrushPercent = Real(0, 30);
    if (Chance(30)) attack->HitMove = MakeMove();
    if (Chance(30)) Fill(attack->FlyFallenDownAttack).Attack = Between(1, 40);
    if (Chance(25)) Fill(attack->Buff, AnyID());
    if (Chance(10)) attack->Spell = MakeLaunch(firstSpell);
    return attack;
}

Ref<UnitActionData> BattleGenerator::MakeAction() {
    const auto action = MakeRef<UnitActionData>();
    // Drawn before the key frames, whose times are bounded by it. With a total of 0, each frame
    // falls at 0.
    action->TotalTimeMS = Between(0, 600);
    action->IsCancelable = Chance(30);
    action->IsCancelableBySkill = Chance(30);
    action->IsNoneBlock = Chance(20);
    action->IsNoneTouch = Chance(20);
    action->IsFaceToTarget = Chance(70);
    action->BodyHitSize = Real(0, 2);
    action->BodyHitNextAction = Chance(50);
    // Actions belong to skills and not to spells, so a launch from here may start at any spell,
    // the first included.
    if (Chance(20)) action->BodyHit = MakeAttack(1);
    for (int frames = Between(1, 2); frames > 0; --frames) {
        auto& frame = Append(action->KeyFrames);
        frame.FrameMS = Between(0, action->TotalTimeMS);
        if (Chance(70)) frame.Attack = MakeAttack(1);
        if (Chance(30)) frame.Spell = MakeLaunch(1);
        if (Chance(15)) Fill(frame.SelfBuff, AnyID());
        if (Chance(15)) frame.Move = MakeMove();
        if (Chance(20)) Fill(frame.Effect);
        if (Chance(10)) Fill(frame.ChangeStatus).IsCancelable = true;
    }
    return action;
}

void BattleGenerator::FillSkill(SkillTemplate& skill) {
    // One skill in ten gets no actions at all, to try an empty queue.
    for (int actions = Chance(10) ? 0 : Between(1, 3); actions > 0; --actions)
        skill.ActionQueue.push_back(MakeAction());
    skill.IsSingleAction = Chance(30);
    skill.IsCoolDownWithAction = Chance(30);
    skill.IsCounter = Chance(10);
    skill.IsMoveable = Chance(50);
    skill.IsLaunchBody = Chance(70);
    skill.ActionPriority = Between(0, 1);
    skill.CoolDownMS = Between(0, 1500);
    skill.AttackRange = Real(1, 8);
    // Zero in 60 percent of the skills, so that both a plain range and a range with an angle are
    // tried.
    skill.AttackAngle = Chance(40) ? Real(1, 6) : 0;
    if (Chance(20)) skill.ExpectTarget = static_cast<SkillTemplate::CastTarget>(Between(0, 5));
    if (Chance(15)) skill.CostHP = Between(1, 50);
    skill.CostMP = Between(0, 5);
}

Ref<SpellTemplate::KeyFrame> BattleGenerator::MakeSpellFrame(int spellID) {
    const auto frame = MakeRef<SpellTemplate::KeyFrame>();
    frame->FrameMS = Between(0, 800);
    // What a spell launches has an id of at least its own plus 1, both here and through an attack.
    // Spell 3 can start 4 to 12, and spell 9 only 10 to 18, which do not exist, so each chain runs
    // out after nine spells at most.
    if (Chance(80)) frame->Attack = MakeAttack(spellID + 1);
    if (Chance(10)) frame->Spell = MakeLaunch(spellID + 1);
    if (Chance(3)) Fill(frame->Summon, kFamiliar);
    return frame;
}

void BattleGenerator::FillSpell(SpellTemplate& spell) {
    spell.FileName = "spell";
    // Starts at 1, so the motion type with value 0 is never drawn.
    spell.MType = static_cast<SpellTemplate::MotionType>(Between(1, 10));
    spell.BodyShape = static_cast<SpellTemplate::Shape>(Between(0, 1));
    spell.FanAngle = Real(1, 6);
    spell.BodySize = Real(0, 3);
    spell.LifeTimeMS = Between(0, 1500);
    spell.IsBindingOrbit = Chance(30);
    spell.OrbitDistance = Real(0, 3);
    spell.MaxAffectUnit = Between(0, 2);
    spell.RemoveOnTargetDeactive = Chance(30);
    spell.HitOnExplosion = Chance(40);
    // Either 0 or at least 200 ms, never a tiny interval that would hit at almost every tick.
    spell.HitIntervalMS = Chance(50) ? Between(200, 600) : 0;
    // The id is read here to bound the launches, so the template must already carry it when it is
    // passed in.
    if (Chance(80)) spell.HitOnExplosionKeyFrame = MakeSpellFrame(spell.ID);
    if (Chance(60)) spell.HitIntervalKeyFrame = MakeSpellFrame(spell.ID);
    if (Chance(40)) spell.KeyFrames.push_back(MakeSpellFrame(spell.ID));
}

Ref<BuffTemplate::KeyFrame> BattleGenerator::MakeBuffFrame() {
    const auto frame = MakeRef<BuffTemplate::KeyFrame>();
    frame->FrameMS = Between(0, 800);
    // The first spell allowed is 10, past the last template, so an attack of a buff never launches
    // a spell that exists. Starting lower would let a spell give a buff whose attack launches that
    // spell again.
    frame->Attack = MakeAttack(kTemplates + 1);
    if (Chance(10)) Fill(frame->Item, AnyID());
    return frame;
}

void BattleGenerator::FillBuff(BuffTemplate& buff) {
    buff.LifeTimeMS = Between(0, 2000);
    buff.HitIntervalMS = Between(0, 600);
    if (Chance(50)) buff.HitKeyFrame = MakeBuffFrame();
    if (Chance(30)) buff.EndKeyFrame = MakeBuffFrame();
    if (Chance(30)) buff.KeyFrames.push_back(MakeBuffFrame());
    buff.MakeStun = Chance(20);
    buff.IsInvincible = Chance(10);
    buff.IsInvisible = Chance(10);
    buff.IsNoneBlock = Chance(10);
    buff.IsPassive = Chance(10);
    buff.IsOverlay = Chance(40);
    buff.MaxOverlay = static_cast<std::uint8_t>(Between(0, 3));
    buff.ExclusiveCatgory = Between(0, 2);
    buff.ExclusivePriority = Between(0, 1);
    if (Chance(20)) Fill(buff.UnitTrigger, AnyID());
    // One draw sets both flags, so they are on together or off together.
    buff.MakeAvatar = buff.UnitChangeSkills = Chance(15);
    Fill(buff.UnitBaseSkillID, AnyID());
}

void BattleGenerator::FillItem(ItemTemplate& item) {
    item.FileName = "item";
    item.PlayerOnly = Chance(30);
    item.DropForAll = Chance(70);
    item.GotOnUse = Chance(50);
    item.Pickable = Chance(20);
    item.LifeTimeMS = Between(0, 5000);
    item.BodySize = Real(1, 4);
    if (Chance(50)) Append(item.UseBuffs, AnyID());
    if (Chance(30)) Append(item.EquipBuffs, AnyID());
}

void BattleGenerator::FillTrigger(UnitTriggerTemplate& trigger) {
    // At least 200 ms, so no trigger is without a cool-down. Triggers answer attacks and damage
    // with skills, buffs and spells that can cause more of both.
    trigger.CoolDownTimeMS = Between(200, 2000);
    if (Chance(50)) {
        trigger.Triggers.push_back(MakeRef<OnAttackTrigger>());
    } else {
        trigger.Triggers.push_back(MakeRef<OnDamageTrigger>());
    }
    if (Chance(40)) Fill(trigger.DoSkill, AnyID());
    if (Chance(40)) Fill(trigger.DoBuff, AnyID());
    if (Chance(40)) trigger.DoSpell = MakeLaunch(1);
}

void BattleGenerator::FillUnit(UnitInfo& unit) {
    // The id doubles as the type, so ids 1 to 9 give one unit of each. This needs an id within the
    // enumeration, set before the call.
    unit.UType = static_cast<UnitInfo::UnitType>(unit.ID);
    unit.BaseSkillID->SkillID = AnyID();
    for (int skills = Between(0, 2); skills > 0; --skills) Append(unit.Skills, AnyID());
    // Three units in a hundred are made with no health, the edge case of a unit that starts at
    // zero.
    unit.HealthPoint = Chance(3) ? 0 : Between(20, 150);
    unit.HealthRecoveryPoint = Between(-3, 5);
    unit.RecoveryIntervalMS = Between(0, 2000);
    unit.BodySize = Real(0, 2);
    unit.Weight = Between(0, 2);
    unit.IsMoveable = Chance(90);
    unit.GuardRange = Real(5, 25);
    unit.GuardRangeLimit = Real(5, 40);
    unit.DamageTimeMS = Between(0, 400);
    unit.LifeTimeMS = Between(0, 3000);
    unit.SpawnTimeMS = Chance(40) ? Between(1, 1500) : 0;
    unit.DeadTimeMS = Between(0, 1500);
    unit.RebirthTimeMS = Chance(40) ? Between(1, 2000) : 0;
    if (Chance(30)) unit.DeadLaunchSpell = MakeLaunch(1);
    if (Chance(40)) Append(unit.Triggers, AnyID());
    if (Chance(50)) Append(Append(unit.DropItemsSet).DropItems, AnyID(), 80.0f);
}

void BattleGenerator::FillScene(ZoneContent& content) {
    std::vector<std::string> rows(kCells, std::string(kCells, '.'));
    for (std::string& row : rows) {
        // With 144 cells, about 8 or 9 become walls on average. Nothing keeps the free cells
        // connected, so some targets may be out of reach.
        for (char& cell : row) cell = Chance(6) ? '#' : '.';
    }
    content.Map(rows, kCellSize);

    // The two points name each other as the next, which makes an endless route between them. The
    // spawner below starts its units on it.
    for (const auto& [name, next] : {std::pair("there", "back"), std::pair("back", "there")}) {
        const Vector2 point{AnyCoordinate(), AnyCoordinate()};
        content.Point(name, point.x, point.y, {next});
    }
    const Vector2 camp{AnyCoordinate(), AnyCoordinate()};
    auto& spawner = content.Ability<SpawnUnitAbilityData>(content.Region("camp", camp.x, camp.y, 8, 8));
    spawner.UnitTemplatesID = {AnyID(), AnyID()};
    spawner.IntervalMS = Between(1000, 8000);
    spawner.OnceCount = 2;
    spawner.AliveLimit = 3;
    // Neither of the forces 1 and 2 of the placed units, so the spawned ones form a third side.
    spawner.Force = 3;
    spawner.StartPointName = "there";

    for (int i = 0; i < kUnits; ++i) {
        // Half of them are monsters, which pick fights.
        const int templateID = Chance(50) ? Between(2, 3) : Between(1, kTemplates);
        UnitData& unit = content.PlaceUnit("unit" + std::to_string(i), templateID, 0, 0);
        // Drawn in statements of their own, because C++ leaves the evaluation order of call
        // arguments open. As arguments, X and Y could trade values between compilers. The braces
        // around point and camp do fix the order, left to right.
        unit.X = AnyCoordinate();
        unit.Y = AnyCoordinate();
        unit.Force = static_cast<std::uint8_t>(1 + i % 2);
    }
}

void BattleGenerator::Meddle(InstanceZone& zone) {
    const auto units = zone.selectObjs<InstanceUnit>([](InstanceUnit*) { return true; });
    if (units.empty()) return;
    // Both draws are from the same list, so unit and other can be the same one, which then attacks
    // or targets itself.
    InstanceUnit& unit = *units[random_.Next(std::ssize(units))];
    InstanceUnit& other = *units[random_.Next(std::ssize(units))];
    const Vector2 point{AnyCoordinate(), AnyCoordinate()};
    auto* pet = dynamic_cast<InstancePet*>(&unit);
    auto* actor = dynamic_cast<InstanceManual*>(&unit);
    if (pet && !pet->Master()) pet->SetMaster(&other);
    // Done at each call that picks an actor, whatever the deed, since an actor does little unless
    // told to.
    if (actor) actor->queueLaunchSkill(0, /*random=*/true);

    // Only 0 to 14 do something, so 26 of the 41 values leave the battle alone. The steps above
    // come first because a deed may kill the unit or take it out of the zone.
    const int deed = Between(0, 40);
    if (deed == 0) unit.kill(&other);
    if (deed == 1) unit.SetCurrentHP(0);
    if (deed == 2) unit.removeFromParent();
    if (deed == 3) unit.SetMaxHP(Between(1, 200), /*inProportion=*/true);
    if (deed == 4) unit.SetStunTimeMS(Between(1, 1000));
    if (deed == 5) unit.Pause(!unit.IsPaused());
    if (deed == 6) unit.transport(point.x, point.y);
    if (deed == 7) unit.AddBuff(AnyID(), &other);
    if (deed == 8) unit.rebirth();
    if (deed == 9) unit.resetAI();
    if (deed == 10) zone.AddUnit(AnyID(), "", other.Force(), 1, point.x, point.y, 0);
    // From here on the deeds go through the zone's action queue, as a player's orders would,
    // rather than straight to the unit.
    if (deed == 11) zone.pushAction(MakeRef<UnitMoveAction>(unit.ID(), point.x, point.y));
    if (deed == 12) zone.pushAction(MakeRef<UnitGuardAction>(unit.ID(), true));
    if (deed == 13) zone.pushAction(MakeRef<UnitFocuseTargetAction>(unit.ID(), other.ID()));
    if (deed == 14) zone.pushAction(MakeRef<UnitLaunchSkillAction>(unit.ID(), AnyID(), true, other.ID(), point));
}

}  // namespace tarvex::test
