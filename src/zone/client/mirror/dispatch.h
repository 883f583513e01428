#pragma once

#include <type_traits>
#include <typeinfo>
#include <unordered_map>

#include "core/io/net_message.h"

namespace tarvex::zone {

/// Whether the message is a `T`. Most message classes are final, and comparing types is then enough. Any other cast is
/// slow, and every event of a battle is asked several times, so each class of messages is cast only once.
template <class T>
bool IsMessage(const IMessage& message) {
    if constexpr (std::is_final_v<T>) {
        return typeid(message) == typeid(T);
    } else {
        thread_local std::unordered_map<const std::type_info*, bool> known;
        const auto [answer, isNew] = known.try_emplace(&typeid(message));
        if (isNew) answer->second = dynamic_cast<const T*>(&message) != nullptr;
        return answer->second;
    }
}

/// The message as a `T`, or null.
template <class T>
const T* MessageAs(const IMessage& message) {
    return IsMessage<T>(message) ? static_cast<const T*>(&message) : nullptr;
}

/// Calls the first of the `handlers` whose parameter the message fits, if any.
template <class Receiver, class... Messages>
void Dispatch(Receiver& receiver, const IMessage& message, void (Receiver::*... handlers)(const Messages&)) {
    const auto offer = [&]<class T>(void (Receiver::*handler)(const T&)) {
        const T* typed = MessageAs<T>(message);
        if (typed) (receiver.*handler)(*typed);
        return typed != nullptr;
    };
    (offer(handlers) || ...);
}

}  // namespace tarvex::zone
