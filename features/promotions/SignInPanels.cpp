/*
 * Works out a Standing for each calendar from the activity, the player's signs and the clock, and
 * derives the dot, the first calendar shown and the page's lines from it. The buttons send one
 * request that names the calendar, the kind of reward and the day. After a successful reply the
 * client asks for the player's record again and shows the gained item. States are never stored:
 * each drawing computes them anew, so what the server tells and the passing of time both show up.
 */
#include <map>

#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "host/Texts.h"
#include "schema/signIn.h"
#include "shared/gains/GotItems.h"
#include "shared/models/ShownFigures.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/DayMarks.h"
#include "shared/player/forMe.h"
#include "shared/screens/Backdrop.h"

namespace layer {

using namespace PromotionCenterManager;
using ScriptCallHost::phrase;

// Calendars in which players sign in each day. Each day gives a reward, certain numbers of days more, and
// there is a big one at the end. The server tells which of these are reached, the clock what day it is.
namespace {

using Calendar = msg::SignCalendar;
using Reward = msg::SignAward;
using Terms = std::decay_t<decltype(Calendar().m_cond_list[0])>;
using Signs = decltype(Player().m_player_sign);

// lateForFree: the day has passed, but signing in still costs nothing. missed: it costs something.
enum class State { open, claimable, lateForFree, missed, done };
// Both states cost nothing, so they light the dot alike; a missed day doesn't, as it has to be
// paid for.
bool isDue(State state) { return state == State::claimable || state == State::lateForFree; }

ItemCellData cellOf(const Reward& reward) {
  enum Type : int64_t { item = 1, coin, equipment };
  // Coins are named by their currency, so their id is turned into that of an item first. Quality
  // and stars are filled in for equipment only.
  ItemCellData cell{
      .m_itemId = reward.m_type == coin ? CurrencyType::asItem(reward.m_id) : reward.m_id,
      .m_itemNum = reward.m_num,
      .m_bind = reward.m_bind};
  if (reward.m_type == equipment) {
    cell.quality = reward.m_chara;
    cell.m_star = reward.m_star;
  }
  return cell;
}

// The player's lists hold days of several calendars together, so the day alone wouldn't tell them
// apart.
bool hasDay(const List<msg::SignDay>& days, const Calendar& calendar, int64_t day) {
  return std::ranges::any_of(
      days, [&](const auto& signDay) { return signDay.m_id == calendar.m_id && signDay.m_day == day; });
}
double timeOf(const Activity& activity, int64_t day) {  // days are longer or shorter where the clocks change
  auto date = timer::localDate(double(activity.m_startTime));
  constexpr int64_t most = 10000;  // no calendar has more
  // Day 1 is the start date itself: with a start on the 3rd, day 5 gives 3 + 5 - 1, the 7th.
  // Counting in dates instead of adding 24 hours for each day keeps the result right across a
  // clock change.
  date.day += std::clamp<int64_t>(day, 0, most) - 1;
  return timer::timeOf(date);
}

// The references point into the activity's calendar, so a Day must not be kept beyond the call
// that made it. Callbacks have to copy what they need.
struct Day {
  const Terms& terms;
  const Reward& reward;
  State state;
};
// The order of the tests matters: a day that was taken is done whatever the clock says, and being
// claimable comes before being late.
State stateOf(const Activity& activity, const Signs& mine, const Calendar& calendar, const Reward& reward) {
  if (hasDay(mine.m_award_normal, calendar, reward.m_day)) return State::done;
  const bool isReached = hasDay(mine.m_reach_normal, calendar, reward.m_day);
  const double now = timer::time(), time = timeOf(activity, reward.m_day);
  constexpr double aDay = 24 * 60 * 60;  // the server's day may go on past the player's midnight
  if (isReached && time <= now && now < time + aDay) return State::claimable;
  // Catches the hours of that date which lie outside the 24 hours above, such as the last one of a
  // day with 25. A day that isn't reached yet stays open for its whole date.
  if (timer::isSameDate(time, now)) return isReached ? State::claimable : State::open;
  if (isReached && reward.m_rep == 1) return State::lateForFree;
  // A past day is missed here even if it was reached, unless m_rep is 1.
  return now < time ? State::open : State::missed;
}

// How far the player is in a calendar.
struct Standing {
  std::vector<Day> days = {};
  std::vector<std::pair<const Reward&, State>> totals = {};
  LookupResult<Reward> bigReward = {};
  State big = State::open;

