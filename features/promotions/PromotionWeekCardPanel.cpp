/*
 * Shows a card that is unlocked by recharging and then gives one reward for each day. Until then
 * the page offers a button to the recharge panel that names the missing amount; afterwards that
 * button is gone and the reached days can be claimed. Being unlocked also decides which end time
 * counts, and the page goes back by itself once that has passed.
 */
#include "core/textAndNumbers.h"
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "features/promotions/weekCards.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "host/Texts.h"
#include "shared/notices/PopupManager.h"
#include "shared/player/DayMarks.h"

namespace layer {

using namespace PromotionCenterManager;
using ScriptCallHost::phrase;

namespace {

class Panel final : public ActivityPage {
  List<Line> lines() override {
    const auto& mine = player().m_playerWeeklyReward;
    List<Line> lines;
    // Days count from 1: the first item belongs to day 1, and this number is also what m_day_list
    // holds and what a claim sends.
    int64_t day = 0;
    for (const auto& item : activity().m_weeklyCard.m_item_list) {
      ++day;
      const bool isTaken = contains(mine.m_day_list, day);
      // Earlier days can be claimed later: with m_curDay at 3, days 1 to 3 are due unless taken,
      // and day 4 isn't.
      const bool isDue = !isTaken && isUnlocked(activity()) && day <= mine.m_curDay;
      lines.push_back(
          {.text = phrase("PromotionPage_Day", day),
           .items = {cellOf(item)},
           .button = takeButton(isDue, isTaken, [take = actionCallback(Action::claim, day)] {
             take();
             PopupManager::openNext();  // the reward is a popup, and these wait while the card is open
           })});
    }
    return lines;
  }
  List<Button> buttons() override {
    if (isUnlocked(activity())) return {};
    // With 100 needed and 30 recharged, the button names 70.
    const int64_t missing = math::difference(activity().m_weeklyCard.m_conditions, player().m_recharge);
    return {{phrase("PromotionWeekCard_Recharge", missing), [way = wayBack()] {
               way.leave();
               RechargeManager::showRechargePanel(way.back);
             }}};
  }
  // An unlocked card stays until m_showEndTime, so its days can still be claimed; a locked one
  // goes with m_endTime.
  int64_t ends() const override {
    return isUnlocked(activity()) ? activity().m_showEndTime : activity().m_endTime;
  }
  Gate opener() const override { return weekCardGate; }
  void looked() override { ServerValueManager::markToday(weekCardMark(id())); }
  void secondUpdate() override {
    if (isOver()) Back();
  }

 public:
  void Show(const WeekCardVisit& visit) {
    comesBackTo(visit.back);
    ActivityPage::Show(visit.id);
  }
};

const ActivityKind kind{
    {.type = weekCard,
     .gives =
         [](const Activity& card, const msg::ActivityAction& claim) {
           const auto& days = card.m_weeklyCard.m_item_list;
           // The index starts at 1, so both 0 and anything beyond the last day are turned away
           // before 1 is subtracted.
           if (claim.m_index < 1 || claim.m_index > days.size()) return List<ItemCellData>();
           return List<ItemCellData>{cellOf(days[claim.m_index - 1])};
         },
     .isElsewhere = true}};

}  // namespace

SCREEN(PromotionWeekCardPanel, Panel)

}  // namespace layer
