#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::ui {

/// A column of made-up drops, for developers to try lists on. No screen opens it.
class VxUICollectionTest final : public Form {
public:
    VxUICollectionTest() : Form("buzhen/ui_test", kCentred) {}

private:
    void OnInit() override;
};

}  // namespace tarvex::ui
