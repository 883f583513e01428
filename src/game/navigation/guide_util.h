#pragma once

#include <string>
#include <vector>

#include "core/util/ref.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::lua {
class LuaTable;
}

namespace tarvex::protocol {
enum class EquipType : int32_t;
}

namespace tarvex::ui {
class UICompment;
}

namespace tarvex::game {

/// The bridge to the tutorial, which is written in Lua: screens ask it whether a step is due, and it draws the steps
/// that the scripts describe. A missing script, function or constant throws. Frame thread only.
class GuideUtil {
public:
    using Root = const Ref<ui::UICompment>&;
    using Orders = const Ref<lua::LuaTable>&;
    /// An x and a y by which rectangles are shifted; ignored with fewer than two values.
    using Offset = const std::vector<float>&;

    static void Describe();

    // By the name of an entry of the scripts' `GuideConstants`.
    static int GetGuideConstantsInt(const std::string& guideKey);
    static std::string GetGuideConstantsStr(const std::string& guideKey);
    /// Whether the scripts say that the step is still due.
    static bool need_guide(const std::string& guideKey);
    static bool IsRepeatStoryWhenPvEFailed();

    // The role's own list of completed steps.
    static bool NeedGuide(int index);
    static void CompleteGuide4Obj(int index);

    /// Whether a step is being shown in the main city, where a second one is then refused.
    static bool isCurrGuiding();
    static void setCurrGuiding(bool guide);

    /// Shows a step. Each order is a list of 7 or 12 values that names its target, or of 8 or 13 with a rectangle.
    static void draw(Root root, Root compmentRoot, Orders table, bool interceptTouchEvent, Offset offset, bool masker);
    /// When the step ends, that of `guideIndex` counts as completed.
    static void drawByMainUI(Root root, Root compmentRoot, Orders table, bool interceptTouchEvent,
                             const std::string& guideIndex, Offset offset);
    static void drawMultipleUIGuide(Root root, Root compmentRoot, Orders table, bool interceptTouchEvent,
                                    Offset offset);
    /// Like any other of the scripts' own hints, these two only log it when they fail.
    static void drawBtnBackGuide(Root root);
    static void drawBtnCloseGuide(Root root, bool force);
    static void updateMainUIEffect(bool flag);

    /// Whether the store has something for an empty slot of the hero; without a hero, of the role's first.
    static bool HasEquip(const Ref<data::HeroData>& heroData);
    static bool HasEquip(const Ref<data::HeroData>& heroData, protocol::EquipType type);
};

}  // namespace tarvex::game
