/*
 * Tells the shared screens how to name, draw, grow and open holy relics and their sprite. The
 * objects at namespace scope hand tables of callbacks to that shared code, which asks through them
 * later. Names, models and costs come from the config tables, while whatever concerns the player
 * goes through the functions of HolyManager.h and so comes back empty. The callbacks therefore
 * have to cope with an empty relic or sprite, which they do with orEmpty or a check before the
 * lookup.
 */
#include "features/holies/HolyManager.h"

#include "config/ItemType.h"
#include "core/EventHandler.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/HolyManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/growth/Growable.h"
#include "shared/growth/Growth/SkillSlots.h"
#include "shared/guides/StrengthHint.h"
#include "shared/items/PushedKind.h"
#include "shared/items/UseItemJump.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/gates.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer::HolyManager {
namespace {

using Line = GrowthInWords::Line;

// An id without a row still gives a model of the right kind and id, with the default place, turn
// and size.
PlacedModel modelOf(int64_t id, Growable::Moment) {
  PlacedModel relic{.what = {.kind = Pattern::holy, .configId = id}};
  if (auto row = HallowsBaseNewData.Get(id)) {
    relic.position = starPosition(*row);
    relic.rotation = starRotation(*row);
    relic.scale = row->StarModelScale;
  }
  return relic;
}

// What the player reads when a relic has got a star.
GrowthInWords changesOf(const GrowthShowcaseManager::GrownSubject& arrived) {
  // Limits the attribute lines, not the whole list. The share line is already in `lines`, so with
  // five attributes the loop adds three, finds four lines and stops; isLong is set when there were
  // more than three before.
  constexpr int64_t most = 3;
  const int64_t id = arrived.record.m_cfgId;
  // `before` is a copy with one star less, so both sides of the comparison come from the same
  // relic and differ in nothing but the star.
  HolyRelic now = ownedRelic(id).orEmpty(), before = now;
  --before.m_star;
  auto increase = [&](const HolyRelic& relic) {
    return double(HallowsStarNewData.Get(key(id, relic.m_star)).orEmpty().AttrIncrease);
  };
  PropertyList had = starAttributes(before), has = starAttributes(now);
  GrowthInWords changes{
      .lines = {Line::share(ScriptCallHost::phrase("基础属性"), increase(before), increase(now))},
      .battleValue = Line::worth(had, has),
      .isLong = had.size() > most};
  for (auto [attribute, value] : has) {
    if (changes.lines.size() > most) break;
    Line line = Line::plain(ItemDisplay::attributeName(attribute), had[attribute], value);
    // Rounded up, so a rise from 100 to 112.3 reads (+13), and a small fraction doesn't read as no
    // gain.
    line.gain = str("(+", math::ceil(value - had[attribute]), ")");
    changes.lines.push_back(line);
  }
  return changes;
}

// Gathers the present growth of a relic and the lookups that give the price of further growth. The
// level tables go by element rather than by relic, so relics of one element share their experience
// needs and level bands.
CardTarget targetOf(int64_t id) {
  auto owned = ownedRelic(id);
  const HolyRelic& relic = owned.orEmpty();
  const int64_t element = HallowsBaseNewData.Get(id).orEmpty().Element;
  // An empty relic has one star by default, so the stars of one that isn't owned are set to 0
  // here. The lookups capture the element and the id by value, as they are called after this
  // function has returned.
  CardTarget target{
      .level = relic.m_holy_lv,
      .exp = relic.m_holy_exp,
      .breakLevel = relic.m_break_lv,
      .stars = owned ? relic.m_star : 0,
      .expOf = [=](int64_t level) { return HallowsLevelNewData.Get(key(level, element)).orEmpty().Exp; },
      .expIn = [](int64_t item) { return HallowsExpItemNewData.Get(item).orEmpty().Exp; },
      .costOf = [id](int64_t star) { return HallowsStarNewData.Get(key(id, star)).orEmpty().NeedItem; }};
  for (const auto& row : HallowsBreakNewData.rows())
    if (row.Element == element) target.bands.push_back({row.Lv, row.MaxLv, row.NeedItem});
  return target;
}

// The relics' sprite

List<Growable::Place> placesOfSprite() {
  List<Growable::Place> places;
  auto sprite = chosenSprite();
  // Without a chosen sprite this list is empty, so the loop body, which reads through `sprite`,
  // isn't entered.
  for (const auto& place : sprite.orEmpty().places) {
    // The table counts places from 1. The size is read before the place is added, so the first one
    // looks up 1, the second 2.
    const auto& row = HallowsSkillOpenNewData.Get(key(places.size() + 1, sprite->m_type)).orEmpty();
    places.push_back(
        {.isOpen = place.isOpen,
         .type = place.skillType,
         .skill = place.skillId,
         .level = place.skillLevel,
         .whenOpens = openingText({.NeedWay = row.NeedWay, .NeedPetLv = row.MountLv})});
  }
  return places;
}

// The setup names lie three above the index: index 2 reads SoulModel5 and stands at -180 with
// scale 250, index 4 reads SoulModel7 and stands at -190 with scale 200. Index 1 is large too, but
// stands at -185.
PlacedModel spriteThatLearns(int64_t index, Growable::Moment) {
  const bool isLarge = index >= 1 && index <= 3;
  const double height = index == 1 ? -185 : isLarge ? -180 : -190;
  return {
      .what = {.configId = ScriptCallHost::GetGlobalSetupParam(str("SoulModel", index + 3))},
      .position = Vector3(0, height, 0),
      .scale = isLarge ? 250 : 200};
}

const Growable relics{
    {.number = WhatGrows::Holy,
     .name = [](int64_t id) { return HallowsBaseNewData.Get(id).orEmpty().Name; },
     .figure = Pattern::holy,
     .items = {{.type = 30}, {.type = ItemType::holyFragment, .isPiece = true}},
     .rarity =
         [](int64_t id) {
           // An unknown id gives no rarity at all, which callers can tell from a real rarity of 0.
           auto row = HallowsBaseNewData.Get(id);
           return row ? std::optional(row->RareType) : std::nullopt;
         },
     .element =
         [](int64_t id) {
           // The table's elements lie one above those handed out here, so Element 3 is told as 2.
           auto row = HallowsBaseNewData.Get(id);
           return row ? std::optional(row->Element - 1) : std::nullopt;
         },
     .model = modelOf,
     .changes = changesOf,
     .placeOpened = "恭喜你解锁了新的被动技技能槽，可以装备更多的被动技能",
     .places = placesOfSprite,
     .spirit =
         [] {
           // With no sprite chosen, the index is 0 and the place is SoulModelPosition3.
           const HolySprite& sprite = chosenSprite().orEmpty();
           return placedModel(sprite.modelId, str("SoulModelPosition", 3 + sprite.index));
         },
     .cards = 63,
     .cardTarget = targetOf,
     .open = openRelic,
     .givers = {43},
     .insteadOfSecond = [](int64_t itemId) -> std::optional<Growable::DuplicateOffer> {
       // The item's first use parameter is the relic that it gives. If that relic is already
       // active, the offer holds the goods of its row for star 0; otherwise there is no offer.
       const int64_t id = ScriptCallHost::GetItemUseParam1(itemId);
       if (!isRelicActive(id)) return {};
       Growable::DuplicateOffer again;
       addGoods(again.gives, HallowsStarNewData.Get(key(id, 0)).orEmpty().NeedItem);
       return again;
     },
     .rewards = {7},
     .firstShare = 505,
     .lastShare = 508,
     .shares = attributesOfShare}};
const Growable sprites{{.number = WhatGrows::HolySoul, .model = spriteThatLearns}};

constexpr Gate gate{.functionId = 157, .switchId = 147};

// `kind` is copied into the callback, which asks anew at each call, so the hint follows the
// present state.
StrengthHint::Cause redPointCause(int64_t id, int64_t kind) {
  return {id, [=] { return isRed(kind); }};
}
const StrengthHint hint{
    {.group = 7,
     .functionId = gate.functionId,
     .causes = {
         redPointCause(21, 1), redPointCause(22, 2), redPointCause(23, 3), redPointCause(24, 4),
         redPointCause(55, 5)}}};

const PushedKind pieces{
    {.type = PushedKind::PushType::Holy,
     .functionId = gate.functionId,
     .switchId = gate.switchId,
     .itemTypes = {ItemType::holyFragment},
     .isUseful =
         [](const PushedKind::Item& item) {
           // A fragment counts as useful when its use type is this one and the relic in its second
           // use parameter can be activated. An item without a row fails the first test.
           constexpr int64_t piece = 26;
           const ItemRow& row = ItemData.Get(item.m_cfg_id).orEmpty();
           return row.UseType == piece && canActivate(row.UseParam2);
         },
     .place = PushedKind::eachStack}};

// Pieces of relics and food for them. Using one in the bag would lead to the relics' screen.
const UseItemJump::UsedHere items{
    5, gate.functionId,
    [](const UseItemJump::Use& use) {
      // Fragments are known by their item type, food by what using it does, hence the two
      // different tests.
      constexpr int64_t food[] = {78, 79, 80, 83};
      return use.item.ItemType == ItemType::holyFragment ||
             std::ranges::any_of(food, [&](int64_t type) { return use.isUsableOfType(type); });
    },
    [](const UseItemJump::Use&) { UIJumpManager::refuseJump("no screen of holy relics"); }};

const EventHandler vip{ServerValueManager::vipRisen, [] { refreshDot(7); }};

}  // namespace
}  // namespace layer::HolyManager
