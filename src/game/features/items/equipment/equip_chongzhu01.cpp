/*
 * Runs the panel that reforges one piece of equipment. Reforge checks the material and the present
 * growth, then sends the request. Of its two callbacks one stores the reply in the role's
 * equipment, and the other keeps the former values in oldEquip_, redraws through initData and
 * plays the effect. ShowChange sets old against new, while ShowGrowth places the rate within the
 * range of the piece's star. DescribeReforging registers the class with its constructor and its
 * static field.
 */
#include <algorithm>

#include "app/util/string_utils.h"
#include "core/text/number_text.h"
#include "core/util/restart.h"
#include "game/features/items/equipment/equipment.h"
#include "game/features/items/equipment/piece_panel.h"
#include "game/navigation/tutorial_steps.h"
#include "game/session/services/equip_session.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/icons/item_icons.h"

namespace tarvex::game {
namespace {

using app::StringUtils;
using protocol::GrowableProperty;

constexpr const char* kStep = "GUIDE_INDEX_EQUIP_JIA_BTN";
// GrowthRange and the numbered controls are made for two properties, so a third takes more than a
// new number here.
constexpr int kPropertiesShown = 2;
constexpr float kStarScale = 0.9f, kIconScale = 0.85f;
/// Added to every gauge, so that even the worst growth shows.
constexpr float kLeastFill = 0.1f;

/// The lowest and the highest growth that the piece's star allows a main property.
std::array<float, 2> GrowthRange(const data::EquipsItemData& piece, int index) {
    using Tables = data::EquipConfigManager;
    const auto range = index == 0 ? &Tables::GetProp1GrowupByStar : &Tables::GetProp2GrowupByStar;
    return range(piece.equipsConfig, piece.equipView->star);
}

bool GrowsAtItsBest(const data::EquipsItemData& piece) {
    const auto properties = piece.MainProperty();
    // A piece without main properties, or with more than two, does not count as being at its best,
    // so Reforge goes on. The check also keeps the index within the two ranges that GrowthRange
    // has.
    if (properties.empty() || Count(properties) > kPropertiesShown) return false;
    int index = 0;
    return std::ranges::all_of(properties,
                               [&](const auto& property) { return property->grow >= GrowthRange(piece, index++)[1]; });
}

/// The controls of a main property are numbered from "01".
std::string Numbered(const std::string& stem, int index, const char* suffix = "") {
    // Index 1 with the stem "lbl_zhi" and the suffix "02" gives "lbl_zhi0202". The fixed zero
    // suits indexes up to 8.
    return stem + "0" + NumberText(index + 1) + suffix;
}

/// Trades material for new growth rates of a piece's main properties, and shows how the values have changed.
class EquipChongzhu01 final : public PiecePanel {
public:
    /// The template whose icon stands for the material.
    static inline std::string REBUILD_MATERIAL = "ref";

    // chongzhuConfig_ is looked up through equipData_, so equipData_ has to stay declared before
    // it.
    EquipChongzhu01(ClickHandler btnStatushandler, ClickHandler equipXinxiHandler, const Piece& equipData)
        : PiecePanel("zhuangbei/ui_zhuangbei_zhuangbeichongzhu"),
          btnStatushandler_(std::move(btnStatushandler)),
          equipXinxiHandler_(std::move(equipXinxiHandler)),
          equipData_(RequireWhole(equipData)),
          chongzhuConfig_(EquipTables().chongzhuMap.Get(equipData_->equipsConfig->qColorId)) {
        OnTap("btn_chongzhu", [this] { Reforge(); });
        OnTap("btn_return", [this] { OnEscape(); });
        FlipFocusBetween("btn_chongzhu", "btn_return");
        SetShown({"img_success", "img_tx"}, false);
        ShowMaterialIcon();
        Watch(&data::ItemData::itemChanged, [this] { ShowMaterialCount(); });
        initData();
    }

