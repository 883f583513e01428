/*
 * Turns the lists that the Lua scripts pass in into tutorial orders, starts the overlay with them
 * and tracks whether a lesson is under way. The draw functions lead to Show, which reads each list
 * through an OrderReader and hands the result to the one shared UETutoialSystem. Interfaces set on
 * that system carry touches and the end of a lesson back to the scripts or to the completion of a
 * step. A flag kept per login guards the main city against a second lesson, so each way a lesson
 * can finish has to lower it.
 */
#include "game/navigation/guide_util.h"

#include "app/lua/lua_support.h"
#include "app/lua/tarvex_lua_engine.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "core/text/number_text.h"
#include "core/util/numbers.h"
#include "game/data/battle/battle_setup.h"
#include "game/data/items/equip_data.h"
#include "game/data/login_scope.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/navigation/navigation_events.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/navigation/tutorial_steps.h"
#include "game/session/screen_names.h"
#include "platform/lua/lua_state.h"
#include "ui/core/components/ui_compment.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::game {
namespace {

using app::LuaSupport;
using protocol::EquipType;
using ui::TutoialData;
using ui::UETutoialSystem;

// The lengths of an order: by name, by rectangle, and what either has more when it places its tip and arrow.
constexpr int kNameValues = 7, kRectValues = 8, kPlacementValues = 5;

// The state behind isCurrGuiding and setCurrGuiding, reached through data::PerLogin; it starts as
// false.
struct Progress {
    bool guiding = false;
};

Value RunLua(std::string_view chunk) {
    return app::TarvexLuaEngine::Lua()->DoString(chunk);
}

/// Has the guide's figure speak when a touch misses.
class GuideClickImpl final : public ui::ITutoialCommunicateInterface {
public:
    void OnTutoialBegin(uint32_t) override {}
    void OnStepFinish() override {}
    // Lowers what BringFigure raised, so that the figure does not speak in a later lesson that has
    // no place for it.
    void OnTutoialEnd() override { RunLua("DataManager.role.ShowGuideFigure=false"); }
    void OnTutoialClick() override {
        // The flag lives in Lua and is asked for at each touch, so a script can silence the figure
        // in the middle of a lesson.
        if (RunLua("return DataManager.role.ShowGuideFigure").Boolean())
            RunLua("DataManager.role:GetGuideWordRandom()");
    }
};

/// Completes a step when its overlay ends.
class GuideCommunicateImpl final : public ui::ITutoialCommunicateInterface {
public:
    explicit GuideCommunicateImpl(std::string guideIndex) : guideIndex_(std::move(guideIndex)) {}

    void OnTutoialBegin(uint32_t) override {}
    void OnStepFinish() override {}
    void OnTutoialClick() override {}
    void OnTutoialEnd() override {
        try {
            CompleteNotedStepIfDue(guideIndex_);
        } catch (...) {
            // The overlay has gone, so nothing else would end the step.
            GuideUtil::setCurrGuiding(false);
            // Only the flag is put right here; the failure itself still goes on to the caller.
            throw;
        }
    }

private:
    std::string guideIndex_;
};

/// Takes an order's values one after the other.
class OrderReader {
public:
    explicit OrderReader(std::vector<Value> values) : values_(std::move(values)) {}

    std::string Text() { return Next().ToString(); }
    int Integer() { return RoundToInt(Next().As<double>()); }
    // Goes through Integer, so fractions are lost: 10.4 is read as 10.
    float Number() { return static_cast<float>(Integer()); }
    // Braces evaluate from left to right, so x is taken before y. Two arguments of an ordinary
    // call would have no such order.
    std::vector<float> Point() { return {Number(), Number()}; }

private:
    // Each call uses up one value, so the order of the reads in ReadTarget and ReadPlacement is
    // the format of an order.
    const Value& Next() { return At(values_, next_++); }

