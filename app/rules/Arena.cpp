#include "app/Written.h"
#include "app/rules/Rule.h"
#include "core/helper.h"
#include "core/lookUp.h"
#include "host/Clock.h"
#include "schema/ArenaManager.h"

namespace {

using Record = Character::Record;

List<msg::ArenaRival> rivalsIn(std::string_view written) {
  msg::GS2U_ArenaPlayerInfo others;
  decode(written::record(written).bytes, others);
  return others.m_playerList;
}

// A line for the player's past fights.
msg::ArenaRecord fought(const msg::GS2U_ArenaPlayerInfo& arena, int64_t rank, int64_t how, int64_t rose) {
  const auto rival = lookUp(arena.m_playerList, rank, &msg::ArenaRival::m_rankNumber);
  const bool isPlayer = rival && !rival->m_player.m_name.empty();
  return {
      .m_time = math::floor(Clock::Now()),
      .m_playerName = isPlayer ? rival->m_player.m_name : "a fighter of the house",
      .m_type = how,
      .m_newRank = rose,
      .m_playerID = isPlayer ? rival->m_player.m_player_id : 0};
}

// The player takes that place, whose holder takes theirs; a robot makes room for the next rival:
// rise(80, GS2U_ArenaPlayerInfo(m_playerList [(m_rankNumber 90)]))
void rise(Character& who, const Words& words, const Record&) {
  const int64_t rank = words.number(0);
  msg::GS2U_ArenaPlayerInfo arena;
  if (!who.recall(arena) || !rank || rank >= arena.m_rankNumber) return;
  arena.m_lastRank = std::exchange(arena.m_rankNumber, rank);
  constexpr int64_t tookTheirPlace = 1;
  arena.m_historyList.push_back(fought(arena, rank, tookTheirPlace, arena.m_lastRank - rank));
  for (auto& fighter : arena.m_playerList)
    if (fighter.m_player.m_player_id == who.info().m_id) fighter.m_rankNumber = rank;
    else if (fighter.m_rankNumber == rank && fighter.m_player.m_name.empty())
      fighter = rivalsIn(words.at(1))[0];
    else if (fighter.m_rankNumber == rank) fighter.m_rankNumber = arena.m_lastRank;
  who.hear(arena);
}

// Whoever holds that place has won.
void fall(Character& who, const Words& words, const Record&) {
  constexpr int64_t lost = 2;
  msg::GS2U_ArenaPlayerInfo arena;
  if (!who.recall(arena)) return;
  arena.m_historyList.push_back(fought(arena, words.number(0), lost, 0));
  who.hear(arena);
}

// Of these the player meets who stands ahead of them and wasn't shown to them yet.
void meet(Character& who, const Words& words, const Record&) {
  msg::GS2U_ArenaPlayerInfo arena;
  if (!who.recall(arena)) return;
  List<msg::ArenaRival> next = rivalsIn(words.at(0));
  erase_if(next, [&](const msg::ArenaRival& other) {
    return other.m_rankNumber >= arena.m_rankNumber ||
           lookUp(arena.m_playerList, other.m_rankNumber, &msg::ArenaRival::m_rankNumber);
  });
  int64_t met = 0;
  for (auto& rival : arena.m_playerList)
    if (rival.m_player.m_player_id != who.info().m_id && met < next.size()) rival = next[met++];
  who.tell(arena);
}

const Rules rules{{"rise", rise}, {"fall", fall}, {"meet", meet}};

}  // namespace
