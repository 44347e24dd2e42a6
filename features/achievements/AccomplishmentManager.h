#pragma once
#include <cstdint>

#include "core/notBuilt.h"

namespace AccomplishmentManager {

inline void AccomplishmentGetShow(int64_t /*reached*/) {
  notBuilt();
}  // to be shown; below 100 it is a VIP level

}  // namespace AccomplishmentManager
