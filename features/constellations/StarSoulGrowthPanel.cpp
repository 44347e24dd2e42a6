/*
 * Shows the places of one constellation with a tab for each way to improve them. The visit in
 * growthVisit() holds the chosen constellation, place and improvement; the tabs, the place rows
 * and the raise pages read and write it there, so they agree without passing it around. Turning to
 * a tab moves the choice to a place that can be improved, and a press on a row moves it by hand.
 * The raise pages get their steps from nextRaise and ask through raiseSoul; the result shows once
 * changed is emitted.
 */
#include "features/constellations/StarSouls.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace ConstellationManager;

namespace {

// The places of a constellation, with tabs to change the chosen place's soul and to raise its levels.
class GrowthPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&GrowthPanel::Close)},
        {"Title", says([] {
           return ScriptCallHost::phrase(
               ConstellationBaseData.Get(growthVisit().place.constellationId).orEmpty().Name);
         })},
        {"Places", rows(
                       [] { return find(growthVisit().place.constellationId).orEmpty().m_star_soul.size(); },
                       &GrowthPanel::drawPlace)},
        {"Pieces", showsWhile([] { return growthVisit().improvement == Improvement::wear; }),
         rows(&GrowthPanel::pieceCount, &GrowthPanel::drawPiece)},
    };
  }
  void awake() override {
    // Wearing has no raise page: the Pieces list, shown while wear is chosen, takes its role.
    addTab(Improvement::wear, nullptr);
    addTab(Improvement::strengthen, &strengthen_);
    addTab(Improvement::awaken, &awaken_);
    addTab(Improvement::bless, &bless_);
    addTab(Improvement::blessPro, &blessPro_);
  }
  void addTab(Improvement improvement, Page* page) {
    tabs_.addTab(
        {.name = ScriptCallHost::phrase(nameKey(improvement)),
         .turned =
             [=, this](bool on) {
               // Comes before the page turns on, so that the page already finds the new
               // improvement and place. A tab being turned off leaves the visit alone and only
               // closes its page.
               if (on) choose(improvement);
               if (page) page->turnOn(on);
               redraw();
             },
         .shows = [improvement] { return isOpen(improvement); },
         .redPoint =
             [improvement] { return canImproveAny(improvement, growthVisit().place.constellationId); }});
  }
  // Turns to a place where this can be done now, if there is one.
  static void choose(Improvement improvement) {
    growthVisit().improvement = improvement;
    // Without such a place the former one stays chosen. The search keeps to the visit's
    // constellation as long as its id isn't 0.
    if (const auto place = firstToImprove(improvement, growthVisit().place.constellationId))
      growthVisit().place = *place;
  }
  void enable() override { redrawsOn(changed); }

  void drawPlace(Node row, int64_t index) {
    // Rows count from 0 and positions from 1: row 0 is position 1.
    const Place place{growthVisit().place.constellationId, index + 1};
    const Improvement improvement = growthVisit().improvement;
    row.child("Name").setText(partName(place.position));
    row.child("Level").setText(
        improvement == Improvement::wear ? "" : str("+", nextRaise(improvement, place).level));
    row.child("Chosen").setActive(place == growthVisit().place);
    row.setRedPoint(canImprove(improvement, place));
    const Node icon = row.child("Icon");
    clearCells(icon);
    if (const auto piece = worn(place)) ItemDisplay::showItem(icon, cellOf(*piece));
    row.onPress(whileHere([this, place] {
      growthVisit().place = place;
      redraw();
    }));
  }
  // Counting also rebuilds ids_, which drawPiece indexes, so the count has to be taken before the
  // rows are drawn.
  int64_t pieceCount() {
    ids_.clear();
    for (const LinePiece* piece : soulsFor(growthVisit().place)) ids_.push_back(piece->m_uid);
    return ids_.size();
  }
  void drawPiece(Node row, int64_t index) {
    const int64_t uid = ids_[index];
    clearCells(row.child("Icon"));
    // The soul is looked up by its uid both here and on the press, since it may be gone by then;
    // the icon then stays empty.
    if (const auto piece = souls().find(uid)) ItemDisplay::showItem(row.child("Icon"), cellOf(*piece));
    row.onPress([uid] {
      if (const auto piece = souls().find(uid)) showTips(*piece, growthVisit().place.constellationId);
    });
  }

  // The functions read growthVisit().place when they are called, not when the page is built, so
  // one definition serves whichever place is chosen. Only the improvement is fixed.
  static RaisePage::Definition raiseDefinition(Improvement improvement) {
    return {
        .button = std::string(nameKey(improvement)),
        .next = [improvement] { return nextRaise(improvement, growthVisit().place); },
        .ask = [improvement] { raiseSoul(improvement, growthVisit().place); },
        .repeats = improvement == Improvement::strengthen ? &autoStrengthening : nullptr,
        .repeatsAnywhere = true,
        .adds =
            [improvement](int64_t level) {
              const Place& place = growthVisit().place;
              // Passes the worn soul along, because its order limits which strengthening level
              // counts.
              return attributesFrom(improvement, place, level, worn(place));
            }};
  }

  List<int64_t> ids_;  // of the souls in the list, in its order
  TabStrip tabs_{*this, "Tabs"};
  // Keeps just the position, as a list of one; the constellation isn't part of the kept choice.
  KeptChoice kept_{
      *this, "Places", [] { return List<int64_t>{growthVisit().place.position}; },
      [](const List<int64_t>& positions) { growthVisit().place.position = positions[0]; }};
  RaisePage strengthen_{*this, "StrengthenPage", raiseDefinition(Improvement::strengthen)},
      awaken_{*this, "AwakenPage", raiseDefinition(Improvement::awaken)},
      bless_{*this, "BlessPage", raiseDefinition(Improvement::bless)},
      blessPro_{*this, "BlessProPage", raiseDefinition(Improvement::blessPro)};

 public:
  void Show(const SoulGrowthVisit& given) {
    growthVisit() = given;
    tabs_.switchTo(int64_t(given.improvement));
    // Set a second time on purpose: switching the tab may run choose, which can replace the place.
    // Without this line a visit to place 3 could end at place 1, if that one can be improved.
    growthVisit().place = given.place;
    redraw();
  }
};

}  // namespace

SCREEN(StarSoulGrowthPanel, GrowthPanel)

}  // namespace layer
