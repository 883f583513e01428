/*
 * Follows rich text from markup to drawing: AttributedStringDecoder turns XML into an
 * AttributedString, RichTextLayer breaks that into lines of regions, and Render issues draw calls
 * that are compared as text. The fixture's layer is reused within a test, so its anchor and
 * spacing stay set from one layout to the next. The last cases put rich text into widgets, which
 * add their own handling of size, style and bad markup.
 */
#include "camp_project.h"
#include "core/text/parser.h"
#include "support/log_capture.h"
#include "support/ui/memory_files.h"
#include "ui/core/components/rich_text_widgets.h"
#include "ui/core/components/ui_text_box.h"
#include "ui/core/register.h"
#include "ui/core/text/attributed_string_decoder.h"
#include "ui/core/text/text_drawable.h"
#include "ui/core/text/word_wrap.h"

namespace tarvex::ui {
namespace {

using enum RichTextAnchor;

class RichText : public CampProjectTest {
protected:
    RichText() {
        // The paths with ".." name files that exist, so where such a path is refused below, the
        // cause is the path and not a missing file.
        files["ui/camp.xml"] = files["ui/../camp.xml"] = xml;
        driver.imageFiles["fan.png"] = driver.imageFiles["../fan.png"] = {16, 8};
    }

    /// In a font whose characters are 10 wide and 20 high.
    static Ref<AttributedString> Decode(const std::string& content) {
        // The enclosing f sets size 20 for content that gives no size of its own.
        return AttributedStringDecoder().CreateFromXML(XmlDocument::Parse("<f size='20'>" + content + "</f>"));
    }
    /// The texts of each line's regions, joined by "|".
    Lines LayOut(const std::string& content, float width) {
        layer.SetWidth(width).SetString(Decode(content));
        Lines lines(layer.LineCount());
        for (int i = 0; i < layer.LineCount(); ++i) {
            for (const auto& region : layer.GetLine(i)->Regions())
                lines[i] += (lines[i].empty() ? "" : "|") + region->Text();
        }
        return lines;
    }
    Lines Draw() {
        layer.Render(graphics, 0, 0);
        return graphics.Take();
    }

