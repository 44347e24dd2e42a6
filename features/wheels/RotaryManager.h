#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"
#include "host/Callback.h"

namespace RotaryManager {

inline void RequestLookRoulette() { notBuilt(); }
// A price as the wheels write it: red while the player has less.
inline std::string GetPriceWithColor(int64_t /*itemId*/, int64_t /*count*/) { return notBuilt(); }
inline void AddCaiShenTime() { notBuilt(); }  // the god of wealth is about for a while
// Somebody's envelope of the god was opened, for so much gold and that share of it.
inline void OpenGetRedBagPanel(std::string /*sender*/, int64_t /*gold*/, std::string /*share*/) {
  notBuilt();
}

// Jumps name the type of a roulette: the first one that has pictures opens by itself, or the first of all on
// the page of the promotion center that it stands on. False when there is none.
inline bool OpenByType(int64_t /*type*/, Callback<> /*back*/) { return notBuilt(); }
inline bool OpenInPromotionCenter(int64_t /*type*/, Callback<> /*back*/) { return notBuilt(); }

}  // namespace RotaryManager
