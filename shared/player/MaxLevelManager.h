#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "screens/Screen.h"

// Above a first cap levels are counted as peak levels, above a second one as myth levels. Each cap has a
// function of its own that must open before the player goes on.
namespace layer::MaxLevelManager {

inline const Screen<Callback<>> MaxLevelPanel{
    .path = "ui/MaxLevelPanel/MaxLevelPanel",
    .chain = Chains::aboveMainMenu + 5000,
    .layer = 2,
    .later = true};
void openMaxLevel(Callback<> closed = {});

struct BandLevel {
  int64_t band;  // 1 ordinary, 2 peak, 3 myth
  int64_t level;
  bool operator==(const BandLevel&) const = default;
};
BandLevel bandLevel(int64_t level);
std::string levelText(int64_t level, int64_t picSize = 28, bool noSuffix = false);  // with an inline image
std::string ownLevelText(int64_t picSize = 28, bool noSuffix = false);
std::string plainLevelText(int64_t level, bool withSuffix = true);

int64_t nextCap();      // the level at which the player stops until they reach the next tier of their career
int64_t nextCapTier();  // that tier
bool isAtSecondCap();
bool isAtFirstCap();

}  // namespace layer::MaxLevelManager
