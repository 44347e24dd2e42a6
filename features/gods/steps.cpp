/*
 * Works out the next step of a god: its price, whether it may be taken, and the reason to show if
 * not. nextRaise looks up the god and its config row and hands them to one function per step.
 * Those functions fill a Raise in the same order: present level and maximum, costs, then the
 * obstacle or the permission. Pieces are handled apart, because nextActivation asks pieceToHandIn
 * for one of them, which in turn tries them through nextPiece. The other functions derive caps,
 * skills and progress from the same rows and records.
 */
#include "config/columns.h"
#include "core/textAndNumbers.h"
#include "features/gods/DragonGodManager.h"
#include "features/gods/DragonGodManagerPrivate.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "shared/dungeons/hub/SecretDungeonManager.h"

namespace layer {

using ScriptCallHost::phrase;

// What each next step of a god costs, and why it may not be possible.

namespace DragonGodManager {

// An unknown id gives the empty row, so callers can read its columns without a test of their own.
static const DragonBaseNewRow& rowOf(int64_t id) { return DragonBaseNewData.Get(id).orEmpty(); }

bool takesPieces(const DragonBaseNewRow& god) {
  return god.Activation == byPieces && god.Type != godEquipment;
}
// Pieces count from 1. With piece 1 handed in, piece 2 not affordable and piece 3 at hand, the
// answer is 3; if 3 can't be paid either, it is 2, the first one missing.
int64_t pieceToHandIn(const God& god) {
  int64_t missing = 0;
  for (int64_t piece = 1; piece <= rowOf(god.m_id).Consume.size(); ++piece) {
    if (god.hasPiece(piece)) continue;
    if (nextPiece(god.m_id, piece).can()) return piece;
    if (!missing) missing = piece;
  }
  return missing;
}

namespace {

struct Target {  // at this level and star a god can be reborn, and can't go on without it
  // 999 stays where the conditions name no level or no star.
  int64_t level = 999, star = 999;
};
// Reads the conditions as triples and ignores their group. If several of one kind are listed, the
// last one counts.
Target targetOf(int64_t id) {
  enum { level = 1, star };
  Target target;
  for (const auto& [group, kind, least] : rowsOf<3>(ReelReincarnationData.Get(id).orEmpty().Condition)) {
    if (kind == level) target.level = least;
    if (kind == star) target.star = least;
  }
  return target;
}

// Ownership serves as the level, 0 or 1 of 1, so an owned god is full at once. Permission starts
// as true and the obstacles below take it away; costs are still filled in where they can be, so a
// screen can show them.
Raise nextActivation(const God& god, const DragonBaseNewRow& row) {
  Raise next{.level = god.owned, .most = 1, .allowed = true};
  if (next.isFull()) return next;
  if (row.Type == godEquipment && !owned(row.Belong)) {
    next.allowed = false;
    next.why = phrase("DragonGodPanel_NeedsGod", rowOf(row.Belong).Name);
  }
  if (row.Activation == byItems || row.Type == godEquipment) next.costs = allCosts(row.Consume);
  else if (takesPieces(row)) {
    // The price is that of a single piece, not of the whole god. Once no piece is missing there
    // are no costs, and the step stays allowed.
    if (int64_t piece = pieceToHandIn(god)) next.costs = nextPiece(god.m_id, piece).costs;
  } else if (row.Activation != byDungeon || row.Type != godScroll || row.Consume.empty()) {
    next.allowed = false;
  } else if (const int64_t dungeon = row.Consume[0][0]; !SecretDungeonManager::isCompleted(dungeon)) {
    // For a scroll won in a dungeon, the first number in Consume is the dungeon, not an item, so
    // no costs are listed.
    next.allowed = false;
    next.why = phrase("DragonGodPanel_NeedsDungeon", DungeonBaseNewData.Get(dungeon).orEmpty().DungeonName);
  }
  return next;
}

// One press for a level.
Raise nextPress(const God& god) {
  // A level without a row becomes its own maximum, so the function returns as full before the row
  // is used. The same pattern guards the star and awakening steps below.
  const auto row = DragonLevelNewData.Get(god.m_level);
  Raise next{.level = god.m_level, .most = row ? row->MaxLv : god.m_level};
  if (next.isFull()) return next;
  next.costs = allCosts(row->NeedItem);
  // At exactly the level where rebirth is due, a press is refused with a reason until the god is
  // reborn. Otherwise the god must be owned and a press must give some experience.
  if (!god.m_is_rein && targetOf(god.m_id).level == god.m_level)
    next.why = phrase("DragonGodPanel_NeedsRebirth");
  else next.allowed = god.owned && expPerPress(*row) > 0;
  return next;
}
Raise nextStar(const God& god) {
  // The row of the present star holds the price of the next one; stars start at 0.
  const auto row = DragonStarNewData.Get(key(god.m_id, god.m_star));
  Raise next{.level = god.m_star, .most = row ? row->StarMax : god.m_star};
  if (next.isFull()) return next;
  next.costs = allCosts(row->NeedItem);
  if (!god.m_is_rein && targetOf(god.m_id).star == god.m_star)
    next.why = phrase("DragonGodPanel_NeedsRebirth");
  else next.allowed = god.owned;
  return next;
}
Raise nextAwakening(const God& god) {
  const auto row = awakenRow(god, god.m_awaken_lv);
  Raise next{.level = god.m_awaken_lv, .most = row ? row->LvMax : god.m_awaken_lv, .allowed = god.owned};
  if (!next.isFull()) next.costs = allCosts(row->NeedItem);
  return next;
}
Raise nextReincarnation(const God& god) {
  Raise next{.level = god.m_is_rein, .most = 1};
  // Without a row there is no rebirth for this god: the result keeps its maximum of 1 but gets
  // neither costs nor permission.
  const auto row = ReelReincarnationData.Get(god.m_id);
  if (!row || next.isFull()) return next;
  const Target target = targetOf(god.m_id);
  next.costs = allCosts(row->Consume);
  // A lacking level is reported ahead of lacking stars. With both reached, a row without costs
  // still doesn't allow the step.
  if (god.m_level < target.level) next.why = phrase("GrowthPanel_NeedsLevel", target.level);
  else if (god.m_star < target.star) next.why = phrase("GrowthPanel_NeedsStars", target.star);
  else next.allowed = god.owned && !next.costs.empty();
  return next;
}

}  // namespace

// The god needn't be owned, since activation is a step as well. An unknown god or a missing row
// gives an empty Raise.
Raise nextRaise(Step step, int64_t id) {
  const auto god = find(id);
  const auto row = DragonBaseNewData.Get(id);
  if (!god || !row) return {};
  switch (step) {
    case Step::activate: return nextActivation(*god, *row);
    case Step::level: return nextPress(*god);
    case Step::star: return nextStar(*god);
    case Step::awaken: return nextAwakening(*god);
    case Step::reincarnate: return nextReincarnation(*god);
  }
  return {};
}
Raise nextWholeLevel(int64_t id) {
  Raise level = nextRaise(Step::level, id);
  // Turns the price of one press into that of the whole level: 5 items a press and 4 presses make
  // 20. Permission and reason stay those of the single press.
  for (Cost& cost : level.costs) cost.count = math::product(cost.count, pressesToLevelUp(find(id).orEmpty()));
  return level;
}
Raise nextPiece(int64_t id, int64_t piece) {
  const auto god = find(id);
  const auto& pieces = rowOf(id).Consume;
  if (!god || piece < 1 || piece > pieces.size()) return {};
  // The pieces of an owned god count as handed in, whatever its record says of them.
  return {
      .level = god->owned || god->hasPiece(piece),
      .most = 1,
      .allowed = takesPieces(rowOf(id)),
      .costs = allCosts({pieces[piece - 1]})};
}

// Prefers the item listed under Artifact and falls back on the first item that the piece costs; 0
// if neither exists.
int64_t shownPiece(int64_t id, int64_t piece) {
  const auto& row = rowOf(id);
  if (piece >= 1 && piece <= row.Artifact.size()) return row.Artifact[piece - 1][0];
  const auto costs = nextPiece(id, piece).costs;
  return costs.empty() ? 0 : costs[0].item;
}

// LevelMax lists the cap before rebirth, then the one after it. The second applies to an owned
// main god that is reborn; a list too short for the place asked gives 0.
int64_t levelCap(int64_t id) {
  const auto& caps = ReelReincarnationData.Get(id).orEmpty().LevelMax;
  const auto god = owned(id);
  const bool isLifted = god && typeOf(id) == mainGod && god->m_is_rein == 1;
  const int64_t place = isLifted ? 1 : 0;
  return place < caps.size() ? caps[place] : 0;
}

// A scroll that isn't owned is described as at awakening 1. The Skill column holds type, skill
// and, if there is a third number, the index; with fewer than two there is no offer.
SkillOffer scrollSkill(int64_t id) {
  const auto god = owned(id);
  const auto& row = ReelAwakenNewData.Get(key(id, god ? god->m_awaken_lv : 1)).orEmpty();
  if (row.Skill.size() < 2) return {};
  return {
      .owner = id,
      .index = row.Skill.size() > 2 ? row.Skill[2] : 0,
      .type = row.Skill[0],
      .skill = row.Skill[1],
      .level = row.SkillLv,
      .isOwned = bool(god)};
}

// An unknown god gives 0, an owned one 1. Otherwise held and needed amounts are summed over the
// costs: 3 of 5 and 1 of 5 make 4 of 10, or 0.4. A god won by pieces is measured by the one piece
// that nextActivation picks. Without costs, the permission alone decides between 0 and 1.
double activationProgress(int64_t id) {
  const auto god = find(id);
  if (!god || god->owned) return god ? 1 : 0;
  double held = 0, needed = 0;
  for (const Cost& cost : nextRaise(Step::activate, id).costs) {
    held += double(cost.held());
    needed += double(cost.count);
  }
  return needed > 0 ? std::min(held / needed, 1.) : nextRaise(Step::activate, id).allowed;
}

}  // namespace DragonGodManager
}  // namespace layer