    std::vector<Value> values_;
    int next_ = 0;
};

void ReadTarget(OrderReader& reader, bool byName, const ui::UICompment& root, GuideUtil::Offset offset,
                TutoialData& order) {
    order.mDataType = byName ? TutoialData::DataType::eName : TutoialData::DataType::eRect;
    // Only the form by name starts with this value, so everything after it sits one place later
    // than in the form by rectangle.
    if (byName) order.targetName = reader.Text();
    order.tutoialCompmentName = reader.Text();
    order.direction = static_cast<ui::CompmentDirection>(reader.Integer());
    order.touchType = static_cast<UETutoialSystem::TouchType>(reader.Integer());
    if (byName) {
        order.offsetX = reader.Number();
        order.offsetY = reader.Number();
    } else {
        ui::Rectangle2D area{reader.Number(), reader.Number(), reader.Number(), reader.Number()};
        // The shift is in the root's local coordinates and is applied before the conversion below.
        // A rectangle at x 10 with an offset of 5 is converted from x 15.
        if (offset.size() >= 2) {
            area.x += offset[0];
            area.y += offset[1];
        }
        order.golbalRect = root.LocalToGlobal(area);
    }
    order.tipsContent = reader.Text();
}

void ReadPlacement(OrderReader& reader, TutoialData& order) {
    order.tipLocation = reader.Point();
    order.imgDirection = reader.Integer();
    order.imgLocation = reader.Point();
}

/// The figure shows if the order has a place for it, and then speaks when a touch misses.
void BringFigure(const TutoialData& order) {
    // An imgDirection of 0 leaves the flag alone; the click interface is set in either case and
    // then finds out from the flag whether to speak.
    if (order.imgDirection != 0) RunLua("DataManager.role.ShowGuideFigure=true");
    UETutoialSystem::GetInstance().SetCommunicateInterface(MakeRef<GuideClickImpl>());
}

void Show(GuideUtil::Root root, GuideUtil::Root compmentRoot, GuideUtil::Orders table, bool interceptTouchEvent,
          GuideUtil::Offset offset, bool masker) {
    std::vector<Ref<TutoialData>> orders;
    for (const Value& entry : table->Items()) {
        std::vector<Value> values = lua::AsTable(entry)->Items();
        const int length = Count(values);
        const bool isPlaced = length > kRectValues;
        // Lists of 12 and 13 values lose their 5 for placement and leave 7 or 8, which tells the
        // two forms apart. Lists of 7 and 8 are not longer than 8 and stay as they are.
        const int targetValues = isPlaced ? length - kPlacementValues : length;
        const bool isWhole = targetValues == kNameValues || targetValues == kRectValues;
        if (!isWhole) {
            LogMistake(FormatText(
                "An order of the tutorial has {0} values, not 7 or 12 (by name), or 8 or 13 (by rectangle)", length));
        }
        if (length < kNameValues) return;
        TutoialData& order = *orders.emplace_back(MakeRef<TutoialData>());
        order.interceptTouchEvent = interceptTouchEvent;

        // The order is already in the list by now. One of 9 values leaves 4, is logged and keeps
        // its defaults, so the orders after it hold their places.
        if (!isWhole) continue;
        OrderReader reader(std::move(values));
        ReadTarget(reader, targetValues == kNameValues, *root, offset, order);
        if (!isPlaced) continue;
        ReadPlacement(reader, order);
        BringFigure(order);
    }

    UETutoialSystem& tutorial = UETutoialSystem::GetInstance();
    tutorial.EndTutoial();
    if (tutorial.isBegin()) {
        // The lesson of the ended step has gone on at once. It gives way to this one, and its next step stays due.
        tutorial.CleanTutoial();
        tutorial.SetCommunicateInterface(nullptr);
    }
    // A lesson that is dropped completes no step, so the flag is lowered here; otherwise it would
    // keep later lessons out of the city.
    tutorial.OnForgotten = [] { GuideUtil::setCurrGuiding(false); };
    tutorial.BeginTutoial(root, compmentRoot, 0, masker);
    tutorial.InputTutoialOrder(orders);
}

}  // namespace

