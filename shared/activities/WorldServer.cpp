/*
 * Keeps the server's latest news about the world server for the account and raises an event when
 * more arrives. The small queries read from that copy, which holds a default time until the first
 * message.
 */
#include "shared/activities/WorldServer.h"

#include "core/Module.h"
#include "core/message.h"
#include "schema/Host.h"
#include "schema/WorldServer.h"

namespace layer {
namespace WorldServerManager {
namespace {

struct State : msg::GS2U_WorldServerForeShowInfo {
  State() { m_time = 18 * 60 * 60; }  // until the server has told
};
AccountState<State> latestInfo;

void GS2U_WorldServerForeShowInfo(const msg::GS2U_WorldServerForeShowInfo& news) {
  static_cast<msg::GS2U_WorldServerForeShowInfo&>(*latestInfo) = news;
  // Changed before the event goes out, so listeners that ask state() never see 4.
  if (news.m_state == 4) latestInfo->m_state = 3;  // the fourth step opens nothing that the third doesn't
  eventHub::emit(changed);
}
const Handlers handlers{GS2U_WorldServerForeShowInfo};

}  // namespace

int64_t state() { return latestInfo->m_state; }
int64_t growthTime() { return latestInfo->m_time; }
int64_t progress() { return latestInfo->m_openProgress; }

bool isSharedMap(int64_t mapAi) {
  return isOpenWorldServer() && MapAISettingData.Get(key(mapAi, 0)).orEmpty().HUDshow == 1;
}

std::string serverTag(std::string_view serverName) {
  // Keeps what stands before the first underscore: "S12_Rose" becomes "[S12]". A name without one
  // is kept whole.
  return serverName.empty() ? "" : str('[', serverName.substr(0, serverName.find('_')), ']');
}

}  // namespace WorldServerManager

namespace WorldServer {
void onLoad() { WorldServerManager::handlers.reg(); }
}  // namespace WorldServer
MODULE("manager/WorldServer", WorldServer, onLoad)

}  // namespace layer
