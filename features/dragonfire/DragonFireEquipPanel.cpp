/*
 * Draws the main screen, the collection and the dragon souls, and turns presses into calls to
 * DragonFireEquipManager, which holds the pieces and levels. The chosen page and dragon stand in
 * the shared `visit`, while each screen keeps its own chosen place. A press on a piece usually
 * leads to tips whose buttons call putIn or takeOut with the uid. The screens then draw again when
 * the manager's `changed` event comes, reading everything afresh. On the main screen, page and
 * dragon must be set before arrange runs, because it picks the places from them.
 */
#include "core/textAndNumbers.h"
#include "features/dragonfire/DragonFireEquipManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/screens/CurrencyBarGroup.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/TabStrip.h"
#include "shared/screens/scrollToFirst.h"
#include "shared/tips/Tips.h"

namespace layer {

using namespace DragonFireEquipManager;
using ScriptCallHost::phrase;

namespace {

constexpr std::string_view buttonImage = "Atlas00/H00_btn_da03";

// The press runs later than this function, so the button keeps its own copies of the uid and the
// place.
TipsButton takeOffButton(const LinePiece& piece, const Place& place) {
  return {
      .name = phrase("DragonFire_TakeOut"),
      .press =
          [=, uid = piece.m_uid] {
            // A piece that is taken out lands in the bag. The room is tested at the press, since
            // the bag may have filled while the tips were open.
            if (isStoreFull()) CommonNotice::floatText(phrase("DragonFire_BagFull"));
            else takeOut(uid, place.use, place.dragon);
          },
      .image = std::string(buttonImage)};
}
// True means that the place is closed and the player has been told, so callers go on only when
// this returns false.
bool sayIfClosed(const Place& place) {
  if (isOpen(place)) return false;
  say("LongYanText58", dragonName(place.dragon, true));
  return true;
}
TipsButton putOnButton(std::string name, const LinePiece& piece, const Place& place) {
  return {
      .name = std::move(name),
      .press =
          [=, uid = piece.m_uid] {
            // Only the dragon is passed on, not the kind or number: those follow from the item's
            // id, but a piece of dragon 0 needs to be told where it goes.
            if (!sayIfClosed(place)) putIn(uid, place.use, place.dragon);
          },
      .image = std::string(buttonImage)};
}

// Shows a piece in a cell. With the score of a rival, an arrow tells whether the piece is better or worse.
Node drawPiece(Node icon, const LinePiece& piece, std::optional<int64_t> rival = {}) {
  ItemCellData cell = cellOf(piece);
  // Without a rival the cell gets no arrow. Callers leave it out for pieces that already lie in a
  // place.
  if (rival) cell.m_compare = arrowBeside(*rival, piece.m_score);
  return ItemDisplay::showItem(icon, cell).frame;
}

// The main screen: the places of the chosen dragon, and the bag or the page on which places are strengthened.
class Panel final : public PanelScript {
  // "Souls" holds the tabs of the dragons; the nine dragon souls are behind "Btn_Soul". Open and
  // closed places come from two separate lists but are copies of the same "Place" cell.
  Controls controls() override {
    return {
        {"Title", label("DragonFire_Title")},
        {"Btn_Quit", quits([] { visit.quit(); })},
        {"Souls", copies("Soul", dragons, &Panel::drawDragon)},
        {"Places", copies(
                       "Place", [] { return places(EquipOn, visit().dragon); }, &Panel::drawPlace)},
        {"Closed", copies(
                       "Place", [] { return closedPlaces(visit().dragon); },
                       [](Node cell, const ClosedPlace& closed) {
                         cell.child("Opens").setText(phrase("DragonFire_Needs", closed.atLevel));
                       })},
        {"BattleValue", says([] { return ScriptCallHost::GetNumberString(battleValue()); })},
        {"Grid", rows([] { return std::max(storeSize(), pieces().stored().size()); }, &Panel::drawCell),
         showsWhile([] { return visit().page == Equip; })},
        {"Btn_Collect/Text", label("DragonFire_Collection")},
        {"Btn_Collect", press(openCollection), redPoint([] { return anyPlaceIsRed(Collect); })},
        {"Btn_Soul/Text", label("DragonFire_Souls")},
        {"Btn_Soul", press(openSouls), redPoint([] { return std::ranges::any_of(souls(), isSoulRed); })},
        {"Btn_Resolve/Text", label("DragonFire_BreakDown")},
        {"Btn_Resolve", press(openBreakDown)},
        {"Btn_Attributes/Text", label("DragonFire_AllAttributes")},
        {"Btn_Attributes", press(openAttributes)},
    };
  }
  void awake() override {
    for (const auto& [page, name] : {std::pair(Equip, "DragonFire_Title"), {Strength, "DragonFire_Strength"}})
      pages_.addTab(
          {.name = phrase(name),
           .turned =
               [this, page = page](bool on) {
                 // The tab that is being left reports too, with false. Acting on that would set
                 // the page back to the old one.
                 if (!on) return;
                 // Set before arrange, which reads the page to decide whether the strengthening
                 // part shows.
                 visit().page = page;
                 arrange();
               },
           .redPoint = [page = page] { return page == Strength && canStrengthen(visit().dragon); }});
  }
  void enable() override {
    for (std::string_view event : {changed, currencyChanged}) on(event, &Panel::arrange);
    // Keeps a dragon that the caller of the visit has chosen; 0 becomes the first one. This comes
    // before the tabs are switched, because turning a tab on ends in arrange, which lists that
    // dragon's places.
    if (const auto all = dragons(); !visit().dragon && !all.empty()) visit().dragon = all[0];
    pages_.switchTo(visit().page);
    // Takes the callback out of the visit before running it, so it runs once and not again when
    // the screen is next enabled.
    if (const auto opened = std::exchange(visit().opened, {})) opened();
  }

