// Loads the input as a material, an atlas and a font, beside a picture and an atlas that it may name.
#include "platform/engine/assets/bundle.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/picture.h"
#include "platform/widgets/font.h"
#include "platform/widgets/register.h"

using namespace tarvex;
using namespace tarvex::engine;

namespace {

// The region lies within the 32 by 32 picture that LoadAs adds as "sheet.png".
constexpr std::string_view kSkin = R"({"texture": "sheet", "sprites": {"crest": {"region": [0, 0, 8, 8]}}})";

template <class T>
void LoadAs(const char* suffix, ByteView input) {
    // Encoded once for each T, since each instance of the template has a static of its own.
    static const Bytes sheet = Picture(32, 32).EncodePng();
    BundleWriter files;
    files.Add("sheet.png", sheet);
    files.Add("skin.atlas", AsBytes(kSkin));
    files.Add(std::string("input") + suffix, input);
    try {
        // The name goes without its suffix, so the suffix that a caller passes has to be the one
        // that belongs to T.
        Bundle::FromMemory(files.Finish())->Load<T>("input");
    } catch (const Exception&) {
    }
}

}  // namespace

// libFuzzer calls this once before the first input, so the widget types are registered before
// anything is loaded.
extern "C" int LLVMFuzzerInitialize(int*, char***) {
    widgets::RegisterWidgetTypes();
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    LoadAs<Material>(".material", {data, size});
    LoadAs<widgets::Atlas>(".atlas", {data, size});
    LoadAs<widgets::Font>(".font", {data, size});
    return 0;
}
