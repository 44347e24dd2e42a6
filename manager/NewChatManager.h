#pragma once
#include <cstdint>
#include <string_view>

#include "core/List.h"
#include "core/notBuilt.h"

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

// A system line. Only the first copy of a notice also stands in the composite channel.
inline void AddChannelNotice(Channels, const msg::GS2U_channelNotice&, int64_t /*copy*/) { notBuilt(); }
// "[#0]" in the text is the place that the position names.
inline void SendLink(Channels, std::string_view /*text*/, const List<int64_t>& /*position*/) { notBuilt(); }

}  // namespace NewChatManager
