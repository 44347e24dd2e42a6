#pragma once
#include "manager/Growth/EquipLine.h"
#include "manager/Growth/Pieces.h"
#include "manager/XZManager.h"

// Star souls. What a place of a constellation has grown by stays with the place, whatever is worn there.
namespace XZManager {

extern const EquipLine soulLine;        // scores pieces that nobody here holds, too
const Pieces<msg::LinePiece>& souls();  // in store and worn

enum class Line : int64_t { wear = 1, strengthen, awaken, bless, blessPro };  // as the tabs are numbered
struct Place {
  int64_t xzId = 0, position = 1;
};
inline Raise next(Line, Place) { return notBuilt(); }
inline bool can(Line, int64_t /*xzId*/ = 0) { return notBuilt(); }
inline std::optional<Place> firstThatCan(Line, int64_t /*xzId*/ = 0) {  // of one, or of all that are active
  notBuilt();
  return {};
}

}  // namespace XZManager
