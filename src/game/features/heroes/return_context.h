#pragma once

#include <optional>
#include <string>

#include "core/util/ref.h"

namespace tarvex::data {
class EquipsItemData;
class HeroData;
class YuanfenBuffConfig;
}  // namespace tarvex::data

namespace tarvex::game {

// What the hero screens note down when they send the player elsewhere, so that they can open again where they were.
// It outlives the forms, and scripts reach it as the forms' statics. Frame thread only.

/// Of the popup that tells where an item can be had.
struct HeroSoulAcquireContext {
    static HeroSoulAcquireContext& Instance();

    /// No equipment slot waits any more for the player to come back from the ways to get a piece.
    void ForgetEquipment();

    // The chain of screens that led to the popup.
    bool uiFromHeroSoulAcquire = false;
    bool uiFromPillage = false;
    bool uiFromRelationEquip = false;
    bool uiFromOrangeCompound = false;
    bool uiFromGenghuanRelationEquip = false;
    bool uiFromGenghuanOrangeCompound = false;
    bool uiFromRelationActive = false;
    bool uiFromRelationListActive = false;

    // What that chain was about.
    Ref<data::HeroData> herodata;
    Ref<data::EquipsItemData> equip, equipOrange;
    Ref<data::YuanfenBuffConfig> originBuffConfig;
    int activeLevel = 0;

    /// The item that an advance costs.
    std::string junlinItemName = "med3";
    /// The player has taken one of the popup's ways.
    bool needClose = false;
};

/// Of the hero's detail form.
struct HeroInfoContext {
    static HeroInfoContext& Instance();

    /// The tab that is shown, or that the next form opens on.
    int mCurrTab = 1;
    bool uiFromMedAcquire = false;
    bool uiFromTupoDanAcquire = false;
    /// The hero for whom the player went to fetch something.
    Ref<data::HeroData> herodataRecord;
};

/// Offers scripts a field of either context as a static of the class that is being described.
template <auto Field>
void ShareAsStatic(auto& type, const char* name) {
    [&]<class Context, class T>(T Context::*) {
        type.StaticProperty(
            name, [] { return Context::Instance().*Field; },
            [](T value) { Context::Instance().*Field = std::move(value); });
    }(Field);
}

/// A hero's page that was open when the player was led on to another screen. The screen on which it lay keeps it.
struct LeftHeroPage {
    Ref<data::HeroData> hero;
    bool isAtlas = false;
    int tab = 1;
};

/// Whether Back will return the player to the present screen. What closes meanwhile is to open again then, while what
/// the player closes is forgotten.
bool IsLeftToReturn();
void NoteLeftPage(LeftHeroPage page);
/// That of the present screen, if there is one. It counts once.
std::optional<LeftHeroPage> TakeLeftPage();

/// The tab of a hero's page to which the player is to come back from an errand, if he has one. Scripts may have set it.
std::optional<int> TabOfErrand();
/// For a player who is back in the main city.
void ClearReturnContext();

}  // namespace tarvex::game
