/*
 * Runs a seasonal tournament for one player against rivals given in a record. An update compares
 * the clock with the season's calendar, settles whatever has come due since the last one, records
 * the season and tells of a new stage. The whole state is one season record that the helpers
 * change in place: the first round is drawn, a finished round pairs the next, and the last ones
 * yield kings, prizes and a buff. Updates repeat on the same season, so the steps check results,
 * pairings and the old stage before they act. A fight that the player fought enters by a rule of
 * its own, and the later settlement keeps its result.
 */
#include <algorithm>
#include <random>

#include "app/RecordNotation.h"
#include "app/rules/Buffs.h"
#include "app/rules/Mails.h"
#include "app/rules/Rule.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/ladder/LadderManager.h"
#include "features/ladder/LadderRewardManager.h"
#include "features/ladder/bets.h"
#include "host/Clock.h"
#include "schema/CommonNotice.h"
#include "schema/DungeonManager.h"
#include "schema/PlayerTitleManager.h"

namespace layer {

// The king's ladder goes by the calendar: for weeks everybody fights for points, and in the last one the best
// 32 meet.
namespace {

using namespace LadderManager;
using Record = Character::Record;
using Season = msg::GS2U_GetKing1v1UIRet;
using msg::KingFight, msg::KingPlayer;
using King = decltype(Season::m_king_tops)::value_type;
// selfOf writes this name into the player's entries and blessServer looks for it among the kings,
// so both must use the same text.
constexpr std::string_view ownServer = "Dawn Harbour";
constexpr int64_t mainCity = 2000000, waitingMap = 2108002, fightMap = 2450001;
// 0 is kept free: a fight whose result is 0 has not been decided yet.
enum Result : int64_t { attackerWon = 1, defenderWon };
// Rounds count from 1, while the array of rounds counts from 0, hence the many "round - 1". Rounds
// 1 to 3 bring 32 players down to 4; the semifinals then feed both of the last two rounds.
constexpr int64_t semifinalRound = 4, thirdPlaceRound = 5, finalRound = 6;

// A stage of the season, and when it begins.
struct StageStart {
  double from = 0;
  // It lasts until the next step begins.
  int64_t stage = 0;
};
// The steps must stand in order of time, as advanceSeason walks them and stops at the first one
// that is still to come.
std::vector<StageStart> stageStartsOf(const Calendar& month) {
  std::vector<StageStart> steps{{month.start, regularSeason}, {month.regularEnd, rounds[0].known}};
  for (int64_t i = 0; i < std::ssize(rounds); ++i) {
    // Rounds 1 to 3 are held on the first knockout day, rounds 4 to 6 on the second. Without a row
    // for a day the list ends early, and the last stage before it stays.
    const auto day = knockoutDay(i < 3 ? 1 : 2);
    if (!day) return steps;
    // The row counts its times from midnight, so taking the round's own offset from its start
    // gives the midnight of that day. For i = 4 the offset is starts[1] of the second day.
    const double start = month.rounds[i], midnight = start - double(day->starts[i % 3]);
    // Three games, each with its time to get ready, two pauses between them, and the result. With
    // 10 to get ready, 100 for a game, 20 for a pause and 30 for the result, that makes 30 + 300 +
    // 40 + 30 = 400 seconds.
    const double lasts = double(3 * day->ready + 3 * day->game + 2 * day->pause + day->result);
    if (i % 3 == 0) steps.push_back({midnight + double(day->betsOpen), rounds[i].opens});
    steps.push_back({start, rounds[i].fights});
    steps.push_back({start + lasts, rounds[i].over});
    constexpr double aDay = 86400;
    if (i == 5) steps.push_back({midnight + aDay, seasonOver});
  }
  return steps;
}

bool isOf(const Character& who, const KingPlayer& player) { return player.m_player_id == who.info().m_id; }
bool isOf(const Character& who, const KingFight& fight) {
  return isOf(who, fight.m_attacker) || isOf(who, fight.m_defender);
}
// Ask only about a decided fight: with a result of 0 this names the defender, and loser the
// attacker.
KingPlayer winner(const KingFight& fight) {
  return fight.m_result == attackerWon ? fight.m_attacker : fight.m_defender;
}
KingPlayer loser(const KingFight& fight) {
  return fight.m_result == attackerWon ? fight.m_defender : fight.m_attacker;
}

void say(Character& who, const auto&... parts) {
  who.tell(msg::GS2U_SendTipMsg{.m_msg = str("The king's ladder: ", parts...)});
}

// Neighbours in the list meet, so its order is the bracket: the winners of fights 101 and 102 meet
// in 201. With 32 players round 1 gets the ids 101 to 116. A last player without a neighbour is
// left out.
void pairPlayers(Season& season, int64_t round, const std::vector<KingPlayer>& players) {
  auto supporters = [](const KingPlayer& player) { return 1 + player.m_battle_value / 1000; };
  for (size_t i = 0; i + 1 < players.size(); i += 2) {
    const int64_t group = 1 + static_cast<int64_t>(i) / 2;
    season.m_rounds.push_back(
        {.m_fight_id = 100 * round + group,
         .m_round = round,
         .m_group = group,
         .m_attacker = players[i],
         .m_defender = players[i + 1],
         .m_num1 = supporters(players[i]),
         .m_num2 = supporters(players[i + 1])});
  }
}

// The grade and the counts of fights and victories come from the season, the rest from the
// character, so the entry shows the player as they are at this moment and does not change later.
KingPlayer selfOf(const Character& who, const Season& season) {
  return {
      .m_player_id = who.info().m_id,
      .m_player_name = who.info().m_name,
      .m_sex = who.info().m_sex,
      .m_career = who.info().m_career,
      .m_server_name = std::string(ownServer),
      .m_grade = season.m_grade,
      .m_battle_value = who.info().m_battleValue,
      .m_season_fight_times = season.m_season_fight_times,
      .m_season_win_times = season.m_season_win_times};
}

// From this many victories on the player is among the 32, in place of the last.
constexpr int64_t winsToQualify = 5;

void drawFirstRound(const Character& who, Season& season, const List<KingPlayer>& best) {
  std::vector<KingPlayer> players(best.begin(), best.end());
  // The copy is changed, not the list of the best. With 32 players the player becomes the defender
  // of fight 116.
  if (season.m_season_win_times >= winsToQualify && !players.empty()) players.back() = selfOf(who, season);
  pairPlayers(season, 1, players);
}

// The stronger one usually wins. Whoever stays away from their own fight has lost it.
void settleFight(Character& who, const Season& season, KingFight& fight) {
  if (fight.m_result) return;
  // The seed depends only on the season and the fight, so a fight ends the same way whenever it is
  // settled. The first numbers are dropped because seeds that lie close together give similar ones
  // at the start.
  std::minstd_rand form(static_cast<uint32_t>(season.m_start_time / 60 + fight.m_fight_id * 7919));
  form.discard(2);
  auto strength = [&](const KingPlayer& player) {
    // Gives 80 to 120 percent. A rival with 70000 at 120 percent reaches 8400000 and beats one
    // with 100000 at 80 percent, who reaches 8000000.
    const int64_t percent = 80 + static_cast<int64_t>(form() >> 8) % 41;
    // The player counts as 0 here, as a fight that they fought themselves already has a result and
    // never gets this far.
    return isOf(who, player) ? 0 : player.m_battle_value * percent;
  };
  const int64_t attacker = strength(fight.m_attacker), defender = strength(fight.m_defender);
  fight.m_result = attacker > defender ? attackerWon : defenderWon;
  // This is the time of settling, which may be long after the round if the player was away.
  fight.m_end_time = math::floor(Clock::Now());
  if (isOf(who, fight)) say(who, "You stayed away, and ", winner(fight).m_player_name, " goes on.");
}

// Whoever wins goes on. The losers of the semifinals fight for the third place.
void endRound(Character& who, Season& season, int64_t round) {
  std::vector<KingPlayer> winners, losers;
  for (KingFight& fight : season.m_rounds)
    if (fight.m_round == round) {
      settleFight(who, season, fight);
      winners.push_back(winner(fight));
      losers.push_back(loser(fight));
    }
  // For the semifinals this finds the fight for the third place, which is paired together with the
  // final.
  const bool isPaired = lookUp(season.m_rounds, round + 1, &KingFight::m_round) != nullptr;
  if (round < semifinalRound && !isPaired) pairPlayers(season, round + 1, winners);
  if (round == semifinalRound && !isPaired)
    pairPlayers(season, thirdPlaceRound, losers), pairPlayers(season, finalRound, winners);
}

// Needs the final and the fight for the third place, both decided. If one is missing, the kings of
// the season before stay.
void crown(Season& season) {
  const auto last = lookUp(season.m_rounds, finalRound, &KingFight::m_round);
  const auto third = lookUp(season.m_rounds, thirdPlaceRound, &KingFight::m_round);
  if (!last || !third) return;
  const KingPlayer kings[] = {winner(*last), loser(*last), winner(*third)};
  season.m_king_tops.clear();
  for (int64_t place = 1; const KingPlayer& king : kings) {
    // A king appears in a fight of each round they reached, so the rank goes into all of these
    // entries.
    for (KingFight& fight : season.m_rounds)
      for (KingPlayer* player : {&fight.m_attacker, &fight.m_defender})
        if (player->m_player_id == king.m_player_id) player->m_king_rank = place;
    season.m_king_tops.push_back({place++, king.m_server_name, king.m_player_name, king.m_sex});
  }
  const KingPlayer& champion = kings[0];
  // There is one champion for each career: the new one replaces the former one of the same career,
  // and the others stay.
  erase_if(season.m_tops, [&](const auto& top) { return top.m_career == champion.m_career; });
  season.m_tops.push_back(
      {{.m_career = champion.m_career, .m_sex = champion.m_sex},
       champion.m_player_name,
       champion.m_server_name});
}

// The player's place at the end, by their last fight of the knockout. 0: they had none.
int64_t placeOf(const Character& who, const Season& season) {
  // The best place that a loser of each round can have; a winner is one better. Losing in round 1
  // gives 17, losing the final 2, winning it 1, winning the fight for the third place 3. Later
  // rounds stand later in the list, so the last fight overwrites the earlier ones.
  constexpr int64_t ofLosers[] = {17, 9, 5, 4, 4, 2};
  int64_t place = 0;
  for (const KingFight& fight : season.m_rounds)
    if (isOf(who, fight)) place = ofLosers[fight.m_round - 1] - isOf(who, winner(fight));
  return place;
}

// The month in which the season began chooses the goods, so they stay the same if they are handed
// out in a later month.
List<Cost> goodsOf(const KingRewardRow& row, const Season& season) {
  return goodsIn(LadderRewardManager::rewardsOfRow(row, timer::localDate(double(season.m_start_time)).month));
}

// Sends by mail what the season's tasks and guesses have earned, if the player hasn't taken it.
void bringTheRest(Character& who, const Season& season) {
  // The first ids of tasks of a season, and of those for grades; lower ones are for a day.
  constexpr int64_t ofSeason = 1100, ofGrades = 2000;
  // The parcel is opened before the gains and emptied into the mail at the end. If it holds
  // nothing, post sends no mail.
  who.parcel.emplace();
  for (const auto& task : LMatch1v1TaskData.rows()) {
    // Tasks below 2000 ask for a number of fights, those from 2000 on for a grade. Without a
    // single fight in the season neither kind pays.
    const int64_t reached = task.ID < ofGrades ? season.m_season_fight_times : season.m_grade;
    if (season.m_season_fight_times && task.ID >= ofSeason && reached >= task.CondPara[1] &&
        !contains(season.m_award_tasks, task.ID))
      who.gain(goodsOf(task, season));
  }
  // A guess pays if it names the fight's result and its state is still 0. The fights must be
  // settled before, and the season must not be replaced yet.
  for (const auto& bet : season.m_bet_info)
    if (const auto fight = lookUp(season.m_rounds, bet.m_fight_id, &KingFight::m_fight_id);
        fight && fight->m_result == bet.m_result && !bet.m_state)
      who.gain(goodsIn(rewardsOf(fight->m_round)));
  const msg::MailHead mail{
      .m_title = "The king's ladder",
      .m_content = "The season is over. This is for your tasks and your guesses. You had not taken it."};
  post(who, mail, *std::exchange(who.parcel, std::nullopt));
}

void reward(Character& who, Season& season) {
  season.m_rank = placeOf(who, season);
  // The season's start is part of the note, so each season pays once. The fights are checked
  // first, so a season without any leaves no note.
  if (!season.m_season_fight_times || !who.noteFirstTime(str("ladder season ", season.m_start_time))) return;
  constexpr int64_t lastOfRows[] = {0, 1, 2, 3, 4, 8, 16, 32};
  // Finds the first row whose last place is not better than the player's: place 17 falls into the
  // row up to 32, which is 7, place 5 into the row up to 8, which is 5. Row 0 is for those who
  // fought but missed the knockout.
  const int64_t row = std::ranges::lower_bound(lastOfRows, season.m_rank) - std::begin(lastOfRows);
  const auto& prize = LMatch1v1RankingData.Get(row).orEmpty();
  const msg::MailHead mail{
      .m_title = "The king's ladder",
      .m_content = str(
          season.m_king_tops.empty() ? "" : str(season.m_king_tops[0].m_player_name, " is the champion. "),
          season.m_rank == 1 ? "That is you! "
          : season.m_rank    ? str("Your place: ", season.m_rank, ". ")
                             : "",
          "This is for your fights of the season. The next one is already near.")};
  post(who, mail, goodsOf(prize, season));
  // The title's id is the second number of the first entry, so an entry with fewer than two gives
  // no title.
  if (prize.TitleID.empty() || prize.TitleID[0].size() < 2) return;
  auto titles = who.latest<msg::GS2U_SendPlayerTitleInfo>();
  titles.m_title_list.push_back({.m_titleID = prize.TitleID[0][1]});
  who.hear(titles);
  who.tell(msg::GS2U_getNewtitle{prize.TitleID[0][1]});
}

// All players of a king's server get a buff, until the day on which the next season's fights for points end.
// If the server has several kings, the best one counts.
void blessServer(Character& who, const Season& season) {
  // The kings are listed by place, so the first one found is the best. crown must have run before.
  const auto king = lookUp(season.m_king_tops, ownServer, &King::m_server_name);
  // Nothing is left if the season is settled only after that day, and then there is no buff.
  const double left = calendarFrom(double(season.m_start_time)).nextRegularEnd - Clock::Now();
  if (king && left > 0) giveBuff(who, LMatch1v1ServerData.Get(king->m_king_rank).orEmpty().BuffId1, left);
}

// Catches up on everything due by this stage, however many stages were skipped. The rounds end in
// order, as each one pairs the next. season.m_state must still hold the old stage: it keeps the
// crowning and the prizes from coming twice.
void reachStage(Character& who, Season& season, int64_t stage, const List<KingPlayer>& best) {
  if (stage >= rounds[0].known && season.m_rounds.empty()) drawFirstRound(who, season, best);
  for (int64_t round = 1; round <= std::ssize(rounds); ++round)
    if (stage >= rounds[round - 1].over) endRound(who, season, round);
  if (stage < rounds[5].over || season.m_state >= rounds[5].over) return;
  crown(season);
  blessServer(who, season);
  reward(who, season);
}

// Rounds are appended in order, so the first undecided fight is the next one. The pointer leads
// into the season's list; don't add fights while using it.
KingFight* fightOf(const Character& who, Season& season) {  // the player's next fight, or the one that runs
  return lookUpIf(
      season.m_rounds, [&](const KingFight& fight) { return !fight.m_result && isOf(who, fight); });
}

// Brings the season up to now. When it is over, a new one begins like the first.
Calendar advanceSeason(Character& who, Season& season, const Season& first, const List<KingPlayer>& best) {
  const double now = who.now = Clock::Now();  // all is settled at once, whichever hour is answered
  Calendar month = calendarFrom(double(season.m_start_time));
  // Each turn closes one season that has passed, so two missed seasons take two turns. The first
  // condition ends the loop if the calendar doesn't move on. The fights are settled before the
  // rest is sent, as the guesses need their results.
  for (; month.start < month.nextStart && month.nextStart <= now; month = calendarFrom(month.nextStart)) {
    reachStage(who, season, seasonOver, best);
    bringTheRest(who, season);
    Season next = first;
    next.m_start_time = math::floor(month.nextStart);
    next.m_day_fight_times = season.m_day_fight_times;  // that day's mail still needs it
    next.m_king_tops = season.m_king_tops;
    next.m_tops = season.m_tops;
    season = next;
  }
  int64_t stage = noSeason;
  // If no later step is found below, the next change is the start of the next season.
  season.m_end_time = season.m_next_time = math::floor(month.nextStart);
  for (const StageStart& step : stageStartsOf(month)) {
    if (step.from > now) {
      season.m_next_time = math::floor(step.from);
      break;
    }
    stage = step.stage;
  }
  reachStage(who, season, stage, best);
  // Guesses are counted afresh when a stage that opens them is reached. This compares with the old
  // stage, so it must stand before the new one is stored.
  if (stage != season.m_state && lookUp(rounds, stage, &Round::opens)) season.m_bet_times = 0;
  season.m_state = stage;
  if (stage == regularSeason) {
    season.m_rank = season.m_season_win_times >= winsToQualify ? std::ssize(best) : 0;
    // A score of 400 gives 50; 4 gives 1 and 1000 gives 99, the limits.
    season.m_rank_per = season.m_season_fight_times ? std::clamp<int64_t>(season.m_score / 8, 1, 99) : 0;
  }
  return month;
}

// Tells the player of a new stage. If they wait for their round, they are taken to their fight.
void tellStage(Character& who, Season& season, const Calendar& month) {
  who.tell(msg::GS2U_King1v1AcStateSync{season.m_state});
  if (season.m_state == rounds[5].over && !season.m_king_tops.empty())
    say(who, season.m_king_tops[0].m_player_name, " is the champion!");
  // A player who is out, or never was among the 32, has no undecided fight and gets only the news
  // above.
  const KingFight* fight = fightOf(who, season);
  if (!fight) return;
  const bool attacks = isOf(who, fight->m_attacker);
  const KingPlayer &own = attacks ? fight->m_attacker : fight->m_defender,
                   &rival = attacks ? fight->m_defender : fight->m_attacker;
  if (season.m_state == rounds[fight->m_round - 1].opens)
    say(who, rival.m_player_name, " is your next rival. Be there before ",
        timer::timeToMinute(month.rounds[fight->m_round - 1]), ".");
  // Only those on the waiting map are moved, and only while a round is being fought. The match is
  // recorded before the map is entered.
  if (who.map() != waitingMap || !lookUp(rounds, season.m_state, &Round::fights)) return;
  who.hear(msg::GS2U_King1v1MatchRet{.m_attacker = own, .m_defender = rival});
  who.tell(msg::GS2U_RequestEnterMapResult{.m_mapDataID = fightMap});
}

// Brings the ladder up to now. The first record is its first season, the second one has the season's best
// players:
// ladder(GS2U_GetKing1v1UIRet(m_start_time 1772409600), GS2U_King1v1Info(m_players [...]))
void updateLadder(Character& who, const RuleArguments& arguments, const Record&) {
  Season first;
  msg::GS2U_King1v1Info best;
  decode(recordNotation::record(arguments.at(0)).bytes, first);
  decode(recordNotation::record(arguments.at(1)).bytes, best);
  Season season = who.latest(first);
  // The season is changed in place below, so the old stage is kept here. The news then goes out
  // only when the stage has changed, not at every update.
  const int64_t before = season.m_state;
  const Calendar month = advanceSeason(who, season, first, best.m_players);
  who.hear(season);
  if (season.m_state != before) tellStage(who, season, month);
}

// The rank that one of the 32 has by battle value.
int64_t rankOf(const KingPlayer& player, const Season& season) {
  int64_t rank = 1;
  for (const KingFight& fight : season.m_rounds)
    for (const KingPlayer& other : {fight.m_attacker, fight.m_defender})
      rank += fight.m_round == 1 && other.m_battle_value > player.m_battle_value;
  return rank;
}

// Begins a fight against one of the 32, for the honour: challenge(41)
void challenge(Character& who, const RuleArguments& arguments, const Record&) {
  const auto season = who.latest<Season>();
  for (const KingFight& fight : season.m_rounds)
    for (KingPlayer rival : {fight.m_attacker, fight.m_defender}) {
      if (rival.m_player_id != arguments.number(0)) continue;
      KingPlayer self = selfOf(who, season);
      self.m_rank = season.m_rank;
      rival.m_rank = rankOf(rival, season);
      who.hear(msg::GS2U_King1v1MatchRet{.m_attacker = self, .m_defender = rival});
      who.tell(msg::GS2U_King1v1MatchRet{
          .m_target_id = rival.m_player_id, .m_attacker = self, .m_defender = rival});
      // Leaves at the first match, as a rival who has won stands in several fights. An id that
      // isn't among the 32 does nothing.
      return who.tell(msg::GS2U_RequestEnterMapResult{.m_mapDataID = fightMap});
    }
}

// Ends the player's fight of the knockout: duel(1) is a victory, duel(0) a defeat. With a 1 behind that it
// was a challenge.
void duel(Character& who, const RuleArguments& arguments, const Record&) {
  const bool isChallenge = arguments.number(1);
  auto season = who.latest<Season>();
  const auto match = who.latest<msg::GS2U_King1v1MatchRet>();
  KingFight challenge{.m_attacker = match.m_attacker, .m_defender = match.m_defender};
  // A challenge is settled on a fight of its own, so the season's rounds stay as they are.
  KingFight* fight = isChallenge ? &challenge : fightOf(who, season);
  if (!fight) return who.tell(msg::GS2U_RequestEnterMapResult{.m_mapDataID = mainCity});  // it is over
  const bool won = arguments.number(0), attacks = isOf(who, fight->m_attacker);
  // The result names a side, not the player: a defender who wins gives false == true, so
  // defenderWon, and a defender who loses gives false == false, so attackerWon.
  fight->m_result = won == attacks ? attackerWon : defenderWon;
  fight->m_end_time = math::floor(Clock::Now());
  auto fighter = [](const KingPlayer& player) {
    msg::KingFighter same{
        {.m_career = player.m_career, .m_sex = player.m_sex}, player.m_player_id, player.m_player_name};
    same.m_server_name = player.m_server_name;
    same.m_grade = player.m_grade;
    same.m_battle_value = player.m_battle_value;
    return same;
  };
  // With the result stored, settleFight leaves this fight alone, and endRound pairs the next round
  // from it once the round is over.
  who.hear(season);
  constexpr int64_t ofKnockout = 2, ofChallenge = 3;
  who.tell(msg::GS2U_King1v1SettleAccounts{
      .m_isFinal = 1,
      .m_type = isChallenge ? ofChallenge : ofKnockout,
      .m_result = fight->m_result,
      .m_records = {fight->m_result, fight->m_result},
      .m_attacker = fighter(fight->m_attacker),
      .m_defender = fighter(fight->m_defender)});
}

// Gives the rewards that the page shows for that task: claim(2003)
void claim(Character& who, const RuleArguments& arguments, const Record&) {
  // An id that is in neither list gives nothing.
  for (const auto& tasks : {LadderRewardManager::fightTasks(), LadderRewardManager::gradeTasks()})
    if (const auto task = lookUp(tasks, arguments.number(0), &TaskShown::id))
      who.gain(goodsIn(task->rewards));
}

const Rules rules{{"ladder", updateLadder}, {"challenge", challenge}, {"duel", duel}, {"claim", claim}};

}  // namespace
}  // namespace layer
