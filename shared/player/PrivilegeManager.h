#pragma once
#include <cstdint>

#include "host/Callback.h"
#include "host/Node.h"

// Privileges that players can buy. None is sold yet, so nothing here does anything.
namespace layer::PrivilegeManager {

inline bool isAvailable(int64_t /*id*/) { return false; }  // it can be had
inline bool isOwned(int64_t /*id*/) { return false; }      // the player has it
inline int64_t jumpOf(int64_t /*id*/) { return 0; }        // the jump to the screen that sells it

// Shows what a privilege would add to a screen, and leads to where it is sold.
inline void showBenefit(Node /*holder*/, int64_t /*id*/, Callback<> /*leave*/, Callback<> /*back*/) {}

}  // namespace layer::PrivilegeManager
