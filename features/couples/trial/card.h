#pragma once
#include "core/message.h"
#include "screens/Screen.h"
#include "shared/gains/Gains.h"

namespace LoversManager {

extern const Handlers cardHandlers;

// Paid runs once the player has the money and agrees. Else they are led to where it can be got.
void pay(const List<ItemCellData>& price, Callback<> paid, const WayBack& around);

}  // namespace LoversManager
