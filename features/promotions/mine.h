#pragma once
#include <array>

#include "config/UISceneChainDef.h"
#include "features/promotions/Hub.h"
#include "features/promotions/PromotionCenterManager.h"

namespace PromotionCenterManager {

std::array<const List<Activity>*, 2> activities();  // kinds up to 100, and those above

std::string titleOf(const Activity& activity);
std::string rulesOf(const Activity& activity);
bool isNewToday(const Activity& activity);  // to the player, who hasn't looked at it yet
void lookedAt(const Activity& activity);

List<HubEntry> hubEntries(int64_t group = 0);  // by group; in each the latest first

struct HubVisit {
  int64_t group = 0, id = 0;  // without an id it is the first
  Callback<> closed = {};
};
inline const Screen<HubVisit> PromotionCenterNewMainPanel{
    .path = "ui/PromotionNew/PromotionCenterNewMainPanel",
    .chain = UISceneChainDef::PromotionCenterChain,
    .layer = 1};
void hubAnswered();            // a list has come: any three of them will do
void hubShows(int64_t group);  // 0: the player has left it, and no longer waits for what they asked for

Found<msg::TopActivity> ranking(int64_t id);
inline const Screen<int64_t> PromotionNew_Rank{
    .path = "ui/PromotionNew/PromotionNew_Rank",
    .chain = UISceneChainDef::PromotionCenterChain + 1,
    .layer = 1};

}  // namespace PromotionCenterManager
