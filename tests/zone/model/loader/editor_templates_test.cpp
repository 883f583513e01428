/*
 * Writes a small set of templates to a temporary folder and checks how the loader reads it back.
 * The content is built in memory and then stored as XML, so a test can compare a loaded object
 * with its source. A test may add a binary twin, the same path with .bin at the end, which is
 * preferred to the XML; giving the two different contents shows which was read. A damaged file is
 * met in different ways: templates fall back from twin to XML, scenes come back as null, and other
 * failures throw.
 */
#include "zone/model/loader/editor_templates.h"

#include <filesystem>

#include <gmock/gmock.h>

#include "core/io/message_factory.h"
#include "core/reflection/convert.h"
#include "core/reflection/member.h"
#include "core/reflection/results.h"
#include "support/log_capture.h"
#include "support/temp_folder.h"
#include "support/throws.h"
#include "support/zone/zone_content.h"
#include "zone/model/loader/editor_templates_data.h"

namespace tarvex::zone {

namespace {

using namespace test;
using testing::ElementsAre;
using testing::HasSubstr;

// The common measure of these tests: two objects count as equal if their XML is the same.
std::string Xml(const Object& data) {
    return EditorTemplates::TemplateToXmlText(data);
}

/// A small data root on disk: a unit whose skill launches a spell whose buff leads back to that skill.
class DataRoot : public testing::Test {
protected:
    DataRoot() {
        content.Unit(1, 2).Name = "Guan, Lord of Hanshou";
        content.Unit(1).FileName = "guan.model";
        Fill(content.Action(2).Spell).SpellID = 3;
        content.Spell(3).FileName = "arrow.model";
        Fill(Fill(Append(content.Spell(3).KeyFrames).Attack).Buff, 4);
        // Skill 2 closes the circle and skill 99 has no file, so a walk along the references has
        // to stop at the one and pass over the other.
        content.Buff(4).UnitKeepSkillsID = {2, 99};
        Fill(content.Buff(4).BindingEffect).SoundName = "burn.ogg";
        content.Item(5).Name = "Rice";
        content.Trigger(6);
        content.Map({"..#", "..."});
        content.PlaceUnit("guard", 1, 2, 3);
        content.Scene()->Script = "intro";
        content.Config().SYSTEM_FPS = 20;

        folder.Write("config.xml", Xml(content.Config()));
        folder.Write("config_ext.xml", Xml(*content.Templates()->ExtConfig()));
        // The version is the first line without the blanks around it, abc.
        folder.Write("ver.md5", " abc \r\nmore");
        for (const auto& [kind, data] : Files()) {
            // The first line has no semicolon and must be passed over. The second ends in a
            // carriage return, which must not get into the id.
            folder.Write(kind + "/.list", "unlisted\nName;" + std::to_string(data->GetID()) + "\r\n");
            folder.Write(FileOf(kind, *data), Xml(*data));
        }
    }
    // The switch is static, so a test that turns it off would otherwise change the tests after it.
    ~DataRoot() override { EditorTemplates::DEFAULT_LOAD_FROM_BIN = true; }

    // Points into content, so a change made there shows in the next save or comparison.
    std::vector<std::pair<std::string, ITemplateData*>> Files() {
        return {{"units", &content.Unit(1)},      {"skills", &content.Skill(2)}, {"spells", &content.Spell(3)},
                {"buffs", &content.Buff(4)},      {"items", &content.Item(5)},   {"unit_triggers", &content.Trigger(6)},
                {"scenes", content.Scene().get()}};
    }
    static std::string FileOf(const std::string& kind, const ITemplateData& data) {
        return kind + "/" + std::to_string(data.GetID()) + ".xml";
    }
    // Returns the bytes of the twin, which tests cut short to damage it.
    Bytes SaveTwin(const std::string& file, const ITemplateData& data) {
        return EditorTemplates::SaveTmplateToBin(folder.Path(file + ".bin"), data, codec);
    }
    // Leaves LoadAllTemplates uncalled, for tests that fetch scenes or follow references with
    // nothing loaded beforehand.
    EditorTemplates Loader() { return {folder.Path(), codec}; }
    EditorTemplates Loaded() {
        auto loader = Loader();
        loader.LoadAllTemplates();
        return loader;
    }

