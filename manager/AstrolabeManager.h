#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

namespace AstrolabeManager {

inline bool ShowMainMenuRedPoint() { return notBuilt(); }
inline bool IsActiveByCfgId(int64_t /*id*/) { return notBuilt(); }  // all that the astrolabe requires is worn

// Of a piece that the player holds; 0 and false for any other.
inline int64_t GetAStrolabeEquipStrengthLevel(int64_t /*uid*/) { return notBuilt(); }
inline bool CheckIsHaveAndNotStrengthenByUid(int64_t /*uid*/) { return notBuilt(); }  // spare ones only

// The pages of the help-battle screen, and the screen that strengthens pieces.
inline void OpenAstrolabePanel(Callback<> /*back*/ = {}, int64_t /*page*/ = 1) { notBuilt(); }
inline void CloseAstrolabePanel() { notBuilt(); }
inline void JumpAstrolabeStrengthPanel(Callback<> /*back*/) { notBuilt(); }

}  // namespace AstrolabeManager
