/*
 * Numbers the guild's reasons for a red dot and reports the first that applies. The order of
 * `reasons` is both the priority and the numbering, and the checks of other managers stand in it
 * beside the guild's own. Visiting the shop settles its check for the day.
 */
#include "features/guild/GuildManagerPrivate.h"
#include "features/guild/auction/GuildAuctionManager.h"
#include "features/guild/camp/GuildStationManager.h"
#include "features/guild/contest/GuildContendHegemonyManager.h"
#include "features/guild/defence/GuardGuildActivityManager.h"
#include "features/wars/city/KingOfDragonCityManager.h"
#include "shared/player/Me.h"
#include "shared/player/VariantDataSetInfo.h"
#include "shared/tasks/TaskManager.h"

namespace layer::GuildManager {
namespace {

constexpr std::string_view shopVisited = "Guild_Show_Enter";

// By their numbers, from 1.
constexpr bool (*reasons[])() = {
    [] { return !looked(theGuild) && !PlayerInfo::haveGuild(); },
    [] { return !PlayerInfo::haveGuild(); },
    wishesAreRed,
    hasNewGifts,
    salaryWaits,
    buildingsAreRed,
    envelopesAreRed,
    sciencesAreRed,
    giftsAreRed,
    boxesAreRed,
    TaskManager::guildTasksAreRed,
    applicantsAreRed,
    [] { return GuardGuildActivityManager::isRed(); },
    [] { return GuildContendHegemonyManager::isRed(); },
    [] { return GuildAuctionManager::isRed(); },
    [] { return GuildStationManager::isRed(); },
    shopIsRed,
    [] { return KingOfDragonCityManager::bidsAreRed(); },
};

}  // namespace

// The position in the list plus 1, so that 0 can mean no reason: if wishesAreRed() is the first to
// hold, the result is 3.
int64_t redReason() {
  auto first = std::ranges::find_if(reasons, [](auto holds) { return holds(); });
  return first == std::end(reasons) ? 0 : first - std::begin(reasons) + 1;
}

// Any value but 1 counts as waiting, whether or not there is a salary; salaryIsRed() adds that
// condition.
bool salaryWaits() { return treeWatered() != 1; }
bool salaryIsRed() { return salaryWaits() && ownMember().orEmpty().m_salary > 0; }
bool applicantsAreRed() { return isOfficer() && !inside().applicants.empty(); }
bool shopIsRed() { return VariantDataSetInfo::isNewDayFor(shopVisited); }
void lookAtShop() {
  // Must come before the event: whoever reacts to it by asking shopIsRed() would otherwise still
  // find it red.
  VariantDataSetInfo::markToday(shopVisited);
  iochandler::emit(redPoints);
}

}  // namespace layer::GuildManager
