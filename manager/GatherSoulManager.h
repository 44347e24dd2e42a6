#pragma once
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/Seals.h"

// Souls.
namespace GatherSoulManager {

inline bool CheckMainMenuRedPoint() { return notBuilt(); }

inline const List<msg::Seal>& ReturnAllSoulData() { return notBuilt(); }              // in store
inline const List<msg::Seal>& ReturnAllEquipSoulData() { return notBuilt(); }         // worn
inline bool CheckIsHaveAndNotStrengthenByUid(int64_t /*uid*/) { return notBuilt(); }  // in store, as it came

inline void AutoResolve_EmailGet() { notBuilt(); }  // makes room for what a mail brings

inline void OpenMainPanel(int64_t /*page*/ = 1, Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace GatherSoulManager
