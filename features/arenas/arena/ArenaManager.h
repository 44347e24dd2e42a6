#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "host/Callback.h"
#include "host/Pattern.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/gates.h"

// A ladder of single fights. A rank is held by a player, or by a robot as long as none has taken it.
namespace layer::ArenaManager {

inline constexpr Gate gate{.functionId = 6};
void openLadder(Callback<> back = {});

// For today. Both may be below 0.
int64_t challengesLeft();
int64_t purchasesLeft();
inline constexpr int64_t priceLadder = 24;  // what these cost
inline constexpr ServerValue boughtToday{valueOfToday, 73};

struct Robot {
  std::string name = {};
  std::optional<Pattern> look = {};
};
Robot robot(int64_t rank);  // without a row it has neither

}  // namespace layer::ArenaManager
