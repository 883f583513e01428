#pragma once

#include "game/features/formation/hero_brief_form.h"

namespace tarvex::data {
class HeroConfig;
}

namespace tarvex::game {

/// The popup that sums a hero up before a battle. Its hint has links to the hero screens.
class BattlePrepareHeroBriefUI final : public HeroBriefForm {
public:
    static void Describe();

    explicit BattlePrepareHeroBriefUI(Ref<data::HeroData> hero);
    /// As he would be recruited: at level 1, whatever `level` says.
    BattlePrepareHeroBriefUI(const Ref<data::HeroConfig>& heroConfig, int level);

    /// A hero who is only for looking at, with the numbers of his row.
    static Ref<data::HeroData> createHeroData(const Ref<data::HeroConfig>& heroConfig);

private:
    void OnInit() override;
    void ShowHint();
    void FollowLink(const std::string& link);
};

}  // namespace tarvex::game
