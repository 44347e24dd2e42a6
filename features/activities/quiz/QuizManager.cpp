/*
 * Keeps what the server tells about the quiz, and sends the player's requests. Each message
 * handler writes to one of two stores and then emits the changed event, on which the screens read
 * the new values through the header's functions. The account's store holds the schedule, the
 * ranking and the bets; the room's store holds the present question, the answer and the standing,
 * and ends with the room. Handlers of room news that could come on another map check isHere()
 * first. Rewards and bet questions are worked out from the config tables on each call.
 */
#include "features/activities/quiz/QuizManager.h"

#include <map>
#include <optional>

#include "config/MapAi.h"
#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/print.h"
#include "core/timer.h"
#include "features/activities/Gathering.h"
#include "features/assistant/AssistantJob.h"
#include "features/teams/TeamManager.h"
#include "host/Activities.h"
#include "host/SFXManager.h"
#include "host/Setup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/notices/say.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace QuizManager {
namespace {

// The key of the quiz in both XoRoomBaseData, for the barrier and the reward tiers, and
// DungeonBaseNewData, for the level to enter.
constexpr int64_t dungeon = 3300002;

struct Bet {
  int64_t option = 0, amount = 0;
};
struct State {
  // Until the schedule has come, tier() goes by server type 1.
  msg::GS2U_RequestXOInfoRet info{.m_server_type = 1};
  int64_t played = 0;  // when the last quiz began whose result the player has got
  List<msg::XOPlayer> ranks;
  std::map<int64_t, int64_t> betCounts;  // how many have bet on each option, of one question only
  std::map<int64_t, Bet> bets;           // the player's own, by question
};
AccountState<State> state;
MapState<Room> theRoom;

bool isHere() { return DungeonManager::map().ai == MapAi::quiz; }

const Gathering quiz{
    {.name = "XOBtn",
     .gate = gate,
     .isHere = isHere,
     .preparation = "XORoom_PreTime",
     .soonKey = "AutoExport1744",
     .leftKey = "AutoExport1741",
     .begunKey = "AutoExport1745",
     .comeKey = "AutoExport2323"}};
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openOnceTold(to.back); }};

void tellChange() { eventHub::emit(changed); }

// Makes the call after that time, unless the player has left the room by then.
void callLater(double seconds, Function<void()> call) {
  // The pointer must stay weak: a strong one would keep `here` alive by itself, and the call would
  // run even after the player had left.
  timer::delay(seconds, [call = std::move(call), here = std::weak_ptr(theRoom->here)] {
    if (!here.expired()) call();
  });
}

// What the server tells

void GS2U_RequestXOInfoRet(const msg::GS2U_RequestXOInfoRet& reply) {
  state->info = reply;
  tellChange();
}

// Players without points are dropped, so whoever looks for a player in such a list and finds none
// must read that as 0 points.
List<msg::XOPlayer> withPoints(List<msg::XOPlayer> players) {
  erase_if(players, [](const msg::XOPlayer& player) { return player.m_point == 0; });
  return players;
}
void GS2U_RequestXOUIRankRet(const msg::GS2U_RequestXOUIRankRet& reply) {
  state->ranks = withPoints(reply.m_ranks);
  tellChange();
}

