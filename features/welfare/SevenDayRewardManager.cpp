/*
 * Holds what the server has told of the seven days' tasks, gifts and score stages, and answers
 * from it what the screen and the red dots ask. GS2U_SevenGiftInfoSync fills the state for each
 * account; statusOf and stagesNow work out from it and the present day what can be claimed, and
 * claims go out as messages that change nothing here by themselves. Rows of the table carry days
 * counted from the character's creation, while most public functions take a day from 1 to 7 and
 * add the group's start first. Offers, the gifts to look at, are worked out anew when the day or
 * the money becomes known after the sync.
 */
#include "features/welfare/SevenDayRewardManager.h"

#include <map>
#include <optional>
#include <set>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/anyOf.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/LongTermGoalManager.h"
#include "schema/PlayerInfo.h"
#include "schema/SevenDayRewardManager.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/guides/StrengthHint.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/DayMarks.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace SevenDayRewardManager {
namespace {

using Row = RewardSevenNewRow;
using ScriptCallHost::GetStringByName;

constexpr Gate gate{.functionId = 66};
// One mark serves all gifts together: once it is set for today, a further sync adds no offers on
// account of a new day.
constexpr std::string_view notice = "SevenDayRewardNotice";
constexpr int64_t sale = 99;  // the kind of condition that is a price

struct Entry {
  int64_t progress = 0;
  bool isTaken = false, isComplete = false;
};
struct State {
  int64_t group = 0, score = 0;  // group 0: there are no such days now
  int64_t start = 0;  // the group's first day; days are counted from the one on which the character was made
  double creationDay = 0;                             // the time at which that day began
  std::map<std::string, Entry, std::less<>> entries;  // by the keys of their rows
  std::set<std::pair<int64_t, int64_t>> stagesTaken;  // by group and place
  std::set<std::string, std::less<>> offers;          // keys of gifts at which the player should look
  bool isKnown = false, knowsDay = false, knowsMoney = false;  // what the server has told since the login
  std::optional<Callback<>> opens;  // the player waits for the screen, which leads back by this
};
AccountState<State> state;

// The day of creation is day 1, so with 3 days between then and now today is 4.
int64_t today() { return timer::daysBetween(state->creationDay, timer::time()) + 1; }
// The last day belongs to the seven: with a start of 8 it is 14.
int64_t lastDay() { return state->start + days - 1; }

// A row that the server hasn't mentioned reads as no progress, not complete and not taken. The
// empty entry is static because a reference to it is returned.
const Entry& progressOf(std::string_view index) {
  static const Entry nothing;
  auto entry = lookUp(state->entries, index);
  return entry ? *entry : nothing;
}

enum Status { open, claimable, taken, closed };
// The order of the checks matters: taken wins over everything, and a complete task is claimable
// before its time limit is looked at. Gifts skip the middle part, so they are never claimable,
// only open, taken or closed.
Status statusOf(const Row& row) {
  const Entry& entry = progressOf(row.Index);
  const int64_t now = today(), last = lastDay();
  if (entry.isTaken) return taken;
  if (row.Paging != giftPage) {
    // Finished tasks can be claimed for one day beyond the last. With start 1 a complete task of
    // day 3 is claimable on days 3 to 8, and closed on day 9.
    if (entry.isComplete && row.Day <= now && now <= last + 1) return claimable;
    // Such a task of day 3 is closed from day 4 on unless it was completed; others stay open until
    // the last day is over.
    if (row.TimeLmit == 1 && row.Day < now) return closed;
  }
  return last < now ? closed : open;
}

// Param is read last, so rows of other pages or of days still to come needn't have a price there.
// For a gift, any progress other than 0 ends the offer.
bool isOffered(const Row& row) {
  return row.Paging == giftPage && row.Day <= today() && today() <= lastDay() &&
         !progressOf(row.Index).progress && row.Param[0][0] == sale;
}
// Needs at least four numbers in the row's first condition, and takes the second and the fourth.
Cost priceOf(const Row& row) { return {row.Param[0][1], row.Param[0][3]}; }

// The day is one counted from the character's creation, as in the table, so callers that have a
// day from 1 to 7 must add the start first.
LookupResult<Row> find(int64_t day, int64_t page, int64_t id) {
  return RewardSevenNewData.Get(key(state->group, day, page, id));
}
// Looks only at rows of the present group, and with group 0 gives false without going through the
// table.
template <class Is>
bool anyEntry(Is is) {
  return state->group && anyOf(RewardSevenNewData.rows(), [&](const Row& row) {
           return row.Team == state->group && is(row);
         });
}

struct Stage {
  int64_t id = 0, number = 0, needs = 0;
  TaskShown::State state = TaskShown::doing;
};
// A stage's id is its place in CondPara, from 1. With a score of 50, a stage that needs 30 is
// ready and one that needs 60 is not.
List<Stage> stagesNow() {
  List<Stage> stages;
  int64_t id = 0;
  for (const auto& pair : RewardSevenStageData.Get(state->group).orEmpty().CondPara) {
    // The id is raised outside guarded, so whatever happens to one pair in there, the next still
    // gets its own place.
    const bool isTaken = state->stagesTaken.contains({state->group, ++id});
    guarded([&] {
      stages.push_back({id, pair[0], pair[1], TaskShown::stateOf(isTaken, pair[1] <= state->score)});
    });
  }
  return stages;
}

// The way back is either handed to the screen or, if the screen can't open, taken at once, so the
// player isn't left waiting.
void openNow(Callback<> back) {
  if (isUnlocked()) return SevenDayRewardMainPanel.Open({std::move(back)});
  say("功能未开启或已关闭");
  back();
}

// ---- the server ----

// The player should look at each gift once a day, and after a login at those that they can pay.
void addOfferIfDue(const Row& row, bool isNewDay, bool isLogin) {
  // Each row is guarded by itself, as prices come from numbers in the table that isOffered and
  // priceOf read without checking how many there are.
  guarded([&] {
    if (isOffered(row) && (isNewDay || (isLogin && priceOf(row).enough()))) state->offers.insert(row.Index);
  });
}
// At a login the server may tell the gifts first, and only then which day it is, or the player's money.
void renewOffers() {
  // Without a sync there are no entries to go through; the sync will add the offers itself when it
  // comes.
  if (!state->isKnown) return;
  // The mark has to be read before markToday sets it below, or no day would ever seem new here.
  const bool isNewDay = state->knowsDay && ServerValueManager::isNewDayFor(notice);
  for (const auto& [index, entry] : state->entries)
    if (auto row = RewardSevenNewData.Get(index)) addOfferIfDue(*row, isNewDay, true);
  if (state->knowsDay) ServerValueManager::markToday(notice);
  eventHub::emit(changed);
}
// Acts once for each account's state, as exchange gives the old value. If the sync came first, it
// offered all open gifts; now only those stay that a new day or enough money justifies.
void learnDay() {
  if (std::exchange(state->knowsDay, true)) return;
  state->offers.clear();  // as long as the day wasn't known, it was taken for a new one
  renewOffers();
}
void learnMoney() {
  if (!std::exchange(state->knowsMoney, true)) renewOffers();
}
const HearsServerValue day{valueOfWorld, 3, learnDay};
// This handler stores nothing from the message; the delay has the prices compared after it has
// returned and not in its midst.
void GS2U_currency_list(const msg::GS2U_currency_list&) { timer::delay(0, learnMoney); }

void GS2U_SevenGiftInfoSync(const msg::GS2U_SevenGiftInfoSync& info) {
  state->score = info.m_pt;
  state->group = info.m_group;
  const auto& rows = RewardSevenNewData.rows();
  // The day of the first row found for the group counts as its start, so the table must list the
  // group's first day before the others. Group and start must be set before the loop below, which
  // finds and judges rows by them.
  const auto first = lookUp(rows, state->group, &Row::Team);
  state->start = first ? first->Day : 0;
  // Only the date is kept, so a character made late in the evening counts from the beginning of
  // that same date.
  const auto made = timer::localDate(double(info.m_create_time));
  state->creationDay = timer::timeOf({made.year, made.month, made.day});
  // While the day is unknown, the first sync counts as a new day and later ones don't. learnDay
  // puts this right afterwards.
  const bool isNewDay = state->knowsDay ? ServerValueManager::isNewDayFor(notice) : !state->isKnown;
  for (const auto& task : info.m_task_list)
    if (auto row = find(task.m_day, task.m_page, task.m_id)) {
      // Entries are replaced one at a time and the rest are kept, so a sync may bring just the
      // tasks that have changed.
      state->entries[row->Index] = {task.m_progress, task.m_is_get, task.m_is_complete};
      // isKnown is still false during the first sync, which is how that one counts as the login;
      // it may be set only after the loop.
      addOfferIfDue(*row, isNewDay, !state->isKnown);
    }
  // Stages are added and never removed. As the group is part of the key, a new group still starts
  // with none taken.
  for (const auto& stage : info.m_award_list) state->stagesTaken.insert({stage.m_group, stage.m_id});
  if (state->knowsDay) ServerValueManager::markToday(notice);
  state->isKnown = true;
  eventHub::emit(changed);
  // Emptying opens first keeps both the timer of openScreen and a later sync from using the same
  // way back again.
  if (auto back = std::exchange(state->opens, {})) openNow(std::move(*back));
}

// Success changes nothing in the state: progress, taken rewards and stages come from
// GS2U_SevenGiftInfoSync alone.
void GS2U_SevenGiftBuyRet(const msg::GS2U_SevenGiftBuyRet& reply) { refused(reply.m_err_code); }
void GS2U_SevenTaskAwardRet(const msg::GS2U_SevenTaskAwardRet& reply) { refused(reply.m_err_code); }
void GS2U_SevenPtAwardRet(const msg::GS2U_SevenPtAwardRet& reply) { refused(reply.m_err_code); }
const Handlers handlers{
    GS2U_currency_list, GS2U_SevenGiftInfoSync, GS2U_SevenGiftBuyRet, GS2U_SevenTaskAwardRet,
    GS2U_SevenPtAwardRet};

const MainMenuEntry entry{{.name = "SevenRewardBtn1", .gate = gate, .shows = isUnlocked, .red = isRed}};
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openScreen(to.back); }};
const StrengthHint hint{{.group = 23, .causes = {{51, rewardWaits}}, .isOpen = isUnlocked}};

