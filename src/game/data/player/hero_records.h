#pragma once

#include <cstdint>
#include <string>

#include "core/reflection/object.h"

namespace tarvex::data {

/// A hero as it was before a battle, so that the result screen can show what it has gained.
struct HeroSimpleInfo final : Object {
    HeroSimpleInfo(std::string id, int tmpID, int16_t lv, int exp, int levelupExp)
        : ID(std::move(id)), templateID(tmpID), level(lv), exp(exp), levelupExp(levelupExp) {}

    std::string ID;
    int templateID;
    int16_t level;
    int exp;
    int levelupExp;
};

/// A line that a hero speaks.
struct HeroDialogData final : Object {
    HeroDialogData() = default;
    HeroDialogData(std::string img, std::string name, int colorInt, std::string dialog, int pos)
        : img(std::move(img)), name(std::move(name)), colorInt(colorInt), dialog(std::move(dialog)), pos(pos) {}

    std::string img;
    std::string name;
    int colorInt = 0;
    std::string dialog;
    int pos = 0;
};

/// How skill points grow back.
struct HeroSkillPointConfig final : Object {
    int maxPoint = 0;
    int cdSeconds = 0;  ///< For each point.
};

/// The points that pay for skill levels: as the server last reported them, and as they are now.
struct HeroSkillData final : Object {
    int InitSkillPoint = 0;
    float LeftTimeSecs = 0;  ///< From the report to the next point.
    int SkillPoint = 0;
    int LeftTimeSecsNow = 0;  ///< 0 when they are full.
    int AlreadyBuyCount = 0;
    float LastRefreshTime = 0;  ///< Of the report, in real seconds since the start.
};

void DescribeHeroRecords();

}  // namespace tarvex::data
