#pragma once
#include "config/Chains.h"
#include "config/Table.h"
#include "features/rooms/FightRoom.h"
#include "screens/Screen.h"
#include "shared/activities/OpenWindow.h"

// The trial of the triple heaven, for players of several servers. They gather in a room before it begins.
namespace layer::TripleHeavenManager {

void openScreen(Callback<> back = {});  // asks the server first; if it doesn't answer, `back` runs
extern const OpenWindow window;

extern const FightRoom room;
void hideForTalk();  // hides the room's screen until the player has closed the list of friends again
void leaveRoom();

bool tasksAreRed();  // a task has a reward, and the player hasn't looked yet
void openTasks();
void openReturnToFight();  // asks the player whether to go back into a fight that they have left

inline const Screen<Callback<>> TripleHeavenPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenPanel", .chain = Chains::bossHuntScreens};
inline const Screen<> TripleHeavenRankPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenRankPanel", .chain = Chains::bossHuntScreens + 1};
inline const Screen<> TripleHeavenRewardPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenRewardPanel", .chain = Chains::bossHuntScreens + 2};
inline const Screen<> TripleHeavenTaskPanel{
    .path = "ui/TripleHeavenPanel/TripleHeavenTaskPanel", .chain = Chains::bossHuntScreens + 3};

}  // namespace layer::TripleHeavenManager
