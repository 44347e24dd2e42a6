/*
 * Keeps what the server tells of the battle on the contest's map and picks the rewards that fit
 * the player. The message handlers write into one shared `Battle` and then emit `battleChanged`,
 * so screens can read it again through `battle()`; a final result opens the countdown instead. The
 * reward functions go through the score tables by server kind, level and the guild's own zone. The
 * bridge is lowered in two steps, with a timer between them.
 */
#include "config/MapAi.h"
#include "core/Module.h"
#include "core/lookUp.h"
#include "core/timer.h"
#include "features/guild/GuildManager.h"
#include "features/guild/contest/GuildContestManagerPrivate.h"
#include "host/GameSceneManager.h"
#include "host/GuildContests.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/StageNews.h"
#include "shared/player/Me.h"

namespace layer::GuildContestManager {

static MapState<Battle> theBattle;
const Battle& battle() { return *theBattle; }

namespace {
template <class Row>
List<List<int64_t>> rewardInOwnZone(const Row& row) {
  // The order follows the zone numbers, which count from 1: zone 1 reads `AwardS`, zone 5
  // `AwardD`. Zone 0 stands for no zone and gives an empty list.
  constexpr List<List<int64_t>> Row::* byZone[zones] = {
      &Row::AwardS, &Row::AwardA, &Row::AwardB, &Row::AwardC, &Row::AwardD};
  const int64_t zone = ownZone();
  return zone ? row.*byZone[zone - 1] : List<List<int64_t>>{};
}
template <class Row>
bool isForPlayer(const Row& row) {
  const int64_t level = PlayerInfo::me().level;
  return isForServer(row.IsUnif) && row.Level1 <= level && level <= row.Level2;
}
}  // namespace

List<StageReward> stageRewards() {
  List<StageReward> rewards;
  LookupResult<GuildPlayerScoreSubRow> first;
  for (const auto& row : GuildPlayerScoreSubData.rows()) {
    if (!isForPlayer(row)) continue;
    // The first fitting row fixes the level band. If bands overlap, a row of another band is left
    // out though it fits: at level 60, after a first row for 50 to 70, a row for 60 to 80 adds
    // nothing.
    if (!first) first = &row;
    if (row.Level1 == first->Level1 && row.Level2 == first->Level2)
      rewards.push_back({row.ScoreSub, rewardInOwnZone(row)});
  }
  return rewards;
}
List<List<int64_t>> rankReward(int64_t rank) {
  for (const auto& row : GuildPlayerScoreData.rows())
    if (isForPlayer(row) && row.Ranking1 <= rank && rank <= row.Ranking2) return rewardInOwnZone(row);
  return {};
}

void openFinalRanks() { GuildContestEndPanel.Open(); }

namespace {

void tellScreens() { eventHub::emit(battleChanged); }

// Colours index `teams` from 1, so any other number from the server has to end as null here.
// Callers that pass a colour from a message must test the result.
msg::ContestTeam* teamOf(int64_t color) {
  return color == yellow || color == blue ? &theBattle->teams[size_t(color - 1)] : nullptr;
}

void GS2U_GCMapInfo(const msg::GS2U_GCMapInfo& news) {
  Battle& battle = *theBattle;
  for (const auto& team : news.m_teams)
    if (auto* kept = teamOf(team.m_color)) *kept = team;
  // The names are read from the kept teams, so those must be stored first. An empty own name is
  // not compared, as it would match a team without a name.
  const std::string own = GuildManager::ownGuildName();
  for (int64_t side : {blue, yellow})
    if (!own.empty() && teamOf(side)->m_name == own) battle.side = side;
  battle.stage = news.m_stage;
  battle.bosses = {news.m_boss1_state, news.m_boss2_state};
  tellScreens();
}

void GS2U_GCMapTeamUpdate(const msg::GS2U_GCMapTeamUpdate& news) {
  using Team = msg::ContestTeam;
  // A key is the place in this list: 1 sets the points, 2 the persons, 3 the flags. Key 4 is
  // skipped, so the order here must stay as the server numbers it.
  constexpr int64_t Team::* fields[] = {&Team::m_point, &Team::m_num_person, &Team::m_num_flag};  // from 1
  for (const auto& update : news.m_updates)
    if (auto* team = teamOf(update.m_color); team && 1 <= update.m_key && update.m_key <= std::ssize(fields))
      team->*fields[update.m_key - 1] = update.m_value;
  tellScreens();
}

void GS2U_GCMapBossStateUpdate(const msg::GS2U_GCMapBossStateUpdate& news) {
  theBattle->bosses = {news.m_boss1_state, news.m_boss2_state};
  tellScreens();
}

void GS2U_GCMapTeamRank(const msg::GS2U_GCMapTeamRank& news) {
  // `ranks` refers to the kept list, so the sort leaves the message alone. Being stable, it keeps
  // the server's order among equal ranks.
  auto& ranks = theBattle->ranks = news.m_ranks;
  std::ranges::stable_sort(ranks, {}, &msg::ContestRanked::m_rank);
  eventHub::emit(DungeonManager::stageChanged);
  tellScreens();
}

void GS2U_GCMapTeamRankSettle(const msg::GS2U_GCMapTeamRankSettle& news) {
  theBattle->settled = news.m_ranks;
  tellScreens();
}
void GS2U_GCResult(const msg::GS2U_GCResult& news) {
  // A result that arrives on another map is dropped, or the countdown would open there.
  if (DungeonManager::map().ai != MapAi::guildHegemony) return;
  theBattle->result = news;
  GameSceneManager::ReleaseLocalState();
  GuildContestCountdownPanel.Open();
}

// The player's own points, which the list of the best three may leave out.
const StageNews news{MapAi::guildHegemony, [] {
                       const auto mine =
                           lookUp(theBattle->ranks, PlayerInfo::me().name, &msg::ContestRanked::m_name);
                       return mine ? ScriptCallHost::phrase("BloodyPanel_Score", mine->m_point) : "";
                     }};

}  // namespace

void lowerBridge() {
  SFXManager::Play2DSound("Sounds/speech/lingdi_gu");
  layDownBridge();
}
void layDownBridge() {
  constexpr std::string_view tag = "LayDownBlocker";
  constexpr double bridgeFalls = 2;
  GameSceneManager::GuildContendHegemonyLayDownBridge();
  // A second call within the two seconds drops the waiting timer and starts a new one, so the
  // blocker is handled once, two seconds after the latest call.
  timer::cancelDelay(tag);
  timer::delay(bridgeFalls, GameSceneManager::GuildContendHegemonyLayDownBlocker, tag);
}

const Handlers battleHandlers{GS2U_GCMapInfo,     GS2U_GCMapTeamUpdate,     GS2U_GCMapBossStateUpdate,
                              GS2U_GCMapTeamRank, GS2U_GCMapTeamRankSettle, GS2U_GCResult};

}  // namespace layer::GuildContestManager
