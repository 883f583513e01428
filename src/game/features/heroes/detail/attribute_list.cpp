/*
 * Turns a hero's server view into rows of label and value, lays them out in a grid, and explains
 * percentages over the limit in a tip while a row's button is held. RowsOf filters, sorts and
 * formats; the adapter draws the rows and passes presses back to the list, which reads the same
 * rows from the grid to fill the tip. The tip hangs on the host form and not in the grid, so
 * Dispose has to remove it separately.
 */
#include "game/features/heroes/detail/attribute_list.h"

#include "app/assets/loader_utils.h"
#include "core/util/numbers.h"
#include "game/data/constants.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/property_compare.h"
#include "game/data/texts.h"
#include "game/features/heroes/detail/hero_info_page.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/helpers/ui_utils.h"

namespace tarvex::game {

using data::PropertyCompareUtil;
using RowData = AttributeList::RowData;

namespace {

constexpr const char* kPane = "scl_sxgddi";
constexpr int kColumns = 2;
constexpr uint32_t kPlainColor = 0x5F3A31FF, kBoostedColor = 0x24921AFF;
/// In hundredths of a percent.
constexpr int kPercentLimit = 6600;
constexpr std::array<std::string_view, 4> kLimitedCodes = {"crit%", "crit_res%", "defPoro%", "magicDefPoro%"};

/// Where the tip lies in the form for a single line beside a row at the pane's top, and how much each line adds to it.
constexpr ui::Point2D kTipPlace{303, 210};
constexpr float kTipWidth = 390, kTipMargins = 30, kTipLineHeight = 35, kTipLineRise = 25;
constexpr ui::Point2D kTipTextPlace{10, 10};
constexpr int kTipBorder = 16;

// Codes without a rank in the table are dropped. A main attribute stays even at zero; any other
// needs a positive value or growth. The null check must stay first, as the rest dereferences the
// property.
bool IsListed(const Ref<protocol::GrowableProperty>& property) {
    const PropertyCompareUtil& table = PropertyCompareUtil::Instance();
    return property && table.GetSort(property->code) != PropertyCompareUtil::kUnsorted &&
           (property->value > 0 || property->grow > 0 || table.IsMainType(property->code));
}

RowData AttributeRow(const protocol::GrowableProperty& property) {
    const PropertyCompareUtil& table = PropertyCompareUtil::Instance();
    // Only main attributes may count below zero. A value of -50 with growth 80 totals 30 for a
    // main attribute and 80 for any other.
    const int base = table.IsMainType(property.code) ? property.value : std::max(property.value, 0);
    const int bonus = ToInt(property.grow);
    // Added in 64 bits, since the sum of two ints may not fit in one.
    const int64_t total = int64_t{base} + bonus;
    // The limit itself is still within bounds: a total of 6600 is not marked, 6601 is. For crit%,
    // 6000 with growth 700 gives 6700, so the row is both boosted and over the limit.
    return {.label = table.GetShowText(property.code) + "：",
            .value = table.GetNumIsPer(static_cast<float>(total), property.code),
            .boosted = bonus > 0,
            .overLimit = total > kPercentLimit && std::ranges::count(kLimitedCodes, property.code) > 0};
}

/// The language files may word the label differently.
RowData GrowthRow(const char* key, const char* usualLabel, float rate) {
    return {.label = app::LangManager::Instance().GetMessage(HERO, key).value_or(usualLabel),
            .value = FormatText("{0}", rate)};
}

}  // namespace

class AttributeList::ValueListAdapter final : public ui::VxUICollectionAdapter<RowData> {
public:
    /// The list outlives its rows' handlers.
    explicit ValueListAdapter(AttributeList& list) : list_(list) {}

    Ref<ui::DisplayNode> CreateItem() override {
        const ui::Controls row = ui::Controls::Load("wujiang/ui_wujiang_xinxi_neirong001");
        // The handler takes the row as a raw pointer: a counted reference held by the row's own
        // handler would keep the row alive for good. It passes the node because the tip needs only
        // its position and reads the data from the grid.
        row.OnPress("btn_wen", [this, item = row.Root().get()](bool pressed) {
            pressed ? list_.ShowLimitTip(*item) : list_.HideLimitTip();
        });
        return row.Root();
    }

