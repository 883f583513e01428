/*
 * A developers' panel that starts battles from typed unit lists and replays recorded ones from
 * files. The inputs form four groups, formation and reinforcements for each side, and one table of
 * member pointers lets the same loops fill, store and check them all. To play, `IsValidate` turns
 * the inputs into unit lists, `SetPrefs` remembers the texts and `BattleMgr` gets the lists. The
 * replays share one helper and differ in how they find the recording in the file's bytes.
 * `BattleMgr::IsInBattle` then tells whether the panel may hide.
 */
#include "game/devtools/battle/panel_runtime.h"

#include "app/project_system.h"
#include "app/util/list_extensions.h"
#include "core/io/file.h"
#include "core/io/memory_stream.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_members.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "game/battle/battle.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/setting_data.h"
#include "game/devtools/battle/panel_runtime_control.h"
#include "game/toolkit/scene/backgrounds.h"
#include "game/toolkit/scene/scene_cameras.h"
#include "zone/model/template_manager.h"
#include "zone/model/templates/unit_info.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::game {
namespace {

using app::ListExtensions;
using app::ProjectSystem;
using battle::BattleMgr;
using data::SettingData;
using ui::WgtExtraInput;

constexpr const char* kFillKey = "inputFill";
constexpr uint8_t kOurs = 0, kEnemy = 1;
// Reinforcements are numbered from here on. `IsValidate` also relies on it being above 0 to tell
// them from a formation.
constexpr int kFirstRescue = 9;

MemoryStream Unpack(const Bytes& report) {
    Debuger::Log(FormatText("The report has {0} bytes", report.size()));
    MemoryStream recording = ListExtensions::ExtGetDecompressGZip(report);
    Debuger::Log(FormatText("The recording has {0} bytes", recording.Length()));
    // Rewound so that the replay reads the recording from its first byte.
    recording.SetPosition(0);
    return recording;
}

/// Plays what `open` finds in a file of the storage folder. Says whether a battle has begun; if not, the log says why.
bool Replay(const std::string& file, bool isValidate, MemoryStream (*open)(const Bytes&)) {
    // If reading or starting throws, the result is false even when some other battle is running,
    // because `IsInBattle` is then not asked.
    const bool isReadable = CatchAndLog("Replaying " + file, [&] {
        const auto recording =
            MakeRef<MemoryStream>(open(File::ReadAllBytes(ProjectSystem::StorageDir() + "/" + file)));
        BattleMgr::Instance().BattleRuntimeReplay(recording, isValidate);
    });
    return isReadable && BattleMgr::Instance().IsInBattle();
}

}  // namespace

/// One side's formation or reinforcements.
struct PanelRuntime::Group {
    // Start of the settings key; the input's own index follows, counted from 0 in each group. The
    // third input of our reinforcements is stored under "Our_Rescue_2".
    const char* key;
    Inputs PanelRuntime::* inputs;
    Units PanelRuntime::* units;
    uint8_t force;
    int firstPosition;
};

const std::vector<PanelRuntime::Group>& PanelRuntime::Groups() {
    using T = PanelRuntime;
    // Member pointers belong to no particular panel, so one table serves all instances. Its order
    // is also the order of checking, which decides whose error is shown first.
    static const std::vector<Group> groups = {
        {"Our_formate_", &T::ourFormate, &T::ourFormateUnitDimicList, kOurs, 0},
        {"Our_Rescue_", &T::ourRescue, &T::ourRescueUnitDimicList, kOurs, kFirstRescue},
        {"Enemy_formate_", &T::enemyFormate, &T::enemyFormateUnitDimicList, kEnemy, 0},
        {"Enemy_Rescue_", &T::enemyRescue, &T::enemyRescueUnitDimicList, kEnemy, kFirstRescue},
    };
    return groups;
}

void PanelRuntime::Describe() {
    using T = PanelRuntime;
    Class<T, WgtExtraWidget> panel("PanelRuntime");
    TARVEX_WITH_FIELDS(panel, T, ourFormate, ourRescue, enemyFormate, enemyRescue, labError, btnPlayNormal,
                       btnPlayRecord, btnReplayRuntime, btnReplayValidate, btnReplayPVP, btnReplayFill, btnClearData,
                       btnExchange, inputFill, ourFormateUnitDimicList, ourRescueUnitDimicList,
                       enemyFormateUnitDimicList, enemyRescueUnitDimicList);
    panel TARVEX_METHODS(T, OnBtnPlayNormalClick, OnBtnPlayRecordClick, ClickBtnReplayRuntime, ClickBtnReplayValidate,
                         OnBtnReplayPVPClick, OnBtnReplayFillClick, OnBtnClearDataClick, OnBtnExchangeClick,
                         AutoFillClearData, SetPrefs, IsValidate)
        .Method("GetUnitDimic", [](T&, const WgtExtraInput& input) { return GetUnitDimic(input); })
        .StaticMethod("Show", &T::Show);
}

