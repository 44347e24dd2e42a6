#include "features/arenas/arena/ArenaManagerPrivate.h"

#include <set>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/OpenWindow.h"
#include "shared/buying/PriceLadder.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/dungeons/showsAgain.h"
#include "shared/looks/PlayerLook.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/player/VipManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

namespace ArenaManager {
namespace {

constexpr ServerValue foughtToday{valueOfToday, 72};
constexpr ServerValue ownChallenges{valueOfPlayer, 129};

constexpr int64_t freeChallenges = 3010;  // the VIP function that tells how many challenges a day are free
constexpr int64_t arenaSweeps = 2;        // m_type of the request to sweep

struct State {
  std::optional<msg::GS2U_ArenaPlayerInfo> info;
  std::optional<int64_t> rank;
  int64_t rankBefore = 0;
  std::optional<msg::ArenaRival> rival, swept;  // challenged last; beaten last for the reward alone
  // A sweep waits until the challenges that were bought for it are counted. This is how many
  // there were before.
  std::optional<int64_t> paidFrom;
  double refreshed = 0;
};
AccountState<State> state;

// The main menu reminds the player before ranks are rewarded. Each reminder lasts until the next one, the
// last until the rewards.
List<OpenWindow::Hours> reminderHours() {
  std::set<int64_t> starts;
  for (const auto& entries : ScriptCallHost::GetGlobalSetupTextParam2("ArenaNoticeTime"))
    for (int64_t minutes : entries)
      if (minutes > 0) starts.insert(settlement() - minutes * 60);
  List<OpenWindow::Hours> all;
  for (int64_t start : starts) {
    if (!all.empty()) all.back().end = start;
    all.push_back({start, settlement()});
  }
  return all;
}
const OpenWindow reminder{
    {.functionId = gate.functionId,
     .today = reminderHours,
     .sound = "Sounds/speech/yd_53",
     .event = "RefreshArenaShow"}};

const MainMenuEntry entry{{.name = "ArenaBtn", .gate = gate, .area = MainMenuEntry::activities}};
const MainMenuEntry reminderEntry{
    {.name = "ArenaAwardBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = [] { return reminder.isOpen(); },
     .says = [] { return timer::hoursMinutes(double(settlement())); }}};
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openLadder(to.back); }};

void tellChange() { eventHub::emit(changed); }
void sweepAll(int64_t times);
void sweepPaid() {
  if (std::exchange(state->paidFrom, {})) sweepAll(challengesLeft());
}
void sweepOnceCounted() {
  if (state->paidFrom && *state->paidFrom != ownChallenges()) sweepPaid();
}
const HearsServerValue counts[]{{foughtToday, tellChange}, {boughtToday, tellChange}, {ownChallenges, [] {
                                                                                         tellChange();
                                                                                         sweepOnceCounted();
                                                                                       }}};

void setRank(int64_t rank) {
  if (state->rank == rank) return;
  state->rankBefore = state->rank.value_or(rank);
  state->rank = rank;
}

void askRivals() { send(msg::U2GS_ArenaRefreshTarget{}); }
void show(const ChallengeResult& ended) {
  if (DungeonManager::map().id == mapId) showsAgain([=] { ArenaFightResultPanel.Open(ended); });
  ArenaFightResultPanel.Open(ended);
  askRivals();
}

// What the server tells

void GS2U_ArenaPlayerInfo(const msg::GS2U_ArenaPlayerInfo& reply) {
  remember(reply.m_historyList);
  setRank(reply.m_rankNumber);
  state->info = reply;
  tellChange();
}

void GS2U_FightArenaResult(const msg::GS2U_FightArenaResult& end) {
  setRank(end.m_newRank);
  show(
      {.won = end.m_isWin == 1,
       .before = state->rankBefore,
       .rank = end.m_newRank,
       .exp = end.m_exp,
       .coins = end.m_coinList,
       .rival = state->rival,
       .forRank = end.m_proCoinList});
}

void GS2U_ArenaDirectWinRet(const msg::GS2U_ArenaDirectWinRet& reply) {
  if (refused(reply.m_result)) return;
  setRank(reply.m_rankNumber);
  tellChange();
}
void GS2U_MopUpArenaResult(const msg::GS2U_MopUpArenaResult& reply) {
  if (reply.m_info_list.empty()) return;
  const auto& end = reply.m_info_list[0];
  if (refused(end.m_errorCode) || !ArenaMainPanel.isThere()) return;
  show(
      {.won = true,
       .before = rank(),
       .rank = rank(),
       .exp = end.m_exp,
       .coins = end.m_coinList,
       .rival = state->swept});
}

