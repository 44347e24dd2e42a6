#pragma once
#include <cstdint>
#include <string_view>

#include "host/UIScene.h"

// Screens that wait to be put before the player. They show one at a time, the lowest type first.
//
// A card of one gained item (gainedCard) asks other screens to hide, and what it shows needs no second
// telling: the pages of got items that are queued while it shows are dropped when it goes.
namespace layer::PopupManager {

// Events
inline constexpr std::string_view windowCloses = "pop_closecurpanel";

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
// Opens it in its turn. If it will never open, the second call runs in its place.
void openInTurn(PopupKind type, Callback<> open, Callback<DropReason> dropped = {});
inline void openInTurn(Callback<> open) { openInTurn(guidance, std::move(open)); }

void makeOthersWaitBehind(UIScene shown);         // the others wait while it shows
void makeOthersWaitFor(std::string_view screen);  // the same for one that has just opened
void awaitOpener();  // the opener's screen comes later: they wait for makeOthersWaitBehind, but not for long

bool isIdle();          // none waits or shows
void openNextIfFree();  // once a second as well
void openNext();        // whatever shows is done
void hideOthers();      // screens that must not stand beside a card of one item hide
void clearAll();        // what waits will never open, and the next one waits for nothing

}  // namespace layer::PopupManager
