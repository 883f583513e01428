// What a tap on a row of the list of equipment does.

#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/table_literal.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/heroes/heroes.h"
#include "game/features/items/equipment/equip_genghuan_list.h"
#include "game/navigation/tutorial_steps.h"
#include "game/session/services/hero_session.h"
#include "game/session/services/trade_sessions.h"
#include "game/toolkit/forms/form_base.h"
#include "game/toolkit/player/player_utils.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::game {
namespace {

constexpr const char* kFateStep = "GUIDE_INDEX_YUANFEN_EQUIP";

/// Moves a piece to a hero, from whoever wore it and in place of what the hero wore.
void HandOver(const Piece& piece, data::HeroData& hero) {
    const auto slot = static_cast<size_t>(piece->positionInt());
    if (const auto wearer = data::CurrentRole().GetHeroByTemplateId(piece->heroID)) wearer->equips[slot] = nullptr;
    if (const Piece& worn = hero.equips[slot]) worn->heroID = 0;
    hero.Wear(piece);
}

/// The row of the level that the hero has reached, if that is one of the first three.
Ref<data::YuanfenBuffConfig> FateReached(Ref<data::YuanfenBuffConfig> fate, const Ref<data::HeroData>& hero) {
    constexpr int kHighestLevel = 3;
    const int level = ui::PlayerUtils::GetRelationLevel(fate, hero);
    if (level < 1 || level > kHighestLevel) return {};
    for (int i = 1; i < level && fate; ++i) {
        fate = data::GameConfigManager::Instance().yuanfenConfig->map_yuanfen.Get(fate->Next);
    }
    return fate;
}

/// Empty when the reply does not name it.
std::string ComposedId(const std::string& reply) {
    std::string id;
    CatchAndLog("Reading a composed piece", [&] { id = data::TableLiteral::Parse(reply)->GetText("itemId"); });
    return id;
}

}  // namespace

void EquipGengHuanList::OnRowClick(const Piece& piece, const Ref<DisplayNode>& button) {
    PlayInterfaceSound("ui_anniu");
    if (!IsPreview(piece)) return heroEquip(piece, button);
    if (piece->equipsConfig->qColorId >= kCompoundQuality) return ShowCompound(piece);
    HasFragments(*piece->equipsConfig) ? Compose(piece->equipsConfig) : ShowWaysToGet(piece);
}

void EquipGengHuanList::heroEquip(const Piece& piece, const Ref<DisplayNode>& button) {
    if (piece->heroID == heroData_->heroConfig->ID) return ui::Toast(EQUIP, "equip_is_mine");
    CompleteStepIfDue("GUIDE_INDEX_SEE_HERO");
    CompleteFateStep(*piece->equipsConfig);

    const auto finish = [this, button] {
        const ClickHandler onSuccess = successHandler_;
        Close();
        Tell(onSuccess, button);
        PlayInterfaceSound("ui_chuanzhuangbei");
    };
    rpc::HeroSession::SetHeroEquip(heroData_->heroView->id, piece->equipView->id,
                                   OnReply([piece, hero = heroData_] { HandOver(piece, *hero); }, finish));
}

/// The tutorial's step about fates is done once the hero is given the piece that one of them asks for.
void EquipGengHuanList::CompleteFateStep(const data::EquipConfig& row) const {
    const bool isShown = ui::UETutoialSystem::GetInstance().GuidingIndex == ui::GuidingIndexType::GUIDING_YUANFEN;
    if (!isShown || !IsStepDue(kFateStep)) return;
    const auto fates =
        data::GameConfigManager::Instance().yuanfenConfig->GetYuanfenByYuanfenID(heroData_->heroConfig->Relationship);
    const auto asksForIt = [&](const auto& fate) {
        const auto reached = FateReached(fate, heroData_);
        return reached && reached->Class1 == row.ID;
    };
    if (fates && std::ranges::any_of(*fates, asksForIt)) CompleteStepIfDue(kFateStep);
}

// ---- Pieces that the player lacks ----

void EquipGengHuanList::ShowWaysToGet(const Piece& preview) {
    HeroSoulAcquireContext& way = HeroSoulAcquireContext::Instance();
    way.uiFromOrangeCompound = way.uiFromGenghuanOrangeCompound = way.uiFromHeroSoulAcquire = false;
    (putOn_ ? way.uiFromRelationEquip : way.uiFromGenghuanRelationEquip) = true;
    way.equip = preview;
    way.herodata = heroData_;

    const data::EquipConfig& row = *preview->equipsConfig;
    const auto fragment = row.qColorId > 1 ? PropsTables().GetPropsTemplateByPropValue(row.ID) : nullptr;
    Adopt(OpenWaysToGet(row.ID, fragment ? fragment->ItemID : row.ID, FragmentsHeld(row), row.pieceCount));
}

void EquipGengHuanList::ShowCompound(const Piece& preview) {
    HeroSoulAcquireContext& way = HeroSoulAcquireContext::Instance();
    way.uiFromHeroSoulAcquire = way.uiFromRelationEquip = way.uiFromGenghuanRelationEquip = false;
    (putOn_ ? way.uiFromOrangeCompound : way.uiFromGenghuanOrangeCompound) = true;
    way.equip = way.equipOrange = preview;
    way.herodata = heroData_;

    const auto screen = ui::Script::Module("script.State.StatePillage.CompoundYellowEquip");
    Adopt(screen.CallOnNewWithList("Show", preview, true), [this] { SetVisible(true); });
    if (IsLeftToReturn()) way.ForgetEquipment();  // It is a screen of its own, to which Back must not lead.
}

/// The push that brings the piece also puts it in its row.
void EquipGengHuanList::Compose(const Ref<data::EquipConfig>& row) {
    const auto announce = [this, row](const std::string& reply) {
        constexpr int kEquipment = 1;
        const std::string text = ReplaceAll(Msg(PILLAGE, "p_tip_1"), "%s", row->Name);
        const auto popup = ui::Script::Module("script.State.StatePillage.PopWindowItemUI");
        Adopt(popup.CallOnNewWithList("Show4Charp", kEquipment, row, text, ComposedId(reply)),
              [this] { OnEquipChange(); });
    };
    rpc::PillageSession::Compose(row->ID, WhileOpen(announce), [] {});
}

}  // namespace tarvex::game
