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

// The chat: what players write, say and read in its channels. Loudspeaker lines are those of Channel_Trumpet:
// all players of the server see them.
namespace layer::ChatManager {

// Events
inline constexpr std::string_view repeatingEnded = "AutoSendFinish";
inline constexpr std::string_view chatCloses = "Chat_MainClose";  // asks the chat's screens to close
inline constexpr std::string_view quickInputHides = "Chat_HideQuickInput";
inline constexpr std::string_view privateLineCame = "Chat_ReceivePrivateMsg";  // an unread one
// The player has come to a map. The value is the channel in which they speak there.
inline constexpr std::string_view voiceChannelChosen = "Chat_SeletMicChannel";
// The player has another guild or team now, or none.
inline constexpr std::string_view voiceChannelsChanged = "Chat_RefreshMICIcon";
// Speech begins to play by itself. The first event has its channel and seconds, the second its m_voiceKey.
inline constexpr std::string_view voicePlaysInStrip = "MiniAutoPlayVoice";
inline constexpr std::string_view speechPlays = "VoiceIAutoRead";
inline constexpr std::string_view voiceTextCame = "SetVoiceText";         // with the server's record
inline constexpr std::string_view linesDropped = "Chat_ClearAndRefresh";  // all others have new numbers
inline constexpr std::string_view restBegins = "Chat_RefreshCD";  // of a channel, as a paid line has gone out
inline constexpr std::string_view speechSet = "AutoPlaySetting_Update";
inline constexpr std::string_view stripSet = "ChatMainShowSetting_Update";

constexpr int64_t tabs = 8;  // channels 1 to 8 have a tab in the chat

// A line as the game keeps it. m_senderID below 1: the game itself speaks. Its notices may have a copy in
// several channels.
struct ChatRecord : msg::ChatLine, msg::ChatMarks {};

// Whether links in that channel are sent as plain text, as players of other servers couldn't follow them.
bool linksBecomeText(int64_t channel);
// The text that stands for a line's link, "" if it has none, and what a press on it does.
std::string linkText(const ChatRecord& line);
bool leadsOn(const ChatRecord& line);  // false: the link is only text, and can't be pressed
void followLink(const ChatRecord& line, const WayBack& way = {});

// ---- writing ----

void sendWish(std::string_view text, int64_t playerId);  // to the guild, with a link to that player's wish
bool takesText(int64_t channel);                         // false: only the game writes there

// Whether the player's level or VIP level lets them write or speak there. False: they have read why not.
bool mayWriteOrSays(int64_t channel);
bool mayWriteToFriendsOrSays();
// Each channel rests for some seconds after a line. True: it still does, and the player has read how long.
bool mustWaitAndSays(int64_t channel);
int64_t secondsToWait(int64_t channel);
void markSent(int64_t channel);  // the player has written or spoken there: the channel begins to rest
// In a wedding game only the couple speaks in the wedding hall. True: so it is now, and the player reads it.
void letOnlyCoupleSpeak(bool on);
bool isSilencedAndSays();
void turnOffWordFilter(bool off);  // for testers
// Takes out what looks like the tag of a link, such as "[%0]": typed by hand it leads nowhere.
std::string withoutTags(std::string text);

// A loudspeaker line that goes out several times: every half minute, while the strip by the main menu shows.
struct RepeatedLine {
  int64_t left = 0, total = 0;  // how often it still goes out, and how often in all; left 0: there is none
  std::string text = {};
  ChatLink link = {};
};
void startRepeating(int64_t times, std::string text, ChatLink link);
const RepeatedLine& repeatedLine();
int64_t secondsToRepeat();
void repeatIfDue();
void stopRepeating();

// ---- reading ----

// Lines are numbered from 1, the oldest first.
LookupResult<ChatRecord> lineAt(int64_t channel, int64_t index);
int64_t lineCount(int64_t channel);
LookupResult<ChatRecord> stripLineAt(int64_t index);  // of the strip beside the main menu
int64_t stripLineCount();
void clearStrip();
LookupResult<ChatRecord> privateLineAt(int64_t playerId, int64_t index);
int64_t privateLineCount(int64_t playerId);
void forgetConversation(int64_t playerId);  // also deletes its file on the device
int64_t trumpetCombo(int64_t playerId);     // how many loudspeaker lines that player has sent in a row

// Calls the receiver for each new line of that channel; 0: of all channels but the private one.
[[nodiscard]] Subscription hearLines(Callback<const ChatRecord&> receiver, int64_t channel = 0);
// Unread private lines from that player; 0: from all. A receiver of private lines calls countPrivateNew for
// each line that it doesn't show.
int64_t unreadCount(int64_t playerId = 0);
void countPrivateNew(const ChatRecord& line);
void clearUnread(int64_t playerId = 0);

bool needsClearing();  // so many lines are kept that the oldest should go
void dropOldLines();

void playVoice(const ChatRecord& line);

// ---- lines of the game ----

void showEmoji(Channels channel, std::string_view text);
void warnOfFrauds(double seconds);  // called as time passes: each minute it writes a warning
// Event: carries a loudspeaker line that only this player sees, for a while. It isn't kept.
inline constexpr std::string_view localTrumpet = "Chat_LocalTrumpet";
void showTrumpet(std::string_view name, std::optional<int64_t> sex, std::string_view text);
void callOthers(std::string_view ignored, int64_t mapId);  // "gather at that map"; 0: in the city

// ---- channels ----

bool trumpetCrossesServers();  // players of other servers also read loudspeaker lines
bool isChannelOpen(int64_t channel);
void setShownChannel(int64_t channel);  // the chat shows this tab now
int64_t openingChannel();               // the tab on which the chat opens
int64_t voiceChannel();                 // where the player speaks
void setVoiceChannel(int64_t channel);

std::string channelName(int64_t channel);  // on its tab
std::string channelTag(int64_t channel);
std::string shortChannelTag(int64_t channel);
std::string guildTag(int64_t rank);
std::string teamTag(int64_t playerId);
std::string_view tagBackground(int64_t channel);
std::string channelColour(int64_t channel);
// The sender's portrait. A tap shows that player, if they are of this server; `way` closes the chat before
// and opens it again afterwards.
Node addHead(Node parent, const ChatRecord& line, const WayBack& way = {});
bool speechInputIsOpen();

// A setting that is on or off for each channel. A map may turn some channels on while the player is there.
class ChannelSwitch {
 public:
  ChannelSwitch(std::string_view key, List<int64_t> defaults, bool storesWhileForced)
      : key_(key), defaults_(std::move(defaults)), storesWhileForced_(storesWhileForced) {}