void CompleteNotedStepIfDue(const std::string& step) {
    // Completing the step may start the next one, which can leave notes of its own. Both notes are
    // read beforehand and cleared below only where they are unchanged.
    const auto index = UETutoialSystem::GetInstance().GuidingIndex;
    const Value data = UETutoialSystem::GetInstance().tempData;
    // A step that was not due leaves the notes alone.
    if (!CompleteStepIfDue(step)) return;
    UETutoialSystem& notes = UETutoialSystem::GetInstance();
    if (notes.GuidingIndex == index) notes.GuidingIndex = ui::GuidingIndexType::DEFAULT;
    if (notes.tempData == data) notes.tempData = {};
}

void GuideUtil::Describe() {
    using Hero = const Ref<data::HeroData>&;
    // A login begins with no lesson under way.
    data::ResetAtLogin([] { UETutoialSystem::GetInstance().Dispose(); });
    // The scripts add the steps, and put a `need_guide` of their own in the place of this one.
    Class<GuideUtil>("GuideUtil")
        .StaticMethod("GetGuideConstantsInt", &GetGuideConstantsInt)
        .StaticMethod("GetGuideConstantsStr", &GetGuideConstantsStr)
        .StaticMethod("need_guide", &need_guide)
        .StaticMethod("IsRepeatStoryWhenPvEFailed", &IsRepeatStoryWhenPvEFailed)
        .StaticMethod("NeedGuide", &NeedGuide)
        .StaticMethod("CompleteGuide4Obj", &CompleteGuide4Obj)
        .StaticMethod("isCurrGuiding", &isCurrGuiding)
        .StaticMethod("setCurrGuiding", &setCurrGuiding)
        .StaticMethod("draw", &draw)
        .StaticMethod("drawByMainUI", &drawByMainUI)
        .StaticMethod("drawMultipleUIGuide", &drawMultipleUIGuide)
        .StaticMethod("drawBtnBackGuide", &drawBtnBackGuide)
        .StaticMethod("drawBtnCloseGuide", &drawBtnCloseGuide)
        .StaticMethod("updateMainUIEffect", &updateMainUIEffect)
        .StaticMethod("HasEquip", [](Hero hero) { return HasEquip(hero); })
        .StaticMethod("HasEquip", [](Hero hero, EquipType type) { return HasEquip(hero, type); });
}

// ---- Which steps are due ----

std::string GuideUtil::GetGuideConstantsStr(const std::string& guideKey) {
    const Value constant =
        LuaSupport::CallLuaModuleArg("script.State.StateGuide.GuideConstants", "GuideConstants." + guideKey);
    // Without this check, a misspelt key would reach the parsing callers as an empty value instead
    // of being named.
    if (constant.IsNull()) throw lua::LuaException("GuideConstants has no " + guideKey);
    return constant.ToString();
}

int GuideUtil::GetGuideConstantsInt(const std::string& guideKey) {
    return Parse<int>(GetGuideConstantsStr(guideKey));
}

bool GuideUtil::IsRepeatStoryWhenPvEFailed() {
    return Parse<bool>(GetGuideConstantsStr("repeatStoryWhenFailed"));
}

bool GuideUtil::need_guide(const std::string& guideKey) {
    // The scripts know steps by number, so the name is first looked up in the constants. Unlike
    // NeedGuide, this does not read the role's own list.
    return LuaSupport::CallLuaModuleMethod("GuideUtil", "need_guide", {GetGuideConstantsInt(guideKey)}).Boolean();
}

bool GuideUtil::NeedGuide(int index) {
    // An author who tries out a battle wants no lessons.
    if (data::BattleSetup::Instance().isRunTimeBattle) return false;
    return std::ranges::count(data::CurrentRole().roleView->completedGuides, index) == 0;
}

void GuideUtil::CompleteGuide4Obj(int index) {
    Debuger::Log("complete guide:" + NumberText(index));
    // Done before the check, so the flag is lowered even for a step that had been completed
    // earlier.
    setCurrGuiding(false);
    // Keeps the list free of duplicates. In a battle with isRunTimeBattle set, NeedGuide is false
    // and nothing is recorded.
    if (NeedGuide(index)) data::CurrentRole().roleView->completedGuides.push_back(index);
}

