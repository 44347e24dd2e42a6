#pragma once
#include <cstdint>
#include <optional>

#include "core/List.h"
#include "host/Walking.h"

namespace layer::GameSceneManager {

// Where a thing of the loaded map stands, such as a gate or a statue; nothing when it isn't there.
std::optional<LocalPlayer::Place> FindSceneObject(int64_t id);

// In storm dragon city the gate to a server's border is the thing 210 plus this.
int64_t GetTransIndexByBorderId(int64_t server);

// Coins and chests that fall from a monster: by currency, and by item.
struct Drop {
  int64_t id = 0, count = 0;
};
void CopyMapAwardList(const List<Drop>& coins, const List<Drop>& chests, int64_t objectId);

// What lies on the ground, and who may pick it up: a player, or anybody.
struct Fallen {
  int64_t playerId = 0;
  LocalPlayer::Place place = {};
};
List<Fallen> dropItems();

}  // namespace layer::GameSceneManager
