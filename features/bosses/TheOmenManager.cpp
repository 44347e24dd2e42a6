/*
 * Decides whether a kind of hunt may be opened and leads the player to its screen, either the hub
 * or the world server's. Other features reach it through jumps, purchases and the functions listed
 * for the module. It also keeps, per account, which kinds are red and the last notice of a boss
 * that is back; these drive the red mark and the news button in the main menu. The gates table is
 * the common ground: locks, switches and the main red mark are all read from it.
 */
#include "features/bosses/TheOmenManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/message.h"
#include "core/print.h"
#include "features/bosses/HubPage.h"
#include "features/bosses/TheOmenManager/mine.h"
#include "features/guides/GuideManager.h"
#include "features/menu/MainMenuEntry.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VariantDataSetInfo.h"
#include "features/ways/JumpTarget.h"
#include "features/ways/UIJumpManager/Actions.h"
#include "shared/activities/BenefitManager.h"
#include "shared/buying/BuyNumber.h"
#include "shared/notices/say.h"

// The front of the boss hunts: which kinds are open, where the hub opens, and what it tells in the main menu.
namespace TheOmenManager {
namespace {

// The function id shared by Translate and VIP, which also stands for the hunts as a whole in the
// main menu.
constexpr int64_t hunts = 125;

// A kind is open when its function is unlocked and its switch is on. A switchId of 0 means that
// the kind has no switch and depends on the lock alone.
struct Gate {
  int64_t kind, functionId, switchId = 0;
};
constexpr Gate gates[] = {
    {Translate, hunts, 45},
    {Expedition, 126, 46},
    {VIP, hunts, 45},
    {Exorcism, 133},
    {Person, 132},
    {GoldHouse, 160},
    {WorldBoss, 183, 61},
    {WorldGoldHouse, 274},
    {HolyWarRelics, 340},
    {StarryRuins, 361},
    {ElementTrial, 382, 480},
    {DarkPhlogistic, 388},
    {LongYan, 398},
    {AbysmalSea, 560},
    {Relic, 567},
};
Gate gateOf(int64_t kind) {
  auto gate = std::ranges::find(gates, kind, &Gate::kind);
  return gate == std::end(gates) ? Gate{kind, -1} : *gate;  // of a kind that nobody knows: locked
}
bool isUnlocked(int64_t kind) { return !GuideManager::IsLock(gateOf(kind).functionId); }
bool isSwitchedOn(int64_t kind) {
  const int64_t switchId = gateOf(kind).switchId;
  return !switchId || BenefitManager::ActivityIsOpen(switchId);
}

// The player's level has to reach what a map of these kinds asks for.
bool levelSuffices(const BossMap& map) {
  if (map.kind != Translate && map.kind != Exorcism && map.kind != GoldHouse) return true;
  // An entry without a level lets the player in. If it asks for level 80 and the player is at 75,
  // the notice names 80 and the map stays closed.
  const auto& entry = map.row.orEmpty().Entry;
  if (entry.empty() || entry[0].size() < 2 || entry[0][1] <= PlayerInfo::me().level) return true;
  say("Fam_Rule20", entry[0][1]);
  return false;
}

bool mayOpen(int64_t mapId, int64_t kind) {
  // The order decides what the player reads: first a level that is too low, then a locked
  // function. A switch that is off gives false without a notice from here.
  if (!levelSuffices(bossMap(mapId))) return false;
  if (isUnlocked(kind)) return isSwitchedOn(kind);
  GuideManager::ShowLocked2(gateOf(kind).functionId);
  return false;
}

}  // namespace

bool isOpen(int64_t kind) { return isUnlocked(kind) && isSwitchedOn(kind); }

// The maps across servers stand on the world server's screen.
void openAcross(int64_t kind, int64_t mapId, int64_t bossId, Callback<> back) {
  constexpr int64_t steppe = 2, ruins = 4;
  const int64_t tab = kind == Expedition ? steppe : ruins;
  // The way back travels along as an argument. It is called here only if the other screen couldn't
  // be opened, so that the player isn't left without a screen.
  if (!UIJumpManager::leadTo("WorldServerManager.OpenMainPanel", {tab, mapId, bossId, asValue(back)}, {}))
    back();
}

bool OpenTheOmenPanel(int64_t mapId, int64_t bossId, Callback<> back) {
  // The map decides the kind. A map without one, such as 0, falls back to Translate, and the
  // checks below then apply to that kind.
  const int64_t known = bossMap(mapId).kind, kind = known ? known : Translate;
  if (!mayOpen(mapId, kind)) {
    // On refusal the way back is taken before false is returned, so a caller must not take it a
    // second time.
    back();
    return false;
  }
  if (kind == Expedition || kind == WorldGoldHouse) openAcross(kind, mapId, bossId, back);
  else TheOmenMainPanel({kind, mapId, bossId, back});
  return true;
}

void OpenTheOmenMainPanelWithType(int64_t kind, Callback<> back) {
  // Kind 0 passes without a check, because the hub then chooses the tab itself.
  if (kind && !isOpen(kind)) {
    print("功能未开启");
    return back();
  }
  TheOmenMainPanel({.kind = kind, .back = back});
}
void OpenWorldBossPanelWithMapID(int64_t mapId, Callback<> back) {
  // The boss is left at 0, so the page behind the tab gets the map alone.
  if (isOpen(WorldBoss)) TheOmenMainPanel({WorldBoss, mapId, 0, back});
  else back();
}

void RequestBuyPersonTimes(int64_t dungeonId, int64_t count) {
  sendOnce(msg::U2GS_buyDungeonFightCount{dungeonId, count}, awaiting<msg::GS2U_buyDungeonFightCountResult>);
}

namespace {

// Function 125 serves two kinds, and p1 tells which: VIP if it says so, else Translate. For world
// bosses, extra1 carries the map.
const JumpTarget jumps[]{
    {{hunts},
     [](const Jumped& to) { OpenTheOmenMainPanelWithType(to.p1 == VIP ? VIP : Translate, to.back); }},
    {{132}, [](const Jumped& to) { OpenTheOmenMainPanelWithType(Person, to.back); }},
    {{133}, [](const Jumped& to) { OpenTheOmenMainPanelWithType(Exorcism, to.back); }},
    {{160}, [](const Jumped& to) { OpenTheOmenMainPanelWithType(GoldHouse, to.back); }},
    {{382}, [](const Jumped& to) { OpenTheOmenMainPanelWithType(ElementTrial, to.back); }},
    {{183}, [](const Jumped& to) { OpenWorldBossPanelWithMapID(to.extra1, to.back); }},
};

using BuyNumber::Kind, BuyNumber::Purchase;
// Buying times on a map needs just the count, so the first number is dropped. For personal bosses
// that number is the dungeon's id, and the function fits as it stands.
const Purchase purchases[]{
    {Kind::bossMapTimes, "one_number", [](int64_t, int64_t count) { RequestBuyCMMapTimes(count); }},
    {Kind::personalBossTimes, "one_number", RequestBuyPersonTimes},
};

// What is new

struct State {
  std::map<int64_t, bool> red;                       // by kind, as the server told
  std::optional<msg::GS2U_DemonRefreshNotice> back;  // the boss that is back
};
AccountState<State> state;

// Two kinds are red once a day, until the player looks.
std::string_view dayMark(int64_t kind) {
  // Kinds without a mark of the day give an empty name, which the callers test before they use it.
  return kind == Person ? "isShowPersonRedPoint" : kind == Exorcism ? "isShowExorcismRedPoint" : "";
}
bool IsMainRedPoint() {
  // Expedition and VIP don't add to the main menu's red mark, though their own tabs may still be
  // red.
  return std::ranges::any_of(gates, [](const Gate& gate) {
    return gate.kind != Expedition && gate.kind != VIP && IsRedPointForType(gate.kind);
  });
}
const MainMenuEntry entry{{.name = "TheOmenBtn", .functionId = hunts, .red = IsMainRedPoint}};

// Where a notice leads. It counts the world boss and the starry ruins by numbers of its own.
struct Road {
  std::string_view function;  // of another feature
  List<Value> arguments;
};
// Nothing means that the hub shows the boss. A road with an empty name is something else: the
// notice belongs neither to the hub nor to a function known here.
std::optional<Road> roadOf(const msg::GS2U_DemonRefreshNotice& news) {
  constexpr int64_t boss = 1, collectable = 2;
  const int64_t map = news.m_mapDataID, its = news.m_bossID;
  switch (news.m_type) {
    case Expedition: return Road{"WorldServerManager.OpenMainPanel", {2, map, its}};
    case WorldGoldHouse: return Road{"WorldServerManager.OpenMainPanel", {4, map, its}};
    case StarryRuins:
      // The ruins' bosses and collectables have different screens, and the notice's second type
      // tells them apart.
      if (news.m_type2 == boss) return Road{"WorldServerManager.OpenMainPanel", {4, map, its}};
      if (news.m_type2 == collectable)
        return Road{"WorldServerManager.OpenStarrySkyRuins_Collect", {map, its}};
      return Road{"", {}};
    case DarkPhlogistic: return Road{"DarkPhlogisticManager.OpenDarkPhlogisticPanel", {}};
    case LongYan: return Road{"LongYanChiefManager.OpenLongYanChiefPanel", {{}, map}};
    case AbysmalSea: return Road{"AbysmalSeaChiefManager.OpenAbysmalSeaChiefPanel", {{}, map}};
    case Relic: return Road{"RelicChiefManager.OpenRelicChiefPanel", {{}, map}};
    default: return {};  // the hub itself
  }
}
bool leadsToBoss() {
  if (!state->back) return false;
  const auto road = roadOf(*state->back);
  // The button is shown only if the road's function can be found, so a press has somewhere to
  // lead. The hub needs no such test.
  return !road || findFunction(road->function);
}
void goToBoss() {
  // The notice is taken out before anything opens, so the button disappears after one press and
  // the same boss isn't announced again.
  const auto news = std::exchange(state->back, {});
  if (!news) return;
  constexpr int64_t worldBoss = 11;
  if (const auto road = roadOf(*news)) callFeature(road->function, road->arguments);
  else if (news->m_type == worldBoss) OpenWorldBossPanelWithMapID(news->m_mapDataID);
  else TheOmenMainPanel({news->m_type, news->m_mapDataID, news->m_bossID});
}
const MainMenuEntry newsEntry{
    {.name = "TheOmenNewsBtn",
     .area = MainMenuEntry::push,
     .shows = leadsToBoss,
     .press = goToBoss,
     .textKey = "MainMenu_BossIsBack"}};

// Reg and UnReg add and remove all of these together. A new message needs its handler in this
// list, or it won't be received here.
const Handlers handlers{
    GS2U_sendDemonsRedPoint,
    GS2U_DemonRefreshNotice,
    // its maps
    GS2U_sendDemonsMsg,
    GS2U_syncPantheonMapInfo,
    GS2U_demonBossDead,
    GS2U_demonBossLife,
    GS2U_DemonJoinNumPush,
    GS2U_sendDemonsFatigue,
    GS2U_demonFatigueChanged,
    GS2U_RequestBuyCMMapTimesRet,
    GS2U_RequestMapCurseRet,
    GS2U_BuyCMMapEnterTimeRet,
    GS2U_SyncMapCurse,
    GS2U_sendMapKickExitTime,
    GS2U_requireDemonKeepTimeResult,
    GS2U_sendPantheonCollectInfo,
    // personal bosses
    GS2U_buyDungeonFightCountResult,
    GS2U_BuyDungeonCountResult,
    GS2U_MopUpCopyMapResult,
    GS2U_CopyMapFightCount,
    GS2U_ArtiDungeonBuy,
    GS2U_GetArtiDungeonInfoResult,
    GS2U_quick_award_ret,
    // world bosses
    GS2U_GetBossWorldInfoResult,
    GS2U_BossWorldRankInfo,
    GS2U_BossWorldResult,
    GS2U_BossWorldHurtNotice,
    // the element trial
    GS2U_GetElementTrialUIRet,
    GS2U_ElementTrialCurseSync,
    GS2U_ElementTrialBuyCurseRet,
    GS2U_ElementTrialSettle,
    GS2U_ElementTrialAreaSync,
    GS2U_ElementTrialScoreDrop,
};
void Reg() { handlers.reg(); }
void UnReg() { handlers.unreg(); }

}  // namespace

void GS2U_sendDemonsRedPoint(const msg::GS2U_sendDemonsRedPoint& news) {
  // The message replaces the whole list. A kind that it leaves out isn't set to false but falls
  // back to its mark of the day in IsRedPointForType.
  state->red.clear();
  for (const auto& kind : news.m_red_list) state->red.emplace(kind.m_type, kind.m_isRed == 1);
  iochandler::onmsg(changed);
}
bool IsRedPointForType(int64_t kind) {
  // A locked kind is never red. After that the server's word counts, even when it says no, and the
  // mark of the day matters only if the server said nothing. Person, told as not red, stays so on
  // a new day until another list arrives.
  if (!isUnlocked(kind)) return false;
  if (auto told = state->red.find(kind); told != state->red.end()) return told->second;
  return !dayMark(kind).empty() && VariantDataSetInfo::IsOneNewDay(dayMark(kind));
}
void SetRedPointState(int64_t kind) {
  // Both sources are cleared. With the server's word alone, the mark of the day could turn the
  // kind red again once a later list leaves it out.
  if (auto told = state->red.find(kind); told != state->red.end()) told->second = false;
  if (!dayMark(kind).empty()) VariantDataSetInfo::SetDayVariableAsOld(dayMark(kind));
}

void GS2U_DemonRefreshNotice(const msg::GS2U_DemonRefreshNotice& news) {
  // Only the latest notice is kept, so a second boss replaces the first on the button. The relics
  // have a reminder of their own and leave the button as it was.
  if (news.m_type != HolyWarRelics) state->back = news;
  else callFeature("HolyWarRelicsManager.OnShowBossLookedRemind", {Value::object(news)});
}

}  // namespace TheOmenManager

MODULE(
    "manager/TheOmenManager", TheOmenManager, Reg, UnReg, OpenTheOmenPanel, OpenTheOmenMainPanelWithType,
    OpenWorldBossPanelWithMapID, GetBossLevel, TryMoveToTarget, OpenBossStatePanel, OpenPersonSettlePanel,
    OpenWorldBossRankPanel, OpenElementTrialBattlePanel)
