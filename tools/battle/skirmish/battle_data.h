#pragma once

#include <string>

#include "core/util/ref.h"

namespace tarvex::zone {
class EditorTemplates;
}

namespace tarvex::skirmish {

/// Where a game's battle sources lie on disk. The scripts are plain text.
struct BattleFolders {
    static BattleFolders Sample();
    /// With the scripts where a game's package has them, "../../script/Battle"; the sample's if there are none.
    static BattleFolders OfDataRoot(const std::string& dataRoot);

    std::string dataRoot;
    std::string scripts;
};

/// Sets the process up for battles: installs the game's rules, points them at the scripts, and loads the data root,
/// which must then outlive the battles. Throws for a faulty one.
Ref<zone::EditorTemplates> LoadBattleData(const BattleFolders& folders);

}  // namespace tarvex::skirmish
