#pragma once

#include <cstdint>
#include <string>

#include <gmock/gmock.h>

#include "platform/engine/render/camera.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/window/window.h"
#include "support/engine/engine_test.h"

namespace tarvex::test {

// Colours as Picture::At gives them.
inline constexpr uint32_t kBlack = 0x000000FF, kWhite = 0xFFFFFFFF;
inline constexpr uint32_t kRed = 0xFF0000FF, kGreen = 0x00FF00FF, kBlue = 0x0000FFFF;

/// Matches 0xRRGGBBAA if no channel is further off than `tolerance`.
testing::Matcher<uint32_t> IsColor(uint32_t expected, int tolerance = 2);

/// The smallest rectangle around the pixels that match; all zero if none does.
engine::PixelRect BoundsOf(const engine::Picture& picture, const testing::Matcher<uint32_t>& color);

/// With TARVEX_PICTURES set to a folder, leaves the screen there as a PNG named after the test, to be looked at.
void SaveScreenIfAsked();

/// An engine with a window that needs no display. Each test ends with `SaveScreenIfAsked`.
class DrawingTest : public EngineTest {
protected:
    explicit DrawingTest(int width = 100, int height = 100);
    void TearDown() override;

    /// Runs a frame and returns the screen.
    engine::Picture Frame();
    /// An orthographic camera for which the point (x, y, 0) is the screen's pixel (x, y).
    engine::Camera& AddPixelCamera();

    engine::Window window;
};

}  // namespace tarvex::test
