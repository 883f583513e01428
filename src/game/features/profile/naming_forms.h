#pragma once

#include <array>
#include <span>

#include "game/toolkit/forms/form_base.h"

namespace tarvex::ui {
class UITextInput;
}

namespace tarvex::game {

/// What the two forms that name the lord share: the input, and buttons among which the arrow keys move a focus.
class NamingForm : public ui::VxUIFormBase {
public:
    struct Button {
        const char* name;
        /// The indexes to which Up, Down, Right and Left lead.
        std::array<int, 4> neighbours;
    };

    void OnKeyUp(engine::Key keyNum) override;
    using VxUIFormBase::Close;
    void Close() override;
    using VxUIFormBase::Show;
    /// It appears at once.
    void Show() override { Show(false); }

protected:
    NamingForm(std::span<const Button> buttons, int firstFocus) : buttons_(buttons), currentSelect_(firstFocus) {}

    /// Call it once the layout is loaded. A tap on `keyboardButton` opens the keyboard on the input.
    void InitControls(const char* keyboardButton);
    void OnTap(const char* button, std::function<void()> action);
    /// The trimmed text of the input; none, after telling the player, when that is empty.
    std::optional<std::string> TypedName() const;
    virtual void OnEscape() = 0;

    Ref<ui::UITextInput> txtName;

private:
    void selectTargetBtn(int targetId, bool flag);

    std::span<const Button> buttons_;
    int currentSelect_;
};

/// Asks a new player for the lord's sex and name. It cannot be left until the server has accepted one.
class PlayerNameUI final : public NamingForm {
public:
    /// The one that is open, to which screens hand their keys.
    static Ref<PlayerNameUI> selfVxUI();

    PlayerNameUI();

    void Init() override;
    void ReqRandomName();
    void ReqRename();

private:
    void OnEscape() override { ReqRename(); }
    void InitInviteCode();
    std::string InviteCode() const;
    void ChooseSex(int sex);

    Ref<ui::UITextInput> txtInviteCode_;
    int sex_;
};

/// Renames the lord, at a price that the server tells with each name that it proposes.
class PlayerRenameUI final : public NamingForm {
public:
    PlayerRenameUI();

    void Init() override;
    /// With `showOld` the input keeps the present name.
    void ReqRandomName(bool showOld);
    void ReqRename();

private:
    void OnInit() override;
    void OnEscape() override { Close(); }
    void UpdateUI(const std::string& name, int price);
};

}  // namespace tarvex::game
