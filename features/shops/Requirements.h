#pragma once
#include "schema/Shops.h"
#include "screens/Screen.h"

// What goods ask of the player besides their price.
namespace layer::ShopManager {

// How often the player has taken part in an activity: one of 19 to 27, as in the column Type of
// ShopCondition.
int64_t timesTaken(int64_t activity);

struct Requirement {
  bool isMet = true;
  std::string text = {};         // what the good asks for; empty: its row says how many are left instead
  std::string_view button = {};  // the key of the button's text while the requirement isn't met
  bool leads = false;            // the button then leads to where it can be met
};
Requirement requirementOf(const ShopConditionRow& condition);
void leadTo(const ShopConditionRow& condition, const WayBack& way);

}  // namespace layer::ShopManager
