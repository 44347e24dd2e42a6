#include "manager/FBManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/print.h"
#include "core/str.h"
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
  if (reply.m_result) return CommonNotice::UpFloatTextE(reply.m_result);
  auto setting = MapsettingData.Get(reply.m_mapDataID);
  state->map = {
      .id = reply.m_mapDataID, .ai = setting ? setting->MapAi : 0, .type = setting ? setting->MapType : 0};
  if (state->map.type) state->marks.MainDy_falg = false;
  GameSceneManager::LoadScene(reply.m_mapDataID, false, reply.m_x, reply.m_y);
}

const Handlers handlers{GS2U_RequestEnterMapResult};

void FBInit() { handlers.reg(); }

}  // namespace

void SwitchAccount() {
  AnyModuleState::renewAccount();
  VariantDataSetInfo::SwitchAccount();
}

const Map& map() { return state->map; }
Marks& marks() { return state->marks; }

bool IsMainCity() { return map().id == 0 || map().id == guideMap || map().ai == 999; }
bool IsCity() { return IsMainCity() || IsGuildCampScene(); }
bool IsGuildCampScene() { return map().ai == 104 || map().ai == 10; }
bool IsGuildCopyMapScene() { return map().ai == 11; }
bool IsFieldScene() { return map().ai == 101; }
bool IsSanShengDian() { return map().ai == 109; }
bool IsTimedBattle_QIXI() { return map().ai == 16; }

bool isCanEnterMap(int64_t target, bool showNotice) {
  constexpr int64_t city = 999, date = 20, highestAi = 1000;
  if (target > highestAi) {
    auto setting = MapsettingData.Get(target);
    target = setting ? setting->MapAi : 0;
  }
  if (target == map().ai) return true;
  auto from = BackmapNewData.Get(map().ai);
  if (!from) from = BackmapNewData.Get(city);
  if (!from || from->GotoMapAI.empty() || std::ranges::count(from->GotoMapAI, target)) return true;
  if (showNotice)
    CommonNotice::UpFloatText(target == date ? "正在约会，请退出后再前往"
                                             : "当前地图不能前往，请退出当前地图后再试");
  return false;
}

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
  send(msg::U2GS_BuyDungeonCount{.m_dungeonID = dungeonId, .m_count = count},
       awaiting<msg::GS2U_BuyDungeonCountResult>);
}
void U2GS_BuyMainMopUpValue(int64_t count) {
  send(msg::U2GS_BuyMainMopUpValue{.m_count = count}, awaiting<msg::GS2U_BuyMainMopUpValueResult>);
}
void U2GS_BuyFightValue(int64_t count) {
  send(msg::U2GS_BuyFightValue{.m_count = count}, awaiting<msg::GS2U_BuyFightValueResult>);
}

}  // namespace FBManager

MODULE("manager/FBManager", FBManager, FBInit, SwitchAccount)
