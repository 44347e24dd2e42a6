#pragma once
#include <array>

#include "config/Chains.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/promotions/PromotionHub.h"

namespace layer::PromotionCenterManager {

// Kinds of activities, by what they list.
enum Type : int64_t {
  rewards = 1,
  doubleGain,
  bundles,
  exchanges,
  ticketRewards = 10,
  discounts,
  loginRewards,
  holidayPay,
  rechargeRewards = 101,
  dragonTasks = 103,
  funds,
  moreDragonTasks = 109,
  luckyCat = 117
};

std::array<const List<Activity>*, 2> activities();  // kinds up to 100, and those above

std::string titleOf(const Activity& activity);
std::string rulesOf(const Activity& activity);
bool isNewToday(const Activity& activity);  // to the player, who hasn't looked at it yet
void markSeen(const Activity& activity);
constexpr Screen<int64_t> pageCard(std::string_view path) {
  return {.path = path, .chain = Chains::promotionScreens + 1, .layer = 1};
}

List<PromotionHubEntry> hubEntries(int64_t group = 0);  // by group; in each the latest first

struct HubVisit {
  int64_t group = 0, id = 0;  // without an id it is the first
  Callback<> closed = {};
};
inline const Screen<HubVisit> PromotionHubPanel{
    .path = "ui/PromotionNew/PromotionCenterNewMainPanel", .chain = Chains::promotionScreens, .layer = 1};
void countHubAnswer();              // a list has come: any three of them will do
bool isHubAwaited();                // it opens as soon as they have
void setShownGroup(int64_t group);  // 0: the player has left it, and no longer waits for what they asked for

// Of kinds that are red once a day, until the player has looked.
std::string dayMark(int64_t id);
void markSeenToday(int64_t id);

// Leads to the dungeons that give more while an activity runs, by their kinds.
inline const Screen<List<int64_t>> PromotedDungeonsPanel{
    .path = "ui/PromotionCenter/PromotionDoubleSelectPanel", .chain = 1200, .layer = 1, .later = true};

// What several turns of a wheel of luck gave.
inline const Screen<List<msg::LuckPrize>> LuckWheelPrizesPanel{
    .path = "ui/PromotionNew/GoodLuckRotaryOneKeyPanel",
    .chain = Chains::promotionScreens + 1,
    .layer = 2,
    .later = true};

const List<msg::TopActivity>& rankings();
LookupResult<msg::TopActivity> ranking(int64_t id);
inline constexpr Screen<int64_t> PromotionRankingPanel = pageCard("ui/PromotionNew/PromotionNew_Rank");
inline constexpr Screen<int64_t> PromotionListPanel = pageCard("ui/PromotionNew/PromotionNew_Task");
inline constexpr Screen<int64_t> PromotionDragonTasksPanel =
    pageCard("ui/PromotionNew/PromotionNew_DragonTask_1");
inline constexpr Screen<int64_t> PromotionRechargePanel = pageCard("ui/PromotionNew/PromotionNew_Recharge");
inline constexpr Screen<int64_t> PromotionLuckyCatPanel = pageCard("ui/PromotionNew/PromotionNew_MoneyCat");

}  // namespace layer::PromotionCenterManager
