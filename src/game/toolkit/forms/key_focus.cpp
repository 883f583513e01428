/*
 * Moves a highlight through a table of named stops, each of which names its neighbours in four
 * directions. Looking up an unknown name adds a stop for it, so a row or column may name controls
 * that were not added before, and where the two cross they fill different fields of one stop. Keys
 * do nothing until MoveTo has made a stop current.
 */
#include "game/toolkit/forms/key_focus.h"

#include "game/toolkit/forms/controls.h"

namespace tarvex::ui {

using engine::Key;

KeyFocus& KeyFocus::Add(std::vector<Stop> stops) {
    for (Stop& stop : stops) {
        Stop& entry = StopOf(stop.name);
        entry = std::move(stop);
    }
    return *this;
}

KeyFocus& KeyFocus::Chain(Names names, Direction back, Direction on) {
    for (size_t i = 1; i < names.size(); ++i) {
        StopOf(names[i - 1]).*on = names[i];
        StopOf(names[i]).*back = names[i - 1];
    }
    return *this;
}

// The reference holds only until the next lookup, which may add a stop and so move the others in
// memory.
KeyFocus::Stop& KeyFocus::StopOf(const std::string& name) {
    const auto found = std::ranges::find(stops_, name, &Stop::name);
    return found != stops_.end() ? *found : stops_.emplace_back(Stop{name});
}

void KeyFocus::Clear() {
    stops_.clear();
    current_.clear();
}

void KeyFocus::Highlight(const std::string& name, bool focused) {
    if (name.empty()) return;
    if (const auto highlight = StopOf(name).highlight) return highlight(focused);
    if (const auto button = As<UETextButton>(controls_.Get(name))) button->setFocus(focused);
}

void KeyFocus::MoveTo(std::string name) {
    Highlight(std::exchange(current_, name), false);
    Highlight(name, true);
}

bool KeyFocus::IsReachable(const std::string& name) {
    // A stop with its own press counts as reachable without a look at the layout.
    if (StopOf(name).press) return true;
    for (Ref<DisplayNode> node = controls_.Get(name); node && node != controls_.Root(); node = node->Parent()) {
        if (!node->Visible()) return false;
    }
    return true;
}

// With a row a, b, c and b hidden, Right from a tries b, goes on to b's own right neighbour and
// lands on c. An empty neighbour or a return to the start ends the search.
bool KeyFocus::Move(Direction direction) {
    std::string next = current_;
    // The table may lead round in a circle.
    for (size_t tries = 0; tries <= stops_.size(); ++tries) {
        next = StopOf(next).*direction;
        if (next.empty() || next == current_) break;
        if (!IsReachable(next)) continue;
        MoveTo(next);
        return true;
    }
    return false;
}

bool KeyFocus::Press() {
    const std::string name = current_;
    if (const auto press = StopOf(name).press) {
        press();
        return true;
    }
    if (!IsReachable(name) || controls_.Get(name)->Disable()) return false;
    controls_.Press(name);
    return true;
}

bool KeyFocus::OnKey(Key key) {
    if (current_.empty()) return false;
    switch (key) {
        case Key::Space: return Press();
        case Key::Up: return Move(&Stop::up);
        case Key::Down: return Move(&Stop::down);
        case Key::Left: return Move(&Stop::left);
        case Key::Right: return Move(&Stop::right);
        default: return false;
    }
}

}  // namespace tarvex::ui
