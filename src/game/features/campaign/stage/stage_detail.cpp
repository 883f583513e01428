/*
 * Shows one campaign stage: its rewards, enemies, drops, stars and remaining tries, with buttons
 * that lead on from there. The content comes in two parts. `OnInit` fills in what the tables say,
 * and `Show` asks for the server's record, from which `UpdateUI` writes the rest. `stage_` may
 * lack a stage and `record_` may not have come yet, so the code that can run early checks them
 * first. An error while showing the tables' part is logged and leaves the buttons working.
 */
#include "game/features/campaign/stage/stage_detail.h"

#include "app/assets/loader_utils.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/formation/formation.h"
#include "game/data/formation/formation_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/features/campaign/campaign.h"
#include "game/features/campaign/stage/icon_rows.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/navigation/tutorial_steps.h"
#include "game/session/game_session.h"
#include "game/toolkit/controls/counters.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/player/stamina.h"
#include "platform/engine/services/chance.h"
#include "platform/engine/waits.h"
#include "ui/render/stage/tarvex_ui_editor.h"

namespace tarvex::game {
namespace {

using namespace campaign;
using data::CurrentRole;
using data::GameDataManager;

constexpr const char* kLayout = "guanka/ui_guanka_xinxi";
constexpr const char* kChallengeButton = "btn_xiayiye";
constexpr int kSmallNameSize = 40;
constexpr float kGoldShift = 5;
constexpr int kBuffClip = 33;
constexpr uint32_t kCostColor = 0xB36834FF;
constexpr float kSecondsPerTip = 6;
/// The tips are written for the dark loading screen.
constexpr const char* kTipStyle = "<font size='28' color='fffdf63b'>";
constexpr const char* kTipStyleHere = "<font size='24' color='ff8a593b'>";

std::vector<std::string> ShuffledTips() {
    std::vector<std::string> tips;
    for (const auto& [key, tip] : ui::Script::Module("script.Config.LoadingTips").Table()->Entries()) {
        // Only this exact opening tag is replaced; a tip that starts otherwise keeps its own
        // style.
        tips.push_back(ReplaceAll(tip.ToString(), kTipStyle, kTipStyleHere));
    }
    // Each place but the last swaps with a later one: with three tips, the first takes the second
    // or third, and the second takes the third. No tip or a single one skips the loop, which also
    // keeps the range from being empty.
    for (int i = 0; i + 1 < Count(tips); ++i)
        std::swap(At(tips, i), At(tips, engine::Chance::Range(i + 1, Count(tips))));
    return tips;
}

void CentreIn(const ui::UICompment& parent, ui::DisplayNode& node, const ui::Size2D& size) {
    node.SetX((parent.Width() - size.width) / 2);
    node.SetY((parent.Height() - size.height) / 2);
}

}  // namespace

VxUIPvEStageDetail::VxUIPvEStageDetail(bool isFirstOccupy)
    : VxUIPvEStageDetail(Difficulty::SIMPLE, data::CurrentCampaign().LastStage()) {
    // `SIMPLE` above only fills the gap until the stage is known. It stays if there is no last
    // stage.
    if (const Stage stage = mStageConfig()) difficulty_ = stage->DiffType;
    isFirstOccupy_ = isFirstOccupy;
}

VxUIPvEStageDetail::VxUIPvEStageDetail(Difficulty diffType, Ref<data::PvEStageData> stage)
    : Form(kLayout), stage_(std::move(stage)), difficulty_(diffType) {}

Stage VxUIPvEStageDetail::mStageConfig() const {
    return stage_ ? stage_->stageConfig : nullptr;
}

int VxUIPvEStageDetail::Stars() const {
    // Needs a stage, because the config is dereferenced unchecked.
    return data::CurrentCampaign().GetStar(difficulty_, mStageConfig()->ID);
}

// ---- Opening and closing ----

void VxUIPvEStageDetail::OnInit() {
    BindButtons();
    HideAwards();
    // The first three wait for the server's record. The last is filled by `ShowName`, and stays
    // empty for a big stage, whose name is a picture.
    for (const char* label : {"lbl_cishu02", "lbl_saodangling02", "lbl_wanjiaming", "lbl_xiaoguanming"})
        SetText(label, "");
    Watch(&data::ItemData::itemChanged, [this] { UpdateItemNum(); });
    Follow(&data::RoleData::OnRoleLevelChange, [this] { ui::ShowStamina(*this); });
    // More tries whose answer was lost may have been bought, and the next ones cost more.
    OnReload([this] {
        // Asks for the stage and not for `record_`, since the lost answer may have been the first
        // record itself.
        if (mStageConfig()) LoadRecord();
    });
    // It brings new tries.
    Follow(rpc::GameSession::Instance().OnNewDay, [this] {
        // Only a form that already holds a record renews it; `Show` asks for the first one.
        if (record_) LoadRecord();
    });
    // Whatever the tables lack, the player can still leave.
    CatchAndLog("The stage form", [this] {
        // Both steps share one guard, so an error in the first also leaves out the rows and the
        // keys.
        ShowStage();
        InitRowsAndKeys();
    });
}

void VxUIPvEStageDetail::BindButtons() {
    OnTap({"btn_guanbi", "btn_fanhui"}, [this] { goBack(); });
    OnTap(kChallengeButton, [this] { challege(); });
    OnTap("btn_tianjiatili", [this] { ReqBuyVit(); });
    OnTap("btn_goumai", [this] { BuyChallegeTimes(); });
    OnTap("btn_saodang", [this] { Sweep(); });
    OnTap("btn_tiaozhanta", [this] { LevyOrChallengeOccupier(); });
    OnTap("btn_jiangli", [this] { ShowAwards(); });
    OnTap("btn_budui", [] { ScreenViewMgr::Instance().NavTo("StateZhenfa"); });
    OnTap("btn_mingrentang", [this] {
        Adopt(ui::Script::Module("script.State.StatePvE.PvEStageOccupyListUI").Call("ShowFromCSharp", RefTo(this)));
    });
}

void VxUIPvEStageDetail::Show() {
    // The form opens before the request, because `UpdateUI` ignores a record while the form is not
    // open.
    Form::Show();
    if (mStageConfig()) LoadRecord();
}

void VxUIPvEStageDetail::OnShow() {
    Form::OnShow();
    const auto formation = data::CurrentFormations().GetDefaultFormation();
    SetShown("img_buduitixing", formation && formation->IsPosValid());
    if (IsFightStepDue(mStageConfig())) ShowTutorial();
    AnnounceOccupation(isFirstOccupy_);
}

void VxUIPvEStageDetail::ShowTutorial() {
    const auto isAt = [stage = mStageConfig()](const char* constant) { return IsTutorialStage(stage, constant); };
    const char* function = "pve_guide_detail";
    // Stage 10 counts only while its formation step is due, and then the focus moves to the
    // formation button too. Otherwise it gets the general hint, like a stage that is not named
    // here.
    if (isAt("stage_10") && IsStepDue("GUIDE_INDEX_FORMATION")) {
        Focus().MoveTo("btn_budui");
        function = "pve_guide_detail_team";
    } else if (isAt("stage_1") || isAt("stage_2") || isAt("stage_3")) {
        function = "pve_guide_detail_force";
    }
    ShowHint(function, root, root);
}

void VxUIPvEStageDetail::OnClose() {
    // The member is emptied before the panel is told, so a second close does not tell it again.
    if (const auto panel = std::exchange(awardPanel_, {})) panel->Notify("Hide", true);
    Form::OnClose();
}

// ---- What the tables say ----

void VxUIPvEStageDetail::ShowStage() {
    const Stage stage = mStageConfig();
    const Chapter chapter = Tables().GetPvEChapter(difficulty_, stage->ChapterID);
    SetPicture("img_jieshao01", "/icons/guanka/FortPng/", stage->FortPng);
    SetText("lbl_zhang", chapter ? chapter->SceneName : "");
    SetText("lbl_yinbi", stage->Gold);
    ui::MoveBy(Get("lbl_yinbi"), kGoldShift, 0);
    SetText("lbl_jingyan", "+" + ToText(stage->EXP));
    SetShown("img_kechufa", stage->BattleBuff == 1);
    ShowName();
    ShowBuff();

    const bool isBig = stage->IsBigStage();
    // A big stage can be repeated from the start, a small one only once it has a star.
    // `cav_kaishi` and `lbl_zhengzhan_no` are opposites, so exactly one of them shows.
    const bool canRepeat = isBig || Stars() > 0;
    SetShown({"cav_shouman", "img_zhongguanming"}, isBig);
    SetShown({"cav_tips", "lbl_zhanling_no"}, !isBig);
    SetShown("cav_kaishi", canRepeat);
    SetShown("lbl_zhengzhan_no", !canRepeat);
    if (isBig) {
        const auto stars = MakeRef<ui::VxUIStars>(Stars(), kMostStars, 1.0f, 0, ui::VxUIStars::DIRECTION_HORIZONTAL);
        stars->ShowAll(Get("cav_xing"));
        CentreIn(*Get("cav_xing"), *stars, {stars->Width(), stars->Height()});
    } else {
        // Has a guard of its own, so that missing tips do not cost the player the hero's line
        // below.
        CatchAndLog("The stage form", [this] { Run(DoPlayTips(ShuffledTips(), kSecondsPerTip)); });
    }

    // A hero of the formation speaks if there is one, then any hero of the player's. With neither,
    // or with no line for the stage, the text box is left alone.
    Ref<data::HeroData> speaker = CurrentRole().RandomHeroInFormation();
    if (!speaker) speaker = CurrentRole().RandomHero();
    const std::string line = speaker ? GetPvEStageDialogue(speaker, stage->ID, Stars()) : "";
    if (!line.empty()) SetMarkup("tbh_duihua", line);
}

void VxUIPvEStageDetail::ShowName() {
    const Stage stage = mStageConfig();
    if (!stage->IsBigStage()) {
        Get<ui::UELabel>("lbl_xiaoguanming")->SetFontSize(kSmallNameSize);
        return SetText("lbl_xiaoguanming", stage->Name);
    }
    const Ref<ui::Image> image = app::LoaderUtils::LoadImage(kNamePictures, stage->NamePNG);
    if (!image) return;
    const Ref<ui::UICompment> name = Get("img_zhongguanming");
    const ui::Size2D size = ui::SizeOf(image);
    ui::PutImage(name, image);
    // The node takes the picture's own size and is centred for it: 200 by 60 in a parent of 300 by
    // 80 lands at (50, 10).
    name->setSize(size.width, size.height);
    CentreIn(*Cast<ui::UICompment>(name->Parent()), *name, size);
}

void VxUIPvEStageDetail::ShowBuff() {
    const int id = data::CurrentCampaign().chapterInfo->buff;
    // The chapter must have a buff and the stage must make use of it. The chapter map puts its
    // buff marker under the same condition, so change both together.
    if (id <= 0 || mStageConfig()->BattleBuffDo != 1) return SetShown("cav_buff", false);
    const auto buff = Tables().GetPvEBuffConfig(id);
    if (buff && SetPicture("img_buff1", kPictures, buff->ImageName, ui::SkinStyle::IMAGE_STYLE_BACK_4, kBuffClip)) {
        SetShown("cav_buff", true);
    }
}

void VxUIPvEStageDetail::InitRowsAndKeys() {
    const Stage stage = mStageConfig();
    if (stage->MonsterParsed) ShowEnemies(Get("cav_difang"), stage->ID, *stage->MonsterParsed, kStageRows);

    // The keys go left from the challenge button through the drops, and up from it through the other buttons.
    std::vector<std::string> bottomRow;
    if (stage->ItemShowParsed) {
        const Ref<DropRow> drops = ShowDrops(Get("cav_diao"), *stage->ItemShowParsed, kStageRows);
        // Counts the icons and not the ids, because `ShowDrops` leaves out what the tables lack.
        // The handler holds the row by reference count, so it stays valid as long as the key does.
        // A key press does nothing here; gaining the focus is what shows the card.
        for (int i = 0; i < Count(drops->GetAll()); ++i) {
            Focus().Add({{.name = bottomRow.emplace_back("drop" + ToText(i)),
                          .up = "btn_saodang",
                          .highlight = [drops, i](bool focused) { PressDrop(*drops, i, focused); },
                          .press = [] {}}});
        }
    }
    // With two drops the row reads drop0, drop1, "btn_budui" and the challenge button.
    bottomRow.insert(bottomRow.end(), {"btn_budui", kChallengeButton});
    // The bottom row and the column both end at the challenge button. They meet there, and the
    // focus starts there.
    Focus()
        .Add({{.name = "btn_budui", .up = "btn_saodang"},
              {.name = "btn_mingrentang", .up = "btn_tianjiatili", .down = "btn_goumai"}})
        .Row(bottomRow)
        .Row({"btn_mingrentang", "btn_tiaozhanta"})
        .Column({"btn_tianjiatili", "btn_tiaozhanta", "btn_goumai", "btn_saodang", kChallengeButton})
        .MoveTo(kChallengeButton);
}

// The list is taken by value because the routine outlives the call that started it; a reference
// would dangle after the first wait.
Routine VxUIPvEStageDetail::DoPlayTips(std::vector<std::string> tipList, float duration) {
    ui::TarvexUIEditor& editor = ui::TarvexUIEditor::Instance();
    if (const auto emoticons = editor.CpjEmotion()) {
        Get<ui::UETextBoxHtml>("tbh_tips")->RichTextLayer()->AddResource(editor.XmlPathEmotion, emoticons);
    }
    // Goes round the tips without end. An empty list has to stop here, since a round without a tip
    // would have no wait in it and would never give control back.
    while (!tipList.empty()) {
        for (const std::string& tip : tipList) {
            SetMarkup("tbh_tips", tip);
            co_await engine::WaitSeconds(duration);
        }
    }
}

std::string VxUIPvEStageDetail::GetPvEStageDialogue(const Ref<data::HeroData>& hero, int stageID, int starNum) {
    const data::PvEDialogueManager& dialogues = data::PvEDialogueManager::Instance();
    const auto row = dialogues.GetDialogueConfig(stageID);
    // More stars than the maximum give no line. Otherwise none takes the first pool, the maximum
    // takes the third, and anything between takes the second.
    if (!row || starNum > kMostStars) return "";
    const auto& pool = starNum <= 0           ? row->DialogueParsed1
                       : starNum < kMostStars ? row->DialogueParsed2
                                              : row->DialogueParsed3;
    if (!pool || pool->empty()) return "";
    const std::string line =
        dialogues.WithoutPadding(ReplaceAll(At(*pool, engine::Chance::Range(0, Count(*pool))), "$N", ""));
    // What is left after "$N" and the padding are gone may be nothing, and then the caller shows
    // no bubble text. The name is escaped because the result is read as markup, where a "<" in it
    // would start a tag.
    return line.empty() ? "" : Msg(PVE, "pve_guanka_dialog_1", "ffffffff", EscapeMarkup(hero->heroView->name), line);
}

// ---- What the server says ----

void VxUIPvEStageDetail::UpdateUI() {
    // The answer may come after the player has closed the form.
    if (!record_ || !IsOpen()) return;
    protocol::SmallCopyView& record = *record_;
    // Corrects the record itself, so later readers of `record_` see no negative count either.
    record.challengeTime = std::max<int16_t>(record.challengeTime, 0);
    SetText("lbl_cishu02", FormatText("{0}/{1}", record.challengeTime, record.maxTime));

    constexpr std::string_view kSeconds = ":00";
    std::string_view resetTime = record.refreshTime;
    // Drops whole seconds: "05:00:00" becomes "05:00", while "05:00:30" stays as it is.
    if (resetTime.ends_with(kSeconds)) resetTime.remove_suffix(kSeconds.size());
    SetText("lbl_shuaxin02", std::string(resetTime));

    SetText("lbl_wanjiaming", record.hasAllStar ? record.firstAllStar : Msg(PVE, "pve_display_0"));
    SetText("lbl_jlts", Msg(PVE, IsOccupier() ? "pve_tip_85" : "pve_tip_86"));
    // The caption has two cases, but the button has three states. With no first player it reads
    // "pve_tip_66" and is disabled, for the occupier it reads the same and works, and for anyone
    // else it reads "pve_tip_67".
    SetText("btn_tiaozhanta", Msg(PVE, record.hasAllStar && !IsOccupier() ? "pve_tip_67" : "pve_tip_66"));
    Get("btn_tiaozhanta")->SetDisable(!record.hasAllStar);
    UpdateItemNum();
}

void VxUIPvEStageDetail::UpdateItemNum() {
    ui::ShowStamina(*this);
    // Item changes can arrive before the record. Stamina does not need it, but the lines below do.
    if (!record_) return;
    // The player's own items overrule the count in the record, which grows stale once items
    // change.
    record_->clearTokenCount = data::CurrentItems().GetItemNum(kSweepItem);
    SetText("lbl_saodangling02", record_->clearTokenCount);
    SetCost("lbl_xhtili", record_->needMilitaryOrder, ui::HeldStamina(), kCostColor);
}

// ---- The panel of awards ----

void VxUIPvEStageDetail::ShowAwards() {
    SetShown("cav_xinxi", false);
    SetShown("cav_jiangli", true);
    // The panel is made at the first opening and kept. `HideAwards` only hides its container, so
    // later openings just show it again, and `OnClose` ends it.
    if (awardPanel_) return;
    awardPanel_ =
        ui::Script::Module("script.State.StatePvE.PvEFightOtherAwardUI").Call("ShowFromCSharp", Get("cav_jiangli"));
}

void VxUIPvEStageDetail::HideAwards() {
    SetShown("cav_jiangli", false);
    SetShown("cav_xinxi", true);
}

void VxUIPvEStageDetail::goBack() {
    // With the awards open, the first step back returns to the stage, and the next one leaves the
    // form.
    if (IsShown("cav_jiangli")) return HideAwards();
    // Makes the chapter map reopen at the difficulty and chapter stored last, so it has to be set
    // before the map is opened.
    data::CurrentCampaign().IsShowLast = true;
    ScreenViewMgr::Instance().NavToWithArgs("StatePvE", ChapterMapArgs(isFirstOccupy_, static_cast<int>(difficulty_)));
}

void VxUIPvEStageDetail::Describe() {
    using T = VxUIPvEStageDetail;
    // The quoted names are what scripts call, odd spellings included, so renaming a C++ member
    // must leave them as they are. `challege` is there twice, so that a script can also call it
    // with a button as argument.
    Class<T, VxUIFormBase>("VxUIPvEStageDetail")
        .Constructor<bool>()
        .Constructor<Difficulty, Ref<data::PvEStageData>>()
        .StaticProperty("KEY_FORMATION", &T::KEY_FORMATION)
        .StaticMethod("GetPvEStageDialogue", &T::GetPvEStageDialogue)
        .Field("data", &T::record_)
        .Field("mStage", &T::stage_)
        .Property("mStageConfig", &T::mStageConfig)
        .Method("ReqStageInfo", &T::ReqStageInfo)
        .Method("challege", &T::challege)
        .Method("challege", [](T& form, const Ref<DisplayNode>& /*button*/) { form.challege(); })
        .Method("ReqStartChallenge", &T::ReqStartChallenge)
        .Method("BuyChallegeTimes", &T::BuyChallegeTimes)
        .Method("ReqBuyVit", &T::ReqBuyVit)
        .Method("ShowAwards", &T::ShowAwards)
        .Method("HideAwards", &T::HideAwards)
        .Method("goBack", &T::goBack)
        .Method("OnSweepSuccess", &T::OnSweepSuccess)
        .Method("OnWorshipSuc", &T::OnWorshipSuc)
        .Method("OnStageGiveUp", &T::OnStageGiveUp)
        .Method("OnBattlePrepareConfirm", &T::OnBattlePrepareConfirm);
}

}  // namespace tarvex::game
