/*
 * Runs the boss's part of the camp: its menu entry, rewards by weekday and world level, film,
 * rankings and fight. The server's messages drive it, and write into the `camp` state shared with
 * the feast's source, which registers the handlers from here. When the boss comes, the player in
 * the camp is sent towards it; when the fight ends, the state is marked and applyPhase() brings
 * the screens up to date. The timers for the day's turns are set here as well, for feast and boss
 * alike.
 */
#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/ModuleState.h"
#include "core/Subscription.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/guild/camp/GuildCampManagerPrivate.h"
#include "host/GameSceneManager.h"
#include "host/GuildCamp.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Walking.h"
#include "schema/MonsterInfo.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/forMe.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/start/TimeManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace GuildCampManager {
namespace {

constexpr std::string_view pushMark = "GuildBossPush";

LookupResult<DinnerBossBaseRow> todaysRow() { return DinnerBossBaseData.Get(timer::dayOfWeek()); }

// Asks the player whether they go to the boss. They can refuse for the whole day.
void askToFight() {
  // The question may stay open for long, so guild and fight are tied to the answer: if either has
  // changed by then, the player isn't sent to the camp.
  CommonNotice::confirm(
      {.content = phrase("GuildBossPush_Ask"),
       .showsClose = true,
       .buttons = {
           {phrase("GuildBossPush_NotToday"), [](bool) { ServerValueManager::markToday(pushMark); }},
           {phrase("GuildBossPush_Go"),
            unlessChanged([] { return PlayerInfo::isInGuild() && bossIsFought(); }, enterCamp)}}});
}
const MainMenuEntry bossEntry{
    {.name = "MainMenuPanelDy_GuildCamp",
     .gate = bossGate,
     .area = MainMenuEntry::strip,
     .shows =
         [] {
           return PlayerInfo::isInGuild() && bossIsFought() && !isInCamp() &&
                  ServerValueManager::isNewDayFor(pushMark) &&
                  MainMenuManager::mapRules().orEmpty().AreaShow16 > 0;
         },
     .press = askToFight}};

}  // namespace

// The rewards

int64_t todaysBoss() {
  const auto& boss = todaysRow().orEmpty().Boss;
  // The boss's id is the second number of the first entry. A day without a row, or with a shorter
  // entry, gives 0.
  return boss.empty() || boss[0].size() < 2 ? 0 : boss[0][1];
}

// The first entry that fits wins, both ends included. With (1, 50, 1) and (51, 0, 2), level 50
// gives 1 and level 300 gives 2, as the second has no end. An empty list gives 0, but a level that
// no entry holds gives 1.
int64_t tierAt(int64_t level, const Groups& tiers) {
  if (tiers.empty()) return 0;
  for (const auto& [from, to, tier] : rowsOf<3>(tiers))
    if (from <= level && (to == 0 || level <= to)) return tier;
  return 1;
}

namespace {

// The entries for today's boss, the world's level and the player's career.
template <class Rows, class Row>
Groups groupsForPlayer(Rows& table, Groups Row::* column, int64_t careerAt) {
  // The tier comes from today's boss and picks the row together with the weekday, so both tables
  // must be keyed by the same pair.
  const int64_t tier = tierAt(ServerValueManager::info().worldLevel, todaysRow().orEmpty().WLOrder);
  Groups mine;
  for (const auto& group : table.Get(key(tier, timer::dayOfWeek())).orEmpty().*column)
    if (group.size() > careerAt && isForMe(group[careerAt])) mine.push_back(group);
  return mine;
}

}  // namespace

Groups bossRewards(Groups DinnerBossAwardRow::* column, int64_t careerAt) {
  return groupsForPlayer(DinnerBossAwardData, column, careerAt);
}
Groups bossLots(Groups DinnerBossAuctRow::* column, int64_t careerAt) {
  return groupsForPlayer(DinnerBossAuctData, column, careerAt);
}

// The fight

void showBirth(int64_t bossId) {
  const auto& film = MonsterBaseData.Get(bossId).orEmpty().BornCinematicsPath;
  if (!film.empty()) ScriptCallHost::PlayCinematicIn("zhanmenglingdi_cinematic", film, [] {});
}

namespace {

void playBossFilm() {
  // Checked again when the delay runs out, since the player may have left the camp during it.
  if (isInCamp()) showBirth(todaysBoss());
}

void goToBoss() {
  constexpr int64_t fightsTheBoss = 3;
  GameSceneManager::SetControllerAIControl(fightsTheBoss);
  const auto& born = todaysRow().orEmpty().BossBorn;
  // The first entry's second and third numbers are the place to walk to; its first number isn't
  // used here.
  if (!born.empty()) LocalPlayer::MoveTo({born[0][1], born[0][2]});
}

}  // namespace

void scheduleBossFilm() {
  constexpr std::string_view tag = "GuildBossShow";
  constexpr int64_t filmLasts = 4, soon = 20;
  if (!camp->times) return;
  // The film should end as the boss appears. With the boss at 5000, a GuildDinnerBossTime of 10
  // and the clock at 4990, the wait is 5000 + 10 - 4990 - 4 = 16, so it starts at 5006 and lasts
  // until 5010.
  const double wait = double(camp->times->boss) +
                      double(ScriptCallHost::GetGlobalSetupParam("GuildDinnerBossTime")) - timer::time() -
                      filmLasts;
  // Too late or too early, nothing is scheduled. That is why this is called again both on arriving
  // in the camp and when the feast's result opens.
  if (wait < 0 || wait > soon) return;
  timer::cancelDelay(tag);
  timer::delay(wait, playBossFilm, tag);
}

