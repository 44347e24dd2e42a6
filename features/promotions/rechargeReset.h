#pragma once
#include <string>

// While this activity runs, the bonuses for the first purchase of each pack can be had again.
namespace layer::PromotionCenterManager {

struct ResetButton {
  bool isActive = false;
  std::string text = {};  // on it, or why it isn't active
};
ResetButton resetButton();
void resetRecharge();  // asks first when a bonus is still open

}  // namespace layer::PromotionCenterManager