// Opens or closes the barrier around the two areas, as each phase of a question needs it.
void setBarrier(int64_t now) {
  const auto base = XoRoomBaseData.Get(dungeon);
  // States outside 1 to 5 leave the barrier as it is. That includes the 0 of a room that has had
  // no news yet, with which arrived() may call.
  if (!base || now < Room::waits || now > Room::ends) return;
  if (now == Room::waits) GameSceneManager::ResetBlockState(base->blocker);
  else GameSceneManager::CloseOrOpenBlock(base->blocker, now == Room::reveals || now == Room::rests);
}
// Both numbers count, because question() looks up its row by the two together.
bool areOneQuestion(const msg::GS2U_XOState& one, const msg::GS2U_XOState& other) {
  return one.m_question_id == other.m_question_id && one.m_question_type == other.m_question_type;
}
void GS2U_XOState(const msg::GS2U_XOState& news) {
  if (!isHere()) return;
  // Must come before `now` is replaced, as it compares the old question with the new one. The
  // phases of one question, such as asks and then reveals, pass through without losing the answer
  // or the votes.
  if (!areOneQuestion(news, theRoom->now)) {
    theRoom->answer = 0;
    theRoom->votes = {};
  }
  theRoom->now = news;
  tellChange();
  setBarrier(news.m_state);
  if (news.m_state == Room::asks) say(theRoom->isViewer ? "AutoExport2308" : "AutoExport2309");
  if (news.m_state != Room::reveals) return;
  // question() reads theRoom->now, so it finds the right row only after the assignment above.
  if (const auto asked = question()) {
    GameSceneManager::LoadXoEffect(asked->Answer == yes);
    SFXManager::Play2DSound("Sounds/common/xoroom_wait");
  }
}
void GS2U_XOAnswerStat(const msg::GS2U_XOAnswerStat& news) {
  theRoom->votes = news;
  tellChange();
}

void GS2U_XORankInfoSync(const msg::GS2U_XORankInfoSync& news) {
  if (!isHere()) return;
  // Taken before isViewer is overwritten below: only the change from playing to watching counts as
  // dropping out. Somebody who already watched gets the other notice.
  const bool isOut = news.m_is_viewer && !theRoom->isViewer;
  theRoom->ranks = withPoints(news.m_ranks);
  theRoom->players = news.m_actor_num;
  theRoom->isViewer = news.m_is_viewer;
  tellChange();
  SFXManager::Play2DSound(news.m_is_right ? "Sounds/common/xoroom_right" : "Sounds/common/xoroom_wrong");
  constexpr double untilRevealed = 2.5;
  // The two flags are captured by value, as later news may have changed the room by the time the
  // notice is due.
  callLater(untilRevealed, [isRight = news.m_is_right, isOut] {
    say(isRight ? "AutoExport2310" : isOut ? "AutoExport2311" : "AutoExport2312");
  });
}
void GS2U_XOIsBet(const msg::GS2U_XOIsBet& news) {
  theRoom->hasBet = news.m_is_bet;
  theRoom->ranks = withPoints(news.m_ranks);
  theRoom->players = news.m_actor_num;
  theRoom->isViewer = news.m_is_viewer;
  tellChange();
}
void GS2U_XOJoinNum(const msg::GS2U_XOJoinNum& news) {
  theRoom->players = news.m_num;
  tellChange();
}

void GS2U_XOReplyRet(const msg::GS2U_XOReplyRet& reply) {
  if (refused(reply.m_err_code) || !isHere()) return;
  // A reply may come after the next question has begun. It then belongs to the question kept in
  // `answered`, and must not light up a button of the new one.
  if (areOneQuestion(theRoom->answered, theRoom->now)) theRoom->answer = reply.m_answer;
  say(reply.m_answer == yes ? "AutoExport2313" : "AutoExport2314");
  tellChange();
}
void GS2U_XOEnterAreaRet(const msg::GS2U_XOEnterAreaRet& reply) {
  if (refused(reply.m_err_code) || !isHere()) return;
  theRoom->area = reply.m_type;
  theRoom->answer = 0;  // an answer that was given without walking there no longer counts
  say(reply.m_type == yes ? "AutoExport2315" : "AutoExport2316");
  tellChange();
}
void GS2U_XOExitAreaRet(const msg::GS2U_XOExitAreaRet& reply) {
  if (refused(reply.m_err_code) || !isHere()) return;
  // Leaving one area may be told after entering the other. If the player went from 1 to 2 and the
  // exit from 1 comes last, `area` is already 2 and must stay so.
  if (theRoom->area == reply.m_type) theRoom->area = 0;
  say(reply.m_type == yes ? "AutoExport2317" : "AutoExport2318");
  tellChange();
}

