/*
 * Keeps a list of the living factories and answers Instance with the newest, or with a default one
 * when the list is empty. The base constructor and destructor maintain that list, which owns
 * nothing.
 */
#include "ui/core/text/ui_factory.h"

#include <vector>

#include "core/util/singleton.h"
#include "ui/core/text/attributed_string_decoder.h"
#include "ui/core/text/rich_text_layer.h"
#include "ui/core/text/text_drawable.h"

namespace tarvex::ui {
namespace {

/// Oldest first.
constinit std::vector<UIFactory*> installed;

}  // namespace

class UIFactory::DefaultUIFactory : public UIFactory {
public:
    // The tag selects the constructor that neither joins the list nor replaces the
    // TextDrawableFactory.
    DefaultUIFactory() : UIFactory(StandIn{}) {}
};

UIFactory::UIFactory() {
    Singleton<TextDrawableFactory>::Set(MakeRef<TextDrawableFactory>());
    installed.push_back(this);
}

UIFactory::~UIFactory() {
    std::erase(installed, this);
}

UIFactory& UIFactory::Instance() {
    return installed.empty() ? Singleton<DefaultUIFactory>::Get() : *installed.back();
}

Ref<RichTextLayer> UIFactory::CreateRichTextLayer(float width, RichTextAnchor anchor) {
    return MakeRef<RichTextLayer>(width, anchor);
}

Ref<AttributedString> UIFactory::DecodeAttributedString(const XmlDocument& doc) {
    return AttributedStringDecoder().CreateFromXML(doc);
}

}  // namespace tarvex::ui
