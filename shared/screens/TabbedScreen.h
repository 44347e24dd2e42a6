#pragma once
#include <string>
#include <vector>

#include "core/Function.h"
#include "screens/Screen.h"

namespace layer {

class FeatureTab;

// A screen whose tabs belong to several features. It stands in the header of the manager that owns it:
//
//   inline constinit TabbedScreen panel{.name = "PlayerBasePanel", .chain = 100};
//
// Each feature adds its tab in its own source. The tab shows a screen of the feature:
//
//   const FeatureTab tab{
//       PlayerTabs::panel, 2,
//       {.name = "Ornaments_Title", .show = open, .hide = close, .functionId = 261, .redPoint = isRed}};
struct TabbedScreen {
  std::string_view name;
  int64_t chain = 0, layer = 0;
  std::string_view backdrop = {};           // a screen on layer 0 behind it, of which the host has a prefab
  std::string_view closingEvent = {};       // the event at which it closes, as the player is sent elsewhere
  std::string_view title = {}, rules = {};  // keys of texts: above the tabs, and behind a button
  bool countsMoney = false;                 // in a bar at the top
  int64_t countsItem = 0;                   // an item that the bar counts as well
  void (*shown)() = nullptr;                // runs each time it opens
  const FeatureTab* tabs = nullptr;         // each FeatureTab adds itself

  // `back` runs once the player quits. The tab is handed the two numbers, mostly of a record and of a page.
  // If it is locked, the player reads why, and the first open tab shows; without one, `back` runs at once.
  void Open(int64_t tab = 0, Callback<> back = {}, int64_t first = 0, int64_t second = 0) const;
  void Close() const;
  // For sending the player elsewhere from one of its tabs: it opens there again, and leads on to where the
  // player had come from.
  WayBack wayBackTo(int64_t tab, int64_t first = 0, int64_t second = 0) const;
  void turnTo(int64_t tab) const;  // for its tabs
  bool isOpen() const;
  bool hasRedPoint() const;                     // of any tab that the player may open
  int64_t firstOpen() const;                    // the lowest of these; 0: there is none
  const FeatureTab* tab(int64_t number) const;  // nothing: no feature here has this tab
};

class FeatureTab {
 public:
  struct Definition {
    std::string_view name;                 // a text's key
    Callback<int64_t, int64_t> show = {};  // with the numbers of Open() at first, later with 0 and 0
    Callback<> hide = {};
    int64_t functionId = 0;       // the tab shows once this function is open
    Function<bool()> shows = {};  // and while this says so
    Function<bool()> redPoint = {};
  };

  FeatureTab(TabbedScreen& host, int64_t number, Definition definition);  // numbers count from 1
  FeatureTab(const FeatureTab&) = delete;

  bool isOpen() const;  // to the player

  const int64_t number;
  const Definition definition;
  const FeatureTab* const next;
};

}  // namespace layer
