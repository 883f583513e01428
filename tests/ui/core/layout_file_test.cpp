/*
 * Loads the camp layout from files held in memory and checks the element tree by what it paints,
 * what its elements hold and what is reported. Several cases swap one piece of the layout text and
 * load again, which separates faults that throw from those that only leave a message in
 * driver.failedAsserts. The Lua cases reach the fixture's editor through UIEditor.Instance, which
 * is set by the mere creation of an editor.
 */
#include "camp_project.h"
#include "core/reflection/convert.h"
#include "core/text/strings.h"
#include "platform/lua/lua_state.h"
#include "support/ui/memory_files.h"
#include "ui/core/editor/elements.h"
#include "ui/core/editor/ui_editor.h"
#include "ui/core/register.h"

namespace tarvex::ui {
namespace {

/// A layout with every kind of element; it is also the seed of the layout fuzzer.
class LayoutFile : public CampProjectTest {
protected:
    LayoutFile() {
        RegisterUICoreTypes();
        files["ui/camp.xml"] = xml;
        files["camp"] = layout;
        // The layout's slot element embeds this file. Embedded files are looked up under
        // /ui_edit/, images under the directory given to the editor, ui.
        files["/ui_edit/inner.gui.xml"] = Inner("UERoot");
        driver.imageFiles["ui/up.png"] = {8, 8};
    }

    static std::string Inner(const std::string& kind) {
        // Starts with the three bytes of a UTF-8 byte order mark; callers that need bare markup
        // cut them off with substr(3).
        return "\xEF\xBB\xBF<com.quorvel.studio.ui.edit.gui." + kind +
               " name='inner' x='1.5' y='0' width='5' height='5' visible='true' userData='' userTag='0' enable='false' "
               "enable_childs='true'/>";
    }
    /// Loads the layout with one piece of its text replaced.
    Ref<UICompment> LoadWith(std::string_view from, std::string_view to) {
        // Without this check, a piece that is no longer in the layout would replace nothing and
        // the test would examine an unchanged file.
        EXPECT_TRUE(Contains(layout, from)) << from;
        // Starts from the untouched layout, so the replacements of earlier calls do not add up.
        files["camp"] = ReplaceAll(layout, from, to);
        return editor.CreateFromFile("camp");
    }

