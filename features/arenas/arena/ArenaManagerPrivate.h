#pragma once
#include "config/Chains.h"
#include "config/Table.h"
#include "features/arenas/arena/ArenaManager.h"
#include "schema/ArenaManager.h"
#include "screens/Screen.h"
#include "shared/player/ServerValue.h"

// Shared by the arena's manager and its screens.
namespace layer::ArenaManager {

inline constexpr int64_t mapId = 120001;  // where fights are held
inline constexpr std::string_view changed = "RefreshArenaPlayerInfo";
inline constexpr int64_t purchases = 3009;  // the VIP function that allows further challenges
inline constexpr int64_t sweepLimit = 1;    // among the VIP levels that sweeps ask for

LookupResult<msg::GS2U_ArenaPlayerInfo> info();  // none until the server has told
int64_t rank();                                  // 0: not on the ladder
void askStanding();
int64_t settlement();                              // the second of the day at which places are awarded
List<LookupResult<ArenaDataRow>> rewardedRanks();  // each opens a band that ends where the next begins

int64_t secondsToRefresh();
void refreshRivals();  // other rivals

Robot appearanceOf(
    const msg::ArenaRival& rival);         // the name and look of whoever holds that rank, also of a player
bool isEasy(const msg::Contender& rival);  // beaten without a fight
void challenge(const msg::ArenaRival& rival);
void buyChallenges(int64_t count);
void sweep(const WayBack& around);  // all challenges of today, with those that can be bought

// The fights that the device keeps, the latest first.
List<msg::ArenaRecord> records();
void remember(const List<msg::ArenaRecord>& told);

// How a challenge ended.
struct ChallengeResult {
  bool won = false;
  int64_t before = 0, rank = 0, exp = 0;
  List<msg::GotCoin> coins = {};
  std::optional<msg::ArenaRival> rival = {};
  List<msg::GotCoin> forRank = {};  // more, for a rank that the player has never had
};
void goOnAfterResult(const ChallengeResult& ended);  // the player goes on from there

inline const Screen<Callback<>> ArenaMainPanel{
    .path = "ui/ArenaPanel/ArenaMainPanel", .chain = Chains::arenaScreens, .layer = 1};
inline const Screen<ChallengeResult> ArenaFightResultPanel{
    .path = "ui/ArenaPanel/ArenaFightResultPanel", .chain = Chains::arenaScreens + 2, .layer = 2};
inline const Screen<ChallengeResult> ArenaBestRankPanel{
    .path = "ui/ArenaPanel/ArenaRankBreakPanel", .chain = Chains::arenaScreens + 2, .layer = 2};
inline const Screen<> ArenaReportPanel{
    .path = "ui/ArenaPanel/ArenaReportPanel", .chain = Chains::arenaScreens + 10, .layer = 1};
inline const Screen<> ArenaRewardPanel{
    .path = "ui/ArenaPanel/ArenaRewardPanel", .chain = Chains::arenaScreens + 10, .layer = 1};

// Over a city or a battle they hide what else is open.
inline constexpr std::string_view keptScreens =
    "NullPanel|ArenaRankBreakPanel|ArenaMainPanel|ArenaFightResultPanel|GuidePanel|GuideSpacePanel";
inline constexpr int64_t fromChain = 100;

}  // namespace layer::ArenaManager