bool GuideUtil::isCurrGuiding() {
    return data::PerLogin<Progress>().guiding;
}

void GuideUtil::setCurrGuiding(bool guide) {
    data::PerLogin<Progress>().guiding = guide;
}

bool GuideUtil::HasEquip(const Ref<data::HeroData>& heroData) {
    using enum EquipType;
    // True as soon as one of the seven types has an empty slot and a fitting piece.
    return std::ranges::any_of(std::array{EquipTypeClothes, EquipTypeDecoration, EquipTypeHead, EquipTypeHorse,
                                          EquipTypeShoe, EquipTypeTreasure, EquipTypeWeapon},
                               [&](EquipType type) { return HasEquip(heroData, type); });
}

bool GuideUtil::HasEquip(const Ref<data::HeroData>& heroData, EquipType type) {
    const data::RoleData::Heroes& heroes = data::CurrentRole().heroList;
    // Without a hero the first of the list stands in below, so an empty list must be ruled out
    // before front is called.
    if (!heroData && heroes.empty()) return false;
    // The lists may hold null pieces, which never fit.
    const auto fits = [type](const auto& piece) { return piece && piece->equipView->type == type; };
    // A slot that is already filled ends the search, whatever the store holds.
    if (std::ranges::any_of((heroData ? heroData : heroes.front())->equips, fits)) return false;
    // For a given hero, only pieces with heroID 0 count. Without one, any piece of the type will
    // do, even if its heroID names a hero.
    return std::ranges::any_of(data::CurrentEquips().items,
                               [&](const auto& piece) { return fits(piece) && (!heroData || piece->heroID == 0); });
}

// ---- Drawing ----

void GuideUtil::draw(Root root, Root compmentRoot, Orders table, bool interceptTouchEvent, Offset offset, bool masker) {
    const bool wasGuiding = isCurrGuiding();
    // Only the main city refuses a second lesson and raises the flag. On other screens the lesson
    // is drawn and the flag stays as it was.
    if (ScreenViewMgr::Instance().currentState() == kCityScreen) {
        if (wasGuiding) return EngineLog::Error("now is guiding...,please don't guide again");
        setCurrGuiding(true);
    }
    try {
        Show(root, compmentRoot, table, interceptTouchEvent, offset, masker);
    } catch (...) {
        // Nobody can complete the step, and it would keep all others away.
        if (!wasGuiding) setCurrGuiding(false);
        throw;
    }
}

void GuideUtil::drawByMainUI(Root root, Root compmentRoot, Orders table, bool interceptTouchEvent,
                             const std::string& guideIndex, Offset offset) {
    // Read before draw, which may raise the flag itself; afterwards one could not tell a new
    // lesson from a refused one.
    const bool wasGuiding = isCurrGuiding();
    draw(root, compmentRoot, table, interceptTouchEvent, offset, false);
    // Set after draw, because Show sets or clears the interface too and would undo it. If a lesson
    // was already under way, its interface is left in place, and an empty guideIndex has no step
    // to complete.
    if (!wasGuiding && !guideIndex.empty())
        UETutoialSystem::GetInstance().SetCommunicateInterface(MakeRef<GuideCommunicateImpl>(guideIndex));
}

void GuideUtil::drawMultipleUIGuide(Root root, Root compmentRoot, Orders table, bool interceptTouchEvent,
                                    Offset offset) {
    // The same as draw without a mask. No step is tied to it, so the scripts must complete theirs
    // themselves.
    draw(root, compmentRoot, table, interceptTouchEvent, offset, false);
}

void GuideUtil::drawBtnBackGuide(Root root) {
    ShowHint("btn_back", root, root);
}

void GuideUtil::drawBtnCloseGuide(Root root, bool force) {
    ShowHint("btn_close", root, root, force);
}

void GuideUtil::updateMainUIEffect(bool flag) {
    // Only announces the switch; the effects are changed by whoever listens to the event.
    NavigationEvents::Instance().CityEffectsSwitched(flag);
}

}  // namespace tarvex::game
