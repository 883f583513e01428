#pragma once

#include <array>

#include "game/features/duel/full/duel_show.h"
#include "game/features/duel/scene/duel_loader.h"

namespace tarvex::game {

/// Runs the full duel, one at a time: it loads the scene and the two riders, shows the duel, and gives the outcome to
/// whoever hosts it, which is the trader's challenge, the running battle, or a script's screen. It lives on the
/// persistent entity "Systems". Frame thread only.
class OneVsOneLocal final : public engine::Component {
public:
    static void Describe();
    static OneVsOneLocal& Instance();

    /// With `inPlayRec` it plays the record's report; with `inRecordRec` it leaves one there. With both it works the
    /// duel out first, and plays that. The record also gets the last HP. One that cannot be used is only logged.
    void CombatBegin(Ref<protocol::SceneDuelView> items, bool inPlayRec, bool inRecordRec);
    /// Makes the next duel a challenge of the trader, whose result goes to the server.
    void TriggerVisitFamousHero() { visitFamousHero_ = true; }
    /// With `skip`, the rest is worked out at once.
    void CombatOver(bool skip);

    /// From its loading until the rules have ended it.
    bool isInSolo() const { return phase_ == Phase::Loading || phase_ == Phase::Running; }
    /// Null unless one is on screen.
    Duel* ShownDuel() const { return show_ ? &show_->GetDuel() : nullptr; }
    /// Of the last duel.
    const DuelOutcome& Outcome() const { return outcome_; }

    /// Takes over an instance of the duel scene, in place of any earlier one, and hides it until a duel begins.
    void KeepScene(engine::Entity& scene) { loader_.KeepScene(scene); }
    /// The parent of both fighters' models, made on first use.
    engine::Entity& Root();

    /// Drops the duel without reporting it, and its models and HUD, and restores the engine's clocks. The scene stays.
    void CleanRes();
    /// The same, and the scene too.
    void CleanScene();
    /// Drops the scene alone, unless the tutorial's constants ask to keep it.
    void CleanSceneInMainCity();

    DuelSwitches switches;
    /// Has the next duel generated, whatever is asked for.
    bool testSerReportTest = false;

private:
    enum class Phase { Idle, Loading, Running, Ending };
    enum class Mode { Live, Recorded, Playback, Generated };

    /// One of the two generals. The model is kept for the next duel, in case he fights that too.
    struct Side {
        Duellist duellist;
        std::string res_url, headIcon;
        engine::Handle<OneVsOneUnit> unit;

        bool IsLoaded() const;
    };

    void OnCreate() override;
    void OnDestroy() override;
    void OnUpdate() override;
    void OnFixedUpdate() override;

    // one_vs_one_local_loading.cpp
    /// Throws when the tables or templates lack him.
    static Side GetUnitInfo(const Ref<protocol::DuelUnitView>& view);
    void PreLoadRes();
    void LoadSide(POS_TYPE pos, Side side);
    void OnLoadResHero(POS_TYPE pos, app::ObjectPoolData& entry);
    void InitPlayerTalk(POS_TYPE pos);

    std::unique_ptr<Duel> MakeDuel(DuelStage& stage);
    void StoreReport(Duel& duel);
    void ShowScene();
    void SettleUnseen();
    void TakeOutcome(Duel& duel);
    void RealCombatOver();
    void Stop();

    Phase phase_ = Phase::Idle;
    Mode mode_ = Mode::Live;
    bool visitFamousHero_ = false;
    Ref<protocol::SceneDuelView> items_;
    int defy_pos_ = POS_NONE;
    DuelOutcome outcome_;

    float defaultTimeInterval_ = 0;
    DuelLoader loader_;
    engine::Handle<engine::Entity> root_;
    std::array<Side, 2> heros_;
    std::unique_ptr<DuelShow> show_;
    ui::Lifetime life_{this}, report_{this};
};

}  // namespace tarvex::game
