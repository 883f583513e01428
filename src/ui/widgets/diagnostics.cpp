/*
 * Rewrites a label at intervals with figures on speed, memory or live objects.
 * DiagnosticsLabel::OnUpdate() counts every frame through CountFrame(), and when the interval has
 * run out it has the derived class fill the label through Report(). Without a label, nothing is
 * counted or written.
 */
#include "ui/widgets/diagnostics.h"

#include <algorithm>

#include <malloc.h>

#include "core/text/format.h"
#include "core/util/hash_map.h"
#include "core/util/numbers.h"
#include "platform/device/debug_tools.h"
#include "platform/engine/assets/asset_loaders.h"
#include "platform/engine/scene/scene.h"
#include "platform/engine/time.h"

namespace tarvex::ui {
namespace {

using engine::Time;

constexpr float kPoorRate = 10;
// Both limits belong to the better side: a rate of exactly 10 is yellow, and exactly 30 is green.
constexpr float kGoodRate = 30;
constexpr engine::Color kRed{1, 0, 0}, kYellow{1, 1, 0}, kGreen{0, 1, 0};
constexpr size_t kKilo = 1024;
/// OpenGL ES has no way to ask.
constexpr int kUnknownGraphicsMemory = 0;

// The device total is divided once and the heap figures, which are in bytes, twice. hblkhd is
// added to both heap figures because malloc counts directly mapped blocks apart from its arenas.
// Fractions are dropped, so 1,500,000 bytes show as 1M.
std::string MemoryText() {
    const auto heap = mallinfo2();
    return FormatText("Sys Mem: {0}M\nGraph Mem: {1}M\nHeap: {2}M /{3}M\n",
                      device::DebugTools::GetMemoryInfo().totalMemory / kKilo, kUnknownGraphicsMemory,
                      (heap.uordblks + heap.hblkhd) / kKilo / kKilo, (heap.arena + heap.hblkhd) / kKilo / kKilo);
}

}  // namespace

void DiagnosticsLabel::OnStart() {
    if (!labText) labText = GetEntity().Get<widgets::Label>();
}

void DiagnosticsLabel::OnUpdate() {
    if (!labText) return;
    CountFrame();
    timeLeft_ -= Time::Delta();
    // timeLeft_ starts at zero, so the first update with a positive delta already reports.
    if (timeLeft_ > 0) return;
    timeLeft_ = updateInterval;
    Report(*labText);
}

void WgtExtraFPSLabel::CountFrame() {
    rateSum_ += DivideOrZero(1.0f, Time::UnscaledDelta());
    ++frames_;
}

void WgtExtraFPSLabel::Report(widgets::Label& label) {
    // Averages the rates of single frames, not frames over time: frames of 0.01 and 0.1 seconds
    // give (100 + 10) / 2 = 55. CountFrame() runs before Report() in the same update, so frames_
    // is at least 1.
    const float rate = rateSum_ / static_cast<float>(frames_);
    rateSum_ = 0;
    frames_ = 0;
    label.Text = FormatText("Fps:{0:F1}\n", rate) + (FPSOnly ? "" : MemoryText());
    label.Tint = rate < kPoorRate ? kRed : rate < kGoodRate ? kYellow : kGreen;
}

void WgtExtraDetectLeaksLabel::Report(widgets::Label& label) {
    HashMap<std::string, int> counts;
    for (const Ref<Entity>& top : engine::Scene::Current().TopEntities()) {
        top->Walk(engine::Search::All, [&](Entity& entity) {
            ++counts[entity.GetType().FullName()];
            for (const auto& component : entity.Components()) ++counts[component->GetType().FullName()];
        });
    }
    for (const auto& asset : engine::AssetLoaders::Alive()) ++counts[asset->GetType().FullName()];
    std::vector<std::string> names = counts.Keys();
    // Sorts by count, highest first; names with equal counts keep the order in which Keys() gave
    // them.
    std::ranges::stable_sort(names, std::greater(), [&](const std::string& name) { return counts[name]; });
    label.Text.clear();
    for (const std::string& name : names) label.Text += FormatText("{0}: {1}\n", name, counts[name]);
}

}  // namespace tarvex::ui
