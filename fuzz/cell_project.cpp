// Reads a cell project, then measures and draws every frame of its sprites.
#include "support/ui/recording_driver.h"
#include "ui/core/cell/cpj_loader_xml.h"
#include "ui/core/cell/cpj_resource.h"
#include "ui/core/cell/sprite_meta.h"

using namespace tarvex;
using namespace tarvex::ui;

namespace {

class AnyImageDriver : public RecordingDriver {
public:
    using RecordingDriver::createImage;
    // Gives any name an image of 64 x 64, so a project can name pictures that do not exist and its
    // sprites are still drawn.
    Ref<Image> createImage(const std::string& path) override { return MakeRef<FakeImage>(path, 64, 64); }
};

// Both loops go one step beyond each end. A sprite with two animations is asked for -1, 0, 1 and
// 2, and the frames likewise, so the methods called here must bear an index that is out of range.
void Exercise(const CSpriteMeta& sprite, Graphics& g) {
    for (int anim = -1; anim <= sprite.getAnimateCount(); ++anim) {
        sprite.getVisibleBounds(anim);
        for (int frame = -1; frame <= sprite.getFrameCount(anim); ++frame) {
            sprite.getFrameCD(anim, frame, CSpriteMeta::CD_TYPE_ATK, 0);
            sprite.render(g, anim, frame, 0, 0);
        }
    }
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    AnyImageDriver driver;
    RecordingGraphics graphics;
    // Nobody looks at what was drawn, so there is no need to keep it.
    graphics.recording = false;
    try {
        CPJResource project(MakeRef<CPJLoaderXML>("cell/project.xml", ByteView(data, size)));
        for (const std::string& name : project.Loader()->SprTable.Keys()) {
            // A name in the table may still yield no sprite.
            if (const Ref<CSpriteMeta> sprite = project.GetSpriteMeta(name)) Exercise(*sprite, graphics);
        }
    } catch (const Exception&) {
    }
    return 0;
}
