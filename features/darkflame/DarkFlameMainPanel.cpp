/*
 * Draws the equipment screen, with a page for the overview and one for forging, and the screen
 * that lists the suits by order. The main panel keeps its page and chosen place in the shared
 * visit and not in itself, so they outlast the panel and other code can set them before it opens.
 * Both screens redraw on the changed event and read pieces and attributes from the manager each
 * time. Pressing a place leads to the tips of its piece or, if it is bare, to a way to fill it.
 * The suit screen instead holds its own place, order and kind, which must be brought into line
 * before each redraw.
 */
#include "config/columns.h"
#include "features/darkflame/ForgePage.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "screens/VisitListener.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/CurrencyBarGroup.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/TabStrip.h"
#include "shared/tips/Tips.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using namespace DarkFlameManager;
using ScriptCallHost::phrase;

namespace {

// The tabs are switched to by these numbers, so awake must add them in the same order.
constexpr int64_t overview = 1, forging = 2;

List<int64_t> allPlaces() {
  List<int64_t> all;
  for (int64_t place = 1; place <= places; ++place) all.push_back(place);
  return all;
}

void drawWorn(Node icon, int64_t place) {
  // Cleared first, as the icon may still show a piece that has since been taken off.
  clearCells(icon);
  const auto piece = worn(place);
  if (!piece) return;
  ItemCellData cell = cellOf(*piece);
  cell.m_order = 0;  // only cells in the bag show the order
  ItemDisplay::showItem(icon, cell);
}

// The attributes of all worn pieces together, and the stored pieces.
class OverviewPage final : public Page {
 public:
  using Page::Page;

 private:
  Controls controls() override {
    auto battleValue = [] { return BattleValueManager::battleValue(totalAttributes()); };
    // A battle value without any worn piece still counts as something to show.
    auto isEmpty = [=] { return pieces().worn().empty() && !battleValue(); };
    return {
        {"Title", label("FLMZText004")},
        {"None", label("FLMZText008"), showsWhile(isEmpty)},
        {"Sum", showsWhile(std::not_fn(isEmpty))},
        {"Sum/BattleValue", says([=] { return ScriptCallHost::GetNumberString(battleValue()); })},
        {"Sum/Value", says([] { return phrase("FLMZText005", totalDarkFlame()); })},
        {"Sum/Attributes", copies(
                               "Sum/Attribute", [] { return Section::attributes(totalAttributes(), "+"); },
                               [](Node row, const Section::Line& line) {
                                 row.child("Name").setText(line.text);
                                 row.child("Value").setText(Markup::inGreen(line.value));
                               })},
        {"Grid", rows(&OverviewPage::cellCount, &OverviewPage::drawCell)},
        {"Btn_WearAll/Text", label("FLMZText006")},
        {"Btn_WearAll", press([] {
           const auto best = betterPieces();
           if (best.empty()) say("FLMZText015");
           else wear(best);
         }),
         redPoint([] { return !betterPieces().empty(); })},
        {"Btn_Resolve/Text", label("FLMZText007")},
        {"Btn_Resolve", press(openBreakDown)},
    };
  }

