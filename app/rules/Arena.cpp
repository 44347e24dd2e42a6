#include "app/RecordNotation.h"
#include "app/rules/Rule.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "host/Clock.h"
#include "schema/ArenaManager.h"
#include "schema/BestPlayersManager.h"

namespace layer {
namespace {

using Record = Character::Record;

List<msg::ArenaRival> rivalsIn(std::string_view written) {
  msg::GS2U_ArenaPlayerInfo others;
  decode(recordNotation::record(written).bytes, others);
  return others.m_playerList;
}

// An entry for the list of the player's past fights.
msg::ArenaRecord fightRecord(
    const msg::GS2U_ArenaPlayerInfo& arena, int64_t rank, int64_t how, int64_t rose) {
  const auto rival = lookUp(arena.m_playerList, rank, &msg::ArenaRival::m_rankNumber);
  const bool isPlayer = rival && !rival->m_player.m_name.empty();
  return {
      .m_time = math::floor(Clock::Now()),
      .m_playerName = isPlayer ? rival->m_player.m_name : "a fighter of the house",
      .m_type = how,
      .m_newRank = rose,
      .m_playerID = isPlayer ? rival->m_player.m_player_id : 0};
}

// Shows the player new rivals out of `others`: those who stand nearest ahead of them and aren't shown yet.
// They replace the rivals for whom `replaces` is true.
void meetNext(
    const Character& who, msg::GS2U_ArenaPlayerInfo& arena, std::string_view others, auto replaces) {
  List<msg::ArenaRival> next = rivalsIn(others);
  erase_if(next, [&](const msg::ArenaRival& other) {
    return other.m_rankNumber >= arena.m_rankNumber ||
           lookUp(arena.m_playerList, other.m_rankNumber, &msg::ArenaRival::m_rankNumber);
  });
  int64_t met = 0;
  for (auto& rival : arena.m_playerList)
    if (rival.m_player.m_player_id != who.info().m_id && met < next.size() && replaces(rival))
      rival = next[met++];
}

// The player has won against the holder of that place. If it is ahead of theirs, they take it, its holder takes
// theirs, and new rivals replace those who are behind the player now:
// rise(80, GS2U_ArenaPlayerInfo(m_playerList [(m_rankNumber 70)]))
void rise(Character& who, const RuleArguments& arguments, const Record&) {
  const int64_t rank = arguments.number(0);
  msg::GS2U_ArenaPlayerInfo arena;
  if (!who.recall(arena) || !rank) return;
  constexpr int64_t tookTheirPlace = 1, stayedAhead = 4;
  if (rank >= arena.m_rankNumber) {
    arena.m_historyList.push_back(fightRecord(arena, rank, stayedAhead, 0));
    return who.hear(arena);
  }
  const int64_t before = std::exchange(arena.m_rankNumber, rank);
  arena.m_historyList.push_back(fightRecord(arena, rank, tookTheirPlace, before - rank));
  for (auto& fighter : arena.m_playerList)
    if (fighter.m_player.m_player_id == who.info().m_id) fighter.m_rankNumber = rank;
    else if (fighter.m_rankNumber == rank) fighter.m_rankNumber = before;
  meetNext(
      who, arena, arguments.at(1), [=](const msg::ArenaRival& rival) { return rival.m_rankNumber > rank; });
  who.hear(arena);
}

// The player has lost against the holder of that place: fall(80)
void fall(Character& who, const RuleArguments& arguments, const Record&) {
  constexpr int64_t lost = 2;
  msg::GS2U_ArenaPlayerInfo arena;
  if (!who.recall(arena)) return;
  arena.m_historyList.push_back(fightRecord(arena, arguments.number(0), lost, 0));
  who.hear(arena);
}

// Shows the player other rivals, out of these: meet(GS2U_ArenaPlayerInfo(m_playerList [(m_rankNumber 70)]))
void meet(Character& who, const RuleArguments& arguments, const Record&) {
  msg::GS2U_ArenaPlayerInfo arena;
  if (!who.recall(arena)) return;
  meetNext(who, arena, arguments.at(0), [](const msg::ArenaRival&) { return true; });
  who.tell(arena);
}

// Sends the ranking of the arena. It is written as it is before the player has beaten anybody: the player is
// added, and those whom they have beaten get the places that the player had then:
// standings(GS2U_TopRank(m_topPlayers [...]))
void tellStandings(Character& who, const RuleArguments& arguments, const Record&) {
  msg::GS2U_TopRank ranking;
  decode(recordNotation::record(arguments.at(0)).bytes, ranking);
  const auto arena = who.latest<msg::GS2U_ArenaPlayerInfo>();
  int64_t rank = arena.m_rankNumber;
  for (auto fight = arena.m_historyList.end(); fight != arena.m_historyList.begin();) {
    --fight;
    rank += fight->m_newRank;
    for (auto& player : ranking.m_topPlayers)
      if (player.m_playerId == fight->m_playerID && fight->m_newRank) player.m_rank = rank;
  }
  if (arena.m_rankNumber)
    ranking.m_topPlayers.push_back(
        {.m_rank = arena.m_rankNumber,
         .m_playerId = who.info().m_id,
         .m_name = who.info().m_name,
         .m_value = who.info().m_battleValue});
  std::ranges::stable_sort(ranking.m_topPlayers, {}, &msg::Ranked::m_rank);
  who.tell(ranking);
}

const Rules rules{{"rise", rise}, {"fall", fall}, {"meet", meet}, {"standings", tellStandings}};

}  // namespace
}  // namespace layer
