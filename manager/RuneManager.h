#pragma once
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/Seals.h"

// Runes.
namespace RuneManager {

inline bool CheckMainMenuRedPoint() { return notBuilt(); }

inline const List<msg::Seal>& ReturnAllRuneData() { return notBuilt(); }              // in store
inline const List<msg::Seal>& ReturnAllEquipRuneData() { return notBuilt(); }         // worn
inline bool CheckIsHaveAndNotStrengthenByUid(int64_t /*uid*/) { return notBuilt(); }  // in store, as it came

inline void OpenMainPanel(int64_t /*page*/ = 1, Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace RuneManager
