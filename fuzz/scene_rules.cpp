/*
 * Builds a scene from the events, variables, points and units of an XML input and runs it for a
 * few ticks, so that a rule which throws or crashes ends the run. Load puts those parts on a map
 * made here, and the test entry then updates the scene until its ticks are used up or it grows too
 * crowded. The custom mutator swaps the class of one rule for another with the same base.
 * libFuzzer calls the initializer before the first input, so the template factory is set before a
 * scene is loaded.
 */
#include "core/reflection/reflection_util.h"
#include "core/text/xml_util.h"
#include "core/util/numbers.h"
#include "core/util/random.h"
#include "zone/model/plugin/simple_plugin.h"
#include "zone/model/scene/scene_data.h"
#include "zone/model/template_manager.h"
#include "zone/sim/instance_zone_listener.h"
#include "zone/sim/scene/editor_scene.h"

using namespace tarvex;
using namespace tarvex::zone;

namespace {

constexpr int kTicks = 20;
constexpr int kTickMS = 300;
constexpr int kCellSize = 8;
// Rules that keep adding objects would otherwise make the ticks slower and slower.
constexpr int kCrowd = 200;
constexpr std::string_view kRuleSpace = "VizireVA.Zone.ZoneEditor.EventTrigger.";

struct NoListener : InstanceZoneListener {
    void onEventHandler(const Ref<Event>&) override {}
    void onResponseHandler(InstanceZoneObject&, const ActorRequest&, const Ref<ActorResponse>&) override {}
};

template <class T>
void AddTemplates(TemplateManager& templates) {
    // Each kind of template exists under the ids 1 and 2, so a rule that names one of these has
    // something to find.
    for (const int id : {1, 2}) {
        const auto data = MakeRef<T>();
        data->ID = id;
        templates.Add(data);
    }
}

Ref<TemplateManager> SomeTemplates() {
    const auto templates = MakeRef<TemplateManager>();
    AddTemplates<UnitInfo>(*templates);
    AddTemplates<ItemTemplate>(*templates);
    AddTemplates<BuffTemplate>(*templates);
    return templates;
}

/// A designer may count as far as they like: a slow loop is no finding.
bool MayCountLong(std::string_view xml) {
    int digits = 0;
    for (const char c : xml) {
        // Three digits in a row are enough: a text with "EndIndex" and 100 is skipped, one with 99
        // is not. The digits may stand anywhere in the text, not just in the index.
        digits = c >= '0' && c <= '9' ? digits + 1 : 0;
        if (digits > 2) return xml.find("EndIndex") != xml.npos || xml.find("BeginIndex") != xml.npos;
    }
    return false;
}

/// The rules of the file on a fixed map. Null if they are no scene, or the scene refuses them.
Ref<EditorScene> Load(ByteView xml, InstanceZoneListener& listener) {
    try {
        const auto file = XmlUtil::XmlToObject<SceneData>(XmlUtil::LoadXML(xml));
        const auto data = MakeRef<SceneData>();
        // The terrain is made here and the file's own is dropped, so an input cannot choose the
        // size of the map.
        data->SetTerrain(ZoneInfo(16, 16, kCellSize, kCellSize));
        data->Events = file->Events;
        data->EnvironmentVars = file->EnvironmentVars;
        data->Points = file->Points;
        data->Units = file->Units;
        return EditorScene::Create(SomeTemplates(), listener, data, nullptr, 4 * kCellSize);
    } catch (const Exception&) {
        return nullptr;
    }
}

/// Gives the rule whose class is named at `place` another kind of its family, with all its fields.
std::string WithOtherKind(std::string xml, size_t place, Random& random) {
    const Type* old = ReflectionUtil::GetType(xml.substr(place, xml.find('"', place) - place));
    // An unknown class, or one without a base, leaves the text as it was, and the mutator then
    // falls back on a plain change.
    if (!old || !old->Base()) return xml;
    const std::vector<const Type*> family = ReflectionUtil::GetNoneVirtualSubTypes(*old->Base());
    const Type& kind = *family[random.Next(Count(family))];
    const std::string rule = XmlUtil::ObjectToXml(kind.Create()).ToString();
    // The fields lie between the end of the tag that names the class and the last end tag. A rule
    // without fields may have nothing there, which the check on `end` below allows for.
    const size_t fields = rule.find('>', rule.find(kind.FullName())) + 1, end = rule.rfind("</");

    const size_t tag = xml.rfind('<', place), tagEnd = xml.find('>', place);
    if (tag == xml.npos || tagEnd == xml.npos) return xml;
    const std::string name = xml.substr(tag + 1, xml.find(' ', tag) - tag - 1);
    std::string changed = fmt::format("<{} type=\"{}\">", name, kind.FullName());
    if (end != rule.npos && end > fields) changed += rule.substr(fields, end - fields);
    // A tag that closed itself is now an open one and needs an end tag. Otherwise the end tag in
    // the text still serves, and the old fields stay behind the new ones.
    if (xml[tagEnd - 1] == '/') changed += "</" + name + ">";
    return xml.replace(tag, tagEnd + 1 - tag, changed);
}

}  // namespace

extern "C" size_t LLVMFuzzerMutate(uint8_t* data, size_t size, size_t maxSize);

/// Chance alone would hardly ever spell the name of another rule, so every second change picks one.
extern "C" size_t LLVMFuzzerCustomMutator(uint8_t* data, size_t size, size_t maxSize, unsigned seed) {
    const std::string_view xml = AsText({data, size});
    std::vector<size_t> rules;
    for (size_t at = xml.find(kRuleSpace); at != xml.npos; at = xml.find(kRuleSpace, at + 1)) rules.push_back(at);
    // The lowest bit of the seed decides below whether a rule is swapped, so the other bits seed
    // the choices. Half of the seed also fits an int.
    Random random(static_cast<int>(seed / 2));
    if (seed % 2 == 0 && !rules.empty()) {
        const std::string changed = WithOtherKind(std::string(xml), rules[random.Next(Count(rules))], random);
        // The number of bytes copied is the new size that libFuzzer expects. A text that is too
        // long or unchanged goes on to the plain mutation.
        if (changed.size() <= maxSize && changed != xml) return changed.copy(reinterpret_cast<char*>(data), maxSize);
    }
    return LLVMFuzzerMutate(data, size, maxSize);
}

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    TemplateManager::setFactory(MakeRef<SimpleInstanceZoneFactory>());
    return 0;
}

// No rule may end a tick, so nothing is caught while the scene runs.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (MayCountLong(AsText({data, size}))) return 0;
    NoListener listener;
    const auto scene = Load({data, size}, listener);
    // A null scene skips the loop. Otherwise it runs for at most 20 ticks of 300 ms, which is six
    // seconds of the scene's time.
    for (int i = 0; scene && i < kTicks && scene->allObjsCount() < kCrowd; ++i) scene->Update(kTickMS);
    return 0;
}
