#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// Books weddings.
namespace MarryCelebrationManager {

inline void openMarryOrderCelebrationPanel() { notBuilt(); }

// The hours that are still free. Type 2 changes a booking.
inline void openOrderCelebrationTimePannel(int64_t /*type*/ = 1, int64_t /*ceremony*/ = 0,
                                           Callback<> /*back*/ = {}) {
  notBuilt();
}

}  // namespace MarryCelebrationManager
