#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"
#include "core/str.h"

namespace HolyWingsManager {

inline bool IsHolyWing(int64_t /*rarity*/) { return notBuilt(); }
inline std::string GetWingLevelStr(int64_t level) { return str("Lv.", level); }
inline int64_t CurrWearHolyWing() { return notBuilt(); }  // 0 without one

// Skills are learnt from books.
inline std::string GetStr(int64_t /*index*/, const std::string& /*argument*/) { return notBuilt(); }
inline std::string GetSkillNameByItemId(int64_t /*bookId*/) { return notBuilt(); }
inline int64_t GetSYSkillType(int64_t /*bookId*/) { return notBuilt(); }
inline void UpdateGetNewSkillRedPoint(int64_t /*skillType*/, bool /*isNew*/) { notBuilt(); }

}  // namespace HolyWingsManager
