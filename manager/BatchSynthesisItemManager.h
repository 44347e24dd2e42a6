#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// Pieces that make an item right in the bag.
namespace BatchSynthesisItemManager {

inline bool CanBatchSyn(int64_t /*pieceId*/) { return notBuilt(); }
inline int64_t CanBatchSynNum(int64_t /*pieceId*/) {
  return notBuilt();
}  // how many the player's pieces make
inline void OpenBatchSynPanel(int64_t /*pieceId*/, Callback<> /*leave*/ = {}, Callback<> /*back*/ = {}) {
  notBuilt();
}

}  // namespace BatchSynthesisItemManager
