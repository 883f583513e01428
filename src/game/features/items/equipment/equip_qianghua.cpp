/*
 * Shows one piece's level, stars, main properties and the price of its next level, and sends the
 * server the request to raise it. The constructor draws everything through initData, which ends in
 * moneyChange, and a change of the player's gold runs moneyChange alone. A tap on either button
 * goes to Strengthen, whose reply is first stored in the shared piece and then drawn again from
 * it, with the levels gained as picture digits and an effect. The piece in equipData_ is the state
 * that all these steps read, so the drawing relies on the reply having been stored.
 */
#include <limits>

#include "app/util/string_utils.h"
#include "core/text/number_text.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/role_tables.h"
#include "game/features/items/equipment/equipment.h"
#include "game/features/items/equipment/piece_panel.h"
#include "game/navigation/tutorial_steps.h"
#include "game/session/services/equip_session.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/resting_button.h"

namespace tarvex::game {
namespace {

using app::StringUtils;
using data::CurrentRole;

constexpr const char* kStep = "GUIDE_INDEX_EQUIP_STRENGTH";
constexpr const char* kOnceButton = "btn_qianghua";
constexpr const char* kAutoButton = "btn_zidongqianghua";
constexpr uint32_t kCostColor = 0x663300FF;
constexpr int kStarSpacing = 5;
constexpr float kEffectScale = 2;
/// The frame of the effect at which the hammer is heard and the caption shows.
constexpr int kStrikeFrame = 11;
constexpr float kCaptionY = 180;
/// How far the outer digits step aside for a third.
constexpr float kDigitSpread = 10;

// One row of the layout for a main property: its caption, its present value, the arrow and the
// value at the next level. The member pointer picks the table column that holds the property's
// starting value.
struct PropertyLabels {
    const char *name, *now, *arrow, *next;
    int data::EquipConfig::* base;
};
// The order matters: initData pairs these rows by index with the list from MainProperty, so the
// first property is drawn in the first row and grows from Value1.
constexpr PropertyLabels kProperties[] = {
    {"lbl_wuli", "lbl_wuli01", "img_jiantou_wuli", "lbl_wuli02", &data::EquipConfig::Value1},
    {"lbl_zhili", "lbl_zhili01", "img_jiantou_zhili", "lbl_zhanli02", &data::EquipConfig::Value2}};

/// None when the table ends at the piece's level.
std::optional<int> NextLevelCost(const data::EquipsItemData& piece) {
    // The table is keyed by the level to be reached, so a piece at level 10 is priced by row 11.
    const auto row = EquipTables().strengthenMoneyMap.Get(piece.equipView->level + 1);
    if (!row) return std::nullopt;
    const std::array costs = {row->Money0PerLvl, row->Money1PerLvl, row->Money2PerLvl, row->Money3PerLvl,
                              row->Money4PerLvl};
    // The piece's quality is the index into the five prices. A quality outside them costs the
    // largest int, which shows as more than the player has instead of as free.
    return data::ElementOr(costs, piece.equipsConfig->qColorId, std::numeric_limits<int>::max());
}

/// Raises a piece's level for gold: by one, or as far as the server will go.
class EquipQianghua final : public PiecePanel {
public:
    // Throws through RequireWhole before any label is filled if the piece lacks its row or view.
    // The resting positions of the outer digits are read here, before ShowLevelsGained first moves
    // them.
    EquipQianghua(const Piece& equipData, ClickHandler equipXinxiHandler, const Ref<ui::UICompment>& fullScreenRoot,
                  ClickHandler guildCloseHandler)
        : PiecePanel("zhuangbei/ui_zhuangbei_zhuangbeiqianghua"),
          equipData_(RequireWhole(equipData)),
          equipXinxiHandler_(std::move(equipXinxiHandler)),
          guildCloseHandler_(std::move(guildCloseHandler)),
          leftDigitX_(Get("img_lw001")->X()),
          rightDigitX_(Get("img_lw002")->X()) {
        OnTap(kOnceButton, [this] { Strengthen(false); });
        OnTap(kAutoButton, [this] { Strengthen(true); });
        FlipFocusBetween(kAutoButton, kOnceButton);
        // The effect and its caption are hidden until PlayEffect; strike also takes a visible
        // caption as a sign that it has already run.
        SetShown({"img_tx", "cav_zbqhwz"}, false);
        initData();
        Follow(&data::RoleData::OnGoldChange, [this] { moneyChange(); });
        ShowStepIfDue(kStep, "pve_guide_equip_strength", fullScreenRoot);
    }

    void moneyChange() {
        const int64_t gold = CurrentRole().roleView->jinbi;
        const std::optional<int> cost = NextLevelCost(*equipData_);
        SetText("lbl_yongyou02", StringUtils::FormatMoney(gold));
        SetText("lbl_xuyao02", cost ? StringUtils::FormatMoney(*cost) : "");
        // At the end of the table there is no cost, so the label is empty and value_or(0) keeps it
        // from being marked as lacking.
        MarkLacking("lbl_xuyao02", gold < cost.value_or(0), kCostColor);
    }

