#pragma once

#include <string>
#include <vector>

#include "game/battle/modes/signal_slot.h"
#include "game/data/battle/k3d_zone_unit.h"
#include "game/toolkit/figures/model_animation.h"

namespace tarvex::data {
class TarvexUnitDimic;
}
namespace tarvex::zone {
class LaunchEffect;
class SkillTemplate;
class TemplateManager;
}  // namespace tarvex::zone

namespace tarvex::battle {

class NamePanel;
class TarvexSkillProperties;

/// Shows one unit of a battle. It keeps the unit's model where the unit's view says, and turns what the view reports
/// into clips, effects, numbers and chests. Its entity is the model's parent, and goes when the unit has faded or left.
/// There is a source file for each section below. Frame thread only.
class UnitMono final : public ui::AnimatedUnit {
public:
    static void Describe();
    /// For a record that has its view. The unit is counted with `BattleStage::isLoadedAll` when its model has loaded,
    /// or cannot: it then fights unseen. Errors are logged.
    static void show(const Ref<data::TarvexUnitDimic>& unitDimic, engine::Entity* root);

    explicit UnitMono(Ref<data::TarvexUnitDimic> unitDimic);

    const Ref<data::TarvexUnitDimic>& XUnitDimic() const { return unitDimic_; }
    int Force() const { return unit_->Force(); }
    /// Above its head; null until the model has loaded.
    engine::Entity* NameBone() const { return tranNameBuff_.Get(); }

    int UnitID() const override { return unit_->ID(); }
    bool IsMoving() const override { return unit_->actionStatus == zone::UnitActionStatus::Move; }
    bool IsInFeature() const override { return unit_->IsBigSkillInFeature; }
    void ClearFootEffect(float delay) override { ClearOneBuff("Foot_Buff", delay); }

private:
    // ---- The model and its moves

    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;
    /// For developers: how far its current skill reaches, and how large it is.
    void DrawDebugShapes();
    void ListenDelegate();
    void ListenEvent();
    void UnListenEvent();
    /// A callback for the view, which may outlive this. Errors are logged, so that the zone's tick goes on.
    template <class Handler>
    auto Guard(Handler handler);

    void LoadModel();
    void OnModelLoaded(engine::Entity& model);
    /// Gives a model its animator and renderer.
    void Equip(engine::Entity& model);
    /// Makes that model the one that dies, that the name panel follows and that the effects are on.
    void Wear(engine::Entity& model);
    std::vector<ui::AnimaterMono*> Animators() const;
    const zone::TemplateManager& Templates() const;

    /// Those of its model and its avatar, which move alike. So the model is in the right pose when it shows again.
    std::vector<skeleton::Skeleton*> Figures() const;
    void playCrossFade(const std::string& clipName, bool loop);
    void launchEffect(const Ref<zone::LaunchEffect>& effect, int buffTemID = 0, bool isSelfKill = false);
    void OnActionChange();
    void OnRebirth();
    void OnBattlePauseEvent(bool isPause, bool isPauseFrame);
    /// Holds its figure in mid-move, or lets it go on.
    void Freeze(bool freeze);
    void OnBattleGameOverEvent(bool isWin);

    // ---- Skills and buffs

    void OnSkill(const zone::UnitLaunchSkillEvent& skill);
    void PlayBigSkill(const Ref<zone::SkillTemplate>& skill, const TarvexSkillProperties& timing, int index);
    void playAction(const zone::SkillTemplate& skill, int index);
    void OnBuffBegion(int buffID);
    void OnBuffEnd(int buffID);
    void MakeAvator(const std::string& resName, const std::string& actionName);
    void PutOnAvatar(engine::Entity& avatar, const std::string& actionName);
    void RecoverAvator();
    /// Destroys what hangs on that bone.
    void ClearOneBuff(const std::string& bone, float delay);
    /// On all bones but the foot.
    void ClearDimicBuff();

    // ---- Death and kills

    void OnDead(const zone::UnitDeadEvent& dead);
    void AnnounceDeath(int attackerID);
    void ShowFirstBlood(int attackerID);
    void showLoots();
    Routine AsynicPlayDeadAction(bool isDead);
    void AlphaEndDestroy();
    void onKillUnitEvent(int killerID);

    // ---- Over its head

    Routine AsyncCreateName();
    Routine AsyncShowMP(int mp);
    void OnHurt(const zone::UnitHitEvent& hit);
    void OnFlyWordTips(const TVXFlyWordTipsEvent& flyWordTips);
    void onTipsEvent(int unitID, TipsType type, const Value& content);
    void OnModifyHP(int hp);
    void OnModifyMP(int mp);
    void OnMPChange();

    const Ref<data::TarvexUnitDimic> unitDimic_;
    /// Stays its own when the record gets another view in the next stage.
    const Ref<data::K3DZoneUnit> unit_;

    engine::Handle<engine::Entity> original_;
    /// Stands in for `original_` while a transforming buff lasts.
    engine::Handle<engine::Entity> makeAvatar_;
    /// Counts transformations and their ends, so that a model that arrives too late is known.
    int avatarChanges_ = 0;
    engine::Handle<ui::AnimaterMono> animaterMono_;
    engine::Handle<engine::Entity> tranNameBuff_;
    engine::Handle<NamePanel> namePanel_;

    /// The buffs that it shows, by template.
    std::vector<int> buffList_;
    int killUnitCount_ = 0;
    bool isMp_ = false;
    bool isDead_ = false;
};

}  // namespace tarvex::battle
