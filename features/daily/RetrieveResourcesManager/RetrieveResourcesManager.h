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

// What the player missed on earlier days and may take back for coins or diamonds.
namespace layer::RetrieveResourcesManager {

inline constexpr std::string_view changed = "refreshRetrieveResourcesPanel";

enum RetrievalCurrency : int64_t { coins, diamonds };
using Price = std::map<int64_t, int64_t>;  // by item

List<msg::Retrievable> allMissed();  // by id; what no table knows isn't there
List<msg::Retrievable> forSale(RetrievalCurrency kind);
std::optional<msg::Retrievable> find(int64_t id);
std::string name(const msg::Retrievable& what);
int64_t retrievableCount(
    const msg::Retrievable& what, RetrievalCurrency kind);  // coins don't buy the extra ones
Price price(const msg::Retrievable& what, RetrievalCurrency kind, int64_t count);
Gains rewards(const msg::Retrievable& what, RetrievalCurrency kind, int64_t count = 1);

bool isRed();  // until the player has looked
void markSeen();
void openTab();
void closeTab();

// ---- everything at once ----

// As many retrievals as the player can pay, in the order of the list.
struct Plan {
  List<msg::U2GS_ResourseFindBack> requests;
  int64_t missing = 0;  // the currency that ran short, as an item
};
Plan planCoins();
enum class Paid {
  byBound,       // only by bound diamonds
  byBoth,        // diamonds also stand in for bound ones
  eachByItsOwn,  // they don't
};
Plan planDiamonds(Paid paid);
Price priceOfAll(RetrievalCurrency kind);

// The requests of a plan go out one after the other, until one is refused or the screen hides.
void carryOut(Plan plan);
void stopPlan();
bool isBusy();                                                        // with them, or with another retrieval
inline constexpr std::string_view carriedOut = "ResourcesRetrieved";  // with the currency that ran short

// ---- screens ----

inline const Screen<> RetrieveResourcesPanel{
    .path = "ui/DailyTaskPanel/RetrieveResourcesPanel", .chain = Chains::dailyScreens + 1};
struct OneRetrieval {
  int64_t id = 0;
  RetrievalCurrency kind = coins;
  int64_t count = 0;  // 0: as many as the player can pay
};
inline const Screen<OneRetrieval> RetrieveOnePanel{
    .path = "ui/DailyTaskPanel/ResourcesBuyPanel", .chain = Chains::dailyScreens + 2};
inline const Screen<RetrievalCurrency> RetrieveAllPanel{
    .path = "ui/DailyTaskPanel/ResourcesOneKeyPanel", .chain = Chains::dailyScreens + 2};

}  // namespace layer::RetrieveResourcesManager
