/*
 * Runs the loading form. setProgress only sets a target and a speed, and Update moves the bar, the
 * percentage and the glow towards it frame by frame. Tips arrive as markup, in which emoticons
 * work once OnInit has registered them. A ranking is shown whole or not at all: its list is
 * checked before the first element changes, and Lua scripts supply the heads and the name colours.
 */
#include "game/shell/login/loading_ui.h"

#include "app/lua/tarvex_lua_engine.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/texts.h"
#include "game/protocol/pvp_records.h"
#include "game/shell/boot/tips.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "platform/lua/lua_state.h"
#include "ui/core/editor/elements.h"
#include "ui/core/text/rich_text_layer.h"
#include "ui/render/stage/tarvex_ui_editor.h"

namespace tarvex::game {
namespace {

using protocol::LoadingRankType;

/// The bar covers any distance in the inverse of this, in seconds.
constexpr float kGlideRate = 3;
/// A longer frame counts as this long, so that the glide is seen.
constexpr float kLongestStep = 1.0f / 15;
/// How far the glow reaches beyond the bar's head.
constexpr float kGlowLead = 25;
constexpr int kRanksShown = 3;

}  // namespace

void LoadingUI::Describe() {
    using T = LoadingUI;
    Class<T, VxUIFormBase>("LoadingUI")
        .Method("setProgress", &T::setProgress)
        .Method("SetTips", &T::SetTips)
        .Method("showRankInfo", &T::showRankInfo);
}

void LoadingUI::OnInit() {
    Get("scl_jindutiao")->SetEnable(false);
    ui::TarvexUIEditor& editor = ui::TarvexUIEditor::Instance();
    if (const auto emoticons = editor.CpjEmotion())
        Get<ui::UITextBoxBase>("tbx_tips")->RichTextLayer()->AddResource(editor.XmlPathEmotion, emoticons);
}

void LoadingUI::OnClose() {
    Form::OnClose();
    if (const auto& role = data::GameDataManager::Instance().roleData) role->showRankList.Clear();
}

void LoadingUI::setProgress(float progress) {
    // Clamping would let a NaN through, so it is turned into 0 first.
    targetProgress_ = std::isnan(progress) ? 0 : std::clamp(progress, 0.0f, 1.0f);
    // From 0.2 to 0.8 the speed is 1.8 a second, which takes a third of a second. For a lower
    // target the speed is 0, and the minimum in Update puts the bar there at once.
    speedMove_ = std::max(targetProgress_ - currentProgress_, 0.0f) * kGlideRate;
}

void LoadingUI::Update(float deltaTime) {
    Form::Update(deltaTime);
    if (!IsOpen()) return;
    // With the step capped at 1/15 of a second, one frame covers at most a fifth of the distance,
    // however long loading blocked the frame before.
    currentProgress_ = std::min(currentProgress_ + std::min(deltaTime, kLongestStep) * speedMove_, targetProgress_);
    Get<ui::UIGauge>("gag_jindu")->SetPercent(currentProgress_);
    SetText("lbl_progress", PercentText(currentProgress_));
    const auto glow = Get("img_faguang");
    // With a bar 400 wide, a glow 60 wide and half the progress, x is 200 - 60 + 25 = 165, so the
    // glow ends at 225, 25 beyond the bar's head.
    glow->SetX(Get("cav_progress")->Width() * currentProgress_ - glow->Width() + kGlowLead);
}

void LoadingUI::SetTips(const std::string& text) {
    if (IsOpen()) SetMarkup("tbx_tips", text, ui::RichTextAnchor::taCENTER);
}

void LoadingUI::ShowRankTitles(int type) {
    constexpr int kFaction = static_cast<int>(LoadingRankType::LoadingRankFaction);
    if (type < 0 || type > kFaction) return;
    // Both texts are lists parted by '~' and indexed by the type, so their order has to follow the
    // enum.
    const std::vector<std::string> names = Split(Msg(ROLE, "rank_name"), '~'),
                                   titles = Split(Msg(ROLE, "rank_title"), '~');
    SetText("lbl_biaoti01", ReplaceAll(Msg(ROLE, "rank_name_all"), "{0}", At(names, type)));
    SetText("lbl_zi03", At(titles, type));
    if (type == kFaction) SetText("lbl_zi02", Msg(ROLE, "guild_name"));
}

void LoadingUI::showRankInfo(const Ref<protocol::LoadingRankList>& list) {
    if (!list || Count(list->LoadingRank) < kRanksShown) return;
    const auto top = std::span(list->LoadingRank).first(kRanksShown);
    // A null entry among the first three refuses the list as well, since the loop below
    // dereferences each.
    if (std::ranges::count(top, nullptr) > 0) return;
    ShowRankTitles(static_cast<int>(list->type));

    const Ref<lua::LuaState> scripts = app::TarvexLuaEngine::Lua();
    const Ref<lua::LuaTable> heads = lua::AsTable(scripts->Require("script.common.HeroHead44"));
    const char* show = list->type == LoadingRankType::LoadingRankFaction ? "ShowFactionHead" : "Show";
    // The places count from 1 because the elements' names end in 1, 2 and 3.
    for (int place = 1; const auto& entry : top) {
        const std::string number = NumberText(place++);
        const Value head =
            heads->CallFunction(show, std::array<Value, 3>{heads->CallFunction("new"), entry->vipLevel, entry->icon});
        Get("cav_touxiang" + number)->AddChild(head.As<Ref<ui::DisplayNode>>());

        const std::string color = scripts->GetFunction("GetVipColor")->Call({entry->vipLevel}).ToString();
        SetText("lbl_ming" + number, entry->roleName, ui::UIUtils::ParseColorRGBAFromHtml(color));
        SetText("lbl_shu" + number, entry->showThing);
    }
    // Comes last, so the panel appears with its three places filled.
    SetShown("cav_top", true);
}

}  // namespace tarvex::game
