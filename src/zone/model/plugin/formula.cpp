#include "zone/model/plugin/formula.h"

#include "core/reflection/describe.h"
#include "zone/model/templates/attack_prop.h"
#include "zone/sim/attack_source.h"

namespace tarvex::zone {

int IFormula::OnHit(InstanceUnit*, AttackSource& attack, InstanceUnit&) {
    return attack.Attack->Attack;
}

void IFormula::Describe() {
    Class<IFormula>("VizireVA.Zone.Instance.Formula.IFormula").Abstract();
}

}  // namespace tarvex::zone
