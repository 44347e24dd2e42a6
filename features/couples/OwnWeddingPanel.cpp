/*
 * Shows a player's own weddings and their marriage history as two pages under the tabs of one
 * frame. The frame takes a visit with a way back and a tab index; its tabs open or hide the pages,
 * which are separate screens, and the frame closes both when it goes. Each page registers its
 * handler on being enabled, then asks the server, stores the reply and redraws from it. Whether a
 * wedding is booked is read from couple() and not from those replies.
 */
#include "schema/OwnWeddingPanel.h"
#include "core/lookUp.h"
#include "core/timeText.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/DivorceManager.h"
#include "features/couples/wedding/WeddingBookingManager.h"
#include "features/couples/wedding/WeddingManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/tabs.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/cells/Safe.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace CoupleManager;
using Markup::safe;
using ScriptCallHost::phrase;

namespace {

// A kind other than quiet gets the second text, so a value that is neither of the known kinds
// still yields a name.
std::string kindText(int64_t kind) { return phrase(kind == quiet ? "LOVEMain_DESC35" : "LOVEMain_DESC36"); }
std::string timeText(int64_t time) { return dateText("Y.MM.DD   hh:mm", double(time)); }
std::string nameText(std::string_view name) { return Prefabs::inNameColour(safe(name)); }

// The wedding that the player has booked, or else the offer to book one;
// below it the weddings that they have had.
class WeddingsPanel final : public PanelScript {
  // The end of the ceremony is compared, so a wedding that has begun stays booked until it is
  // over. With an end time of 1000 it is booked at 999 and no longer at 1000, when the offer comes
  // back.
  static bool isBooked() {
    return couple().m_state == married && couple().m_ceremonyType > 0 &&
           double(couple().m_ceremonyEndTime) > timer::time();
  }

  Controls controls() override {
    // Turns a function that opens a screen and takes a way back into a press action. The way home
    // is taken at the press, and the way back first runs it and then reopens this frame.
    auto goes = [this](Callback<Callback<>> open) {
      return press([open] {
        leaveScreens();
        open([home = wayHome()] {
          home();
          openOwnWedding();
        });
      });
    };
    // None also shows while the reply is still on its way, because held_ starts empty.
    return {
        {"Offer", showsWhile([] { return !isBooked(); })},
        {"Offer/Text", label("LOVEMain_DESC161")},
        {"Offer/Btn_Book", label("Couple_Book"), showsWhile([] { return couple().m_state == married; }),
         goes(WeddingBookingManager::openWeddingKinds)},
        {"Booked", showsWhile(isBooked)},
        {"Booked/Kind", says([] {
           return phrase("{0}：{1}", phrase("LOVEMain_DESC108"), kindText(couple().m_ceremonyType));
         })},
        {"Booked/Time",
         says([] { return str(phrase("LOVEMain_DESC155"), timeText(couple().m_ceremonyBeginTime)); })},
        {"Booked/Btn_Change", label("Couple_ChangeTime"), goes([](Callback<> back) {
           using namespace WeddingBookingManager;
           openWeddingTimes(change, 0, back);
         })},
        {"Booked/Btn_Invite", label("Couple_Invite"), redPoint(invitationsAreRed),
         goes([](Callback<> back) { WeddingManager::openInviting(back); })},
        {"None", label("LOVEMain_DESC177"), showsWhile([this] { return held_.empty(); })},
        {"Wedding", hidden()},
        {"List", copies(
                     "Wedding", [this] { return held_; }, &WeddingsPanel::draw)},
    };
  }
  // The handler is registered before the request goes out, so the reply finds it in place.
  void enable() override {
    on(&WeddingsPanel::GS2U_sendWeddingRecord);
    redrawsOn(PlayerInfo::weddingChanged);  // the partner may have changed the time of the wedding
    send(msg::U2GS_getWeddingRecord{});
  }
  void GS2U_sendWeddingRecord(const msg::GS2U_sendWeddingRecord& reply) {
    held_ = reply.m_wedding_list;
    redraw();
  }

  using Held = msg::GS2U_sendWeddingRecord::Wedding_list;
  void draw(Node row, const Held& wedding) {
    row.child("Time").setText(timeText(wedding.m_time));
    row.child("Partner").setText(
        phrase("LOVEMain_DESC157", nameText(wedding.m_name), kindText(wedding.m_type)));
    row.child("Envelopes").setText(phrase("LOVEMain_DESC158", wedding.m_packetNum, wedding.m_goldNum));
    row.child("Gifts").setText(phrase("LOVEMain_DESC159", wedding.m_giftNum, wedding.m_totalValue));
    // The sort needs a copy because the wedding is const. Being stable, it leaves guests of equal
    // rank in the order in which the server sent them.
    auto guests = wedding.m_rank_list;
    std::ranges::stable_sort(guests, {}, &Held::Rank_list::m_rank);
    std::string text = phrase("LOVEMain_DESC160");
    // The printed number is the place in the sorted list and not the rank: ranks 1, 1 and 4 come
    // out as 1, 2 and 3.
    for (int64_t place = 0; const auto& guest : guests)
      text += str("\n", ++place, ".", nameText(guest.m_name));
    row.child("Guests").setText(text);
  }

