#pragma once
#include <cstdint>

#include "host/Callback.h"

enum class PopupCbType : int64_t { HeroPanel = 1 };

// What a feature wants done once the next card of a gained item has closed and the item's film has ended.
namespace PopupCloseManager {

void SetCloseCallFunc(PopupCbType kind, Callback<> call);  // in place of any other
void ClearCloseFunc(PopupCbType kind);                     // only one of that kind
void CheckPopPanel();

}  // namespace PopupCloseManager
