/*
 * Builds the definition of a ranking page from the camp's damage lists; both of its functions ask
 * `whose` and fetch the list anew at each call, so the page follows a choice that changes.
 */
#pragma once
#include "features/guild/camp/GuildCampManager.h"
#include "shared/player/Me.h"
#include "shared/screens/RankPage.h"

namespace layer::GuildCampManager {

// Who did how much damage to the camp's boss. `of` is topRanks or fullRanking.
inline RankPage::Definition damageOf(const msg::CampRanks& (*of)(Ranks), Function<Ranks()> whose) {
  return {
      .places =
          [=] {
            List<Ranker> places;
            const bool players = whose() == Ranks::players;
            // The id goes along only when players are ranked; entries of the other rankings get 0.
            for (const auto& ranked : of(whose()).m_rank_list)
              places.push_back(
                  Ranker::ofDamage(ranked.m_rank, ranked.m_name, ranked.m_damage, players ? ranked.m_id : 0));
            return places;
          },
      .mine =
          [=] {
            const auto& me = PlayerInfo::me();
            const auto& list = of(whose());
            return Ranker::ofDamage(
                list.m_my_rank, whose() == Ranks::players ? me.name : me.guildName, list.m_my_damage);
          }};
}
// For a page with one fixed ranking, wrapped as a function that returns it each time.
inline RankPage::Definition damageOf(const msg::CampRanks& (*of)(Ranks), Ranks whose) {
  return damageOf(of, [=] { return whose; });
}

}  // namespace layer::GuildCampManager
