/*
 * Draws the suits and the forging of the chosen place, and sends the player's decisions on it. The
 * controls are bound to functions that read the place and the manager's records when they are
 * called, so the page keeps no copy of the values. Whether a choice waits decides the mode:
 * without one, the lines show possible ranges and the forge button; with one, they show new values
 * and the buttons to take or refuse them. The buttons end in requestForge, and the outcome arrives
 * through the manager's state.
 */
#include "features/darkflame/ForgePage.h"

#include "config/columns.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/restingButtons.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Names.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace DarkFlameManager;
using ScriptCallHost::phrase;

namespace {

// Remembered separately for taking and keeping, so turning off one question leaves the other.
AccountState<std::set<Forge>> skippedQuestions;

const AnyanEquipWashRow& row(const LinePiece& piece) {
  return AnyanEquipWashData.Get(key(piece.m_part, piece.m_order)).orEmpty();
}

}  // namespace

Controls ForgePage::controls() {
  // Both tests ask for place() on each call instead of capturing it, because the player can choose
  // another place while the page is open.
  auto isWorn = [] { return bool(worn(place())); };
  auto waits = [] { return choiceWaits(place()); };
  return {
      {"Suits", copies(
                    "Suit", [] { return kinds; }, &ForgePage::drawSuit)},
      {"SuitTitle", says([] { return std::string(trimmed(ScriptCallHost::phrase("FLMZText009"))); })},
      {"None", label("FLMZText008"), showsWhile(std::not_fn(isWorn))},
      {"Forge", showsWhile(isWorn)},
      {"Forge/Title", label("FLMZText010")},
      {"Forge/Name", says([] { return ItemDisplay::itemName(piece().m_cfg_id); })},
      {"Forge/Icon", itemCells([] {
         ItemCellData cell = cellOf(piece());
         cell.m_bind = 0;  // hides the lock, which says nothing about a worn piece
         return List<ItemCellData>{cell};
       })},
      {"Forge/AttributeTitle", label("FLMZText011")},
      {"Forge/Attributes", copies("Forge/Attribute", &ForgePage::lines, &ForgePage::drawLine)},
      {"Forge/Progress", says(&ForgePage::progress)},
      {"Forge/CostTitle", label("FLMZText012")},
      {"Forge/Costs", itemCells([] {
         List<ItemCellData> cells;
         // Shows the held amount against the needed one, such as 30/50; the flag is true when too
         // little is held.
         for (const Cost& cost : nextForge(place()).costs)
           cells.push_back(
               {.m_itemId = cost.item,
                .countText = CommonNotice::redOrGreen(
                    str(ScriptCallHost::GetNumberString(cost.held()), "/", cost.count), !cost.enough())});
         return cells;
       })},
      {"Forge/Btn_Forge/Text", label("FLMZText010")},
      {"Forge/Btn_Forge", press(&ForgePage::askToForge), showsOnceRead(std::not_fn(waits)),
       redPoint([] { return forgeIsRed(place()); })},
      {"Forge/Btn_Replace/Text", label("FLMZText013")},
      {"Forge/Btn_Replace", press([this] { choose(Forge::takeNew); }), showsOnceRead(waits),
       redPoint(&ForgePage::rises)},
      {"Forge/Btn_Hold/Text", label("FLMZText014")},
      {"Forge/Btn_Hold", press([this] { choose(Forge::keepOld); }), showsOnceRead(waits),
       redPoint([this] { return !rises(); })},
  };
}

void ForgePage::drawSuit(Node node, const PlaceKind& kind) {
  // The qualification is needed: the local variable `suit` already hides the function of that name
  // here.
  const Suit suit = DarkFlameManager::suit(kind);
  // With no piece worn the order is 0, so the preview takes the order of the item obtainable for
  // the kind's first place, which is place 7 for kind 2.
  const int64_t order =
      suit.order > 0 ? suit.order : ScriptCallHost::GetItemOrder(obtainableItem(kind.first));
  const auto& colour = suit.isActive ? Markup::inGreen : Markup::inDarkGrey;
  node.child("Title").setText(colour(str(suitName(order, kind), " (", suit.count, "/", kind.pieces(), ")")));
  node.child("Lit").setActive(suit.isActive);
  node.child("Shade").setActive(!suit.isActive);
  Node lines = node.child("Lines"), line = lines.child("Line");
  // This line is only the pattern for the copies, so it is hidden itself.
  line.setActive(false);
  copyForEach(lines, line, suitAttributes(order, kind), [&](Node row, const List<int64_t>& attribute) {
    const auto [id, value] = columns<2>(attribute);
    row.child("Name").setText(colour(ItemDisplay::attributeName(id)));
    row.child("Value").setText(colour(Prefabs::attributeValueText(id, value)));
  });
}

