#pragma once

#include <vector>

#include "platform/widgets/label.h"
#include "ui/widgets/component.h"

namespace tarvex::ui {

/// A developer's overlay that rewrites a label at intervals.
class DiagnosticsLabel : public engine::Component {
public:
    /// Unless set, the one beside it.
    Handle<widgets::Label> labText;
    float updateInterval = 1;

private:
    void OnStart() override;
    void OnUpdate() override;
    virtual void CountFrame() {}
    virtual void Report(widgets::Label& label) = 0;

    float timeLeft_ = 0;
};

/// The frame rate, coloured by how good it is, and the sizes of memory.
class WgtExtraFPSLabel final : public DiagnosticsLabel {
public:
    bool FPSOnly = false;

private:
    void CountFrame() override;
    void Report(widgets::Label& label) override;

    float rateSum_ = 0;
    int frames_ = 0;
};

/// How many entities, components and loaded assets of each class there are, the most frequent first.
class WgtExtraDetectLeaksLabel final : public DiagnosticsLabel {
    void Report(widgets::Label& label) override;
};

/// Only carries settings: glyphs are made when they are first drawn.
class WgtExtraFontPreBuilder final : public engine::Component {
public:
    enum class FontStyle { Normal, Bold, Italic, BoldAndItalic };

    std::vector<Ref<widgets::Font>> fonts;
    std::vector<Ref<engine::DataAsset>> textSmall;
    int sizeSmall = 18;
    FontStyle styleSmall = FontStyle::Bold;
};

}  // namespace tarvex::ui
