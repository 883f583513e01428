#pragma once

#include "game/features/heroes/attendants/attendant_slot.h"
#include "game/toolkit/forms/form_panel.h"

namespace tarvex::data {
class SuiCongBuffConfig;
}

namespace tarvex::game {

class HeroInfoPage;

/// The two attendants of one hero, the host: who they are, what they pass on, and the buttons that choose one, dismiss
/// one, and draw another special attendant. Its page owns it, makes a new one for each hero, and has the keys.
class SuiCongContent final : public ui::FormPanel {
public:
    /// `heroList` is the form's. `onUpdate` is called after each refresh, which may have changed `ButtonsBySlot`.
    SuiCongContent(HeroInfoPage& page, std::vector<Ref<data::HeroData>> heroList, Action onUpdate);

    /// The names of the buttons that show: for each slot, the slot itself and then at least one more.
    std::vector<std::vector<std::string>> ButtonsBySlot() const;

private:
    static constexpr const char* kSlotButton = "btn_wujiang";
    static constexpr const char* kCancelButton = "btn_chexiaosuicong";
    static constexpr const char* kResetButton = "btn_an0";

    /// Those that the server has told of.
    std::vector<AttendantSlot> Slots() const;

    // ---- Looks
    void update();
    void ShowAttendant(const AttendantSlot& slot);
    void ShowBonus(const AttendantSlot& slot);
    void updateResetTBH();

    // ---- Actions
    void BindSlot(const AttendantSlot& slot);
    /// Says so if the host is somebody's attendant, and so can have none.
    bool RefusesAsAttendant() const;
    std::string getHeroName() const;
    void Choose(int index);
    void Appoint(int index, const std::string& attendantId);
    void doCancel(int index);
    void AskReset(int index);
    void resetAttendant(int index);

    HeroInfoPage& page_;
    Ref<data::HeroData> hero_;
    std::vector<Ref<data::HeroData>> heroList_;
    /// Empty for a hero without a row.
    Ref<data::SuiCongBuffConfig> suiCongBuffConfig_;
    Action onUpdate_;
};

}  // namespace tarvex::game