void PanelRuntime::starting() {
    WgtExtraPanel::starting();
    if (Get() != this) return;  // Hidden before it could start: the camera is another screen's by now.
    AutoFillClearData(/*isClear=*/false);
    ui::SceneCameras::SetBattleCamera();
    // Wraps a member function as a callback, which lets the handlers stay plain methods.
    const auto bind = [this](const Button& button, void (PanelRuntime::*handler)(Sender)) {
        button->clickCallbacks.Add([this, handler](Sender sender) { (this->*handler)(sender); });
    };
    bind(btnClearData, &PanelRuntime::OnBtnClearDataClick);
    bind(btnPlayNormal, &PanelRuntime::OnBtnPlayNormalClick);
    bind(btnPlayRecord, &PanelRuntime::OnBtnPlayRecordClick);
    bind(btnReplayRuntime, &PanelRuntime::ClickBtnReplayRuntime);
    bind(btnReplayValidate, &PanelRuntime::ClickBtnReplayValidate);
    bind(btnReplayPVP, &PanelRuntime::OnBtnReplayPVPClick);
    bind(btnExchange, &PanelRuntime::OnBtnExchangeClick);
    bind(btnReplayFill, &PanelRuntime::OnBtnReplayFillClick);
    ui::TransparentBlack::Instance().PreGameObject();
}

// ---- The inputs

template <class Visit>
void PanelRuntime::EachPosition(Visit visit) const {
    for (const Group& group : Groups()) {
        const Inputs& inputs = this->*group.inputs;
        for (int i = 0; i < Count(inputs); ++i) {
            // An unset input is skipped without shifting the others: `i` remains its place in the
            // list, so keys and unit positions stay the same.
            if (inputs[i]) visit(group, i, *inputs[i]);
        }
    }
}

// Clearing empties only what is on screen. The stored texts stay until `SetPrefs` overwrites them,
// or `OnBtnReplayFillClick` in the case of `inputFill`.
void PanelRuntime::AutoFillClearData(bool isClear) {
    const auto fill = [isClear](WgtExtraInput& input, const std::string& key) {
        input.SetText(isClear ? "" : SettingData::Instance().GetStringKeyValue(key));
    };
    EachPosition([&](const Group& group, int i, WgtExtraInput& input) { fill(input, group.key + NumberText(i)); });
    fill(*inputFill, kFillKey);
}

// Empty texts are stored too, so a position that was cleared stays empty the next time.
// `inputFill` isn't among the groups and is saved by its own button.
void PanelRuntime::SetPrefs() const {
    EachPosition([](const Group& group, int i, const WgtExtraInput& input) {
        SettingData::Instance().SetStringKeyValue(group.key + NumberText(i), input.text());
    });
}

// Swaps the formations only, as far as the shorter list reaches; reinforcements stay with their
// side.
void PanelRuntime::OnBtnExchangeClick(Sender) {
    for (int i = 0; i < std::min(Count(ourFormate), Count(enemyFormate)); ++i) {
        const std::string ours = ourFormate[i]->text();
        ourFormate[i]->SetText(enemyFormate[i]->text());
        enemyFormate[i]->SetText(ours);
    }
}

// Rebuilds the four unit lists from the inputs. A text that can't be read, an unknown template or
// an empty formation raises an exception, whose message ends up in `labError`. After a failure the
// lists may be partly filled, so they are good for use only when this returns true.
bool PanelRuntime::IsValidate() try {
    labError->Text.clear();
    for (const Group& group : Groups()) (this->*group.units).clear();
    EachPosition([this](const Group& group, int i, const WgtExtraInput& input) {
        const Unit unit = GetUnitDimic(input);
        // An empty input means an empty position, not an error.
        if (!unit) return;
        unit->force = group.force;
        // Input 2 of the reinforcements gets 9 + 2 = 11 as `index` and as `rescueIndex`; input 2
        // of a formation gets 2, and its `rescueIndex` is left alone.
        unit->index = group.firstPosition + i;
        if (group.firstPosition > 0) unit->rescueIndex = unit->index;
        (this->*group.units).push_back(unit);
    });
    // Reinforcements don't count here: each side needs at least one unit in its formation.
    if (ourFormateUnitDimicList.empty() || enemyFormateUnitDimicList.empty())
        throw ArgumentException(" 任一方势力不能全为空!");
    return true;
} catch (const Exception& error) {
    labError->Text = error.what();
    return false;
}

