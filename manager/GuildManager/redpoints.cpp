/*
 * Decides whether the guild's entrance shows a red point, and for which reason. Each reason is a
 * check without arguments in one ordered table, some from here and some from other managers, and
 * GuildMainRedPoint returns the number of the first that holds.
 */
#include "manager/GuardGuildActivityManager.h"
#include "manager/GuildAuctionManager.h"
#include "manager/GuildContendHegemonyManager.h"
#include "manager/GuildManager/mine.h"
#include "manager/GuildStationManager.h"
#include "manager/KingOfDragonCityManager.h"
#include "manager/PlayerInfo.h"
#include "manager/TaskManager.h"
#include "manager/VariantDataSetInfo.h"

namespace GuildManager {
namespace {

constexpr std::string_view shopVisited = "Guild_Show_Enter";

// By their numbers, from 1.
constexpr bool (*reasons[])() = {
    [] { return !looked(theGuild) && !PlayerInfo::haveGuild(); },
    [] { return !PlayerInfo::haveGuild(); },
    WishRedPoint,
    isHaveNewGivenMsg,
    salaryWaits,
    GuildLevelUpRedPoint,
    CheckRedPackageRedPoint,
    CheckSkillLevelUpRedPoint,
    GuildJiSiRedPoint,
    GuildJiSiBoxRedPoint,
    TaskManager::GetGuildTaskRedPoint,
    GuildHRRedPoint,
    [] { return GuardGuildActivityManager::NeedShowRedPoint(); },
    [] { return GuildContendHegemonyManager::NeedShowRedPoint(); },
    [] { return GuildAuctionManager::NeedShowRedPoint(); },
    [] { return GuildStationManager::RedPoint(); },
    ShopRedPoint,
    [] { return KingOfDragonCityManager::CheckRedPoint_Bid(); },
};

}  // namespace

// Returns 0 when nothing holds. The order is the priority and the position is the number, so
// inserting a reason renumbers those behind it. Without a guild, one of the first two holds and
// the rest aren't asked.
int64_t GuildMainRedPoint() {
  auto first = std::ranges::find_if(reasons, [](auto holds) { return holds(); });
  return first == std::end(reasons) ? 0 : first - std::begin(reasons) + 1;
}

bool salaryWaits() { return VariantDataSetInfo::info().GuildWater != 1; }
bool GuildHRRedPoint() { return isOfficer() && !inside().applicants.empty(); }
bool ShopRedPoint() { return VariantDataSetInfo::IsOneNewDay(shopVisited); }
void EnterShop() {
  // Marked before the message, so listeners that ask ShopRedPoint again see the visit.
  VariantDataSetInfo::SetDayVariableAsOld(shopVisited);
  iochandler::onmsg(redPoints);
}
bool IsShowMemberTips() {
  auto me = getHeroGuildData();
  // Applicants matter to officers only, a salary to each member; without member data there is no
  // tip.
  return me && ((inside().newApplicants && isOfficer()) || me->m_salary > 0);
}

}  // namespace GuildManager
