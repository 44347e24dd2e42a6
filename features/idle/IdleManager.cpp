#include "features/idle/IdleManager.h"

#include <cmath>

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/GameSceneManager.h"
#include "host/Hang.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/UILayers.h"
#include "host/Walking.h"
#include "schema/Host.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/ShopManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/GuideTask.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/PopupManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/SharedScreens.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace IdleManager {
namespace {

struct State {
  std::optional<msg::GS2U_sendHangData> data;
  bool runs = false;        // the server has agreed to the last start
  bool overOthers = false;  // once it has started, IdleProgressPanel opens even if other screens are open
  // If set, the server's next data opens IdleRewardPanel, which runs this when the player closes it.
  std::optional<Callback<>> previews;
  bool hasArrived = false;                  // the player has been in a city since the login
  bool looksBack = false;                   // the server's next data tells what the time away has given
  std::optional<LocalPlayer::Place> place;  // where the player stood when it was started
};
AccountState<State> state;
WayState<bool> startsInCity;  // the player travels to a city, where it is to start

LocalPlayer::Place whole(LocalPlayer::Place place) { return {std::trunc(place.x), std::trunc(place.z)}; }

List<int64_t> cities() {
  const auto& groups = ScriptCallHost::GetGlobalSetupTextParam2("MainCity");
  return groups.empty() ? List<int64_t>() : groups[0];
}

// Of the main cities that let the player in, the one that needs the highest level; 0: none does.
int64_t bestCityOrSays() {
  const int64_t level = PlayerInfo::me().level;
  List<MapsettingRow> fitting;
  for (int64_t id : cities())
    if (auto map = MapsettingData.Get(id))
      if (!map->Level_min || !map->Level_max || (map->Level_min <= level && level <= map->Level_max))
        fitting.push_back(*map);
  if (fitting.empty()) {
    say("AutoExport900");
    print("没有可以挂机的地图");
    return 0;
  }
  return std::ranges::min_element(
             fitting, {},
             [](const MapsettingRow& map) { return std::tuple(-map.Level_min, -map.Level_max, map.ID); })
      ->ID;
}

// In some fights, such as that against the guild's boss, the figure had a way of its own. This is the usual
// one.
void fightByItself() {
  constexpr int64_t asUsual = 1;
  GameSceneManager::SetControllerAIControl(asUsual);
}
void start() {
  send(msg::U2GS_startHang{}, {.otherwise = [] { state->overOthers = false; }});
}

void travel() {
  constexpr int64_t forIdling = 6, firstCity = 2000000;
  const int64_t city = bestCityOrSays();
  GameSceneManager::ChangeMap(forIdling, city ? city : firstCity);
  *startsInCity = true;
}

void openIdleScreen(bool overOthers) {
  constexpr int64_t others = 103, guide = 1751;
  if (GuideManager::isGuiding() || IdleProgressPanel.isOpen()) return;
  if (!overOthers && UILayers::isAnyOpen(others)) return;
  IdleProgressPanel.Open();
  if (IdleProgressPanel.isOpen()) GuideTask::askForGuide(guide);  // this guide points at the screen
}

bool rewardWaits() {
  const auto& data = state->data;
  return data && !data->m_inHang &&
         (data->m_coin1 > 0 || data->m_exp1 > 0 || data->m_coin2 > 0 || data->m_exp2 > 0);
}

void askForGains(Callback<> refused = {}) {
  send(msg::U2GS_getHangData{}, quietly, {.otherwise = std::move(refused)});
}
// IdleProgressPanel asks the server for the gains as it opens. If it doesn't open
// now, they are asked for here.
void showProgress(bool overOthers) {
  const bool wasOpen = IdleProgressPanel.isOpen();
  openIdleScreen(overOthers);
  if (wasOpen || !IdleProgressPanel.isOpen()) askForGains();
}

void clear() { state->data.reset(); }
void clearUnlessRunning() {
  if (!isRunning()) clear();
}

// What the server tells

void GS2U_startHangResult(const msg::GS2U_startHangResult& reply) {
  constexpr int64_t runsAlready = 401;
  const bool overOthers = std::exchange(state->overOthers, false);
  if (refused(reply.m_result)) {
    if (reply.m_result == runsAlready) showProgress(overOthers);
    return;
  }
  state->runs = true;
  ScriptCallHost::SetAutoHostState(true);
  showProgress(overOthers);
  state->place = whole(LocalPlayer::place());
  say("AutoExport1548");
}

void GS2U_soptHangResult(const msg::GS2U_soptHangResult& reply) {
  if (refused(reply.m_result)) state->runs = false;
  else if (state->data) state->data->m_inHang = false;
  ScriptCallHost::SetAutoHostState(false);
  if (std::exchange(state->runs, false)) say("AutoExport1549");
}

void GS2U_sendHangData(const msg::GS2U_sendHangData& data) {
  state->data = data;
  const bool looksBack = std::exchange(state->looksBack, false);
  if (auto closed = std::exchange(state->previews, {})) {
    IdleProgressPanel.Close();
    return IdleRewardPanel.Open({data, *closed});
  }
  if (data.m_inHang) ScriptCallHost::SetAutoHostState(true);
  else if (looksBack && rewardWaits())
    PopupManager::openInTurn([] {
      if (!rewardWaits()) return;
      IdleRewardPanel.Open({*state->data});
      PopupManager::awaitOpener();
    });
}

void GS2U_getHangAwardResult(const msg::GS2U_getHangAwardResult& reply) {
  if (refused(reply.m_result)) return;
  if (isRunning()) askForGains();
  clearUnlessRunning();
  IdleRewardPanel.Close();
}

const Handlers handlers{
    GS2U_startHangResult, GS2U_soptHangResult, GS2U_sendHangData, GS2U_getHangAwardResult};

// When the player first comes to a city after the login, they see what the time away has given. That waits a
// moment, as a login may load the city twice, which closes all screens.
void askForTimeAway() {
  constexpr double soon = 1;
  const bool isInCity =
      DungeonManager::isMainCity() && GameSceneManager::mapId() && !GameSceneManager::IsGuideScene();
  if (state->hasArrived || !isInCity || GuideManager::isLocked(functionId)) return;
  state->hasArrived = true;
  timer::delay(soon, [] {
    state->looksBack = true;
    askForGains([] { state->looksBack = false; });
  });
}
const EventHandler arrivals[]{
    {MainMenuManager::shown, askForTimeAway},
    {GuideManager::opened, [](const Value& opened) {
       if (opened.empty()) askForTimeAway();  // the login has told only now which functions are open
     }}};

// The map loads anew then, and the new figure would stand still while the server counts its hours.
const EventHandler connectionRestored{message::reconnected, [] {
                                        if (isRunning()) askForGains();
                                      }};

// There are gains to take, and it has ended, or wouldn't go on while the player is away.
bool isFull() { return hasGains() && (!isRunning() || ServerValueManager::info().offlineSecondsLeft <= 0); }
const MainMenuEntry entry{{.name = "AutohostBtn", .gate = {functionId}, .red = isFull, .press = openScreen}};
const JumpTarget jump{{functionId}, [](const JumpRequest&) { startAtOnce(true); }};

}  // namespace

