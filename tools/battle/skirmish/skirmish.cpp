/*
 * Runs one battle from its seed to its result, and plays stored records back. Construction sets
 * the clock from the seed, opens a field with recorders and handlers, adds the units and begins
 * the formation; Play then ticks until there is a winner or the time is up. The units sent in are
 * kept in heroes_ and decide who wins, while everyUnit_ also takes in those that appear later.
 * Replay needs no Skirmish: it drives a BattleReplay over a record and reports the units of its
 * layer.
 */
#include "skirmish/skirmish.h"

#include "zone/client/hosts/battle_replay.h"
#include "zone/client/hosts/tvx_recorder.h"
#include "zone/client/mirror/zone_unit.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/rules/battle_basics.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/scripts/tvx_lua_manager.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::skirmish {

using namespace zone;
using battle::kEnemyForce;
using battle::kOurForce;

namespace {

constexpr int kLevel = 1;

/// A record that claims to go on for longer is damaged, and would keep a replay busy for ever.
constexpr int kLongestRecordMS = 60 * 60 * 1000;

/// Rolls are seeded from the clock, so each seed gets a stretch of time that no other battle reaches.
DateTime StartTimeOf(int seed) {
    constexpr std::chrono::seconds kStretch{100};
    // Seed 0 starts at midnight and seed 3 five minutes later. A battle is over soon after 90
    // seconds at the latest, so it stays inside its 100.
    return DateTime(DateTime(2020, 1, 1).SinceYearOne() + seed * kStretch);
}

Ref<SceneData> FirstScene(EditorTemplates& data) {
    const std::vector<int> ids = data.ListScenes();
    Ref<SceneData> scene = ids.empty() ? nullptr : data.LoadScene(ids.front(), /*cache=*/true, /*clientData=*/false);
    if (!scene) throw IOException("The data root has no scene");
    return scene;
}

std::vector<Ref<UnitInfo>> HeroesOf(const TemplateManager& templates) {
    std::vector<Ref<UnitInfo>> heroes = templates.getAllUnits();
    // Leaves out units without skills besides the normal attack, units that live for a limited
    // time, and players. The vector is a copy, so the templates keep theirs.
    std::erase_if(heroes, [](const Ref<UnitInfo>& unit) {
        return unit->Skills.empty() || unit->LifeTimeMS > 0 || unit->UType == UnitInfo::UnitType::TYPE_PLAYER;
    });
    if (heroes.empty()) throw IOException("The data root has no heroes");
    return heroes;
}

}  // namespace

Skirmish::Skirmish(const Ref<EditorTemplates>& data, int seed, int perSide) : clock_(StartTimeOf(seed)) {
    Random random = OpenField(data, seed);
    // One generator deals both sides in turn, so the order of these calls is part of what a seed
    // means.
    LineUp(kOurForce, perSide, random);
    LineUp(kEnemyForce, perSide, random);
    FormUp();
}

Skirmish::Skirmish(const Ref<EditorTemplates>& data, int seed, const std::vector<Fighter>& fighters)
    : clock_(StartTimeOf(seed)) {
    OpenField(data, seed);
    for (const Fighter& fighter : fighters) Add(fighter);
    FormUp();
}

Random Skirmish::OpenField(const Ref<EditorTemplates>& data, int seed) {
    Random random = battle::SeedBattle(seed);
    battle::StartBattleScripts();

    host_ = std::make_unique<TVXBattleLocalPlay>(data, FirstScene(*data), battle::kSplitDiv, nullptr);
    StartRecorders();
    battle::LayOutField(Scene());
    // Added before any hero, so that everyUnit_ misses none of them. The next handler answers the
    // formation that FormUp begins, so it too has to be there first.
    Scene().OnUnitAdded.Add([this](InstanceZone&, InstanceUnit& unit) { everyUnit_.push_back(&unit); });
    Scene().OnFormateReady.Add([this] { Scene().ChangeToGuardState(); });
    Tick();
    return random;
}

void Skirmish::FormUp() {
    Tick();  // Stage orders reach a unit only from its first tick on.
    Scene().BeginFormate();
}

Skirmish::~Skirmish() = default;

Skirmish::Scripts::~Scripts() {
    // As the last member declared, scripts_ is destroyed first, while the host and the clock still
    // exist. A member's destructor also runs when the constructor's body throws, which that of
    // Skirmish does not.
    battle::TVXLuaManager::GetInstance().Dispose();
}

battle::TarvexScene& Skirmish::Scene() const {
    // The cast is unchecked and relies on the zone factory that LoadBattleData installs.
    return static_cast<battle::TarvexScene&>(host_->Zone());
}

void Skirmish::StartRecorders() {
    const Ref<TemplateManager>& templates = host_->DataRoot()->Templates();
    const auto replay = MakeRef<TVXReplayRecorder>(templates, host_->SceneData()->ID, "ReplayRecorder");
    const auto validate = MakeRef<TVXValidateRecorder>(templates, host_->SceneData()->ID, "ValidateRecorder");
    replay->SetOut(replay_);
    validate->SetOut(validate_);
    host_->SetRecoder(replay, validate);
}

