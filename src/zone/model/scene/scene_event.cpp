/*
 * Builds a scene rule with its defaults, words it for designers and stores it. The simple settings
 * go into the binary record as fields of their own, the four lists as XML.
 */
#include "zone/model/scene/scene_event.h"

#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "zone/model/templates/absent_if_empty.h"

namespace tarvex::zone::editor {

// The member initializers have made the lists before this body runs, so it can push into them.
// `LocalVars` stays empty.
ZoneEvent::ZoneEvent() {
    Triggers->Datas.push_back(DefaultTrigger());
    Conditions->Datas.push_back(DefaultCondition());
    Actions->Datas.push_back(DefaultAction());
}

// Local variables are left out of the sentence. The other three lists are dereferenced, so none of
// them may be null here.
std::string ZoneEvent::FunctionText() const {
    return FormatText("{0}，\n满足条件：{1}，\n执行动作：{2}。", *Triggers, *Conditions, *Actions);
}

TARVEX_EXTERNAL_FIELDS(ZoneEvent, Name, Active, Comment, wire::AbsentIfEmpty(SavePath), DelayTimeMS,
                       wire::Xml(LocalVars), wire::Xml(Triggers), wire::Xml(Conditions), wire::Xml(Actions))

void ZoneEvent::Describe() {
    using T = ZoneEvent;
    Class<T, IExternalizable>("VizireVA.Zone.ZoneEditor.ZoneEvent")
        .TypeId(0x4501)
        .Field("Name", &T::Name)
        .Field("Active", &T::Active)
        .Field("Comment", &T::Comment)
        .Field("SavePath", &T::SavePath)
        .Field("DelayTimeMS", &T::DelayTimeMS)
        .Field("LocalVars", &T::LocalVars)
        .Field("Triggers", &T::Triggers)
        .Field("Conditions", &T::Conditions)
        .Field("Actions", &T::Actions);
}

}  // namespace tarvex::zone::editor
