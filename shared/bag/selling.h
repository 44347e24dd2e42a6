#pragma once
#include "schema/ItemBags.h"

// The game takes what the player doesn't need, and says what it pays.
namespace layer::ItemBags {

List<msg::BagItemRecord> sellableItems(int64_t bag = 1);  // in the bag's order
bool isSellable(const msg::BagItemRecord& stack);
bool isInUse(int64_t id);  // older pieces, artifacts and fashions stay in the bag while somebody wears them
bool isPrecious(int64_t id);  // the player is asked first
void sell(int64_t id);        // the whole stack
void openSelling();           // of several

}  // namespace layer::ItemBags
