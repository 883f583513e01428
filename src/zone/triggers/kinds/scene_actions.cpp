/*
 * Carries out the actions that a scene rule can take on the scene itself: other events, flags,
 * outgoing messages, units, items, effects and quests. Each kind keeps its settings in fields,
 * some plain and some as values, and DoAction works those values out against the running event
 * each time it is called. Results leave through the zone, as a direct call or as an event object
 * placed in its queue. A missing flag, point, source unit or item template makes the action do
 * nothing. DescribeSceneActions ties each struct to its name, title, category and text.
 */
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/named_template.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/kinds/instance_guard.h"
#include "zone/sim/kinds/instance_player.h"
#include "zone/triggers/kinds/common_values.h"

namespace tarvex::zone::rules {

namespace {

// A null unit and a unit that isn't a player both give null here, because dynamic_cast turns
// either into a null pointer. Callers need only one test.
InstancePlayer* EvalPlayer(Context& api, const Ref<UnitValue>& unit) {
    return dynamic_cast<InstancePlayer*>(api.Eval(unit));
}

// Builds one event from the given fields and queues it. The order of the fields must match a
// constructor of Event, since they are handed over by position.
template <class Event>
void Send(Context& api, const auto&... fields) {
    api.ZoneAPI().queueEvent(MakeRef<Event>(fields...));
}

// ---- The scene

template <auto Switch>
struct SwitchEvent : AbstractAction {
    // Names the event to switch. Switch is a member function of the zone fixed at compile time, so
    // activating and deactivating share this struct and differ only in their template argument.
    std::string EventName;
    TARVEX_RULE_FIELDS_MARKED(marks::SceneEventID{}, EventName)

    void DoAction(Runtime& api) const override { (api.ZoneAPI().*Switch)(EventName); }
};

// The direction of the switch is part of the type, so opening and closing are two kinds with the
// same single field.
template <bool kEnable>
struct SwitchFlag : AbstractAction {
    Ref<FlagValue> Flag = NoFlag();
    TARVEX_RULE_FIELDS(Flag)

    void DoAction(Runtime& api) const override {
        // Flag is worked out on each run, so the same action can reach a different flag each time.
        // Nothing happens when it yields none.
        if (InstanceFlag* flag = api.Eval(Flag)) flag->SetEnable(kEnable);
    }
};

/// Only announces the end; the zone runs on.
struct GameOver : AbstractAction {
    // The winning force is a value and is worked out when the action runs, while Message is plain
    // text and is sent as it was entered.
    Ref<IntegerValue> WinForce = Integer(0);
    RuleText Message;
    TARVEX_RULE_FIELDS(WinForce, Message)

    void DoAction(Runtime& api) const override { Send<GameOverEvent>(api, EvalForce(api, WinForce), Message); }
};

struct SendChatMessage : AbstractAction {
    Ref<StringValue> Message = Text("你好世界!");
    // Decides which of the two fields below counts: ToForce is read only for SystemToForce, and
    // ToPlayer only for SystemToPlayer.
    ChatMessageType SendTo = ChatMessageType::SystemToAll;
    Ref<IntegerValue> ToForce = Integer(0);
    Ref<UnitValue> ToPlayer = NoUnit();
    TARVEX_RULE_FIELDS(Message, SendTo, ToForce, ToPlayer)

    void DoAction(Runtime& api) const override {
        const RuleText message = api.Eval(Message);
        // A value that yields no text and one that yields an empty text are treated alike: no chat
        // event is made at all.
        if (!message || message->empty()) return;

        // The event is filled in through this reference before it is queued, so the queue receives
        // it complete.
        const auto chat = MakeRef<ChatEvent>(SendTo);
        chat->Message = message;
        if (SendTo == ChatMessageType::SystemToForce) {
            chat->Force = EvalForce(api, ToForce);
        } else if (SendTo == ChatMessageType::SystemToPlayer) {
            // A unit that isn't a player has no PlayerUUID to send to, hence the cast inside
            // EvalPlayer.
            if (const InstancePlayer* player = EvalPlayer(api, ToPlayer)) chat->ToPlayerUUID = player->PlayerUUID();
        }
        api.ZoneAPI().queueEvent(chat);
    }
};

// The zone runs no script itself: these two pass the text on to its host.

struct RunScriptCode : AbstractAction {
    RuleText ScriptCode;
    TARVEX_RULE_FIELDS(ScriptCode)

