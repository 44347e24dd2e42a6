/*
 * Keeps the progress and status of every long-term goal the server has told, sorts the goals of
 * the table into categories and classes, and sends the claims. Server messages overwrite records
 * and then emit the changed event, from which screens redraw. Newly reached goals and VIP levels
 * also go into a queue, from which showNext() takes one per call. Progress must be asked before
 * the list of reached goals, because its answer resets the statuses.
 */
#include "features/achievements/LongTermGoalManager/LongTermGoalManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "features/vip/VipScreenManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/gates.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace LongTermGoalManager {
namespace {

constexpr int64_t functionId = 197, allCategories = 1;
const MainMenuEntry entry{
    {.name = "AccomplishmentBtn", .gate = {functionId}, .area = MainMenuEntry::bottom, .red = anyWaits}};
const StrengthHint hint{{.group = 13, .functionId = functionId, .causes = {{33, anyWaits}}}};
const JumpTarget jump{{functionId}, [](const JumpRequest& to) { openScreen(to.back); }};

struct Record {
  int64_t progress = 0;
  Status status = doing;
};
struct State {
  std::unordered_map<int64_t, Record> records;
  List<int64_t> waitToShow;
};
// Belongs to the account, while the sorted goals below come from the table alone and stay the same
// for any player.
AccountState<State> state;
ModuleState<std::optional<std::map<int64_t, Classes>>> sorted;

Record recordOf(int64_t id) { return valueAt(state->records, id); }

// Backs all three red dot questions. The test gets the Page of a reached goal: the category at 0,
// the class at 1. The size is checked first, so the test may read both.
template <class Is>
bool anyReached(Is is) {  // goals without a category don't count, as no list shows them
  return std::ranges::any_of(state->records, [&](const auto& entry) {
    if (entry.second.status != reached) return false;
    const auto row = AttainmentsNewData.Get(entry.first);
    return row && row->Page.size() > 1 && is(row->Page);
  });
}

// Reached goals and VIP levels wait here until showNext() shows them over the main menu, one after the other.
// A number below 100 is a VIP level, any other the id of a goal.

void showLater(int64_t reached) {
  // The length of the queue, not to be confused with the equal vipLevels in showNext(). When the
  // queue is full, the oldest entry makes room for the new one.
  constexpr int64_t most = 100;
  if (state->waitToShow.size() == most) state->waitToShow.erase(state->waitToShow.begin());
  state->waitToShow.push_back(reached);
}
const EventHandler vip{ServerValueManager::vipRisen, [](const Value& level) { showLater(level.whole()); }};

void showNext() {  // TimeManager calls it once a second
  constexpr int64_t vipLevels = 100, switchId = 68;
  if (state->waitToShow.empty() || !MainMenuManager::MainScreenPanel.isOpen() ||
      (LongTermGoalReachedPanel.isOpen() && ScriptCallHost::UIIsOpenByName("VipUpShowPanel")))
    return;
  const int64_t first = state->waitToShow[0];
  // Taken out before it is known whether it can be shown: a goal that comes while the gate below
  // is closed is dropped and not tried again.
  state->waitToShow.erase(state->waitToShow.begin());
  if (first < vipLevels) VipScreenManager::openLevelReached(first);
  else if (Gate{functionId, switchId}.isOpen()) LongTermGoalReachedPanel.Open(first);
}

// What the server tells

void GS2U_sendAttainmentProgress(const msg::GS2U_sendAttainmentProgress& reply) {
  // Stores a whole new record, so the status falls back to doing. A negative progress counts as 0.
  for (const auto& [id, progress] : reply.m_progressList)
    state->records[id] = {.progress = std::max<int64_t>(progress, 0)};
  eventHub::emit(changed);
}
// Here the progress falls back to 0 instead. The panel doesn't need it for these goals, as it
// writes the full number for whatever is no longer doing.
void GS2U_sendAttainmentReachList(const msg::GS2U_sendAttainmentReachList& reply) {
  for (const auto& [id, isGet] : reply.m_reachList)
    state->records[id] = {.status = isGet ? claimed : reached};
  eventHub::emit(changed);
}
void GS2U_sendReachAttainment(const msg::GS2U_sendReachAttainment& news) {
  state->records[news.m_id] = {.status = reached};
  showLater(news.m_id);
  eventHub::emit(changed);
}
void GS2U_getAttainmentRewardRet(const msg::GS2U_getAttainmentRewardRet& reply) {
  // The ids that were claimed are taken from the request, as the reply is read for its error code
  // alone. Without a request at hand nothing can be marked.
  const auto claim = asked<msg::U2GS_getAttainmentReward>();
  if (refused(reply.m_err_code) || !claim) return;
  for (int64_t id : claim->m_prize_list) state->records[id] = {.status = claimed};
  eventHub::emit(changed);
}

const Handlers handlers{
    GS2U_sendAttainmentProgress, GS2U_sendAttainmentReachList, GS2U_sendReachAttainment,
    GS2U_getAttainmentRewardRet};

}  // namespace

