#pragma once
#include <optional>

#include "config/Chains.h"
#include "features/promotions/PromotionCenterManager.h"
#include "screens/Screen.h"

// Whoever recharges enough while a week card runs gets something from it each day.
namespace layer::PromotionCenterManager {

inline constexpr int64_t weekCard = 107;  // the kind of activity
inline constexpr Gate weekCardGate{.functionId = gate.functionId, .switchId = 113};
bool isUnlocked(const Activity& card);
std::optional<double> showsUntil(const Activity& card);  // nothing: it doesn't show now
bool isRed(const Activity& card);
std::string weekCardMark(int64_t id);  // of the day on which the player has looked at it

struct WeekCardVisit {
  int64_t id = 0;
  Callback<> back = {};
};
void openWeekCard(int64_t id, Callback<> back);
inline const Screen<WeekCardVisit> PromotionWeekCardPanel{
    .path = "ui/PromotionNew/PromotionNew_WeekCard", .chain = Chains::promotionScreens + 1, .layer = 1};

}  // namespace layer::PromotionCenterManager