    void ParseData(const Ref<ui::DisplayNode>& item, const RowData& data, int /*dataIndex*/) override {
        const ui::Controls row(Cast<ui::UICompment>(item));
        row.SetText("lbl_qixue", data.label);
        // Colour and button are set in both directions on every call, so a row that is filled
        // again keeps nothing of its former data.
        row.SetText("lbl_qixuezhi", data.value, data.boosted ? kBoostedColor : kPlainColor);
        row.SetShown("btn_wen", data.overLimit);
    }

private:
    AttributeList& list_;
};

// Filtering comes first because it removes the null entries that the sort and AttributeRow would
// dereference. The sort is stable, so attributes of equal rank keep the server's order. The three
// growth rates are appended after it and always end the list.
std::vector<RowData> AttributeList::RowsOf(const protocol::HeroView& view) {
    std::vector<Ref<protocol::GrowableProperty>> listed;
    std::ranges::copy_if(view.properties, std::back_inserter(listed), IsListed);
    std::ranges::stable_sort(listed, {},
                             [](const auto& each) { return PropertyCompareUtil::Instance().GetSort(each->code); });

    std::vector<RowData> rows;
    for (const auto& property : listed) rows.push_back(AttributeRow(*property));
    rows.push_back(GrowthRow("hero_grow_hp", "生命成长：", view.hpGrow));
    rows.push_back(GrowthRow("hero_grow_power", "武力成长：", view.powerGrow));
    rows.push_back(GrowthRow("hero_grow_magic", "智力成长：", view.intelGrow));
    return rows;
}

// The grid starts empty and is filled by Show. The adapter keeps a reference to this object, so
// the list must not be moved or copied while the grid is in use.
AttributeList::AttributeList(const HeroInfoPage& page) : page_(page) {
    grid_->SetColumnNum(kColumns);
    grid_->Init({}, MakeRef<ValueListAdapter>(*this), page.Get(kPane));
}

void AttributeList::Dispose() {
    HideLimitTip();
    grid_->Dispose(true);
}

void AttributeList::ShowLimitTip(const ui::DisplayNode& row) {
    HideLimitTip();
    std::string markup;
    int lines = 0;
    for (const RowData& each : grid_->GetAll()) {
        // The break goes before every line but the first, and `lines` ends as the number of lines.
        // Two rows over the limit give "A<br/>B" and 2, which then sets the size and place of the
        // tip.
        if (each.overLimit) markup += Msg(HERO, "hero_pro_limit", lines++ == 0 ? "" : "<br/>", each.label, each.value);
    }

    const auto text = MakeRef<ui::UETextBoxHtml>();
    text->SetLocation(kTipTextPlace.x, kTipTextPlace.y);
    // Leaves the text's inset free on both sides: 390 - 2 * 10 = 370.
    text->RichTextLayer()->SetWidth(kTipWidth - 2 * kTipTextPlace.x);
    text->RichTextLayer()->SetString(ui::UIUtils::FormatHtmlText("<font>" + markup + "</font>"));

    tip_ = MakeRef<ui::UECanvas>();
    tip_->SetEnable(false);
    tip_->setSize(kTipWidth, static_cast<float>(lines) * kTipLineHeight + kTipMargins);
    // The row's position is relative to the scrolled container, so the container's own offset is
    // added. A row at 300 in a container scrolled to -120 lies at 180 in the pane.
    const float rowTop = row.Y() + page_.Get<ui::UIScrollPan>(kPane)->GetmContainer()->Y();
    // More lines make the tip taller and lift it. For a row at the pane's top, one line gives a
    // height of 65 at y 185, three lines a height of 135 at y 135.
    tip_->SetLocation(kTipPlace.x, kTipPlace.y + rowTop - static_cast<float>(lines) * kTipLineRise);
    ui::PutImage(tip_, app::LoaderUtils::LoadImage(data::Constants::PATH_COMMON, "ui_guanka_tongyongbantouming85"),
                 ui::SkinStyle::IMAGE_STYLE_ALL_9, kTipBorder);
    tip_->AddChild(text);
    page_.HostForm()->root->AddChild(tip_);
}

void AttributeList::HideLimitTip() {
    // Empties `tip_` before the removal, so a call without a tip does nothing and hiding twice is
    // harmless.
    if (tip_) std::exchange(tip_, {})->RemoveFromParent(true);
}

}  // namespace tarvex::game
