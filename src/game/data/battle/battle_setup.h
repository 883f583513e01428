#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/util/ref.h"

namespace tarvex::battle {
class TarvexUnitProperties;
}
namespace tarvex::protocol {
struct ItemView;
}
namespace tarvex::zone {
class TemplateManager;
}

namespace tarvex::data {

class BattleHpConfig;

/// What heroes and monsters must know about battles to work out their attributes. Whoever runs the battles keeps it up
/// to date. Frame thread only.
class BattleSetup {
public:
    using Loot = std::vector<Ref<protocol::ItemView>>;

    static BattleSetup& Instance();

    /// Empty while there is no source.
    Ref<zone::TemplateManager> TemplatesMgr() const;
    float GetBattleHPRate() const;
    float GetBattleMaxMP() const;
    /// A private copy of a unit template's attributes. A missing template is logged and gives none.
    Ref<battle::TarvexUnitProperties> GetUnitProp(int temID) const;
    /// How often these skills, between commas, bring their owner back. What names no skill adds nothing.
    int GetRebirthTimes(const std::string& activeSkill) const;
    /// How long that unit takes to come back; 0 without a template.
    int GetRebirthTimeMS(int temID) const;

    /// Gives the battle templates, loading them if need be.
    std::function<Ref<zone::TemplateManager>()> templateSource;
    /// Gives the row of the current kind of battle, if it has one.
    std::function<Ref<BattleHpConfig>()> configSource;
    /// Asked when a unit without loot dies. Only the timed campaign has an answer.
    std::function<Loot()> lootSource;
    /// A developer's test battle is running.
    bool isRunTimeBattle = false;
    /// By this factor the field is narrowed about its middle, to fit the screen.
    float aspectRatioFit = 1;
};

}  // namespace tarvex::data
