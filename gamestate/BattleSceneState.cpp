/*
 * Sets up the screens and features of a map after it has loaded. init_script() looks up the map's
 * settings, calls what every map needs, and lets handOver() find the first row of a table that
 * takes the map and run its steps. After that come extras that don't depend on the owner, and
 * teach(), which explains the first suitable map since the last city. Features are called by name,
 * so this code doesn't depend on their types.
 */
#include "gamestate/BattleSceneState.h"

#include "Config/UISceneChainDef.h"
#include "core/HandlerList.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/print.h"
#include "core/timer.h"
#include "host/GameSceneManager.h"
#include "host/Screens.h"
#include "manager/PlayerInfo.h"
#include "manager/SOSManager.h"
#include "schema/Host.h"
#include "ui/Common/SharedScreens.h"
#include "ui/GameBattle/TeachBasePanel.h"

// Every map but the main city: once it has loaded, it is handed to the feature that owns it.
namespace BattleSceneState {
namespace {

using namespace UISceneChainDef;

// ai and kind come from the settings and stay 0 if the map has none.
struct Map {
  int64_t id = 0, ai = 0, kind = 0;
};

using Test = std::function<bool(const Map&)>;
using Step = std::function<void(const Map&)>;

// Takes every kind, so a row that also names a kind must stand before this one.
Test ai(int64_t code) {
  return [=](const Map& map) { return map.ai == code; };
}
Test ai(int64_t code, int64_t kind) {
  return [=](const Map& map) { return map.ai == code && map.kind == kind; };
}
// Both ends belong to the range.
Test aiBetween(int64_t first, int64_t last) {
  return [=](const Map& map) { return first <= map.ai && map.ai <= last; };
}
bool demonSquare(const Map& map) { return map.ai == 25 || GameSceneManager::IsDemonSquareGuid(); }
// The code is asked for at each test and not fixed in the table.
bool seaFight(const Map& map) { return callFeature("SeaFightManager.mapAI") == map.ai; }

// The step keeps only a view of the name, so the text must outlive it, as a literal does. The same
// holds for the two below.
Step tells(std::string_view function) {
  return [=](const Map&) { callFeature(function); };
}
Step tellsMap(std::string_view function) {
  return [=](const Map& map) { callFeature(function, {map.id}); };
}
Step opens(std::string_view screen, std::string_view path, int64_t chain) {
  return [=](const Map&) { ScriptCallHost::TryAsyncOpenUIScene(screen, path, chain); };
}

void date(const Map&) {
  GameSceneManager::PlayDatingCinematic();
  ScriptCallHost::PostCallScriptFunction([] { callFeature("CPDateManager.OpenDatingPanel"); }, 2);
}
void letAiFight(const Map&) { GameSceneManager::SetControllerAIControl(2); }
// Cancelling first leaves one notice when maps follow each other within the delay. The id is
// copied because the map itself is gone by the time the notice shows.
void starNotice(const Map& map) {
  timer::CancelDelay("OpenBattleStarNotice");
  timer::Delay(
      5, [id = map.id] { CommonNotice::BattleStarNoticeAnimById(id); }, "OpenBattleStarNotice");
}
void makeTeleports(const Map&) { GameSceneManager::KingOfDragonCityCreatTeleport(); }

// Two rows share this step. It must stand above the table, which copies it while both are being
// initialised in order.
const Step opensPersonBattle =
    opens("TheomenPersonBattleInfoPanel", "ui/TheOmenPanel/TheomenPersonBattleInfoPanel", MainBottomChain);

// The first row that holds for a map takes it.
struct Owner {
  Test takes;
  std::vector<Step> steps;
};
// Order matters: a map with ai 1 and kind 8 gets its battle field panel, while kind 7 falls
// through to the plain ai(1) row further down. If that row came first, it would take them all. The
// empty row for 105 takes its map too and does nothing.
const Owner owners[] = {
    {ai(105), {}},
    {ai(20), {date}},
    {ai(21), {tellsMap("AcquireManager.EnterAcquireMap")}},
    {ai(24),
     {tellsMap("DragonTowerManager.OpenDragonBattleInfoPanel"),
      tells("DragonTowerManager.OpenPushDragonPanel"), letAiFight}},
    {ai(23), {opensPersonBattle, starNotice}},
    {ai(36), {opensPersonBattle}},
    {ai(15), {tellsMap("EliteCopyManager.EnterEliteCopyMapAfter")}},
    {demonSquare, {tellsMap("DemonSquareManager.EnterDemonSquareCopyAfter")}},
    {aiBetween(110, 114),
     {tells("TheOmenManager.TryMoveToTarget"), tells("TheOmenManager.OpenBossStatePanel")}},
    {ai(1, 6), {tells("TheOmenManager.OpenBossStatePanel")}},
    {ai(1, 8), {opens("BattleFieldPanel", "ui/BattleFieldPanel/BattleFieldGuidPanel", 90)}},
    {ai(1, 9),
     {tells("YanMoGuideManager.EnterMapAfterCall"), tells("YanMoGuideManager.OpenYanmoOmenRankPanel")}},
    {ai(101), {tells("TheOmenManager.OpenWorldBossRankPanel"), tells("TheOmenManager.TryMoveToTarget")}},
    {ai(109), {tells("MarryManager.OpenBTPanel")}},
    {ai(14), {tells("YanmoManager.OpenYanmoOmenRankPanel")}},
    {ai(34), {tells("XOManager.OpenXOBattlePanel"), tells("XOManager.OpenXOAnswerPanel")}},
    {ai(19), {tellsMap("LoversManager.EnterDwarDungeonAfter")}},
    {ai(26), {tellsMap("DwarfDungeonManager.EnterDwarDungeonAfter")}},
    {ai(28), {tellsMap("SpriteDungeonManager.EnterDwarDungeonAfter")}},
    {ai(32), {tellsMap("GuardGuildActivityManager.InitMapDispose")}},
    {ai(29), {tellsMap("SecretCopyManager.EnterDwarDungeonAfter")}},
    {ai(27), {opens("GhostBattlePanel", "ui/DemonicHuntingPanel/GhostBattlePanel", MainInterfaceChain)}},
    {ai(33), {tells("GuildContendHegemonyManager.OpenGuildContendHegemonyBattleUI")}},
    {ai(37), {tellsMap("SeaOfAbyssManager.EnterDwarDungeonAfter")}},
    {seaFight, {tells("SeaFightManager.EnterMapAfter")}},
    {ai(39), {tells("DivinePowerBattlefieldManager.OpenBattleUI")}},
    {ai(106), {opens("MeleePanel", "ui/QiLinPanel/MeleePanel", 90)}},
    {ai(107), {opens("BloodyPanel", "ui/AshuraPanel/BloodyPanel", UnDefine + 1)}},
    {ai(103), {opens("BattleFieldPanel", "ui/BattleFieldPanel/BattleFieldPanel", 90)}},
    {ai(102), {makeTeleports, tells("KingOfDragonCityManager_MapInside.OpenBattleUI")}},
    {ai(115), {tells("TheSeaOfDemonsManager.OpenBattlePanel")}},
    {ai(116), {tells("ColdWindForestManager.OpenBattlePanel")}},
    {ai(1), {tells("FBProg.MainLineStartPanelAddVIP")}},
    {ai(2), {tells("BorderInvasionManager.OpenDuoBaoBattleUIPanel")}},
    {ai(998), {tells("BorderInvasionManager.OpenInvasionBattleUIPanel")}},
    {ai(6), {tells("StarrySkyRuinsManager.OpenBattleUIPanel")}},
    {ai(3), {tells("TheOmenManager.OpenElementTrialBattlePanel")}},
    {ai(4), {tells("DarkPhlogisticManager.OpenDarkPhlogisticRankPanel")}},
    {ai(7), {tells("LongYanChiefManager.OpenLongYanRankPanel")}},
    {ai(18), {tells("King1V1Manager.OpenKing1V1BattlePanel")}},
    {ai(5), {tells("King1V1Manager.OpenKing1V1PreparePanel")}},
    {ai(31, 0), {tells("AbysmalSeaChiefManager.OpenAbysmalSeaChiefBattlePanel")}},
    {ai(31, 11), {tells("RelicChiefManager.OpenRelicChiefBattlePanel")}},
    {ai(31, 12), {tells("ResourceTreasureManager.OpenResourceFieldBattlePanel")}},
};

// Checked apart from the table, so these maps get the award panel in addition to their owner's
// steps.
constexpr int64_t withStageAwards[] = {14, 106, 107, 33, 32, 102};

struct State {
  bool taught = false;  // since the player last was in a city
};
AccountState<State> state;

// The first map after a city explains itself.
void teach(const Map& map) {
  // Comes before the test of taught, so entering one of these maps allows a new explanation at
  // once.
  if (map.ai == 104 || map.ai == 10) BackInCity();  // the guild camp
  auto row = FunctionGuideData.Get(map.ai);
  // A map without a row returns before the mark is set and doesn't use up the explanation.
  if (!row || state->taught) return;
  state->taught = true;
  int64_t level = PlayerInfo::me().level;
  std::function<void(bool)> guide;
  // The first pair is a level range with both ends included: with 10 and 50, level 50 still gets
  // the guide and 51 doesn't. Without it guide stays empty.
  if (!row->GuideLV.empty() && row->GuideLV[0][0] <= level && level <= row->GuideLV[0][1])
    guide = [id = row->GuideNum](bool atOnce) {
      callFeature("GuideManager.ShowSkillTableGuide", {id, atOnce});
    };
  // Up to row->Level the panel opens and receives the guide, which may be empty. Above it the
  // guide starts by itself: with a Level of 30 and a range of 10 to 50, a player of level 40 gets
  // no panel but guide(false).
  if (level <= row->Level) TeachBasePanel.Open({.mapAi = map.ai, .guide = guide});
  else if (guide) guide(false);
}

void handOver(const Map& map) {
  for (const Owner& owner : owners)
    if (owner.takes(map)) {
      // Steps run in the order of the row, and no later row is tried. A map that no row takes just
      // gets none.
      for (const Step& step : owner.steps) step(map);
      return;
    }
}

bool isIn(int64_t code, std::span<const int64_t> codes) {
  return std::ranges::find(codes, code) != codes.end();
}

int64_t init_script() {
  Map map{.id = GameSceneManager::mapId()};
  auto row = MapsettingData.Get(map.id);
  // Without settings the map keeps its id, and the error is only printed: calls that need the row
  // are left out, the others still run.
  if (row) map = {map.id, row->MapAi, row->MapAi1_Type};
  else print_e("no setting of map " + std::to_string(map.id));

  callFeature("MainMenuManager.ShowPanel");
  if (row) callFeature("GuardManager.RecommendGuard", {row->Guard});
  // Has to come before handOver(), since the row for ai 1 and kind 9 calls this same feature to
  // set up its map.
  callFeature("YanMoGuideManager.ClearData");
  callFeature("GuildStationManager.CheckEnterGuildCamp", {map.id});
  callFeature("LocalModeInspireManager.InitDefaultData");
  if (row) callFeature("InspireManager.CheckToAutoInspire", {map.id});
  handOver(map);
  if (isIn(map.ai, withStageAwards)) callFeature("CommonUI.OpenStageAwardPanel");
  // Needs both a listed map and a guild.
  if (isIn(map.ai, SOSManager::mapAIDict) && PlayerInfo::haveGuild())
    callFeature("SOSManager.OpenSOSPlayerBattlePanel");
  callFeature("MCBanner.EnterMap");
  guarded([&] { teach(map); });
  for (auto function :
       {"ProposeAllLifeManager.OpenCalledTask", "NewChatManager.CheckPrivateClear",
        "MarryManager.HideOrShowMainPanelInWedding", "PushItemManager.CheckItemInBag",
        "PushItemManager.CheckMapAI", "GuildBonfire.RefreshRedShow", "NewChatManager.CheckMapAI"})
    callFeature(function);
  if (map.ai != 6) callFeature("FindWayManager.CheckFindWay");
  return 1;
}

void release() { ScriptCallHost::TryCloseUIScene("GameBattlePanel"); }

}  // namespace

// teach() also calls this for maps that count as a city. The next map with a guide row then
// explains itself again.
void BackInCity() { state->taught = false; }

}  // namespace BattleSceneState

MODULE("gamestate/BattleSceneState", BattleSceneState, init_script, release)
