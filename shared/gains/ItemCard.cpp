/*
 * Fills in a Card for each sort of gain and has it opened in its turn among the popups. The
 * functions that show cards differ in popup kind, chain and card contents, but they meet in
 * queueCard(), which also decides what happens to a card that is dropped.
 */
#include "shared/gains/ItemCard.h"

#include "core/Module.h"
#include "core/print.h"
#include "shared/models/Models.h"
#include "shared/notices/PopupCloseManager.h"
#include "shared/notices/PopupManager.h"

namespace layer {
namespace ItemCard {
namespace {

void queueCard(PopupManager::PopupKind type, const Screen<Card>& screen, Card card) {
  // `closed` is copied here because the next lambda moves the whole card away; in the other order
  // this one would get a moved-from callback.
  auto dropped = [closed = card.closed](PopupManager::DropReason why) {
    // Whoever awaits the card's end is told here, since a dropped card has no panel that could do
    // it. For other reasons `closed` isn't called.
    if (why == PopupManager::DropReason::behindCard) closed();
  };
  auto open = [screen, card = std::move(card)] {
    screen.Open(card);
    PopupManager::makeOthersWaitFor(screen.name);
  };
  PopupManager::openInTurn(type, std::move(open), std::move(dropped));
}

constexpr int64_t listChain = Chains::itemCardScreens + 10;

}  // namespace

static void openCard(
    int64_t itemId, Callback<> closed, int64_t quality, std::optional<int64_t> star, int64_t count,
    std::optional<int64_t> oldStar) {
  // A missing star counts as 1, and the panel shows no stars for 1.
  queueCard(
      PopupManager::gainedCard, ItemCardPanel.onChain(1700).onLayer(1),
      {.id = itemId,
       .count = count,
       .quality = quality,
       .star = star.value_or(1),
       .oldStar = oldStar.value_or(1),
       .closed = std::move(closed)});
}
static void openGainCard(
    int64_t itemId, int64_t quality, std::optional<int64_t> star, int64_t count,
    std::optional<int64_t> oldStar) {
  // The film is the card's `closed` callback, so it plays once the player has dismissed the card,
  // and PopupCloseManager::runCallback is handed on for the film's own end.
  auto showFilm = [itemId] {
    printWarning(str("检测播放动画:", itemId));
    CommonUI::playItemFilm(itemId, 1, PopupCloseManager::runCallback);
  };
  openCard(itemId, showFilm, quality, star, count, oldStar);
}
static void openCards(const Value& itemIds) {
  Card card{.kind = Card::items};
  for (const Value& id : itemIds.list()) card.ids.push_back(id.whole());
  queueCard(PopupManager::gainedItems, ItemCardPanel.onChain(listChain).onLayer(1), std::move(card));
}
void openGrownCard(WhatGrows kind, int64_t id) {
  queueCard(PopupManager::gainedItems, ItemCardPanel, {.kind = Card::grown, .id = id, .whatGrows = kind});
}
void openCloakCard(int64_t itemId, const Pattern& figure, Callback<> closed) {
  queueCard(
      PopupManager::gainedItems, ItemCardPanel.onChain(listChain).onLayer(1),
      {.kind = Card::cloak, .id = itemId, .closed = std::move(closed), .figure = figure});
}

Color qualityColor(int64_t quality) {
  switch (quality) {
    case 1: return {0, 1, 0};
    case 2: return Color::rgb(0, 150, 255);
    case 3: return Color::rgb(192, 57, 255);
    case 4: return Color::rgb(255, 162, 0);
    case 5: return Color::rgb(255, 0, 168);
    default: return {};
  }
}

}  // namespace ItemCard

MODULE("manager/ItemCard", ItemCard, openCard, openGainCard, openCards)

}  // namespace layer