    const std::string layout = File::ReadAllText(CAMP_LAYOUT);
    MemoryFiles files;
    UIEditor editor{"ui"};
};

TEST_F(LayoutFile, EveryKindOfElementIsReadAndDrawn) {
    const Ref<UICompment> root = editor.CreateFromFile("camp");
    stage->AddChild(root);
    // Colours stand in the file as ARGB and are painted as RGBA: 80102030 becomes 10203080. The
    // gauge fills from the right, so its half begins at x 50, and the secret field shows stars for
    // its "abc".
    EXPECT_EQ(Paint(),
              (Lines{"fillRect 10203080 0,0 300x250", "\"Camp\" D34141FF 58,1 40x20",
                     "sheet.png[10,0 12x18] 100,0 12x18", "sheet.png[0,0 10x16] 112,0 10x16",
                     "sheet.png[10,0 12x18] 0,30 12x18", "sheet.png[0,0 10x16] 26.5,40 10x16",
                     "up.png[0,0 8x8] 0,60 40x20", "\"Go\" 0000FFFF in 00FF00FF 15,65 10x10",
                     "\"On\" FFFF00FF 50,60 10x10", "fillRect FF0000FF 50,90 50x10", "\"50\" FFFFFFFF 0,90 8x8",
                     "\"abcd\" FFFFFFFF 0,110 20x10", "\"ef\" FFFFFFFF 0,120 10x10", "\"***\" FFFFFFFF 0,165 15x10"}));
    EXPECT_EQ(driver.failedAsserts, Lines{});
    EXPECT_EQ(root->GetUI("flag")->Layout()->animDelay, 0.5f);
    EXPECT_EQ(root->GetUI("flag")->UserData().Text(), "0.5");
    EXPECT_EQ(root->GetUI<UETextButton>("go")->ImageOffsetY(), 3);
    EXPECT_EQ(root->GetUI<UETextBox>("story")->RichTextLayer()->GetText()->GetAttribute(0)->borderCount, 8);
    EXPECT_EQ(root->GetUI<UETextBoxHtml>("news")->RichTextLayer()->Width(), 80);
    EXPECT_EQ(root->GetUI<UECanvas>("page")->UserTag(), 7);
    const auto list = root->GetUI<UEScrollPan>("list");
    EXPECT_EQ(Size2D(list->ContentWidth(), list->ContentHeight()), Size2D(100, 300));
    EXPECT_FALSE(root->GetUI<UEFileNode>("slot")->GetUERoot()->Enable());
}

TEST(LayoutBytes, LoseOnlyARealByteOrderMark) {
    // Dropping three leading bytes blindly would pass the case with the mark but cut into the root
    // tag in the others.
    for (const std::string start : {"", "\xEF\xBB\xBF", "\n", "\r\n"}) {
        EXPECT_EQ(XMLTool::GetXml(AsBytes(start + "<root/>"))->DocumentElement().Name(), "root");
    }
    EXPECT_THROW(XMLTool::GetXml({}), FormatException);
}

TEST_F(LayoutFile, AFaultEndsTheLoad) {
    const std::pair<const char*, const char*> faults[] = {
        {"</childs>", "</child>"},       {"<childs>", "<childs>text"},  {"userTag=\"7\"", ""},
        {"width=\"300\"", "width=\"\""}, {"80102030", "8010203G"},      {"|sheet|1", "|sheet"},
        {"|sheet|1", "|nothing|1"},      {"#camp.xml", "#missing.xml"}, {"up.png", "missing.png"},
        {"up.png", "camp.xml"},          {"BorderSize=\"0\"", ""},      {"inner.gui.xml", "canvas"}};
    // The last fault points the slot at this file, which must fail because its outermost element
    // is not a UERoot.
    files["/ui_edit/canvas"] = Inner("UECanvas");
    // An unchanged count afterwards proves that a tree left half built by a throw is released.
    const int nodes = DisplayNode::GetDisplayNodeReferenceCount();
    for (const auto& [from, to] : faults) EXPECT_THROW(LoadWith(from, to), Exception) << from << " -> " << to;
    EXPECT_EQ(DisplayNode::GetDisplayNodeReferenceCount(), nodes);
    EXPECT_THAT([&] { LoadWith("BorderSize=\"0\"", ""); },
                testing::ThrowsMessage<Exception>("UEScrollPan \"list\": There is no attribute \"BorderSize\""));
}

TEST_F(LayoutFile, AFileThatEmbedsItselfFailsAndTheNextOneLoads) {
    // The slot now embeds the very layout that contains it; the load must end with an exception
    // instead of nesting for ever.
    files["/ui_edit/inner.gui.xml"] = layout;
    EXPECT_THROW(editor.CreateFromFile("camp"), FormatException);
    // White space may stand where the mark was, and the failed load must leave nothing behind that
    // blocks this one.
    files["/ui_edit/inner.gui.xml"] = "\n " + Inner("UERoot").substr(3);
    EXPECT_EQ(editor.CreateFromFile("camp")->GetUI("inner")->X(), 1.5f);
}

TEST_F(LayoutFile, SomeFaultsAreOnlyReported) {
    EXPECT_EQ(LoadWith("inner.gui.xml", "gone")->GetUI("slot")->NumChildren(), 0);
    EXPECT_EQ(driver.failedAsserts, Lines{"UIEditor load error:/ui_edit/gone"});
    // The element stays in the tree; only the text whose size cannot be read is left empty.
    EXPECT_EQ(LoadWith("Song,20", "Song,big")->GetUI<UELabel>("title")->Text(), "");
    EXPECT_EQ(LoadWith("FF0000FF", "blue")->GetUI<UETextButton>("go")->ButtonText(), "");
    EXPECT_THAT(driver.failedAsserts,
                testing::ElementsAre(testing::_, testing::StartsWith("UELabel \"title\": \"big\" is not"),
                                     testing::StartsWith("UEButton \"go\": \"blue\" is not")));
}

TEST_F(LayoutFile, OddSpellingsAreThoseOfTheFormat) {
    EXPECT_FALSE(LoadWith("isChecked=\"true\"", "isChecked=\"True\"")->GetUI<UEToggleButton>("tab")->IsSelect());
    // The format spells this word RIGTH, so the correct spelling is not recognised and the gauge
    // falls back to left to right.
    EXPECT_EQ(LoadWith("RIGTH", "RIGHT")->GetUI<UEGauge>("food")->Orientation(),
              UIGauge::GAUGE_ORIENTATION::eLEFT_2_RIGHT);
    // Six digits give opaque black instead of an exception, unlike the bad digit among the faults
    // above.
    EXPECT_EQ(LoadWith("80102030", "102030")->Layout()->Color(), 0x000000FFu);
    EXPECT_FALSE(LoadWith("|flag|0", "|flag")->GetUI("flag")->Layout()->SourceImage());
    EXPECT_EQ(AnchorTool::FromString("L"), Anchor{17});
    EXPECT_EQ(AnchorTool::FromString("T"), Anchor{10});
}

TEST_F(LayoutFile, ClonesAreReadAfreshAndShareImagesUntilTheCleaning) {
    const auto button = editor.CreateFromFile("camp")->GetUI<UETextButton>("go");
    button->SetButtonText("Changed");
    driver.loadedImages.clear();
    // Clone reads the element from its source again, so the changed text is gone, yet the picture
    // comes from the editor's store and no file is loaded.
    EXPECT_EQ(Cast<UETextButton>(button->Clone())->ButtonText(), "Go");
    EXPECT_EQ(driver.loadedImages, Lines{});

    const Ref<Image> image = editor.CreateLayoutByImg("up.png")->SourceImage();
    // Disposes the shared images even while someone holds a reference, so the next clone has to
    // load the file again.
    editor.CleanMap();
    EXPECT_TRUE(image->IsDisposed());
    button->Clone();
    EXPECT_EQ(driver.loadedImages, Lines{"ui/up.png"});
}

TEST_F(LayoutFile, ScriptsLoadALayoutFillItsRichTextAndValidateItsInput) {
    lua::LuaState lua;
    lua.BindClasses();
    // Setting Text to nil keeps the old text. A validator receives the text so far and the
    // character's code, hence 65 + 2 = 67. It may answer with a number, with a string, which
    // counts as its character's code 0x7532, or with nil, which becomes 0.
    lua.DoString(R"(
        local Text = CommonUI.Display.Text
        local root = CommonUI.Editor.UIEditor.Instance:CreateFromFile("camp")
        local link = Text.TextAttribute(0xFF0000FF, 20)
        link.link = "hero"
        link.resImageZoom = Text.ImageZoom.FromString("4,4")
        assert(Text.TextAttribute(link):Equals(link) and not link:Equals(nil) and not Text.TextAttribute():IsValid())
        local layer = root:GetUI("news").RichTextLayer
        layer:SetString(Text.AttributedString():Append("ab"):Append("cd", link)):SetAnchor(Text.RichTextAnchor.taLEFT)
        local info = Text.RichTextClickInfo()
        assert(layer:Click(15, 5, info) and info.mRegion.Attribute.link == "hero")
        assert(layer:GetLine(0).RegionCount == 2)

        local input = root:GetUI("secret"):Clone()
        input.Text = nil
        assert(input.Text == "abc")
        input.OnValidator = function(text, char) return char + #text end
        assert(input:DoValidator("xy", 65) == 67 and input:DoValidator("xy", "A") == 67)
        input.OnValidator = function(_, char) return char == 97 and '甲' or nil end
        assert(input:DoValidator("", 97) == 0x7532 and input:DoValidator("", 98) == 0)
        input.OnInputFinishCallBack = function(text) finished = text end
        input:SetInputFinish("done"))");
    EXPECT_EQ(lua.Get("finished").Text(), "done");
}

TEST_F(LayoutFile, ScriptsReadElementsAndMarkupThatTheyWrite) {
    lua::LuaState lua;
    lua.BindClasses();
    lua.Set("markup", Inner("UECanvas").substr(3));
    // Calling onRead on a finished element puts back the values of the markup, here
    // enable='false'. Text indexes count UTF-16 units, so the emoji at 1 ends at 2, and that end
    // reaches Lua as a second result.
    lua.DoString(R"(
        local editor = CommonUI.Editor.UIEditor.Instance
        local element = CommonUI.Editor.LayoutElement.Parse(markup)
        local canvas = editor:CreateFromXml(element)
        canvas.Enable = true
        canvas:onRead(editor, element, nil)
        assert(canvas.EditName == "inner" and not canvas.Enable and canvas:Clone().X == 1.5)

        assert(editor:DecodeAttributedString("<text>ab<br/></text>").Length == 3)
        local isPair, last = CommonUI.Display.Text.RichTextLayer.IsEmoji("a😀b", 1)
        assert(isPair and last == 2))");
}

TEST_F(LayoutFile, AnEditorThatAScriptDropsLeavesTheGameItsOwn) {
    lua::LuaState lua;
    lua.BindClasses();
    // The new editor becomes the Instance at once, though the script keeps no reference to it.
    lua.DoString("CommonUI.Editor.UIEditor('elsewhere')");
    EXPECT_NE(UIEditor::Instance(), &editor);
    // Lua runs the finalizers of dead objects in one cycle and frees the objects in a later one,
    // so two cycles are requested.
    lua.DoString("collectgarbage() collectgarbage()");
    EXPECT_EQ(UIEditor::Instance(), &editor);
    EXPECT_EQ(&UIFactory::Instance(), &editor);
}

}  // namespace
}  // namespace tarvex::ui
