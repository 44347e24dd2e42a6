/*
 * Finds out why the guild should carry a red dot. redReason() runs the checks in `reasons` in
 * order and stops at the first that holds, so earlier entries hide later ones. The checks for
 * salary, applicants and shop are defined here too.
 */
#include "features/guild/GuildManagerPrivate.h"
#include "features/guild/auction/GuildAuctionManager.h"
#include "features/guild/camp/GuildCampManager.h"
#include "features/guild/contest/GuildContestManager.h"
#include "features/guild/defence/GuildDefenceManager.h"
#include "features/wars/city/DragonCityManager.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/tasks/TaskManager.h"

namespace layer::GuildManager {
namespace {

constexpr std::string_view shopVisited = "Guild_Show_Enter";

// Why the guild has a red dot. redReason() counts them from 1; the second is `hasNoGuild`.
constexpr bool (*reasons[])() = {
    [] { return !hasLookedAt(theGuild) && !PlayerInfo::isInGuild(); },
    [] { return !PlayerInfo::isInGuild(); },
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
    [] { return GuildDefenceManager::isRed(); },
    [] { return GuildContestManager::isRed(); },
    [] { return GuildAuctionManager::isRed(); },
    [] { return GuildCampManager::isRed(); },
    shopIsRed,
    [] { return DragonCityManager::bidsAreRed(); },
};

}  // namespace

// Gives 0 if nothing holds. A player without a guild gets 1 until they have looked, then 2. An
// entry inserted in the list shifts the numbers after it.
int64_t redReason() {
  auto first = std::ranges::find_if(reasons, [](auto holds) { return holds(); });
  return first == std::end(reasons) ? 0 : first - std::begin(reasons) + 1;
}

bool salaryWaits() { return salaryTaken() != 1; }
// Stricter than salaryWaits(), which is the one in `reasons`: there must also be an amount to
// collect.
bool salaryIsRed() { return salaryWaits() && ownMember().orEmpty().m_salary > 0; }
bool applicantsAreRed() { return isOfficer() && !membership().applicants.empty(); }
bool shopIsRed() { return ServerValueManager::isNewDayFor(shopVisited); }
void lookAtShop() {
  // Marked before the event, so listeners that ask shopIsRed() again already get the new answer.
  ServerValueManager::markToday(shopVisited);
  eventHub::emit(redPoints);
}

}  // namespace layer::GuildManager
