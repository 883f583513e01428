#pragma once

#include "core/util/multicast.h"
#include "core/util/singleton.h"

// What belongs to one login, and must not be seen by the next. Frame thread only.
namespace tarvex::data {

/// Has `reset` called at every visit to the login screen, the first included. Say so in the folder's `Register…`
/// function; naming one twice does no harm.
void ResetAtLogin(void (*reset)());

/// Calls them all, newest first, so that each floor is reset while those below it still stand. An error is logged.
void ResetLoginScope();

/// The one `T` of this login, made on first use: for state that only needs to be dropped.
template <class T>
T& PerLogin() {
    if (!Singleton<T>::Peek()) ResetAtLogin(&Singleton<T>::Reset);
    return Singleton<T>::Get();
}

/// Raised when the session has loaded the player. After a reconnection the stores of items, equipment and formations
/// are new objects, with nobody subscribed to them.
Multicast<>& PlayerLoaded();

}  // namespace tarvex::data
