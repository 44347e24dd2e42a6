/*
 * Runs the screens on which a couple books a wedding and starts it. KindPanel passes the chosen
 * kind to openWeddingTimes; TimePanel lists one day's hours per tab, hands the chosen one to
 * orderSlot and goes back once the server has accepted a change. BookedPanel and StartPanel draw
 * from the value that Show stored, and SkipPanel sends a single message. Slot lists and orders go
 * through WeddingBookingManager, so the panels keep no list of their own.
 */
#include "core/timeText.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/wedding/WeddingBookingManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace WeddingBookingManager;
using ChatManager::safe, ScriptCallHost::phrase;

namespace {

// The player chooses the kind of their wedding.
class KindPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&KindPanel::Back)},
        {"Title", label("OrderMarry_Kind")},
        {"Kind", hidden()},
        {"Kinds", copies(
                      "Kind", [] { return List<int64_t>{CoupleManager::quiet, CoupleManager::royal}; },
                      &KindPanel::draw)},
    };
  }
  // Once the couple has parted there is no wedding to book, so the panel leaves by itself.
  void awake() override { on(CoupleManager::parted, &KindPanel::Back); }
  void draw(Node row, int64_t kind) {
    row.child("Name").setText(kindText(kind));
    // The press holds its own copy of kind, because it runs after this call has returned.
    row.child("Btn_Choose").onPress([kind] { openWeddingTimes(booking, kind); });
    row.child("Btn_Choose/Text").setText(phrase("OrderMarry_Choose"));
  }
};

// The player chooses the hour of their wedding. There is a tab for each day.
class TimePanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&TimePanel::Back)},
        {"Title", label("OrderMarry_Time")},
        {"Slot", hidden()},
        {"Slots", copies(
                      "Slot", [this] { return slotsOf(timeOf(tabs_.currentTab())); }, &TimePanel::draw)},
    };
  }
  void awake() override {
    listDays();
    on(CoupleManager::parted, &TimePanel::Back);
    on(&TimePanel::GS2U_WeddingOrderModify);
  }
  // Sets today_ first, since each label is worked out from it. Turning to a tab redraws, and the
  // redraw asks slotsOf for that tab's day.
  void listDays() {
    today_ = timer::time();
    tabs_.clear();
    for (int64_t tab = 1; tab <= days; ++tab)
      tabs_.addTab({.name = dateText("M-D", timeOf(tab)), .turned = [this](bool) { redraw(); }});
  }
  // Moves today_ on by whole days and keeps its clock time: listed at 15:00, tab 1 gives 15:00
  // today and tab 7 gives 15:00 six days later.
  double timeOf(int64_t tab) const {
    constexpr double day = 24 * 3600;
    return today_ + double(tab - 1) * day;
  }
  void enable() override {
    if (!timer::isSameDate(today_, timer::time())) {  // the chosen date stays, unless it is over
      // Read before listDays clears the strip. After one midnight each date sits one tab lower, so
      // tab 3 becomes tab 2; tab 1 showed the day that is over, and max keeps it at 1, the new
      // today.
      const int64_t chosen = tabs_.currentTab();
      listDays();
      tabs_.switchTo(std::max<int64_t>(chosen - 1, 1));
    }
    on(&TimePanel::GS2U_WeddingOrderList);
  }

  void GS2U_WeddingOrderList(const msg::GS2U_WeddingOrderList&) { redraw(); }
  void GS2U_WeddingOrderModify(const msg::GS2U_WeddingOrderModify& reply) {
    // An error code leaves the panel open, so that the player can pick another hour.
    if (!reply.m_errorCode && asked<msg::U2GS_WeddingOrderModify>()) Back();
  }
  void draw(Node row, const Slot& slot) {
    row.child("Time").setText(timer::timeToMinute(double(slot.begin)));
    row.child("Taken").setActive(slot.isTaken);
    row.child("Btn_Order").setActive(!slot.isTaken);
    row.child("Btn_Order/Text").setText(phrase("OrderMarry_Order"));
    row.child("Btn_Order").onPress(whileHere([this, slot] {
      if (takesPress()) orderSlot(slot);
    }));
  }

  // The moment the tabs were listed. It changes only together with them, or labels and slots would
  // be for different days.
  double today_ = 0;
  TabStrip tabs_{*this, "Days"};

 public:
  // Each Show starts at today's tab, unlike enable, which tries to stay on the chosen date.
  void Show(Callback<> back) {
    comesBackTo(std::move(back));
    tabs_.switchTo(1);
  }
};

// Tells of a booked wedding: whose it is, when and of which kind. Escape closes it just as the
// button does.
class BookedPanel final : public PanelScript {
  bool onEscKeyDown() override {
    Close();
    return true;
  }
  Controls controls() override {
    return {
        {"Names", says([this] { return str(safe(news_.m_name1), " & ", safe(news_.m_name2)); })},
        {"Time", says([this] { return timeText(news_.m_ceremonyTime); })},
        {"Kind", says([this] { return kindText(news_.m_type); })},
        {"Btn_Sure", label("SURE"), press(&BookedPanel::Close)},
    };
  }
  void enable() override { keep(covering(scene(), fromChain)); }

  msg::GS2U_WeddingOrderApplyNotify news_;

 public:
  void Show(const msg::GS2U_WeddingOrderApplyNotify& news) { news_ = news; }
};

// The player waits until their partner agrees to start the wedding, and then until it begins.
class StartPanel final : public PanelScript {
  // What is left is worked out from the clock, not counted in steps: with end at 1000 and the time
  // at 940, 60 seconds remain. At zero the panel closes, whether or not both have agreed.
  Controls controls() override {
    return {
        {"Text", says([this] { return phrase(start_.agreed ? "WeddingStart_Soon" : "WeddingStart_Waits"); })},
        {"Left", countsDown(
                     "WeddingStart_Left", [this] { return double(start_.end) - timer::time(); },
                     Node::Timer::minutes, &StartPanel::Close)},
        {"Btn_Quit", press(&StartPanel::Close)},
    };
  }
  void enable() override { keep(covering(scene(), fromChain)); }

  WeddingStart start_;

 public:
  void Show(const WeddingStart& start) { start_ = start; }
};

// The press only sends the request; the panel doesn't close itself.
class SkipPanel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Skip", label("MarrySkip"), press([] { send(msg::U2GS_WeddingCruiseSkip{}); })}};
  }
};

}  // namespace

// The classes above are local to this file, so other code reaches them through these screens.
SCREEN(WeddingKindPanel, KindPanel)
SCREEN(WeddingTimePanel, TimePanel)
SCREEN(WeddingBookedPanel, BookedPanel)
SCREEN(WeddingStartPanel, StartPanel)
SCREEN(WeddingSkipPanel, SkipPanel)

}  // namespace layer
