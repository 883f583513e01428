#pragma once

#include <algorithm>
#include <vector>

namespace tarvex::zone {

class BuffState;

/// Something that a unit is for a time, such as stunned. Each cause has a time of its own, and the longest counts: a
/// buff that ends early takes back only what it has brought.
class TimedCondition {
public:
    bool Holds() const { return !causes_.empty(); }

    /// A shorter time never cuts a longer one. Without a buff, nobody takes the time back.
    void Start(int timeMS, const BuffState* buff = nullptr) {
        if (timeMS < 1) return;
        const auto known = std::ranges::find(causes_, buff, &Cause::buff);
        if (known == causes_.end()) {
            causes_.push_back({buff, timeMS});
        } else {
            known->timeMS = std::max(known->timeMS, timeMS);
        }
    }

    void TakeBack(const BuffState& buff) {
        std::erase_if(causes_, [&](const Cause& cause) { return cause.buff == &buff; });
    }

    void Clear() { causes_.clear(); }

    void Update(int intervalMS) {
        for (Cause& cause : causes_) cause.timeMS -= intervalMS;
        std::erase_if(causes_, [](const Cause& cause) { return cause.timeMS < 1; });
    }

private:
    struct Cause {
        const BuffState* buff;
        int timeMS;
    };

    std::vector<Cause> causes_;
};

}  // namespace tarvex::zone
