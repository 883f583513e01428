/*
 * Builds a battle under the game's rules, with enciphered scripts in a temporary folder and a
 * clock that moves with the scene. The template factory and the script manager are global, and the
 * constructor prepares both before it creates the scene. The helpers then fill in templates in the
 * shared content, and Hero makes a unit from one of them.
 */
#include "support/battle/battle_fixture.h"

#include "app/scripts/quill_statics.h"
#include "core/io/message_factory.h"
#include "core/log/logger.h"
#include "core/reflection/convert.h"
#include "platform/lua/lua_state.h"
#include "platform/lua/script_cipher.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/rules/scripts/tvx_lua_manager.h"
#include "zone/rules/tarvex_zone_factory.h"
#include "zone/rules/tvx_logger.h"

namespace tarvex::test {

using namespace battle;
using namespace zone;

namespace {

constexpr const char* kScriptKey = "twelve bytes";

class TextLogger : public Logger {
public:
    explicit TextLogger(std::shared_ptr<std::string> text) : text_(std::move(text)) {}

private:
    void Print(std::string_view line) override { text_->append(line).append("\n"); }

    // Shared with the fixture, so the text stays valid however long the logger is kept.
    std::shared_ptr<std::string> text_;
};

}  // namespace

BattleTest::BattleTest() {
    const auto factory = MakeRef<TarvexZoneFactory>();
    TemplateManager::setFactory(factory);
    EditorTemplates noDataRoot("", TemplateManager::MessageCodec());
    factory->Formula()->InitPluginsData(noDataRoot);
    factory->Formula()->BindLogger(std::make_shared<TextLogger>(logged_));

    // Script enciphers with this same key, so the two must agree for the scripts to be readable.
    app::QuillStatics::SetKey(kScriptKey);
    TVXLuaManager::GetInstance().SetTestPath(scripts_.Path() + "/");
    TVXLuaManager::GetInstance().InitLua();
    // Has no content of its own; Global loads it to get a state in which to run its chunk.
    Script("empty", "");
    Script("skillTemplate", R"(
        function GenMustCrit() return false end
        function GetMinHitRateLimit() return 2500 end
        function GetMaxCritRateLimit() return 6600 end
        function GetMaxArmorLimit() return 6600 end
        function GetMaxResistLimit() return 6600 end)");

    // HeroInfo gives this skill to the templates it makes.
    content.Strike(kNormalAttack, 0);
    scene = factory->CreateEditorScene(content.Templates(), log, content.Scene(), nullptr, spaceDiv);
    // Each update moves the clock by the zone's own interval: at 50 ms, twenty updates make one
    // second. The handler holds the fixture's address, so the scene must not outlive it.
    scene->OnUpdate.Add(
        [this](InstanceZone& zone) { clock.Advance(std::chrono::milliseconds(zone.UpdateIntervalMS())); });
    // Half the width to either side of x = 15 reaches from 6 to 24. Less half a body's width,
    // which is 1, that matches the 7 to 23 in the class comment.
    Field().InitData(Vector2(15, 10), /*sceneWidth=*/18, /*exchangeRate=*/1, /*maxBodyWidth=*/2);
    Tick();
}

BattleTest::~BattleTest() {
    // The scene is let go while the script manager still works, and only then is the manager
    // disposed of.
    scene = nullptr;
    TVXLuaManager::GetInstance().Dispose();
}

UnitInfo& BattleTest::HeroInfo(int templateID) {
    // Only a new template is set up, so changes that a test has made to one are kept.
    if (!scene->Templates().getUnit(templateID)) content.Unit(templateID, kNormalAttack).GuardRange = 100;
    return content.Unit(templateID);
}

TarvexUnitProperties& BattleTest::Attributes(int templateID) {
    return *Cast<TarvexUnitProperties>(HeroInfo(templateID).Properties);
}

TarvexSkillProperties& BattleTest::GiveSkill(int skillID, TarvexSkillType type, int templateID) {
    TarvexAttackProperties& attack = PropertiesOf(Fill(content.Action(skillID).Attack));
    // Action, attack and skill go by one number, and this ties the hit to its skill.
    attack.fromSkillID = skillID;
    attack.attackPropType = TarvexAttackPropType::PHYSICAL;
    Append(HeroInfo(templateID).Skills, skillID);
    TarvexSkillProperties& skill = PropertiesOf(content.Skill(skillID));
    skill.SkillType = type;
    return skill;
}

TarvexBuffProperties& BattleTest::MakeBuff(int buffID, TarvexBuffType type) {
    content.Buff(buffID).LifeTimeMS = 10'000;
    TarvexBuffProperties& buff = PropertiesOf(content.Buff(buffID));
    buff.BuffType = type;
    return buff;
}

void BattleTest::Script(const std::string& name, const std::string& text) {
    scripts_.Write(name + ".lua", lua::ScriptCipher(kScriptKey).Encipher(AsBytes(text + "\n"), 1));
}

std::string BattleTest::Global(const std::string& name) {
    // The name is pasted into the chunk, so an expression such as "a.b" works too. A global that
    // does not exist gives "nil".
    return TVXLuaManager::GetInstance().Load("empty")->DoString("return tostring(" + name + ")").Text();
}

TarvexUnit& BattleTest::Hero(std::uint8_t force, float x, float y, int templateID) {
    // The tick that follows also advances the clock and updates the units added before.
    TarvexUnit& unit = Require(Field().AddTarvexUnit(HeroInfo(templateID), "", force, 1, x, y, 0));
    Tick();
    return unit;
}

}  // namespace tarvex::test
