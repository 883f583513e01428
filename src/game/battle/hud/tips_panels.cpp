/*
 * Fills and animates the passing texts and icons of a battle. A caller obtains a panel and then
 * sets it up; from there its tweens run by themselves, and the end of one of them clears the
 * content away. Loot icons and kill notices are made anew and destroy themselves, while the word
 * panel and the number panel are reused: the one hides, the other stays and copies its label for
 * each number. A setup that can't show its content destroys or hides the panel.
 */
#include "game/battle/hud/tips_panels.h"

#include "app/sound/music_mgr.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_fields.h"
#include "core/text/number_text.h"
#include "game/battle/hud/heads.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/battle/modes/signal_slot.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/props_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/protocol/role_records.h"
#include "game/toolkit/scene/widget_pictures.h"
#include "platform/tween/tween.h"

namespace tarvex::battle {
namespace {

using engine::Vec3;
using ui::WidgetPictures;

constexpr const char* kLootSound = "/res/tarvex/sound/common/ui_shibaoxiang.assetBundles";
constexpr float kLootScale = 2;
// In seconds. It pops up, waits until the delay is over, and then shrinks as it flies.
constexpr float kLootPop = 0.2f, kLootDelay = 0.3f, kLootFlight = 0.5f, kLootShrink = 1, kLootLinger = 0.1f;

constexpr float kNoticeStartX = -270;
constexpr float kWordSeconds = 1;
constexpr Vec3 kNumberRise{0, 150, 0};

tween::Options EasedOut(float seconds, float delay) {
    tween::Options options;
    options.time = seconds;
    options.delay = delay;
    options.ease = tween::Ease::OutQuad;
    options.local = true;
    return options;
}

}  // namespace

void DescribeTipsPanels() {
    using ui::WgtExtraWidget;
    Class<PanelLootItem, WgtExtraWidget>("PanelLootItem").Field("btnLootItem", &PanelLootItem::btnLootItem);
    // The extra parentheses keep the comma between the template arguments from splitting the
    // macro's first argument in two.
    TARVEX_WITH_FIELDS((Class<PanelTips, WgtExtraWidget>("PanelTips")), PanelTips, labTips, texKillerIcon, twenAlpha,
                       twenPos);
    TARVEX_WITH_FIELDS((Class<PanelWorldTips, WgtExtraWidget>("PanelWorldTips")), PanelWorldTips, labTips, twenAlpha);
    Class<HitHPPanel, WgtExtraWidget>("HitHPPanel").Field("labTemplate", &HitHPPanel::labTemplate);
}

// ---- PanelLootItem

void PanelLootItem::setup(Vec3 position, const Ref<protocol::ItemView>& itemView) {
    if (!itemView) return GetEntity().Destroy();
    app::MusicMgr::Instance().PlayEffectMusic(kLootSound);
    const auto drop = data::PveConfigManager::Instance().GetDropItemInfo(itemView->templateId);
    if (!drop) {
        EngineLog::Error("can't find Item by itemView.templateId= " + itemView->templateId);
        return GetEntity().Destroy();
    }
    const std::string frame = data::QualityMapConfigManager::Instance().GetQualityColorName(drop->quality);
    ShowHead(*btnLootItem, {drop->IconParsed(), frame, {}});
    const auto kindMark = drop->PropTypeImage();
    // The frame's picture gives way to the mark of the item's kind, and the frame is hidden when
    // there is no such mark.
    if (kindMark) WidgetPictures::SetWgtTexture(btnLootItem->headFrame.Get(), kindMark);
    ui::ShowPart(btnLootItem->headFrame, kindMark != nullptr);
    btnLootItem->setText(itemView->num > 1 ? NumberText(itemView->num) : "");
    FlyFrom(position);
}

void PanelLootItem::FlyFrom(Vec3 position) {
    engine::Entity& entity = GetEntity();
    entity.SetLocalPosition(position);
    entity.SetLocalScale(Vec3(kLootScale));
    // Grows from nothing to the scale just set. Timed from here, the pop ends at 0.2 s, the flight
    // runs from 0.3 to 0.8 s, and the shrinking would last until 1.3 s, but oncomplete ends the
    // icon at about 0.9 s.
    tween::ScaleFrom(entity, Vec3(0), EasedOut(kLootPop, 0));
    tween::Options flight = EasedOut(kLootFlight, kLootDelay);
    flight.onComplete = [this] { oncomplete(); };
    tween::MoveTo(entity, BattleStage::Instance().finalWgtPosition, std::move(flight));
    tween::ScaleTo(entity, Vec3(0), EasedOut(kLootShrink, kLootDelay));
}

void PanelLootItem::oncomplete() {
    GetEntity().Destroy(kLootLinger);
    SignalSlot::ExcCollectDropItem();
}

// ---- PanelTips

void PanelTips::starting() {
    WgtExtraPanel::starting();
    twenAlpha->Finished.Add([this] { GetEntity().Destroy(); });
}

void PanelTips::setup(const std::string& tips, int killerID) {
    const auto battle = BattleMgr::Instance().clientBattle;
    const auto killer = battle ? battle->GetTarvexUnit(killerID) : nullptr;
    if (!killer) Debuger::Log("TarvexUnit killerUnit is null . ");
    const auto show = [&] {
        // Replaces just the x of the start; y and z stay as the template has them.
        twenPos->From.x = kNoticeStartX;
        twenPos->Restart();
        CoverEarlierNotices();
        labTips->Text = tips;
        WidgetPictures::SetWgtTexture(texKillerIcon.Get(), killer->IconImage());
    };
    // Without a killer the short circuit skips `show`, which reads the killer's picture; a failure
    // inside it clears the notice away as well.
    if (!killer || !CatchAndLog("PanelTips.setup", show)) GetEntity().Destroy();
}

void PanelTips::CoverEarlierNotices() const {
    const auto depthOf = [](const PanelTips& notice) -> int& {
        return Require(notice.GetEntity().Get<widgets::Panel>()).Depth;
    };
    for (const PanelTips* other : Require(GetEntity().Parent()).GetAllInTree<PanelTips>()) {
        // Raises this notice above the others under the same parent: from depth 5, with others at
        // 5 and 7, it goes to 6 and then to 8.
        if (other != this) depthOf(*this) = std::max(depthOf(*this), depthOf(*other) + 1);
    }
}

// ---- PanelWorldTips

void PanelWorldTips::starting() {
    WgtExtraPanel::starting();
    // The panel is reused, so it is hidden and not destroyed.
    twenAlpha->Finished.Add([] { Hide(); });
}

void PanelWorldTips::setup(const std::string& tips, Vec3 position) {
    const auto show = [&] {
        labTips->GetEntity().SetLocalPosition(position);
        labTips->Text = tips;
        twenAlpha->Delay = kWordSeconds;
        twenAlpha->Restart();
    };
    if (!CatchAndLog("PanelWorldTips.setup", show)) Hide();
}

// ---- HitHPPanel

void HitHPPanel::starting() {
    WgtExtraPanel::starting();
    ui::ShowPart(labTemplate, false);
}

void HitHPPanel::showHitHpNum(Vec3 begin, int hitHP, const std::string& name) {
    if (!labTemplate) return;
    const engine::Entity& model = labTemplate->GetEntity();
    engine::Entity& number = model.Clone(model.Parent());
    number.SetName(name);
    // The template is hidden, so its copy has to be switched on.
    number.SetActive(true);
    number.SetLocalPosition(begin);
    Require(number.Get<widgets::Label>()).Text = NumberText(hitHP);
    if (auto* rise = number.Get<widgets::PositionTween>()) {
        // Both ends are set anew, since the copy carries the template's: a number that begins at
        // (10, 20, 0) rises to (10, 170, 0).
        rise->From = begin;
        rise->To = begin + kNumberRise;
        rise->Finished.Add([&number] { number.Destroy(); });
        rise->Restart();
    }
}

}  // namespace tarvex::battle