  List<Held> held_;
};

// The player's proposals, weddings and partings so far, and the button to part from their partner.
class HistoryPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Divorce", showsWhile([] { return couple().m_state > 0; }),
         says([] { return phrase(couple().m_state == married ? "LOVEMain_DESC188" : "LOVEMain_DESC187"); }),
         press(DivorceManager::openDivorce)},
        {"None", label("LOVEMain_DESC176"), showsWhile([this] { return !hasFacts_; })},
        {"Fact", hidden()},
        {"List", copies(
                     "Fact", [this] { return texts_; },
                     [](Node row, const std::string& text) { row.setText(text); })},
    };
  }
  void enable() override {
    on(&HistoryPanel::GS2U_sendMarriageInfo);
    // The divorce button depends on couple(), so it has to follow changes of the marriage; the
    // facts themselves are asked for only on enabling.
    redrawsOn(PlayerInfo::weddingChanged);
    send(msg::U2GS_getMarriageInfo{});
  }
  void GS2U_sendMarriageInfo(const msg::GS2U_sendMarriageInfo& reply) {
    // Taken from the whole reply, before facts without a text are dropped. If none of them has a
    // text, the list stays empty and the None label is hidden too.
    hasFacts_ = !reply.m_marriage_list.empty();
    texts_.clear();
    for (const auto& fact : reply.m_marriage_list)
      if (std::string text = textOf(fact); !text.empty()) texts_.push_back(text);
    redraw();
  }

  // A proposal or a parting can go in several ways. The fact's first parameter tells which, from 1; `endings`
  // has the number of the text for each. At a wedding that parameter is its kind.
  static std::string textOf(const msg::GS2U_sendMarriageInfo::Marriage_list& fact) {
    // The values count up from 1, so left is 6 and wasLeft is 7. They are compared with m_type, so
    // putting a name in between would shift the meaning of those after it.
    enum Fact : int64_t { proposed = 1, wasProposedTo, wedded, booked, held, left, wasLeft };
    constexpr int64_t none = 0;
    // For example, left with a first parameter of 4 takes the fourth number, 10, and so the text
    // MYLove_Desc10.
    static const std::map<int64_t, List<int64_t>> endings{
        {proposed, {1, 2, 3}},
        {wasProposedTo, {4, 5, 6}},
        {left, {11, 13, 14, 10, 12, 15}},
        {wasLeft, {17, 19, 20, 16, 18, 21}}};
    const int64_t how = fact.m_param_list.empty() ? none : fact.m_param_list[0];
    auto tell = [&](int64_t text, const std::string& more = {}) {
      return phrase(str("MYLove_Desc", text), timeText(fact.m_time), nameText(fact.m_name), more);
    };
    if (auto found = lookUp(endings, fact.m_type)) {
      // A missing parameter has become 0 and is dropped here, like one beyond the list, before it
      // could serve as an index. The empty result makes the handler leave the fact out.
      if (how < 1 || how > found->size()) return {};
      return tell((*found)[how - 1], fact.m_extra_param.empty() ? " " : safe(fact.m_extra_param));
    }
    switch (fact.m_type) {
      case wedded: return tell(7);
      case booked: return tell(8, kindText(how));
      case held: return tell(9, kindText(how));
      default: return {};
    }
  }

  List<std::string> texts_;
  bool hasFacts_ = false;
};

const Screen<> weddingsPage{.path = "Couple/MyWeddingPanel1", .chain = 1003, .layer = 1},
    historyPage{.path = "Couple/MyWeddingPanel2", .chain = 1003, .layer = 1};

// The frame around these two, each a screen of its own.
class WeddingPanel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {{"Btn_Quit", press(&WeddingPanel::Back)}, {"Title", label("LOVEMain_DESC162")}};
  }
  void awake() override {
    tabs_.addTab(
        {.name = phrase("LOVEMain_DESC162"),
         .turned = tabs::opensOrHides(weddingsPage, OwnWeddingPanel.name),
         .redPoint = invitationsAreRed});
    tabs_.addTab(
        {.name = phrase("姻缘记录"), .turned = tabs::opensOrHides(historyPage, OwnWeddingPanel.name)});
  }
  void enable() override { on(CoupleManager::closeOwnWedding, &WeddingPanel::Close); }
  // The pages don't belong to the frame's own controls, so both are closed here, whichever tab was
  // last in front.
  void gone() override {
    weddingsPage.Close();
    historyPage.Close();
  }

  TabStrip tabs_{*this, "Tabs"};

 public:
  void Show(const CoupleVisit& page) {
    comesBackTo(page.back);
    tabs_.switchTo(page.index);
  }
};

}  // namespace

SCREEN(CoupleManager::OwnWeddingPanel, WeddingPanel)
SCREEN(weddingsPage, WeddingsPanel)
SCREEN(historyPage, HistoryPanel)

}  // namespace layer
