/*
 * Turns trigger actions into events for the client to display. A run enters the shared DoAction,
 * which asks the concrete kind for its event and queues that on the zone. Positions and units are
 * evaluated at that moment, so an event carries plain coordinates and ids, and a position or unit
 * that evaluates to nothing yields no event. BubbleTalk and ClientActionQueue pack several entries
 * into one event. DescribeClientActions ties each struct to its registered name, title, category
 * and text pattern.
 */
#include "core/log/engine_log.h"
#include "core/text/format.h"
#include "zone/model/messages/client_events.h"
#include "zone/model/templates/display_text.h"
#include "zone/triggers/kinds/common_values.h"

namespace tarvex::zone::rules {

namespace {

/// Directs what the player sees, with one event for the client.
struct ClientAction : AbstractAction {
    using Family = ClientAction;

    /// Null when there is nothing to show.
    virtual Ref<ClientEvent> AsEvent(Runtime& api) const = 0;

    // Final, so a kind decides only which event it makes, and the null check holds for all of
    // them. ClientActionQueue depends on this split: it calls AsEvent on its members, which builds
    // their events without queueing them one by one.
    void DoAction(Runtime& api) const final {
        if (Ref<ClientEvent> event = AsEvent(api)) api.ZoneAPI().queueEvent(std::move(event));
    }
};

// Serves events that carry no data. A further kind of this sort needs no struct, just a
// registration such as the one for Announce<CameraResetEvent>.
template <class Event>
struct Announce : ClientAction {
    Ref<ClientEvent> AsEvent(Runtime&) const override { return MakeRef<Event>(); }
};

struct CameraMoveTo : ClientAction {
    Ref<PositionValue> Position = Origin();
    float MoveSpeedSec = 1;

    static void Fields(auto& kind) {
        TARVEX_WITH_FIELDS(kind, CameraMoveTo, Position, MoveSpeedSec).Desc("镜头移动速度(每秒距离)");
    }

    Ref<ClientEvent> AsEvent(Runtime& api) const override {
        // The coordinates are fixed here. If the position was taken from something that moves, the
        // event does not follow it.
        const RulePoint point = api.Eval(Position);
        return point ? MakeRef<CameraMoveToEvent>(point->x, point->y, MoveSpeedSec) : nullptr;
    }
};

struct CameraFocusUnit : ClientAction {
    Ref<UnitValue> Unit = NoUnit();
    TARVEX_RULE_FIELDS(Unit)

    Ref<ClientEvent> AsEvent(Runtime& api) const override {
        // Unlike CameraMoveTo, this sends the unit's id and not its coordinates.
        const InstanceUnit* unit = api.Eval(Unit);
        return unit ? MakeRef<CameraFocusUnitEvent>(unit->ID()) : nullptr;
    }
};

struct CameraZoomTo : ClientAction {
    float ZoomDistance = 10;
    float ZoomSpeedSec = 1;
    TARVEX_RULE_FIELDS(ZoomDistance, ZoomSpeedSec)

    Ref<ClientEvent> AsEvent(Runtime&) const override { return MakeRef<CameraZoomToEvent>(ZoomDistance, ZoomSpeedSec); }
};

struct CameraRotateTo : ClientAction {
    float RotateAngle = 10;
    float RotateSpeedSec = 1;

    static void Fields(auto& kind) {
        TARVEX_WITH_FIELDS(kind, CameraRotateTo, RotateAngle).Desc("镜头旋转角度（0～360）");
        TARVEX_WITH_FIELDS(kind, CameraRotateTo, RotateSpeedSec).Desc("镜头旋转速度(每秒角度)");
    }

    Ref<ClientEvent> AsEvent(Runtime&) const override {
        return MakeRef<CameraRotateToEvent>(RotateAngle, RotateSpeedSec);
    }
};

struct GamePause : ClientAction {
    float Seconds = 0;

    static void Fields(auto& kind) {
        TARVEX_WITH_FIELDS(kind, GamePause, Seconds).Desc("暂停多少秒，如果为0，则无限暂停");
    }

    Ref<ClientEvent> AsEvent(Runtime&) const override { return MakeRef<GamePauseEvent>(Seconds); }
    // Seconds = 5 puts the number into the text. With 0 the pause has no end, so the text names no
    // duration.
    std::string ToString() const override { return Seconds > 0 ? FormatText("暂停游戏{0}秒", Seconds) : "暂停游戏"; }
};

struct ChangeTimeScale : ClientAction {
    // In percent, as the % in the registered pattern shows, and sent undivided: 100 is normal
    // speed, 50 is half.
    float TimeScalePct = 100;
    TARVEX_RULE_FIELDS(TimeScalePct)

    Ref<ClientEvent> AsEvent(Runtime&) const override { return MakeRef<ChangeTimeScaleEvent>(TimeScalePct); }
};

struct ShowCheckPoint : ClientAction {
    Ref<PositionValue> Position = Origin();
    TARVEX_RULE_FIELDS(Position)

    Ref<ClientEvent> AsEvent(Runtime& api) const override {
        const RulePoint point = api.Eval(Position);
        return point ? MakeRef<LookAtEvent>("", point->x, point->y) : nullptr;
    }
};

// One line of a BubbleTalk. It is not an action: BubbleTalk asks it for its speaker and copies the
// other fields into the event.
struct TalkInfo : RuleObject {
    using Family = RuleObject;
    // Travels in the place of a unit id, so it must stay outside the ids that units use.
    static constexpr int kNarrator = -1;

