#pragma once

#include "game/toolkit/forms/form_base.h"

namespace tarvex::ui {

/// A column of made-up drops, for developers to try lists on. No screen opens it.
class VxUICollectionTest final : public VxUIFormBase {
public:
    void Init() override;
};

}  // namespace tarvex::ui
