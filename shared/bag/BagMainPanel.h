#pragma once
#include "shared/screens/TabbedScreen.h"

namespace layer {

// What the player carries: 1 the bag, 2 the store.
inline constinit TabbedScreen BagMainPanel{.name = "PlayerMainPanel", .chain = 102};

void openWornEquipment();  // or the bag while nothing of that kind is worn

inline const Screen<> PlayerItemBagPanel{.path = "ui/PlayerEquip/PlayerItemBagPanel", .chain = 103};
inline const Screen<> StoreBagPanel{.path = "ui/PlayerEquip/StoreBagPanel", .chain = 104};

// Asks how many of a stack become one of their own.
struct StackSplit {
  int64_t id = 0;
  Callback<int64_t> done = {};          // so many
  int64_t least = 1, most = INT64_MAX;  // one always stays
};
inline const Screen<StackSplit> SplitItemPanel{.path = "ui/PlayerEquip/SplitItemPanel", .chain = 2000};
// A stack that can't be used, but taken apart.
inline const Screen<int64_t> TakeApartPanel{
    .path = "ui/PushItem/XItemDeco", .name = "UI/Prefabs/PushItemShow/XItemDeco", .chain = 2000};

}  // namespace layer
