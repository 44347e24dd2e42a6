/*
 * Opens the list of treasure dungeons in two steps: openScreen() stores the choice and the way
 * back and sends a request, and the reply raises the limit and opens the screen from the stored
 * state.
 */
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
  // Only ever rises: from 1710008, the ids 1710010 and 1710009 lead to 1710010, and a shorter list
  // later doesn't lower it.
  int64_t highestOpen = 1710008;  // the highest that may be challenged
  Callback<> back;
  int64_t chosenDungeon = 0;
};
AccountState<State> state;

void GS2U_GetFabaoDungeonInfoResult(const msg::GS2U_GetFabaoDungeonInfoResult& reply) {
  allowChallenges(reply.m_dungeon_list);
  TreasureDungeonsPanel.Open(
      {.type = treasureDungeons,
       .titleKey = "FB_Treasures",
       .furthest = state->highestOpen,
       .passed = ServerValueManager::info().treasureDungeonPassed,
       .chosen = state->chosenDungeon,
       .back = state->back});
}

const Handlers handlers{GS2U_GetFabaoDungeonInfoResult};

}  // namespace

void openScreen(Callback<> back, int64_t dungeonId) {
  // Copied before the move below, since both the screen and a failed request need it. An empty one
  // leaves the earlier way back in place.
  if (back) state->back = back;
  state->chosenDungeon = dungeonId;
  send(msg::U2GS_GetFabaoDungeonInfo{}, {.otherwise = std::move(back)});
}
void allowChallenges(const List<int64_t>& ids) {
  for (int64_t id : ids) state->highestOpen = std::max(state->highestOpen, id);
}

}  // namespace TreasureDungeons

namespace FaBaoManager = TreasureDungeons;  // its name outside the layer
MODULE("manager/FaBaoManager", FaBaoManager, knownAs("openPanel", openScreen))

}  // namespace layer
