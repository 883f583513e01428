/*
 * Builds the stage's tree, a scaled root with four layers, and hands the touches that reach the
 * stage itself to one filter node. The constructor computes the fit first, because the root takes
 * its position and scale from it; the order in which the layers are added is the order in which
 * they are drawn. Nodes that scripts add are remembered by their layer, so `DropScriptNodes` can
 * take them away and leave those of native code. `Dispose` also ends the singleton, and the next
 * `Instance` makes a new stage.
 */
#include "ui/render/stage/ui_stage.h"

#include <cmath>

#include "core/log/debuger.h"
#include "core/reflection/describe.h"
#include "core/util/numbers.h"
#include "core/util/scope_exit.h"
#include "core/util/singleton.h"
#include "platform/engine/render/screen.h"
#include "ui/render/stage/screen_fit.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::ui {
namespace {

Rectangle2D DesignSurface() {
    return {static_cast<float>(UIStage::SCREEN_WIDTH), static_cast<float>(UIStage::SCREEN_HEIGHT)};
}

void ResetDesignSurface() {
    UIStage::SCREEN_WIDTH = UIStage::MAX_WIDTH;
    UIStage::SCREEN_HEIGHT = UIStage::MAX_HEIGHT;
}

/// Scripts see the methods described here in place of a node's own, so it knows what they have put on it.
class StageLayer final : public DisplayNode {
public:
    static void Describe() {
        Class<StageLayer, DisplayNode>("VxUI.UIStage+Layer")
            .Abstract()
            .Method("AddChild", &StageLayer::AddFromScript)
            .Method("AddChildAt", &StageLayer::AddFromScriptAt);
    }

    void AddFromScript(const Ref<DisplayNode>& child) { AddFromScriptAt(child, NumChildren()); }
    // The earlier entry of the same node goes, along with those of nodes that have died or moved
    // to another parent. A node that is added twice is thus listed once, and the list does not
    // fill up with stale entries.
    void AddFromScriptAt(const Ref<DisplayNode>& child, int index) {
        AddChildAt(child, index);
        std::erase_if(fromScripts_, [&](const auto& node) { return node.Lock() == child || !Holds(node); });
        fromScripts_.emplace_back(child);
    }
    // The list is swapped for an empty one before the first removal, so a node that is added while
    // another is being disposed goes into the new list and cannot upset the loop. A node that has
    // since moved to another parent is left alone.
    void DropScriptNodes() {
        for (const Weak<DisplayNode>& node : std::exchange(fromScripts_, {})) {
            if (Holds(node)) RemoveChild(node.Lock(), true);
        }
    }

private:
    bool Holds(const Weak<DisplayNode>& node) const {
        const Ref<DisplayNode> present = node.Lock();
        return present && present->Parent().get() == this;
    }

    // Weak, so that the list keeps no node alive after it has left the layer.
    std::vector<Weak<DisplayNode>> fromScripts_;
};

// Gives scripts a recorded add under the same names as the plain ones of C++, which call the
// layer's `AddChild` and leave no entry. The cast holds because the constructor makes each of the
// four layers a `StageLayer`.
template <Ref<DisplayNode> UIStage::* layer>
void AddFromScript(UIStage& stage, const Ref<DisplayNode>& child) {
    static_cast<StageLayer&>(*(stage.*layer)).AddFromScript(child);
}

}  // namespace

void UIStage::Describe() {
    using T = UIStage;
    StageLayer::Describe();
    Class<T, DisplayStage>("VxUI.UIStage")
        .Abstract()
        .Constant("SCALEMODE_SHOWALL", std::string(SCALEMODE_SHOWALL))
        .Constant("SCALEMODE_NONE", std::string(SCALEMODE_NONE))
        .Constant("MAX_WIDTH", MAX_WIDTH)
        .Constant("MIN_WIDTH", MIN_WIDTH)
        .Constant("MAX_HEIGHT", MAX_HEIGHT)
        .Constant("MIN_HEIGHT", MIN_HEIGHT)
        .StaticField("SCREEN_WIDTH", &SCREEN_WIDTH)
        .StaticField("SCREEN_HEIGHT", &SCREEN_HEIGHT)
        .StaticProperty("Instance", &T::Instance)
        .Field("mUETutoialSystem", &T::mUETutoialSystem)
        .Property("StageScale", &T::StageScale)
        .Property("StageOffsetX", &T::StageOffsetX)
        .Property("StageOffsetY", &T::StageOffsetY)
        .Property("UIRootOffsetX", &T::UIRootOffsetX)
        .Property("UIRootOffsetY", &T::UIRootOffsetY)
        .Method("GetHUDLayer", &T::GetHUDLayer)
        .Method("GetUIAlertLayer", &T::GetUIAlertLayer)
        .Method("LastLayerAddChild", &AddFromScript<&T::lastLayer_>)
        .Method("HUDLayerAddChild", &AddFromScript<&T::hudLayer_>)
        .Method("UILayerAddChild", &AddFromScript<&T::uiLayer_>)
        .Method("UIAlertLayerAddChild", &AddFromScript<&T::alertLayer_>)
        .Method("HUDLayerRemoveChild", &T::HUDLayerRemoveChild)
        .Method("UILayerRemoveChild", &T::UILayerRemoveChild)
        .Method("SetHUDFilter", &T::SetHUDFilter);
}

