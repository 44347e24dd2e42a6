#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// Ways into the older screens of equipment.
namespace EquipLevelUp {

inline void OpenChangeCareerPanel(int64_t /*page*/, bool /*show*/, Callback<> /*back*/ = {},
                                  int64_t /*extra*/ = 0) {
  notBuilt();
}

// The recipes: at the one of a product, or a group of a menu. Menu 1 combines realms.
inline void BlendPanel(int64_t /*productId*/, Callback<> /*closed*/ = {}) { notBuilt(); }
inline void BlendPanelByType(int64_t /*menu*/, int64_t /*group*/, Callback<> /*closed*/ = {}) { notBuilt(); }

// Where the piece of a position is strengthened or refined.
inline void GoSTByPos(int64_t /*position*/) { notBuilt(); }
inline void GoREByPos(int64_t /*position*/) { notBuilt(); }
inline void GoSTN2N(int64_t /*level*/) { notBuilt(); }  // the piece that is closest below that level
inline void GoREN2N(int64_t /*level*/) { notBuilt(); }

}  // namespace EquipLevelUp
