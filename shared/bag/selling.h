#pragma once
#include "schema/ItemBags.h"

// Selling items to the game.
namespace layer::ItemBags {

List<msg::BagItemRecord> sellableItems(int64_t bag = 1);  // in the bag's order
bool isSellable(const msg::BagItemRecord& stack);
// Older pieces, artifacts, fashions and the gods' weapons stay in the bag while somebody wears them.
bool isInUse(int64_t id);
bool isPrecious(int64_t id);  // the player is asked before it is sold
void sell(int64_t id);        // sells the whole stack
void openSelling();           // opens the screen that sells several stacks at once

}  // namespace layer::ItemBags
