#pragma once
#include "features/assistant/AssistantManager.h"
#include "shared/buying/PurchaseBundle.h"

// What can be swept today, all runs at once: the resource dungeons, the bone yard and the arena.
namespace layer::AssistantManager {

struct Sweepable {
  HelperSweep1NewRow row = {};
  std::string name = {};                     // of the dungeon, with its difficulty
  int64_t free = 0, buyable = 0, cards = 0;  // runs left: free ones, for money, for an item
  int64_t dungeonId = 0;                     // 0: it is the arena
  Cost ticket = {};                          // what each run takes
  int64_t priceLadder = 0, bought = 0;       // what further runs cost, and how many were bought today
  int64_t promotion = 0;                     // the kind of promotion that may multiply its rewards; 0: none
  List<ItemCellData> gives = {};
  int64_t runs() const { return free + buyable; }
};
List<Sweepable> sweepables();
void askForSweepables();  // asks the server; the event comes with its answer
inline constexpr std::string_view sweepablesChanged = "RefreshActiveExtendDungeonInfo";
std::string runsText(const Sweepable& activity, bool withCards = true);

enum DaySweepOption : int64_t { buysRuns = 1, buysTickets, drinksPotion, buysPotion };

struct SweepPlan {
  Sweepable activity = {};
  bool isPaid = false;  // each run costs more, and gives more
  int64_t runs = 0;
  int64_t cards = 0;   // used for some of these runs
  int64_t bosses = 0;  // called in each run of the bone yard

  Cost priceOfBosses() const;  // for all runs
  int64_t missingRuns() const { return std::max<int64_t>(0, runs - activity.free - cards); }
  int64_t missingTickets() const;
  bool lacksTickets() const;  // some are missing, and can't or mustn't be bought
  bool needsPotion() const;
  bool buysPotion() const;
  PriceLadder::Costs priceOfRuns() const;     // of those that are missing
  PriceLadder::Costs priceOfRequest() const;  // what the sweep itself takes: for paid runs and called bosses
  PurchaseBundle neededPurchases() const;     // all that has to be bought or paid
  void askAnew(Callback<> then) const;        // asks the shop for today's prices first
};

std::string costText(const PriceLadder::Costs& costs);
// Each item with its factor, if it is multiplied.
List<ItemCellData> givenBy(const Sweepable& activity, bool isPaid);

// Buys what is missing and sweeps, without asking, and shows what that gave. `ended` is called in any case.
// Once the returned subscription is dropped, nothing more is bought or swept.
[[nodiscard]] Subscription sweep(const SweepPlan& plan, Callback<> ended = {});
// Sweeps all that has runs left, one after the other. Where money is too short for all runs, only
// the free ones.
void sweepAll(bool isPaid);
void stopSweepingAll();
bool anythingToSweep();

// For the screen on which the player chooses how many runs to sweep.
struct SweepOffer {
  Sweepable activity = {};
  bool isPaid = false;
  int64_t runs = 0;  // above 0: sweepAll() sweeps these right now, and the player can only watch or stop it
};
inline const Screen<SweepOffer> DaySweepRunsPanel{.path = "ui/AiFriday/AiFridayLogicBBash", .chain = 1003};

}  // namespace layer::AssistantManager
