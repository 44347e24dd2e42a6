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

// The rewards of bosses that the player has taken today, and their curse. Beyond either limit bosses give
// nothing.
struct Limits {
  int64_t awards = 0, mostRewards = 0;
  int64_t curse = 0, mostCurse = 0;
};
Limits limits();

// What a floor asks for: one of these groups has to be met as a whole.
struct Need {
  enum Kind : int64_t { level = 1, careerStage } kind = level;
  int64_t value = 0;
  bool isMet() const;
};
using Needs = std::map<int64_t, List<Need>>;
Needs needsOf(int64_t mapId);
bool areMet(const Needs& needs);  // also without any

void enter(int64_t mapId, int64_t bossId = 0);  // or says why not; the player walks on to that boss
// To a boss on any floor. The player walks from gate to gate; what stops them ends it.
void leadTo(int64_t mapId, int64_t bossId);

void showWatchedBoss(const msg::GS2U_DemonRefreshNotice& news);

}  // namespace HolyWarRelicsManager
}  // namespace layer
