#pragma once
#include <string>

// While this activity runs, the bonuses for the first purchase of each pack can be had again.
namespace layer::PromotionCenterManager {

struct ResetButton {
  bool isActive = false;
  std::string text = {};  // what stands on it, or why it isn't active
};
ResetButton resetButton();
void resetRecharge();  // asks the player first if a bonus is still open, as that one would be lost

}  // namespace layer::PromotionCenterManager
