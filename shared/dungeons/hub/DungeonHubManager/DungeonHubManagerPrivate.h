#pragma once
#include <string_view>

#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/gains/Gains.h"

// Shared by the sources of the hub and its screens.
namespace layer::DungeonHubManager {

// Events
inline constexpr std::string_view redPoints = "ShowAcquireRedPoint";  // red dots or runs have changed
inline constexpr std::string_view tabsPressableChanged = "AcquireMainPanelSetToggleAble";
inline constexpr std::string_view dungeonsChanged = "RefreshActiveExtendDungeonInfo";

// The screen that lists a tab's dungeons. Some tabs of other features have such a screen, too, under names of
// their own.
struct HubTabVisit {
  int64_t tab = 0, dungeonId = 0;  // the dungeon to choose; 0: the hardest that is open
};
constexpr Screen<HubTabVisit> tabScreenCalled(std::string_view name) {
  return {
      .path = "ui/AcquirePanel/AcquireBranchPanel",
      .name = name,
      .chain = Chains::resourceDungeonScreens + 1};
}
inline const Screen<HubTabVisit> DungeonHubTabPanel = tabScreenCalled("AcquireBranchPanel");
void openScreen(const TabEntry& tab);
void closeTabs();  // closes the screens of all tabs

// During a fight
inline constexpr std::string_view wavesChanged = "AcquireBattleInfoPanelRefreshWave";
inline const Screen<int64_t> HubDungeonInfoPanel{
    .path = "ui/AcquirePanel/AcquireBattleInfoPanel", .chain = Chains::battleInfoScreens};
inline const Screen<int64_t> TreasuryInfoPanel{
    .path = "ui/AcquirePanel/StorehouseBattleInfoPanel", .chain = Chains::battleInfoScreens};

LookupResult<TabEntry> tabOfDungeon(int64_t dungeonId);   // none for a dungeon that the hub doesn't list
void setRunCounts(int64_t tab, const RunCounts& counts);  // ignored until the server has told of that tab
bool belongsElsewhere(int64_t dungeonId);                 // as another feature has declared (NotOfHub)
// The hub opens on the map of a run that has just ended. Whoever quits it there also leaves the map.
void leaveEndedRun();
void sweep(int64_t dungeonId);              // sweeps one run
bool hasTicketOrOffers(int64_t dungeonId);  // without enough tickets for a run, shows where to get them

void GS2U_buyDungeonFightCountResult(const msg::GS2U_buyDungeonFightCountResult& reply);
void GS2U_MopupDungeonActiveExtend(const msg::GS2U_MopupDungeonActiveExtend& reply);
void GS2U_HelperMopUpRet(const msg::GS2U_HelperMopUpRet& reply);
void GS2U_ActiveExtendDungeonFightResult(const msg::GS2U_ActiveExtendDungeonFightResult& result);
void GS2U_CopyMapSettleAccounts(const msg::GS2U_CopyMapSettleAccounts& end);

}  // namespace layer::DungeonHubManager
