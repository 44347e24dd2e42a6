#pragma once
#include <cstdint>

// What can be done to the equipment that is worn at a position now, and at any of them.
namespace layer::RedPointTips {

bool CheckEquipQiangHua(int64_t position);  // strengthening
bool CheckEquipGem1(int64_t position);      // a better gem for a hole
bool CheckEquipGem2(int64_t position);      // refining its gems
bool CheckEquipAddLevel(int64_t position);
bool CheckEquipWash(int64_t position);
bool CheckEquipSuit(int64_t position);

bool CheckEquipAllQiangHua();
bool CheckEquipAllGem1();
bool CheckEquipAllGem2();
bool CheckEquipAllGem();
bool CheckEquipAllAddLevel();
bool CheckEquipAllCheckWash();
bool CheckEquipAllCheckSuit();
bool CheckEquipAllCheckSuit_Ornament();
bool CheckElementStrenPanel();
bool CheckEqiup();  // any of these

// The player has seen that further levels may be lost there.
void ClearLoginRedPoint_AddProperty(int64_t position);

}  // namespace layer::RedPointTips
