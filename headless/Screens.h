#pragma once
#include <set>
#include <string>
#include <vector>

#include "host/UIScene.h"

// The screens of the headless host.
namespace layer::headless {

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
void leaveScene();    // the scene changes: only persistent screens stay
void closeScreens();  // at once, all of them

// What is handed out and not given back yet; screens give theirs back when they close.
struct HandedOut {
  int64_t itemCells = 0, models = 0;
  bool operator==(const HandedOut&) const = default;
};
HandedOut handedOut();

void lackModel(int64_t configId);  // from now on

}  // namespace layer::headless
