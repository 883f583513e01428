/*
 * Describes one formation buff in a popup, which can also put a question to the player. The
 * constructors make sure that the buff has a design, and the setters only store values. `OnInit`
 * reads these to wire the buttons and to choose between the layouts with one and two buttons, so a
 * setter called later has no effect on the captions or the layout. `OnShow` fills in the buff's
 * own details.
 */
#include "game/toolkit/forms/common_formation_buff_ui.h"

#include "core/reflection/describe.h"
#include "core/reflection/describe_members.h"
#include "game/data/formation/formation_buff_item.h"
#include "game/data/tables/formation_tables.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/player/buff_display.h"

namespace tarvex::ui {
namespace {

using data::FormationBuffItem;

constexpr const char* kEffectStem = "tbh_zhenfaxiaoguo0";
constexpr float kEffectIndent = 6;

// Wraps a bare design with level and number 1, so that the popup can read it like an owned buff. A
// null design is let through, and the constructor that receives the result throws for it.
Ref<FormationBuffItem> AtFirstLevel(const Ref<data::FormationBuffConfig>& design) {
    const auto buff = MakeRef<FormationBuffItem>();
    buff->config = design;
    buff->info = MakeRef<data::FormationBuffView>();
    buff->info->level = 1;
    buff->info->num = 1;
    return buff;
}

}  // namespace

CommonFormationBuffUI::CommonFormationBuffUI(Ref<FormationBuffItem> buff)
    : Form("common/ui_common_zhenfajianjie", kPopup | kDimmed | kClosesOnOutsideTap), buff_(std::move(buff)) {
    // Tests the member, as the parameter has been moved from. `OnShow` relies on this and uses
    // `config` unchecked.
    if (!buff_ || !buff_->config) throw ArgumentException("The tables have no such formation buff");
}

CommonFormationBuffUI::CommonFormationBuffUI(const Ref<data::FormationBuffConfig>& design)
    : CommonFormationBuffUI(AtFirstLevel(design)) {}

void CommonFormationBuffUI::OnInit() {
    OnTap({"btn_guanbi", "btn_quxiao_2"}, [this] { Close(); });
    // The handler is copied, since it may close the popup.
    OnTap({"btn_queding", "btn_queding_2"}, [this] { onConfirm_ ? Action(onConfirm_)() : Close(); });
    if (!caption_.empty()) SetText("btn_queding", caption_);
    if (question_) SetMarkup("tbh_jianjie", *question_);
    // The two layouts exclude each other. An empty rich text still counts as a question, because
    // only its presence is tested.
    SetShown({"btn_queding", "tbx_jianjie"}, !question_);
    SetShown({"cav_2btn", "tbh_jianjie"}, question_.has_value());
    // The focus starts on whichever confirm button is visible.
    Focus().Row({"btn_queding_2", "btn_quxiao_2"}).MoveTo(question_ ? "btn_queding_2" : "btn_queding");
    // The move is relative, so running it again would indent the lines by another 6.
    for (const char* line : {"1", "2", "3", "4"}) MoveBy(Get(kEffectStem + std::string(line)), kEffectIndent, 0);
}

void CommonFormationBuffUI::OnShow() {
    Form::OnShow();
    const data::FormationBuffConfig& design = *buff_->config;
    const int level = buff_->info->level;
    SetText("lbl_zhenfaming", design.Name, BuffColor(design));
    SetText("lbl_duoshao", BuffQualityName(design), BuffColor(design));
    SetText("lbl_dengji02", level);
    SetText("tbx_jianjie", design.Desc);
    ShowBuffEffects(*this, kEffectStem,
                    DescribeBuffEffects(buff_->config, level, "f_effect_format_5", RankNames::Short));
    Put("cav_tupian", MakeRef<VxUIIcon88>())->SetItem(buff_);
}

void CommonFormationBuffUI::OnDispose() {
    // A script's handler may hold the popup.
    onConfirm_ = {};
    Form::OnDispose();
}

void CommonFormationBuffUI::Describe() {
    using T = CommonFormationBuffUI;
    Class<T, VxUIFormBase>("CommonFormationBuffUI") TARVEX_METHODS(T, SetSureHandler, SetButtonText, SetRichText)
        .Constructor<Ref<FormationBuffItem>>()
        .Constructor<const Ref<data::FormationBuffConfig>&>()
        .StaticProperty("selfVxUI", &KeyWindows::Newest<T>, &KeyWindows::SetNewest<T>);
}

}  // namespace tarvex::ui
