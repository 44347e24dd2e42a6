#pragma once
#include <string_view>

#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/gains/Gains.h"

// Shared by the sources of the hub and its screens.
namespace layer::DungeonHubManager {

inline constexpr std::string_view redPoints = "ShowAcquireRedPoint";  // also raised whenever counts change
inline constexpr std::string_view togglesFreed = "AcquireMainPanelSetToggleAble";
inline constexpr std::string_view dungeonsChanged = "RefreshActiveExtendDungeonInfo";

// The dungeons of a tab, one of them chosen: the hardest that is open unless it is told. Those with screens
// of other names look the same.
struct HubTabVisit {
  int64_t tab = 0, dungeonId = 0;
};
constexpr Screen<HubTabVisit> tabScreenCalled(std::string_view name) {
  return {
      .path = "ui/AcquirePanel/AcquireBranchPanel",
      .name = name,
      .chain = Chains::resourceDungeonScreens + 1};
}
inline const Screen<HubTabVisit> DungeonHubTabPanel = tabScreenCalled("AcquireBranchPanel");
void openScreen(const TabEntry& tab);
void closeTabs();  // with their own screens

// In a dungeon.
inline constexpr std::string_view wavesChanged = "AcquireBattleInfoPanelRefreshWave";
inline const Screen<int64_t> HubDungeonInfoPanel{
    .path = "ui/AcquirePanel/AcquireBattleInfoPanel", .chain = Chains::battleInfoScreens};
inline const Screen<int64_t> TreasuryInfoPanel{
    .path = "ui/AcquirePanel/StorehouseBattleInfoPanel", .chain = Chains::battleInfoScreens};

LookupResult<TabEntry> tabOfDungeon(int64_t dungeonId);   // none: it isn't one of the lists
void setRunCounts(int64_t tab, const RunCounts& counts);  // nothing before the server told of that tab
bool belongsElsewhere(int64_t dungeonId);
void leaveEndedRun();                       // whoever quits the hub then
void sweep(int64_t dungeonId);              // once
bool hasTicketOrOffers(int64_t dungeonId);  // there are enough for a sweep; else leads to where to get them

void GS2U_buyDungeonFightCountResult(const msg::GS2U_buyDungeonFightCountResult& reply);
void GS2U_MopupDungeonActiveExtend(const msg::GS2U_MopupDungeonActiveExtend& reply);
void GS2U_HelperMopUpRet(const msg::GS2U_HelperMopUpRet& reply);
void GS2U_ActiveExtendDungeonFightResult(const msg::GS2U_ActiveExtendDungeonFightResult& result);
void GS2U_CopyMapSettleAccounts(const msg::GS2U_CopyMapSettleAccounts& end);

}  // namespace layer::DungeonHubManager
