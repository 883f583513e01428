#pragma once

#include "ui/widgets/manager.h"

namespace tarvex::game {

/// A panel of the widget layer that masks the scene for as long as anybody wants it to.
class MaskCamera final : public ui::WgtExtraPanel<MaskCamera> {
public:
    static void Describe();
    /// Null when the panel's resource is missing.
    static MaskCamera* Show() { return CreateShow(true, "MaskCamera", false); }

    /// The requests that stand. The count outlasts the panel.
    static int& showCount();
    /// Adds so many requests, or takes them back.
    void Fresh(int num);
};

}  // namespace tarvex::game