  void arrange() {  // keeps the chosen place if it shows, or chooses the first one that does
    const auto all = places(EquipOn, visit().dragon);
    // Places compare by all four fields, so after a change of dragon the old choice is no longer
    // in the list and the first open place replaces it. With no open place, the choice falls back
    // to an empty Place of dragon 0.
    if (!contains(all, chosen_)) chosen_ = all.empty() ? Place() : all[0];
    // With no open place there is nothing to strengthen, so this part stays off even on its own
    // page.
    strength_.turnOn(visit().page == Strength && !all.empty());
    redraw();
  }

  void drawDragon(Node tab, int64_t dragon) {
    tab.child("Name").setText(dragonName(dragon, true));
    const int64_t level = openingLevelOf(dragon);
    tab.child("Opens").setText(level ? phrase("DragonFire_Needs", level) : "");
    tab.child("Chosen").setActive(dragon == visit().dragon);
    // The tab's dot covers both pages: a better piece in the bag or a place that can be
    // strengthened, whichever page shows now.
    tab.setRedPoint(std::ranges::any_of(places(EquipOn, dragon), hasRedDot) || canStrengthen(dragon));
    tab.child("Btn").onPress(whileHere([=, this] {
      visit().dragon = dragon;
      arrange();
    }));
  }
  // The same cell serves both pages. On "Strength" a press only chooses the place; on the other
  // page it handles the piece in it.
  void drawPlace(Node cell, const Place& place) {
    const bool strengthens = visit().page == Strength;
    cell.setRedPoint(strengthens ? nextStrength(place).can() : hasRedDot(place));
    cell.child("Kind").setText(kindName(place.kind));
    cell.child("Chosen").setActive(strengthens && place == chosen_);
    const Node icon = cell.child("Icon");
    clearCells(icon);
    if (const auto piece = heldAt(place)) drawPiece(icon, *piece);
    if (strengthens)
      return cell.onPress(whileHere([this, place] {
        chosen_ = place;
        redraw();
      }));
    // Asks for the held piece again at the press instead of keeping the one drawn. An empty place
    // takes the best fitting piece from the bag at once, with no test for closed places, as the
    // list holds only open ones. Failing that, it shows how to get an item that fits, or says that
    // there is none.
    cell.onPress([place] {
      if (const auto piece = heldAt(place))
        return showTips(
            *piece,
            {takeOffButton(*piece, place),
             chatButton(piece->m_uid, piece->m_cfg_id, chatLink(piece->m_uid), visit.way)},
            false);
      if (const auto best = fittingPieces(place); !best.empty()) putIn(best[0].m_uid, EquipOn, place.dragon);
      else if (const int64_t item = obtainableItem(place)) ItemWayManager::show(item, visit.way);
      else say("GainWayPanel_NoPiece");
    });
  }
  // The grid has as many cells as the bag has room, or more if it holds more pieces. With room for
  // 100 and 30 pieces, cells 30 to 99 are cleared and stay empty.
  void drawCell(Node cell, int64_t index) {
    Node icon = cell.child("Icon");
    clearCells(icon);
    if (index >= pieces().stored().size()) return;
    const LinePiece& piece = pieces().stored()[index];
    // Other items share this bag. They have no place to go to, so they leave here with ordinary
    // tips, before fitOf is asked.
    if (!ItemDisplay::isDragonFireEquip(piece.m_cfg_id)) {
      const ItemCellData item = cellOf(piece);
      return Tips::reg(ItemDisplay::showItem(icon, item).frame, item, visit.way);
    }
    const Fit fit = fitOf(piece.m_cfg_id);
    // A piece for any dragon is aimed at the one that shows: dragon 0, kind 2, place 3 becomes
    // dragon 4, kind 2, place 3 while dragon 4 is chosen. A piece of dragon 5 stays with dragon 5.
    const Place place{EquipOn, fit.dragon ? fit.dragon : visit().dragon, fit.kind, fit.place};
    std::optional<int64_t> rival;
    // A closed place gives no rival and so no arrow. An open but empty one does give one, the
    // score of an empty piece.
    if (isOpen(place)) rival = heldAt(place).orEmpty().m_score;
    // Piece and place are copied into the press, because the stored list can change before it
    // happens.
    drawPiece(icon, piece, rival).onPress([piece, place] {
      List<TipsButton> buttons{
          putOnButton(phrase("Talisman_text23"), piece, place),
          chatButton(piece.m_uid, piece.m_cfg_id, chatLink(piece.m_uid), visit.way)};
      addMarketButton(buttons, piece.m_uid, piece.m_cfg_id, piece.m_bind == 1, visit.way);
      showTips(piece, buttons);
    });
  }

