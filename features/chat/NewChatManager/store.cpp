/*
 * Stores the chat's lines and answers for them by channel, strip or conversation. CacheChatData()
 * is the way in: it appends a line to one of two deques and enters its index in the lists where it
 * belongs. The getters look up such an index, counted from 1 by the caller. As indexes are what
 * ties it together, lines may only be added at the end, and ClearChatHistory() has to rebuild the
 * lists when it drops some. Private lines have a deque of their own, which that cleaning leaves as
 * it is.
 */
#include <deque>
#include <unordered_map>

#include "core/handler.h"
#include "core/print.h"
#include "core/timer.h"
#include "features/chat/ChatDataManager.h"
#include "features/chat/NewChatManager/chat.h"
#include "features/people/SocialManager.h"
#include "features/player/PlayerInfo.h"
#include "host/Screens.h"

// Every line is kept once; the channels, the strip and the conversations list the places of theirs.
namespace NewChatManager {
namespace {

// More than mostLines makes a cleaning due; the other three say how much of each list outlives
// one.
constexpr int64_t mostLines = 500, keptByChannel = 25, keptByStrip = 5, keptByConversation = 51;
using Places = List<int32_t>;

// How many loudspeaker lines a player has sent in a row, and when the last one was sent.
struct Combo {
  int64_t count = 0, time = 0;
};

struct Store {
  std::deque<ChatRecord> lines, privateLines;  // a receiver may add some while it reads one
  std::array<Places, Channel_Private + 1> channels;
  Places strip;
  std::unordered_map<int64_t, int64_t> voices, privateVoices;  // places by key
  std::unordered_map<int64_t, Places> conversations;
  std::unordered_map<int64_t, Combo> combos;
  // Loudspeaker lines since old combos were last swept out.
  int64_t combosSeen = 0;
};
AccountState<Store> store;

// Takes an index from 1 and gives null outside the list, so 0 is no entry either.
Found<ChatRecord> at(const std::deque<ChatRecord>& lines, const Places& places, int64_t index) {
  return index >= 1 && index <= places.size() ? &lines[static_cast<size_t>(places[index - 1])] : nullptr;
}

// Of a notice that went to several channels only the first copy also shows elsewhere.
bool isFirstCopy(const ChatRecord& line) { return line.m_noticeIndex.empty() || line.m_channelIndex == 1; }

// Writes to the store that it is given, as ClearChatHistory() fills a new one with it. The line's
// channel must be a known one, for it indexes the array unchecked.
void list(Store& in, int32_t place, bool isInStrip) {
  const ChatRecord& line = in.lines[static_cast<size_t>(place)];
  auto& channels = in.channels;
  channels[static_cast<size_t>(line.m_channelID)].push_back(place);
  if (isInStrip) in.strip.push_back(place);
  if (inComposite.isOn(line.m_channelID) && isFirstCopy(line)) channels[Channel_Composite].push_back(place);
  if (line.m_isVoice) in.voices[line.m_voiceKey] = place;
  if (line.m_channelID != Channel_Trumpet) return;
  // A loudspeaker line is also read in the cross-server channel or, if that isn't displayed, in
  // the world channel.
  const auto other = CheckChannelDisplay(Channel_CrossServer) ? Channel_CrossServer : Channel_World;
  channels[other].push_back(place);
  if (inComposite.isOn(other)) channels[Channel_Composite].push_back(place);
}

void countCombo(const ChatRecord& line) {
  constexpr int64_t pause = 60, sweepAfter = 20;
  Combo& combo = store->combos[line.m_senderID];
  // At most 60 seconds may lie between two lines: sent at 100, 150 and 220, they count 1, 2 and 1
  // again.
  combo.count = combo.count && line.m_sendTime - combo.time <= pause ? combo.count + 1 : 1;
  combo.time = line.m_sendTime;
  // Every 21st loudspeaker line sweeps out the players whose last one is too old to be continued,
  // so the map doesn't grow without end.
  if (++store->combosSeen <= sweepAfter) return;
  store->combosSeen = 0;
  std::erase_if(store->combos, [now = timer::time()](const auto& entry) {
    return double(entry.second.time) < now - pause;
  });
}

const ChatRecord& keepPrivate(ChatRecord line) {
  const int64_t partner = GetChatTargetId(line);
  ChatDataManager::LoadHistory(partner);  // so that the conversation stays in order
  // Read after LoadHistory(), which may add lines too; it must be the index of the very next one.
  auto place = static_cast<int32_t>(store->privateLines.size());
  const ChatRecord& kept = store->privateLines.emplace_back(std::move(line));
  if (kept.m_isVoice) store->privateVoices[kept.m_voiceKey] = place;
  Places& places = store->conversations[partner];
  if (places.empty())
    guarded([&] {
      // An own line carries the player's name and head, not the partner's, so the contact is added
      // without them.
      bool isOwn = kept.m_senderID == PlayerInfo::me().id;
      SocialManager::AddContact(
          {.playerId = partner,
           .name = isOwn ? "" : kept.m_senderName,
           .head = isOwn ? 0 : kept.m_senderHeadID});
    });
  places.push_back(place);
  if (!kept.m_isVoice) ChatDataManager::SaveChatInfo(partner, kept);  // what is said is kept with its text
  return kept;
}

template <class T>
void keepLast(List<T>& list, int64_t count) {
  if (list.size() > count) list = List<T>(list.end() - count, list.end());
}

}  // namespace

int64_t GetChatTargetId(const ChatRecord& line) {
  return line.m_senderID == PlayerInfo::me().id ? line.m_receiverID : line.m_senderID;
}

// The reference stays good while lines are added, as a deque doesn't move its elements at the end.
// ClearChatHistory() ends it for lines that aren't private.
const ChatRecord& CacheChatData(ChatRecord line) {
  if (line.m_channelID == Channel_Private) return keepPrivate(std::move(line));
  const bool isKnown = line.m_channelID >= Channel_Composite && line.m_channelID < Channel_Private;
  auto place = static_cast<int32_t>(store->lines.size());
  const ChatRecord& kept = store->lines.emplace_back(std::move(line));
  // Without a list for its channel the line is kept only so that there is something to return. No
  // list marks it, so the next cleaning drops it.
  if (!isKnown) return print_e(str("a chat line of channel ", kept.m_channelID)), kept;
  list(*store, place, GetShowInMainMenu(kept.m_channelID) && isFirstCopy(kept));
  if (kept.m_channelID == Channel_Trumpet) countCombo(kept);
  return kept;
}

ChatRecord* findVoice(int64_t voiceKey, bool isPrivate) {
  const auto& voices = isPrivate ? store->privateVoices : store->voices;
  auto found = voices.find(voiceKey);
  if (found == voices.end()) return nullptr;
  return &(isPrivate ? store->privateLines : store->lines)[static_cast<size_t>(found->second)];
}

// Private lines aren't reached by channel; GetPrivateChatData() finds them by partner.
Found<ChatRecord> GetChatData(int64_t channel, int64_t index) {
  if (channel < Channel_Composite || channel >= Channel_Private) return nullptr;
  return at(store->lines, store->channels[static_cast<size_t>(channel)], index);
}
int64_t GetChannelDataCount(int64_t channel) {
  if (channel < Channel_Composite || channel >= Channel_Private) return 0;
  return store->channels[static_cast<size_t>(channel)].size();
}
Found<ChatRecord> GetMiniChatData(int64_t index) { return at(store->lines, store->strip, index); }
int64_t GetMiniDataCount() { return store->strip.size(); }
// Empties only the strip's list; the lines stay in their channels.
void ClearMiniData() { store->strip.clear(); }

Found<ChatRecord> GetPrivateChatData(int64_t playerId, int64_t index) {
  auto found = store->conversations.find(playerId);
  return found == store->conversations.end() ? nullptr : at(store->privateLines, found->second, index);
}
int64_t GetPrivateChatCount(int64_t playerId) {
  auto found = store->conversations.find(playerId);
  return found == store->conversations.end() ? 0 : found->second.size();
}

// A player without a counted combo gets 1, as for a first line.
int64_t GetTrumpetCombal(int64_t playerId) {
  auto found = store->combos.find(playerId);
  return found == store->combos.end() ? 1 : found->second.count;
}

// Cleaning gives the lines new places, so it waits until neither of these screens is open.
bool CheckNeedClear() {
  return std::ssize(store->lines) > mostLines && !ScriptCallHost::UIIsOpenByName(Chat_MainPanel.name) &&
         !ScriptCallHost::UIIsOpenByName("Social_FriendsPanel");
}

// Marks the newest lines of each channel by their old places, then moves the marked ones into a
// new store. A line marked for the strip alone is not kept.
void ClearChatHistory() {
  std::vector<bool> kept(store->lines.size()), inStrip(store->lines.size());
  auto mark = [](std::vector<bool>& marks, const Places& places, int64_t most) {
    // With 30 places and 25 to keep it starts at 5; with only 10 it starts at 0.
    for (int64_t i = std::max<int64_t>(places.size() - most, 0); i < places.size(); ++i)
      marks[static_cast<size_t>(places[i])] = true;
  };
  for (size_t channel = Channel_System; channel <= Channel_Team; ++channel)
    mark(kept, store->channels[channel], keptByChannel);
  mark(inStrip, store->strip, keptByStrip);

  Store next;
  next.privateLines = std::move(store->privateLines);
  next.privateVoices = std::move(store->privateVoices);
  next.conversations = std::move(store->conversations);
  next.combos = std::move(store->combos);
  next.combosSeen = store->combosSeen;
  // Goes from old to new, so every list keeps its order. list() also enters the voices again, and
  // the key of a dropped line finds nothing.
  for (size_t place = 0; place < kept.size(); ++place) {
    if (!kept[place]) continue;
    next.lines.push_back(std::move(store->lines[place]));
    list(next, static_cast<int32_t>(next.lines.size() - 1), inStrip[place]);
  }
  *store = std::move(next);
  // Told only once the new store is in place, so that whoever reads on this message gets the new
  // places.
  iochandler::onmsg("Chat_ClearAndRefresh");
}

// Shortens the list of a conversation and saves it. The lines themselves stay in privateLines,
// since removing them would shift the places of all later ones.
void CheckPrivateClear() {
  for (auto& [partner, places] : store->conversations) {
    if (places.size() < keptByConversation) continue;
    keepLast(places, keptByConversation);
    ChatDataManager::SaveChatInfoAll(partner);
  }
}

}  // namespace NewChatManager
