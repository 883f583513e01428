#pragma once

#include <string>
#include <vector>

#include "core/io/externalizable.h"
#include "zone/model/templates/attack_prop.h"
#include "zone/model/templates/launch_records.h"
#include "zone/model/templates/template_data.h"

namespace tarvex::zone {

/// One animation of a skill, with what happens while it plays.
class UnitActionData : public IExternalizable {
public:
    /// Replaces the action's flags of the same names from a key frame on.
    class StatusChange : public IExternalizable {
    public:
        bool IsCancelable = false;
        bool IsCancelableBySkill = false;
        bool IsNoneBlock = false;
        bool IsNoneTouch = false;
        bool IsFaceToTarget = false;
        bool IsInvisible = false;

        Ref<StatusChange> Clone() const;
        std::string ToString() const override;
        void WriteExternal(IOutputStream& output) const override;
        void ReadExternal(IInputStream& input) override;
    };

    /// What the acting unit does at one moment of the action.
    class KeyFrame : public BaseKeyFrame {
    public:
        Ref<LaunchSpell> Spell;
        Ref<LaunchEffect> Effect;
        Ref<AttackProp> Attack;
        Ref<LaunchBuff> SelfBuff;
        Ref<StartMove> Move;
        Ref<StatusChange> ChangeStatus;

        Ref<KeyFrame> Clone() const;
        void WriteExternal(IOutputStream& output) const override;
        void ReadExternal(IInputStream& input) override;
    };

    int TotalTimeMS = 0;
    std::string ActionName;            ///< The animation.
    std::string ActionEffectFileName;  ///< Usually a weapon trail.
    bool IsCycAction = false;          ///< The animation loops.
    bool IsCancelable = false;         ///< By moving.
    bool IsCancelableBySkill = false;
    bool IsNoneBlock = false;  ///< Hits do not interrupt it.
    bool IsNoneTouch = false;  ///< No collisions meanwhile.
    bool IsFaceToTarget = false;
    bool IsInvisible = false;
    std::vector<Ref<KeyFrame>> KeyFrames;
    Ref<AttackProp> BodyHit;  ///< Dealt to whoever the body touches.
    float BodyHitSize = 0;
    bool BodyHitNextAction = false;  ///< Such a touch ends this action.

    Ref<UnitActionData> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone
