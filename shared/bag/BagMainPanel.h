#pragma once
#include "shared/screens/TabbedScreen.h"

namespace layer {

// The screen of the player's things. Its first tab is the bag, the second the
// store; features add further ones.
inline constinit TabbedScreen BagMainPanel{.name = "PlayerMainPanel", .chain = 102};

void openWornEquipment();  // the tab of the older equipment, or the bag while the player owns none

inline const Screen<> PlayerItemBagPanel{
    .path = "ui/PlayerEquip/PlayerItemBagPanel", .chain = 103, .later = true};
inline const Screen<> StoreBagPanel{.path = "ui/PlayerEquip/StoreBagPanel", .chain = 104};

// Asks how many items to split off a stack.
struct StackSplit {
  int64_t id = 0;
  Callback<int64_t> done = {};          // called with their number once the stack is split
  int64_t least = 1, most = INT64_MAX;  // at least one item always stays in the stack
};
inline const Screen<StackSplit> SplitItemPanel{.path = "ui/PlayerEquip/SplitItemPanel", .chain = 2000};
// Offers to take a stack apart, as it can't be used. It is handed the stack's id.
inline const Screen<int64_t> TakeApartPanel{
    .path = "ui/PushItem/XItemDeco", .name = "UI/Prefabs/PushItemShow/XItemDeco", .chain = 2000};

}  // namespace layer