  Standing(const Activity& activity, const Signs& mine, const Calendar& calendar) {
    for (const Terms& terms : calendar.m_cond_list) {
      // Terms without a reward for their day give no entry, so such a day counts neither as signed
      // nor as left.
      auto reward = lookUp(calendar.m_award_list, terms.m_day, &Reward::m_day);
      if (reward) days.push_back({terms, *reward, stateOf(activity, mine, calendar, *reward)});
    }
    // Needs the finished list of days, so the totals have to come after it.
    const int64_t count = std::ranges::count(days, State::done, &Day::state);
    for (const Reward& reward : calendar.m_total_award_list) {
      // Both sides have to agree: with 6 days done, the reward for 7 stays open even if the server
      // lists it as reached.
      const bool isReached = reward.m_day <= count && hasDay(mine.m_reach_total, calendar, reward.m_day);
      const bool isTaken = hasDay(mine.m_award_total, calendar, reward.m_day);
      totals.emplace_back(reward, isTaken ? State::done : isReached ? State::claimable : State::open);
    }
    // Only the first final reward is used. This, too, points into the calendar.
    if (!calendar.m_final_award_list.empty()) bigReward = calendar.m_final_award_list.begin();
    if (contains(mine.m_award_final, calendar.m_id)) big = State::done;
    else if (contains(mine.m_reach_final, calendar.m_id)) big = State::claimable;
  }

