#pragma once
#include <functional>
#include <string>

#include "core/List.h"
#include "core/Registered.h"
#include "screens/Screen.h"

namespace layer {

struct ItemRow;

namespace ItemWayManager {

// Where an item can be got. Leave closes the caller's screen before the player goes there, and back opens it
// again. Of equipment the wanted quality and star may be told.
void show(int64_t itemId, const WayBack& way = {}, int64_t quality = 0, int64_t star = 0);

// The same of the first item that fits and can be got somewhere, for whoever looks for any.
void showAny(const std::function<bool(const ItemRow&)>& fits, const WayBack& around);

// The player has so many of it; otherwise shows where to get them.
bool hasEnoughOrShows(int64_t itemId, int64_t count, const WayBack& way = {});

struct Way {
  int64_t jumpId = 0;       // 0: it leads nowhere
  int64_t dungeonId = 0;    // that a special one leads to
  std::string desc = {};    // what it is
  std::string unlock = {};  // why it is locked
  std::string buttonText = {};
  bool isLocked = false;
  int64_t place = 0;  // among the ways of the item, or among the dungeons of a special one
  bool isSpecial() const { return jumpId >= 10000; }
};
List<Way> waysTo(int64_t itemId);  // the open ones first
void go(const Way& way);           // from the screen that asked
void go(const Way& way, const WayBack& around);

// While some screens show nobody is led elsewhere; their feature says so, and the player reads why.
struct KeepsHere : Registered<KeepsHere> {
  KeepsHere(bool (*isOpen)(), std::string (*why)(), std::source_location at = std::source_location::current())
      : Registered(at), isOpen(isOpen), why(why) {}
  bool (*const isOpen)();
  std::string (*const why)();
};

struct SoughtItem {
  int64_t itemId = 0, quality = 0, star = 0;
};
inline const Screen<SoughtItem> GainWayPanel{
    .path = "ui/GetItemWayPanel/GainWayPanel", .chain = 1999, .layer = 3, .later = true};

}  // namespace ItemWayManager
}  // namespace layer
