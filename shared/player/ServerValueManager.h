#pragma once
#include <optional>
#include <string_view>

#include "core/List.h"
#include "host/Callback.h"
#include "schema/ServerValueManager.h"
#include "shared/player/DayMarks.h"

// What the game server keeps for the client by number: values of the player, counters of the day, values of
// the world. Beside them stand the VIP record, the server ids and how far the player got in the dungeons.
namespace layer::ServerValueManager {

// Events
inline constexpr std::string_view emojisUnlocked = "ChatEmoji_Unlock";

// Times are in seconds of the server clock, 0 for none.
struct ServerValues {
  // Values by number that several features read, or that come in a way of their own. For all others: ServerValue.
  int64_t SubscribeTime = 0;
  int64_t offlineSecondsLeft = 0;    // seconds of offline play left
  int64_t DragonTowerPassCount = 0;  // floors
  int64_t bestArenaRank = 0;         // the best rank
  int64_t assistantUntil = 0;        // until then the assistant may play
  int64_t DemonSquareMaxExp = 0;
  int64_t guildEnvelopesToday = 0;
  int64_t serverOpenedAt = 0;    // when this server opened
  int64_t serversMergedAt = 0;   // when the servers merged
  int64_t WorldServerState = 0;  // 1: joined to the world server
  int64_t worldLevel = 0;

  // VIP as it was bought and as it was lent. PlayerInfo has the levels in force.
  int64_t vipLv = 0;
  int64_t vipExp = 0;         // in hundredths
  int64_t vipExpireTime = 0;  // 1: never; 0: no VIP
  int64_t lentVipLevel = 0;
  int64_t lentVipExpireTime = 0;

  int64_t loginServerId = 0;   // where the player logged in
  int64_t homeServerId = 0;    // where the player is kept since servers merged
  int64_t serverDaysOpen = 0;  // days since the server opened, as it counts them

  // Dungeons reached or passed, and entries left today.
  int64_t storyReached = 0;
  int64_t storyPassed = 0;
  int64_t teamDungeonReached = 0;
  int64_t artifactDungeonReached = 0;
  int64_t eliteReached = 0;
  int64_t treasureDungeonPassed = 0;
  int64_t secretReached = 0;
  int64_t secretPassed = 0;
  int64_t abyssPassed = 0;
  int64_t fightCount = 0;
  int64_t enterCount = 0;
  int64_t assistantCount = 0;
  int64_t activeCount = 0;
  int64_t coupleTrialRunsLeft = 0;
  List<msg::UnchartedFbCount> unchartedRunsLeft;
};

const ServerValues& info();

// Events. What a feature does with one value it tells with a HearsServerValue.
inline constexpr std::string_view settled = "ZeroFuncReset";  // all sets of a login or a new day have come;
                                                              // each screen that shows is drawn anew
inline constexpr std::string_view dayTold = "ServerDayTold";  // which day of the server it is
inline constexpr std::string_view worldLevelChanged = "WorldLevelChanged";  // and can be read
inline constexpr std::string_view vipChanged =
    "Player_OnVipChange";  // 0 its end, 1 the level, 2 a lent level; all is drawn anew
inline constexpr std::string_view vipRisen = "VipRisen";          // to that level
inline constexpr std::string_view vipHigher = "VipHigher";        // lent as well
inline constexpr std::string_view vipExpGained = "VipExpGained";  // so much

bool emojisAreOpen(int64_t groupId);
int64_t freeCrossMessages();  // free messages to other servers left today; may be below 0
bool hasNeverRecharged();
bool hasNoRechargeStreak();

std::optional<int64_t> rawValue(int64_t kind, int64_t index);  // as the server told it

// Called after every set of variants. One callback a name; a later one takes its place.
void afterEachSet(std::string_view name, Callback<> callback);

void forgetAccount();

void replaceSome(const msg::GS2U_VariantDataSet& set);    // some variants changed
void replaceAll(const msg::GS2U_VariantDataSetAll& set);  // all variants of a kind
void GS2U_VipInfoSync(const msg::GS2U_VipInfoSync& vip);
void GS2U_VipInfoUpdate(const msg::GS2U_VipInfoUpdate& change);
void GS2U_ServerInfo(const msg::GS2U_ServerInfo& server);
void GS2U_ServerTime(const msg::GS2U_ServerTime& time);
void GS2U_CopyMapProgress(const msg::GS2U_CopyMapProgress& progress);
void GS2U_CopyMapFightCount(const msg::GS2U_CopyMapFightCount& counts);

}  // namespace layer::ServerValueManager
