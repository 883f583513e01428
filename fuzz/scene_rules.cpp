#include "core/text/xml_util.h"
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
constexpr int kCrowd = 200;

struct NoListener : InstanceZoneListener {
    void onEventHandler(const Ref<Event>&) override {}
    void onResponseHandler(InstanceZoneObject&, const ActorRequest&, const Ref<ActorResponse>&) override {}
};

template <class T>
void AddTemplates(TemplateManager& templates) {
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

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    TemplateManager::setFactory(MakeRef<SimpleInstanceZoneFactory>());
    return 0;
}

// No rule may end a tick, so nothing is caught while the scene runs.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (MayCountLong(AsText({data, size}))) return 0;
    NoListener listener;
    const auto scene = Load({data, size}, listener);
    for (int i = 0; scene && i < kTicks && scene->allObjsCount() < kCrowd; ++i) scene->Update(kTickMS);
    return 0;
}
