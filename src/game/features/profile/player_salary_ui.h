#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::data {
class DropItemInfo;
}

namespace tarvex::game {

class PlayerUI;

/// Shows what the lord's rank pays, and collects it on behalf of the profile.
class PlayerSalaryUI final : public ui::Form {
public:
    explicit PlayerSalaryUI(PlayerUI& parent);

    void ReqGetSalary();

private:
    void OnInit() override;

    Action bookSalary_;
    int moneyNum_ = 0;
    Ref<data::DropItemInfo> chest_;
};

}  // namespace tarvex::game
