#pragma once
#include "schema/DamageRanks.h"
#include "shared/player/Me.h"
#include "shared/screens/RankPage.h"

namespace layer {

// For a RankPage: how much damage each player did to a boss, and the player's own line below the list.
inline RankPage::Definition rankingOf(const msg::DamageRanks& (*ranks)()) {
  return {
      .places =
          [=] {
            List<Ranker> places;
            for (const auto& fighter : ranks().m_rank_list)
              places.push_back(Ranker::ofDamage(fighter.m_rank, fighter.m_name, fighter.m_damage));
            return places;
          },
      .mine = [=] { return Ranker::ofDamage(ranks().m_rank, PlayerInfo::me().name, ranks().m_damage); },
      .bars = true};
}

}  // namespace layer