// How a number of a task's condition reads, by the condition's kind and the number's place in it. For
// some it is a name, such as a dungeon's.
std::string meaning(int64_t kind, int64_t place, int64_t number) {
  constexpr int64_t ofDungeons[] = {21, 23, 24, 25, 26, 27, 28, 29, 31, 32};
  constexpr int64_t ofFloors = 9, ofPieces = 12, ofProphecies = 47;
  // Numbers count the keys from 1, so 2 gives the second text. A number outside the list is shown
  // as it is.
  auto oneOf = [=](List<std::string_view> keys) {
    return 1 <= number && number <= keys.size() ? GetStringByName(keys[number - 1]) : str(number);
  };
  if (place == 2 && contains(ofDungeons, kind)) return DungeonBaseNewData.Get(number).orEmpty().DungeonName;
  // This is a whole division, so 25 and 27 both read 5.
  if (place == 2 && kind == ofFloors) return str(number / 5);
  if (place == 2 && kind == ofProphecies) {
    auto prophecy = ProphecyData.Get(key(number, 1));
    if (!prophecy) printError("七天奖：详细描述找不到对应预言之书数据");
    return prophecy.orEmpty().Name;
  }
  if (place == 3 && kind == ofPieces) return oneOf({"AutoExport943", "AutoExport944"});
  if (place == 4 && kind == ofPieces) return oneOf({"goods_normal", "AutoExport2", "SuitType3"});
  return str(number);
}

}  // namespace

