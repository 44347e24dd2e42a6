/*
 * Stores the player's past fights as lines of text and reads them back. lineOf() and recordOf()
 * are a pair: the reader finds fields by position, so both must change together. remember() first
 * calls records() to learn what is kept, then writes just the fights that are new by their time.
 */
#include <set>

#include "core/textAndNumbers.h"
#include "features/arenas/arena/ArenaManagerPrivate.h"
#include "host/GameDataManager.h"
#include "shared/player/Me.h"

// Past fights are kept on the device, a line for each, "m_time=100;m_playerName=Ann;m_type=1;...".
// Names may hold ";", and "=" as in a colour tag: so the fields behind them are found from the end.
namespace layer::ArenaManager {
namespace {

// Applied in records() after sorting, so the earliest fights are the ones that drop out.
constexpr int64_t mostKept = 100;

std::string lineOf(const msg::ArenaRecord& record) {
  std::string name = record.m_playerName;
  // A record is one line, so a line break within a name would cut it in two.
  std::ranges::replace_if(name, [](char c) { return c == '\n' || c == '\r'; }, ' ');
  return str(
      "m_time=", record.m_time, ";m_playerName=", name, ";m_type=", record.m_type,
      ";m_newRank=", record.m_newRank, ";m_playerID=", record.m_playerID);
}

// Yields nothing for a line with fewer than five pieces or without a time. For a player named
// "A;b" the line has six pieces: the type is still third from the end, and the name runs from the
// second piece to the fourth from the end.
std::optional<msg::ArenaRecord> recordOf(std::string_view line) {
  const auto pieces = split(line, ";");
  constexpr int64_t fields = 5;
  if (pieces.size() < fields) return {};
  auto value = [](std::string_view piece, std::string_view field) {
    const std::string begins = str(field, "=");
    return piece.starts_with(begins) ? piece.substr(begins.size()) : std::string_view();
  };
  auto fromEnd = [&](int64_t place) { return pieces[pieces.size() - place]; };
  // Joins the pieces again by spanning them, which works because they are views into the same
  // line.
  const std::string_view name(pieces[1].begin(), fromEnd(4).end());
  const int64_t time = toWhole(value(pieces[0], "m_time"));
  if (!time) return {};
  return msg::ArenaRecord{
      .m_time = time,
      .m_playerName = std::string(value(name, "m_playerName")),
      .m_type = toWhole(value(fromEnd(3), "m_type")),
      .m_newRank = toWhole(value(fromEnd(2), "m_newRank")),
      .m_playerID = toWhole(value(fromEnd(1), "m_playerID"))};
}

}  // namespace

List<msg::ArenaRecord> records() {
  List<msg::ArenaRecord> all;
  for (const std::string& line : GameDataManager::ReadChallengeDatas(PlayerInfo::me().id))
    if (auto record = recordOf(line)) all.push_back(std::move(*record));
  std::ranges::stable_sort(all, std::greater(), &msg::ArenaRecord::m_time);
  if (all.size() > mostKept) all.resize(mostKept);
  return all;
}
// A fight is known by its time alone, so two with the same second count as one, also within the
// new list. With 100 kept and the earliest at 500, a fight at 400 is skipped: records() would cut
// it off again, and it would look new at the next call.
void remember(List<msg::ArenaRecord> fights) {
  const auto kept = records();
  std::set<int64_t> times;
  for (const auto& record : kept) times.insert(record.m_time);
  // Once the device is full, earlier ones have made room for later ones.
  const int64_t oldest = kept.size() < mostKept ? 0 : kept.back().m_time;
  // Earliest first, so that lines are written in the order of the fights.
  std::ranges::stable_sort(fights, {}, &msg::ArenaRecord::m_time);
  for (const auto& record : fights)
    if (record.m_time > oldest && times.insert(record.m_time).second)
      GameDataManager::WriteChallengeData(PlayerInfo::me().id, lineOf(record));
}

}  // namespace layer::ArenaManager
