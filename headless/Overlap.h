#pragma once
#include <set>
#include <string>
#include <string_view>

#include "host/UIScene.h"

// Which screens the player can press when several lie over each other.
namespace layer::headless {

// Whether a screen only stands at the edge of the picture, such as the main menu and what belongs to it. It
// covers no other screen.
bool standsBesideMap(std::string_view name);
bool takesPresses(Node node);  // the node, or anything on it, can be pressed
// The question that a screen asks, with answers to choose from; "": none.
std::string questionOn(UIScene scene);
std::set<std::string> openQuestions();  // those of all screens that show
// The name of a screen that lies over this one, so that the player can't press it; "": none does.
std::string screenAbove(UIScene scene);
// Lets time pass until the player can have read a button, or a question, that has just changed. False:
// another question shows by then.
bool waitUntilRead(UIScene screen, Node button = {});
// The back key: it goes to the foremost screen that can be pressed. False: that had no use for it.
bool pressBack();
bool pressBackAgain();  // the same at once, before anybody could read what shows

}  // namespace layer::headless
