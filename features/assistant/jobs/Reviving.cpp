/*
 * Chooses among the current map's ways of reviving and asks the server for one, at a limited rate.
 * The check whether the player can pay and the request itself both go through wayOf, so they
 * follow the same rule. A paid way that can't be afforded gives way to the usual one.
 */
#include "features/assistant/jobs/Reviving.h"

#include "config/ServerValueKind.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "features/assistant/Retry.h"
#include "host/BattleManager.h"
#include "host/GameSettingManager.h"
#include "schema/AssistantManager.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/ServerValue.h"

namespace layer {
namespace {

struct State {
  Retry retry{10};
};
AccountState<State> state;

int64_t priceOf(const ReviveRow& way) {
  const int64_t usual = way.ReviveConsume.size() > 2 ? way.ReviveConsume[2] : 0;
  if (way.AddConsume.size() < 3) return usual;
  // After 3 paid revivals today row 4 sets the price; beyond the table's end, the row numbered by
  // MaxTime of row 1 does.
  auto row = ReviveAddData.Get(paidRevivals() + 1);
  if (!row) row = ReviveAddData.Get(ReviveAddData.Get(1).orEmpty().MaxTime);
  if (!row) return usual;
  switch (way.AddConsume[2]) {
    case 1: return row->ReviveAdd1;
    case 2: return row->ReviveAdd2;
    case 3: return row->ReviveAdd3;
    default: return usual;
  }
}

}  // namespace

enum ReviveType : int64_t { paid = 2, usual };
// The id of the map's last way of that type to revive players, if the player can pay for it; 0: none.
static int64_t wayOf(ReviveType type) {
  int64_t last = 0;
  // There is no break, so that a later id of the same type replaces an earlier one.
  for (int64_t id : MapsettingData.Get(DungeonManager::map().id).orEmpty().ReviveID)
    if (ReviveData.Get(id).orEmpty().ReviveType == type) last = id;
  const ReviveRow& way = ReviveData.Get(last).orEmpty();
  const bool canPay = type == usual || (way.ReviveConsume.size() > 1 &&
                                        PlayerInfo::checkCurrencyEnough(way.ReviveConsume[1], priceOf(way)));
  return canPay ? last : 0;
}

bool liesDead() { return BattleManager::isLocalPlayerDead() && !GameSettingManager::AutomaticResurrection(); }
bool canPayRevival() { return wayOf(paid) != 0; }
void revive(bool onTheSpot) {
  const int64_t onSpot = onTheSpot ? wayOf(paid) : 0, chosen = onSpot ? onSpot : wayOf(usual);
  // The try is begun only once a way is found, so a map without one uses up none.
  if (chosen && state->retry.beginTry()) send(msg::U2GS_PlayerReborn{.m_reviveID = chosen});
}

}  // namespace layer
