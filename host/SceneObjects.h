#pragma once
#include <cstdint>
#include <optional>

#include "core/List.h"
#include "host/Walking.h"

namespace layer::GameSceneManager {

// Where an object of the loaded map stands, such as a gate or a statue; nothing if it isn't there.
std::optional<LocalPlayer::Place> FindSceneObject(int64_t id);

// For storm dragon city: the gate to that server's border is the object 210 + this number.
int64_t GetTransIndexByBorderId(int64_t server);

// Lets coins and chests fall from a monster, by its id in the scene. A coin's id is its currency, a chest's
// that of the item.
struct Drop {
  int64_t id = 0, count = 0;
};
void CopyMapAwardList(const List<Drop>& coins, const List<Drop>& chests, int64_t objectId);

// What lies on the ground. playerId: who may pick it up; 0: anybody.
struct Fallen {
  int64_t playerId = 0;
  LocalPlayer::Place place = {};
};
List<Fallen> dropItems();

}  // namespace layer::GameSceneManager
