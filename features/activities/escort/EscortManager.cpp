/*
 * Keeps what is known of the player's escort cart and carries out what the escort screens and menu
 * buttons ask. The server's messages fill state->convoy, whose start time tells whether a cart is
 * under way, while the host's calls fill state->cart with life, progress and riding. Changes to
 * either emit `changed`, on which the panels redraw. A trip to the NPC may cross a map change:
 * goToMap sets walksToNpc, and mapLoaded goes on from there. Requests that would clash, such as
 * renewing a cart and starting it, are held back while the other is unanswered.
 */
#include "features/activities/escort/EscortManager.h"

#include "config/MapAi.h"
#include "config/indices.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/Subscription.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "features/assistant/AssistantJob.h"
#include "features/wars/storm/StormCityManager.h"
#include "host/Activities.h"
#include "host/BattleUIManager.h"
#include "host/GameSceneManager.h"
#include "host/HostTaskManager.h"
#include "host/MapTriggers.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Weddings.h"
#include "shared/activities/OpenWindow.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/gains/Gains.h"
#include "shared/gains/GotItems.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MapSpot.h"
#include "shared/menu/SpotButtonManager.h"
#include "shared/notices/AssistantActivity.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/ways/FindWayManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::GetGlobalSetupTextParam2, ScriptCallHost::phrase;

