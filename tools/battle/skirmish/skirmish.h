#pragma once

#include <optional>
#include <vector>

#include "core/io/memory_stream.h"
#include "core/util/clock.h"
#include "zone/client/hosts/battle_local.h"

namespace tarvex::battle {
class TarvexScene;
class TarvexUnit;
class TarvexUnitProperties;
}  // namespace tarvex::battle

namespace tarvex::skirmish {

struct UnitReport {
    int id = 0;
    int force = 0;
    int hp = 0;

    bool operator==(const UnitReport&) const = default;
};

/// What a unit that was sent into the battle has done in it, its summons' share included.
struct Deeds {
    int unitID = 0;
    std::string name;
    std::int64_t damage = 0;
    std::int64_t healing = 0;
    int kills = 0;
};

/// A unit for a side. Without `properties` it has those of its template.
struct Fighter {
    int templateID = 0;
    int level = 1;
    std::uint8_t force = 0;
    int slot = 0;
    Ref<battle::TarvexUnitProperties> properties;
};

/// One automatic battle without a screen, on the data root's first scene. The seed decides everything, because the
/// battle replaces the process's clock and battle scripts for as long as it lives. So there can be only one at a time.
class Skirmish {
public:
    static constexpr int kTickMS = 33;
    static constexpr int kTimeLimitMS = 90'000;
    static constexpr int kMaxPerSide = 9;

    /// `data` comes from `LoadBattleData`; `seed` is not negative. Each side is dealt from its heroes: the units that
    /// have more than a normal attack.
    Skirmish(const Ref<zone::EditorTemplates>& data, int seed, int perSide);
    Skirmish(const Ref<zone::EditorTemplates>& data, int seed, const std::vector<Fighter>& fighters);
    ~Skirmish();

    /// Plays until a side has fallen or the time is up, and closes the records.
    void Play();
    void Tick();

    /// None while both sides stand. If both fall in one tick, the attacker, force 0, has lost.
    std::optional<int> Winner() const;
    /// The units in the zone, corpses included, by id.
    std::vector<UnitReport> Units() const;
    std::vector<Deeds> AllDeeds() const;

    battle::TarvexScene& Scene() const;
    zone::TVXBattleLocalPlay& Host() const { return *host_; }
    ByteView ReplayRecord() const { return replay_->View(); }
    ByteView ValidateRecord() const { return validate_->View(); }

private:
    /// Sets up an empty field, and gives the generator for whatever else the seed decides.
    Random OpenField(const Ref<zone::EditorTemplates>& data, int seed);
    void StartRecorders();
    void LineUp(std::uint8_t force, int count, Random& random);
    void Add(const Fighter& fighter);
    void FormUp();
    bool HasFallen(int force) const;

    /// Its end closes the battle's scripts, also when the battle cannot be made.
    struct Scripts {
        ~Scripts();
    };

    ManualClock clock_;
    const Ref<MemoryStream> replay_ = MakeRef<MemoryStream>();
    const Ref<MemoryStream> validate_ = MakeRef<MemoryStream>();
    std::unique_ptr<zone::TVXBattleLocalPlay> host_;
    std::vector<zone::InstanceUnit*> everyUnit_;
    std::vector<battle::TarvexUnit*> heroes_;
    Scripts scripts_;
};

/// The units of a mirror, by id.
std::vector<UnitReport> UnitsOf(const zone::ZoneLayer& layer);

/// Plays a record into a mirror, and reports the units it ends with. Throws for what is no record.
std::vector<UnitReport> Replay(const Ref<zone::EditorTemplates>& data, ByteView record);

}  // namespace tarvex::skirmish
