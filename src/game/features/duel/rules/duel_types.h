#pragma once

#include <cstdint>

namespace tarvex::game {

/// What a fighter does. Reports hold these numbers.
enum ACTION_TYPE : int32_t {
    ACTION_ERROR = -16,
    ACTION_SNEAK_SHOT,       ///< Looses an arrow from ambush.
    ACTION_RUNKILL_ESCAPE,   ///< Runs the runaway down.
    ACTION_KILL_ESCAPE,      ///< Strikes the runaway that he has caught.
    ACTION_LOOK_ESCAPE_SUC,  ///< Watches the runaway get away.
    ACTION_SPRINT_SECKILL,   ///< The charge that ends in an instant kill.
    ACTION_SHOT_ESCAPE,      ///< Shoots the runaway.
    ACTION_ESCAPE,
    ACTION_SECKILL,
    ACTION_SHOOT_HURT,        ///< Is hit by the ambush arrow.
    ACTION_SPRINT_BESNEAKED,  ///< Charges into the ambush arrow.
    ACTION_SPRINT,
    ACTION_SPRINT_FIGHT,
    ACTION_PREPARE,
    ACTION_SHOW_RIGHT,
    ACTION_SHOW_LEFT,
    ACTION_TAKE_001,
    // The attacks of the exchange. The sixth is the big skill.
    ACTION_P_ATTACK01,
    ACTION_P_ATTACK02,
    ACTION_P_ATTACK03,
    ACTION_P_ATTACK04,
    ACTION_P_ATTACK05,
    ACTION_P_ATTACK06,
    ACTION_P_SHOOT,
    ACTION_F_DEFY,
    ACTION_P_PARRY,
    ACTION_P_DODGE,
    ACTION_P_HURT,
    ACTION_F_RUN,
    ACTION_F_IDLE,
    // The blows of the clash that ends the charge.
    ACTION_F_ATTACK01,
    ACTION_F_ATTACK02,
    ACTION_F_ATTACK03,
    ACTION_F_ATTACK04,
    ACTION_F_SKILL01,
    ACTION_F_PARRY,
    ACTION_F_HURT,
    ACTION_F_WIN,
    ACTION_F_DEAD,
};

/// The player is always on the left. The centre is only where the result line shows.
enum POS_TYPE : int32_t { POS_NONE = -1, POS_LEFT, POS_RIGHT, POS_CENTER };

/// How far a side has come in the duel.
enum class PLAYER_STATE {
    STATE_DEFY,       ///< Is to speak his defiance.
    STATE_DEFY_OVER,  ///< Next comes the ambush or the charge.
    STATE_SEC,        ///< Charges; next comes the clash.
    STATE_RUN,        ///< Is in the exchange of attacks.
    STATE_WIN,
    STATE_SEC_KILL,              ///< Charges towards an instant kill, as the killer or as the victim.
    STATE_SEC_KILL_RUN,          ///< Has struck the clash blow of such a duel.
    STATE_WIN_LOOK_ESCAPE,       ///< Has won, and watches the runaway get away.
    STATE_SHOT_ESCAPE,           ///< Is to shoot the runaway.
    STATE_RUNKILL_ESCAPE,        ///< Is to run him down.
    STATE_KILL_ESCAPE,           ///< Has caught him, and is to strike.
    STATE_BESNEAKED,             ///< Is under the ambush arrow.
    STATE_SNEAK_AFTER_SPRINT,    ///< Has loosed that arrow, and waits for the victim to charge.
    STATE_BESNEAK_AFTER_SPRINT,  ///< Has been hit by it, and is to charge.
};

/// How far a fighter has come with one action.
enum class COMBAT_STATE {
    STATE_STAND_BY = 0,  ///< Waits for something to answer.
    STATE_DOING = 2,     ///< Has an action, which starts at the next step.
    STATE_ATT = 3,       ///< Chooses an action at the next step.
    STATE_WAITING = 4,   ///< Waits for the action to run out.
};

/// The control that the tutorial points at.
enum GUIDE_BTN_TYPE {
    GUIDE_BTN_NONE,
    GUIDE_BTN_ATT,
    GUIDE_BTN_DEF,
    GUIDE_BTN_TRICK,
    GUIDE_BTN_BIGSKILL,
    GUIDE_BTN_SKIP
};

/// What developers and tests can dictate in place of a roll.
struct DuelSwitches {
    /// The side that defies the other.
    int random_type = POS_NONE;
    bool mustSneak = false, mustNotSneak = false;
    /// The instant kill.
    bool mustSec = false, mustNotSec = false;
    /// A flight.
    bool mustEsc = false, mustNotEsc = false;
    /// The pursuer's catching the runaway.
    bool mustRun = false, mustNotRun = false;
    /// How he then dies: `ACTION_SHOT_ESCAPE` or `ACTION_RUNKILL_ESCAPE`.
    int runType = ACTION_ERROR;
};

}  // namespace tarvex::game
