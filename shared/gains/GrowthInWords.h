#pragma once
#include <string>

#include "core/List.h"
#include "shared/gains/GrowthShowcaseManager.h"

namespace layer {

// What a step of growth has changed, as texts for a showcase.
struct GrowthInWords {
  struct Line {
    std::string before = {}, now = {}, gain = {};

    static Line plain(std::string_view label, double before, double now);
    // Values in 1/10000, shown in percent.
    static Line share(std::string_view label, double before, double now);
    // With the attribute's name and unit.
    static Line attribute(int64_t id, double before, double now);
    static Line worth(const PropertyList& before, const PropertyList& now);  // their battle values
    static Line worth(int64_t before, int64_t now);
  };
  List<Line> lines = {};  // empty ones don't show
  Line battleValue = {};
  std::string rankBefore = {}, rankNow = {};
  bool isLong = false;  // there are many lines: the stars move up to make room

  void setRanks(int64_t before, int64_t now);
};

}  // namespace layer
