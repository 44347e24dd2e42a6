#include "core/notBuilt.h"
#include "manager/DragonGodPanelManager.h"

namespace DragonGodPanelManager {

bool CheckNewWeaponRedPoint(int64_t /*god*/) { return notBuilt(); }
Raise nextHoly(int64_t /*god*/, int64_t /*place*/) { return notBuilt(); }
Raise nextHolySkill(int64_t /*god*/, int64_t /*places*/) { return notBuilt(); }
void RegGear() { notBuilt(); }
void UnRegGear() { notBuilt(); }

void CheckDragonGodWeaponUseJump(const msg::BagItemRecord& /*weapon*/, Callback<> /*leave*/) { notBuilt(); }

void OpenDragonGodEquipPanel(int64_t /*id*/, Callback<> /*back*/, bool /*raises*/, Callback<> /*opened*/) {
  notBuilt();
}
void OpenDragonsCardPanel(int64_t /*id*/, int64_t /*kind*/, int64_t /*piece*/, int64_t /*count*/) {
  notBuilt();
}

}  // namespace DragonGodPanelManager
