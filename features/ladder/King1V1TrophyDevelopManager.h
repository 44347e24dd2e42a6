#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"

namespace King1V1TrophyDevelopManager {

struct Cup {
  int64_t m_stage = 0;
  int64_t m_chara = 0;  // its grade
};
inline const Cup* GetCupInfoIndex(int64_t /*cup*/) { return notBuilt(); }
inline bool CheckIsShowRepeatWindow(int64_t /*itemId*/) { return notBuilt(); }  // the trophy has it already
inline std::string CupName(int64_t /*cup*/) { return notBuilt(); }
inline std::string GetStr(int64_t /*index*/) { return notBuilt(); }
inline int64_t GetLMatch1v1CupGradeUpShowID(int64_t /*cup*/, int64_t /*grade*/) { return notBuilt(); }
inline void SetIsShowActivePanel(bool) { notBuilt(); }

}  // namespace King1V1TrophyDevelopManager