  bool isOn(int64_t channel) const;  // as it works now, by the map or else by the player's choice
  // What the map has set, or the player has changed there. Empty: neither did, so the player's choice holds.
  std::optional<bool> onThisMap(int64_t channel) const;
  bool isChosen(int64_t channel) const;  // the player's own choice
  void turn(int64_t channel, bool on);
  void force(const List<int64_t>& channels);  // the map turns these on; an empty list ends its rules

 private:
  struct State {
    std::map<int64_t, bool> chosen, forced;
  };
  const std::string_view key_;
  const List<int64_t> defaults_;
  const bool storesWhileForced_;
  mutable AccountState<State> state_;
};
// Whether lines also show in the composite channel and in the strip, and whether speech plays by itself.
extern ChannelSwitch inComposite, inStrip, playsSpeech;
bool showsInStrip(int64_t channel);
bool stripFollowsChat();  // the strip shows the channel that the chat shows, not those chosen in inStrip
void setStripFollowsChat(bool on);
bool stripTellsSpeechChannel();  // the strip shows in which channel speech plays by itself
void setStripTellsSpeechChannel(bool on);

// ---- what the player wrote before, and phrases ----
// `toAll`: for the loudspeaker, which has lines and phrases of its own.

void rememberWritten(std::string_view text, bool toAll);
std::string writtenBefore(int64_t index, bool toAll);  // 1: the latest line
constexpr int64_t phrases = 10;                        // how many the player has
std::string quickPhrase(int64_t slot, bool toAll);
void setQuickPhrase(int64_t slot, std::string_view text, bool toAll);

struct InputPage {
  int64_t page = 1, part = 1;  // page 1: emoji, 2: items, 3: phrases; part: the group that shows there
};
InputPage& inputPage();  // the one from which the player picked last

// ---- screens ----

void openScreen(Callback<> back = {});
void openStrip();  // the strip beside the main menu

// Both run whenever the player has come to a map.
void applyMapRules();  // which channels show and play there, and on which one the chat opens
void shortenTalks();   // of long private conversations only the last lines stay

// While a room shows, where players gather for a battle, the chat, mails and other players open above it.
constexpr int64_t aboveRoom = 2;  // the screens' layer then
bool isInRoom();
void raiseAboveRoom(bool on);  // moves these screens, if they are open already, above the room or back

struct ChatVisit {
  Callback<> back = {};
  Once<std::optional<ChatLink>> link = {};  // stands in the line that the player is going to write
};
inline const Screen<ChatVisit> ChatMainPanel{
    .path = "ui/Communication/Chat_MainPanel", .chain = 110, .later = true};
inline const Screen<> ChatStripPanel{.path = "ui/Communication/Chat_MiniPanel", .chain = 98};

inline const Screen<> ChatSettingsPanel{
    .path = "ui/Communication/Chat_SettingPanel", .chain = 2000, .layer = 3, .later = true};
inline const Screen<> ChatTrumpetPanel{.path = "ui/Communication/Chat_HornInput", .chain = 501};

using Markup::safe;  // lines and names of other players as screens may show them

}  // namespace layer::ChatManager
