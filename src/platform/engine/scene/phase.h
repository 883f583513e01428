#pragma once

#include <cstddef>
#include <vector>

namespace tarvex::engine {

class Component;

/// The turns that components get in a frame.
enum class Phase { Start, FixedUpdate, Update, LateUpdate, Gui };
inline constexpr size_t kPhaseCount = static_cast<size_t>(Phase::Gui) + 1;

/// The components that take part in one phase, in the order in which they joined. They may join and leave during a run.
class PhaseList {
public:
    static constexpr int kAbsent = -1;

    PhaseList(Phase phase) : phase_(phase) {}

    void Add(Component& component);
    void Remove(Component& component);
    /// Gives each its turn. Those that join meanwhile wait for the next run.
    void Run();
    bool IsEmpty() const { return members_.size() == gaps_; }

private:
    int& SlotOf(Component& component) const;
    void CloseGaps();

    Phase phase_;
    std::vector<Component*> members_;
    size_t gaps_ = 0;
    bool isRunning_ = false;
};

}  // namespace tarvex::engine
