/*
 * Draws the offered careers and, for an inactive one with several ways, the choice of way. Both
 * choices live in career_ and way_, which the buttons, the red points and the activation page read
 * whenever they are drawn or pressed. A change of career, from a press, a kept choice or the
 * server, passes through arrange(), which makes the choice valid before it redraws.
 */
#include "host/Texts.h"
#include "schema/RedPoint.h"
#include "screens/PanelScript.h"
#include "shared/careers/ActiveCareers.h"
#include "shared/cells/ItemDisplay/Icons.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"

namespace layer {

using namespace ActiveCareers;
using ScriptCallHost::phrase;

namespace {

// Lists the careers that a character can have. The player activates the chosen one here, or turns to it.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Careers", copies("Career", offeredCareers, &Panel::drawCareer)},
        {"Ways", copies("Way", &Panel::wayChoices, &Panel::drawWay)},
        {"Btn_Turn", press([this] { turnTo(career_); }),
         showsWhile([this] { return isActive(career_) && career_ != PlayerInfo::me().career; })},
        {"Btn_Turn/Text", says([this] { return phrase("ActiveCareerPanel_Turn", nameOf(career_)); })},
    };
  }
  void enable() override {
    on(&Panel::GS2U_CareerInfoList);
    on(PlayerInfo::recordChanged, &Panel::arrange);
    arrange();
  }
  void GS2U_CareerInfoList(const msg::GS2U_CareerInfoList&) { arrange(); }
  void arrange() {
    const auto all = offeredCareers();
    // A choice that is no longer offered falls back to the player's own career, then to the first
    // offered one, or to 0 if there is none.
    if (!contains(all, career_))
      career_ = contains(all, PlayerInfo::me().career) ? PlayerInfo::me().career : all.empty() ? 0 : all[0];
    // The page has nothing to raise for a career that is active or has no way in the table.
    activation_.turnOn(wayCount(career_) > 0 && !isActive(career_));
    redraw();
  }

  void drawCareer(Node cell, int64_t career) {
    cell.child("Name").setText(nameOf(career));
    cell.child("Head").setTexture(ItemDisplay::careerHead(career));
    cell.child("Chosen").setActive(career == career_);
    cell.child("Now").setActive(career == PlayerInfo::me().career);
    cell.setGrey(!isActive(career));
    cell.setRedPoint(canActivate(career));
    cell.onPress(whileHere([this, career] {
      career_ = career;
      // The new career may have fewer ways than the old one, so the choice returns to the first,
      // as ways count from 1.
      way_ = 1;
      arrange();
    }));
  }
  // One way that the player can take now is enough for the red point.
  static bool canActivate(int64_t career) {
    for (int64_t way = 1; way <= wayCount(career); ++way)
      if (activation(career, way).can()) return true;
    return false;
  }

  List<int64_t> wayChoices() const {  // none unless there are several ways to activate the career
    List<int64_t> all;
    if (wayCount(career_) > 1 && !isActive(career_))
      for (int64_t way = 1; way <= wayCount(career_); ++way) all.push_back(way);
    return all;
  }
  void drawWay(Node cell, int64_t way) {
    cell.child("Text").setText(phrase("ActiveCareerPanel_Way", way));
    cell.child("Chosen").setActive(way == way_);
    cell.setRedPoint(activation(career_, way).can());
    cell.onPress(whileHere([this, way] {
      way_ = way;
      // Redrawing is enough here: the way affects neither which career is valid nor whether the
      // activation page is on.
      redraw();
    }));
  }

  // These stand before the members below, which take references to them when they are constructed.
  int64_t career_ = 0, way_ = 1;
  KeptChoice kept_{*this, "Careers", career_, [this](int64_t career) {
                     career_ = career;
                     arrange();
                   }};
  KeptChoice keptWay_{*this, "Ways", way_};
  RaisePage activation_{
      *this,
      "Activation",
      {.button = "ActiveCareerPanel_Activate",
       .next = [this] { return activation(career_, way_); },
       .ask = [this](const Raise&) { activate(career_, way_); }}};
};

}  // namespace

SCREEN(ActiveCareerPanel, Panel)

}  // namespace layer
