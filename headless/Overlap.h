#pragma once
#include <set>
#include <string>
#include <string_view>

#include "host/UIScene.h"

// Which screen the player reaches where several lie over one another.
namespace layer::headless {

// The main menu and what stands beside it, also in a fight: each leaves the rest of the picture to the others.
bool standsBesideMap(std::string_view name);
bool takesPresses(Node node);           // it, or anything on it
std::string questionOn(UIScene scene);  // with answers to choose from; empty: it asks nothing
std::set<std::string> openQuestions();  // of all screens that show
// The name of the screen that lies over this one, so that the player can't press it; empty: they can.
std::string screenAbove(UIScene scene);
// Whoever reads what they press needs a moment where that has just changed. False: by then something else is asked.
bool waitUntilRead(UIScene screen, Node button = {});
bool pressBack();  // the back key goes to the topmost screen that can be pressed; true: it had a use for it
bool pressBackAgain();  // the same, by a finger that is quicker than the eye

}  // namespace layer::headless
