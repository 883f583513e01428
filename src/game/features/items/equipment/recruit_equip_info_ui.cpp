/*
 * Builds a card that describes a piece, with its name, slot, level, power, properties and their
 * growth. Both constructors end in Init, which loads the tree, connects the button and fills the
 * labels from equipData_. The lines are packed upwards, so a piece with fewer properties has its
 * growth text higher. The tree and the object share the button's handler through func_, and either
 * may go first.
 */
#include "core/text/number_text.h"
#include "game/features/items/equipment/equipment.h"
#include "game/features/items/equipment/piece_panel.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/icons/tip_cards.h"

namespace tarvex::game {
namespace {

using ui::Controls;

/// The lines on which the properties and then their growth stand.
constexpr float PROPS_Y[] = {122, 154, 186, 218, 250};
// Two main and two secondary lines and one for the growth make up the five positions in PROPS_Y.
constexpr size_t kMostOfAKind = 2;

/// Fills up to two pairs of labels, "<stem>02" and "03", and "04" and "05", on the lines from `line` on.
void ShowProperties(const Controls& panel, const std::string& stem, const auto& properties, size_t line) {
    // The first pass fills "02" and "03", the second "04" and "05". A pair without a property is
    // hidden but still placed, and properties past the second are not shown.
    for (size_t i = 0; i < kMostOfAKind; ++i) {
        const std::string name = stem + "0" + NumberText(2 * i + 2), value = stem + "0" + NumberText(2 * i + 3);
        panel.SetShown({name, value}, i < properties.size());
        panel.Get(name)->SetY(PROPS_Y[line + i]);
        panel.Get(value)->SetY(PROPS_Y[line + i]);
        if (i >= properties.size()) continue;
        panel.SetText(name, NameOfProperty(*properties[i]));
        panel.SetText(value, "+ " + ValueOfProperty(*properties[i]), kGainColor);
        ui::VxUIExt::AjustLabelPos(*panel.Get<ui::UELabel>(name), *panel.Get(value));
    }
}

/// Describes a piece that has just been drawn, or previews a row. It is only a tree: the script adds `root`, which is
/// centred on its parent's origin, where it likes.
class RecruitEquipInfoUI final : public Object {
public:
    Ref<ui::UICompment> root;

    explicit RecruitEquipInfoUI(const Piece& piece) : equipData_(RequireWhole(piece)) { Init(); }
    // Turns the row into a preview and passes it on, so it takes the same check and the same Init.
    explicit RecruitEquipInfoUI(const Ref<data::EquipConfig>& row) : RecruitEquipInfoUI(PreviewOf(row)) {}

    // Each call loads a new tree and puts it in `root`. The handler set by SetSureHandler carries
    // over, since func_ stays the same.
    void Init() {
        const Controls panel = Controls::Load("chouka/ui_chouka_huodezhuangbei");
        root = panel.Root();
        root->SetLocation(-root->Width() / 2, -root->Height() / 2);
        // The tree may outlive this object, so the two share the handler.
        panel.OnTap("btn_queding", [func = func_] {
            // Runs a copy, because the handler may dispose of the tree, which empties the shared
            // one while it is still running.
            if (const Controls::Action handler = *func) handler();
        });
        // Releases what the handler captured as soon as the tree goes, even if this object lives
        // on.
        root->OnDisposed.Add([func = func_] { *func = {}; });
        ShowHead(panel);
        ShowLines(panel);
    }

    // Writes through the shared reference, so it works although the button was connected earlier,
    // in Init.
    void SetSureHandler(Controls::Action func) { *func_ = std::move(func); }

    void Close() {
        // The local reference keeps the tree alive through the call. A tree that was never added
        // has no parent to leave and is disposed of directly.
        if (const auto tree = root) tree->Parent() ? tree->RemoveFromParent(true) : tree->Dispose();
    }

private:
    void ShowHead(const Controls& panel) const {
        const data::EquipConfig& row = *equipData_->equipsConfig;
        const data::EquipView& view = *equipData_->equipView;
        panel.Put("cav_zhuangbei", MakeRef<ui::VxUIIcon108>())->SetItem(equipData_);
        // Level 5 adds "(+5)", while level 1 and the level 0 of a preview show the bare name.
        panel.SetText("lbl_zhuangbeiming", view.level > 1 ? row.Name + "(+" + NumberText(view.level) + ")" : row.Name,
                      ui::QualityTextColor(row.qColorId));
        panel.SetText("lbl_leixing02", SlotName(row.EquipID));
        panel.SetText("lbl_dengji02", std::max(view.level, 1));
        panel.SetText("lbl_zhandouli02",
                      view.battlePower == 0 ? Msg(EQUIP, "equip_score_unkown") : NumberText(view.battlePower));
        panel.SetText("tbx_jianjie", row.Desc);
    }

    void ShowLines(const Controls& panel) const {
        const auto main = equipData_->MainProperty();
        const auto second = equipData_->SecondProperty();
        const auto linesOf = [](const auto& list) { return std::clamp<size_t>(list.size(), 1, kMostOfAKind); };
        ShowProperties(panel, "lbl_zhushuxing", main, 0);
        ShowProperties(panel, "lbl_fushuxing", second, linesOf(main));
        panel.Get("lbl_fushuxing01")->SetY(PROPS_Y[linesOf(main)]);
        if (second.empty()) {
            panel.SetText("lbl_fushuxing02", Msg(EQUIP, "equip_none_text"));
            // Has to follow ShowProperties, which hid this label because there was no property for
            // it.
            panel.SetShown("lbl_fushuxing02", true);
        }
        panel.Get("tbh_zhushuxingchengzhang")->SetY(PROPS_Y[linesOf(main) + linesOf(second)]);
        // GrowthText reads the first property without a test, so it must not be called for an
        // empty list.
        if (!main.empty()) panel.SetMarkup("tbh_zhushuxingchengzhang", GrowthText());
    }

    std::string GrowthText() const {
        const auto main = equipData_->MainProperty();
        const auto name = [&](size_t i) { return NameOfProperty(*main[i]); };
        // A preview stands for no real piece, so its growth is shown as question marks.
        const auto grow = [&](size_t i) { return IsPreview(equipData_) ? "??" : NumberText(main[i]->grow); };
        const auto color = [&](size_t i) {
            return EquipTables().GetGrowColor(equipData_, main[i]->grow, static_cast<int>(i) + 1);
        };
        if (main.size() == 1) return Msg(EQUIP, "equip_propery_one_grow", name(0), grow(0), color(0));
        // The colours come after both pairs of name and growth, and the message's placeholders
        // must keep that order.
        return Msg(EQUIP, "equip_propery_two_grow", name(0), grow(0), name(1), grow(1), color(0), color(1));
    }

    Piece equipData_;
    // Created before the constructor's body runs, so Init can already share it with the button.
    Ref<Controls::Action> func_ = MakeRef<Controls::Action>();
};

}  // namespace

void DescribeRecruitEquipInfoUI() {
    using T = RecruitEquipInfoUI;
    Class<T>("RecruitEquipInfoUI")
        .Constructor<const Piece&>()
        .Constructor<const Ref<data::EquipConfig>&>()
        .Field("root", &T::root)
        .Method("Init", &T::Init)
        .Method("Close", &T::Close)
        .Method("SetSureHandler", &T::SetSureHandler);
}

}  // namespace tarvex::game
