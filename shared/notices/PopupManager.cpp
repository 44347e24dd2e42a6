/*
 * Queues popups by kind and opens them one at a time, the lowest kind first and the oldest first
 * within a kind. openInTurn() queues a popup and tries to open one; isFree() holds it back while a
 * map loads, a popup is opening or awaited, or a known screen still shows. An opened screen is
 * made known through makeOthersWaitBehind(), and the windowCloses event leads to openNext(), which
 * forgets the newest screen and tries again. All of this shares one state per account.
 */
#include "shared/notices/PopupManager.h"

#include <deque>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/elsewhere.h"
#include "core/eventHub.h"
#include "core/print.h"
#include "core/timer.h"
#include "host/GameSceneManager.h"
#include "host/Screens.h"
#include "screens/VisitListener.h"

namespace layer {
namespace PopupManager {
namespace {
struct Popup {
  Callback<> open;
  Callback<DropReason> dropped;
  bool isBehindCard = false;
};
struct State {
  std::map<PopupKind, std::deque<Popup>> waiting;
  std::vector<UIScene> shown;             // all have to close first: a new level may show above a popup
  bool opens = false, isAwaited = false;  // a popup is just opening; its screen is still to come
  bool closesOther = false;
  bool hasCard = false;  // a gainedCard shows, or has closed and the pages behind it aren't dropped yet
};
AccountState<State> state;

bool isFree() {
  if (GameSceneManager::IsLoading()) return false;  // it would close with the old map
  // A screen that no longer exists doesn't block, but one that is covered does, since it will show
  // again.
  return !state->opens && !state->isAwaited && std::ranges::none_of(state->shown, [](UIScene shown) {
    return shown && (shown.isActive() || isCovered(shown));
  });
}

void dropPagesBehindCard() {
  state->hasCard = false;
  auto& pages = state->waiting[gainedItems];
  auto behind = std::ranges::stable_partition(pages, [](const Popup& page) { return !page.isBehindCard; });
  // The pages leave the queue before their callbacks run, as a callback may queue popups and
  // change the deque. The stable partition keeps the remaining pages in order.
  std::vector<Popup> dropped(std::move_iterator(behind.begin()), std::move_iterator(behind.end()));
  pages.erase(behind.begin(), behind.end());
  for (const Popup& page : dropped) page.dropped(DropReason::behindCard);
}

void onLoad() {
  eventHub::reg(windowCloses, +[](const Value&) { openNext(); });
}
}  // namespace

bool isIdle() {
  return isFree() &&
         std::ranges::all_of(state->waiting, [](const auto& popups) { return popups.second.empty(); });
}

void openInTurn(PopupKind type, Callback<> open, Callback<DropReason> dropped) {
  if (!open) return printError(str("弹出调用空:", type));
  if (type < aheadOfAll || type > afterAll) return printError(str("错误的弹出类型:", type));
  // Settles a card that has already closed; otherwise the new popup would be marked as behind it,
  // and a page of gainedItems would be dropped.
  if (state->hasCard && isFree()) dropPagesBehindCard();
  if (type == gainedCard) state->closesOther = true;
  auto& waiting = state->waiting[type];
  constexpr size_t most = 100;  // nobody looks through more of them
  // A full queue refuses the new popup and tells it so at once; those already waiting keep their
  // places.
  if (waiting.size() >= most) return dropped(DropReason::cleared);
  waiting.push_back({std::move(open), std::move(dropped), state->hasCard});
  openNextIfFree();
}

void makeOthersWaitBehind(UIScene shown) {
  // Also clears out screens that are gone. A screen that is already known moves to the end, where
  // openNext() takes it from.
  std::erase_if(state->shown, [=](UIScene known) { return !known || known == shown; });
  // An empty `shown`, as when no screen of that name is found, just ends the waiting.
  if (shown) state->shown.push_back(shown);
  state->isAwaited = false;
}
void makeOthersWaitFor(std::string_view screen) {
  makeOthersWaitBehind(ScriptCallHost::OnlyFindActiveUIScene(screen));
}
void awaitOpener() {
  constexpr double patience = 5;
  constexpr std::string_view tag = "PopupManager_AwaitLockObj";
  state->isAwaited = true;
  // A repeated call starts the 5 seconds anew instead of being cut short by the earlier timer.
  timer::cancelDelay(tag);
  timer::delay(
      patience,
      [] {
        if (state->isAwaited) openNext();
      },
      tag);
}

void openNextIfFree() {
  if (!isFree()) return;
  if (state->hasCard) return dropPagesBehindCard();  // the next one shows with the next check
  for (auto& [type, popups] : state->waiting) {
    if (popups.empty()) continue;
    // Taken out before it runs, because open() may queue further popups of the same kind.
    Callback<> open = std::move(popups.front().open);
    popups.pop_front();
    if (type == gainedCard) {
      // Set before open(), so that lists queued while the card opens already count as behind it.
      state->hasCard = true;
      hideOthers();
    }
    const message::Anywhere waitedForIt;
    // Makes isFree() false, so an openInTurn() inside open() queues its popup without opening it
    // on top.
    state->opens = true;  // popups that it queues itself come after it
    open();
    state->opens = false;
    return;
  }
}

void openNext() {
  // Older screens that still show stay in the list and go on blocking.
  if (!state->shown.empty()) state->shown.pop_back();
  state->isAwaited = false;
  openNextIfFree();
}

void hideOthers() {
  // The flag is reset as it is read, so the event is raised at most once until another card is
  // queued.
  if (std::exchange(state->closesOther, false)) eventHub::emit("pop_panelcloseother");
}

void clearAll() {
  // Emptied before the callbacks run: a popup that one of them queues lands in the new queue, not
  // in the one being walked through.
  auto waiting = std::exchange(state->waiting, {});
  state->shown.clear();
  state->isAwaited = false;
  state->hasCard = false;
  for (auto& [type, popups] : waiting)
    for (auto& popup : popups) popup.dropped(DropReason::cleared);
}

}  // namespace PopupManager

MODULE(
    "manager/PopupManager", PopupManager, onLoad, knownAs("CheckPush", openNextIfFree),
    knownAs("CheckNext", openNext), knownAs("ToCloseOther", hideOthers), clearAll)

}  // namespace layer
