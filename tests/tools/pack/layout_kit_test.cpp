/*
 * Exercises the Lua layout kit from outside: the tests write small sources into a temporary
 * package folder, run a tool on them as a program and judge the files and messages it leaves.
 * Three tests go through tarvex-pack and look at the XML or the error text; the last one draws
 * with tarvex-layout. The fixture first copies the kit into the package. Build and Xml reuse one
 * source path and one output folder, so a result has to be read before the next build.
 */
#include <gmock/gmock.h>

#include "core/text/xml_document.h"
#include "core/util/cfiles.h"
#include "support/program.h"
#include "support/temp_folder.h"

namespace tarvex {
namespace {

using testing::HasSubstr;

/// The named elements at and below one, as "name x y width height", with their children in brackets.
std::string Outline(const XmlElement& element) {
    std::string text;
    for (const char* attribute : {"name", "x", "y", "width", "height"}) {
        // The separator is left out while the text is empty, so an unnamed element begins straight
        // with its numbers, as in "0 0 30 60" for the pane inside a Scroll.
        text += (text.empty() ? "" : " ") + std::string(element.GetAttribute(attribute));
    }
    if (const XmlElement children = element.Child("childs")) {
        for (const XmlElement child : children.Elements()) text += " [" + Outline(child) + "]";
    }
    return text;
}

class LayoutKit : public testing::Test {
protected:
    // The folder member is complete before this body runs, and googletest makes a new fixture for
    // each test, so no test sees another's files.
    LayoutKit() { CFiles::DirectoryCopy(LAYOUT_KIT, folder.Path("game.mpq/kit"), false); }

    test::ProgramResult Build(const std::string& source) {
        folder.Write(kSource, source);
        return test::RunProgram("tarvex-pack", {"build", folder.Path("out"), folder.Path("game.mpq")});
    }

    std::string Xml(const std::string& source) {
        // This can't be an ASSERT, which needs a function returning void. The cases of a loop
        // share the output folder, so without this check a failed build could pass off an earlier
        // case's XML as its own.
        EXPECT_EQ(Build(source).err, "");
        return folder.Read("out/forms/a.gui.xml");
    }

