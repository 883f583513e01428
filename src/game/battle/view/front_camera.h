#pragma once

#include "ui/widgets/manager.h"

namespace tarvex::battle {

/// The close-up of a big skill. For its time the battle is dimmed, and this camera draws the caster and its effects
/// once more, on top. Frame thread only.
class FrontCamera final : public ui::WgtExtraPanel<FrontCamera> {
public:
    static void Describe();
    /// The one there is, or a new one, placed like the battle's camera. Null when the template is missing.
    static FrontCamera* Show();

    /// Stops the timer, and leaves the picture as it is.
    void Reset();
    /// Tells the battle and the bus. A close-up that is running is prolonged if this one needs longer.
    void StartFeature(int unitID, float featureTime);
    void OverFeature();

    void initialize() override;
    void terminate() override;

private:
    void ShowCloseUp(bool show);

    float totalTime_ = 0;
    float currentTime_ = 0;
};

}  // namespace tarvex::battle
