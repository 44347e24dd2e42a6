#pragma once
#include "screens/Screen.h"
#include "shared/buying/ShopManager.h"

// Small purchases that many features ask for. Leave closes the caller's screen before the player is sent
// elsewhere, and back opens it again.
namespace layer::CommonUI {

void buyEnergy();
void buyStamina();
int64_t energyToEnter(int64_t dungeonId);  // what an entry costs

inline constexpr int64_t boxKeys = 2;
struct KeyWanted {
  int64_t kind = 0;
  Callback<> bought = {};
};
inline const Screen<KeyWanted> BuyKeyPanel{.path = "ui/MainMenuPanel/BuySearch", .chain = 1300, .layer = 1};
int64_t soldAs(int64_t kind);            // the item; 0 while no shop sells it
void buyBoxKey(Callback<> bought = {});  // or a higher VIP level, which allows more of them

// What a button does that raises something with materials: it raises, asks first when they are short of its
// next step, or sends the player to get some. From a VIP level on it buys what is missing instead.
struct RaiseAttempt {
  enum Materials { enough, none, some } materials = enough;
  ShopManager::Counts buy = {};  // one good
  int64_t missingItem = 0;
  int64_t selectedItem = 0;  // to get in place of the missing one
  Callback<> upgrade = {};
  WayBack way = {};
  std::string dayTag = {};  // the player may ask not to be asked again today
  bool neverBuys = false;
};
void raiseOrBuy(const RaiseAttempt& up);
bool vipBuysMissing();

// The host calls it when the player wants to revive by itself: asks once a day to accept the price.
void confirmAutoRevival(int64_t currencyType, int64_t cost);

}  // namespace layer::CommonUI
