#pragma once
#include "shared/items/PushedKind.h"

// What the manager and its own kinds share.
namespace layer::PushItemManager {

bool isDaily(const ItemRow& item);  // offered once a day
std::string dayMark(int64_t uid);
void rememberForNextMap(int64_t uid);  // to be looked at again on the next map

}  // namespace layer::PushItemManager