void Skirmish::LineUp(std::uint8_t force, int count, Random& random) {
    const TemplateManager& templates = Scene().Templates();
    std::vector<Ref<UnitInfo>> deck = HeroesOf(templates);
    CUtils::RandomList(random, deck);
    std::vector<Ref<UnitInfo>> side;
    // A deck that is too small is dealt again from the top: six units from four heroes are 0, 1,
    // 2, 3, 0, 1.
    for (int i = 0; i < count; ++i) side.push_back(deck[i % Count(deck)]);

    // The first slots are the front column.
    std::ranges::stable_sort(side, {}, [&](const Ref<UnitInfo>& hero) {
        const auto attack = hero->BaseSkillID ? templates.getSkill(hero->BaseSkillID->SkillID) : nullptr;
        return attack ? attack->AttackRange : 0;
    });
    for (int slot = 0; slot < count; ++slot) Add({side[slot]->ID, kLevel, force, slot, nullptr});
}

void Skirmish::Add(const Fighter& fighter) {
    const auto& [templateID, level, force, slot, properties] = fighter;
    battle::TarvexUnit* hero = Scene().AddTarvexUnit(templateID, level, force, slot, properties);
    if (!hero) throw IOException("Cannot make a unit of template " + std::to_string(templateID));
    hero->SetAutoLaunchSkill(true);
    heroes_.push_back(hero);
}

void Skirmish::Tick() {
    // The clock goes first, so that whatever runs in this tick sees its new time.
    clock_.Advance(std::chrono::milliseconds(kTickMS));
    host_->BeginUpdate(kTickMS);
    Scene().Update(kTickMS);
    host_->Update(kTickMS);
}

void Skirmish::Play() {
    while (!Winner() && Scene().PassTimeMS() < kTimeLimitMS) Tick();
    Scene().ChangeToGameOverState();
    // Running out of time leaves no winner, which is unequal to kOurForce and so is sent as not
    // won. The tick after it lets the host update once more before the records are read.
    Scene().SendValidateResultEvent(Winner() == kOurForce);
    Tick();
}

bool Skirmish::HasFallen(int force) const {
    // Heroes of the other force pass the test, so a side without heroes counts as fallen. Summoned
    // units are not in the list and cannot keep a side standing.
    return std::ranges::all_of(heroes_, [force](const battle::TarvexUnit* hero) {
        return hero->Force() != force || !hero->Enable() || hero->GetVirtual()->IsRealDead();
    });
}

std::optional<int> Skirmish::Winner() const {
    if (HasFallen(kOurForce)) return kEnemyForce;
    if (HasFallen(kEnemyForce)) return kOurForce;
    return std::nullopt;
}

std::vector<UnitReport> Skirmish::Units() const {
    std::vector<UnitReport> units;
    for (const InstanceUnit* unit : everyUnit_) {
        if (unit->Enable()) units.push_back({unit->ID(), unit->Force(), unit->CurrentHP()});
    }
    return units;
}

std::vector<Deeds> Skirmish::AllDeeds() const {
    std::vector<Deeds> all;
    for (const battle::TarvexUnit* hero : heroes_) {
        const UnitStatistic& did = hero->Statistic;
        all.push_back(
            {hero->ID(), hero->Info()->Name, did.MonsterDamage(), did.MonsterHealingPerSecond(), did.KillUnitCount()});
    }
    return all;
}

std::vector<UnitReport> UnitsOf(const ZoneLayer& layer) {
    std::vector<UnitReport> units;
    for (const Ref<ZoneObject>& object : layer.Objects()) {
        if (const auto unit = As<ZoneUnit>(object)) units.push_back({unit->ObjectID(), unit->Force(), unit->HP()});
    }
    std::ranges::sort(units, {}, &UnitReport::id);
    return units;
}

std::vector<UnitReport> Replay(const Ref<EditorTemplates>& data, ByteView record) {
    BattleReplay host(data, MakeRef<BattleRecordPlayer>(*data->Templates(), MakeRef<MemoryStream>(record)));
    for (int timeMS = 0; !host.Player().IsDone(); timeMS += Skirmish::kTickMS) {
        // Steps of 33 ms first pass the limit at 3,600,003 ms, so a record gets 109,091 steps at
        // most.
        if (timeMS > kLongestRecordMS) throw IOException("The record does not end");
        host.BeginUpdate(Skirmish::kTickMS);
        host.Update(Skirmish::kTickMS);
    }
    // A damaged record can come to an end too, so being done is not enough.
    if (host.Player().IsCutShort()) throw IOException("The record is damaged, or was cut short");
    return UnitsOf(host.Layer());
}

}  // namespace tarvex::skirmish