// While a choice waits, the lines come from the values the server sent; otherwise they come from
// the table row for the worn piece, with the range that forging can reach. Only the first case
// sets `came`, which drawLine and rises use to tell the two apart.
List<ForgePage::Line> ForgePage::lines() const {
  const auto& values = forged(place());
  auto now = [&](int64_t attribute) {
    const auto found = lookUp(values.m_forge, attribute, &msg::ForgeAttr::m_key);
    // An attribute that the place hasn't been forged with yet counts as 0, so a positive new value
    // appears as a rise.
    return found ? found->m_value : 0;
  };
  List<Line> lines;
  if (choiceWaits(place()))
    for (const auto& came : values.m_forge_cache)
      lines.push_back({.attribute = came.m_key, .now = now(came.m_key), .came = came.m_value});
  else
    for (const auto& [attribute, least, most] : rowsOf<3>(row(piece()).WaskAttriShow))
      lines.push_back(
          {.attribute = attribute,
           .now = now(attribute),
           .range =
               str("(", Prefabs::attributeValueText(attribute, least), "-",
                   Prefabs::attributeValueText(attribute, most), ")"),
           .came = {}});
  return lines;
}
void ForgePage::drawLine(Node node, const Line& line) const {
  // Without a new value this falls back to the present one, so neither arrow shows. With 120 now
  // and 150 new, Up shows and the text is the whole new value with a plus, not the difference of
  // 30.
  const int64_t came = line.came.value_or(line.now);
  node.child("Name").setText(ItemDisplay::attributeName(line.attribute));
  node.child("Now").setText(forgedText(place(), piece().m_order, line.attribute, line.now));
  node.child("Range").setText(line.range);
  const std::string gain = "+" + Prefabs::attributeValueText(line.attribute, came);
  node.child("New").setText(line.came ? CommonNotice::redOrGreen(gain, came < line.now) : std::string());
  node.child("Up").setActive(came > line.now);
  node.child("Down").setActive(came < line.now);
}
// One higher value is enough, even if others fall: from 100 and 80 to 110 and 20 is true. This
// moves the red point between the replace and hold buttons.
bool ForgePage::rises() const {
  return std::ranges::any_of(lines(), [](const Line& line) { return line.came && *line.came > line.now; });
}

std::string ForgePage::progress() const {
  const int64_t type = kindOf(place()).master();
  const auto& mine = master(type);
  // The limit is read from the row of level 1, whatever level the master has.
  const int64_t most = AnyanEquipWashAwardData.Get(key(type, 1)).orEmpty().LevelLimit;
  const bool isFull = mine.m_level >= most;
  // Below the limit this is the need of the next level: at level 3 of 10, row 4 is read. At the
  // limit there is no next row, so the last one is used and its need is shown as fully met.
  const int64_t needed =
      AnyanEquipWashAwardData.Get(key(type, isFull ? most : mine.m_level + 1)).orEmpty().WaskNum;
  return str(
      phrase(str("FLMZText06", 5 + type)), " ", phrase("FLMZText029", isFull ? needed : mine.m_times, needed),
      "\n", isFull ? Markup::inGreen(phrase("FLMZText028")) : phrase("FLMZText027"));
}

// The first cost that falls short opens the ways to get that item, and nothing is sent. An empty
// place has to be stopped by `allowed`, since the loop may find no costs there.
void ForgePage::askToForge() {
  const Raise next = nextForge(place());
  for (const Cost& cost : next.costs)
    if (!cost.enough()) return ItemWayManager::show(cost.item, visit.way);
  if (next.allowed) requestForge(place(), Forge::forge);
}

void ForgePage::choose(Forge action) {
  // The place is fixed when the button is pressed, so choosing another one while the question is
  // open doesn't redirect the request. The page itself isn't captured.
  auto go = [action, at = place()] { requestForge(at, action); };
  if (skippedQuestions->contains(action)) return go();
  CommonNotice::confirm(
      {.title = phrase("FLMZText061"),
       .content = phrase(action == Forge::takeNew ? "FLMZText062" : "FLMZText063"),
       .showsToggle = true,
       .toggleText = phrase("FLMZText064"),
       .buttons = noOrYes("CANCEL", "SURE", [=](bool no) {
         // The toggle is stored only when this callback runs, and before the request goes out;
         // from then on the same action skips the question.
         if (no) skippedQuestions->insert(action);
         go();
       })});
}

}  // namespace layer