// ---- what others ask ----

bool isUnlocked() { return state->group && gate.isOpen(); }
int64_t score() { return state->score; }
// With start 8, day 10 is the third. The clamp keeps 7 on the day after the end, when rewards can
// still be claimed.
int64_t currentDay() { return std::clamp<int64_t>(today() - state->start + 1, 1, days); }

std::string taskText(int64_t day, int64_t page, int64_t id) {
  if (!state->group) return {};
  auto row = find(day, page, id);
  if (!row) {
    printError("七天奖：详细描述找不到对应数据");
    return {};
  }
  std::string values[4];
  if (!row->Param.empty()) {
    const auto& condition = row->Param[0];
    // Place 0 holds the kind, so values begin at 1, and at most four fit the text. A condition
    // with three numbers fills two values and leaves the others empty; an empty one is never read.
    for (int64_t place = 1; place < std::min<int64_t>(condition.size(), 5); ++place)
      values[place - 1] = meaning(condition[0], place, condition[place]);
  }
  return ScriptCallHost::GetStringWithParams(
      GetStringByName(row->Des), values[0], values[1], values[2], values[3]);
}

List<TaskShown> entries(int64_t day, int64_t page) {
  const int64_t date = state->start + day - 1;
  std::vector<std::pair<int64_t, TaskShown>> ordered;
  // Ids run from 1 without a gap: the first one missing ends the page.
  for (int64_t id = 1; auto row = find(date, page, id); ++id) {
    const Status status = statusOf(*row);
    // An open gift whose day has come is shown as ready, although statusOf doesn't call it
    // claimable; isForSale tells the two apart.
    const bool canBuy = page == giftPage && status == open && date <= today();
    ordered.push_back(
        {row->Oder,
         {.state = TaskShown::stateOf(status == taken, status == claimable || canBuy),
          .id = id,
          .text = taskText(date, page, id),
          .progress = status == closed ? ScriptCallHost::phrase("SevenDayRewardMainPanel_Over")
                      : page == giftPage
                          ? ""
                          : ScriptCallHost::phrase(
                                "SevenDayRewardMainPanel_Progress", progressOf(row->Index).progress),
          .rewards = CommonUI::rewards(row->Reward),
          .isForSale = page == giftPage}});
  }
  // Only the order on the screen changes. Each entry keeps the id of its row, by which takeReward
  // finds it, and equal places stay in order of id.
  std::ranges::stable_sort(ordered, {}, &std::pair<int64_t, TaskShown>::first);
  List<TaskShown> entries;
  for (auto& [order, entry] : ordered) entries.push_back(std::move(entry));
  return entries;
}
// Progress stops at what the stage needs: a score of 80 reads 60/60 for a stage that needs 60.
List<TaskShown> stages() {
  List<TaskShown> shown;
  const auto& rewards = RewardSevenStageData.Get(state->group).orEmpty().Reward;
  for (const Stage& stage : stagesNow())
    shown.push_back(
        {.state = stage.state,
         .id = stage.id,
         .text = ScriptCallHost::phrase("SevenDayRewardMainPanel_Stage", stage.needs),
         .progress = str(std::min(state->score, stage.needs), "/", stage.needs),
         .rewards = CommonUI::rewards(rewards, stage.number)});
  return shown;
}

