#pragma once

namespace tarvex::engine {

/// Describes the engine's classes for prefabs and scripts, under "Engine.", and installs its asset loaders.
/// Making an `Engine` does this. May be repeated.
void RegisterEngine();

// Its steps, each beside the classes that it concerns.
void DescribeMath();
void DescribeScene();
void RegisterAssets();
void DescribeInput();
void DescribePanels();
void DescribeServices();
void RegisterAudio();
void RegisterAnimation();

}  // namespace tarvex::engine
