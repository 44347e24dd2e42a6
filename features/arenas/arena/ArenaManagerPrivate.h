#pragma once
#include "config/Chains.h"
#include "config/Table.h"
#include "features/arenas/arena/ArenaManager.h"
#include "schema/ArenaManager.h"
#include "screens/Screen.h"
#include "shared/player/ServerValue.h"

// Shared by the arena's manager and its screens.
namespace layer::ArenaManager {

inline constexpr int64_t mapId = 120001;  // on which the fights take place
inline constexpr std::string_view changed = "RefreshArenaPlayerInfo";
inline constexpr int64_t purchases = 3009;  // the VIP function that tells how many challenges can be bought
inline constexpr int64_t sweepLimit = 1;    // for limitOfSweeps(): the VIP level that sweeping asks for

LookupResult<msg::GS2U_ArenaPlayerInfo> info();  // nothing before the server has told it
int64_t rank();                                  // 0: not on the ladder
void askStanding();
int64_t settlement();                          // the second of the day at which places are rewarded
List<LookupResult<ArenaRow>> rewardedRanks();  // each is the first of a band with the same rewards

int64_t secondsToRefresh();
void refreshRivals();  // asks for other rivals, if secondsToRefresh() is 0

Robot appearanceOf(const msg::ArenaRival& rival);  // the name and look of a rival, be it a robot or a player
bool isEasy(const msg::Contender& rival);          // so weak that the player wins without a fight
void challenge(const msg::ArenaRival& rival);
void buyChallenges(int64_t count);
void sweep(const WayBack& around);  // offers to use all of today's challenges, bought ones as well

// Past fights are kept on the device, the latest first. remember() adds those that are new.
List<msg::ArenaRecord> records();
void remember(List<msg::ArenaRecord> fights);

// How a challenge ended.
struct ChallengeResult {
  bool won = false;
  int64_t before = 0, rank = 0, exp = 0;  // before: the rank before the challenge
  List<msg::GotCoin> coins = {};
  std::optional<msg::ArenaRival> rival = {};
  List<msg::GotCoin> forRank = {};  // rewards for the highest rank that the player has ever had
};
void goOnAfterResult(const ChallengeResult& ended);  // to the reward for a best rank, and back to the ladder

inline const Screen<Callback<>> ArenaMainPanel{
    .path = "ui/ArenaPanel/ArenaMainPanel", .chain = Chains::arenaScreens, .layer = 1, .later = true};
inline const Screen<ChallengeResult> ArenaFightResultPanel{
    .path = "ui/ArenaPanel/ArenaFightResultPanel",
    .chain = Chains::arenaScreens + 2,
    .layer = 2,
    .later = true};
inline const Screen<ChallengeResult> ArenaBestRankPanel{
    .path = "ui/ArenaPanel/ArenaRankBreakPanel", .chain = Chains::arenaScreens + 2, .layer = 2};
inline const Screen<> ArenaReportPanel{
    .path = "ui/ArenaPanel/ArenaReportPanel", .chain = Chains::arenaScreens + 10, .layer = 1};
inline const Screen<> ArenaRewardPanel{
    .path = "ui/ArenaPanel/ArenaRewardPanel", .chain = Chains::arenaScreens + 10, .layer = 1};

// While the ladder or a result shows, all screens from the chain `fromChain` on hide, except these.
inline constexpr std::string_view keptScreens =
    "NullPanel|ArenaRankBreakPanel|ArenaMainPanel|ArenaFightResultPanel|GuidePanel|GuideSpacePanel";
inline constexpr int64_t fromChain = 100;

}  // namespace layer::ArenaManager
