#pragma once

#include "game/navigation/screen_view_mgr.h"
#include "game/toolkit/forms/form.h"

namespace tarvex::game {

/// The frame of the merchant's screen. Nothing here fills its "cav_neirong".
class ShopViewUI final : public ui::Form {
public:
    ShopViewUI() : Form("huodong/ui_huodong_jishitanfang_tongyong") {}

private:
    void OnInit() override {
        OnTap({"btn_guanbi", "btn_fanhui"}, [] { ScreenViewMgr::Instance().Pop(); });
    }
    void OnShow() override {}
    void OnClose() override {}
};

/// A form without a layout.
class SalaryUI final : public ui::VxUIFormBase {
public:
    void Init() override {}
};

}  // namespace tarvex::game
