#pragma once
#include <cstdint>

#include "core/List.h"

// Gains that a feature tells by their kind, shown in the popup.
namespace CommonGainPanel {

struct Gain {
  int64_t type = 0;  // 1 and 2 an item, 3 coins, 4 bound diamonds
  int64_t id = 0, num = 0;
};
void ShowGainPanel(const List<Gain>& gains);
void ShowGainPanel2(const List<Gain>& gains);  // an id below 1000 is a currency, whatever the type
void ShowGainGoldPanel(int64_t amount);
void ShowGainEquipPanel(int64_t itemId);

}  // namespace CommonGainPanel
