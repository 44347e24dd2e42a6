#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// Long-term goals: the server counts and says which are reached, the player claims their rewards.
namespace AccomplishmentManager {

inline void OpenMainPanel(const Callback<>& /*back*/ = {}) {
  notBuilt();
}  // once the server has told of them
inline bool CheckRedPoint() { return notBuilt(); }
inline void OneKeyGet() { notBuilt(); }  // claims all that can be claimed
inline void AccomplishmentGetShow(int64_t /*reached*/) {
  notBuilt();
}  // to be shown; below 100 it is a VIP level

}  // namespace AccomplishmentManager