// Starting and ending

void openScreen() {
  if (GuideManager::showWhyLocked(functionId)) return;
  if (isRunning()) return openIdleScreen(true);
  state->overOthers = false;
  if (!canRunHere()) return CommonNotice::askToConfirm(phrase("AutoExport1547"), travel);
  fightByItself();
  state->overOthers = true;
  start();
}

void startAtOnce(bool travels) {
  if (GuideManager::isLocked(functionId)) return ScriptCallHost::SetAutoHostState(false);
  if (!canRunHere() && !travels) return;
  fightByItself();
  if (canRunHere()) start();
  else travel();
}

void stop() {
  if (!GuideManager::isLocked(functionId)) send(msg::U2GS_stopHang{});
}

bool isRunning() { return state->data && state->data->m_inHang; }
bool canRunHere() { return contains(cities(), DungeonManager::map().id); }

void resumeInCity() {
  if (std::exchange(*startsInCity, false) && DungeonManager::isMainCity()) start();
}

namespace {

bool hasStayedPut() { return state->place && *state->place == whole(LocalPlayer::place()); }

// Whether a screen that opens closes IdleProgressPanel: "true" or "false", as the host wants texts.
std::string closesIdleScreen(int64_t chain, std::string_view name) {
  constexpr std::string_view does[] = {
      "BaseTeamPanel", "SecretCopyPanel", "GameLoadingPanel", "CinematicPanel", "BeatBackPanel"};
  constexpr std::string_view doesnt[] = {"PlayerItemBagPanel",  "DeadPanel",     "WaitForMsg",
                                         "FPChangeShow",        "WorldMapPanel", "AccomplishAchieveShowPanel",
                                         "AttrChangeTweenPanel"};
  constexpr int64_t notices = 132, dialogs = 2000;
  if (contains(does, name)) return "true";
  return contains(doesnt, name) || chain == notices || chain >= dialogs ? "false" : "true";
}

}  // namespace

