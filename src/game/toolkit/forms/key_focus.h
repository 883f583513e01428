#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/engine/input/key.h"

namespace tarvex::ui {

class Controls;

/// The highlight that the arrow keys move among a layout's controls, as a table of neighbours. Space presses the
/// control that has it, unless that is grey. A hidden control is passed over, in the same direction.
class KeyFocus {
public:
    struct Stop {
        std::string name;
        /// Where each arrow leads; nowhere when empty.
        std::string up{}, down{}, left{}, right{};
        /// Given both, the stop need not be a control of the layout: an icon in a list, say.
        std::function<void(bool focused)> highlight{};
        std::function<void()> press{};
    };
    using Names = const std::vector<std::string>&;

    explicit KeyFocus(const Controls& controls) : controls_(controls) {}

    // These add to the table, so rows and columns may cross. A stop that is added again is replaced.
    KeyFocus& Add(std::vector<Stop> stops);
    /// From left to right.
    KeyFocus& Row(Names names) { return Chain(names, &Stop::left, &Stop::right); }
    /// From top to bottom.
    KeyFocus& Column(Names names) { return Chain(names, &Stop::up, &Stop::down); }

    /// An empty name takes the highlight away.
    void MoveTo(std::string name);
    const std::string& Current() const { return current_; }
    /// False for a key that has moved and pressed nothing.
    bool OnKey(engine::Key key);
    /// Forgets the table, and touches no control.
    void Clear();

private:
    using Direction = std::string Stop::*;

    KeyFocus& Chain(Names names, Direction back, Direction on);
    Stop& StopOf(const std::string& name);
    void Highlight(const std::string& name, bool focused);
    bool IsReachable(const std::string& name);
    bool Move(Direction direction);
    bool Press();

    const Controls& controls_;
    std::vector<Stop> stops_;
    std::string current_;
};

}  // namespace tarvex::ui