    // Scenes are fetched on their own by LoadScene. For the other kinds IsTemplateLoaded hands the
    // object out through its last argument.
    void ExpectAllContent() {
        auto loader = Loaded();
        for (const auto& [kind, data] : Files()) {
            Ref<ITemplateData> loaded = kind == "scenes" ? loader.LoadScene(1, true, false) : nullptr;
            ASSERT_TRUE(loaded || loader.IsTemplateLoaded(data->GetType(), data->GetID(), loaded)) << kind;
            EXPECT_EQ(Xml(*loaded), Xml(*data));
        }
        const TemplateManager& templates = *loader.Templates();
        EXPECT_EQ(templates.CFG()->SYSTEM_FPS, 20);
        EXPECT_EQ(templates.ResourceVersion(), "abc");
        // Looks up by the serial number of the source and expects the very effect held by the
        // loaded buff, so the number has to survive the files and the index has to point into the
        // loaded templates.
        EXPECT_EQ(templates.GetSnData<LaunchEffect>(content.Buff(4).BindingEffect->SerialNumber()),
                  templates.getBuff(4)->BindingEffect);
    }

    LogCapture log;
    ZoneContent content;
    const MessageFactoryGenerator& codec = TemplateManager::MessageCodec();
    TempFolder folder;
};

// The XML is deleted once its twin is written, so the second pass can get the templates from the
// twins alone. Lists and configuration stay as they were.
TEST_F(DataRoot, LoadsAlikeFromXmlAndFromTwins) {
    ExpectAllContent();
    for (const auto& [kind, data] : Files()) {
        SaveTwin(FileOf(kind, *data), *data);
        std::filesystem::remove(folder.Path(FileOf(kind, *data)));
    }
    ExpectAllContent();
}

// LoadCFG yields two objects, which a call through reflection packs into one Results. It is called
// on the type, so the first argument is left empty.
TEST_F(DataRoot, GivesScriptsBothConfigurations) {
    const Member& load = TypeOf<TemplateManager>().GetMember("LoadCFG");
    const Value paths[] = {folder.Path("config.xml"), folder.Path("config_ext.xml")};
    const std::vector<Value> loaded = load.Invoke({}, paths).As<Results>().values;
    ASSERT_EQ(loaded.size(), 2u);
    EXPECT_EQ(loaded[0].Get("SYSTEM_FPS"), Value(20));
    EXPECT_TRUE(loaded[1].To<ICommonConfig>());
}

// A null text means that the file is removed. The error has to name both the path and the reason.
// The sound text is put back after a row, so the next one fails for its own defect.
TEST_F(DataRoot, FailsWithTheNameOfAMissingOrBrokenFile) {
    const struct {
        const char* file;
        const char* text;
        const char* error;
    } cases[] = {
        {"config.xml", nullptr, "No such file"},
        {"config.xml", "<Config/>", "no object"},
        {"config_ext.xml", "<Config type='VizireVA.Zone.Config'/>", "ICommonConfig"},
        {"ver.md5", nullptr, "No such file"},
        {"buffs/.list", nullptr, "No such file"},
        {"skills/2.xml", "<SkillTemplate", "LoadTemplate : "},
        {"items/5.xml", "<a type='VizireVA.Zone.ItemTemplate'/>", "\nID=0不是一个有效的ID:"},
        {"units/1.xml",
         "<a type='VizireVA.Zone.UnitInfo'><ID>1</ID><Name>Ox</Name><InventorySize>9000000</InventorySize></a>",
         "\nOx(1): InventorySize may be 1000 at the most"},
    };
    for (const auto& c : cases) {
        const std::string sound = folder.Read(c.file);
        std::filesystem::remove(folder.Path(c.file));
        if (c.text) folder.Write(c.file, c.text);
        EXPECT_THAT(ErrorOf([&] { Loaded(); }), testing::AllOf(HasSubstr(folder.Path(c.file)), HasSubstr(c.error)));
        folder.Write(c.file, sound);
    }
}

// An unknown element costs a warning with its path, not the template: the loaded skill gives the
// same XML as before the element was added.
TEST_F(DataRoot, NamesAnElementThatATemplateDoesNotHaveAndLoadsTheRest) {
    const std::string sound = folder.Read("skills/2.xml");
    folder.Write("skills/2.xml", ReplaceAll(sound, "</SkillTemplate>", "<AtackRange>9</AtackRange></SkillTemplate>"));
    EXPECT_EQ(Xml(*Loaded().Templates()->getSkill(2)), sound);
    EXPECT_THAT(log.Warnings(),
                ElementsAre(HasSubstr("skills/2.xml: SkillTemplate/AtackRange: VizireVA.Zone.SkillTemplate has no")));
}

// File 7 does not exist and item holds another kind of template, and both are logged. The third
// name would lead back to the good units/1.xml but by a way out of the folder, and it is dropped
// without an error.
TEST_F(DataRoot, SkipsListedFilesThatAreMissingForeignOrOutsideTheirFolder) {
    folder.Write("units/.list", "a;7\na;item\na;../units/1\n");
    folder.Write("units/item.xml", Xml(content.Item(5)));
    EXPECT_TRUE(Loaded().Templates()->getAllUnits().empty());
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("units/7.xml holds no UnitInfo"), HasSubstr("units/item.xml")));

