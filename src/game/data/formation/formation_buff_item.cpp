/*
 * Turns the server's item record into a view whose level and experience come out of a text
 * property, and pairs that view with its table row. Costs and worth are then sums over the level
 * tables of the row's quality, indexed by the view's level. Both `info` and `config` must
 * therefore be set before a sum is asked for.
 */
#include "game/data/formation/formation_buff_item.h"

#include "core/reflection/describe_members.h"
#include "game/data/table_literal.h"
#include "game/data/tables/formation_tables.h"

namespace tarvex::data {

// Members initialise in the order the class declares them, so `extendsProperty` must stay declared
// before the three that read from it.
FormationBuffView::FormationBuffView(const protocol::ItemView& view)
    : id(view.id),
      iType(view.iType),
      templateId(view.templateId),
      num(view.num),
      extendsProperty(TableLiteral::Parse(view.extendsProperty)),
      level(extendsProperty->GetByte("level")),
      exp(extendsProperty->GetInt("exp")),
      provideExp(extendsProperty->GetInt("provideExp")) {}

FormationBuffItem::FormationBuffItem(Ref<FormationBuffView> view)
    : info(std::move(view)), config(FormationConfigManager::Instance().GetFormationBuffByID(info->templateId)) {}

Ref<FormationBuffLevelUpConfig> FormationBuffItem::LevelUps() const {
    return FormationConfigManager::Instance().GetFormationBuffLevelUpConfig(config->qColorId);
}

int FormationBuffItem::GetProvideExp() const {
    const auto levelUps = LevelUps();
    int total = info->exp;
    // At level 3 with 40 experience this adds the entries for levels 1, 2 and 3 to the 40.
    for (int level = 1; level <= info->level; ++level) total += levelUps->LvExpParsed.At(level);
    return total;
}

int FormationBuffItem::GetNeedMoney() const {
    return LevelUps()->LvMoneyParsed.At(info->level);
}

int FormationBuffItem::GetNextLvNeedExp() const {
    return info->IsMaxLv() ? 0 : LevelUps()->LvExpParsed.At(info->level + 1);
}

int FormationBuffItem::GetNextLvNeedMoney() const {
    return info->IsMaxLv() ? 0 : LevelUps()->LvMoneyParsed.At(info->level + 1);
}

Ref<FormationBuffItem> FormationBuffItem::Clone() const {
    auto copy = MakeRef<FormationBuffItem>(*this);
    copy->info = MakeRef<FormationBuffView>(*info);
    // The numbers are already parsed out, so the copy does without the text. It still shares
    // `config` with the original.
    copy->info->extendsProperty = {};
    return copy;
}

void FormationBuffItem::Describe() {
    using T = FormationBuffItem;
    TARVEX_WITH_FIELDS(Class<FormationBuffView>("FormationBuffView"), FormationBuffView, id, iType, templateId, num,
                       level, exp, provideExp)
        .Constructor<Ref<protocol::ItemView>>()
        .Method("IsMaxLv", &FormationBuffView::IsMaxLv);
    // The extra parentheses keep the comma in `Class<T, Item>` from splitting the macro's
    // argument.
    TARVEX_WITH_FIELDS((Class<T, Item>("FormationBuffItem")), T, info, config)
    TARVEX_METHODS(T, GetProvideExp, GetNextLvNeedExp, GetNeedMoney, GetNextLvNeedMoney);
}

}  // namespace tarvex::data
