/*
 * Takes chat lines from the server or from the game itself, turns away unwanted senders, keeps the
 * rest and tells the receivers. Text goes through receiveLine() and keepLine() to deliverLine(),
 * and addLocalLine() joins the same path. Speech is kept first and its text is filled in when it
 * comes, found by m_voiceKey. The handlers work between startReceiving() and stopReceiving();
 * receivers come and go with hearLines(). Private lines that no receiver hears are counted as
 * unread.
 */
#include <unordered_set>

#include "core/eventHub.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/chat/ChatHistoryManager.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/chat/ChatManager/ChatManagerPrivate.h"
#include "features/people/SocialManager.h"
#include "host/GameSettingManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/VoIPManager.h"
#include "schema/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/Sex.h"

namespace layer::ChatManager {
namespace {

struct Receiver {
  int64_t channel;  // 0: all but the private one
  Callback<const ChatRecord&> hear;
  bool hears(int64_t lineChannel) const {
    return channel ? channel == lineChannel : lineChannel != Channel_Private;
  }
};
struct Run {
  std::vector<std::shared_ptr<const Receiver>> receivers;
  // Sets of characters: a line that has two different ones of a set gets "*" for all of that set.
  std::vector<std::unordered_set<std::string>> masks;
  bool hasMasks = false;  // they have been read from the texts
};
ModuleState<Run> run;

struct Account {
  std::map<int64_t, int64_t> unread;  // private lines, by sender
  double warned = 60;                 // seconds since the last warning of frauds
};
AccountState<Account> account;

void addToContacts(const ChatRecord& line) {
  const bool isOwn = line.m_senderID == PlayerInfo::me().id;
  // An own line carries the player's own name and head, not those of the contact, so both are left
  // blank. Without another player (0) no contact is added.
  if (const int64_t otherPlayer = otherPlayerOf(line))
    SocialManager::addContact(
        {.playerId = otherPlayer,
         .name = isOwn ? "" : line.m_senderName,
         .head = isOwn ? 0 : line.m_senderHeadID});
}
void deliverLine(const ChatRecord& line) {
  const int64_t channel = line.m_channelID;
  if (channel == Channel_Private) addToContacts(line);
  bool isHeard = false;
  // Goes through a copy of the list, since a receiver may add or end subscriptions while it hears
  // the line. The shared pointers keep each one alive until the loop is over.
  for (const auto& receiver : std::vector(run->receivers))
    if (receiver->hears(channel)) {
      isHeard = true;
      guarded([&] { receiver->hear(line); });
    }
  // Receivers of channel 0 don't hear private lines, so only one for Channel_Private keeps a line
  // from counting as unread.
  if (!isHeard && channel == Channel_Private) countPrivateNew(line);
  // Has to be last: dropOldLines() moves the public lines to a new store, and `line` may not be
  // used after that.
  if (needsClearing()) dropOldLines();
}

// Until the list of friends has come, the sender of a private line may be a friend, and isn't turned away.
bool isStranger(const ChatRecord& line) {
  if (line.m_senderID == PlayerInfo::me().id || SocialManager::isFriend(line.m_senderID)) return false;
  return line.m_channelID != Channel_Private || SocialManager::knowsFriends();
}

void receiveLine(ChatRecord line) {
  // Both checks come before keepLine(), so a line turned away reaches neither the channels nor the
  // saved history. Receivers then get the kept line, already shortened.
  if (SocialManager::isBlocked(line.m_senderID)) return;
  if (GameSettingManager::RejectStrangerChat() && isStranger(line)) return;
  deliverLine(keepLine(std::move(line)));
}

void GS2U_ChatInfo(const msg::GS2U_ChatInfo& news) { receiveLine({news, {}}); }

void playByItself(const ChatRecord& line) {
  if (!playsSpeech.isOn(line.m_channelID) || line.m_senderID == PlayerInfo::me().id ||
      VoIPManager::isRecording() || VoIPManager::isPlaying())
    return;
  VoIPManager::PlayVoice(line.m_channelID, line.m_senderID, line.m_voiceKey);
  if (ChatRecord* kept = findVoice(line.m_voiceKey, false)) kept->m_voiceRead = true;
  eventHub::emit(speechPlays, line.m_voiceKey);
  if (stripTellsSpeechChannel())
    eventHub::emit(voicePlaysInStrip, Value::Values{line.m_channelID, line.m_voiceSeconds});
}

void GS2U_VoiceChatInfo(const msg::GS2U_VoiceChatInfo& news) {
  if (SocialManager::isBlocked(news.m_senderID)) return;
  const ChatRecord* line = &keepLine(
      {news,
       {.m_voiceKey = news.m_voiceKey,
        .m_voiceSeconds = news.m_voiceSeconds,
        .m_voiceCount = news.m_voiceCount,
        .m_isVoice = true}});
  // Before deliverLine(), which may drop old lines and leave the pointer without its line.
  playByItself(*line);
  deliverLine(*line);
}

void GS2U_VoiceTextInfo(const msg::GS2U_VoiceTextInfo& news) {
  const bool isPrivate = news.m_channelID == Channel_Private;
  if (ChatRecord* line = findVoice(news.m_voiceKey, isPrivate)) {
    // keepLine() shortened the line before this text existed, so the text has to be cut here.
    line->m_content = maskBadWords(ScriptCallHost::BlockKeywords(beginning(news.m_voiceText)));
    msg::GS2U_VoiceTextInfo shown = news;
    shown.m_voiceText = line->m_content;  // screens get the text without the words that the filter took out
    eventHub::emit(voiceTextCame, Value::object(shown));
    // keepPrivate() leaves speech unsaved until now, so that the history gets it with its text.
    if (isPrivate) ChatHistoryManager::saveLine(otherPlayerOf(*line), *line);
  }
}

void GS2U_ChatError(const msg::GS2U_ChatError& error) {
  if (refused(error.m_errorCode)) stopAfterRefusal();
}
void GS2U_VoiceChatError(const msg::GS2U_VoiceChatError& error) { refused(error.m_errorCode); }

const Handlers handlers{GS2U_ChatInfo,  GS2U_VoiceChatInfo,  GS2U_VoiceTextInfo,
                        GS2U_ChatError, GS2U_VoiceChatError, GS2U_ViewChatEquip};

// The characters of a UTF-8 text. Each has one or more bytes.
std::vector<std::string> characters(std::string_view text) {
  std::vector<std::string> all;
  for (char byte : text) {
    // A byte of the form 10xxxxxx continues a character, any other starts one: 61 C3 A9 gives two
    // entries, 61 and C3 A9. The check for empty gives a stray first byte a place to go.
    if ((byte & 0xC0) != 0x80 || all.empty()) all.emplace_back();
    all.back() += byte;
  }
  return all;
}

void addLocalLine(
    Channels channel, std::string_view text, List<int64_t> values, const msg::ChatMarks& marks) {
  msg::ChatLine line{.m_channelID = channel, .m_senderID = -1, .m_senderSex = Sex::untold};
  line.m_content = text;
  line.m_p1_list = std::move(values);
  receiveLine({std::move(line), marks});
}

}  // namespace

void startReceiving() { handlers.reg(); }
void stopReceiving() { handlers.unreg(); }

Subscription hearLines(Callback<const ChatRecord&> receiver, int64_t channel) {
  auto bound = std::make_shared<const Receiver>(channel, std::move(receiver));
  run->receivers.push_back(bound);
  // Removes by pointer, so the same callback subscribed twice has two entries that end separately.
  return Subscription([bound] { std::erase(run->receivers, bound); });
}

int64_t unreadCount(int64_t playerId) {
  int64_t count = 0;
  // 0 asks for all players: with 2 lines from player 7 and 3 from player 9, 0 gives 5 and 9 gives
  // 3.
  for (auto [otherPlayer, lines] : account->unread)
    if (!playerId || otherPlayer == playerId) count += lines;
  return count;
}
void countPrivateNew(const ChatRecord& line) {
  const int64_t otherPlayer = otherPlayerOf(line);
  // Player 0 is never counted, as 0 means everyone in unreadCount() and clearUnread().
  if (!otherPlayer || line.m_senderID == PlayerInfo::me().id) return;
  ++account->unread[otherPlayer];
  eventHub::emit(privateLineCame);
}
void clearUnread(int64_t playerId) {
  if (playerId) account->unread.erase(playerId);
  else account->unread.clear();
}

void playVoice(const ChatRecord& line) {
  if (VoIPManager::isRecording()) return;
  const bool isPrivate = line.m_channelID == Channel_Private;
  VoIPManager::PlayVoice(line.m_channelID, line.m_senderID, line.m_voiceKey);
  if (isPrivate) ChatHistoryManager::markHeard(line.m_voiceKey);
  if (ChatRecord* kept = findVoice(line.m_voiceKey, isPrivate)) kept->m_voiceRead = true;
}

std::string maskBadWords(std::string_view text) {
  if (!std::exchange(run->hasMasks, true))
    for (const std::string groups = ScriptCallHost::GetStringByName("PingBiZiDanZiText");
         auto group : split(groups, "|")) {
      auto letters = characters(group);
      run->masks.emplace_back(letters.begin(), letters.end());
    }
  auto letters = characters(text);
  std::vector<bool> masked(letters.size());
  for (const auto& mask : run->masks) {
    std::unordered_set<std::string_view> found;
    for (const auto& letter : letters)
      if (mask.contains(letter)) found.insert(letter);
    // Repeats of one character don't count: with the set "ab", "caa" stays as it is, and "cab"
    // becomes "c**".
    if (found.size() < 2) continue;
    // Only marked here and replaced at the end, so that each set sees the original text. With the
    // sets "ab" and "ac", "abc" becomes "***"; replacing at once would hide the "a" from the
    // second set and leave the "c".
    for (size_t i = 0; i < letters.size(); ++i) masked[i] = masked[i] || mask.contains(letters[i]);
  }
  std::string all;
  for (size_t i = 0; i < letters.size(); ++i) all += masked[i] ? "*" : letters[i];
  return all;
}

void addNotice(Channels channel, const msg::GS2U_channelNotice& notice, int64_t copy) {
  addLocalLine(channel, notice.m_notice, {}, {.m_noticeIndex = notice.m_noticeIndex, .m_channelIndex = copy});
}
void addPlaceLine(Channels channel, std::string_view text, const List<int64_t>& position) {
  // The position only becomes a link if the text has the tag "[#0]", since kindOf() goes by the
  // tag.
  addLocalLine(channel, text, position, {.m_chatBGID = 1});
}
void showEmoji(Channels channel, std::string_view text) {
  addLocalLine(channel, text, {}, {.m_chatBGID = 2});
}
void showTrumpet(std::string_view name, std::optional<int64_t> sex, std::string_view text) {
  msg::ChatLine line{.m_channelID = Channel_Trumpet, .m_senderSex = sex.value_or(Sex::untold)};
  line.m_senderName = name;
  line.m_content = text;
  line.m_horn_bubble = 1;
  line.m_sendTime = math::floor(timer::time());
  // Only announced, never kept: the line gets no place in a channel and doesn't count for
  // trumpetCombo().
  eventHub::emit(localTrumpet, Value::object(ChatRecord{std::move(line), {}}));
}
void callOthers(std::string_view /*ignored*/, int64_t mapId) {
  constexpr int64_t city = 2000000;
  addLocalLine(
      Channel_Scene, PlayerInfo::me().name + ScriptCallHost::phrase("发起了召集，在[!0]集合"),
      otherLink(battlefield, mapId ? mapId : city), {.m_chatBGID = 1});
}
void warnOfFrauds(double seconds) {
  // `warned` starts at 60, so the first call warns at once. It grows only by what callers pass:
  // with 10 seconds a call, the first and the seventh call warn.
  if (account->warned >= 60) {
    account->warned = 0;
    addNotice(
        Channel_System,
        {.m_noticeIndex = "Chat_Warning", .m_notice = ScriptCallHost::phrase("Chat_Warning")});
  }
  account->warned += seconds;
}

}  // namespace layer::ChatManager
