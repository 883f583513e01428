#pragma once

#include "core/util/ref.h"

namespace tarvex::data {
class Formation;
}
namespace tarvex::ui {
class UICompment;
}

namespace tarvex::game {

/// The tutorial's part in the screen before a battle: which hint of the scripts is due, and which step is done.
class PrepareGuide {
public:
    /// `army` is the one shown, and may be empty.
    PrepareGuide(Ref<ui::UICompment> root, Ref<data::Formation> army);

    void OnOpened() const;
    void OnSkillsShown() const;
    /// `blankPos` is the entry to point at.
    void OnPickerOpened(int blankPos) const;
    void OnSkillChosen(int slot) const;

private:
    /// The scripts' function; null for none.
    const char* OpeningHint() const;
    bool IsFightDue() const;
    /// Whether the lesson of the third or the fourth slot is due, and the player has a skill for it.
    bool IsThirdSlotDue() const;
    bool IsFourthSlotDue() const;
    /// All slots are full, and there is a further skill to swap in.
    bool IsSwapDue() const;
    void Show(const char* function) const;

    Ref<ui::UICompment> root_;
    Ref<data::Formation> army_;
    int lastStage_ = 0;
    int openSkills_ = 0;
};

}  // namespace tarvex::game
