#pragma once

#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "support/client/client_campaign_test.h"
#include "support/client/shown_texts.h"

namespace tarvex::test {

/// The whole client in the city, with the hero detail form opened straight on one of its pages.
class HeroPages : public ClientCampaignTest {
protected:
    static constexpr int kGuanYu = 1001, kZhangFei = 1002, kHuaTuo = 1004, kZhugeLiang = 1005;

    void SetUp() override { EnterGame(); }

    static Ref<data::HeroData> Hero(int templateId) { return data::CurrentRole().GetHeroByTemplateId(templateId); }
    static int Power(int templateId) { return Hero(templateId)->heroView->compositeCombat; }
    /// The header draws it in pictures, and keeps it in a hidden label.
    static int ShownPower() {
        const ui::Controls header(Cast<ui::UICompment>(Find("cav_zhanlizhi")->Parent()));
        return std::stoi(header.Get<ui::UILabel>("lbl_zhanlizhi")->Text());
    }
    static int64_t Gold() { return data::CurrentRole().roleView->jinbi; }

    void Open(int templateId, int tab) {
        const auto opened = MakeRef<game::HeroInfoUI>(Hero(templateId), tab);
        opened->PageThroughOwnHeroes();
        opened->Show();
        form = opened;
        Rest();
    }
    /// Of a scroll pane's grid.
    static ui::Controls Cell(const std::string& pane, int row, int column = 0) {
        const auto cell = Cast<ui::UIScrollPan>(Find(pane))->GetGridAt(row, column);
        if (!cell) throw InvalidOperationException("The list has no such cell");
        return ui::Controls(Cast<ui::UICompment>(cell->GetChildAt(0)));
    }
    /// These two return when the server has answered.
    void Use(const std::string& button) {
        Tap(button);
        Rest();
    }
    void Use(const Ref<ui::UICompment>& button) {
        TapAt(PixelOf(*button));
        Rest();
    }
    void GiveKeys(std::initializer_list<engine::Key> keys) {
        for (const engine::Key key : keys) {
            form.Lock()->OnKeyUp(key);
            RunFrames();
        }
        Rest();
    }

    Weak<game::HeroInfoUI> form;
};

}  // namespace tarvex::test
