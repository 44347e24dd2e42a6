#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "Config/Table.h"
#include "core/handler.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/NewChatManager.h"

namespace msg {
struct GS2U_channelNotice;
}

namespace NewChatManager {

enum Channels : int64_t {
  Channel_Composite = 1,
  Channel_System,
  Channel_Recruit,
  Channel_World,
  Channel_Scene,
  Channel_CrossServer,
  Channel_Guild,
  Channel_Team,
  Channel_Trumpet,
  Channel_Private,
};

// A line as it is kept. A sender below 1 is the game itself.
struct ChatRecord : msg::ChatLine {
  int64_t m_voiceKey = 0, m_voiceSeconds = 0, m_voiceCount = 0;
  bool m_isVoice = false, m_voiceRead = false;
  std::string m_noticeIndex = {};  // of a notice, which may stand in several channels
  int64_t m_channelIndex = 0;
};

// What a line can lead to. Whoever offers an item knows what its record is.
struct ChatLink {
  std::string tag = {};       // "[%0]" an item, "[#0]" a place, "[~0]" a team, "[!0]" others
  std::string shown = {};     // in its place where the player writes: "[Sword]", "Plains<12,5>"
  std::string plain = {};     // where links may not go
  List<int64_t> values = {};  // of an item: its id, its kind, quality and stars
  std::string itemRecord = {};
};
inline ChatLink itemLink(int64_t /*id*/, int64_t /*itemId*/, std::string /*record*/,
                         std::optional<int64_t> /*quality*/ = {}, int64_t /*star*/ = 0) {
  return notBuilt();
}
inline ChatLink placeLink(int64_t /*mapId*/, double /*x*/, double /*z*/, int64_t /*border*/ = 0) {
  return notBuilt();
}

inline void SendMsg(int64_t /*channel*/, std::string_view /*text*/, const ChatLink& = {},
                    int64_t /*receiver*/ = 0) {
  notBuilt();
}
inline void SendWish(std::string_view /*text*/, int64_t /*playerId*/) { notBuilt(); }  // to the guild

// Opens the chat of the world, with the link where the player writes.
inline void ShowInChat(const ChatLink&, Callback<> /*back*/ = {}) { notBuilt(); }

inline void OpenMainPanel(Callback<> /*back*/ = {}) { notBuilt(); }

// For the main screen: the strip beside it, and the end of a map, when old lines go.
inline void OpenMiniPanel() { notBuilt(); }
inline void ClearChatHistory() { notBuilt(); }

// Lines, from 1, and whoever hears new ones; channel 0 is all of them.
inline Found<ChatRecord> GetChatData(int64_t /*channel*/, int64_t /*index*/) { return notBuilt(); }
inline int64_t GetChannelDataCount(int64_t /*channel*/) { return notBuilt(); }
[[nodiscard]] inline Subscription BindHandleChatInfo(Callback<const ChatRecord&> /*receiver*/,
                                                     int64_t /*channel*/ = 0) {
  notBuilt();
  return {};
}

// A system line. Only the first copy of a notice also stands in the composite channel.
inline void AddChannelNotice(Channels, const msg::GS2U_channelNotice&, int64_t /*copy*/) { notBuilt(); }
// "[#0]" in the text is the place that the position names.
inline void SendLink(Channels, std::string_view /*text*/, const List<int64_t>& /*position*/) { notBuilt(); }

// May the player write or speak there now? Both say why not.
inline bool CheckVoiceLimit(int64_t /*channel*/) { return notBuilt(); }
inline bool CheckChatCD(int64_t /*channel*/, bool /*silent*/ = false) { return notBuilt(); }  // true: not yet
inline void SetWeddingSayFlag(bool) { notBuilt(); }   // only the game itself listens in the wedding hall
inline void SetServerTeamOpen(bool) { notBuilt(); }   // chat, friends and mail open above the room
inline void SwitchNotCheckInfo(bool) { notBuilt(); }  // for testers: no word filter

}  // namespace NewChatManager
