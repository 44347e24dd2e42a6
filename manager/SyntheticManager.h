#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <utility>

#include "core/List.h"
#include "core/notBuilt.h"
#include "host/Callback.h"

namespace SyntheticManager {

inline void RefreshRedPointData_ByIndexList(const List<int64_t>& /*groups*/) { notBuilt(); }

// The recipes, each on its place of a tree; it opens there, or on the one that makes an item.
using RecipePath = std::array<int64_t, 5>;  // from the page on; 0: the first
inline void OpenMainPanel(int64_t /*itemId*/ = 0, RecipePath = {}, Callback<> /*back*/ = {}) { notBuilt(); }

// The first recipe for an ornament that can be made now: its path, or nothing.
inline std::optional<RecipePath> CheckSeaGodEquipCanCompose() { return notBuilt(); }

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
