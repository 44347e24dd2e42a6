/*
 * Sells and applies boosts for the fight that is going on. serveInspiration takes a waiting
 * request, works out who gets the offer and at what price, charges for each purchase and hands it
 * to inspire, which books it in the fight's state and tells the scripts.
 */
#include "app/Inspiration.h"

#include "app/PlayerProgress.h"
#include "core/Module.h"
#include "core/str.h"
#include "features/teams/TeamManager.h"
#include "headless/Battle.h"
#include "shared/dungeons/group/InspireManager.h"

namespace layer {

void inspire(int64_t player, int64_t column) {
  auto& inspired = headless::fight().inspired[player];
  // Columns count from 1 and places from 0, so column 2 is at index 1; at() throws for a column
  // that has no place.
  ++inspired.bought.at(static_cast<size_t>(column - 1));
  inspired.buffId = InspireManager::column(column).buff;
  // Effects add up over purchases: three worth 5 each give 15.
  inspired.addition += BattleManager::GetBuffEffect(inspired.buffId).value;
  callByPath("FBProg.OnInspireBuyBack", std::array{Value(player), Value(0)});
}

// Sells inspiration for this fight: once for the player or one of their assistants, or for all assistants as
// often as each may have it. Once the fight is over, nobody pays for it.
bool PlayerProgress::serveInspiration() {
  const auto forOne = servers_.takeRequest("U2GS_dungeons_inspire_buy"),
             forAll = servers_.takeRequest("U2GS_dungeons_inspire_buy_all");
  if (!forOne && !forAll) return false;
  const EditableRecord asked(forOne ? *forOne : *forAll);
  if (!servers_.isPlayerFighting()) {
    const Value isDecided(900039);
    if (forOne)
      callByPath("FBProg.OnInspireBuyBack", std::array{Value(asked.number("m_objectId")), isDecided});
    else callByPath("FBProg.OneKeyInspireBack", std::array{isDecided});
    return true;
  }
  const int64_t column = asked.number("m_index"), most = InspireManager::column(column).most;
  std::vector<int64_t> players;
  if (forOne) players.push_back(asked.number("m_objectId"));
  else
    for (const auto& assistant : TeamManager::teamAssistants()) players.push_back(assistant.m_id);
  // A request without m_merged_times reads as 0 and is priced as 1.
  const Cost price = InspireManager::price(column, std::max<int64_t>(asked.number("m_merged_times"), 1));
  for (int64_t player : players)
    while (headless::fight().inspired[player].bought.at(static_cast<size_t>(column - 1)) < most) {
      // Each purchase is paid for before it counts. When a charge fails, the earlier ones stay and
      // the request is done.
      if (!charge({price})) return true;
      inspire(player, column);
      if (forOne) break;
    }
  if (forAll) callByPath("FBProg.OneKeyInspireBack", std::array{Value(0)});
  return true;
}

}  // namespace layer
