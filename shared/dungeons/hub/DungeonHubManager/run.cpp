#include "config/MapAi.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "host/LocalPlayer.h"
#include "host/Texts.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManagerPrivate.h"
#include "shared/dungeons/showsAgain.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/screens/SharedScreens.h"

namespace layer::DungeonHubManager {
namespace {

struct Run {
  Waves waves;
  int64_t ended = 0;  // the id of the map on which a run is over, while the player still stands there
};
MapState<Run> run;

}  // namespace

void enterHubDungeon(int64_t dungeonId) { send(msg::U2GS_EnterActiveExtendDungeon{dungeonId}); }

void enterDungeon(int64_t dungeonId) {
  auto entry = tabOfDungeon(dungeonId);
  if (entry && !isResources(entry->id)) StoryDungeonManager::enterDungeon(dungeonId);
  else enterHubDungeon(dungeonId);
}

void openBattleInfo(int64_t dungeonId) {
  if (run->ended) return;  // the map has loaded again after a lost connection, but its fight is over
  auto row = DungeonBaseNewData.Get(dungeonId);
  bool isTreasury = row && !row->Oder.empty() && row->Oder[0] == treasury;
  (isTreasury ? TreasuryInfoPanel : HubDungeonInfoPanel).Open(dungeonId);
}

Waves currentWaves() { return run->waves; }
void setTotalWaves(double total) {
  run->waves.total = math::ceil(total);
  eventHub::emit(wavesChanged);
}
void setCurrentWave(double wave) {
  run->waves.current = math::ceil(wave);
  eventHub::emit(wavesChanged);
}

MapRule::Definition resourceMapRule(int64_t ai) {
  return {
      .ais = {ai},
      .entered = openBattleInfo,
      .waves = [](int64_t total) { setTotalWaves(double(total)); },
      .waveOver = [](int64_t wave) { setCurrentWave(double(wave)); }};
}
static const MapRule resources{resourceMapRule(MapAi::resourceDungeon)};

void leaveEndedRun() {
  if (DungeonManager::isMainCity() || run->ended != DungeonManager::map().id) return;
  DungeonManager::goOn([] { DungeonManager::enterOrLeaveMap(); }, [tab = chosenTab()] { openHubTab(tab); });
}
void leaveBattle() {
  TreasuryInfoPanel.Close();
  HubDungeonInfoPanel.Close();
  CommonNotice::BattleStartPanel.Close();
  run->waves.current = 1;
  if (DungeonManager::isMainCity()) return;  // the result has come late
  LocalPlayer::SetAIControl(false);
  LocalPlayer::UnloadFollowObject();
}

namespace {

// After a run, the hub opens while the player still stands on the dungeon's map. If its tab is locked, the
// player leaves the map at once.
void returnToHub(int64_t dungeonId) {
  if (DungeonHubPanel.isOpen()) return;
  const auto entry = tabOfDungeon(dungeonId);
  if (!entry || entry->isLocked()) return leaveEndedRun();
  showsAgain([dungeonId] { returnToHub(dungeonId); });
  openHubTab(entry->id);
}

struct Result {
  int64_t dungeonId = 0, stars = 0;
  bool isFirst = false;
  Gains gains = {};
};
void showResult(const Result& result) {
  leaveBattle();
  run->ended = DungeonManager::map().id;
  CommonNotice::openBattleResult(
      {.isWon = result.stars >= 1,
       .starCount = result.stars,
       .showsThreeStarReward = result.isFirst,
       .showsFirstTime = result.isFirst,
       .gains = result.gains,
       .text = result.stars == 3 ? ScriptCallHost::phrase("NewMiaoShuDesc21") : "",
       .dungeonId = result.dungeonId,
       .leave = [id = result.dungeonId] { returnToHub(id); },
       .hidesBattleScreens = true});
}

}  // namespace

void GS2U_ActiveExtendDungeonFightResult(const msg::GS2U_ActiveExtendDungeonFightResult& result) {
  if (belongsElsewhere(result.m_dungeonID) || !DungeonEnd::concernsDungeon(result.m_dungeonID)) return;
  showResult({result.m_dungeonID, result.m_cur_star, result.m_is_first_star == 1, gains(result)});
  if (result.m_cur_star == 0) callFeature("AiFridayHost.DungeonFail", {result.m_dungeonID});
}

// Shows the result of a secret dungeon or one in the sea of the abyss. Other dungeons that end with this
// message show their own.
void GS2U_CopyMapSettleAccounts(const msg::GS2U_CopyMapSettleAccounts& end) {
  auto entry = tabOfDungeon(end.m_dungeonID);
  if (!entry || isResources(entry->id) || DungeonManager::isCity()) return;
  if (!DungeonEnd::concernsDungeon(end.m_dungeonID)) return;
  showResult({end.m_dungeonID, end.m_isWin ? std::max<int64_t>(1, end.m_stars) : 0, false, gains(end)});
}

}  // namespace layer::DungeonHubManager
