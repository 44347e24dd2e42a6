#pragma once
#include <optional>

#include "config/Chains.h"
#include "features/promotions/PromotionCenterManager.h"
#include "screens/Screen.h"

// Players who recharge enough while a week card runs get a reward from it each day.
namespace layer::PromotionCenterManager {

inline constexpr int64_t weekCard = 107;  // the m_type of these activities
inline constexpr Gate weekCardGate{.functionId = gate.functionId, .switchId = 113};
bool isUnlocked(const Activity& card);                   // the player has recharged enough
std::optional<double> showsUntil(const Activity& card);  // nothing: it doesn't show now
bool isRed(const Activity& card);
std::string weekCardMark(int64_t id);  // the key of the mark for "seen today"

struct WeekCardVisit {
  int64_t id = 0;
  Callback<> back = {};
};
void openWeekCard(int64_t id, Callback<> back);
inline const Screen<WeekCardVisit> PromotionWeekCardPanel{
    .path = "ui/PromotionNew/PromotionNew_WeekCard", .chain = Chains::promotionScreens + 1, .layer = 1};

}  // namespace layer::PromotionCenterManager
