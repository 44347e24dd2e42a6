/*
 * Turns gains into entries, cuts them into pages of ten and queues each page as a popup.
 * state->waiting counts the pages pushed but not yet opened. Each page reports its closing through
 * CommonAnimClosed, which runs the function left by SetCommonAnimFunc once none wait.
 */
#include "ui/Common/GotItems.h"

#include "core/ModuleState.h"
#include "core/print.h"
#include "host/SFXManager.h"
#include "manager/PopupManager.h"

namespace CommonNotice {
namespace {

struct State {
  int64_t waiting = 0;
  Callback<> CommonAnimFunc;
};
ModuleState<State> state;

// Type 3 becomes item 1003, while 100, the id used for experience, stays as it is.
int64_t asItem(int64_t id) { return id < 100 ? id + 1000 : id; }  // currencies by their type

List<GotItemEntry> entriesOf(const Gains& gains) {
  constexpr int64_t experience = 100;
  List<GotItemEntry> entries;
  if (gains.exp > 0) entries.push_back({{.m_itemId = experience, .m_itemNum = gains.exp}});
  for (const auto& coin : gains.coins)
    entries.push_back({{.m_itemId = asItem(coin.m_type), .m_itemNum = coin.m_amount}, coin.m_multiple});
  for (const auto& item : gains.items) {
    // Stars are looked up by the id as it was given, before asItem shifts it; an item without an
    // entry gets 0.
    auto star = gains.starsByItemId.find(item.m_item_id);
    entries.push_back({{.m_itemId = asItem(item.m_item_id),
                        .m_itemNum = item.m_count,
                        .m_bind = item.m_bind,
                        .m_star = star == gains.starsByItemId.end() ? 0 : star->second,
                        .m_id = item.m_id},
                       item.m_multiple,
                       item.m_time_limt});
  }
  for (const auto& equipment : gains.equipments) entries.push_back({equipment, 1});
  return entries;
}

void pushPage(GotItemPage page) {
  ScriptCallHost::ShowWait4Click();
  SFXManager::Play2DSound("*gongxihuode");
  ScriptCallHost::CloseSampleWait();
  // Counted before the push, so that a window opening at once has its own count to take back.
  ++state->waiting;
  PopupManager::PushWindow(PopupManager::EItemGot, [page = std::move(page)] {
    --state->waiting;
    CommonAnim.Open(page);
    PopupManager::SetLockObj(ScriptCallHost::OnlyFindActiveUIScene(CommonAnim.name));
  });
}

}  // namespace

void Common_animNoticeNew(const Gains& gains) {
  constexpr int64_t pageSize = 10;
  auto entries = entriesOf(gains);
  // With nothing gained no page opens, and closeEvent isn't run.
  if (entries.empty()) return print("恭喜获得数据为空，不弹出");
  state->waiting = 0;
  // 23 entries make pages of 10, 10 and 3; only the third carries closeEvent, so it runs once.
  for (int64_t first = 0; first < entries.size(); first += pageSize) {
    int64_t end = std::min(first + pageSize, entries.size());
    bool isLast = end == entries.size();
    pushPage({{entries.begin() + first, entries.begin() + end},
              gains.text,
              gains.autoClose,
              isLast ? gains.closeEvent : nullptr});
  }
}

void ShowGet(const std::map<int64_t, int64_t>& amounts) {
  Gains gains;
  for (auto [id, amount] : amounts) gains.items.push_back({.m_item_id = id, .m_count = amount, .m_bind = 0});
  if (!gains.items.empty()) Common_animNoticeNew(gains);
}

int64_t GetRemainCommonAnimPanelCount() { return state->waiting; }
void SetCommonAnimFunc(Callback<> next) { state->CommonAnimFunc = std::move(next); }
void CommonAnimClosed() {
  // The function is taken out before it runs, so it runs once and may itself set the next one.
  if (state->waiting <= 0) std::exchange(state->CommonAnimFunc, {})();
}

}  // namespace CommonNotice