void sweepAll(int64_t times) {
  if (times <= 0) return say("NewMiaoShuDesc22");
  send(msg::U2GS_OneKeyMopUp{.m_type = arenaSweeps, .m_times = times});
}
void GS2U_buyArenaFightCount(const msg::GS2U_buyArenaFightCount& reply) {
  if (!refused(reply.m_result)) tellChange();
}
void GS2U_HelperMopUpRet(const msg::GS2U_HelperMopUpRet& reply) {
  const auto request = asked<msg::U2GS_OneKeyMopUp>();
  if (!request || request->m_type != arenaSweeps || refused(reply.m_err_code)) return;
  DungeonHubManager::showSwept(reply);
  tellChange();
}

const Handlers handlers{GS2U_ArenaPlayerInfo,  GS2U_FightArenaResult,   GS2U_ArenaDirectWinRet,
                        GS2U_MopUpArenaResult, GS2U_buyArenaFightCount, GS2U_HelperMopUpRet};

void sendPurchase(int64_t count, Callback<> then = {}) {
  send(msg::U2GS_buyArenaFightCount{count}, until([] { return boughtToday(); }), {.then = std::move(then)});
}

// Notes who is challenged, and the rank that the player has now: the result tells how far they have
// risen from it.
void setRival(const msg::ArenaRival& rival) {
  state->rival = rival;
  state->rankBefore = rank();
}
// Beats a rival without a fight. If they stand below the player on the ladder, that only brings a reward.
void winUnfought(const msg::ArenaRival& rival) {
  if (rank() > 0 && rank() < rival.m_rankNumber) {
    if (send(msg::U2GS_MopUpArena{rival.m_rankNumber})) state->swept = rival;
  } else if (send(msg::U2GS_ArenaDirectWin{rival.m_rankNumber})) {
    setRival(rival);
  }
}

int64_t rankType() { return state->info ? state->info->m_rankType : 1; }

// How many challenges the player can buy for a sweep. A VIP level that is only lent counts as well, if the
// table vipFun says so. Whoever has fought more often than they may by now, since they have lost a VIP level,
// can buy none: the first ones would only make up for those fights.
int64_t challengesForSale() {
  if (challengesLeft() < 0) return 0;
  return std::max<int64_t>(0, VipManager::valueOf(purchases) - boughtToday());
}

// Leads players who close the ladder while they are on the arena's map back to the city.
void leaveMap() {
  if (DungeonManager::map().id != mapId) return;
  DungeonManager::goOn([] { DungeonManager::enterOrLeaveMap(); }, [] { openLadder(leaveMap); });
}

}  // namespace

// What others ask

void openLadder(Callback<> back) {
  if (CommonNotice::isOpenOrSays(gate.functionId)) ArenaMainPanel.Open(std::move(back));
  else back();
}

int64_t challengesLeft() {
  return VipManager::valueOf(freeChallenges, PlayerInfo::me().vip) - foughtToday() + ownChallenges();
}
int64_t purchasesLeft() { return VipManager::valueOf(purchases, PlayerInfo::me().vip) - boughtToday(); }

Robot robot(int64_t rank) {
  Robot robot;
  if (const auto named = ArenaData.Get(key(rankType(), rank)))
    robot.name = MonsterInfo::nameOf(named->MonsterID);
  const auto row = ArenaData.Get(key(1, rank));
  if (row && !row->MonsterPara.empty() && !row->MonsterPara[0].empty())
    robot.look = Pattern{.kind = Pattern::monster, .configId = row->MonsterPara[0][0]};
  return robot;
}

// For its screens

LookupResult<msg::GS2U_ArenaPlayerInfo> info() { return state->info ? &*state->info : nullptr; }
int64_t rank() { return state->rank.value_or(0); }
void askStanding() { send(msg::U2GS_GetArenaPlayerInfo{}); }
int64_t settlement() { return GetGlobalSetupParam("Arena_Award_Time"); }

List<LookupResult<ArenaRow>> rewardedRanks() {
  List<LookupResult<ArenaRow>> rows;
  for (int64_t first : {1, 2, 3, 4, 11, 21, 51, 101})
    if (const auto row = ArenaData.Get(key(1, first))) rows.push_back(row);
  return rows;
}

