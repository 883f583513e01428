#include "core/text/xml_util.h"

#include <gmock/gmock.h>

#include "core/io/io_util.h"
#include "core/reflection/property_util.h"
#include "support/caravan.h"
#include "support/log_capture.h"
#include "support/temp_folder.h"

namespace tarvex::test {
namespace {

class XmlForm : public testing::Test {
protected:
    static Ref<Caravan> Read(const std::string& members) {
        return XmlUtil::XmlToObject<Caravan>(XmlUtil::FromString("<any>" + members + "</any>"));
    }

    static Ref<Caravan> Loaded() {
        const auto silk = MakeRef<Silk>();
        silk->Price = 1.234f;
        silk->Label = " <红> ";
        const auto caravan = MakeRef<Caravan>();
        caravan->Way = Road::Paved;
        caravan->Gold = 5'000'000'000;
        caravan->Load = {silk, nullptr};
        caravan->Stops = {4};
        caravan->Map = Array2D<int>(1, 2);
        caravan->Map.At(0, 1) = 9;
        caravan->Stores.Put(7, MakeRef<Silk>());
        caravan->Note = 12;
        caravan->level = 3;
        caravan->serial = 8;
        return caravan;
    }

    MessageFactoryGenerator types = CaravanTypes();
    LogCapture log;
};

TEST_F(XmlForm, WritesFieldsByNameThenMarkedProperties) {
    EXPECT_EQ(XmlUtil::ToString(XmlUtil::ObjectToXml(Loaded())), R"(<?xml version="1.0" encoding="utf-8"?>
<Caravan type="Trade.Caravan">
  <Gold>5000000000</Gold>
  <Load element_type="Trade.Cargo">
    <element type="Trade.Cargo+Silk">
      <Label> &lt;红&gt; </Label>
      <Price>1.23</Price>
      <Weight>1</Weight>
    </element>
    <element />
  </Load>
  <Map type="System.Int32[,]" element_type="System.Int32" rank="2" ranges="1,2">
    <element>0</element>
    <element>9</element>
  </Map>
  <Name />
  <Note>12</Note>
  <Stops type="System.Int32[]" element_type="System.Int32" rank="1" ranges="1">
    <element>4</element>
  </Stops>
  <Stores key_type="System.Int32" value_type="Trade.Cargo">
    <element>
      <key>7</key>
      <value type="Trade.Cargo+Silk">
        <Price>0.00</Price>
        <Weight>1</Weight>
      </value>
    </element>
  </Stores>
  <Way>Paved</Way>
  <property.Level>3</property.Level>
  <property.Serial>8</property.Serial>
</Caravan>
)");
}

TEST_F(XmlForm, ReadsBackWhatItSaved) {
    const TempFolder folder;
    FileStream file(folder.Path("caravan.xml"), FileMode::Create);
    XmlUtil::SaveToXML(file, Loaded());
    const auto read = XmlUtil::XmlToObject(*XmlUtil::LoadXML(folder.Path("caravan.xml"))).As<Ref<Caravan>>();

    EXPECT_EQ(read->Way, Road::Paved);
    EXPECT_EQ(read->Gold, 5'000'000'000);
    EXPECT_EQ(read->Load.at(0)->Label, " <红> ");
    EXPECT_EQ(Cast<Silk>(read->Load.at(0))->Price, 1.23f);
    EXPECT_TRUE(As<Silk>(read->Load.at(1))) << "a null item is a new object of the class before it";
    EXPECT_EQ(read->Map, Loaded()->Map);
    EXPECT_EQ(read->Stops, Loaded()->Stops);
    EXPECT_TRUE(As<Silk>(read->Stores.At(7)));
    EXPECT_EQ(read->Note.Text(), "12");
    EXPECT_EQ(read->serial, 8);
    EXPECT_EQ(log.Text(), "");
    EXPECT_FALSE(XmlUtil::LoadXML(folder.Path("missing.xml")));
}

TEST_F(XmlForm, OneDescriptionServesCloningStreamsWalksAndCalls) {
    const Ref<Caravan> source = Loaded();
    const Ref<Caravan> clone = XmlUtil::CloneObject(source);
    EXPECT_NE(clone->Load.at(0), source->Load.at(0));
    EXPECT_EQ(clone->level, 3);
    EXPECT_EQ(clone->serial, 0);
    EXPECT_EQ(log.Text(), "Ignore clone : Serial");

    const Value copy = IOUtil::Clone(&types, clone.get());
    EXPECT_EQ(copy.Call("TotalWeight").As<int>(), 2);
    std::vector<Ref<Silk>> silks;
    PropertyUtil::CollectFieldTypeValues(copy, silks);
    EXPECT_EQ(silks.size(), 2u);
}

TEST_F(XmlForm, SkipsWhatItDoesNotKnow) {
    const Ref<Caravan> read = Read(R"(text <gold>1</gold> <Nothing/> <Level>2</Level> <property.Gold>3</property.Gold>
        <property.MessageID>-5</property.MessageID> <TotalWeight/> <Way>paved</Way> <Way>Swamp</Way> <Gold/>
        <Name>first</Name> <Name>  </Name> <Gift type="tRADE.cARGO+sILK"/> <Escort type="No.Such"/>)");
    EXPECT_EQ(read->Gold, 0);
    EXPECT_EQ(read->level, 0);
    EXPECT_NE(read->MessageID(), -5);
    EXPECT_EQ(read->Way, Road::Paved);
    EXPECT_EQ(read->Name, "");
    EXPECT_TRUE(As<Silk>(read->Gift));
    EXPECT_TRUE(read->Escort);
    EXPECT_TRUE(XmlUtil::XmlToObject(XmlUtil::FromString("<Caravan/>")).IsNull());
    EXPECT_FALSE(XmlUtil::XmlToObject<Caravan>(XmlUtil::FromString("<a type='Trade.Cargo'/>")));
}

TEST_F(XmlForm, AFaultyMemberCostsOnlyTheObjectThatHoldsIt) {
    for (const std::string fault : {
             "<Gold>abc</Gold>",
             "<Gift type='Trade.Caravan'/>",
             "<Stops ranges='1'/>",
             "<Stops rank='1' ranges='-1'/>",
             "<Stops rank='1' ranges='2000000000'/>",
             "<Stops rank='1' ranges='0'><element>1</element></Stops>",
             "<Map rank='1' ranges='1'/>",
             "<Map rank='2' ranges='1000,1000'/>",
             "<Stores><element><key>1</key></element></Stores>",
             "<Stores><e><k>1</k><v/></e><e><k>1</k><v/></e></Stores>",
         }) {
        log.Clear();
        const Ref<Caravan> read = Read("<Escort>" + fault + "</Escort><Gold>4</Gold>");
        EXPECT_FALSE(read->Escort) << fault;
        EXPECT_EQ(read->Gold, 4);
        EXPECT_EQ(log.Errors().size(), 1u) << fault;
    }
}

TEST_F(XmlForm, NamesTheFileAndTheElementOfAMistake) {
    const struct {
        const char* element;
        const char* error;
    } cases[] = {
        {"<Escort><Gold>5k</Gold></Escort>",
         ": any/Escort/Gold: \"5k\" is not a valid integer, or is out of range. The whole <Escort> is lost"},
        {"<Escort><Way>Swamp</Way></Escort>", ": any/Escort/Way: \"Swamp\" is no Trade.Road"},
        {"<Gift type='Trade.Cargo+Slik'/>", ": any/Gift: There is no class Trade.Cargo+Slik"},
        {"<Load><element type='Trade.Slik'/></Load>", ": any/Load/element: There is no class Trade.Slik"},
        {"<Escort>7</Escort>", ": any/Escort: \"7\" must stand in an element of its own"},
        {"<Load>7,8</Load>", ": any/Load: \"7,8\" must stand in an element of its own"},
    };
    const TempFolder folder;
    for (const auto& c : cases) {
        log.Clear();
        const std::string file = folder.Write("a.xml", "<any>" + std::string(c.element) + "</any>");
        EXPECT_TRUE(XmlUtil::XmlToObject<Caravan>(*XmlUtil::LoadXML(file)));
        EXPECT_THAT(log.Errors(), testing::ElementsAre(file + c.error));
    }
}

TEST_F(XmlForm, FillsAnExistingObjectWithNullsToo) {
    const Ref<Caravan> caravan = Loaded();
    const XmlDocument document = XmlUtil::FromString("<a><Gold/><Name>x</Name><property.Level>1</property.Level></a>");
    XmlUtil::ObjectFieldsFromXMLElement(document.DocumentElement(), caravan);
    EXPECT_EQ(caravan->Gold, 0);
    EXPECT_EQ(caravan->Name, "x");
    EXPECT_EQ(caravan->level, 3);
}

TEST_F(XmlForm, ItemsOfAnUntypedListKeepTheirTypes) {
    const std::vector<Value> items{5, "5", true};
    EXPECT_TRUE(XmlUtil::CloneObject(ToValue(items)).As<std::vector<Value>>() == items);
}

TEST_F(XmlForm, StopsAtCyclesEndlessNestingAndMalformedText) {
    const auto caravan = MakeRef<Caravan>();
    caravan->Escort = caravan;
    EXPECT_THROW(XmlUtil::ObjectToXml(caravan), FormatException);
    caravan->Escort = nullptr;

    std::string deep;
    for (int i = 0; i < 100'000; ++i) deep += "<Escort>";
    for (int i = 0; i < 100'000; ++i) deep += "</Escort>";
    EXPECT_TRUE(Read(deep)->Escort);
    EXPECT_TRUE(log.Contains("nested too deeply"));

    for (const char* text : {"", "text", "<a>", "<a></b>", "<a/><a/>", "<a/>x"}) {
        EXPECT_THROW(XmlUtil::FromString(text), FormatException);
    }
}

TEST(XmlDocument, KeepsMixedContentInOrder) {
    const XmlDocument document =
        XmlUtil::FromString("\uFEFF<?xml version='1.0'?>\n<p a=''>x<b>y</b><!--c--><![CDATA[<z>]]></p>\n");
    const XmlElement root = document.DocumentElement();
    EXPECT_EQ(root.InnerText(), "xy<z>");
    EXPECT_EQ(XmlUtil::GetTextValue(root), "x");
    EXPECT_EQ(root.Attribute("a"), "");
    EXPECT_EQ(root.Attribute("b"), std::nullopt);
    EXPECT_EQ(root.Child("b").Parent(), root);
    EXPECT_FALSE(root.Parent());
}

}  // namespace
}  // namespace tarvex::test
