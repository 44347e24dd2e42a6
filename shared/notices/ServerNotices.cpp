/*
 * Receives the server's notices and error tips and shows them as marquees, floating texts, popups
 * or lines of the chat. For a channel notice, channelsOf() turns its index into channel ids,
 * chatOf() tells which of these belong to the chat, and show() serves the others. What goes to the
 * guild channel is limited to the player's own guild. The table by index stays in state, and
 * listenToServer() calls reg() for the handlers.
 */
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "host/GameSceneManager.h"
#include "host/GameSettingManager.h"
#include "host/GameStates.h"
#include "schema/CommonNotice.h"
#include "schema/GameMessageManager.h"
#include "schema/Host.h"
#include "shared/careers/CareerChangeManager.h"
#include "shared/notices/Chat.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/onceLoaded.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer::CommonNotice {
namespace {

struct State {
  std::map<std::string, std::set<int64_t>, std::less<>> channels;  // by notice index; built on first use
};
ModuleState<State> state;

// Merges the rows that share an Index; only the first list of a row's channel counts, and the set
// drops duplicates and iterates in ascending order. An index without channels gets the static
// empty set, so callers can loop over the result without a check.
const std::set<int64_t>& channelsOf(std::string_view noticeIndex) {
  if (state->channels.empty())
    for (const auto& row : NoticeChannelData.rows())
      if (!row.channel.empty())
        state->channels[row.Index].insert(row.channel[0].begin(), row.channel[0].end());
  static const std::set<int64_t> none;
  auto found = lookUp(state->channels, noticeIndex);
  return found ? *found : none;
}

// The chat channel in which a notice channel shows, for those that show in the chat.
std::optional<ChatManager::Channels> chatOf(int64_t channel) {
  switch (channel) {
    case worldSystemChannel: return ChatManager::Channel_World;
    case guildChannel: return ChatManager::Channel_Guild;
    case mapChannel: return ChatManager::Channel_Scene;
    case systemChannel: return ChatManager::Channel_System;
    default: return {};
  }
}

// Every channel but the guild one is open to the player. The test against 0 matters when both ids
// are 0: without it a notice with guild 0 would match a player whose guildID is 0.
bool isForPlayer(int64_t channel, int64_t guildID) {
  return channel != guildChannel || (guildID != 0 && guildID == PlayerInfo::me().guildID);
}

// Callers come here only after chatOf() has found nothing, so the default case is met by ids that
// neither switch knows.
void show(int64_t channel, std::string_view text) {
  switch (channel) {
    case marqueeChannel: return showMarquee(text);
    case playChannel: return showPlayNotice(text);
    case dropChannel: return floatText(text);
    case marryChannel: return announceWedding(text);
    case localChannel: return showLocalNotice(text);
    default: printError(str("system notice Error channel ID:", channel));
  }
}

// One setting hides the whole marquee. The other hides, of the wedding channel, just the notices
// whose index contains SongHua_text, so the rest of that channel still shows.
bool playerHides(int64_t channel, std::string_view noticeIndex) {
  if (channel == marqueeChannel) return GameSettingManager::HideNotice();
  return channel == marryChannel && GameSettingManager::HideFlowers() &&
         noticeIndex.find("SongHua_text") != noticeIndex.npos;
}

// Without a record the notice goes to no channel of the chat.
void routeNotice(std::string_view noticeIndex, std::string_view text, const msg::GS2U_channelNotice* notice) {
  // Numbers the chat entries made from one notice, counting only those added: a guild notice
  // skipped for another guild's player uses up no number, so the next chat channel still gets 1.
  int64_t copy = 0;
  for (int64_t channel : channelsOf(noticeIndex)) {
    auto chat = chatOf(channel);
    if (!chat && !playerHides(channel, noticeIndex)) show(channel, text);
    if (chat && notice && isForPlayer(channel, notice->m_guildID))
      ChatManager::addNotice(*chat, *notice, ++copy);
  }
}

// No row and an empty ErrorString look the same to callers: GS2U_SendTipID() then stays silent,
// while GS2U_KickMe() falls back to the code.
std::string errorText(int64_t code) {
  auto row = ErrorMessageData.Get(code);
  return row ? row->ErrorString : "";
}

void GS2U_SendTipMsg(const msg::GS2U_SendTipMsg& tip) { floatText(tip.m_msg); }
void GS2U_SendTipID(const msg::GS2U_SendTipID& tip) {
  if (auto text = errorText(tip.m_errorCode); !text.empty()) floatText(text);
}
void GS2U_LoginAnnounce(const msg::GS2U_LoginAnnounce& announce) { showMarquee(announce.m_announce); }
void GS2U_marqueeAnnounce(const msg::GS2U_marqueeAnnounce& announce) {
  showMarquee(announce.m_announce, announce.m_playTimes);
}

void GS2U_KickMe(const msg::GS2U_KickMe& kick) {
  enum Reason : int64_t { endsGame = 143002, needsUpdate = 143007, changesCareer = 143009 };
  std::string text = errorText(kick.m_reason);
  if (text.empty()) text = str("code:", kick.m_reason);
  switch (kick.m_reason) {
    case endsGame: return GameSceneManager::ExitGame(kick.m_reason);
    case needsUpdate: return ScriptCallHost::BeginUpdateResource(kick.m_reason);
    case changesCareer: return CareerChangeManager::returnToLogin();
    case 143001:  // these lead back to the login
    case 143003:
    case 143004:
    case 143005:
    case 143006: return ScriptCallHost::ShowGoLogin(text);
    // The lambda copies the text, as the popup may run after this handler has returned, when a map
    // is still loading.
    default: return onceLoaded([text] { showPopup(text); });
  }
}

void GS2U_channelPosNotice(const msg::GS2U_channelPosNotice& notice) {
  for (int64_t channel : channelsOf(notice.m_noticeIndex)) {
    auto chat = chatOf(channel);
    if (!chat) printError(str("GS2U_channelPosNotice notice Error channel ID:", channel));
    else if (isForPlayer(channel, notice.m_guildID))
      ChatManager::addPlaceLine(*chat, notice.m_notice + "<color=#5aca2e>[#0]</color>", notice.m_posList);
  }
}

}  // namespace

