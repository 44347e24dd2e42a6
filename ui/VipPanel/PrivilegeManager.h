#pragma once
#include <cstdint>

#include "core/notBuilt.h"

// Privileges of those who recharge.
namespace PrivilegeManager {

inline bool IsPrivilegeOpenFunc(int64_t /*id*/) { return notBuilt(); }    // it can be had
inline bool IsActivePrivilegeById(int64_t /*id*/) { return notBuilt(); }  // the player has it
inline int64_t GetJumpId(int64_t /*id*/) { return notBuilt(); }           // to where it is told of

}  // namespace PrivilegeManager
