#pragma once

#include "game/features/formation/buffs/buff_list.h"
#include "game/toolkit/forms/form_panel.h"

namespace tarvex::game {

class ZhenfaLevelUpUI;
class ZhenfaUI;

/// The formation window's tab of buffs: those that the player owns, the details of one, and the ways to use it and to
/// raise it. While a buff is being raised, the level-up panel takes its place. The window owns it.
class TabUIFormationBuff final : public ui::FormPanel {
public:
    explicit TabUIFormationBuff(ZhenfaUI& window);

    /// Fills the list in the next frame.
    void UpdateUI() { Run(UpdateUISync()); }
    /// Gives the keys to the first row.
    void initCurrentBtn();
    /// Leaves the window, with the level-up panel, and can be shown again.
    void RemoveSelf();
    void RemoveSelfDispose();

private:
    using Buff = Ref<data::FormationBuffItem>;

    bool OnKey(Key key) override;
    void OnEscape() override;

    Routine UpdateUISync();
    void InitZhenfaList();
    void OnZhenfaListItemClick(const Buff& buff);
    /// In layouts with room for it.
    void ShowPicture();
    void UpdateFormationBuff();
    /// Whether all that is left for the buff is to be linked, which the player's level does not yet allow.
    bool IsShowLianZhen() const;
    void OnUseZhenfaItem();
    void OnSelectUsedArmy(int currFormationIndex);
    void OnLevelUpClick();
    void updateSelectImg(bool shown);
    void ChooseRowOfCursor();

    ZhenfaUI& window_;
    Ref<BuffList> list_ = MakeRef<BuffList>();
    RowCursor cursor_;
    Ref<ZhenfaLevelUpUI> levelUp_;
    Buff current_;
    bool firstEnter_ = true;
};

}  // namespace tarvex::game