    void Dispose() override {
        // Holds a reference to the panel, so that it outlives the base's Dispose and the handlers
        // can still be emptied afterwards. Emptying them releases whatever they captured.
        const auto keepAlive = Self();
        PiecePanel::Dispose();
        equipXinxiHandler_ = guildCloseHandler_ = {};
    }

private:
    void initData() {
        const data::EquipView& view = *equipData_->equipView;
        // The bound is twice the highest role level, worked out in 64 bits so that doubling cannot
        // overflow. At the bound the arrows and the next values are hidden.
        const bool canRise = view.level < 2 * int64_t{MaxRoleLevel()};
        ShowStars(view.star, 1, kStarSpacing);
        SetText("lbl_dengji01", view.level);
        SetText("lbl_dengji02", view.level + 1);
        SetShown({"img_jiantou", "lbl_dengji02"}, canRise);

        const auto properties = equipData_->MainProperty();
        // A row for which the piece has no property gets a null pointer from ElementOr, is hidden
        // and is then skipped before anything is read through it.
        for (int i = 0; const PropertyLabels& labels : kProperties) {
            const auto property = data::ElementOr(properties, i++, {});
            SetShown({labels.name, labels.now}, property != nullptr);
            SetShown(labels.next, property && canRise);
            ui::ShowPart(Find(labels.arrow), property && canRise);
            if (!property) continue;
            const int64_t base = (*equipData_->equipsConfig).*labels.base;
            SetText(labels.name, PropertyCaption(NameOfProperty(*property), "　"));
            SetText(labels.now, ValueOfProperty(*property));
            // Level 1 has the bare base value, so the next level adds the growth as often as the
            // present level counts. With base 100, growth 2.5 and level 10, the value for level 11
            // is 100 + 25 = 125.
            SetText(labels.next, base + ToInt(property->grow * static_cast<float>(view.level)));
        }
        moneyChange();
    }

    void Strengthen(bool automatic) {
        // Kept from before the request, because the reply replaces the level and the gain is the
        // difference: 12 before and 15 after show as 3.
        const int before = equipData_->equipView->level;
        const auto caps = CurrentRole().GetRoleLevelUpConfig(CurrentRole().roleView->level);
        // This cap depends on the player's own role level and stops both buttons. Without a
        // configuration for that level the request is sent all the same.
        if (caps && before >= caps->StrengMax) return ui::Toast(EQUIP, "equip_strenth_max");

        // Captures the piece and not the panel, so storing the reply needs nothing of the panel.
        const auto keep = [piece = equipData_](const Ref<protocol::ItemView>& reply) {
            data::CurrentEquips().Improve(piece, MakeRef<data::EquipView>(reply));
        };
        const auto show = [this, before, automatic] {
            initData();
            ShowLevelsGained(equipData_->equipView->level - before);
            PlayEffect(automatic);
            if (automatic) ui::LetRest(Get(kAutoButton));
            // This stays last because the handler may close the panel.
            Tell(equipXinxiHandler_, Get(automatic ? kAutoButton : kOnceButton));
        };
        const auto send = automatic ? &rpc::EquipSession::levelupAuto : &rpc::EquipSession::levelup;
        send(equipData_->equipView->id, OnReply(keep, show));
    }

    /// One digit has the middle image, two the outer ones, and three all.
    void ShowLevelsGained(int gain) {
        constexpr int kMostShown = 999;
        // Without a gain the digit images stay as they were.
        if (gain <= 0) return;
        // Larger gains are shown as 999, as there are images for three digits at most.
        const std::string digits = NumberText(std::min(gain, kMostShown));
        const auto show = [this](std::string_view image, bool shown, char digit) {
            SetShown(image, shown);
            SetPicture(image, "/numtv/", std::string("ui_bdxt_zfsj_sz") + digit);
        };
        show("img_lw001", digits.size() > 1, digits.front());
        // For "7" the index is 0 and only this image shows. For "42" it is hidden between the
        // outer 4 and 2. For "135" the index is 1, which gives the 3 in the middle.
        show("img_yw", digits.size() != 2, digits[digits.size() / 2]);
        show("img_lw002", digits.size() > 1, digits.back());
        const float spread = digits.size() > 2 ? kDigitSpread : 0;
        // Counted from the stored positions and not the current ones, so the spread does not add
        // up over several gains and shorter numbers move back.
        Get("img_lw001")->SetX(leftDigitX_ - spread);
        Get("img_lw002")->SetX(rightDigitX_ + spread);
    }

    void PlayEffect(bool automatic) {
        const auto strike = [this] {
            // Keeps the sound and the caption to one time for each run of the effect.
            if (IsShown("cav_zbqhwz")) return;
            PlayInterfaceSound("ui_zhuangbeiqianghua");
            Get("cav_zbqhwz")->SetY(kCaptionY);
            SetShown("cav_zbqhwz", true);
        };
        const auto end = [this, automatic] {
            SetUsable(kOnceButton, true);
            SetShown({"img_tx", "cav_zbqhwz"}, false);
            if (automatic && IsStepDue(kStep)) Close();
        };
        SetUsable(kOnceButton, false);
        // Hiding the caption first lets strike act again if the last run left it visible.
        SetShown("cav_zbqhwz", false);
        const auto effect = Get<ui::UEImageBox>("img_tx");
        effect->SetVisible(true);
        ui::ScaleEvenly(*effect, kEffectScale);
        effect->PlayAnimate(0, 1, WhileOpen(end), kStrikeFrame, WhileOpen(strike));
    }

    void OnClosed(bool slid) override {
        // The step is tested here before the next line completes it.
        if (slid && IsStepDue(kStep)) Tell(guildCloseHandler_, Get(kAutoButton));
        CompleteStepIfDue(kStep);
    }

    Piece equipData_;
    ClickHandler equipXinxiHandler_;  ///< After each success.
    ClickHandler guildCloseHandler_;  ///< As it slides out during the tutorial.
    float leftDigitX_, rightDigitX_;
};

}  // namespace

// The argument types must match the constructor's order, because scripts build the panel through
// this description. Show and Close are added by DescribePanel.
void DescribeStrengthening() {
    DescribePanel(Class<EquipQianghua, ui::DisplayNode>("EquipQianghua"))
        .Constructor<const Piece&, ClickHandler, const Ref<ui::UICompment>&, ClickHandler>()
        .Method("moneyChange", &EquipQianghua::moneyChange);
}

}  // namespace tarvex::game
