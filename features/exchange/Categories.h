#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "schema/Host.h"
#include "schema/MarketManager.h"

// The categories of the market, such as equipment and within it blades, and the items that belong to each.
namespace layer::MarketManager {

inline constexpr int64_t any = -1;  // in tables and queries: all values fit

struct Category {
  int64_t top = 1, sub = 0;  // numbers from 1; sub 0: the whole top category
  bool operator==(const Category&) const = default;
};
List<Category> categories();                   // all of them; each top category stands before its parts
const ItemTradeRow& rowOf(Category category);  // has its label and filters
bool isOfConstellations(Category category);    // its items are shown with their orders

bool belongs(const ItemRow& item, Category category);  // top 0: to any category

// The category to which the item belongs. If it isn't traded, the player
// reads so: the result is the first one.
Category categoryOrSays(int64_t itemId);

// The stacks in these bags that can be sold in a top category (0: in any), the best quality first.
struct ForSale {
  msg::BagItemRecord stack = {};
  int64_t bag = 0;
};
List<ForSale> sellable(const msg::GS2U_item_bag_list& bags, int64_t top);

// A list of options with which the player narrows a category, such as the quality.
struct Filter {
  std::string_view name;
  List<List<int64_t>> ItemTradeRow::* values;     // its place on the screen, then the value of each option
  std::string ItemTradeRow::* labels;             // the key of the text with the options' names
  int64_t msg::U2GS_GetConsignmentInfo::* field;  // where the request tells the chosen value
  bool isRemembered = false;                      // the last choice also counts in other categories
};
extern const std::vector<Filter> filters;
std::vector<std::string> optionsOf(const ItemTradeRow& row, const Filter& filter);  // the first option: any

// An item for which the player can ask others. Equipment is listed once
// for each quality and star that has a price.
struct RequestableItem {
  int64_t itemId = 0;
  int64_t place = -1;  // of this quality and star in the piece's row of EquipTrade; -1: no equipment
  int64_t quality = 0, star = 0;
};
// Those that fit the query, and whose names have these words in them.
List<RequestableItem> requestable(const msg::U2GS_GetConsignmentInfo& query, std::string_view words);
List<int64_t> itemsNamed(std::string_view words);  // the ids of items with these words in their names

}  // namespace layer::MarketManager
