#include "platform/device/answers.h"

#include "core/log/engine_log.h"
#include "core/reflection/convert.h"
#include "platform/engine/engine.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::device {

void Answer(std::string receiver, std::string message, std::string text) {
    Multicast<>& frameBegins = engine::Engine::Current().onPollEvents;
    const auto subscription = std::make_shared<Subscription>();
    *subscription = frameBegins.Add([=, &frameBegins] {
        frameBegins.Remove(*subscription);
        engine::Entity* entity = engine::Entity::Find(receiver);
        if (!entity || !entity->Send(message, ToValue(text)))
            EngineLog::Warning("Nothing on " + receiver + " receives the message " + message);
    });
}

}  // namespace tarvex::device
