/*
 * Turns a script's text command into a typed tip and raises it on the signal bus.
 * `RaiseFloatingTip` splits the command and parses the kind and the unit id, then `ReadTip` picks
 * a reader by kind: words are sorted into gains, losses and neutral tips and looked up as
 * messages, numbers are parsed. An empty optional means that the value could not be read, and the
 * command is then logged instead of raised. Nothing is kept between calls.
 */
#include "game/battle/modes/floating_tips.h"

#include <algorithm>
#include <array>

#include "app/lang_manager.h"
#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/battle/modes/signal_slot.h"
#include "zone/rules/records/tip_words.h"

namespace tarvex::battle {
namespace {

constexpr std::array kGains = {"REDMAGIC_UP",
                               "REDPHY_UP",
                               "POWER_UP",
                               "MAGIC_UP",
                               "HP_UP",
                               "COMBAT_UP",
                               "DEF_UP",
                               "CRIT_UP",
                               "ATKSPEED_UP",
                               "MAGIC_DEF_UP",
                               "MP_UP",
                               "ABSORB_UP",
                               "TIPS_IRONMAIDENDAMAGE"};
constexpr std::array kLosses = {"DAMAGE_DOWN",   "REDMAGIC_DOWN", "REDPHY_DOWN",    "POWER_DOWN",
                                "MAGIC_DOWN",    "COMBAT_DONW",   "DEF_DOWN",       "CRIT_DOWN",
                                "ATKSPEED_DOWN", "MP_DOWN",       "MAGIC_DEF_DOWN", "ABSORB_DOWN"};

struct Tip {
    TipsType type;
    Value content;
};

// A key found in neither table is no error: it goes out as BUFF_TIPS. "DEF_UP" gives BUFF_UP, and
// "DEF_DOWN" gives BUFF_DOWN.
Tip WordTip(const std::string& key) {
    const auto isAmong = [&](const auto& keys) { return std::find(keys.begin(), keys.end(), key) != keys.end(); };
    const TipsType type = isAmong(kGains)    ? TipsType::BUFF_UP
                          : isAmong(kLosses) ? TipsType::BUFF_DOWN
                                             : TipsType::BUFF_TIPS;
    return {type, app::LangManager::GetMsg(app::LangMsgType::BATTLE, key)};
}

std::optional<Tip> NumberTip(TipsType type, const std::string& text) {
    const std::optional<int> number = TryParse<int>(text);
    return number ? std::optional(Tip{type, *number}) : std::nullopt;
}

std::optional<Tip> ReadTip(int kind, const std::string& value) {
    switch (kind) {
        case TVXEvent::EVENT_TYPE_TIPS: return WordTip(value);
        case TVXEvent::EVENT_TYPE_FLOATINGNUMBER: return NumberTip(TipsType::HP, value);
        case TVXEvent::EVENT_TYPE_MP: return NumberTip(TipsType::MP, value);
        case TVXEvent::EVENT_TYPE_ATK_SPEED_CHANGE: return NumberTip(TipsType::ANIMATER_SPEED, value);
        // A kind without a reader still raises a tip, with empty content, so it is not logged as
        // malformed.
        default: return Tip{TipsType::BUFF_TIPS, {}};
    }
}

}  // namespace

void RaiseFloatingTip(const std::string& command) {
    const std::vector<std::string> fields = Split(command, ',');
    // Fields after the third are ignored.
    if (fields.size() >= 3) {
        const std::optional<int> kind = TryParse<int>(fields[0]);
        const std::optional<int> unitID = TryParse<int>(fields[1]);
        // The value is read only when both numbers parse; one bad field is enough to reach the log
        // line below.
        const std::optional<Tip> tip = kind && unitID ? ReadTip(*kind, fields[2]) : std::nullopt;
        if (tip) return SignalSlot::ExcTipsEvent(*unitID, tip->type, tip->content);
    }
    EngineLog::Error("Malformed script command: " + command);
}

}  // namespace tarvex::battle