  Place chosen_;  // the place that the page "Strength" shows
  CurrencyBarGroup bar_{*this, "ComUI_currencyBarGroup"};
  TabStrip pages_{*this, "Pages"};
  // Saves the place as dragon, kind and number, in the order in which they are read back. The use
  // is left out, as this screen shows only worn places. Restoring goes through arrange, which
  // drops a place that isn't in the current list.
  KeptChoice kept_{
      *this, "Places", [this] { return List<int64_t>{chosen_.dragon, chosen_.kind, chosen_.number}; },
      [this](const List<int64_t>& place) {
        chosen_ = {EquipOn, place[0], place[1], place[2]};
        arrange();
      }};
  // These functions read chosen_ when they are called, so choosing another place needs no more
  // than a redraw.
  RaisePage strength_{
      *this,
      "Strength",
      {.button = "DragonFire_Raise",
       .next = [this] { return nextStrength(chosen_); },
       .ask = [this](const Raise&) { strengthen(chosen_); },
       .adds = [this](int64_t level) { return strengthAttributes(chosen_, level); }}};
};

// The collection: a row of places for each dragon and kind. On the right stand the attributes that all
// collected pieces add, or while the player chooses a piece for a place, the pieces that fit there.
class CollectionPanel final : public PanelScript {
  struct Row {
    int64_t dragon = 0, kind = 0;
  };