  // Also true for a calendar without days.
  bool isSigned() const {
    return std::ranges::all_of(days, [](const Day& day) { return day.state == State::done; });
  }
  bool isDayDue() const {
    return std::ranges::any_of(days, [](const Day& day) { return isDue(day.state); });
  }
  bool isTotalDue() const {
    return std::ranges::any_of(totals, [](const auto& total) { return isDue(total.second); });
  }
  bool isBigDue() const { return bigReward && big == State::claimable; }
  bool isRed() const { return isDayDue() || isTotalDue() || isBigDue(); }
  // A missing big reward doesn't keep a calendar from being finished.
  bool isFinished() const {
    return isSigned() && (!bigReward || big == State::done) &&
           std::ranges::all_of(totals, [](const auto& total) { return total.second == State::done; });
  }
};

// The calendar that shows first: one whose days are all signed and whose big reward is left, otherwise one in
// which a reward waits.
int64_t firstShown(const Activity& activity, const Signs& mine) {
  // The lowest type comes first; of one type, a calendar with a day to claim comes before one that has none.
  using Rank = std::pair<int64_t, bool>;
  std::optional<std::pair<Rank, int64_t>> best;
  for (const Calendar& calendar : activity.m_f_sign_list) {
    const Standing now(activity, mine, calendar);
    // Ends the search at once, so this case beats all ranks, including a better one found earlier
    // in the list.
    if (now.bigReward && now.big != State::done && now.isSigned()) return calendar.m_id;
    if (!now.isDayDue() && !now.isTotalDue()) continue;
    // The flag is negated because false sorts before true. Rank {1, false} comes before {1, true},
    // and that before {2, false}.
    const Rank rank{calendar.m_type, !now.isDayDue()};
    // The strict comparison keeps the earlier calendar when two have the same rank.
    if (!best || rank < best->first) best = {rank, calendar.m_id};
  }
  if (best) return best->second;
  return activity.m_f_sign_list.empty() ? 0 : activity.m_f_sign_list[0].m_id;
}

std::string seenMark(int64_t id) { return str("PCNew_SignInLoginRedPoint", id); }
ActivityKind::Dot dot(const Activity& activity, const Player& player) {
  if (!player.m_id) return {};  // the server hasn't told of the days
  // Without calendars isFinished stays true, so the dot isn't lit for nothing.
  bool isFinished = true, isRed = false;
  for (const Calendar& calendar : activity.m_f_sign_list) {
    const Standing now(activity, player.m_player_sign, calendar);
    isFinished = isFinished && now.isFinished();
    isRed = isRed || now.isRed();
  }
  // Besides a waiting reward, an unfinished calendar lights the dot once a day, until looked()
  // sets the mark.
  return {
      .red = isRed || (!isFinished && ServerValueManager::isNewDayFor(seenMark(activity.m_id))),
      .orNew = false};
}

// ---- conditions ----

int64_t spent(const auto& day, bool alsoBound) {
  // Other currencies are left out: for 30 diamonds and 20 bound ones the sum is 50 with alsoBound
  // and 30 without.
  int64_t sum = 0;
  for (const auto& [type, count] : day.m_coin)
    if (type == CurrencyType::diamonds || (alsoBound && type == CurrencyType::boundDiamonds))
      sum = math::sum(sum, count);
  return sum;
}

std::string daysText(int64_t days) {
  return phrase(days == 1 ? "PromotionSign_One" : "PromotionSign_Many", days);
}

struct Asked {
  std::string text = {}, progress = {};
  // A day without a condition shows just its date, with no colon after it.
  std::string after(std::string_view when) const { return str(when, text.empty() ? "" : ": ", text); }
};
Asked askedOf(const Terms& terms, const Signs& mine) {
  // These numbers aren't those of askedInTotal(), where recharges are 1 and spent diamonds 2.
  enum : int64_t { recharges = 2, spendsDiamonds, spendsAny };
  int64_t done = 0;
  std::string_view key;
  switch (terms.m_cond_type) {
    case recharges:
      key = "YYHD_qiandao8";
      for (const auto& [day, amount] : mine.m_recharge_list)
        if (day == terms.m_day) done = amount;
      break;
    case spendsDiamonds:
    case spendsAny:
      key = terms.m_cond_type == spendsAny ? "YYHD_qiandao10" : "YYHD_qiandao9";
      for (const auto& day : mine.m_cost_list)
        if (day.m_day == terms.m_day) done = spent(day, terms.m_cond_type == spendsAny);
      break;
    // Other types ask for nothing that is shown, so text and progress both stay empty.
    default: return {};
  }
  // With 30 of 100 reached, the progress reads 30/100. It isn't capped, so it can also read
  // 130/100.
  return {phrase(key, terms.m_cond_param), str(done, "/", terms.m_cond_param)};
}

// What rewards for many days ask for besides. Of several groups of conditions one has to be met, and each
// shows only its first one; of a single group all have to be met.
Asked askedInTotal(const Calendar& calendar, const Signs& mine) {
  enum : int64_t { recharges = 1, spendsDiamonds };
  // The maps sort groups and types by number, which fixes the order of the text. If a type appears
  // twice in a group, the later target replaces the earlier one.
  std::map<int64_t, std::map<int64_t, int64_t>> groups;
  for (const auto& [group, type, target] : calendar.m_total_cond_list) groups[group][type] = target;
  Asked asked;
  // Sums up all days in the player's lists, where askedOf() looks at a single day. Bound diamonds
  // don't count here.
  auto add = [&](int64_t type, int64_t target, std::string_view between) {
    int64_t done = 0;
    if (type == recharges)
      for (const auto& [day, amount] : mine.m_recharge_list) done = math::sum(done, amount);
    if (type == spendsDiamonds)
      for (const auto& day : mine.m_cost_list) done = math::sum(done, spent(day, false));
    const std::string amount = phrase("YYHD_qiandao18", CurrencyItem::diamonds, target);
    if (!asked.text.empty()) {
      asked.text += phrase(between);
      asked.progress += "  ";
    }
    asked.text += phrase(type == recharges ? "YYHD_qiandao12" : "YYHD_qiandao13", amount);
    asked.progress += str(done, "/", target);
  };
  for (const auto& [group, conditions] : groups)
    for (const auto& [type, target] : conditions) {
      add(type, target, groups.size() > 1 ? "YYHD_qiandao14" : "YYHD_qiandao15");
      // The first condition is the one with the lowest type. If group 1 asks for types 1 and 2 and
      // group 2 for type 2, the text names type 1 of the first and type 2 of the second.
      if (groups.size() > 1) break;
    }
  return asked;
}

// ---- what the player does ----

enum Kind : int64_t { oneDay = 1, madeUp, manyDays, allDays };

// Takes only the calendar's id along, not the reference, since the calendar may have been replaced
// when the button is pressed. The big reward belongs to no day and sends 0.
Callback<> signCallback(int64_t id, const Calendar& calendar, Kind kind, int64_t day = 0) {
  return [id, calendarId = calendar.m_id, kind, day] {
    send(msg::U2GS_activitySign{{id, calendarId, kind, day}});
  };
}

void GS2U_activitySignRet(const msg::GS2U_activitySignRet& reply) {
  if (refused(reply.m_err_code)) return;
  // Brings the new states; the reply itself is used only to find the reward to show.
  askForPlayer(reply.m_id);
  for (const Calendar& calendar : activity(reply.m_id).orEmpty().m_f_sign_list) {
    if (calendar.m_id != reply.m_sign_id) continue;
    const bool isBig = reply.m_kind == allDays;
    // Days that were made up give the same reward as those signed in time, so they share the last
    // list.
    const List<Reward>& rewards = isBig                      ? calendar.m_final_award_list
                                  : reply.m_kind == manyDays ? calendar.m_total_award_list
                                                             : calendar.m_award_list;
    for (const Reward& reward : rewards)
      if (isBig || reward.m_day == reply.m_day) return CommonNotice::showGained({cellOf(reward)});
  }
}
const Handlers handlers{GS2U_activitySignRet};

constexpr Screen<int64_t> PromotionSignInPanel = pageCard("ui/PromotionNew/PromotionNew_SignIn");
constexpr Screen<PlacedModel> SignInBigRewardPanel{
    .path = "ui/PromotionNew/PromotionNew_SignIn_Big", .chain = Chains::promotionScreens + 11, .layer = 3};
// Shares the chain of the panel and lies one layer below it, so that the model stands in front.
constexpr Screen<> SignInBigRewardBackdrop{
    .path = "ui/PromotionNew/PromotionNew_SignIn_BigBg", .chain = SignInBigRewardPanel.chain, .layer = 2};

// The model stands on the screen itself, in front of a picture that is a screen of its own.
class BigRewardPanel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Quit", press(&BigRewardPanel::Close)}, {"Title", label("PromotionSign_All")}};
  }
  void enable() override { keep(opened(SignInBigRewardBackdrop)); }

