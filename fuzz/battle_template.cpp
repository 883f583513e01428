// Puts a template in the place of the sample's with its id, and plays the start of a battle with it.
#include "core/io/binary_stream.h"
#include "core/io/message_factory.h"
#include "core/text/xml_util.h"
#include "core/util/scope_exit.h"
#include "skirmish/battle_data.h"
#include "skirmish/skirmish.h"
#include "zone/model/loader/editor_templates.h"

using namespace tarvex;
using namespace tarvex::zone;

namespace {

constexpr int kTicks = 300;
constexpr int kCrowd = 200;
constexpr int kHeroes[] = {1001, 1002, 1003, 1004, 1005, 1006, 1007, 1008, 1009, 1010};

// Loaded once and shared by all inputs, which is why PlayWith has to put back what it replaces.
const Ref<EditorTemplates>& Sample() {
    static const Ref<EditorTemplates> sample = skirmish::LoadBattleData(skirmish::BattleFolders::Sample());
    return sample;
}

/// `leader` fights beside the heroes, of whom every second is an enemy.
void Play(int leader) {
    // The ten heroes take slots 0 to 4 in pairs, one of each force: 1001 and 1002 both get slot 0.
    // The leader's slot is 5, the next one free.
    std::vector<skirmish::Fighter> fighters = {{.templateID = leader, .slot = std::size(kHeroes) / 2}};
    for (int i = 0; i < std::ssize(kHeroes); ++i)
        fighters.push_back({.templateID = kHeroes[i], .force = static_cast<std::uint8_t>(i % 2), .slot = i / 2});
    skirmish::Skirmish battle(Sample(), 1, fighters);
    // The crowd limit ends a battle whose template keeps bringing in units, which could otherwise
    // make each tick slower than the last.
    for (int tick = 0; tick < kTicks && Count(battle.Units()) < kCrowd; ++tick) battle.Tick();
}

/// XML, or the binary twin.
Ref<Object> Read(ByteView file) {
    // The very first character decides, so XML with a space before it is read as binary.
    if (AsText(file).starts_with('<')) return RefTo(XmlUtil::XmlToObject(XmlUtil::LoadXML(file)).ToObject());
    MemoryStream stream(file);
    return InputStream(stream, &TemplateManager::MessageCodec()).GetExtAny();
}

// Does nothing unless the input is a T and the sample has a T with the same id. The caller can
// thus try one type after another.
template <class T>
void PlayWith(const Ref<Object>& input, int leader) {
    TemplateManager& templates = *Sample()->Templates();
    const auto changed = As<T>(input);
    const auto original = changed ? templates.Get<T>(changed->ID) : nullptr;
    if (!original) return;
    // Set up before the change, so the original returns even when the battle throws. Otherwise a
    // later input would play with a template left by an earlier one, and its result could not be
    // repeated alone.
    const ScopeExit restore([&] { templates.Add(original); });
    templates.Add(changed);
    Play(leader);
}

}  // namespace

// Loads the sample ahead of the first input, so that no input is charged with the time.
extern "C" int LLVMFuzzerInitialize(int*, char***) {
    Sample();
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    try {
        const Ref<Object> input = Read({data, size});
        // A null object and one that is not a template both end here, since the cast gives null
        // for either.
        const auto* identified = dynamic_cast<const ITemplateData*>(input.get());
        if (!identified) return 0;
        const int id = identified->TemplateID();
        PlayWith<UnitInfo>(input, id);
        // Skill 100103, for example, is led by unit 1001.
        PlayWith<SkillTemplate>(input, id / 100);  // A skill's id begins with that of its unit.
        // From here on the first hero leads, whatever the id of the input.
        PlayWith<SpellTemplate>(input, kHeroes[0]);
        PlayWith<BuffTemplate>(input, kHeroes[0]);
        PlayWith<ItemTemplate>(input, kHeroes[0]);
        PlayWith<UnitTriggerTemplate>(input, kHeroes[0]);
    } catch (const Exception&) {
    }
    return 0;
}
