#pragma once
#include <set>
#include <string>
#include <vector>

#include "host/UIScene.h"

// The screens of the headless host.
namespace headless {

struct OpenScreen {
  UIScene scene;
  std::string name, modulePath;
  int64_t chain = 0, layer = 0;
  bool shown = false;
};

std::vector<OpenScreen> openScreens();  // hidden ones too, from the lowest to the topmost
UIScene findScreen(std::string_view name);
const std::set<std::string>& screensSeen();  // modules of all that have shown since the start

void updateScreens(double dt);
// The main menu and what stands beside it, also in a fight: each leaves the rest of the picture to the others.
bool standsBeside(std::string_view name);
bool pressBack();  // the back key goes to the topmost screen that can be pressed; true: it had a use for it
// The name of the screen that lies over this one, so that the player can't press it; empty: they can.
std::string coveredBy(UIScene scene);
void leaveScene();    // the scene changes: only persistent screens stay
void closeScreens();  // at once, all of them

// What is handed out and not given back yet; screens give theirs back when they close.
struct Held {
  int64_t itemCells = 0, models = 0;
  bool operator==(const Held&) const = default;
};
Held held();

void lackModel(int64_t configId);  // from now on

}  // namespace headless
