#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "schema/Host.h"
#include "schema/MarketManager.h"

// The categories of the market, in two levels, and what belongs to them.
namespace layer::MarketManager {

inline constexpr int64_t any = -1;  // in rules and queries: whatever it is

struct Category {
  int64_t top = 1, sub = 0;  // from 1; 0 stands for the whole of the top one
  bool operator==(const Category&) const = default;
};
List<Category> categories();  // each top one ahead of its own
int64_t topCategories();
const ItemTradeRow& rowOf(Category category);  // with its label and filters
bool isOfConstellations(Category category);    // all that belongs there comes in orders

bool belongs(const ItemRow& item, Category category);  // the top category 0 stands for all

// The category in which that item stands. An item that isn't traded gives the first one, and the player reads why.
Category categoryOf(int64_t itemId);

// What can be sold of these stacks in a top category, 0 for all; the best quality first.
struct ForSale {
  msg::BagItemRecord stack = {};
  int64_t bag = 0;
};
List<ForSale> sellable(const msg::GS2U_item_bag_list& bags, int64_t top);

// A filter that a category may offer. The first of its values is its place on the screen.
struct Filter {
  std::string_view name;
  List<List<int64_t>> ItemTradeRow::* values;
  std::string ItemTradeRow::* labels;
  int64_t msg::U2GS_GetConsignmentInfo::* field;
  bool isRemembered = false;  // for equipment, as long as the screen is open
};
extern const std::vector<Filter> filters;
std::vector<std::string> optionsOf(const ItemTradeRow& row, const Filter& filter);  // the first one: any

// What the player may ask others for, as the query and the words in the item's name say. Equipment is there
// once for each quality and star that has a price.
struct RequestableItem {
  int64_t itemId = 0;
  int64_t place = -1;  // of that quality and star in the trade of the piece
  int64_t quality = 0, star = 0;
};
List<RequestableItem> requestable(const msg::U2GS_GetConsignmentInfo& query, std::string_view words);
List<int64_t> itemsNamed(std::string_view words);  // items whose names hold them

}  // namespace layer::MarketManager
