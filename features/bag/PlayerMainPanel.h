#pragma once
#include "screens/TabHost.h"

// What the player carries: 1 the bag, 2 the store.
inline constinit TabHost PlayerMainPanel{.name = "PlayerMainPanel", .chain = 102};

inline const Screen<> PlayerItemBagPanel{.path = "ui/PlayerEquip/PlayerItemBagPanel", .chain = 103};
inline const Screen<> StoreBagPanel{.path = "ui/PlayerEquip/StoreBagPanel", .chain = 104};

struct SplitItem {
  int64_t id = 0;               // of the stack
  Callback<int64_t> done = {};  // gets the number, in place of the split
  int64_t min = 1, max = 0;     // 0: all but one
};
inline const Screen<SplitItem> OpenSplitItemPanel{.path = "ui/PlayerEquip/SplitItemPanel", .chain = 2000};
