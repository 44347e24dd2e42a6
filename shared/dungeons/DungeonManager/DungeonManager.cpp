#include "shared/dungeons/DungeonManager/DungeonManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/arrival.h"
#include "core/elsewhere.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/print.h"
#include "core/str.h"
#include "host/Equipment.h"
#include "host/GameSceneManager.h"
#include "host/InputPanel.h"
#include "host/Networker.h"
#include "host/PlayerPrefs.h"
#include "host/Screens.h"
#include "host/UIManager.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "screens/VisitListener.h"
#include "shared/attributes/PropertiesManager.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/DungeonManager/DungeonManagerPrivate.h"
#include "shared/dungeons/DungeonRequests.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/AssistantActivity.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/PopupManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/Talents.h"

namespace layer {
namespace DungeonManager {
namespace {

constexpr int64_t guideMap = 2000999;  // where a new player sees the introduction of the game

constexpr int64_t stormCity = 2000004, mainCityMap = 2000000;

struct State {
  Map map;
  int64_t run = 0;  // each run of a dungeon is another instance of its map
  Marks marks;
  Subscription start{cancelStartCountdown};
};
AccountState<State> state;

int64_t aiOf(int64_t mapId) { return MapsettingData.Get(mapId).orEmpty().MapAi; }
// The AI of the scene on show. During the introduction of the game the server has the
// player on another map (map().ai).
int64_t sceneAi() { return aiOf(map().id); }

void checkAssistantState() {
  if (AssistantManager::assistantIsPlaying()) callFeature("AiFridayHost.CheckPlayerState");
}

// After a lost connection the player is where they were. The fight has gone on, and the server needn't tell
// again how far it has come.
bool goesOn(const msg::GS2U_RequestEnterMapResult& reply) {
  return message::tellsMissed() && reply.m_mapDataID == map().id && reply.m_id == state->run;
}

// The connection was lost and is back: the server tells anew what was missed. False: the player sees the
// introduction of the game, and this answer changes nothing.
bool resume(const msg::GS2U_RequestEnterMapResult& reply) {
  // The player was let in elsewhere meanwhile: the request from before the loss counts as answered.
  if (!reply.m_result && !goesOn(reply) && map().id != guideMap)
    message::takeLostAsAnswered(msg::GS2U_RequestEnterMapResult::id);
  eventHub::emit(message::reconnected);
  Networker::HeartResume();
  callFeature("GuildManager.Request");
  if (map().id == guideMap) return false;
  if (map().id) PropertiesManager::clearProps();
  checkAssistantState();
  return true;
}

// Functions that show a feature's own screen while its map loads.
struct Loading {
  int64_t mapId;
  const char* function;
};
constexpr Loading loadings[] = {
    {2450001, "King1V1Manager.OpenKing1V1LoadingPanel"},
    {resourceField, "ResourceTreasureManager.OpenResourceFieldLoadingPanel"}};

// Leads a new player into the introduction of the game, dressed in fine equipment. The device remembers who
// has seen it. False: this player doesn't see it (any more).
bool showGuide(const msg::GS2U_RequestEnterMapResult& reply) {
  constexpr std::string_view seenKey = "EnterGuideMap";
  const std::string me = str(PlayerInfo::me().id);
  if (!state->marks.showsGameFirst || PlayerPrefs::GetString(seenKey) == me) return false;
  state->marks.showsGameFirst = false;
  state->map.id = guideMap;
  for (const auto& look : Character_CreateData.rows()) {
    if (look.Career != PlayerInfo::me().career || look.Show_EquipBorn.empty()) continue;
    for (int64_t piece : look.Show_EquipBorn) LocalPlayer::EquipWithEquipmentAndLevel(piece, look.Strengthen);
    break;
  }
  GameSceneManager::LoadScene(guideMap, true, reply.m_x, reply.m_y);
  PlayerPrefs::SetString(seenKey, me);
  return true;
}

void enterAcceptedMap(const msg::GS2U_RequestEnterMapResult& reply) {
  const int64_t id = reply.m_mapDataID;
  if (!goesOn(reply)) {
    state->map = {.id = id, .ai = aiOf(id), .type = MapsettingData.Get(id).orEmpty().Type};
    state->run = reply.m_id;
    cancelStartCountdown();
  }
  if (showGuide(reply)) return;
  const Map& map = state->map;
  constexpr int64_t acrossServers = 3;
  if (0 <= map.type && map.type <= acrossServers)
    GameSceneManager::LoadScene(id, false, reply.m_x, reply.m_y);
  callFeature("BecomeGodFightManager.EnterWaitMapResult", {id});
  for (const Loading& loading : loadings)
    if (loading.mapId == id) ScriptCallHost::PostCallScriptFunction([=] { callFeature(loading.function); });
}

// The server has refused to let the player in. True: the battleground is full,
// and the player may queue for it.
bool queueIfFull(const msg::GS2U_RequestEnterMapResult& reply) {
  enum : int64_t {
    ashuraFull = 103026,
    battlefieldFull = 103029,
    battlefieldChanged = 144226,
    noStamina = 103016
  };
  const int64_t code = reply.m_result, ai = aiOf(reply.m_mapDataID);
  auto lineUp = [](int64_t map) {
    callFeature("BattleFieldManager.lineUpEnter", {map});
    return true;
  };
  if (code == battlefieldFull && ai == MapAi::battlefield) return lineUp(reply.m_mapDataID);
  if (code == ashuraFull && ai == MapAi::ashura) return lineUp(-1);
  if (code == noStamina) CommonNotice::askInTurn(errorText(code), [] { callFeature("CommonUI.BuyStamina"); });
  else refused(code);

  if (code != battlefieldFull && code != ashuraFull && code != battlefieldChanged) checkAssistantState();
  return false;
}

void GS2U_RequestEnterMapResult(const msg::GS2U_RequestEnterMapResult& reply) {
  guarded([] { Talents::enteredMap(); });
  if (message::tellsMissed() && !resume(reply)) return;
  if (!reply.m_result && !goesOn(reply)) {
    guarded([] { PopupManager::clearAll(); });
    DungeonEnd::forget();
    AnyModuleState::renewMap();
  }
  if (reply.m_result) {
    if (!guarded([&] { return queueIfFull(reply); })) eventHub::emit(enterRefused, Value::object(reply));
  } else {
    enterAcceptedMap(reply);
  }
}

// Features that aren't in this tree leave messages here, which go out when the
// player arrives on the next map.
ModuleState<std::vector<message::PackedRecord>> delayedRecords;
// `record` comes from message::create, or is the name that this would take.
void sendOnArrival(const Value& record, const Value& fields) {
  using message::PackedRecord;
  auto packed =
      record.is<PackedRecord>() ? record.as<PackedRecord>() : message::create(record.text(), fields);
  if (packed.type) delayedRecords->push_back(std::move(packed));
}
void sendDelayed() {
  for (auto& record : std::exchange(*delayedRecords, {})) message::sendUntyped(std::move(record), quietly);
}

void GS2U_EnterMapResult(const msg::GS2U_EnterMapResult& reply) {
  const int64_t id = reply.m_mapDataID;
  if (!reply.m_result) {
    GameSceneManager::EnterMapResult(reply.m_x, reply.m_y, reply.m_line);
    if (id == stormCity) GameSceneManager::LoadStormDCStatue();
  }
  sendDelayed();
  if (id != mainCityMap || !MapsettingData.Get(id) || GuideManager::areHidden()) return;
  InputPanel::setActive(true);
  if (const int64_t ai = aiOf(id); ai == MapAi::storyMap || ai == MapAi::borderTreasure) {
    Visits::endWithMap();
    UIManager::CloseAllScene();
  }
}

const Handlers handlers{
    GS2U_RequestEnterMapResult,    GS2U_EnterMapResult,      GS2U_dungeons_map_state,
    GS2U_MonsterTotalWave,         GS2U_dungeons_round,      GS2U_StageAwardNowStage,
    GS2U_GetStageAwardRet,         GS2U_CopyMapAwardList,    GS2U_ChapterAndConqBox,
    GS2U_OpenChapterBoxResult,     GS2U_GainConqAwardResult, GS2U_GetSecretDungeonInfoResult,
    GS2U_SecretInviteCopyMapResult};

void initAll() {
  handlers.reg();
  for (auto init :
       {"FBInfo.Init", "FateManager.Init", "CopyMapManager.Init", "GuildManager.Init", "ASystrmManager.Init"})
    callFeature(init);
}

// Whether dungeons ask for three stars. Only features that aren't in this tree read it.
struct StarLimit {
  bool isOn = true;
};
ModuleState<StarLimit> starLimit;
bool m_limitStar() { return starLimit->isOn; }

}  // namespace

void liftStarLimit() { starLimit->isOn = false; }

Map& mutableMap() { return state->map; }

void forgetAccount() {
  Visits::endWithAccount();
  AnyModuleState::renewAccount();
  ServerValueManager::forgetAccount();
}

const Map& map() { return state->map; }
Marks& marks() { return state->marks; }

bool isMainCity() { return map().id == 0 || map().id == guideMap || sceneAi() == MapAi::mainCity; }
bool isCity() { return isMainCity() || isInGuildCamp(); }
bool isInGuildCamp() { return MapAi::isGuildCamp(sceneAi()); }
bool isInWeddingHall() { return sceneAi() == MapAi::wedding; }
bool isInFestivalBattle() { return sceneAi() == MapAi::festivalBattle; }

static int64_t aiOfTarget(int64_t target) {
  constexpr int64_t highestAi = 1000;
  return target > highestAi ? aiOf(target) : target;
}
bool canEnterMap(int64_t target) {
  if (!target) {
    print("进入地图参数错误");
    return true;
  }
  const int64_t ai = aiOfTarget(target);
  if (ai == map().ai) return true;
  auto from = BackmapNewData.Get(map().ai);
  if (!from) from = BackmapNewData.Get(MapAi::mainCity);
  return !from || from->GotoMapAI.empty() || contains(from->GotoMapAI, ai);
}
bool canEnterMapOrSays(int64_t target) {
  const bool can = canEnterMap(target);
  if (!can)
    say(aiOfTarget(target) == MapAi::coupleDate ? "正在约会，请退出后再前往"
                                                : "当前地图不能前往，请退出当前地图后再试");
  return can;
}

std::string errorText(int64_t code) {
  auto row = ErrorMessageData.Get(code);
  return row ? row->ErrorString : str(code);
}

bool leaveThroughGate() {
  constexpr int64_t ofAnotherServer = 2;
  if (callFeature("StormDCManager.GetBorderTypeByScript").whole() != ofAnotherServer) return false;
  callFeature("StormDCManager.MoveToBorderTransStormDC");
  return true;
}
void enterOrLeaveMap(int64_t mapId) {
  if (leaveThroughGate()) return;
  if (!mapId && isInFestivalBattle()) {  // also leaves the room of that battle
    callFeature("PromotionCenterManager.RequestInBattle");
    return;
  }
  send(msg::U2GS_RequestEnterMap{.m_mapDataID = mapId});
}

void goOn(const Callback<>& where, Callback<> back) {
  message::followPress(where, {.otherwise = std::move(back)}, msg::GS2U_RequestEnterMapResult::id);
}

}  // namespace DungeonManager

namespace FBManager = DungeonManager;  // its name outside the layer
MODULE(
    "manager/FBManager", FBManager, knownAs("FBInit", initAll), knownAs("SwitchAccount", forgetAccount),
    knownAs("U2GS_RequestEnterMap", enterOrLeaveMap), GS2U_MonsterDeadWave,
    knownAs("U2GS_OpenChapterBox", openChapterBox), knownAs("U2GS_GainConqAward", takeConquestReward),
    knownAs("U2GS_GetSecretDungeonInfo", openSecretDungeons),
    knownAs("U2GS_EnterSecretCopyMap", enterSecretDungeon),
    knownAs("U2GS_SecretInviteCopyMap", inviteToSecretDungeon),
    knownAs("U2GS_AckInviteCreateTeam", declineTeamInvitation),
    knownAs("U2GS_AnswerFightRingInvite", answerRingInvitation),
    knownAs("U2GS_GetTopRankInfo", askForRanking), knownAs("U2GS_GetDungeonInfo", askForDungeons),
    knownAs("U2GS_GetDungeonRankInfo", askForDungeonRanking),
    knownAs("U2GS_ResetGroupFightCount", resetTeamRuns), knownAs("U2GS_BuyDungeonCount", buyRuns),
    knownAs("U2GS_BuyMainMopUpValue", buySweeps), knownAs("U2GS_BuyFightValue", buyFights),
    knownAs("U2GS_FlipCard", turnCard), knownAs("GetLatestFBId", latestStoryDungeon), m_limitStar,
    liftStarLimit, knownAs("AddDelaySendMessage", sendOnArrival))

}  // namespace layer
