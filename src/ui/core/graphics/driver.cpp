/*
 * Keeps the pointer to the current driver and builds blank images through the driver's own pixel
 * overload.
 */
#include "ui/core/graphics/driver.h"

#include <vector>

#include "core/util/error.h"

namespace tarvex::ui {
namespace {

Driver* instance = nullptr;

}  // namespace

Driver::Driver() {
    instance = this;
}

Driver::~Driver() {
    // Destroying an older driver must not unregister a newer one.
    if (instance == this) instance = nullptr;
}

Driver& Driver::Instance() {
    if (!instance) throw InvalidOperationException("The UI has no driver");
    return *instance;
}

bool Driver::HasInstance() {
    return instance != nullptr;
}

Ref<Image> Driver::createRGBImage(int width, int height) {
    // Checked before the casts, which would turn a negative size into a huge one.
    if (width < 0 || height < 0) throw ArgumentException("An image cannot have a negative size");
    const std::vector<uint32_t> pixels(static_cast<size_t>(width) * static_cast<size_t>(height));
    return createRGBImage(pixels, width, height);
}

}  // namespace tarvex::ui
