/*
 * Maps quality colours and advancement levels to texts, colours and image names. Three sources
 * feed it: the `qualitymap` rows that `Load` puts into `configs`, the constant arrays below, and
 * the hero and advancement tables reached through `GameConfigManager`. Lookups by level either
 * find the colour first and go on as lookups by colour, or search `kPlusLevels` directly. The
 * methods that return an image work out a name and leave the loading to `LoaderUtils`. A hero's
 * frame is settled in `GetQualityPlusName`, which tries the break level before the advancement.
 */
#include "game/data/tables/quality_map.h"

#include "app/assets/loader_utils.h"
#include "app/util/html_text.h"
#include "core/text/number_text.h"
#include "game/data/constants.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/level_up_tables.h"
#include "ui/core/graphics/image.h"

namespace tarvex::data {

namespace {

using protocol::QualityColor;

// By quality colour
constexpr std::array kFrames = {"ui_guanka_huisekuang", "ui_guanka_lvsekuang", "ui_guanka_lansekuang",
                                "ui_guanka_zisekuang", "ui_guanka_chengsekuang"};
// The position is the colour's number, so the order of these arrays must follow the enum.
constexpr std::array kVipBadges = {"ui_common_zhugongbai", "ui_common_zhugonglv", "ui_common_zhugonglan",
                                   "ui_common_zhugongzi", "ui_common_zhugongcheng"};
// Has four entries where its neighbours have five, so colour 4 gets the first one through the
// fallback in `GetItemNumImage`.
constexpr std::array kPatterns = {"ui_touxiang_huawenhuang", "ui_touxiang_huawenlv", "ui_touxiang_huawenlan",
                                  "ui_touxiang_huawenzi"};
// Red, green, blue, alpha. These are separate from `ColorValue` in the table, so a change there
// does not reach `GetQualityColor`.
constexpr std::array<ByteColor, 5> kTextColors = {
    {{255, 255, 255, 255}, {60, 255, 0, 255}, {1, 222, 255, 255}, {246, 1, 255, 255}, {255, 187, 4, 255}}};
constexpr ByteColor kUnknownTextColor = {163, 163, 163, 255};

/// By break level, from 1.
constexpr std::array kBreakSuffixes = {"_zhen", "_gui", "_sheng", "_mo", "_shen"};

/// The quality levels that lie above the first of their colour.
struct PlusLevel {
    // A level of advancement, not a colour.
    int level;
    // Never null, since it is turned into a `std::string`; "" stands for no sprite.
    const char* sprite;
    // Null when the level has no image of its own.
    const char* image;
};
// Levels 3, 6 and 10 are absent because each is the first of its colour. Levels 14 and 15 keep the
// sprite of 13 but have no image. The search compares `level`, so the order of the rows does not
// matter.
constexpr PlusLevel kPlusLevels[] = {
    {2, "green_1", "ui_guanka_lvsekuang_jia1"},
    {4, "blue_1", "ui_guanka_lansekuang_jia1"},
    {5, "blue_2", "ui_guanka_lansekuang_jia2"},
    {7, "purple_1", "ui_guanka_zisekuang_jia1"},
    {8, "purple_2", "ui_guanka_zisekuang_jia2"},
    {9, "purple_3", "ui_guanka_zisekuang_jia3"},
    {11, "orange_1", "ui_guanka_chengsekuang_jia1"},
    {12, "orange_2", "ui_guanka_chengsekuang_jia2"},
    {13, "orange_3", "ui_guanka_chengsekuang_jia3"},
    {14, "orange_3", nullptr},
    {15, "orange_3", nullptr},
};

// An unlisted level yields a filler with an empty sprite and a null image, so callers need no
// check of whether it was found.
PlusLevel PlusLevelOf(int level) {
    const auto* found = std::ranges::find(kPlusLevels, level, &PlusLevel::level);
    return found == std::end(kPlusLevels) ? PlusLevel{level, "", nullptr} : *found;
}

constexpr int Number(QualityColor color) {
    return static_cast<int>(color);
}

Ref<ui::Image> CommonImage(const std::string& name) {
    return app::LoaderUtils::LoadImage(Constants::PATH_COMMON, name);
}

}  // namespace

QualityMapConfigManager& QualityMapConfigManager::Instance() {
    // The object belongs to `GameConfigManager`, which must have created it before this is called.
    return *GameConfigManager::Instance().qualityMapConfig;
}

void QualityMapConfigManager::Load() {
    // Puts rows into `configs` without clearing it, so a second call does not drop a row that has
    // since left the table.
    for (const auto& row : QueryRows<QualityMapConfig>("select * from qualitymap"))
        configs.Put(static_cast<QualityColor>(row->qID), row);
}

std::string QualityMapConfigManager::GetQualityShowText(QualityColor quality) const {
    const auto row = configs.Get(quality);
    return row ? row->ShowTxt : "";
}

uint32_t QualityMapConfigManager::GetQualityColorRGBA(QualityColor quality) const {
    const auto row = configs.Get(quality);
    // The parser runs even without a row, so the fallback colour is decided there.
    // `GetQualityColorARGBHex` returns before parsing instead.
    return app::HtmlText::ParseColorRGBAFromHtml(row ? row->ColorValue : "");
}

std::string QualityMapConfigManager::GetQualityColorARGBHex(QualityColor quality) const {
    const auto row = configs.Get(quality);
    return row ? app::HtmlText::ParseColorHexARGBFromHtml(row->ColorValue) : "";
}

ByteColor QualityMapConfigManager::GetQualityColor(QualityColor quality) const {
    // Colour 2 gives {1, 222, 255, 255}; colour 5 is past the end and gives the grey.
    return ElementOr(kTextColors, Number(quality), kUnknownTextColor);
}

std::string QualityMapConfigManager::GetImageNameByQuality(QualityColor q) const {
    return ElementOr(kFrames, Number(q), kFrames.front());
}

std::string QualityMapConfigManager::GetQualityColorName(int qualityColor) const {
    // The empty fallback lets a caller tell an unknown colour from a real one, which
    // `GetImageNameByQuality` does not.
    return ElementOr(kFrames, qualityColor, "");
}

Ref<ui::Image> QualityMapConfigManager::GetImageByQuality(QualityColor q) const {
    return CommonImage(GetImageNameByQuality(q));
}

std::string QualityMapConfigManager::GetVIPQuality(QualityColor color) const {
    return ElementOr(kVipBadges, Number(color), kVipBadges.front());
}

Ref<ui::Image> QualityMapConfigManager::GetItemNumImage(int color, int /*qLevel*/, int /*breakLevel*/) const {
    // Only the colour counts; the two levels are accepted and ignored. The image comes from
    // `PATH_COMMON_TV`, not from the folder that `CommonImage` uses.
    return app::LoaderUtils::LoadImage(Constants::PATH_COMMON_TV, ElementOr(kPatterns, color, kPatterns.front()));
}

QualityColor QualityMapConfigManager::GetQualityColorByQLevel(int qlevel) const {
    LevelUpConfigManager& advancement = *GameConfigManager::Instance().levelUpConfig;
    // `list_levelups` is a plain field, so it has to be loaded before it is searched.
    advancement.LoadLevelUpConfigs();
    const auto row = FirstWhere(advancement.list_levelups, &LevelUpConfig::QLevel, qlevel);
    // A level that the table lacks counts as silver, and so gets the silver frame in the lookups
    // by level.
    return row ? static_cast<QualityColor>(row->ColorId) : QualityColor::Silver;
}

std::string QualityMapConfigManager::GetQualityAdvanceSpriteName(int qlevel) const {
    // Level 7 gives "purple_1"; level 6, the first purple one, gives an empty name.
    return PlusLevelOf(qlevel).sprite;
}

Ref<ui::Image> QualityMapConfigManager::GetQualityPlusImageByQLevel(int qlevel) const {
    const char* name = PlusLevelOf(qlevel).image;
    // Without a name nothing is loaded. That covers levels 14 and 15 as well as the unlisted ones.
    return name ? CommonImage(name) : nullptr;
}

std::optional<std::string> QualityMapConfigManager::GetBreakLevelName(int quality, int breakLevel) const {
    // Only violet and orange have break levels. For other colours `nullopt` sends
    // `GetQualityPlusName` on to the advancement.
    const bool canBreak = quality == Number(QualityColor::Violet) || quality == Number(QualityColor::Orange);
    if (!canBreak || breakLevel < 1) return std::nullopt;
    // Break levels count from 1 and the array from 0: orange at 2 gives
    // "ui_guanka_chengsekuang_gui". Above 5 the suffix is empty, and the plain frame name is
    // returned, not `nullopt`.
    return GetQualityColorName(quality) + ElementOr(kBreakSuffixes, breakLevel - 1, "");
}

std::string QualityMapConfigManager::GetQualityPlusName(int quality, int qualityLevel, int breakLevel) const {
    // A break level wins, and `qualityLevel` then plays no part.
    if (const auto name = GetBreakLevelName(quality, breakLevel)) return *name;
    // Silver has no such frame, and borrows the orange one as unknown colours do.
    const std::string frame =
        quality == Number(QualityColor::Silver) ? kFrames.back() : ElementOr(kFrames, quality, kFrames.back());
    // Only the first cost row is used, for its `BorderId`.
    const auto costs = GameConfigManager::Instance().heroConfig->GetLevelUpConsumeConfigByQLevel(qualityLevel);
    // `BorderId` counts from 0 and the image names from 1: blue with a `BorderId` of 1 gives
    // "ui_guanka_lansekuang_jia2". Without a cost row the name ends in "_jia".
    return frame + "_jia" + (costs.empty() ? "" : NumberText(costs.front()->BorderId + 1));
}

Ref<ui::Image> QualityMapConfigManager::GetPlusImage(int color, int qLevel, int breakLevel) const {
    return CommonImage(GetQualityPlusName(color, qLevel, breakLevel));
}

void QualityMapConfigManager::Describe() {
    using T = QualityMapConfigManager;
    // `GetQualityColor` returns this type, so it is described along with the manager.
    TARVEX_WITH_FIELDS(Class<ByteColor>("ByteColor"), ByteColor, r, g, b, a);
    TARVEX_ROW(QualityMapConfig, qID, ShowTxt, ColorValue);
    Class<T>("QualityMapConfigManager")
        .StaticProperty("Instance", &T::Instance)
        .Method("Load", &T::Load)
        .Method("GetQualityMapConfig", &T::GetQualityMapConfig)
        .Method("GetQualityShowText", &T::GetQualityShowText)
        .Method("GetQualityColorRGBA", &T::GetQualityColorRGBA)
        .Method("GetQualityColorARGBHex", &T::GetQualityColorARGBHex)
        .Method("GetQualityColor", &T::GetQualityColor)
        .Method("GetQualityColorByQLevel", &T::GetQualityColorByQLevel)
        .Method("GetQualityColorName", &T::GetQualityColorName)
        .Method("GetImageByQuality", &T::GetImageByQuality)
        .Method("GetImageByQualityLevel", &T::GetImageByQualityLevel)
        .Method("GetVIPQuality", &T::GetVIPQuality)
        .Method("GetItemNumImage", &T::GetItemNumImage)
        .Method("GetQualityAdvanceSpriteName", &T::GetQualityAdvanceSpriteName)
        .Method("GetQualityPlusImageByQLevel", &T::GetQualityPlusImageByQLevel)
        .Method("GetBreakLevelName", &T::GetBreakLevelName)
        .Method("GetQualityPlusName", &T::GetQualityPlusName)
        .Method("GetPlusImage", &T::GetPlusImage)
        // To scripts a colour is a number. So they cannot choose the overload for levels, and these twins are the same.
        .Method("GetImageNameByQuality", Overload<QualityColor>(&T::GetImageNameByQuality))
        .Method("GetQualityShowTextInt", &T::GetQualityShowText)
        .Method("GetQualityColorRGBAInt", &T::GetQualityColorRGBA)
        .Method("GetQualityColorARGBHexInt", &T::GetQualityColorARGBHex)
        .Method("GetQualityColorIntByQLevel", &T::GetQualityColorByQLevel)
        .Method("GetImageByQualityInt", &T::GetImageByQuality);
}

}  // namespace tarvex::data
