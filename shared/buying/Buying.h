#pragma once
#include "screens/Screen.h"
#include "shared/buying/ShopManager.h"

// Small purchases that many features offer.
namespace layer::CommonUI {

void buyEnergy();
void buyStamina();
int64_t energyToEnter(int64_t dungeonId);

inline constexpr int64_t boxKeys = 2;  // a kind of KeyWanted
struct KeyWanted {
  int64_t kind = 0;
  Callback<> bought = {};
};
inline const Screen<KeyWanted> BuyKeyPanel{.path = "ui/MainMenuPanel/BuySearch", .chain = 1300, .layer = 1};
int64_t soldAs(int64_t kind);            // the item that shops sell for this kind, or 0
void buyBoxKey(Callback<> bought = {});  // once today's keys are bought, shows the VIP levels that allow more

// For buttons that raise something with materials. With enough of them, it is raised. With some, but too few
// for the next step, the player is asked first; with none, they see where to get them. From a VIP level on,
// the missing ones are offered for sale instead.
struct RaiseAttempt {
  enum Materials { enough, none, some } materials = enough;
  ShopManager::Counts buy = {};  // the missing items, all of one kind
  int64_t missingItem = 0;       // the item whose sources the player sees
  int64_t selectedItem = 0;      // if set, they see those of this item instead
  Callback<> upgrade = {};       // raises it
  WayBack way = {};              // leaves the caller's screen for another one, and comes back
  std::string dayTag = {};       // names the question for "don't ask again today"
  bool neverBuys = false;        // nothing is offered for sale, whatever the VIP level
};
void raiseOrBuy(const RaiseAttempt& up);
bool vipBuysMissing();  // whether the player has reached that VIP level

// The host calls this when the player switches on that they revive by themselves. They first agree to the
// price, unless they have chosen today not to be asked again.
void confirmAutoRevival(int64_t currencyType, int64_t cost);

}  // namespace layer::CommonUI
