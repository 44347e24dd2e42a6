#pragma once
#include "core/notBuilt.h"
#include "manager/CommonUI/Screens.h"
#include "manager/Growth/Raise.h"
#include "schema/SpiritGear.h"

// What the companion spirit of mounts, pets or wings wears, in six places. Level and break belong to the
// place.
class SpiritGear {
 public:
  const List<msg::GearPiece>& stored() const { return notBuilt(); }  // the best ahead
  const List<msg::GearPiece>& worn() const { return notBuilt(); }    // by place
  Found<msg::GearPiece> find(int64_t /*uid*/) const { return notBuilt(); }
  Found<msg::GearPiece> wornAt(int64_t /*place*/) const { return notBuilt(); }
  int64_t countWorn(int64_t /*quality*/, int64_t /*order*/) const {
    return notBuilt();
  }  // that have at least these

  Raise next(int64_t /*place*/) const { return notBuilt(); }  // its level, or the break that is due
};
inline SpiritGear& gearOf(CommonUI::Grown /*kind*/) { return notBuilt(); }  // of pets, wings or mounts
