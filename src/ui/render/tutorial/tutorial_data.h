#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "ui/core/display/display_stage.h"

namespace tarvex::ui {

/// The side on which the tip bubble has its pointer. Any other value shows none.
enum class CompmentDirection { eLeft, eRight, eTop, eBottom };

/// The guided flow that the game is in.
enum class GuidingIndexType {
    DEFAULT,
    GUIDING_HERO_EQUIP_MORE,
    GUIDING_HERO_UP_TEAM,
    GUIDING_HERO_UP_SUPPORT,
    GUIDING_ATTENDANT,
    GUIDING_YUANFEN,
};

/// What a step shows at its target. Locations are an x and a y in the overlay.
struct TutoialLook {
    static constexpr int kShowExtraImage = 3;

    /// The overlay's element that is put at the target. Without one, nothing is shown at all.
    std::string tutoialCompmentName{};
    /// Empty for no bubble.
    std::string tipsContent{};
    std::vector<float> tipLocation = {0, 0};
    CompmentDirection direction = CompmentDirection::eLeft;
    /// With `kShowExtraImage`, "img_ykq" shows at `imgLocation`.
    int imgDirection = 0;
    std::vector<float> imgLocation = {0, 0};
};

/// One order of a step: a target, the touch that completes the step, and what to show.
struct TutoialData : Object, TutoialLook {
    enum class DataType { eName, eRect, eObject };

    DataType mDataType = DataType::eName;
    /// For `eName`: the target's name in its layout, and how far from it the element is put.
    std::string targetName;
    float offsetX = 0;
    float offsetY = 0;
    /// For `eRect`, in screen pixels.
    std::optional<Rectangle2D> golbalRect;
    DisplayStage::TouchType touchType = DisplayStage::TouchType::eTouchNull;
    /// Whether touches that miss the target are swallowed.
    bool interceptTouchEvent = true;
};

/// Hears how a step goes.
class ITutoialCommunicateInterface {
public:
    virtual ~ITutoialCommunicateInterface() = default;

    virtual void OnTutoialBegin(uint32_t UIID) = 0;
    virtual void OnTutoialEnd() = 0;
    virtual void OnStepFinish() = 0;
    /// A touch that did not complete the step.
    virtual void OnTutoialClick() = 0;
};

}  // namespace tarvex::ui
