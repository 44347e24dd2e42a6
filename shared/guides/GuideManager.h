#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "core/List.h"
#include "screens/Screen.h"

// Which functions of the game are open to the player, and the guides that show them.
namespace layer::GuideManager {

// A function is locked until the server opens it.
bool isLocked(int64_t functionId);

// The event when the server opens a function, with its id; without one it has told of all.
inline constexpr std::string_view opened = "FunctionOpened";

// Tell the player why a function is locked; false when it is open. The second says it in more words.
bool showLocked(int64_t functionId);
bool showWhyLocked(int64_t functionId);
inline bool showLockReason(int64_t functionId) { return showWhyLocked(functionId); }
std::string lockText(int64_t functionId);

// The entrances of some functions stay hidden until their owner shows them: it asks whether the server has
// opened the function by then, and marks it open.
bool isServerOpen(int64_t functionId);
void markOpen(int64_t functionId);

// A function that the server opened may still wait for a day of the server; the main menu shows it then.
bool dayHasCome(int64_t functionId);

// Opened functions whose button the main menu has yet to show, in their order.
const List<int64_t>& functionsToShow();
void markShown(int64_t functionId);

inline const Screen<> GuildTeamMainPanel{
    .path = "ui/GuildTeamPanel/GuildTeamMainPanel", .chain = Chains::mainMenuScreens};

// Guides. None starts while they are hidden.
void execGuide(int64_t guideId);
void execInTurn(int64_t guideId);                              // once the one that runs is over
void execHereInTurn(int64_t guideId, Callback<> starts = {});  // the same, but on no other map
void execOnMenu(int64_t guideId);                              // once nothing lies above the main menu either
void execLater(int64_t guideId, double seconds);
void introduce(int64_t functionId);  // that function has come up in the main menu
void goOnWithGuides();               // with those that waited for the one that ran
void execOnSkills(int64_t guideId, bool atOnce);
bool isFinished(int64_t guideId);
void finishCurrent();
bool isGuiding();   // one runs
bool isSpeaking();  // somebody talks in it
bool areHidden();
void setHidden(bool hides);

}  // namespace layer::GuideManager
