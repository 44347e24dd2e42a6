/*
 * Looks up the attributes of equipment by id and order, and makes scores, sums and tips from them.
 * The base attributes come from the item's row, the others from the piece itself. An id without a
 * row for that order is passed over in each of these results.
 */
#include "shared/growth/Growth/EquipLine.h"

#include "config/columns.h"
#include "host/Items.h"

namespace layer {

void EquipLine::fillIn(msg::LinePiece& piece) const {
  piece.m_part = ScriptCallHost::GetItemDetailedType(piece.m_cfg_id);
  // The order has to be set before the loop below, because it is part of the key by which score()
  // finds rows.
  piece.m_order = ScriptCallHost::GetItemOrder(piece.m_cfg_id);
  piece.m_quality = ScriptCallHost::GetItemPinzhi(piece.m_cfg_id);
  // Starts from 0 so that a piece can be filled in again without doubling its score.
  piece.m_score = 0;
  for (auto ids :
       {&base(piece.m_cfg_id), &std::as_const(piece.m_rand_prop), &std::as_const(piece.m_beyond_prop)})
    piece.m_score += score(*ids, piece.m_order);
}

const List<int64_t>& EquipLine::base(int64_t itemId) const {
  // Static, because the method returns a reference, which has to outlive the call.
  static const List<int64_t> none{};
  auto row = bases_(itemId);
  return row ? row->BaseAttribute : none;
}

int64_t EquipLine::score(const List<int64_t>& ids, int64_t order) const {
  int64_t sum = 0;
  for (int64_t id : ids)
    if (auto row = attributes_(key(id, order))) sum += row->StarScore;
  return sum;
}

// Takes all attributes of a row, while props() takes just the first. With `times` 0.5, a value of
// 30 adds 15.
void EquipLine::add(PropertyList& sum, const List<int64_t>& ids, int64_t order, double times) const {
  for (int64_t id : ids)
    if (auto row = attributes_(key(id, order)))
      for (const auto& [attribute, value] : rowsOf<2>(row->Attribute))
        if (value) sum.add(attribute, static_cast<double>(value) * times);
}

List<msg::EquipProp> EquipLine::props(const List<int64_t>& ids, int64_t order) const {
  List<msg::EquipProp> props;
  for (int64_t id : ids)
    if (auto row = attributes_(key(id, order));
        row && !row->Attribute.empty() && row->Attribute[0].size() > 1)
      props.push_back(
          {.m_index = row->Attribute[0][0],
           .m_value = row->Attribute[0][1],
           .m_character = row->Character,
           .m_p_index = row->StarScore});
  return props;
}

}  // namespace layer
