#include "game/toolkit/helpers/event_wrappers.h"

#include "core/reflection/describe.h"
#include "platform/lua/lua_values.h"
#include "ui/core/components/typed_character.h"
#include "ui/core/editor/elements.h"

namespace tarvex::ui {
namespace {

using Function = Ref<lua::LuaFunction>;

/// The owner under which an event keeps a script's function, also when the script adds it to the event itself. Null for
/// anything else.
const void* KeyOf(const Object* function) {
    return dynamic_cast<const Callable*>(function);
}

/// What `Add` hands to the script. Subscriptions know their event, so it does nothing to any other.
struct EventHandle final : Object {
    EventHandle(const MulticastBase* event, Subscription subscription) : event(event), subscription(subscription) {}

    const MulticastBase* event;  ///< Only compared.
    Subscription subscription;
};

// The handler that passes an event of each shape on to a script.

template <class... Args>
auto Forwarder(const Multicast<Args...>& /*event*/, const Function& function) {
    return [function](Args... args) { function->CallOrLog({ToValue(args)...}); };
}

/// Any answer but a node leaves the cell empty.
auto Forwarder(const decltype(UIScrollPan::OnChildEnterBounds)& /*event*/, const Function& function) {
    return [function](int column, int row, Ref<DisplayNode>& node) {
        const Value answer = function->CallOrLog({column, row});
        node = RefTo(dynamic_cast<DisplayNode*>(answer.ToObject()));
    };
}

/// The character arrives as its code.
auto Forwarder(const decltype(UITextInput::OnValidator)& /*event*/, const Function& function) {
    return [function](const std::string& text, char16_t typed, char16_t& accepted) {
        if (function->IsGone()) return;
        accepted = CharacterOf(function->CallOrLog({text, static_cast<int>(typed)}));
    };
}

template <class Source, auto Event>
struct Wrapper {
    static Ref<EventHandle> Add(Source& source, const Function& callback) {
        if (!callback) throw ArgumentException("An event handler must be a function");
        auto& event = source.*Event;
        return MakeRef<EventHandle>(&event, event.Add(KeyOf(callback.get()), Forwarder(event, callback)));
    }

    /// Takes what `Add` returned, or the function itself for its newest subscription.
    static void Remove(Source& source, const Value& handler) {
        auto& event = source.*Event;
        if (const auto* handle = dynamic_cast<const EventHandle*>(handler.ToObject())) {
            if (handle->event == &event) event.Remove(handle->subscription);
        } else if (const void* key = KeyOf(handler.ToObject())) {
            event.RemoveLast(key);
        }
    }
};

template <class Source, auto Event>
void DescribeWrapper(const std::string& name) {
    using T = Wrapper<Source, Event>;
    Class<T>("VxUIEvents." + name).StaticMethod("Add", &T::Add).StaticMethod("Remove", &T::Remove);
}

}  // namespace

void DescribeEventWrappers() {
    Class<EventHandle>("VxUIEvents.Handler");
    DescribeWrapper<ActionBase, &ActionBase::ActionFinishCallBack>("ActionFinishCallBack");
    DescribeWrapper<UIScrollPan, &UIScrollPan::OnChildEnterBounds>("OnChildEnterBounds");
    DescribeWrapper<UIScrollPan, &UIScrollPan::OnChildExitBounds>("OnChildExitBounds");
    DescribeWrapper<UITextInput, &UITextInput::OnInputFinishCallBack>("OnInputFinish");
    DescribeWrapper<UITextInput, &UITextInput::OnValidator>("OnInputValidator");
    DescribeWrapper<UIScrollBase, &UIScrollBase::OnMove>("OnMove");
    DescribeWrapper<UIScrollBase, &UIScrollBase::OnStop>("OnStop");
    DescribeWrapper<DisplayNode, &DisplayNode::OnLongTouch>("OnLongTouch");
    DescribeWrapper<DisplayNode, &DisplayNode::OnTouchBegin>("OnTouchBegin");
    DescribeWrapper<DisplayNode, &DisplayNode::OnTouchClick>("OnTouchClick");
    DescribeWrapper<DisplayNode, &DisplayNode::OnTouchEnd>("OnTouchEnd");
    DescribeWrapper<DisplayNode, &DisplayNode::OnTouchMove>("OnTouchMove");
    DescribeWrapper<DisplayNode, &DisplayNode::OnTouchOut>("OnTouchOut");
}

}  // namespace tarvex::ui
