/*
 * Draws one Card: its name, stars, count, item cells and, for something grown or a cloak, a
 * figure. Show() may be called again while the panel is open, and then swaps card and figure. A
 * card's `closed` callback is run either by finish() or by the Show() that replaces the card.
 */
#include "host/Items.h"
#include "screens/PanelScript.h"
#include "shared/gains/ItemCard.h"
#include "shared/growth/Growable.h"
#include "shared/notices/PopupManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ItemCard::Card;

namespace {

class CardPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Background", quits(&CardPanel::finish)},
        {"Background/Text", label("CLICKBLANKCONTINUE")},
        {"Name", says(&CardPanel::name), colored([this] { return ItemCard::qualityColor(card_.quality); })},
        {"Stars", showsWhile([this] { return card_.kind == Card::item && card_.star > 1; }), says([this] {
           // From star 2 to 3 this reads "2 → 3"; with both at 3 it reads just "3".
           return card_.oldStar < card_.star ? str(card_.oldStar, " → ", card_.star) : str(card_.star);
         })},
        {"Count", says([this] { return card_.count > 1 ? str("x", card_.count) : std::string(); })},
        {"Items", itemCells([this] { return cells(); })},
    };
  }
  void finish() {
    // Taken out of card_ first, so that it can't run a second time and doesn't depend on the panel
    // after Close().
    auto closed = std::exchange(card_.closed, {});
    Close();
    closed();
    PopupManager::openNextIfFree();
  }

  std::string name() const {
    if (card_.kind == Card::grown) return Growable::of(card_.whatGrows).name(card_.id);
    return card_.kind == Card::items ? "" : ScriptCallHost::GetItemName(card_.id);
  }
  List<ItemCellData> cells() const {
    List<ItemCellData> cells;
    auto add = [&](int64_t id) { cells.push_back({.m_itemId = id, .m_noWay = true}); };
    for (int64_t id : card_.ids) add(id);
    // A card of several items has its cells from `ids` alone, and a grown one has none.
    if (card_.kind == Card::item || card_.kind == Card::cloak) add(card_.id);
    return cells;
  }

  Card card_;
  Node model_;

 public:
  void Show(const Card& card) {
    auto replaced = std::exchange(card_, card).closed;
    if (Node old = std::exchange(model_, {})) scene().releasePattern(old);
    const auto& kind = Growable::of(card.whatGrows);
    // A figure of the `model` kind needs the model's id, looked up from the card's id; other
    // figures use the card's id as it is.
    if (kind.figure && card.kind == Card::grown)
      model_ = scene().createPattern(
          {.kind = *kind.figure, .configId = kind.figure == Pattern::model ? kind.modelId(card.id) : card.id},
          child("ModelNode"));
    else if (card.kind == Card::cloak) model_ = scene().createPattern(card.figure, child("ModelNode"));
    replaced();  // this card replaces another one, whose end somebody may await
  }
};

}  // namespace

SCREEN(ItemCard::ItemCardPanel, CardPanel)

}  // namespace layer
