// The two sections of the hero list that show the hero table rather than the player's army.

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "game/data/constants.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/preview_hero.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/heroes/list/hero_rules.h"
#include "game/features/heroes/list/hero_view_ui.h"
#include "game/session/services/hero_session.h"
#include "game/toolkit/controls/layout_extensions.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/script_windows.h"
#include "game/toolkit/icons/hero_drag_item_ui.h"
#include "game/toolkit/icons/hero_icons.h"

namespace tarvex::game {
namespace {

using data::CurrentRole;
using data::GameConfigManager;

// Fills the atlas grid and the line-up page from the hero tables, and asks the player's role only
// which heroes are owned. The atlas builds its preview heroes once, then each tab only selects
// places among them; cards are made when a position is first asked for and kept under the same
// place. The line-up page refills its fixed slots for the selected tab, while the chest's state
// arrives separately from the server. Taps on heroes in both open the detail form in its atlas
// mode. ShowCurrentTab() must have cleared heroIndexDisplay_ before the atlas is refreshed.
constexpr float kAtlasRowHeight = 151;

// The states of a line-up's chest. Any other counts as opened.
constexpr int kChestLocked = 0, kChestReady = 1, kChestOpened = 2;

/// The country that a tab of the atlas shows; none for the first, which shows all.
std::optional<std::string> CountryOfTab(int tab) {
    // Tabs and text differ in order: for a text "A,B,C,D", tab 1 shows B, tab 2 shows A, and tabs
    // 3 and 4 show C and D.
    constexpr std::array<size_t, 4> kPlacesInText = {1, 0, 2, 3};
    if (tab == 0) return {};
    std::vector<std::string> countries = Split(Msg(EQUIP, "equip_country"), ',');
    // A text with too few names is padded with empty ones, so the lookup below stays in range for
    // tabs 1 to 4.
    countries.resize(kPlacesInText.size());
    return countries[kPlacesInText[tab - 1]];
}

/// From "id:count;id:count".
std::vector<Ref<protocol::ItemView>> ParseReward(const std::string& reward) {
    std::vector<Ref<protocol::ItemView>> items;
    for (const std::string& entry : Split(reward, ';')) {
        const std::vector<std::string> parts = Split(entry, ':');
        // An entry without a count is left out: "5:2;7" gives one item, id 5 with count 2. Parts
        // after the second are ignored.
        if (parts.size() < 2) continue;
        const auto& item = items.emplace_back(MakeRef<protocol::ItemView>());
        item->templateId = parts[0];
        item->num = Parse<int>(parts[1]);
    }
    return items;
}

}  // namespace

// ---- The atlas ----

void HeroViewUI::RefreshAtalasScrolPan() {
    if (atalasHeroList_.empty()) {
        for (const auto& row : GameConfigManager::Instance().heroConfig->QueryHeros())
            atalasHeroList_.push_back(data::MakePreviewHero(row, row->QColor));
        // Highest colour first; heroes of equal colour keep the table's order, so 3, 5, 3 becomes
        // 5, 3, 3 with the first 3 still ahead.
        std::ranges::stable_sort(atalasHeroList_, std::greater(), [](const Hero& hero) { return hero->Color(); });
        // Cards share their index with the heroes, so the hero list must not be reordered once
        // cards exist.
        atalasHeroNode_.resize(atalasHeroList_.size());
    }
    const std::optional<std::string> country = CountryOfTab(tabs_.Current());
    for (size_t place = 0; place < atalasHeroList_.size(); ++place) {
        if (!country || atalasHeroList_[place]->heroConfig->Country == country) heroIndexDisplay_.push_back(place);
    }
    // Each cell is a sixth of the grid's width plus 1: a grid 600 wide gives 101.
    grid_->Initialize(grid_->Width() / kAtlasColumns + 1, kAtlasRowHeight,
                      RowsFor(Count(heroIndexDisplay_), kAtlasColumns), kAtlasColumns);
}

Ref<ui::DisplayNode> HeroViewUI::AtlasCellAt(int position) {
    // The last row may have fewer heroes than columns, and its spare positions get no card. A
    // position must not be negative.
    if (position >= Count(heroIndexDisplay_)) return {};
    const size_t place = heroIndexDisplay_[position];
    if (!atalasHeroNode_[place]) atalasHeroNode_[place] = createAtalasHeroNode(atalasHeroList_[place]);

    // Asked each time, since the hero may have been recruited meanwhile.
    const auto card = Cast<ui::HeroDragItemUI>(atalasHeroNode_[place]);
    // The mask covers heroes that the player does not own.
    card->cav_zhezhao()->SetVisible(!CurrentRole().GetHeroByTemplateId(card->Hero()->heroConfig->ID));
    return card;
}

Ref<ui::DisplayNode> HeroViewUI::createAtalasHeroNode(const Hero& preview) {
    constexpr float kCardX = 8, kRowGap = 8;
    const auto card = MakeRef<ui::HeroDragItemUI>();
    card->Show(preview);
    card->cav_wujiang()->SetX(kCardX);
    card->cav_zhezhao()->Layout()->SetStyle(ui::SkinStyle::COLOR);
    card->cav_zhezhao()->Layout()->SetColor(data::Constants::TIPS_MASK_COLOR);
    // Shrinks a tall card to fit the row less its gap, and never enlarges one: the room is 151 - 8
    // = 143, so a height of 286 gives 0.5, while 100 would give 1.43 and is held at 1.
    ui::ScaleEvenly(*card, std::min(1.0f, DivideOrZero(kAtlasRowHeight - kRowGap, card->Height())));
    OnTap(card->ClickableNode(), [this, preview] { GoToHeroInfo(preview, true); });
    return card;
}

// ---- The recommended line-ups ----

Ref<data::HeroGroupConfig> HeroViewUI::CurrentLineUp() const {
    const auto& lineUps = GameConfigManager::Instance().herogroupConfig->list_herogroups();
    // Null when the table has fewer line-ups than there are tabs; both callers check for it.
    return lineUps_.Current() < Count(lineUps) ? lineUps[lineUps_.Current()] : nullptr;
}

void HeroViewUI::InitTuijian() {
    constexpr int kHeroesForChest = 5;
    constexpr uint32_t kEnoughColor = 0xFCFBF6FF;
    // Scripts can call this at any time, so a form that is not open is left alone.
    if (!IsOpen()) return;

    // Hides the chest until the answer comes, so that the previous line-up's state does not
    // linger.
    ShowChest({});
    rpc::HeroSession::getRecommendFormations(WhileOpen([this](const Array<Ref<protocol::IntIntPair>>& chests) {
        for (const auto& chest : chests) {
            // The server counts line-ups from 1 and the tabs from 0. The tab is read when the
            // answer arrives, so after a quick switch the chest shown is still that of the line-up
            // in front.
            if (chest && chest->first == lineUps_.Current() + 1) ShowChest(chest->second);
        }
    }));

    // A line-up that the table lacks shows as an empty one.
    const auto row = CurrentLineUp() ? CurrentLineUp() : MakeRef<data::HeroGroupConfig>();
    int slot = 0, owned = 0;
    // The order fixes which slot a hero gets, from 1 for firstID to 7 for thirdID3, and slot
    // numbers end the layout's names.
    for (const std::string& templateID :
         {row->firstID, row->secondID1, row->secondID2, row->secondID3, row->thirdID1, row->thirdID2, row->thirdID3})
        owned += ShowLineUpSlot(++slot, templateID);
    SetMarkup("tbh_zlsm", FormatText("<font size='24' face='Helvetica' color='ff855434'>{0}</font>", row->zrSynopsis));
    // The colour changes at five owned heroes: 4 is still shown as lacking, 5 is not.
    SetText("lbl_shuliang", owned, owned < kHeroesForChest ? kLackingColor : kEnoughColor);
}

bool HeroViewUI::ShowLineUpSlot(int slot, const std::string& templateID) {
    const auto part = [slot](const char* stem) { return stem + NumberText(slot); };
    const Ref<ui::UICompment> holder = Get(part("cav_touxiang")), profession = Get(part("img_leixing"));
    // Slots are reused between line-ups, so everything is emptied before the lookup; a slot
    // without a hero then returns blank.
    holder->RemoveAllChildren(true);
    holder->SetEnable(false);
    profession->SetVisible(false);
    SetText(part("lbl_dengji"), "");
    // Without this, taps would still open the hero that the slot showed before.
    Get(part("btn_wujiang"))->OnTouchClick.Clear();

    data::HeroConfigManager& table = *GameConfigManager::Instance().heroConfig;
    // Text that is not a number is looked up as 0 instead of failing.
    const Ref<data::HeroConfig> row = table.QueryAllHeroById(TryParse<int>(templateID).value_or(0));
    if (!row) return false;

    const Hero preview = data::MakePreviewHero(row, row->QColor), owned = CurrentRole().GetHeroByTemplateId(row->ID);
    const auto icon = Put(part("cav_touxiang"), MakeRef<ui::VxUIMyHeroIcon>());
    // An owned hero appears as the player has him, a missing one as a greyed preview. The tap
    // below opens the preview in both cases.
    icon->SetHero(owned ? owned : preview);
    icon->SetDisable(!owned);
    ui::ShowImage(profession, table.GetHeroTypeImage(row->ProfType));
    SetText(part("lbl_dengji"), row->Name);
    OnTap(part("btn_wujiang"), [this, preview] { GoToHeroInfo(preview, true); });
    return owned != nullptr;
}

void HeroViewUI::ShowChest(std::optional<int> chestState) const {
    // An empty state equals neither constant, so it shows none of the three pictures. State 0
    // shows the shut chest, 1 adds the effect, and 2 or any other value shows the open one.
    const bool isShut = chestState == kChestLocked || chestState == kChestReady;
    SetShown("img_5xingbaoxiang", isShut);
    SetShown("img_effect", chestState == kChestReady);
    SetShown("img_kai", chestState && !isShut);
}

void HeroViewUI::tuijianBaoxiangClick() {
    const Ref<data::HeroGroupConfig> lineUp = IsOpen() ? CurrentLineUp() : nullptr;
    if (!lineUp) return;
    rpc::HeroSession::awardRecommendFormationAward(
        lineUps_.Current() + 1, WhileOpen([this, lineUp] {
            ShowChest(kChestOpened);
            const ui::ChildWindow chest(Value(ui::showChestInfo(ToValue(ParseReward(lineUp->reward)))));
            // Checked before hiding: without a window there would be nothing whose closing brings
            // the list back.
            if (!chest) return;
            Hide();
            Adopt(chest, [this] { Show(); });
        }));
}

}  // namespace tarvex::game
