/*
 * Draws five forge pages with one panel class: a row of the table of pages says which work is
 * done, which positions can take it and what lights the tab. A tab opens the panel with a page
 * number and a position, Show() picks the row, and the controls then ask position() and nextStep()
 * anew at each redraw. The chosen position is kept per account and shared by the pages, so
 * changing tabs keeps the player at the same piece where that page lists it. Work is only asked
 * for here; the redraw follows when EquipManager reports a change.
 */
#include <list>

#include "config/ItemType.h"
#include "core/ModuleState.h"
#include "host/Texts.h"
#include "schema/EquipWork.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/artifacts/PickPanels.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/equipment/EquipRedPoints.h"
#include "shared/equipment/EquipWork.h"
#include "shared/guides/GuideManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/Sections.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using namespace EquipWork;
using msg::BagItemRecord;
using ScriptCallHost::phrase;

namespace {

// The talisman picker under another name; pickGem() gives it the rows and takes the choice.
const Screen<Pick> EquipGemPanel = TalismanPickPanel.named("EquipGemPanel");

// One row for each page. The panel keeps a pointer to its row and the tabs keep references, so the
// rows must live as long as both.
struct PageOfWork {
  int64_t number;
  List<int64_t> functions;  // the first one opens it, and jumps of all of them lead there
  std::string_view name;
  Work work;  // on the page of gems this is their refining
  // Judges one position, for the red points of the list and of the step. The panel may pass 0 here
  // when nothing is worn.
  bool (*can)(int64_t position);
  bool (*canAny)();
};
using namespace EquipRedPoints;
// clang-format off
const PageOfWork pages[] = {
    {strengthPage, {EquipFunction::strengthening}, "EquipWork_Strength", Work::strengthening,
     canStrengthen, strengtheningIsRed},
    {gemPage, {EquipFunction::gems, EquipFunction::refining}, "EquipWork_Gems", Work::refining,
     canRefineGems, gemsAreRed},
    {levelPage, {EquipFunction::furtherLevels}, "EquipWork_Levels", Work::furtherLevels,
     canAddLevel, furtherLevelsAreRed},
    {suitPage, {EquipFunction::suits}, "EquipWork_Suits", Work::suits,
     canRaiseSuit, suitsAreRed},
    {ornamentPage, {EquipFunction::dragonOrnaments}, "EquipWork_Ornaments", Work::suits,
     canRaiseSuit, ornamentSuitsAreRed},
};
// clang-format on

AccountState<int64_t> chosenPosition;  // the position at which the player worked

// Lists the worn pieces, and offers the work of this page at the position of the chosen one.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"",
         Trait{
             .draw =
                 [this](Node) {
                   // Gems can be set without refining, so a lock on refining hides only the step
                   // of the gem page, while its holes stay usable. On the other pages the first
                   // half of the test is already true.
                   step_.turnOn(!hasGems() || !GuideManager::isLocked(EquipFunction::refining));
                 }}},
        {"Places", copies("Place", &Panel::places, &Panel::drawPlace)},
        {"Note", says(&Panel::note)},
        {"Holes", rows([this] { return hasGems() ? holeCount(position()) : 0; }, &Panel::drawHole)},
    };
  }
  // Nothing drawn is cached in the panel, so a plain redraw is enough to follow new equipment.
  void enable() override { redrawsOn(EquipManager::changed); }

  // The comparison with isOrnaments splits the body in two: on the ornament page only positions
  // from firstOrnament on pass, on the other pages only those below it. Empty places have no
  // m_equid and are left out.
  List<int64_t> places() const {  // where something is worn
    const bool isOrnaments = page_->number == ornamentPage;
    List<int64_t> worn;
    for (const auto& place : EquipManager::onBody())
      if (place.m_equid && (place.m_pos >= EquipManager::firstOrnament) == isOrnaments)
        worn.push_back(place.m_pos);
    return worn;
  }
  // Falls back to the first listed place without overwriting the choice. With 3 chosen, the
  // ornament page shows its first ornament, and the strength page is at 3 again afterwards, unless
  // another place was chosen meanwhile. 0 means that nothing is worn for this page.
  int64_t position() const {
    const auto all = places();
    return contains(all, *chosenPosition) ? *chosenPosition : all.empty() ? 0 : all[0];
  }
  bool hasGems() const { return page_->number == gemPage; }
  Raise nextStep() const { return nextRaise(page_->work, position()); }
  void choosePosition(int64_t position) {
    *chosenPosition = position;
    markSeenAndRedraw();
  }
  // Marking comes before the redraw, so that the redraw already works with the changed state.
  void markSeenAndRedraw() {
    if (page_->number == levelPage) markRiskSeen(position());
    redraw();
  }

  // Takes only places from places(): the record of the place is used without a check, which holds
  // because something is worn there.
  void drawPlace(Node cell, int64_t place) {
    const Node icon = cell.child("Icon");
    // Rows are drawn again and again, so the old icon has to go first, also when no piece is
    // found.
    clearCells(icon);
    if (const auto piece = EquipManager::pieceToShow(EquipManager::onBody(place)->m_equid))
      ItemDisplay::showItem(icon, ItemDisplay::cell(*piece));
    cell.child("Name").setText(phrase(EquipManager::typeNameKey(place)));
    cell.child("Chosen").setActive(place == position());
    // The page's own check covers only refining on the gem page, so a gem that could be inlaid is
    // asked for separately.
    cell.setRedPoint(page_->can(place) || (hasGems() && canInlay(place)));
    cell.onPress(whileHere([this, place] { choosePosition(place); }));
  }

  // Rows count from 0 and holes from 1: row 0 is hole 1.
  void drawHole(Node row, int64_t index) {
    const int64_t hole = index + 1;
    const Node icon = row.child("Icon");
    clearCells(icon);
    const auto gem = gemIn(position(), hole);
    if (gem) ItemDisplay::showItem(icon, ItemDisplay::cell(*gem));
    row.child("Adds").setText(gem ? textOf(*gem) : phrase("EquipWork_EmptyHole"));
    row.setRedPoint(contains(weakHoles(position()), hole));
    row.onPress(whileHere([this, hole] { pickGem(hole); }));
  }
  // Joins the attribute lines of a gem with commas; the separator is left out while the text is
  // still empty. Lines "A 5" and "B 7" become "A 5, B 7". An item without a row in GemBaseData
  // gives an empty text.
  static std::string textOf(const BagItemRecord& gem) {
    PropertyList adds;
    adds.addRows(GemBaseData.Get(gem.m_cfg_id).orEmpty().Attribute);
    std::string text;
    for (const auto& line : Section::attributes(adds))
      text += str(text.empty() ? "" : ", ", line.text, " ", line.value);
    return text;
  }
  // The place is read once and copied into the functions below, so the gem goes to the place for
  // which the picker was opened, even if the choice changes meanwhile. With no fitting gem, the
  // player sees ways to get gems of that part instead.
  void pickGem(int64_t hole) {
    const int64_t place = position();
    if (gemsFor(place).empty())
      return ItemWayManager::showAny(
          [part = gemPart(place)](const ItemRow& item) {
            return item.ItemType == ItemType::gem && item.DetailedType == part;
          },
          wayBack());
    EquipGemPanel.Open(
        {.rows = [=] { return gemRows(place); },
         .chosen =
             [=](int64_t uid) {
               // A uid of 0 stands for no gem, so nothing is sent to the hole.
               if (uid) inlay(place, hole, uid);
             }});
  }
  static List<Pick::Row> gemRows(int64_t place) {
    List<Pick::Row> rows;
    for (const BagItemRecord& gem : gemsFor(place)) rows.push_back({ItemDisplay::cell(gem), {textOf(gem)}});
    return rows;
  }

  // The order of the checks matters: without a position there is no step to ask about, and odds
  // make sense only for a piece that can still rise.
  std::string note() const {
    if (!position()) return phrase("EquipWork_NothingWorn");
    const Raise next = nextStep();
    // A step without a highest level means that this work doesn't apply to the piece. A gem page
    // with holes is still useful then, so it gets no such note.
    if (!next.most && !(hasGems() && holeCount(position()))) return phrase("EquipWork_NotThis");
    if (page_->number != levelPage || next.isFull()) return {};
    // Only further levels can fail. A rate that reaches the value of certain is told as such, a
    // lower one as a percentage together with the level it falls to.
    const auto [rate, fallsTo] = odds(position());
    if (rate >= certain) return phrase("EquipWork_Certain");
    return phrase("EquipWork_Odds", ScriptCallHost::GetPercent(rate, certain), fallsTo);
  }

  // Starts at the first row, so that the controls have a valid page even before Show().
  const PageOfWork* page_ = pages;
  // The kept list has one entry. If that is 0 or a place no longer worn, position() falls back by
  // itself.
  KeptChoice kept_{
      *this, "Places", [this] { return List<int64_t>{position()}; },
      [this](const List<int64_t>& positions) { choosePosition(positions[0]); }};
  // All these functions read page_ and position() when they are called, so one step control serves
  // every page and every choice.
  RaisePage step_{
      *this,
      "Step",
      {.button = "EquipWork_Raise",
       .next = [this] { return nextStep(); },
       .ask = [this] { raise(page_->work, position()); },
       .brings =
           [this] {
             return RaisePage::Gain{
                 addedAttributes(page_->work, position()), addedAttributes(page_->work, position(), 1)};
           },
       .red = [this] { return page_->can(position()); }}};

 public:
  // The page number must be one from the table, since the result of the search is used unchecked.
  // A position of 0 leaves the earlier choice as it is.
  void Show(const Place& place) {
    page_ = std::ranges::find(pages, place.page, &PageOfWork::number);
    if (place.position) *chosenPosition = place.position;
    markSeenAndRedraw();
  }
};

// Makes each page a tab of the forge, and lets jumps lead to it.
struct TabOfWork {
  // For a jump, extra1 is the position to open at. The tab belongs to the first function of the
  // page alone, the jump to all of them.
  explicit TabOfWork(const PageOfWork& page)
      : tab{forge,
            page.number,
            {.name = page.name,
             .show = [&page](int64_t position, int64_t) { EquipWorkPanel.Open({page.number, position}); },
             .hide = [] { EquipWorkPanel.Close(); },
             .functionId = page.functions[0],
             .redPoint = page.canAny}},
        jump{page.functions, [&page](const JumpRequest& to) {
               EquipManager::openForge(page.number, to.extra1, to.back);
             }} {}

  const FeatureTab tab;
  const JumpTarget jump;
};
// A list builds each entry in place from its row and never moves it later. The table stands above
// it in the same file and is therefore built first.
const std::list<TabOfWork> tabs(std::begin(pages), std::end(pages));

}  // namespace

SCREEN(EquipWorkPanel, Panel)

}  // namespace layer
