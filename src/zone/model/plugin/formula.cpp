/*
 * Registers the abstract rules interface with reflection under a fixed name.
 */
#include "zone/model/plugin/formula.h"

#include "core/reflection/describe.h"

namespace tarvex::zone {

void IFormula::Describe() {
    Class<IFormula>("VizireVA.Zone.Instance.Formula.IFormula").Abstract();
}

}  // namespace tarvex::zone
