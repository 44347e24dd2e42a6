#pragma once
#include "config/Chains.h"
#include "schema/LadderRewardManager.h"
#include "screens/Screen.h"
#include "shared/screens/TaskList.h"

// What the ladder pays: by rank, by grade, for fights, and from its auction. And the fights of the past.
namespace layer::LadderRewardManager {

// What a row gives this player: the trophy of the season's month, or of another, and what belongs to the world's level.
List<ItemCellData> awardsOf(const KingRewardRow& row);
List<ItemCellData> awardsOf(const KingRewardRow& row, int64_t month);
std::optional<int64_t> tier(const KingRewardRow& row);  // of its awards; nothing below the first one
int64_t trophyOf(int64_t place);                        // the item that the best two get; 0: none this month

List<TaskShown> gradeTasks();
List<TaskShown> fightTasks();
void claim(int64_t task);

bool gradesAreRed();   // the award of such a task can be taken
bool fightsAreRed();   // the same for fights
bool auctionIsRed();   // the auction runs
bool rewardsAreRed();  // any of them

constexpr int64_t chain = Chains::ladderScreens + 4;
enum Tab : int64_t { championsTab = 1, serversTab, grades, battles, auction };
inline const Screen<int64_t> LadderRewardPanel{
    .path = "ui/1V1AwardPanel/King1V1AwardPanel", .chain = chain, .layer = 1};
enum Report : int64_t { own = 1, knockout };
inline const Screen<int64_t> LadderHistoryPanel{
    .path = "ui/1V1AwardPanel/King1V1BattleReportPanel", .chain = chain, .layer = 1};
inline const Screen<> LadderRankRewardPanel{
    .path = "ui/1V1AwardPanel/King1V1AwardCheckPanel", .chain = chain + 1, .layer = 1};

}  // namespace layer::LadderRewardManager
