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
        {"Pieces", showsWhile([] { return growthVisit().line == Improvement::wear; }),
         rows(&GrowthPanel::pieceCount, &GrowthPanel::drawPiece)},
    };
  }
  void awake() override {
    addTab(Improvement::wear, nullptr);
    addTab(Improvement::strengthen, &strengthen_);
    addTab(Improvement::awaken, &awaken_);
    addTab(Improvement::bless, &bless_);
    addTab(Improvement::blessPro, &blessPro_);
  }
  void addTab(Improvement line, Page* page) {
    tabs_.addTab(
        {.name = ScriptCallHost::phrase(nameKey(line)),
         .turned =
             [=, this](bool on) {
               if (on) choose(line);
               if (page) page->turnOn(on);
               redraw();
             },
         .shows = [line] { return isOpen(line); },
         .redPoint = [line] { return canImproveAny(line, growthVisit().place.constellationId); }});
  }
  static void choose(Improvement line) {  // turns to a place where this can be done now, if there is one
    growthVisit().line = line;
    if (const auto place = firstToImprove(line, growthVisit().place.constellationId))
      growthVisit().place = *place;
  }
  void enable() override { redrawsOn(changed); }

  void drawPlace(Node row, int64_t index) {
    const Place place{growthVisit().place.constellationId, index + 1};
    const Improvement line = growthVisit().line;
    row.child("Name").setText(partName(place.position));
    row.child("Level").setText(line == Improvement::wear ? "" : str("+", nextRaise(line, place).level));
    row.child("Chosen").setActive(place == growthVisit().place);
    row.setRedPoint(canImprove(line, place));
    const Node icon = row.child("Icon");
    clearCells(icon);
    if (const auto piece = worn(place)) ItemDisplay::showItem(icon, cellOf(*piece));
    row.onPress(whileHere([this, place] {
      growthVisit().place = place;
      redraw();
    }));
  }
  int64_t pieceCount() {
    ids_.clear();
    for (const LinePiece* piece : fittingSouls(growthVisit().place)) ids_.push_back(piece->m_uid);
    return ids_.size();
  }
  void drawPiece(Node row, int64_t index) {
    const int64_t uid = ids_[index];
    clearCells(row.child("Icon"));
    if (const auto piece = souls().find(uid)) ItemDisplay::showItem(row.child("Icon"), cellOf(*piece));
    row.onPress([uid] {
      if (const auto piece = souls().find(uid)) showTips(*piece, growthVisit().place.constellationId);
    });
  }

  static RaisePage::Definition raiseDefinition(Improvement line) {
    return {
        .button = std::string(nameKey(line)),
        .next = [line] { return nextRaise(line, growthVisit().place); },
        .ask = [line] { raiseSoul(line, growthVisit().place); },
        .repeats = line == Improvement::strengthen ? &autoStrengthening : nullptr,
        .repeatsAnywhere = true,
        .adds = [line](int64_t level) { return attributesFrom(line, growthVisit().place, level); }};
  }

  List<int64_t> ids_;  // of the souls in the list, in its order
  TabStrip tabs_{*this, "Tabs"};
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
    tabs_.switchTo(int64_t(given.line));
    growthVisit().place = given.place;
    redraw();
  }
};

}  // namespace

SCREEN(StarSoulGrowthPanel, GrowthPanel)

}  // namespace layer
