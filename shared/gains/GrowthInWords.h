#pragma once
#include <string>

#include "core/List.h"
#include "shared/gains/GrowthShowcaseManager.h"

namespace layer {

// What a step of growth has changed, in words.
struct GrowthInWords {
  struct Line {
    std::string before = {}, now = {}, gain = {};

    static Line plain(std::string_view label, double before, double now);
    static Line share(std::string_view label, double before, double now);    // in 1/10000
    static Line attribute(int64_t id, double before, double now);            // as players read it
    static Line worth(const PropertyList& before, const PropertyList& now);  // in battle
    static Line worth(int64_t before, int64_t now);
  };
  List<Line> lines = {};  // one without words has no place of its own
  Line battleValue = {};
  std::string rankBefore = {}, rankNow = {};
  bool isLong = false;  // the stars make way for it

  void setRanks(int64_t before, int64_t now);
};

}  // namespace layer