    void Dispose() override {
        // Emptying the handlers can release whatever they hold, perhaps the panel's last
        // reference, and keepAlive outlasts that.
        const auto keepAlive = Self();
        PiecePanel::Dispose();
        btnStatushandler_ = equipXinxiHandler_ = {};
    }

private:
    void initData() {
        ShowStars(equipData_->equipView->star, kStarScale, 0);
        const auto properties = equipData_->MainProperty();
        for (int i = 0; i < kPropertiesShown; ++i) {
            // Past the end this is the empty default, which hides the slot.
            const auto property = data::ElementOr(properties, i, {});
            ui::ShowPart(Find(Numbered("cav_zhushuxing", i)), property != nullptr);
            SetShown(Numbered("cav_chengzhang", i), property != nullptr);
            if (!property) continue;
            SetText(Numbered("lbl_zhushuxing", i), PropertyCaption(NameOfProperty(*property), "　　"));
            SetText(Numbered("lbl_zhi", i, "01"), ValueOfProperty(*property));
            ShowChange(*property, i);
            ShowGrowth(*property, i);
        }
        // With a single property, the growth display moves to the height of the hidden second
        // property.
        if (properties.size() == 1) Get("cav_chengzhang01")->SetY(Get("cav_zhushuxing02")->Y());
        // Pointed out only when a tap would get past the check for material.
        if (HasMaterial()) ShowStepIfDue(kStep, "equip_rebuild_rebuild", root, kStep);
    }

    // Without an earlier value the change is 0, and both arrow and amount stay hidden. When 500
    // falls to 480 the change is -20: the label shows 20, and the picture alone tells the
    // direction. An unchanged value hides the amount but still has a picture of its own for the
    // arrow.
    void ShowChange(const GrowableProperty& property, int index) {
        const auto old = data::ElementOr(equipData_->MainProperty(oldEquip_), index, {});
        const int64_t change = old ? int64_t{property.value} - old->value : 0;
        const std::string arrow = Numbered("img_jiantou", index), amount = Numbered("lbl_zhi", index, "02");
        // At level 1 the growth adds nothing yet.
        SetShown(arrow, old && equipData_->equipView->level != 1);
        SetShown(amount, change != 0);
        SetText(amount, std::abs(change));
        if (change == 0) {
            SetPicture(arrow, "/common/", "ui_common_ping");
        } else {
            SetPicture(arrow, "/commontv/", change > 0 ? "ui_common_jiantou_hong" : "ui_common_jiantou_lv");
        }
    }

    void ShowGrowth(const GrowableProperty& property, int index) {
        const auto [low, high] = GrowthRange(*equipData_, index);
        SetText(Numbered("lbl_chengzhang", index), "  " + NameOfProperty(property) + Msg(EQUIP, "equip_grow") + "：");
        SetText(Numbered("lbl_chengzhangzhi", index, "01"), NumberText(low));
        SetText(Numbered("lbl_chengzhangzhi", index, "02"), NumberText(high));

        // Equal bounds count as a full share, which avoids dividing by zero.
        const float share = high > low ? (property.grow - low) / (high - low) : 1;
        const auto gauge = Get<ui::UEGauge>(Numbered("gag_chengzhang", index));
        gauge->SetShowText(true);
        gauge->SetText(NumberText(property.grow));
        // In a range from 2 to 4, a growth of 3 fills 0.5 + 0.1 = 0.6, while 4 would give 1.1 and
        // is cut to 1. Growth below the range still fills 0.1.
        gauge->SetPercent(std::min(1.0f, std::max(0.0f, share) + kLeastFill));
    }

    // ---- The material ----

    int MaterialHeld() const {
        const Stack stack =
            chongzhuConfig_ ? data::CurrentItems().GetItemByTemplateId(chongzhuConfig_->ItemID) : nullptr;
        return stack ? stack->itemView->num : 0;
    }
    // False without a config row, so Reforge turns such a piece away with the toast for missing
    // material.
    bool HasMaterial() const { return chongzhuConfig_ && MaterialHeld() >= chongzhuConfig_->Num; }

