/*
 * Keeps the one sound manager, made on first use if none is there; installing another destroys the
 * one before it.
 */
#include "ui/core/sound/sound_manager.h"

#include <utility>

namespace tarvex::ui {
namespace {

constinit std::unique_ptr<SoundManager> instance;

}  // namespace

SoundManager& SoundManager::GetInstance() {
    if (!instance) instance = std::make_unique<SoundManager>();
    return *instance;
}

void SoundManager::Install(std::unique_ptr<SoundManager> manager) { instance = std::move(manager); }

}  // namespace tarvex::ui
