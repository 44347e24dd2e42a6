#pragma once
#include <cstdint>

#include "CommonClass/GrownNotice.h"
#include "CommonClass/Screen.h"
#include "Config/Table.h"
#include "core/notBuilt.h"
#include "manager/GetIconSprite.h"
#include "manager/Growth/SkillSlots.h"

// How far a horcrux has come: by pages, their points, and the levels of a point.
struct Horcrux {
  int64_t m_cfgId = 0;
  int64_t m_order = 1, m_point = 1, m_level = 0;  // the order is the page
  int64_t m_maxOrder = 25, m_maxPoint = 13, m_maxLevel = 5;
  bool m_isHave = false;
};

namespace HorcruxManager {

inline void CheckHaveSkillCanOpenRedPoint() { notBuilt(); }
inline void RefreshMainMenuRedPoint() { notBuilt(); }
inline void RefreshPilRedPoint() { notBuilt(); }

inline Found<Horcrux> GetHorcruxDataByCfgId(int64_t /*id*/) { return notBuilt(); }
inline bool IsFullLevel(const Horcrux&) { return notBuilt(); }

inline const List<SkillSlot>& EquipSkillData() { return notBuilt(); }  // the places for their skills

inline void OpenHorcruxGetGoodsPanel(const List<ItemCellData>& /*gains*/, Callback<> /*closed*/ = {}) {
  notBuilt();
}

// A skill was learnt or raised.
inline const Screen<GrownNotice> HorcruxSkillGetPanel{
    .path = GrownNotice::screen, .name = "HorcruxSkillGetPanel", .chain = 300, .layer = 2, .later = true};
inline const Screen<GrownNotice> HorcruxSkillUpPanel{
    .path = GrownNotice::screen, .name = "HorcruxSkillUpPanel", .chain = 300, .layer = 2, .later = true};

}  // namespace HorcruxManager