    void DoAction(Runtime& api) const override { Send<ScriptCommandEvent>(api, ScriptCode); }
};

struct RunClientScriptFile : AbstractAction {
    // Marked as a script of the scene, unlike ScriptCode above, which holds the script text
    // itself.
    RuleText ScriptFile;
    TARVEX_RULE_FIELDS_MARKED(marks::SceneScriptID{}, ScriptFile)

    void DoAction(Runtime& api) const override { Send<DoScriptEvent>(api, ScriptFile); }
};

/// Scenes may hold it, but no message carries a change of music.
struct ChangeBGM : AbstractAction {
    std::string MusicFile;
    TARVEX_RULE_FIELDS_MARKED(marks::ResourceID{}, MusicFile)

    void DoAction(Runtime&) const override {}
};

// ---- Its objects

struct AddUnit : AbstractAction {
    int UnitTemplateID = 0;
    int UnitLevel = 0;
    Ref<IntegerValue> Force = Integer(0);
    std::string UnitName;
    Ref<PositionValue> Position = Origin();
    float Direction = 0;
    // Optional. Only a guard makes use of it, and only when it leads to a way point.
    Ref<EditorPoint> StartPoint;

    static void Fields(auto& kind) {
        TARVEX_WITH_FIELDS(kind, AddUnit, UnitTemplateID).Mark(IDOf<UnitInfo>());
        TARVEX_WITH_FIELDS(kind, AddUnit, UnitLevel).Mark(marks::TemplateLevel{});
        TARVEX_WITH_FIELDS(kind, AddUnit, Force, UnitName, Position, Direction, StartPoint).Desc("开始寻路");
    }

    // Without a point no unit is made, and force and start point are then not evaluated either.
    void DoAction(Runtime& api) const override {
        const RulePoint point = api.Eval(Position);
        if (!point) return;
        const std::uint8_t force = EvalForce(api, Force);
        InstanceUnit* unit =
            api.ZoneAPI().AddUnit(UnitTemplateID, UnitName, force, UnitLevel, point->x, point->y, Direction);
        // Two conditions must hold before the new unit sets off: it is a guard, and StartPoint
        // leads to a way point. The casts also cover a null unit and a null point, so a failed
        // AddUnit ends here quietly.
        if (auto* guard = dynamic_cast<InstanceGuard*>(unit)) {
            if (auto* start = dynamic_cast<ZoneWayPoint*>(api.Eval(StartPoint))) guard->attackTo(start);
        }
    }
};

/// A fresh unit of the source's template: nothing that has happened to the source carries over.
struct CloneUnit : AbstractAction {
    Ref<UnitValue> SrcUnit = NoUnit();
    // Replaces the type in the copied template. Name, force and level also come from this action's
    // fields, not from the source.
    UnitInfo::UnitType NewType = UnitInfo::UnitType::TYPE_MANUAL;
    std::string NewName = "Clone";
    Ref<IntegerValue> NewForce = Integer(0);
    int NewLevel = 0;
    Ref<PositionValue> Position = Origin();

    static void Fields(auto& kind) {
        TARVEX_WITH_FIELDS(kind, CloneUnit, SrcUnit).Desc("克隆原始体");
        TARVEX_WITH_FIELDS(kind, CloneUnit, NewType, NewName, NewForce, NewLevel, Position);
    }

