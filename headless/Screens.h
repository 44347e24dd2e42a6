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

std::vector<OpenScreen> openScreens();  // also hidden ones, from the hindmost to the foremost
UIScene findScreen(std::string_view name);
const std::set<std::string>& screensSeen();  // modules of all screens that have shown since the start

void updateScreens(double dt);
void leaveScene();    // the map changes: only persistent screens stay
void closeScreens();  // closes all of them at once

// How much was handed out and hasn't been given back. Screens give theirs back when they close.
struct HandedOut {
  int64_t itemCells = 0, models = 0;
  bool operator==(const HandedOut&) const = default;
};
HandedOut handedOut();

void lackModel(int64_t configId);  // from now on there is no such model

}  // namespace layer::headless
