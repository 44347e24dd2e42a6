#pragma once
#include <cstdint>
#include <string>

#include "Config/Table.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/GuildManager.h"

// The player's guild.
namespace GuildManager {

enum Post : int64_t { member, elite, elder, viceChairman, grandElder, chairman };
inline std::string GetTitleString(int64_t /*post*/) { return notBuilt(); }  // in any guild

inline Found<msg::Guild> _GuildBaseData() { return notBuilt(); }  // nothing until the server told of it
inline int64_t GetPlayerNRank() { return notBuilt(); }            // the player's post
inline bool isOfficer() { return GetPlayerNRank() >= viceChairman; }
inline bool IsApplyLimitTime() { return notBuilt(); }  // the player left one only just now

inline int64_t GetBuildLevel(int64_t /*building*/) { return notBuilt(); }
inline int64_t GetGuildLevel() { return GetBuildLevel(1); }
inline int64_t buildingGives(int64_t /*building*/, int64_t /*attribute*/) {
  return notBuilt();
}  // at its level

// Boxes of the guild's god.
inline bool IsInFeteList(int64_t /*box*/) { return notBuilt(); }                 // the player has taken it
inline void GodAwardItems(const List<int64_t>& /*boxes*/) { notBuilt(); }        // that were just taken
inline int64_t GetLv2ScrificeCount(int64_t id) { return buildingGives(2, id); }  // further gifts of a day

inline int64_t envelopeGoldLimit() { return notBuilt(); }  // of a day

inline void CreateGuild() { notBuilt(); }
inline void openGuildList(Callback<> /*back*/ = {}) { notBuilt(); }
inline void openGuildUI(Callback<> /*back*/ = {}) { notBuilt(); }
inline void OpenPage(int64_t /*page*/, int64_t /*subPage*/ = 0, Callback<> /*back*/ = {}) { notBuilt(); }
inline void openGuildCopyMap(Callback<> /*back*/) { notBuilt(); }
inline void openGuildGivePiecePanel(int64_t /*playerId*/) { notBuilt(); }  // for what that member wishes

}  // namespace GuildManager
