// The tutorial overlay as scripts see it. They give the look of a step as a run of single arguments.

#include "core/reflection/describe.h"
#include "ui/core/components/ui_compment.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::ui {
namespace {

using Text = const std::string&;
using Location = const std::vector<float>&;
using Side = CompmentDirection;
using TouchType = DisplayStage::TouchType;

// Must name each value that scripts are to use: one added to a C++ enumeration stays unknown to
// them until it is listed here too. The strings are what scripts write, so a changed string breaks
// them even where the C++ name stays.
void DescribeEnumerations() {
    Enum<Side>("CompmentDirection",
               {{"eLeft", Side::eLeft}, {"eRight", Side::eRight}, {"eTop", Side::eTop}, {"eBottom", Side::eBottom}});
    using enum TutoialData::DataType;
    // `eObject` can be named, but `ApplyOrder` takes only `eName` and `eRect` and throws for any
    // other kind.
    Enum<TutoialData::DataType>("TutoialData+DataType", {{"eName", eName}, {"eRect", eRect}, {"eObject", eObject}});
    using enum GuidingIndexType;
    // `DEFAULT` is what `GuidingIndex` holds until a screen or script sets it.
    Enum<GuidingIndexType>("GuidingIndexType", {{"DEFAULT", DEFAULT},
                                                {"GUIDING_HERO_EQUIP_MORE", GUIDING_HERO_EQUIP_MORE},
                                                {"GUIDING_HERO_UP_TEAM", GUIDING_HERO_UP_TEAM},
                                                {"GUIDING_HERO_UP_SUPPORT", GUIDING_HERO_UP_SUPPORT},
                                                {"GUIDING_ATTENDANT", GUIDING_ATTENDANT},
                                                {"GUIDING_YUANFEN", GUIDING_YUANFEN}});
}

// Which fields count depends on `mDataType`: `targetName` and the offsets are read for `eName`,
// `golbalRect` for `eRect`. `Dispose` empties only the rectangle, so a disposed `eName` order can
// still be shown, while an `eRect` one then lacks its place and fails.
void DescribeOrder() {
    using T = TutoialData;
    Class<T>("TutoialData")
        .Field("mDataType", &T::mDataType)
        .Field("targetName", &T::targetName)
        .Field("offsetX", &T::offsetX)
        .Field("offsetY", &T::offsetY)
        .Field("golbalRect", &T::golbalRect)
        .Field("touchType", &T::touchType)
        .Field("interceptTouchEvent", &T::interceptTouchEvent)
        .Field("tutoialCompmentName", &T::tutoialCompmentName)
        .Field("tipsContent", &T::tipsContent)
        .Field("tipLocation", &T::tipLocation)
        .Field("direction", &T::direction)
        .Field("imgDirection", &T::imgDirection)
        .Field("imgLocation", &T::imgLocation)
        // Scripts fill it in, though no kind of order reads it.
        .WriteOnly("obj", [](T&, const Value&) {})
        .Method("Dispose", [](T& self) { self.golbalRect.reset(); });
}

}  // namespace

// Overloads of one script name differ by their first argument: a control's name, a node or a
// rectangle. The `ShowTutoialAnimate` forms are the text box forms without a tip, for which they
// pass an empty text and location. None of these calls sets `intercepts`; only an order given to
// `InputTutoialOrder` does, so a step built from single calls alone lets touches through to other
// nodes.
void UETutoialSystem::Describe() {
    DescribeEnumerations();
    DescribeOrder();
    // Registered without any members, as the type of what `SetCommunicateInterface` takes.
    Class<ITutoialCommunicateInterface>("ITutoialCommunicateInterface");

    using T = UETutoialSystem;
    // Scripts get the system from `GetInstance`, and should ask again after `Dispose`, since a
    // reference kept from before still means the old one. `BeginTutoial` has to come before the
    // calls that show something, because they draw through the layer it makes. A rectangle that
    // fails in `ShowTutoialAnimate` is only logged, whereas in `ShowTutoialTextBox` the exception
    // goes on to the caller.
    Class<T>("UETutoialSystem")
        .Abstract()
        .StaticMethod("GetInstance", &T::GetInstance)
        .Field("HasAlertUI", &T::HasAlertUI)
        .Field("GuidingIndex", &T::GuidingIndex)
        .Field("equiped", &T::equiped)
        .Field("tempData", &T::tempData)
        .Method("SetCommunicateInterface", &T::SetCommunicateInterface)
        .Method("isBegin", &T::isBegin)
        .Method("isGuideStatus", &T::isGuideStatus)
        .Method("BeginTutoial", &T::BeginTutoial)
        .Method("InputTutoialOrder", &T::InputTutoialOrder)
        .Method("ShowTutoialTextBox",
                [](T& self, Text target, Text element, Text tip, Location tipAt, Side side, float dx, float dy,
                   TouchType type, int image, Location imageAt) {
                    // The look is filled by position, in another order than the arguments come in,
                    // so a new member of it must be matched in each of these calls. A name that
                    // the tree lacks throws before anything is drawn, and drops the earlier
                    // control as target.
                    self.ShowAtName(target, {dx, dy}, type, {element, tip, tipAt, side, image, imageAt});
                })
        .Method("ShowTutoialTextBox",
                [](T& self, const Ref<DisplayNode>& node, Text element, Text tip, Location tipAt, Side side, float dx,
                   float dy, TouchType, int image, Location imageAt) {
                    // It is no target, so the touch that completes the step stays as it was.
                    self.ShowAtNode(node, {dx, dy}, TouchType::eTouchNull, {element, tip, tipAt, side, image, imageAt});
                })
        .Method("ShowTutoialTextBox",
                [](T& self, const Rectangle2D& rect, Text element, Text tip, Location tipAt, Side side, TouchType type,
                   int image,
                   Location imageAt) { self.ShowAtRect(rect, type, {element, tip, tipAt, side, image, imageAt}); })
        .Method(
            "ShowTutoialAnimate",
            [](T& self, Text target, Text element, Side side, float dx, float dy, TouchType type, int image,
               Location imageAt) { self.ShowAtName(target, {dx, dy}, type, {element, "", {}, side, image, imageAt}); })
        .Method("ShowTutoialAnimate",
                [](T& self, const Rectangle2D& rect, Text element, Side side, TouchType type, int image,
                   Location imageAt) { self.ShowAtRectOrLog(rect, type, {element, "", {}, side, image, imageAt}); })
        .Method("OnHandleTouchEvent", &T::OnHandleTouchEvent)
        .Method("TouchCurrentGuide", &T::TouchCurrentGuide)
        .Method("EndTutoial", &T::EndTutoial)
        .Method("CleanTutoial", &T::CleanTutoial)
        .Method("Dispose", &T::Dispose);
}

}  // namespace tarvex::ui
