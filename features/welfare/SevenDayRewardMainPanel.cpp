/*
 * Shows the tasks of one day and page at a time, next to the stages of the score. Two tab strips
 * choose the day and the page, and both end in turnTo, which stores the choice, marks the page as
 * looked at and redraws. The task list reads the stored choice whenever it is asked for its
 * entries, so it needs no update of its own.
 */
#include "features/welfare/SevenDayRewardManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/Backdrop.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace SevenDayRewardManager;
using ScriptCallHost::phrase;

namespace {

// A screen of the engine, with words that show beside the main one.
const Screen<> SevenDayRewardBackdrop{
    .path = "ui/SevenDayRewardPanelScript/SevenDayRewardTextPanel",
    .chain = SevenDayRewardMainPanel.chain,
    .layer = 1};

// The pages of each day, and the stages of the score.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", label("SevenDayRewardMainPanel_Title")},
        {"Score", says([] { return phrase("SevenDayRewardMainPanel_Score", score()); })},
    };
  }
  void awake() override {
    for (int64_t day = 1; day <= days; ++day)
      days_.addTab(
          {.name = phrase("SevenDayRewardMainPanel_Day", day),
           .turned =
               [this, day](bool on) {
                 // A tab is also told when it is turned off, which must not change the choice. The
                 // other strip's choice is kept.
                 if (on) turnTo(day, page_);
               },
           .redPoint = [day] { return isDue(day, 0); }});
    for (int64_t page = 1; page <= pages; ++page)
      pages_.addTab(
          {.name = phrase(str("SevenDayRewardMainPanel_Page", page)),
           .turned =
               [this, page](bool on) {
                 // The red points of the pages depend on the chosen day, so they change with it.
                 if (on) turnTo(day_, page);
               },
           .redPoint = [this, page] { return isDue(day_, page); }});
  }
  void enable() override {
    keep(opened(SevenDayRewardBackdrop));
    on(changed, &Panel::follow);
    markPageLookedAt();
  }
  void follow() {
    // The event may mean that the time is over, in which case there is nothing left to show.
    if (!isUnlocked()) return Back();
    markPageLookedAt();  // at a new day's offers, too
    redraw();
  }
  void turnTo(int64_t day, int64_t page) {
    day_ = day;
    page_ = page;
    markPageLookedAt();
    redraw();
  }
  void markPageLookedAt() {
    // Days and pages count from 1, and 0 means not chosen yet. During the first Show the day is
    // set before the page, so this is called once with only half a choice.
    if (day_ && page_) markLookedAt(day_, page_);
  }

  int64_t day_ = 0, page_ = 0;
  TabStrip days_{*this, "Days", "Entries/List"}, pages_{*this, "Pages", "Entries/List"};
  TaskList entries_{
      *this, "Entries", [this] { return entries(day_, page_); },
      [this](int64_t id) { SevenDayRewardManager::takeReward(day_, page_, id, wayBack()); }};
  TaskList stages_{*this, "Stages", stages, takeStage};

 public:
  void Show(const DaysVisit& visit) {
    comesBackTo(visit.back);
    // A visit without a day goes to the current one. The day is turned first, so the page's tab
    // then marks the right pair.
    days_.switchTo(visit.day ? visit.day : currentDay());
    pages_.switchTo(visit.page);
  }
};

}  // namespace

SCREEN(SevenDayRewardBackdrop, Backdrop)
SCREEN(SevenDayRewardMainPanel, Panel)

}  // namespace layer
