/*
 * Provides four welfare pages from the state that server messages fill for each account. Each page
 * turns its table rows or the server's list into rewards that are claimed, ready or still to be
 * reached. A granted claim is noted at once by the page's taken function, after which
 * WelfareManager raises the changed event; full lists from the server raise it themselves. Login
 * days are read from a server value, while levels count as reached once the server lists them.
 */
#include <map>
#include <optional>
#include <set>

#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "features/welfare/WelfareManager.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "schema/Prefabs.h"
#include "schema/WelfareManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"

// The pages whose rewards cost nothing: for logins, for signing in each day, for levels, and the happy card.
namespace layer::WelfareManager {
namespace {

using ScriptCallHost::phrase;

constexpr int64_t loginSwitch = 2;
constexpr ServerValue loginDays{valueOfPlayer, 75};

struct State {
  std::map<int64_t, bool> loginTaken;  // by day
  std::optional<bool> signedToday;     // no value: the server hasn't told yet
  std::set<int64_t> signedDays;
  std::map<int64_t, bool> levelTaken;  // by level; those that the player hasn't reached are missing
  std::map<int64_t, bool> moreTaken;   // the same for the second reward, which VIPs get
  msg::GS2U_sendHappyCardInfo card;
};
AccountState<State> state;

// ---- logins ----

// Rewards for logins have pieces of a hero. This gives the days on which they are enough for another
// star, each with the number of stars.
std::map<int64_t, int64_t> heroStars() {
  constexpr int64_t hero = 103003012, stars = 4;
  int64_t piece = 0, needs = 0, held = 0;
  List<int64_t> steps;
  for (int64_t star = 0; star < stars; ++star)
    if (auto row = HeroStarsData.Get(key(hero, star))) {
      piece = row->NeedItem;
      // Steps hold sums from the first star on: costs of 10, 20 and 30 pieces give 10, 30 and 60.
      steps.push_back(needs += row->ItemNum);
    }
  std::map<int64_t, int64_t> days;
  int64_t reached = 0;
  for (const auto& row : LoginRewardData.rows()) {
    for (const auto& [first, item, count] : rowsOf<3>(row.Item))
      if (item == piece) held += count;
    // Pieces add up over the rows, which must therefore be in order of days. With steps 10 and 30
    // and 10 pieces a day, the first day gets star 1 and the third star 2. If one day passes two
    // steps, the higher number of stars stays.
    for (; reached < steps.size() && steps[reached] <= held; ++reached) days[row.ID] = reached + 1;
  }
  return days;
}

// Whether it is taken goes by the row's ID, but whether it is reached goes by its Level, compared
// with the days of login.
TaskShown::State loginState(const LoginRewardRow& row) {
  return TaskShown::stateOf(isLoginRewardTaken(row.ID), row.Level <= loginDays());
}
List<TaskShown> loginRewards() {
  // The stars are worked out once and kept in the lambda, not again for each row.
  return tasksOf(LoginRewardData.rows(), [stars = heroStars()](const LoginRewardRow& row) {
    TaskShown reward{
        .state = loginState(row),
        .id = row.ID,
        .text = phrase("LoginGiftMainPanel_Day", row.Level),
        .progress = str(std::min(loginDays(), row.Level), "/", row.Level)};
    if (auto star = lookUp(stars, row.ID)) reward.text += " " + phrase("LoginGiftMainPanel_Stars", *star);
    for (const auto& [first, item, count] : rowsOf<3>(row.Item)) addGoods(reward.rewards, {{item, count}});
    return reward;
  });
}

// Switching the activity off here closes the page, since isOpen asks that switch. It must run
// after loginTaken has been updated, or the last reward would still seem unclaimed.
void closeLoginsWhenDone() {
  if (std::ranges::all_of(
          LoginRewardData.rows(), [](const auto& row) { return loginState(row) == TaskShown::claimed; }))
    ServerSwitchManager::setSwitch(loginSwitch, false);
}
void GS2U_sendLoginData(const msg::GS2U_sendLoginData& days) {
  // The flag is stored reversed: false from the server means that the reward is taken. Days that
  // aren't in the list keep what was known.
  for (const auto& day : days.m_data_list) state->loginTaken[day.m_day] = !day.m_isGetGift;
  closeLoginsWhenDone();
  tellChange();
}
// Raises no event, because GS2U_takeWelfareRet does so once this has returned.
void markLoginTaken(int64_t day) {
  state->loginTaken[day] = true;
  closeLoginsWhenDone();
}
// Its own isDue asks only for the states of the rows, which spares building texts and goods each
// time a red dot is checked.
const WelfarePage logins{
    {.kind = login,
     .name = "LoginGiftMainPanel_Logins",
     .switchId = loginSwitch,
     .rewards = loginRewards,
     .taken = markLoginTaken,
     .isDue = [] { return lookUp(LoginRewardData.rows(), TaskShown::ready, loginState) != nullptr; }}};
const StrengthHint loginHint{
    {.group = 15, .functionId = 233, .causes = {{35, [] { return logins.isDue(); }}}}};

// ---- signing in ----

List<TaskShown> signRewards() {
  // There is a single reward. Until the server has told, it is neither ready nor claimed; then
  // false makes it ready and true claimed.
  return {
      {.state = TaskShown::stateOf(state->signedToday == true, state->signedToday.has_value()),
       .text = phrase("LoginGiftMainPanel_Today"),
       .progress = phrase("LoginGiftMainPanel_Signed", state->signedDays.size())}};
}
void GS2U_sendRegisterData(const msg::GS2U_sendRegisterData& days) {
  state->signedToday = days.m_isRepair == 1;
  state->signedDays.clear();
  for (const auto& day : days.m_register_list) state->signedDays.insert(day.m_day);
  tellChange();
}
void askForSignedDays() { send(msg::U2GS_getRegisterData{}); }
const WelfarePage signing{
    {.kind = signIn,
     .name = "LoginGiftMainPanel_SignIn",
     .switchId = 1,
     .rewards = signRewards,
     .taken = [](int64_t) {
       // The mark shows at once, but the number of signed days comes from signedDays, so the list
       // is asked for again.
       state->signedToday = true;
       askForSignedDays();
     }}};
// Nothing is asked while the function or the page is closed. The opening of the function is heard
// below, so the question is then made up for.
void askWhileOpen() {
  if (gate.isOpen() && signing.isOpen()) askForSignedDays();
}
const EventHandler login{ServerValueManager::settled, askWhileOpen};
const EventHandler opened{GuideManager::opened, [](const Value& function) {
                            if (function.whole() == gate.functionId) askWhileOpen();
                          }};
const HearsServerValue moreLogins{loginDays, tellChange};
const HearsServerValue newDay{
    valueOfToday, 4,
    [] {
      // With the screen closed nothing is asked, as the panel asks for the same data whenever it
      // is enabled.
      if (WelfareMainPanel.isThere()) askForSignedDays();
    },
    HearsServerValue::fullSets};

// ---- levels ----

bool getsMore(const LevelRewardNewRow& row) {
  auto more = lookUp(state->moreTaken, row.Level);
  return more && !*more && row.LvVip > 0 && PlayerInfo::me().vip >= row.LvVip;
}
// A level is claimed only when nothing more can be had. Someone who took the first reward without
// VIP finds the level ready again after reaching the row's LvVip.
TaskShown::State levelState(const LevelRewardNewRow& row) {
  return TaskShown::stateOf(
      isLevelRewardTaken(row.Level) && !getsMore(row), state->levelTaken.contains(row.Level));
}
List<TaskShown> levelRewards() {
  return tasksOf(LevelRewardNewData.rows(), [](const LevelRewardNewRow& row) {
    TaskShown reward{
        .state = levelState(row), .id = row.Level, .text = phrase("LoginGiftMainPanel_Level", row.Level)};
    addGoods(reward.rewards, row.Item);
    addGoods(reward.rewards, row.Coin);
    if (row.LvVip > 0) {
      // The note about the second reward is shown to everybody, but its goods are listed only for
      // those whose VIP level is enough.
      reward.progress = phrase("LoginGiftMainPanel_More", row.LvVip);
      if (PlayerInfo::me().vip >= row.LvVip) {
        addGoods(reward.rewards, row.Item2);
        addGoods(reward.rewards, row.Coin2);
      }
    }
    return reward;
  });
}
void GS2U_sendLevelGiftData(const msg::GS2U_sendLevelGiftData& all) {
  // Both maps are emptied first, since a level missing from them means that it isn't reached.
  state->levelTaken.clear();
  state->moreTaken.clear();
  for (const auto& gift : all.m_gift_list) {
    state->levelTaken[gift.m_lvl] = !gift.m_isGetGift;
    state->moreTaken[gift.m_lvl] = !gift.m_extraGift;
  }
  tellChange();
}
const WelfarePage levelGifts{
    {.kind = levels,
     .name = "LoginGiftMainPanel_Levels",
     .switchId = 4,
     .rewards = levelRewards,
     .taken =
         [](int64_t level) {
           state->levelTaken[level] = true;
           // One claim takes both rewards if the VIP level is enough now. Otherwise the second
           // stays untaken, so that it can be claimed later.
           for (const auto& row : LevelRewardNewData.rows())
             if (row.Level == level && getsMore(row)) state->moreTaken[level] = true;
         },
     .isDue = [] { return lookUp(LevelRewardNewData.rows(), TaskShown::ready, levelState) != nullptr; }}};

// ---- the happy card ----

bool cardHasEnded() { return !state->card.m_isEnd; }  // then bonuses can be claimed
// A bonus is ready only if the card has ended and the server allows that day. The day serves as
// the id, by which taken finds the bonus again.
List<TaskShown> cardRewards() {
  List<TaskShown> rewards;
  for (const auto& bonus : state->card.m_bonus_list)
    rewards.push_back(
        {.state = TaskShown::stateOf(bonus.m_isGet == 1, cardHasEnded() && bonus.m_canGet == 1),
         .id = bonus.m_day,
         .text = phrase("LoginGiftMainPanel_Bonus", bonus.m_day),
         .rewards = {{.m_itemId = CurrencyItem::diamonds, .m_itemNum = bonus.m_gold}}});
  // The server's list may be in any order; the page shows it by days.
  std::ranges::stable_sort(rewards, {}, &TaskShown::id);
  return rewards;
}
void GS2U_sendHappyCardInfo(const msg::GS2U_sendHappyCardInfo& card) {
  state->card = card;
  tellChange();
}
const WelfarePage card{
    {.kind = happyCard,
     .name = "LoginGiftMainPanel_Card",
     .switchId = 5,
     .rewards = cardRewards,
     .taken =
         [](int64_t day) {
           for (auto& bonus : state->card.m_bonus_list)
             if (bonus.m_day == day) bonus.m_isGet = 1;
         },
     .note =
         [] {
           const auto& card = state->card;
           return phrase("LoginGiftMainPanel_Pool", card.m_bonusPool, card.m_bonusDays, card.m_count);
         }}};

const Handlers handlers{
    GS2U_sendLoginData, GS2U_sendRegisterData, GS2U_sendLevelGiftData, GS2U_sendHappyCardInfo};

}  // namespace

bool isLoginRewardTaken(int64_t day) {
  auto taken = lookUp(state->loginTaken, day);
  return taken && *taken;
}
// False also for a level that isn't reached, so this alone doesn't tell that a reward can be
// claimed.
bool isLevelRewardTaken(int64_t level) {
  auto taken = lookUp(state->levelTaken, level);
  return taken && *taken;
}

}  // namespace layer::WelfareManager