  // Pieces come before dust, those of the highest order first.
  int64_t cellCount() {
    // drawCell reads this copy by index, so it must be filled anew whenever the cells are counted.
    sorted_ = pieces().stored();
    // The negated numbers sort from high to low: order 5 with quality 3 comes before order 5 with
    // quality 2, and both before order 4. The zeros for dust only give both tuples the same type.
    std::ranges::stable_sort(sorted_, {}, [](const LinePiece& piece) {
      return isPiece(piece) ? std::tuple(0, -piece.m_order, -piece.m_quality, piece.m_part, -piece.m_score)
                            : std::tuple(1, -piece.m_cfg_id, int64_t{0}, int64_t{0}, int64_t{0});
    });
    // Free room shows as empty cells, and nothing is cut off if the store is overfull: 3 entries
    // in a store of 200 give 200 cells, 205 entries give 205.
    return std::max(storeSize(), sorted_.size());
  }
  void drawCell(Node cell, int64_t index) {
    Node icon = cell.child("Icon");
    clearCells(icon);
    // Beyond the stored entries the cell stays cleared and cannot be looked up in the list.
    if (index >= sorted_.size()) return;
    const LinePiece& piece = sorted_[index];
    ItemCellData shown = cellOf(piece);
    if (!isPiece(piece)) return Tips::reg(ItemDisplay::showItem(icon, shown).frame, shown, visit.way);
    // On a bare place the score of an empty piece is the one to beat.
    const int64_t rival = worn(piece.m_part).orEmpty().m_score;
    shown.m_compare = arrowBeside(rival, piece.m_score);
    // The handler holds its own copy of the piece, because sorted_ is refilled on later redraws
    // and a reference into it would no longer be valid.
    ItemDisplay::showItem(icon, shown).frame.onPress([piece] {
      List<TipsButton> buttons{
          {.name = phrase("Talisman_text23"),
           .press = [uid = piece.m_uid] { wear({uid}); },
           .image = "Atlas00/H00_btn_da03"},
          chatButton(piece.m_uid, piece.m_cfg_id, chatLink(piece.m_uid), visit.way)};
      addMarketButton(buttons, piece.m_uid, piece.m_cfg_id, piece.m_bind == 1, visit.way);
      // The button to take it apart needs the stack from the bags, so it is missing if none is
      // found.
      if (const auto item = ItemBags::findStack(piece.m_uid))
        EquipManager::addTakeApartButton(*item, buttons, visit.way);
      showTips(piece, buttons);
    });
  }

  List<LinePiece> sorted_;
};

class Panel final : public PanelScript, public VisitListener {
  Controls controls() override {
    auto isForging = [] { return visit().page == forging; };
    return {
        {"Background1", sprite("91_bg_di/91_bg_di")},
        {"Background2", sprite("91_bg_di01/91_bg_di01")},
        {"Title", label("FLMZText024")},
        {"Btn_Quit", quits([] { visit.quit(); })},
        {"Btn_Help", press([] { CommonNotice::showHelp("FLMZText059"); })},
        {"Btn_Dungeon/Text", label("FLMZText040")},
        {"Btn_Dungeon", press([] { UIJumpManager::jumpTo(472, visit.way); })},
        {"Places", copies("Place", allPlaces, &Panel::drawPlace)},
        {"Dust", says([] { return ScriptCallHost::GetNumberString(PlayerInfo::purse().darkFlameDust); })},
        {"DustTitle", label("FLMZText041")},
        {"Btn_Dust", itemIcon(1037), press([this] { showHint(!child("Hint").isActiveSelf()); })},
        {"Hint", label("FLMZText058"), hidden()},
        {"Btn_Preview/Text", label("FLMZText035")},
        {"Btn_Preview", press([] {
           // Leaves this screen first and hands over the way back, so that closing the suits
           // brings the player here again.
           visit.way.leave();
           DarkFlameSuitPanel.Open(visit.way.back);
         }),
         showsWhile(isForging)},
        {"Btn_Master/Text", label("FLMZText033")},
        {"Btn_Master", press(openForgeMasters), showsWhile(isForging)},
    };
  }

  void awake() override {
    pages_.addTab(
        {.name = phrase("FLMZText002"),
         .turned = [this](bool on) { turnTo(overview, on); },
         .redPoint = [] { return !betterPieces().empty(); }});
    pages_.addTab(
        {.name = phrase("FLMZText003"),
         .turned = [this](bool on) { turnTo(forging, on); },
         .redPoint =
             [] {
               return std::ranges::any_of(
                   allPlaces(), [](int64_t place) { return forgeIsRed(place) || choiceWaits(place); });
             }});
  }
  void enable() override {
    redrawsOn(changed);
    DarkFlameVisit& at = visit();
    // A visit may come without a valid place, such as 0 from a jump. The first place with a piece
    // is then chosen: with pieces on 3 and 5 it is 3, and with none at all it is 1.
    if (at.place < 1 || at.place > places) {
      at.place = 1;
      while (at.place <= places && !worn(at.place)) ++at.place;
      if (at.place > places) at.place = 1;
    }
    // Comes after the place is settled, as turning a tab on redraws the places.
    pages_.switchTo(at.page);
    showHint(true);
    // The wish is cleared as it is read, so the break-down panel opens once and not at each
    // return.
    if (std::exchange(at.breaksDown, false)) openBreakDown();
  }
  // Leaving the whole screen from the forging page counts as having seen the hint, just as
  // changing the page does.
  void gone() override {
    if (visit().page == forging) markForgeSeen();
  }

