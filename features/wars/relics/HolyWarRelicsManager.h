#pragma once
#include <cstdint>
#include <map>

#include "core/List.h"
#include "shared/screens/gates.h"

namespace layer {
namespace msg {
struct GS2U_DemonRefreshNotice;
}

// The relics of the holy war: floors below one another, with bosses, boxes and an altar that servers fight
// over.
namespace HolyWarRelicsManager {

inline constexpr Gate gate{.functionId = 340, .switchId = 451};
inline bool isOpen() { return gate.isOpen(); }

// How many rewards of bosses the player has had today, and how much curse they bear. Once either has
// reached its limit, bosses give nothing.
struct Limits {
  int64_t rewards = 0, mostRewards = 0;
  int64_t curse = 0, mostCurse = 0;
};
Limits limits();

// What a floor asks of players, in numbered groups. Whoever meets all needs of any one group may enter.
struct Need {
  enum Kind : int64_t { level = 1, careerStage } kind = level;
  int64_t value = 0;
  bool isMet() const;
};
using Needs = std::map<int64_t, List<Need>>;
Needs needsOf(int64_t mapId);
bool areMet(const Needs& needs);  // true if there are none

// Brings the player to a floor, and on to a boss there if one is given. If they may not enter, they read so.
void enter(int64_t mapId, int64_t bossId = 0);
// The player walks to a boss on any floor, through the gates between them, unless they stop on the way.
void leadTo(int64_t mapId, int64_t bossId);

void showWatchedBoss(const msg::GS2U_DemonRefreshNotice& news);  // it is back: the main menu leads there

}  // namespace HolyWarRelicsManager
}  // namespace layer
