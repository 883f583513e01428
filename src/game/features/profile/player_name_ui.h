#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::game {

/// Asks a new player for the lord's sex and name. It cannot be left until the server has accepted one.
class PlayerNameUI final : public ui::Form {
public:
    PlayerNameUI();

    void ReqRandomName();
    void ReqRename();

private:
    void OnInit() override;
    void OnEscape() override { ReqRename(); }
    std::string InviteCode() const;
    void ChooseSex(int sex);

    int sex_;
    std::string askedName_;
};

}  // namespace tarvex::game
