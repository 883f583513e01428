#pragma once

#include "game/features/heroes/detail/hero_info_page.h"

namespace tarvex::data {
class YuanfenBuffConfig;
}

namespace tarvex::ui {
class UEScrollPanEx;
}

namespace tarvex::game {

class SuiCongContent;
class YuanfenContent;

/// The page of the hero detail form that shows either a hero's relations, in two columns, or the hero's attendants.
class YuanfenUI final : public HeroInfoPage {
public:
    enum ContentType { TYPE_YUANFEN_CONTENT, TYPE_SUICONG_CONTENT };

    /// What the next page shows. It stays until it is set again.
    static void SetCurrentType(ContentType type);

    YuanfenUI(Ref<data::HeroData> shown, HeroInfoUI& form, bool atlas);

    void Close() override;

private:
    using Relation = Ref<data::YuanfenBuffConfig>;

    static constexpr int kColumns = 2;

    void ShowHero() override;
    void Refresh() override;
    void ShowHostHero();
    void ClearContent();
    /// Leaves the focus where it is if that is one of `stops` or an arrow.
    void KeepFocusAmong(const std::vector<std::string>& stops);

    // The relations
    void ShowRelations();
    void LinkRelationFocus();
    void OpenRelation(int index);
    void showYuanfenUpgrade(const Relation& relation);
    void ShowEquipmentHint();

    // The attendants
    void ShowAttendants();
    void LinkAttendantFocus();

    ContentType type_;
    Ref<ui::UEScrollPanEx> list_;
    std::vector<Relation> relations_;
    std::vector<Ref<YuanfenContent>> entries_;
    Ref<SuiCongContent> suiCongContent_;
};

}  // namespace tarvex::game
