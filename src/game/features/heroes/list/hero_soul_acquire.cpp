/*
 * Shows where an item can be had: the stages that drop it and, for soul stones, other features of
 * the game. The constructors settle the stages, and OnInit turns these into rows, hands them to
 * the scrolling list and asks the server for the present tries. A tap or the space key takes a
 * way: navigation runs first, then Leave closes the parent and the popup. What has to outlive the
 * popup, for a player who comes back, lies in HeroSoulAcquireContext, which the scripts share.
 */
#include "game/features/heroes/list/hero_soul_acquire.h"

#include "app/assets/loader_utils.h"
#include "app/lua/tarvex_lua_engine.h"
#include "app/sound/music_mgr.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "core/util/numbers.h"
#include "core/util/singleton.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/props_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/features/campaign/campaign.h"
#include "game/features/heroes/list/hero_rules.h"
#include "game/features/heroes/return_context.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/game_session.h"
#include "game/session/screen_names.h"
#include "game/session/services/pve_session.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/lists/row_highlight.h"
#include "platform/lua/lua_state.h"

namespace tarvex::game {
namespace {

using data::Constants;
using data::PveConfigManager;
using ui::Script;

constexpr const char* kLayout = "wujiang/ui_wujiang_wuhuntujing";
constexpr unsigned kStyle = ui::Form::kPopup | ui::Form::kDimmed | ui::Form::kClosesOnOutsideTap;
constexpr const char* kList = "scl_tujing";
constexpr const char* kGoButton = "btn_qianwang";
// The list and the highlight both use this height, so the frame stays on its row if it changes.
constexpr float kRowWidth = 430, kRowHeight = 105;

/// A feature that the scripts name otherwise than its screen.
struct Shortcut {
    std::string_view name;
    const char* screen;
    /// The scripts' table whose tab is to be the second, if any.
    const char* tabbed = nullptr;
    /// The event that is to be shown, if any.
    int eventId = 0;
};

// Goto looks a name up here by exact match, and takes one that is not listed as the name of a
// screen.
constexpr Shortcut kShortcuts[] = {
    {"Jingjichang", "StatePvP", "DataManager.pvp"},
    {"Shangren", "StateShop"},
    {"Shangcheng", "StateMall"},
    {"Beifa", "StateNorthBattle", "DataManager.northBattle"},
    {"Shikongzhanyi", "StateTimePvE"},
    {"Chuzheng", "StatePvE"},
    {"jubaopen", "StateEvents", nullptr, 23},
    {"qiandao", "StateSign"},
    {"StateHeroRecall", "StateEvents", nullptr, 3},
    {"StateGenAdmire", "StateEvents", nullptr, 4},
};

/// The challenges that are left of an open stage.
std::string TriesText(const data::PvEStageConfig& stage) {
    // A stage with a view shows its own numbers. Without one the scripts' default stands for both,
    // so a default of 5 reads "(5/5)".
    if (const auto detail = data::CurrentCampaign().GetStageView(stage.DiffType, stage.ID)) {
        const auto& tries = Require(detail->smallView.get());
        return FormatText("({0}/{1})", int{tries.challengeTime}, int{tries.maxTime});
    }
    return FormatText("({0}/{0})",
                      app::TarvexLuaEngine::Lua()->DoString("return GetDefaultPvEChalengeTimes()").ToString());
}

/// The scripts' list of the features that may yield a soul stone.
Script FeaturesFor(const std::string& soulItem) {
    const Script sources = Script::Module("script.Config.CommonConfig").CallOnNew("GetSouOutputFilter", soulItem);
    // Lua tables count from 1, so this is the first source. Its GainWay picks the kind of features
    // to list, and without a source the general list is used.
    const Script first = sources ? sources.Table()->Get(1) : Value();
    const Script features = Script::Module("script.Config.AcquireMedConfig");
    return first ? features.CallOnNew("GetConfigByType", first.Get("GainWay").ToString())
                 : features.CallOnNew("GetAllConfig", 1);
}

}  // namespace

// What a stage's row needs, gathered before any control is made so that the rows can be sorted
// first. The tries stay empty for a closed stage, or when reading them fails.
struct HeroSoulAcquire::RowData {
    Ref<data::PvEStageConfig> stage;
    Ref<data::PvEChapterConfig> chapter;
    bool isOpen = false;
    std::string tries{};
};

void HeroSoulAcquire::Describe() {
    using T = HeroSoulAcquire;
    using C = HeroSoulAcquireContext;
    Class<T, VxUIFormBase> type("HeroSoulAcquire");
    type.Constructor<Ref<VxUIFormBase>, std::string, std::string, int, int, std::string, std::string>()
        .Constructor<Ref<VxUIFormBase>, Ref<ui::UERoot>, int, Ref<data::HeroData>, int, int, Stages, std::string>()
        .Field("pvEStageConfigs", &T::pvEStageConfigs)
        .Method("OnKeyUpLua", [](T& self, int key) { self.OnKeyUp(Key(key)); })
        .StaticProperty("selfVxUI", &ui::KeyWindows::Newest<T>, &ui::KeyWindows::SetNewest<T>)
        .StaticMethod("getDiffStr", &T::getDiffStr);
    // The scripts see the context's fields as statics of this class. They are the same values that
    // the C++ code reads, so a flag set on one side counts on the other, and renaming one breaks
    // the scripts that use it.
    ShareAsStatic<&C::uiFromHeroSoulAcquire>(type, "uiFromHeroSoulAcquire");
    ShareAsStatic<&C::uiFromPillage>(type, "uiFromPillage");
    ShareAsStatic<&C::uiFromRelationEquip>(type, "uiFromRelationEquip");
    ShareAsStatic<&C::uiFromOrangeCompound>(type, "uiFromOrangeCompound");
    ShareAsStatic<&C::uiFromGenghuanRelationEquip>(type, "uiFromGenghuanRelationEquip");
    ShareAsStatic<&C::uiFromGenghuanOrangeCompound>(type, "uiFromGenghuanOrangeCompound");
    ShareAsStatic<&C::uiFromRelationActive>(type, "uiFromRelationActive");
    ShareAsStatic<&C::uiFromRelationListActive>(type, "uiFromRelationListActive");
    ShareAsStatic<&C::herodata>(type, "herodata");
    ShareAsStatic<&C::equip>(type, "equip");
    ShareAsStatic<&C::equipOrange>(type, "equipOrange");
    ShareAsStatic<&C::originBuffConfig>(type, "originBuffConfig");
    ShareAsStatic<&C::activeLevel>(type, "activeLevel");
    ShareAsStatic<&C::junlinItemName>(type, "junlinItemName");
    ShareAsStatic<&C::needClose>(type, "needClose");
}

std::string HeroSoulAcquire::getDiffStr(Constants::PvEDifficultyType difficulty) {
    using enum Constants::PvEDifficultyType;
    // Any difficulty other than these two gets the text "pve_diff_0".
    return Msg(PVE, difficulty == DIFFICULT ? "pve_diff_2" : difficulty == NORMAL ? "pve_diff_1" : "pve_diff_0");
}

Ref<HeroSoulAcquire> HeroSoulAcquire::ForSoulsOf(const Ref<data::HeroData>& hero, int need,
                                                 const Ref<VxUIFormBase>& parent) {
    const std::string item = SoulItemOf(*hero);
    // The stages are looked up here because the constructor takes them ready-made. A need of 0
    // stands for a hero that has all stars.
    return MakeRef<HeroSoulAcquire>(parent, nullptr, kSoulStone, hero, SoulsHeld(*hero), need,
                                    PveConfigManager::Instance().GetBigStageByItemID(item), item);
}

// For an item that is not tied to a hero. The stages are searched by `item`, and the header shows
// `shownItem`; the two differ for a piece that is put together from fragments.
HeroSoulAcquire::HeroSoulAcquire(const Ref<VxUIFormBase>& parent, Text item, Text shownItem, int have, int need,
                                 Text tip1, Text tip2)
    : Form(kLayout, kStyle),
      pvEStageConfigs(PveConfigManager::Instance().GetBigStageByItemID(item)),
      parentUI_(parent),
      enterance_(kAnyItem),
      numHave_(have),
      numNeed_(need),
      itemID_(item),
      showItemID_(shownItem),
      tip1_(tip1),
      tip2_(tip2) {
    // Of a piece that is put together, they drop the fragments.
    if (!pvEStageConfigs) pvEStageConfigs = PveConfigManager::Instance().GetBigStageByItemID(shownItem);
}

HeroSoulAcquire::HeroSoulAcquire(const Ref<VxUIFormBase>& parent, const Ref<ui::UERoot>& /*unused*/, int subject,
                                 Ref<data::HeroData> hero, int have, int need, Stages stages, Text item)
    : Form(kLayout, kStyle),
      pvEStageConfigs(std::move(stages)),
      parentUI_(parent),
      enterance_(subject),
      hero_(std::move(hero)),
      numHave_(have),
      numNeed_(need),
      itemID_(item) {
    // The hero is kept outside the form, so that it is still known after the popup has closed.
    HeroSoulAcquireContext::Instance().herodata = hero_;
}

// The order matters: the rows must exist before ShowRows tells the list their number, and
// AddStageRow must have noted the open stages before RenewTries asks about them. The tries are
// asked for again when a new day begins.
void HeroSoulAcquire::OnInit() {
    highlight_ = Get<ui::UEImageBox>("img_select");
    OnTap({"btn_guanbi", "btn_fanhui"}, [this] { Close(); });
    if (!tip1_.empty()) SetText("lbl_tishi001", tip1_);
    if (!tip2_.empty()) SetText("lbl_tishi002", tip2_);
    ShowHeader();
    ShowCount();
    for (const RowData& stage : StageRows()) AddStageRow(stage);
    AddFeatureRows();
    ShowRows();
    RenewTries();
    Follow(rpc::GameSession::Instance().OnNewDay, [this] { RenewTries(); });
}

// For a player who leaves by one of the ways, the flag stays set, and ReopenPopup reads it to
// bring the popup back.
void HeroSoulAcquire::OnClose() {
    updateSelectImg(false);
    // A player who stays has nothing to come back to.
    if (!IsLeftToReturn()) HeroSoulAcquireContext::Instance().uiFromHeroSoulAcquire = false;
    Form::OnClose();
}

void HeroSoulAcquire::OnDispose() {
    // Those that are out of view have no parent to dispose them.
    for (const ui::Controls& row : std::exchange(rows_, {})) row.Root()->Dispose();
    Form::OnDispose();
}

// ---- The header ----

void HeroSoulAcquire::ShowHeader() const {
    constexpr float kIconInset = -2;
    std::string item = showItemID_, title;
    // The soul stone is derived from the hero, and the advance material is read from the shared
    // context. For any other subject the title stays empty, and the item's own name takes its
    // place below.
    if (enterance_ == kSoulStone) {
        item = SoulItemOf(Require(hero_.get()));
        title = hero_->heroConfig->Name + Msg(STATE, "state_477");
    } else if (enterance_ == kAdvanceMaterial) {
        item = HeroSoulAcquireContext::Instance().junlinItemName;
        title = Msg(STATE, "state_476");
    }

    Get("img_tb8888kuang")->RemoveAllChildren(true);
    const auto icon = Put("img_tb8888kuang", MakeRef<ui::VxUIIcon88>());
    icon->SetLocation(kIconInset, kIconInset);
    const Ref<data::DropItemInfo> shown = PveConfigManager::Instance().GetDropItemInfo(item);
    // An item that the tables do not know gets a bare title and an empty icon frame.
    if (!shown) return SetText("lbl_wuhunming", title);
    icon->SetItem(shown);
    SetText("lbl_wuhunming", title.empty() ? shown->name : title,
            data::QualityMapConfigManager::Instance().GetQualityColorRGBA(protocol::QualityColor(shown->quality)));
}

void HeroSoulAcquire::ShowCount() const {
    // A soul count with nothing left to need shows the text for full stars in place of the number:
    // 30 of 80 reads "(30/80)", but with a need of 0 the second part is that text.
    const bool hasAllStars = enterance_ == kSoulStone && numNeed_ == 0;
    // The count is hidden when the item sought is the very item shown, and visible when no item is
    // named.
    SetShown("lbl_shuliang", itemID_.empty() || itemID_ != showItemID_);
    SetText("lbl_shuliang",
            FormatText("({0}/{1})", numHave_, hasAllStars ? Msg(HERO, "hero_full_star") : NumberText(numNeed_)));
}

// ---- The rows ----

std::vector<HeroSoulAcquire::RowData> HeroSoulAcquire::StageRows() const {
    std::vector<RowData> rows;
    if (!pvEStageConfigs) return rows;
    for (const auto& stage : *pvEStageConfigs) {
        // A chapter that is not in play has not been loaded.
        const auto chapter = stage ? PveConfigManager::Instance().GetPvEChapter(stage->ChapterID) : nullptr;
        if (!chapter) continue;
        RowData row{stage, chapter, data::CurrentCampaign().IsStageOpen(stage->DiffType, stage->ID)};
        // A failure here costs the row its tries text and nothing else, so the way can still be
        // taken.
        if (row.isOpen) CatchAndLog("The tries of a stage", [&] { row.tries = TriesText(*stage); });
        rows.push_back(std::move(row));
    }
    // False sorts before true, so open stages lead, and within both halves the lower ID goes
    // first: closed 3, open 9 and open 5 become 5, 9, 3.
    std::ranges::stable_sort(rows, {}, [](const RowData& row) { return std::pair(!row.isOpen, row.stage->ID); });
    return rows;
}

void HeroSoulAcquire::AddStageRow(const RowData& way) {
    const ui::Controls row = Load("wujiang/ui_wujiang_wuhuntujing_tujing001");
    // The position in rows_ is also the row's position in the list and for the keys, so rows have
    // to be added in the order in which they are to appear.
    rows_.push_back(row);
    row.SetText("lbl_zhongguanming", way.stage->Name);
    row.SetText("lbl_nandu", getDiffStr(Constants::PvEDifficultyType(way.chapter->Diff)));
    row.SetText("lbl_tujing", way.chapter->SceneName);
    row.SetText("lbl_cishu", way.tries);
    row.Get(kGoButton)->SetDisable(!way.isOpen);
    if (way.isOpen) openStages_.push_back({way.stage, row});

    // The stage's picture is put on a copy of the frame, which is then laid over the frame itself.
    // If the image cannot be loaded, the plain frame remains.
    const auto picture = ui::VxUIExt::CloneUICompment(row.Get("img_kuang"));
    if (const auto image = app::LoaderUtils::LoadImage(Constants::PATH_PVE_STAGE, way.stage->StagePNG)) {
        ui::PutImage(picture, image);
        row.Put("img_kuang", picture)->SetLocation(0, 0);
    }

    // The ID and the state are copied, because `way` belongs to a list that is gone once OnInit
    // has built the rows, long before a tap comes.
    const auto go = [this, stageID = way.stage->ID, isOpen = way.isOpen] {
        app::MusicMgr::Instance().PlayUIEffectMusic("ui_anniu");
        isOpen ? GoToStage(stageID) : ui::Toast(STATE, "state_478");
    };
    const Ref<ui::UICompment> body = row.Get("cav_tujing");
    // With its children disabled, the body takes the touches itself, so a tap on a text or picture
    // in it works like the button.
    body->SetEnableChildren(false);
    OnTap(body, go);
    OnTap(row.Get(kGoButton), go);
    body->OnTouchBegin.Add([this, frame = row.Get("img_xuanzhongkuang")](const Ref<DisplayNode>&) {
        // The former frame is hidden before the new one is shown. In the other order, touching the
        // same row twice would leave it without a frame.
        ui::ShowPart(std::exchange(lastSelectItem_, frame), false);
        frame->SetVisible(true);
    });
}

void HeroSoulAcquire::RenewTries() {
    for (const auto& [stage, row] : openStages_) {
        const auto known = data::CurrentCampaign().GetStageView(stage->DiffType, stage->ID);
        if (!known || !known->smallView) continue;
        // Each request carries its own stage, row and tries, so the replies may come in any order.
        // The new numbers go into the tries first, because TriesText reads them from the
        // campaign's data again.
        const auto take = [stage, row, tries = known->smallView](const Ref<protocol::SmallCopyViewWithWarmup>& reply) {
            tries->challengeTime = reply->copyView->challengeTime;
            tries->maxTime = reply->copyView->maxTime;
            row.SetText("lbl_cishu", TriesText(*stage));
        };
        rpc::PvESession::GetStage(stage->ID, WhileOpen(take), /*loadingFlag=*/0);
    }
}

void HeroSoulAcquire::AddFeatureRows() {
    constexpr int kShortcutType = 3;
    const auto item = itemID_.empty() ? nullptr : PveConfigManager::Instance().GetDropItemInfo(itemID_);
    // Features are listed for soul stones alone. Other items, unknown ones and an empty ID add no
    // rows.
    if (!item || item->PropsType != static_cast<int>(data::PropsType::PROPS_TYPE_SOUL)) return;

    const Script features = FeaturesFor(itemID_);
    // The scripts' list counts from 1 to its length inclusive. A nil entry, or a type that is not
    // a number, is passed over.
    for (int i = 1; features && i <= features.Table()->Length(); ++i) {
        const Script feature = features.Table()->Get(i);
        if (feature && TryParse<int>(feature.Get("type").ToString()) == kShortcutType) AddFeatureRow(feature);
    }
}

void HeroSoulAcquire::AddFeatureRow(const Script& feature) {
    const ui::Controls row = Load("wujiang/ui_wujiang_huodegongxun002");
    rows_.push_back(row);
    row.SetText("lb_rwname", feature.Get("name").ToString());
    row.SetText("lbl_rwms", feature.Get("Tips").ToString());
    row.SetPicture("cav_rwtbdi", "/icons/function/", feature.Get("ID").ToString());
    // The name is copied out as text, so the tap does not depend on the script's table. Goto runs
    // before Leave for the reason given there.
    OnTap(row.Get(kGoButton), [this, name = feature.Get("GoTo").ToString()] {
        Goto(name);
        Leave();
    });
}

void HeroSoulAcquire::ShowRows() {
    // Without rows a notice takes the place of the list and its shades.
    SetShown({"cav_ts", "lbl_noitem"}, rows_.empty());
    SetShown({kList, "img_zhezhao1", "img_zhezhao2"}, !rows_.empty());
    const auto list = Get<ui::UEScrollPan>(kList);
    list->SetEnableElasticity(true);
    // The list takes the rows built beforehand and makes none. The handler is added before
    // Initialize, so that it is in place when the list first asks for a row.
    list->OnChildEnterBounds.Add([this](int, int row, Ref<DisplayNode>& node) {
        if (row < Count(rows_)) node = rows_[row].Root();
    });
    list->Initialize(kRowWidth, kRowHeight, Count(rows_), 1);
    updateSelectImg(!rows_.empty());
}

// ---- Keys ----

bool HeroSoulAcquire::OnKey(Key key) {
    // Escape, and any key while there are no rows, is reported as not handled here. This also
    // keeps the code below from indexing an empty list.
    if (key == Key::Escape || rows_.empty()) return false;
    if (key == Key::Space) {
        ui::Controls(rows_[currentSelect_]).Press(kGoButton);
    } else if (key == Key::Up || key == Key::Down) {
        // The selection stops at both ends: with 4 rows, Up from 0 stays at 0 and Down from 3
        // stays at 3.
        currentSelect_ = std::clamp(currentSelect_ + (key == Key::Up ? -1 : 1), 0, Count(rows_) - 1);
        updateSelectImg(true);
    }
    return true;
}

void HeroSoulAcquire::updateSelectImg(bool show) const {
    if (!show) return HideHighlight(*highlight_);
    HighlightRow(*highlight_, Get<ui::UEScrollPan>(kList), {}, kRowHeight, currentSelect_);
}

// ---- Taking a way ----

/// The way comes first, so that the screen on which the forms lie stays, for the player to come back to.
void HeroSoulAcquire::Leave() {
    // The flag is set before anything closes, so that code which runs during the closing already
    // finds it.
    HeroSoulAcquireContext::Instance().needClose = true;
    // The popup does not own its parent, which may be gone by now. In that case just the popup
    // closes.
    if (const Ref<VxUIFormBase> parent = parentUI_.Lock()) parent->Close();
    Close();
}

void HeroSoulAcquire::GoToStage(int stageID) {
    data::PvEData& progress = data::CurrentCampaign();
    // The stage is chosen first, because the difficulty passed to the map below is read from the
    // same progress.
    progress.GoToStage(stageID);
    ScreenViewMgr& screens = ScreenViewMgr::Instance();
    // From a battle's screen the way leads through the city, so the map is not opened straight on
    // top of the battle.
    if (std::ranges::count(kBattleScreens, screens.currentState()) > 0) screens.NavTo(kCityScreen);
    // With a difficulty the map opens on its chapters.
    screens.NavTo("StatePvE", ChapterMapArgs(false, progress.LastDiffTypeInt()));
    Leave();
}

void HeroSoulAcquire::Goto(Text feature) {
    ScreenViewMgr& screens = ScreenViewMgr::Instance();
    screens.NavTo(kCityScreen);
    const auto* shortcut = std::ranges::find(kShortcuts, feature, &Shortcut::name);
    // The screens' own names need no entry in the table and are passed on unchanged.
    if (shortcut == std::end(kShortcuts)) return screens.NavTo(feature);

    // These only choose what the screen shows first. The scripts read two of them as texts.
    CatchAndLog("The way to " + feature, [shortcut] {
        if (shortcut->tabbed) Script::Global(shortcut->tabbed).Set("currTabIndex", std::string("2"));
        // This leaves just the lambda, and the screen still opens below. "Jingjichang" sets the
        // tab and stops here, while "jubaopen" goes on to set event 23 before StateEvents opens.
        if (shortcut->eventId == 0) return;
        const Script events = Script::Global("DataManager.events");
        events.Set("eventId", shortcut->eventId);
        events.Set("noticeJump", std::string("true"));
    });
    // The screen is opened last, after the scripts' values are set, since it reads from them what
    // to show first.
    screens.NavTo(shortcut->screen);
}

}  // namespace tarvex::game
