/*
 * Describes the rich-text types to the reflection system, so that scripts can build them, read
 * them and call them by the names given here. DescribeRichText is the entry point: it runs one
 * helper for each group of types, from the zoom up to the layer, and then describes the drawable
 * and the factory itself. Overloaded methods are picked by signature, and small lambdas adapt
 * calls whose C++ form does not suit a script. ImageZoom also gets a parser, so that its values
 * can be converted to and from text.
 */
#include "core/reflection/describe.h"
#include "core/reflection/results.h"
#include "core/text/parser.h"
#include "core/text/unicode.h"
#include "core/text/xml_document.h"
#include "ui/core/cell/cpj_resource.h"
#include "ui/core/cell/sprite_meta.h"
#include "ui/core/graphics/graphics.h"
#include "ui/core/graphics/image.h"
#include "ui/core/text/rich_text_layer.h"
#include "ui/core/text/text_drawable.h"
#include "ui/core/text/ui_factory.h"

namespace tarvex::ui {
namespace {

// Both directions go through the type's own FromString and ToString, which are also the methods
// described to scripts below. This class therefore holds no text format of its own that would have
// to be kept in step.
class ImageZoomParser : public Parser::ParserAdapter {
public:
    ImageZoomParser() : ParserAdapter(TypeOf<ImageZoom>()) {}