    void DoAction(Runtime& api) const override {
        const RulePoint point = api.Eval(Position);
        const InstanceUnit* source = api.Eval(SrcUnit);
        // Both values are worked out before this test, so the source is evaluated even when there
        // is no point.
        if (!point || !source) return;

        // The template is copied because its type is changed on the next line. Changing the
        // source's own template would alter the source, and whatever else shares that template.
        const Ref<UnitInfo> info = source->Info()->Clone();
        info->UType = NewType;
        const std::uint8_t force = EvalForce(api, NewForce);
        InstanceUnit* clone =
            api.ZoneAPI().AddUnit(*info, NewName, force, NewLevel, point->x, point->y, source->Direction());
        // Besides the template and the direction, this is the one thing taken over from the
        // source. It can only be set once the zone has made the clone.
        if (clone) clone->SetGameServerPlayerInfo(source->GameServerPlayerInfo());
    }
};

struct AddItem : AbstractAction {
    int ItemTemplateID = 0;
    std::string Name;
    Ref<IntegerValue> TargetForce = Integer(0);
    Ref<PositionValue> Position = Origin();
    Ref<RealValue> Direction = Real();
    static void Fields(auto& kind) {
        TARVEX_WITH_FIELDS(kind, AddItem, ItemTemplateID).Mark(IDOf<ItemTemplate>());
        TARVEX_WITH_FIELDS(kind, AddItem, Name, TargetForce, Position, Direction);
    }

    void DoAction(Runtime& api) const override {
        const RulePoint point = api.Eval(Position);
        // The template is looked up before anything is created, and an ID that leads to none gives
        // null, which the test below turns into no item.
        const auto item = NamedTemplate<ItemTemplate>(api.Templates(), ItemTemplateID, "A scene rule");
        if (!point || !item) return;
        // Force and direction are worked out only once the point and the template are known to be
        // there.
        const std::uint8_t force = EvalForce(api, TargetForce);
        const float direction = api.Eval(Direction);
        api.ZoneAPI().AddItem(item, Name, point->x, point->y, direction, force, nullptr);
    }
};

struct RemoveItem : AbstractAction {
    Ref<ItemValue> Item = NoItem();
    TARVEX_RULE_FIELDS(Item)

    void DoAction(Runtime& api) const override {
        // The zone removes by ID, so the item found here serves only to supply it.
        if (const InstanceItem* item = api.Eval(Item)) api.ZoneAPI().removeObject(item->ID());
    }
};

struct AddZoneEffect : AbstractAction {
    Ref<LaunchEffect> Effect = MakeRef<LaunchEffect>();
    Ref<PositionValue> Pos = Origin();
    TARVEX_RULE_FIELDS(Effect, Pos)

    void DoAction(Runtime& api) const override {
        // The effect belongs to no unit: the event carries just the coordinates and the effect.
        // AddUnitEffect below leaves the playing to the unit instead.
        if (const RulePoint point = api.Eval(Pos)) Send<AddEffectEvent>(api, point->x, point->y, Effect);
    }
};

struct AddUnitEffect : AbstractAction {
    Ref<LaunchEffect> Effect = MakeRef<LaunchEffect>();
    Ref<UnitValue> Unit = NoUnit();
    TARVEX_RULE_FIELDS(Effect, Unit)

    void DoAction(Runtime& api) const override {
        if (InstanceUnit* unit = api.Eval(Unit)) unit->PlayEffect(Effect);
    }
};

// ---- Quests, which only players have

template <auto Request>
struct QuestAction : AbstractAction {
    Ref<UnitValue> Unit = NoUnit();
    std::string Quest;
    // Extra text for the request. If the value yields nothing, an empty string is passed, because
    // the request takes a plain string.
    Ref<StringValue> Args = Text();
    TARVEX_RULE_FIELDS(Unit, Quest, Args)

