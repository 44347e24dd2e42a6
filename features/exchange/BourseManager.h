#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// The market where players sell to each other.
namespace BourseManager {

// To sell that piece, or to find that item. Back runs once the player leaves.
inline void OpenPanel(
    Callback<> /*back*/ = {}, int64_t /*itemId*/ = 0, int64_t /*uid*/ = 0, int64_t /*findId*/ = 0,
    bool /*collectsMoney*/ = false) {
  notBuilt();
}

}  // namespace BourseManager
