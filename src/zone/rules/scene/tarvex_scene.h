#pragma once

#include <optional>

#include "zone/sim/scene/editor_scene.h"

namespace tarvex::battle {

class TVXElementItem;
class TVXReportFormationEvent;
class TVXValidateFormationEvent;
class TVXValidateSoloEvent;
class TarvexPlayerUnit;
class TarvexUnit;
class TarvexUnitProperties;

enum class StageState { DEFAULT, FORMATE, WAIT, GUARD, GOTO_NEXT, GAME_OVER };

/// The zone of every battle: a field with our side on the left, and the stages through which its units go. A battle
/// mode drives it: `InitData`, the units, `BeginFormate`, and `ChangeToGuardState` once `OnFormateReady` has fired.
/// The scene never ends a battle by itself. Stage orders reach a new unit only from its first tick on.
class TarvexScene : public zone::EditorScene {
public:
    /// What each side has to itself.
    struct Side {
        bool canFemalePassiveSkill = true;
        bool canAddElement = false;
        bool autoSelectElement = false;
        std::vector<TVXElementItem*> elements;  ///< Not selected yet.
        std::vector<TVXElementItem*> selectedElements;
    };

    /// Use `EditorScene::Create<TarvexScene>`, or the factory.
    TarvexScene(zone::InstanceZoneListener& listener, Ref<zone::SceneData> data, Ref<zone::TemplateManager> templates);

    void Update(int intervalMS) override;
    /// Only a fighter that has come on to the field is a target. A charmed one attacks its own side.
    bool IsAttackable(zone::InstanceUnit& src, zone::InstanceUnit& target, CastTarget expectTarget,
                      bool whiplash_dead) override;
    /// A unit that cannot be made is logged, and gives none.
    Ref<zone::InstanceUnit> CreateUnit(const zone::UnitInfo& info, const std::string& name, std::uint8_t force,
                                       int level) override;
    Side& SideOf(int force) { return force == 0 ? ours_ : enemy_; }
    Side& SideAgainst(int force) { return force == 0 ? enemy_ : ours_; }
    static void Describe();

    // ---- The field. Fighters stay inside; the border is what the screen shows; beyond the outside they are gone.

    void InitData(std::optional<zone::Vector2> battleCenter, float sceneWidth, float exchangeRate, float maxBodyWidth);
    float InsideTopY() const { return center_.y - insideOffsetY; }
    float InsideBottomY() const { return center_.y + insideOffsetY; }
    float InsideLeftX() const { return center_.x - insideOffsetX_; }
    float InsideRightX() const { return center_.x + insideOffsetX_; }
    float BorderLeftX() const { return center_.x - borderOffsetX_; }
    float BorderRightX() const { return center_.x + borderOffsetX_; }
    float OutsideLeftX() const { return center_.x - outsideOffsetX_; }
    float OutsideRightX() const { return center_.x + outsideOffsetX_; }
    /// Where that unit may stand if it wants to be there: while the fight runs, a fighter stays inside.
    zone::Vector2 NearestPlace(const TarvexUnit& unit, zone::Vector2 wanted) const;
    /// Slots 0 to 2 are the front column, 6 to 8 the rear one. Throws for any other index.
    zone::Vector2 GetFormatePosition(int force, int index) const;
    /// Where reinforcements come in: at their own edge of the field or, lurking, at the other.
    zone::Vector2 GetRescuePosition(int force, int index) const;
    zone::Vector2 GetLurkRescuePosition(int force, int index) const;
    /// Level with the front of its side.
    zone::Vector2 getRescueTargetPosition(const TarvexUnit& rescueUnit) const;

    // ---- Units. `properties`, if given, take the place of the template's. None for an unknown template.

    TarvexUnit* AddTarvexUnit(int templateID, int level, std::uint8_t force, int index,
                              const Ref<TarvexUnitProperties>& properties = nullptr, bool isRescue = false,
                              std::optional<zone::Vector2> targetPos = {});
    TarvexUnit* AddTarvexUnit(const zone::UnitInfo& info, const std::string& name, std::uint8_t force, int level,
                              float x, float y, float direction);
    TarvexPlayerUnit* AddMasterUnit(int templateID, const Ref<TarvexUnitProperties>& properties, std::uint8_t force);
    TarvexUnit* GetXUnitByID(int ID) const;
    /// All but the lords, dead or alive.
    std::vector<TarvexUnit*> Fighters() const;
    /// Brings everybody's copies of halos up to date.
    void SettleHalos();

    // ---- Stages

    void BeginFormate();
    void ChangeToWaitState();
    void ChangeToGuardState();
    bool IsInGuard() const { return state == StageState::GUARD; }
    /// While the fight runs, fighters are kept inside.
    void SetSceneFightStart(bool flag) { isFighting_ = flag; }
    void BeginEscape(std::vector<TarvexUnit*> escapeXUnitList);
    void ChangeToSecKillState(TarvexUnit& attackerUnit, TarvexUnit* targetUnit, int delayKillMSTime);
    void BeginGotoNext();
    void ChangeToGameOverState();
    void KillAllSummonUnit();
    /// Freezes the battle, but for the close-up of that unit's big skill.
    void FeatureStart(int featureID);
    void FeatureOver();

    // ---- Element orbs

    void AddElementItem(zone::InstanceUnit& creater, int templateID);
    /// Uses up the side's three selected orbs, and names them in order: "IceIceFire". Empty while there are fewer.
    std::string GetElementJoinType(int force);
    /// The same without using them up.
    std::string GetEnemyElementJoinType();
    /// Orbs are never selected by hand.
    bool SelectElement(TVXElementItem* /*elementItem*/) { return false; }
    TVXElementItem* GetElementItem(int ID) const;

    // ---- Records. Null is ignored.

    void SendReportFormationEvent(const Ref<TVXReportFormationEvent>& evt);
    void SendReportSoloEvent();
    void SendReportBeginEvent();
    void SendReportOverEvent(bool isWin);
    void SendAspectRatio(float aspectRatio);
    void SendValidateFormationEvent(const Ref<TVXValidateFormationEvent>& evt);
    void SendValidateResultEvent(bool isWin);
    void SendValidateSoloEvent(const Ref<TVXValidateSoloEvent>& evt);

    StageState state = StageState::DEFAULT;
    float offsetX = 10;  ///< From the centre to the middle of each formation.
    float insideOffsetY = 6;
    Multicast<> OnFormateReady;
    /// Our side has marched off the field.
    Multicast<> OnIntoNext;

private:
    std::vector<TarvexUnit*> GameUnits() const;
    Ref<zone::UnitInfo> UnitInfoWith(int templateID, const Ref<TarvexUnitProperties>& properties) const;
    zone::Vector2 EdgePosition(bool isRightEdge, int index) const;

    void FreshEscape();
    void KeepFightersInside();
    void FreshFormate();
    void FreshGotoNext();
    void FreshGameOver();
    void FreshFeatureOver();

    zone::Vector2 center_{15, 10};
    float insideOffsetX_ = 108;
    float outsideOffsetX_ = 110;
    float borderOffsetX_ = 9.2f;
    bool isFighting_ = false;
    bool skipsNextClamp_ = false;
    bool isResuming_ = false;
    std::vector<TarvexUnit*> escaping_;
    Side ours_;
    Side enemy_;
};

}  // namespace tarvex::battle
