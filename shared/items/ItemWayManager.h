#pragma once
#include <functional>
#include <string>

#include "core/List.h"
#include "core/Registered.h"
#include "screens/Screen.h"

namespace layer {

struct ItemRow;

namespace ItemWayManager {

// Opens the screen that lists where an item can be got. `way.leave` closes the caller's screen before
// the player goes there, and `way.back` opens it again. For equipment the screen can show the wanted
// quality and star.
void show(int64_t itemId, const WayBack& way = {}, int64_t quality = 0, int64_t star = 0);

// Shows where to get the first item that fits. Items that can't be got anywhere are passed over.
void showAny(const std::function<bool(const ItemRow&)>& fits, const WayBack& around);

// True if the player has `count` of the item. Otherwise shows where to get more.
bool hasEnoughOrShows(int64_t itemId, int64_t count, const WayBack& way = {});

struct Way {
  int64_t jumpId = 0;       // the id of a row in Jump, or from 10000 on in SpecialJump; 0: it leads nowhere
  int64_t dungeonId = 0;    // the dungeon to which a special way leads
  std::string desc = {};    // the name of the way
  std::string unlock = {};  // why it is locked
  std::string buttonText = {};
  bool isLocked = false;
  int64_t place = 0;  // its position among the item's ways, or among those of the same special row
  bool isSpecial() const { return jumpId >= 10000; }
};
List<Way> waysTo(int64_t itemId);  // the open ones first
// Sends the player there. Without `around` it takes the WayBack that show() was given.
void go(const Way& way);
void go(const Way& way, const WayBack& around);

// A screen that the player can't leave for an item, such as a room in which a fight is about to begin. Its
// feature declares it; while isOpen() is true, go() only tells the player why().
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
