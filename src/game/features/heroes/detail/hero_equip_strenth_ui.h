#pragma once

#include "game/features/heroes/detail/equip_slots.h"
#include "game/toolkit/forms/form.h"

namespace tarvex::game {

/// The popup that strengthens all that a hero wears with one request. The server decides how far the gold goes; each
/// piece that has risen then sparkles in turn.
class HeroEquipStrenthUI final : public ui::Form {
public:
    explicit HeroEquipStrenthUI(Ref<data::HeroData> hero);

    int64_t GetStrenthMoney() const { return StrengtheningCost(*hero_, maxStrengthLevel_); }

private:
    /// By slot; 0 where the piece has not risen.
    using NewLevels = std::array<int, kSlotCount>;

    void OnInit() override;
    void OnShow() override;

    void ShowPieces();
    void UpdateGoldTxt() const;
    void OnButtonStrenthClick();
    void SetBusy(bool busy);
    /// The places sparkle one after another; this goes on from that one.
    void showEffect(int step, const NewLevels& levels);
    void Finish();

    Ref<data::HeroData> hero_;
    int maxStrengthLevel_;
    std::array<Ref<ui::VxUIIcon88>, kSlotCount> icons_;
};

}  // namespace tarvex::game
