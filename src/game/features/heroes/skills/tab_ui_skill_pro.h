#pragma once

#include "game/features/heroes/detail/hero_info_page.h"
#include "game/features/heroes/skills/skill_point_pool.h"

namespace tarvex::game {

class VxUISkillItem;

/// The skills page of the hero detail form: a row for each skill, the points that pay for their levels, which all
/// heroes share, and how the hero duels.
class TabUISkillPro final : public HeroInfoPage {
public:
    TabUISkillPro(Ref<data::HeroData> shown, HeroInfoUI& form, bool atlas);

    void Close() override;

    // ---- For the rows ----

    int SkillPoint() const { return pool_.mSkillPoint; }
    void UpdateSkillPoint(int skillPoint);
    /// Offers more points, or says why there are none to buy.
    void ShowBuyDialog();
    /// Asks for `count` levels. `onRaised` runs once the page shows the points that are left.
    void RaiseSkill(const data::HeroData& owner, int skillId, int count, Action onRaised, Action onRefused = {});
    void ShowSkillTip(const DisplayNode& row, const std::string& markup);
    void HideSkillTip();

protected:
    void Update(float deltaTime) override;

private:
    void ShowHero() override;
    /// The rows stay, since what they have asked for may still be answered.
    void Refresh() override;
    void FindPlaceInList();
    void ShowSoloInfo();
    void ShowSkills();
    void CloseRows();
    void LinkFocus();
    ui::KeyFocus::Stop RowStop(int row, const char* button);
    void UpdateUIFromServer();

    // The points
    void ReqSkillGlobalView();
    void ReqHeroSkillView();
    void UpdateUIFromServerNoRefresh();
    void ShowPool();
    void OfferPoints();
    void RenewOffer();
    void BuyPoints();

    Ref<ui::UEScrollPan> list_;
    std::vector<Ref<VxUISkillItem>> rows_;
    SkillPointPool pool_;
};

}  // namespace tarvex::game
