#include "config/indices.h"
#include "core/lookUp.h"
#include "schema/ItemDisplay.h"
#include "shared/equipment/OlderFashions.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/growth/Growth/addCost.h"
#include "shared/menu/MainMenuDotManager.h"
#include "shared/player/Me.h"

// The red dots of careers and their fashions.
namespace layer::RedPoint {

ActivationWay activationWay(const List<int64_t>& way) {
  ActivationWay needs{.vip = way[0], .level = way[1]};
  for (int64_t i = 2; i + 1 < way.size(); i += 2) addCost(needs.costs, {way[i], way[i + 1]});
  return needs;
}
bool canAffordCareer(int64_t career) {
  return std::ranges::any_of(
      CharacterSwitchData.Get(career).orEmpty().ActivationWay, [](const List<int64_t>& way) {
        if (way.size() < 4) return false;
        const ActivationWay needs = activationWay(way);
        return PlayerInfo::me().vip >= needs.vip && PlayerInfo::myLevel() >= needs.level &&
               std::ranges::all_of(needs.costs, &Cost::enough);
      });
}
bool canActivateCareer() {
  for (int64_t career : {1001, 1002, 1003, 1004, 1005})
    if (CharacterSwitchData.Get(career).orEmpty().Open && !contains(activeCareers(), career) &&
        canAffordCareer(career))
      return true;
  return false;
}
bool canMakeFashion() {
  return std::ranges::any_of(activeCareers(), [](int64_t career) {
    const auto fashions = lookUp(ConfigIndex::fashions().fashionsByCareer, career);
    return fashions && std::ranges::any_of(*fashions, OlderFashions::canMake);
  });
}
bool canRaiseFashion() { return OlderFashions::canRaiseAny(); }
bool careersAreRed() {
  return MainMenuDotManager::skillDot() || canMakeFashion() || canRaiseFashion() || canActivateCareer();
}

}  // namespace layer::RedPoint
