/*
 * Writes selected events of a battle to a stream as a battle record. `Record` first makes sure
 * that the head is out, and then asks the subclass's `Keeps` whether to encode the event with its
 * time. After `SetOut` the head is due once more, on the new stream.
 */
#include "zone/client/hosts/tvx_recorder.h"

#include "core/io/message_factory.h"
#include "core/reflection/type.h"
#include "zone/client/mirror/dispatch.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/unit_events.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/template_manager.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/records/validate_events.h"

namespace tarvex::zone {

TVXRecorder::TVXRecorder(Ref<TemplateManager> templates, std::int32_t sceneID, std::string name)
    : templates_(std::move(templates)),
      stream_(MakeRef<MemoryStream>()),
      output_(*stream_, &TemplateManager::MessageCodec()) {
    Name = std::move(name);
    Desc = "";
    SceneID = sceneID;
    ResVersion = templates_->ResourceVersion();
    if (const auto config = As<battle::TarvexConfig>(templates_->ExtConfig())) Version = config->Version;
}

void TVXRecorder::SetOut(Ref<Stream> stream) {
    // `output_` is given a plain pointer, so it turns to the new stream before the assignment
    // below may release the old one.
    output_.SetStream(stream.get());
    stream_ = std::move(stream);
    isRecordHeader_ = false;
}

void TVXRecorder::Record(const Ref<Event>& evt, std::int64_t passTimeMS) {
    // A pause holds back a head that is still due, too; it then waits for the first event after
    // the pause.
    if (isPause_) return;
    RecorderHeader();
    if (Keeps(*evt)) BattleRecordData::EncodeLog(*templates_, output_, {passTimeMS, evt});
}

void TVXRecorder::RecorderHeader() {
    if (!std::exchange(isRecordHeader_, true)) BattleRecordData::EncodeHead(output_, *this);
}

bool TVXReplayRecorder::Keeps(const Event& evt) const {
    if (IsMessage<battle::ValidateEvent>(evt)) return false;
    return std::ranges::none_of(IgnoreMessages,
                                [&](const std::string& name) { return name == evt.GetType().FullName(); });
}

bool TVXValidateRecorder::Keeps(const Event& evt) const {
    // `typeid` compares exact classes, so an event derived from one of these four would not be
    // kept.
    const std::type_info& type = typeid(evt);
    return type == typeid(AddUnitEvent) || type == typeid(UnitFieldChangedEvent) || type == typeid(UnitDeadEvent) ||
           type == typeid(RemoveObjectEvent) || IsMessage<battle::ValidateEvent>(evt);
}

}  // namespace tarvex::zone