void GS2U_XOResult(const msg::GS2U_XOResult& news) {
  if (!isHere()) return;
  theRoom->result = news;
  // Marks the quiz by its start, which isPlayed() compares with the schedule. Once a schedule with
  // another start arrives, the mark no longer fits, and the new quiz counts as not played.
  state->played = state->info.m_start_time;
  // Has to be set before the panel opens, since the panel reads it when it starts. With a
  // Common_QuitTime of 60, a result at 1000 leads the player out at 1060.
  theRoom->leavesAt = timer::time() + double(ScriptCallHost::GetGlobalSetupParam("Common_QuitTime", 60));
  QuizResultPanel.Open();
  JobRunner::quizEnded();
}

void keepBetCounts(const List<msg::XOBetCount>& options) {
  // Overwrites only the options that are told, so news about some of them leaves the other counts
  // standing. The full answer in GS2U_XOBetUIRet clears the map first for that reason.
  for (const auto& option : options) state->betCounts[option.m_index] = option.m_num;
  tellChange();
}
void GS2U_XOBetUIRet(const msg::GS2U_XOBetUIRet& reply) {
  state->betCounts.clear();
  state->bets.clear();
  for (const auto& bet : reply.m_bets) state->bets[bet.m_id] = {bet.m_reslut, bet.m_num};
  keepBetCounts(reply.m_odds);
}
void GS2U_XOBetOdds(const msg::GS2U_XOBetOdds& news) { keepBetCounts(news.m_odds); }
void GS2U_XOBetRet(const msg::GS2U_XOBetRet& reply) {
  if (!succeeded(reply.m_err_code, "AutoExport2319")) return;
  // The bet is taken from the request that this reply answers, and is kept only on success; a
  // refused bet leaves the question open for another try.
  if (auto bet = asked<msg::U2GS_XOBet>()) state->bets[bet->m_id] = {bet->m_result, bet->m_num};
  tellChange();
}

const Handlers handlers{GS2U_RequestXOInfoRet, GS2U_RequestXOUIRankRet, GS2U_XOState,
                        GS2U_XOAnswerStat,     GS2U_XORankInfoSync,     GS2U_XOReplyRet,
                        GS2U_XOEnterAreaRet,   GS2U_XOExitAreaRet,      GS2U_XOResult,
                        GS2U_XOBetUIRet,       GS2U_XOBetRet,           GS2U_XOBetOdds,
                        GS2U_XOIsBet,          GS2U_XOJoinNum};

void arrived(int64_t /*map*/) {
  // The standing panel hangs itself into the battle area when it wakes, so it is opened only where
  // there is one.
  if (TeamManager::battleArea()) QuizStandingPanel.Open();
  QuizQuestionPanel.Open();
  setBarrier(theRoom->now.m_state);  // after a lost connection the room has loaded again
}
const MapRule rooms{{.ais = {MapAi::quiz}, .entered = arrived}};

}  // namespace

// When

int64_t startsAt() { return unlessOver(state->info.m_start_time); }
int64_t endsAt() { return unlessOver(state->info.m_end_time); }
bool isPlayed() { return startsAt() && startsAt() == state->played; }
int64_t enterLevel() { return entryLevel(DungeonBaseNewData.Get(dungeon).orEmpty()); }

void askSchedule() { send(msg::U2GS_RequestXOInfo{}); }
void openOnceTold(Callback<> back) {
  send(msg::U2GS_RequestXOInfo{}, QuizMainPanel.onceAnswered(std::move(back)));
}
void enterRoom() { send(msg::U2GS_RequestXOEnterMap{}); }

// The room

const Room& room() { return *theRoom; }
LookupResult<XoRoomARow> question() {
  return XoRoomAData.Get(key(theRoom->now.m_question_id, theRoom->now.m_question_type));
}
bool canAnswer() { return theRoom->now.m_state == Room::asks && !theRoom->isViewer; }
// An answer by button goes before the area. Standing in area 2 after pressing yes gives 1, until
// entering an area sets the button's answer back to 0.
int64_t chosenAnswer() { return theRoom->answer ? theRoom->answer : theRoom->area; }
void sendAnswer(int64_t answer) {
  // Remembers the question before sending, so that the reply can be matched with it.
  theRoom->answered = theRoom->now;
  send(msg::U2GS_XOReply{answer}, each);
}

const List<msg::XOPlayer>& ranks() { return state->ranks; }
void openRanks() { send(msg::U2GS_RequestXOUIRank{}, QuizRankPanel.onceAnswered()); }

