#pragma once

#include <vector>

#include "core/reflection/object.h"
#include "game/toolkit/scene/backdrop.h"

namespace tarvex::ui {

class VxUIFormBase;

using FormList = std::vector<Ref<VxUIFormBase>>;

/// Knows which forms are on the stage: the pages of the current screen, of which only the top one shows, and the
/// popups and dialogs, which stack freely. Forms call it as they show and close. Frame thread only.
class VxUIFormManager final : public Object {
public:
    /// The pages, bottom first. Each screen has a list of its own, which it puts here when it is entered.
    Ref<FormList> mHUDStack = MakeRef<FormList>();
    /// What the current screen wants behind it. Call `UpdateBackdrop` after a change.
    Backdrop screenBackdrop{Backdrop::None, false};

    static void Describe();
    static VxUIFormManager& Instance();

    void AddUIToStage(const Ref<VxUIFormBase>& ui);
    /// Hides the page on top, unless `ui` is in the stack already.
    void AddToHUDStack(const Ref<VxUIFormBase>& ui);
    void AddToUIList(const Ref<VxUIFormBase>& ui);
    /// Only forgets the form, which takes itself off the stage. The page that it uncovers shows again.
    void RemoveUIFromStage(const Ref<VxUIFormBase>& ui);
    /// All that are open: the pages, then the popups and dialogs, each in the order in which they were opened.
    FormList Forms() const;
    /// Whether a popup or dialog is open.
    bool HasUIOpened() const;
    /// Whether `ui` is the popup or dialog that was opened last.
    bool IsNewest(const VxUIFormBase& ui) const { return !mUIList.empty() && mUIList.back().get() == &ui; }
    /// Whether a form above `ui` dims the screen at least as much. Any open form counts as above one that is closing.
    bool IsDimmedFromAbove(const VxUIFormBase& ui) const;
    /// That of the topmost open form which has one, or else the screen's.
    Backdrop& TopBackdrop();
    /// Empties both lists. Forms on the stage are disposed in any case, the others only with `dispose`.
    void Dispose(bool dispose);

private:
    void ShowTopPage();

    FormList mUIList;
};

}  // namespace tarvex::ui