    void DoAction(Runtime& api) const override {
        if (InstancePlayer* player = EvalPlayer(api, Unit))
            (api.ZoneAPI().*Request)(*player, Quest, api.Eval(Args).value_or(""));
    }
};

struct UpdateQuestStatus : AbstractAction {
    Ref<UnitValue> Unit = NoUnit();
    std::string Quest;
    Ref<StringValue> Key = Text("key");
    Ref<StringValue> Value = Text("value");
    TARVEX_RULE_FIELDS(Unit, Quest, Key, Value)

    void DoAction(Runtime& api) const override {
        InstancePlayer* player = EvalPlayer(api, Unit);
        if (!player) return;
        // Kept in a local so that the key is always evaluated before the value. C++ leaves the
        // order open when both are arguments of one call.
        const std::string key = api.Eval(Key).value_or("");
        api.ZoneAPI().doUpdateQuestStatus(*player, Quest, key, api.Eval(Value).value_or(""));
    }
};

}  // namespace

// The numbers in the texts count the fields of a kind from zero, in the order in which it lists
// them. AddUnit lists template, level, force, name and position, so {0} is the template and {4}
// the position. Reordering the fields of a kind means changing its text too.
void DescribeSceneActions() {
    using Z = EditorScene;
    Kind<SwitchEvent<&Z::event_active>>("EventTriggerActive", "激活事件触发器", "触发器", "激活事件触发器({0})");
    Kind<SwitchEvent<&Z::event_deactive>>("EventTriggerDeactive", "关闭事件触发器", "触发器", "关闭事件触发器({0})");
    Kind<SwitchFlag<true>>("FlagOpenAction", "开启Flag(包括空气墙)", "Flag", "开启({0})");
    Kind<SwitchFlag<false>>("FlagCloseAction", "关闭Flag(包括空气墙)", "Flag", "关闭({0})");
    Kind<GameOver>("GameOverAction", "游戏结束", "场景", "游戏结束，阵营({0})胜利");
    Kind<SendChatMessage>("SendChatMessage", "发送系统聊天消息", "场景", "发送系统消息({0})");
    Kind<RunScriptCode>("RunScriptCodeAction", "服务端执行一段脚本", "场景", "服务端执行脚本代码");
    Kind<RunClientScriptFile>("RunClientScriptFileAction", "客户端执行脚本文件", "场景", "客户端执行脚本文件({0})");
    Kind<ChangeBGM>("ChangeBGMAction", "改变背景音乐", "场景", "改变背景音乐({0})");

    Kind<AddUnit>("AddUnitAction", "添加单位", "单位", "添加单位({0})到({4})");
    Kind<CloneUnit>("CloneUnitAction", "克隆单位", "单位", "克隆单位({0})到({2})");
    Kind<AddItem>("AddItemAction", "添加物品", "物品", "添加物品({0})到({3})");
    Kind<RemoveItem>("RemoveItemAction", "直接移除物品", "物品", "直接移除({0})");
    Kind<AddZoneEffect>("AddZoneEffect", "在指定地点放一个特效", "特效表现", "在({1})位置添加特效({0})");
    Kind<AddUnitEffect>("AddUnitEffect", "在指定单位身上放一个特效", "特效表现", "在({1})身上添加特效({0})");

    // For the three quest requests {0} is the unit and {1} the quest, so the texts show the quest
    // alone.
    Kind<QuestAction<&Z::doAcceptQuest>>("AcceptQuest", "接受任务", "任务", "接受任务[{1}]");
    Kind<QuestAction<&Z::doCommitQuest>>("CommitQuest", "提交完成任务", "任务", "提交完成任务[{1}]");
    Kind<QuestAction<&Z::doDropQuest>>("DropQuest", "放弃任务", "任务", "放弃任务[{1}]");
    Kind<UpdateQuestStatus>("UpdateQuestStatus", "更新任务状态", "任务", "更新任务[{1}]状态({2})=({3})");
}

}  // namespace tarvex::zone::rules
