/*
 * Decides when week cards show and turn red, and opens them by themselves one after the other.
 * showsUntil() is the common test for menu buttons, offers and openWeekCard(). News or the main
 * menu leads to queueOffer(), which takes one turn among the popups; offerNext() then opens a card
 * and hands itself over as its back callback, to go on with the next. The set of offered ids is
 * shared with openNextWeekCard(), so neither way repeats a card that the other has offered.
 */
#include "features/promotions/weekCards.h"

#include <set>

#include "core/EventHandler.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/timer.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/PopupManager.h"
#include "shared/player/DayMarks.h"

namespace layer::PromotionCenterManager {
namespace {

const MainMenuEntry entry{
    {.name = "WeekCardBtn", .gate = weekCardGate, .area = MainMenuEntry::activities, .buttons = [] {
       List<MainMenuEntry::Button> buttons;
       for (int64_t id : activityIdsOfType(weekCard)) {
         const Activity& card = *activity(id);
         if (showsUntil(card))
           buttons.push_back(
               {.text = titleOf(card),
                .icon = hubButtonIcon(card.m_pic_list),
                .red = isRed(card),
                .press = [id] { openWeekCard(id, {}); }});
       }
       return buttons;
     }}};

// Each week card opens by itself once after the program has started. They come one after the other, in the
// main city, and not while the player waits for the hub.
ModuleState<std::set<int64_t>> offered;
// Returns 0 when no card may open now. It is asked on queueing and again when the turn comes,
// because the player may have left the main city in between.
int64_t nextToOffer() {
  if (!DungeonManager::isMainCity() || !MainMenuManager::MainScreenPanel.isOpen() || isHubAwaited()) return 0;
  for (int64_t id : activityIdsOfType(weekCard))
    if (!offered->contains(id) && showsUntil(*activity(id))) return id;
  return 0;
}
void offerNext() {
  const int64_t id = nextToOffer();
  if (!id || PromotionWeekCardPanel.isOpen()) return;
  // Marked before opening, so the next call of nextToOffer() passes over this card.
  offered->insert(id);
  openWeekCard(id, offerNext);
  PopupManager::makeOthersWaitFor(PromotionWeekCardPanel.name);
}
AccountState<bool> isQueued;  // offerNext() has a turn among the popups; one is enough for all cards
void queueOffer() {
  // The order matters: without a card to offer, the flag isn't set, as no popup would then clear
  // it. Both callbacks below clear it, or later offers would be blocked.
  if (!nextToOffer() || std::exchange(*isQueued, true)) return;
  PopupManager::openInTurn(
      PopupManager::guidance,
      [] {
        *isQueued = false;
        offerNext();
      },
      [](auto) { *isQueued = false; });
}
const EventHandler news{changed, queueOffer}, arrival{MainMenuManager::shown, queueOffer};

}  // namespace

bool isUnlocked(const Activity& card) {
  const auto me = playerIn(card.m_id);
  return me && card.m_weeklyCard.m_conditions <= me->m_recharge;
}

// Gives the time at which the card stops showing. Nothing comes back before the start, after the
// end, or once an unlocked card's rewards have all been taken.
std::optional<double> showsUntil(const Activity& card) {
  const double now = timer::time();
  if (!weekCardGate.isOpen() || double(card.m_startTime) > now) return {};
  const bool isMine = isUnlocked(card);
  const int64_t taken = player(card.m_id).m_playerWeeklyReward.m_day_list.size();
  if (isMine && taken == card.m_weeklyCard.m_item_list.size()) return {};
  // Having unlocked it decides which end counts: with m_endTime 1000 and m_showEndTime 1600, at
  // 1200 the card still shows to those who unlocked it.
  const double end = double(isMine ? card.m_showEndTime : card.m_endTime);
  return now <= end ? std::optional(end) : std::nullopt;
}

std::string weekCardMark(int64_t id) { return str("WeekCardsLoginRed", id); }
bool isRed(const Activity& card) {
  const auto& mine = player(card.m_id).m_playerWeeklyReward;
  // Red until seen today, or while days are untaken: on m_curDay 3 with 2 days in the list, one
  // waits.
  return ServerValueManager::isNewDayFor(weekCardMark(card.m_id)) ||
         (isUnlocked(card) && mine.m_curDay > mine.m_day_list.size());
}

// Returns false if nothing was opened, otherwise true and whether further cards are still to be
// offered.
Value openNextWeekCard(Callback<> closed) {
  const List<int64_t> all = activityIdsOfType(weekCard);
  const List<PromotionHubEntry> entries = hubEntries();
  const auto first = lookUp(entries, true, &PromotionHubEntry::hasButton);
  if (!first) return false;
  for (const int64_t id : all) {
    if (!offered->insert(id).second) continue;
    const Activity& card = *activity(id);
    // A card of another group, or one that doesn't show now, is replaced by the hub at the first
    // group that has a button.
    if (card.m_teamType == first->group && showsUntil(card)) openWeekCard(id, std::move(closed));
    else openHub(first->group, 0, std::move(closed));
    const bool othersWait = !std::ranges::all_of(all, [](int64_t card) { return offered->contains(card); });
    return Value::Values{true, othersWait};
  }
  return false;
}

void openWeekCard(int64_t id, Callback<> back) {
  // An unknown id is tested as an empty record, so the panel stays closed.
  if (showsUntil(activity(id).orEmpty())) PromotionWeekCardPanel.Open({id, std::move(back)});
}

}  // namespace layer::PromotionCenterManager