    // The id comes from the end of the last field, past any folder, so the last line gives 15,
    // while x is no number and is skipped. Scene 12 is listed though it has no file.
    folder.Write("scenes/.list", "a;12\na;x\nb;c;old\\15");
    EXPECT_THAT(Loader().ListScenes(), ElementsAre(12, 15));
}

// The twin says Wine and the XML Rice, so the name tells which was read. A twin that is one byte
// short and one that holds a unit are both logged, and the XML is used.
TEST_F(DataRoot, PrefersATemplatesTwinUnlessItIsDamagedOrSwitchedOff) {
    const auto name = [&] { return Loaded().Templates()->getItem(5)->Name; };
    content.Item(5).Name = "Wine";
    const Bytes twin = SaveTwin("items/5.xml", content.Item(5));
    EXPECT_EQ(name(), "Wine");
    EditorTemplates::DEFAULT_LOAD_FROM_BIN = false;
    EXPECT_EQ(name(), "Rice");
    EditorTemplates::DEFAULT_LOAD_FROM_BIN = true;

    folder.Write("items/5.xml.bin", ByteView(twin).first(twin.size() - 1));
    EXPECT_EQ(name(), "Rice");
    SaveTwin("items/5.xml", content.Unit(1));
    EXPECT_EQ(name(), "Rice");
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("items/5.xml.bin : "), HasSubstr("items/5.xml.bin : ")));
}

// Serial number 900 is set by the plug-in during the load, so finding it shows that the index is
// built after the plug-in has run.
TEST_F(DataRoot, LetsThePlugInPrepareBeforeSerialNumbersAreIndexed) {
    struct Rules : IFormula {
        void InitPluginsData(EditorTemplates& root) override {
            Fill(root.Templates()->getItem(5)->UseEffect).SetSerialNumber(900);
        }
    };
    TestZoneFactory::Install(MakeRef<Rules>());
    EXPECT_TRUE(Loaded().Templates()->GetSnData<LaunchEffect>(900));
}

// With the file gone, the scene has to come from the cache. The second load still says guard, so
// the change went to a copy. With the second argument false the cache is passed over and nothing
// is found.
TEST_F(DataRoot, HandsOutCopiesOfCachedScenes) {
    auto loader = Loader();
    loader.CacheAllScenes();
    std::filesystem::remove(folder.Path("scenes/1.xml"));
    loader.LoadScene(1, true, false)->Units[0]->Name = "changed";
    EXPECT_EQ(loader.LoadScene(1, true, false)->Units[0]->Name, "guard");
    EXPECT_EQ(loader.LoadScene(1, false, false), nullptr);
}

// The XML gives the script even if the client part is asked for, while the twin then leaves it
// out. With the cache allowed the whole scene is read, client part or not.
TEST_F(DataRoot, ReadsOnlyTheClientPartOfAnUncachedSceneTwin) {
    EXPECT_EQ(Loader().LoadScene(1, false, true)->Script, "intro");
    SaveTwin("scenes/1.xml", *content.Scene());
    EXPECT_EQ(Loader().LoadScene(1, false, true)->Script, "");
    EXPECT_EQ(Loader().LoadScene(1, true, true)->Script, "intro");
}