bool rewardWaits() {
  return isUnlocked() && (anyEntry([](const Row& row) { return statusOf(row) == claimable; }) ||
                          std::ranges::any_of(stagesNow(), [](const Stage& stage) {
                            return stage.state == TaskShown::ready;
                          }));
}
// Offers are looked up through the rows of the present group, so keys left from another group
// light no dot.
bool isRed() {
  return rewardWaits() ||
         (isUnlocked() && anyEntry([](const Row& row) { return state->offers.contains(row.Index); }));
}
bool isDue(int64_t day, int64_t page) {
  const int64_t date = state->start + day - 1;
  return anyEntry([=](const Row& row) {
    return row.Day == date && (!page || row.Paging == page) &&
           (statusOf(row) == claimable || state->offers.contains(row.Index));
  });
}
// Raises no event, so a caller that wants the red dots redrawn must see to that itself. Page 0 has
// no special meaning here, unlike in isDue.
void markLookedAt(int64_t day, int64_t page) {
  for (int64_t id = 1; auto row = find(state->start + day - 1, page, id); ++id)
    state->offers.erase(row->Index);
}

void takeReward(int64_t day, int64_t page, int64_t id, const WayBack& around) {
  const int64_t date = state->start + day - 1;
  auto row = find(date, page, id);
  if (!row) return;
  // The entry is copied into the callback below, so the purchase that is sent names the group and
  // day of this call, even if the state has changed by then.
  const msg::SevenEntry entry{state->group, date, page, id};
  if (page != giftPage) {
    send(msg::U2GS_SevenTaskAwardReq{entry});
    return;
  }
  pay(priceOf(*row), {}, [entry] { send(msg::U2GS_SevenGiftBuyReq{entry}); }, around);
}
void takeStage(int64_t id) { send(msg::U2GS_SevenPtAwardReq{state->group, id}); }

// If the server takes longer than a second, nothing opens, and the player
// is led back to where they came from.
void openScreen(Callback<> back) {
  constexpr double patience = 1;
  constexpr std::string_view tag = "SevenDayRewardAnswer";
  // Even an empty way back gives opens a value, so a call without one still opens the screen when
  // the answer comes.
  state->opens = std::move(back);
  send(msg::U2GS_SevenGiftInfoReq{});
  timer::cancelDelay(tag);  // of an earlier call, maybe by another account
  timer::delay(
      patience,
      [] {
        // If the answer came in time, opens is already empty and nothing happens. If not, it is
        // emptied here, and a later answer only refreshes the state.
        if (auto late = std::exchange(state->opens, {})) (*late)();
      },
      tag);
}

}  // namespace SevenDayRewardManager

MODULE(
    "manager/SevenDayRewardManager", SevenDayRewardManager, knownAs("OpenMainPanel", openScreen),
    knownAs("FuncIsOpen", isUnlocked), knownAs("GetRedPoint_CanGet", rewardWaits))

}  // namespace layer
