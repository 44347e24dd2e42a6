#include "shared/dungeons/hub/TreasureDungeons.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "schema/TreasureDungeons.h"
#include "shared/dungeons/story/DungeonList.h"
#include "shared/player/ServerValueManager.h"

namespace layer {
namespace TreasureDungeons {
namespace {

struct State {
  int64_t m_maxChangeID = 1710008;  // the highest that may be challenged
  Callback<> callBack;
  int64_t callBackIndex = 0;
};
AccountState<State> state;

void GS2U_GetFabaoDungeonInfoResult(const msg::GS2U_GetFabaoDungeonInfoResult& reply) {
  allowChallenges(reply.m_dungeon_list);
  TreasureDungeonsPanel.Open(
      {.type = treasureDungeons,
       .titleKey = "FB_Treasures",
       .furthest = state->m_maxChangeID,
       .passed = ServerValueManager::info().treasureDungeonPassed,
       .chosen = state->callBackIndex,
       .back = state->callBack});
}

const Handlers handlers{GS2U_GetFabaoDungeonInfoResult};

}  // namespace

void openScreen(Callback<> back, int64_t dungeonId) {
  if (back) state->callBack = back;
  state->callBackIndex = dungeonId;
  send(msg::U2GS_GetFabaoDungeonInfo{}, {.otherwise = std::move(back)});
}
void allowChallenges(const List<int64_t>& ids) {
  for (int64_t id : ids) state->m_maxChangeID = std::max(state->m_maxChangeID, id);
}

}  // namespace TreasureDungeons

namespace FaBaoManager = TreasureDungeons;  // as others call it
MODULE("manager/FaBaoManager", FaBaoManager, knownAs("openPanel", openScreen))

}  // namespace layer
