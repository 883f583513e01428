/*
 * Fills and orders the rows of two buff lists. One adapter leaves the drawing to a
 * `VxUIFormationBuffItem`, the other loads a layout and finds its controls by name. Both sort by
 * building a tuple of ranks for each buff and comparing the tuples, where the smaller comes first.
 * The adapters keep no state of their own, so a row's look is set wholly through the node passed
 * in.
 */
#include "game/features/formation/window/zhenfa_list_adapters.h"

#include <limits>
#include <tuple>

#include "game/data/constants.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/controls.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/icons/list_entries.h"

namespace tarvex::game {
namespace {

using data::FormationBuffItem;
using ui::Controls;
using ui::DisplayNode;

constexpr float kFeedIconScale = 0.7f;
constexpr int kRowBorder = 20;

template <class Rank>
int CompareRanks(const Rank& a, const Rank& b) {
    // Gives -1, 0 or 1 from `<` alone. For (0, -4, -10) against (0, -4, -7) the first is smaller,
    // so the result is 0 - 1 = -1.
    return (b < a) - (a < b);
}

/// A buff without a row counts as the poorest.
int ColorOf(const FormationBuffItem& buff) {
    return buff.config ? buff.config->qColorId : -1;
}

auto OwnedRank(const FormationBuffItem& buff) {
    // Tuples compare from the left, so use by an army outweighs colour, and colour outweighs
    // level. Colour and level are negated to put high values first. A buff of army 1 with colour 2
    // ranks as (1, -2, ...) and precedes an unused one of colour 5, whose first part is the
    // largest int.
    const auto user = data::CurrentFormations().GetFormationByBuff(buff.info->id);
    return std::tuple(user ? user->index : std::numeric_limits<int>::max(), -ColorOf(buff), -buff.info->level);
}

auto FeedRank(const FormationBuffItem& buff) {
    // False sorts before true, hence the negation that puts orange first. Colour and level stay
    // positive here, so low values lead. A buff without a row gets (true, -1, level) and heads
    // those that are not orange.
    const bool isOrange = buff.config && buff.config->QualityType == protocol::QualityColor::Orange;
    return std::tuple(!isOrange, ColorOf(buff), buff.info->level);
}

// Takes nodes made by `ZhenfaListAdapter::CreateItem`, since the cast's result is dereferenced at
// once.
ui::VxUIFormationBuffItem& EntryOf(const Ref<DisplayNode>& item) {
    return *Cast<ui::VxUIFormationBuffItem>(item);
}

Controls RowOf(const Ref<DisplayNode>& item) {
    return Controls(Cast<ui::UICompment>(item));
}

// Selecting and unselecting both come through here, so the background and the mark change
// together.
void MarkFed(const Controls& row, bool fed) {
    row.SetPicture("img_xuanzhongdi01", data::Constants::PATH_COMMON_TV,
                   fed ? "ui_common_tongyongdi02_g" : "ui_common_tongyongdi02", ui::SkinStyle::IMAGE_STYLE_ALL_9,
                   kRowBorder);
    row.SetShown("img_xuanzhong", fed);
}

}  // namespace

Ref<DisplayNode> ZhenfaListAdapter::CreateItem() {
    return MakeRef<ui::VxUIFormationBuffItem>();
}

void ZhenfaListAdapter::ParseData(Node item, Buff buff, int) {
    EntryOf(item).SetFormationBuff(buff);
}

Ref<DisplayNode> ZhenfaListAdapter::GetClickableNode(Node item) {
    return EntryOf(item).ClickableNode();
}

void ZhenfaListAdapter::OnSelect(Node item, int) {
    EntryOf(item).Select();
}

void ZhenfaListAdapter::OnUnSelect(Node item, int) {
    EntryOf(item).UnSelect();
}

int ZhenfaListAdapter::Compare(Buff a, Buff b) {
    return CompareRanks(OwnedRank(*a), OwnedRank(*b));
}

Ref<DisplayNode> ZhenfaListAdapter2::CreateItem() {
    const Controls row = Controls::Load("buzhen/ui_buzhen_zhenfashengji_zhenfa001");
    row.Get("cav_zhenfa1")->SetEnable(false);
    return row.Root();
}

void ZhenfaListAdapter2::ParseData(Node item, Buff buff, int) {
    if (!buff->config) return;
    const data::FormationBuffConfig& design = *buff->config;
    const Controls row = RowOf(item);
    const auto icon = row.Put("cav_zhenfa1", MakeRef<ui::VxUIIcon88>());
    icon->SetQuality(design.QualityTypeInt());
    icon->SetImage("/icons/spicon/", design.icon);
    ui::ScaleEvenly(*icon, kFeedIconScale);
    row.SetText("lbl_zhenming01", design.Name,
                data::QualityMapConfigManager::Instance().GetQualityColorRGBA(design.QualityType));
    // The braces refuse a narrowing conversion, so this stops compiling if the level's type ever
    // outgrows int.
    row.SetText("lbl_zhendengji02", int{buff->info->level});
}

Ref<DisplayNode> ZhenfaListAdapter2::GetClickableNode(Node item) {
    return RowOf(item).Get("cav_xuanzhong01");
}

void ZhenfaListAdapter2::OnSelect(Node item, int) {
    MarkFed(RowOf(item), true);
}

void ZhenfaListAdapter2::OnUnSelect(Node item, int) {
    MarkFed(RowOf(item), false);
}

int ZhenfaListAdapter2::Compare(Buff a, Buff b) {
    return CompareRanks(FeedRank(*a), FeedRank(*b));
}

}  // namespace tarvex::game