    MemoryFiles files;
    RichTextLayer layer{100, taLEFT};
};

TEST_F(RichText, StringsShareAttributesAndCountUtf16Units) {
    const auto text = MakeRef<AttributedString>("a😀", MakeRef<TextAttribute>(1, 10));
    // The appended b shares the attribute before it, while c brings its own. The emoji takes two
    // units, which makes five in all.
    text->Append("b").Append("c", MakeRef<TextAttribute>(2));
    const auto copy = text->Clone();
    EXPECT_EQ(text->Length(), 5);
    EXPECT_TRUE(copy->Equals(*text));

    TextAttribute link;
    link.link = "x";
    // Both calls reach the attribute shared by a and b, so b reads "xx", while c is touched only
    // by the second and reads "x". The clone has attributes of its own and therefore no longer
    // matches.
    text->AddAttribute(link, 0, 2, false).AddAttribute(link, false);
    EXPECT_EQ(text->GetAttribute(3)->link, "xx");
    EXPECT_EQ(text->GetAttribute(4)->link, "x");
    EXPECT_EQ(text->GetAttribute(4)->fontColor, 2u);
    EXPECT_FALSE(copy->Equals(*text));

    // 3 + 3 goes past the length of 5: setting answers false, where deleting throws.
    EXPECT_FALSE(text->SetAttribute(3, 3, link.Clone()));
    EXPECT_THROW(text->DeleteString(4, 2), OutOfRangeException);
    text->DeleteString(1, 2);
    EXPECT_EQ(text->Append(text).ToString(), "abcabc");
    EXPECT_EQ(text->GetAttribute(5)->fontColor, 2u);
    EXPECT_FALSE(text->GetAttribute(6));
}

TEST_F(RichText, ZoomsHaveATextForm) {
    RegisterUICoreTypes();
    // Empty pieces are skipped. This leaves one number, too few for a zoom, while "24,,12" below
    // still has two.
    EXPECT_FALSE(ImageZoom::FromString(",24,"));
    EXPECT_EQ(ImageZoom::FromString("24,,12")->ToString(), "24,12,Clamp");
    EXPECT_EQ(Parser::ObjectToString(Parser::StringToObject("1.5,2,REPEAT", TypeOf<ImageZoom>())), "1.5,2,Repeat");
    EXPECT_THROW(ImageZoom::FromString("1,2,tile"), FormatException);
}

TEST_F(RichText, MarkupStylesNest) {
    // The inner b keeps the red of a, because 00000000 counts as no colour, and its centring,
    // because "center" is no known anchor name. Only the size is replaced. Six colour digits leave
    // the alpha at 0, hence FF000000.
    const auto text = Decode(
        "<a color='FF0000' link='l' anchor='TACENTER' border='0'><b color='00000000' anchor='center' "
        "size='9'>x</b></a>y");
    EXPECT_TRUE(text->GetAttribute(0)->Equals(
        TextAttribute(0xFF000000, 9, "", FontStyle::STYLE_PLAIN, taCENTER, 0, 0, "", "", "l")));
    EXPECT_TRUE(text->GetAttribute(1)->Equals(TextAttribute(0xFFFFFFFF, 20)));
}

TEST_F(RichText, DecodingKeepsTheTextBeforeAnError) {
    std::string deep;
    // Elements nested 50000 deep must end like the other errors, with the text before them kept,
    // and not exhaust the stack.
    for (int i = 0; i < 50000; ++i) deep += "<b>";
    for (int i = 0; i < 50000; ++i) deep += "</b>";
    // White space between elements is dropped, while p adds a blank and br a line feed.
    const std::pair<std::string, std::string> cases[] = {{"<a>a</a> <a>b</a><p>c</p><br/><![CDATA[<]]>", "abc \n<"},
                                                         {"a<b size='20.5'>b</b>c", "a"},
                                                         {"a<b atlas='missing.xml,sheet,0'>b</b>c", "a"},
                                                         {"a<b sprite='ui/../camp.xml,flag,0'>b</b>c", "a"},
                                                         {"a" + deep + "c", "a"}};
    const test::LogCapture log;
    for (const auto& [markup, text] : cases) EXPECT_EQ(Decode(markup)->ToString(), text) << markup.substr(0, 60);
    EXPECT_EQ(log.Errors().size(), 4u);
}

TEST_F(RichText, LinesBreakAtTheLastCharacterThatFits) {
    // A character takes 10 at size 20, so 39.9 holds three, and 30 holds exactly three because the
    // line feed needs no room. An emoji of two units moves to the next line whole. Neighbours of
    // equal style merge into one region, as "abc" does. In a width of 0.5, where not even one
    // character fits, an empty line comes before each.
    const struct {
        std::string markup;
        float width;
        Lines lines;
    } cases[] = {
        {"", 50, {}},
        {"ab<br/>cd<br/>", 50, {"ab|\n", "cd|\n"}},
        {"一二三<br/>四", 30, {"一二三|\n", "四"}},
        {"一二三四五六七", 39.9f, {"一二三", "四五六", "七"}},
        {"ab<b size='20'>c</b><b color='FF000000'>def</b>", 45, {"abc|d", "ef"}},
        {"abc<b size='40'>de</b>", 45, {"abc", "de"}},
        {"ab😀c1⃣", 35, {"ab", "😀c", "1⃣"}},
        {"a<b size='200'>wide</b>b", 50, {"a", "wide", "b"}},
        {"a<b size='2'>b</b>", 0.5f, {"", "a", "", "b"}},
        {std::string(150, 'x'), 700, {std::string(70, 'x'), std::string(70, 'x'), std::string(10, 'x')}},
    };
    for (const auto& c : cases) EXPECT_EQ(LayOut(c.markup, c.width), c.lines) << c.markup;

    layer.SetEnableMultiline(false);
    EXPECT_EQ(LayOut("abc<br/>def", 20), Lines{"abc\ndef"});
    // With a single line the line feed counts as a character, 7 * 10 = 70; when drawn it turns
    // into a space, as the next layout shows.
    EXPECT_EQ(layer.ContentWidth(), 70);
    LayOut("<br/>abc<br/>", 20);
    EXPECT_EQ(Draw(), Lines{"\" abc \" FFFFFFFF 0,0 50x20"});
}

TEST_F(RichText, WordsStayWholeWhereTheContentAsks) {
    // The switch sits in the shared WordWrap instance, not in the layer. Five characters fit into
    // 55: a longer word is cut, a space after a full line may stick out, and Chinese text breaks
    // without any space.
    WordWrap::Instance().atSpaces = true;
    EXPECT_EQ(LayOut("ab cde fg hijklmn", 55), (Lines{"ab ", "cde ", "fg ", "hijkl", "mn"}));
    EXPECT_EQ(LayOut("abcde fg", 55), (Lines{"abcde ", "fg"}));
    EXPECT_EQ(LayOut("ab <b color='FF000000'>cdef</b>", 55), (Lines{"ab ", "cdef"}));
    EXPECT_EQ(LayOut("ab (<b color='FF000000'>cdef</b>)", 55), (Lines{"ab (", "cdef|)"}));
    EXPECT_EQ(LayOut("a 一二三四五", 55), (Lines{"a 一二三", "四五"}));
    EXPECT_EQ(LayOut("一二abcdef", 55), (Lines{"一二", "abcde", "f"}));
}

TEST_F(RichText, RegionsStandOnAlignedLinesAndAnswerClicks) {
    layer.SetLineSpace(4);
    LayOut("a<b size='40' link='hero'>b</b><br/><b anchor='taRIGHT'>cd</b>", 100);
    layer.SetAnchor(taCENTER);
    // Regions stand on the bottom of their line, so a starts at 40 - 20 = 20, and centring gives x
    // = (100 - 30) / 2 = 35. The second line begins at 40 + 4 = 44, and its own right anchor beats
    // the layer's: 100 - 20 = 80.
    EXPECT_EQ(Draw(),
              (Lines{"\"a\" FFFFFFFF 35,20 10x20", "\"b\" FFFFFFFF 45,0 20x40", "\"cd\" FFFFFFFF 80,44 20x20"}));
    // The content reaches from x 35 to 100, and the line space counts after the last line too: 40
    // + 4 + 20 + 4 = 68.
    EXPECT_EQ(Size2D(layer.ContentWidth(), layer.ContentHeight()), Size2D(65, 68));
    // The index counts characters, not regions: a, b, line feed, c, d.
    EXPECT_EQ(layer.GetRegion(4)->Text(), "cd");

    RichTextClickInfo info;
    ASSERT_TRUE(layer.Click(50, 5, info));
    EXPECT_EQ(info.mRegion->Attribute()->link, "hero");
    // This point is in the column of a but above its top at 20. A miss also clears the region
    // found by the click before.
    EXPECT_FALSE(layer.Click(40, 5, info));
    EXPECT_FALSE(info.mRegion);

    // The fixed spacing puts the second line at 50, so it is drawn at y 2 + 50 = 52 and x 1 + 80 =
    // 81; the first line is outside the view.
    layer.SetFixedLineSpace(50).Render(graphics, 1, 2, 100, 10, 0, 45);
    EXPECT_EQ(graphics.Take(), Lines{"\"cd\" FFFFFFFF 81,52 20x20"});
}

TEST_F(RichText, AnUnchangedTextIsNeitherMeasuredNorRenderedAgain) {
    LayOut("abc", 100);
    Draw();
    // From here on, a newly decoded but equal string at the same width must cost neither a
    // measurement nor a rendering.
    driver.textMeasurements = driver.textRenderings = 0;
    LayOut("abc", 100);
    Draw();
    EXPECT_EQ(driver.textMeasurements + driver.textRenderings, 0);

    layer.SetIsEnable(false);
    EXPECT_EQ(Draw(), Lines{"\"abc\" 808080FF 0,0 30x20 gray"});
    EXPECT_EQ(graphics.getBlend(), Blend::BLEND_MODE_NORMAL);
}

TEST_F(RichText, PicturesStandInForCharacters) {
    // The width is that of the first line: two pictures of 60 exceed 100, so the second wraps. For
    // image and atlas the line keeps room for both characters, 2 * 4 and 2 * 12, but one picture
    // is drawn. An index or name that does not exist takes no room and draws nothing.
    const struct {
        std::string attributes;
        float width;
        Lines drawn;
    } cases[] = {
        {"img='fan.png'", 32, {"fan.png[0,0 16x8] 0,0 16x8", "fan.png[0,0 16x8] 16,0 16x8"}},
        {"img='fan.png' img_zoom='60,5'", 60, {"fan.png[0,0 16x8] 0,0 60x5", "fan.png[0,0 16x8] 0,5 60x5"}},
        {"image='fan.png,4,6'", 8, {"fan.png[0,0 16x8] 0,0 4x6"}},
        {"atlas='ui/camp.xml,sheet,1'", 24, {"sheet.png[10,0 12x18] 0,0 12x18"}},
        {"atlas='ui/camp.xml,sheet,-1'", 0, {}},
        {"sprite='ui/camp.xml,flag,99'", 0, {}},
        {"spr='ui/camp.xml,flag,3'", 0, {}},
        {"spr='ui/camp.xml,nobody'", 0, {}},
        {"img='../fan.png'", 0, {}},
        {"image='../fan.png'", 20, {"\"##\" FFFFFFFF 0,0 20x20"}},
    };
    for (const auto& c : cases) {
        LayOut("<i " + c.attributes + ">##</i>", 100);
        EXPECT_EQ(layer.GetLine(0)->Bounds().width, c.width) << c.attributes;
        EXPECT_EQ(Draw(), c.drawn) << c.attributes;
    }
}

TEST_F(RichText, ARowOfSpritesMovesOneFramePerDrawing) {
    LayOut("<i spr='ui/camp.xml'>##</i>", 100);
    const Lines first = Draw();
    // Its frames reach from x = -3.5 to the turned 10 x 20 tile's edge at 20.
    EXPECT_EQ(first, (Lines{"sheet.png[0,0 10x16] 0,0 10x16", "sheet.png[0,0 10x16] 23.5,0 10x16"}));
    EXPECT_EQ(Draw().size(), 4u);
    Draw();
    // The frames repeat after three drawings, so the fourth equals the first.
    EXPECT_EQ(Draw(), first);
}

TEST_F(RichText, ALayerDisposesOnlyWhatItLoaded) {
    const auto lent = MakeRef<FakeImage>("lent", 4, 4);
    layer.AddImage("lent", lent);
    driver.loadedImages.clear();
    LayOut("<i img='fan.png'>##</i><i img='lent'>#</i>", 100);
    // Returns the image already loaded for this style, which is why only one load is recorded.
    const Ref<Image> loaded = layer.AddImage(*layer.GetText()->GetAttribute(0));
    EXPECT_EQ(driver.loadedImages, Lines{"fan.png"});
    layer.Dispose();
    EXPECT_TRUE(loaded->IsDisposed());
    EXPECT_FALSE(lent->IsDisposed());
}

TEST_F(RichText, ATextBoxShowsLaterStylesAndSurvivesBadMarkup) {
    const auto box = Add<UITextBox>("box", {0, 0, 100, 50});
    box->SetExceptSize({100, 1});
    box->SetFontSize(10);
    box->SetText("ab");
    Paint();
    // Colour and size change after the text was set and painted, so the text must be laid out
    // again.
    box->SetTextColor(0xFF0000FF);
    box->SetFontSize(20);
    const Lines plain{"\"ab\" FF0000FF 0,0 20x20"};
    EXPECT_EQ(Paint(), plain);

    // Only the first markup is good. The others are reported through the driver, and the last good
    // one stays in place.
    for (const char* markup : {"<f>c</f>", "<f>d", "<f spr='missing.xml'>e</f>"}) box->SetHTMLText(markup);
    EXPECT_THAT(driver.failedAsserts,
                testing::ElementsAre(testing::MatchesRegex(".* \"box\": Malformed XML in line 1: .* in <f>d"),
                                     testing::EndsWith("in <f spr='missing.xml'>e</f>")));
    EXPECT_EQ(box->HTMLText(), "<f>c</f>");
    EXPECT_EQ(Paint(), Lines{"\"c\" FFFFFFFF 0,0 8x16"});

    const test::LogCapture log;
    // An error inside the content is treated differently: the text before it is shown and the
    // message goes to the log.
    box->SetHTMLText("<f>g<i color='#FF0000'>h</i></f>");
    EXPECT_EQ(Paint(), Lines{"\"g\" FFFFFFFF 0,0 8x16"});
    EXPECT_THAT(log.Errors(), testing::ElementsAre(
                                  testing::AllOf(testing::HasSubstr(" \"box\": \"#FF0000\" is not a valid hexadecimal"),
                                                 testing::EndsWith("in <f>g<i color=\"#FF0000\">h</i></f>"))));
    box->SetText("ab");
    EXPECT_EQ(Paint(), plain);
}

TEST_F(RichText, WidgetsFollowTheirText) {
    UIRichTextField field;
    field.RichTextLayer()->SetString(Decode("abc"));
    EXPECT_EQ(*field.Bounds(), Rectangle2D(30, 20));

    const auto box = Add<UIRichTextBox>("box", {0, 0, 100, 19});
    box->LoadFromXML("<f size='20'>abcd</f>");
    // At a width of 20 the text breaks into "ab" and "cd"; the second line would begin at 20,
    // below the height of 19, and is not drawn.
    box->setSize(20, 19);
    EXPECT_EQ(Paint(), Lines{"\"ab\" FFFFFFFF in 5F3A31FF 0,0 20x20"});
}

TEST_F(RichText, AScrollPaneDrawsOnlyTheLinesInView) {
    const auto text = MakeRef<RichTextLayer>(10, taLEFT);
    text->SetString(Decode("abcde"));
    const auto pane = Add<UIRichTextScrollPan>("pane", {0, 0, 10, 15});
    pane->SetRichTextLayer(text);
    EXPECT_EQ(pane->ContentHeight(), 100);
    // The view now covers 42 to 57 of the content. That lies within the third line, 40 to 60,
    // which is drawn at 40 - 42 = -2.
    pane->GetmContainer()->SetY(-42);
    EXPECT_EQ(Paint(), Lines{"\"c\" FFFFFFFF 0,-2 10x20"});
    EXPECT_THROW(pane->AddChild(MakeRef<DisplayNode>()), NotSupportedException);
    // The layer was handed in from outside, so it must keep its lines when the pane is disposed.
    pane->RemoveFromParent(true);
    EXPECT_EQ(text->LineCount(), 5);
}

}  // namespace
}  // namespace tarvex::ui