  // Called for the tab that goes off as well as for the one that comes on. The first only hides
  // its page; the visit changes with the second.
  void turnTo(int64_t page, bool on) {
    (page == overview ? static_cast<Page&>(overview_) : forge_).turnOn(on);
    if (!on) return;
    // Compares the former page with the new one. Going from 2 to 1 marks the hint as seen, while
    // opening straight on 2 with the visit already at 2 does not.
    if (std::exchange(visit().page, page) == forging && page != forging) markForgeSeen();
    redraw();
  }
  void showHint(bool shows) {
    child("Hint").setActive(shows);
    // An earlier timer must go first, or it would hide a hint that was shown again before its five
    // seconds were over.
    cancel("AnYanEquipPaoPao");
    if (shows) after(5, [this] { child("Hint").setActive(false); }, "AnYanEquipPaoPao");
  }

  void drawPlace(Node cell, int64_t place) {
    drawWorn(cell.child("Icon"), place);
    cell.child("Name").setText(placeName(place));
    cell.child("Chosen").setActive(place == visit().place);
    // The mark follows the page: a better piece on the overview, a possible forging or a waiting
    // choice on the other.
    cell.setRedPoint(
        visit().page == overview ? bool(betterPiece(place)) : forgeIsRed(place) || choiceWaits(place));
    cell.onPress(whileHere([=, this] { choose(place); }));
  }
  // On the forging page the first press only chooses the place, and a second one on it shows the
  // tips. On the overview the tips come at once. A bare place is filled on either page.
  void choose(int64_t place) {
    const bool again = std::exchange(visit().place, place) == place;
    const auto piece = worn(place);
    redraw();
    if (!piece) return fill(place);
    if (!again && visit().page == forging) return;
    showTips(
        *piece,
        {{.name = phrase("goods_unload"),
          .press =
              [uid = piece->m_uid] {
                // Sending the uid of a piece that is already worn takes it off. It then needs room
                // in the store, hence the check.
                if (isStoreFull()) say("FLMZText016");
                else wear({uid});
              },
          .image = "Atlas00/H00_btn_da03"},
         chatButton(piece->m_uid, piece->m_cfg_id, chatLink(piece->m_uid), visit.way),
         {.name = phrase("FLMZText010"), .press = whileHere([this] { pages_.switchTo(forging); })}},
        false);
  }
  // Tries the best stored piece first, then shows where the item for this place can be got, and
  // says that there is none only if both fail.
  static void fill(int64_t place) {
    if (const auto best = betterPiece(place)) wear({best->m_uid});
    else if (const int64_t item = obtainableItem(place)) ItemWayManager::show(item, visit.way);
    else say("GainWayPanel_NoPiece");
  }

  CurrencyBarGroup bar_{*this, "ComUI_currencyBarGroup"};
  TabStrip pages_{*this, "Pages"};
  OverviewPage overview_{*this, "Overview"};
  ForgePage forge_{*this, "Develop"};
};

// The suits of all orders with their attributes, and how many pieces the player wears, of whatever order.
class SuitPanel final : public PanelScript {
  Controls controls() override {
    // The kind of each picture is fixed here, while kind_ is read anew each time, so one picture
    // shows for the kind then chosen.
    auto pictureOf = [this](int64_t kind) { return showsWhile([=, this] { return kind_ == kind; }); };
    return {
        {"Title", label("FLMZText039")},
        {"OrdersTitle", label("FLMZText039")},
        {"Picture1", pictureOf(1)},
        {"Picture2", pictureOf(2)},
        {"Picture3", pictureOf(3)},
        {"Btn_Quit", press(&SuitPanel::Back)},
        {"Places", copies("Place", allPlaces, &SuitPanel::drawPlace)},
        {"Orders", copies("Order", &SuitPanel::orders, &SuitPanel::drawOrder)},
        {"Suit", says([this] {
           return Markup::inGreen(
               str(suitName(order_, kind()), " (", suit(kind()).count, "/", kind().pieces(), ")"));
         })},
        {"AttributeTitle", label("FLMZText038")},
        {"Attributes", copies(
                           "Attribute", [this] { return suitAttributes(order_, kind()); },
                           [](Node row, const List<int64_t>& attribute) {
                             const auto [id, value] = columns<2>(attribute);
                             row.child("Name").setText(Markup::inGreen(ItemDisplay::attributeName(id)));
                             row.child("Value").setText(
                                 Markup::inGreen(Prefabs::attributeValueText(id, value)));
                           })},
    };
  }

