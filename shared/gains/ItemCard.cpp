#include "shared/gains/ItemCard.h"

#include "core/Module.h"
#include "core/print.h"
#include "shared/models/Models.h"
#include "shared/notices/PopupCloseManager.h"
#include "shared/notices/PopupManager.h"

namespace ItemCard {
namespace {

void push(PopupManager::PopType type, const Screen<Card>& screen, Card card) {
  auto dropped = [closed = card.closed](PopupManager::Dropped why) {
    if (why == PopupManager::Dropped::behindCard) closed();
  };
  auto open = [screen, card = std::move(card)] {
    screen.Open(card);
    PopupManager::othersWaitFor(screen.name);
  };
  PopupManager::PushWindow(type, std::move(open), std::move(dropped));
}

constexpr int64_t listChain = UISceneChainDef::ItemCardChain + 10;

}  // namespace

void OpenCard(const Gained& gained, Callback<> closed) {
  push(
      PopupManager::EGotAndHide, ItemCardPanel.onChain(1700).onLayer(1),
      {.id = gained.itemId,
       .count = gained.count,
       .quality = gained.quality,
       .star = gained.star,
       .oldStar = gained.oldStar,
       .closed = std::move(closed)});
}
void OpenGainCard(const Gained& gained) {
  OpenCard(gained, [id = gained.itemId] {
    print_w(str("检测播放动画:", id));
    CommonUI::ItemCinematicShow(id, 1, PopupCloseManager::CheckPopPanel);
  });
}
void OpenCards(const List<int64_t>& itemIds) {
  push(
      PopupManager::EItemGot, ItemCardPanel.onChain(listChain).onLayer(1),
      {.kind = Card::items, .ids = itemIds});
}
void openGrownCard(WhatGrows kind, int64_t id) {
  push(PopupManager::EItemGot, ItemCardPanel, {.kind = Card::grown, .id = id, .of = kind});
}
void OpenPonchoCard(int64_t itemId, const Pattern& figure, Callback<> closed) {
  push(
      PopupManager::EItemGot, ItemCardPanel.onChain(listChain).onLayer(1),
      {.kind = Card::poncho, .id = itemId, .closed = std::move(closed), .figure = figure});
}

Color GetColor(int64_t quality) {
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

MODULE("manager/ItemCard", ItemCard)
