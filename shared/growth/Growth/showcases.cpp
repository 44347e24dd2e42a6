/*
 * Turns one kind of growth into the definitions that shared screens and hints work from: what can
 * be shown and raised, what may light a strength hint, and when a piece item is worth offering.
 * The helpers at the top read the tables and the player's records, and the definitions wrap them
 * in lambdas that do the lookup when they are called, so answers follow the state of that moment.
 * These lambdas refer to the Growth object and the kind inside it, so that object must outlive the
 * definitions built from it.
 */
#include "core/anyOf.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/growth/Growth/Growth.h"

namespace layer {

// What Growable, StrengthHint and PushedKind have to know of mounts, pets and wings.

namespace {

using Line = GrowthInWords::Line;

std::optional<PlacedModel> modelOf(const Growth& growth, int64_t id) {
  auto record = growth.find(id);
  // An id without a record is taken as its own look, so a model can also be shown for something
  // the player has no record of.
  const int64_t looks = record ? growth.lookId(*record) : id;
  auto row = growth.kind.base.Get(looks);
  // No row for the look means no model at all, which callers have to expect.
  if (!row) return {};
  return PlacedModel{
      .what = {.kind = growth.kind.figure, .configId = looks, .scale = row->StarUIScale, .ownPlace = false},
      .position = starPosition(*row),
      .clip = growth.kind.clip,
      .speaks = growth.kind.speaks};
}

// What a star has changed.
GrowthInWords changesOf(const Growth& growth, const GrowthRecord& record) {
  // The speed line has a fixed place, index 3, which makes it the fourth line.
  constexpr int64_t speedAttribute = 20, speedLine = 3;
  const GrowthKind& kind = growth.kind;
  GrowthRecord before = record;
  // The record already has its new star, so the old state is a copy one star lower: a record at
  // star 3 is compared with the row of star 2. A missing row counts as an empty one.
  --before.m_starLv;
  const auto& was = kind.stars.Get(key(record.m_cfgId, before.m_starLv)).orEmpty();
  const auto& is = kind.stars.Get(key(record.m_cfgId, record.m_starLv)).orEmpty();

  GrowthInWords changes{
      .lines = {Line::share(
          ScriptCallHost::phrase("基础属性"), double(was.AttrIncrease), double(is.AttrIncrease))}};
  for (auto skill : kind.starSkills)
    changes.lines.push_back(
        {str(ScriptCallHost::phrase(skill), " Lv.", was.SkillLv), str("Lv.", is.SkillLv),
         str("(+", math::difference(is.SkillLv, was.SkillLv), ")")});
  // Old and new attributes are paired by position, not by id, so both rows have to list them in
  // the same order. One that lies past the end of the old list rises from 0.
  for (int64_t i = 0; i < is.AttrAdd.size(); ++i) {
    int64_t id = is.AttrAdd[i][0];
    // The speed text replaces the attribute's own name only if the previous star had no attributes
    // at all.
    bool isSpeed = kind.hasSpeed && id == speedAttribute && was.AttrAdd.empty();
    changes.lines.push_back(Line::plain(
        isSpeed ? ScriptCallHost::phrase("Mount_text36") : ItemDisplay::attributeName(id),
        i < was.AttrAdd.size() ? double(was.AttrAdd[i][1]) : 0, double(is.AttrAdd[i][1])));
  }
  // Empty lines fill the gap up to index 3. With the base line and one skill there are 2 lines, so
  // 2 empty ones are added and the last becomes the speed line. A line that already stands at
  // index 3 is replaced.
  if (kind.hasSpeed) {
    while (changes.lines.size() <= speedLine) changes.lines.push_back({});
    changes.lines[speedLine] = Line::plain(ScriptCallHost::phrase("Mount_text36"), was.Speed, is.Speed);
  }
  changes.battleValue =
      Line::worth(growth.attributes(GrowthStep::star, before), growth.attributes(GrowthStep::star, record));
  return changes;
}

List<Growable::Place> placesOf(const Growth& growth) {
  List<Growable::Place> places;
  for (const SkillSlot& slot : growth.slots.all()) {
    Growable::Place place{
        .isShown = growth.slots.isShown(slot.m_pos),
        .isOpen = slot.m_isOpen,
        .skill = slot.m_skillId,
        .whenOpens = growth.slots.whenOpens(slot.m_pos)};
    // A place whose owner has no record, or that holds no skill, keeps the default type and level.
    if (auto record = growth.find(slot.owner); record && place.skill) {
      // Kinds with grades read type, skill and level from the owner's present awakening, which
      // overrides the skill id stored in the slot. The others keep the stored skill and take only
      // its level from the star row.
      if (growth.kind.grades) {
        SkillOffer offer = growth.awakenedSkill(*record);
        place.type = offer.type;
        place.skill = offer.skill;
        place.level = offer.level;
      } else {
        place.level = growth.kind.stars.Get(key(record->m_cfgId, record->m_starLv)).orEmpty().SkillLv;
      }
    }
    places.push_back(place);
  }
  return places;
}

// The numbers are copied from the record, but the three callbacks run after this returns. They
// refer to the tables in growth.kind, and costOf copies id because the parameter is gone by then.
CardTarget targetOf(const Growth& growth, int64_t id) {
  const GrowthRecord& record = growth.find(id).orEmpty();
  const GrowthKind& kind = growth.kind;
  CardTarget target{
      .level = record.m_level,
      .exp = record.m_exp,
      .breakLevel = record.m_breakLv,
      .stars = record.m_starLv,
      .expOf = [&](int64_t level) { return kind.levels.Get(level).orEmpty().Exp; },
      .expIn = [&](int64_t item) { return kind.expItems.Get(item).orEmpty().Exp; },
      .costOf = [&, id](int64_t star) { return kind.stars.Get(key(id, star)).orEmpty().NeedItem; }};
  for (const auto& row : kind.breaks.rows()) target.bands.push_back({row.ID, row.MaxLv, row.NeedItem});
  return target;
}

std::optional<Growable::DuplicateOffer> duplicateOffer(const Growth& growth, int64_t itemId) {
  const int64_t id = ScriptCallHost::GetItemUseParam1(itemId);
  // Without this test a first copy would be treated as a duplicate. For an owned record the offer
  // gives the goods in NeedItem of its star 0 row.
  if (!growth.isOwned(id)) return {};
  Growable::DuplicateOffer again;
  addGoods(again.gives, growth.kind.stars.Get(key(id, 0)).orEmpty().NeedItem);
  return again;
}

}  // namespace

Growable::Definition growableOf(Growth& growth) {
  const GrowthKind& kind = growth.kind;
  const auto number = static_cast<int64_t>(kind.number);
  // The callbacks with an id look it up anew at each call. lastShare lies 3 above firstShare, so a
  // firstBond of 10 gives 10 and 13.
  return {
      .number = kind.number,
      .growth = &growth,
      .name = [&](int64_t id) { return kind.base.Get(id).orEmpty().Name; },
      .figure = kind.figure,
      .modelId = [&](int64_t id) { return kind.base.Get(id).orEmpty().Model; },
      .items = {{.type = kind.itemType}, {.type = kind.pieceType, .isPiece = true}},
      .rarity =
          [&](int64_t id) {
            auto row = kind.base.Get(id);
            // An unknown id has no rarity, which is kept apart from a rarity that an empty row
            // would give.
            return row ? std::optional(row->RareType) : std::nullopt;
          },
      .model = [&](int64_t id, Growable::Moment) { return modelOf(growth, id); },
      .changes =
          [&](const GrowthShowcaseManager::GrownSubject& grown) { return changesOf(growth, grown.record); },
      .reincarnationAttributes = [&](int64_t id) { return kind.reincarnations.Get(id).orEmpty().AttrAdd; },
      .placeOpened = kind.placeOpened,
      .places = [&] { return placesOf(growth); },
      .spirit =
          [&, number] {
            // The setup names end in the kind's number: for number 2 they are SoulModel2 and
            // SoulModelPosition2.
            auto spirit = placedModel(
                ScriptCallHost::GetGlobalSetupParam(str("SoulModel", number)),
                str("SoulModelPosition", number));
            if (spirit) spirit->clip = kind.clip;
            return spirit;
          },
      .cards = kind.cards,
      .cardTarget = [&](int64_t id) { return targetOf(growth, id); },
      .open = [&](int64_t id, int64_t tab,
                  Callback<> back) { growth.open(id, recordsPage, tab, std::move(back)); },
      .givers = {kind.givers},
      .insteadOfSecond = [&](int64_t itemId) { return duplicateOffer(growth, itemId); },
      .rewards = {kind.reward},
      .firstShare = kind.firstBond,
      .lastShare = kind.firstBond + 3,
      .shares = [&](int64_t id, double share) { return growth.bondAttributes(id, share); }};
}

StrengthHint::Definition hintOf(const Growth& growth) {
  auto rises = [&](GrowthStep step) {
    // The returned test runs long after hintOf is done, so it copies step and refers only to
    // growth.
    return [=, &growth] {
      return anyOf(growth.all(), [&](const GrowthRecord& record) {
        // The ownership test matters for the star step: for a record not owned, that step means
        // unlocking, which would otherwise light the star hint.
        return record.m_isHave && growth.hasRedPoint(step, record);
      });
    };
  };
  auto eatsPills = [&] {
    for (int64_t type = 1; type <= Spirit::pillTypes; ++type)
      if (growth.spirit.nextPill(type).can()) return true;
    return false;
  };
  using enum GrowthStep;
  const auto& ids = growth.kind.hints;
  const int64_t ofSpirit = growth.kind.spirit.functionId;
  // The last two causes name the spirit's function, since it is separate from the one the group is
  // tied to.
  return {
      .group = ids.group,
      .functionId = growth.kind.functionId,
      .causes = {
          {ids.level, rises(level)},
          {ids.star, rises(star)},
          {ids.awaken, rises(awaken)},
          {ids.soul, rises(soul)},
          {ids.spirit, [&] { return growth.spirit.nextRaise().can(); }, ofSpirit},
          {ids.pills, eatsPills, ofSpirit}}};
}

// Offers the player to unlock a record once they have enough pieces of it.
PushedKind::Definition pushedOf(const Growth& growth) {
  return {
      .type = growth.kind.push,
      .functionId = growth.kind.functionId,
      .itemTypes = {growth.kind.pieceType},
      .isUseful = [&](const PushedKind::Item& item) {
        const int64_t id = ItemData.Get(item.m_cfg_id).orEmpty().UseParam2;
        auto row = growth.kind.base.Get(id);
        // Consume is tested for emptiness here because its first entry is read right below.
        if (!row || row->Consume.empty() || growth.isOwned(id) || !contains(growth.listed(), id))
          return false;
        // Only the first cost counts, and it must be this very item. With a cost of 30 pieces, the
        // offer comes at 30 held and not at 29.
        const auto& cost = row->Consume[0];
        return cost[0] == item.m_cfg_id && ItemBags::countOf(item.m_cfg_id) >= cost[1];
      }};
}

}  // namespace layer
