/*
 * Draws the screens for parting: one to start it, one to answer the partner's request, and two for
 * the news that follows. The first goes from a warning to the list of ways, while an engaged
 * player's request goes out straight from the warning. Both panels that decide something close
 * first and then hand over to DivorceManager, which deals with price and messages. The two screens
 * for news share NoticePanel, which picks the text by the type of the notice.
 */
#include "features/couples/CoupleManager.h"
#include "features/couples/DivorceManager.h"
#include "features/people/SocialManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/restingButtons.h"
#include "shared/cells/Safe.h"
#include "shared/player/Currencies.h"
#include "shared/player/PlayerEvents.h"

namespace layer {

using namespace DivorceManager;
using CoupleManager::couple;
using ScriptCallHost::phrase;

namespace {

std::string partnerName() { return Markup::safe(couple().m_otherPlayerName); }

// Hides the node if the way has no price or the caller doesn't want it shown.
void drawPrice(Node node, Way way, bool shows = true) {
  const auto cost = price(way);
  node.setActive(cost && shows);
  if (!cost) return;
  node.child("Icon").setItemIcon(cost->item);
  node.child("Count").setText(cost->count);
}
// The trait is used long after this call, so it holds copies of way and shows. shows() is asked
// anew at each drawing.
Trait showsPrice(Way way, Function<bool()> shows = [] { return true; }) {
  return {.draw = [=](Node node) { drawPrice(node, way, shows()); }};
}

// Warns the player. Then a married one chooses how to part; out of an engagement there is only one way.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    // A function and not a value, because the couple may marry while the panel is open. Title,
    // price and button then follow the new state.
    auto engaged = [] { return couple().m_state == CoupleManager::engaged; };
    return {
        {"Warning", showsWhile([this] { return !chooses_; })},
        {"Warning/Title", says([=] { return phrase(engaged() ? "悔婚" : "Divorce_Title"); })},
        {"Warning/Text", label("LiHunText3")},
        {"Warning/Line", hidden()},
        {"Warning/Lines",
         copies("Warning/Line", warnings, [](Node line, const std::string& text) { line.setText(text); })},
        {"Warning/Btn_Quit", label("LiHunText1"), press(&Panel::Close)},
        {"Warning/Btn_Sure", label("LiHunText2"), press([=, this] {
           if (engaged()) return choose(beforeTheWedding);
           chooses_ = true;
           beginReading(*this);
           redraw();
         })},
        {"Warning/Cost", showsPrice(beforeTheWedding, engaged)},
        {"Ways", showsWhile([this] { return chooses_; })},
        {"Ways/Text", label("LiHunText8")},
        {"Ways/Btn_Quit", press(&Panel::Close)},
        {"Ways/Way", hidden()},
        {"Ways/List", copies("Ways/Way", ways, &Panel::drawWay)},
    };
  }
  void awake() override { on(CoupleManager::parted, &Panel::Close); }  // the partner has ended it meanwhile
  void enable() override {
    redrawsOn(PlayerInfo::weddingChanged);  // an engaged couple may marry meanwhile
    redrawsOn(SocialManager::friendsCame);  // the list of friends tells how long the partner has been offline
  }

  static List<std::string> warnings() {
    return {
        phrase("LiHunText4"), phrase("LiHunText5"), phrase("LiHunText6"), phrase("LiHunText7"),
        phrase("离婚后，情侣月卡将失效")};
  }
  // Leaves out beforeTheWedding, which the warning requests by itself, and each way that has no
  // price.
  static List<Way> ways() {
    List<Way> all{inPeace, alone, byForce};
    erase_if(all, [](Way way) { return !price(way); });
    return all;
  }
  void drawWay(Node row, Way way) {
    // Each way has two texts in a row, name and description: 9 and 10 for inPeace, 11 and 12 for
    // alone, 13 and 14 for byForce.
    const int64_t firstText = 9 + 2 * (way - inPeace);
    // Only parting alone depends on how long the partner has been away. Its row stays visible, but
    // the button is disabled.
    const bool possible = way != alone || canPartAlone();
    row.child("Name").setText(phrase(str("LiHunText", firstText)));
    row.child("Text").setText(phrase(str("LiHunText", firstText + 1), neededDaysAway()));
    drawPrice(row.child("Cost"), way);
    row.child("Btn_Choose").setText(phrase("AutoExport1031"));
    row.child("Btn_Choose").setEnabled(possible);
    row.child("Btn_Choose").onPress(whileHere([this, way] {
      // beginReading() started the guard when this list came up. Without it, a quick second tap on
      // the button of the warning could choose a way.
      if (takesPress()) choose(way);
    }));
  }
  void choose(Way way) {
    Close();
    requestDivorce(way);
  }

