#pragma once
#include "config/Chains.h"
#include "core/message.h"
#include "screens/Screen.h"

// How items are used: shared by the sources of the bag, and by features whose items have a use of their own.
namespace layer::ItemBags {

extern const Handlers useHandlers;

// The use types (ItemRow::UseType) that the bag itself deals with. Features declare others (ItemUse.h).
namespace UseType {
enum : int64_t {
  money = 2,
  moreMoney = 3,
  box = 4,  // a key opens it
  amount = 5,
  artifact = 7,
  peace = 8,
  exp = 9,
  chest = 11,  // the player chooses one of several items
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
// Detailed types of items. freeUses: some uses are free, each further one takes another item. bestLevel: the
// item gives the most from a certain level on.
inline constexpr int64_t freeUses = 125, bestLevel = 133;

// Events
inline constexpr std::string_view useAnswered = "GS2U_UseItem_Refresh";  // the server has answered a use
inline constexpr std::string_view offlineTimeGained = "RefreshOffLineTime";

// A way that hides the screens of the player's things, and shows them again; an
// empty one while they aren't open.
WayBack wayFromBag();
void hidePlayerScreens();

bool isPutAway(int64_t id);  // it has to be taken out of a store or a collection before it can be used

// A chest from which the player takes one of several items.
struct Chest {
  int64_t id = 0, itemId = 0, count = 0;
};
inline const Screen<Chest> UseSelectChestPanel{
    .path = "ui/UseSelectChestPanel/UseSelectChestPanel", .chain = Chains::chestScreens, .later = true};

}  // namespace layer::ItemBags
