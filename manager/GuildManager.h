#pragma once
#include <cstdint>
#include <string>

#include "core/notBuilt.h"
#include "host/Callback.h"

namespace GuildManager {

struct Guild {
  std::string m_strGuildName;
  int64_t m_nLevel = 0;
  int64_t m_nExp = 0;
};
inline const Guild* _GuildBaseData() { return notBuilt(); }  // nothing until the server told of it
inline void CreateGuild() { notBuilt(); }
inline void openGuildList() { notBuilt(); }
inline void openGuildCopyMap(Callback<> /*back*/) { notBuilt(); }

}  // namespace GuildManager
