#pragma once
#include "schema/PlayerProfileManager.h"
#include "screens/Screen.h"

// The screens that show another player. Their data comes only when the server sends it by itself: until then the
// screens open only on the player of whom it told last.
namespace layer::PlayerProfileManager {

void openSummary(int64_t playerId, const WayBack& way = {});
void openProfile(int64_t playerId, Callback<> back = {}, bool heldOnly = false);

const msg::GS2U_PlayerBattleInfo& shownProfile();

struct SummaryVisit {
  Callback<> leave = {}, back = {};  // for whoever leads elsewhere from there
};
inline const Screen<Callback<>> PlayerProfilePanel{
    .path = "ui/CheckTeamPanel/CheckTeamPanel", .chain = 1190, .layer = 1};
inline const Screen<SummaryVisit> PlayerSummaryPanel{
    .path = "ui/RemotePlayerPanel/RemotePlayerInfoPanel", .chain = 1190, .layer = 1};

}  // namespace layer::PlayerProfileManager