int64_t secondsToRefresh() {
  const double ready = state->refreshed + double(GetGlobalSetupParam("Arena_FreshTime")) + 1;
  return std::max<int64_t>(0, math::ceil(ready - timer::time()));
}
void refreshRivals() {
  if (secondsToRefresh() > 0) return;
  state->refreshed = timer::time();
  askRivals();
}

bool isEasy(const msg::Contender& rival) {
  constexpr double unit = 10000;
  const double ratio = double(ExpDistributionData.Get(PlayerInfo::me().level).orEmpty().ArenaFight) / unit;
  return ratio > 0 && double(PlayerInfo::me().battleValue) / double(rival.m_battle_value) > ratio;
}

void challenge(const msg::ArenaRival& rival) {
  // Below 0, after a VIP level has run out, the server decides.
  if (challengesLeft() == 0) return say("挑战次数不足");
  auto whoStandsThere = [rank = rival.m_rankNumber] {
    const auto now = lookUp(info().orEmpty().m_playerList, rank, &msg::ArenaRival::m_rankNumber);
    return now ? now->m_player.m_player_id : -1;  // 0: a robot
  };
  if (isEasy(rival.m_player))
    return CommonNotice::confirmOnceADay(
        "ArenaRimand",
        {.title = phrase("Arena_NewDesc36"),
         .content = phrase("Arena_NewDesc22"),
         .toggleText = phrase("Demon_BaseDesc10"),
         .buttons = noOrYes("CANCEL", "SURE")},
        unlessChanged(whoStandsThere, [rival] { winUnfought(rival); }));
  if (!DungeonManager::canEnterMapOrSays(mapId)) return;
  if (send(msg::U2GS_EnterArena{rival.m_rankNumber})) setRival(rival);
}

void buyChallenges(int64_t count) { sendPurchase(std::max<int64_t>(1, count)); }

void sweep(const WayBack& around) {
  if (const int64_t vip = DungeonHubManager::limitOfSweeps(sweepLimit).works; PlayerInfo::me().vip < vip)
    return say("Yjsd_text5", vip);
  const int64_t left = challengesLeft(), forSale = challengesForSale();
  // It is meant that all cost as much as the next one. Bought without a sweep, each costs its own step.
  PriceLadder::Costs costs;
  if (forSale)
    for (const auto& [item, price] : PriceLadder::price(priceLadder, boughtToday()))
      if (price > 0) costs[item] = math::product(price, forSale);
  const int64_t more = costs.empty() ? 0 : forSale;  // without a price none is for sale
  if (left <= 0 && !more) return say("Fam_Rule16");

  std::string content = phrase("Yjsd_text6", left + more);
  if (more) content += "\n" + phrase("Yjsd_text2", more, PriceLadder::text(costs));
  auto offer = [] { return std::pair(challengesForSale(), boughtToday()); };
  auto buyAll = [more] {
    sendPurchase(more, [before = ownChallenges()] {
      constexpr std::string_view tag = "Arena_PaidSweep";
      constexpr double patience = 3;  // seconds; the bought fights may never be told
      state->paidFrom = before;
      timer::cancelDelay(tag);
      timer::delay(patience, sweepPaid, tag);
      sweepOnceCounted();
    });
  };
  auto sure = [costs, around, paid = unlessChanged(offer, buyAll, [around] { sweep(around); })] {
    if (costs.empty()) sweepAll(challengesLeft());
    else PriceLadder::pay(costs, paid, around);
  };
  CommonNotice::confirm(
      {.title = phrase("RotaryNewText6"),
       .content = content,
       .buttons = noOrYes("RotaryNewText8", "RotaryNewText9", sure)});
}

void goOnAfterResult(const ChallengeResult& ended) {
  if (!ended.forRank.empty()) ArenaBestRankPanel.Open(ended);
  const bool isOnMap = DungeonManager::map().id == mapId;
  if (isOnMap) showsAgain([] { openLadder(leaveMap); });
  if (ArenaMainPanel.isThere()) tellChange();
  else if (isOnMap) openLadder(leaveMap);
}

Robot appearanceOf(const msg::ArenaRival& rival) {
  if (rival.m_player.m_name.empty()) return robot(rival.m_rankNumber);
  return {rival.m_player.m_name, figure(rival.m_player)};
}

}  // namespace ArenaManager

MODULE("manager/ArenaManager", ArenaManager, knownAs("OpenArenaMainPanel", openLadder))

}  // namespace layer
