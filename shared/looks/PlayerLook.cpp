/*
 * Copies a player's look from a message into the Pattern that describes the figure, field by
 * field; fashions drops ids of 0, so its positions may differ from those in the message's list.
 */
#include "shared/looks/PlayerLook.h"

namespace layer {

Pattern figure(const msg::PlayerLook& look) {
  Pattern figure{
      .kind = Pattern::player,
      .configId = look.m_career,
      .fateLevel = look.m_fateLevel,
      .quality = look.m_quality,
      .sex = look.m_sex,
      .wingId = look.m_wingCfgID,
      .elderGods = {.itemId = look.m_ancient_holy_eq_id, .level = look.m_ancient_holy_eq_enhance_level}};
  for (int64_t fashion : look.m_fashionCfgIDList)
    if (fashion) figure.fashions.push_back(fashion);  // 0: nothing is worn there
  for (const auto& piece : look.m_eq_list) figure.equipment.push_back({piece.m_itemid, piece.m_level});
  return figure;
}

}  // namespace layer
