// The advice and the tutorial of a campaign defeat.

#include "app/sound/music_mgr.h"
#include "game/battle/results/battle_result_ui.h"
#include "game/data/constants.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/skill_tables.h"
#include "game/data/texts.h"
#include "game/features/heroes/heroes.h"
#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/icons/hero_icons.h"

namespace tarvex::battle {
namespace {

using data::Constants;
using game::CompleteStepIfDue;
using game::HeroPage;

// Each piece of advice has a button, a picture and a step of the tutorial.
constexpr const char* kEquipButton = "tbn_qianghuazb";
// The skill button takes part in both focus rows of InitDefeat, so a change to its name here
// changes the tap binding and the focus together.
constexpr const char* kSkillButton = "tbn_shengjijn";
constexpr const char* kHeroButton = "btn_sjjn";
constexpr const char* kEquipPicture = "wujiang1";
constexpr const char* kSkillPicture = "wujiang2";
constexpr const char* kHeroPicture = "wujiang3";
constexpr const char* kEquipStep = "GUIDE_INDEX_PVE_FAILD";
constexpr const char* kSkillStep = "GUIDE_INDEX_BATTLE_SKILL_UP";
constexpr const char* kHeroStep = "GUIDE_INDEX_RE_BATTLE";

// Leaves a mark in the role's extended data, where it outlives this form.
void TellScripts(const char* flag) {
    data::CurrentRole().ExtendData()->Set(flag, true);
}

}  // namespace

// Needs DrawSpeakers to have run, since the pictures and the tap handlers depend on firstHero_.
void BattleResultUI::InitDefeat() {
    SetShown("cav_shengjiwujiang", true);
    SetShown({"btn_duohui", "lbl_huafei", "img_yuanbao"}, false);
    app::MusicMgr::Instance().PlayUIEffectMusic("ui_shibai");
    ShowHintPictures();

    // Button and picture share one handler. The step is completed before the hero's screen opens
    // over the result.
    OnTap({kEquipButton, kEquipPicture}, [this] {
        CompleteStepIfDue(kEquipStep);
        if (firstHero_) TellScripts("battle_result_strength");
        OpenHeroDetail(HeroPage::Attributes);
    });
    OnTap({kSkillButton, kSkillPicture}, [this] {
        CompleteStepIfDue(kSkillStep);
        OpenHeroDetail(HeroPage::Skills);
    });
    OnTap({kHeroButton, kHeroPicture}, [this] {
        CompleteStepIfDue(kHeroStep);
        TellScripts("battle_result_hero_up");
        OpenHeroDetail(HeroPage::Attributes);
    });
    // ResultForm::OnInit has already linked the statistics and end buttons in a column; these rows
    // add the advice buttons to the same focus.
    Focus().Row({kSkillButton, kStatisticsButton}).Row({kEquipButton, kHeroButton, kSkillButton, kEndButton});
}

// The equipment picture is fixed, while the other two depend on the first hero and stay as the
// layout has them when there is none.
void BattleResultUI::ShowHintPictures() const {
    SetPicture(kEquipPicture, Constants::PATH_ICON_ITEM, "am2001");
    if (!firstHero_) return;
    const std::string& portrait = ui::HeadImageOf(*firstHero_);
    SetPicture(kHeroPicture, Constants::PATH_ICON_ITEM, portrait);
    const auto& skills = firstHero_->heroConfig->SkillParsed;
    // An empty skill list, a null first skill and a skill without an icon all fall back to the
    // hero's portrait, which lies under the item path and not the skill path.
    if (skills.empty() || !skills.front() || skills.front()->Icon.empty()) {
        SetPicture(kSkillPicture, Constants::PATH_ICON_ITEM, portrait);
    } else {
        SetPicture(kSkillPicture, Constants::PATH_ICON_SKILL, skills.front()->Icon);
    }
}

// Without a first hero a tap opens nothing, though its handler has by then completed the tutorial
// step.
void BattleResultUI::OpenHeroDetail(HeroPage page) {
    if (firstHero_) Adopt(game::OpenHeroDetailOverResult(firstHero_, page, RefTo<VxUIFormBase>(this)));
}

// At most one hint appears per showing, and the order of the lines is the priority: if the
// equipment and skill steps are both due, only the equipment hint is shown.
void BattleResultUI::ShowDefeatGuide() const {
    if (game::ShowStepIfDue(kEquipStep, "pve_faild_strengh_guide", root)) return;
    if (game::ShowStepIfDue(kHeroStep, "pve_faild_raids_guide", root)) return;
    game::ShowStepIfDue(kSkillStep, "pve_faild_skill_up", root);
}

// Hides the same three controls as InitDefeat, and also replaces the caption that ShowDrops shows
// when there are drops.
void BattleResultUI::buyDropItemInvisible() const {
    SetShown({"btn_duohui", "lbl_huafei", "img_yuanbao"}, false);
    SetText("lbl_rwenzi", Msg(STATE, "state_461"));
}

}  // namespace tarvex::battle
