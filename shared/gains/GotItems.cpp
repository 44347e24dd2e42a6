/*
 * Prepares gained items for display and queues them as popups of up to ten cells. showGained()
 * normalises ids and counts, splits some stacks, sorts, and hands each page to pushPage(), which
 * registers it with PopupManager. A counter per account tracks the pages that are queued but
 * neither opened nor dropped; the call stored by callAfterPopups() runs when runAfterPopups()
 * finds that counter at zero.
 */
#include "shared/gains/GotItems.h"

#include "core/ModuleState.h"
#include "core/print.h"
#include "host/Items.h"
#include "host/Notices.h"
#include "host/SFXManager.h"
#include "host/Screens.h"
#include "shared/cells/ItemDisplay/CellFamily.h"
#include "shared/notices/PopupManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"

namespace layer::CommonNotice {
namespace {

// There is room for one follow-up call: storing another replaces it.
struct State {
  int64_t waiting = 0;
  Callback<> afterPopups;
};
AccountState<State> state;

// Experience comes first, then currencies; the rest as it is listed.
int64_t rank(const ItemCellData& item) {
  // Experience is tested first, so its own id doesn't affect its rank. Otherwise 1099 ranks as a
  // currency and 1100 as an item.
  constexpr int64_t firstItem = 1100;
  return item.m_itemId == CurrencyItem::experience ? 0 : item.m_itemId < firstItem ? 1 : 2;
}

void pushPage(GotItemsPopup page) {
  ScriptCallHost::ShowWait4Click();
  SFXManager::Play2DSound("*gongxihuode");
  ScriptCallHost::CloseSampleWait();
  ++state->waiting;
  // This copies closeEvent out of the page and so must come before `open`, which moves the page
  // away.
  auto dropped = [closed = page.closeEvent](PopupManager::DropReason why) {
    // When the queue is cleared, the whole state is reset instead of counted down, so several
    // cleared pages can't push the counter below zero. Neither closeEvent nor the follow-up call
    // runs.
    if (why == PopupManager::DropReason::cleared) {
      *state = {};
      return;
    }
    --state->waiting;
    closed();
    runAfterPopups();
  };
  auto open = [page = std::move(page)] {
    --state->waiting;
    GotItemsPanel.Open(page);
    PopupManager::makeOthersWaitFor(GotItemsPanel.name);
  };
  PopupManager::openInTurn(PopupManager::gainedItems, std::move(open), std::move(dropped));
}

}  // namespace

// Cells of a CellFamily don't show a count: each piece gets a cell of its own, unless there are more than 20.
static List<ItemCellData> onePieceEach(const List<ItemCellData>& gained) {
  constexpr int64_t most = 20;
  List<ItemCellData> all;
  for (ItemCellData item : gained) {
    int64_t cells = 1;
    // Three pieces become three cells of 1, while 25 stay one cell of 25. The exchange sets the
    // count to 1 before the copies are made.
    if (1 < item.m_itemNum && item.m_itemNum <= most && CellFamily::of(item.m_itemId))
      cells = std::exchange(item.m_itemNum, 1);
    for (; cells > 0; --cells) all.push_back(item);
  }
  return all;
}

void showGained(List<ItemCellData> gained, Callback<> closeEvent, std::string text, bool autoClose) {
  constexpr int64_t pageSize = 10;
  if (gained.empty()) return print("恭喜获得数据为空，不弹出");
  for (auto& item : gained) {
    // Currency types become item ids first, because the splitting and rank() below work on item
    // ids.
    item.m_itemId = CurrencyType::asItem(item.m_itemId);
    if (item.m_itemNum == 0 && !CurrencyType::is(item.m_itemId)) item.m_itemNum = 1;
  }
  gained = onePieceEach(gained);
  std::ranges::stable_sort(gained, {}, rank);

  // 23 cells make pages of 10, 10 and 3. Just the last page carries closeEvent, so it runs once
  // for the whole list. Splitting and sorting come earlier because both decide what lands on which
  // page.
  for (auto first = gained.begin(); first != gained.end();) {
    auto end = first + std::min(pageSize, gained.end() - first);
    pushPage({{first, end}, text, autoClose, end == gained.end() ? closeEvent : nullptr});
    first = end;
  }
}

void showGainedAmounts(const std::map<int64_t, int64_t>& amounts) {
  List<ItemCellData> gained;
  for (auto [id, amount] : amounts)
    if (amount > 0) gained.push_back({.m_itemId = id, .m_itemNum = amount, .m_bind = 0});
  if (!gained.empty()) showGained(gained);
}

int64_t waitingPopups() { return state->waiting; }
void callAfterPopups(Callback<> next) { state->afterPopups = std::move(next); }
void runAfterPopups() {
  if (state->waiting > 0) return;
  // The call is taken out before it runs, so it can store a new one through callAfterPopups()
  // without losing it.
  std::exchange(state->afterPopups, {})();
}

}  // namespace layer::CommonNotice
