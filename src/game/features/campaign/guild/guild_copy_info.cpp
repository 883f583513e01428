/*
 * Shows a guild's dungeon and starts the battle in it. The constructor reads the script's texts
 * into `dungeon_`, and OnInit fills the form from that in steps that one guard covers. Later
 * changes of the guild's news replace just the three texts about the fighter and draw them again
 * through ShowFighter. A challenge goes to the server, and its answer is handled with copies of
 * what it needs, so it does not depend on the form. The ways out close the form first and then
 * navigate.
 */
#include "game/features/campaign/guild/guild_copy_info.h"

#include "app/assets/loader_utils.h"
#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "game/battle/battle.h"
#include "game/data/campaign/pve_scene_config.h"
#include "game/data/campaign/scene_monsters.h"
#include "game/data/constants.h"
#include "game/data/tables/monster_tables.h"
#include "game/features/campaign/common.h"
#include "game/features/campaign/stage/icon_rows.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/screen_names.h"
#include "game/session/services/rival_sessions.h"
#include "game/toolkit/helpers/scripts.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "game/toolkit/icons/hero_icons.h"
#include "ui/render/stage/loading.h"

namespace tarvex::game {
namespace {

using data::GuildCopySceneConfig;

constexpr size_t kTextCount = 17;
// RefreshCurrentBattleHead writes this same word when nobody is fighting, so ShowFighter needs one
// test for both the script's texts and later news.
constexpr std::string_view kNobody = "null";
constexpr int kMinutesAnHour = 60, kMinutesADay = 24 * kMinutesAnHour;
constexpr std::array kDifficulties = {"pve_diff_10", "pve_diff_11", "pve_diff_12"};

// The lords' slots, by the number in their names. The spare one comes first, and only with eight lords.
constexpr int kFirstSlot = 3, kFinalSlot = 9, kSpareSlot = 10;
// Both ends count: slots 3 to 9 are seven.
constexpr int kUsualSlots = kFinalSlot - kFirstSlot + 1;
constexpr float kSlotLift = 8, kStarNudge = -3;
// The final lord is larger.
constexpr float kFinalScale = 1.2f, kFinalIconLift = 17, kFinalSlotDrop = 30;
constexpr ui::Point2D kFinalStarNudge{4, 14};

// Gives days and whole hours, dropping the rest. 1500 minutes are 1 day and 60 minutes over, so
// "state_469" gets 1 and 1; 1440 give "state_466" with 1 day; 45 give "state_468", which takes no
// number.
std::string TimeLimitText(int minutes) {
    const int days = minutes / kMinutesADay, hours = minutes % kMinutesADay / kMinutesAnHour;
    if (days < 1) return hours < 1 ? Msg(STATE, "state_468") : Msg(STATE, "state_467", hours);
    return hours < 1 ? Msg(STATE, "state_466", days) : Msg(STATE, "state_469", days, hours);
}

Ref<ui::VxUIHeroIcon> MakeLordIcon(const data::HeroMonsterConfig& lord, bool isCleared, bool isFinal) {
    const auto icon = MakeRef<ui::VxUIHeroIcon>();
    icon->SetQuality(lord.Color);
    icon->SetHeadQualityImg(lord.Color, lord.QLevel, 0);
    icon->SetHeroImageName(lord.icon());
    icon->SetStarNum(lord.Star);
    icon->SetStarOffsetX(kStarNudge + (isFinal ? kFinalStarNudge.x : 0));
    icon->SetStarOffsetY(kStarNudge + (isFinal ? kFinalStarNudge.y : 0));
    // The mark of a cleared lord is a square of this side, so it grows with the final lord's icon.
    const float size = icon->Width() * (isFinal ? kFinalScale : 1);
    if (isFinal) {
        icon->SetExpectedScale(kFinalScale, kFinalScale);
        icon->SetOffsetY(-kFinalIconLift);
    }
    if (isCleared) {
        const auto mark =
            campaign::MakePicture(app::LoaderUtils::LoadImage(data::Constants::PATH_COMMON, "ui_common_hc"));
        mark->setSize(size, size);
        // Into what is scaled and lifted with the head.
        icon->ClickableNode()->Parent()->AddChild(mark);
    }
    return icon;
}

}  // namespace

VxUIGuildCopyInfo::VxUIGuildCopyInfo(const std::vector<std::string>& texts)
    : Form("gonghui/ui_gonghui_tdfuben", kPage | kCentred), dungeon_(Read(texts)) {}

VxUIGuildCopyInfo::Dungeon VxUIGuildCopyInfo::Read(const std::vector<std::string>& texts) {
    // Tested before anything is read, because the steps below move through the list without
    // looking for its end.
    if (texts.size() != kTextCount) throw ArgumentException("A dungeon is described by 17 texts");
    auto next = texts.begin();
    // Braced initialisers run from left to right, so each field takes the next text. The order
    // here must stay that of the struct and of the script's list; a field put in between shifts
    // all that follow it.
    return {.id = Parse<int>(*next++),
            .name = *next++,
            .titlePicture = *next++,
            .fortPicture = *next++,
            .difficulty = Parse<int>(*next++),
            .fightTime = *next++,
            .goldRate = Parse<float>(*next++),
            .goldMax = Parse<float>(*next++),
            .limitMinutes = Parse<int>(*next++),
            .stageNum = Parse<int>(*next++),
            .progress = *next++,
            .challengesLeft = *next++,
            .challengesAllowed = *next++,
            .roleName = *next++,
            .icon = *next++,
            .vip = *next++,
            .bonus = *next++};
}

void VxUIGuildCopyInfo::OnInit() {
    Follow(data::GameDataManager::Instance().OnGuildCopyChange,
           [this](const auto& info) { RefreshCurrentBattleHead(info); });
    OnTap("btn_guanbi", [this] { BtnClose(); });
    OnTap("btn_fanhui", [this] { BtnBack(); });
    OnTap("btn_budui", [this] { LeaveFor("StateZhenfa"); });
    OnTap("btn_zhandou", [this] { challege(); });
    Focus().Row({"btn_budui", "btn_zhandou"}).MoveTo("btn_zhandou");

    // Whatever is wrong with the dungeon, the player can leave.
    CatchAndLog("Showing the guild's dungeon", [this] {
        // A step that throws keeps the later ones from running, but what the earlier ones have
        // drawn stays.
        ShowFighter();
        ShowFacts();
        ShowLords();
        if (const auto ids = GuildCopySceneConfig::GetSceneMonsterByStageNum(dungeon_.id, dungeon_.stageNum)) {
            campaign::ShowEnemies(Get("cav_difang"), dungeon_.id, *ids, campaign::kGuildRows);
        }
        if (const auto ids = GuildCopySceneConfig::GetSceneItemShowsByStageNum(dungeon_.id, dungeon_.stageNum)) {
            campaign::ShowDrops(Get("cav_diaoluo"), *ids, campaign::kGuildRows);
        }
    });
}

void VxUIGuildCopyInfo::ShowFacts() {
    SetText("lbl_jia", dungeon_.bonus);
    SetText("lbl_lueduoding", dungeon_.name);
    // The progress is still a text here. One that is no number costs the gauge and its label,
    // while the guard of its own lets the other facts below appear. "45" fills the gauge to 0.45
    // and reads "45%".
    CatchAndLog("The dungeon's progress", [this] {
        Get<ui::UEGauge>("gag_jingyan")->SetPercent(Parse<float>(dungeon_.progress) / 100);
        SetText("gag_jingyan", dungeon_.progress + "%");
    });
    SetText("lbl_zi06", dungeon_.challengesLeft + "/" + dungeon_.challengesAllowed);
    // A difficulty outside 0 to 2 has no name, and the label stays as the layout has it.
    if (dungeon_.difficulty >= 0 && dungeon_.difficulty < std::ssize(kDifficulties)) {
        SetText("lbl_nan02", Msg(PVE, kDifficulties[dungeon_.difficulty]));
    }
    SetText("lbl_zi08", TimeLimitText(dungeon_.limitMinutes));
    // The picture's name ends before the first underscore: "fort_2" gives "fort". Without an
    // underscore, find returns npos and substr takes the whole name.
    SetPicture("img_tu01", "/icons/guanka/FortPng/", dungeon_.fortPicture.substr(0, dungeon_.fortPicture.find('_')));
}

void VxUIGuildCopyInfo::ShowLords() {
    const auto scenes = GuildCopySceneConfig::GetScenesByStage(dungeon_.id);
    // With seven scenes the first goes to slot 3 and the seventh to slot 9. With eight, the first
    // takes slot 10, the second 3 + 1 - 1 = 3, and the eighth slot 9 again. Scenes past the eighth
    // are not drawn, and with fewer than seven no lord reaches the final slot, so none is
    // enlarged.
    const int spare = Count(scenes) > kUsualSlots ? 1 : 0;
    for (int number = 0; number < std::min(Count(scenes), kUsualSlots + spare); ++number) {
        const int slot = number < spare ? kSpareSlot : kFirstSlot + number - spare;
        // A lord that is not found is skipped without moving the others, since the slot depends on
        // the scene's place alone.
        if (const auto lord = data::FindSceneMonster(scenes[number]->LordID)) ShowLord(slot, *lord, number + 1);
    }
}

// `number` is the scene counted from 1, as `stageNum` is. At stage 3 of seven scenes, lords 1 and
// 2 are marked as cleared, and lord 3, in slot 5, gets "img_zhan05". The spare slot never shows
// that sign.
void VxUIGuildCopyInfo::ShowLord(int slot, const data::HeroMonsterConfig& lord, int number) {
    const std::string digits = fmt::format("{:02}", slot);
    const auto canvas = Get("cav_tu" + digits);
    canvas->SetVisible(true);
    canvas->AddChild(MakeLordIcon(lord, number < dungeon_.stageNum, slot == kFinalSlot));
    // The shift starts from where the canvas is, so a second call for the same slot would move it
    // again. The final slot ends up 30 - 8 = 22 lower.
    canvas->SetY(canvas->Y() - kSlotLift + (slot == kFinalSlot ? kFinalSlotDrop : 0));
    if (number == dungeon_.stageNum && slot != kSpareSlot) SetShown("img_zhan" + digits, true);
}

// ---- Who is fighting

void VxUIGuildCopyInfo::RefreshCurrentBattleHead(const Ref<data::GameDataManager::GuildCopyInfos>& info) {
    // An empty name clears the head and the VIP level too, so nothing of the last fighter remains.
    // Without any info the old values stay and are merely drawn again.
    if (info && info->roleName.empty()) {
        dungeon_.roleName = dungeon_.icon = dungeon_.vip = kNobody;
    } else if (info) {
        dungeon_.roleName = info->roleName;
        dungeon_.icon = info->icon;
        dungeon_.vip = NumberText(info->vipLevel);
    }
    ShowFighter();
}

void VxUIGuildCopyInfo::ShowFighter() {
    const bool hasName = dungeon_.roleName != kNobody, hasHead = dungeon_.icon != kNobody;
    SetShown({"lbl_zi09", "img_dadou"}, hasName);
    SetShown("cav_touxiang", hasHead);
    SetText("lbl_zi09", dungeon_.roleName);
    // Without a VIP level the head is a plain picture set on the canvas, and the name keeps its
    // colour. With one, scripts supply the name's colour and a head made for that level.
    if (dungeon_.vip == kNobody) {
        if (hasHead) {
            SetPicture("cav_touxiang", data::Constants::PATH_SYS_HEAD, dungeon_.icon, ui::SkinStyle::IMAGE_STYLE_ALL_8,
                       0);
        }
        return;
    }

    const int vip = Parse<int>(dungeon_.vip);
    const Value color = ui::Script::Global("_G").Call("GetVipColor", vip);
    SetColor("lbl_zi09", ui::UIUtils::ParseColorRGBAFromHtml(color.ToString()));
    if (!hasHead) return;
    const Value head = ui::Script::Module("script.common.HeroHead96").CallOnNew("Show", vip, dungeon_.icon);
    // News may come many times while the form is open, so the former head goes before the new one
    // is put in.
    Get("cav_touxiang")->RemoveAllChildren(true);
    Put("cav_touxiang", head.As<Ref<ui::DisplayNode>>());
}

// ---- The buttons

void VxUIGuildCopyInfo::LeaveFor(const char* screen) {
    Close();
    ScreenViewMgr::Instance().NavTo(screen);
}

void VxUIGuildCopyInfo::BtnClose() {
    LeaveFor(kCityScreen);
}

void VxUIGuildCopyInfo::BtnBack() {
    // Set before navigating, so that the guild's screen can already see it when it opens.
    data::GameDataManager::Instance().isFactionCopyBack = true;
    LeaveFor("StateGuild");
}

void VxUIGuildCopyInfo::challege() {
    // The number of challenges is parsed here and not in Read, so a text that is no number does
    // not keep the form from being built.
    if (Parse<int>(dungeon_.challengesLeft) < 1) return ui::Toast(PVE, "pve_txt_29");
    const engine::Handle<ui::Loading> loading = ui::Loading::StartLoading();
    // Shared by success and failure, so the loading sign ends either way. The handle is tested
    // because the sign may be gone by then.
    const auto stopLoading = [loading] {
        if (loading) loading->Stop();
    };
    // The battle is the screen's: a new day may meanwhile have had the script show the dungeon on a new form.
    const auto fight = [stopLoading, dungeon = dungeon_, screen = ScreenViewMgr::Instance().currentState()](
                           const Ref<protocol::FactionCopyResultView>& reply) {
        stopLoading();
        // An answer that comes after the player has gone to another screen starts no battle,
        // though the loading sign has been stopped.
        if (ScreenViewMgr::Instance().currentState() != screen) return;
        // The dungeon and stage are those of the reply; the name, fight time and gold values come
        // from the copy taken when the button was tapped.
        battle::BattleMgr::Instance().GuildCopyInit(reply, GuildCopySceneConfig::GetSceneConfigByStageNum(
                                                               reply->copyId, reply->stageNum, dungeon.name,
                                                               dungeon.fightTime, dungeon.goldRate, dungeon.goldMax));
    };
    rpc::FactionSession::StartChallenge(fight, [stopLoading](const auto&) { stopLoading(); });
}

}  // namespace tarvex::game
