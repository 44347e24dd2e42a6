#include "config/MapAi.h"
#include "config/nameOfMap.h"
#include "core/textAndNumbers.h"
#include "features/wars/border/BorderInvasionManagerPrivate.h"
#include "features/wars/storm/StormCityManager.h"
#include "host/GameSceneManager.h"
#include "host/Walking.h"
#include "schema/DungeonManager.h"
#include "schema/ServerValueManager.h"
#include "schema/StormCityManager.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValue.h"
#include "shared/ways/FindWayManager.h"

namespace layer {

using ScriptCallHost::phrase;

// What the player does on a border: they fight its bosses, walk to places, and call others or are called.
namespace BorderInvasionManager {
namespace {

constexpr ServerValue lastCall{valueOfToday, 92};
constexpr ServerValue callsToday{valueOfToday, 91};

struct Fight {
  List<msg::BorderBoss> bosses;
  int64_t curse = 0;
  bool hasBegun = false;  // the map has loaded
  Subscription mark;      // the host marks a player; its end takes that back
};
MapState<Fight> fight;

// The place to which the player goes on as soon as they are on that server's border.
struct Wish {
  int64_t server = 0;
  LocalPlayer::Place place = {};
  bool flies = false;  // another player has called them there; else they walk
};

struct State {
  msg::GS2U_BorderBossRankSync ranks;  // kept when the player leaves the border
};
AccountState<State> state;
WayState<std::optional<Wish>> wish;

bool isOn(int64_t server) {
  return DungeonManager::map().id == borderMapId && DungeonManager::marks().borderServer == server;
}
// The server tells whose border it is either before it lets the player in, or only after the map has loaded.
// So both events call this, and the later one has an effect.
void fulfilWish() {
  if (!*wish || !isOn((*wish)->server) || !fight->hasBegun) return;
  if (message::awaitsReply(msg::GS2U_RequestEnterMapResult::id))
    return;  // until that reply the player stands on the border that they are about to leave
  const Wish now = *std::exchange(*wish, {});
  if (now.flies) LocalPlayer::FlyTo(now.place);
  else LocalPlayer::MoveTo(now.place);
}
void fulfilWishIn(double seconds) {
  constexpr std::string_view tag = "BorderGuardMoveToBoss";
  timer::cancelDelay(tag);
  timer::delay(seconds, fulfilWish, tag);
}
constexpr double secondsBeforeWalk = 2;

// Tells the host which player takes what the boss drops, as it marks them.
void tellDropOwner() {
  int64_t owner = 0;
  for (const auto& fighter : state->ranks.m_rank_list)
    if (fighter.m_isAward == 1) owner = fighter.m_playerID;
  GameSceneManager::SetDropOwner(owner);
  if (owner && !fight->mark) fight->mark = Subscription([] { GameSceneManager::SetDropOwner(0); });
}

void beginVisit(int64_t /*map*/) {
  if (!state->ranks.m_rank_list.empty()) tellDropOwner();
  BorderBattlePanel.Open();
  fight->hasBegun = true;
  if (*wish) fulfilWishIn((*wish)->flies ? 0 : secondsBeforeWalk);
}
const MapRule maps{{.ais = {MapAi::borderInvasion}, .entered = beginVisit}};

}  // namespace

const List<msg::BorderBoss>& bosses() { return fight->bosses; }
const msg::GS2U_BorderBossRankSync& ranks() { return state->ranks; }
int64_t curse() { return fight->curse; }

bool walkTo(int64_t server, double x, double z) {
  wish->reset();
  if (isOn(server)) {
    LocalPlayer::MoveTo({x, z});
    return true;
  }
  if (StormCityManager::isHeldByWeddingAndSays()) return false;
  if (StormCityManager::mayVisit(server)) *wish = {server, {x, z}};
  constexpr int64_t toBorder = 7;
  if (server == DungeonManager::marks().borderServer) GameSceneManager::ChangeMap(toBorder, borderMapId);
  else StormCityManager::goToServer(server);
  return wish->has_value();
}

// Players of a high military rank call others to where they stand. A few times a day that is free.

static LookupResult<BorderMilitaryRow> callerRank() {
  auto rank = BorderMilitaryData.Get(PlayerInfo::record().militaryRank);
  return rank && rank->ClumpYN == 1 ? rank : nullptr;
}
bool mayConvene() { return bool(callerRank()); }
double untilConvene() {
  const int64_t last = lastCall();
  return std::max(0.0, double(last + callerRank().orEmpty().ClumpCD) - timer::time());
}

void convene() {
  if (!mayConvene() || untilConvene() > 0) return;
  std::optional<Cost> price;
  std::string_view tooPoor;
  const auto& prices = callerRank()->ClumpConsume;
  if (!prices.empty() && prices[0][0] <= callsToday()) {
    constexpr int64_t currency = 2;
    price = {prices[0][2], prices[0][3]};
    if (prices[0][1] == currency) tooPoor = "AutoExport1286";
  }

  std::string question = phrase("BJRQText94");
  if (price) {
    const auto number = [](int64_t count) { return ScriptCallHost::GetNumberString(count); };
    const auto colour = price->enough() ? Markup::inBrightGreen : Markup::inBrightRed;
    question +=
        str("\n\n", phrase("BJRQText95"),
            phrase(
                "{0}{1}", phrase("YYHD_qiandao18", price->item, price->count),
                colour(phrase("（{0}/{1}）", number(price->held()), number(price->count)))));
  }
  const auto call = [] {
    if (!isRunning(battles) || DungeonManager::map().id != borderMapId)
      return say("该活动已结束!");  // the battle has ended while the question was open
    if (!mayConvene() || untilConvene() > 0) return;
    const auto at = LocalPlayer::place();
    send(
        msg::U2GS_BorderConveneReq{.m_map_data_id = DungeonManager::map().id, .m_posX = at.x, .m_posY = at.z},
        until([] { return lastCall(); }));
  };
  const auto agreed = [price, tooPoor, call](bool) {
    if (price) pay(*price, tooPoor, call);
    else call();
  };
  CommonNotice::confirm(
      {.content = question, .buttons = {{phrase("BJRQText52")}, {phrase("BJRQText53"), agreed}}});
}

// The player was called by another one, and answers.
static void declineCall() {
  if (*wish && (*wish)->flies) wish->reset();  // they don't follow an earlier call any more, either
}
static void followCall(const msg::GS2U_BorderConveneNotice& call) {
  const LocalPlayer::Place place{call.m_posX, call.m_posY};
  if (call.m_map_data_id == DungeonManager::map().id &&
      call.m_server_id == DungeonManager::marks().borderServer)
    return LocalPlayer::MoveTo(place);
  if (!call.m_server_id) return;
  if (!StormCityManager::mayVisit(call.m_server_id)) return say("BJRQText13");
  if (StormCityManager::isHeldByWeddingAndSays()) return;
  *wish = {call.m_server_id, place, true};
  StormCityManager::enterBorder(call.m_server_id);
}

// The server

namespace {

void GS2U_BorderWarBossListSync(const msg::GS2U_BorderWarBossListSync& all) {
  fight->bosses = all.m_boss_list;
  std::ranges::stable_sort(fight->bosses, {}, &msg::BorderBoss::m_boss_id);
  eventHub::emit(fightChanged);
}
void GS2U_BorderBossRankSync(const msg::GS2U_BorderBossRankSync& all) {
  state->ranks = all;
  if (fight->hasBegun) tellDropOwner();
  eventHub::emit(fightChanged);
}
void GS2U_SyncBorderWarCurse(const msg::GS2U_SyncBorderWarCurse& news) {
  fight->curse = news.m_value;
  eventHub::emit(fightChanged);
}

std::string rankTitle(int64_t rank) {  // the keys count down: BJRQText79 is the highest rank, 10
  return phrase(2 <= rank && rank <= 10 ? str("BJRQText", 89 - rank) : "BJRQText202");
}
void GS2U_BorderConveneNotice(const msg::GS2U_BorderConveneNotice& news) {
  constexpr int64_t seconds = 30;
  CommonNotice::confirm(
      {.content = phrase(
           "BJRQText205", rankTitle(news.m_military_rank), news.m_name, nameOfMap(news.m_map_data_id),
           rounded(news.m_posX, 1), rounded(news.m_posY, 1)),
       .countdown = seconds,
       .buttons = noOrYes(
           "BJRQText52", "BJRQText53", [news] { followCall(news); }, declineCall),
       .news = {{"border call", timer::time() + seconds}}});
}
void GS2U_BorderConveneRet(const msg::GS2U_BorderConveneRet& reply) { refused(reply.m_err_code); }

void GS2U_player_enter_server_id(const msg::GS2U_player_enter_server_id& news) {
  if (*wish && news.m_server_id && news.m_server_id != (*wish)->server) wish->reset();
  if (*wish) fulfilWishIn(secondsBeforeWalk);
}

const Handlers handlers{GS2U_BorderWarBossListSync, GS2U_BorderBossRankSync, GS2U_SyncBorderWarCurse,
                        GS2U_BorderConveneNotice,   GS2U_BorderConveneRet,   GS2U_player_enter_server_id};

}  // namespace
}  // namespace BorderInvasionManager
}  // namespace layer
