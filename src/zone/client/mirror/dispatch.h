#pragma once

#include <type_traits>
#include <typeinfo>

#include "core/io/net_message.h"

namespace tarvex::zone {

/// The message as a `T`, or null. Most message classes are final, and comparing types is then much cheaper than a cast.
template <class T>
const T* MessageAs(const IMessage& message) {
    if constexpr (std::is_final_v<T>)
        return typeid(message) == typeid(T) ? static_cast<const T*>(&message) : nullptr;
    else
        return dynamic_cast<const T*>(&message);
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