  Controls controls() override {
    // Reads picks_ at each call. "Sum" uses its opposite, so one of the two right-hand parts shows
    // at a time.
    auto picks = [this] { return picks_; };
    return {
        {"Title", label("DragonFire_Collection")},
        {"Btn_Quit", press(&CollectionPanel::Close)},
        {"Btn_Help", press([] { CommonNotice::showHelp("LongYanText60"); })},
        {"List", copies("Row", &CollectionPanel::allRows, &CollectionPanel::drawRow)},
        {"Sum", showsWhile(std::not_fn(picks))},
        {"Sum/Title", label("DragonFire_CollectionGives")},
        {"Sum/None", label("DragonFire_GivesNothing"),
         showsWhile([] { return collectedAttributes().empty(); })},
        {"Sum/BattleValue", says([] {
           return ScriptCallHost::GetNumberString(BattleValueManager::battleValue(collectedAttributes()));
         })},
        {"Sum/Attributes", copies(
                               "Sum/Attribute", [] { return Section::attributes(collectedAttributes()); },
                               [](Node row, const Section::Line& line) {
                                 row.child("Name").setText(line.text);
                                 row.child("Value").setText(line.value);
                               })},
        {"Pieces", showsWhile(picks)},
        {"Pieces/Btn_Back/Text", label("DragonFire_Back")},
        {"Pieces/Btn_Back", quits([this] {
           // The chosen place stays marked. Pressing it again opens the list rather than the tips,
           // since choose also looks at picks_.
           picks_ = false;
           redraw();
         })},
        {"Pieces/Grid", rows(&CollectionPanel::cellCount, &CollectionPanel::drawCandidate)},
    };
  }
  void start() override {
    // Uses the same rows as the list itself, so the position of the first red row is also its
    // position on the screen.
    nextFrame([this] { scrollToFirst(child("List"), allRows(), isRed); });
  }
  void awake() override { on(&CollectionPanel::GS2U_dragon_flame_equip_ret); }
  void enable() override { redrawsOn(changed); }
  void GS2U_dragon_flame_equip_ret(const msg::GS2U_dragon_flame_equip_ret& reply) {
    // After a refusal the list of pieces stays open, so the player can try another one. Success
    // returns to the sum of attributes.
    if (reply.m_err_code) return;
    picks_ = false;
    redraw();
  }

  // Goes through the kinds within each dragon: dragons 2 and 5 give (2,1), (2,2), (2,3), (5,1),
  // (5,2), (5,3).
  static List<Row> allRows() {
    List<Row> rows;
    for (int64_t dragon : dragons())
      for (int64_t kind = 1; kind <= kinds; ++kind) rows.push_back({dragon, kind});
    return rows;
  }
  static bool isRed(const Row& row) {
    for (int64_t number = 1; number <= collectPlaces; ++number)
      if (hasRedDot({Collect, row.dragon, row.kind, number})) return true;
    return false;
  }

  void drawRow(Node node, const Row& row) {
    node.child("Title").setText(kindName(row.kind) + dragonName(row.dragon));
    for (int64_t number = 1; number <= collectPlaces; ++number) {
      const Place place{Collect, row.dragon, row.kind, number};
      // The cells aren't copied but found by name, so the row needs children called "1" up to the
      // number of places.
      Node cell = node.child(str(number));
      const Node icon = cell.child("Icon");
      clearCells(icon);
      if (const auto piece = heldAt(place)) drawPiece(icon, *piece);
      cell.child("Name").setText(phrase("DragonFire_Place", number));
      cell.setRedPoint(hasRedDot(place));
      // Closed places show here with a lock and can still be pressed; choose then explains why
      // nothing opens.
      cell.child("Lock").setActive(!isOpen(place));
      cell.child("Chosen").setActive(chosen_ == place);
      cell.onPress(whileHere([=, this] { choose(place); }));
    }
  }
  void choose(const Place& place) {
    // Must be worked out before the next two lines overwrite both values. The first press on a
    // place lists the pieces that fit, and a second one shows the tips of the piece already there.
    const bool again = chosen_ == place && picks_;
    chosen_ = place;
    // For a closed place this tells the player and brings back the sum instead of the list.
    picks_ = !sayIfClosed(place);
    if (const auto piece = heldAt(place); piece && again)
      showTips(*piece, {takeOffButton(*piece, place)}, false);
    redraw();
    // A place chosen earlier may have left the grid scrolled down, while the best pieces for this
    // one are at the top.
    child("Pieces/Grid").scrollTo(0);
  }

  int64_t cellCount() {
    constexpr int64_t inRow = 4, least = 24;
    // Counting also fills the list that drawCandidate reads, so the cells must be counted again
    // before they are drawn for another place.
    candidates_ = fittingPieces(chosen_);
    const int64_t count = candidates_.size();
    // Fills up whole rows and leaves at least one empty cell: 10 pieces give 24 cells, 24 give 28,
    // 25 give 28 and 28 give 32.
    return count < least ? least : count + inRow - count % inRow;
  }
  void drawCandidate(Node cell, int64_t index) {
    Node icon = cell.child("Icon");
    clearCells(icon);
    if (index >= candidates_.size()) return;
    const LinePiece& piece = candidates_[index];
    // The arrow compares with the piece collected in the chosen place. The tips don't compare,
    // because they would show the worn piece beside it, not the collected one.
    drawPiece(icon, piece, heldAt(chosen_).orEmpty().m_score).onPress([piece, place = chosen_] {
      showTips(piece, {putOnButton(phrase("DragonFire_Collect"), piece, place)}, false);
    });
  }

