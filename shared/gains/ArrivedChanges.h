#pragma once
#include <string>

#include "core/List.h"
#include "shared/gains/CommonArrivedManager.h"

// What a step of growth has changed, in words.
struct ArrivedChanges {
  struct Line {
    std::string before = {}, now = {}, gain = {};
  };
  List<Line> lines = {};  // one without words has no place of its own
  Line battleValue = {};
  std::string rankBefore = {}, rankNow = {};
  bool isLong = false;  // the stars make way for it
};
ArrivedChanges changesOf(const CommonArrivedManager::Arrived& arrived);
