#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"
#include "host/Callback.h"

// Constellations, the guards in them and the star souls that are worn in them.
namespace XZManager {

inline bool IsMainMenuRedPoint() { return notBuilt(); }

// The highest order of star souls that any place takes in this season, at least 1.
inline int64_t GetXZMaxOrder() { return notBuilt(); }
inline std::string GetChaStr(int64_t /*quality*/) { return notBuilt(); }
inline std::string EquipTypeName(int64_t /*part*/) { return notBuilt(); }  // of the parts 1 to 10
inline std::string EquipAtkName(int64_t /*kind*/) { return notBuilt(); }   // 1 attack, 2 defence

// Tab 1 shows the constellation, 2 its guards; 0 is the first that is listed.
inline void OpenXZPanel(int64_t /*tab*/ = 0, int64_t /*id*/ = 0, Callback<> /*back*/ = {}) { notBuilt(); }
inline void CloseXZPanel() { notBuilt(); }

}  // namespace XZManager