    Ref<UnitValue> TalkUnit = NoUnit();
    bool IsNarrator = false;
    RuleText TalkContent;
    int TalkDelayTimeMS = 0;
    int TalkKeepTimeMS = 0;
    static void Fields(auto& kind) {
        TARVEX_WITH_FIELDS(kind, TalkInfo, TalkUnit, IsNarrator, TalkContent).Mark(marks::LocalizationText{});
        TARVEX_WITH_FIELDS(kind, TalkInfo, TalkDelayTimeMS, TalkKeepTimeMS);
    }

    // The narrator flag wins, and TalkUnit is then not even evaluated. An empty result means that
    // the unit was not found, and BubbleTalk drops the line.
    std::optional<int> Speaker(Context& api) const {
        if (IsNarrator) return kNarrator;
        const InstanceUnit* unit = api.Eval(TalkUnit);
        return unit ? std::optional(unit->ID()) : std::nullopt;
    }
};

struct BubbleTalk : ClientAction {
    bool PauseBattle = false;
    std::vector<Ref<TalkInfo>> Talks;
    TARVEX_RULE_FIELDS(PauseBattle, Talks)

    Ref<ClientEvent> AsEvent(Runtime& api) const override {
        const auto event = MakeRef<BubbleTalkEvent>();
        event->PauseBattle = PauseBattle;
        for (const auto& talk : Talks) {
            // A null entry or a missing speaker costs only that line. If the second of three talks
            // has no unit, the first and third are sent in order, with their own delays unchanged.
            if (const auto speaker = talk ? talk->Speaker(api) : std::nullopt) {
                event->TalkInfos->push_back(MakeRef<BubbleTalkEvent::TalkInfo>(
                    *speaker, talk->TalkContent, talk->TalkDelayTimeMS, talk->TalkKeepTimeMS));
            }
        }
        // Returned even if no line was added, so PauseBattle still reaches the client.
        return event;
    }
};

struct ClientActionQueue : ClientAction {
    /// The wire counts them in one byte.
    static constexpr std::size_t kMaxEvents = 255;

    std::vector<Ref<ClientAction>> ActionQueue;
    TARVEX_RULE_FIELDS(ActionQueue)

    Ref<ClientEvent> AsEvent(Runtime& api) const override {
        const auto queue = MakeRef<ClientEventQueue>();
        for (const auto& action : ActionQueue) {
            // Null members and members with nothing to show take no place in the queue. A nested
            // ClientActionQueue adds one entry, whatever its length.
            if (auto event = action ? action->AsEvent(api) : nullptr) queue->EventQueue.push_back(std::move(event));
        }
        // Checked after the gaps are gone: 260 actions of which 10 yield no event leave 250, and
        // all are sent. With 300 events the last 45 are cut off and the error is logged.
        if (queue->EventQueue.size() > kMaxEvents) {
            EngineLog::Error(
                FormatText("Scene event {0}: only the first {1} client actions are sent", api.Name(), kMaxEvents));
            queue->EventQueue.resize(kMaxEvents);
        }
        return queue;
    }

    std::string ToString() const override { return "动作序列: " + JoinTexts(ActionQueue, " -> "); }
};

}  // namespace

void DescribeClientActions() {
    const char* client = "客户端";
    const char* camera = "客户端 - 镜头变换";
    Class<ClientAction, AbstractAction>(FullName("ClientAction")).Desc(client);
    Kind<CameraMoveTo>("CameraMoveTo", "移动镜头到", camera, "移动镜头到({0})");
    Kind<CameraFocusUnit>("CameraFocusUnit", "锁定镜头到单位", camera, "锁定镜头到({0})");
    Kind<CameraZoomTo>("CameraZoomTo", "拉近镜头", camera, "拉近镜头到({0})");
    Kind<CameraRotateTo>("CameraRotateTo", "旋转镜头", camera, "旋转镜头到({0})");
    Kind<Announce<CameraResetEvent>>("CameraReset", "重置镜头", camera, "重置镜头");
    // No pattern is passed, because GamePause writes its own text in ToString, as
    // ClientActionQueue does.
    Kind<GamePause>("GamePause", "暂停游戏", client);
    Kind<Announce<GameResumeEvent>>("GameResume", "继续游戏", client, "继续游戏");
    Kind<ChangeTimeScale>("ChangeTimeScale", "改变游戏运行速度", client, "改变游戏运行速度{0}%");
    Kind<ShowCheckPoint>("ShowCheckPoint", "提示玩家显示箭头(CheckPoint)", client, "提示玩家显示箭头到({0})");
    Kind<BubbleTalk>("BubbleTalk", "气泡聊天", client, "气泡聊天");
    // Pattern numbers follow the order in which the fields are listed: {0} is TalkUnit, {1}
    // IsNarrator and {2} TalkContent. Reordering Fields would change what the text shows.
    Kind<TalkInfo>("BubbleTalk+TalkInfo", "聊天内容", "", "{2}");
    Kind<ClientActionQueue>("ClientActionQueue", "客户端动作序列", "客户端 - 动作序列");
}

}  // namespace tarvex::zone::rules