  void enable() override { redrawsOn(changed); }

  // Kinds are numbered from 1 in the order of the list, so kind 1 is at index 0. A number outside
  // the list makes at() throw.
  const PlaceKind& kind() const { return kinds.at(size_t(kind_ - 1)); }
  static List<int64_t> orders() {
    List<int64_t> all;
    for (int64_t order = 1; order <= highestOrder(); ++order) all.push_back(order);
    return all;
  }
  // Not each order need have a suit of each kind, so rows, tabs and the choice all ask this first.
  static bool suitExists(int64_t order, const PlaceKind& kind) {
    return bool(AnyanEquipSuitData.Get(key(order, kind.number, kind.pieces())));
  }

  void drawPlace(Node cell, int64_t place) {
    cell.child("Chosen").setActive(place == place_);
    drawWorn(cell.child("Icon"), place);
    cell.onPress(whileHere([=, this] {
      // Only a second press on the chosen place shows the tips, and only if a piece is worn there.
      if (const auto piece = worn(place); piece && place == place_) return showTips(*piece, {}, false);
      choose(place);
    }));
  }
  void choose(int64_t place) {
    place_ = place;
    // Must be set before unfold, which checks whether this kind has a suit in the order and
    // changes it if not.
    kind_ = kindOf(place).number;
    const auto piece = worn(place);
    // Opens the order of the worn piece or, on a bare place, that of the item that can be got for
    // it.
    unfold(ScriptCallHost::GetItemOrder(piece ? piece->m_cfg_id : obtainableItem(place)));
    constexpr int64_t inView = 5;
    const int64_t unfolded = std::ranges::count_if(
        kinds, [this](const PlaceKind& each) { return suitExists(order_, each); });  // rows that it adds
    // The number of rows that can be scrolled out of view. With 15 orders and 3 unfolded kinds it
    // is 15 + 3 - 5 = 13: order 1 scrolls to 0, order 7 to 6/13, and order 15 is held at 13/13.
    const int64_t last = highestOrder() + unfolded - inView;
    // If all rows fit there is nothing to scroll, and the check also keeps the division from
    // having 0 below.
    if (last > 0) child("Orders").scrollTo(double(std::min(order_ - 1, last)) / double(last));
  }
  // Unfolds an order. If the chosen kind has no suit in it, another kind is chosen.
  void unfold(int64_t order) {
    // An item without a usable order still ends on one that is listed.
    order_ = std::clamp<int64_t>(order, 1, highestOrder());
    if (!suitExists(order_, kind()))
      for (const PlaceKind& other : kinds)
        if (suitExists(order_, other)) {
          kind_ = other.number;
          // The place chosen before belongs to another kind, so none is marked any more.
          place_ = 0;
          break;
        }
    redraw();
  }
  void drawOrder(Node row, int64_t order) {
    const bool isChosen = order == order_;
    row.child("Name").setText(phrase("FLMZText037", order));
    row.child("Arrow").setRotation({isChosen ? 180. : 0., 0, 0});  // up while its kinds are listed below it
    row.child("Btn").onPress(whileHere([=, this] { unfold(order); }));
    for (const PlaceKind& each : kinds) {
      Node tab = row.child(str("Kind", each.number));
      // Only the unfolded order lists its kinds, and of these only the ones that have a suit.
      tab.setActive(isChosen && suitExists(order, each));
      tab.child("Name").setText(kindName(each.number) + phrase("FLMZText009"));
      tab.child("Chosen").setActive(each.number == kind_);
      // The number is copied, as the handler runs long after the loop is over.
      tab.onPress(whileHere([this, number = each.number] {
        kind_ = number;
        redraw();
      }));
    }
  }

  int64_t place_ = 0, order_ = 1, kind_ = 1;

 public:
  // Begins with the first place that has a piece, or with place 1 if nothing is worn. choose then
  // settles kind and order and draws the screen.
  void Show(const Callback<>& back) {
    comesBackTo(back);
    int64_t first = 1;
    while (first <= places && !worn(first)) ++first;
    choose(first > places ? 1 : first);
  }
};

}  // namespace

SCREEN(DarkFlameMainPanel, Panel)
SCREEN(DarkFlameSuitPanel, SuitPanel)

}  // namespace layer