    Value StringToObject(std::string_view text) const override { return ToValue(ImageZoom::FromString(text)); }
    std::optional<std::string> ObjectToString(const Value& obj) const override {
        return obj.As<ImageZoom>().ToString();
    }
};

/// Scripts may compare with anything.
template <class T>
bool EqualsObject(T& self, Object* other) {
    // The cast gives null for a null pointer and for an object of another type, so both count as
    // unequal instead of failing. Only a T, or something derived from it, reaches Equals.
    const T* same = dynamic_cast<const T*>(other);
    return same && self.Equals(*same);
}

void DescribeZoom() {
    using T = ImageZoom;
    // The plus sign joins a nested type to the type around it, as in .NET reflection names.
    // Scripts find types by these strings, so renaming the C++ type must leave them alone.
    Enum<T::ImageFill>("CommonUI.Display.Text.ImageZoom+ImageFill",
                       {{"Clamp", T::ImageFill::Clamp}, {"Repeat", T::ImageFill::Repeat}});
    Class<T>("CommonUI.Display.Text.ImageZoom")
        .Field("Filling", &T::Filling)
        .Field("Width", &T::Width)
        .Field("Height", &T::Height)
        .StaticMethod("FromString", &T::FromString)
        .Method("ToString", &T::ToString);
    Parser::RegistParser(MakeRef<ImageZoomParser>());
}

void DescribeAttribute() {
    using enum RichTextAnchor;
    Enum<RichTextAnchor>("CommonUI.Display.Text.RichTextAnchor",
                         {{"taNA", taNA}, {"taLEFT", taLEFT}, {"taCENTER", taCENTER}, {"taRIGHT", taRIGHT}});
    using T = TextAttribute;
    using std::string;
    // The long constructor has twelve parameters and eleven defaults, which belong to the last
    // eleven, so a script must give only the leading uint32_t. Combine is entered twice under one
    // name: the signature with a bool selects the member function, and the one with two attributes
    // the static function.
    Class<T>("CommonUI.Display.Text.TextAttribute")
        .Constructor<const T&>()
        .Constructor<uint32_t, float, string, FontStyle, RichTextAnchor, int, uint32_t, string, string, string,
                     std::optional<ImageZoom>, Ref<TextDrawable>>()
        .Defaults(0.0f, "", FontStyle::STYLE_PLAIN, taNA, -1, 0u, "", "", "", nullptr, nullptr)
        .Field("fontColor", &T::fontColor)
        .Field("fontSize", &T::fontSize)
        .Field("fontName", &T::fontName)
        .Field("fontStyle", &T::fontStyle)
        .Field("borderCount", &T::borderCount)
        .Field("borderColor", &T::borderColor)
        .Field("resImage", &T::resImage)
        .Field("resImageZoom", &T::resImageZoom)
        .Field("resSprite", &T::resSprite)
        .Field("link", &T::link)
        .Field("anchor", &T::anchor)
        .Field("drawable", &T::drawable)
        .Method("Clone", &T::Clone)
        .Method("Equals", &EqualsObject<T>)
        .Method("IsValid", &T::IsValid)
        .Method("Combine", Overload<const T&, bool>(&T::Combine))
        .StaticMethod("Combine", Overload<const T&, const T&>(&T::Combine));
}

void DescribeString() {
    using T = AttributedString;
    // Append and AddAttribute are overloaded, so their plain addresses would be ambiguous and
    // would not compile. Each Overload names the parameter types of one version, and a new version
    // needs an entry of its own here.
    Class<T>("CommonUI.Display.Text.AttributedString")
        .Constructor<std::string_view, Ref<TextAttribute>>()
        .Property("Length", &T::Length)
        .Method("Append", Overload<std::string_view, const Ref<TextAttribute>&>(&T::Append))
        .Method("Append", Overload<std::string_view>(&T::Append))
        .Method("Append", Overload<const Ref<T>&>(&T::Append))
        .Method("SetAttribute", &T::SetAttribute)
        .Method("AddAttribute", Overload<const TextAttribute&, bool>(&T::AddAttribute))
        .Method("AddAttribute", Overload<const TextAttribute&, int, int, bool>(&T::AddAttribute))
        .Method("DeleteString", &T::DeleteString)
        .Method("ClearString", &T::ClearString)
        .Method("GetChar", &T::GetChar)
        .Method("GetAttribute", &T::GetAttribute)
        .Method("Equals", &EqualsObject<T>)
        .Method("Clone", &T::Clone)
        .Method("ToString", &T::ToString);
}

void DescribeLayout() {
    using Region = RichTextLayer::Region;
    // Region and RichTextClickInfo are described without a constructor and Line as abstract, so
    // these descriptions offer scripts ways to read a layout but none to build one.
    Class<Region>("CommonUI.Display.Text.RichTextLayer+Region")
        .Property("Attribute", &Region::Attribute)
        .Property("Text", &Region::Text)
        .Property("IsBreak", &Region::IsBreak)
        .Property("CharStartIndex", &Region::CharStartIndex)
        .Property("CharEndIndex", &Region::CharEndIndex)
        .Property("CharCount", &Region::CharCount)
        .Property("Bounds", &Region::Bounds)
        .Method("ToString", &Region::ToString);
    using Line = RichTextLayer::Line;
    Class<Line>("CommonUI.Display.Text.RichTextLayer+Line")
        .Abstract()
        .Property("Index", &Line::Index)
        .Property("Bounds", &Line::Bounds)
        .Property("Anchor", &Line::Anchor)
        .Property("RegionCount", &Line::RegionCount)
        .Property("CharStartIndex", &Line::CharStartIndex)
        .Property("CharEndIndex", &Line::CharEndIndex);
    Class<RichTextClickInfo>("CommonUI.Display.Text.RichTextClickInfo")
        .Field("mRegion", &RichTextClickInfo::mRegion)
        .Field("mLine", &RichTextClickInfo::mLine);
}

void DescribeLayer() {
    using T = RichTextLayer;
    // A property given one accessor has only its getter here. Width, Anchor and the line spaces
    // are therefore changed through their Set methods, while DefaultImageRoot and IsEnable name a
    // setter as well.
    Class<T>("CommonUI.Display.Text.RichTextLayer")
        .Constructor<float, RichTextAnchor>()
        .StaticProperty("DefaultImageRoot", &T::DefaultImageRoot, &T::SetDefaultImageRoot)
        .StaticField("TestDraw", &T::TestDraw)
        .StaticField("TestFillContentSize", &T::TestFillContentSize)
        .StaticField("TestDrawRegionSize", &T::TestDrawRegionSize)
        .StaticMethod("IsEmoji",
                      [](std::string_view text, int i) {
                          // The index counts UTF-16 units and not the bytes of the incoming text:
                          // a Chinese character of three UTF-8 bytes is usually one unit. The
                          // value of i after the call is returned beside the answer, because a
                          // script cannot see a change made to this local parameter.
                          const bool isPair = T::IsEmoji(ToUtf16(text), i);
                          return Results{{isPair, i}};
                      })
        .Field("ImageRoot", &T::ImageRoot)
        .Property("Anchor", &T::Anchor)
        .Property("IsMultiline", &T::IsMultiline)
        .Property("LineCount", &T::LineCount)
        .Property("LineSpace", &T::LineSpace)
        .Property("FixedLineSpace", &T::FixedLineSpace)
        .Property("TextLength", &T::TextLength)
        .Property("Width", &T::Width)
        .Property("ContentWidth", &T::ContentWidth)
        .Property("ContentHeight", &T::ContentHeight)
        .Property("IsEnable", &T::IsEnable, &T::SetIsEnable)
        .Method("SetString", &T::SetString)
        .Method("SetWidth", &T::SetWidth)
        .Method("SetEnableMultiline", &T::SetEnableMultiline)
        .Method("SetBorder", &T::SetBorder)
        .Method("SetAnchor", &T::SetAnchor)
        .Method("SetLineSpace", &T::SetLineSpace)
        .Method("SetFixedLineSpace", &T::SetFixedLineSpace)
        .Method("GetText", &T::GetText)
        .Method("GetLine", &T::GetLine)
        .Method("GetRegion", &T::GetRegion)
        .Method("Click", &T::Click)
        .Method("Render", Overload<Graphics&, float, float>(&T::Render))
        .Method("Render", Overload<Graphics&, float, float, float, float, float, float>(&T::Render))
        .Method("AddImage", Overload<const TextAttribute&>(&T::AddImage))
        .Method("AddImage", Overload<const std::string&, const Ref<Image>&>(&T::AddImage))
        .Method("AddSprite",
                [](T& self, const TextAttribute& ta, int anim) {
                    // As with IsEmoji, anim goes back to the script as a second result, read after
                    // the call. The default of 0 below belongs to this last parameter, so a script
                    // may pass the attribute alone.
                    const Ref<CSpriteMeta> sprite = self.AddSprite(ta, anim);
                    return Results{{sprite, anim}};
                })
        .Defaults(0)
        .Method("AddResource", &T::AddResource)
        .Method("Dispose", &T::Dispose);
}

}  // namespace

void DescribeRichText() {
    DescribeZoom();
    DescribeAttribute();
    DescribeString();
    DescribeLayout();
    DescribeLayer();
    Class<TextDrawable>("CommonUI.Display.Text.TextDrawable")
        .Property("Width", &TextDrawable::Width)
        .Property("Height", &TextDrawable::Height);
    // Scripts know no parsed documents, so they give the markup itself.
    Class<UIFactory>("CommonUI.Display.Text.UIFactory")
        .Method("CreateRichTextLayer", &UIFactory::CreateRichTextLayer)
        .Method("DecodeAttributedString", [](UIFactory& self, std::string_view markup) {
            // The call goes through self and the method is virtual, so a factory that overrides
            // the decoding is also used for scripts.
            return self.DecodeAttributedString(XmlDocument::Parse(markup));
        });
}

}  // namespace tarvex::ui
