#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "host/Callback.h"
#include "host/Pattern.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/gates.h"

// The arena: a ladder that players climb by single fights. Each rank is held by a player, or by a robot until
// a player takes it.
namespace layer::ArenaManager {

inline constexpr Gate gate{.functionId = 6};
void openLadder(Callback<> back = {});

// Today's. Both are below 0 if the player has used more than their VIP level allows by now.
int64_t challengesLeft();
int64_t purchasesLeft();  // for the assistant: unlike on the ladder's screen, a lent VIP level adds none
inline constexpr int64_t priceLadder = 24;  // the PriceLadder of further challenges
inline constexpr ServerValue boughtToday{valueOfToday, 73};

struct Robot {
  std::string name = {};
  std::optional<Pattern> look = {};
};
Robot robot(int64_t rank);  // both are empty if the table lacks that rank

}  // namespace layer::ArenaManager