void watchPhases() {
  if (!camp->times) return;
  constexpr std::string_view tags[] = {"Guild_Feast_Open", "Guild_BossPush_Open", "Guild_BossPush_Close"};
  // The last second still belongs to the fight, so the turn comes one second after it; at `end`
  // itself isRunning() would still be true.
  const int64_t turns[] = {camp->times->start, camp->times->boss, camp->times->end + 1};
  for (size_t i = 0; i < std::size(tags); ++i) {
    const auto turn = double(turns[i]);
    // Cancelled even if nothing new is set below, so a turn that the server has moved leaves no
    // old timer behind.
    timer::cancelCallAt(tags[i]);
    // The timer takes only a time of day, so a turn on another date would go off today. The
    // handler for the new day sets the timers that were left out here.
    if (turn > timer::time() && timer::isSameDate(turn, timer::time()))
      timer::callAt(timer::timeOfDay(turn), applyPhase, tags[i]);
  }
}
static const EventHandler nextDay{TimeManager::newDay, watchPhases};

// Ranks

namespace {
size_t placeOf(Ranks whose) { return whose == Ranks::players ? 0 : 1; }
}  // namespace

const msg::CampRanks& topRanks(Ranks whose) { return camp->ranks[placeOf(whose)]; }
const msg::CampRanks& fullRanking(Ranks whose) { return camp->rankings[placeOf(whose)]; }
void askForRanking(Ranks whose) {
  send(msg::U2GS_bonfire_detail_rank_req{.m_type = static_cast<int64_t>(whose)});
}
void forgetRanks() {
  for (Ranks whose : {Ranks::players, Ranks::guilds}) {
    camp->ranks[placeOf(whose)] = {};
    camp->rankings[placeOf(whose)] = {};
  }
}

namespace {

// Each message replaces the whole list, and listeners aren't told which of the four has changed.
void setRanks(msg::CampRanks& place, const msg::CampRanks& news) {
  place = news;
  eventHub::emit(ranksChanged);
}
void GS2U_bonfire_player_rank_sync(const msg::GS2U_bonfire_player_rank_sync& news) {
  setRanks(camp->ranks[0], news);
}
void GS2U_bonfire_guild_rank_sync(const msg::GS2U_bonfire_guild_rank_sync& news) {
  setRanks(camp->ranks[1], news);
}
void GS2U_bonfire_player_rank_detail(const msg::GS2U_bonfire_player_rank_detail& news) {
  setRanks(camp->rankings[0], news);
}
void GS2U_bonfire_guild_rank_detail(const msg::GS2U_bonfire_guild_rank_detail& news) {
  setRanks(camp->rankings[1], news);
}

MapState<bool> fightsBoss;  // the boss has come while the player was in the camp
void GS2U_bornfire_boss_refresh_sync(const msg::GS2U_bornfire_boss_refresh_sync&) {
  // The mark is set only for a player who is in the camp at this moment; goOnFightingBoss() does
  // nothing without it.
  if (!isInCamp()) return;
  *fightsBoss = true;
  goOnFightingBoss();
}
void GS2U_bonfire_end(const msg::GS2U_bonfire_end&) {
  *fightsBoss = false;
  if (isInCamp()) {
    CommonUI::closeExpCountDown();
    GuildBossEndPanel.Open();
  }
  // The gains go first and `bossGone` is set before applyPhase(), which reads it to decide whether
  // the feast's result may still open.
  camp->forgetInfo();
  camp->bossGone = true;
  applyPhase();
}

// The boss speaks during the fight: until that is over nobody fights, and there are boxes to open.
MapState<Subscription> peace;
void GS2U_bonfire_boss_say(const msg::GS2U_bonfire_boss_say& line) {
  if (!isInCamp()) return;
  BattleUIManager::BossTalk(line.m_index);
  *peace = Subscription([] { LocalPlayer::SetBattleState(true); });
  // Comes after `peace` is replaced: if the boss speaks twice in a row, letting go of the earlier
  // subscription turns the battle state on, and this must have the last word.
  LocalPlayer::SetBattleState(false);
  LocalPlayer::CheckCamp();
  eventHub::emit("G_LoadBox");
  eventHub::emit("G_ClearBossVfx");
}
void GS2U_bonfire_boss_event_end(const msg::GS2U_bonfire_boss_event_end&) {
  if (!isInCamp()) return;
  *peace = {};
  // By now emptying `peace` has turned the battle state on again, so the camps are checked with
  // the fight resumed.
  LocalPlayer::CheckCamp();
  eventHub::emit("G_ClearBox");
  eventHub::emit("G_LoadBossVfx");
}

}  // namespace

// Also called on arrival, where the mark tells whether there is a fight to go back to. The
// countdown is opened anew as well, since experience goes on during the fight.
void goOnFightingBoss() {
  if (!*fightsBoss) return;
  countDownToExp();
  goToBoss();
}

const Handlers bossHandlers{GS2U_bornfire_boss_refresh_sync, GS2U_bonfire_player_rank_sync,
                            GS2U_bonfire_guild_rank_sync,    GS2U_bonfire_player_rank_detail,
                            GS2U_bonfire_guild_rank_detail,  GS2U_bonfire_end,
                            GS2U_bonfire_boss_say,           GS2U_bonfire_boss_event_end};

}  // namespace GuildCampManager
}  // namespace layer
