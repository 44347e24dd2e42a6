/*
 * Builds the two definitions by which a RankPage shows the trial's damage rankings. Each holds one
 * function for the ranked places and one for the viewer's own line. Both functions call `of` when
 * they run, so they read the ranking as it is then and not as it was when the page was made.
 */
#include "features/activities/demon/RankPageSource.h"

#include "host/Texts.h"
#include "shared/player/Me.h"

namespace layer {

using ScriptCallHost::GetNumberString;

namespace FlameDemonManager {
namespace {

// The first `most` places of a list that may be longer.
template <class Rows, class Make>
List<Ranker> firstRankers(const Rows& rows, int64_t most, Make make) {
  List<Ranker> all;
  // Picks by rank and not by position: with most = 100 a row of rank 100 stays and one of rank 101
  // is dropped, in whatever order they come. Rows that share a rank all stay.
  for (const auto& row : rows)
    if (row.m_rank <= most) all.push_back(make(row));
  return all;
}

}  // namespace

RankPage::Definition RankPageSource::hunters() const {
  // The functions below hold copies of this lambda, `of` and `most`. They must not read the
  // members through this, as the source is often a temporary that is gone once the page is made.
  auto line = [strength = strength](const msg::DemonHunter& hunter) {
    Ranker ranker = Ranker::ofDamage(hunter.m_rank, hunter.m_name, hunter.m_damage, hunter.m_player_id);
    if (strength) ranker.values.push_back(GetNumberString(hunter.m_battle_value));
    return ranker;
  };
  return {
      .places = [=, of = of, most = most] { return firstRankers(of().hunters, most, line); },
      .mine =
          [=, of = of] {
            const auto& me = PlayerInfo::me();
            // The player's own line goes through the same lambda as the others, so it gets the
            // same columns. It isn't cut at `most`, and its player id keeps the default.
            return line(
                {.m_rank = of().rank,
                 .m_name = me.name,
                 .m_damage = of().damage,
                 .m_battle_value = me.battleValue});
          },
      .bars = bars,
      .most = most};
}
RankPage::Definition RankPageSource::guilds() const {
  return {
      .places =
          [of = of, most = most] {
            return firstRankers(of().guilds, most, [](const msg::DemonGuild& guild) {
              return Ranker::ofDamage(guild.m_rank, guild.m_name, guild.m_damage);
            });
          },
      .mine =
          [of = of] {
            return Ranker::ofDamage(of().guildRank, PlayerInfo::me().guildName, of().guildDamage);
          },
      .bars = bars,
      .most = most};
}

}  // namespace FlameDemonManager
}  // namespace layer
