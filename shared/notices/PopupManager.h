#pragma once
#include <cstdint>
#include <string_view>

#include "host/UIScene.h"

// Screens that come up by themselves wait here and show one at a time, the lowest PopupKind first.
//
// The big card of a single new item (gainedCard) hides other screens. Lists of gained items (gainedItems)
// that are queued while it shows are dropped once it has closed: they would show the same item again.
namespace layer::PopupManager {

// Events
inline constexpr std::string_view windowCloses = "pop_closecurpanel";  // raised by a popup that closes

enum PopupKind : int64_t {
  aheadOfAll = 1,
  raisedStar,
  gainedCard,
  gainedItems,
  raisedLevel,
  guidance,
  afterAll
};

enum class DropReason { behindCard, cleared };
// `open` runs when its turn comes; `dropped` runs instead if it never will.
void openInTurn(PopupKind type, Callback<> open, Callback<DropReason> dropped = {});
inline void openInTurn(Callback<> open) { openInTurn(guidance, std::move(open)); }

void makeOthersWaitBehind(UIScene shown);         // nothing else opens while this screen shows
void makeOthersWaitFor(std::string_view screen);  // the same by name, for a screen that has just opened
// For a popup whose screen opens later: the others wait until makeOthersWaitBehind(), at most 5 seconds.
void awaitOpener();

bool isIdle();          // nothing waits or shows
void openNextIfFree();  // also runs once a second
void openNext();        // the popup that shows is done
void hideOthers();      // hides the screens that mustn't stand beside a card of one item
void clearAll();        // drops all that waits, and forgets what shows

}  // namespace layer::PopupManager
