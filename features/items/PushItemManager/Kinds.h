#pragma once
#include "features/items/PushItemManager.h"
#include "schema/Host.h"

// What can be offered of a stack in a bag.
namespace PushItemManager {

struct Kind {
  PushType type;
  bool (*is)(const ItemRow& item);                // the first kind that says so has the stack
  bool (*holds)(const msg::BagItemRecord& item);  // asked again before it is shown
  int64_t (*place)(const msg::BagItemRecord& item) =
      nullptr;  // one push for each; without it one for each stack
  int64_t (*score)(const msg::BagItemRecord& item) = nullptr;  // a better one takes that place
  bool (*isOpen)() = nullptr;                                  // asked only when it comes
};
const Kind* kindOf(const ItemRow& item);
const Kind* kindOf(PushType type);

bool isGuardian(const ItemRow& item);
bool isDaily(const ItemRow& item);  // offered once a day
std::string dayMark(int64_t uid);
void remember(int64_t uid);  // to be looked at again on the next map

}  // namespace PushItemManager
