/*
 * Shows the talents of one kind, grouped by step, and lets the player raise the chosen one if the
 * kind is their own. kind_ and talent_ decide everything on the page. Whoever changes them calls
 * arrange(), which switches the two raise pages on or off and then redraws; the changed event
 * takes the same path.
 */
#include "features/seats/SeatManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/player/PlayerTabs.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"

namespace layer {

using namespace SeatManager;
using ScriptCallHost::phrase;

namespace {

// The talents of a kind by the steps that show them. Those of the player's own kind take points and stars.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Kind", says([this] { return row().Name; })},
        {"Points", showsWhile(&Panel::isMine),
         says([] { return phrase("DivineSeats_Points", freePoints()); })},
        {"Steps", copies("Step", &Panel::steps, &Panel::drawStep)},
        {"Gifts", Trait{.draw = [this](Node node) { showSections(node, effectSections()); }}},
        {"Btn_Reset", showsWhile(&Panel::isMine), press(resetPoints)},
        {"Btn_Reset/Text", label("DivineSeats_Reset")},
        {"Btn_Steps", redPoint(areSeatsRed), press([this] { openSteps(kind_); })},
        {"Btn_Steps/Text", label("DivineSeats_Steps")},
    };
  }
  void awake() override { on(changed, &Panel::arrange); }
  WayBack wayBack() override { return PlayerTabs::panel.wayBackTo(tabOfSeats, talentTree); }

  const GodSystemRow& row() const { return GodSystemData.Get(kind_).orEmpty(); }
  // The first test matters when the player has no kind: 0 would otherwise equal 0 and count as
  // theirs.
  bool isMine() const { return kind_ && kind_ == ownKind(); }

  List<int64_t> steps() const {  // the lowest first
    List<int64_t> all;
    // Counts down because 1 is the highest step. Steps without talents are left out, which Show
    // relies on: with talents at steps 9, 6 and 1 only, the result is 9, 6, 1.
    for (int64_t step = stepsOf(kind_); step > 0; --step)
      if (!talents(kind_, step).empty()) all.push_back(step);
    return all;
  }
  void drawStep(Node group, int64_t step) {
    group.child("Name").setText(GodStepsData.Get(key(kind_, step)).orEmpty().Name);
    copyForEach(
        group.child("Talents"), group.child("Talents/Talent"), talents(kind_, step),
        [this](Node cell, int64_t talent) { drawTalent(cell, talent); });
  }
  void drawTalent(Node cell, int64_t talent) {
    // Talent numbers count within a tree, so the key takes the tree of the shown kind.
    const auto& talentRow = GeniusBaseData.Get(key(row().GeniusID, talent)).orEmpty();
    cell.child("Text").setText(phrase(talentRow.Des));
    cell.child("Chosen").setActive(talent == talent_);
    // nextPoint and nextStar look a number up in the player's own tree. For another kind they
    // would tell of a different talent, hence the blanks and the lock.
    cell.child("Level").setText(isMine() ? str(nextPoint(talent).level, "/", talentRow.MaxLv) : "");
    cell.child("Stars").setText(isMine() && hasStars(talent) ? str(nextStar(talent).level) : "");
    cell.child("Lock").setActive(!isMine() || !isUnlocked(talent));
    cell.setRedPoint(isMine() && (nextPoint(talent).can() || nextStar(talent).can()));
    cell.onPress(whileHere([this, talent] {
      talent_ = talent;
      arrange();
    }));
  }
  // What the chosen talent gives now, and with one more point or star.
  List<Section> effectSections() const {
    if (!isMine()) return {};
    // At 3 points and 1 star the sections show levels (3, 1), then (4, 1) for a point and (3, 2)
    // for a star.
    const Raise point = nextPoint(talent_), star = nextStar(talent_);
    List<Section> all{
        {.title = phrase("DivineSeats_Now"), .lines = talentEffects(talent_, point.level, star.level)}};
    if (!point.isFull())
      all.push_back(
          {.title = phrase("DivineSeats_NextPoint"),
           .lines = talentEffects(talent_, point.level + 1, star.level)});
    if (!star.isFull())
      all.push_back(
          {.title = phrase("DivineSeats_NextStar"),
           .lines = talentEffects(talent_, point.level, star.level + 1)});
    // A level that gives this career nothing has no lines, and its title would stand alone.
    erase_if(all, [](const Section& section) { return section.lines.empty(); });
    return all;
  }
  void arrange() {
    // Both pages need the own kind; the one for stars also needs a talent that takes them.
    point_.turnOn(isMine() && talent_);
    star_.turnOn(isMine() && hasStars(talent_));
    redraw();
  }

  RaisePage::Definition raisePageDefinition(
      std::string_view button, Raise (*next)(int64_t), void (*ask)(int64_t)) {
    // Both functions read talent_ when they are called, so the raise pages follow the choice
    // without being built again.
    return {
        .button = std::string(button),
        .next = [=, this] { return next(talent_); },
        .ask = [=, this](const Raise&) { ask(talent_); }};
  }

  int64_t kind_ = 0, talent_ = 0;
  // The two functions must agree on the order: kind first, then talent.
  KeptChoice kept_{
      *this, "Steps", [this] { return List<int64_t>{kind_, talent_}; },
      [this](const List<int64_t>& ids) {
        kind_ = ids[0];
        talent_ = ids[1];
        arrange();
      }};
  RaisePage point_{*this, "Point", raisePageDefinition("DivineSeats_AddPoint", nextPoint, addPoint)},
      star_{*this, "Star", raisePageDefinition("DivineSeats_AddStar", nextStar, addStar)};

 public:
  void Show(const TalentVisit& visit) {
    kind_ = visit.kind ? visit.kind : firstKind();
    const auto shown = steps();
    // A talent named by the visit is kept. Otherwise the first talent of the lowest shown step is
    // chosen, or 0 if no step shows any; steps() needs kind_ set before this.
    talent_ = visit.talent || shown.empty() ? visit.talent : talents(kind_, shown[0])[0];
    arrange();
  }
};

}  // namespace

SCREEN(SeatTalentsPanel, Panel)

}  // namespace layer
