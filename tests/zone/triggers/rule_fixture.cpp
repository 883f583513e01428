/*
 * Lets a test write scene rules as short text. Shorthand, a recursive descent parser, turns the
 * text into XML, and the zone's XML reader turns that into rule objects. AddEvent and DeclareVar
 * put such objects into the scene's content, and the tests call them before they first use the
 * scene. Eval and Do need no trigger and test no conditions: they run a value or a list of actions
 * straight in the event "probe", which the constructor adds with empty lists. Said reads back what
 * the rules wrote to the chat.
 */
#include "rule_fixture.h"

#include "core/text/xml_util.h"
#include "zone/model/messages/zone_events.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/scene/instance_flag.h"

namespace tarvex::test {

using namespace zone;

namespace {

std::string Plain(const std::string& tag, const std::string& body) {
    return "<" + tag + ">" + body + "</" + tag + ">";
}

// Each method cuts what it reads off the front of rest_, so the order of the calls is the grammar.
// The view points into the caller's text, which must outlive the parser.
class Shorthand {
public:
    explicit Shorthand(std::string_view text) : rest_(text) {}

    std::string List() {
        std::string xml;
        // A nested list ends at its bracket, the outermost at the end of the text. Take trims
        // first, so trailing blanks make no extra rule.
        while (!Take(']') && !rest_.empty()) {
            xml += Rule("element");
            Take(',');
        }
        return xml;
    }

    std::string Rule(const std::string& tag) {
        const auto [kind, body] = KindAndFields();
        return "<" + tag + " type=\"" + kRuleSpace + kind + "\">" + body + "</" + tag + ">";
    }

private:
    std::pair<std::string, std::string> KindAndFields() {
        if (Take('!')) return {"SendChatMessage", Rule("Message")};
        if (Take('@')) return {"UnitValue+Editor", Plain("EditorName", Word())};
        if (Take('#')) return {"FlagValue+EditorRegion", Plain("EditorName", Word())};
        if (Take('$')) return {"ItemTemplateValue+Template", Plain("ItemTemplateID", Word())};
        if (Take('\'')) return {"StringValue+VALUE", Plain("Value", Through('\''))};
        if (Take('<')) {
            // X is read in a statement of its own because the operands of + have no fixed order of
            // evaluation, and Y must not be read first.
            const std::string x = Through(' ');
            return {"PositionValue+VALUE", Plain("X", x) + Plain("Y", Through('>'))};
        }
        const std::string word = Word();
        // These two words must be caught before the test for a letter, or they would pass as names
        // of kinds. Of the rest, 2.5 has a dot and becomes a real, -7 an integer.
        if (word == "yes" || word == "no")
            return {"BooleanValue+VALUE", Plain("Value", word == "yes" ? "True" : "False")};
        if (std::isalpha(word.at(0))) return {word, Take('(') ? Fields() : ""};
        return {Contains(word, ".") ? "RealValue+VALUE" : "IntegerValue+VALUE", Plain("Value", word)};
    }

    std::string Fields() {
        std::string xml;
        // A text that ends too early can't loop here: Word returns nothing, no colon or equals
        // sign follows, and the exception ends the parse.
        while (!Take(')')) {
            const std::string name = Word();
            if (Take(':')) {
                // Plain text can hold neither a comma nor a closing bracket; a quoted string can
                // hold both.
                xml += Plain(name, Until(",)"));
            } else if (Take('=')) {
                xml += Take('[') ? Plain(name, List()) : Rule(name);
            } else {
                throw FormatException("Bad shorthand at: " + std::string(rest_));
            }
            Take(',');
        }
        return xml;
    }

    bool Take(char c) {
        // Blanks go even if the character doesn't match, so a Word after a failed Take starts at
        // its first letter.
        rest_ = TrimStart(rest_);
        if (!rest_.starts_with(c)) return false;
        rest_.remove_prefix(1);
        return true;
    }

    std::string Until(std::string_view ends) {
        const std::string text(rest_.substr(0, rest_.find_first_of(ends)));
        rest_.remove_prefix(text.size());
        return text;
    }

