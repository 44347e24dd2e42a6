#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "config/Table.h"
#include "core/ModuleState.h"
#include "core/Subscription.h"
#include "host/Callback.h"
#include "host/Node.h"
#include "schema/ChatManager.h"
#include "screens/Once.h"
#include "screens/Screen.h"
#include "shared/cells/Safe.h"
#include "shared/notices/Chat.h"

namespace layer::ChatManager {

// Events
inline constexpr std::string_view repeatingEnded = "AutoSendFinish";
inline constexpr std::string_view chatCloses = "Chat_MainClose";
inline constexpr std::string_view quickInputHides = "Chat_HideQuickInput";
inline constexpr std::string_view privateLineCame = "Chat_ReceivePrivateMsg";
inline constexpr std::string_view voiceChannelChosen = "Chat_SeletMicChannel";
inline constexpr std::string_view voiceChannelsChanged = "Chat_RefreshMICIcon";
inline constexpr std::string_view voicePlaysInStrip = "MiniAutoPlayVoice";
inline constexpr std::string_view voiceWasRead = "VoiceIAutoRead";
inline constexpr std::string_view voiceTextCame = "SetVoiceText";
inline constexpr std::string_view linesDropped = "Chat_ClearAndRefresh";
inline constexpr std::string_view mayTalkAgain = "Chat_RefreshCD";
inline constexpr std::string_view speechSet = "AutoPlaySetting_Update";
inline constexpr std::string_view stripSet = "ChatMainShowSetting_Update";

constexpr int64_t tabs = 8;  // channels that the chat has a tab for, from 1

// A line as it is kept. A sender below 1 is the game itself. Its notices may stand in several channels.
struct ChatRecord : msg::ChatLine, msg::ChatMarks {};

bool linksBecomeText(int64_t channel);  // on maps that players of other servers share
// What a line's link says, and where it leads.
std::string linkText(const ChatRecord& line);
bool leadsOn(const ChatRecord& line);                              // some are only read
void followLink(const ChatRecord& line, const WayBack& way = {});  // around the screen that shows it

// ---- writing ----

void sendWish(std::string_view text, int64_t playerId);  // to the guild
bool takesText(int64_t channel);

// May the player write or speak there now? Each says why not.
bool mayWriteTo(int64_t channel);
bool mayWriteToFriends();
bool mustWait(int64_t channel, bool silent = false);  // true: not yet
int64_t secondsToWait(int64_t channel);               // seconds left
void markSent(int64_t channel);                       // also once the player has spoken there
void letWeddingGameListen(bool on);                   // only the game itself listens in the wedding hall
bool weddingGameListens();                            // then says so
void turnOffWordFilter(bool off);                     // for testers
std::string withoutTags(std::string text);            // of links: who types one has nothing to lead to

// A line for all that is sent again and again, every half minute while the main screen shows.
struct RepeatedLine {
  int64_t left = 0, total = 0;
  std::string text = {};
  ChatLink link = {};
};
void startRepeating(int64_t times, std::string text, ChatLink link);
const RepeatedLine& repeatedLine();
int64_t secondsToRepeat();  // seconds
void repeatIfDue();         // if it is time
void stopRepeating();

// ---- reading ----

// Lines from 1 on, in the order they came.
LookupResult<ChatRecord> lineAt(int64_t channel, int64_t index);
int64_t lineCount(int64_t channel);
LookupResult<ChatRecord> stripLineAt(int64_t index);  // of the strip beside the main screen
int64_t stripLineCount();
void clearStrip();
LookupResult<ChatRecord> privateLineAt(int64_t playerId, int64_t index);
int64_t privateLineCount(int64_t playerId);
void forgetConversation(int64_t playerId);  // also what the device keeps of it
int64_t trumpetCombo(int64_t playerId);     // lines for all that followed one another

// Whoever hears new ones; channel 0 is all but private ones.
[[nodiscard]] Subscription hearLines(Callback<const ChatRecord&> receiver, int64_t channel = 0);
// Private ones that the player hasn't seen; 0 is all players. A receiver counts those that it doesn't show.
int64_t unreadCount(int64_t playerId = 0);
void countPrivateNew(const ChatRecord& line);
void clearUnread(int64_t playerId = 0);

bool needsClearing();
void dropOldLines();

void playVoice(const ChatRecord& line);

// ---- lines of the game ----

void showEmoji(Channels channel, std::string_view text);
void warnOfFrauds(double seconds);  // of frauds, once a minute
// A line for all that only this player sees, for a while; it isn't kept. The event carries it.
inline constexpr std::string_view localTrumpet = "Chat_LocalTrumpet";
void showTrumpet(std::string_view name, std::optional<int64_t> sex, std::string_view text);
void callOthers(std::string_view ignored, int64_t mapId);  // the player calls others there; 0: the city

// ---- channels ----

bool trumpetCrossesServers();  // lines for all go to other servers too
bool isChannelOpen(int64_t channel);
void setShownChannel(int64_t channel);  // that the chat shows
int64_t openingChannel();               // that it opens on
int64_t voiceChannel();
void setVoiceChannel(int64_t channel);

std::string channelName(int64_t channel);  // of its tab
std::string channelTag(int64_t channel);
std::string shortChannelTag(int64_t channel);
std::string guildTag(int64_t rank);
std::string teamTag(int64_t playerId);
std::string_view tagBackground(int64_t channel);
std::string channelColour(int64_t channel);
// A tap shows the sender: leave closes the chat, which opens again afterwards.
Node addHead(Node parent, const ChatRecord& line, const WayBack& way = {});
bool speechInputIsOpen();

// What the player chose for each channel. A map may turn some on while the player is there.
class ChannelSwitch {
 public:
  ChannelSwitch(std::string_view key, List<int64_t> defaults, bool storesWhileForced)
      : key_(key), defaults_(std::move(defaults)), storesWhileForced_(storesWhileForced) {}

