#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <utility>

#include "core/List.h"
#include "core/notBuilt.h"

namespace SyntheticManager {

inline void RefreshRedPointData_ByIndexList(const List<int64_t>& /*groups*/) { notBuilt(); }

// A piece that the synthesis may take.
struct Piece {
  int64_t id = 0, cfgId = 0, score = 0;
  bool bound = false;
  std::array<int64_t, 9> traits = {};  // by the places of a recipe's conditions, 2 and 4 to 8
};

// What a feature offers to the synthesis, told in its own source:
//
//   const SyntheticManager::Materials materials{{.pages = {8}, .all = looseRings}};
class Materials {
 public:
  struct Told {
    List<int64_t> pages = {};  // on which the recipes stand that take them
    std::function<List<Piece>(int64_t detailedType2)> all =
        {};  // those of one kind that the player can spare
  };
  explicit Materials(Told told) : told(std::move(told)), next(std::exchange(newest, this)) {}
  Materials(const Materials&) = delete;

  const Told told;
  static inline const Materials* newest = nullptr;
  const Materials* const next;  // those told before them
};

}  // namespace SyntheticManager
