#pragma once
#include <cstdint>

#include "host/Callback.h"
#include "host/Node.h"

// Privileges of those who recharge. None is sold yet.
namespace layer::PrivilegeManager {

inline bool isAvailable(int64_t /*id*/) { return false; }  // it can be had
inline bool isOwned(int64_t /*id*/) { return false; }      // the player has it
inline int64_t jumpOf(int64_t /*id*/) { return 0; }        // to where it is told of

// What a privilege would add to a screen, with the way to it.
inline void showBenefit(Node /*holder*/, int64_t /*id*/, Callback<> /*leave*/, Callback<> /*back*/) {}

}  // namespace layer::PrivilegeManager
