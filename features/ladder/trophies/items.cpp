#include "features/ladder/trophies/LadderTrophyManagerPrivate.h"

#include <map>

#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "host/Texts.h"
#include "shared/gains/ItemCard.h"
#include "shared/growth/Growable.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {

using ScriptCallHost::phrase;

// Items that give or raise a trophy, and the card that then shows it.
namespace LadderTrophyManager {
namespace {

struct Cards {
  std::map<int64_t, Trophy> celebrated;  // trophies as they were when they last deserved a card
  int64_t usedItemOf = 0;                // the trophy whose grade the item being used raises
};
AccountState<Cards> cards;

// The player sees the trophy for the first time, or an item has raised it.
bool deservesCard(const Trophy& now) {
  const auto last = lookUp(cards->celebrated, now.cup);
  if (!last) return true;
  return now.grade > last->grade && (now.stage > last->stage || cards->usedItemOf == now.cup);
}

}  // namespace

void celebrate(const Trophy& now) {
  if (deservesCard(now)) {
    cards->celebrated[now.cup] = now;
    if (CommonUI::isScreenSeen("NewMainMenuPanel")) ItemCard::openGrownCard(WhatGrows::Trophy, now.cup);
  }
  if (cards->usedItemOf == now.cup) cards->usedItemOf = 0;
}

namespace {

// An item gives a trophy with a stage and a grade. If the player's own has reached either of them, they get
// something else for the item. If the item's stage is 1, only the grade counts.
std::optional<Growable::DuplicateOffer> duplicateOffer(int64_t itemId) {
  const Trophy item = trophyOfItem(itemId);
  const auto has = owned(item.cup);
  if (!has) return {};
  if (item.grade > has->m_chara && (item.stage > has->m_stage || item.stage == 1)) {
    if (item.stage == 1) cards->usedItemOf = item.cup;
    return {};
  }

  const Trophy own = trophy(item.cup);
  Growable::DuplicateOffer again{.asks = phrase("Hjsx_text6", colouredName(own))};
  if (item.stage <= own.stage)
    addGoods(again.gives, LMatch1v1CupData.Get(key(item.cup, item.stage)).orEmpty().Return);
  if (item.grade <= own.grade) addGoods(again.gives, gradeRow(item.cup, item.grade).Return);
  return again;
}

const Growable trophies{
    {.number = WhatGrows::Trophy,
     .name = [](int64_t cup) { return nameOf(trophy(cup)); },
     .figure = Pattern::model,
     .modelId = [](int64_t cup) { return LMatch1v1CupModelData.Get(cup).orEmpty().ModelID; },
     .givers = {79},
     .insteadOfSecond = duplicateOffer,
     .rewards = {8}}};

}  // namespace
}  // namespace LadderTrophyManager
}  // namespace layer
