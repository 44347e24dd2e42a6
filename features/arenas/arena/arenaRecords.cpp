#include <set>

#include "core/print.h"
#include "core/textAndNumbers.h"
#include "features/arenas/arena/ArenaManagerPrivate.h"
#include "host/ChatFiles.h"
#include "shared/player/Me.h"

// Past fights are kept in a file on the device, a line for each, "m_time=100;m_playerName=Ann;m_type=1;...".
// Names are as players typed them, maybe with ";": so the last fields are found from the end.
namespace layer::ArenaManager {
namespace {

std::string file() { return str(PlayerInfo::me().id, "/arena.txt"); }

std::string lineOf(const msg::ArenaRecord& record) {
  std::string name = record.m_playerName;
  std::ranges::replace_if(name, [](char c) { return c == '\n' || c == '\r'; }, ' ');
  return str(
      "m_time=", record.m_time, ";m_playerName=", name, ";m_type=", record.m_type,
      ";m_newRank=", record.m_newRank, ";m_playerID=", record.m_playerID, "\n");
}

std::optional<msg::ArenaRecord> recordOf(std::string_view line) {
  const auto pieces = split(line, ";");
  constexpr int64_t fields = 5;
  if (pieces.size() < fields) return {};
  auto value = [](std::string_view piece, std::string_view field) {
    const auto parts = split(piece, "=");
    return parts.size() > 1 && parts[0] == field ? parts[1] : std::string_view();
  };
  auto fromEnd = [&](int64_t place) { return pieces[pieces.size() - place]; };
  const int64_t time = toWhole(value(pieces[0], "m_time"));
  if (!time) return {};
  return msg::ArenaRecord{
      .m_time = time,
      .m_playerName = std::string(value(pieces[1], "m_playerName")),
      .m_type = toWhole(value(fromEnd(3), "m_type")),
      .m_newRank = toWhole(value(fromEnd(2), "m_newRank")),
      .m_playerID = toWhole(value(fromEnd(1), "m_playerID"))};
}

}  // namespace

List<msg::ArenaRecord> records() {
  List<msg::ArenaRecord> all;
  const std::string text = ChatFiles::read(file());
  for (auto line : split(text, "\n"))
    if (auto record = recordOf(line)) all.push_back(std::move(*record));
  return all;
}
void remember(const List<msg::ArenaRecord>& fights) {
  List<msg::ArenaRecord> all = records();
  std::set<int64_t> times;
  for (const auto& record : all) times.insert(record.m_time);
  const int64_t known = all.size();
  for (const auto& record : fights)
    if (times.insert(record.m_time).second) all.push_back(record);
  if (all.size() == known) return;

  constexpr int64_t most = 100;
  std::ranges::stable_sort(all, std::greater(), &msg::ArenaRecord::m_time);
  if (all.size() > most) all.resize(most);
  std::string text;
  for (const auto& record : all) text += lineOf(record);
  if (!ChatFiles::replace(file(), text)) printError("the arena's fights can't be written");
}

}  // namespace layer::ArenaManager
