#pragma once
#include <cstdint>

#include "core/Registered.h"
#include "host/Callback.h"
#include "schema/Host.h"
#include "screens/detours.h"

// Some items can't be used in the bag: their button leads to the screen on which they are spent.
namespace layer::UseItemJump {

bool leadsSomewhere(int64_t itemId);  // whether it is such an item
// Opens that screen. isQuickUse: the player has pressed "use", so a head, frame or bubble is also
// unlocked at once.
void jumpFor(int64_t itemId, const WayBack& way = {}, bool isQuickUse = false);

struct Use {
  const ItemRow& item;
  Callback<> leave = {}, back = {};
  bool isQuick = false;

  bool isUsableOfType(int64_t detailedType) const;
  // UseParam4 tells the place on the screen: its page, and what is chosen there.
  int64_t place(int64_t index) const { return item.UseParam4[0][index]; }
  bool hasPlace(int64_t index) const { return !item.UseParam4.empty() && index < item.UseParam4[0].size(); }
  void jump(int64_t jumpId, int64_t extra = 0) const;
};

// A screen on which such items are spent. Its feature declares it, with the number that these items have
// in UseParam1:
//
//   const UsedHere pets{1, 48, isForPets, growPet};  // refused as long as that function is locked
//
// Other items may have the same number there with another meaning, such as a level. So `takes` says which
// items are meant.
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

bool tellIfLocked(int64_t functionId);  // true if it is locked: the player has read how it opens

}  // namespace layer::UseItemJump
