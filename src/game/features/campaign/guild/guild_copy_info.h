#pragma once

#include "game/data/player/game_data_manager.h"
#include "game/toolkit/forms/form.h"

namespace tarvex::data {
class HeroMonsterConfig;
}

namespace tarvex::game {

/// The guild's dungeon before a battle: its lords, the enemies and drops of the present scene, and who is fighting it.
class VxUIGuildCopyInfo final : public ui::Form {
public:
    /// From the seventeen texts that a script gives to `Util.showGuildCopyInfo`, in the order of `Dungeon`. Throws
    /// when some are missing, or a number is none.
    explicit VxUIGuildCopyInfo(const std::vector<std::string>& texts);

    /// A name that is empty says that nobody is fighting.
    void RefreshCurrentBattleHead(const Ref<data::GameDataManager::GuildCopyInfos>& info);
    void BtnClose();
    void BtnBack();
    void challege();

private:
    struct Dungeon {
        int id;
        std::string name, titlePicture, fortPicture;
        int difficulty;
        std::string fightTime;
        float goldRate, goldMax;
        int limitMinutes;
        /// The present scene, counted from 1.
        int stageNum;
        /// In percent.
        std::string progress;
        std::string challengesLeft, challengesAllowed;
        // Who is fighting. Each is "null" when there is none.
        std::string roleName, icon, vip;
        std::string bonus;
    };

    static Dungeon Read(const std::vector<std::string>& texts);

    void OnInit() override;
    void OnEscape() override { BtnBack(); }
    void ShowFacts();
    void ShowLords();
    void ShowLord(int slot, const data::HeroMonsterConfig& lord, int number);
    void ShowFighter();
    void LeaveFor(const char* screen);

    Dungeon dungeon_;
};

}  // namespace tarvex::game
