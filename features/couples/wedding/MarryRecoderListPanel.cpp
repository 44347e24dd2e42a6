/*
 * Shows wedding records in two tabs, split by whether their time is still to come. Enabling the
 * panel requests the records, and their arrival redraws the list from what CouplingManager holds.
 * Show() sets the way back and the tab to start with.
 */
#include "core/timeText.h"
#include "features/chat/NewChatManager/NewChatManager.h"
#include "features/couples/CouplingManager.h"
#include "features/couples/wedding/MarryManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/TogToggleGroup.h"

using NewChatManager::safe;

namespace {

// The weddings that are booked, and those that were held.
class RecordPanel final : public PanelScript {
  // Counts from 1 in the order in which awake() adds the tabs; a new tab has to go to the same
  // position in both.
  enum Tab : int64_t { booked = 1, held };

  Controls controls() override {
    return {
        {"Btn_Quit", press(&RecordPanel::Back)},
        {"Wedding", hidden()},
        {"Weddings", copies("Wedding", &RecordPanel::weddings, &RecordPanel::draw)},
        {"Nothing", label("MarryRecord_Nothing"), showsWhile([this] { return weddings().empty(); })},
    };
  }
  void awake() override {
    for (auto key : {"MarryRecord_Booked", "MarryRecord_Held"})
      tabs_.AddToggle({.name = ScriptCallHost::phrase(key), .func = [this](bool) { redraw(); }});
  }
  void enable() override {
    // Listens before it asks, so that the reply finds its handler.
    on(&RecordPanel::GS2U_sendReservationRecord);
    CouplingManager::RequestMarryRecord();
  }

  void GS2U_sendReservationRecord(const msg::GS2U_sendReservationRecord&) { redraw(); }
  List<msg::BookedWedding> weddings() const {
    List<msg::BookedWedding> shown;
    // Both sides are true or false, and a wedding shows where they agree. One at time 2000 is
    // still to come at 1500, so it shows under booked and not under held. From 2000 on it is the
    // other way round.
    for (const auto& wedding : CouplingManager::RecordList())
      if ((double(wedding.m_orTime) > timer::time()) == (tabs_.GetOnIndex() == booked))
        shown.push_back(wedding);
    return shown;
  }
  static void draw(Node row, const msg::BookedWedding& wedding) {
    row.child("Names").setText(str(safe(wedding.m_bridegroomName), " & ", safe(wedding.m_bridegName)));
    row.child("Time").setText(timer::time_YMDHM(double(wedding.m_orTime)));
    row.child("Kind").setText(MarryManager::GetMarryStrByType(wedding.m_type));
  }

  TogToggleGroup tabs_{*this, "Tabs"};

 public:
  void Show(const CouplingManager::CouplePage& page) {
    comesBackTo(page.back);
    tabs_.SwitchToggle(page.index);
  }
};

}  // namespace

SCREEN(CouplingManager::MarryRecoderListPanel, RecordPanel)
