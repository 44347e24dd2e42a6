/*
 * Shows the booked weddings on one tab and those that are over on the other. Enabling the screen
 * asks for the records through CoupleManager. The reply and each turn of a tab redraw the list,
 * which is filtered afresh from CoupleManager's records and the clock.
 */
#include "core/timeText.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/wedding/WeddingManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using ChatManager::safe;

namespace {

// Lists all players' weddings: those that are booked, and those that are over.
class ListPanel final : public PanelScript {
  // Starts at 1 to match the numbers of the tabs, which awake adds in this same order.
  enum Tab : int64_t { booked = 1, held };

  Controls controls() override {
    return {
        {"Btn_Quit", press(&ListPanel::Back)},
        {"Wedding", hidden()},
        {"Weddings", copies("Wedding", &ListPanel::weddings, &ListPanel::draw)},
        {"Nothing", label("MarryRecord_Nothing"), showsWhile([this] { return weddings().empty(); })},
    };
  }
  void awake() override {
    for (auto key : {"MarryRecord_Booked", "MarryRecord_Held"})
      tabs_.addTab({.name = ScriptCallHost::phrase(key), .turned = [this](bool) { redraw(); }});
  }
  void enable() override {
    on(&ListPanel::GS2U_sendReservationRecord);
    CoupleManager::askWeddings();
  }

  // The message's content isn't read here, as weddings() takes the records from CoupleManager.
  void GS2U_sendReservationRecord(const msg::GS2U_sendReservationRecord&) { redraw(); }
  // Of the weddings that have begun, only the latest one can still be under way.
  static bool isOver(const msg::BookedWedding& wedding) {
    auto hasBegun = [](const msg::BookedWedding& booked) { return double(booked.m_orTime) <= timer::time(); };
    // Say it is 250 and weddings are booked for 100, 200 and 300. While one is under way, 100 is
    // over because 200 has begun since, and 200 itself still counts as booked. With no wedding
    // under way, both are over. The one at 300 is booked either way.
    return hasBegun(wedding) && (WeddingManager::weddingState() == WeddingManager::none ||
                                 std::ranges::any_of(CoupleManager::bookedWeddings(), [&](const auto& other) {
                                   return hasBegun(other) && other.m_orTime > wedding.m_orTime;
                                 }));
  }
  // One comparison serves both tabs: on held it keeps the weddings that are over, on any other tab
  // those that aren't.
  List<msg::BookedWedding> weddings() const {
    List<msg::BookedWedding> shown;
    for (const auto& wedding : CoupleManager::bookedWeddings())
      if (isOver(wedding) == (tabs_.currentTab() == held)) shown.push_back(wedding);
    return shown;
  }
  static void draw(Node row, const msg::BookedWedding& wedding) {
    row.child("Names").setText(str(safe(wedding.m_bridegroomName), " & ", safe(wedding.m_bridegName)));
    row.child("Time").setText(timer::dateToMinute(double(wedding.m_orTime)));
    row.child("Kind").setText(WeddingManager::weddingName(wedding.m_type));
  }

  TabStrip tabs_{*this, "Tabs", "Weddings"};

 public:
  // The way back is set first; turning to the tab then redraws the list for it.
  void Show(const CoupleManager::CoupleVisit& page) {
    comesBackTo(page.back);
    tabs_.switchTo(page.index);
  }
};

}  // namespace

SCREEN(CoupleManager::WeddingListPanel, ListPanel)

}  // namespace layer
