#pragma once
#include <array>

#include "config/Chains.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/promotions/PromotionHub.h"

namespace layer::PromotionCenterManager {

// Values of m_type, named after what activities of that type list.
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

std::array<const List<Activity>*, 2> activities();  // those with types up to 100, and those above

std::string titleOf(const Activity& activity);
std::string rulesOf(const Activity& activity);
bool isNewToday(const Activity& activity);  // it began today, and the player hasn't seen its page yet
void markSeen(const Activity& activity);
constexpr Screen<int64_t> pageCard(std::string_view path) {
  return {.path = path, .chain = Chains::promotionScreens + 1, .layer = 1};
}

List<PromotionHubEntry> hubEntries(int64_t group = 0);  // 0: all, sorted by group; the latest stands first

struct HubVisit {
  int64_t group = 0, id = 0;  // id 0: the first activity of the group
  Callback<> closed = {};
};
inline const Screen<HubVisit> PromotionHubPanel{
    .path = "ui/PromotionNew/PromotionCenterNewMainPanel", .chain = Chains::promotionScreens, .layer = 1};
void countHubAnswer();              // the server has sent a list: the awaited hub opens with the third one
bool isHubAwaited();                // the player has asked for the hub, and waits for it
void setShownGroup(int64_t group);  // 0: the hub is closed, and nobody waits for it any more

// For kinds that have a red dot each day until the player has looked: the key of the mark, and what sets it.
std::string dayMark(int64_t id);
void markSeenToday(int64_t id);

// Takes the kinds of dungeons that give more while an activity runs, and leads the player there.
inline const Screen<List<int64_t>> PromotedDungeonsPanel{
    .path = "ui/PromotionCenter/PromotionDoubleSelectPanel", .chain = 1200, .layer = 1, .later = true};

// Shows what several turns of a wheel of luck gave.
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
