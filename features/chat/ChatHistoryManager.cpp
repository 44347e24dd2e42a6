#include "features/chat/ChatHistoryManager.h"

#include <charconv>
#include <optional>
#include <set>

#include "core/Module.h"
#include "core/guarded.h"
#include "core/print.h"
#include "core/recordText.h"
#include "features/chat/ChatManager/ChatManagerPrivate.h"
#include "host/ChatFiles.h"
#include "shared/player/Me.h"

namespace layer {
namespace ChatHistoryManager {
namespace {

using ChatManager::ChatRecord;

struct State {
  std::set<int64_t> loaded;  // the players whose conversation has been read
  bool isLoading = false;
  std::set<int64_t> spoken;                // m_voiceKey of the spoken lines that the files have
  std::optional<std::set<int64_t>> heard;  // of those that the player has listened to; empty: not yet read
};
AccountState<State> state;

template <class Name>
std::string file(const Name& name) {
  return str(PlayerInfo::me().id, "/", name, ".chat");
}

// Writes a record as one line. normalizedText() puts a backslash before a line end within a text. Here the
// number 010 takes the place of that line end.
std::string lineOf(const ChatRecord& record) {
  const msg::ChatLine* line = &record;
  const msg::ChatMarks* marks = &record;
  std::string text = normalizedText(msg::ChatLine::shape, line, "return ");
  text.pop_back();
  text += normalizedText(msg::ChatMarks::shape, marks).substr(1);
  std::string joined;
  for (char c : text)
    if (c == '\n') joined += "010";
    else joined += c;
  return joined + '\n';
}

std::optional<ChatRecord> recordOf(std::string_view line) {
  ChatRecord record;
  if (!readNormalized(
          line, {{msg::ChatLine::shape, static_cast<msg::ChatLine*>(&record)},
                 {msg::ChatMarks::shape, static_cast<msg::ChatMarks*>(&record)}}))
    return {};
  return record;
}

template <class Each>
void eachLine(std::string_view text, Each each) {
  while (!text.empty()) {
    auto end = std::min(text.find('\n'), text.size());
    each(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
}

void complainUnless(bool written) {
  if (!written) printError("a conversation can't be written");
}

std::set<int64_t>& heardVoices() {
  if (state->heard) return *state->heard;
  state->heard.emplace();
  eachLine(ChatFiles::read(file("markread")), [](std::string_view line) {
    uint64_t key = 0;
    auto [end, error] = std::from_chars(line.data(), line.data() + line.size(), key);
    if (error == std::errc() && end == line.data() + line.size()) state->heard->insert(int64_t(key));
  });
  return *state->heard;
}

}  // namespace

void loadHistory(int64_t otherPlayer) {
  if (!otherPlayer || !state->loaded.insert(otherPlayer).second) return;
  state->isLoading = true;  // what is read isn't written again
  const std::string written = ChatFiles::read(file(otherPlayer));
  eachLine(written, [&](std::string_view line) {
    auto record = recordOf(line);
    // A damaged file may have lines of other players or of a public channel.
    if (record && record->m_channelID == ChatManager::Channel_Private &&
        ChatManager::otherPlayerOf(*record) == otherPlayer)
      guarded([&] { ChatManager::keepLine(*std::move(record)); });
  });
  if (!written.empty() && !written.ends_with('\n'))  // the game was ended while it wrote the last line
    complainUnless(ChatFiles::append(file(otherPlayer), "\n"));
  state->isLoading = false;
}

void saveLine(int64_t otherPlayer, const ChatRecord& line) {
  if (!otherPlayer || state->isLoading) return;
  // A spoken line is saved once its text comes. A file that was rewritten before has the line without it.
  if (line.m_isVoice && !state->spoken.insert(line.m_voiceKey).second) return rewriteHistory(otherPlayer);
  complainUnless(ChatFiles::append(file(otherPlayer), lineOf(line)));
}

void rewriteHistory(int64_t otherPlayer) {
  const int64_t count = ChatManager::privateLineCount(otherPlayer);
  if (!otherPlayer || !count || state->isLoading) return;
  std::string all;
  for (int64_t index = 1; index <= count; ++index) {
    const auto& line = *ChatManager::privateLineAt(otherPlayer, index);
    if (line.m_isVoice) state->spoken.insert(line.m_voiceKey);
    all += lineOf(line);
  }
  complainUnless(ChatFiles::replace(file(otherPlayer), all));
}

void deleteHistory(int64_t otherPlayer) {
  if (otherPlayer) ChatFiles::remove(file(otherPlayer));
}

bool isHeard(int64_t voiceKey) { return heardVoices().contains(voiceKey); }
void markHeard(int64_t voiceKey) {
  if (heardVoices().insert(voiceKey).second)
    complainUnless(ChatFiles::append(file("markread"), str(uint64_t(voiceKey), "\n")));
}

}  // namespace ChatHistoryManager

namespace ChatDataManager = ChatHistoryManager;  // its name outside the layer
MODULE("ui/Communication/ChatDataManager", ChatDataManager)

}  // namespace layer
