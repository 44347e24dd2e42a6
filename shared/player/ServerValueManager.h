#pragma once
#include <optional>
#include <string_view>

#include "core/List.h"
#include "host/Callback.h"
#include "schema/ServerValueManager.h"
#include "shared/player/DayMarks.h"

// The values that the game server keeps by number: those of the player, counters of the day, those of the
// world. Beside them stand the VIP record, the server's ids, and how far the player has got in the dungeons.
namespace layer::ServerValueManager {

// Events
inline constexpr std::string_view emojisUnlocked = "ChatEmoji_Unlock";

// Times are in seconds of the server clock, 0 for none.
struct ServerValues {
  // Values by number that several features read, or that come in a way of their own. For all others take
  // ServerValue.
  int64_t subscribedUntil = 0;     // until then the player's subscription lasts
  int64_t offlineSecondsLeft = 0;  // of gains while the player is offline
  int64_t dragonTowerFloors = 0;
  int64_t bestArenaRank = 0;
  int64_t assistantUntil = 0;  // until then the assistant may play
  int64_t demonSquareBestExp = 0;
  int64_t guildEnvelopesToday = 0;
  int64_t cursedLandEntriesToday = 0;
  int64_t serverOpenedAt = 0;
  int64_t serversMergedAt = 0;
  int64_t worldServerState = 0;  // 1: joined to the world server
  int64_t worldLevel = 0;

  // VIP as it was bought and as it was lent. PlayerInfo has the levels in force.
  int64_t boughtVipLevel = 0;
  int64_t vipExp = 0;         // in hundredths
  int64_t vipExpireTime = 0;  // 1: never; 0: no VIP
  int64_t lentVipLevel = 0;
  int64_t lentVipExpireTime = 0;

  int64_t loginServerId = 0;   // of the server where the player logged in
  int64_t homeServerId = 0;    // of the server that keeps the player: another one if servers have merged
  int64_t serverDaysOpen = 0;  // days since the server opened, as it counts them

  // The ids of the highest dungeons that the player has reached or passed.
  int64_t storyReached = 0;
  int64_t storyPassed = 0;
  int64_t teamDungeonReached = 0;
  int64_t artifactDungeonReached = 0;
  int64_t eliteReached = 0;
  int64_t treasureDungeonPassed = 0;
  int64_t secretReached = 0;
  int64_t secretPassed = 0;
  int64_t abyssPassed = 0;

  int64_t dungeonFightsToday = 0;
  int64_t teamDungeonEntriesLeft = 0;  // today
  int64_t helperEntries = 0;           // as a helper of others
  int64_t activityEntriesLeft = 0;     // today, into the dungeons of activities
  int64_t coupleTrialRunsLeft = 0;
  List<msg::UnchartedFbCount> unchartedFightsToday;
};

const ServerValues& info();

// Events. For the changes of a single value take HearsServerValue.

// All values of a login or a new day have come. Each screen that shows is drawn anew.
inline constexpr std::string_view settled = "ZeroFuncReset";
inline constexpr std::string_view dayTold = "ServerDayTold";  // serverDaysOpen has come
inline constexpr std::string_view worldLevelChanged = "WorldLevelChanged";
// With what has changed: 0 how long it lasts, 1 the level, 2 the lent level. All screens are drawn anew.
inline constexpr std::string_view vipChanged = "Player_OnVipChange";
inline constexpr std::string_view vipRisen = "VipRisen";          // with the new level
inline constexpr std::string_view vipHigher = "VipHigher";        // also when a higher level is lent
inline constexpr std::string_view vipExpGained = "VipExpGained";  // with the amount

bool emojisAreOpen(int64_t groupId);
int64_t freeCrossMessages();  // free messages to other servers left today; may be below 0
bool hasNeverRecharged();
bool hasNoRechargeStreak();

std::optional<int64_t> rawValue(int64_t kind, int64_t index);  // as the server told it

// Runs the callback each time after values have come. Another one with the same name replaces it.
void afterEachSet(std::string_view name, Callback<> callback);

void forgetAccount();

void replaceSome(const msg::GS2U_VariantDataSet& set);    // some values of a kind have changed
void replaceAll(const msg::GS2U_VariantDataSetAll& set);  // all values of a kind are told
void GS2U_VipInfoSync(const msg::GS2U_VipInfoSync& vip);
void GS2U_VipInfoUpdate(const msg::GS2U_VipInfoUpdate& change);
void GS2U_ServerInfo(const msg::GS2U_ServerInfo& server);
void GS2U_ServerTime(const msg::GS2U_ServerTime& time);
void GS2U_CopyMapProgress(const msg::GS2U_CopyMapProgress& progress);
void GS2U_CopyMapFightCount(const msg::GS2U_CopyMapFightCount& counts);

}  // namespace layer::ServerValueManager