    std::string Through(char end) {
        const std::string text = Until({&end, 1});
        rest_.remove_prefix(1);
        return text;
    }

    std::string Word() { return Until("()[],:="); }

    std::string_view rest_;
};

template <class Container>
Ref<Container> ReadContainer(const std::string& rules) {
    return XmlUtil::XmlToObject<Container>(
        XmlUtil::FromString(Plain("Rules", Plain("Datas", Shorthand(rules).List()))));
}

}  // namespace

RuleTest::RuleTest() {
    content.Strike(10, /*attack=*/25);
    content.Unit(1, /*baseSkill=*/10, UnitInfo::UnitType::TYPE_MANUAL).Name = "Soldier";
    content.Unit(1).DeadTimeMS = 60'000;
    content.Buff(5).LifeTimeMS = 60'000;
    auto& item = content.Item(7);
    item.Pickable = item.DropForAll = true;
    item.PlayerOnly = item.GotOnUse = false;
    item.PickTimeMS = item.GotCoolDownTimeMS = 0;

    content.PlaceUnit("hero", 1, 20, 20).Force = 1;
    content.PlaceUnit("foe", 1, 60, 20).Force = 2;
    content.PlaceItem("chest", 7, 21, 21);
    content.Region("camp", 20, 20, 16, 16);
    content.Point("gate", 40, 50);
    AddEvent("probe", "", "");
}

editor::ZoneEvent& RuleTest::AddEvent(const std::string& name, const std::string& triggers, const std::string& actions,
                                      const std::string& conditions, const std::string& locals) {
    auto& event = Append(content.Scene()->Events);
    event.Name = name;
    event.Triggers = ReadContainer<EventTriggers>(triggers);
    event.Actions = ReadContainer<EventActions>(actions);
    event.Conditions = ReadContainer<EventConditions>(conditions);
    event.LocalVars = ReadContainer<EventLocalVars>(locals);
    return event;
}

void RuleTest::DeclareVar(const std::string& key, const std::string& value) {
    auto& variable = Append(content.Scene()->EnvironmentVars);
    variable.Key = key;
    variable.Value = Parse(value);
}

Ref<RuleObject> RuleTest::Parse(const std::string& rule) {
    return XmlUtil::XmlToObject<RuleObject>(XmlUtil::FromString(Shorthand(rule).Rule("Rule")));
}

EventTriggerAdapter& RuleTest::Probe() {
    // A scene that has run already gets no further tick, so Eval doesn't move time on between two
    // checks.
    if (Scene().Tick() == 0) Tick();
    return Require(Scene().GetEditEvent("probe"));
}

std::string RuleTest::Eval(const std::string& value) {
    const Value result = Cast<IEditorValue>(Parse(value))->GetValueAs(Probe());
    if (result.IsNull()) return "none";
    if (const auto* unit = result.To<InstanceUnit>()) return unit->Name();
    if (const auto* item = result.To<InstanceItem>()) return item->Name();
    if (const auto* flag = result.To<InstanceFlag>()) return flag->Name();
    if (const auto* point = result.To<Vector2>()) return point->ToString();
    if (const auto* data = result.To<ITemplateData>()) return "template " + std::to_string(data->TemplateID());
    return result.ToString();
}

void RuleTest::Do(const std::string& actions) {
    const auto parsed = ReadContainer<EventActions>(actions);
    // An empty text gives no actions, which leaves Do with just its tick.
    for (const auto& action : parsed->Datas) action->DoAction(Probe());
    Tick();
}

std::string RuleTest::Said() {
    std::vector<std::string> texts;
    for (const auto& chat : Events<ChatEvent>()) texts.push_back(*chat->Message);
    // The log is read whole each time, and heard_ is the number of texts already handed out. With
    // 3 heard and 5 in the log, the first 3 are erased, 2 are returned and heard_ becomes 5.
    // Clearing the log after a call would break this count.
    texts.erase(texts.begin(), texts.begin() + std::exchange(heard_, texts.size()));
    return Join(texts, " ");
}

}  // namespace tarvex::test
