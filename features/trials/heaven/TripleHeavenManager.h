#pragma once
#include "config/Table.h"
#include "config/UISceneChainDef.h"
#include "features/rooms/FightRoom.h"
#include "screens/Screen.h"
#include "shared/activities/OpenWindow.h"

// The trial for players of several servers, who gather for it in a room.
namespace layer::TripleHeavenManager {

void openPanel(Callback<> back = {});  // once the server has told of the trial
extern const OpenWindow window;

extern const FightRoom room;
void hideForTalk();  // while the player writes to another one in it
void leaveRoom();

bool tasksAreRed();
void openTasks();
void openReEnterPanel();  // into a fight that was left

inline const Screen<Callback<>> TripleHeavenPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenPanel", .chain = UISceneChainDef::TripleHeavenChain};
inline const Screen<> TripleHeavenRankPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenRankPanel", .chain = UISceneChainDef::TripleHeavenChain + 1};
inline const Screen<> TripleHeavenRewardPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenRewardPanel", .chain = UISceneChainDef::TripleHeavenChain + 2};
inline const Screen<> TripleHeavenTaskPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenTaskPanel", .chain = UISceneChainDef::TripleHeavenChain + 3};

}  // namespace layer::TripleHeavenManager
