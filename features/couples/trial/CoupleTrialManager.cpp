/*
 * Keeps the player's runs in the couples' dungeon, lets them be bought and merged, follows the
 * waves during the trial and shows its result and rewards. Answers of the server are written into
 * the account's state first, and runsChanged then tells screens to read counts() and info() again.
 * Waves and fallen monsters belong to the map instead; they are fed by the map rule and the host's
 * count of kills. The handlers listed for reg() hear nothing until it has run.
 */
#include "features/couples/trial/CoupleTrialManager.h"

#include "config/MapAi.h"
#include "config/columns.h"
#include "config/lastReached.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/arrival.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/trial/monthCard.h"
#include "features/teams/TeamManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/PlayerInfo.h"
#include "schema/StoryDungeonManager.h"
#include "shared/buying/PriceLadder.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonRuns.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/MapRule.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/forMe.h"
#include "shared/screens/SharedScreens.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using CommonNotice::floatText, ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

namespace CoupleTrialManager {
namespace {

using Info = msg::GS2U_sendDungeonCoupleInfo;

// The runs as the shared merging code sees them. counts() returns the very member that the
// handlers below write to, so there is no second copy to keep in step.
struct Trial final : MergeableRuns {
  RunCounts today;
  const RunCounts& counts() const override { return today; }
  int64_t mergePrice() const override { return GetGlobalSetupParam("CoupleFB_GatherMoney"); }
  // The first condition that fails gives the reason: level, then runs, then money. The level must
  // be above the setup's value, so with 60 a player of level 60 is refused and one of 61 passes.
  // `answer` is called in either case, even if showTips is false and nothing is said.
  bool canMergeOrSays(bool showTips, Callback<bool> answer) override {
    const int64_t level = GetGlobalSetupParam("CoupleFB_Gather");
    // The first run costs nothing extra: at a price of 50, merging three runs costs 50 * 2 = 100.
    // Bound and unbound diamonds count together towards it.
    const int64_t cost = math::product(mergePrice(), runsAtOnce() - 1);
    std::string why;
    if (PlayerInfo::myLevel() <= level) why = phrase("CoupleFB_NewDesc38", level);
    else if (today.left() < fewest) why = phrase("DemonSquare_Desc2");
    else if (math::sum(PlayerInfo::purse().diamonds, PlayerInfo::purse().boundDiamonds) < cost)
      why = phrase("DemonSquare_Desc28");
    if (!why.empty() && showTips) floatText(why);
    answer(why.empty());
    return why.empty();
  }
  void buyMore() override { buyRun(); }
  bool askToMerge() override { return requestMerge(*this, mapID); }
  void showMerging(bool) override { eventHub::emit(runsChanged); }
};

struct State {
  Info info;
  Trial trial;
  bool isAsked = false;  // the partner wants the player to buy runs
};
AccountState<State> state;
MapState<Waves> theWaves;          // the server may tell them before the player is on the map
MapState<int64_t> fallenMonsters;  // on the whole map, as the host counted them last

const MainMenuEntry entry{{.name = "LoversBtn", .gate = gate, .area = MainMenuEntry::dungeons, .red = [] {
                             return isRed() || cardIsRed();
                           }}};
const MainMenuEntry invitation{
    {.name = "LoversBuyBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return state->isAsked; },
     .press =
         [] {
           const After opening = CoupleTrialPanel.onceAnswered(nullptr);
           send(msg::U2GS_getDungeonCoupleInfo{}, {.then = [=] {
                  // The invitation is cleared only when the answer is there; until then the button
                  // stays. The request takes one continuation, so this one has to call that of
                  // `opening` itself, or the screen wouldn't open.
                  state->isAsked = false;
                  opening.then();
                }});
         },
     .textKey = "Lovers_AskedToBuy"}};

// If the screen is closed nothing is fetched, because openTrial() asks anew anyway.
const EventHandler nextDay{ServerValueManager::settled, [] {  // a new day brings new runs
                             if (CoupleTrialPanel.isThere()) askForTrial();
                           }};

void GS2U_sendDungeonCoupleInfo(const Info& info) {
  state->info = info;
  // Replaces the counts as a whole, so what was added locally after a purchase gives way to the
  // server's numbers.
  counts() = {info.m_fightCount, info.m_maxFightCount, info.m_buyFightCountDay};
  // Opens the screen only for news that the player didn't ask for. After a request, the
  // continuation made by onceAnswered() does it. The state is already stored at this point, so the
  // screen finds it.
  if (message::comesUnasked<msg::U2GS_getDungeonCoupleInfo>() && !CoupleTrialPanel.isThere())
    CoupleTrialPanel.Open({});
  eventHub::emit(runsChanged);
}
void GS2U_sendChallengePic(const msg::GS2U_sendChallengePic& news) {
  CoupleTrialPicturesPanel.Open(news.m_pic_list);
}
void GS2U_inviteBuyGroupFightCountResult(const msg::GS2U_inviteBuyGroupFightCountResult& reply) {
  succeeded(reply.m_result, "CoupleFB_NewDesc35");
}
void GS2U_mergeFightCountResult(const msg::GS2U_mergeFightCountResult& reply) {
  // Merging is answered with the same message for other dungeons too, hence the comparison.
  if (mergedDungeon() == mapID) applyMerge(state->trial, reply);
}
void GS2U_sendInviteBuyGroupFightCount(const msg::GS2U_sendInviteBuyGroupFightCount&) {
  state->isAsked = true;
}

// Without a partner the invitation and the couple's data no longer hold. The run counts stay as
// they are.
const EventHandler parted{CoupleManager::parted, [] {
                            state->isAsked = false;
                            state->info.m_couple_info = {};
                            eventHub::emit(runsChanged);
                          }};

void GS2U_buyDungeonFightCountResult(const msg::GS2U_buyDungeonFightCountResult& reply) {
  // The dungeon is compared first, so the result of a purchase for another dungeon isn't looked at
  // here.
  if (dungeonOfPurchase(reply) != mapID || refused(reply.m_result)) return;
  counts().addBought(reply.m_times);
  say("DemonSquare_Desc22");
  ServerValueManager::markToday("HaveBuyLoversDungeon");
  eventHub::emit(runsChanged);
}

const Handlers handlers{
    GS2U_buyDungeonFightCountResult,     GS2U_sendDungeonCoupleInfo,        GS2U_sendChallengePic,
    GS2U_inviteBuyGroupFightCountResult, GS2U_sendInviteBuyGroupFightCount, GS2U_mergeFightCountResult};
// The month card's handlers go on and off with those of the trial. A group added here has to be
// added to unreg() too.
void reg() {
  handlers.reg();
  cardHandlers.reg();
}
void unreg() {
  handlers.unreg();
  cardHandlers.unreg();
}

// ---- in the trial ----

void beginTrial(int64_t) {
  runs().resetOnEntry();
  CoupleTrialInfoPanel.Open();
}
void GS2U_MonsterTotalWave(int64_t wave) {
  theWaves->total = wave;
  eventHub::emit(wavesChanged);
}
void GS2U_MonsterDeadWave(int64_t wave) {
  // The total has to be known first: a wave above it is dropped.
  if (wave > theWaves->total) return;
  // The count of fallen monsters starts again only if the wave really changes. Going from 2 to 3
  // clears it, while hearing 3 again keeps it.
  if (std::exchange(theWaves->now, wave) != wave) theWaves->fallen = 0;
  eventHub::emit(wavesChanged);
}

// The host counts all fallen monsters of the map, and begins anew if the map has loaded again.
const EventHandler kills{DungeonWays::monstersKilled, [](const Value& count) {
                           if (!CoupleTrialInfoPanel.isThere()) return;
                           const int64_t all = count.whole(), before = std::exchange(*fallenMonsters, all);
                           // Turns the map's running count into an increase for the wave: 12 and
                           // then 15 adds 3. If 2 follows 15, the count has begun anew, and the
                           // whole 2 is added.
                           theWaves->fallen += all < before ? all : all - before;
                         }};

// The two wave functions aren't among the handlers above; they are tied to this rule and so to
// maps with this AI.
const MapRule maps{
    {.ais = {MapAi::coupleTrial},
     .entered = beginTrial,
     .waves = GS2U_MonsterTotalWave,
     .waveOver = GS2U_MonsterDeadWave}};

// Means the couple alone: a team of three doesn't count, even if the partner is in it.
bool isWithPartner() {
  return TeamManager::team().members.size() == 2 && TeamManager::isInTeam(PlayerInfo::partnerId());
}
void showResult(const msg::GS2U_DungeonCoupleSettleAccounts& end) {
  if (!DungeonEnd::concerns(MapAi::coupleTrial)) return;
  CoupleTrialPicturesPanel.Close();
  // The order matters. A win without the partner gets the first text whatever m_isSuc says; in all
  // other cases m_isSuc alone decides between the other two.
  const char* text = end.m_isWin == 1 && !isWithPartner() ? "CoupleFB_NewDesc3"
                     : end.m_isSuc == 1                   ? "CoupleFB_NewDesc33"
                                                          : "CoupleFB_NewDesc34";
  CommonNotice::openBattleResult(
      {.isWon = end.m_isWin == 1,
       .gains = gains(end),
       .text = phrase(text),
       .intimacyText = intimacyGainText(end.m_name_list, end.m_intimacy),
       .dungeonId = DungeonManager::map().id,
       .leave = [] {
         // Asked when the result is left and not when it opens, as the player may be back in the
         // city by then.
         if (!DungeonManager::isMainCity()) DungeonManager::enterOrLeaveMap();
       }});
}
const Handlers end{showResult};

}  // namespace

// Hands out the state itself, so a change made through it is seen by runs() as well.
RunCounts& counts() { return state->trial.today; }
const Info& info() { return state->info; }
const Waves& waves() { return *theWaves; }
// Uses the server value and not counts(), which are filled only once the trial's info has come. So
// the menu can show its dot before that.
bool isRed() { return ServerValueManager::info().coupleTrialRunsLeft > 0; }

void askForTrial() { send(msg::U2GS_getDungeonCoupleInfo{}); }
// The screen opens after the answer, so that it starts with fresh counts.
void openTrial(Callback<> back) {
  send(msg::U2GS_getDungeonCoupleInfo{}, CoupleTrialPanel.onceAnswered(std::move(back)));
}

MergeableRuns& runs() { return state->trial; }

static int64_t priceLadderId() {
  constexpr int64_t usual = 32;
  return GetGlobalSetupParam("ConsTimeID_Dun26", usual);
}
// Depends on how many runs were bought today, so ask again after a purchase and don't keep the
// list.
List<Cost> runPrice() { return allCosts(PriceLadder::price(priceLadderId(), counts().m_buyFightCountDay)); }
// The number bought is passed as a function, which lets the dialog read it again while it is open.
// A request is for at least one run: 0 becomes 1.
void buyRun() {
  constexpr int64_t purchases = 3057;  // the VIP function that allows further runs
  const WayBack around = CoupleTrialPanel.wayBack(wayBackFrom(CoupleTrialPanel.name));
  auto buy = [](int64_t runs) { send(msg::U2GS_buyDungeonFightCount{mapID, std::max<int64_t>(1, runs)}); };
  CommonNotice::openBuyCountOrVip(
      purchases, [] { return counts().m_buyFightCountDay; }, priceLadderId(), {}, buy, around);
}
void askPartnerToBuy() { send(msg::U2GS_inviteBuyGroupFightCount{}); }

namespace {

// Needs at least five columns, which the callers check. Rows for another career or of another kind
// are skipped. Currencies are turned into their item's id before the search, so duplicates are
// found by one sort of id; with onlyOnce the first row wins, along with its binding. No amount is
// filled in.
void addReward(Gains& gains, const List<int64_t>& reward, bool onlyOnce) {
  enum Kind : int64_t { item = 1, currency };
  const auto [group, career, kind, goods, isBound] = columns<5>(reward);
  if (!isForMe(career) || (kind != item && kind != currency)) return;
  const int64_t id = kind == currency ? CurrencyType::asItem(goods) : goods;
  if (onlyOnce && std::ranges::count(gains, id, &ItemCellData::m_itemId)) return;
  gains.push_back({.m_itemId = id, .m_bind = isBound});
}
// Adds experience and coins that grow with the player's level: a standard of 2000 and a factor of
// 3 give 6000. A list with fewer than two entries, as in an empty row, adds nothing for its part.
void addLevelsShare(Gains& gains) {
  const auto& dungeon = DungeonBaseNewData.Get(mapID).orEmpty();
  const auto& level = ExpDistributionData.Get(PlayerInfo::myLevel()).orEmpty();
  if (dungeon.TeamExpPara.size() >= 2)
    gained::addExp(gains, math::product(level.StandardEXP, dungeon.TeamExpPara[1]));
  if (dungeon.MoneyPara.size() >= 2)
    gained::addCoin(gains, CurrencyType::coins, math::product(level.StandardMoney, dungeon.MoneyPara[1]), 0);
}

}  // namespace

// Takes the rows of every group, whatever their chance, so the same item may occur repeatedly and
// is listed once.
Gains allRewards() {
  Gains gains;
  for (const auto& reward : QingLvShiLianAwardData.Get(mapID).orEmpty().Award)
    if (reward.size() >= 5) addReward(gains, reward, true);
  addLevelsShare(gains);
  return gains;
}
Gains sureRewards() {
  const auto& row = QingLvShiLianAwardData.Get(mapID).orEmpty();
  // Picks the one reward group for the player's level. If it is 2, a row counts only if it starts
  // with 2 and its seventh number is 10000. The size is tested before those columns are read.
  // Repeated items stay, unlike in allRewards().
  const auto group = lastReached(row.OrderReward, PlayerInfo::myLevel());
  constexpr int64_t certain = 10000;
  Gains gains;
  for (const auto& reward : row.Award)
    if (reward.size() >= 7 && reward[0] == group && reward[6] == certain) addReward(gains, reward, false);
  addLevelsShare(gains);
  return gains;
}

const JumpTarget jumps[]{
    {{gate.functionId}, [](const JumpRequest& to) { openTrial(to.back); }},
    {{cardGate.functionId}, [](const JumpRequest& to) { openCard(to.back); }},
};

const HearsServerValue bought{valueOfToday, 100, askForTrial};

}  // namespace CoupleTrialManager

namespace LoversManager = CoupleTrialManager;  // its name outside the layer
// Callers outside the layer go by the names in quotes, so a function can be renamed here as long
// as its string stays.
MODULE(
    "manager/LoversManager", LoversManager, reg, knownAs("UnReg", unreg),
    knownAs("RequestMainPanelInfo", openTrial), knownAs("OpenLoversMonthCardPanel", openCard),
    knownAs("HaveLoversMonthCardRedPoint", cardIsRed), knownAs("OpenSettlePanel", showResult))

}  // namespace layer
