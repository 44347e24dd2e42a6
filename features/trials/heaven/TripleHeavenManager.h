#pragma once
#include "config/Table.h"
#include "config/UISceneChainDef.h"
#include "features/rooms/SquardManager.h"
#include "screens/Screen.h"
#include "shared/activities/OpenWindow.h"

// The trial for players of several servers, who gather for it in a room.
namespace TripleHeavenManager {

void openPanel(Callback<> back = {});  // once the server has told of the trial
extern const OpenWindow window;

SquardManager::Invitation& invitation();

// The player stands first in it, and the master next.
inline constexpr std::string_view roomChanged = "TripleHeavenRoom";
Found<msg::GS2U_RoomShortInfo> roomInfoMsg();
bool isReady(int64_t playerId);
void openOptionPanel(int64_t position);  // what the player can do with another
void HidenUI();                          // while they write to each other
void leaveRoom();

bool isTaskRedpoint();
void openTaskPanel();
void openReEnterPanel();  // into a fight that was left

inline const Screen<Callback<>> TripleHeavenPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenPanel", .chain = UISceneChainDef::TripleHeavenChain};
inline const Screen<> TripleHeavenRankPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenRankPanel", .chain = UISceneChainDef::TripleHeavenChain + 1};
inline const Screen<> TripleHeavenRewardPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenRewardPanel", .chain = UISceneChainDef::TripleHeavenChain + 2};
inline const Screen<> TripleHeavenTaskPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenTaskPanel", .chain = UISceneChainDef::TripleHeavenChain + 3};

}  // namespace TripleHeavenManager
