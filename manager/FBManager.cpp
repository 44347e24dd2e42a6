/*
 * Tracks the map the player is on and answers questions about it. U2GS_RequestEnterMap only sends;
 * the server's reply replaces state->map and loads the scene, and later dungeon messages update
 * the fight's progress in place. The questions about the kind of map, and isCanEnterMap, read that
 * same per-account state.
 */
#include "manager/FBManager.h"
#include "manager/PopupManager.h"

#include "Config/MapAi.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/message.h"
#include "core/print.h"
#include "core/str.h"
#include "host/BattleManager.h"
#include "host/GameSceneManager.h"
#include "manager/VariantDataSetInfo.h"
#include "schema/FBManager.h"
#include "schema/Host.h"
#include "ui/Common/CommonNotice.h"

namespace FBManager {
namespace {

constexpr int64_t guideMap = 2000999;

struct State {
  Map map;
  Marks marks;
};
AccountState<State> state;

void GS2U_RequestEnterMapResult(const msg::GS2U_RequestEnterMapResult& reply) {
  // Runs before the result is checked, so a refused entry clears the popups too.
  PopupManager::ClearAll();
  if (reply.m_result) return CommonNotice::UpFloatTextE(reply.m_result);
  auto setting = MapsettingData.Get(reply.m_mapDataID);
  // Replaces the whole Map, so the fight state and start time of the previous dungeon don't carry
  // over. A map without a settings row gets ai 0 and type 0.
  state->map = {
      .id = reply.m_mapDataID, .ai = setting ? setting->MapAi : 0, .type = setting ? setting->MapType : 0};
  // Type 0, which a map without a row also gets, leaves the mark as it was.
  if (state->map.type) state->marks.MainDy_falg = false;
  GameSceneManager::LoadScene(reply.m_mapDataID, false, reply.m_x, reply.m_y);
}

// How far the fight in it is.
void GS2U_dungeons_map_state(const msg::GS2U_dungeons_map_state& told) {
  state->map.state = told.m_state;
  state->map.stateTime = told.m_start_time;
  BattleManager::SetDungeonState(told.m_state);
  // The preparing state is stored and passed to BattleManager, but listeners to this event aren't
  // told of it.
  if (told.m_state != Map::preparing) iochandler::onmsg("DungeonsStateChange");
}

const Handlers handlers{GS2U_RequestEnterMapResult, GS2U_dungeons_map_state};

void FBInit() {
  handlers.reg();
  callFeature("ASystrmManager.Init");
}

}  // namespace

void SwitchAccount() {
  AnyModuleState::renewAccount();
  VariantDataSetInfo::SwitchAccount();
}

const Map& map() { return state->map; }
Marks& marks() { return state->marks; }

bool IsMainCity() { return map().id == 0 || map().id == guideMap || map().ai == MapAi::mainCity; }
bool IsCity() { return IsMainCity() || IsGuildCampScene(); }
bool IsGuildCampScene() { return MapAi::isGuildCamp(map().ai); }
bool IsGuildCopyMapScene() { return map().ai == MapAi::guildDungeon; }
bool IsFieldScene() { return map().ai == MapAi::worldBoss; }
bool IsSanShengDian() { return map().ai == MapAi::wedding; }
bool IsTimedBattle_QIXI() { return map().ai == MapAi::timedBattle; }

// Takes a map id or a MapAi value: above 1000 it is looked up as a map, so 2000999 becomes that
// map's MapAi, while 1000 is used as it stands. A target with the current MapAi passes at once.
bool isCanEnterMap(int64_t target, bool showNotice) {
  constexpr int64_t highestAi = 1000;
  if (target > highestAi) {
    auto setting = MapsettingData.Get(target);
    target = setting ? setting->MapAi : 0;
  }
  if (target == map().ai) return true;
  auto from = BackmapNewData.Get(map().ai);
  // A MapAi without its own row follows the main city's exits. If that row is absent too, or the
  // list is empty, every target is allowed.
  if (!from) from = BackmapNewData.Get(MapAi::mainCity);
  if (!from || from->GotoMapAI.empty() || contains(from->GotoMapAI, target)) return true;
  if (showNotice)
    CommonNotice::UpFloatText(target == MapAi::coupleDate ? "正在约会，请退出后再前往"
                                                          : "当前地图不能前往，请退出当前地图后再试");
  return false;
}

// An unknown code comes back as its number, so the caller still has text; ErrorMessage_Up only
// prints it to the log.
std::string getErrorMessageStr(int64_t code) {
  auto row = ErrorMessageData.Get(code);
  return row ? row->ErrorString : str(code);
}
void ErrorMessage_Up(int64_t code) {
  if (auto row = ErrorMessageData.Get(code)) CommonNotice::UpFloatText(row->ErrorString);
  else print(str("ErrorMessage表中未配置错误", code));
}

void U2GS_RequestEnterMap(int64_t mapId) {
  send(msg::U2GS_RequestEnterMap{.m_mapDataID = mapId}, awaiting<msg::GS2U_RequestEnterMapResult>);
}

void U2GS_BuyDungeonCount(int64_t dungeonId, int64_t count) {
  sendOnce(msg::U2GS_BuyDungeonCount{.m_dungeonID = dungeonId, .m_count = count},
           awaiting<msg::GS2U_BuyDungeonCountResult>);
}
void U2GS_BuyMainMopUpValue(int64_t count) {
  sendOnce(msg::U2GS_BuyMainMopUpValue{.m_count = count}, awaiting<msg::GS2U_BuyMainMopUpValueResult>);
}
void U2GS_BuyFightValue(int64_t count) {
  sendOnce(msg::U2GS_BuyFightValue{.m_count = count}, awaiting<msg::GS2U_BuyFightValueResult>);
}

}  // namespace FBManager

MODULE("manager/FBManager", FBManager, FBInit, SwitchAccount)
