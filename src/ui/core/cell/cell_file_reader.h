#pragma once

namespace tarvex {
class XmlNode;
}

namespace tarvex::ui {

class CPJLoader;

/// Fills the tables of `project` from the root element of a cell project file. Throws for a missing attribute, a
/// malformed value, an index outside its table, a repeated name and absurd table sizes.
void ReadCellProject(const XmlNode& root, CPJLoader& project);

}  // namespace tarvex::ui
