#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Screens.h"
#include "schema/CPDateManager.h"

// The love tasks between an engagement and the wedding, in three steps.
namespace ProposeAllLifeManager {

inline void SetLoveTaskStepChache(int64_t /*step*/) { notBuilt(); }  // 0 to 3: the last finished one
inline bool hadPanelOpened() {  // one of its screens, or the question of the wedding features
  using ScriptCallHost::UIIsOpenByName;
  return UIIsOpenByName("ProposeAllLife") || UIIsOpenByName("ProposeAllLifeTask") ||
         UIIsOpenByName("RedConfirmUI");
}
inline bool bAllLifeTaskOver(int64_t /*step*/) { return notBuilt(); }
inline bool PlayCinematicIng() { return notBuilt(); }

inline void openProposeAllLifePanel() { notBuilt(); }
inline void openProposeAllLifeTaskPanel(int64_t /*step*/) { notBuilt(); }
inline void receiveWeddingCall(const msg::GS2U_GenInviteNotice&) { notBuilt(); }  // the partner waits there

}  // namespace ProposeAllLifeManager
