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
    /// The server may have named him at an earlier try, and then refuses every other name.
    void OfferOwnName();
    /// It fills the screen, and would shrink to a small picture on black.
    void CloseAtOnce() { Close(false); }

    int sex_;
    /// Lives as long as its request, however that ends.
    std::weak_ptr<const std::string> askedName_;
};

}  // namespace tarvex::game
