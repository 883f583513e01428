#pragma once

#include "game/toolkit/forms/confirm_dialog.h"

namespace tarvex::ui {

/// The game's standard question. It lies on the alert layer and hears the back key before any screen does. It closes
/// before it calls its handler, so the handler may ask the next question.
class ComfirmPop final : public ConfirmDialog {
public:
    using Text = const std::string&;

    /// Whether the dialog opened last came up during the tutorial.
    static inline bool beforeGuide = false;

    static void Describe();

    // Each shows a new dialog. The left text is the caption of OK; empty texts keep those of the layout.
    static Ref<ComfirmPop> Popup(Text title, Text tips, ComfirmAction comfirmHandler, bool nocancel = false,
                                 bool isShowcross = true, Text leftBtnTxt = {}, Text rightBtnTxt = {});
    /// Without a cross.
    static Ref<ComfirmPop> Popup(Text tips, ComfirmAction comfirmHandler, bool nocancel = false);

    /// Centres the message of the open dialog; short messages are centred anyway.
    static void setTextCenter();

    ComfirmPop(Wording wording, std::string tips, ComfirmAction handler);

    /// Gives it the title of the offer of a privilege pack.
    void wenzi();
    /// Two small lines below the message.
    void ShowTips(Text txt1, Text txt2);

private:
    void OnInit() override;
    void OnShow() override;
    void Deliver(bool ok) override;

    std::string tips_;
};

/// A question for scripts, whose message may have a colour. Its handler runs before it closes.
class ComfirmPopSpecial final : public ConfirmDialog {
public:
    using Text = const std::string&;

    static void Describe();

    /// `color` is AARRGGBB, or empty for the usual one.
    static Ref<ComfirmPopSpecial> Popup(Text title, Text tips, ComfirmAction comfirmHandler, bool isShowcross = true,
                                        Text leftBtnTxt = {}, Text rightBtnTxt = {}, Text color = {});
    static Ref<ComfirmPopSpecial> Popup(Text tips, ComfirmAction comfirmHandler);

    ComfirmPopSpecial(Text tips, ComfirmAction handler);
    ComfirmPopSpecial(Text title, Text tips, ComfirmAction handler, bool isShowcross, Text leftBtnTxt, Text rightBtnTxt,
                      Text color);

private:
    void OnInit() override;
    void OnShow() override;

    std::string tips_;
    std::string color_;
};

}  // namespace tarvex::ui
