#pragma once
#include "config/Table.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/AshuraManager.h"

// The ashura ground: some evenings all fight against all.
namespace AshuraManager {

inline void openPanel(Callback<> /*back*/ = {}) { notBuilt(); }
inline void RequestAshuraState() { notBuilt(); }                    // opens nothing
inline Found<msg::GS2U_AshuraState> state() { return notBuilt(); }  // none until it was asked for
inline void forget() { notBuilt(); }                                // what it was
inline void enter() { notBuilt(); }

}  // namespace AshuraManager