// Built on the first call and kept from then on. Rows whose Page lacks a category or a class are
// left out, so they appear in no list and add no points.
const std::map<int64_t, Classes>& categories() {
  if (!*sorted) {
    auto& categories = sorted->emplace();
    for (const auto& row : AttainmentsNewData.rows())
      if (row.Page.size() > 1) categories[row.Page[0]][row.Page[1]].push_back(row.ID);
  }
  return **sorted;
}

// Gives an empty list for a category or class that doesn't exist. Sorting by the negated status
// puts reached (-1) before doing (0) and claimed (1), and equal ones by id: 3 claimed, 7 doing and
// 9 reached become 9, 7, 3.
List<int64_t> inOrder(int64_t category, int64_t goalClass, bool hidesClaimed) {
  List<int64_t> ids;
  const auto classes = lookUp(categories(), category);
  if (!classes) return ids;
  const auto all = lookUp(*classes, goalClass);
  if (!all) return ids;
  std::vector<std::pair<int64_t, int64_t>> order;
  for (int64_t id : *all)
    if (const Status status = recordOf(id).status; !hidesClaimed || status != claimed)
      order.emplace_back(-status, id);
  std::ranges::sort(order);
  for (auto [status, id] : order) ids.push_back(id);
  return ids;
}

Status statusOf(int64_t id) { return recordOf(id).status; }
int64_t progressOf(int64_t id) { return recordOf(id).progress; }

// A reached goal adds to got only after its reward is claimed. With two goals worth 10 and 5, the
// first claimed and the second reached, the result is 10 of 15.
Points points(int64_t category) {
  Points points;
  for (const auto& [number, classes] : categories())
    if (category == allCategories || number == category)
      for (const auto& [goalClass, ids] : classes)
        for (int64_t id : ids) {
          // The row is there without a check, because categories() took its ids from this same
          // table.
          const int64_t value = AttainmentsNewData.Get(id)->AttaVal;
          points.all += value;
          if (recordOf(id).status == claimed) points.got += value;
        }
  return points;
}

// The lock is checked just here; the two waitsIn() below answer for tabs inside the panel and
// leave it out.
bool anyWaits() {
  return !GuideManager::isLocked(functionId) && anyReached([](const auto&) { return true; });
}
bool waitsIn(int64_t category) {
  return anyReached([=](const auto& page) { return page[0] == category; });
}
bool waitsIn(int64_t category, int64_t goalClass) {
  return anyReached([=](const auto& page) { return page[0] == category && page[1] == goalClass; });
}

// The answer to the first request sets all goals back to `doing`. So the second one, for the goals that are
// reached, has to come after it.
static void askProgress(After after, Awaited how = {}) {
  send(msg::U2GS_getAttainmentProgress{}, how);
  // What is to happen afterwards goes with the second request, so that a screen opens with the
  // statuses already restored.
  send(msg::U2GS_getAttainmentReachList{}, how, std::move(after));
}
static const EventHandler login{
    PlayerInfo::known, [] { askProgress({}, quietly); }};  // for the red dot: rewards may wait to be claimed
void askAgain() { askProgress({}); }
void openScreen(Callback<> back) { askProgress(LongTermGoalPanel.onceAnswered(std::move(back))); }

void claim(const List<int64_t>& ids) { send(msg::U2GS_getAttainmentReward{ids}); }
// Goes through the records and not the categories, so a reached goal without a category is claimed
// too. With nothing to claim, the player gets a notice and no request is sent.
void claimAll() {
  List<int64_t> ids;
  for (const auto& [id, record] : state->records)
    if (record.status == reached) ids.push_back(id);
  if (ids.empty()) return say("无可领取成就");
  // The records are in an unordered map; sorting gives the request a fixed order.
  std::ranges::sort(ids);
  claim(ids);
}

}  // namespace LongTermGoalManager

namespace AccomplishmentManager = LongTermGoalManager;  // its name outside the layer
// Code outside the layer calls these two functions by other names, so renaming them here must
// leave the quoted names as they are.
MODULE(
    "manager/AccomplishmentManager", AccomplishmentManager, knownAs("OpenMainPanel", openScreen),
    knownAs("ShowAccomplishAchieve", showNext))

}  // namespace layer
