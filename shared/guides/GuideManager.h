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

// Event: the server has opened a function, whose id comes with it. Without an id the list of all open
// functions has come.
inline constexpr std::string_view opened = "FunctionOpened";

// Tell the player that a function is locked: in a line, or with how it opens. False: the player has read
// nothing, though isLocked() may still be true.
bool showLocked(int64_t functionId);
bool showWhyLocked(int64_t functionId);
std::string lockText(int64_t functionId);  // for a label: when the function opens

// Some features hide the entrance of their function even if the server has opened it (`owners` in
// openFunctions.cpp). Once such a feature has something to show and isServerOpen() is true, it
// calls markOpen().
bool isServerOpen(int64_t functionId);
void markOpen(int64_t functionId);

// False if the function opens only on a later day of the server. The main menu shows its button on that day.
bool dayHasComeOrWaits(int64_t functionId);

// Functions that have opened, but whose buttons the main menu has yet to show, in the order in which
// they opened.
const List<int64_t>& functionsToShow();
void markShown(int64_t functionId);

inline const Screen<> GuildTeamMainPanel{
    .path = "ui/GuildTeamPanel/GuildTeamMainPanel", .chain = Chains::mainMenuScreens};

// Guides lead the player through screens step by step (host/HostGuideManager.h). Only one runs at a time.
void execGuide(int64_t guideId);   // starts it now
void execInTurn(int64_t guideId);  // starts it now, or like execOnMenu() if another guide runs
// The same, but only as long as the player is on this map. `starts` runs instead of the guide alone.
void execHereInTurn(int64_t guideId, Callback<> starts = {});
void execOnMenu(int64_t guideId);  // starts it once no other runs and nothing lies above the main menu
void execLater(int64_t guideId, double seconds);
void introduce(int64_t functionId);  // starts the guide of a function whose button has just appeared
void goOnWithGuides();               // starts the next guide that waits, if its turn has come
// Uncovers the skills, then starts a guide that points at them.
void execOnSkills(int64_t guideId, bool atOnce);
bool isFinished(int64_t guideId);
void finishCurrent();
bool isGuiding();   // a guide runs
bool isSpeaking();  // somebody talks in the guide that runs
bool areHidden();   // for testers: no guide starts
void setHidden(bool hides);

}  // namespace layer::GuideManager
