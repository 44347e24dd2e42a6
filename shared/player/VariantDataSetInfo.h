#pragma once
#include <optional>
#include <string_view>

#include "core/List.h"
#include "host/Callback.h"
#include "schema/VariantDataSetInfo.h"
#include "shared/player/DayMarks.h"

// What the game server keeps for the client by number: values of the player, counters of the day, values of
// the world. Beside them stand the VIP record, the server ids and how far the player got in the dungeons.
namespace layer::VariantDataSetInfo {

// Events
inline constexpr std::string_view emojisUnlocked = "ChatEmoji_Unlock";

// Times are in seconds of the server clock, 0 for none.
struct Variants {
  // Values by number that several features read, or that come in a way of their own. For all others: ServerValue.
  int64_t SubscribeTime = 0;
  int64_t OfflineAutoHost = 0;       // seconds of offline play left
  int64_t DragonTowerPassCount = 0;  // floors
  int64_t ArenaHistoryMax = 0;       // the best rank
  int64_t AiFridayTime = 0;          // until then the assistant may play
  int64_t DemonSquareMaxExp = 0;
  int64_t GuildRed = 0;
  int64_t Service_State_Time = 0;  // when this server opened
  int64_t JointServiceTime = 0;    // when the servers merged
  int64_t WorldServerState = 0;    // 1: joined to the world server
  int64_t worldLevel = 0;

  // VIP as it was bought and as it was lent. PlayerInfo has the levels in force.
  int64_t vipLv = 0;
  int64_t vipExp = 0;         // in hundredths
  int64_t vipExpireTime = 0;  // 1: never; 0: no VIP
  int64_t tempVipLv = 0;
  int64_t vipExpireTimeTmp = 0;

  int64_t EnterServerId = 0;      // where the player logged in
  int64_t RealServerId = 0;       // where the player is kept since servers merged
  int64_t Service_State_Day = 0;  // days since the server opened, as it counts them

  // Dungeons reached or passed, and entries left today.
  int64_t MainlineID = 0;
  int64_t MainlinePassMaxId = 0;
  int64_t TeamID = 0;
  int64_t ArtifactID = 0;
  int64_t EliteID = 0;
  int64_t TreasureID = 0;
  int64_t SecretCopyOpen = 0;
  int64_t SecretCopyComplete = 0;
  int64_t SeaOfAbyssComplete = 0;
  int64_t fightCount = 0;
  int64_t enterCount = 0;
  int64_t assistantCount = 0;
  int64_t activeCount = 0;
  int64_t LoverFbCount = 0;
  List<msg::UnchartedFbCount> UnchartedFbCountData;
};

const Variants& info();

// Events. What a feature does with one value it tells with a HearsVariants.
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

std::optional<int64_t> raw(int64_t kind, int64_t index);  // as the server told it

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

}  // namespace layer::VariantDataSetInfo
