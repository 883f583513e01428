#pragma once

namespace tarvex::zone {

/// Describes the mirrored objects and their layer, which scripts reach through the view of a unit.
void DescribeMirror();

}  // namespace tarvex::zone
