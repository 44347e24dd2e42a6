/*
 * Inline entry points around a marriage proposal; each body goes straight to notBuilt(), and no
 * argument is read on the way.
 */
#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/CPDateManager.h"

namespace ProposeMarryManager {

inline void openPMPannelFromNpc() { notBuilt(); }
inline void openProposeMarryPannel(int64_t /*tab*/ = 1, Callback<> /*back*/ = {}) { notBuilt(); }
inline void showPMResultChancePanel(const msg::GS2U_GenInviteNotice&) { notBuilt(); }  // somebody proposes

}  // namespace ProposeMarryManager
