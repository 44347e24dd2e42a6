/*
 * Keeps what the server last told about the manor war and works out, with the setup and the clock,
 * when the war is, what is red and where the player enters. The handlers at the end fill the state
 * and the functions above them read it, apart from the target, which attack() leaves for defend().
 * After openManors() has asked, the answer replaces the whole of `war` and emits `changed`.
 * Opening the shop, the spoils or the draw sets a mark for the day, which the red points and
 * hasOpenedDraw() check.
 */
#include "features/wars/manor/ManorManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "features/guild/bonfire/GuildBonfire.h"
#include "features/shops/Shops.h"
#include "host/ScriptHostManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DragonCityManager.h"
#include "schema/DungeonManager.h"
#include "shared/activities/OpenWindow.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::GetGlobalSetupTextParam2;

namespace ManorManager {
namespace {

struct State {
  msg::GS2U_GetManorWarInfoRet war;
  int64_t own = 0, target = 0, spoilsShop = 0;
  msg::GS2U_MountDrawNotify draws;
};
AccountState<State> state;

bool isWarOn() {
  // The server's flag, the day and the hours must all agree. The window takes in its first second
  // but not its last: with 72000 to 75600 the war is on at 72000 and over at 75600. Without a
  // window in the setup it is never on.
  const auto& window = GetGlobalSetupTextParam2("ManorActionOpenAndCloseTime");
  const double now = timer::timeOfDay();
  return state->war.m_is_open && !daysToWar() && !window.empty() && window[0][0] <= now && now < window[0][1];
}

bool isRed() { return hasJustBegun() || shopIsNew() || spoilsWait(); }
const MainMenuEntry entry{
    {.name = "ManorBtn",
     .gate = gate,
     .red = isRed,
     .press = [] { openManors(); },
     .textKey = "ManorPanel_Title"}};
const MainMenuEntry call{
    {.name = "ManorOpenBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = [] { return PlayerInfo::isInGuild() && isWarOn(); },
     .red = isRed,
     .press = [] { openManors(); },
     .textKey = "ManorPanel_Title"}};

// The first ten minutes of each war: the buttons on the main menu are red then.
const OpenWindow opening{{.functionId = gate.functionId, .today = [] {
                            constexpr int64_t calls = 600;
                            // This start has its own key in the setup, apart from the window that
                            // isWarOn() and nextWar() read. A start of 72000 keeps the buttons red
                            // until 72600.
                            const int64_t start = GetGlobalSetupParam("ManorWarOpenTime");
                            if (!state->war.m_is_open || daysToWar()) return List<OpenWindow::Hours>();
                            return List<OpenWindow::Hours>{{start, start + calls}};
                          }}};

// What the player has looked at today.
constexpr std::string_view shopMark = "OpenjadeShopPanel", spoilsMark = "OpenSpoilsPanel",
                           drawMark = "isOpenDrawPanel";

}  // namespace

void openManors(Callback<> back) {
  if (!DungeonManager::isCity()) return say("AutoExport2451");
  send(msg::U2GS_GetManorWarInfo{}, ManorMainPanel.onceAnswered(std::move(back)));
}
const msg::GS2U_GetManorWarInfoRet& war() { return state->war; }
void askForBids(int64_t manorWarId) { send(msg::U2GS_GetManorWarBidInfo{manorWarId}); }

// When

bool hasJustBegun() { return opening.isOpen(); }

// In how many days the next war is, if those before `ahead` days from now don't count.
static int64_t dayFrom(int64_t ahead) {
  // An empty list makes each day a war day. The remainder runs from 0 to 6, so the list must
  // number its days that way. The loop tries seven days from `ahead` on: on weekday 5, with only 5
  // in the list, dayFrom(0) gives 0 and dayFrom(1) gives 7.
  const auto& days = GetGlobalSetupTextParam2("ManorWarOpenDay");
  if (days.empty() || days[0].empty()) return ahead;
  constexpr int64_t aWeek = 7;
  for (int64_t day = ahead; day < ahead + aWeek; ++day)
    if (contains(days[0], (ScriptHostManager::DayOfWeek() + day) % aWeek)) return day;
  return ahead;
}

int64_t daysToWar() {
  const int64_t day = ServerValueManager::info().serverDaysOpen,
                first = GetGlobalSetupParam("ManorWarSeverOpen");
  // Up to the first war the weekday doesn't matter. If that is on day 5, day 3 gives 2 and day 5
  // gives 0; from day 6 on the list decides.
  return day <= first ? first - day : dayFrom(0);
}

std::string nextWar() {
  constexpr std::string_view weekdays[] = {"星期天", "星期一", "星期二", "星期三",
                                           "星期四", "星期五", "星期六"};
  constexpr double day = 86400;
  const auto& window = GetGlobalSetupTextParam2("ManorActionOpenAndCloseTime");
  int64_t days = daysToWar();
  // Today's war is over once its window has closed, so the search starts again from tomorrow.
  // Before that `days` stays 0, and the text shows the hours without a date.
  if (!days && !window.empty() && timer::timeOfDay() >= window[0][1]) days = dayFrom(1);
  std::string date, hours;
  if (days) {
    const double then = timer::time() + double(days) * day;
    // The remainder takes both 0 and 7 to Sunday, which is first in the array.
    const auto weekday = weekdays[timer::dayOfWeek(then) % std::ssize(weekdays)];
    date = str(dateText("Y/MM/DD", then), ' ', ScriptCallHost::phrase(weekday));
  }
  if (!window.empty())
    hours = str(durationText("HH:mm", window[0][0]), '~', durationText("HH:mm", window[0][1]));
  return str(ScriptCallHost::phrase("下次开放时间:  "), date, ' ', hours);
}

int64_t ownLevel() { return ManorWarData.Get(state->own).orEmpty().level; }

static void enter(int64_t manorWarId, int64_t otherwise) {
  if (GuildBonfire::campForbidsAndSays()) return;
  send(msg::U2GS_EnterManorWar{.m_manorWarID = manorWarId ? manorWarId : otherwise}, quietly);
}
void defend() { enter(state->war.m_myManorWarID, state->target); }
void attack(int64_t manorWarId) {
  // Stored before enter() can turn the player away, so defend() knows this manor even then. After
  // attack(12), a player without a manor of their own defends at 12.
  state->target = manorWarId;
  enter(manorWarId, state->war.m_myManorWarID);
}

// Rewards

static constexpr int64_t jadeCoin = 10;
bool shopIsNew() {
  constexpr int64_t worthALook = 500;
  return PlayerInfo::amountOf(jadeCoin) >= worthALook && ServerValueManager::isNewDayOfMonth(shopMark);
}
bool spoilsWait() { return state->spoilsShop && ServerValueManager::isNewDayOfMonth(spoilsMark); }
int64_t spoilsShop() { return state->spoilsShop; }
const msg::GS2U_MountDrawNotify& draws() { return state->draws; }

void openShop(const WayBack& way) {
  // The mark comes first, so the red point goes out for today even if no shop takes the coin.
  ServerValueManager::markDayOfMonth(shopMark);
  auto takesJade = lookUp(ShopShowData.rows(), jadeCoin, &ShopShowRow::CoinType);
  if (!takesJade) return say("AutoExport613");
  ShopManager::openShopFrom(takesJade->ID, way);
}
void openSpoilsPanel(Callback<> back) {
  ServerValueManager::markDayOfMonth(spoilsMark);
  ManorSpoilsPanel.Open(std::move(back));
}
void openDraw(Callback<> back) {
  // This mark serves hasOpenedDraw() alone; isRed() doesn't look at it.
  ServerValueManager::markDayOfMonth(drawMark);
  ManorDrawPanel.Open(std::move(back));
}
bool hasOpenedDraw() { return !ServerValueManager::isNewDayOfMonth(drawMark); }

namespace {

// The server

void GS2U_GetManorWarInfoRet(const msg::GS2U_GetManorWarInfoRet& reply) {
  state->war = reply;
  eventHub::emit(changed);
}
void GS2U_GetManorWarBidInfoRet(const msg::GS2U_GetManorWarBidInfoRet& bids) {
  // The answer may come after the player has closed the main screen, and then the bids must not
  // pop up on their own.
  if (ManorMainPanel.isOpen()) ManorBidsPanel.Open(bids);
}
void GS2U_ManorWarID(const msg::GS2U_ManorWarID& news) { state->own = news.m_manorWarID; }
void GS2U_MountDrawNotify(const msg::GS2U_MountDrawNotify& news) { state->draws = news; }
void GS2U_ShopAuctionNotify(const msg::GS2U_ShopAuctionNotify& news) { state->spoilsShop = news.m_shopID; }

const Handlers handlers{
    GS2U_GetManorWarInfoRet, GS2U_GetManorWarBidInfoRet, GS2U_ManorWarID, GS2U_MountDrawNotify,
    GS2U_ShopAuctionNotify};

}  // namespace
}  // namespace ManorManager

MODULE(
    "manager/ManorManager", ManorManager, openSpoilsPanel, knownAs("openLuckeyDrawPanel", openDraw),
    knownAs("isHasOpenedDrawPanel", hasOpenedDraw))

}  // namespace layer
