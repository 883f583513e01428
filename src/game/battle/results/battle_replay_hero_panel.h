#pragma once

#include "game/toolkit/forms/form_panel.h"

namespace tarvex::data {
class FormationDetail;
class HeroData;
}  // namespace tarvex::data

namespace tarvex::battle {

/// One side of a recorded battle: its lord, its heroes, and whether it has won.
class BattleReplayHeroPanel final : public ui::FormPanel {
public:
    BattleReplayHeroPanel(const data::FormationDetail& roleInfo, bool win);

private:
    void ShowServer(const data::FormationDetail& side);
    static Ref<ui::UICompment> ShowHead(const data::FormationDetail& side);
    static void ShowHero(ui::UICompment& parent, const data::HeroData& hero, int index);
};

}  // namespace tarvex::battle
