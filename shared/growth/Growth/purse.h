#pragma once
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/player/PlayerEvents.h"

// What changes whether the player can pay for something. Screens that tell what is there hear it.
inline constexpr std::string_view purseChanged[]{
    ItemBagBaseClass::itemsChanged, PlayerInfo::moneyChanged, PlayerInfo::goldChanged,
    PlayerInfo::goldBindChanged};