  // Starts as a place for worn pieces, which equals none of the places here, so no cell is marked
  // before the first press.
  Place chosen_;
  bool picks_ = false;  // the player chooses a piece for that place
  List<LinePiece> candidates_;
};

// The dragon souls, each with the costs and attributes of its next level.
class SoulPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("DragonFire_Souls")},
        {"Btn_Quit", press(&SoulPanel::Close)},
        {"List", copies("Soul", souls, &SoulPanel::draw), arrows()},
    };
  }
  void start() override {
    nextFrame(
        [this] { scrollToFirst(child("List"), souls(), isSoulRed); }, "DragonFireEqSoulPanel_ScrollToTop");
  }
  void enable() override { redrawsOn(changed); }

  void draw(Node node, int64_t soul) {
    const Raise next = nextSoul(soul);
    // One missing item turns the whole line of costs red.
    const bool isPaid = std::ranges::all_of(next.costs, &Cost::enough);
    std::string cost;
    for (const Cost& each : next.costs)
      cost += str(ItemDisplay::itemName(each.item), " ", each.held(), "/", each.count);
    node.child("Icon").setSprite(str("Atlas92/92_icon_hunshu_", soul));
    node.child("Title").setText(str(soulName(soul), "Lv.", next.level));
    // The order matters: at the highest level nothing is needed, and a reason that forbids the
    // raise comes before the costs.
    node.child("Needs").setText(
        next.isFull()   ? std::string()
        : !next.allowed ? Markup::inRed(next.why)
        : isPaid        ? Markup::inGreen(cost)
                        : Markup::inRed(cost));
    node.child("Full").setActive(next.isFull());
    node.child("Full").setText(phrase("DragonFire_Highest"));
    Node button = node.child("Btn_Up");
    button.setActive(!next.isFull());
    // Missing items don't disable the button, because pressing it then leads to where they can be
    // found.
    button.setEnabled(next.allowed);
    button.setRedPoint(next.can());
    button.child("Text").setText(phrase("DragonFire_Raise"));
    button.onPress([soul] { grow(soul); });

    // next.level is the level the soul has now. An empty list for the level above means that there
    // is none, and the rows then show only the present values, in the "Gain" column.
    const PropertyList now = soulAttributes(soul, next.level), after = soulAttributes(soul, next.level + 1);
    Node lines = node.child("Attributes"), line = lines.child("Attribute");
    // The first row is only the pattern for the copies, so it is hidden itself.
    line.setActive(false);
    copyForEach(
        lines, line, after.empty() ? now : after, [&](Node row, const PropertyList::Property& attribute) {
          // Rounds each number down by itself: 10.6 growing by 1.4 shows as 10 and (+1).
          const auto value = [&](double number) {
            return Prefabs::attributeValueText(attribute.id, math::floor(number));
          };
          const double gain = attribute.value - now[attribute.id];
          row.child("Name").setText(ItemDisplay::attributeName(attribute.id));
          row.child("Now").setText(after.empty() ? std::string() : value(now[attribute.id]));
          row.child("Gain").setText(
              after.empty() ? value(attribute.value)
              : gain != 0   ? Markup::inGreen(str("(+", value(gain), ")"))
                            : std::string());
        });
  }
  static void grow(int64_t soul) {
    // Asks anew, since the level and the items held may have changed after the row was drawn.
    const Raise next = nextSoul(soul);
    for (const Cost& cost : next.costs)
      if (!cost.enough()) {
        say("AutoExport1557", ItemDisplay::itemName(cost.item));
        // Coming back from there first runs the visit's own way back and then opens the souls
        // again, so the player returns to this screen and not just to the one below.
        return ItemWayManager::show(cost.item, {visit.way.leave, [back = visit.way.back] {
                                                  back();
                                                  openSouls();
                                                }});
      }
    if (next.allowed) raiseSoul(soul);
  }
};

}  // namespace

SCREEN(DragonFireEquipPanel, Panel)
SCREEN(DragonFireCollectionPanel, CollectionPanel)
SCREEN(DragonFireSoulPanel, SoulPanel)

}  // namespace layer