  ShownFigures figures_{*this};

 public:
  void Show(const PlacedModel& model) { figures_.showPlaced(child("ModelNode"), model); }
};

const ActivityKind kind{{.type = 113, .dot = dot, .page = &PromotionSignInPanel}};

// An id that no calendar has, such as 0 before one is chosen, gives an empty calendar instead of
// an error.
const Calendar& calendarOf(const Activity& activity, int64_t id) {
  return LookupResult<Calendar>(lookUp(activity.m_f_sign_list, id, &Calendar::m_id)).orEmpty();
}

class Panel final : public ActivityPage {
  const Calendar& calendar() const { return calendarOf(activity(), calendarId_); }

  List<Line> lines() override {
    const Signs& mine = player().m_player_sign;
    // Holds references into the activity, so it lives only while the lines are built.
    const Standing now(activity(), mine, calendar());
    List<Line> lines;
    if (now.bigReward)
      lines.push_back(
          {.text = bigRewardText(calendar()),
           .items = {cellOf(*now.bigReward)},
           .button = signButton(now.big, allDays),
           .more = modelButton()});
    for (const Day& day : now.days) {
      const Asked asked = askedOf(day.terms, mine);
      const std::string date = timer::monthAndDay(timeOf(activity(), day.terms.m_day));
      Line line{
          .text = asked.after(phrase("PromotionSign_Day", day.terms.m_day, date)),
          .progress = asked.progress,
          .items = {cellOf(day.reward)},
          .button = buttonOf(day),
          .sparkles = day.reward.m_vfx == 1};
      // Only a missed day shows a cost; one that is late for free uses the same request but pays
      // nothing.
      if (day.state == State::missed)
        line.costs = {{.m_itemId = costOf(day.terms), .m_itemNum = day.terms.m_rep_cost_num}};
      lines.push_back(std::move(line));
    }
    // The conditions belong to the calendar as a whole, so each of the totals below shows the same
    // text and progress.
    const Asked asked = askedInTotal(calendar(), mine);
    for (const auto& [reward, state] : now.totals)
      lines.push_back(
          {.text = asked.after(daysText(reward.m_day)),
           .progress = asked.progress,
           .items = {cellOf(reward)},
           .button = signButton(state, manyDays, reward.m_day)});
    return lines;
  }

