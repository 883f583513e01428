#include "game/features/heroes/detail/attribute_list.h"

#include "core/util/numbers.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/property_compare.h"
#include "game/data/texts.h"

namespace tarvex::game {

using data::PropertyCompareUtil;
using RowData = AttributeList::RowData;

namespace {

constexpr int kColumns = 2;
constexpr uint32_t kPlainColor = 0x5F3A31FF, kBoostedColor = 0x24921AFF;
/// In hundredths of a percent.
constexpr int kPercentLimit = 6600;
constexpr std::array<std::string_view, 4> kLimitedCodes = {"crit%", "crit_res%", "defPoro%", "magicDefPoro%"};
constexpr float kTipLineHeight = 35, kTipMargins = 30;

bool IsListed(const Ref<protocol::GrowableProperty>& property) {
    const PropertyCompareUtil& table = PropertyCompareUtil::Instance();
    return property && table.GetSort(property->code) != PropertyCompareUtil::kUnsorted &&
           (property->value > 0 || property->grow > 0 || table.IsMainType(property->code));
}

RowData AttributeRow(const protocol::GrowableProperty& property) {
    const PropertyCompareUtil& table = PropertyCompareUtil::Instance();
    const int base = table.IsMainType(property.code) ? property.value : std::max(property.value, 0);
    const int bonus = ToInt(property.grow);
    const int64_t total = int64_t{base} + bonus;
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
    explicit ValueListAdapter(const AttributeList& list) : list_(list) {}

    Ref<ui::DisplayNode> CreateItem() override {
        return ui::Controls::Load("wujiang/ui_wujiang_xinxi_neirong001").Root();
    }

    void ParseData(const Ref<ui::DisplayNode>& item, const RowData& data, int /*dataIndex*/) override {
        const ui::Controls row(Cast<ui::UICompment>(item));
        row.SetText("lbl_qixue", data.label);
        row.SetText("lbl_qixuezhi", data.value, data.boosted ? kBoostedColor : kPlainColor);
        row.SetShown("btn_wen", data.overLimit);
        row.OnPress("btn_wen", std::bind_front(&AttributeList::ShowLimitTip, &list_));
    }

private:
    const AttributeList& list_;
};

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

AttributeList::AttributeList(const ui::Controls& page) : page_(page.Root()) {
    grid_->SetColumnNum(kColumns);
    grid_->Init({}, MakeRef<ValueListAdapter>(*this), page.Get("scl_sxgddi"));
}

void AttributeList::ShowLimitTip(bool show) const {
    const Ref<ui::UICompment> tip = page_.Get("cav_limit_tip");
    tip->SetVisible(show);
    if (!show) return;

    std::string markup;
    float height = kTipMargins;
    for (const RowData& row : grid_->GetAll()) {
        if (!row.overLimit) continue;
        markup += Msg(HERO, "hero_pro_limit", markup.empty() ? "" : "<br/>", row.label, row.value);
        height += kTipLineHeight;
    }
    tip->setSize(tip->Width(), height);
    page_.SetMarkup("tbh_limit_tip", "<font>" + markup + "</font>", ui::RichTextAnchor::taLEFT);
}

}  // namespace tarvex::game
