#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "config/Chains.h"
#include "schema/RetrieveResourcesManager.h"
#include "screens/Screen.h"
#include "shared/gains/Gains.h"

// Rewards that the player missed on earlier days, and can still get for coins or diamonds.
namespace layer::RetrieveResourcesManager {

inline constexpr std::string_view changed = "refreshRetrieveResourcesPanel";

enum RetrievalCurrency : int64_t { coins, diamonds };
using Price = std::map<int64_t, int64_t>;  // by item

List<msg::Retrievable> allMissed();                      // sorted by id
List<msg::Retrievable> forSale(RetrievalCurrency kind);  // those that can be had for this currency
std::optional<msg::Retrievable> find(int64_t id);
std::string name(const msg::Retrievable& resource);
// How often it can be had: some retrievals, the extra ones, are only sold for diamonds.
int64_t retrievableCount(const msg::Retrievable& resource, RetrievalCurrency kind);
Price price(const msg::Retrievable& resource, RetrievalCurrency kind, int64_t count);
Gains rewards(const msg::Retrievable& resource, RetrievalCurrency kind, int64_t count = 1);

bool isRed();  // until the player has opened the tab
void markSeen();
void openTab();
void closeTab();

// ---- everything at once ----

// As many retrievals as the player can pay, one request after the other in the order of the list.
struct Plan {
  List<msg::U2GS_ResourseFindBack> requests;
  int64_t missing = 0;  // which currency (item id) the player lacks, if anything is left afterwards; 0: none
};
Plan planCoins();
// Some prices are in bound diamonds, others in unbound ones.
enum class Paid {
  byBound,       // the player spends no unbound ones
  byBoth,        // once the bound ones run out, unbound ones pay these prices, too
  eachByItsOwn,  // each price only in its own currency
};
Plan planDiamonds(Paid paid);
Price priceOfAll(RetrievalCurrency kind);

// The requests of a plan go out one after the other, until one is refused or the screen hides.
void carryOut(Plan plan);
void stopPlan();
bool isBusy();  // a plan is being carried out, or another retrieval waits for its answer
// Event: a plan has come to its end. It carries Plan::missing.
inline constexpr std::string_view carriedOut = "ResourcesRetrieved";

// ---- screens ----

inline const Screen<> RetrieveResourcesPanel{
    .path = "ui/DailyTaskPanel/RetrieveResourcesPanel", .chain = Chains::dailyScreens + 1, .later = true};
struct OneRetrieval {
  int64_t id = 0;
  RetrievalCurrency kind = coins;
  int64_t count = 0;  // 0: as many as the player can pay
};
inline const Screen<OneRetrieval> RetrieveOnePanel{
    .path = "ui/DailyTaskPanel/ResourcesBuyPanel", .chain = Chains::dailyScreens + 2, .later = true};
inline const Screen<RetrievalCurrency> RetrieveAllPanel{
    .path = "ui/DailyTaskPanel/ResourcesOneKeyPanel", .chain = Chains::dailyScreens + 2, .later = true};

}  // namespace layer::RetrieveResourcesManager
