#pragma once
#include "config/Chains.h"
#include "core/message.h"
#include "screens/Screen.h"

// What the use of items leads to, for those who take part in it.
namespace layer::ItemBags {

extern const Handlers useHandlers;

// What items are used for, where the bag itself deals with it; features tell theirs.
namespace UseType {
enum : int64_t {
  money = 2,
  moreMoney = 3,
  box = 4,  // opened with a key
  amount = 5,
  artifact = 7,
  peace = 8,
  exp = 9,
  chest = 11,  // the player takes one of several things
  vipExp = 13,
  otherChest = 19,
  registration = 23,
  activation = 24,
  expItem = 27,
  expItem2 = 28,
  buff = 29,
  offlineTime = 30,
  fatigue = 31,
  bossReborn = 32,
  coins = 35,
  attempts = 45,
  expItem3 = 46,
  level = 52,
  dailyBox = 53
};
}  // namespace UseType
// Detailed types that change what the use of an item costs.
inline constexpr int64_t freeUses = 125, bestLevel = 133;

// Events
inline constexpr std::string_view usedWell = "GS2U_UseItem_Refresh";
inline constexpr std::string_view offlineTimeGained = "RefreshOffLineTime";

// The screens of the player's things, when they are open: leave hides them, and back shows them again.
WayBack wayFromBag();
void hidePlayerScreens();

bool isPutAway(int64_t id);  // in a store or a collection: it has to be taken out before it is of any use

// One of several things to take from a chest.
struct Chest {
  int64_t id = 0, itemId = 0, count = 0;
};
inline const Screen<Chest> UseSelectChestPanel{
    .path = "ui/UseSelectChestPanel/UseSelectChestPanel", .chain = Chains::chestScreens, .later = true};

}  // namespace layer::ItemBags
