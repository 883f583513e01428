/*
 * Registers the touch records, the display node and the stage with the reflection layer, so that
 * scripts can use them by name. Most entries point straight at C++ members. Small adapters stand
 * in where a script calls differently from C++: a touch operation without a record, a conversion
 * that changes its argument, or a key offered to a window that is a script table. DescribeDisplay
 * is the entry point and runs the four groups in order.
 */
#include "core/reflection/describe.h"
#include "platform/lua/lua_values.h"
#include "ui/core/display/display_stage.h"
#include "ui/core/graphics/graphics.h"

namespace tarvex::ui {
namespace {

/// A script that presses a node itself passes no touch record.
template <void (DisplayNode::*Operation)(const VxTouch&)>
void Deliver(DisplayNode& node, const VxTouch* touch) {
    (node.*Operation)(touch ? *touch : VxTouch());
}

// Scripts also know the conversions in forms that change the point they are given.

void MoveToParent(DisplayNode& node, Point2D& point) {
    // The result is a plain point and not an optional one, so unlike MoveToGlobal there is no
    // failure to report.
    point = node.LocalToParent(point);
}

// Returns false and leaves the point as it was when the conversion yields nothing. A script has to
// check the result, since the unchanged point is still in local coordinates.
bool MoveToGlobal(DisplayNode& node, Point2D& point) {
    const std::optional<Point2D> global = node.LocalToGlobal(point);
    if (global) point = *global;
    return global.has_value();
}

/// What became of a key offered to a sub-window that is a script's table. Scripts compare the numbers.
enum KeyOutcome { kNoKey, kWindowNotOpen, kKeyTaken, kKeyClosedWindow };

// The window's state is checked before the key, so key 0 gives kWindowNotOpen (1) for a closed
// window and kNoKey (0) for an open one. The state is read from the table again after the call,
// because OnKeyUp may close the window: key 5 gives 3 if it did and 2 if it did not. What OnKeyUp
// itself returns is not looked at.
int OfferKeyToScriptWindow(DisplayNode& /*owner*/, const Ref<lua::LuaTable>& subWindow, int keyNum) {
    const auto isOpen = [&] { return subWindow->Get("uiOpen").Boolean(); };
    if (!isOpen()) return kWindowNotOpen;
    if (keyNum == 0) return kNoKey;
    // The argument is handed over by pointer and count, so it needs a named variable that lives
    // through the call.
    const Value key = keyNum;
    subWindow->CallMethod("OnKeyUp", {&key, 1});
    return isOpen() ? kKeyTaken : kKeyClosedWindow;
}

void DescribeTouchEvent() {
    using T = TouchEvent;
    using enum T::TouchEnum;
    // The plus sign marks a nested type, as in .NET type names. Scripts depend on these strings
    // and not on the C++ names, so a C++ rename must leave them alone. The values are listed by
    // hand, and a new enumerator needs its own entry here to be known by name.
    Enum<T::TouchEnum>("CommonUI.Events.TouchEvent+TouchEnum", {{"eTouchBegin", eTouchBegin},
                                                                {"eTouchEnd", eTouchEnd},
                                                                {"eTouchMove", eTouchMove},
                                                                {"eLongTouch", eLongTouch}});
    Class<T>("CommonUI.Events.TouchEvent")
        .Field("GlobalX", &T::GlobalX)
        .Field("GlobalY", &T::GlobalY)
        .Field("TouchType", &T::TouchType);
}

void DescribeTouch() {
    using T = VxTouch;
    // The two methods differ only in the node they measure from: GetLocalePoint uses Target and
    // GetCurrentLocalePoint uses CurrentTarget. Each gives no point once its node is gone.
    Class<T>("CommonUI.Events.VxTouch")
        .Field("GlobalX", &T::GlobalX)
        .Field("GlobalY", &T::GlobalY)
        .Field("Target", &T::Target)
        .Field("CurrentTarget", &T::CurrentTarget)
        .Field("TouchIndex", &T::TouchIndex)
        .Method("GetLocalePoint", &T::GetLocalePoint)
        .Method("GetCurrentLocalePoint", &T::GetCurrentLocalePoint);
}

// A property given only a getter, such as IsDispose, NumChildren or Parent, has no setter for
// scripts to reach. Where C++ overloads a method, Overload picks one form by its parameter types,
// and both forms are registered under the same name. Free functions and lambdas take the node as
// their first parameter and so serve as methods too, as OfferKeyToScriptWindow does for
// checkSubWindowsKeyUpLua.
void DescribeNode() {
    using T = DisplayNode;
    // The touch operations go through Deliver, which calls the node directly and not by way of
    // SendTouchEvent. Without a record from the script the node gets an empty one at position 0, 0
    // with no targets, so GetLocalePoint gives nothing there. LocalToGlobal_S has two forms that
    // behave differently: for a point it changes the argument and returns a success flag, while
    // for a rectangle it returns the result, or the rectangle it was given if the conversion
    // fails. Setting OnLongTouch also matters to the stage, which starts no long-touch count
    // without it.
    Class<T>("CommonUI.Node.DisplayNode")
        .Constructor<std::string>()
        .Field("OnTouchBegin", &T::OnTouchBegin)
        .Field("OnTouchEnd", &T::OnTouchEnd)
        .Field("OnTouchMove", &T::OnTouchMove)
        .Field("OnTouchOut", &T::OnTouchOut)
        .Field("OnTouchClick", &T::OnTouchClick)
        .Field("OnLongTouch", &T::OnLongTouch)
        .Field("uiOpen", &T::uiOpen)
        .Property("Name", &T::Name, &T::SetName)
        .Property("X", &T::X, &T::SetX)
        .Property("Y", &T::Y, &T::SetY)
        .Property("ScaleX", &T::ScaleX, &T::SetScaleX)
        .Property("ScaleY", &T::ScaleY, &T::SetScaleY)
        .Property("Alpha", &T::Alpha, &T::SetAlpha)
        .Property("Visible", &T::Visible, &T::SetVisible)
        .Property("Disable", &T::Disable, &T::SetDisable)
        .Property("Bounds", &T::Bounds, &T::SetBounds)
        .Property("ScrollRect", &T::ScrollRect, &T::SetScrollRect)
        .Property("Enable", &T::Enable, &T::SetEnable)
        .Property("EnableChildren", &T::EnableChildren, &T::SetEnableChildren)
        .Property("TouchStopHere", &T::TouchStopHere, &T::SetTouchStopHere)
        .Property("TouchPassHere", &T::TouchPassHere, &T::SetTouchPassHere)
        .Property("PopUp", &T::PopUp, &T::SetPopUp)
        .Property("LongTouchTime", &T::LongTouchTime, &T::SetLongTouchTime)
        .Property("IsDispose", &T::IsDispose)
        .Property("NumChildren", &T::NumChildren)
        .Property("Parent", &T::Parent)
        .Method("Dispose", &T::Dispose)
        .Method("Clone", &T::Clone)
        .Method("HasVisibleArea", &T::HasVisibleArea)
        .Method("FindBase", &T::FindBase)
        .Method("SceneGraphTreePath", &T::SceneGraphTreePath)
        .Method("GetChildren", &T::GetChildren)
        .Method("GetChildAt", &T::GetChildAt)
        .Method("GetChildIndex", &T::GetChildIndex)
        .Method("ContainsChild", &T::ContainsChild)
        .Method("FindChildByName", &T::FindChildByName)
        .Method("AddChild", &T::AddChild)
        .Method("AddChildAt", &T::AddChildAt)
        .Method("SetChildIndex", &T::SetChildIndex)
        .Method("SwapChildren", &T::SwapChildren)
        .Method("SwapChildrenAt", &T::SwapChildrenAt)
        .Method("RemoveChild", Overload<const Ref<DisplayNode>&, bool>(&T::RemoveChild))
        .Method("RemoveChild", Overload<std::string_view, bool>(&T::RemoveChild))
        .Method("RemoveChildAt", &T::RemoveChildAt)
        .Method("RemoveChildren", &T::RemoveChildren)
        .Method("RemoveAllChildren", &T::RemoveAllChildren)
        .Method("RemoveFromParent", &T::RemoveFromParent)
        .Method("LocalToParent", Overload<const Point2D&>(&T::LocalToParent))
        .Method("LocalToParent", Overload<const Rectangle2D&>(&T::LocalToParent))
        .Method("ParentToLocal", Overload<const Point2D&>(&T::ParentToLocal))
        .Method("ParentToLocal", Overload<const Rectangle2D&>(&T::ParentToLocal))
        .Method("LocalToGlobal", Overload<const Point2D&>(&T::LocalToGlobal))
        .Method("LocalToGlobal", Overload<const Rectangle2D&>(&T::LocalToGlobal))
        .Method("GlobalToLocal", Overload<const Point2D&>(&T::GlobalToLocal))
        .Method("GlobalToLocal", Overload<const Rectangle2D&>(&T::GlobalToLocal))
        .Method("LocalToParent_S", &MoveToParent)
        .Method("LocalToGlobal_S", &MoveToGlobal)
        .Method("LocalToGlobal_S",
                [](T& self, const Rectangle2D& rect) { return self.LocalToGlobal(rect).value_or(rect); })
        .Method("GetGlobalPoint", &T::GetGlobalPoint)
        .Method("GetTouchPoint", &T::GetTouchPoint)
        .Method("Update", &T::Update)
        .Method("Visit", &T::Visit)
        .Method("Draw", &T::Draw)
        .Method("DrawAfter", &T::DrawAfter)
        .Method("RenderDisable", &T::RenderDisable)
        .Method("PushEvent", &T::PushEvent)
        .Method("HitTest", &T::HitTest)
        .Method("TouchBegin", &Deliver<&T::TouchBegin>)
        .Method("TouchEnd", &Deliver<&T::TouchEnd>)
        .Method("TouchMove", &Deliver<&T::TouchMove>)
        .Method("TouchOut", &Deliver<&T::TouchOut>)
        .Method("TouchClick", &Deliver<&T::TouchClick>)
        .Method("LongTouch", &Deliver<&T::LongTouch>)
        .Method("isOpening", &T::isOpening)
        .Method("OnShow", &T::OnShow)
        .Method("OnKeyUp", &T::OnKeyUp)
        .Method("OnKeyUpLua", &T::OnKeyUpLua)
        .Method("checkSubWindowsKeyUp", &T::checkSubWindowsKeyUp)
        .Method("checkSubWindowsKeyUpLua", &OfferKeyToScriptWindow)
        .StaticField("UseQuadBatch", &T::UseQuadBatch)
        .StaticField("UseReferenceCheck", &T::UseReferenceCheck)
        .StaticMethod("GetDisplayNodeReferenceCount", &T::GetDisplayNodeReferenceCount)
        .StaticMethod("GetReferenceList", &T::GetReferenceList)
        .StaticMethod("DumpAllDisplayNodeList", &T::DumpAllDisplayNodeList);
}

void DescribeStage() {
    using T = DisplayStage;
    using enum T::TouchType;
    // These are the deliveries OutputResponseNode is asked about, not the incoming events of
    // TouchEnum. The similar names are easily confused: eLongTouch is the event that starts the
    // count, and eTouchLong is the delivery once the count is full.
    Enum<T::TouchType>("CommonUI.Node.DisplayStage+TouchType", {{"eTouchNull", eTouchNull},
                                                                {"eTouchBegin", eTouchBegin},
                                                                {"eTouchEnd", eTouchEnd},
                                                                {"eTouchMove", eTouchMove},
                                                                {"eTouchClick", eTouchClick},
                                                                {"eTouchLong", eTouchLong},
                                                                {"eTouchOut", eTouchOut}});
    // DisplayNode is named as the base, so only what the stage adds is listed. SendTouchEvent is
    // the normal way in. A script that calls one of the handlers directly works with the record
    // left by the last event, because the handlers deliver touch_ and take only the node as an
    // argument.
    Class<T, DisplayNode>("CommonUI.Node.DisplayStage")
        .Method("SendTouchEvent", &T::SendTouchEvent)
        .Method("SetTouchBeginTarget", &T::SetTouchBeginTarget)
        .Method("IsInMove", &T::IsInMove)
        .Method("OnHandelTouchBegin", &T::OnHandelTouchBegin)
        .Method("OnHandelTouchMove", &T::OnHandelTouchMove)
        .Method("OnHandelTouchEnd", &T::OnHandelTouchEnd)
        .Method("OnHandleLongTouch", &T::OnHandleLongTouch)
        .Method("OutputResponseNode", &T::OutputResponseNode);
}

}  // namespace

// Each group follows the types it builds on: the node's methods take the touch records, and the
// stage names the node as its base.
void DescribeDisplay() {
    DescribeTouchEvent();
    DescribeTouch();
    DescribeNode();
    DescribeStage();
}

}  // namespace tarvex::ui
