/*
 * Builds the bar's controls for three fixed currencies and two item slots. The slots keep only
 * item ids in `items_`; their controls read them when drawn or pressed, so a changed slot shows
 * after a redraw.
 */
#include "shared/screens/CurrencyBarGroup.h"

#include "host/Texts.h"
#include "screens/Screen.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/items/ItemWayManager.h"
#include "shared/player/Currencies.h"
#include "shared/tips/Tips.h"

namespace layer {
namespace {

struct Currency {
  std::string_view node;
  int64_t type;
};
constexpr Currency currencies[] = {
    {"ComUI_currencyBar_coin", CurrencyType::coins},
    {"ComUI_currencyBar_Zuan", CurrencyType::diamonds},
    {"ComUI_currencyBar_bangZuan", CurrencyType::boundDiamonds},
};
constexpr std::string_view itemNodes[] = {"ComUI_currencyBar_RawImg", "ComUI_currencyBar_RawImg2"};

}  // namespace

Controls CurrencyBarGroup::controls() {
  Controls controls;
  for (const auto& [node, type] : currencies) {
    int64_t itemId = CurrencyType::asItem(type);
    controls.push_back({str(node, "/Text"), says([type] { return PlayerInfo::amountText(type); })});
    controls.push_back({str(node, "/addBtn"), press([=, this] { showWays(itemId); })});
    controls.push_back({str(node, "/icon"), Trait{[itemId](Node icon) { Tips::reg(icon, itemId); }}});
  }
  for (int64_t i = 0; i < std::ssize(items_); ++i) {
    // A function and not a value: it finds the item that the slot holds at that moment, not the
    // one from when the list was built.
    auto itemId = [this, i] { return items_[i]; };
    std::string node(itemNodes[i]);
    // Id 0 marks an empty slot and hides its whole node.
    controls.push_back({node, showsWhile([=] { return itemId() != 0; })});
    controls.push_back(
        {node + "/Text", says([=] { return ScriptCallHost::GetNumberString(ItemBags::countOf(itemId())); })});
    controls.push_back({node + "/icon", itemIcon(itemId)});
    controls.push_back({node + "/addBtn", press([=, this] { showWays(itemId()); })});
  }
  return controls;
}

// The id is stored before the redraw, which reads it. An empty slot registers no tip.
void CurrencyBarGroup::setSlot(int64_t index, int64_t itemId) {
  items_[index] = itemId;
  if (itemId) Tips::reg(child(str(itemNodes[index], "/icon")), itemId);
  redraw();
}

void CurrencyBarGroup::writeCount(int64_t index, std::optional<int64_t> count) {
  // A given count of 0 is shown as 0; only a missing one falls back to the bag.
  int64_t shown = count ? *count : ItemBags::countOf(items_[index]);
  child(str(itemNodes[index], "/Text")).setText(ScriptCallHost::GetNumberString(shown));
}

void CurrencyBarGroup::showWays(int64_t itemId) {
  const WayBack way = wayBack();
  ItemWayManager::show(itemId, way);
}

}  // namespace layer
