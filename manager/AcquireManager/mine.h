#pragma once
#include "manager/AcquireManager.h"

// Shared by the sources of the hub and its screens.
namespace AcquireManager {

inline constexpr std::string_view redPoints = "ShowAcquireRedPoint";  // also raised whenever counts change

inline const Screen<int64_t> AcquireBranchPanel{// the dungeons of a tab by difficulty
                                                .path = "ui/AcquirePanel/AcquireBranchPanel",
                                                .chain = UISceneChainDef::AcquireMainChain + 1};
void openScreen(const TabEntry& tab);

// From a screen of the hub elsewhere, and to the same tab again.
WayBack way(Callback<> back = {});

Found<TabEntry> tabOfDungeon(int64_t dungeonId);   // one with difficulties
void count(int64_t tab, const RunCounts& counts);  // nothing before the server told of that tab
RunCounts countsOf(int64_t tab);
bool payTicket();  // there are enough for a sweep of the chosen dungeon; else leads to where to get them

void GS2U_buyDungeonFightCountResult(const msg::GS2U_buyDungeonFightCountResult& reply);
void GS2U_MopupDungeonActiveExtend(const msg::GS2U_MopupDungeonActiveExtend& reply);
void GS2U_HelperMopUpRet(const msg::GS2U_HelperMopUpRet& reply);
void GS2U_ActiveExtendDungeonFightResult(const msg::GS2U_ActiveExtendDungeonFightResult& result);

}  // namespace AcquireManager
