#pragma once
#include <cstdint>

#include "core/Registered.h"
#include "host/Callback.h"
#include "schema/Host.h"
#include "screens/detours.h"

// Items that aren't used up from the bag but where they belong.
namespace layer::UseItemJump {

bool leadsSomewhere(int64_t itemId);  // that is such an item
void jumpFor(int64_t itemId, const WayBack& way = {}, bool isQuickUse = false);

struct Use {
  const ItemRow& item;
  Callback<> leave = {}, back = {};
  bool isQuick = false;

  bool isFood(int64_t detailedType) const;
  int64_t place(int64_t index) const { return item.UseParam4[0][index]; }  // where on the screen
  bool hasPlace(int64_t index) const { return !item.UseParam4.empty() && index < item.UseParam4[0].size(); }
  void jump(int64_t jumpId, int64_t extra = 0) const;
};

// The feature where they belong tells it, by the number that is such an item's first parameter:
//
//   const UsedHere pets{1, 48, isForPets, growPet};  // refused as long as that function is locked
//
// Of other items the same parameter may be a level: the feature says which ones it takes.
class UsedHere : public Registered<UsedHere> {
 public:
  UsedHere(
      int64_t number, int64_t functionId, bool (*takes)(const Use&), void (*open)(const Use&),
      std::source_location at = std::source_location::current())
      : Registered(at), number(number), functionId(functionId), takes(takes), open(open) {}

  const int64_t number, functionId;
  bool (*const takes)(const Use&);
  void (*const open)(const Use&);
};

bool tellIfLocked(int64_t functionId);

}  // namespace layer::UseItemJump
