/*
 * Measures the frame rate, turns it into a cached text and draws that text as an overlay.
 * `OnUpdate` gathers rates until the interval has run out, then `Refresh` renews the text and its
 * colour, which `OnGui` draws without measuring anything itself. The node probe is separate: its
 * buttons compare the live display nodes with a remembered list and report the difference.
 */
#include "game/devtools/consoles/fps_mono.h"

#include <algorithm>

#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "game/battle/battle.h"
#include "platform/device/debug_tools.h"
#include "platform/engine/time.h"
#include "ui/core/components/ui_compment.h"

namespace tarvex::game {
namespace {

using engine::Panels;
using engine::Time;
using ui::DisplayNode;

// Below 10 the text is red, from 10 to just under 25 yellow, and from 25 on green.
constexpr float kPoorRate = 10;
constexpr float kGoodRate = 25;
constexpr engine::Color kRed{1, 0, 0}, kYellow{1, 1, 0}, kGreen{0, 1, 0};

constexpr float kProbeLeft = 10;
constexpr engine::Vec2 kProbeButton{100, 50};

std::string MemoryText() {
    // Filled only if the query succeeds. Otherwise it stays empty, and the overlay still shows the
    // rate and the node count.
    std::string text;
    CatchAndLog("FPSMono", [&] {
        const device::MemoryInfo memory = device::DebugTools::GetMemoryInfo();
        text = FormatText("系统内存: {0}K\n已用大小: {1}K\n当前应用内存: {2}K\n", memory.totalMemory, memory.usedMemory,
                          memory.currAppMemory);
    });
    return text;
}

}  // namespace

void FPSMono::Describe() {
    using T = FPSMono;
    Class<LabelStyle>("FPSMono+LabelStyle")
        .Field("fontSize", &LabelStyle::fontSize)
        .Field("textColor", &LabelStyle::textColor);
    Class<T, Component>("FPSMono")
        .Field("updateInterval", &T::updateInterval)
        .Field("FPSOnly", &T::FPSOnly)
        .Field("NodeTest", &T::NodeTest)
        .Field("isEveryUpdate", &T::isEveryUpdate)
        .Field("fomsSize", &T::fomsSize)
        .Field("labRect", &T::labRect)
        .Field("labStyle", &T::labStyle)
        .Property("format", &T::Format);
    Class<GameDebug, Component>("GameDebug").Field("debugMenu", &GameDebug::debugMenu).Method("Open", &GameDebug::Open);
}

void FPSMono::OnCreate() {
    // The flag is read only here. Later changes go through `SetEnabled` and leave the flag as it
    // is.
    SetEnabled(battle::BattleMgr::Instance().isShowFPS);
}

void FPSMono::OnUpdate() {
    // While the game stands still there is no rate.
    if (Time::Delta() <= 0) return;
    // The delta is in scaled time, so dividing the scale by it gives the real rate: at double
    // speed a frame of 0.02 s has a delta of 0.04, and 2 / 0.04 is 50.
    const float rate = Time::Scale() / Time::Delta();
    if (isEveryUpdate) {
        fps_ = rate;
        return Refresh();
    }
    // Starts at 0, so the first frame with a positive delta already refreshes the text.
    timeleft_ -= Time::Delta();
    accum_ += rate;
    ++frames_;
    if (timeleft_ > 0) return;
    // The mean of the single rates, so 20 and 60 give 40. `frames_` was just incremented and
    // cannot be zero.
    fps_ = accum_ / static_cast<float>(frames_);
    Refresh();
    timeleft_ = updateInterval;
    accum_ = 0;
    frames_ = 0;
}

void FPSMono::Refresh() {
    format_ = FormatText("Fps:{0:F1}\n节点个数:{1}\n", fps_, DisplayNode::GetDisplayNodeReferenceCount());
    if (!FPSOnly) format_ += MemoryText();
    labStyle.textColor = fps_ < kPoorRate ? kRed : fps_ < kGoodRate ? kYellow : kGreen;
}

void FPSMono::OnGui() {
    Panels::Panel("FPSMono", {labRect.x, labRect.y}, [this] {
        Panels::SetTextSize(static_cast<float>(labStyle.fontSize));
        Panels::Label(format_, labStyle.textColor);
    });
    if (NodeTest) ProbeNodes();
}

// ---- The node probe ----

void FPSMono::ProbeNodes() {
    DisplayNode::UseReferenceCheck = true;
    Panels::Panel("FPSMono.NodeTest", {kProbeLeft, 0, kProbeButton.x, 4 * kProbeButton.y}, [this] {
        float y = 0;
        const auto pressed = [&y](const char* text) {
            // Uses the current y and moves it on by one button height, so the four buttons sit at
            // 0, 50, 100 and 150.
            Panels::PlaceAt({0, std::exchange(y, y + kProbeButton.y)});
            return Panels::Button(text, kProbeButton);
        };
        if (pressed("insert")) {
            const auto nodes = DisplayNode::GetReferenceList().value();
            nodelistbuff_.assign(nodes.begin(), nodes.end());
        }
        if (pressed("consten")) FindNewNodes();
        if (pressed("show")) ReportNewNodes();
        if (pressed("clear")) {
            nodelistbuff_.clear();
            nonenodelist_.clear();
        }
    });
}

void FPSMono::FindNewNodes() {
    std::vector<const DisplayNode*> known;
    // A node that has died locks to null. A new node at the same address is therefore still found
    // to be new, and the nulls match no live node.
    for (const auto& node : nodelistbuff_) known.push_back(node.Lock().get());
    // The binary search below needs the pointers in order.
    std::ranges::sort(known);
    nonenodelist_.clear();
    const auto nodes = DisplayNode::GetReferenceList().value();
    for (const auto& node : nodes) {
        if (!std::ranges::binary_search(known, node.get())) nonenodelist_.push_back(node);
    }
}

void FPSMono::ReportNewNodes() const {
    for (const auto& each : nonenodelist_) {
        // The node may have died since "consten" listed it. While it lives, this reference holds
        // it through the `Dispose` below.
        const Ref<DisplayNode> node = each.Lock();
        if (!node) continue;
        if (const auto component = As<ui::UICompment>(node)) {
            // A node that is no component itself is reported by its parent's name, if the parent
            // is one.
            EngineLog::Error("EditName:" + component->EditName());
        } else if (const auto parent = As<ui::UICompment>(node->Parent())) {
            EngineLog::Error("p.EditName" + parent->EditName());
        } else {
            EngineLog::Error("this node is no editname");
            node->Dispose();
        }
    }
}

}  // namespace tarvex::game
