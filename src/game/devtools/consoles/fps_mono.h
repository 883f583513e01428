#pragma once

#include <string>
#include <vector>

#include "platform/engine/panels/panels.h"
#include "platform/engine/scene/component.h"
#include "ui/core/display/display_node.h"

namespace tarvex::game {

/// An overlay with the frame rate, the number of live display nodes and the use of memory. Its node probe finds display
/// nodes that nobody disposes. On waking it follows the battle manager's `isShowFPS`.
class FPSMono final : public engine::Component {
public:
    /// How the text looks.
    struct LabelStyle {
        int fontSize = 0;
        engine::Color textColor;
    };

    /// The seconds of scaled time over which the rate is averaged.
    float updateInterval = 1;
    /// Leaves the memory out, which spares asking the device.
    bool FPSOnly = false;
    /// Shows the node probe: "insert" remembers the live nodes, "consten" finds those that have come since, "show" logs
    /// them and disposes the ones that belong to no component, and "clear" forgets both lists.
    bool NodeTest = false;
    /// Measures each frame by itself.
    bool isEveryUpdate = false;
    int fomsSize = 20;
    /// The text starts at its corner and may be larger.
    engine::PanelArea labRect{10, 300, 100, 20};
    LabelStyle labStyle;

    static void Describe();

    const std::string& Format() const { return format_; }

private:
    /// The probe must not keep what it watches alive.
    using NodeList = std::vector<Weak<ui::DisplayNode>>;

    void OnCreate() override;
    void OnStart() override { labStyle.fontSize = fomsSize; }
    void OnUpdate() override;
    void OnGui() override;

    void Refresh();
    void ProbeNodes();
    void FindNewNodes();
    void ReportNewNodes() const;

    float accum_ = 0;
    int frames_ = 0;
    float timeleft_ = 0;
    float fps_ = 0;
    std::string format_;
    NodeList nonenodelist_, nodelistbuff_;
};

/// Opens the developers' menu, for a control of the scene.
class GameDebug final : public engine::Component {
public:
    engine::Handle<engine::Entity> debugMenu;

    void Open() { debugMenu->SetActive(true); }
};

}  // namespace tarvex::game
