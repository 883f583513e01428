#pragma once

#include "app/lua/tarvex_lua_engine.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/features/heroes/heroes.h"
#include "support/client/client_test.h"
#include "ui/core/components/ui_label.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::test {

/// The whole client, for the bag and the smithy, whose cells are told apart by what they say.
class ItemsTest : public ClientTest {
protected:
    static Value Lua(const std::string& chunk) { return app::TarvexLuaEngine::Lua()->DoString(chunk); }

    void EnterGame() {
        Start();
        SetDrawing(false);
        ReachLogin();
        EnterCity();
        Lua("Player = GameDataManager.Instance");
    }

    void OpenBag() {
        Tap("menu_bag");
        WaitForScreen("StateBag");
        Settle();
    }
    void OpenSmithy() {
        Lua("ScreenViewMgr.Instance:NavTo('StateEquip')");
        WaitForScreen("StateEquip");
        Settle();
    }

    /// Taps, and waits for the server and for whatever slides or sparkles.
    void Do(const std::string& control) {
        Tap(control);
        Rest();
    }
    void Rest() {
        constexpr int kSlideFrames = 20;
        Grant("gold", 0);
        RunFrames(kSlideFrames);
        Settle();
    }

    /// The frontmost visible label with that text.
    static Ref<ui::UILabel> Label(const std::string& text) {
        return LabelIn(*ui::UIStage::Instance().GetUIAlertLayer()->FindBase(), text);
    }
    void TapText(const std::string& text) {
        WaitFor(text, [&] { return Label(text) != nullptr; });
        TapAt(PixelOf(*Label(text)));
        Rest();
    }

    void OpenHero(int templateId) {
        game::OpenHeroDetail(data::CurrentRole().GetHeroByTemplateId(templateId));
        Rest();
    }
    /// On the hero's page, a tap on a slot opens the card of the piece there, or else the list to choose one from.
    static constexpr const char *kHeadSlot = "cav_tou", *kClothesSlot = "cav_shi", *kShoeSlot = "cav_wu",
                                *kWeaponSlot = "cav_xie";

private:
    static Ref<ui::UILabel> LabelIn(const ui::DisplayNode& node, const std::string& text) {
        Ref<ui::UILabel> found;
        for (const auto& child : node.GetChildren()) {
            if (!child->Visible()) continue;
            if (const auto label = As<ui::UILabel>(child); label && label->Text() == text) found = label;
            if (const auto deeper = LabelIn(*child, text)) found = deeper;
        }
        return found;
    }
};

}  // namespace tarvex::test