    // The icon goes by REBUILD_MATERIAL, while the count and the cost go by the row in
    // chongzhuConfig_.
    void ShowMaterialIcon() {
        const auto row = PropsTables().GetPropsTemplateByTemplateId(REBUILD_MATERIAL);
        if (!row) return;
        Get("cav_jinglianshi")->RemoveAllChildren(true);
        const auto icon = Put("cav_jinglianshi", MakeRef<ui::VxUIIcon88>());
        ui::ScaleEvenly(*icon, kIconScale);
        icon->SetItem(MakeRef<data::PropsItemData>(row, nullptr));
        icon->SetHeadQualityImg(row->ColorId, 0, 0);
    }

    void ShowMaterialCount() {
        SetText("lbl_xuyao02", chongzhuConfig_ ? StringUtils::FormatMoney(chongzhuConfig_->Num) : "");
        SetText("lbl_yongyou02", StringUtils::FormatMoney(MaterialHeld()));
        MarkLacking("lbl_xuyao02", !HasMaterial());
    }

    // ---- Reforging ----

    void Reforge() {
        if (!HasMaterial()) return ui::Toast(EQUIP, "equip_rebuild_tip_item_miss");
        if (GrowsAtItsBest(*equipData_)) return ui::Toast(EQUIP, "equip_rebuild_tip_props_full");
        // Comes after both checks, so that a refused tap does not complete the tutorial step.
        CompleteStepIfDue(kStep);
        // Holds the piece and not the panel, so storing the result does not depend on the panel.
        const auto keep = [piece = equipData_](const Ref<protocol::ItemView>& reply) {
            data::CurrentEquips().Improve(piece, MakeRef<data::EquipView>(reply));
        };
        // The copy is taken now, before the reply changes the piece. oldEquip_ must be set before
        // initData, as ShowChange compares with it.
        const auto show = [this, before = equipData_->equipViewCopy()] {
            oldEquip_ = before;
            initData();
            PlayEffect();
            Tell(equipXinxiHandler_, Get("btn_chongzhu"));
        };
        rpc::EquipSession::rebuild(equipData_->equipView->id, OnReply(keep, show));
    }

    void PlayEffect() {
        const auto setPlaying = [this](bool playing) {
            SetUsable("btn_chongzhu", !playing);
            SetShown({"img_success", "img_tx"}, playing);
        };
        PlayInterfaceSound("ui_chongzhu");
        setPlaying(true);
        // setPlaying holds a bare pointer to the panel, so WhileOpen has to keep the end of the
        // animation from using it after closing.
        Get<ui::UEImageBox>("img_tx")->PlayAnimate(0, 1, WhileOpen([setPlaying] { setPlaying(false); }));
    }

    void OnEscape() override {
        // Told before closing, since Dispose empties the handler.
        Tell(btnStatushandler_, Get("btn_return"));
        Close();
    }

    ClickHandler btnStatushandler_;   ///< Before the player closes it.
    ClickHandler equipXinxiHandler_;  ///< After each success.
    Piece equipData_;
    Ref<data::EquipsChongzhuConfig> chongzhuConfig_;  ///< Empty for a quality that cannot be reforged.
    Ref<data::EquipView> oldEquip_;                   ///< As it was before the last reforging.
};

}  // namespace

void DescribeReforging() {
    // The static can be changed and lives as long as the process, so without the reset a changed
    // name would carry over.
    ResetAtRestart<EquipChongzhu01::REBUILD_MATERIAL>();
    DescribePanel(Class<EquipChongzhu01, ui::DisplayNode>("EquipChongzhu01"))
        .Constructor<ClickHandler, ClickHandler, const Piece&>()
        .StaticField("REBUILD_MATERIAL", &EquipChongzhu01::REBUILD_MATERIAL);
}

}  // namespace tarvex::game
