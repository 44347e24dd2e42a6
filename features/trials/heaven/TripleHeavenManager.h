#pragma once
#include "config/Chains.h"
#include "config/Table.h"
#include "features/rooms/FightRoom.h"
#include "screens/Screen.h"
#include "shared/activities/OpenWindow.h"

// The trial for players of several servers, who gather for it in a room.
namespace layer::TripleHeavenManager {

void openScreen(Callback<> back = {});  // once the server has told of the trial
extern const OpenWindow window;

extern const FightRoom room;
void hideForTalk();  // while the player writes to another one in it
void leaveRoom();

bool tasksAreRed();
void openTasks();
void openReturnToFight();  // into a fight that was left

inline const Screen<Callback<>> TripleHeavenPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenPanel", .chain = Chains::bossHuntScreens};
inline const Screen<> TripleHeavenRankPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenRankPanel", .chain = Chains::bossHuntScreens + 1};
inline const Screen<> TripleHeavenRewardPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenRewardPanel", .chain = Chains::bossHuntScreens + 2};
inline const Screen<> TripleHeavenTaskPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenTaskPanel", .chain = Chains::bossHuntScreens + 3};

}  // namespace layer::TripleHeavenManager
