#pragma once
#include "shared/items/PushedKind.h"

// Helpers for PushItemManager and for the kinds of items in OwnPushedKinds.cpp.
namespace layer::PushItemManager {

bool isDaily(const ItemRow& item);     // it is offered once a day
std::string dayMark(int64_t uid);      // the mark that keeps the day on which this stack was last offered
void rememberForNextMap(int64_t uid);  // offerRemembered looks at the stack again

}  // namespace layer::PushItemManager
