#pragma once
#include "features/assistant/AssistantManager.h"
#include "shared/buying/PurchaseBundle.h"

// What can be swept today, all runs at once: the resource dungeons, the bone yard and the arena.
namespace layer::AssistantManager {

struct Sweepable {
  HelperSweep1NewRow row = {};
  std::string name = {};                     // with the difficulty
  int64_t free = 0, buyable = 0, cards = 0;  // runs left: the last ones for an item
  int64_t dungeonId = 0;                     // the arena has none
  Cost ticket = {};                          // for each run
  int64_t priceLadder = 0, bought = 0;       // what further runs cost, and how many were bought today
  int64_t promotion = 0;                     // that may double what it gives
  List<ItemCellData> gives = {};
  int64_t runs() const { return free + buyable; }
};
List<Sweepable> sweepables();
void askForSweepables();  // they are told anew at this event:
inline constexpr std::string_view sweepablesChanged = "RefreshActiveExtendDungeonInfo";
std::string runsText(const Sweepable& what, bool withCards = true);

enum DaySweepOption : int64_t { buysRuns = 1, buysTickets, drinksPotion, buysPotion };

struct SweepPlan {
  Sweepable what = {};
  bool isPaid = false;  // for a price each run gives more
  int64_t runs = 0;
  int64_t cards = 0;   // used for it
  int64_t bosses = 0;  // called in each run of the bone yard

  Cost priceOfBosses() const;  // for all runs
  int64_t missingRuns() const { return std::max<int64_t>(0, runs - what.free - cards); }
  int64_t missingTickets() const;
  bool lacksTickets() const;  // and buys none, or the shop has too few
  bool needsPotion() const;
  bool buysPotion() const;
  PriceLadder::Costs priceOfRuns() const;     // of those that are missing
  PriceLadder::Costs priceOfRequest() const;  // what goes with the request itself
  PurchaseBundle neededPurchases() const;     // all of it
  void askAnew(Callback<> then) const;
};

std::string costText(const PriceLadder::Costs& costs);
List<ItemCellData> givenBy(const Sweepable& what, bool isPaid);  // with how many times over

// Buys what is missing and sweeps, without asking; what it gave shows. `ended` comes whatever came of it. Nothing
// more is bought or swept once the answer is dropped.
[[nodiscard]] Subscription sweep(const SweepPlan& plan, Callback<> ended = {});
// All that runs are left of, one after the other. Where money is short only the free runs, if these can be paid.
void sweepAll(bool isPaid);
void stopSweepingAll();
bool anythingToSweep();

// How many runs of one the player wants.
struct SweepOffer {
  Sweepable what = {};
  bool isPaid = false;
  int64_t runs = 0;  // are swept just now, with all others: the player only looks on, or stops it
};
inline const Screen<SweepOffer> DaySweepRunsPanel{.path = "ui/AiFriday/AiFridayLogicBBash", .chain = 1003};

}  // namespace layer::AssistantManager
