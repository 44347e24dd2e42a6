#pragma once
#include "schema/Shops.h"
#include "screens/Screen.h"

// What goods ask of the player besides their price.
namespace layer::ShopManager {

// How often the player took part in an activity, by the number that the server gives it.
int64_t timesTaken(int64_t activity);

struct Requirement {
  bool isMet = true;
  std::string text = {};         // what is asked for; "" leaves that of the limit
  std::string_view button = {};  // the key of what stands on the button until it is met
  bool leads = false;            // a press then leads to where it can be met
};
Requirement requirementOf(const ShopConditionRow& condition);
void leadTo(const ShopConditionRow& condition, const WayBack& way);

}  // namespace layer::ShopManager
