#pragma once
#include "config/Chains.h"
#include "schema/LadderRewardManager.h"
#include "screens/Screen.h"
#include "shared/screens/TaskList.h"

// Rewards of the ladder, for ranks, grades and fights, and from its auction. Also lists past fights.
namespace layer::LadderRewardManager {

// What a row gives the player: the trophy of the season's month, or of `month`, and
// what the world's level brings.
List<ItemCellData> rewardsOfRow(const KingRewardRow& row);
List<ItemCellData> rewardsOfRow(const KingRewardRow& row, int64_t month);
std::optional<int64_t> tier(const KingRewardRow& row);  // by the world's level; nothing below the first tier
int64_t trophyOf(int64_t place);                        // the trophy for the first or second place; 0: none

List<TaskShown> gradeTasks();
List<TaskShown> fightTasks();
void claim(int64_t task);

bool gradesAreRed();   // the player can take the reward of a task for a grade
bool fightsAreRed();   // the same for a task for fights
bool auctionIsRed();   // the auction is open
bool rewardsAreRed();  // any of the three

constexpr int64_t chain = Chains::ladderScreens + 4;
enum Tab : int64_t { championsTab = 1, serversTab, grades, battles, auction };
inline const Screen<int64_t> LadderRewardPanel{
    .path = "ui/1V1AwardPanel/King1V1AwardPanel", .chain = chain, .layer = 1, .later = true};
enum Report : int64_t { own = 1, knockout };
inline const Screen<int64_t> LadderHistoryPanel{
    .path = "ui/1V1AwardPanel/King1V1BattleReportPanel", .chain = chain, .layer = 1, .later = true};
inline const Screen<> LadderRankRewardPanel{
    .path = "ui/1V1AwardPanel/King1V1AwardCheckPanel", .chain = chain + 1, .layer = 1, .later = true};

}  // namespace layer::LadderRewardManager
