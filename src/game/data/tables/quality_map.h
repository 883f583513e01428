#pragma once

#include <cstdint>
#include <optional>

#include "game/data/db/rows.h"
#include "game/protocol/enums.h"

namespace tarvex::ui {
class Image;
}

namespace tarvex::data {

struct ByteColor {
    uint8_t r = 0, g = 0, b = 0, a = 0;

    bool operator==(const ByteColor&) const = default;
};

class QualityMapConfig : public Object {
public:
    int qID = 0;  ///< The quality colour.
    std::string ShowTxt;
    std::string ColorValue;  ///< "#RRGGBB"
};

/// Turns a quality into what the screens draw. A quality *colour* is one of five; a quality *level* is how far a hero
/// has advanced, and the advancement table gives its colour. Images are empty when they are missing.
class QualityMapConfigManager : public Object {
public:
    using QualityColor = protocol::QualityColor;

    static QualityMapConfigManager& Instance();
    static void Describe();

    QualityMapConfigManager() { Load(); }
    void Load();

    // From the table. Without a row, texts are empty and the colour is white.
    Ref<QualityMapConfig> GetQualityMapConfig(QualityColor quality) const { return configs.Get(quality); }
    std::string GetQualityShowText(QualityColor quality) const;
    uint32_t GetQualityColorRGBA(QualityColor quality) const;
    std::string GetQualityColorARGBHex(QualityColor quality) const;

    // By colour
    ByteColor GetQualityColor(QualityColor quality) const;
    /// The frame. For an unknown colour the first gives the silver one, the second an empty name.
    std::string GetImageNameByQuality(QualityColor q) const;
    std::string GetQualityColorName(int qualityColor) const;
    Ref<ui::Image> GetImageByQuality(QualityColor q) const;
    std::string GetVIPQuality(QualityColor color) const;
    Ref<ui::Image> GetItemNumImage(int color, int qLevel, int breakLevel) const;

    // By level
    QualityColor GetQualityColorByQLevel(int qlevel) const;
    std::string GetImageNameByQuality(int qlevel) const {
        return GetImageNameByQuality(GetQualityColorByQLevel(qlevel));
    }
    Ref<ui::Image> GetImageByQualityLevel(int qlevel) const {
        return GetImageByQuality(GetQualityColorByQLevel(qlevel));
    }
    std::string GetQualityAdvanceSpriteName(int qlevel) const;
    Ref<ui::Image> GetQualityPlusImageByQLevel(int qlevel) const;

    // A hero's frame: that of its break level if it has one, otherwise that of its advancement.
    std::optional<std::string> GetBreakLevelName(int quality, int breakLevel) const;
    std::string GetQualityPlusName(int quality, int qualityLevel, int breakLevel) const;
    Ref<ui::Image> GetPlusImage(int color, int qLevel, int breakLevel) const;

    RowMap<QualityColor, QualityMapConfig> configs;
};

}  // namespace tarvex::data
