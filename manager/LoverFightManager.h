#pragma once
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "manager/SquardManager.h"
#include "schema/LoverFightManager.h"

// The fights between couples.
namespace LoverFightManager {

inline int64_t fightsLeft() { return notBuilt(); }
inline void OpenPanel(Callback<> /*back*/ = {}) { notBuilt(); }
inline void OpenResultPanel(const msg::CoupleFight&, bool /*isSettle*/) { notBuilt(); }

inline Found<SquardManager::Invited> inviteMsg() { return notBuilt(); }
inline void forgetInvitation() { notBuilt(); }  // it was answered

}  // namespace LoverFightManager
