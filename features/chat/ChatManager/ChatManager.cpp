/*
 * Holds the settings and the memory behind the chat: how each channel looks, which ones show or
 * play speech, where the player speaks, and what they wrote before. Settings and phrases are
 * stored on the device under keys with the player's id. A map's rules lie over the player's
 * choices: applyMapRules() has to run at each new map, as it both sets the new rules and ends the
 * former ones. Queries such as showsInStrip() and voiceChannel() ask the map's rules first and the
 * player's choice after them.
 */
#include "features/chat/ChatManager/ChatManager.h"

#include "core/Module.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "features/activities/SeaFightManager.h"
#include "features/chat/ChatManager/ChatManagerPrivate.h"
#include "features/duels/RingFightManager.h"
#include "features/people/SocialManager.h"
#include "features/teams/TeamManager.h"
#include "host/PlayerPrefs.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/UILayers.h"
#include "schema/Host.h"
#include "schema/PlayerInfo.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/activities/WorldServer.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Heads.h"

namespace layer {

using ScriptCallHost::phrase;

namespace ChatManager {
namespace {

// Gives keys such as "7ShowInComposite_4" for player 7 and channel 4, so players who share a
// device have settings of their own.
std::string keyOfPlayer(std::string_view tag) { return str(PlayerInfo::me().id, tag); }

struct Account {
  int64_t page = Channel_World;                             // the channel that the chat shows
  std::map<std::pair<int64_t, bool>, std::string> phrases;  // by number, and whether for the loudspeaker
  List<std::string> written[2];                             // the second list: for the loudspeaker
  InputPage input;
  int64_t speaks = 0;  // the channel that the player chose to speak in
  // The channels that this map's rules set for opening the chat and for speaking; 0: none.
  int64_t opensOn = 0, mapSpeaks = 0;
};
AccountState<Account> account;

// clang-format off
constexpr ChannelLook channels[] = {
    {"COMPREHENSIVE", "AutoExport748", "AutoExport1840", "Atlas44/44_bb_chat08", "Channel_Private_DefaultColor", nobodyWrites},
    {"AutoExport743", "AutoExport682", "AutoExport1841", "Atlas44/44_bb_chat08", "Channel_System_DefaultColor", nobodyWrites},
    {"AutoExport744", "AutoExport749", "AutoExport1842", "Atlas44/44_bb_chat01", "Channel_Recruit_DefaultColor", nobodyWrites},
    {"WORLD", "AutoExport750", "AutoExport910", "Atlas44/44_bb_chat04", "Channel_World_DefaultColor", "ChatCD_World"},
    {"Chat_channel5", "AutoExport751", "AutoExport912", "Atlas44/44_bb_chat02", "Channel_Scene_DefaultColor", "ChatCD_Scene"},
    {"PKmoshi19", "AutoExport752", "AutoExport1845", "Atlas44/44_bb_chat03", "Channel_CrossServer_DefaultColor", "ChatCD_CrossServer"},
    {"AutoExport235", "AutoExport753", "AutoExport911", "Atlas44/44_bb_chat05", "Channel_Guild_DefaultColor", "ChatCD_Guild"},
    {"AutoExport747", "AutoExport686", "AutoExport913", "Atlas44/44_bb_chat06", "Channel_Team_DefaultColor", "ChatCD_Team"},
    {"", "AutoExport754", "AutoExport1848", "Atlas44/44_bb_chat07", "Channel_Trumpet_DefaultColor"},
    {"", "AutoExport755", "AutoExport1849", "", "Channel_Private_DefaultColor"},
};
// clang-format on

std::string textOf(int64_t channel, std::string_view ChannelLook::* key) {
  auto look = lookOf(channel);
  return look ? phrase((*look).*key) : "";
}

}  // namespace

LookupResult<ChannelLook> lookOf(int64_t channel) {
  // The order of the table is that of the channel numbers: channel 4 is the row at index 3, and a
  // new row in the middle would shift all behind it. Numbers outside 1 to 10 give null, which
  // callers here turn into an empty text or a default colour.
  return channel >= 1 && channel <= std::ssize(channels) ? &channels[channel - 1] : nullptr;
}
std::string channelName(int64_t channel) { return textOf(channel, &ChannelLook::name); }
std::string channelTag(int64_t channel) { return textOf(channel, &ChannelLook::tag); }
std::string shortChannelTag(int64_t channel) { return textOf(channel, &ChannelLook::shortTag); }
std::string_view tagBackground(int64_t channel) { return lookOf(channel).orEmpty().background; }

std::string guildTag(int64_t rank) {
  constexpr std::string_view tags[] = {"AutoExport753",          "GuildRank_Elite", "GuildRank_Elder",
                                       "GuildRank_ViceChairman", "AutoExport189",   "GuildRank_Chairman"};
  // Rank 0 has the same tag as the guild channel itself, and a rank outside 0 to 5 gives an empty
  // text.
  return rank >= 0 && rank < std::ssize(tags) ? phrase(tags[rank]) : "";
}
std::string teamTag(int64_t playerId) {
  return phrase(playerId == TeamManager::team().leaderID ? "AutoExport685" : "AutoExport686");
}

std::string channelColour(int64_t channel) {
  auto look = lookOf(channel);
  return ScriptCallHost::GetGlobalSetupTextParam(look ? look->colour : "Channel_Private_DefaultColor");
}

Node addHead(Node parent, const ChatRecord& line, const WayBack& way) {
  const int64_t sender = line.m_senderID;
  const bool isNear = line.m_serverName.empty();  // the sender is of the player's own server
  Node head = CommonUI::createPlayerHead(
      parent, {.headId = line.m_senderHeadID,
               .frameId = line.m_frame,
               .career = line.m_senderCareer,
               .scale = 0.7,
               .playerId = isNear || sender == PlayerInfo::me().id ? sender : 0});
  if (isNear) head.onPress([=] { SocialManager::openPlayer(sender, way); });
  return head;
}

bool speechInputIsOpen() {
  constexpr int64_t speech = 498;
  return ServerSwitchManager::activityIsOpen(speech);
}

// ---- which channels there are, and where they show ----

bool trumpetCrossesServers() {
  return WorldServerManager::isOpenWorldServer() &&
         ScriptCallHost::GetGlobalSetupParam("ServerLabaOpen") == 1;
}
bool isChannelOpen(int64_t channel) {
  // A team isn't asked for here, so Channel_Team counts as open without one; applyMapRules()
  // checks that itself.
  return channel == Channel_CrossServer ? trumpetCrossesServers()
                                        : channel != Channel_Guild || PlayerInfo::isInGuild();
}

bool ChannelSwitch::isChosen(int64_t channel) const {
  // Read from the device at the first question, then kept in chosen. The -1 stands for nothing
  // stored, and only then do the defaults decide; a stored 0 stays off even for a channel that is
  // on by default.
  auto [chosen, isNew] = state_->chosen.try_emplace(channel);
  if (isNew) {
    int64_t kept = PlayerPrefs::GetInt(keyOfPlayer(str(key_, channel)), -1);
    chosen->second = kept == -1 ? contains(defaults_, channel) : kept == 1;
  }
  return chosen->second;
}
std::optional<bool> ChannelSwitch::onThisMap(int64_t channel) const {
  auto forced = lookUp(state_->forced, channel);
  if (!forced) return {};
  return *forced;
}
bool ChannelSwitch::isOn(int64_t channel) const {
  const auto here = onThisMap(channel);
  return here ? *here : isChosen(channel);
}
void ChannelSwitch::turn(int64_t channel, bool on) {
  // While a map's rules hold, the change goes into them, so it works at once and ends with them.
  // It becomes the player's own choice too only if storesWhileForced_ is set; inStrip, where it
  // isn't, forgets the change at the next force().
  if (!state_->forced.empty()) state_->forced[channel] = on;
  if ((!state_->forced.empty() && !storesWhileForced_) || isChosen(channel) == on) return;
  state_->chosen[channel] = on;
  PlayerPrefs::SetInt(keyOfPlayer(str(key_, channel)), on);
}
void ChannelSwitch::force(const List<int64_t>& channels) {
  // Changes that the player made under the former rules go as well. Channels that aren't listed
  // are not turned off; they follow the player's choice.
  state_->forced.clear();
  for (int64_t channel : channels) state_->forced[channel] = true;
}

// Stands before the switches because they copy it when they are constructed, which happens in the
// order written here.
static const List<int64_t> allButRecruiting{Channel_System,      Channel_World, Channel_Scene,
                                            Channel_CrossServer, Channel_Guild, Channel_Team};
ChannelSwitch inComposite{"ShowInComposite_", allButRecruiting, true};
ChannelSwitch inStrip{"ShowInMainMenu_", allButRecruiting, false};
ChannelSwitch playsSpeech{"AutoPlayVoice_", {Channel_Guild, Channel_Team}, true};

bool stripFollowsChat() { return PlayerPrefs::GetInt(keyOfPlayer("ShowInMainMenuByActiveState")) == 1; }
void setStripFollowsChat(bool on) { PlayerPrefs::SetInt(keyOfPlayer("ShowInMainMenuByActiveState"), on); }

bool showsInStrip(int64_t channel) {
  if (channel == Channel_Trumpet) return false;  // loudspeaker lines have their place above the strip
  // A map's rule goes before both ways of choosing. Without one, and if the strip follows the
  // chat, an open guild tab lets only guild lines through, while the composite tab lets through
  // what inComposite has on.
  if (const auto here = inStrip.onThisMap(channel)) return *here;
  if (!stripFollowsChat()) return inStrip.isChosen(channel);
  const int64_t page = account->page;
  return page == Channel_Composite ? inComposite.isOn(channel) : page == channel;
}

bool stripTellsSpeechChannel() {
  return PlayerPrefs::GetInt(keyOfPlayer("MainMenuAutoPlayVoiceIcon"), 1) == 1;
}
void setStripTellsSpeechChannel(bool on) {
  PlayerPrefs::SetInt(keyOfPlayer("MainMenuAutoPlayVoiceIcon"), on);
}

void setShownChannel(int64_t channel) { account->page = channel; }

int64_t openingChannel() { return account->opensOn ? account->opensOn : account->page; }
int64_t voiceChannel() {
  return account->mapSpeaks ? account->mapSpeaks : account->speaks ? account->speaks : int64_t{Channel_World};
}
// On a map that sets a channel to speak in, only that one is replaced. speaks keeps the player's
// former choice, which counts again as soon as a map sets none.
void setVoiceChannel(int64_t channel) {
  (account->mapSpeaks ? account->mapSpeaks : account->speaks) = channel;
}

void applyMapRules() {
  // Without rules the lists are empty: both switches lose what was forced, and both channels
  // become 0.
  const auto& rule = MainMenuManager::mapRules().orEmpty();
  inStrip.force(rule.Chatchannel);
  playsSpeech.force(rule.Chatvoice);
  auto first = [](const List<int64_t>& candidates) {
    // The order of the list is the order of preference: of guild, team and world, a player with a
    // team but no guild gets the team. If none fits, 0 leaves it to the player's choice.
    for (int64_t channel : candidates)
      if (isChannelOpen(channel) && (channel != Channel_Team || TeamManager::team().teamID)) return channel;
    return int64_t{0};
  };
  account->opensOn = first(rule.Chatchannel2);
  account->mapSpeaks = first(rule.Chatvoice2);
  // Sent last, since voiceChannel() reads the mapSpeaks set just above.
  eventHub::emit(voiceChannelChosen, voiceChannel());
}

// ---- what the player writes ----

void rememberWritten(std::string_view text, bool toAll) {
  constexpr int64_t most = 2;
  List<std::string>& written = account->written[toAll];
  if (text.empty()) return;
  // The newest stands first, so cutting the end drops the oldest: after "a", "b" and "c" there
  // remain "c" and "b".
  written.insert(written.begin(), std::string(text));
  if (written.size() > most) written.resize(most);
}
std::string writtenBefore(int64_t index, bool toAll) {
  const List<std::string>& written = account->written[toAll];
  return index >= 1 && index <= written.size() ? written[index - 1] : "";
}

namespace {
std::string phraseKey(int64_t slot, bool toAll) {
  // Slot 3 of player 7 is "1_3_QuickChat_7", and for the loudspeaker "2_3_QuickChat_7".
  return str(toAll ? 2 : 1, "_", slot, "_QuickChat_", PlayerInfo::me().id);
}
}  // namespace

std::string quickPhrase(int64_t slot, bool toAll) {
  // Empty means not read yet, as setQuickPhrase() takes no empty text. The game's own phrase,
  // "Chat03" for slot 3, fills in if the device has none.
  std::string& kept = account->phrases[{slot, toAll}];
  if (kept.empty()) kept = PlayerPrefs::GetString(phraseKey(slot, toAll), phrase(str("Chat0", slot)));
  return kept;
}
void setQuickPhrase(int64_t slot, std::string_view text, bool toAll) {
  if (text.empty()) return;
  account->phrases[{slot, toAll}] = text;
  PlayerPrefs::SetString(phraseKey(slot, toAll), text);
}
InputPage& inputPage() { return account->input; }

// ---- screens ----

bool isInRoom() { return RingFightManager::isScreenOpen() || SeaFightManager::roomPanelIsOpen(); }

namespace {
void openChat(ChatVisit visit) { ChatMainPanel.onLayer(isInRoom() ? aboveRoom : 0).Open(std::move(visit)); }
}  // namespace

void openScreen(Callback<> back) { openChat({.back = std::move(back)}); }
void showInChat(const ChatLink& link, Callback<> back) {
  openChat({.back = std::move(back), .link = std::optional(link)});
}
void openStrip() { ChatStripPanel.Open(); }

void raiseAboveRoom(bool on) {
  for (auto screen : {"Chat_MainPanel", "SocialBasePanel"}) UILayers::moveTo(screen, on ? aboveRoom : 0);
  for (auto screen : {"Social_FriendsPanel", "ViewPlayerMainPanel", "EmailMainPanel"})
    UILayers::moveTo(screen, on ? aboveRoom : 1);
}

namespace {

// This channel came later, so it is turned on once for each player, whatever they had chosen.
void turnOnOtherServers() {
  // The mark has the player's id in it and stays on the device, so later PlayerBaseInfo messages
  // change nothing, and a player who then turns the channel off keeps it off.
  const std::string mark = keyOfPlayer("FouceResetDefaul");
  if (PlayerPrefs::GetInt(mark)) return;
  PlayerPrefs::SetInt(mark, 1);
  inStrip.turn(Channel_CrossServer, true);
  inComposite.turn(Channel_CrossServer, true);
}
const Handlers login{+[](const msg::PlayerBaseInfo&) { turnOnOtherServers(); }};

void reg() {
  startReceiving();
  login.reg();
}
void unreg() {
  stopReceiving();
  login.unreg();
}

}  // namespace
}  // namespace ChatManager

namespace NewChatManager = ChatManager;  // its name outside the layer
// The quoted names are those that callers outside the layer use, so they must stay as they are
// when a function here is renamed.
MODULE(
    "manager/NewChatManager", NewChatManager, reg, knownAs("UnReg", unreg),
    knownAs("CheckPrivateClear", shortenTalks), knownAs("CheckMapAI", applyMapRules),
    knownAs("ClearChatHistory", dropOldLines), knownAs("OpenMiniPanel", openStrip),
    knownAs("OpenMainPanel", openScreen), knownAs("LocalTrumpet", showTrumpet),
    knownAs("SendThreeBattleLinkMsg", callOthers))

}  // namespace layer
