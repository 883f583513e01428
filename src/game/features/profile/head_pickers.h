#pragma once

#include <string>
#include <vector>

#include "game/toolkit/forms/form.h"

namespace tarvex::game {

/// A list of pictures for the lord, the one in use first. A choice closes it once the server has agreed.
class HeadPicker : public ui::Form {
public:
    /// For the opener: the picker is closing; the lord's head setting has changed.
    Action closeHandler, setHeadHandler;

protected:
    struct Choice {
        int id = 0;
        std::string picture;
        /// Markup.
        std::string description;
        bool owned = false;
        bool inUse = false;
    };

    HeadPicker();

    /// For `OnInit`. The choices come in the order in which they are shown.
    void List(std::vector<Choice> choices);
    /// The server's agreement, as a callback: it changes those halves of the head setting.
    Action Agreement(std::optional<std::string> head, std::optional<std::string> frame);

private:
    /// `head` is the lord's small head in that row.
    virtual void Dress(const Choice& choice, const Controls& row, const Controls& head) const = 0;
    virtual void Choose(const Choice& choice) = 0;

    bool OnKey(Key key) override;
    void OnClose() override;

    Ref<ui::DisplayNode> MakeRow(int index);
    void Use(int index);
    void Highlight(const Controls& row, int index, bool focused) const;
    void MoveFocus(int by);

    std::vector<Choice> choices_;
    int currentSelect_ = 0;
};

class PlayerChangeHeadUI final : public HeadPicker {
    void OnInit() override;
    void Dress(const Choice& choice, const Controls& row, const Controls& head) const override;
    void Choose(const Choice& choice) override;
};

/// Choosing the frame in use takes it off.
class PlayerChangeHeadFrameUI final : public HeadPicker {
    void OnInit() override;
    void Dress(const Choice& choice, const Controls& row, const Controls& head) const override;
    void Choose(const Choice& choice) override;
};

}  // namespace tarvex::game
