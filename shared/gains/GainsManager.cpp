/*
 * Turns the server's reward messages into lists of cells and picks how to show them. showGains()
 * sends the two popup ways through popupOf() to CommonNotice, and the other ways through cellsOf()
 * to showCells(), which opens a flying panel or floats the items. The two builders order their
 * cells differently. Rewards that the player already owns take a separate path: expectDuplicate()
 * stores callbacks before the item is used, and the handler for the duplicate reward consumes them
 * when the answer arrives.
 */
#include "shared/gains/GainsManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/timer.h"
#include "schema/Host.h"
#include "shared/bag/ItemBags/use.h"
#include "shared/gains/Gains.h"
#include "shared/gains/GotItems.h"
#include "shared/gains/GrowthShowcaseManager.h"
#include "shared/gains/ItemCard.h"
#include "shared/growth/Growable.h"
#include "shared/notices/AssistantActivity.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/CurrencyItem.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {
namespace GainsManager {
namespace {

// The values of m_type: how the server wants a gain to be shown.
enum Way : int64_t { popup, toBag, fromHorcruxToBag, toBagLater, popupAfterShowcase, floating = 100 };

// Filled by expectDuplicate() and read when the duplicate reward arrives, so it has to be set
// before the item is used.
AccountState<WayBack> wayFromDuplicate;

// Items whose PanelMaxAmount is 1 get a cell for each piece, unless that makes more than 100 cells.
void addItem(Gains& gains, ItemCellData item) {
  constexpr int64_t most = 100;
  auto row = ItemData.Get(item.m_itemId);
  int64_t cells = row && row->PanelMaxAmount == 1 ? item.m_itemNum : 1;
  // Three pieces of such an item become three cells of 1. If the list already holds 98 cells, 3 is
  // more than the 2 left, so one cell shows the count of 3. A count below 1 still gets one cell.
  if (cells < 1 || cells > most - gains.size()) cells = 1;
  else if (cells > 1) item.m_itemNum = 1;
  for (; cells > 0; --cells) gains.push_back(item);
}

// The cells of a popup: experience, currencies, single pieces (m_sps), other items, and equipment last.
// Pieces and items stand in reverse order, the latest first.
Gains popupOf(const msg::GS2U_GetSthDialog& got) {
  Gains items;
  for (const auto& item : got.m_items) {
    // gained::add() converts the entry and appends it to a list, so a temporary list catches the
    // cell before addItem() splits it.
    Gains cells;
    gained::add(cells, item);
    addItem(items, cells[0]);
  }
  for (const auto& [itemId, id, bind] : got.m_sps)
    items.push_back({.m_itemId = itemId, .m_itemNum = 1, .m_id = id, .m_bind = bind});
  // Pieces were appended after the items, so reversing the whole list also puts them in front of
  // the items.
  std::reverse(items.begin(), items.end());

  // The copy loses its items and equipment so that gains() doesn't add them a second time; both
  // are appended below in the order wanted here.
  msg::GS2U_GetSthDialog others = got;
  others.m_items.clear();
  others.m_eqs.clear();
  Gains all = gains(others);
  for (const auto& item : items) all.push_back(item);
  for (const auto& piece : got.m_eqs) gained::add(all, piece);
  return all;
}

// The order is equipment, pieces, currencies, experience, items. It matters for the flying panel,
// which launches just the first ten cells.
Gains cellsOf(const msg::GS2U_GetSthDialog& got) {
  Gains cells = gains(msg::GS2U_GetSthDialog{.m_eqs = got.m_eqs});
  for (const auto& [itemId, id, bind] : got.m_sps)
    cells.push_back({.m_itemId = itemId, .m_itemNum = 1, .m_id = id});
  for (const auto& coin : got.m_coins) gained::addCoin(cells, coin.m_type, coin.m_amount, 0);
  gained::addExp(cells, got.m_exp);
  for (const auto& item : got.m_items)
    addItem(cells, {.m_itemId = item.m_item_id, .m_itemNum = item.m_count});
  return cells;
}

const auto HorcruxGetGoodsPanel = CommonUI::FlyingItemsPanel.named("HorcruxGetGoodsPanel");

// An empty list opens nothing, and neither does a way without a case here. toBagLater comes back
// through this function as toBag after the delay, with its own copy of the cells.
void showCells(int64_t way, const Gains& cells) {
  if (cells.empty()) return;
  switch (way) {
    case toBag: return CommonUI::FlyingItemsPanel.Open({.items = cells});
    case fromHorcruxToBag: return HorcruxGetGoodsPanel.Open({.items = cells});
    case toBagLater: return timer::delay(1, [cells] { showCells(toBag, cells); });
    case floating: return CommonNotice::floatItems(cells);
  }
}

// Shows a card of the thing that the player already owns, with the number of pieces that they got instead.
void GS2U_DuplicateReward(const msg::GS2U_DuplicateReward& reward) {
  // `leave` is taken out before it is called, so a second reward can't run it again. `back` stays
  // stored, as it is handed on below.
  std::exchange(wayFromDuplicate->leave, {})();
  ItemBags::hidePlayerScreens();
  int64_t id = reward.m_id, count = reward.m_item_list.empty() ? 0 : reward.m_item_list[0].m_count;
  // A kind with its own `rewarded` function takes over the whole show, including the call of
  // `back`. The general card is used for kinds that merely list rewards.
  const Growable::Definition& kind = Growable::ofReward(reward.m_type);
  if (kind.rewarded) kind.rewarded(reward.m_type, id, count, wayFromDuplicate->back);
  else if (!kind.rewards.empty())
    ItemCard::ItemCardPanel.Open(
        {.kind = ItemCard::Card::grown,
         .id = id,
         .count = count,
         .closed = wayFromDuplicate->back,
         .whatGrows = kind.number});
}

const Handlers handlers{showGains, GS2U_DuplicateReward};

}  // namespace

void showGains(const msg::GS2U_GetSthDialog& got) {
  // While the assistant collects, everything flies to the bag whatever the server asked for, so no
  // popup interrupts it.
  const int64_t way = AssistantManager::isCollecting() ? int64_t{toBag} : got.m_type;
  if (way == popup) CommonNotice::showGained(popupOf(got));
  else if (way == popupAfterShowcase)
    GrowthShowcaseManager::afterShowcase([all = popupOf(got)] { CommonNotice::showGained(all); });
  else showCells(way, cellsOf(got));
}

void flyToBag(const Gains& gains) {
  Gains cells;
  for (const auto& gain : gains) addItem(cells, gain);
  // The keys are 0 for cells with a quality, which gained::add() sets for equipment, 2 for
  // experience and 1 for the rest. The sort is stable, so each group keeps its order.
  std::ranges::stable_sort(cells, {}, [](const ItemCellData& cell) {
    return cell.quality ? 0 : cell.m_itemId == CurrencyItem::experience ? 2 : 1;
  });
  showCells(toBag, cells);
}

void expectDuplicate(const WayBack& way) { *wayFromDuplicate = way; }

}  // namespace GainsManager

namespace GetItemShowManager = GainsManager;  // its name outside the layer
MODULE("manager/GetItemShowManager", GetItemShowManager)

}  // namespace layer