UIStage& UIStage::Instance() {
    return Singleton<UIStage>::Get();
}

UIStage::UIStage() {
    FitScreen();
    LogFit();

    const auto root = MakeRef<DisplayNode>();
    root->SetX(offset_.x);
    root->SetY(offset_.y);
    root->SetScaleX(scale_);
    root->SetScaleY(scale_);
    AddChild(root);
    for (Ref<DisplayNode>* layer : {&lastLayer_, &hudLayer_, &uiLayer_, &alertLayer_}) {
        *layer = MakeRef<StageLayer>();
        (*layer)->SetBounds(MakeRef<Rectangle2D>(DesignSurface()));
        (*layer)->SetTouchPassHere(true);
        root->AddChild(*layer);
    }
    // The design size is static and outlives the stage, so it has to be put back separately when
    // the singletons are reset.
    OnResetSingletons(&ResetDesignSurface);
}

void UIStage::Dispose() {
    // Resetting the singleton below may drop the last reference to this stage while the method is
    // still running.
    const Ref<DisplayNode> keepAlive = Self();
    hudFilter_ = nullptr;
    // The nodes go first: they may still ask for the stage, and must not make a new one.
    DisplayStage::Dispose();
    lastLayer_ = hudLayer_ = uiLayer_ = alertLayer_ = nullptr;
    // Disposing a stage that is not the current singleton must not clear the one that is.
    if (Singleton<UIStage>::Peek() == this) Singleton<UIStage>::Reset();
}

// Needs a stage that is not disposed, since `Dispose` empties the four layer pointers.
void UIStage::DropScriptNodes() {
    for (const Ref<DisplayNode>& layer : {lastLayer_, hudLayer_, uiLayer_, alertLayer_}) {
        static_cast<StageLayer&>(*layer).DropScriptNodes();
    }
}

void UIStage::FitScreen() {
    const engine::Vec2 screen = engine::Screen::Size();
    const auto [area, scale] = ScreenFit(DesignSurface(), {screen.x, screen.y}, SCALEMODE_SHOWALL);
    scale_ = scale;
    offset_ = {area.x, area.y};
}

void UIStage::LogFit() const {
    for (const std::string& line : {
             fmt::format("The SCREEN_WIDTH is {}; SCREEN_HEIGHT is {}", SCREEN_WIDTH, SCREEN_HEIGHT),
             fmt::format("The scale is {}", scale_),
             std::string("------------------------ScreenFit Information------------------------------"),
             fmt::format("StageScaleMode : {}", SCALEMODE_SHOWALL),
             fmt::format("StageOffsetX : {}", StageOffsetX()),
             fmt::format("StageOffsetY : {}", StageOffsetY()),
             fmt::format("StageScale   : {}", scale_),
             std::string("---------------------------------------------------------------------------"),
         }) {
        Debuger::Log(line);
    }
}

// The margin counts twice because the surface is centred. With a scale of 1.5 and an offset of (0,
// 60) pixels, `StageOffsetY` is 40, and the area is (0, -40) with a size of 1280 x 800, which is
// 1920 x 1200 pixels.
Rectangle2D UIStage::ScreenArea() const {
    const Rectangle2D surface = DesignSurface();
    return {-StageOffsetX(), -StageOffsetY(), surface.width + 2 * StageOffsetX(), surface.height + 2 * StageOffsetY()};
}

// Calls the same phase on the filter node as the stage has received. The local reference keeps the
// node alive even if its handler sets another filter.
void UIStage::Filter(void (DisplayNode::*phase)(const VxTouch&), const VxTouch& touch) {
    const Ref<DisplayNode> filter = hudFilter_;
    // A filter that passes its touches up the tree would get them back from here.
    if (!filter || filtering_) return;
    filtering_ = true;
    // Clears the flag even when the handler throws; otherwise the filter would get no further
    // touch. The captured reference keeps the stage alive until then, in case the handler disposes
    // it.
    const ScopeExit done([this, keepAlive = Self()] { filtering_ = false; });
    (*filter.*phase)(touch);
}

bool UIStage::OutputResponseNode(const Ref<DisplayNode>& node, TouchType type, const VxTouch& touch) {
    mUETutoialSystem = UETutoialSystem::GetInstance().OnHandleTouchEvent(node, type, touch);
    return mUETutoialSystem;
}

// Walks both paths from the root to the first nodes that differ. If either path ends before that,
// one node holds the other or they are the same. Otherwise the differing nodes are siblings, and
// their indices decide: children 2 and 5 of one layer give -3, so the first is drawn earlier.
int CompareNodeDepth(const DisplayNode& a, const DisplayNode& b) {
    const std::vector<Ref<DisplayNode>> pathA = a.SceneGraphTreePath();
    const std::vector<Ref<DisplayNode>> pathB = b.SceneGraphTreePath();
    const auto [branchA, branchB] = std::ranges::mismatch(pathA, pathB);
    if (branchA == pathA.end() || branchB == pathB.end()) return 0;

    const Ref<DisplayNode> parentA = (*branchA)->Parent();
    const Ref<DisplayNode> parentB = (*branchB)->Parent();
    if (!parentA) return -1;
    if (!parentB) return 1;
    return parentA->GetChildIndex(*branchA) - parentB->GetChildIndex(*branchB);
}

}  // namespace tarvex::ui
