#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/reflection/value.h"

namespace tarvex::data {
class EquipsItemData;
class HeroData;
class YuanfenBuffConfig;
}  // namespace tarvex::data
namespace tarvex::lua {
class LuaFunction;
}

namespace tarvex::ui {

class Image;
class UECanvas;

/// The services of `UIUtils` that concern the player: the head setting, fates, equipment and requests about items.
/// Frame thread only.
class PlayerUtils {
public:
    using Equipment = std::vector<Ref<data::EquipsItemData>>;
    using Callback = Ref<lua::LuaFunction>;

    enum ItemKind { kProps, kFormationBuff, kEquipment };

    static void Describe();

    // The head setting, "image~border"
    static std::array<std::optional<std::string>, 2> GetMineHeadImgBorder();
    /// None, or a blank image, keeps that half. The server is not told.
    static void SetMineHeadImgBorder(const std::optional<std::string>& img, const std::optional<std::string>& border);
    /// Replaces the canvas's children with the player's head, which the scripts draw.
    static void setHeadImg96(const Ref<UECanvas>& cavRoleHead);
    static Ref<Image> RoleHeadBorder(int vip);

    // Fates
    static int GetRelationLevel(const Ref<data::YuanfenBuffConfig>& config, const Ref<data::HeroData>& heroData);
    /// Whether the fate is active through that partner, or the higher level that the hero has reached through any.
    static bool isActiveRelations(const Ref<data::HeroData>& hero, const Ref<data::YuanfenBuffConfig>& yuanfenConfig,
                                  int classNum);

    // The player's equipment, as each screen lists it
    /// For smelting: the worst first.
    static Equipment SortRonglianList();
    /// What can gain a star: the worn pieces first, then by falling quality.
    static Equipment SortShengxingList();
    /// What can be fed to a piece of that quality: the worst first.
    static Equipment SortShengxingConsumeList(int quality);
    /// What can join a suit: the worn pieces first, then the strongest.
    static Equipment SortTaozhuanghuaList();

    /// An `ItemKind`; whatever is no item counts as props.
    static int GetItemType(const Value& obj);
    /// Shows an item that somebody has linked in the chat.
    static void ShowEquipInfo(int itemType, const std::string& id, const std::string& templateId);

    // Requests. A failure goes to the session, and the callback is not called.
    /// The callbacks run as the duel hides the screen and shows it again.
    static void challenge(const std::string& heroId, const Callback& callbackInvisilbel,
                          const Callback& callbackVisible);
    /// `spliter` is a regular expression that parts the ids in `consume`.
    static void ReqStar(const std::string& equipId, const std::string& consume, const std::string& spliter,
                        const Callback& callback);
    static void ReqSmelt(const std::string& equipId, const Callback& callback);
    static void ReqSale(const std::string& itemId, int count, const Callback& callback);
    static void UseItem(const std::string& itemId, int num, const Callback& func);
};

}  // namespace tarvex::ui
