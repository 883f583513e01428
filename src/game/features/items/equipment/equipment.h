#pragma once

// Scripts make these screens, so their classes are private to their source files, which describe them.
namespace tarvex::game {

void DescribeEquipViewUI();
void DescribeStrengthening();
void DescribeReforging();
/// `EquipXiangqing` and `EquipRelationDetail`.
void DescribeEquipDetails();
void DescribeSuitPanel();
void DescribeRecruitEquipInfoUI();

}  // namespace tarvex::game
