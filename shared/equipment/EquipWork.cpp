/*
 * Works out, prices and requests the work on equipment, and sums up the attributes that it gives.
 * The levels come from the position on the body, while the table rows are mostly found by the
 * piece worn there, so nearly every function needs both and returns something empty if nothing is
 * worn. nextRaise() describes a step without sending anything; raise() sends the request, and the
 * handlers tell the player how it went.
 */
#include "shared/equipment/EquipWork.h"

#include "config/ItemType.h"
#include "config/columns.h"
#include "core/Module.h"
#include "core/lastThatFits.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "schema/EquipWork.h"
#include "schema/Host.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/growth/Growth/addCost.h"
#include "shared/notices/say.h"

namespace layer {

using namespace EquipManager;
using ScriptCallHost::phrase;

namespace EquipWork {
namespace {

template <class Reply>
void sayDone(const Reply& reply) {
  succeeded(reply.m_err_code, "EquipWork_Done");
}
// A reply without an error can still report a failed attempt, so a second flag chooses the text.
void GS2U_EqAddLevelRet(const msg::GS2U_EqAddLevelRet& reply) {
  succeeded(reply.m_err_code, reply.m_is_success ? "EquipWork_Done" : "EquipWork_Failed");
}
const Handlers handlers{
    sayDone<msg::GS2U_EqStrengthenRet>, GS2U_EqAddLevelRet, sayDone<msg::GS2U_EqSuitLevelRet>,
    sayDone<msg::GS2U_GemMount>, sayDone<msg::GS2U_GemRefineRet>};

// The next step in a table that has a row for each level of a line. The row of the last level has no price.
template <class Row, class HasPrice>
Raise stepOf(Table<Row, std::string>& table, int64_t line, int64_t level, HasPrice hasPrice) {
  constexpr int64_t many = 1000;
  // Step n is possible if the row of level + n - 1 has a price. At level 3, with prices in rows 3
  // and 4 but none in row 5, two steps fit, so the highest level is 5. It looks at most 1000
  // levels ahead.
  const int64_t further = lastThatFits(many, [&](int64_t steps) {
    const auto row = table.Get(key(line, math::sum(level, steps - 1)));
    return row && hasPrice(*row);
  });
  return {.level = level, .most = math::sum(level, further), .allowed = further > 0};
}
template <class Row>
Raise stepOf(Table<Row, std::string>& table, int64_t itemId, int64_t level) {
  Raise next = stepOf(table, itemId, level, [](const Row& row) { return !row.NeedItem.empty(); });
  // A step is allowed only if the row of the present level was found, so the result needs no check
  // here.
  if (next.allowed) next.costs = allCosts(table.Get(key(itemId, level))->NeedItem);
  return next;
}

// Refining is paid with experience instead of a list of costs. Its rows go by the part of the
// body, and only items for the same part count as food.
Raise nextRefining(int64_t part, const Position& place) {
  Raise next = stepOf(
      GemRefineData, part, place.m_gem_refine_lv, [](const GemRefineRow& row) { return row.NeedExp > 0; });
  if (!next.allowed) return next;
  next.exp = place.m_gem_refine_exp;
  next.fullExp = GemRefineData.Get(key(part, next.level))->NeedExp;
  for (const auto& food : GemExpItemData.rows())
    if (food.Part == part) next.food.push_back({food.ID, food.Exp});
  return next;
}

Raise nextSuit(const msg::EquipPiece& piece, int64_t level) {
  constexpr int64_t most = 3;
  const auto& row = EquipStoneConsumData.Get(piece.m_cfg_id).orEmpty();
  Raise next{.level = level, .most = std::min(most, row.Quality.size())};
  // Must come before Quality is read: at the highest level there may be no entry for the next one.
  if (next.isFull()) return next;
  const int64_t quality = row.Quality[level];
  // Each level asks for a quality of its own. With Quality 4 and 5, the first step takes a piece
  // of quality 4, the second only one of quality 5 or higher; otherwise the reason names the
  // quality needed.
  next.allowed = piece.m_character >= quality;
  if (!next.allowed) next.why = phrase("EquipWork_Quality", phrase(str("Character", quality)));
  // The costs have one list for each level, and in it entries for several qualities. Only those
  // for exactly the quality of this piece are added.
  for (const auto& cost : level == 0 ? row.Consume1 : level == 1 ? row.Consume2 : row.Consume3)
    if (const auto [ofQuality, item, count] = columns<3>(cost); ofQuality == piece.m_character)
      addCost(next.costs, {item, count, BagType::BagSuit});
  return next;
}

}  // namespace

Raise nextRaise(Work work, int64_t position) {
  const auto piece = wornPiece(position);
  if (!piece) return {};
  // Relies on a worn piece having its place on the body; raise() starts from the place and checks
  // it.
  const Position& place = *onBody(position);
  switch (work) {
    case Work::strengthening: return stepOf(EquipStrengthData, piece->m_cfg_id, place.m_intensity_lv);
    case Work::furtherLevels: return stepOf(EquipAddData, piece->m_cfg_id, place.m_add_lv);
    case Work::refining: return nextRefining(gemPart(position), place);
    case Work::suits: return nextSuit(*piece, place.m_suit_lv);
    case Work::gems: break;
  }
  return {};
}

void raise(Work work, int64_t position) {
  const auto place = onBody(position);
  const int64_t uid = place ? place->m_equid : 0;
  // 0 means that nothing is worn there, so there is nothing to ask for.
  if (!uid) return;
  if (work == Work::strengthening) send(msg::U2GS_EqStrengthen{uid});
  if (work == Work::furtherLevels) send(msg::U2GS_EqAddLevel{uid});
  if (work == Work::suits) send(msg::U2GS_EqSuitLevel{uid});
  // Refining alone goes on from here, because its request must also list the food and the counts
  // to be used up. Gems send nothing; inlay() does that.
  if (work != Work::refining) return;
  msg::U2GS_GemRefine request{uid};
  for (const Cost& food : nextRaise(work, position).meal().items)
    request.m_costs.push_back({food.item, food.count});
  send(request);
}

PropertyList addedAttributes(Work work, int64_t position, int64_t later) {
  PropertyList all;
  const auto piece = wornPiece(position);
  if (!piece) return all;
  const Position& place = *onBody(position);
  auto add = [&](auto& table, int64_t line, int64_t level) {
    // A level without a row adds nothing, so looking beyond the last level gives an empty list.
    all.addRows(table.Get(key(line, math::sum(level, later))).orEmpty().Attribute);
  };
  switch (work) {
    case Work::strengthening: add(EquipStrengthData, piece->m_cfg_id, place.m_intensity_lv); break;
    case Work::furtherLevels: add(EquipAddData, piece->m_cfg_id, place.m_add_lv); break;
    case Work::refining: add(GemRefineData, gemPart(position), place.m_gem_refine_lv); break;
    case Work::gems:
      // Gems have no levels to look ahead to, so `later` changes nothing here. A gem that isn't
      // found among the held items is passed over.
      for (const auto& inlaid : place.m_gem_list)
        if (const auto gem = heldItem(inlaid.m_gem_uid))
          all.addRows(GemBaseData.Get(gem->m_cfg_id).orEmpty().Attribute);
      break;
    case Work::suits:
      for (const auto& [level, id, value] :
           rowsOf<3>(EquipStoneConsumData.Get(piece->m_cfg_id).orEmpty().Attribute))
        if (level == math::sum(place.m_suit_lv, later)) all.add(id, double(value));
      break;
  }
  return all;
}
PropertyList addedAttributes(std::initializer_list<Work> works) {
  PropertyList all;
  for (int64_t position = 1; position <= positions; ++position)
    for (Work work : works) all.add(addedAttributes(work, position));
  return all;
}
int64_t battleValue(std::initializer_list<Work> works) {
  return BattleValueManager::battleValue(addedAttributes(works));
}

Odds odds(int64_t position) {
  const auto piece = wornPiece(position);
  if (!piece) return {};
  const auto& row = EquipAddData.Get(key(piece->m_cfg_id, onBody(position)->m_add_lv)).orEmpty();
  return {row.ShowRate, row.DownLv};
}

int64_t gemPart(int64_t position) {
  const auto piece = wornPiece(position);
  return piece ? ItemData.Get(piece->m_cfg_id).orEmpty().DetailedType2 : 0;
}
List<BagItemRecord> gemsFor(int64_t position) {
  List<BagItemRecord> gems = ItemBags::itemsIn(BagType::Gem);
  // The part is worked out once, when the lambda is made, and not again for each gem.
  erase_if(gems, [part = gemPart(position)](const BagItemRecord& gem) {
    const ItemRow& item = ItemData.Get(gem.m_cfg_id).orEmpty();
    return item.ItemType != ItemType::gem || item.DetailedType != part;
  });
  return gems;
}
LookupResult<BagItemRecord> gemIn(int64_t position, int64_t hole) {
  const auto place = onBody(position);
  const auto inlaid = place ? lookUp(place->m_gem_list, hole, &msg::InlaidGem::m_pos) : nullptr;
  return inlaid ? heldItem(inlaid->m_gem_uid) : nullptr;
}
int64_t holeCount(int64_t position) {
  constexpr int64_t most = 10;
  const auto piece = wornPiece(position);
  // Keeps the number from the server between 0 and 10, which also bounds the loop in weakHoles().
  return piece ? std::clamp<int64_t>(piece->m_gem_hole_num, 0, most) : 0;
}
List<int64_t> weakHoles(int64_t position) {
  const auto gems = gemsFor(position);
  List<int64_t> weak;
  // max_element() has nothing to point to in an empty list, so this return must stay before it.
  if (gems.empty()) return weak;
  auto item = [](const BagItemRecord& gem) -> const ItemRow& { return ItemData.Get(gem.m_cfg_id).orEmpty(); };
  const ItemRow& best = item(*std::ranges::max_element(gems, {}, [&](const BagItemRecord& gem) {
    return std::pair(item(gem).DetailedType2, item(gem).DetailedType3);
  }));
  // Compared the other way round than the best gem is chosen.
  auto rank = [](const ItemRow& gem) { return std::pair(gem.DetailedType3, gem.DetailedType2); };
  // An empty hole counts as weak. With the best gem ranked (4, 2), a gem of (3, 9) is weak because
  // the first number decides, and one of (4, 2) isn't, as equal gems bring no gain.
  for (int64_t hole = 1; hole <= holeCount(position); ++hole)
    if (const auto gem = gemIn(position, hole); !gem || rank(item(*gem)) < rank(best)) weak.push_back(hole);
  return weak;
}
void inlay(int64_t position, int64_t hole, int64_t gemUid) {
  const auto place = onBody(position);
  if (place && place->m_equid)
    send(msg::U2GS_GemMount{.m_equid = place->m_equid, .m_hole = hole, .m_gem_uid = gemUid});
}

}  // namespace EquipWork

MODULE("ui/EquipPanel/EquipWork", EquipWork)

}  // namespace layer
