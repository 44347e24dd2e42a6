#pragma once
#include <optional>

#include "host/Callback.h"
#include "host/Node.h"

// Heads of players, heroes, mounts and monsters.
namespace CommonUI {

struct PlayerHead {
  int64_t headId = 0, frameId = 0, career = 0;
  double scale = 1;
  std::optional<int64_t> playerId = {};  // a tap then shows the player; 0 or less is one of another server
};
Node LoadPlayerHead(Node parent, const PlayerHead& head, Callback<> tapped = {});

struct HeadWithLevel {
  std::optional<int64_t> headId = {};  // the player's own unless it is given
  int64_t fateLevel = 0, vipLevel = 0, level = 0;
  int64_t sex = 2;
};
Node SetHeadIconWithLevel(Node parent, const HeadWithLevel& head);

enum class HeadKind { hero, mount, monster };
struct GrownHead {
  HeadKind kind = HeadKind::hero;
  int64_t id = 0;
  std::optional<int64_t> star = {};     // -1: those that a hero starts with
  std::optional<int64_t> quality = {};  // its own when it isn't given
  int64_t awakenLevel = 0;
};
Node LoadHead(Node parent, const GrownHead& head);

}  // namespace CommonUI