// Unlike a template, a scene with a damaged twin does not fall back to its XML, but one with a
// twin of another kind does. A new loader for each attempt keeps an earlier result from being
// reused.
TEST_F(DataRoot, GivesNoSceneForADamagedFileButIgnoresAForeignTwin) {
    const Bytes twin = SaveTwin("scenes/1.xml", *content.Scene());
    folder.Write("scenes/1.xml.bin", ByteView(twin).first(twin.size() / 2));
    EXPECT_EQ(Loader().LoadScene(1, true, false), nullptr);

    SaveTwin("scenes/1.xml", content.Unit(1));
    EXPECT_NE(Loader().LoadScene(1, true, false), nullptr);

    // The map has 2 rows, so a YCount of 3 does not fit its cells. The foreign twin is still in
    // place, so it is the XML that gets read.
    content.Scene()->Terrain->YCount = 3;
    folder.Write("scenes/1.xml", Xml(*content.Scene()));
    EXPECT_EQ(Loader().LoadScene(1, true, false), nullptr);

    content.Scene()->Terrain = nullptr;
    SaveTwin("scenes/1.xml", *content.Scene());
    EXPECT_EQ(Loader().LoadScene(1, true, false), nullptr);
    // One entry for each of the three refused scenes; the foreign twin adds none.
    EXPECT_EQ(log.Count("LoadScene : "), 3);
    EXPECT_EQ(log.Count("scenes/1.xml"), 3);
}

// What is referred to comes before what refers to it: the buff's sound, the spell's model, the
// unit's model. Buff 4 gets loaded because the walk reaches it, item 5 does not.
TEST_F(DataRoot, FollowsReferencesToEveryResourceLoadingTemplatesOnTheWay) {
    auto loader = Loader();
    EXPECT_THAT(loader.SelectTemplates(content.Scene()), ElementsAre("burn.ogg", "arrow.model", "guan.model"));
    EXPECT_TRUE(loader.Templates()->getBuff(4));
    EXPECT_FALSE(loader.Templates()->getItem(5));
}

// The check takes the item through the binary form and back. With BuyCostMoney set to true
// something is lost on the way, and with a bare generator the error text ends up in after.
TEST_F(DataRoot, ValidatesThatTheBinaryFormLosesNothing) {
    std::string before, after;
    EXPECT_TRUE(EditorTemplates::ValidateBin(content.Item(5), codec, before, after));
    content.Item(5).BuyCostMoney = true;
    EXPECT_FALSE(EditorTemplates::ValidateBin(content.Item(5), codec, before, after));
    EXPECT_FALSE(EditorTemplates::ValidateBin(content.Item(5), MessageFactoryGenerator(), before, after));
    EXPECT_THAT(after, HasSubstr("Can Not Resolve"));
}

// The quotes in the skill's name keep it out of the export, with a log entry, while the comma in
// the unit's name is fine inside a quoted cell. Of six templates the progress last reports 5 / 6.
TEST_F(DataRoot, ExportsTextsThatACellCanHoldAndImportsThemAgain) {
    auto all = Loaded().AllTemplatesExcludeScenes();
    all.Skills.At(2)->Name = "The \"Green Dragon\"";
    AtomicFloat percent;
    const std::string csv = EditorTemplates::GenLocalizationCsv(all, &percent);
    EXPECT_EQ(csv,
              "\"VizireVA.Zone.ItemTemplate\",5,\"Name;\",\"Rice\"\n"
              "\"VizireVA.Zone.UnitInfo\",1,\"Name;\",\"Guan, Lord of Hanshou\"\n");
    EXPECT_EQ(log.Count("not exported : \"VizireVA.Zone.SkillTemplate\",2"), 1);
    EXPECT_FLOAT_EQ(percent.Value(), 5.0f / 6);

    // Cleared so that the name found afterwards must have come from the import.
    all.Units.At(1)->Name.clear();
    AtomicInteger rows;
    // Rows with an unknown class, id or member are passed over and the others still applied. The
    // path ActionQueue;0;ActionName; leads from the list to its first entry and on to the field.
    EditorTemplates::LoadLocalizationCsv(
        all,
        "Nothing,1,Name;,x\nVizireVA.Zone.UnitInfo,9,Name;,x\nVizireVA.Zone.UnitInfo,1,Nome;,x\n"
        "VizireVA.Zone.SkillTemplate,2,ActionQueue;0;ActionName;,slash\n" +
            csv,
        &rows);
    EXPECT_EQ(all.Units.At(1)->Name, "Guan, Lord of Hanshou");
    EXPECT_EQ(all.Skills.At(2)->ActionQueue[0]->ActionName, "slash");
    EXPECT_TRUE(log.Contains("Unknown class : Nothing") && log.Contains("has no member Nome;"));
    // Rows that were passed over are counted too.
    EXPECT_EQ(rows.Value(), 7);
}

}  // namespace

}  // namespace tarvex::zone
