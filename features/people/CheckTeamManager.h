#pragma once
#include "schema/CheckTeamManager.h"
#include "screens/Screen.h"

// Looks at another player. The server tells of them when it wants to: until then only who was told of opens.
namespace CheckTeamManager {

void initInfoPanel(int64_t playerId, Callback<> leave = {}, Callback<> back = {});
void init(int64_t playerId, Callback<> back = {}, bool heldOnly = false);

const msg::GS2U_PlayerBattleInfo& held();

struct Visit {
  Callback<> leave = {}, back = {};  // for whoever leads elsewhere from there
};
inline const Screen<Callback<>> CheckTeamPanel{
    .path = "ui/CheckTeamPanel/CheckTeamPanel", .chain = 1190, .layer = 1};
inline const Screen<Visit> RemotePlayerInfoPanel{
    .path = "ui/RemotePlayerPanel/RemotePlayerInfoPanel", .chain = 1190, .layer = 1};

}  // namespace CheckTeamManager
