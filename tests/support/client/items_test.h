#pragma once

#include <fmt/format.h>

#include "app/lua/tarvex_lua_engine.h"
#include "support/client/client_test.h"
#include "ui/core/components/ui_label.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::test {

/// The whole client, for the bag and the smithy, whose cells are told apart by what they say.
class ItemsTest : public ClientTest {
protected:
    static Value Lua(const std::string& chunk) { return app::TarvexLuaEngine::Lua()->DoString(chunk); }

    void EnterGame(bool drawing = false) {
        Start();
        SetDrawing(drawing);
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

    /// Shows the list of what a hero could wear in the slot of a piece that the player owns, as `List`.
    void OpenChooseList(int hero, const std::string& pieceId) {
        Lua(fmt::format(R"(
            Host = VxUIFormBase()
            Host.IsFullScreen = false
            Host:AddOpacity()
            Host:LoadFromFile('/ui_edit/xml/tarvex/zhuangbei/centre.gui.xml', false)
            Host:Show(false)
            local kind, hero = Player.equipData:GetItemById('{}').equipView.type, Player.roleData:GetHeroByTemplateId({})
            List = EquipGengHuanList(true, function() Host:Close(false) end, nil, kind, hero, true)
            List.X = -430
            Host:AddChild(List))",
                        pieceId, hero));
        Settle();
    }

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
