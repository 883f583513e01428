/*
 * Copies, prints, stores and describes the small records by which templates order something to
 * happen: an effect, a skill, a spell, a buff, a trigger, an item use, a summon or a forced move.
 * Larger templates hold them through Refs, and their Clone reaches the Clone methods here by way
 * of Unshare. Apart from SummonUnit, which holds a nested effect, the records add plain values, so
 * copying the fields is enough. Templates are referred to by id, and the marks in Describe say
 * which kind of template an id belongs to.
 */
#include "zone/model/templates/launch_records.h"

#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "zone/model/templates/absent_if_empty.h"
#include "zone/model/templates/buff_template.h"
#include "zone/model/templates/copying.h"
#include "zone/model/templates/item_template.h"
#include "zone/model/templates/marks.h"
#include "zone/model/templates/skill_template.h"
#include "zone/model/templates/spell_template.h"
#include "zone/model/templates/unit_info.h"
#include "zone/model/templates/unit_trigger_template.h"

namespace tarvex::zone {

Ref<LaunchEffect> LaunchEffect::Clone() const {
    // The fields of LaunchEffect are strings, numbers and flags, so there is nothing to unshare.
    // If a Ref is ever added, this needs an Unshare step as in SummonUnit::Clone.
    return CopyOf(*this);
}

std::string LaunchEffect::ToString() const {
    return FormatText("触发特效:{0}", Name);
}

// The four strings go through AbsentIfEmpty, while numbers and flags are listed bare. A new string
// should follow the same pattern.
TARVEX_EXTERNAL_FIELDS_AFTER(LaunchEffect, ISNData, wire::AbsentIfEmpty(Name), BindBody,
                             wire::AbsentIfEmpty(BindPartName), ScaleToBodySize, wire::AbsentIfEmpty(SoundName),
                             EarthQuakeMS, EarthQuakeXYZ, wire::AbsentIfEmpty(CameraAnimation), EffectTimeMS)

void LaunchEffect::Describe() {
    using T = LaunchEffect;
    // Name and SoundName are both marked as resource ids, each by the Mark right after it;
    // BindPartName and CameraAnimation are plain text.
    Class<T, ISNData>("VizireVA.Zone.LaunchEffect")
        .TypeId(0x4009)
        .Field("Name", &T::Name)
        .Mark(marks::ResourceID{})
        .Field("BindBody", &T::BindBody)
        .Field("BindPartName", &T::BindPartName)
        .Field("ScaleToBodySize", &T::ScaleToBodySize)
        .Field("SoundName", &T::SoundName)
        .Mark(marks::ResourceID{})
        .Field("EarthQuakeMS", &T::EarthQuakeMS)
        .Field("EarthQuakeXYZ", &T::EarthQuakeXYZ)
        .Field("CameraAnimation", &T::CameraAnimation)
        .Field("EffectTimeMS", &T::EffectTimeMS)
        .Method("Clone", &T::Clone);
}

Ref<LaunchSkill> LaunchSkill::Clone() const {
    // CopyOf builds the new object without arguments before assigning to it, so LaunchSkill must
    // keep its default constructor beside the one that takes an id. The same holds for the other
    // records here with an int constructor.
    return CopyOf(*this);
}

std::string LaunchSkill::ToString() const {
    return FormatText("触发技能:{0}", SkillID);
}

TARVEX_EXTERNAL_FIELDS_AFTER(LaunchSkill, ISNData, SkillID, Priority, AutoLaunch)

void LaunchSkill::Describe() {
    using T = LaunchSkill;
    // Constructor<int> matches the constructor that sets SkillID; Priority then stays 0 and
    // AutoLaunch stays true.
    Class<T, ISNData>("VizireVA.Zone.LaunchSkill")
        .TypeId(0x400A)
        .Constructor<int>()
        .Field("SkillID", &T::SkillID)
        .Mark(marks::TemplateID{TypeOf<SkillTemplate>()})
        .Field("Priority", &T::Priority)
        .Field("AutoLaunch", &T::AutoLaunch)
        .Method("Clone", &T::Clone);
}

Ref<LaunchSpell> LaunchSpell::Clone() const {
    return CopyOf(*this);
}

std::string LaunchSpell::ToString() const {
    // Count is the number of spells ordered, not the chance: with SpellID 5 and Count 3 the text
    // shows 5 and 3, and LaunchPercent is left out.
    return FormatText("触发法术:{0} 数量:{1}", SpellID, Count);
}

// This order is the stored one, so inserting or moving a field changes the layout of the data. It
// follows the declaration in the header at present.
TARVEX_EXTERNAL_FIELDS_AFTER(LaunchSpell, ISNData, SpellID, LaunchPercent, PType, Count, Angle, StartAngle,
                             FromUnitBody, LaunchSpellHeight, LaunchSpellRadius, ChainLevel)

void LaunchSpell::Describe() {
    using T = LaunchSpell;
    // The names are paired with the enumerators by hand, so a new PosType needs an entry here.
    // Values count up from 0, which makes POS_TYPE_FAN 3; inserting an enumerator before it would
    // shift it to 4.
    Enum<PosType>("VizireVA.Zone.LaunchSpell+PosType",
                  {{"POS_TYPE_DEFAULT_SINGLE", PosType::POS_TYPE_DEFAULT_SINGLE},
                   {"POS_TYPE_RANDOM_FOR_SPELL", PosType::POS_TYPE_RANDOM_FOR_SPELL},
                   {"POS_TYPE_CYCLE", PosType::POS_TYPE_CYCLE},
                   {"POS_TYPE_FAN", PosType::POS_TYPE_FAN},
                   {"POS_TYPE_RANDOM_DIRECTION", PosType::POS_TYPE_RANDOM_DIRECTION}});
    Class<T, ISNData>("VizireVA.Zone.LaunchSpell")
        .TypeId(0x400B)
        .Field("SpellID", &T::SpellID)
        .Mark(marks::TemplateID{TypeOf<SpellTemplate>()})
        .Field("LaunchPercent", &T::LaunchPercent)
        .Field("PType", &T::PType)
        .Field("Count", &T::Count)
        .Field("Angle", &T::Angle)
        .Field("StartAngle", &T::StartAngle)
        .Field("FromUnitBody", &T::FromUnitBody)
        .Field("LaunchSpellHeight", &T::LaunchSpellHeight)
        .Field("LaunchSpellRadius", &T::LaunchSpellRadius)
        .Field("ChainLevel", &T::ChainLevel)
        .Method("Clone", &T::Clone);
}

Ref<LaunchBuff> LaunchBuff::Clone() const {
    // The buff is held as a number, so the copy names the same BuffTemplate and the template
    // itself is not cloned.
    return CopyOf(*this);
}

std::string LaunchBuff::ToString() const {
    return FormatText("触发BUFF:{0}", BuffID);
}

TARVEX_EXTERNAL_FIELDS_AFTER(LaunchBuff, ISNData, BuffID, LaunchPercent)

void LaunchBuff::Describe() {
    using T = LaunchBuff;
    // A LaunchBuff made from an id alone keeps LaunchPercent at 100, so the buff is applied
    // without a roll against it failing.
    Class<T, ISNData>("VizireVA.Zone.LaunchBuff")
        .TypeId(0x400C)
        .Constructor<int>()
        .Field("BuffID", &T::BuffID)
        .Mark(marks::TemplateID{TypeOf<BuffTemplate>()})
        .Field("LaunchPercent", &T::LaunchPercent)
        .Method("Clone", &T::Clone);
}

Ref<LaunchTrigger> LaunchTrigger::Clone() const {
    return CopyOf(*this);
}

std::string LaunchTrigger::ToString() const {
    return FormatText("单位触发:{0}", TriggerTemplateID);
}

TARVEX_EXTERNAL_FIELDS_AFTER(LaunchTrigger, ISNData, TriggerTemplateID, Active)

void LaunchTrigger::Describe() {
    using T = LaunchTrigger;
    // A LaunchTrigger made from an id alone has Active set, so it is armed from the start.
    Class<T, ISNData>("VizireVA.Zone.LaunchTrigger")
        .TypeId(0x4011)
        .Constructor<int>()
        .Field("TriggerTemplateID", &T::TriggerTemplateID)
        .Mark(marks::TemplateID{TypeOf<UnitTriggerTemplate>()})
        .Field("Active", &T::Active)
        .Method("Clone", &T::Clone);
}

Ref<UseItem> UseItem::Clone() const {
    return CopyOf(*this);
}

std::string UseItem::ToString() const {
    return FormatText("使用道具:{0}", ItemTemplateID);
}

TARVEX_EXTERNAL_FIELDS_AFTER(UseItem, ISNData, ItemTemplateID)

void UseItem::Describe() {
    using T = UseItem;
    Class<T, ISNData>("VizireVA.Zone.UseItem")
        .TypeId(0x4012)
        .Constructor<int>()
        .Field("ItemTemplateID", &T::ItemTemplateID)
        .Mark(marks::TemplateID{TypeOf<ItemTemplate>()})
        .Method("Clone", &T::Clone);
}

Ref<SummonUnit> SummonUnit::Clone() const {
    auto copy = CopyOf(*this);
    // Effect is the one nested record among these classes. Without this step the copy and the
    // source would play one shared LaunchEffect, and a change to it would show in both. A summon
    // without an effect keeps its null.
    Unshare(copy->Effect);
    return copy;
}

std::string SummonUnit::ToString() const {
    return FormatText("召唤单位:{0} 数量:{1}", UnitTemplateID, Count);
}

TARVEX_EXTERNAL_FIELDS_AFTER(SummonUnit, ISNData, UnitTemplateID, UnitLevel, Count, Effect)

void SummonUnit::Describe() {
    using T = SummonUnit;
    // The id refers to a UnitInfo, although the field is called UnitTemplateID. UnitLevel has a
    // mark of its own, TemplateLevel, and stands next to the id it goes with.
    Class<T, ISNData>("VizireVA.Zone.SummonUnit")
        .TypeId(0x400D)
        .Constructor<int>()
        .Field("UnitTemplateID", &T::UnitTemplateID)
        .Mark(marks::TemplateID{TypeOf<UnitInfo>()})
        .Field("UnitLevel", &T::UnitLevel)
        .Mark(marks::TemplateLevel{})
        .Field("Count", &T::Count)
        .Field("Effect", &T::Effect)
        .Method("Clone", &T::Clone);
}

Ref<StartMove> StartMove::Clone() const {
    return CopyOf(*this);
}

std::string StartMove::ToString() const {
    // The two numbers use different time units: speed is per second, duration in milliseconds. The
    // defaults 10 and 500 mean a distance of 10 x 0.5 = 5 while SpeedAdd, SpeedAcc and ArgsFactor
    // are 0. For a knock-up the duration shown is not the real one, as the move ends on landing.
    return FormatText("移动速度:{0}(每秒) 持续:{1}(毫秒)", SpeedSEC, KeepTimeMS);
}

TARVEX_EXTERNAL_FIELDS_AFTER(StartMove, ISNData, SpeedSEC, SpeedAdd, SpeedAcc, ZSpeedSEC, ZLimit, Direction,
                             RotateSpeedSEC, KeepTimeMS, ArgsFactor)

void StartMove::Describe() {
    using T = StartMove;
    Class<T, ISNData>("VizireVA.Zone.StartMove")
        .TypeId(0x400E)
        .Field("SpeedSEC", &T::SpeedSEC)
        .Field("SpeedAdd", &T::SpeedAdd)
        .Field("SpeedAcc", &T::SpeedAcc)
        .Field("ZSpeedSEC", &T::ZSpeedSEC)
        .Field("ZLimit", &T::ZLimit)
        .Field("Direction", &T::Direction)
        .Field("RotateSpeedSEC", &T::RotateSpeedSEC)
        .Field("KeepTimeMS", &T::KeepTimeMS)
        .Field("ArgsFactor", &T::ArgsFactor)
        .Method("Clone", &T::Clone);
}

}  // namespace tarvex::zone
