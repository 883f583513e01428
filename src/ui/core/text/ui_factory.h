#pragma once

#include "core/reflection/object.h"
#include "ui/core/text/text_attribute.h"

namespace tarvex {
class XmlDocument;
}

namespace tarvex::ui {

class AttributedString;
class RichTextLayer;

/// Where widgets get their rich-text layers and have their markup decoded. The factory constructed last is the
/// process's factory until it is destroyed; without one a plain factory stands in.
class UIFactory : public Object {
public:
    static UIFactory& Instance();

    UIFactory(const UIFactory&) = delete;
    UIFactory& operator=(const UIFactory&) = delete;
    ~UIFactory() override;

    virtual Ref<RichTextLayer> CreateRichTextLayer(float width, RichTextAnchor anchor);
    virtual Ref<AttributedString> DecodeAttributedString(const XmlDocument& doc);

protected:
    /// Also starts a new `TextDrawableFactory`.
    UIFactory();

private:
    class DefaultUIFactory;
    struct StandIn {};
    explicit UIFactory(StandIn) {}
};

}  // namespace tarvex::ui