void GS2U_channelNotice(const msg::GS2U_channelNotice& notice) {
  constexpr int64_t near = 5;  // levels: bosses further above or below the player are no news for them
  // A boss level of 0 skips this filter. For a player of level 100, bosses of levels 95 to 105
  // pass, and 106 is dropped before any channel is looked up.
  const int64_t above = math::difference(notice.m_bossLevel, PlayerInfo::me().level);
  if (notice.m_bossLevel != 0 && (above < -near || above > near)) return;
  routeNotice(notice.m_noticeIndex, notice.m_notice, &notice);
}
void showChannelNotice(std::string_view noticeIndex, std::string_view text) {
  routeNotice(noticeIndex, text, nullptr);
}

void showInChannel(const msg::GS2U_channelNotice& notice) {
  // Here the index is itself the number of one channel, so the table isn't asked and at most one
  // chat entry is made, with number 1.
  int64_t channel = toWhole(notice.m_noticeIndex);
  if (auto chat = chatOf(channel); !chat) show(channel, notice.m_notice);
  else if (isForPlayer(channel, notice.m_guildID)) ChatManager::addNotice(*chat, notice, 1);
}

namespace {
// Refuses requests that have no reply of their own, and players whom the game server doesn't let in.
void GS2U_GenErrorNotify(const msg::GS2U_GenErrorNotify& news) { refused(news.m_errorCode); }

const Handlers handlers{GS2U_GenErrorNotify,  GS2U_SendTipMsg, GS2U_SendTipID,     GS2U_LoginAnnounce,
                        GS2U_marqueeAnnounce, GS2U_KickMe,     GS2U_channelNotice, GS2U_channelPosNotice};
}  // namespace
void listenToServer() { handlers.reg(); }

}  // namespace layer::CommonNotice