  // Isn't set back to false: to see the warning again, the player has to open the panel anew.
  bool chooses_ = false;
};

class RequestPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&RequestPanel::Close)},
        {"Text", says([] { return phrase("LiHunText19", partnerName()); })},
        {"Btn_Refuse", label("AutoExport1006"), quits([this] { answerWith(false); })},
        {"Btn_Agree", press([this] { answerWith(true); })},
        {"Btn_Agree/Text", label("AutoExport1007")},
        {"Btn_Agree/Cost", showsPrice(inPeace)},
    };
  }
  void answerWith(bool agrees) {
    // A yes may lead to a payment first. If the player backs out of it, the requests still wait,
    // and the button on the main menu opens this panel again.
    Close();
    answerRequests(agrees);
  }
};

// News of a request to part. ResultPanel: the two stay together. CertificatePanel: they have parted.
class NoticePanel : public PanelScript {
 public:
  void Show(const msg::GS2U_DivorceNotify& notice) { notice_ = notice; }

 protected:
  // Makes a text that looks up the type of the notice at each drawing. On the ResultPanel, type 11
  // is outOfTime and gives LiHunText25.
  Trait noticeText(std::initializer_list<std::pair<int64_t, std::string_view>> texts) {
    // Copies the pairs into a list, as the array behind an initializer_list is gone once the call
    // is over.
    return says([this, texts = List<std::pair<int64_t, std::string_view>>(texts)]() -> std::string {
      for (auto [type, key] : texts)
        if (type == notice_.m_type) return phrase(key, Markup::safe(notice_.m_name));
      // A type without a pair leaves the text empty.
      return {};
    });
  }

 private:
  msg::GS2U_DivorceNotify notice_;
};
class ResultPanel final : public NoticePanel {
  Controls controls() override {
    return {
        {"Title", label("Menu_LiHunText20")},
        {"Text",
         noticeText({{refused, "LiHunText21"}, {outOfTime, "LiHunText25"}, {takenBack, "LiHunText26"}})},
        {"Btn_Quit", label("Chat_channel3"), press(&ResultPanel::Close)},
    };
  }
};
// Gets the notices from the certificates queue. Both kinds of divorce share one text, and a broken
// engagement has its own.
class CertificatePanel final : public NoticePanel {
  Controls controls() override {
    return {
        {"Title", label("LiHunText22")},
        {"Heading", label("LiHunText15")},
        {"Text",
         noticeText(
             {{parted, "LiHunText16"}, {partedAlone, "LiHunText16"}, {engagementOver, "LiHunText24"}})},
        {"Btn_Quit", label("LiHunText27"), quits([this] {
           Close();
           // Only the certificate is confirmed to the server; ResultPanel just closes.
           send(msg::U2GS_DivorceNotifyConfirm{});
         }),
         restsOnceUncovered()},
    };
  }
};

}  // namespace

SCREEN(DivorceManager::DivorcePanel, Panel)
SCREEN(DivorceManager::DivorceRequestPanel, RequestPanel)
SCREEN(DivorceManager::DivorceResultPanel, ResultPanel)
SCREEN(DivorceManager::DivorceCertificatePanel, CertificatePanel)

}  // namespace layer
