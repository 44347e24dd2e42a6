#include <deque>
#include <unordered_map>

#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "core/timer.h"
#include "features/chat/ChatHistoryManager.h"
#include "features/chat/ChatManager/ChatManagerPrivate.h"
#include "host/Screens.h"
#include "shared/player/Me.h"

// Each public line is kept once, in `lines`. The channels and the strip have lists of places in there.
// Private lines are kept by conversation.
namespace layer::ChatManager {
namespace {

constexpr int64_t mostLines = 500, keptByChannel = 25, keptByConversation = 51;
constexpr int64_t mostInStrip = 500, keptByStrip = 5;
using Places = List<int32_t>;
using Talk = std::deque<ChatRecord>;  // lines keep their address: a receiver may add some while it reads one

struct Combo {
  int64_t count = 0, time = 0;  // loudspeaker lines in a row, and when the last one came
};

struct Store {
  Talk lines;
  std::array<Places, Channel_Private + 1> channels;
  Places strip;
  std::unordered_map<int64_t, int64_t> voices;      // places of spoken lines, by m_voiceKey
  std::unordered_map<int64_t, Talk> conversations;  // by the other player
  std::unordered_map<int64_t, Combo> combos;        // by sender
  int64_t combosSeen = 0;                           // lines counted since old combos were last thrown away
};
AccountState<Store> store;

LookupResult<ChatRecord> at(const Places& places, int64_t index) {
  return index >= 1 && index <= places.size() ? &store->lines[static_cast<size_t>(places[index - 1])]
                                              : nullptr;
}

// A player's line has at most 50 letters and its markup, one of the game a few hundred. A far longer one is
// an attack, so only its beginning is kept.
void shorten(ChatRecord& line) {
  constexpr int64_t mostValues = 100;
  for (std::string* text : {&line.m_content, &line.m_senderName, &line.m_serverName}) {
    *text = beginning(*text);
    text->shrink_to_fit();
  }
  for (List<int64_t>* values : {&line.m_p1_list, &line.m_p2_list})
    if (values->size() > mostValues) *values = List<int64_t>(values->begin(), values->begin() + mostValues);
}

// A notice has a copy in each of its channels. The composite channel and the strip only show the first one.
bool isFirstCopy(const ChatRecord& line) { return line.m_noticeIndex.empty() || line.m_channelIndex == 1; }

void listLine(Store& in, int32_t place, bool isInStrip) {
  const ChatRecord& line = in.lines[static_cast<size_t>(place)];
  auto& channels = in.channels;
  channels[static_cast<size_t>(line.m_channelID)].push_back(place);
  if (isInStrip) in.strip.push_back(place);
  if (in.strip.size() > mostInStrip) in.strip.erase(in.strip.begin());
  if (inComposite.isOn(line.m_channelID) && isFirstCopy(line)) channels[Channel_Composite].push_back(place);
  if (line.m_isVoice) in.voices[line.m_voiceKey] = place;
  if (line.m_channelID != Channel_Trumpet) return;
  const auto alsoIn = isChannelOpen(Channel_CrossServer) ? Channel_CrossServer : Channel_World;
  channels[alsoIn].push_back(place);
  if (inComposite.isOn(alsoIn)) channels[Channel_Composite].push_back(place);
}

void countCombo(const ChatRecord& line) {
  constexpr int64_t pause = 60, sweepAfter = 20;
  Combo& combo = store->combos[line.m_senderID];
  combo.count = combo.count && line.m_sendTime - combo.time <= pause ? combo.count + 1 : 1;
  combo.time = line.m_sendTime;
  if (++store->combosSeen <= sweepAfter) return;
  store->combosSeen = 0;
  std::erase_if(store->combos, [now = timer::time()](const auto& entry) {
    return double(entry.second.time) < now - pause;
  });
}

void keepLast(int64_t otherPlayer, Talk& talk) {
  while (std::ssize(talk) > keptByConversation) talk.pop_front();
  ChatHistoryManager::rewriteHistory(otherPlayer);
}

const ChatRecord& keepPrivate(ChatRecord line) {
  const int64_t otherPlayer = otherPlayerOf(line);
  ChatHistoryManager::loadHistory(otherPlayer);  // the older lines have to stand before the new one
  Talk& talk = store->conversations[otherPlayer];
  const ChatRecord& kept = talk.emplace_back(std::move(line));
  if (!kept.m_isVoice) ChatHistoryManager::saveLine(otherPlayer, kept);  // speech is saved with its text
  if (std::ssize(talk) > 2 * keptByConversation) keepLast(otherPlayer, talk);
  return kept;
}

}  // namespace

int64_t otherPlayerOf(const ChatRecord& line) {
  return line.m_senderID == PlayerInfo::me().id ? line.m_receiverID : line.m_senderID;
}

std::string_view beginning(std::string_view text) {
  constexpr size_t mostBytes = 4000;
  size_t end = std::min(text.size(), mostBytes);
  while (end < text.size() && end > 0 && (text[end] & 0xC0) == 0x80) --end;  // never within a letter's bytes
  return text.substr(0, end);
}

const ChatRecord& keepLine(ChatRecord line) {
  shorten(line);
  if (line.m_channelID == Channel_Private) return keepPrivate(std::move(line));
  const bool isKnown = line.m_channelID >= Channel_Composite && line.m_channelID < Channel_Private;
  auto place = static_cast<int32_t>(store->lines.size());
  const ChatRecord& kept = store->lines.emplace_back(std::move(line));
  if (!isKnown) {
    printError(str("a chat line of channel ", kept.m_channelID));
    return kept;
  }
  listLine(*store, place, showsInStrip(kept.m_channelID) && isFirstCopy(kept));
  if (kept.m_channelID == Channel_Trumpet) countCombo(kept);
  return kept;
}

ChatRecord* findVoice(int64_t voiceKey, bool isPrivate) {
  if (isPrivate) {
    for (auto& [otherPlayer, talk] : store->conversations)
      for (ChatRecord& line : talk)
        if (line.m_isVoice && line.m_voiceKey == voiceKey) return &line;
    return nullptr;
  }
  auto found = lookUp(store->voices, voiceKey);
  return found ? &store->lines[static_cast<size_t>(*found)] : nullptr;
}

LookupResult<ChatRecord> lineAt(int64_t channel, int64_t index) {
  if (channel < Channel_Composite || channel >= Channel_Private) return nullptr;
  return at(store->channels[static_cast<size_t>(channel)], index);
}
int64_t lineCount(int64_t channel) {
  if (channel < Channel_Composite || channel >= Channel_Private) return 0;
  return store->channels[static_cast<size_t>(channel)].size();
}
LookupResult<ChatRecord> stripLineAt(int64_t index) { return at(store->strip, index); }
int64_t stripLineCount() { return store->strip.size(); }
void clearStrip() { store->strip.clear(); }

LookupResult<ChatRecord> privateLineAt(int64_t playerId, int64_t index) {
  auto found = lookUp(store->conversations, playerId);
  if (!found || index < 1 || index > std::ssize(*found)) return nullptr;
  return &(*found)[static_cast<size_t>(index - 1)];
}
int64_t privateLineCount(int64_t playerId) {
  auto found = lookUp(store->conversations, playerId);
  return found ? std::ssize(*found) : 0;
}
void forgetConversation(int64_t playerId) {
  ChatHistoryManager::deleteHistory(playerId);
  store->conversations.erase(playerId);
  clearUnread(playerId);
}

int64_t trumpetCombo(int64_t playerId) {
  auto found = lookUp(store->combos, playerId);
  return found ? found->count : 1;
}

// While the player reads the chat, twice as many lines are kept, so that what they read doesn't vanish.
bool needsClearing() {
  const bool isRead = ScriptCallHost::UIIsOpenByName(ChatMainPanel.name) ||
                      ScriptCallHost::UIIsOpenByName("Social_FriendsPanel");
  return std::ssize(store->lines) > (isRead ? 2 * mostLines : mostLines);
}

void dropOldLines() {
  std::vector<bool> kept(store->lines.size()), inStrip(store->lines.size());
  auto mark = [](std::vector<bool>& marks, const Places& places, int64_t most) {
    for (int64_t i = std::max<int64_t>(places.size() - most, 0); i < places.size(); ++i)
      marks[static_cast<size_t>(places[i])] = true;
  };
  for (size_t channel = Channel_System; channel <= Channel_Team; ++channel)
    mark(kept, store->channels[channel], keptByChannel);
  mark(inStrip, store->strip, keptByStrip);

  Store next;
  next.conversations = std::move(store->conversations);
  next.combos = std::move(store->combos);
  next.combosSeen = store->combosSeen;
  for (size_t place = 0; place < kept.size(); ++place) {
    if (!kept[place]) continue;
    next.lines.push_back(std::move(store->lines[place]));
    listLine(next, static_cast<int32_t>(next.lines.size() - 1), inStrip[place]);
  }
  *store = std::move(next);
  eventHub::emit(linesDropped);
}

void shortenTalks() {
  for (auto& [otherPlayer, talk] : store->conversations)
    if (std::ssize(talk) >= keptByConversation) keepLast(otherPlayer, talk);
}

}  // namespace layer::ChatManager
