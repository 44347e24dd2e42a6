/*
 * Answers the shared screens' questions about gods: which model to place, what a level or star has
 * changed, how many stars to draw, and which items to offer for use. Two static objects carry the
 * answers. `kind` hands the model, change, star and card functions to the shared growth code, and
 * `offers` holds one usefulness test per sort of item. The functions work from config rows and
 * from the records they are given, and the item tests rest on nextRaise, so an offer follows the
 * same rules as the gods' own screens.
 */
#include "config/columns.h"
#include "core/textAndNumbers.h"
#include "features/gods/DragonGodManager.h"
#include "features/gods/DragonGodManagerPrivate.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/growth/Growable.h"
#include "shared/items/PushedKind.h"

namespace layer {

// What shared screens have to know about gods: how one looks, what a level or star has changed, and which
// items are for them.

namespace DragonGodManager {

static constexpr Pattern::Kind gear = Pattern::dragonGear;
// Compares by order, so a type numbered above godScroll gets the gear shower too; keep that in
// mind when adding a type. Both results outlive the call, which openCard needs because it keeps
// the address in its screen.
const CommonUI::ModelShower& showerOf(int64_t id) {
  static constexpr CommonUI::ModelShower showGear{"ShowPatternModel", gear};
  return typeOf(id) >= godScroll ? showGear : CommonUI::ShowDragonModel;
}

namespace {

using GrowthShowcaseManager::GrownSubject;
using Line = GrowthInWords::Line;

Pattern dragon(int64_t id, double scale) {
  return {.kind = Pattern::dragon, .configId = id, .scale = scale, .ownPlace = true, .isActive = true};
}

// The screen for a new skill shows a simpler model of the god.
PlacedModel learningModel(const DragonBaseNewRow& row) {
  return {
      .what = {.configId = row.Mode2},
      .position = Vector3(-80, -230, 0),
      .rotation = Vector3(0, 180, 0),
      .scale = 200,
      .clip = {}};
}
// Main and second gods are drawn as the whole god, turned sideways, while equipment and scrolls
// show the model from Mode1. Another type gives no model, so the caller has to cope with an empty
// result.
std::optional<PlacedModel> skillRaisingModel(const DragonBaseNewRow& row) {
  switch (typeOf(row.ID)) {
    case mainGod:
    case secondGod:
      return PlacedModel{
          .what = dragon(row.ID, 0.6),
          .position = Vector3(0, -210, 0),
          .rotation = Vector3(0, 135, 0),
          .sound = row.ShowSound};
    case godEquipment: return PlacedModel{.what = {.configId = row.Mode1}, .clip = {}};
    case godScroll:
      return PlacedModel{
          .what = {.configId = row.Mode1},
          .position = Vector3(0, -182, 0),
          .clip = "show",
          .sound = row.ShowSound};
    default: return {};
  }
}
// An id without a config row gives no model. The two skill moments have poses of their own;
// whatever other moment is asked for falls through to the pose of the star screen.
std::optional<PlacedModel> modelOf(int64_t id, Growable::Moment moment) {
  auto row = DragonBaseNewData.Get(id);
  if (!row) return {};
  if (moment == Growable::learns) return learningModel(*row);
  if (moment == Growable::raisesSkill) return skillRaisingModel(*row);
  return PlacedModel{
      .what = dragon(id, row->StarUIScale),
      .position = starPosition(*row),
      .rotation = starRotation(*row),
      .sound = row->ShowSound};
}

// Builds the text for one rise from the states before and after it. Stars end with the share they
// add, levels with the rank reached. Without attributes now there is nothing to tell, and the
// result is empty.
GrowthInWords changesOf(const GrownSubject& arrived) {
  const GrownSubject::God &before = arrived.before, &now = arrived.now;
  if (now.attributes.empty()) return {};
  const bool isStar = arrived.change == GrowthChange::star;
  // A battle value of 0 means that none was supplied, so it is worked out from the attributes.
  auto worth = [](const GrownSubject::God& god) {
    return god.battleValue ? god.battleValue : BattleValueManager::battleValue(god.attributes);
  };
  GrowthInWords changes{.battleValue = Line::worth(worth(before), worth(now))};
  for (auto [id, value] : now.attributes) {
    const double had = before.attributes[id];
    changes.lines.push_back(
        isStar ? Line::plain(ItemDisplay::attributeName(id), std::floor(had), std::floor(value))
               : Line::attribute(id, had, value));
  }
  if (isStar) {
    // AttrIncrease counts in 1/10000, so 100 is one percent. Dividing, flooring and multiplying
    // again drops the part below a percent: 1250 becomes 12.5, then 12, then 1200.
    auto increase = [&](int64_t star) {  // in whole percents
      auto row = DragonStarNewData.Get(key(arrived.record.m_cfgId, star));
      return std::floor(double(row.orEmpty().AttrIncrease) / 100) * 100;
    };
    // The record already holds the new star, so the share before the rise is found one star lower.
    const int64_t star = arrived.record.m_starLv;
    changes.lines.push_back(
        Line::share(ScriptCallHost::phrase("Hallows_Desc75"), increase(star - 1), increase(star)));
    return changes;
  }
  // A rank that wasn't supplied is looked up by the level of the record. If that gives none
  // either, the whole result is dropped, with the attribute lines gathered above.
  int64_t rank = now.rank;
  if (!rank) rank = DragonLevelNewData.Get(arrived.record.m_level).orEmpty().ShowStairs;
  if (!rank) return {};
  // Without an earlier rank the one just below is assumed: rank 4 is then shown as a rise from 3
  // to 4.
  changes.setRanks(before.rank ? before.rank : rank - 1, rank);
  return changes;
}

Growable::Stars starsOf(const GrowthRecord& record) {
  // A god gets nine stars, and another nine once it is reborn. Kind 2 of a condition asks for stars.
  constexpr int64_t untilReborn = 9, stars = 2;
  const int64_t star = record.m_starLv;
  // After rebirth the count starts again: star 12 is shown as 3 of 9.
  if (record.m_is_rein) return {star - untilReborn, untilReborn};
  // Without a condition on stars the god's present star is also the full number, so a god with 5
  // stars shows 5 of 5.
  int64_t all = star;
  for (const auto& [group, kind, least] :
       rowsOf<3>(ReelReincarnationData.Get(record.m_cfgId).orEmpty().Condition))
    if (kind == stars) all = least;  // the last such condition counts
  return {star, all};
}

// Cards for gods: using one raises the star. A god's first star has the number 0.
CardTarget targetOf(int64_t id) {
  // A star's row holds the price of the star after it, so the cost of reaching star 3 is read from
  // row 2.
  return {
      .stars = owned(id).orEmpty().m_star,
      .costOf = [id](int64_t star) { return DragonStarNewData.Get(key(id, star - 1)).orEmpty().NeedItem; },
      .worth = DragonBaseNewData.Get(id).orEmpty().Recount};
}

// Looks at the god that the item would give. If the player lacks that god there is no offer;
// otherwise the offer lists the goods from Recount, the same column that sets a card's worth in
// targetOf.
std::optional<Growable::DuplicateOffer> duplicateOffer(int64_t itemId) {
  const int64_t id = ScriptCallHost::GetItemUseParam1(itemId);
  if (!ownsGod(id)) return {};
  Growable::DuplicateOffer again;
  addGoods(again.gives, DragonBaseNewData.Get(id).orEmpty().Recount);
  return again;
}

// The numbers in items, givers and rewards must agree with the config tables. Types 34 to 39 are
// drawn as gear, and the last two of them are marked as figures themselves.
const Growable kind{
    {.number = WhatGrows::Dragon,
     .figure = Pattern::dragon,
     .items =
         {{.type = 32},
          {.type = 33},
          {.type = 34, .figure = gear},
          {.type = 35, .figure = gear},
          {.type = 36, .figure = gear},
          {.type = 37, .figure = gear},
          {.type = 38, .figure = gear, .isFigure = true},
          {.type = 39, .figure = gear, .isFigure = true}},
     .model = modelOf,
     .changes = changesOf,
     .stars = starsOf,
     .reincarnationAttributes = [](int64_t id) { return ReelReincarnationData.Get(id).orEmpty().AttrAdd; },
     .cards = 67,
     .cardTarget = targetOf,
     .open = [](int64_t id, int64_t,
                Callback<> back) { openGods(typeOf(id), starsTab, id, std::move(back)); },
     .givers = {40, 41, 42},
     .insteadOfSecond = duplicateOffer,
     .rewards = {4, 5, 6},
     .rewarded =
         [](int64_t reward, int64_t id, int64_t pieces, Callback<>) {
           // Reward 6 opens the equipment card; 4 and 5 open the card of a god. The pieces go to
           // openCard as its count, which adds the text about a repeated god when it is above 0.
           constexpr int64_t ofGear = 6;
           openCard(id, reward == ofGear ? equipmentCard : godCard, 0, pieces);
         },
     .firstShare = 509,
     .lastShare = 510,
     .shares = [](int64_t id, double) { return attributesBehind(id); }}};

// Items that the game offers to use as soon as the player gets them.

using Item = PushedKind::Item;
const ItemRow& rowOf(const Item& item) { return ItemData.Get(item.m_cfg_id).orEmpty(); }

// False for a god that the player owns and also for one that find doesn't know, so a false answer
// doesn't prove ownership.
bool isGodMissing(const Item& item) {
  auto god = find(rowOf(item).UseParam2);
  return god && !god->owned;
}
// The item serves two steps: it wakes a god that is owned, and activates one that is missing.
// Activation counts if the god is won by items or is equipment, and if nextRaise finds the step
// possible.
bool canWake(const Item& item) {
  const int64_t god = rowOf(item).UseParam2;
  if (!isGodMissing(item)) return nextRaise(Step::awaken, god).can();
  const auto& row = DragonBaseNewData.Get(god).orEmpty();
  // Gods that are won by pieces or in a dungeon take more than this item.
  return (row.Activation == byItems || row.Type == godEquipment) && nextRaise(Step::activate, god).can();
}
// The first entry asks for a missing god, so it covers activation alone. The equipment and scroll
// entries call canWake without that test and therefore also offer items for awakening an owned
// one.
const PushedKind offers[]{
    {{.type = PushedKind::PushType::Dragon,
      .functionId = gate.functionId,
      .itemTypes = {33, 35},
      .isUseful =
          [](const Item& item) { return rowOf(item).UseType && isGodMissing(item) && canWake(item); }}},
    {{.type = PushedKind::PushType::DragonEquip,
      .functionId = equipmentGate.functionId,
      .itemTypes = {37},
      .isUseful = [](const Item& item) { return rowOf(item).UseType && canWake(item); }}},
    {{.type = PushedKind::PushType::DragonArtifact,
      .itemTypes = {41},
      .isUseful =
          [](const Item& item) {
            // Doesn't go through nextRaise: the row has to ask for the offer, the bag has to hold
            // the item still, and the god has to be missing.
            return rowOf(item).FastPush > 0 && ItemBags::countOf(item.m_cfg_id) > 0 && isGodMissing(item);
          }}},
    {{.type = PushedKind::PushType::DragonScroll,
      .functionId = equipmentGate.functionId,
      .itemTypes = {39},
      .isUseful = canWake}}};

}  // namespace
}  // namespace DragonGodManager
}  // namespace layer