namespace EscortManager {
namespace {

constexpr ServerValue escortsToday{valueOfToday, 62};
constexpr ServerValue renewedToday{valueOfToday, 95};

struct State {
  // A start time of 0 means that the cart still waits for the player, any other that it is under
  // way.
  msg::GS2U_sendConvoyInfo convoy;
  // Comes from the host and not from the server's news, and starts afresh when the convoy's start
  // time changes.
  Cart cart;
  bool isAtStart = false;    // the player stands beside the NPC
  bool hasVanished = false;  // the cart is lost, and the player hasn't been told yet
  double callsUntil = 0;     // until then the player is called to help others
};
AccountState<State> state;
WayState<bool> walksToNpc;  // the player is on the way to the NPC's map, and walks on to the NPC from there

void tellChange() { eventHub::emit(changed); }
bool isRiding() { return state->cart.isRidden; }

// escortsLeft and freeRefreshes are worked out from these counts, so a new count has to redraw the
// panels even if no convoy news comes with it.
const HearsServerValue counts[]{{escortsToday, tellChange}, {renewedToday, tellChange}};

// The main menu

List<OpenWindow::Hours> today() {
  List<OpenWindow::Hours> hours;
  for (const auto& window : ConfigIndex::escortWindows()) hours.push_back({window.startTime, window.endTime});
  return hours;
}
const OpenWindow doubleHoursWindow{
    {.functionId = gate.functionId, .switchId = gate.switchId, .today = today}};
// The first two entries can't show together: one needs that no cart is under way, the other that
// one is.
const MainMenuEntry entries[]{
    MainMenuEntry{
        {.name = "DoubleEscortBtn",
         .gate = gate,
         .area = MainMenuEntry::strip,
         .shows = [] { return doubleHoursWindow.isOpen() && escortsLeft() > 0 && !isUnderWay(); },
         .press = showWayToStart,
         .textKey = "FourSeaEscort_Twice"}},
    MainMenuEntry{
        {.name = "EscortBtn",
         .area = MainMenuEntry::strip,
         .shows = isUnderWay,
         .press = showWayToStart,
         .textKey = "FourSeaEscort_UnderWay",
         .says = wayText}},
    MainMenuEntry{
        {.name = "EscortHelpBtn",
         .area = MainMenuEntry::strip,
         .shows = [] { return timer::time() < state->callsUntil; },
         .press = askAttackedCarts,
         .textKey = "FourSeaEscort_Help"}},
};
const JumpTarget jump{
    {gate.functionId}, [](const JumpRequest& to) { EscortWayPanel.Open({.back = to.back}); }};

void setAtStart(bool isThere) { state->isAtStart = isThere; }
// isAtStart is set by a press on the spot and cleared when the player leaves it. goToStart reads
// it to open the carts without walking.
const MapSpot spot{
    {.kind = 24,
     .press =
         [] {
           openCarts();
           setAtStart(true);
         },
     .stands =
         [](bool isThere) {
           if (!isThere) setAtStart(false);
         }}};

// The ways

void leaveTasks() {
  HostTaskManager::EndCurTask();
  HostTaskManager::SetAutoTaskFlag(false);
}
void goToMap(int64_t mapId) {
  // Comes first, so that a player who can't enter the map keeps the current task.
  if (!DungeonManager::canEnterMapOrSays(mapId)) return;
  leaveTasks();
  if (isRiding() && GameSceneManager::IsInConvoyMap()) return say("NoRoad1");
  *walksToNpc = true;
  // The spot belongs to the map that the player is leaving, so the flag must not outlive it.
  state->isAtStart = false;
  SpotButtonManager::hideInMainMenu();
  DungeonManager::goOn([=] { DungeonManager::enterOrLeaveMap(mapId); }, FindWayManager::clearHere);
}

// Reads the first row of the setup text as map id, then NPC id. A row {1000, 55} gives 55 on map
// 1000, and 0 on any other map; an empty or too short setup gives 0 too.
int64_t npcOf(std::string_view setup) {
  const auto& ways = GetGlobalSetupTextParam2(setup);
  return !ways.empty() && ways[0].size() > 1 && ways[0][0] == DungeonManager::map().id ? ways[0][1] : 0;
}

// The host calls these when something happens to the cart

MapState<Subscription> noAutoAttack;  // until the cart has arrived, or the player is on another map
// Does nothing while a cart is under way, whoever calls it. To take the panel away, the start time
// has to be 0 first, as cartArrived sees to.
void hideBattleInfo() {
  if (isUnderWay()) return;
  EscortProgressPanel.Close();
  noAutoAttack->end();
}
void showBattleInfo(bool shows) {
  if (!shows) return hideBattleInfo();
  if (!GameSceneManager::IsInConvoyMap() || LocalPlayer::IsCruising() ||
      StormCityManager::borderHere() == StormCityManager::anothers)
    return;
  EscortProgressPanel.Open();
  BattleUIManager::HideAutoAttackPanel(true);
  // Holds the undo of the line above, which hideBattleInfo runs by ending it. This function is
  // called again and again during one escort, so a subscription that is already there is kept.
  if (!*noAutoAttack) *noAutoAttack = Subscription([] { BattleUIManager::HideAutoAttackPanel(false); });
}
// The status is 0 for riding and 1 for walking, so it can't be read as a truth value. Without a
// cart under way the event carries walks, even if the status given was 0.
void setRiding(int64_t status) {
  state->cart.isRidden = status == rides;
  showBattleInfo(isUnderWay());
  eventHub::emit(cartRidden, isUnderWay() ? status : walks);
  tellChange();
}
void setCartLife(double share) {
  // A share of 0 is dropped and the bar keeps its last value. The loss of a cart is told by
  // GS2U_VehicleDisappear instead.
  if (share == 0) return;
  state->cart.life = share;
  tellChange();
}
void setCartWay(double share) {
  state->cart.progress = share;
  tellChange();
}
void updateBattleInfo() { showBattleInfo(isUnderWay()); }
void doubleHoursChanged() { tellChange(); }
void setCartSafe(double seconds) {
  // Turns a span into a moment: 5 seconds given at time 100 are kept as 105, from which the panel
  // counts down by itself.
  state->cart.safeUntil = timer::time() + seconds;
  tellChange();
}

// The order matters. The message depends on the progress panel still being open, and
// hideBattleInfo closes that panel only once the start time is 0. The start time is cleared here
// without waiting for the server's next convoy news.
void cartArrived() {
  if (EscortProgressPanel.isThere()) say("WildEscortBattleInfo_Arrived");
  state->convoy.m_start_time = state->convoy.m_isBorder = 0;
  state->cart = {};
  hideBattleInfo();
  tellChange();
}

void offerAnother() {
  // Tested when the offer is due and not when the reward came. While the assistant plays, nobody
  // is asked.
  if (escortsLeft() <= 0 || AssistantManager::assistantIsPlaying()) return;
  CommonNotice::confirm(
      {.title = phrase("Convoy_Whole_Text23"),
       .content = phrase("Convoy_Whole_Text32"),
       .buttons = noOrYes("CANCEL", "AutoExport871", flyToStart),
       .news = {{"another escort"}}});
}
void showReward(const msg::GS2U_ConvoyAward& reward) {
  // Without gains there is no notice, and so no offer of another escort either. The two steps
  // below run in both cases.
  if (const Gains all = gains(reward); !all.empty()) CommonNotice::showGained(all, offerAnother);
  state->convoy.m_isBorder = 0;
  JobRunner::escortEnded();
}

// A map has loaded. A player who was sent there for a cart walks on to the NPC.
void mapLoaded() {
  constexpr std::string_view tag = "delayAutoExcortGo";
  timer::cancelDelay(tag);
  // The flag is taken before the map is looked at. A player who lands on some other map thus drops
  // the plan, and doesn't set off by surprise when a later map loads.
  const bool walksOn = std::exchange(*walksToNpc, false);
  if (DungeonManager::isMainCity() || !GameSceneManager::IsInConvoyMap()) return;
  if (isUnderWay()) showBattleInfo(true);
  else askConvoy();
  // The way starts 1.5 seconds after loading. The tag lets the next map load cancel it.
  if (walksOn) timer::delay(1.5, showWayToStart, tag);
}

// What the server tells

void GS2U_sendConvoyInfo(const msg::GS2U_sendConvoyInfo& news) {
  // Another start time means that a cart has left, ended or been replaced, so life, progress and
  // protection start afresh while riding is kept. A change from 0 to 5000 also closes the screen
  // of the waiting cart. A renewed cart still has 0, so the player goes on choosing there.
  if (news.m_start_time != state->convoy.m_start_time) {
    state->cart = {.isRidden = isRiding()};
    EscortCartPanel.Close();
  }
  state->convoy = news;
  // Sends the unchanged riding status through setRiding again, as the progress panel and the event
  // depend on whether a cart is under way. It has to follow the assignment above, which isUnderWay
  // reads.
  if (GameSceneManager::IsInConvoyMap() || EscortProgressPanel.isThere())
    setRiding(isRiding() ? rides : walks);
  // The loss was only noted when it happened. It is told with the next convoy news, and the
  // exchange makes sure that this happens once.
  if (std::exchange(state->hasVanished, false))
    CommonNotice::confirm(
        {.title = phrase("Convoy_Whole_Text23"),
         .content = phrase("Convoy_Whole_Text24"),
         .buttons =
             {{phrase("CANCEL"), {}, "Atlas00/H00_btn_da03"}, {phrase("SURE"), {}, "Atlas00/H00_btn_da02"}},
         .news = {{"lost cart"}}});
  tellChange();
}
void GS2U_refreshQualityResult(const msg::GS2U_refreshQualityResult& reply) { refused(reply.m_result); }
void GS2U_VehicleDisappear(const msg::GS2U_VehicleDisappear&) { state->hasVanished = true; }
void GS2U_syncMaxGetItem(const msg::GS2U_syncMaxGetItem&) { say("Convoy_Whole_Text20"); }

void GS2U_sendRescueMsg(const msg::GS2U_sendRescueMsg&) {
  constexpr double shows = 59;
  // Keeps the help button in the main menu for 59 seconds. A further call for help starts the span
  // again.
  if (GameSceneManager::IsInConvoyMap() || DungeonManager::isMainCity())
    state->callsUntil = timer::time() + shows;
}
void GS2U_sendRescueList(const msg::GS2U_sendRescueList& reply) {
  // An empty list must not open the panel, which would then show the way to the player's own cart.
  // The player reads a message instead, and the help button goes.
  if (!reply.m_rescue_list.empty()) return EscortWayPanel.Open({.attacked = reply.m_rescue_list});
  say("救援列表信息已失效!");
  state->callsUntil = 0;
}
void GS2U_requestRescueVehicleResult(const msg::GS2U_requestRescueVehicleResult& reply) {
  // After a refusal the list stays open, so the player can pick another cart.
  if (!refused(reply.m_result)) EscortWayPanel.Close();
}

const Handlers handlers{
    GS2U_sendConvoyInfo, GS2U_refreshQualityResult, GS2U_VehicleDisappear,          GS2U_syncMaxGetItem,
    GS2U_sendRescueMsg,  GS2U_sendRescueList,       GS2U_requestRescueVehicleResult};

}  // namespace

// What others ask

const msg::GS2U_sendConvoyInfo& convoy() { return state->convoy; }
bool isUnderWay() { return convoy().m_start_time != 0; }
// The floor of 0 holds if the count exceeds the setting: 3 allowed and 4 done gives 0, not -1.
int64_t escortsLeft() { return std::max<int64_t>(0, GetGlobalSetupParam("ConvoyNum") - escortsToday()); }
int64_t gradeOfCart(int64_t rewardId) {
  const auto row = ConvoyNewData.Get(rewardId);
  // An unknown reward counts as grade 1, so the grade alone doesn't tell whether there is a cart.
  return row ? row->Character : 1;
}
std::string cartName(int64_t rewardId, bool isChanged) {
  const auto cart = CarBaseData.Get(ConvoyNewData.Get(rewardId).orEmpty().CarID);
  if (cart) return phrase(isChanged ? cart->NameChange : cart->NameString);
  print("GetCarrierName carBaseData nil.");
  return "";
}
// A progress of 0.256 reads as 26.
std::string wayText() { return phrase("FourSeaEscort_Way", math::round(cart().progress * 100)); }
std::string doubleHours() {
  // Joins the windows into one line, such as 12:00~13:00、19:00~20:00. Without windows it stays
  // empty, by which the panels know to hide their line.
  std::string all;
  for (const auto& hours : today())
    all +=
        str(all.empty() ? "" : phrase("、"), durationText("HH:mm", double(hours.start)), "~",
            durationText("HH:mm", double(hours.end)));
  return all;
}
const Cart& cart() { return state->cart; }
double escortSecondsLeft() {
  const double whole = double(GetGlobalSetupParam("ConvoyTime_Text", 1800));
  // With a start at 1000 and 1800 seconds in all, 1500 are left at 1300. The clamp gives 0 once
  // the time is over, and no more than the whole if the start lies ahead of the local clock.
  return std::clamp(double(convoy().m_start_time) + whole - timer::time(), 0., whole);
}

std::optional<StartPlace> startPlace() {
  const auto& starts = GetGlobalSetupTextParam2("Convoy_StartNPC");
  // The first row holds map, x and y in this order: {1000, 20, 35} is the point 20, 35 on map
  // 1000.
  if (!starts.empty() && starts[0].size() > 2)
    return StartPlace{double(starts[0][1]), double(starts[0][2]), starts[0][0]};
  print("NPC pos error..");
  return {};
}
int64_t npcHere() { return npcOf("Convoy_way1"); }
int64_t borderNpcHere() { return npcOf("Convoy_way2"); }

void goToStart() {
  if (GameSceneManager::IsInConvoyMap() && isUnderWay()) return say("Convoy_Whole_Text30");
  const auto start = startPlace();
  if (!start) return;
  // From another map this only begins the journey. mapLoaded takes up the walk after the new map
  // has loaded.
  if (start->mapId != DungeonManager::map().id) return goToMap(start->mapId);
  constexpr int64_t trigger = 600;
  leaveTasks();
  if (state->isAtStart) openCarts();
  else GameSceneManager::LocalPlayerMoveToTrigger(trigger);
}
void flyToStart() {
  const auto start = startPlace();
  if (!start) return;
  if (start->mapId != DungeonManager::map().id) return goToMap(start->mapId);
  constexpr std::string_view tag = "FlyToGetCarrier";
  LocalPlayer::FlyTo({start->x, start->y});
  // A second press within the half second replaces the waiting call, so the carts open once.
  timer::cancelDelay(tag);
  timer::delay(0.5, openCarts, tag);
}
void showWayToStart() {
  if (GameSceneManager::IsInConvoyMap()) goToStart();
  else EscortWayPanel.Open({});
}

void openCarts() {
  // This check only logs. Whether the panel opens is up to the gate below.
  if (!ServerSwitchManager::activityIsOpen(gate.switchId)) print("后台功能未开启");
  if (gate.isOpenOrSays()) EscortCartPanel.Open();
}
void askConvoy() { send(msg::U2GS_getConvoyInfo{}); }
// A cart may have been on its way when the player last left the game.
static const EventHandler loggedIn{ServerValueManager::settled, [] {
                                     if (gate.isOpen()) askConvoy();
                                   }};
int64_t freeRefreshes() {
  const int64_t done = renewedToday();
  return std::max<int64_t>(0, GetGlobalSetupParam("ConvoyFreeRNum") - done);
}
// These values, 0 and 1, are sent to the server, so the order of the names must not change.
enum Wanted : int64_t { anyCart, bestCart };
// The cart may already be on its way, as the request to start it isn't answered yet: it can't be changed now.
static bool mayHaveLeftAndSays() {
  const bool may = underWay<msg::U2GS_StartConvoy>().has_value();
  if (may) say("Login_notOver");
  return may;
}
// Until a press is answered, a second one sends nothing: the player may want to keep the cart that comes.
void refreshQuality() {
  if (!mayHaveLeftAndSays()) send(msg::U2GS_refreshQuality{anyCart});
}
BestCartOffer bestCartOffer() {
  const int64_t price = GetGlobalSetupParam("Convoy_Orange_God", 30);
  return {GetGlobalSetupParam("ConvoyRVip"), {CurrencyItem::boundDiamonds, price}};
}
// False without a cart. Otherwise the whole table is searched for a higher grade: where the grades
// run from 1 to 4, a cart of grade 3 isn't the best and one of grade 4 is.
bool hasBestCart() {
  const int64_t grade = gradeOfCart(convoy().m_award_id);
  return convoy().m_award_id && std::ranges::none_of(ConvoyNewData.rows(), [=](const ConvoyNewRow& row) {
           return row.Character > grade;
         });
}
void takeBestCart(const WayBack& way) {
  if (mayHaveLeftAndSays()) return;
  // Tested before the price is asked, and handed on with the request, since the cart can change or
  // leave while the player decides whether to pay.
  auto isDue = [] { return escortsLeft() > 0 && !hasBestCart() && !isUnderWay(); };
  auto take = [] { send(msg::U2GS_refreshQuality{bestCart}, until([] { return convoy().m_award_id; })); };
  if (isDue()) pay(bestCartOffer().price, "GoldDeficiency", unlessChanged(isDue, take), way);
}
static bool isInsured(const msg::GS2U_sendConvoyInfo& cart) { return cart.m_insured != 0; }
void insureCart() {
  if (!mayHaveLeftAndSays()) send(msg::U2GS_InsureConvoy{}, when<isInsured>());
}
// A convoy message can also bring a renewed or insured cart. Only one with a start time answers
// the request to start.
static bool hasStarted(const msg::GS2U_sendConvoyInfo& cart) { return cart.m_start_time != 0; }
void start() {
  if (underWay<msg::U2GS_refreshQuality>()) return say("Login_notOver");  // nobody has seen the next cart yet
  const bool isBorder = convoy().m_isBorder == 1;
  // Carts over the border leave from an NPC of their own. The id is 0 if the player isn't on that
  // NPC's map, and the request goes out all the same.
  const int64_t npc = isBorder ? borderNpcHere() : npcHere();
  send(msg::U2GS_StartConvoy{npc, isBorder}, when<hasStarted>());
}

void askAttackedCarts() { send(msg::U2GS_getRescueList{}); }
void goToHelpMember(int64_t playerId) {
  // Both maps are checked before the tasks are dropped, so a player who can't go keeps them. The
  // second check is skipped if the first one fails.
  if (!DungeonManager::canEnterMapOrSays(MapAi::mainCity) ||
      !DungeonManager::canEnterMapOrSays(MapAi::borderInvasion))
    return;
  leaveTasks();
  if (isRiding()) return say("Convoy_Whole_Text33");
  send(msg::U2GS_requestRescueVehicle{playerId});
}

}  // namespace EscortManager

namespace FourSeaEscortManager = EscortManager;  // its name outside the layer
// The strings are the names by which these functions are called from outside the layer. They have
// to stay as they are when a function here is renamed.
MODULE(
    "manager/FourSeaEscortManager", FourSeaEscortManager, knownAs("ConvoyBattleStatus", setRiding),
    knownAs("ShowCarrierHP", setCartLife), knownAs("CarrierWalkedDistance", setCartWay),
    knownAs("ShowOnCarrierCDTime", updateBattleInfo),
    knownAs("RefreshEscortDoubleTimeCheck", doubleHoursChanged), knownAs("EscortWudiUIShow", setCartSafe),
    knownAs("ShowEscortBattlePanel", showBattleInfo), knownAs("HideEscortBattlePanel", hideBattleInfo),
    knownAs("CompleteConvoyResult", cartArrived), knownAs("ShowCompleteRewardNotice", showReward),
    knownAs("CheckIfAutoGoEscort", mapLoaded), knownAs("OpenEscortPanel", openCarts))

}  // namespace layer
