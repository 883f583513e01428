#pragma once

#include "game/features/heroes/relations/relation_rules.h"
#include "game/toolkit/forms/form_panel.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::game {

/// One card of the relations page: what a relation gives, what it takes, and whether it is active.
class YuanfenContent final : public ui::FormPanel {
public:
    /// Only equipment relations show it.
    static constexpr const char* kUpgradeButton = "btn_shengji";

    /// `relation` is the row of its first level. `onOpen` is for a tap on the card or its button.
    YuanfenContent(Ref<data::HeroData> hero, Ref<data::YuanfenBuffConfig> relation, bool isAtlas, const Action& onOpen);

    /// The card that was tapped last keeps its frame.
    void SetSelected(bool selected);
    /// The keys' highlight is on the button or, where there is none, the frame.
    void SetFocused(bool focused);

private:
    void ShowKind();
    void showUpgradeText(bool isAtlas);
    void ShowBonuses();
    void ShowBonus(const char* line, const std::string& prefix, const std::string& bonus, bool active);
    void ShowPartners();

    Ref<data::HeroData> hero_;
    Ref<data::YuanfenBuffConfig> relation_;
    RelationKind kind_;
    RelationRules rules_;
    /// The row whose bonus and partners show.
    Ref<data::YuanfenBuffConfig> shown_;
    bool selected_ = false;
};

}  // namespace tarvex::game
