#include "game/toolkit/forms/key_windows.h"

#include <algorithm>
#include <ranges>

#include "core/util/singleton.h"
#include "game/toolkit/forms/form_base.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/forms/level_up.h"

namespace tarvex::ui {
namespace {

using engine::Key;
using Rank = KeyWindows::Rank;

struct Entry {
    ChildWindow window;
    Rank rank;
    std::string name;
};

/// Newest last. A script may register its window before it opens it, so some are not open.
std::vector<Entry>& Entries() {
    struct Windows {
        std::vector<Entry> entries;
    };
    return Singleton<Windows>::Get().entries;
}

/// A script's page, which may not be here, can lie over a native one.
bool IsCovered(const Entry& entry) {
    const auto form = entry.window.As<VxUIFormBase>();
    return entry.rank == Rank::Page && form && !form->Visible();
}

ChildWindow Topmost(Rank rank) {
    for (const Entry& entry : Entries() | std::views::reverse) {
        if (entry.rank == rank && entry.window && !IsCovered(entry)) return entry.window;
    }
    return {};
}

/// Whether it was opened after every other window. A script's window keeps its form under "base".
bool IsInFront(const ChildWindow& window) {
    const Script script = window.Table();
    const auto form = script ? RefTo(script.Get("base").To<VxUIFormBase>()) : window.As<VxUIFormBase>();
    return form && VxUIFormManager::Instance().IsNewest(*form);
}

}  // namespace

void KeyWindows::Add(const ChildWindow& window, Rank rank, const std::string& name) {
    Remove(window);
    if (!name.empty()) std::erase_if(Entries(), [&](const Entry& entry) { return entry.name == name; });
    Entries().push_back({window, rank, name});
}

void KeyWindows::Remove(const ChildWindow& window) {
    std::erase_if(Entries(), [&](const Entry& entry) { return entry.window == window; });
}

void KeyWindows::Close(const std::string& name) {
    if (name.empty()) return;  // The native forms have none.
    const auto entry = std::ranges::find(Entries(), name, &Entry::name);
    if (entry == Entries().end()) return;
    // Removed first, since its "Close" may well come back here.
    const ChildWindow window = entry->window;
    Entries().erase(entry);
    window.CloseAnyway();
}

bool KeyWindows::SendToGlobal(Key key) {
    std::erase_if(Entries(), [](const Entry& entry) { return !entry.window; });
    const ChildWindow window = Topmost(Rank::Global);
    // A new level is announced over whatever is open, but another window may have come up since.
    if (LevelUp::IsOpen() && !IsInFront(window)) return LevelUp::OnKeyUp(key);
    return window.HearsKeys() && window.OnKeyUp(key);
}

bool KeyWindows::SendToForms(Key key, Rank lowest) {
    for (const Rank rank : {Rank::Popup, Rank::Page, Rank::Screen}) {
        if (rank >= lowest && Topmost(rank).OnKeyUp(key)) return true;
    }
    return false;
}

bool KeyWindows::IsGlobalOpen() {
    return LevelUp::IsOpen() || Topmost(Rank::Global);
}

std::vector<ChildWindow> KeyWindows::NewestFirst() {
    std::vector<ChildWindow> windows;
    for (const Entry& entry : Entries() | std::views::reverse) windows.push_back(entry.window);
    return windows;
}

}  // namespace tarvex::ui