namespace {

// The tier of rewards that the world's level has reached; without a value it is below the first one.
std::optional<int64_t> tier() {
  const auto base = XoRoomBaseData.Get(dungeon);
  if (!base) printError("找不到配置");
  std::optional<int64_t> reached;
  for (const auto& row : base.orEmpty().OrderReward)
    guarded([&] {
      const auto [serverType, fromLevel, tier] = columns<3>(row);
      const bool isOurs = serverType == 0 || serverType == state->info.m_server_type;
      // The last row that fits wins, so the rows must rise by level: with rows from 1, 100 and 200
      // and a world level of 150, the second one is reached. A server type of 0 in a row fits all
      // servers.
      if (isOurs && fromLevel <= ServerValueManager::info().worldLevel) reached = tier;
    });
  return reached;
}

// The fewer players have bet on an option, the more it pays: each pays `least`, and its part of a sum
// that all share.
void setOdds(List<BetQuestion::Option>& options, const List<List<double>>& table) {
  // Without a first row of three columns the odds stay at 0.
  if (table.empty() || table[0].size() < 3) return;
  const double shared = table[0][1], least = table[0][2];
  auto countOf = [](const BetQuestion::Option& option) { return double(std::max<int64_t>(option.count, 0)); };
  double all = 0, weights = 0;
  for (const auto& option : options) all += countOf(option);
  auto weight = [&](const BetQuestion::Option& option) {
    // The added 1 keeps an option without bets from dividing by zero. Take counts of 3 and 1,
    // `shared` 2 and `least` 1: the weights are 1/4 and 3/2, together 1.75, and the odds about
    // 1.29 and 2.71. They add up to `shared` plus `least` for each option. While nobody has bet,
    // all weights are 0 and each option pays `least`.
    return (all - countOf(option)) / (countOf(option) + 1);
  };
  for (const auto& option : options) weights += weight(option);
  for (auto& option : options) option.odds = weights > 0 ? weight(option) / weights * shared + least : least;
}

}  // namespace

List<Reward> rewards() {
  List<Reward> all;
  // Without a tier the list stays empty, and the reward screen says that there is none.
  if (const auto reached = tier())
    for (const auto& row : XoRoomRankData.rows())
      all.push_back({row.Param1, row.Param2, CommonUI::rewards(row.AwardBoxNew, *reached)});
  return all;
}

// Bets

List<BetQuestion> betQuestions() {
  constexpr int64_t counted = 2;  // the only question whose bets the server counts
  List<BetQuestion> all;
  for (const auto& row : XoRoomGuessData.rows())
    guarded([&] {
      const Bet bet = valueAt(state->bets, row.ID);
      BetQuestion guess{.id = row.ID, .chosen = bet.option, .amount = bet.amount, .text = row.Question};
      for (const auto& option : row.Option) {
        const auto count = lookUp(state->betCounts, option[0]);
        // The counts are stored by option alone. Without the check of the question, options with
        // the same key in other questions would show these counts too.
        const bool isCounted = row.ID == counted && count;
        guess.options.push_back({.key = option[0], .count = isCounted ? *count : 0});
      }
      setOdds(guess.options, row.Odds);
      all.push_back(std::move(guess));
    });
  return all;
}
void openBets() { send(msg::U2GS_XOBetUI{}, QuizBetPanel.onceAnswered()); }
void placeBet(int64_t id, int64_t option, int64_t amount) {
  send(msg::U2GS_XOBet{.m_id = id, .m_result = option, .m_num = amount});
}

namespace byName {
static void RequestOpenPanel(Callback<> back, std::optional<bool> opensPanel) {
  // A caller that leaves the flag out gets the screen; only an explicit false asks for the
  // schedule alone.
  if (opensPanel.value_or(true)) openOnceTold(std::move(back));
  else askSchedule();
}
}  // namespace byName
}  // namespace QuizManager

namespace XOManager = QuizManager;  // its name outside the layer
MODULE("manager/XOManager", XOManager, byName::RequestOpenPanel)

}  // namespace layer
