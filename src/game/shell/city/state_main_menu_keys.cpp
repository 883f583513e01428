/*
 * Handles keyboard control of the city screen: one selection moves over an upper menu, the rows of
 * buildings and a lower menu. A released key is offered to the HUD first, and what the HUD leaves
 * may open the quit dialog, change the row or act on a building. row_ and column_ hold the
 * selection, and as it leaves a menu the HUD says by how many columns to shift. The quit dialog
 * shares the tutorial's HasAlertUI flag, whose earlier value is kept so that it can be put back.
 */
#include <algorithm>
#include <array>

#include "game/data/texts.h"
#include "game/navigation/role_report.h"
#include "game/shell/city/building_menu.h"
#include "game/shell/city/state_main_menu.h"
#include "game/shell/hud/main_ui.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "platform/engine/engine.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::game {
namespace {

using engine::Key;
using Names = std::array<const char*, MainUI::kColumns>;

// The back row has a building fewer, so its first stands twice.
constexpr Names kBackRow = {"beifa",       "beifa",           "shikongzhanyi", "chuzheng",
                            "jingjichang", "qunxiongzhengba", "luanshimowang"};
constexpr Names kFrontRow = {"paihangbang", "tiejiangpu", "gonghui", "jiuguan", "xunbao", "shangren", "nanhuahuanjing"};

void Quit() {
    ReportRole(app::UserExtraData::TYPE_EXIT_GAME);
    engine::Engine::Current().Quit();
}

}  // namespace

void StateMainMenu::OnKeyDown(Key key) {
    const Ref<MainUI> hud = mainUI_;
    if (isRunning() && hud && hud->useUpUIKeyDown(key)) hud->up_OnKeyDown(key);
}

void StateMainMenu::OnKeyUp(Key key) {
    const Ref<MainUI> hud = mainUI_;
    if (!isRunning() || !hud || hud->IsDispose()) return;
    if (hud->OnKeyUp_Guide(key) || hud->OnKeyUp_MainVip(key)) return;
    // This must come before the row logic, because the HUD can claim a key for its upper area even
    // while a building is selected.
    if (hud->useUpUIKey(key)) return hud->up_OnKeyUp(key);

    if (key == Key::Escape) showConfirmDialog();
    if (key == Key::Down && row_ != Row::LowerMenu) return ChangeRow(Row(static_cast<int>(row_) + 1));
    if (key == Key::Up && row_ != Row::UpperMenu) return ChangeRow(Row(static_cast<int>(row_) - 1));

    if (IsOnBuildings()) return buildControl(key);
    if (row_ == Row::UpperMenu) return hud->up_OnKeyUp(key);
    hud->down_OnKeyUp(key);
}

void StateMainMenu::ChangeRow(Row row) {
    int offset = 0;
    // The old row is left while row_ still names it, since both the deselection and the offset
    // depend on which menu is losing the keys.
    if (IsOnBuildings()) {
        clearMenuSelect();
    } else {
        const bool isUp = row_ == Row::UpperMenu;
        mainUI_->initMenuSelect(column_, isUp, false);
        offset = isUp ? mainUI_->getSelectArea() : mainUI_->getDownSelectArea();
    }
    row_ = row;
    // The sum can fall outside the row, so SelectColumn clamps it: column 6 with an offset of 1
    // gives 7 and ends on 6.
    if (IsOnBuildings()) return SelectColumn(column_ + offset);
    mainUI_->initMenuSelect(column_, row_ == Row::UpperMenu, true);
}

const char* StateMainMenu::BuildingAt(int column) const {
    // The column must be within 0 to 6, or at() throws.
    return (row_ == Row::BackBuildings ? kBackRow : kFrontRow).at(column);
}

void StateMainMenu::SelectColumn(int column) {
    column_ = std::clamp(column, 0, MainUI::kColumns - 1);
    MoveTo(BuildingAt(column_));
}

void StateMainMenu::buildControl(Key key) {
    if (key == Key::Space) {
        if (BuildingMenu* menu = GetBuildingMenu(BuildingAt(column_))) menu->OnTouchClick();
    } else if (key == Key::Left || key == Key::Right) {
        const int step = key == Key::Left ? -1 : 1;
        for (int column = column_ + step; column >= 0 && column < MainUI::kColumns; column += step) {
            // Columns with the same building as the current one are passed over, comparing text
            // and not pointers. In the back row, Right from column 0 skips the second "beifa" and
            // lands on 2, while Left from column 1 finds nothing else and stays.
            if (std::string_view(BuildingAt(column)) != BuildingAt(column_)) return SelectColumn(column);
        }
    }
}

bool StateMainMenu::CloseConfirmDialog() {
    // The member is emptied before Close runs. A missing or disposed dialog gives false, which
    // tells showConfirmDialog to open a new one.
    const Ref<ui::ComfirmPop> dialog = std::exchange(confirmUI_, {});
    if (!dialog || dialog->IsDispose()) return false;
    dialog->Close();
    ui::UETutoialSystem::GetInstance().HasAlertUI = hadAlertUI_;
    return true;
}

void StateMainMenu::showConfirmDialog() {
    // A second Escape therefore closes the open dialog instead of stacking another.
    if (CloseConfirmDialog()) return;
    hadAlertUI_ = std::exchange(ui::UETutoialSystem::GetInstance().HasAlertUI, true);
    confirmUI_ =
        ui::ComfirmPop::Popup(Msg(ROLE, "r_quit"), Msg(ROLE, "r_quit_confirm"),
                              [screen = engine::Handle<StateMainMenu>(this), hadAlertUI = hadAlertUI_](bool ok) {
                                  if (screen) screen->confirmUI_ = {};
                                  if (ok) return Quit();
                                  // The flag is lowered only if it was down before the dialog
                                  // opened, so another alert's claim survives. The old value is
                                  // captured by copy, so this works without the screen.
                                  if (!hadAlertUI) ui::UETutoialSystem::GetInstance().HasAlertUI = false;
                              });
}

}  // namespace tarvex::game
