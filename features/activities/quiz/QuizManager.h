#pragma once
#include <memory>
#include <string_view>

#include "config/Chains.h"
#include "schema/QuizManager.h"
#include "screens/Screen.h"
#include "shared/gains/Gains.h"
#include "shared/screens/gates.h"

// The quiz: all players in its room answer the same questions with yes or no. On other questions,
// everybody can bet.
namespace layer::QuizManager {

inline constexpr Gate gate{.functionId = 230, .switchId = 89};

inline constexpr std::string_view changed = "XOChanged";  // event: something that this header tells

int64_t startsAt();  // today, by the server's clock; 0: not known yet
int64_t endsAt();
bool isPlayed();  // today's quiz has told the player's result, which may come before endsAt()
int64_t enterLevel();
void askSchedule();                       // asks when the quiz is
void openOnceTold(Callback<> back = {});  // asks for it, and opens the screen once the answer has come
void enterRoom();

enum Answer : int64_t { yes = 1, no };  // also the numbers of the room's two areas, one for each answer

// How the quiz goes, as long as the player is in its room.
struct Room {
  enum State : int64_t { waits = 1, asks, reveals, rests, ends };
  msg::GS2U_XOState now = {};
  msg::GS2U_XOAnswerStat votes = {};
  int64_t answer = 0;                     // that the player gave to this question by a button; 0: none
  msg::GS2U_XOState answered = {};        // the question for which they pressed it
  int64_t area = 0;                       // in which the player stands: it counts as an answer; 0: none
  List<msg::XOPlayer> ranks = {};         // players with points
  int64_t players = 0;                    // how many still answer
  bool isViewer = false, hasBet = false;  // isViewer: the player was wrong, and only watches
  msg::GS2U_XOResult result = {};
  double leavesAt = 0;                                    // when the player is led out of the room
  std::shared_ptr<bool> here = std::make_shared<bool>();  // ends with the room: delayed calls hold it weakly
};
const Room& room();
LookupResult<XoRoomARow> question();  // the present one
bool canAnswer();
int64_t chosenAnswer();
void sendAnswer(int64_t answer);

const List<msg::XOPlayer>& ranks();  // as openRanks() last asked for them
void openRanks();

// The rewards for each place, at the current world level.
struct Reward {
  int64_t from = 0, to = 0;  // the first and the last place that get it
  Gains items = {};
};
List<Reward> rewards();

// A question on which players bet.
struct BetQuestion {
  struct Option {
    int64_t key = 0, count = 0;  // count: how many have bet on it; 0 if the server doesn't count
    double odds = 0;
  };
  int64_t id = 0, chosen = 0, amount = 0;  // the option and amount of the player's own bet; 0: none
  std::string text = {};
  List<Option> options = {};
};
List<BetQuestion> betQuestions();
void openBets();
void placeBet(int64_t id, int64_t option, int64_t amount);

inline const Screen<Callback<>> QuizMainPanel{
    .path = "ui/XOPanel/XOPanel", .chain = Chains::quizScreens, .layer = 1};
inline const Screen<> QuizRewardPanel{
    .path = "ui/XOPanel/XORewardPanel", .chain = Chains::quizScreens + 1, .layer = 1};
inline const Screen<> QuizRankPanel{
    .path = "ui/XOPanel/XORankPanel", .chain = Chains::quizScreens + 1, .layer = 1};
inline const Screen<> QuizBetPanel{
    .path = "ui/XOPanel/XOBetPanel", .chain = Chains::quizScreens + 1, .layer = 1};
inline const Screen<> QuizResultPanel{
    .path = "ui/XOPanel/XOVictoryPanel", .chain = Chains::quizScreens + 400, .layer = 2};
inline const Screen<> QuizQuestionPanel{.path = "ui/XOPanel/XOAnswerPanel", .chain = 99};
inline const Screen<> QuizStandingPanel{.path = "ui/XOPanel/XOBattlePanel", .chain = 99};

}  // namespace layer::QuizManager
