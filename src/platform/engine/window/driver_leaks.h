#pragma once

namespace tarvex::engine {

/// In a build with the leak checker, keeps it from reporting what the graphics driver and SDL never free; in any other
/// it does nothing. Call it once a context exists.
void ExcuseDriverLeaks();

}  // namespace tarvex::engine