  // The big reward may need fewer days than the calendar has.
  static std::string bigRewardText(const Calendar& calendar) {
    const auto& needs = calendar.m_final_cond_list;
    const int64_t days = needs.empty() ? 0 : needs[0].m_param;
    return days > 0 ? daysText(days) : phrase("PromotionSign_All");
  }
  static int64_t costOf(const Terms& terms) {  // the item that signing in for a missed day costs
    constexpr int64_t currency = 2;
    return terms.m_rep_cost_type == currency ? CurrencyType::asItem(terms.m_rep_cost_id)
                                             : terms.m_rep_cost_id;
  }
  Button signButton(State state, Kind kind, int64_t day = 0) const {
    return takeButton(isDue(state), state == State::done, signCallback(id(), calendar(), kind, day));
  }
  // Late and missed days both send madeUp. They differ in that a missed one goes through
  // afterPaying() first.
  Button buttonOf(const Day& day) {
    const Callback<> makeUp = signCallback(id(), calendar(), madeUp, day.terms.m_day);
    if (day.state == State::lateForFree) return {phrase("PromotionSign_Late"), makeUp, true};
    if (day.state != State::missed) {
      Button button = signButton(day.state, oneDay, day.terms.m_day);
      // Finished days keep the text that takeButton() gives them.
      if (day.state != State::done) button.text = phrase("PromotionSign_In");
      return button;
    }
    // Copies the terms and both ids, because the player may switch calendars or the server change
    // the price before the check runs. It then asks whether the calendar still has exactly these
    // terms.
    auto asked = [id = id(), calendar = calendarId_, terms = day.terms] {
      return contains(
          calendarOf(PromotionCenterManager::activity(id).orEmpty(), calendar).m_cond_list, terms);
    };
    return {
        phrase("PromotionSign_MakeUp"),
        afterPaying(costOf(day.terms), day.terms.m_rep_cost_num, unlessChanged(asked, makeUp))};
  }
  // The first model that suits the player's career is taken; without one the button stays empty.
  // The zoom is a percentage, so 150 becomes a scale of 1.5.
  Button modelButton() const {
    for (const auto& [career, model, zoom] : calendar().m_model)
      if (isForMe(career))
        return {phrase("PromotionSign_Look"), [=] {
                  SignInBigRewardPanel.Open({.what = {.configId = model, .scale = double(zoom) / 100}});
                }};
    return {};
  }

  List<Button> buttons() override {
    List<Button> buttons;
    // With a single calendar there is nothing to choose between.
    if (activity().m_f_sign_list.size() < 2) return buttons;
    for (const Calendar& calendar : activity().m_f_sign_list) {
      auto choose = [this, id = calendar.m_id] {
        calendarId_ = id;
        renew();
      };
      // The calendar on show gets an empty callback, and each button carries the red mark of its
      // own calendar, so rewards waiting in another one can be seen from here.
      buttons.push_back(
          {phrase("PromotionSign_Calendar", calendar.m_id),
           calendar.m_id == calendarId_ ? Callback<>() : Callback<>(whileHere(choose)),
           Standing(activity(), player().m_player_sign, calendar).isRed()});
    }
    return buttons;
  }
  void looked() override {
    const auto& all = activity().m_f_sign_list;
    // A choice stays as long as the activity still has that calendar, so new data doesn't throw
    // the player back to the first one.
    if (std::ranges::find(all, calendarId_, &Calendar::m_id) == all.end())
      calendarId_ = firstShown(activity(), player().m_player_sign);
    ServerValueManager::markToday(seenMark(id()));
  }

  int64_t calendarId_ = 0;  // chosen anew when the server tells of others

 public:
  void Show(int64_t id) {
    // Has to happen before the page shows; otherwise a calendar chosen on an earlier visit could
    // remain, and looked() wouldn't pick the most pressing one.
    calendarId_ = 0;
    ActivityPage::Show(id);
  }
};

}  // namespace

SCREEN(PromotionSignInPanel, Panel)
SCREEN(SignInBigRewardPanel, BigRewardPanel)
SCREEN(SignInBigRewardBackdrop, Backdrop)

}  // namespace layer