// Gains

LookupResult<msg::GS2U_sendHangData> latestData() { return state->data ? &state->data.value() : nullptr; }

bool hasGains() {
  const auto& data = state->data;
  return data && (!data->m_item_list1.empty() || !data->m_item_list2.empty() || !data->m_eq_list1.empty() ||
                  !data->m_eq_list2.empty() || data->m_coin1 > 0 || data->m_exp1 > 0 || data->m_coin2 > 0 ||
                  data->m_exp2 > 0);
}

void openRewards(Callback<> closed) {
  state->previews = std::move(closed);
  send(msg::U2GS_getHangData{}, {.otherwise = [] { state->previews.reset(); }});
}

void reopen() {
  if (isRunning()) openIdleScreen(true);
  else if (rewardWaits()) openRewards();
}

std::string equipmentText(const msg::GS2U_sendHangData& data, int64_t pieces) {
  const int64_t all = pieces + data.m_fade_num;
  if (all <= 0) return {};
  return phrase("Hook_Desc27", all, data.m_fade_num, ScriptCallHost::GetNumberString(data.m_fade_exp));
}

// More hours

namespace {

struct Hours {
  int64_t itemId = 0, seconds = 0;
};
constexpr Hours shortTimeCard{1100041, 7200}, longTimeCard{1100042, 18000};

// Hours beyond the limit are lost, so the player is asked first.
void confirmLoss(Callback<> sure) {
  CommonNotice::confirm(
      {.title = phrase("Convoy_Whole_Text23"),
       .content = phrase("AutoExport1658"),
       .buttons = {
           {.text = phrase("CANCEL"), .image = "Atlas00/H00_btn_da03"},
           {phrase("SURE"), [sure](bool) { sure(); }, "Atlas00/H00_btn_da02"}}});
}
void useTimeCards(int64_t id, int64_t count, int64_t secondsEach) {
  auto used = [id, count] { ItemBags::useStack(id, count); };
  const int64_t then =
      math::sum(math::product(count, secondsEach), ServerValueManager::info().offlineSecondsLeft);
  if (then <= ScriptCallHost::GetGlobalSetupParam("Hook_OffTimeLimit")) return used();
  confirmLoss(used);
}

}  // namespace

void addHours(const WayBack& way) {
  const bool hasShort = ItemBags::countOf(shortTimeCard.itemId) > 0,
             hasLong = ItemBags::countOf(longTimeCard.itemId) > 0;
  if (hasShort && hasLong) return CommonNotice::openOfflineTimeItems();
  if (!hasShort && !hasLong) return ShopManager::openQuickPurchase(longTimeCard.itemId, {.way = way});

  const Hours hours = hasShort ? shortTimeCard : longTimeCard;
  const auto stack = ItemBags::largestStack(hours.itemId);
  if (!stack) return;
  if (stack->m_amount == 1) return useTimeCards(stack->m_id, 1, hours.seconds);
  CommonNotice::BatchUseItemPanel.Open(
      {.id = stack->m_id,
       .sure = [seconds = hours.seconds](int64_t id, int64_t count) { useTimeCards(id, count, seconds); }});
}

}  // namespace IdleManager

namespace AutohostManager = IdleManager;  // its name outside the layer
MODULE(
    "ui/Autohost/AutohostManager", AutohostManager, knownAs("openPanel", openScreen),
    knownAs("EnterStateAutoHost", startAtOnce), knownAs("OnEnterMap", resumeInCity),
    knownAs("BreakStateAutoHost", stop), knownAs("IsHostMainCity", canRunHere),
    knownAs("GetMainCityMapId", bestCityOrSays), knownAs("AutoHostState", isRunning),
    knownAs("CanGetReward", hasGains), knownAs("HasReward", rewardWaits), clear,
    knownAs("ClearHostData", clearUnlessRunning), knownAs("OpenRewardPreview", openRewards),
    knownAs("OpenHostOnline", openIdleScreen), knownAs("OpenPushButton", reopen),
    knownAs("CheckPlayerPosition", hasStayedPut), knownAs("CheckPanelOverHostPanel", closesIdleScreen),
    knownAs("OnClickBtnAddHangup", addHours), knownAs("ShowTipPanel", confirmLoss))

}  // namespace layer