// Reads a template ID and an optional speed, separated by a comma: "1001,2.5" gives template 1001
// with speed 2.5, while "1001" leaves the speed at its default. Further parts are ignored.
PanelRuntime::Unit PanelRuntime::GetUnitDimic(const WgtExtraInput& input) {
    if (input.text().empty()) return {};
    const std::vector<std::string> parts = Split(input.text(), ',');
    const auto unit = MakeRef<data::TarvexUnitDimic>();
    unit->templateID = Parse<int>(parts[0]);
    if (parts.size() > 1) unit->formateSpeed = Parse<float>(parts[1]);
    // Checked before the template is looked up, since the lookup below uses its result without a
    // null check.
    if (!unit->isValidateTemplateID())
        throw ArgumentException(FormatText("单位模板ID {0} 不存在,无效ID . ", unit->templateID));
    // Those of the template itself, so the next battle finds this `HPMax` too.
    unit->prop =
        Cast<battle::TarvexUnitProperties>(BattleMgr::Instance().TemplatesMgr()->getUnit(unit->templateID)->Properties);
    unit->prop->HPMax = unit->prop->HP;
    return unit;
}

// ---- The battles

void PanelRuntime::Play(bool isRecorded) {
    if (!IsValidate()) return;
    // Comes after the check, so texts that failed it don't replace the stored ones.
    SetPrefs();
    BattleMgr& battles = BattleMgr::Instance();
    battles.InitRuntime(ourFormateUnitDimicList, ourRescueUnitDimicList, enemyFormateUnitDimicList,
                        enemyRescueUnitDimicList, isRecorded, isRecorded);
    // If no battle has begun, the panel stays open with its inputs.
    if (battles.IsInBattle()) Hide();
}

void PanelRuntime::ReplayLast(const std::string& name, bool isValidate) {
    // These reports are unpacked as gzip, whatever their file extension says.
    if (!Replay("reports/" + name, isValidate, &Unpack)) return;
    Hide();
    PanelRuntimeControl::Show();
}

void PanelRuntime::ClickBtnReplayRuntime(Sender) {
    ReplayLast("Report_Replay.zip", /*isValidate=*/false);
}

void PanelRuntime::ClickBtnReplayValidate(Sender) {
    ReplayLast("Report_Validate.zip", /*isValidate=*/true);
}

void PanelRuntime::OnBtnReplayPVPClick(Sender) {
    // This report is read as it is, from its first byte and without unpacking.
    const auto open = [](const Bytes& report) { return MemoryStream(report); };
    if (Replay("reports/Report_Generate.zip", /*isValidate=*/false, open)) Hide();
}

void PanelRuntime::OnBtnReplayFillClick(Sender) {
    // Saved before the replay is tried, so a mistyped path comes back for correction. It is taken
    // relative to the storage folder.
    SettingData::Instance().SetStringKeyValue(kFillKey, inputFill->text());
    Replay(inputFill->text(), /*isValidate=*/false, [](const Bytes& report) {
        MemoryStream stream(report);
        stream.SetPosition(FindRecording(report));
        return stream;
    });
}

// Finds where the recording starts behind two 32-bit fields. The first gives the number of bytes
// after itself, the second how many bytes to skip after both. In a file of 100 bytes the first
// must be 96; if the second is 20, the recording starts at 8 + 20 = 28. A mismatch is logged and
// gives 0.
size_t PanelRuntime::FindRecording(ByteView report) {
    constexpr int64_t kField = sizeof(int32_t);
    const auto fail = [](const char* why) {
        EngineLog::Error(why);
        return size_t(0);
    };
    // Both fields must be there before either is parsed.
    if (std::ssize(report) < 2 * kField) return fail(" stream.Length < 8,not right formate ");
    // Held in 64 bits, so that adding the field size to a very large length can't overflow.
    const int64_t length = ListExtensions::ParseToInt(report);
    const int64_t skipped = ListExtensions::ParseToInt(report.subspan(kField));
    if (std::ssize(report) != kField + length) return fail(" stream.Length != allLength + 4");
    // The bound subtracts the second field, which `length` includes. At most 92 of the 96 bytes
    // can be skipped, which puts the start right at the end of the file.
    if (skipped < 0 || skipped > length - kField) return fail(" reportCount < 0 ");
    return static_cast<size_t>(2 * kField + skipped);
}

}  // namespace tarvex::game
