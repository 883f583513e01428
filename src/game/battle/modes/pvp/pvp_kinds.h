#pragma once

// The fights between lords that differ only in their title and a rule or two.

#include "game/battle/modes/pvp/kiln_pvp_battle.h"

namespace tarvex::battle {

/// Makes both recordings. When time runs out, the side with more units wins, or else the one that has dealt more
/// damage.
class RecordedPvPBattle : public KilnPVPBattle {
public:
    void setup(const LineUp& ours, const LineUp& theirs, const LuaCallback& luaCallback, bool inPlayRec,
               bool inRecordRec) override;
    void CountDownOver() override { CountDownOverDetail(); }
};

class BattleArena final : public RecordedPvPBattle {
public:
    std::string GetStageName() const override { return stageName.empty() ? KilnPVPBattle::GetStageName() : stageName; }
};

/// A friendly spar.
class ChatQiecuoBattle final : public RecordedPvPBattle {
public:
    bool IsPVP() const override { return false; }
    std::string GetStageName() const override;
};

/// Against a line-up met on the campaign.
class PvEPKBattle final : public RecordedPvPBattle {
public:
    std::string GetStageName() const override { return stageName; }

private:
    std::string AutoRefusal() const override;
};

/// The monthly ladder.
class MonthPvPBattle final : public RecordedPvPBattle {
public:
    bool IsPVP() const override { return false; }
    std::string GetStageName() const override;
};

/// The challenge of another player.
class FuckOtherPvPBattle final : public RecordedPvPBattle {
public:
    bool IsPVP() const override { return false; }
    std::string GetStageName() const override;
};

/// Records nothing, and is lost when time runs out.
class PillagePvPBattle final : public KilnPVPBattle {
public:
    bool IsPVP() const override { return false; }
    std::string GetStageName() const override;
};

/// The attack on a castle, which the player steers and may give up. It is lost when time runs out.
class NorthBattle final : public KilnPVPBattle {
public:
    using KilnPVPBattle::setup;
    void setup(const LineUp& ours, const LineUp& defenders, const LuaCallback& luaCallback, int scene,
               const std::string& sceneName, int stage);

    bool IsPVP() const override { return false; }
    std::string GetStageName() const override { return sceneName_; }
    void OnBtnRetreatClicked(ui::WgtExtraControl* sender) override;

private:
    void SetManualContol() override { isCanManualControlAuto = true; }

    std::string sceneName_;
    int stageID_ = 0;
};

void DescribePvPKinds();

}  // namespace tarvex::battle