  bool isOn(int64_t channel) const;                      // as it works now
  std::optional<bool> onThisMap(int64_t channel) const;  // by its rules, or as the player has turned it there
  bool isChosen(int64_t channel) const;                  // by the player
  void turn(int64_t channel, bool on);
  void force(const List<int64_t>& channels);  // none: the player's choice holds

 private:
  struct State {
    std::map<int64_t, bool> chosen, forced;
  };
  const std::string_view key_;
  const List<int64_t> defaults_;
  const bool storesWhileForced_;
  mutable AccountState<State> state_;
};
extern ChannelSwitch inComposite, inStrip, playsSpeech;
bool showsInStrip(int64_t channel);  // in the strip, which may follow the chat's channel
bool stripFollowsChat();             // whether it does
void setStripFollowsChat(bool on);
bool stripTellsSpeaker();  // the strip tells whose speech plays
void setStripTellsSpeaker(bool on);

// ---- what the player wrote before, and phrases; apart for lines to all ----

void rememberWritten(std::string_view text, bool toAll);
std::string writtenBefore(int64_t index, bool toAll);  // 1 is the last one
constexpr int64_t phrases = 10;
std::string quickPhrase(int64_t slot, bool toAll);
void setQuickPhrase(int64_t slot, std::string_view text, bool toAll);

struct InputPage {
  int64_t page = 1, part = 1;  // emoji, items, phrases; their groups
};
InputPage& inputPage();  // that the player used last

// ---- screens ----

void openScreen(Callback<> back = {});
void openStrip();  // the strip beside the main screen

// On each map that the player has come to.
void applyMapRules();  // its own rules hold
void shortenTalks();   // long talks lose their beginnings

// In a room, where players gather for a battle, the chat, mails and other players open above its screen.
constexpr int64_t aboveRoom = 2;  // the layer
bool isInRoom();
void raiseAboveRoom(bool on);  // moves those that are open already

struct ChatVisit {
  Callback<> back = {};
  Once<std::optional<ChatLink>> link = {};
};
inline const Screen<ChatVisit> ChatMainPanel{
    .path = "ui/Communication/Chat_MainPanel", .chain = 110, .later = true};
inline const Screen<> ChatStripPanel{.path = "ui/Communication/Chat_MiniPanel", .chain = 98};

inline const Screen<> ChatSettingsPanel{
    .path = "ui/Communication/Chat_SettingPanel", .chain = 2000, .layer = 3, .later = true};
inline const Screen<> ChatTrumpetPanel{.path = "ui/Communication/Chat_HornInput", .chain = 501};

using Markup::safe;  // lines and names of other players as screens may show them

}  // namespace layer::ChatManager
