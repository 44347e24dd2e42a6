/*
 * Keeps what the server tells about the guild's dungeons in membership(), answers questions about
 * it and takes the player through the end of a fight. The handlers replace or patch the stored
 * lists and then emit dungeonsChanged. A fight's result is stored first, then the battle closes
 * and the end panel opens, and closeDungeonResult() leads on from there.
 */
#include "config/MapAi.h"
#include "core/EventHandler.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/timeText.h"
#include "features/guild/GuildManagerPrivate.h"
#include "host/GameSceneManager.h"
#include "host/Setup.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/showsAgain.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/guides/FeatureWays.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/CommonUI/Screens.h"

// The guild's dungeons, and the boxes that they leave for members who fought there.
namespace layer::GuildManager {
namespace {

// The result points into the stored list, so it holds only until the next GS2U_GuildDungeonInfo
// replaces that list. Null if the dungeon isn't in it.
msg::GuildDungeon* find(int64_t dungeonId) {
  auto& all = membership().dungeons.m_dungeonInfoList;
  return lookUp(all, dungeonId, &msg::GuildDungeon::m_dungeonID);
}

void GS2U_GuildDungeonInfo(const msg::GS2U_GuildDungeonInfo& news) {
  membership().dungeons = news;
  eventHub::emit(dungeonsChanged);
}
void GS2U_GuildDungeonRank(const msg::GS2U_GuildDungeonRank& news) {
  membership().ranks = news;
  eventHub::emit(dungeonsChanged);
}
void askForDungeons(Awaited how = {}) { send(msg::U2GS_GetGuildDungeonInfo{}, how); }
void GS2U_GetGuildDungeonBoxResult(const msg::GS2U_GetGuildDungeonBoxResult& reply) {
  if (!succeeded(reply.m_result, "Guild_BoxTaken")) return askForDungeons(quietly);  // another may have it
  if (auto dungeon = find(reply.m_dungeonID)) {
    const int64_t me = PlayerInfo::me().id;
    // m_index counts from 1: a reply for box 3 marks element 2.
    dungeon->m_award_list[reply.m_index - 1].m_playerID = me;
    // Either this or the mark on the box is enough for isDoneWith() to be true without asking the
    // server again.
    erase_if(dungeon->m_member_list, [me](int64_t id) { return id == me; });
  }
  // dungeonsAreRed() looks at this list, so the red point can go out with the last entry.
  erase_if(membership().dungeons.m_boxDungeonIDList, [&](int64_t id) { return id == reply.m_dungeonID; });
  eventHub::emit(dungeonsChanged);
}
void GS2U_GuildDungeonFightResult(const msg::GS2U_GuildDungeonFightResult& news) {
  if (!DungeonEnd::concerns(MapAi::guildDungeon)) return;
  if (!DungeonManager::isMainCity()) GameSceneManager::ReleaseLocalState();  // the result may come late
  membership().fight = news;
  DungeonEnd::closeBattle();
  GuildDungeonRankPanel.Close();
  GuildDungeonEndPanel.Open();
  showsAgain([] { GuildDungeonEndPanel.Open(); });
}

std::string clockText(int64_t second) { return durationText("H:mm", double(second)); }

}  // namespace

const Handlers dungeonNews{
    GS2U_GuildDungeonInfo, GS2U_GuildDungeonRank, GS2U_GetGuildDungeonBoxResult,
    GS2U_GuildDungeonFightResult};

LookupResult<msg::GuildDungeon> findDungeon(int64_t dungeonId) { return find(dungeonId); }
// True if the player isn't among the members listed for the dungeon, or if one of its boxes
// already bears their id. A dungeon that isn't in the list counts as not done.
bool isDoneWith(int64_t dungeonId) {
  auto dungeon = find(dungeonId);
  if (!dungeon) return false;
  const int64_t me = PlayerInfo::me().id;
  return !contains(dungeon->m_member_list, me) ||
         std::ranges::any_of(dungeon->m_award_list, [me](const auto& box) { return box.m_playerID == me; });
}

// Needs two windows in the setup, each a start and an end in seconds of the day, such as 45000 for
// 12:30. With fewer, or with a first window that isn't above zero at both ends, the result stays
// empty.
DoubleTime doubleTime() {
  const auto& windows = ScriptCallHost::GetGlobalSetupTextParam2("Guide_Boss_Double");
  if (windows.size() < 2) return {};
  struct Window {
    int64_t start, end;
    // The end is outside: a window from 43200 to 46800 holds 12:59:59 but not 13:00:00.
    bool contains(int64_t second) const { return start <= second && second < end; }
  };
  const Window first{windows[0][0], windows[0][1]}, second{windows[1][0], windows[1][1]};
  if (first.start <= 0 || first.end <= 0) return {};
  const int64_t now = timer::timeOfDay();
  return {
      first.contains(now) || second.contains(now), clockText(first.start), clockText(first.end),
      clockText(second.start), clockText(second.end)};
}
bool dungeonsAreRed() {
  return guildRecord() && !membership().dungeons.m_boxDungeonIDList.empty() && !mustWait();
}

// Only an open panel needs fresh data at once, since openGuildDungeons() asks anyway when it opens
// the panel.
static const EventHandler nextDay{ServerValueManager::settled, [] {
                                    if (GuildDungeonPanel.isThere()) askForDungeons();
                                  }};
void openGuildDungeons(Callback<> back) {
  GuildMainPanel.Close();  // it would cover the dungeons
  GuildPagePanel.Close();
  GuildDungeonPanel.Open(std::move(back));
  askForDungeons();
}
void closeDungeonResult() {
  constexpr int64_t guildDungeons = 11;
  GuildDungeonEndPanel.Close();
  if (!PlayerInfo::isInGuild()) return FeatureWays::leaveFor({});  // they were thrown out during the fight
  CommonUI::openWayIn(guildDungeons);
}

}  // namespace layer::GuildManager