    static constexpr const char* kSource = "game.mpq/forms/a.gui.lua";
    test::TempFolder folder;
};

// Without a stated size an element fits its children, and a narrower child is centred: b, 20 wide
// in a width of 50, starts at 15. A second table overrides the first, so x = 20 with right = 10
// leaves b 70 of the 100.
TEST_F(LayoutKit, StacksCentresAndPins) {
    folder.Write("game.mpq/box.inc.lua", "return Image { size = { 20, 10 } }");
    // First case: 40 and two pads make a width of 50, and 5 + 10 + 2 + 10 + 5 a height of 32;
    // false is skipped and the bare table's child joins the stack. In the Row, Space and 'fill'
    // share the 60 left over, 30 each. An unnamed Row leaves no element, so b and c appear in the
    // Column's own coordinates. A pinned child takes no room in the stack, and right = -5 puts d
    // at 100 + 5 - 20 = 85.
    const std::pair<std::string, const char*> cases[] = {
        {"Column { pad = 5, gap = 2, Box 'b', false, { Box 'c' { width = 40 } } }",
         "a 0 0 50 32 [b 15 5 20 10] [c 5 17 40 10]"},
        {"Row { width = 100, gap = 0, Box 'b', Space, Box 'c', Box 'd' { width = 'fill' } }",
         "a 0 0 100 10 [b 0 0 20 10] [c 50 0 20 10] [d 70 0 30 10]"},
        {"Column { size = 100, justify = 'end', Row { gap = 10, Box 'b', Box 'c' }, Box 'd' { right = -5, y = 1 } }",
         "a 0 0 100 100 [b 25 90 20 10] [c 55 90 20 10] [d 85 1 20 10]"},
        {"Grid { columns = 2, gap = 1, Each(3, function(i) return Box('b' .. i) end) }",
         "a 0 0 41 21 [b1 0 0 20 10] [b2 21 0 20 10] [b3 0 11 20 10]"},
        {"Canvas { size = 100, Row 'r' { x = 10, right = 30, justify = 'spread', Box 'b', Box 'c' } }",
         "a 0 0 100 100 [r 10 45 60 10 [b 0 0 20 10] [c 40 0 20 10]]"},
        {"Canvas { size = 100, Badge 'b', Badge 'c' { x = 6, y = 6 } }", "a 0 0 100 100 [b 84 -8 24 24] [c 6 6 24 24]"},
        {"Canvas { size = 100, Box 'b' { x = 10, right = 10, y = 0 } { x = 20 } }", "a 0 0 100 100 [b 20 0 70 10]"},
        {"Canvas { size = 100, Scroll 's' { columns = 2, Box 'b', Box 'c' } }",
         "a 0 0 100 100 [s 30 45 40 10 [0 0 40 10 [b 0 0 20 10] [c 20 0 20 10]]]"},
        // The game scrolls as far as the largest child of a pane reaches.
        {"Canvas { size = 100, Scroll 's' { size = 30, pad = 5, gap = 10, Box 'b', Box 'c', Box 'd' } }",
         "a 0 0 100 100 [s 35 35 30 30 [0 0 30 60 [b 5 5 20 10] [c 5 25 20 10] [d 5 45 20 10]]]"},
        {"Canvas { size = 100, Scroll 's' { size = 30, horizontal = true, Box 'b', Box 'c' } }",
         "a 0 0 100 100 [s 35 35 30 30 [0 0 40 30 [b 0 10 20 10] [c 20 10 20 10]]]"},
        {"Canvas { size = 100, Field 'f' { font = 18, x = 0, y = 0, width = 100, Box 'b' } }",
         "a 0 0 100 100 [0 0 100 44 [f 12 0 56 44] [b 68 17 20 10]]"},
    };
    for (const auto& [source, outline] : cases) {
        const XmlDocument xml = XmlDocument::Parse(Xml("local Box = require 'box'\nreturn " + source));
        EXPECT_EQ(Outline(xml.DocumentElement()), outline) << source;
    }
}

TEST_F(LayoutKit, KeepsTextsAsWrittenAndSamplesOutOfTheGame) {
    const std::string xml = Xml(R"(return Column { color = "gold", sample = { Label "secret" },
        Label { text = [[<"a" & b>]], sample = "secret" }, Image { size = 9, sample = "secret" } })");
    EXPECT_THAT(xml, testing::Not(HasSubstr("secret")));
    const XmlDocument document = XmlDocument::Parse(xml);
    // The Column's sample gives no element, so the first child is the Label with the text.
    const XmlElement label = *document.DocumentElement().Child("childs").Elements().begin();
    EXPECT_EQ(label.GetAttribute("text"), R"(<"a" & b>)");
    // The Label states no colour of its own and takes the Column's, with the name "gold" resolved
    // to its value.
    EXPECT_EQ(label.GetAttribute("textColor"), "FFD4A94F");
}

TEST_F(LayoutKit, NamesTheFileAndLineOfAMistake) {
    folder.Write("game.mpq/broken.inc.lua", "\n\n\nlocal label = Label { font = 'big' }");
    const std::pair<const char*, const char*> cases[] = {
        {"return Window {\n Label 'a' { fnt = 3 } }", "a.gui.lua:2: there is no property 'fnt'"},
        {"return Window {\n\n Lable 'a' }", "a.gui.lua:3: there is no 'Lable'"},
        {"return Window {\n Cost 'a' { color = 'puce' } }", "a.gui.lua:2: there is no colour 'puce'"},
        {"\nreturn Column { height = 50,\n Button 'a' }", "a.gui.lua:2: its children need 2 more height"},
        {"return Window {\n Label 'a' Label 'b' }", "a.gui.lua:2: '}' expected"},
        {"return 7", "a.gui.lua:1: a layout must return an element"},
        {"require 'broken'", "broken:4: font must be: number"},
    };
    for (const auto& [source, message] : cases) {
        const test::ProgramResult result = Build(source);
        EXPECT_EQ(result.status, 1);
        // The layout's path is required even when the mistake is in a required file, so the author
        // learns which layout led there.
        EXPECT_THAT(result.err, testing::AllOf(HasSubstr(kSource), HasSubstr(message)));
    }
}

TEST_F(LayoutKit, DrawsASourceOrSaysWhichPictureIsMissing) {
    const std::string source = folder.Write(kSource, "return Canvas { Image { size = 9, skin = 'art/dot' } }");
    const auto draw = [&] {
        return test::RunProgram("tarvex-layout", {"-o", folder.Path("out"), "--cache", folder.Path("kept"), source});
    };
    // The first run comes before any source for the picture exists; the skin 'art/dot' is reported
    // as the file that was looked for.
    EXPECT_THAT(draw().err, HasSubstr("tarvex/art/dot.png"));

    folder.Write("game.mpq/ui_edit/res/tarvex/art.make/main.lua",
                 R"(return { ["art/dot.svg"] = '<svg width="4" height="4"><rect width="4" height="4"/></svg>' })");
    const test::ProgramResult result = draw();
    EXPECT_EQ(result.status, 0) << result.err;
    // IHDR is the name of the first chunk of every PNG, so finding it shows that a picture was
    // written and not just an empty file.
    EXPECT_THAT(folder.Read("out/a.png"), HasSubstr("IHDR"));
}

}  // namespace
}  // namespace tarvex
